"""Draws the pictures of the sample data set: all that changed, or those whose path holds one of the given words."""
import ast
import hashlib
import importlib
import json
import os
import sys
from multiprocessing import get_context

import kit
from catalogue import ALSO, ANIMATIONS, PICTURES, TEXTS

HERE = os.path.dirname(os.path.abspath(__file__))
DATA = os.path.join(HERE, '..', 'varn-data')
DRAWN = os.path.join(HERE, '..', 'tmp', 'drawn.json')  # digest of each picture's sources when it was last drawn
TOOLS = {'build', 'catalogue', 'sheets', 'ship_sheets', 'hud_sheets', 'font_text', 'bake_fonts'}  # files that draw nothing
PROCESSES = int(os.environ.get('ART_PROCESSES', '2'))


def source(module):
    with open(os.path.join(HERE, module + '.py'), encoding='utf-8') as f:
        return f.read()


def needs(module, seen=None):
    """The files of this folder that a file is built on, itself included."""
    seen = set() if seen is None else seen
    if module in seen or not os.path.exists(os.path.join(HERE, module + '.py')):
        return seen
    seen.add(module)
    for node in ast.walk(ast.parse(source(module))):
        names = [a.name for a in node.names] if isinstance(node, ast.Import) else [node.module] if isinstance(node, ast.ImportFrom) else []
        for name in names:
            needs(name, seen)
    return seen


def plain(value):
    """Arguments as text that is the same in every run."""
    if callable(value):
        return f'{value.__module__}.{value.__name__}'
    return [plain(v) for v in value] if isinstance(value, (list, tuple)) else value


def functions(value):
    if callable(value):
        yield value
    elif isinstance(value, (list, tuple)):
        for v in value:
            yield from functions(v)


def sources(path):
    """The files that a picture is drawn by; the catalogue only lists it."""
    modules = set()
    for f in functions(PICTURES[path]):
        needs(f.__module__, modules)
    return sorted(modules - {'catalogue'})


def digest(path):
    text = repr(plain(PICTURES[path])) + ''.join(source(m) for m in sources(path))
    return hashlib.sha256(text.encode()).hexdigest()


def draw(path):
    function, args = PICTURES[path]
    drawn = function(*args)
    for name, image in zip((path, *ALSO[path]), drawn) if path in ALSO else [(path, drawn)]:
        kit.save(image, os.path.join(DATA, 'img', name))
    return path


def write_animations():
    lines = [line for module in sorted(ANIMATIONS) for line in [f'<!-- {module} -->'] + ANIMATIONS[module]]
    os.makedirs(os.path.join(DATA, 'data'), exist_ok=True)
    with open(os.path.join(DATA, 'data', 'animations.xml'), 'w', encoding='utf-8') as f:
        f.write('<VARN>\n' + '\n'.join(lines) + '\n</VARN>\n')


def write_texts():
    for path, write in TEXTS.items():
        content = write()
        with open(os.path.join(DATA, path), 'w', encoding='utf-8') as f:
            f.write(content)


def load_drawn():
    if not os.path.exists(DRAWN):
        return {}
    with open(DRAWN, encoding='utf-8') as f:
        return json.load(f)


def newer(path):
    """For a picture that came with the clone: was one of its sources edited since?"""
    age = os.path.getmtime
    return any(age(os.path.join(HERE, m + '.py')) > age(os.path.join(DATA, 'img', path)) for m in sources(path))


def changed(path, drawn, now):
    if not os.path.exists(os.path.join(DATA, 'img', path)):
        return True
    return drawn[path] != now[path] if path in drawn else newer(path)


def main(words):
    for name in sorted(f[:-3] for f in os.listdir(HERE) if f.endswith('.py')):
        if name not in TOOLS:
            importlib.import_module(name)
    write_animations()
    write_texts()
    drawn, now = load_drawn(), {path: digest(path) for path in PICTURES}
    if words:
        todo = [p for p in PICTURES if any(w in p for w in words)]
    else:
        todo = [p for p in PICTURES if changed(p, drawn, now)]
    os.makedirs(os.path.dirname(DRAWN), exist_ok=True)
    with get_context('fork').Pool(PROCESSES) as pool:
        for path in pool.imap_unordered(draw, todo):
            print(path, flush=True)
            drawn[path] = now[path]
            with open(DRAWN, 'w', encoding='utf-8') as f:
                json.dump(drawn, f, indent=0, sort_keys=True)
    print(f'{len(todo)} of {len(PICTURES)} pictures drawn')


if __name__ == '__main__':
    main(sys.argv[1:])
