"""What heroes and their things are raised with."""
from belongings.shapes import bun, letter, star
from model import SIDES, WHITE, around
from owned import owned
from rig import ABOVE, BRASS, CREAM, DARK_WOOD, DOWN, FRONT, GOLD, RED, STEEL, UP, WOOD


@owned("Fodder_Milk", drop="Milk")
def milk(m):
    bottle = m.rod(WHITE, (0, 0.2, 0), (0, 0.36, 0), 0.4)
    for side in ("front", "back"):
        bottle.mark(0x6FA8E8, 0, -0.02, 0.22, stamp="Moon", side=side)
    bottle.rod(WHITE, (0, 0.52, 0), (0, 0.64, 0), 0.2, side=UP).ball(RED, (0, 0.72, 0), (0.24, 0.1, 0.24), side=UP)


@owned("Fodder_Powder", drop="Powder")
def powder(m):
    sack = m.ball(0xCFAE7C, (0, 0.24, 0), (0.56, 0.48, 0.56))
    sack.ball(DARK_WOOD, (0, 0.47, 0), (0.3, 0.1, 0.3), side=UP).ball(STEEL, (0, 0.56, 0), (0.36, 0.2, 0.36), side=UP)
    sack.mark(WHITE, 0, 0, 0.24, stamp="Spark")


@owned("Fodder_Lavender", drop="Lavender")
def lavender(m):
    for x, z in ((-0.2, 0), (0, -0.1), (0.2, 0), (0, 0.14)):
        m.line(0x62A860, 0.04, (0, 0.03, 0), (x * 0.7, 0.42, z * 0.7))
        m.rod(0xA888F0, (x * 0.7, 0.44, z * 0.7), (x * 1.2, 0.72, z * 1.2), 0.17, 0.09)
    m.ball(0xF28CB0, (0, 0.18, 0), (0.2, 0.1, 0.2))


@owned("Fodder_Cloth", drop="Cloth")
def cloth(m):
    below = m
    for i, rgb in enumerate((0x7CC8E8, 0xF5D26B, 0xF28CA8)):
        below = below.box(rgb, (0, 0.08 + i * 0.11, 0), (0.56 - i * 0.06, 0.11, 0.46), 0.04, turn=(0, i * 25, 0), side=UP)
    below.mark(WHITE, 0, 0, 0.2, stamp="Cross", side="top")


@owned("Fodder_FiveMinutes", "Relic_FiveMinutes", drop="FiveMinutes", turn=(14, 200, 8))
def five_minutes(m):
    """An egg timer."""
    foot = m.cone(GOLD, (0, 0, 0), (0, 0.1, 0), 0.62)
    lower = foot.rod(0xBFE0F2, (0, 0.26, 0), (0, 0.4, 0), 0.46, 0.16, side=ABOVE)
    lower.ball(0x5FA0F0, (0, 0.2, 0.04), (0.36, 0.2, 0.34), side=FRONT, flat=True)
    upper = lower.rod(0xBFE0F2, (0, 0.5, 0), (0, 0.68, 0), 0.16, 0.46, side=ABOVE)
    upper.ball(0x5FA0F0, (0, 0.64, 0.06), (0.32, 0.16, 0.3), side=FRONT, flat=True)
    upper.cone(GOLD, (0, 0.86, 0), (0, 0.96, 0), 0.62, side=ABOVE)
    for x in (-0.26, 0.26):
        foot.rod(BRASS, (x, 0.1, 0.02), (x, 0.86, 0.02), 0.07, side=UP)


@owned("Fodder_CapsuleCoin", drop="CapsuleCoin", turn=(12, 212, 0))
def capsule_coin(m):
    """A tortoise on one side, and on the other."""
    coin = m.cone(GOLD, (0, 0.5, -0.07), (0, 0.5, 0.07), 0.96)
    for side in ("front", "back"):
        rim = coin.mark(0xFFE9A0, 0, 0, 0.76, side=side)
        for x, y, size in ((0.27, 0.02, 0.18), (-0.18, -0.16, 0.13), (0.13, -0.16, 0.13)):
            rim.mark(0x9A6A1C, x, y, size)
        rim.mark(0x9A6A1C, -0.02, 0, 0.42, 0.36).mark(0xE0A838, 0, 0.02, 0.22, 0.18)


@owned("Fodder_NameTag", drop="NameTag", turn=(8, 200, -12))
def name_tag(m):
    """Woven, to sew into a collar."""
    tag = m.box(CREAM, (0, 0.35, 0), (1.0, 0.56, 0.06), 0.05)
    for y in (-0.2, 0.2):
        tag.stroke(RED, 0.05, (-0.42, y), (0.42, y))
    tag.stroke(0x4A6FB8, 0.07, (-0.3, -0.04), (-0.2, 0.08), (-0.1, -0.05), (0.0, 0.08), (0.1, -0.04), (0.2, 0.07), (0.32, -0.02))


