"""The bosses, and what they summon."""
from clips import spin, sway
from model import INK, SIDES, WHITE, around
from rig import BRASS, CREAM, DARK_WOOD, DOWN, GOLD, RED, WOOD, UP, Character

CLOCK_STANCE = dict(LeftHand=(-50, -35, 0), RightHand=(-50, 35, 0))


def old_armchair():
    velvet, worn = 0xB8465C, 0xD46A78
    c = Character(hips=0.3, neck=1.0, shoulder=(0.95, 0.7), hand=(1.0, 0.9), legs=0.75)
    base = c.body.box(velvet, (0, 0.55, 0), (1.8, 0.5, 1.6), 0.14)
    for s in SIDES:
        for z in (-0.6, 0.65):
            base.rod(DARK_WOOD, (s * 0.75, 0.35, z), (s * 0.84, 0.1, z * 1.1), 0.3, 0.18, node=c.legs[s], side=DOWN)
    base.mark(0x4A1830, 0, 0.1, 1.3, 1.2, "Square", side="top")
    for i in range(7):
        base.mark(GOLD, (i - 3) * 0.22, -0.14, 0.1, 0.2, "Drop")
    back = base.box(velvet, (0, 1.65, -0.66), (1.75, 1.9, 0.5), 0.24, turn=(-8, 0, 0), side=(0, 0.15, -1))
    for s in SIDES:
        eye = back.knob(GOLD, s * 0.38, 0.25, (0.42, 0.42, 0.16))
        eye.mark(INK, -s * 0.03, -0.02, 0.2, 0.24).mark(WHITE, 0.03, 0.05, 0.07)
        back.stroke(0x4A1830, 0.13, (s * 0.14, 0.44), (s * 0.66, 0.66))
        back.ball(worn, (s * 0.88, 1.95, -0.48), (0.32, 1.0, 0.6))
    back.mark(CREAM, 0, 0.78, 0.6, 0.32, "Puff")
    back.mark(0x6FA890, 0.3, -0.2, 0.5, 0.44, "Square", 10, "back").mark(CREAM, 0, 0, 0.3, stamp="Cross", roll=55)
    back.line(0xC8D0DC, 0.05, *((0.55 + 0.12 * (i % 2) + i * 0.03, 2.55 + i * 0.08, -0.78) for i in range(7)))
    # The seat is its upper jaw. Its node faces backwards, so that the same clips open it as open a lower jaw.
    hinge = c.body.node("Hinge", (0, 0.85, -0.4))
    hinge.turn = (0, 180, 0)
    jaw = hinge.node("Jaw")
    seat = base.box(worn, (0, 1.0, -1.0), (1.3, 0.34, 1.25), 0.15, node=jaw, side=(0, 1, 0.25))
    for i in range(5):
        seat.stamp(WHITE, "Drop", ((i - 2) * 0.24, 0.8, -1.62), (0.24, 0.28), turn=(0, 0, 180), side=(0, 0, -1))
    for s in SIDES:
        arm = base.box(velvet, (s * 0.92, 0.9, 0.1), (0.4, 0.7, 1.4), 0.12, node=c.arms[s], side=(s * 0.15, 1, 0.3))
        arm.rod(worn, (s * 0.96, 1.3, -0.35), (s * 0.96, 1.3, 0.68), 0.52, side=UP).ball(GOLD, (s * 0.96, 1.3, 0.92), (0.2, 0.2, 0.1), side=(0, 0, 1))
    for icon in ("boss", "QuestBoss", "Drawing_Boss"):
        c.portrait(icon, 1.55, 3.0)
    c.save("OldArmchair", portrait=(1.55, 3.0), animator="Boss", gait="waddle", shadow=1.35)


def dial(host, at, size, rim, face, ink):
    """Returns the face of a clock that looks ahead."""
    disc = host.ball(rim, at, (size, size, 0.16), side=(0, 0, 1)).mark(face, 0, 0, size * 0.86)
    for dx, dy in around(12, size * 0.37):
        disc.mark(ink, dx, dy, size * 0.045)
    return disc


