"""Pillow stones: what they do lies on a pillow, in the colour of its element."""
from belongings.shapes import bun, star
from model import INK, SIDES, WHITE
from owned import owned
from rig import ABOVE, FRONT, GOLD, RED, STEEL, UP

FIRE, LIGHTNING, POISON, ICE, PLAIN = 0xF08A4C, 0xF5C83C, 0x7CC860, 0x7CC0F0, 0xA898D0


def stone(rgb, *icons, **options):
    def make(ornament):
        def build(m):
            cushion = m.box(rgb, (0, 0.16, 0), (1.14, 0.34, 0.94), 0.17)
            for x in SIDES:
                for z in SIDES:
                    cushion.ball(GOLD, (x * 0.55, 0.16, z * 0.44), 0.14, side=(x, 0.2, z))
            ornament(m)
        owned(*icons, turn=(20, 196, 0), **options)(build)
        return ornament
    return make


@stone(PLAIN, "Goods_SkillStone", "rune", "stone", drop="Stone")
def any_stone(m):
    m.ball(0xF4EEFF, (0, 0.62, 0), 0.62).mark(0x7A68C0, 0, 0, 0.36, stamp="Moon")


@stone(FIRE, "Stone_HotBun", "Skill_HotBun")
def hot_bun(m):
    bun(m, 0.52, 0, 1.2)
    for x in (-0.2, 0.2):
        m.line(WHITE, 0.06, (x, 0.86, 0), (x + 0.06, 0.96, 0), (x - 0.02, 1.06, 0))


@stone(LIGHTNING, "Stone_Late", "Skill_Late")
def winged_boot(m):
    shaft = m.rod(0x3F74D0, (0.1, 0.94, 0), (0.1, 0.56, 0), 0.34, 0.36)
    shaft.rod(0x3F74D0, (0.08, 0.5, 0.04), (-0.28, 0.46, 0.04), 0.36, 0.32, side=FRONT)
    shaft.cone(GOLD, (0.1, 0.92, 0), (0.1, 1.04, 0), 0.4, side=ABOVE)
    for i in range(3):
        shaft.ball(WHITE, (0.38 + i * 0.04, 0.62 + i * 0.15, 0.1), (0.36 + i * 0.07, 0.16, 0.1), turn=(0, 0, 26), side=FRONT)


@stone(PLAIN, "Stone_PaperPlanes", "Skill_PaperPlanes")
def paper_plane(m):
    m.plate(0xC8D4F0, (0.46, 0.82, 0.1), (-0.2, 0.34, 0.2), (-0.06, 0.5, 0.0))
    m.plate(WHITE, (0.46, 0.82, 0.1), (-0.5, 0.72, 0.1), (-0.12, 0.52, 0.1))
    m.plate(0xE8EEFC, (0.46, 0.82, 0.11), (-0.12, 0.52, 0.11), (0.1, 0.34, 0.3))


@stone(POISON, "Stone_NettleBed", "Skill_NettleBed")
def nettle(m):
    m.rod(0x2E7A38, (0, 0.34, 0), (0, 0.92, 0), 0.08, 0.05)
    for y, size in ((0.5, 0.46), (0.72, 0.36)):
        for s in SIDES:
            m.ball(0x4EA850, (s * size * 0.52, y + 0.06, 0.04), (size, 0.2, 0.14), turn=(0, 0, s * 28))
    m.ball(0x8CE070, (0, 0.98, 0.04), (0.18, 0.26, 0.14))


@stone(PLAIN, "Stone_Gingerbread", "Skill_Gingerbread")
def gingerbread(m):
    rgb = 0xC87838
    for s in SIDES:
        m.rod(rgb, (s * 0.08, 0.5, 0), (s * 0.16, 0.34, 0.04), 0.2)
        m.rod(rgb, (s * 0.1, 0.62, 0.02), (s * 0.32, 0.68, 0.04), 0.18)
    body = m.ball(rgb, (0, 0.6, 0.04), (0.36, 0.4, 0.24))
    body.mark(WHITE, 0, 0.03, 0.08)
    body.mark(RED, 0, -0.08, 0.08)
    head = m.ball(rgb, (0, 0.92, 0.06), (0.46, 0.42, 0.3))
    head.eyes(0.09, 0.03, 0.07)
    head.curve(WHITE, 0, -0.08, 0.18, 0.05, 0.03)


@stone(ICE, "Stone_ReadingLight", "Skill_ReadingLight")
def reading_light(m):
    m.glow(0xC0ECFF, (0.26, 0.62, 0.1), 0.9, 0.7)
    foot = m.cone(0x3F6FA8, (-0.2, 0.34, 0), (-0.2, 0.42, 0), 0.44)
    foot.line(0x3F6FA8, 0.08, (-0.2, 0.42, 0), (-0.34, 0.7, 0), (-0.04, 0.98, 0), side=ABOVE)
    m.cone(0x4F8FE8, (0, 1.0, 0.02), (0.24, 0.72, 0.06), 0.2, 0.5).ball(0xFFF6C0, (0.27, 0.68, 0.08), (0.34, 0.2, 0.3), turn=(0, 0, 40), side=(1, -1, 0))