def net(rim, bag, inside, stick):
    """A deep sack on a long pole, held up."""
    def build(m):
        sack = m.rod(bag, (0, 0.66, 0), (0.14, -0.14, 0), 0.74, 0.4)
        for x in (-0.22, 0, 0.22):
            sack.line(rim, 0.026, (x * 1.2, 0.66, 0.34), (x * 0.9 + 0.07, 0.26, 0.28), (x * 0.5 + 0.13, -0.12, 0.18), side=FRONT)
        for y, half in ((0.08, 0.2), (0.3, 0.25), (0.52, 0.29)):
            sack.line(rim, 0.026, *((x * half + 0.12 - y * 0.18, y - 0.06 + x * x * 0.06, 0.34) for x in (-1, -0.5, 0, 0.5, 1)), side=FRONT)
        sack.ball(rim, (0, 0.8, 0.02), (0.96, 0.3, 0.9), side=ABOVE).ball(inside, (0, 0.84, 0.03), (0.76, 0.18, 0.7), side=ABOVE, flat=True)
        m.rod(stick, (-0.42, 0.86, 0.04), (-1.1, 1.6, 0.12), 0.12)
    return build


owned("Fodder_Net", drop="Net", turn=(24, 190, 0))(net(WOOD, 0xE4D8BC, 0xA8977C, DARK_WOOD))
owned("Fodder_SilkNet", "Entry_Net", drop="SilkNet", turn=(24, 190, 0))(net(GOLD, 0xBFE3FF, 0x86AFDA, 0x4F8FE8))


@owned("Fodder_Thread", drop="Thread", turn=(20, 205, -14))
def thread(m):
    foot = m.cone(WOOD, (0, 0, 0), (0, 0.12, 0), 0.66)
    reel = foot.cone(0xF0A030, (0, 0.12, 0), (0, 0.6, 0), 0.52, side=ABOVE)
    for y in (-0.15, -0.05, 0.05, 0.15):
        reel.stroke(0xC87818, 0.025, *((x / 10, y - 0.02 * x / 3) for x in range(-2, 3)))
    reel.cone(WOOD, (0, 0.6, 0), (0, 0.72, 0), 0.66, side=ABOVE).mark(DARK_WOOD, 0, 0, 0.18, side="top")


@owned("Fodder_Needle", "Bag_Ascend", "Fly_Ascend", drop="Needle", turn=(0, 180, -38))
def needle(m):
    m.line(0xE8608C, 0.055, (0.02, 0.98, 0), (0.26, 0.82, 0), (0.3, 0.5, 0), (0.14, 0.3, 0), (0.24, 0.1, 0))
    shaft = m.rod(GOLD, (0, 0, 0), (0, 0.96, 0), 0.03, 0.17)
    shaft.mark(0x7A5010, 0, 0.44, 0.055, 0.2)
    shaft.stamp(WHITE, "Spark", (-0.12, 0.72, 0.2), 0.34)


@owned("Fodder_Moonlight", drop="Moonlight")
def moonlight(m):
    """Kept in a jam jar."""
    jar = m.box(0x7F9CE8, (0, 0.34, 0), 0.66, 0.16)
    jar.glow(0x90B0FF, (0, 0.36, 0.2), 1)
    jar.cone(CREAM, (0, 0.68, 0), (0, 0.82, 0), 0.56, side=ABOVE)
    jar.mark(0xFFF0B8, 0, -0.02, 0.46, stamp="Moon")


@owned("Fodder_Starlight", drop="Starlight")
def starlight(m):
    """Sifted twice."""
    sieve = m.cone(WOOD, (0, 0, 0), (0, 0.22, 0), 0.8, 0.92)
    sieve.mark(CREAM, 0, 0, 0.8, side="top")
    for x, y, size in ((-0.22, 0.42, 0.5), (0.24, 0.4, 0.46), (0.02, 0.66, 0.62)):
        star(sieve, x, y, 0.1, size, 0xFFF0A0, 0x8A78D8)


@owned("Fodder_Sunlight", drop="Sunlight")
def sunlight(m):
    """The patch that the cat lay in."""
    cushion = m.box(0xE8788C, (0, 0.1, 0), (0.98, 0.24, 0.8), 0.11)
    sun = cushion.ball(0xFFC93C, (0, 0.5, 0), 0.6, side=ABOVE)
    for x, y in around(8, 0.44, 22):
        cushion.rod(0xFF9A2E, (x * 0.84, 0.5 + y * 0.84, -0.02), (x, 0.5 + y, -0.02), 0.11, side=ABOVE)
    sun.eyes(0.12, 0.02, 0.08, "happy")
    sun.cheeks(0.19, -0.06, 0.1)


