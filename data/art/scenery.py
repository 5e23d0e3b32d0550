"""Dioramas for menus: Nodford on its tortoise, and the regions of the dream."""
from assets import behaviour, colour, thing, write
from clips import sway
from model import INK, SIDES, WHITE, Model, around
from owned import picture
from rig import ABOVE, CREAM, DARK_WOOD, DOWN, GOLD, RED, UP

WINDOW = 0xFFC040
TOY_COLOURS = (RED, 0x4F8FE8, 0xF7CE4E, 0x62C270)


def house(ground, x, y, z, size, roof):
    walls = ground.box(CREAM, (x, y + size * 0.45, z), (size, size * 0.9, size), size * 0.08, side=ABOVE)
    for s in SIDES:
        walls.mark(WINDOW, s * size * 0.22, 0, size * 0.22, size * 0.3, "Square")
    walls.cone(roof, (x, y + size * 0.88, z), (x, y + size * 1.7, z), size * 1.55, size * 0.08, side=ABOVE)


def pillow_tree(ground, x, y, z, size, rgb):
    trunk = ground.rod(DARK_WOOD, (x, y, z), (x, y + size, z), size * 0.2, side=ABOVE)
    lower = trunk.box(rgb, (x, y + size * 0.95, z), (size, size * 0.5, size * 0.8), size * 0.22, turn=(0, 20, 6), side=UP)
    lower.box(WHITE, (x, y + size * 1.36, z), (size * 0.68, size * 0.4, size * 0.6), size * 0.18, turn=(0, -15, -9), side=UP)


def tower(ground, x, y, z, size, floors, first=0):
    for i in range(floors):
        ground = ground.box(TOY_COLOURS[(first + i) % 4], (x, y + size * (i + 0.5), z), size, size * 0.08, turn=(0, 12 - i * 9, 0), side=ABOVE)
        ground.mark(CREAM, 0, 0, size * 0.5, stamp=("Star", "Moon", "Heart")[(first + i) % 3])
    top = y + size * floors
    ground.cone(TOY_COLOURS[(first + floors) % 4], (x, top, z), (x, top + size, z), size * 1.2, 0.01, side=ABOVE)


def save(name, model, *loops, tint=None):
    """Two units wide and high, and tilted towards a camera that sees it unturned from the front."""
    material = tint and {"_BaseColor": tint}
    write(f"Res/UIModels/{name}.template", thing(name, behaviour("Animator", Always=loops), thing(
        "Mesh", *model.parts(material), turn=(22, 180, 0), at=(0, 0.7, 0))))


def region(name, grass, trees, towers, is_deep=False):
    m = Model()
    island = m.node("Island")
    rock = island
    for _ in range(3):  # a locked region is a translucent silhouette, and a single layer lets the sky through
        rock = rock.ball(0x9A7CB8, (0, -0.19, 0), (1.9, 0.78, 1.9), side=ABOVE)
    ground = rock.ball(grass, (0, -0.03, 0), (2, 0.3, 2), side=ABOVE)
    for i, (x, z) in enumerate(trees):
        pillow_tree(ground, x, 0.06, z, 0.62 - 0.07 * i, (0xF7B8D0, 0xB8DCF7, 0xF7E4A0)[i % 3])
    for i, (x, z) in enumerate(towers):
        tower(ground, x, 0.06, z, 0.32, 3 - min(i, 2), i)
    ground.stamp(GOLD, "Moon" if is_deep else "Star", (-0.75, 1.25, 0), 0.34, side=ABOVE)
    floating = sway("Float", 4, {}, dict(Island_at=(0, 0.06, 0)))
    save(name, m, floating, tint="#B8B0F0" if is_deep else None)
    save(name + "_Locked", m, floating, tint="#8884A0")


WOODS = (0x8ED49A, ((0, -0.25), (0.58, 0.1), (-0.56, 0.15), (0.1, 0.55)), ())
CASTLE = (0xE8CFA0, (), ((0, -0.25), (0.5, 0.05), (-0.45, 0.1), (0.08, 0.5)))
BORDER = (0xB8D49A, ((0.45, -0.15), (0.3, 0.5)), ((-0.3, -0.2), (-0.55, 0.25)))
region("Region_Woods", *WOODS)
region("Region_Castle", *CASTLE)
region("Region_3", *BORDER)
region("Region_4", 0xF5C0A0, ((0.55, 0.1), (-0.55, 0.15)), ((0, -0.2), (0.05, 0.45)))
for number, look in ((11, WOODS), (12, CASTLE), (13, BORDER)):
    region(f"Region_{number}", *look, is_deep=True)


