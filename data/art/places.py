"""Icons of places, events and machines, for lists in which they stand beside what players own."""
from belongings.shapes import bun
from model import INK, SIDES, WHITE, around
from owned import owned
from rig import ABOVE, BRASS, CREAM, DARK_WOOD, FRONT, GOLD, RED, STEEL, UP, WOOD

NIGHT, TEAL, PLUM, LEAF = 0x3F4A8C, 0x3FA79C, 0x8A5AC8, 0x5CBE58


# --- the hall

@owned("mail", turn=(0, 180, -8))
def envelope(m):
    paper = m.box(WHITE, (0, 0.4, 0), (1.1, 0.76, 0.1), 0.05)
    paper.stroke(0x9A8AA8, 0.045, (-0.5, -0.32), (-0.12, 0.02))
    paper.stroke(0x9A8AA8, 0.045, (0.5, -0.32), (0.12, 0.02))
    paper.stroke(0x9A8AA8, 0.05, (-0.5, 0.32), (0, -0.08), (0.5, 0.32))
    paper.mark(RED, 0, -0.05, 0.26)


@owned("knapsack", "bag", turn=(8, 192, 0))
def knapsack(m):
    sack = m.box(0xD07A3C, (0, 0.44, 0), (0.86, 0.86, 0.5), 0.2)
    for s in SIDES:
        sack.box(0xB0602C, (s * 0.46, 0.3, 0.02), (0.2, 0.44, 0.36), 0.09, side=(s, 0, 0))
    flap = sack.box(0xE89A50, (0, 0.66, 0.14), (0.92, 0.46, 0.36), 0.15, side=FRONT)
    sack.box(0xE89A50, (0, 0.22, 0.26), (0.52, 0.32, 0.14), 0.06, side=FRONT)
    flap.mark(DARK_WOOD, 0, -0.08, 0.12, 0.3, "Square")
    flap.knob(GOLD, 0, -0.16, (0.18, 0.16, 0.08))
    sack.line(DARK_WOOD, 0.09, (-0.16, 0.9, 0), (0, 1.04, 0), (0.16, 0.9, 0), side=ABOVE)


@owned("calendar", "sign", "Entry_Sign", turn=(4, 192, -4))
def calendar(m):
    sheet = m.box(CREAM, (0, 0.46, 0), (0.92, 0.94, 0.12), 0.06)
    head = sheet.box(RED, (0, 0.82, 0.01), (0.96, 0.26, 0.15), 0.06, side=FRONT)
    for s in SIDES:
        head.rod(STEEL, (s * 0.24, 0.84, 0.08), (s * 0.24, 1.02, 0.08), 0.08, side=FRONT)
    sheet.mark(GOLD, 0, -0.12, 0.5, stamp="Moon")


@owned("Entry_Pass", "Pass_Torch", turn=(6, 190, 26))
def torch(m):
    """For reading under the blanket."""
    m.glow(0xFFE58A, (0, 1.06, 0), 1.1, 0.9)
    handle = m.rod(0x5A7AD0, (0, 0.06, 0), (0, 0.5, 0), 0.3)
    head = handle.cone(0x5A7AD0, (0, 0.5, 0), (0, 0.78, 0), 0.32, 0.58, side=ABOVE)
    head.cone(GOLD, (0, 0.78, 0), (0, 0.88, 0), 0.6, side=ABOVE).ball(0xFFF6C8, (0, 0.9, 0), (0.5, 0.2, 0.5), side=UP)
    handle.mark(RED, 0, 0.06, 0.13)


@owned("home", turn=(12, 200, 0))
def town(m):
    """Three houses."""
    for x, z, size, rgb in ((-0.36, -0.1, 0.8, 0x5F8FD8), (0.38, -0.06, 0.76, TEAL), (0, 0.2, 1, RED)):
        walls = m.box(CREAM, (x, 0.24 * size, z), (0.46 * size, 0.5 * size, 0.42 * size), 0.04)
        walls.mark(0xFFC040, 0, 0, 0.17 * size, 0.2 * size, "Square")
        walls.cone(rgb, (x, 0.48 * size, z), (x, 0.96 * size, z), 0.78 * size, 0.05, side=ABOVE)


