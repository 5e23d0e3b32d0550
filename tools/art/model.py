"""Models: solids on named nodes.

All positions are in the model's space: x to its right, y up, z forward. Sizes are diameters. A solid created from
another one is attached to it, and is hidden by it when seen from the other side:

    head = model.node("Head", at=(0, 1, 0)).ball(SKIN, (0, 1.4, 0), 0.9)
    head.ball(SKIN, (0, 1.35, 0.45), 0.15)        # a nose
    head.mark(INK, 0.2, 0.05, 0.1)                # paint on its front
"""
import math

from assets import behaviour, colour, thing

INK = 0x35283F
WHITE = 0xFFFFFF
SIDES = (-1, 1)
# The outward direction of a side, and the x and y directions of a mark on it.
_AXES = {"front": ((0, 0, 1), (1, 0, 0), (0, 1, 0)), "back": ((0, 0, -1), (1, 0, 0), (0, 1, 0)),
         "top": ((0, 1, 0), (1, 0, 0), (0, 0, 1)), "left": ((-1, 0, 0), (0, 0, 1), (0, 1, 0)),
         "right": ((1, 0, 0), (0, 0, 1), (0, 1, 0))}


def add(*vectors):
    return tuple(map(sum, zip(*vectors)))


def times(vector, factor):
    return tuple(one * factor for one in vector)


def minus(a, b):
    return add(a, times(b, -1))


def turned(vector, degrees):
    """Rotates about z first, then x, then y, like the platform."""
    x, y, z = vector
    (sx, cx), (sy, cy), (sz, cz) = ((math.sin(math.radians(one)), math.cos(math.radians(one))) for one in degrees)
    x, y = x * cz - y * sz, x * sz + y * cz
    y, z = y * cx - z * sx, y * sx + z * cx
    return x * cy + z * sy, y, z * cy - x * sy


def around(count, radius, start=0):
    """Pairs of coordinates on a circle, clockwise from the second axis."""
    angles = (math.radians(start) + math.tau * i / count for i in range(count))
    return [(math.sin(angle) * radius, math.cos(angle) * radius) for angle in angles]


def _triple(size):
    return tuple(size) if isinstance(size, (tuple, list)) else (size,) * 3


class _Maker:
    """Creates solids. Options: flat (no shading or outline), light (additive), opacity, node (if it isn't the host's),
    side (outwards from the host, if the platform's guess is wrong)."""

    def ball(self, rgb, at, size, turn=None, **options):
        return self._add("Ball", rgb, at=at, size=_triple(size), turn=turn, **options)

    def box(self, rgb, at, size, round=0.03, turn=None, **options):
        return self._add("Box", rgb, at=at, size=_triple(size), turn=turn, round=round, **options)

    def rod(self, rgb, at, to, size, end=None, **options):
        return self._add("Rod", rgb, at=at, to=to, size=(size, size if end is None else end), **options)

    def cone(self, rgb, at, to, size, end=None, **options):
        return self._add("Cone", rgb, at=at, to=to, size=(size, size if end is None else end), **options)

    def plate(self, rgb, *points, **options):
        return self._add("Plate", rgb, points=points, **options)

    def line(self, rgb, width, *points, **options):
        return self._add("Line", rgb, points=points, size=(width,), **options)

    def stamp(self, rgb, stamp, at, size, turn=(0, 180, 0), **options):
        return self._add("Stamp", rgb, at=at, size=_triple(size), turn=turn, stamp=stamp, **options)

    def glow(self, rgb, at, size, opacity=0.6):
        """A halo that always faces the camera."""
        return self._add("Stamp", rgb, at=at, size=_triple(size), stamp="Glow", light=True, opacity=opacity)

    def _add(self, kind, rgb, node=None, **fields):
        host = self if isinstance(self, Solid) else None
        return Solid(kind, rgb, node or (host.node if host else self), host, **fields)


