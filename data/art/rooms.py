"""A model for each map of data/battletables/maps/, in the look of its terrain, and the skins that colour the ground.

Cell (x, y) of a map covers x to x + 1 and z = y to y + 1. The ground is drawn in greys: the skin's materials colour it.
"""
import random

from assets import ROOT, behaviour, colour, thing, write
from clips import clip
from effect import PULSE, stream
from model import SIDES, WHITE, Model

NIGHT, LAMP, CREAM = 0x141A33, 0xFFE3A0, 0xFFF4DE
EDGE, FLAT, PAINT = 1000, 1100, 1200  # render queues on the ground
FAR = 90  # how far the ground reaches around a room


def mix(one, other, share):
    return sum(round((one >> at & 255) * (1 - share) + (other >> at & 255) * share) << at for at in (0, 8, 16))


def grey(level):
    return mix(0, WHITE, level)


def ground(queue, rgb=WHITE):
    return {"Shader": "Unlit", "RenderQueue": queue, "_BaseColor": colour(rgb)}


def patch(model, rgb, left, near, right, far):
    model.plate(rgb, (left, 0, near), (right, 0, near), (right, 0, far), (left, 0, far), flat=True)


def seam(model, rgb, width, *points):
    model.line(rgb, width, *((x, 0, z) for x, z in points))


def symbol(model, rgb, stamp, x, z, size, yaw=0):
    model.stamp(rgb, stamp, (x, 0, z), size, turn=(90, yaw, 0))


class Map:
    def __init__(self, path):
        head, *rows = [line for line in path.read_text().splitlines() if line and not line.startswith("//")]
        settings = dict(pair.split("=") for pair in head.split())
        self.terrain, self.gate_name = settings["terrain"], settings.get("gate", "Gate")
        self.cells = {(x, z): cell for z, row in enumerate(reversed(rows)) for x, cell in enumerate(row)}
        self.width, self.length = len(rows[0]), len(rows)
        self.gate = next(x + 0.5 for (x, _), cell in self.cells.items() if cell == "G")

    def centres(self, kinds):
        return [(x + 0.5, z + 0.5) for (x, z), cell in self.cells.items() if cell in kinds]

    def rectangles(self, kind):
        """The cells of a kind, joined: left, near, right, far."""
        left_over = {place for place, cell in self.cells.items() if cell == kind}
        while left_over:
            left, near = min(left_over)
            right, far = left + 1, near + 1
            while (right, near) in left_over:
                right += 1
            while all((x, far) in left_over for x in range(left, right)):
                far += 1
            left_over -= {(x, z) for x in range(left, right) for z in range(near, far)}
            yield left, near, right, far