@owned("navquest", turn=(4, 194, -8))
def scroll(m):
    sheet = m.box(0xFFE9BC, (0, 0.46, 0), (0.74, 0.8, 0.08), 0.02)
    for y in (0.86, 0.06):
        sheet.rod(0xE8C078, (-0.36, y, 0.04), (0.36, y, 0.04), 0.2, side=FRONT)
        for s in SIDES:
            sheet.ball(RED, (s * 0.46, y, 0.04), 0.17, side=FRONT)
    for y, reach in ((0.16, 0.24), (0.02, 0.24), (-0.12, 0.1)):
        sheet.stroke(0xA87848, 0.06, (-0.24, y), (reach, y))


@owned("naps", turn=(8, 190, 0))
def nap(m):
    pillow = m.box(0xBFD9F2, (0, 0.26, 0), (1.1, 0.52, 0.66), 0.22)
    pillow.eyes(0.2, -0.02, 0.13, "asleep")
    pillow.cheeks(0.34, -0.1, 0.14)
    for x, y, size in ((0.1, 0.68, 0.24), (0.3, 0.92, 0.32)):
        m.stamp(GOLD, "Zed", (x, y, 0.1), size)


@owned("chat", "talk", turn=(0, 180, 0))
def bubble(m):
    tail = m.cone(WHITE, (-0.2, 0.3, 0), (-0.34, -0.02, 0), 0.34, 0.02)
    said = tail.box(WHITE, (0, 0.5, 0), (1.1, 0.72, 0.3), 0.28, side=UP)
    for x, rgb in ((-0.26, 0x5FB0F8), (0, GOLD), (0.26, 0xF28CA8)):
        said.mark(rgb, x, 0, 0.17)


@owned("friend", "social", turn=(6, 186, 0))
def friends(m):
    """In nightcaps."""
    for x, z, rgb, cap in ((-0.36, -0.12, 0x7CC8A8, PLUM), (0.36, -0.12, 0xF5B86C, TEAL), (0, 0.16, 0x6FA8E8, RED)):
        shoulders = m.ball(rgb, (x, 0.12, z), (0.54, 0.5, 0.36))
        head = shoulders.ball(0xFFDCBC, (x, 0.5, z), 0.42, side=UP)
        head.eyes(0.08, 0, 0.07)
        head.cone(cap, (x, 0.62, z), (x + 0.06, 0.94, z), 0.42, 0.06, side=UP).ball(WHITE, (x + 0.07, 0.95, z), 0.12, side=UP)


@owned("Drawing_Puff", turn=(0, 180, 0))
def puff(m):
    """Hides where a portrait ends."""
    for x, y, size in ((-0.66, -0.06, 0.46), (0.66, -0.06, 0.46), (-0.36, 0.02, 0.6), (0.38, 0.02, 0.56), (0, 0, 0.7)):
        m.ball(0xEFE6FA, (x, y, 0), size)


@owned("Drawing_Cushion", turn=(20, 180, 0))
def cushion(m):
    """Where a companion sits."""
    seat = m.ball(0x8A5AC8, (0, 0, 0), (1.5, 0.34, 1.5))
    seat.ball(0xB88CE8, (0, 0.08, 0), (1.24, 0.24, 1.24), side=UP)
    for x, z in around(4, 0.72, 45):
        seat.ball(GOLD, (x, 0, z), 0.14, side=(0, 0, z))


# --- the pages below the hall

@owned("navshop", turn=(8, 194, 0))
def stall(m):
    counter = m.box(WOOD, (0, 0.2, 0), (1.0, 0.4, 0.5), 0.04)
    counter.mark(GOLD, 0, 0, 0.26, stamp="Star")
    for s in SIDES:
        counter.rod(DARK_WOOD, (s * 0.44, 0.4, 0.1), (s * 0.44, 0.76, 0.1), 0.08, side=ABOVE)
    for x, rgb in ((-0.2, 0x5FB0F8), (0.04, GOLD), (0.26, LEAF)):
        counter.ball(rgb, (x, 0.48, 0.06), 0.22, side=ABOVE)
    for i in range(5):
        m.box(RED if i % 2 == 0 else WHITE, (i * 0.23 - 0.46, 0.86, 0.08), (0.23, 0.26, 0.62), 0.06)


@owned("navhero", "QuestHero", "Goods_Hero", "Goods_CharacterPortrait", turn=(6, 194, 0))
def hat(m):
    """The baker's, who was the first."""
    band = m.cone(WHITE, (0, 0.06, 0), (0, 0.44, 0), 0.66, 0.72)
    for x, z in around(5, 0.26, 90):
        band.ball(WHITE, (x, 0.64, z), 0.5, side=ABOVE)
    band.ball(WHITE, (0, 0.78, 0), 0.56, side=ABOVE)
    band.mark(RED, 0, -0.02, 0.24, stamp="Heart")


