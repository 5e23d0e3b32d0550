"""What is still about just before the morning."""
from clips import sway
from model import INK, SIDES, WHITE, around
from rig import CREAM, DARK_WOOD, DOWN, GOLD, RED, UP, WOOD, Character


def slipper():
    plush, sole = 0xF59AB4, 0x8A6FC0
    c = Character(hips=0.1, neck=0.25)
    base = c.body.box(sole, (0, 0.09, 0), (0.56, 0.14, 1.1), 0.07)
    base.ball(plush, (0, 0.34, 0.2), (0.7, 0.56, 0.78), node=c.head, side=UP).eyes(0.15, 0.1, 0.12, "cross")
    base.ball(0xFFC4D4, (0, 0.24, -0.34), (0.6, 0.3, 0.46), side=UP).mark(0x5A3A80, 0, 0.02, 0.34, 0.26, side="top")
    for s, name in zip(SIDES, ("EarL", "EarR")):
        ear = c.head.node(name, (s * 0.16, 0.55, 0.15))
        base.ball(plush, (s * 0.2, 0.82, 0.08), (0.2, 0.56, 0.13), turn=(-12, 0, -s * 14), node=ear, side=UP).mark(CREAM, 0, 0.02, 0.09, 0.34)
        base.ball(WHITE, (s * 0.1, 0.2, 0.56), 0.1, node=c.head, side=(0, -0.2, 1))
    base.ball(CREAM, (0, 0.3, 0.6), (0.16, 0.12, 0.1), node=c.head, side=(0, 0, 1))
    c.save("Slipper", portrait=(0.5, 1.45), gait="hop", shadow=0.46,
           always=[sway("Ears", 0.7, dict(EarL=(0, 0, 10), EarR=(0, 0, -10)), dict(EarL=(-14, 0, -6), EarR=(-14, 0, 6)))])


def coat_on_a_hook():
    loden, dark, lining = 0x5F9A7C, 0x24304A, 0xE0A24E
    c = Character(hips=0.35, neck=1.3, shoulder=(0.36, 1.22), hand=(0.58, 0.72))
    coat = c.body.cone(loden, (0, 0.28, 0), (0, 1.32, 0), 0.92, 0.56)
    coat.mark(lining, 0, -0.2, 0.1, 0.7, "Square")
    for y in (-0.28, -0.04, 0.2):
        coat.mark(GOLD, 0.12, y, 0.1)
    for s in SIDES:
        sleeve = c.arms[s].rod(loden, c.arms[s].at, c.hands[s].at, 0.28, 0.34, side=(s, 0, 0.3))
        sleeve.ball(lining, c.hands[s].at, (0.34, 0.12, 0.34), side=DOWN)
    # Nobody wears it.
    face = coat.ball(dark, (0, 1.46, 0.02), (0.5, 0.46, 0.46), node=c.head, side=UP)
    face.eyes(0.11, 0.02, 0.13, "cross", 0xFFE58A)
    hat = face.ball(0x8E5A3C, (0, 1.66, -0.02), (0.96, 0.12, 0.9), side=UP)
    hat.ball(0x8E5A3C, (0, 1.8, -0.04), (0.54, 0.36, 0.5), side=UP).mark(RED, 0, -0.06, 0.46, 0.1, "Square")
    coat.line(0xC8D0DC, 0.06, (0, 1.95, -0.12), (0, 2.2, -0.12), (0.12, 2.3, -0.12), (0.2, 2.2, -0.12), node=c.head, side=UP)
    c.save("CoatOnAHook", portrait=(1.5, 1.6), gait="glide", shadow=0.46,
           always=[sway("Dangle", 1.8, dict(Hips=(0, 0, 6)), dict(Hips=(0, 0, -6), Hips_at=(0, 0.08, 0)))])


def long_shadow():
    shade, edge = 0x3A3468, 0x5C54A0
    c = Character(hips=0.7, neck=1.55, shoulder=(0.26, 1.45), hand=(0.52, 0.62), legs=0.14)
    trunk = c.body.rod(shade, (0, 0.75, 0), (0, 1.42, 0), 0.34, 0.52)
    for s in SIDES:
        c.arms[s].rod(shade, c.arms[s].at, c.hands[s].at, 0.16, 0.12, side=(s, 0, 0)).ball(edge, c.hands[s].at, (0.22, 0.3, 0.14), side=DOWN)
        trunk.rod(shade, (s * 0.14, 0.72, 0), (s * 0.18, 0.08, 0), 0.2, 0.12, node=c.legs[s], side=DOWN).ball(edge, (s * 0.18, 0.06, 0.1), (0.2, 0.1, 0.4), side=DOWN)
    head = trunk.ball(shade, (0, 1.82, 0), (0.56, 0.62, 0.42), node=c.head, side=UP)
    head.eyes(0.12, 0.04, 0.12, "cross", 0xC8D4FF)
    head.curve(0xC8D4FF, 0, -0.12, 0.22, 0.05)
    head.cone(edge, (0, 2.06, 0), (0.16, 2.6, -0.1), 0.5, 0.04, side=UP).ball(GOLD, (0.18, 2.62, -0.1), 0.14, side=UP)
    c.save("LongShadow", portrait=(1.85, 1.5), gait="walk", shadow=0.5,
           always=[sway("Waver", 1.4, dict(Body_size=(1, 1.05, 1)), dict(Body_size=(1.04, 0.96, 1)))])


