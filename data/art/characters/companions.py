"""Those who fight on the heroes' side."""
from clips import sway
from model import INK, SIDES, WHITE, around
from rig import CREAM, GOLD, RED, UP, Character


def paws(c, rgb, x, depths, size):
    """Diagonal pairs share a node, as in a trot."""
    for s in SIDES:
        for i, z in enumerate(depths):
            c.legs[s if i else -s].rod(rgb, (s * x, 0.24, z), (s * x * 1.1, size / 2, z + 0.03), size)


def gingerbread():
    dough = 0xCE8A48
    c = Character(hips=0.38, neck=0.85, shoulder=(0.22, 0.74), hand=(0.5, 0.56), legs=0.14)
    torso = c.body.ball(dough, (0, 0.6, 0), (0.58, 0.66, 0.3))
    for y, rgb in ((0.1, RED), (-0.08, 0x62C270)):
        torso.knob(rgb, 0, y, 0.12)
    for s in SIDES:
        c.arms[s].rod(dough, c.arms[s].at, c.hands[s].at, 0.25).line(WHITE, 0.04, (s * 0.36, 0.54, 0.1), (s * 0.42, 0.62, 0.12), (s * 0.47, 0.7, 0.1))
        c.legs[s].rod(dough, c.legs[s].at, (s * 0.22, 0.13, 0), 0.27).line(WHITE, 0.04, (s * 0.09, 0.18, 0.1), (s * 0.2, 0.22, 0.13), (s * 0.32, 0.22, 0.1))
    head = c.head.ball(dough, (0, 1.14, 0.02), (0.7, 0.66, 0.38))
    head.eyes(0.14, 0.04, 0.1)
    head.curve(WHITE, 0, -0.1, 0.28, 0.08, 0.045)
    head.ball(WHITE, (0, 1.44, 0), (0.44, 0.16, 0.3), side=UP).ball(RED, (0, 1.56, 0), 0.15, side=UP)
    cane = [(0.54, 0.56, -0.15), (0.54, 0.56, 0.6), (0.54, 0.5, 0.72), (0.54, 0.38, 0.72), (0.54, 0.33, 0.6)]
    c.hands[1].line(RED, 0.1, *cane).line(WHITE, 0.035, *cane, side=(0, 1, 0))
    c.save("Gingerbread", portrait=(1.1, 1.3), shadow=0.42, stance=dict(RightHand=(-60, 0, 0)))


def gravy():
    fur, stripe = 0xE8A05A, 0xB86E34
    c = Character(hips=0.25, neck=0.5)
    paws(c, CREAM, 0.17, (-0.28, 0.16), 0.18)
    body = c.body.ball(fur, (0, 0.38, -0.1), (0.56, 0.5, 0.8))
    for z in (-0.22, -0.06):
        body.mark(stripe, 0, z, 0.36, 0.07, side="top")
    tail = c.body.node("Tail", (0, 0.45, -0.45))
    body.rod(fur, (0, 0.48, -0.48), (0, 0.88, -0.62), 0.13, 0.17, node=tail).ball(CREAM, (0, 0.92, -0.63), 0.18, side=UP)
    head = c.head.ball(fur, (0, 0.72, 0.26), (0.68, 0.56, 0.56))
    head.mark(CREAM, 0, -0.12, 0.3, 0.2).mark(0xF2708C, 0, 0.04, 0.07, 0.05)
    head.eyes(0.15, 0.02, 0.11)
    head.mark(stripe, 0, 0.19, 0.06, 0.14)
    for s in SIDES:
        head.cone(fur, (s * 0.19, 0.9, 0.22), (s * 0.28, 1.16, 0.22), 0.26, 0.02, side=(s, 0, -0.3))
        for y in (0.58, 0.66):
            head.line(INK, 0.016, (s * 0.2, 0.63, 0.48), (s * 0.45, y, 0.46))
    c.save("Gravy", portrait=(0.68, 1.2), shadow=0.45, always=[sway("Tail", 1.4, dict(Tail=(0, 0, 24)), dict(Tail=(0, 0, -24)))])


def slow():
    skin = 0xB5D878
    c = Character(hips=0.22, neck=0.4)
    paws(c, skin, 0.36, (-0.3, 0.26), 0.25)
    rim = c.body.ball(0xE8D08A, (0, 0.28, -0.06), (1.06, 0.24, 1.12))
    shell = rim.ball(0x4E9A62, (0, 0.46, -0.06), (0.94, 0.62, 1.0), side=UP)
    for x, z in around(6, 0.32):
        shell.mark(0x78BE7C, x, z, 0.25, side="top")
    house = shell.box(CREAM, (0, 0.85, -0.1), 0.2, 0.02, side=UP)
    house.mark(GOLD, 0, 0, 0.08, stamp="Square")
    house.cone(RED, (0, 0.95, -0.1), (0, 1.13, -0.1), 0.36, 0.02, side=UP)
    head = c.head.ball(skin, (0, 0.52, 0.6), (0.5, 0.46, 0.48))
    head.eyes(0.12, 0.04, 0.09)
    head.cheeks(0.17, -0.05, 0.09)
    head.curve(INK, 0, -0.08, 0.14, 0.035, 0.025)
    c.save("Slow", portrait=(0.52, 1.4), gait="waddle", shadow=0.6)


def wick():
    c = Character(hips=0.7, neck=0.85)
    lamp = c.body.ball(0xFFF08A, (0, 0.58, -0.14), (0.46, 0.5, 0.5))
    lamp.glow(0xFFE060, (0, 0.58, -0.14), 1.6)
    c.body.ball(0x5A4A78, (0, 0.8, 0), 0.3)
    head = c.head.ball(0x7A68A0, (0, 1.0, 0.1), 0.46)
    head.eyes(0.1, 0, 0.1, "wide")
    head.curve(CREAM, 0, -0.13, 0.09, 0.025, 0.02)
    wings = {}
    for s, name in zip(SIDES, ("WingL", "WingR")):
        head.line(INK, 0.025, (s * 0.07, 1.2, 0.1), (s * 0.16, 1.38, 0.14))
        head.ball(GOLD, (s * 0.17, 1.4, 0.14), 0.09, side=UP)
        c.body.node(name, (0, 0.88, -0.12)).ball(0xD8F2FF, (s * 0.34, 0.98, -0.16), (0.5, 0.26, 0.08), turn=(0, 0, s * 25), opacity=0.8)
        wings[name] = (0, s * 40, 0)
    c.save("Wick", portrait=(0.9, 1.25), gait="glide", shadow=0.28,
           always=[sway("Buzz", 0.14, {}, wings), sway("Hover", 1.5, {}, dict(Hips_at=(0, 0.14, 0)))])


for make in (gingerbread, gravy, slow, wick):
    make()
