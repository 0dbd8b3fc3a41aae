"""Noise in space, for round things: a globe that is cut out of it has no seam and no pole."""
import numpy as np
from scipy import ndimage as ndi

LATTICE = 32
TURN = np.array([[0.36, 0.48, -0.8], [-0.8, 0.60, 0.0], [0.48, 0.64, 0.60]], np.float32)  # hides the lattice between octaves


def solid_noise(points, seed, octaves=6, gain=0.5):
    """Cloud noise about 0..1 at points (..., 3), measured in the size of the biggest blobs."""
    lattice = np.random.RandomState(seed).rand(LATTICE, LATTICE, LATTICE).astype(np.float32)
    p, total, sum_, strength = points + 7.3, 0.0, 0.0, 1.0
    for _ in range(octaves):
        cell = np.floor(p)
        f = p - cell
        at = cell + f * f * (3 - 2 * f)
        total = total + strength * ndi.map_coordinates(lattice, [at[..., i] for i in range(3)], order=1, mode='grid-wrap')
        sum_ += strength
        strength *= gain
        p = p @ TURN * 2.03 + 3.1
    return np.clip((total / sum_ - 0.5) * 1.7 + 0.5, 0, 1)