@stone(FIRE, "Stone_Dinner", "Skill_Dinner")
def dinner(m):
    """A covered dish."""
    dish = m.cone(STEEL, (0, 0.36, 0), (0, 0.42, 0), 0.9, 0.98)
    dish.ball(0xE4ECF8, (0, 0.48, 0), (0.8, 0.72, 0.8), side=ABOVE).ball(GOLD, (0, 0.88, 0), 0.16, side=ABOVE)


@stone(PLAIN, "Stone_Mailbag", "Skill_Mailbag")
def parcels(m):
    for x, y, z, size, rgb in ((-0.24, 0.5, 0, 0.42, 0xD8A468), (0.24, 0.48, 0, 0.38, 0xE8BC84), (0, 0.82, 0, 0.36, 0xD8A468)):
        box = m.box(rgb, (x, y, z), size, 0.03)
        box.mark(RED, 0, 0, 0.07, size, "Square")
        box.mark(RED, 0, 0, 0.07, size, "Square", side="top")


@stone(POISON, "Stone_Breath", "Skill_Breath")
def breath(m):
    """A leaf in the wind."""
    leaf = m.ball(0x5CC060, (0.08, 0.74, 0.1), (0.4, 0.66, 0.12), turn=(0, 0, -40))
    leaf.line(0xC8F0A0, 0.04, (-0.12, 0.48, 0.18), (0.08, 0.74, 0.18), (0.24, 0.94, 0.18), side=FRONT)
    for y, x in ((0.9, -0.2), (0.6, 0.34)):
        m.line(WHITE, 0.05, (x - 0.3, y, 0.1), (x - 0.06, y + 0.02, 0.1), (x + 0.06, y + 0.1, 0.1), (x - 0.02, y + 0.16, 0.1))


@owned("Stone_Teddy", turn=(6, 196, 0))
def teddy(m):
    rgb = 0xC08A50
    for s in SIDES:
        m.ball(rgb, (s * 0.3, 0.12, 0.14), (0.3, 0.28, 0.3)).mark(0xF0D0A0, 0, 0, 0.17)
        m.ball(rgb, (s * 0.36, 0.44, 0.1), (0.2, 0.34, 0.22), turn=(0, 0, s * 30))
        m.ball(rgb, (s * 0.26, 1.06, 0), 0.24).mark(0xF0D0A0, 0, 0, 0.12)
    body = m.ball(rgb, (0, 0.34, 0), (0.62, 0.62, 0.5))
    head = m.ball(rgb, (0, 0.84, 0.05), (0.66, 0.58, 0.56))
    muzzle = head.ball(0xF0D0A0, (0, 0.76, 0.28), (0.28, 0.22, 0.16), side=FRONT)
    muzzle.mark(INK, 0, 0.04, 0.1, 0.07)
    head.eyes(0.15, 0.05, 0.08)
    body.ball(RED, (0, 0.58, 0.18), (0.16, 0.14, 0.1), side=FRONT)
    for s in SIDES:
        body.ball(RED, (s * 0.14, 0.58, 0.18), (0.22, 0.17, 0.1), side=FRONT)


@stone(FIRE, "Morph_Cinnamon")
def cinnamon_roll(m):
    """Dusted with stars."""
    roll = m.cone(0xE0A05C, (0, 0.36, 0), (0, 0.66, 0), 0.86, 0.82)
    roll.mark(0xF4C88C, 0, 0, 0.74, side="top")
    roll.line(0x8E4E22, 0.06, *((x, 0.67, z) for x, z in ((0.3, 0), (0.2, 0.22), (-0.06, 0.28), (-0.26, 0.12), (-0.2, -0.12), (0.02, -0.18), (0.13, -0.02), (0, 0.08))), side=ABOVE)
    star(m, 0.3, 0.9, 0.1, 0.3)
    star(m, -0.34, 0.84, 0.1, 0.22)


@stone(FIRE, "Morph_Feast")
def feast(m):
    """More than fits on a table."""
    dish = m.cone(GOLD, (0, 0.36, 0), (0, 0.42, 0), 1.0, 1.08)
    roast = dish.ball(0xC8703A, (0, 0.62, 0), (0.72, 0.46, 0.6), side=ABOVE)
    for s in SIDES:
        roast.rod(0xC8703A, (s * 0.22, 0.66, 0.16), (s * 0.4, 0.84, 0.16), 0.2, 0.12, side=UP).ball(WHITE, (s * 0.45, 0.92, 0.16), 0.14, side=ABOVE)
    star(m, 0, 1.0, 0, 0.3)
    for x in (-0.34, 0.34):
        dish.ball(0x5CBE58 if x < 0 else RED, (x, 0.46, 0.3), 0.2, side=FRONT)