def unmade_bed():
    walnut, sheet, quilt, patch = 0xA8683E, 0xF4ECFF, 0x6C7CE0, 0xF2B84E
    c = Character(hips=0.4, neck=1.2, shoulder=(1.05, 0.95), hand=(1.25, 0.75), legs=1.0)
    frame = c.body.box(walnut, (0, 0.5, 0), (2.3, 0.36, 2.3), 0.08)
    for s in SIDES:
        for z in (-1.05, 1.0):
            frame.rod(DARK_WOOD, (s * 1.06, 0.62, z), (s * 1.06, 0.08, z), 0.22, 0.3, node=c.legs[s], side=DOWN)
        frame.rod(DARK_WOOD, (s * 1.06, 0.5, -1.05), (s * 1.06, 2.9, -1.05), 0.2, side=UP).ball(GOLD, (s * 1.06, 3.0, -1.05), 0.34, side=UP)
        frame.rod(DARK_WOOD, (s * 1.06, 0.5, 1.0), (s * 1.06, 1.15, 1.0), 0.18, side=UP).ball(GOLD, (s * 1.06, 1.24, 1.0), 0.26, side=UP)
    board = frame.box(walnut, (0, 1.75, -1.08), (2.0, 1.7, 0.24), 0.2, node=c.head, side=UP)
    board.ball(walnut, (0, 2.55, -1.08), (1.5, 0.8, 0.24), side=UP).mark(GOLD, 0, 0.06, 0.42, stamp="Moon")
    for s in SIDES:
        eye = board.knob(CREAM, s * 0.46, 0.26, (0.56, 0.6, 0.2))
        eye.mark(INK, -s * 0.05, -0.06, 0.24, 0.3).mark(WHITE, 0.05, 0.07, 0.09)
        board.stroke(0x4A2418, 0.14, (s * 0.16, 0.52), (s * 0.78, 0.76))
    # The mattress is the upper jaw, as in the armchair: its node faces backwards.
    hinge = c.body.node("Hinge", (0, 0.72, -0.85))
    hinge.turn = (0, 180, 0)
    jaw = hinge.node("Jaw")
    mattress = frame.box(sheet, (0, 0.86, -1.6), (2.0, 0.36, 1.9), 0.16, node=jaw, side=(0, 1, 0.2))
    cover = mattress.box(quilt, (0.06, 1.08, -1.95), (2.1, 0.2, 1.3), 0.1, turn=(0, 4, 0), side=UP)
    for i, (x, z) in enumerate(((-0.6, 0.25), (0.1, 0.35), (0.7, 0.1), (-0.2, -0.25), (0.45, -0.35))):
        cover.mark(patch if i % 2 else 0xF27C9A, x, z, 0.4, stamp="Square", roll=i * 17, side="top")
    for i in range(6):
        mattress.stamp(WHITE, "Drop", ((i - 2.5) * 0.32, 0.6, -2.56), (0.26, 0.3), turn=(0, 0, 180), side=(0, 0, -1))
    for s in SIDES:
        pillow = c.arms[s].box(WHITE, (s * 1.3, 1.0, 0.35), (0.62, 0.5, 0.95), 0.22, side=(s * 0.2, 1, 0.3))
        pillow.mark(quilt, 0, 0, 0.3, stamp="Spark", side="top")
    c.save("UnmadeBed", portrait=(1.9, 3.2), animator="Boss", gait="waddle", shadow=1.8)


