"""Those who keep the rooms between fights."""
from clips import spin, sway
from model import INK, SIDES, WHITE, around
from rig import BRASS, CREAM, DARK_WOOD, GOLD, RED, SKIN, STEEL, TAN, WOOD, UP, Character, hair, person


def mr_lint():
    fluff = 0xB9B2CC
    c = Character(hips=0.5, neck=1.1, shoulder=(0.4, 0.95), hand=(0.52, 0.55))
    coat = c.body.ball(0x7A4FA8, (0, 0.78, 0), (0.8, 0.82, 0.68))
    coat.mark(CREAM, 0, 0.02, 0.28, 0.56).mark(RED, 0, 0.14, 0.24, 0.13, "Diamond")
    c.limbs(0x7A4FA8, WHITE, INK, INK, 0.13, coat)
    for x, y in around(9, 0.42):
        c.head.ball(fluff, (x, 1.45 + y * 0.85, -0.05), 0.36)
    head = c.head.ball(fluff, (0, 1.45, 0.08), (0.88, 0.78, 0.8))
    head.mark(GOLD, 0.18, 0.03, 0.32).mark(0xE8F6FF, 0, 0, 0.25).mark(INK, 0, 0, 0.11, 0.14)
    head.mark(INK, -0.18, 0.03, 0.11, 0.14)
    for s in SIDES:
        head.ball(WHITE, (s * 0.14, 1.3, 0.46), (0.3, 0.12, 0.1), turn=(0, 0, s * 15))
    brim = head.ball(0x4A3A62, (0.05, 1.82, 0), (0.8, 0.1, 0.76), turn=(0, 0, -8), side=UP)
    brim.cone(RED, (0.05, 1.84, 0), (0.07, 1.96, 0), 0.48, side=UP).cone(0x4A3A62, (0.07, 1.96, 0), (0.11, 2.3, 0), 0.48, 0.56, side=UP)
    c.hands[1].rod(DARK_WOOD, (0.55, 0.6, 0.1), (0.6, 0.03, 0.15), 0.07).ball(GOLD, (0.55, 0.66, 0.1), 0.16)
    c.save("MrLint", portrait=(1.65, 1.7))


def granny_chamomile():
    c, torso, skull = person(0x8FCB9B, 0x8FCB9B, 0xB07AA8, girth=0.74, skirt=0.16)
    torso.ball(0xF5D96B, (0, 0.96, 0), (0.86, 0.36, 0.72), side=UP)
    for s in SIDES:
        skull.mark(0xB07A3C, s * 0.19, -0.04, 0.3).mark(0xF2FAFF, 0, 0, 0.24).curve(INK, 0, -0.02, 0.14, -0.05)
    skull.cheeks(0.32, -0.2, 0.16)
    skull.curve(0x9A4A44, 0, -0.23, 0.16, 0.05, 0.03)
    bun = hair(skull, 0xEDEAF5, 2).ball(0xEDEAF5, (0, 2.02, -0.16), 0.46, side=UP)
    flower = bun.ball(GOLD, (0.32, 1.9, 0.24), 0.15, side=UP)
    for x, y in around(7, 0.15):
        flower.ball(WHITE, (0.32 + x, 1.9 + y, 0.2 - y * 0.4), 0.14, side=(0, -0.5, -1))
    pot = c.hands[1].ball(WHITE, (0.5, 0.42, 0.3), (0.42, 0.36, 0.42))
    pot.rod(WHITE, (0.5, 0.42, 0.5), (0.5, 0.56, 0.66), 0.13, 0.07)
    pot.ball(0x6FA8E8, (0.5, 0.61, 0.3), (0.22, 0.1, 0.22), side=UP)
    c.save("GrannyChamomile", icon="Granny", portrait=(1.58, 1.55), gait="waddle", scale=0.85, stance=dict(ArmR=(-30, 0, 0), RightHand=(30, 0, 0)))


def sock_gnome():
    c = Character(hips=0.25, neck=0.6, shoulder=(0.3, 0.55), hand=(0.42, 0.3))
    coat = c.body.ball(0x4F9BD8, (0, 0.45, 0), (0.66, 0.6, 0.6))
    c.limbs(0x4F9BD8, SKIN, DARK_WOOD, DARK_WOOD, 0.16, coat)
    sack = coat.ball(0xCFAE7C, (0, 0.62, -0.45), 0.62)
    for x, rgb in ((-0.16, 0xF58CB0), (0.14, 0x8EE0A0)):
        sack.rod(rgb, (x, 0.9, -0.5), (x * 2.4, 1.02, -0.55), 0.16, side=UP)
    head = c.head.ball(SKIN, (0, 0.85, 0.04), 0.62)
    head.eyes(0.14, 0.04, 0.08)
    head.rod(WHITE, (0, 0.64, 0.24), (0, 0.36, 0.34), 0.44, 0.12, side=(0, 0.1, 1)).ball(0xF5A090, (0, 0.78, 0.42), 0.2, side=(0, 0.4, 1))
    sock = head.ball(WHITE, (0, 1.08, -0.02), (0.7, 0.24, 0.66), side=UP)
    for i, rgb in enumerate((RED, WHITE, RED)):
        sock = sock.ball(rgb, (0, 1.19 + i * 0.13, -0.05 - i * 0.02), (0.58 - i * 0.06, 0.32, 0.56 - i * 0.06), side=UP)
    sock.rod(RED, (0, 1.58, -0.1), (0.36, 1.6, -0.1), 0.38, 0.32, side=UP).ball(GOLD, (0.44, 1.6, -0.08), 0.28, side=(1, 0.5, 0.6))
    c.save("SockGnome", portrait=(1.08, 1.6), gait="waddle")


