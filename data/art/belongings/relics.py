"""What players find in drawers and on shelves, and carry through a night."""
from belongings.shapes import sock
from model import INK, SIDES, WHITE
from owned import owned
from rig import ABOVE, BRASS, CREAM, DARK_WOOD, FRONT, GOLD, RED, UP


owned("Relic_LeftSock", turn=(6, 184, 0))(lambda m: sock(m, 0x3FA79C, 0xBFF0E0, 1))
owned("Relic_RightSock", turn=(6, 176, 0))(lambda m: sock(m, 0xF0872B, 0xFFE0A0, -1))


@owned("Relic_Biscuit", turn=(4, 196, -14))
def half_a_biscuit(m):
    """Don't ask about the other half."""
    round = m.cone(0xD8944C, (0, 0.5, -0.08), (0, 0.5, 0.08), 1.0)
    for x, y in ((-0.2, 0.24), (-0.28, -0.1), (0.02, -0.3), (-0.02, 0.02)):
        round.ball(0x5E3620, (x, 0.5 + y, 0.1), 0.14, side=FRONT)
    for x, y, size in ((0.42, 0.26, 0.4), (0.34, -0.02, 0.36), (0.46, -0.26, 0.42)):
        round.ball(0xF6D8A0, (x, 0.5 + y, 0), (size, size, 0.28), side=FRONT)


@owned("Relic_HotWater", turn=(4, 196, -10))
def hot_water(m):
    bottle = m.box(0xE8524E, (0, 0.42, 0), (0.78, 0.84, 0.26), 0.13)
    bottle.rod(0xE8524E, (0, 0.84, 0), (0, 0.98, 0), 0.24, side=ABOVE).rod(CREAM, (0, 1.04, 0), (0, 1.08, 0), 0.2, side=ABOVE)
    for y in (-0.2, 0, 0.2):
        bottle.stroke(0xFF9A8C, 0.05, *((x, y) for x in (-0.28, 0.28)))
    bottle.mark(CREAM, 0, 0, 0.34, stamp="Heart")


@owned("Relic_Bell", "Goods_Relic", "Goods_CardRelic", "relic", "bell", turn=(8, 190, -10))
def bell(m):
    m.ball(0x8A5A20, (0, 0.08, 0), 0.24)
    skirt = m.cone(BRASS, (0, 0.14, 0), (0, 0.5, 0), 0.96, 0.62)
    skirt.ball(BRASS, (0, 0.54, 0), (0.62, 0.52, 0.62), side=ABOVE).rod(DARK_WOOD, (0, 0.84, 0), (0, 1.06, 0), 0.15, side=ABOVE)
    skirt.stroke(0xFFE9A0, 0.05, *((x / 10, -0.06) for x in (-3, -1.5, 0, 1.5, 3)))


@owned("Relic_Candle", "Entry_Candle")
def candle(m):
    m.glow(0xFFB040, (0, 0.9, 0.1), 1.1, 0.6)
    dish = m.cone(BRASS, (0, 0, 0), (0, 0.1, 0), 0.8, 0.96)
    stub = dish.rod(CREAM, (0, 0.16, 0), (0, 0.46, 0), 0.44, 0.4, side=ABOVE)
    stub.rod(CREAM, (0.17, 0.42, 0.08), (0.2, 0.2, 0.1), 0.1, side=FRONT)
    stub.line(INK, 0.04, (0, 0.62, 0), (0, 0.76, 0), side=ABOVE)
    stub.rod(0xFFA02E, (0, 0.8, 0), (0.01, 1.06, 0), 0.26, 0.04, side=ABOVE).rod(0xFFF0A0, (0, 0.78, 0.05), (0, 0.92, 0.05), 0.13, 0.04, side=FRONT)


@owned("Relic_Spectacles", turn=(0, 180, 10))
def spectacles(m):
    for s in SIDES:
        rim = m.ball(0xC8683C, (s * 0.3, 0.3, 0), (0.56, 0.54, 0.1))
        rim.mark(0xC8ECFA, 0, 0, 0.42, 0.4).mark(WHITE, 0.06, 0.07, 0.14)
        m.rod(0xC8683C, (s * 0.56, 0.36, -0.02), (s * 0.64, 0.5, -0.3), 0.07)
    m.line(0xC8683C, 0.07, (-0.1, 0.36, 0.06), (0, 0.41, 0.06), (0.1, 0.36, 0.06))


@owned("Relic_Piggy", "Drawing_Piggy", "Entry_Piggy", "piggy", turn=(12, 215, 0))
def china_pig(m):
    body = m.ball(0xF7A8BC, (0, 0.42, 0), (0.78, 0.7, 0.92))
    for x in SIDES:
        for z in (-0.24, 0.22):
            body.rod(0xE88AA4, (x * 0.2, 0.14, z), (x * 0.22, 0.06, z), 0.18, side=(0, -1, 0))
        body.ball(0xE88AA4, (x * 0.22, 0.76, 0.22), (0.2, 0.24, 0.1), turn=(0, 0, -x * 25), side=UP)
    snout = body.ball(0xE88AA4, (0, 0.42, 0.46), (0.3, 0.24, 0.16), side=FRONT)
    for x in SIDES:
        snout.mark(0x9A4860, x * 0.06, 0, 0.06, 0.09)
    body.eyes(0.2, 0.12, 0.09)
    body.mark(0x8E3A54, 0, -0.08, 0.1, 0.34, "Square", side="top")