@owned("navadventure", "map", turn=(6, 192, -6))
def chart(m):
    for i, x in enumerate((-0.35, 0, 0.35)):
        fold = m.box(0xFFE3A8 if i % 2 else 0xF5CE86, (x, 0.42, 0), (0.36, 0.8, 0.06), 0.02)
        if i == 0:
            fold.mark(LEAF, -0.02, 0.16, 0.24)
        for y in ((-0.22, -0.06) if i == 0 else (0.04, 0.1) if i == 1 else (0.04,)):
            fold.mark(0xA86A3C, (y if i == 1 else 0.02), y, 0.08)
        if i == 2:
            fold.mark(RED, 0, -0.16, 0.26, stamp="Cross", roll=45)


@owned("navtalent", turn=(8, 194, 0))
def tree(m):
    trunk = m.cone(0x9A6238, (0, 0, 0), (0, 0.5, 0), 0.3, 0.2)
    crown = trunk.ball(0x58B060, (0, 0.76, 0), (0.98, 0.74, 0.8), side=UP)
    for x, y in ((-0.22, 0.04), (0.2, 0.12), (0.04, -0.16)):
        crown.mark(GOLD, x, y, 0.24, stamp="Star")


# --- challenges and the town

@owned("racing", "Drawing_Race", turn=(4, 190, -8))
def chequered(m):
    pole = m.rod(WOOD, (-0.5, 0, 0), (-0.5, 1.06, 0), 0.09)
    pole.ball(GOLD, (-0.5, 1.1, 0), 0.16, side=ABOVE)
    for i in range(4):
        for j in range(3):
            m.box(WHITE if (i + j) % 2 else 0x4A4068, (i * 0.24 - 0.33, 0.92 - j * 0.22 - i % 2 * 0.03, 0), (0.24, 0.22, 0.06), 0.01)


@owned("branch", "Level_Branch", turn=(6, 194, 0))
def signpost(m):
    post = m.rod(DARK_WOOD, (0, 0, 0), (0, 1.04, 0), 0.15)
    for y, s, rgb in ((0.82, 1, WOOD), (0.5, -1, 0xE8B878)):
        arm = post.box(rgb, (s * 0.14, y, 0.08), (0.74, 0.24, 0.08), 0.03, side=FRONT)
        arm.mark(DARK_WOOD, 0, 0, 0.2, stamp="Arrow", roll=-90 * s)
    for x in (-0.2, 0.18):
        m.ball(LEAF, (x, 0.06, 0.1), (0.34, 0.2, 0.24))


@owned("tale", "story", "Level_Story", turn=(26, 190, 0))
def open_book(m):
    cover = m.box(0x4F7FD0, (0, 0.3, -0.06), (1.16, 0.84, 0.08), 0.04)
    for s in SIDES:
        page = cover.box(CREAM, (s * 0.27, 0.32, 0.03), (0.52, 0.74, 0.1), 0.05, turn=(0, s * 7, 0), side=FRONT)
        for y in (0.2, 0.06, -0.08):
            page.stroke(0xB89878, 0.035, (-0.16, y), (0.16, y))


@owned("placelibrary", turn=(6, 196, -6))
def album(m):
    pages = m.box(CREAM, (0.03, 0.46, 0), (0.78, 0.92, 0.2), 0.03)
    cover = pages.box(TEAL, (0, 0.46, 0.13), (0.86, 1, 0.08), 0.05, side=FRONT)
    cover.mark(0x2F8078, -0.36, 0, 0.12, 0.98, "Square")
    cover.mark(GOLD, 0.06, 0.08, 0.46, stamp="Star")


@owned("rank", "ranking", turn=(8, 194, 0))
def podium(m):
    for x, height, rgb in ((-0.37, 0.46, 0xBCC8DA), (0.37, 0.32, 0xD0884C), (0, 0.7, GOLD)):
        step = m.box(rgb, (x, height / 2, 0), (0.38, height, 0.42), 0.03)
        step.mark(WHITE, 0, height / 2 - 0.16, 0.2, stamp="Star")


# --- events

