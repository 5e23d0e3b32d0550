"""What has something in it: parcels, boxes, cards and moon drops by the jar."""
from assets import behaviour, thing, write
from belongings.shapes import moon_drop, sock, star
from clips import clip
from model import SIDES, WHITE, Model
from motion import squash
from owned import owned, picture
from rig import ABOVE, BRASS, CREAM, DARK_WOOD, FRONT, GOLD, RED, STEEL, UP, WOOD


@owned("Goods_Fodder", "Goods_GiftPack", "gift", "pack", drop="Parcel")
def parcel(m):
    box = m.box(CREAM, (0, 0.2, 0), (0.5, 0.38, 0.5), 0.05)
    for side in ("front", "back", "left", "right", "top"):
        box.mark(RED, 0, 0, 0.11, 0.37 if side != "top" else 0.48, "Square", side=side)
    for x in SIDES:
        box.ball(RED, (x * 0.13, 0.46, 0), (0.28, 0.17, 0.2), turn=(0, 0, x * 22), side=UP)
    box.ball(RED, (0, 0.43, 0.04), 0.13, side=UP)


def reward_box(name, wood, trim, *icons):
    m = Model()
    box = m.node("Box")
    chest = box.box(wood, (0, 0.32, 0), (1.2, 0.6, 0.84), 0.07)
    chest.mark(0xFFE9A0, 0, 0, 1.02, 0.66, "Square", side="top")
    lid = chest.box(wood, (0, 0.78, 0), (1.28, 0.36, 0.92), 0.16, side=UP, node=box.node("Lid", (0, 0.62, -0.42)))
    for s in SIDES:
        chest.mark(trim, s * 0.4, 0, 0.13, 0.56, "Square")
        lid.mark(trim, s * 0.4, 0, 0.13, 0.26, "Square")
        lid.mark(trim, s * 0.4, 0, 0.13, 0.76, "Square", side="top")
    lid.knob(trim, 0, -0.14, (0.32, 0.32, 0.1)).mark(CREAM, 0, 0, 0.2, stamp="Moon")
    opened = dict(Lid=(-105, 0, 0))
    states = [clip("Idle", 2.4, (0, {}), (0.7, {}), (0.78, dict(Box=(0, 0, 5), Lid=(-10, 0, 0))), (0.86, dict(Box=(0, 0, -5))), (1, {}), loop=True),
              clip("Open", 0.7, (0, {}), (0.35, dict(Box_size=squash(0.25))), (0.65, dict(opened, Box_size=squash(-0.15))), (1, opened))]
    for icon, angle in icons:
        lid.node.turn = (angle, 0, 0)
        picture(m, icon)
    lid.node.turn = None
    shown = thing("Mesh", *m.parts(), turn=(14, 0, 0), at=(0, 0.12, 0))
    write(f"Res/UIModels/{name}.template", thing(name, behaviour("Animator", Controller={"States": states}), shown))


reward_box("RewardBox", 0xB8703E, BRASS, ("reward", 0), ("chest", 0), ("Stars_Closed", 0), ("Stars_Open", -70))
reward_box("UI_Box_Slugbox_00", 0xB8703E, GOLD)
reward_box("RewardBox_Rare", 0x7A5CD0, GOLD)


@owned("Pack_Suitcase", turn=(16, 205, 0))
def suitcase(m):
    case = m.box(0xC8814A, (0, 0.38, 0), (1.06, 0.7, 0.36), 0.09)
    for s in SIDES:
        case.mark(0x7A4526, s * 0.3, 0, 0.1, 0.68, "Square")
        case.knob(GOLD, s * 0.3, 0.06, (0.15, 0.15, 0.06))
        case.rod(0x7A4526, (s * 0.16, 0.74, 0), (s * 0.14, 0.88, 0), 0.09, side=ABOVE)
    case.rod(0x7A4526, (-0.15, 0.89, 0), (0.15, 0.89, 0), 0.1, side=ABOVE)
    star(case, 0.02, 0.4, 0.19, 0.3, CREAM, 0x7A4526)