def bram():
    navy = 0x44528F
    c, torso, skull = person(navy, navy, INK, skin=TAN, girth=0.76, skirt=0.22)
    for y in (-0.2, 0):
        torso.mark(GOLD, 0, y, 0.09)
    torso.ball(0xD8603E, (0, 1.04, 0.02), (0.74, 0.26, 0.68), side=UP).rod(0xD8603E, (-0.2, 0.95, 0.32), (-0.24, 0.66, 0.36), 0.16)
    skull.ball(0x5A4036, (0, 1.45, -0.14), (1.02, 0.74, 0.8), side=(0, 0.1, -1))
    for s in SIDES:
        skull.mark(INK, s * 0.19, -0.03, 0.12, 0.1)
        skull.stroke(0x5A4036, 0.06, (s * 0.1, 0.05), (s * 0.3, 0.03))
        skull.rod(0x5A4036, (s * 0.08, 1.27, 0.46), (s * 0.32, 1.22, 0.38), 0.17, 0.07)
    brim = skull.ball(0x323C6E, (0, 1.76, -0.04), (1.2, 0.14, 1.08), turn=(-12, 0, 0), side=UP)
    brim.rod(navy, (0, 1.9, -0.08), (0, 2.05, -0.11), 0.66, 0.54, side=UP).mark(GOLD, 0, 0.02, 0.26, stamp="Moon")
    hand = c.hands[1]
    hand.rod(DARK_WOOD, (0.56, 0.03, 0.12), (0.62, 2.1, 0.12), 0.07)
    hand.rod(DARK_WOOD, (0.62, 2.08, 0.12), (0.92, 2.08, 0.16), 0.06)
    lamp = hand.box(0xFFE9A0, (0.92, 1.72, 0.16), (0.26, 0.32, 0.26), 0.05)
    lamp.cone(BRASS, (0.92, 1.88, 0.16), (0.92, 2.06, 0.16), 0.4, 0.06, side=UP)
    lamp.glow(0xFFC860, (0.92, 1.72, 0.16), 1.4)
    c.save("Bram", portrait=(1.62, 1.6), gait="waddle", scale=1.05)


def talking_pillow():
    c = Character(hips=0.12, neck=0.2, shoulder=(0.6, 0.5), hand=(0.7, 0.3))
    pillow = c.head.box(0xFFF8F0, (0, 0.58, 0), (1.3, 0.95, 0.62), 0.3)
    for s in SIDES:
        for y in SIDES:
            pillow.rod(0xFFF8F0, (s * 0.5, 0.58 + y * 0.33, 0), (s * 0.62, 0.58 + y * 0.44, 0), 0.36, 0.16, side=(0, 0, -1))
        for side in ("front", "back"):
            pillow.mark(0xA8CCF5, s * 0.46, 0, 0.07, 0.5, "Square", side=side)
    pillow.eyes(0.2, 0.1, 0.13)
    pillow.cheeks(0.33, -0.06, 0.17)
    mouth = c.head.node("Mouth", (0, 0.44, 0.25))
    pillow.mark(0x9A3A54, 0, -0.14, 0.22, 0.18, node=mouth).mark(0xFF9AA8, 0, -0.04, 0.13, 0.08)
    c.save("TalkingPillow", icon="Pillow", portrait=(0.58, 1.65), gait="hop", shadow=0.62,
           always=[sway("Talk", 0.5, dict(Mouth_size=(1, 0.35, 1)), {})])


def uncle_whetstone():
    stone = 0x9AA6B5
    c = Character(hips=0.4, neck=1.05, shoulder=(0.5, 0.92), hand=(0.6, 0.48), legs=0.2)
    torso = c.body.ball(0xC65A48, (0, 0.72, 0), (0.98, 0.84, 0.8))
    torso.ball(DARK_WOOD, (0, 0.62, 0.26), (0.68, 0.62, 0.34)).mark(STEEL, 0, 0, 0.24, stamp="Spark")
    c.limbs(0xC65A48, stone, 0x4A4458, INK, 0.27, torso)
    head = c.head.box(stone, (0, 1.42, 0.02), (0.86, 0.72, 0.68), 0.18)
    head.eyes(0.18, 0.04, 0.1)
    for s in SIDES:
        head.ball(WHITE, (s * 0.19, 1.6, 0.37), (0.26, 0.1, 0.08), turn=(0, 0, -s * 10))
        head.rod(WHITE, (s * 0.08, 1.28, 0.4), (s * 0.38, 1.32, 0.38), 0.2, 0.08)
    head.ball(0xE8A23C, (0, 1.8, 0.04), (0.8, 0.24, 0.76), side=UP)
    wheel = c.root.node("Wheel", (0.98, 0.5, 0.3))
    c.root.box(WOOD, (0.98, 0.14, 0.22), (0.5, 0.28, 0.3))
    disc = wheel.cone(0xC3CBD6, (0.98, 0.5, 0.24), (0.98, 0.5, 0.44), 0.66)
    disc.mark(0x7C8796, 0, 0, 0.4, stamp="Gear")
    c.save("UncleWhetstone", icon="Whetstone", portrait=(1.42, 1.45), gait="waddle", shadow=0.62, always=[spin("Wheel", 2, (0, 0, 1))])


def nobody():
    """Sets off the effects of rooms, and is never seen."""
    Character().save("Nobody", portrait=(0, 1), shadow=0)


for make in (mr_lint, granny_chamomile, sock_gnome, bram, talking_pillow, uncle_whetstone, nobody):
    make()