class Terrain:
    """What both looks share. A prop is an object of its own, so it is sorted among the characters and culled."""

    def __init__(self, room, name):
        self.room, self.random = room, random.Random(name)
        self.props, self.decoration = [], []
        self.flat, self.edge, self.paint = Model(), Model(), Model()

    def prop(self, x, z, build, *args, shadow=0):
        model = Model()
        # Scenery sinks into the night with its distance from the room.
        away = max(-x, x - self.room.width, -z, (z - self.room.length) * 0.6, 0)
        build(model, lambda rgb: mix(rgb, NIGHT, min(0.75, away * 0.085)), *args)
        if away > 5.5:
            for _, piece in model.pieces:  # a silhouette, which is quicker to paint
                piece["Flat"] = True
        # Scenery that no fight needs is hidden at the lowest graphics quality.
        (self.decoration if away > 1 else self.props).append(thing(build.__name__, *model.parts(), at=(x, 0, z)))
        if shadow:
            self.paint.stamp(NIGHT, "Glow", (x + 0.15, 0, z - 0.1), shadow, turn=(90, 0, 0), opacity=0.55)

    def surroundings(self, spacing):
        """Places around the room that the camera can see, with whether something tall may stand there."""
        room = self.room
        for row, z in enumerate(range(-11, room.length + 20, spacing)):
            for x in range(-19 + row % 2 * spacing // 2, room.width + 20, spacing):
                px, pz = x + self.random.uniform(-0.6, 0.6), z + self.random.uniform(-0.6, 0.6)
                is_beside = px < -1.9 or px > room.width + 1.9
                is_seen = abs(px - room.width / 2) < 19 + max(pz - 10, 0) * 0.3
                if is_seen and (is_beside or pz > room.length + 2.6 or pz < -2):
                    yield px, pz, is_beside or pz > 0 or pz < -4.5

    def pit(self, left, near, right, far, rim):
        """A hole to the night sky under the dream."""
        patch(self.paint, rim, left - 0.08, near - 0.08, right + 0.08, far + 0.08)
        patch(self.paint, NIGHT, left + 0.03, near + 0.03, right - 0.03, far - 0.03)
        patch(self.paint, mix(rim, NIGHT, 0.72), left + 0.03, far - 0.5, right - 0.03, far - 0.03)
        for _ in range((right - left) * (far - near)):
            x, z = self.random.uniform(left + 0.25, right - 0.25), self.random.uniform(near + 0.25, far - 0.7)
            symbol(self.paint, mix(LAMP, NIGHT, self.random.uniform(0.1, 0.6)), "Spark", x, z, self.random.uniform(0.18, 0.34))

    def gate(self):
        """Two doors in a frame, with light behind them."""
        model = Model()
        self.frame(model)
        model.plate(LAMP, (-1, 0, 0.5), (1, 0, 0.5), (1, 2.2, 0.5), (-1, 2.2, 0.5), flat=True)
        for s, name in zip(SIDES, ("DoorL", "DoorR")):
            door = model.node(name, (s, 0, -0.1)).box(self.DOOR, (s * 0.5, 1.1, -0.1), (1, 2.2, 0.14), 0.05)
            door.mark(LAMP, 0, 0.4, 0.5, stamp="Moon" if s < 0 else "Star", side="back")
            door.knob(LAMP, -s * 0.32, -0.15, 0.15, side="back")
        opening = clip("Pose", 0.7, (0, {}), (0.7, {"DoorL": (0, 118, 0), "DoorR": (0, -118, 0)}),
                       (1, {"DoorL": (0, 105, 0), "DoorR": (0, -105, 0)}))
        closed = clip("Idle", 1, (0, {"DoorL": (0, 0, 0), "DoorR": (0, 0, 0)}), loop=True)
        return thing(self.room.gate_name, behaviour("Animator", Controller={"States": [closed, opening]}), *model.parts(),
                     at=(self.room.gate, 0, self.room.length + 0.3))

    def save(self, name):
        room = self.room
        for area in ((-FAR, -FAR, 0.1, room.length + FAR), (room.width - 0.1, -FAR, room.width + FAR, room.length + FAR),
                     (0, -FAR, room.width, 0.1), (0, room.length - 0.1, room.width, room.length + FAR)):
            patch(self.edge, grey(0.9), *area)
        self.build()
        write(f"Res/Scenes/Templates/Rooms/{name}.template", thing(
            name,
            thing("Floor", thing("Edge", *self.edge.parts(ground(EDGE, self.EDGE))), thing("Flat", *self.flat.parts(ground(FLAT, self.FLAT))),
                  thing("Paint", *self.paint.parts(ground(PAINT)))),
            thing("Terrain", self.gate(), *self.props), thing("Decoration", *self.decoration)))


class Woods(Terrain):
    """A patchwork quilt between bolsters, under trees that are stacks of pillows."""
    FLAT, EDGE, DOOR = 0x5FA38C, 0x27504F, 0xB9794E
    PILLOWS = (0xF2C4CE, 0xBFD9F2, 0xF5E3B3, 0xCDBDF0, 0xB6E3CB)
    LEAVES = (0x4E9A7E, 0x62AC86, 0x4A8F8F, 0x79B98C)

    def build(self):
        room = self.room
        self.quilt()
        for area in room.rectangles("~"):
            self.pit(*area, CREAM)
        for x, z in room.centres("#@"):
            self.prop(x, z, self.pillows, shadow=2)
        for x, z in room.centres("o"):
            self.prop(x, z, self.stump, shadow=1.6)

        for side in (-0.4, room.width + 0.4):
            for z in range(1, room.length + 1, 2):
                self.prop(side, z - 0.5, self.bolster, (0, 0.72))
        for x in range(1, room.width + 2, 2):
            self.prop(x - 0.5 if x < room.width + 1 else x - 1, -0.45, self.bolster, (0.72, 0))
        for s in SIDES:
            for step in range(int(room.width / 4)):
                self.prop(room.gate + s * (2.5 + step * 1.85), room.length + 0.45, self.bolster, (0.66, 0))
        for x, z, may_be_tall in self.surroundings(4):
            if may_be_tall and self.random.random() < 0.8:
                self.prop(x, z, self.tree, self.random.uniform(0.85, 1.25))
            else:
                self.prop(x, z, self.toadstool)
            symbol(self.edge, WHITE, "Feather", x + 1.3, z - 1, 0.8, self.random.uniform(0, 360))

    def quilt(self):
        room = self.room
        columns, rows = round(room.width / 2.6), round(room.length / 2.6)
        wide, long = room.width / columns, room.length / rows
        patch(self.flat, grey(0.9), 0, 0, room.width, room.length)
        for i in range(columns):
            for j in range(rows):
                if (i + j) % 2:
                    rgb = self.random.choice((0xFFFAE6, 0xE6F4FF, 0xF5F5F5))
                    patch(self.flat, rgb, i * wide, j * long, (i + 1) * wide, (j + 1) * long)
                elif self.random.random() < 0.6:
                    symbol(self.flat, grey(0.97), self.random.choice(("Leaf", "Moon", "Star", "Feather")),
                           (i + 0.5) * wide, (j + 0.5) * long, 1.3, self.random.uniform(-40, 40))
        for i in range(1, columns):
            seam(self.flat, grey(0.8), 0.05, (i * wide, 0), (i * wide, room.length))
        for j in range(1, rows):
            seam(self.flat, grey(0.8), 0.05, (0, j * long), (room.width, j * long))
            for i in range(1, columns):
                symbol(self.flat, grey(0.72), "Dot", i * wide, j * long, 0.26)

    def bolster(self, model, shade, half):
        rgb = mix(self.random.choice(self.PILLOWS), self.EDGE, 0.3)
        model.rod(rgb, (-half[0], 0.3, -half[1]), (half[0], 0.3, half[1]), 0.75)

    def pillows(self, model, shade):
        below = model
        for level in range(3):
            below = below.box(self.random.choice(self.PILLOWS), (0, 0.24 + level * 0.44, 0), (1.04 - level * 0.05, 0.46, 1.02), 0.2,
                              turn=(0, self.random.uniform(-12, 12), 0), side=(0, 1, 0))
        below.mark(0x8E7AA8, 0, 0, 0.16, side="top")

    def stump(self, model, shade):
        trunk = model.cone(0xA9744F, (0, 0, 0), (0, 0.5, 0), 1, 0.9)
        trunk.mark(0xF0D2A0, 0, 0, 0.76, side="top")
        trunk.mark(0xC99E6B, 0, 0, 0.44, stamp="Ring", side="top")

    def tree(self, model, shade, size):
        below = model.cone(shade(0x8E5A3C), (0, 0, 0), (0, size, 0), 0.55 * size, 0.4 * size)
        rgb = self.random.choice(self.LEAVES)
        for level, width in enumerate((2.1, 1.6, 1.05)):
            below = below.box(shade(mix(rgb, CREAM, level * 0.1)), (0, (1.2 + level * 0.62) * size, 0),
                              (width * size, 0.7 * size, width * size), 0.32 * size,
                              turn=(0, self.random.uniform(0, 90), 0), side=(0, 1, 0))

    def toadstool(self, model, shade):
        stem = model.cone(shade(CREAM), (0, 0, 0), (0, 0.6, 0), 0.3, 0.22)
        cap = stem.ball(shade(0xF2B46B), (0, 0.7, 0), (1, 0.5, 1), side=(0, 1, 0))
        for x, y in ((-0.22, 0.05), (0.2, -0.15), (0.1, 0.22)):
            cap.mark(shade(CREAM), x, y, 0.16, side="top")

    def frame(self, model):
        for s in SIDES:
            model.cone(0x8E5A3C, (s * 1.25, 0, 0), (s * 1.25, 2.4, 0), 0.55, 0.45)
        top = model.box(self.LEAVES[1], (0, 2.7, -0.1), (3.5, 0.75, 1.2), 0.34)
        top.box(self.LEAVES[3], (0, 3.25, -0.1), (2.2, 0.55, 0.9), 0.26, side=(0, 1, 0))


class Castle(Terrain):
    """A chequered play mat inside walls of building blocks."""
    FLAT, EDGE, DOOR = 0x7C8CC4, 0x3B3558, 0xC9584F
    BLOCKS = (0xE8766B, 0xF2C45E, 0x6FB5E0, 0x7CC48F, 0xF0DDB8)

    def build(self):
        room = self.room
        self.mat()
        for area in room.rectangles("~"):
            self.pit(*area, 0xF0DDB8)
        for x, z in room.centres("#@"):
            self.prop(x, z, self.blocks, shadow=2)
        for x, z in room.centres("o"):
            self.prop(x, z, self.domino, shadow=1.5)

        for side in (-0.45, room.width + 0.45):
            for z in range(0, room.length, 2):
                self.prop(side, z + min(1, (room.length - z) / 2), self.wall, (0.85, 0.8, min(2, room.length - z) - 0.04))
            self.prop(side, room.length + 0.7, self.tower, 1)
        for x in range(-1, room.width + 1, 3):
            self.prop(x + 1.5, -0.45, self.wall, (2.95, 0.45, 0.85))
        for s in SIDES:
            for step in range(int(room.width / 3)):
                self.prop(room.gate + s * (2.3 + step * 1.1), room.length + 0.5, self.wall, (1.06, 1.9 - step % 2 * 0.6, 0.9))
        for x, z, may_be_tall in self.surroundings(4):
            if may_be_tall and self.random.random() < 0.6:
                self.prop(x, z, self.tower, self.random.uniform(0.8, 1.3))
            else:
                self.prop(x, z, self.strays)
        for z in range(-12, room.length + 24, 2):  # floorboards, hidden by the mat
            seam(self.edge, grey(0.72), 0.06, (-12, z), (room.width + 12, z))

    def mat(self):
        room = self.room
        columns, rows = round(room.width / 1.85), round(room.length / 1.9)
        wide, long = room.width / columns, room.length / rows
        patch(self.flat, grey(0.9), 0, 0, room.width, room.length)
        for i in range(columns):
            for j in range(rows):
                if (i + j) % 2:
                    patch(self.flat, WHITE, i * wide, j * long, (i + 1) * wide, (j + 1) * long)
                elif self.random.random() < 0.25:
                    symbol(self.flat, grey(0.98), self.random.choice(("Diamond", "Heart", "Star", "Gear")),
                           (i + 0.5) * wide, (j + 0.5) * long, 0.9)

    def wall(self, model, shade, size):
        model.box(mix(self.random.choice(self.BLOCKS), self.EDGE, 0.32), (0, size[1] / 2, 0), size, 0.07)

    def blocks(self, model, shade):
        lower, upper = self.random.sample(self.BLOCKS[:4], 2)
        base = model.box(lower, (0, 0.45, 0), (0.98, 0.9, 0.98), 0.07)
        base.mark(CREAM, 0, 0, 0.55, stamp=self.random.choice(("Star", "Heart", "Moon")), side="back")
        base.box(upper, (0, 1.2, 0), (0.72, 0.6, 0.72), 0.06, turn=(0, self.random.uniform(-25, 25), 0), side=(0, 1, 0))

    def domino(self, model, shade):
        tile = model.box(CREAM, (0, 0.22, 0), (0.96, 0.44, 0.92), 0.08)
        for x, y in self.random.choice((((0, 0),), ((-0.2, -0.2), (0.2, 0.2)), ((-0.24, -0.24), (0, 0), (0.24, 0.24)))):
            tile.mark(0x4A4068, x, y, 0.18, side="top")

    def tower(self, model, shade, size):
        lower, upper, roof = (shade(mix(rgb, self.EDGE, 0.2)) for rgb in self.random.sample(self.BLOCKS, 3))
        base = model.box(lower, (0, 0.65 * size, 0), (1.5 * size, 1.3 * size, 1.5 * size), 0.08)
        drum = base.cone(upper, (0, 1.3 * size, 0), (0, 2.5 * size, 0), 1.2 * size, side=(0, 1, 0))
        drum.mark(LAMP, 0, -0.1 * size, 0.28 * size, 0.42 * size, side="back")
        drum.cone(roof, (0, 2.5 * size, 0), (0, 3.6 * size, 0), 1.5 * size, 0.05, side=(0, 1, 0))

    def strays(self, model, shade):
        cube, marble = (shade(mix(rgb, self.EDGE, 0.2)) for rgb in self.random.sample(self.BLOCKS, 2))
        model.box(cube, (0, 0.45, 0), 0.9, 0.07, turn=(0, self.random.uniform(0, 90), 0))
        model.ball(marble, (self.random.choice(SIDES) * 1.1, 0.28, -0.5), 0.56)

    def frame(self, model):
        for s in SIDES:
            model.box(self.BLOCKS[4], (s * 1.38, 1.15, 0), (0.75, 2.3, 1), 0.07)
        lintel = model.box(self.BLOCKS[2], (0, 2.6, -0.05), (3.6, 0.6, 1.1), 0.07)
        for x in (-1.4, 0, 1.4):
            lintel.box(self.BLOCKS[1], (x, 3.15, -0.05), (0.7, 0.5, 0.9), 0.06, side=(0, 1, 0))


class Bedroom(Terrain):
    """A rug between rows of books, as seen by somebody very small, shortly before the sun comes up."""
    FLAT, EDGE, DOOR = 0xB3A6CC, 0x4A3A62, 0x7A5AA8
    BOOKS = (0xE0705E, 0x5E8FC8, 0xF0B85C, 0x6CB08E, 0x9A78C4)

    def build(self):
        room = self.room
        self.rug()
        for area in room.rectangles("~"):
            self.pit(*area, 0xF5DDB0)
        for x, z in room.centres("#@"):
            self.prop(x, z, self.pile, shadow=2)
        for x, z in room.centres("o"):
            self.prop(x, z, self.shoebox, shadow=1.6)

        for side in (-0.45, room.width + 0.45):
            for z in range(room.length + 1):
                self.prop(side, z + 0.5, self.book, (0.85, self.random.uniform(0.7, 1.05), 0.94))
        for x in range(-1, room.width + 1, 2):
            self.prop(x + 1, -0.45, self.book, (1.9, 0.4, 0.85))
        for s in SIDES:
            for step in range(int(room.width / 2)):
                self.prop(room.gate + s * (2.3 + step * 0.8), room.length + 0.5, self.book, (0.76, self.random.uniform(1.5, 2.2), 0.9))
        for x, z, may_be_tall in self.surroundings(4):
            if may_be_tall and self.random.random() < 0.55:
                self.prop(x, z, self.lamp, self.random.uniform(0.9, 1.3))
            else:
                self.prop(x, z, self.laundry)
        for x in range(-12, room.width + 14, 2):  # floorboards
            seam(self.edge, grey(0.74), 0.06, (x, -12), (x, room.length + 24))

    def rug(self):
        room = self.room
        patch(self.flat, grey(0.9), 0, 0, room.width, room.length)
        for z in range(1, room.length - 1, 4):
            patch(self.flat, WHITE, 0, z, room.width, z + 1.1)
            for x in range(1, room.width, 2):
                symbol(self.flat, grey(0.84), "Diamond", x + 0.5, z + 0.55, 0.7)
        patch(self.flat, grey(0.8), 0.35, 0.35, 0.5, room.length - 0.35)
        patch(self.flat, grey(0.8), room.width - 0.5, 0.35, room.width - 0.35, room.length - 0.35)
        symbol(self.flat, grey(0.98), "Moon", room.width / 2, room.length / 2, 3.2, 20)

    def book(self, model, shade, size):
        cover = model.box(mix(self.random.choice(self.BOOKS), self.EDGE, 0.25), (0, size[1] / 2, 0), size, 0.05)
        cover.mark(CREAM, 0, 0, 0.2, stamp="Square", side="top")

    def pile(self, model, shade):
        below = model
        for level, rgb in enumerate(self.random.sample(self.BOOKS, 4)):
            below = below.box(rgb, (0, 0.2 + level * 0.36, 0), (1.0, 0.32, 0.94 - level * 0.06), 0.05,
                              turn=(0, self.random.uniform(-14, 14), 0), side=(0, 1, 0))
        below.mark(CREAM, 0, 0, 0.44, stamp=self.random.choice(("Star", "Moon", "Heart")), side="top")

    def shoebox(self, model, shade):
        box = model.box(0xE6C79A, (0, 0.24, 0), (0.96, 0.48, 0.9), 0.04)
        box.box(0xC98A6A, (0, 0.46, 0), (1.0, 0.14, 0.96), 0.04, side=(0, 1, 0))

    def lamp(self, model, shade, size):
        foot = model.ball(shade(0x8E5A3C), (0, 0.1, 0), (1.1 * size, 0.3, 1.1 * size))
        pole = foot.rod(shade(0xE8B04A), (0, 0.1, 0), (0, 2.3 * size, 0), 0.16, side=(0, 1, 0))
        pole.cone(shade(mix(self.random.choice(self.BOOKS), CREAM, 0.4)), (0, 2.1 * size, 0), (0, 3.1 * size, 0), 1.7 * size, 0.8 * size, side=(0, 1, 0))

    def laundry(self, model, shade):
        below = model
        for level, width in enumerate((1.5, 1.05, 0.6)):
            below = below.ball(shade(mix(self.random.choice(self.BOOKS), WHITE, 0.35)),
                               (self.random.uniform(-0.15, 0.15), 0.25 + level * 0.34, 0), (width, 0.55, width * 0.9), side=(0, 1, 0))

    def frame(self, model):
        for s in SIDES:
            model.rod(0xA8683E, (s * 1.3, 0, 0), (s * 1.3, 2.9, 0), 0.42).ball(LAMP, (s * 1.3, 3.05, 0), 0.6, side=(0, 1, 0))
        quilt = model.box(0x6C7CE0, (0, 2.62, -0.05), (3.3, 0.6, 0.9), 0.24)
        for i, x in enumerate((-1.1, -0.4, 0.4, 1.1)):
            quilt.mark(self.BOOKS[i], x, 0, 0.4, stamp="Square", roll=i * 20, side="back")


TERRAINS = {"Woods": Woods, "Castle": Castle, "Bedroom": Bedroom}
for source in sorted((ROOT / "data" / "battletables" / "maps").glob("*.txt")):
    drawn = Map(source)
    TERRAINS[drawn.terrain](drawn, source.stem).save(source.stem)

# Skins by id: the colours of the floor and of the ground around it, and what drifts through the air.
SKINS = {1: ("Woods", Woods.FLAT, Woods.EDGE, "Glow", 0xF2FFB0),
         2: ("Rift", 0x8A70B8, 0x2A2048, "Spark", 0xE6D2FF),
         3: ("Castle", Castle.FLAT, Castle.EDGE, "Glow", 0xFFE3C0),
         4: ("Bedroom", Bedroom.FLAT, Bedroom.EDGE, "Glow", 0xFFD08A)}
for name, flat, edge, stamp, rgb in SKINS.values():
    write(f"Res/Scenes/Materials/{name}_Flat.mat", ground(FLAT, flat))
    write(f"Res/Scenes/Materials/{name}_Edge.mat", ground(EDGE, edge))
    motes = stream(stamp, rgb, 0.14, 7, life=(3, 5), speed=(0.1, 0.3), flat=True, radius=(6, 16), rise=(0.05, 0.3), add=True,
                   sizes=(1,), fade=PULSE)
    write(f"Res/Scenes/Scenes/{name}.scene", thing(name, thing("Air", behaviour("SceneObjectPosAdjust"), motes, at=(6.5, 1.5, 11))))
write("Res/Configs/Battle/GroundSkinConfig.asset", {"skins": [
    {"skinID": skin, "flatMaterial": f"{name}_Flat", "edgeMaterial": f"{name}_Edge", "lightingSceneName": name}
    for skin, (name, *_) in SKINS.items()]})