@owned("Fodder_Biscuit", drop="Biscuit", turn=(16, 200, 0))
def trust_biscuit(m):
    """A heart. Half is for them."""
    heart = m.stamp(0x9A5A24, "Heart", (0, 0.45, 0), (1.06, 1)).stamp(0xE2A456, "Heart", (0, 0.46, 0.01), (0.92, 0.86), side=FRONT)
    for x, y in ((-0.22, 0.12), (0.2, 0.14), (0.02, -0.04), (0, -0.26)):
        heart.ball(0x6E3F22, (x, 0.5 + y, 0.03), 0.13, side=FRONT)


@owned("Goods_Retinue", drop="Paw", turn=(0, 180, 10))
def paw(m):
    sole = m.ball(0xF0D0B0, (0, 0.3, 0), (0.72, 0.6, 0.3))
    sole.mark(0xE87890, 0, -0.03, 0.42, 0.34)
    for x, y in ((-0.36, 0.6), (-0.13, 0.8), (0.13, 0.8), (0.36, 0.6)):
        m.ball(0xF0D0B0, (x, y, 0), (0.27, 0.32, 0.26)).mark(0xE87890, 0, 0, 0.15, 0.19)


@owned("Fodder_Hobby", drop="Hobby")
def hobby(m):
    """A ball of wool and two needles."""
    for s in SIDES:
        m.rod(STEEL, (s * 0.46, 0.96, -0.1), (-s * 0.25, 0.2, -0.1), 0.06).ball(RED, (s * 0.46, 0.97, -0.1), 0.14, side=UP)
    ball = m.ball(0x58B8C8, (0, 0.36, 0.05), 0.74)
    for y in (-0.16, 0, 0.16):
        ball.curve(0x2F7F92, 0.02, y, 0.56, 0.09, 0.03)
        ball.stroke(0x9FE0E8, 0.025, (y * 1.2 - 0.06, 0.24), (y * 1.4, 0.05), (y * 1.2 + 0.06, -0.2))


@owned("Fodder_Custom", drop="Custom")
def custom(m):
    """It has always been so: a house of Nodford."""
    hill = m.ball(0x62B860, (0, 0.02, 0), (1.1, 0.2, 0.9))
    walls = hill.box(CREAM, (0, 0.3, 0), (0.6, 0.56, 0.56), 0.05, side=ABOVE)
    walls.mark(DARK_WOOD, 0.1, -0.12, 0.18, 0.3, "Square")
    walls.mark(0xFFC040, -0.15, 0.04, 0.15, 0.18, "Square")
    walls.cone(RED, (0, 0.56, 0), (0, 1.04, 0), 1.0, 0.06, side=ABOVE)


def dream(ornament):
    """A bubble of somebody's dream, with what it is about."""
    def build(m):
        for x, y, size in ((-0.3, 0.46, 0.56), (0.3, 0.48, 0.56), (0, 0.66, 0.66), (0, 0.36, 0.62)):
            m.ball(0xE4DCFF, (x, y, -0.2), (size, size, 0.3))
        m.ball(0xE4DCFF, (-0.36, 0.1, -0.1), 0.16)
        ornament(m)
    return build


def sprout(m, y=0.3, z=0.1):
    pot = m.cone(0xC8683C, (0, y, z), (0, y + 0.24, z), 0.26, 0.4)
    for s in SIDES:
        pot.ball(0x5CBE58, (s * 0.15, y + 0.4, z), (0.32, 0.16, 0.14), turn=(0, 0, s * 35), side=UP)


owned("Fodder_Dream_1", drop="Dream1", turn=(8, 196, 0))(dream(bun))
owned("Fodder_Dream_2", drop="Dream2", turn=(8, 196, 0))(dream(letter))
owned("Fodder_Dream_3", drop="Dream3", turn=(8, 196, 0))(dream(sprout))


@owned("Fodder_Lantern", "Entry_Lantern", drop="Lantern", turn=(10, 200, 0))
def lantern(m):
    m.glow(0xFFA040, (0, 0.5, 0), 1.3, 0.5)
    paper = m.ball(0xF2604C, (0, 0.5, 0), (0.82, 0.72, 0.82))
    for y in (-0.2, -0.07, 0.07, 0.2):
        paper.stroke(0xFFB46A, 0.03, *((x / 10, y) for x in (-3, -1.5, 0, 1.5, 3)))
    paper.cone(GOLD, (0, 0.82, 0), (0, 0.92, 0), 0.36, side=ABOVE)
    paper.cone(GOLD, (0, 0.1, 0), (0, 0.18, 0), 0.36, side=(0, -1, 0.6))
    paper.rod(GOLD, (0, 0.07, 0), (0, -0.14, 0), 0.06, 0.12, side=DOWN)
