"""What monsters leave behind, and the boxes that rewards come in."""
from assets import behaviour, thing, write
from clips import clip, sway
from model import INK, SIDES, WHITE, Model
from motion import squash
from rig import BRASS, CREAM, DARK_WOOD, GOLD, RED, STEEL, WOOD, UP

DROP_STATES = {
    "States": [clip("Flying", 1, (0, {})),
               clip("Drop", 0.45, (0, dict(Mesh_size=squash(0.35))), (0.4, dict(Mesh_at=(0, 0.35, 0), Mesh_size=squash(-0.15))), (1, {})),
               sway("Lying", 1.6, {}, dict(Mesh_at=(0, 0.12, 0))),
               clip("Pick", 0.6, (0, {}), (0.3, dict(Mesh_size=squash(0.3))), (1, dict(Mesh_at=(0, 0.6, 0), Mesh=(0, 360, 0))))],
    "Rules": [{"From": "Drop", "To": "Lying", "AtEnd": True}]}


def drop(make):
    """Makes the model "Drop_<function's name>"."""
    name, m = "Drop_" + make.__name__.title(), Model()
    make(m)
    write(f"Res/Models/{name}.template", thing(name, behaviour("Animator", Controller=DROP_STATES), thing("Mesh", *m.parts(), scale=1.25)))


@drop
def milk(m):
    bottle = m.rod(WHITE, (0, 0.2, 0), (0, 0.36, 0), 0.4)
    for side in ("front", "back"):
        bottle.mark(0x6FA8E8, 0, -0.02, 0.22, stamp="Moon", side=side)
    bottle.rod(WHITE, (0, 0.52, 0), (0, 0.64, 0), 0.2, side=UP).ball(RED, (0, 0.72, 0), (0.24, 0.1, 0.24), side=UP)


@drop
def powder(m):
    sack = m.ball(0xCFAE7C, (0, 0.24, 0), (0.56, 0.48, 0.56))
    sack.ball(DARK_WOOD, (0, 0.47, 0), (0.3, 0.1, 0.3), side=UP).ball(STEEL, (0, 0.56, 0), (0.36, 0.2, 0.36), side=UP)
    sack.mark(WHITE, 0, 0, 0.24, stamp="Spark")


@drop
def lavender(m):
    for x, z in ((-0.2, 0), (0, -0.1), (0.2, 0), (0, 0.14)):
        m.line(0x62A860, 0.04, (0, 0.03, 0), (x * 0.7, 0.42, z * 0.7))
        m.rod(0xA888F0, (x * 0.7, 0.44, z * 0.7), (x * 1.2, 0.72, z * 1.2), 0.17, 0.09)
    m.ball(0xF28CB0, (0, 0.18, 0), (0.2, 0.1, 0.2))


@drop
def cloth(m):
    below = m
    for i, rgb in enumerate((0x7CC8E8, 0xF5D26B, 0xF28CA8)):
        below = below.box(rgb, (0, 0.08 + i * 0.11, 0), (0.56 - i * 0.06, 0.11, 0.46), 0.04, turn=(0, i * 25, 0), side=UP)
    below.mark(WHITE, 0, 0, 0.2, stamp="Cross", side="top")


@drop
def laundry(m):
    basket = m.cone(WOOD, (0, 0.02, 0), (0, 0.36, 0), 0.48, 0.66)
    for x, z, rgb in ((-0.13, -0.06, 0x8EC5F5), (0.14, -0.04, 0xF28CA8), (0, 0.12, WHITE)):
        basket.ball(rgb, (x, 0.42, z), (0.34, 0.24, 0.32), side=UP)


@drop
def sword(m):
    m.box(STEEL, (0, 0.56, 0), (0.16, 0.56, 0.06), 0.03)
    m.box(BRASS, (0, 0.25, 0), (0.42, 0.08, 0.12), 0.03)
    m.rod(DARK_WOOD, (0, 0.05, 0), (0, 0.2, 0), 0.1)


@drop
def stone(m):
    m.ball(0x8FA8D8, (0, 0.2, 0), (0.58, 0.4, 0.48)).mark(WHITE, 0, 0, 0.22, stamp="Moon")


@drop
def parcel(m):
    box = m.box(CREAM, (0, 0.2, 0), (0.5, 0.38, 0.5), 0.05)
    for side in ("front", "back", "left", "right"):
        box.mark(RED, 0, 0, 0.1, 0.34, "Square", side=side)
    box.ball(RED, (0, 0.44, 0), (0.26, 0.14, 0.18), side=UP)


@drop
def silver(m):
    for x, y, z, size in ((-0.14, 0.12, 0.05, 0.26), (0.15, 0.12, 0, 0.24), (0, 0.28, -0.04, 0.28)):
        m.box(0xDCD2FF, (x, y, z), size, 0.05, turn=(20, x * 200, 30))
    m.glow(0xB8A8FF, (0, 0.2, 0), 1.1)


@drop
def buttons(m):
    below = m
    for i, (x, rgb) in enumerate(((-0.1, 0xE8A93C), (0.1, 0xF2BC4B), (0, 0xFFD66B))):
        below = below.cone(rgb, (x, 0.02 + i * 0.1, 0), (x, 0.11 + i * 0.1, 0), 0.52, 0.52, side=UP)
    for x in (-0.07, 0.07):
        for z in (-0.07, 0.07):
            below.ball(DARK_WOOD, (x, 0.31, z), (0.08, 0.02, 0.08), side=UP)


@drop
def dice(m):
    cube = m.box(WHITE, (0, 0.24, 0), 0.46, 0.08)
    cube.mark(RED, 0, 0, 0.17, side="top")
    for side, pips in (("front", (-1, 1)), ("back", (-1, 1)), ("left", (-1, 0, 1)), ("right", (-1, 0, 1))):
        for i in pips:
            cube.mark(INK, i * 0.11, i * 0.11, 0.09, side=side)


def reward_box(name, wood, trim):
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
    shown = thing("Mesh", *m.parts(), turn=(14, 0, 0), at=(0, 0.12, 0))
    write(f"Res/UIModels/{name}.template", thing(name, behaviour("Animator", Controller={"States": states}), shown))


reward_box("RewardBox", 0xB8703E, BRASS)
reward_box("UI_Box_Slugbox_00", 0xB8703E, GOLD)
reward_box("RewardBox_Rare", 0x7A5CD0, GOLD)
