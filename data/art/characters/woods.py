"""What is up at night in the Pillow Woods."""
from clips import clip, sway
from model import INK, SIDES, WHITE, around
from rig import BRASS, CREAM, DARK_WOOD, DOWN, GOLD, RED, UP, Character


def dust_bunny():
    dust = 0xC4BDD0
    c = Character(hips=0.15, neck=0.3)
    body = c.head.ball(dust, (0, 0.42, 0), (0.84, 0.74, 0.8))
    for x, y in around(9, 0.4, 20):
        body.ball(0xB0A8C0, (x, 0.44 + y * 0.7, -0.04 - y * 0.6), 0.34, side=DOWN)
    body.ball(WHITE, (0, 0.3, -0.46), 0.28)
    body.eyes(0.17, 0.03, 0.12, "cross")
    body.mark(0xF27C9A, 0, -0.08, 0.09, 0.07)
    body.mark(WHITE, 0, -0.18, 0.12, 0.12, "Square")
    for s, name in zip(SIDES, ("EarL", "EarR")):
        ear = c.head.node(name, (s * 0.15, 0.7, 0))
        body.ball(dust, (s * 0.22, 1.0, 0), (0.24, 0.62, 0.14), turn=(0, 0, -s * 12), node=ear).mark(0xF5A8C0, 0, 0.02, 0.11, 0.4)
        c.legs[s].ball(WHITE, (s * 0.2, 0.07, 0.26), (0.22, 0.14, 0.3))
    c.portrait("Goods_Monster", 0.66, 1.5)
    c.save("DustBunny", portrait=(0.66, 1.5), gait="hop", shadow=0.44,
           always=[sway("Ears", 1.1, dict(EarL=(0, 0, 14), EarR=(-10, 0, 0)), dict(EarL=(-10, 0, 0), EarR=(0, 0, -22)))])


def quilt_moth():
    c = Character(hips=0.8, neck=1.0)
    body = c.body.rod(0xE8CFA8, (0, 0.9, 0), (0, 0.55, -0.18), 0.36, 0.2)
    head = c.head.ball(CREAM, (0, 1.1, 0.18), 0.54)
    head.eyes(0.13, 0, 0.11, "cross")
    wings = {}
    for s, name, patches in zip(SIDES, ("WingL", "WingR"), ((0xF28CA8, 0x7CC8E8), (0x7CC8E8, 0xF28CA8))):
        head.line(DARK_WOOD, 0.035, (s * 0.07, 1.32, 0.12), (s * 0.2, 1.55, 0.16))
        head.ball(GOLD, (s * 0.23, 1.58, 0.16), (0.12, 0.2, 0.1), turn=(0, 0, -s * 30), side=UP)
        wing = c.body.node(name, (s * 0.1, 0.95, -0.1))
        wing.turn = (-38, 0, 0)
        wings[name] = s
        for at, size, roll, rgb, patch in (((s * 0.38, 0.68, -0.12), (0.6, 0.46), -40, 0xF5D26B, patches[1]),
                                           ((s * 0.54, 1.14, -0.1), (0.92, 0.7), 25, patches[0], CREAM)):
            quilt = wing.ball(rgb, at, (*size, 0.08), turn=(0, 0, s * roll))
            for side in ("front", "back"):
                for x, y in ((-1, 0), (1, 0), (0, 1), (0, -1)):
                    quilt.mark(patch, x * size[0] * 0.19, y * size[1] * 0.2, size[0] * 0.34, size[1] * 0.38, "Diamond", side=side)
    flap = lambda degrees: {name: (0, 0, degrees * s) for name, s in wings.items()}
    c.save("QuiltMoth", portrait=(1.08, 1.7), gait="glide", shadow=0.4,
           always=[sway("Flap", 0.42, flap(24), dict(flap(-14), Hips_at=(0, 0.07, 0)))])


def odd_sock():
    teal, orange = 0x4CC4B8, 0xF59A4A
    c = Character(hips=0.1, neck=0.55)
    c.body.turn = (0, 32, 0)  # shows its profile even when it comes straight on
    c.head = c.body.node("Leg", (0, 0.4, -0.2))
    foot = c.body.rod(teal, (0, 0.24, -0.2), (0, 0.21, 0.36), 0.48, 0.42)
    foot.ball(orange, (0, 0.21, 0.46), (0.42, 0.4, 0.36), side=(0, 0.5, 1))
    foot.ball(orange, (0, 0.22, -0.3), (0.46, 0.42, 0.36), side=(0, 0, -1))
    foot.mark(CREAM, 0, -0.3, 0.16, stamp="Cross", roll=45, side="top")
    leg = foot.rod(teal, (0, 0.42, -0.2), (0, 0.92, -0.2), 0.5, 0.54, node=c.head, side=UP)
    for side in ("front", "back"):
        for y in (-0.2, -0.06):
            leg.curve(orange, 0, y, 0.46, 0, 0.07, side)
    cuff = leg.cone(WHITE, (0, 0.98, -0.2), (0, 1.18, -0.2), 0.6, 0.64, side=UP)
    cuff.mark(0x2A5A68, 0, 0, 0.46, side="top")
    cuff.ball(WHITE, (-0.2, 0.86, 0.02), 0.27, side=(-0.4, 0, 1)).mark(INK, 0, 0, 0.13)
    cuff.ball(0x7A4FA8, (0.06, 0.84, 0.08), (0.24, 0.24, 0.1), side=(0, 0, 1)).mark(CREAM, 0, 0, 0.13, stamp="Cross", roll=45)
    c.save("OddSock", portrait=(0.62, 1.5), gait="hop", shadow=0.46, always=[sway("Weave", 1.2, dict(Leg=(0, 0, 9)), dict(Leg=(0, 0, -9)))])