def clock_hands(c, rgb):
    for s, length in zip(SIDES, (0.9, 1.4)):
        x, y, _ = c.hands[s].at
        blade = c.hands[s].rod(rgb, (x, y, -0.1), (x, y, length), 0.11, 0.08)
        blade.rod(rgb, (x, y, length), (x, y, length + 0.4), 0.3, 0.02)


def grandfather_clock():
    walnut = 0xBC7A46
    c = Character(hips=0.4, neck=2.1, shoulder=(0.66, 1.9), hand=(0.92, 1.15), legs=0.4)
    plinth = c.body.box(DARK_WOOD, (0, 0.48, 0), (1.4, 0.44, 0.95), 0.07)
    for s in SIDES:
        plinth.ball(BRASS, (s * 0.42, 0.14, 0.3), (0.46, 0.3, 0.7), node=c.legs[s], side=DOWN)
    case = plinth.box(walnut, (0, 1.42, 0), (1.1, 1.45, 0.76), 0.06, side=UP)
    window = case.mark(BRASS, 0, -0.05, 0.74, 1.14, "Square").mark(0x3A2438, 0, 0, 0.64, 1.04, "Square")
    pendulum = c.body.node("Pendulum", (0, 1.85, 0.4))
    window.rod(BRASS, (0, 1.85, 0.4), (0, 1.15, 0.4), 0.06, node=pendulum, side=(0, 0, 1)).ball(GOLD, (0, 1.1, 0.42), (0.36, 0.36, 0.1), side=(0, 0, 1))
    hood = case.box(walnut, (0, 2.68, 0), (1.4, 1.2, 0.9), 0.1, node=c.head, side=UP)
    face = dial(hood, (0, 2.66, 0.47), 1.14, GOLD, CREAM, INK)
    face.eyes(0.19, 0.1, 0.13, "cross")
    for s in SIDES:
        face.stroke(INK, 0.075, (0, -0.1), (s * 0.16, -0.2), (s * 0.33, -0.12))
        hood.ball(GOLD, (s * 0.6, 3.38, 0.1), 0.24, side=UP)
        c.arms[s].rod(DARK_WOOD, c.arms[s].at, c.hands[s].at, 0.2).ball(WHITE, c.hands[s].at, 0.36, side=UP)
    face.mark(BRASS, 0, -0.08, 0.1)
    gable = hood.box(DARK_WOOD, (0, 3.46, 0), (0.7, 0.4, 0.7), 0.14, side=UP)
    door = gable.mark(INK, 0, -0.02, 0.3)
    bird = c.head.node("Bird", (0, 3.45, 0.3))
    door.ball(0x5AB8F0, (0, 3.45, 0.3), 0.24, node=bird, side=(0, 0, 1)).cone(GOLD, (0, 3.45, 0.4), (0, 3.43, 0.56), 0.11, 0.01)
    clock_hands(c, 0x4A4262)
    c.save("GrandfatherClock", portrait=(2.78, 2.05), animator="Boss", stance=CLOCK_STANCE, gait="waddle", shadow=1.05,
           always=[sway("Tick", 1.2, dict(Pendulum=(0, 0, 13)), dict(Pendulum=(0, 0, -13)))])