@owned("Pack_Drawer", "Relic_Drawer")
def drawer(m):
    """It opens. It doesn't close."""
    chest = m.box(WOOD, (0, 0.34, -0.2), (1.0, 0.62, 0.5), 0.05)
    tray = chest.box(0xB87840, (0, 0.26, 0.16), (0.84, 0.34, 0.5), 0.04, side=FRONT)
    for x, z, rgb in ((-0.22, 0.1, 0x6FB8E8), (0.2, 0.08, 0xF28CA8), (0, 0.24, WHITE)):
        tray.ball(rgb, (x, 0.48, z), (0.42, 0.32, 0.3), side=ABOVE)
    front = tray.box(0xE0AA6A, (0, 0.26, 0.42), (0.94, 0.4, 0.07), 0.04, side=FRONT)
    front.knob(GOLD, 0, 0, 0.16)


@owned("Pack_Sock", turn=(6, 184, 0))
def bulging_sock(m):
    sock(m, 0xD8493D, WHITE)
    for x, y, rgb in ((-0.26, 1.12, GOLD), (-0.02, 1.14, 0x6FB8E8)):
        m.ball(rgb, (x, y, -0.04), 0.28)
    m.ball(0xD8493D, (-0.1, 0.42, 0.16), (0.5, 0.44, 0.3))


@owned("Pack_Question")
def something(m):
    """It's soft."""
    sack = m.ball(0x8A6AC8, (0, 0.38, 0), (0.9, 0.76, 0.8))
    sack.ball(GOLD, (0, 0.74, 0), (0.34, 0.1, 0.34), side=UP).ball(0xA888E0, (0, 0.88, 0), (0.46, 0.24, 0.42), side=UP)
    sack.stroke(WHITE, 0.09, (0.13, 0.12), (0.1, 0.2), (0.02, 0.24), (-0.07, 0.22), (-0.12, 0.14), (-0.08, 0.05), (0, -0.01), (0.01, -0.08))
    sack.mark(WHITE, 0.01, -0.2, 0.11)


@owned("Pack_Dream_1")
def breakfast(m):
    basket = m.cone(WOOD, (0, 0, 0), (0, 0.42, 0), 0.78, 1.0)
    for y in (-0.09, 0.06):
        basket.stroke(DARK_WOOD, 0.03, *((x / 10, y) for x in (-4, -2, 0, 2, 4)))
    basket.mark(0x7A4526, 0, 0, 0.9, side="top")
    for x, z in ((-0.22, 0), (0.24, -0.05)):
        basket.rod(0xE09040, (x, 0.5, z), (x * 1.3, 0.66, z), 0.36, 0.3, side=ABOVE)
    basket.rod(WHITE, (0.02, 0.5, 0.1), (0.02, 0.72, 0.1), 0.26, side=ABOVE).rod(RED, (0.02, 0.82, 0.1), (0.02, 0.86, 0.1), 0.16, side=ABOVE)


@owned("Pack_Dream_2")
def mailbag(m):
    bag = m.box(0x3F74D0, (0, 0.38, 0), (0.96, 0.72, 0.4), 0.14)
    for x, turn in ((-0.2, 12), (0.16, -10)):
        bag.box(WHITE, (x, 0.78, -0.02), (0.44, 0.34, 0.05), 0.02, turn=(0, 0, turn), side=ABOVE)
    flap = bag.box(0x2C56A8, (0, 0.56, 0.16), (1.0, 0.42, 0.16), 0.08, side=FRONT)
    flap.mark(GOLD, 0, 0, 0.28, stamp="Bolt")


@owned("Pack_Dream_3")
def toolbox(m):
    box = m.box(0x4E9E48, (0, 0.26, 0), (1.1, 0.5, 0.56), 0.05)
    box.mark(GOLD, 0, 0.02, 0.3, stamp="Leaf")
    box.rod(STEEL, (0.26, 0.5, 0), (0.3, 0.92, 0), 0.08, side=ABOVE).box(STEEL, (0.32, 0.98, 0), (0.26, 0.26, 0.05), 0.06, side=ABOVE)
    box.rod(WOOD, (-0.24, 0.5, 0), (-0.32, 0.94, 0), 0.1, side=ABOVE).rod(RED, (-0.31, 0.84, 0), (-0.34, 1.0, 0), 0.14, side=ABOVE)
    for s in SIDES:
        box.rod(DARK_WOOD, (s * 0.5, 0.5, 0), (s * 0.5, 0.74, 0), 0.08, side=ABOVE)
    box.rod(DARK_WOOD, (-0.5, 0.76, 0), (0.5, 0.76, 0), 0.1, side=ABOVE)


