"""What players pay with, and what else is counted."""
from belongings.shapes import moon_drop, star
from model import INK, SIDES, WHITE, around
from owned import owned
from rig import ABOVE, CREAM, DOWN, FRONT, GOLD, RED, STEEL, UP, WOOD


@owned("Token_Gold", "Goods_Token", drop="Buttons", turn=(48, 205, 0))
def buttons(m):
    below = m
    for i, (x, rgb) in enumerate(((-0.1, 0xE8A93C), (0.1, 0xF2BC4B), (0, 0xFFD66B))):
        below = below.cone(rgb, (x, 0.02 + i * 0.1, 0), (x, 0.11 + i * 0.1, 0), 0.56, 0.56, side=UP)
    hollow = below.mark(0xE39A2A, 0, 0, 0.42, side="top")
    for x in SIDES:
        for z in SIDES:
            hollow.mark(0x7A4510, x * 0.08, z * 0.08, 0.1)


@owned("Token_Gem", turn=(0, 180, 0))
def gem(m):
    m.glow(0x70B8FF, (0, 0, 0), 1.2, 0.5)
    moon_drop(m, (0, 0, 0), 1, 38)


@owned("Token_Silver", "silver", drop="Silver")
def silver(m):
    for x, y, z, size in ((-0.14, 0.12, 0.05, 0.26), (0.15, 0.12, 0, 0.24), (0, 0.28, -0.04, 0.28)):
        m.box(0xC2B0FF, (x, y, z), size, 0.05, turn=(20, x * 200, 30))
    m.glow(0xB8A8FF, (0, 0.2, 0), 1.1)


@owned("Token_Dice", "dice", drop="Dice")
def dice(m):
    cube = m.box(WHITE, (0, 0.24, 0), 0.46, 0.08)
    cube.mark(RED, 0, 0, 0.17, side="top")
    for side, pips in (("front", (-1, 1)), ("back", (-1, 1)), ("left", (-1, 0, 1)), ("right", (-1, 0, 1))):
        for i in pips:
            cube.mark(INK, i * 0.11, i * 0.11, 0.09, side=side)


def sleepy(face, cap, trim, is_woken=False):
    """A moon with a nightcap."""
    def build(m):
        moon = m.ball(face, (0, 0.4, 0), 0.8)
        moon.eyes(0.15, 0.0, 0.13, "cross" if is_woken else "asleep")
        moon.cheeks(0.23, -0.1, 0.13)
        moon.curve(INK, 0, -0.17 if is_woken else -0.13, 0.1, -0.04 if is_woken else 0.03, 0.025)
        hat = moon.rod(cap, (0, 0.83, 0), (0.38, 1.02, 0), 0.62, 0.16, side=UP)
        hat.ball(trim, (0.48, 0.98, 0), 0.22, side=UP)
        hat.ball(trim, (0, 0.62, 0.02), (0.8, 0.2, 0.78), turn=(0, 0, -4), side=FRONT)
    return build


owned("Token_Energy", "energy", "dreamer", "Entry_Yawn", turn=(6, 190, 0))(sleepy(0xFFD25E, 0x5A86E0, WHITE))
owned("ultimate", turn=(6, 190, 0))(sleepy(0xFFD25E, 0x8A5AC8, WHITE, is_woken=True))
owned("Token_AdvancedEnergy", turn=(6, 190, 0))(sleepy(0x8C7CF0, 0x3A2E7C, GOLD))


@owned("Token_CharacterExp", "Goods_HeroExp", "exp")
def diary(m):
    pages = m.box(CREAM, (0.02, 0.44, 0), (0.68, 0.84, 0.2), 0.03)
    cover = pages.box(0x8A5AC8, (0, 0.44, 0.11), (0.74, 0.92, 0.07), 0.05, side=FRONT)
    cover.mark(GOLD, 0.02, 0.04, 0.46, stamp="Star")
    pages.box(0x6A3FA8, (-0.36, 0.44, 0.02), (0.1, 0.92, 0.28), 0.05, side=(-1, 0, 1))


@owned("Token_CompeteCoin", turn=(0, 180, 0))
def feather(m):
    vane = m.ball(0x5CC0B0, (0.02, 0.56, 0), (0.42, 0.98, 0.1), turn=(0, 0, -28))
    vane.ball(0x8CE0D0, (0.08, 0.66, 0.03), (0.26, 0.7, 0.08), turn=(0, 0, -26), side=FRONT)
    for t in (-0.2, 0, 0.2):
        vane.line(0x2E8A80, 0.025, (0.02 + t * 0.5, 0.56 + t, 0.09), (0.18 + t * 0.5, 0.64 + t, 0.09), side=FRONT)
    vane.line(WHITE, 0.045, (-0.36, -0.1, 0.1), (-0.16, 0.2, 0.1), (0.06, 0.6, 0.1), (0.2, 0.94, 0.1), side=FRONT)