def midnight():
    night = 0x40388C
    c = Character(hips=0.9, neck=1.9, shoulder=(0.6, 1.75), hand=(0.95, 1.15))
    cloak = c.body.cone(night, (0, 0.6, 0), (0, 1.95, 0), 1.6, 0.7)
    for x, z in around(7, 0.62):
        cloak.rod(0x5A50B8, (x, 0.62, z), (x * 1.15, 0.3, z * 1.15), 0.44, 0.2, side=DOWN)
    for side in ("front", "back"):
        for x, y, size in ((-0.3, -0.35, 0.26), (0.28, -0.1, 0.2), (-0.08, 0.2, 0.16), (0.36, -0.48, 0.15)):
            cloak.mark(GOLD, x, y, size, stamp="Spark", side=side)
    head = cloak.ball(0x2E2868, (0, 2.42, 0), (1.3, 1.3, 0.7), node=c.head, side=UP)
    face = dial(head, (0, 2.42, 0.3), 1.16, 0xC8D4FF, 0x1E1A48, 0xC8D4FF)
    for s in SIDES:
        face.mark(0x8CF5FF, s * 0.21, 0, 0.3, 0.36, "Leaf", -s * 62)
        c.arms[s].rod(night, c.arms[s].at, c.hands[s].at, 0.26, 0.42).ball(0xC8D4FF, (s * 0.98, 1.02, 0), 0.3, side=UP)
    face.stroke(GOLD, 0.05, (0, -0.05), (0, 0.36))
    face.stroke(0x8CF5FF, 0.04, *((i * 0.08, -0.22 - 0.06 * (i % 2)) for i in range(-3, 4)))
    head.stamp(0xFFE9A0, "Moon", (0, 3.2, 0), 0.8, turn=(0, 180, 62))
    head.glow(0x7A6CFF, (0, 2.42, 0), 3.0, 0.35)
    orbit = c.hips.node("Orbit", (0, 1.4, 0))
    for x, z in around(3, 1.35):
        orbit.ball(GOLD, (x, 1.4, z), 0.2).glow(GOLD, (x, 1.4, z), 0.7)
    clock_hands(c, 0xC8D4FF)
    c.save("Midnight", portrait=(2.6, 2.1), animator="Boss", stance=CLOCK_STANCE, gait="glide", shadow=0.9,
           always=[spin("Orbit", 4), sway("Hover", 2.2, {}, dict(Hips_at=(0, 0.18, 0)))])


def cushion():
    mustard = 0xEFB548
    c = Character(hips=0.1, neck=0.15)
    pad = c.head.box(mustard, (0, 0.5, 0), (0.95, 0.85, 0.46), 0.22)
    for s in SIDES:
        for y in SIDES:
            pad.ball(RED, (s * 0.47, 0.5 + y * 0.4, 0), 0.2)
    pad.eyes(0.2, 0.1, 0.13, "cross")
    for side in ("front", "back"):
        pad.knob(RED, 0, -0.1, (0.17, 0.17, 0.08), side)
    c.save("Cushion", portrait=(0.5, 1.4), gait="hop", scale=1.15)


def cuckoo():
    blue = 0x5AB8F0
    c = Character(hips=0.5, neck=0.8, shoulder=(0.36, 0.95), hand=(0.6, 0.7))
    c.hips.line(0xC8D0DC, 0.06, *((0.16 * (1 if i % 2 else -1), 0.06 + i * 0.08, 0) for i in range(7)))
    c.root.ball(WOOD, (0, 0.04, 0), (0.5, 0.1, 0.5))
    body = c.head.ball(blue, (0, 0.95, 0), (0.82, 0.84, 0.86))
    body.mark(CREAM, 0, -0.24, 0.46, 0.3)
    body.eyes(0.19, 0.12, 0.13, "wide")
    body.cone(0xF7A23C, (0, 0.95, 0.38), (0, 0.92, 0.76), 0.26, 0.02)
    for s in SIDES:
        body.ball(0x3A86D0, (s * 0.52, 0.88, -0.05), (0.46, 0.14, 0.44), turn=(0, 0, -s * 25), node=c.arms[s])
        body.rod(RED, (0, 1.36, 0), (s * 0.1, 1.56, -0.08), 0.08, 0.16, side=UP)
        body.rod(0x3A86D0, (0, 0.9, -0.4), (s * 0.14, 1.15, -0.75), 0.12, 0.2)
    c.save("Cuckoo", portrait=(1.02, 1.45), gait="hop", scale=1.15, shadow=0.42,
           always=[sway("Flap", 0.3, dict(ArmL=(0, 0, -35), ArmR=(0, 0, 35)), {})])