def card(rgb, edge):
    def decorate(ornament):
        def build(m):
            face = m.box(edge, (0, 0.5, 0), (0.84, 1.06, 0.07), 0.1).box(rgb, (0, 0.5, 0.04), (0.7, 0.92, 0.03), 0.07, side=FRONT)
            ornament(face)
        return build
    return decorate


@owned("Card_Pillow", turn=(4, 196, -8))
@card(0x6FB8E8, WHITE)
def pillow_card(face):
    face.box(WHITE, (0, 0.5, 0.1), (0.56, 0.37, 0.17), 0.08, side=FRONT).mark(0x6FB8E8, 0, 0, 0.2, stamp="Moon")


@owned("Card_Duvet", turn=(4, 196, -8))
@card(0x8A5AC8, GOLD)
def duvet_card(face):
    below = face
    for i, rgb in enumerate((0xF28CA8, 0xFFE0A0, 0x7CC8E8)):
        below = below.box(rgb, (0, 0.34 + i * 0.15, 0.1), (0.58, 0.17, 0.16), 0.07, side=UP)
    star(face, 0, 0.84, 0.08, 0.2)


@owned("Card_Companion", turn=(4, 196, -8))
@card(0xF0A04C, GOLD)
def companion_card(face):
    face.ball(CREAM, (0, 0.42, 0.07), (0.4, 0.34, 0.08), side=FRONT)
    for x, y in ((-0.2, 0.6), (-0.07, 0.72), (0.07, 0.72), (0.2, 0.6)):
        face.ball(CREAM, (x, y, 0.07), (0.13, 0.16, 0.08), side=FRONT)


@owned("Card_Nap", turn=(4, 196, -8))
@card(0x3FA79C, CREAM)
def nap_card(face):
    for x, y, size in ((-0.14, 0.32, 0.2), (0.02, 0.5, 0.26), (0.16, 0.74, 0.32)):
        face.stamp(WHITE, "Zed", (x, y, 0.07), size, side=FRONT)


@owned("Shop_MoonDrops_1", turn=(8, 180, 0))
def few_drops(m):
    for x, y, turn in ((-0.34, 0.2, 15), (0.34, 0.22, -20), (0, 0.52, 5)):
        moon_drop(m, (x, y, (0.3 - y) / 3), 0.62, turn)


@owned("Shop_MoonDrops_2")
def bag_of_drops(m):
    bag = m.ball(0x8A5AC8, (0, 0.36, 0), (0.9, 0.74, 0.8))
    bag.mark(GOLD, 0, -0.04, 0.36, stamp="Moon")
    for x, z in ((-0.2, 0), (0.2, -0.04), (0, 0.08)):
        bag.ball(0x5FB0F8, (x, 0.78, z), 0.3, side=ABOVE)
    bag.ball(GOLD, (0, 0.66, 0.02), (0.62, 0.14, 0.6), side=FRONT)


@owned("Shop_MoonDrops_3")
def jar_of_drops(m):
    glass = m.box(0xBFE0F2, (0, 0.42, 0), (0.76, 0.8, 0.7), 0.14)
    for x, y in ((-0.2, 0.16), (0.02, 0.14), (0.22, 0.18), (-0.12, 0.34), (0.12, 0.35), (-0.2, 0.53), (0.03, 0.54), (0.22, 0.52)):
        glass.ball(0x5FB0F8, (x, y, 0.34), (0.23, 0.22, 0.1), side=FRONT)
    glass.cone(GOLD, (0, 0.82, 0), (0, 0.98, 0), 0.66, side=ABOVE).mark(0x9A5A18, 0, 0, 0.3, stamp="Star", side="top")
