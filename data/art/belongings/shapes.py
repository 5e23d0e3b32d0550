"""What appears on several things."""
from model import SIDES, WHITE, add, turned
from rig import FRONT, GOLD, RED, UP


def star(host, x, y, z, size, rgb=GOLD, edge=0x9A5A18):
    return host.stamp(edge, "Star", (x, y, z), size * 1.22, side=FRONT).stamp(rgb, "Star", (x, y, z + 0.01), size, side=FRONT)


def bun(m, y=0.5, z=0.1, size=1):
    loaf = m.ball(0xE09040, (0, y, z), (0.62 * size, 0.44 * size, 0.46 * size))
    for x in (-0.14, 0, 0.14):
        loaf.stroke(0xFFE0A8, 0.06 * size, (x * size - 0.05, 0.1 * size), (x * size + 0.05, -0.02))
    return loaf


def letter(m):
    sheet = m.box(WHITE, (0, 0.5, 0.1), (0.66, 0.46, 0.08), 0.03)
    sheet.stroke(0x8A7A90, 0.035, (-0.3, 0.2), (0, -0.03), (0.3, 0.2))
    sheet.mark(RED, 0, -0.03, 0.2, stamp="Heart")


def moon_drop(m, at, size, turn):
    """In its wrapper, which is turned by so many degrees."""
    for s in SIDES:
        near, far = (add(at, turned((s * reach * size, 0, 0), (0, 0, turn))) for reach in (0.24, 0.6))
        m.cone(0xA8D8FF, near, far, 0.14 * size, 0.5 * size)
    m.ball(0x5FB0F8, add(at, (0, 0, 0.02)), 0.7 * size).mark(WHITE, -0.02 * size, 0, 0.4 * size, stamp="Moon")


def sock(m, rgb, stripe, s=1):
    """`s` is the side that the toes point to."""
    leg = m.rod(rgb, (-s * 0.14, 0.86, 0), (-s * 0.12, 0.34, 0), 0.4, 0.42)
    foot = m.rod(rgb, (-s * 0.12, 0.3, 0.01), (s * 0.3, 0.2, 0.01), 0.42, 0.36)
    foot.ball(stripe, (s * 0.38, 0.19, 0.02), (0.3, 0.36, 0.38), side=(s, 0, 1))
    foot.ball(stripe, (-s * 0.22, 0.2, 0.02), (0.3, 0.3, 0.38), side=(-s, -0.3, 1))
    for y in (0.52, 0.68):
        leg.line(stripe, 0.07, (-s * 0.13 - 0.2, y, 0.14), (-s * 0.13, y - 0.03, 0.23), (-s * 0.13 + 0.2, y, 0.14), side=FRONT)
    leg.cone(stripe, (-s * 0.14, 0.86, 0), (-s * 0.14, 1.02, 0), 0.46, side=UP)