def mattress():
    ticking, stripe, steel = 0xF2E4D0, 0x7C9CDC, 0xC8D0DC
    c = Character(hips=0.35, neck=1.9, shoulder=(1.0, 1.5), hand=(1.4, 0.9), legs=0.5)
    pad = c.body.box(ticking, (0, 1.45, 0), (2.0, 2.2, 0.6), 0.24)
    for side, places in (("front", (-0.84, 0.84)), ("back", (-0.72, -0.36, 0, 0.36, 0.72))):
        for x in places:
            pad.mark(stripe, x, 0, 0.1, 1.8, "Square", side=side)
    for s in SIDES:
        eye = pad.knob(RED, s * 0.4, 0.42, (0.44, 0.44, 0.2))
        eye.mark(INK, -s * 0.02, -0.02, 0.2, 0.24).mark(WHITE, 0.04, 0.06, 0.08)
        pad.stroke(INK, 0.1, (s * 0.16, 0.66), (s * 0.66, 0.86))
        pad.ball(DARK_WOOD, (s * 0.5, 0.2, 0.08), (0.5, 0.4, 0.6), node=c.legs[s], side=DOWN)
        (x, y, _), (to, low, _) = c.arms[s].at, c.hands[s].at
        coil = [(x + (to - x) * i / 5, y + (low - y) * i / 5 + (0.11 if i % 2 else -0.11), 0.05) for i in range(6)]
        c.arms[s].line(steel, 0.06, *coil).box(WHITE, c.hands[s].at, (0.62, 0.5, 0.5), 0.2, node=c.hands[s], side=(s, 0, 0.4)).mark(stripe, 0, 0, 0.24, stamp="Spark")
    # A seam has burst.
    pad.mark(0x4A1830, 0, -0.3, 1.1, 0.42).mark(0x6A2A48, 0, 0.02, 0.8, 0.24)
    for i in range(4):
        pad.mark(WHITE, (i - 1.5) * 0.24, -0.16, 0.17, 0.2, "Drop", 180)
    for x, way in ((-0.7, -1), (0.55, 1)):
        pad.line(steel, 0.06, *((x + 0.1 * (i % 2) + i * 0.02 * way, 2.5 + i * 0.09, 0) for i in range(6)), side=UP)
    c.save("Mattress", portrait=(1.75, 2.6), animator="Boss", gait="waddle", shadow=1.15)


def wardrobe():
    oak, inside, brass = 0xC98A52, 0x2E2048, 0xFFD25E
    c = Character(hips=0.35, neck=2.3, shoulder=(0.82, 1.8), hand=(1.1, 1.2), legs=0.5)
    case = c.body.box(oak, (0, 1.6, -0.1), (1.7, 2.5, 0.9), 0.06)
    case.box(DARK_WOOD, (0, 2.94, -0.1), (2.0, 0.26, 1.14), 0.08, node=c.head, side=UP).ball(DARK_WOOD, (0, 3.08, -0.1), (1.3, 0.6, 0.7), side=UP).mark(
        brass, 0, 0.06, 0.3, stamp="Heart")
    case.box(DARK_WOOD, (0, 0.36, -0.1), (1.84, 0.3, 1.06), 0.06, side=DOWN)
    dark = case.mark(inside, 0, 0.06, 1.36, 2.1, "Square")
    for s in SIDES:
        dark.mark(0xFFE58A, s * 0.26, 0.42, 0.3, 0.38).mark(INK, -s * 0.02, -0.02, 0.12, 0.22)
        case.ball(brass, (s * 0.62, 0.14, 0.2), (0.36, 0.28, 0.4), node=c.legs[s], side=DOWN)
        door = case.box(oak, (s * 1.02, 1.62, 0.62), (0.12, 2.1, 0.74), 0.04, turn=(0, -s * 32, 0), node=c.arms[s], side=(s, 0, 1))
        door.knob(brass, 0, 0, 0.17)
    for x, rgb in ((-0.42, 0xF27C9A), (-0.14, 0x6CC8B0), (0.16, 0xF2B84E), (0.44, 0x7C9CDC)):
        dark.mark(rgb, x, -0.62, 0.25, 0.8, "Square").mark(CREAM, 0, 0.2, 0.08)
    for i in range(5):
        dark.mark(WHITE, (i - 2) * 0.2, 0.02, 0.18, 0.22, "Drop", 180)
    c.save("Wardrobe", portrait=(2.0, 2.8), animator="Boss", gait="waddle", shadow=1.15)


for make in (old_armchair, mattress, grandfather_clock, midnight, wardrobe, cushion, cuckoo):
    make()
