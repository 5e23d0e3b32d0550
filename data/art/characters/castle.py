"""The toys of the Block Castle."""
from clips import spin, sway
from model import INK, SIDES, WHITE, around
from rig import BRASS, CREAM, DARK_WOOD, GOLD, RED, SKIN, STEEL, WOOD, UP, Character

BLUE, GREEN, YELLOW, PINK = 0x4F8FE8, 0x62C270, 0xF7CE4E, 0xF7A8C4


def wind_up_key(c, host, at, size):
    key = c.body.node("Key", at)
    x, y, z = at
    stem = host.rod(BRASS, at, (x, y, z - size), size * 0.25, node=key)
    for s in SIDES:
        stem.ball(GOLD, (x + s * size * 0.42, y, z - size * 1.15), (size * 0.75, size * 0.2, size * 0.7))
    return spin("Key", 1.4, (0, 0, 1))


def tin_soldier():
    c = Character(hips=0.4, neck=0.85, shoulder=(0.29, 0.78), hand=(0.35, 0.44), legs=0.12)
    coat = c.body.rod(RED, (0, 0.54, 0), (0, 0.7, 0), 0.48)
    for s in SIDES:
        coat.stroke(WHITE, 0.05, (s * 0.17, 0.16), (0, 0), (-s * 0.17, -0.16))
        c.arms[s].ball(GOLD, (s * 0.3, 0.86, 0), (0.22, 0.1, 0.2))
    c.limbs(RED, WHITE, 0x3A56A8, INK, 0.15, coat)
    head = c.head.ball(STEEL, (0, 1.08, 0.02), 0.54)
    head.eyes(0.11, -0.01, 0.08, "cross")
    head.cheeks(0.18, -0.11, 0.12, RED)
    hat = head.rod(0x3C3654, (0, 1.42, -0.08), (0, 1.62, -0.12), 0.48, side=UP)
    hat.mark(GOLD, 0, -0.06, 0.2, stamp="Star")
    hat.rod(WHITE, (0.2, 1.62, -0.05), (0.27, 1.9, -0.08), 0.08, 0.15)
    gun = c.hands[1].rod(DARK_WOOD, (0.37, 0.44, -0.15), (0.37, 0.44, 0.65), 0.12, 0.07)
    gun.rod(STEEL, (0.37, 0.44, 0.65), (0.37, 0.44, 0.98), 0.09, 0.03)
    c.save("TinSoldier", portrait=(1.28, 1.4), shadow=0.42, stance=dict(ArmR=(-25, 0, 0), RightHand=(-60, 0, 0)),
           always=[wind_up_key(c, coat, (0, 0.65, -0.22), 0.24)])


def card_archer():
    c = Character(hips=0.36, neck=0.4, shoulder=(0.4, 0.9), hand=(0.52, 0.55), legs=0.16)
    card = c.head.box(0xFFFDF8, (0, 0.9, 0), (0.8, 1.1, 0.08), 0.035)
    card.mark(RED, 0, -0.2, 0.42, stamp="Heart")
    card.eyes(0.15, 0.17, 0.11, "cross")
    for s in SIDES:
        card.mark(RED, s * 0.29, s * 0.43, 0.13, stamp="Heart")
    card.mark(0x4A68C8, 0, 0, 0.66, 0.96, "Square", side="back").mark(CREAM, 0, 0, 0.5, 0.6, "Diamond")
    hat = card.ball(GREEN, (0.05, 1.48, 0), (0.6, 0.2, 0.32), turn=(0, 0, -8), side=UP)
    hat.rod(RED, (0.16, 1.55, 0), (0.42, 1.78, -0.04), 0.06, 0.13)
    c.limbs(INK, WHITE, INK, RED, 0.07)
    hand = c.hands[1]
    hand.line(WOOD, 0.07, (0.54, 0.7, -0.48), (0.54, 0.53, -0.28), (0.54, 0.47, 0), (0.54, 0.53, 0.28), (0.54, 0.7, 0.48))
    hand.line(CREAM, 0.02, (0.54, 0.7, -0.48), (0.54, 0.7, 0.48))
    c.save("CardArcher", portrait=(1.08, 1.55), shadow=0.42, stance=dict(ArmR=(-55, 30, 0), RightHand=(-25, 0, 0)))