def town(is_night=False):
    """Nodford on its tortoise."""
    skin = 0xB5D878
    m = Model()
    body = m.node("Tortoise")
    rim = body.ball(0xE8D08A, (0, -0.2, 0), (1.8, 0.34, 1.5))
    for s in SIDES:
        rim.ball(skin, (s * 0.66, -0.42, 0.45), (0.46, 0.3, 0.46), side=DOWN)
    shell = rim.ball(0x5CAE6E, (0, 0.02, 0), (1.66, 0.8, 1.36), side=ABOVE)
    for x in (-0.56, -0.2, 0.2, 0.56):
        shell.mark(0x84CC88, x, 0.02, 0.3, 0.2)
    for x, y, z, size, roof in ((0, 0.4, -0.15, 0.32, RED), (0.42, 0.32, 0, 0.24, 0x4F8FE8), (-0.4, 0.33, 0, 0.26, 0xB07AD8),
                                (0.14, 0.35, 0.26, 0.19, 0xF2884B), (-0.18, 0.34, 0.3, 0.16, 0x4FB8A8)):
        house(shell, x, y, z, size, roof)
        if is_night:
            shell.glow(0xFF9030, (x, y + size * 0.4, z + size * 0.7), size * 1.8, 0.2)
    for s in SIDES:
        pillow_tree(shell, s * 0.66, 0.22, 0.05, 0.2, 0xF7B8D0)
    head = rim.ball(skin, (-0.36, -0.2, 0.85), (0.62, 0.5, 0.54), node=body.node("Head", (-0.3, -0.2, 0.6)), side=(0, 0, 1))
    head.eyes(0.14, 0.07, 0.09, "asleep")
    head.cheeks(0.21, -0.02, 0.1)
    head.curve(INK, 0, -0.06, 0.1, 0.025, 0.018)
    return m, body


def nodford():
    m, body = town()
    for i, (x, y) in enumerate(around(8, 0.62)[6:]):
        body.stamp(WHITE, "Zed", (x - 0.28 - i * 0.24, y * 0.5 - 0.05, 0.9), 0.13 + i * 0.06)
    save("Nodford", m, sway("Breathe", 5, {}, dict(Tortoise_size=(1.015, 1.035, 1.015), Head=(-5, 0, 0))))
    write("Res/UIModels/Portraits/Drawing_Nodford.template",
          thing("Drawing_Nodford", *m.parts(), turn=(16, 180, 0), scale=0.43, at=(-0.03, -0.08, 0)))


def nodford_by_night():
    """The first screen's: only the windows are bright."""
    m, _ = town(is_night=True)
    for _, piece in m.pieces:
        if not piece["Color"].startswith(colour(WINDOW)):
            red, green, blue = (int(piece["Color"][i:i + 2], 16) for i in (1, 3, 5))
            piece["Color"] = f"#{red * 5 // 6:02X}{green * 4 // 5:02X}{blue * 9 // 10:02X}{piece['Color'][7:]}"
    picture(m, "Scene_Nodford", turn=(16, 180, 0))


nodford()
nodford_by_night()


def flat(name, *shapes):
    """A silhouette of ellipses (x, y, width, height), boxes with a turn as fifth number, and triangles."""
    m = Model()
    for shape in shapes:
        if isinstance(shape[0], tuple):
            m.plate(WHITE, *((x, y, 0) for x, y in shape), flat=True)
        elif len(shape) == 5:
            m.box(WHITE, (*shape[:2], 0), (*shape[2:4], 0.1), 0.01, turn=(0, 0, shape[4]), flat=True)
        else:
            m.ball(WHITE, (*shape[:2], 0), (*shape[2:], 0.1), flat=True)
    picture(m, name, turn=(0, 0, 0), size=1)


flat("Drawing_Cloud", (-0.62, 0.18, 0.7, 0.42), (-0.2, 0.3, 0.74, 0.64), (0.28, 0.24, 0.8, 0.54), (0.7, 0.14, 0.56, 0.32), (0, 0.08, 1.7, 0.3))


def cottage(x, y, size):
    """Its walls reach into the hill."""
    return (x, y + size * 0.1, size, size * 1.5, 0), ((x - size * 0.8, y + size * 0.8), (x + size * 0.8, y + size * 0.8), (x, y + size * 1.6))


# Behind what a page lists.
flat("Drawing_Foot", (0, -0.6, 2, 0.76, 0), (-0.5, -0.22, 1, 0.46), (0.4, -0.24, 1.2, 0.4),
     *cottage(-0.82, -0.03, 0.1), *cottage(-0.6, 0.01, 0.14), *cottage(-0.38, -0.01, 0.1), *cottage(0.34, -0.05, 0.12), *cottage(0.58, -0.06, 0.15),
     (0.84, -0.03, 0.02, 0.24, 0), (0.84, 0.08, 0.18, 0.15), (0.08, -0.06, 0.02, 0.2, 0), (0.08, 0.05, 0.17, 0.14))

# The hall's view covers the screen and shows Nodford as a picture, so its scene only lights the models of the menus.
write("Scenes/Hall.scene", thing("Hall", thing("Lighting", behaviour("SceneSetting", shadowStrength=0.38, shadowcolor=0x1A1030))))