@owned("Entry_Wardrobe", turn=(6, 200, 0))
def wardrobe(m):
    case = m.box(0xA0663C, (0, 0.52, 0), (0.84, 1.04, 0.46), 0.05)
    for s in SIDES:
        door = case.box(0xC88A54, (s * 0.19, 0.5, 0.24), (0.34, 0.82, 0.05), 0.03, side=FRONT)
        door.knob(GOLD, -s * 0.1, 0, 0.09)


@owned("Entry_Pillow", turn=(8, 192, -8))
def pillow(m):
    case = m.box(0x9CC8F0, (0, 0.34, 0), (1.08, 0.66, 0.4), 0.2)
    case.mark(WHITE, 0, 0, 0.4, stamp="Moon")


@owned("Entry_Gifts", turn=(14, 196, 0))
def quilt(m):
    """Folded, with a ribbon."""
    below = m
    for i, rgb in enumerate((0x5F9FE0, 0xF28CA8, 0xFFD98A)):
        below = below.box(rgb, (0, 0.14 + i * 0.22, 0), (1.04 - i * 0.04, 0.24, 0.72), 0.1, side=UP)
    below.mark(RED, 0, 0, 0.16, 0.7, "Square", side="top")
    below.ball(RED, (0, 0.74, 0.1), (0.3, 0.16, 0.2), side=UP)


def washing_line(m):
    for s in SIDES:
        m.rod(WOOD, (s * 0.62, 0, -0.04), (s * 0.62, 1.02, -0.04), 0.09).ball(GOLD, (s * 0.62, 1.06, -0.04), 0.14, side=ABOVE)
    m.line(CREAM, 0.04, (-0.62, 0.94, 0), (0, 0.86, 0), (0.62, 0.94, 0))
    shirt = m.box(0x6FB0E8, (-0.28, 0.62, 0.02), (0.34, 0.44, 0.1), 0.05)
    for s in SIDES:
        shirt.box(0x6FB0E8, (-0.28 + s * 0.2, 0.74, 0.02), (0.16, 0.2, 0.1), 0.05, turn=(0, 0, s * 20), side=(s, 0, 0))
    shirt.mark(WHITE, 0, 0.02, 0.2, stamp="Moon")
    for s in SIDES:
        m.box(0xF0A04C, (0.28 + s * 0.09, 0.54, 0.02), (0.15, 0.48, 0.1), 0.05)
    m.box(0xF0A04C, (0.28, 0.76, 0.02), (0.35, 0.16, 0.11), 0.05)
    for x in (-0.38, -0.18, 0.18, 0.38):
        m.box(RED, (x, 0.87, 0.08), (0.05, 0.13, 0.05), 0.02)


owned("Entry_Turntable", "Drawing_Hunt1", turn=(4, 186, 0))(washing_line)


@owned("Drawing_Hunt2", turn=(14, 200, 0))
def toy_box(m):
    box = m.box(0x5F9FE0, (0, 0.26, 0), (1.14, 0.52, 0.7), 0.05)
    box.mark(GOLD, 0, 0, 0.34, stamp="Star")
    box.mark(0x2C4A88, 0, 0, 1.04, 0.6, "Square", side="top")
    box.box(RED, (-0.3, 0.64, 0), 0.32, 0.04, turn=(0, 20, 12), side=ABOVE)
    box.ball(LEAF, (0.06, 0.66, 0.02), 0.42, side=ABOVE)
    box.cone(GOLD, (0.36, 0.5, -0.02), (0.38, 0.96, -0.02), 0.34, 0.04, side=ABOVE)


@owned("Drawing_Act1", turn=(4, 180, 0))
def stage(m):
    m.box(0x2C2450, (0, 0.56, -0.2), (1.3, 0.96, 0.04), 0.02)
    m.glow(0xFFE9A0, (0, 0.5, -0.1), 0.9, 0.7)
    boards = m.box(WOOD, (0, 0.06, 0.06), (1.44, 0.14, 0.5), 0.03)
    for x in (-0.4, 0, 0.4):
        boards.mark(0xFFE08A, x, 0, 0.1)
    for s in SIDES:
        for i in range(3):
            m.rod(RED if i % 2 == 0 else 0xC83C44, (s * (0.64 - i * 0.13), 0.16, 0.1), (s * (0.64 - i * 0.15), 1, 0.1), 0.17)
        m.ball(GOLD, (s * 0.5, 0.46, 0.2), (0.42, 0.08, 0.08))
    for x in (-0.54, -0.18, 0.18, 0.54):
        m.ball(0xD8403E, (x, 1.02, 0.2), (0.4, 0.3, 0.16))
    m.box(GOLD, (0, 1.14, 0.22), (1.5, 0.1, 0.14), 0.03)