class Solid(_Maker):
    def __init__(self, kind, rgb, node, host, at=None, to=None, size=None, turn=None, points=None, round=None, stamp=None,
                 flat=None, light=None, opacity=1, side=None):
        self.kind, self.node, self.at, self.to, self.size, self.turn, self.side = kind, node, at, to, size, turn, side
        pieces = node.model.pieces
        self.index = len(pieces)
        local = lambda place: place and minus(place, node.at)
        pieces.append((node, {
            "Kind": None if kind == "Ball" else kind, "Color": colour(rgb, opacity), "At": local(at), "To": local(to),
            "Size": size, "Turn": turn, "Points": points and [local(point) for point in points], "Round": round,
            "Stamp": stamp, "Flat": flat, "Light": light, "Host": host and host.index, "Side": side}))

    def surface(self, x, y, side="front"):
        """The position and outward direction at an offset from the centre of a side. Rods and cones are assumed to be
        upright, except for a cone that points forward, whose end is its front."""
        out, right, up = _AXES[side]
        offset = add(times(right, x), times(up, y))
        if self.kind == "Stamp":
            return add(self.at, turned((-x, y, -0.004), self.turn)), self.side or turned((0, 0, -1), self.turn)
        if self.kind in ("Rod", "Cone"):
            middle, way = times(add(self.at, self.to), 0.5), minus(self.to, self.at)
            if side == "top" or abs(way[2]) > abs(way[1]):
                return add(self.at if side == "back" else self.to, offset), out
            share = min(max(0.5 + y / way[1], 0), 1)
            radius = (self.size[0] + (self.size[1] - self.size[0]) * share) / 2
            outwards = add(times(right, x), times(out, math.sqrt(max(radius ** 2 - x * x, 1e-6))))
            slope = (self.size[0] - self.size[1]) / 2 / way[1] * radius
            return add(middle, times(way, y / way[1]), outwards), add(outwards, (0, slope, 0))
        halves = times(self.size, 0.5)
        depth = sum(abs(a) * b for a, b in zip(out, halves))
        if self.kind == "Ball":
            depth *= math.sqrt(max(1 - sum((a / b) ** 2 for a, b in zip(offset, halves)), 0.01))
        place = add(offset, times(out, depth))
        normal = tuple(a / b ** 2 for a, b in zip(place, halves)) if self.kind == "Ball" else out
        turn = self.turn or (0, 0, 0)
        return add(self.at, turned(place, turn)), turned(normal, turn)

    def mark(self, rgb, x, y, width, height=None, stamp="Dot", roll=0, side="front", **options):
        """A flat symbol on the surface."""
        at, (nx, ny, nz) = self.surface(x, y, side)
        turn = (math.degrees(math.atan2(ny, math.hypot(nx, nz))), math.degrees(math.atan2(nx, nz)) + 180, roll)
        return self.stamp(rgb, stamp, at, (width, height or width), turn, side=(nx, ny, nz), **options)

    def stroke(self, rgb, width, *offsets, side="front"):
        """A line on the surface."""
        places = [self.surface(x, y, side) for x, y in offsets]
        return self.line(rgb, width, *(at for at, _ in places), side=places[len(places) // 2][1])

    def knob(self, rgb, x, y, size, side="front", **options):
        """A ball half embedded in the surface."""
        at, normal = self.surface(x, y, side)
        return self.ball(rgb, at, size, side=normal, **options)

    def curve(self, rgb, x, y, width, sag, thickness=0.035, side="front"):
        """A smile, or with a negative sag a frown."""
        steps = (-1, -0.55, 0, 0.55, 1)
        return self.stroke(rgb, thickness, *((x + width / 2 * t, y - sag * (1 - t * t)) for t in steps), side=side)

    def eyes(self, gap, y, size, mood="open", rgb=INK, x=0):
        """Moods: open, cross (with brows), wide (with whites), asleep, happy."""
        for s in SIDES:
            at = x + s * gap
            if mood in ("asleep", "happy"):
                self.curve(rgb, at, y, size * 1.35, size * (0.4 if mood == "asleep" else -0.45), size * 0.3)
                continue
            if mood == "wide":
                self.mark(WHITE, at, y, size * 1.5, size * 1.7).mark(rgb, -s * size * 0.12, 0, size * 0.8, size)
                continue
            self.mark(rgb, at, y, size, size * 1.35).mark(WHITE, size * 0.14, size * 0.26, size * 0.42)
            if mood == "cross":
                self.stroke(INK, size * 0.32, (at - s * size * 0.65, y + size * 0.72), (at + s * size * 0.7, y + size * 1.25))

    def cheeks(self, gap, y, size, rgb=0xFF8E96):
        for s in SIDES:
            self.mark(rgb, s * gap, y, size, size * 0.65, opacity=0.6)


class Node(_Maker):
    def __init__(self, model, name, parent, at):
        self.model, self.name, self.parent, self.at, self.turn, self.children = model, name, parent, at, None, []
        self.path = f"{parent.path}/{name}".lstrip("/") if parent else ""
        if parent:
            parent.children.append(self)

    def node(self, name, at=None):
        """A child that rotates about `at`."""
        return Node(self.model, name, self, at or self.at)

    def outside(self, place):
        """The position in the model of a position in the node."""
        if not self.parent:
            return place
        return self.parent.outside(add(turned(place, self.turn or (0, 0, 0)), minus(self.at, self.parent.at)))

    def as_thing(self):
        at = minus(self.at, self.parent.at)
        return thing(self.name, *(child.as_thing() for child in self.children), at=at if any(at) else None, turn=self.turn)


class Model(Node):
    def __init__(self):
        self.pieces = []
        super().__init__(self, "Mesh", None, (0, 0, 0))

    def parts(self, material=None):
        """The renderer and the nodes, as parts of a `thing`."""
        nodes = []

        def index(node):
            if node is self:
                return None
            if node not in nodes:
                index(node.parent)
                nodes.append(node)
            return nodes.index(node)

        pieces = [{**piece, "Node": index(node)} for node, piece in self.pieces]
        reach = max((math.hypot(*add(node.at, piece["At"])) + max(piece["Size"]) for node, piece in self.pieces if piece["At"]), default=0)
        renderer = behaviour("MeshRenderer", Material=material, Nodes=[node.path for node in nodes] or None,
                             Radius=reach + 1 if nodes else None, Pieces=pieces)
        return [renderer, *(child.as_thing() for child in self.children)]

    def bounds(self, turn):
        """Left, right, bottom and top as seen along z, when the model is turned. Lights don't count."""
        lows, highs = [], []
        for node, piece in self.pieces:
            size, kind = piece["Size"], piece["Kind"]
            if piece["Light"]:
                continue
            if piece["Points"]:
                spots = [(point, (size[0] / 2,) * 2 if size else (0, 0)) for point in piece["Points"]]
            elif piece["To"]:
                spots = [(piece["At"], (size[0] / 2,) * 2), (piece["To"], (size[1] / 2,) * 2)]
            else:
                halves = [times(axis, one / 2) for axis, one in zip(((1, 0, 0), (0, 1, 0), (0, 0, 1)), (*size, 0))]
                seen = [turned(turned(half, piece["Turn"] or (0, 0, 0)), turn) for half in halves]
                reach = math.hypot if kind is None else lambda *parts: sum(map(abs, parts))
                spots = [(piece["At"], [reach(*(one[axis] for one in seen)) for axis in (0, 1)])]
            for place, (width, height) in spots:
                x, y, _ = turned(node.outside(place), turn)
                lows.append((x - width, y - height))
                highs.append((x + width, y + height))
        (left, bottom), (right, top) = map(min, zip(*lows)), map(max, zip(*highs))
        return left, right, bottom, top