@owned("Relic_Stamp", turn=(4, 194, -10))
def stamp_too_many(m):
    for dx, dy, rgb in ((0.14, 0.12, 0x7CC8E8), (0, 0, RED)):
        sheet = m.box(WHITE, (dx, 0.46 + dy, -dx), (0.78, 0.9, 0.05), 0.02)
        for t in range(-3, 4):
            for s in SIDES:
                sheet.ball(WHITE, (dx + t * 0.115, 0.46 + dy + s * 0.45, -dx), 0.085, side=FRONT, flat=True)
                sheet.ball(WHITE, (dx + s * 0.39, 0.46 + dy + t * 0.13, -dx), 0.085, side=FRONT, flat=True)
        sheet.mark(rgb, 0, 0, 0.6, 0.72, "Square").mark(CREAM, 0, 0, 0.46, stamp="Moon")


@owned("Relic_Tea", "placecanteen")
def nettle_tea(m):
    saucer = m.cone(WHITE, (0, 0, 0), (0, 0.07, 0), 0.7, 1.1)
    cup = saucer.cone(WHITE, (0, 0.08, 0), (0, 0.56, 0), 0.46, 0.82, side=ABOVE)
    cup.mark(0x6FB83C, 0, 0, 0.7, side="top")
    cup.mark(0x5CAE4E, 0, 0, 0.3, stamp="Leaf")
    cup.line(WHITE, 0.09, (-0.36, 0.46, 0), (-0.58, 0.42, 0), (-0.54, 0.24, 0), (-0.3, 0.2, 0), side=(-1, 0, 0))
    for x in (-0.12, 0.14):
        cup.line(0xB8E08C, 0.05, (x, 0.66, 0), (x + 0.07, 0.78, 0), (x - 0.02, 0.9, 0), (x + 0.05, 1.02, 0), side=ABOVE)


@owned("Relic_HugPillow", turn=(10, 200, -10))
def hugging_pillow(m):
    pillow = m.box(0x9CC8F0, (0, 0.4, 0), (1.04, 0.74, 0.4), 0.2)
    pillow.eyes(0.18, 0.06, 0.12, "happy")
    pillow.cheeks(0.3, -0.06, 0.14)
    pillow.curve(INK, 0, -0.06, 0.16, 0.05, 0.035)
    for s in SIDES:
        pillow.ball(0x6FA8E0, (s * 0.34, 0.3, 0.22), (0.34, 0.2, 0.2), turn=(0, 0, s * 24), side=FRONT)


def clock(m, rgb, face=CREAM):
    for s in SIDES:
        m.rod(rgb, (s * 0.24, 0.2, 0), (s * 0.34, 0.02, 0), 0.12)
        m.ball(GOLD, (s * 0.28, 0.92, 0), (0.4, 0.3, 0.3), turn=(0, 0, s * -32))
    body = m.cone(rgb, (0, 0.48, -0.16), (0, 0.48, 0.16), 0.92)
    return body.mark(face, 0, 0, 0.72)


@owned("Relic_Alarm", "alarm", turn=(6, 196, 0))
def flat_alarm(m):
    """Nobody knows why."""
    dial = clock(m, 0x4FA8B8)
    for s in SIDES:
        dial.mark(INK, s * 0.15, 0.07, 0.17, stamp="Cross", roll=45)
    dial.stroke(INK, 0.04, (-0.1, -0.14), (0, -0.1), (0.1, -0.14))


@owned("Relic_Dice")
def jar_of_dice(m):
    glass = m.box(0xCFE8F4, (0, 0.42, 0), (0.76, 0.8, 0.7), 0.14)
    for x, y, turn in ((-0.18, 0.2, 10), (0.16, 0.19, -14), (0.0, 0.46, 22)):
        die = glass.box(WHITE, (x, y, 0.34), (0.29, 0.29, 0.05), 0.05, turn=(0, 0, turn), side=FRONT)
        for dx, dy in ((-0.07, 0.07), (0.07, -0.07), (0.07, 0.07), (-0.07, -0.07)):
            die.mark(RED, dx, dy, 0.08)
    glass.cone(0x7A5CD0, (0, 0.82, 0), (0, 0.98, 0), 0.66, side=ABOVE)


@owned("Relic_Metronome", turn=(6, 196, 0))
def metronome(m):
    body = m.cone(0xB8703E, (0, 0, 0), (0, 0.9, 0), 0.92, 0.36)
    body.ball(GOLD, (0, 0.92, 0), (0.4, 0.14, 0.36), side=ABOVE)
    plate = body.plate(CREAM, (-0.24, 0.2, 0.43), (0.24, 0.2, 0.43), (0.1, 0.8, 0.25), (-0.1, 0.8, 0.25), side=FRONT)
    plate.line(0x4E3152, 0.05, (0, 0.22, 0.46), (0.24, 1.04, 0.3), side=FRONT)
    plate.ball(GOLD, (0.15, 0.74, 0.34), (0.2, 0.16, 0.1), side=FRONT)