@owned("Drawing_Act2", "Entry_Concert", "Concert", turn=(12, 204, 0))
def piano(m):
    case = m.box(0x4F5FB8, (0, 0.56, 0), (1.2, 0.86, 0.42), 0.05)
    for s in SIDES:
        case.rod(0x3A468C, (s * 0.52, 0, 0.3), (s * 0.52, 0.44, 0.3), 0.1, side=FRONT)
    keys = case.box(0x3A468C, (0, 0.5, 0.32), (1.16, 0.12, 0.26), 0.03, side=FRONT)
    keys.mark(WHITE, 0, 0, 1.04, 0.19, "Square", side="top")
    for x in (-0.42, -0.3, -0.1, 0.02, 0.14, 0.36):
        keys.mark(INK, x, -0.04, 0.05, 0.11, "Square", side="top")
    case.box(CREAM, (0, 0.8, 0.24), (0.36, 0.26, 0.04), 0.02, side=FRONT).mark(INK, 0, 0, 0.18, stamp="Note")
    case.box(0x6474D0, (0, 1.02, 0), (1.28, 0.08, 0.5), 0.03, side=ABOVE)


@owned("Infinite_Woods", turn=(10, 196, 0))
def pillow_trees(m):
    for x, z, size, rgb in ((-0.32, -0.1, 0.84, 0xBFD9F2), (0.34, -0.08, 0.72, 0xF5DC9A), (0.02, 0.16, 1, 0xF2B4C4)):
        below = m.cone(DARK_WOOD, (x, 0, z), (x, 0.44 * size, z), 0.17 * size)
        for i, width in enumerate((0.6, 0.42)):
            below = below.box(rgb if i == 0 else WHITE, (x, (0.56 + i * 0.26) * size, z), (width * size, 0.3 * size, width * size), 0.13 * size,
                              side=UP)


@owned("Infinite_Castle", turn=(10, 200, 0))
def block_castle(m):
    for x, z, size, rgb, roof in ((-0.32, -0.1, 0.92, 0x5F8FE0, LEAF), (0.34, -0.08, 0.8, 0xF2C45E, RED), (0.02, 0.16, 0.7, RED, 0x5F8FE0)):
        base = m.box(rgb, (x, 0.32 * size, z), (0.42, 0.64 * size, 0.42), 0.03)
        base.mark(CREAM, 0, 0, 0.24, stamp="Star")
        base.cone(roof, (x, 0.64 * size, z), (x, 1.14 * size, z), 0.5, 0.04, side=ABOVE)


# --- machines and workshops

def case(m, rgb, shade):
    """A capsule machine without what moves. Returns its lower part and its globe."""
    base = m.box(rgb, (0, 0.26, 0), (0.72, 0.52, 0.56), 0.07)
    base.mark(shade, 0.14, -0.06, 0.22, 0.24, "Square")
    globe = base.ball(0xD8ECF8, (0, 0.8, 0), 0.78, side=ABOVE)
    globe.ball(rgb, (0, 1.18, 0), (0.34, 0.12, 0.34), side=ABOVE)
    return base, globe


def machine(name, *icons, rgb, shade, balls):
    owned(f"Drawing_Case_{name}", turn=(6, 180, 0))(lambda m: case(m, rgb, shade))

    @owned(f"Gacha_{name}", f"Drawing_Gacha_{name}", *icons, turn=(6, 196, 0))
    def whole(m):
        base, globe = case(m, rgb, shade)
        base.knob(GOLD, -0.16, 0.04, (0.2, 0.2, 0.08)).mark(0x9A5A18, 0, 0, 0.16, 0.05, "Square")
        for (x, y), ball in zip(((-0.28, -0.14), (-0.08, -0.22), (0.13, -0.15), (-0.17, 0.03), (0.04, 0.05)), balls):
            globe.knob(ball, x, y, 0.21)