@owned("Token_BossRushCoin", turn=(16, 180, -32))
def screw(m):
    shaft = m.cone(0x98A4BC, (0, 0, 0), (0, 0.62, 0), 0.08, 0.26)
    for y in (0.14, 0.26, 0.38, 0.5):
        shaft.rod(0xC8D2E4, (-0.07 - y * 0.2, y - 0.03, 0.06), (0.07 + y * 0.2, y + 0.03, 0.06), 0.055, side=FRONT)
    head = shaft.cone(STEEL, (0, 0.62, 0), (0, 0.82, 0), 0.36, 0.64, side=ABOVE)
    head.mark(0x5A6480, 0, 0, 0.48, 0.13, "Square", side="top")


@owned("Token_BeatActivityEnergy")
def drum(m):
    rim = m.cone(GOLD, (0, 0, 0), (0, 0.12, 0), 0.92)
    shell = rim.cone(RED, (0, 0.12, 0), (0, 0.54, 0), 0.86, side=ABOVE)
    for x in (-0.3, -0.1, 0.1, 0.3):
        shell.stroke(GOLD, 0.04, (x - 0.06, -0.16), (x, 0.16), (x + 0.06, -0.16))
    shell.cone(GOLD, (0, 0.54, 0), (0, 0.66, 0), 0.92, side=ABOVE).mark(CREAM, 0, 0, 0.78, side="top")
    for s in SIDES:
        shell.rod(WOOD, (s * 0.5, 1.0, 0.1), (-s * 0.08, 0.74, 0.05), 0.07, side=ABOVE).ball(CREAM, (-s * 0.08, 0.73, 0.05), 0.15, side=DOWN)


@owned("Token_ActivityToken2", turn=(0, 180, 0))
def applause(m):
    """Two mittens: the quiet kind."""
    for s, rgb in zip(SIDES, (0xF2B04C, 0xF28CA8)):
        palm = m.rod(rgb, (s * 0.12, 0.5, s * 0.1), (s * 0.26, 0.26, s * 0.1), 0.4, 0.3)
        palm.rod(rgb, (s * 0.22, 0.46, s * 0.1 + 0.1), (s * 0.38, 0.56, s * 0.1 + 0.1), 0.15, side=FRONT)
        palm.rod(WHITE, (s * 0.24, 0.14, s * 0.1), (s * 0.42, 0.24, s * 0.1), 0.15, side=(0, -1, 1))
    for x in (-0.28, 0, 0.28):
        m.line(GOLD, 0.06, (x, 0.86, 0), (x * 1.5, 1.02 - abs(x) * 0.3, 0))


@owned("Token_ActivityNewPlayer", "Entry_Challenge", turn=(0, 180, 0))
def little_stars(m):
    for x, y, size, rgb in ((-0.26, 0.24, 0.6, 0xFFC23C), (0.3, 0.3, 0.5, 0xFFB02E), (0, 0.66, 0.72, GOLD)):
        star(m, x, y, 0, size, rgb)


@owned("Token_ActivityReturn", turn=(4, 196, -14))
def ticket(m):
    card = m.box(0xF0A04C, (0, 0.3, 0), (1.06, 0.58, 0.05), 0.04)
    for s in SIDES:
        card.mark(0x8E4A1E, s * 0.52, 0, 0.16)
    card.stroke(WHITE, 0.03, (0.24, -0.24), (0.24, 0.24))
    card.mark(WHITE, -0.14, 0, 0.36, stamp="Moon")


@owned("Token_ActivityCatchMonsterPoint", turn=(6, 192, -8))
def sticker(m):
    paper = m.ball(WHITE, (0, 0.45, 0), (0.92, 0.92, 0.08))
    paper.mark(0xF28CA8, 0, 0, 0.74)
    face = paper.ball(0xC8B8D8, (0, 0.4, 0.06), (0.46, 0.4, 0.08), side=FRONT)
    for s in SIDES:
        paper.ball(0xC8B8D8, (s * 0.12, 0.64, 0.05), (0.12, 0.3, 0.06), turn=(0, 0, -s * 12), side=FRONT)
    face.eyes(0.1, 0.03, 0.08)
    face.mark(0xE86080, 0, -0.06, 0.08, stamp="Heart")


@owned("Token_ActivityCatchMonsterEnergy", turn=(10, 200, 0))
def patience(m):
    """Three pebbles that stay where they are."""
    lower = m.ball(0x8494B4, (0, 0.16, 0), (0.96, 0.36, 0.7))
    middle = lower.ball(0xA8B8D0, (0.04, 0.45, 0), (0.68, 0.3, 0.52), side=ABOVE)
    middle.ball(0xD0DCEC, (-0.02, 0.7, 0), (0.42, 0.26, 0.36), side=ABOVE).ball(0x62B860, (0.12, 0.9, 0), (0.24, 0.1, 0.12), turn=(0, 0, 28), side=ABOVE)


@owned("Token_VorlaCoin", turn=(10, 205, 0))
def bottle_cap(m):
    for x, y in around(14, 0.42):
        m.ball(0xC83C3C, (x, 0.45 + y, -0.04), 0.2)
    m.cone(RED, (0, 0.45, -0.04), (0, 0.45, 0.1), 0.92, 0.74).mark(WHITE, 0, 0, 0.5, stamp="Star")