def block_golem():
    c = Character(hips=0.36, neck=0.95, shoulder=(0.5, 0.85), hand=(0.54, 0.36), legs=0.2)
    chest = c.body.box(RED, (0, 0.66, 0), (0.72, 0.6, 0.52), 0.05)
    for side in ("front", "back"):
        chest.mark(CREAM, 0, 0, 0.42, 0.4, "Square", side=side).mark(RED, 0, 0, 0.32, stamp="Star")
    head = chest.box(YELLOW, (0, 1.15, 0.04), (0.48, 0.38, 0.42), 0.04, node=c.head, side=UP)
    head.eyes(0.11, 0, 0.08, "cross")
    head.mark(INK, 0, -0.12, 0.2, 0.035, "Square")
    head.cone(BLUE, (0, 1.34, 0.02), (0, 1.62, 0.02), 0.46, 0.02, side=UP)
    for s, rgb in zip(SIDES, (GREEN, BLUE)):
        fist = chest.box(rgb, (s * 0.56, 0.38, 0.03), 0.36, 0.04, node=c.arms[s])
        fist.box(WOOD, (s * 0.52, 0.76, 0), (0.26, 0.38, 0.28), side=UP)
        c.legs[s].box(BLUE if s < 0 else GREEN, (s * 0.2, 0.18, 0), (0.3, 0.36, 0.36), 0.04)
    c.save("BlockGolem", portrait=(1.02, 1.4), gait="waddle", shadow=0.58, scale=0.92)


def windup_mouse():
    tin = 0xAFC0D8
    c = Character(hips=0.2, neck=0.4)
    for s in SIDES:
        c.hips.cone(RED, (s * 0.36, 0.18, -0.14), (s * 0.46, 0.18, -0.14), 0.38)
    body = c.body.ball(tin, (0, 0.42, -0.12), (0.78, 0.66, 1.0))
    body.line(PINK, 0.06, (0, 0.3, -0.6), (0.15, 0.25, -0.85), (-0.05, 0.35, -1.05), (0.1, 0.55, -1.15))
    head = body.ball(tin, (0, 0.48, 0.38), (0.58, 0.52, 0.66), node=c.head, side=(0, 0.5, 1))
    head.eyes(0.14, 0.08, 0.11, "cross")
    head.ball(0xF2708C, (0, 0.44, 0.73), 0.16)
    for s in SIDES:
        head.ball(tin, (s * 0.3, 0.8, 0.26), (0.42, 0.42, 0.12)).mark(PINK, 0, 0, 0.27)
        for y in (0.36, 0.48):
            head.line(INK, 0.02, (s * 0.14, 0.42, 0.66), (s * 0.46, y, 0.68))
    key = c.body.node("Key", (0, 0.7, -0.28))
    stem = body.rod(BRASS, (0, 0.72, -0.28), (0, 1.05, -0.28), 0.09, node=key, side=(0, 1, 0))
    for s in SIDES:
        stem.ball(GOLD, (s * 0.17, 1.12, -0.28), (0.32, 0.28, 0.08))
    c.save("WindupMouse", portrait=(0.6, 1.5), gait="glide", shadow=0.55, scale=1.25, always=[spin("Key", 0.9)])


def night_lamp():
    c = Character(hips=0.1, neck=1.15)
    foot = c.root.ball(0x5A8FA8, (0, 0.1, 0), (0.8, 0.26, 0.8))
    vase = foot.ball(0x7CB8D0, (0, 0.48, 0), (0.5, 0.62, 0.5), node=c.body, side=UP)
    vase.mark(GOLD, 0, 0, 0.24, stamp="Moon")
    pole = vase.rod(BRASS, (0, 0.8, 0), (0, 1.25, 0), 0.1, side=UP)
    shade = pole.cone(0xFFE49A, (0, 1.2, 0), (0, 1.9, 0), 1.1, 0.58, node=c.head, side=UP)
    shade.eyes(0.17, 0, 0.12, "cross")
    shade.curve(INK, 0, -0.2, 0.16, -0.04)
    for x, z in around(10, 0.54):
        shade.ball(0xF28A5C, (x, 1.16, z), 0.13, side=(x, 0, z))
    shade.ball(BRASS, (0, 1.95, 0), 0.14, side=UP)
    shade.glow(0xFFC860, (0, 1.5, 0), 2.2, 0.35)
    chain = c.head.node("Chain", (0.3, 1.2, 0.1))
    chain.line(BRASS, 0.03, (0.3, 1.2, 0.1), (0.3, 0.8, 0.1))
    chain.ball(RED, (0.3, 0.76, 0.1), 0.12)
    c.save("NightLamp", portrait=(1.45, 1.5), gait="hop", always=[sway("Chain", 1.4, dict(Chain=(0, 0, 14)), dict(Chain=(0, 0, -10)))])