machine("Stairs", "gacha", "QuestMachine", rgb=RED, shade=0x8C2C34, balls=(GOLD, 0x5FB0F8, LEAF, 0xF28CA8, PLUM))
machine("Festive", rgb=PLUM, shade=0x4E3080, balls=(RED, GOLD, 0xF28CA8, 0xFFB050, GOLD))
machine("Corner", rgb=TEAL, shade=0x1F605C, balls=(0x5FB0F8, WHITE, GOLD, 0x5FB0F8, LEAF))


@owned("Drawing_Knob", turn=(0, 180, 0))
def knob(m):
    """Turns on a machine's case."""
    m.ball(GOLD, (0, 0, 0), (1, 1, 0.4)).mark(0x9A5A18, 0, 0, 0.8, 0.25, "Square")


@owned("Afk_Oven", "oven", turn=(8, 194, 0))
def oven(m):
    stove = m.box(0xC8604C, (0, 0.44, 0), (0.96, 0.88, 0.6), 0.07)
    door = stove.box(0x7A342E, (0, 0.34, 0.3), (0.7, 0.5, 0.06), 0.05, side=FRONT)
    door.mark(0xFFB040, 0, 0, 0.54, 0.34, "Square")
    bun(door, 0.3, 0.35, 0.62)
    for x in (-0.28, 0, 0.28):
        stove.knob(GOLD, x, 0.32, 0.1)
    stove.rod(0x8A4438, (0.28, 0.86, -0.1), (0.28, 1.1, -0.1), 0.2, side=ABOVE)


@owned("Afk_LetterBox", turn=(8, 206, 0))
def letter_box(m):
    post = m.rod(WOOD, (0, 0, 0), (0, 0.44, 0), 0.14)
    box = post.box(0x4F8FE0, (0, 0.68, 0), (0.56, 0.5, 0.84), 0.2, side=ABOVE)
    box.mark(0x2C56A8, 0, 0.04, 0.36, 0.09, "Square")
    box.mark(WHITE, 0, -0.1, 0.2, 0.14, "Square")
    box.rod(RED, (0.3, 0.68, 0.1), (0.3, 1.06, 0.1), 0.06, side=(1, 0, 0)).box(RED, (0.3, 1.04, 0), (0.05, 0.16, 0.24), 0.02, side=ABOVE)


@owned("Afk_Patch", "Entry_Grow", turn=(12, 196, 0))
def flower_pot(m):
    pot = m.cone(0xD8784A, (0, 0, 0), (0, 0.4, 0), 0.5, 0.74)
    pot.cone(0xE8905C, (0, 0.36, 0), (0, 0.48, 0), 0.82, side=ABOVE).mark(0x6A442C, 0, 0, 0.68, side="top")
    stalk = m.rod(0x4E9E48, (0, 0.46, 0), (0, 0.94, 0), 0.09)
    for s, y in ((-1, 0.66), (1, 0.8)):
        stalk.ball(LEAF, (s * 0.2, y, 0.02), (0.4, 0.17, 0.2), turn=(0, 0, s * 28), side=FRONT)
    stalk.ball(GOLD, (0, 1.04, 0), 0.3, side=ABOVE)


@owned("duck", "retinue", turn=(6, 214, 0))
def duck(m):
    body = m.ball(GOLD, (0, 0.3, -0.06), (0.76, 0.6, 0.98))
    for s in SIDES:
        body.ball(0xF5BC48, (s * 0.34, 0.36, -0.12), (0.2, 0.3, 0.5), side=(s, 0.2, 0))
    head = body.ball(GOLD, (0, 0.78, 0.18), 0.56, side=UP)
    head.eyes(0.14, 0.05, 0.11)
    head.ball(0xF08030, (0, 0.7, 0.48), (0.28, 0.12, 0.26), side=FRONT)


@owned("QuestFight", turn=(4, 190, 24))
def broom(m):
    stick = m.rod(WOOD, (0, 0.4, 0), (0, 1.3, 0), 0.09)
    stick.cone(0xE8C060, (0, 0, 0), (0, 0.42, 0), 0.6, 0.22).cone(RED, (0, 0.38, 0), (0, 0.48, 0), 0.26, side=ABOVE)


@owned("element", turn=(0, 180, 0))
def elements(m):
    for rgb, stamp, x, y in ((0xF08A4C, "Flame", 0, 0.72), (0x5FB0F0, "Snow", -0.3, 0.26), (0xF5C83C, "Bolt", 0.3, 0.26)):
        m.ball(rgb, (x, y, 0), 0.56).mark(WHITE, 0, 0, 0.32, stamp=stamp)
