"""Signs of 15 x 15 px. In a shape, F stands for the ink, K for what is cut out, S for a line of 1.8 px in the ink."""

SYSTEMS = ['shields', 'engines', 'oxygen', 'weapons', 'drones', 'medbay', 'pilot', 'sensors', 'doors', 'teleporter', 'cloaking', 'artillery',
           'battery', 'clonebay', 'mind', 'hacking']

SIGNS = {
    'shields': '<path F d="M7.5 .6L13.6 2.8V7.4Q13.4 12.2 7.5 14.6Q1.6 12.2 1.4 7.4V2.8Z"/><path K d="M7.5 3V12Q10.9 10.4 11.2 7.2V4.4Z"/>',
    'engines': '<path F d="M4.6 .6H10.4L13 7.4H2Z"/><path F d="M2.8 8.8H5.2V11.8H2.8ZM6.3 8.8H8.7V14.6H6.3ZM9.8 8.8H12.2V11.8H9.8Z"/>',
    'oxygen': '<circle S cx="5.4" cy="9.2" r="4.1"/><circle S cx="11.2" cy="4" r="2.5"/><circle F cx="12" cy="11.6" r="1.7"/>',
    'weapons': '<path F d="M.6 14.2V11.4Q.6 7 5 7Q9.4 7 9.4 11.4V14.2Z"/><path F d="M5 7.6L12.6 .4L14.6 2.4L7.6 9.6Z"/><path K d="M3.4 10.6H6.6V12.2H3.4Z"/>',
    'drones': '<path S d="M3.2 3.2L11.8 11.8M11.8 3.2L3.2 11.8"/><circle F cx="3" cy="3" r="2.6"/><circle F cx="12" cy="3" r="2.6"/><circle F cx="3" cy="12" r="2.6"/><circle F cx="12" cy="12" r="2.6"/><rect F x="5" y="5" width="5" height="5" rx="1"/>',
    'medbay': '<path F d="M5.2 .8H9.8V5.2H14.2V9.8H9.8V14.2H5.2V9.8H.8V5.2H5.2Z"/>',
    'clonebay': '<circle F cx="5.2" cy="4.4" r="2.9"/><path F d="M.4 14.2Q.4 8.4 5.2 8.4Q10 8.4 10 14.2Z"/><path S d="M9.6 1.8A2.8 2.8 0 0 1 9.8 6.8M11.4 8.8Q14 10 14 13.6"/>',
    'teleporter': '<ellipse S cx="7.5" cy="11.6" rx="6.4" ry="2.5"/><path F d="M7.5 .2L11.4 4.6H8.8V10.4H6.2V4.6H3.6Z"/>',
    'cloaking': '<path F d="M7 .8A6.8 6.8 0 0 0 7 14.2Z"/><path F d="M8.4 1.2H9.9V13.8H8.4ZM11 2.6H12.1V12.4H11ZM13.2 5H14V10H13.2Z"/>',
    'artillery': '<path F d="M3.6 10.4V6Q3.8 2 7.5 .2Q11.2 2 11.4 6V10.4Z"/><path F d="M3 11.6H12V14.4H3Z"/><path K d="M3.6 7.2H11.4V8.4H3.6Z"/>',
    'mind': '<path S d="M7.4 7.6Q7.4 6 8.8 6Q11 6.2 10.8 8.6Q10.2 11.4 7.2 11.2Q3.6 10.8 3.8 6.8Q4.4 2.4 8.8 2.2Q13.8 2.6 14 7.6"/><path S d="M3.4 11.6Q1.2 9.6 1 6.6"/>',
    'hacking': '<rect F x="3" y="3" width="9" height="9" rx="1"/><path F d="M4.4 .4h1.6v2h-1.6zM9 .4h1.6v2H9zM4.4 12.6h1.6v2h-1.6zM9 12.6h1.6v2H9zM.4 4.4h2v1.6h-2zM.4 9h2v1.6h-2zM12.6 4.4h2v1.6h-2zM12.6 9h2v1.6h-2z"/><path K d="M8.6 4.4L5.2 8H7.2L6.4 10.8L9.8 7H7.8Z"/>',
    'pilot': '<path F d="M.6 1.4H4V6.2H11V1.4H14.4V8.4Q14.2 10.2 12.4 10.2H9.4V14.6H5.6V10.2H2.6Q.8 10.2 .6 8.4Z"/><path K d="M5.4 7.4H9.6V8.8H5.4Z"/>',
    'sensors': '<circle F cx="2.6" cy="12.4" r="2.1"/><path S d="M2.4 7A5.6 5.6 0 0 1 8 12.6M2.4 2A10.6 10.6 0 0 1 13 12.6"/>',
    'doors': '<path F d="M.8 .8H5.8V14.2H.8ZM9.2 .8H14.2V14.2H9.2Z"/><path K d="M3.9 5.2V9.8L2 7.5ZM11.1 5.2V9.8L13 7.5Z"/>',
    'battery': '<path F d="M1.6 2.8H4.2V1H6.2V2.8H8.8V1H10.8V2.8H13.4V14.2H1.6Z"/><path K d="M8.6 4.2L4.6 9H7L6.2 12.8L10.4 7.6H8Z"/>',
    # skills that belong to no system
    'repair': '<path F d="M13.9 3.4L11.4 5.9L9.1 3.6L11.6 1.1A4 4 0 0 0 6.6 6.2L1.2 11.6A1.6 1.6 0 0 0 3.4 13.8L8.8 8.4A4 4 0 0 0 13.9 3.4Z"/>',
    'combat': '<path F d="M13.8 1.2L13.2 4.4L6.6 11L4.9 9.3L10.6 2.2ZM3.4 8.8L6.9 12.3L5.7 13.5L4.5 12.6L2.7 14.6L1 12.9L3 11.1L2.2 10Z"/><path F d="M1.2 1.2L4.4 1.8L6.3 3.9L4.5 6.2L1.8 4.4ZM9.3 10.7L10.7 9.2L12.8 10L12 11.1L14 12.9L12.3 14.6L10.5 12.6Z"/>',
    # what happens to a system
    'lock': '<path S d="M4.2 7V4.8A3.3 3.3 0 0 1 10.8 4.8V7"/><path F d="M2.2 6.6H12.8V14.2H2.2Z"/><path K d="M6.6 9H8.4V12H6.6Z"/>',
    'sabotage': '<path F d="M7.5 .4L9 4L12.8 2.2L11 6L14.8 7.5L11 9L12.8 12.8L9 11L7.5 14.8L6 11L2.2 12.8L4 9L.2 7.5L4 6L2.2 2.2L6 4Z"/><path K d="M6.7 4.6H8.3L8 8.4H7ZM6.7 9.2H8.3V10.8H6.7Z"/>',
    'fire': '<path F d="M7.8 .2Q8.2 3 10.8 5.2Q13.4 7.6 13 10.2Q12.4 14.6 7.6 14.8Q2.4 14.6 2 10.2Q1.8 7.6 4 5.4Q4.2 7.4 5.4 7.6Q5 3 7.8 .2Z"/><path K d="M7.6 8.4Q8 10 9.2 10.8Q10 13.4 7.6 13.6Q5.2 13.4 5.8 11Q6.8 10.2 7.6 8.4Z"/>',
}


def sign(name, ink, cut, x=0, y=0, k=1.0):
    t = SIGNS[name].replace(' F ', f' fill="{ink}" ').replace(' K ', f' fill="{cut}" ')
    t = t.replace(' S ', f' fill="none" stroke="{ink}" stroke-width="1.8" ')
    return f'<g transform="translate({x} {y}) scale({k})">{t}</g>'


def cut_sign(name, ink, x=0, y=0, k=1.0):
    """The same sign with transparent holes, for any background."""
    hole = f'hole-{name}-{x}-{y}'.replace('.', '_')
    r = 17 * k
    return (f'<mask id="{hole}" maskUnits="userSpaceOnUse" x="{x - k}" y="{y - k}" width="{r}" height="{r}">{sign(name, "#fff", "#000", x, y, k)}</mask>'
            f'<rect x="{x - k}" y="{y - k}" width="{r}" height="{r}" fill="{ink}" mask="url(#{hole})"/>')