def alarm_beetle():
    c = Character(hips=0.2, neck=0.25)
    for s in SIDES:
        for z in (-0.2, 0, 0.2):
            c.legs[s].line(INK, 0.06, (s * 0.25, 0.26, z), (s * 0.48, 0.26, z * 1.4), (s * 0.56, 0.02, z * 1.7))
    shell = c.head.ball(RED, (0, 0.5, -0.04), (0.8, 0.76, 0.72))
    for s in SIDES:
        shell.mark(INK, s * 0.17, 0.1, 0.16, side="back")
    dial = shell.ball(CREAM, (0, 0.5, 0.24), (0.62, 0.6, 0.2))
    dial.eyes(0.13, 0.08, 0.09, "cross")
    dial.stroke(INK, 0.035, (-0.13, -0.17), (0, -0.06), (0.18, -0.16))
    bells = c.head.node("Bells", (0, 0.6, 0))
    for s in SIDES:
        shell.ball(GOLD, (s * 0.26, 0.9, 0), (0.36, 0.24, 0.36), turn=(0, 0, -s * 30), node=bells).ball(BRASS, (s * 0.33, 1.02, 0), 0.09)
    c.save("AlarmBeetle", portrait=(0.56, 1.35), gait="waddle", shadow=0.48, always=[sway("Ring", 0.16, dict(Bells=(0, 0, 5)), dict(Bells=(0, 0, -5)))])


def bolster():
    ticking = 0xA9C8F0
    c = Character(hips=0.2, neck=0.8, shoulder=(0.4, 0.75), hand=(0.56, 0.42), legs=0.2)
    roll = c.body.rod(ticking, (0, 0.48, 0), (0, 1.02, 0), 0.84)
    for side, heights in (("front", (-0.16, -0.3)), ("back", (0.26, 0.12, -0.02, -0.16, -0.3))):
        for y in heights:
            roll.curve(WHITE, 0, y, 0.74, 0, 0.06, side)
    roll.eyes(0.15, 0.2, 0.11, "cross")
    roll.curve(INK, 0, 0, 0.24, -0.06)
    tie = roll.ball(RED, (0, 1.44, 0), (0.3, 0.12, 0.3), side=UP)
    for x, z in around(4, 0.13, 45):
        tie.ball(WHITE, (x, 1.55, z), 0.24, side=UP)
    c.limbs(ticking, WHITE, ticking, WHITE, 0.22, roll)
    c.save("Bolster", portrait=(1.0, 1.5), gait="waddle")


def nodcap():
    violet = 0xA070D8
    c = Character(hips=0.05, neck=0.6)
    stem = c.body.ball(CREAM, (0, 0.36, 0.04), (0.66, 0.74, 0.62))
    stem.eyes(0.14, 0.04, 0.11, "asleep")
    stem.cheeks(0.22, -0.06, 0.12)
    stem.mark(0x9A3A54, 0, -0.1, 0.11, 0.14)
    for s in SIDES:
        c.root.ball(0x6DBE6A, (s * 0.36, 0.07, 0.06), (0.36, 0.1, 0.2), turn=(0, -s * 25, s * 20))
    cap = stem.ball(violet, (0, 0.82, -0.12), (1.1, 0.5, 0.96), turn=(-14, 0, 0), node=c.head, side=UP)
    for x, z, size in ((-0.32, 0.18, 0.2), (0.3, 0.22, 0.17), (0, 0.36, 0.15), (0.36, -0.14, 0.18), (-0.26, -0.24, 0.17)):
        cap.mark(CREAM, x, z, size, side="top")
    cap.rod(violet, (0, 1.04, -0.18), (0.26, 1.26, -0.22), 0.36, 0.12, side=UP).ball(GOLD, (0.36, 1.24, -0.2), 0.2, side=UP)
    c.save("Nodcap", portrait=(0.66, 1.5), gait="hop",
           always=[clip("Nod", 2.6, (0, {}), (0.8, dict(Head=(16, 0, 6))), (0.88, dict(Head=(-5, 0, 0))), (1, {}), loop=True)])


for make in (dust_bunny, quilt_moth, odd_sock, alarm_beetle, bolster, nodcap):
    make()