def what_was_under_it():
    fluff, dark, glow = 0x4A3E86, 0x2A2252, 0x9CF5D8
    c = Character(hips=0.5, neck=1.4, shoulder=(0.95, 1.3), hand=(1.5, 0.55), legs=0.5)
    body = c.body.ball(fluff, (0, 1.05, 0), (2.3, 1.9, 1.8))
    for x, z in around(11, 1.0, 10):
        body.ball(dark, (x, 0.42, z * 0.8), 0.62, side=DOWN)
    for x, y in around(9, 0.85, 30):
        body.ball(0x5A4C9C, (x, 1.2 + y * 0.8, -0.35 - abs(y) * 0.2), 0.66, side=(0, 0, -1))
    head = body.ball(fluff, (0, 2.0, 0.12), (1.5, 1.15, 1.2), node=c.head, side=UP)
    for s in SIDES:
        head.mark(glow, s * 0.3, 0.08, 0.36, 0.44).mark(INK, -s * 0.03, -0.02, 0.14, 0.26)
        head.mark(glow, s * 0.56, 0.3, 0.16, 0.18)
        c.arms[s].rod(fluff, c.arms[s].at, c.hands[s].at, 0.5, 0.36, side=(s, 0, 0.3)).ball(dark, c.hands[s].at, 0.62, side=(s * 0.2, -0.3, 1))
        for i in (-1, 0, 1):
            x, y, z = c.hands[s].at
            c.hands[s].cone(CREAM, (x + i * 0.16, y - 0.1, z + 0.26), (x + i * 0.2, y - 0.26, z + 0.56), 0.13, 0.02)
    for i in range(5):
        head.mark(WHITE, (i - 2) * 0.17, -0.3, 0.17, 0.2, "Drop", 180)
    # What got lost down there.
    head.cone(RED, (0.1, 2.45, 0), (0.42, 3.1, -0.1), 0.8, 0.1, side=UP).ball(CREAM, (0.46, 3.16, -0.1), 0.26, side=UP)
    body.box(WOOD, (-0.75, 1.75, 0.45), (0.36, 0.36, 0.36), 0.04, turn=(20, 30, 10), side=UP).mark(GOLD, 0, 0, 0.2, stamp="Star")
    body.ball(0x4CC4B8, (0.95, 1.6, 0.35), (0.24, 0.5, 0.2), turn=(0, 0, -40), side=(1, 0.5, 0.4))
    head.glow(glow, (0, 2.0, 0.1), 3.4, 0.25)
    c.save("WhatWasUnderIt", portrait=(1.95, 2.6), animator="Boss", gait="glide", shadow=1.3,
           always=[sway("Breath", 1.6, dict(Body_size=(1.03, 0.97, 1.03)), dict(Body_size=(0.98, 1.04, 0.98)))])


def the_pea():
    green, light, dark = 0x7CC850, 0xB4E87C, 0x4A8A34
    c = Character(hips=0.35, neck=0.9, shoulder=(1.1, 1.35), hand=(1.5, 0.85), legs=0.45)
    body = c.body.ball(green, (0, 1.35, 0), (2.4, 2.3, 2.3), node=c.head)
    body.mark(light, -0.55, 0.62, 0.5, 0.34, roll=30)
    for s in SIDES:
        body.mark(WHITE, s * 0.4, 0.2, 0.46, 0.56).mark(INK, -s * 0.04, -0.02, 0.2, 0.3).mark(WHITE, 0.04, 0.08, 0.08)
        body.stroke(dark, 0.13, (s * 0.14, 0.52), (s * 0.72, 0.72))
        body.ball(dark, (s * 0.45, 0.16, 0.15), (0.55, 0.34, 0.75), node=c.legs[s], side=DOWN)
        c.arms[s].rod(dark, c.arms[s].at, c.hands[s].at, 0.16, side=(s, 0, 0.2)).ball(light, c.hands[s].at, 0.46, side=(s, 0, 0.4))
    body.curve(INK, 0, -0.42, 0.7, -0.14, 0.08)
    # What it wears was meant for somebody else.
    crown = body.cone(GOLD, (0, 2.42, 0), (0, 2.8, 0), 1.0, 1.16, side=UP)
    for x, z in around(6, 0.5, 15):
        crown.cone(GOLD, (x, 2.78, z), (x * 1.15, 3.2, z * 1.15), 0.34, 0.03, side=UP).ball(RED, (x * 1.16, 3.22, z * 1.16), 0.13, side=UP)
    crown.mark(RED, 0, 0, 0.22, stamp="Diamond")
    c.save("ThePea", portrait=(1.7, 3.0), animator="Boss", gait="hop", shadow=1.3)


def small_pea():
    green = 0x8CD460
    c = Character(hips=0.1, neck=0.25)
    pea = c.head.ball(green, (0, 0.4, 0), 0.74)
    pea.mark(0xC4F08C, -0.18, 0.18, 0.14)
    pea.eyes(0.13, 0.02, 0.12, "cross")
    for s in SIDES:
        c.legs[s].ball(0x4A8A34, (s * 0.16, 0.05, 0.06), (0.2, 0.1, 0.26))
    c.save("SmallPea", portrait=(0.42, 1.1), gait="hop", shadow=0.4)


for make in (the_pea, small_pea, slipper, coat_on_a_hook, long_shadow, unmade_bed, what_was_under_it):
    make()