def music_box():
    rose = 0xD8628C
    c = Character(hips=0.05, neck=0.55)
    case = c.body.box(rose, (0, 0.3, 0), (1.0, 0.52, 0.76), 0.06)
    case.eyes(0.2, 0.03, 0.12, "cross")
    case.mark(GOLD, 0, -0.12, 0.13, stamp="Heart")
    case.mark(0x6A2C50, 0, 0, 0.84, 0.6, "Square", side="top")
    lid = case.box(rose, (0, 0.88, -0.5), (1.0, 0.72, 0.1), 0.04, turn=(-18, 0, 0), side=(0, 0.2, -1))
    lid.mark(GOLD, 0, 0, 0.66, 0.56).mark(0xCDEBFA, 0, 0, 0.56, 0.46).mark(rose, 0.14, 0.04, 0.24, stamp="Note")
    doll = c.body.node("Doll", (0, 0.56, 0.05))
    leg = case.rod(SKIN, (0, 0.58, 0.05), (0, 0.78, 0.05), 0.06, node=doll, side=UP)
    tutu = leg.ball(WHITE, (0, 0.8, 0.05), (0.42, 0.1, 0.42), side=UP).rod(PINK, (0, 0.86, 0.05), (0, 0.95, 0.05), 0.12, side=UP)
    tutu.ball(SKIN, (0, 1.08, 0.05), 0.18, side=UP)
    tutu.line(SKIN, 0.04, (-0.24, 0.98, 0.05), (0, 0.95, 0.05), (0.16, 1.05, 0.05), (0.12, 1.22, 0.05))
    crank = c.body.node("Crank", (0.5, 0.3, 0))
    crank.line(BRASS, 0.06, (0.5, 0.3, 0), (0.62, 0.3, 0), (0.62, 0.48, 0), (0.72, 0.48, 0))
    crank.ball(CREAM, (0.76, 0.48, 0), 0.14)
    c.save("MusicBox", portrait=(0.62, 1.6), gait="hop", shadow=0.62, always=[spin("Doll", 2), spin("Crank", 1.2, (1, 0, 0))])


def paper_dancer():
    paper = 0xFFFBF0
    c = Character(hips=0.6, neck=1.3, shoulder=(0.14, 1.2), hand=(0.6, 1.5), legs=0.1)
    for i, ((x, z), (nx, nz)) in enumerate(zip(around(8, 0.62), around(8, 0.62, 45))):
        c.body.plate(PINK if i % 2 else paper, (0, 1.05, 0), (x, 0.58, z), (nx, 0.58, nz))
    c.body.plate(paper, (-0.22, 1.3, 0), (0.22, 1.3, 0), (0.06, 0.95, 0), (-0.06, 0.95, 0))
    for s in SIDES:
        c.arms[s].plate(paper, (s * 0.15, 1.3, 0), (s * 0.2, 1.15, 0), (s * 0.58, 1.42, 0), (s * 0.56, 1.8, 0))
        c.legs[s].plate(paper, (s * 0.03, 0.62, 0), (s * 0.22, 0.62, 0), (s * 0.06, 0, 0))
    head = c.head.ball(paper, (0, 1.6, 0.02), (0.62, 0.6, 0.2))
    head.eyes(0.13, 0, 0.1, "asleep")
    head.cheeks(0.19, -0.11, 0.12)
    head.mark(RED, 0, -0.16, 0.09, stamp="Heart")
    head.ball(PINK, (0, 1.98, 0), (0.28, 0.26, 0.12), side=UP)
    c.save("PaperDancer", portrait=(1.35, 1.8), gait="glide", scale=1.25, always=[sway("Twirl", 1.3, dict(Hips=(0, -28, 0)), dict(Hips=(0, 28, 0)))])


for make in (tin_soldier, card_archer, block_golem, windup_mouse, night_lamp, music_box, paper_dancer):
    make()
