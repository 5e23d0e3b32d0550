"""What players show: trophies, richer from rank to rank, and frames."""
from model import SIDES, WHITE
from owned import owned
from rig import ABOVE, DARK_WOOD, FRONT, GOLD, WOOD


def trophy(metal, shade, gem=None, handles=False, wreath=False, shine=None):
    def build(m):
        if shine:
            m.glow(shine, (0, 0.6, 0), 1.5, 0.6)
        foot = m.box(DARK_WOOD if not gem else 0x4E3152, (0, 0.08, 0), (0.52, 0.16, 0.42), 0.03)
        stem = foot.cone(shade, (0, 0.16, 0), (0, 0.38, 0), 0.3, 0.14, side=ABOVE)
        for s in SIDES if handles else ():
            stem.line(metal, 0.08, (s * 0.28, 0.86, 0), (s * 0.52, 0.82, 0), (s * 0.48, 0.6, 0), (s * 0.2, 0.5, 0), side=FRONT)
        cup = stem.cone(metal, (0, 0.4, 0), (0, 0.92, 0), 0.3, 0.72, side=ABOVE)
        cup.mark(shade, 0, 0, 0.66, side="top")
        for s in SIDES if wreath else ():
            for y in (0.2, 0.36, 0.52):
                m.ball(0x5CBE58, (s * (0.42 + y * 0.25), y, 0.1), (0.26, 0.13, 0.1), turn=(0, 0, s * 55))
        if gem:
            cup.mark(gem, 0, 0.02, 0.34, stamp="Diamond")
        else:
            cup.mark(shade, 0, 0.02, 0.28, stamp="Star")
    return build


def rank(name, *others, **looks):
    owned(f"Group_{name}", *others, turn=(14, 190, 0))(trophy(**looks))


rank("Nova", metal=0xF0E6D4, shade=0xA8927A)
rank("Bronze", metal=0xD08848, shade=0x8E5428, handles=True)
rank("Silver", metal=0xD5DEEA, shade=0x8494B0, handles=True)
rank("Gold", "trophy", "placetrophy", metal=GOLD, shade=0xC07E1C, handles=True)
rank("Diamonds", metal=0x9CE0F4, shade=0x3F8FB8, handles=True, gem=WHITE)
rank("Master", metal=0x9C7CF0, shade=0x5034A8, handles=True, gem=0xFFE9A0, wreath=True, shine=0xC0A0FF)


def frame(m, rgb, corner, ornament):
    """Around a square portrait."""
    for s in SIDES:
        m.box(rgb, (0, s * 0.455, 0), (1, 0.09, 0.1), 0.04)
        m.box(rgb, (s * 0.455, 0, 0), (0.09, 1, 0.1), 0.04)
    for x in SIDES:
        for y in SIDES:
            m.box(corner, (x * 0.445, y * 0.445, 0.04), (0.14, 0.14, 0.1), 0.04)
            ornament(x * 0.445, y * 0.445, 45 if x == y else -45)


@owned("Frame_1", "Goods_CharacterAvatarframe", turn=(0, 180, 0), size=1)
def wooden_frame(m):
    frame(m, WOOD, DARK_WOOD, lambda x, y, turn: m.ball(GOLD, (x, y, 0.08), 0.1))


@owned("Frame_2", turn=(0, 180, 0), size=1)
def feathered_frame(m):
    def feathers(x, y, turn):
        for rgb, fan in ((WHITE, 24), (0xBFF0E0, -24), (0x8CE0D0, 0)):
            m.ball(rgb, (x * 0.96, y * 0.96, 0.1), (0.11, 0.26, 0.08), turn=(0, 0, fan - turn))

    frame(m, 0x5CC0B0, GOLD, feathers)
