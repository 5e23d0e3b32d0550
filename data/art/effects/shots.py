"""The bodies of the battle's effects: what flies, what lands, and what lies on the ground."""
from assets import thing
from clips import clip, spin, sway
from effect import (GROUND, LATE, POP, UNDER, burst, dust, effect, flash, moving, particles, scatter, solid, sprite, stream, trail,
                    wave)
from model import WHITE, Model, around
from palette import (AMBER, CARDBOARD, CREAM, CRUST, DANGER, DUST, EMBER, GOLD, ICE, LEAF, LILAC, MINT, MOSS, NIGHT, ROSE, SKY,
                     VIOLET)

SHADOW = (0, -1, 0)  # straight shots fly one unit above the ground


def flat(stamp, rgb, size, order=1, **options):
    return sprite(stamp, rgb, size, facing="Ground", order=order, **options)


def hostile(radius):
    """All shots of monsters share a red halo, and a shadow that tells where they hit."""
    return [sprite("Dot", DANGER, radius * 1.45, opacity=0.55, order=0), flat("Dot", NIGHT, radius, GROUND, opacity=0.35, at=SHADOW)]


def tumbling(model, seconds):
    return [moving(spin("Model", seconds, (1, 0, 0))), solid(model)]


def patch(rgb, radius, delay=0, opacity=0.3):
    """An area that lasts, and fades when it ends."""
    options = dict(count=1, loop=True, seconds=0.4, life=0.8, delay=delay, follow=True, facing="Ground", order=GROUND)
    return [particles("Dot", rgb, radius, fade=(0, opacity, 0), **options),
            particles("Ring", rgb, radius, thickness=0.06, fade=(0, 1, 0), **options)]


def rising(stamp, rgb, size, rate, radius, **options):
    return stream(stamp, rgb, size, rate, flat=True, radius=(0, radius), speed=0, rise=(0.3, 0.9), **options)


# Heroes

for name, paper, seal in (("Letter", CREAM, AMBER), ("ReplyCard", ICE, 0x3C78D8)):
    effect(name, trail(paper, 0.35, 0.12, opacity=0.5), flat("Square", paper, 0.22, stretch=1.45), flat("Heart", seal, 0.12, 2))
effect("Staple", flat("Streak", WHITE, 0.2, stretch=1.8), trail(SKY, 0.12, 0.08))

plane = Model()
for side, rgb in ((-1, WHITE), (1, ICE)):
    plane.plate(rgb, (0, 0, 0.5), (side * 0.36, 0.08, -0.35), (0, 0, -0.2))
effect("PaperPlane", solid(plane), trail(WHITE, 0.1, 0.35, opacity=0.6))

bun = Model()
bun.ball(CRUST, (0, 0, 0), (0.62, 0.48, 0.62)).mark(CREAM, 0, 0, 0.36, stamp="Cross", side="top")
effect("HotBun", *tumbling(bun, 0.6), stream("Flame", (GOLD, AMBER), 0.24, 40, to=EMBER, life=(0.2, 0.35), order=UNDER))
effect("CrumbBurst", wave(AMBER, 2.2, thickness=0.3), flash("Burst", GOLD, 1.4, 0.2, at=(0, 0.4, 0)),
       burst("Flame", (GOLD, AMBER), 0.42, 12, to=EMBER, flat=True, speed=(3, 8), rise=(1, 4), sizes=POP),
       scatter("Dot", (CRUST, CREAM), 0.1, 12, speed=(5, 9)))

parcel = Model()
parcel.box(CARDBOARD, (0, 0, 0), (0.65, 0.5, 0.65)).mark(CREAM, 0, 0, 0.55, stamp="Cross", side="top")
effect("Parcel", *tumbling(parcel, 0.8), trail(CREAM, 0.3, 0.15, opacity=0.4))
effect("ParcelBurst", wave(GOLD, 1.6, 0.3), dust(CREAM, 1.6), scatter("Square", (CARDBOARD, WHITE, SKY), 0.16, 9))

effect("Leaf", moving(spin("Blade", 0.35)), trail(MINT, 0.9, 0.3, opacity=0.4, at=(0, 0.6, 0)),
       thing("Blade", flat("Leaf", MOSS, 0.95), flat("Leaf", LEAF, 0.78, 2), at=(0, 0.6, 0)))
effect("Thistledown", *patch(MINT, 1.3), rising("Snow", (WHITE, MINT), 0.16, 12, 1.2, spin=(-90, 90)))
effect("Nettles", *patch(LEAF, 2), rising("Bubble", LEAF, 0.14, 7, 1.8),
       *(sprite("Leaf", rgb, size, order=UNDER, at=(x, 0.22, z))
         for rgb, size, ring in ((MINT, 0.34, around(9, 1.55)), (LEAF, 0.3, around(5, 0.8, 20))) for x, z in ring))

# Monsters and rooms

effect("WingDust", *hostile(0.3), sprite("Puff", ROSE, 0.32, order=1), sprite("Spark", WHITE, 0.22, order=2),
       stream("Spark", (ROSE, LILAC), 0.13, 14, life=(0.25, 0.45)))
effect("PlayingCard", *hostile(0.3), moving(spin("Card", 0.5)),
       thing("Card", flat("Square", WHITE, 0.21, stretch=1.4), flat("Heart", DANGER, 0.15, 2)))
effect("Numeral", *hostile(0.4), sprite("Ball", CREAM, 0.38, order=1), sprite("Square", NIGHT, 0.055, stretch=4, order=2),
       trail(DANGER, 0.5, 0.15, opacity=0.35))
effect("Hanger", *hostile(0.35), moving(spin("Hook", 0.6)),
       thing("Hook", flat("Ring", CRUST, 0.3), flat("Streak", CRUST, 0.16, 2, stretch=3, at=(0, 0, 0.1))))
effect("FlyingPea", *hostile(0.4), sprite("Ball", LEAF, 0.36, order=1), sprite("Dot", MINT, 0.12, order=2, at=(-0.06, 0.1, 0)),
       trail(LEAF, 0.35, 0.15, opacity=0.4))
effect("DustBall", *hostile(0.4), sprite("Puff", DUST, 0.42, order=1), sprite("Dot", NIGHT, 0.08, order=2), trail(DUST, 0.4, 0.2, opacity=0.4))
effect("LooseSpring", *hostile(0.4), moving(spin("Coil", 0.4)),
       thing("Coil", *(flat("Ring", ICE, 0.3 - 0.07 * i, 1 + i) for i in range(3))), trail(ICE, 0.3, 0.12, opacity=0.4))
effect("AlarmRing", *(wave(GOLD, 2, 0.3, thickness=0.12, delay=0.08 * i) for i in range(3)),
       flash("Burst", CREAM, 1.1, 0.2, at=(0, 0.5, 0)),
       burst("Note", (GOLD, CREAM), 0.26, 7, flat=True, speed=(5, 8), rise=(1, 4), at=(0, 0.5, 0)))
effect("Spores", *patch(VIOLET, 1.4, 0.6, 0.45), dust(LILAC, 1.4, delay=0.8), rising("Puff", (LILAC, VIOLET), 0.3, 9, 1.2, delay=0.8),
       rising("Zed", ROSE, 0.18, 3, 1, delay=0.8))

remote = Model()
keys = remote.box(0xB8B0D0, (0, 0, 0), (0.45, 0.2, 0.95))
for row, rgb in enumerate((DANGER, CREAM, CREAM)):
    keys.mark(rgb, 0, 0.28 - row * 0.26, 0.18, side="top")
effect("LostThing", *tumbling(remote, 0.5), trail(DANGER, 0.4, 0.2, opacity=0.45))
pillow = Model()
pillow.box(WHITE, (0, 0, 0), (0.95, 0.36, 0.7), 0.16).mark(SKY, 0, 0, 0.3, stamp="Spark", side="top")
effect("ThrownPillow", *tumbling(pillow, 0.7), trail(DANGER, 0.4, 0.2, opacity=0.4))
effect("Thud", wave(DANGER, 1.5, 0.3, thickness=0.3), dust((CREAM, DUST), 1.5), scatter("Dot", (GOLD, ROSE, SKY), 0.12, 6))

effect("Minute", moving(spin("Hand", 0.9)), thing("Hand", flat("Streak", CREAM, 0.2, GROUND + 1, stretch=3, at=(0, 0, 0.55))),
       wave(ICE, 1.4, 0.3, thickness=0.4, delay=0.9),
       burst("Diamond", (ICE, WHITE, SKY), 0.34, 9, flat=True, radius=(0, 1.1), speed=0, rise=(2, 6), stretch=2, sizes=POP, fade=LATE,
             delay=0.9))

lump = Model()
lump.ball(CREAM, (0, 0, 0), (2.3, 1.5, 2.3)).mark(ROSE, 0, 0, 0.7, stamp="Square", side="top")
NOTHING = dict(Model_size=(0, 0, 0))


def rising_model(model, seconds=1.2):
    """Comes out of the ground three quarters through."""
    return [moving(states=[clip("Rise", seconds, (0, NOTHING), (0.7, NOTHING), (0.77, dict(Model_size=(1.1, 1.1, 1.1))),
                                (0.9, dict(Model_size=(1, 1, 1))), (1, NOTHING))]), solid(model)]


effect("Lump", *patch(LEAF, 1.4, 0, 0.5), *rising_model(lump), dust((CREAM, DUST), 1.4, delay=0.9))

claw = Model()
for i in (-1, 0, 1):
    claw.cone(NIGHT, (i * 0.3, -0.4, 0), (i * 0.46, 1.0 - 0.2 * abs(i), 0.1), 0.32, 0.04)
effect("HandFromBelow", *patch(VIOLET, 1.4, 0, 0.5), *rising_model(claw),
       burst("Puff", (LILAC, VIOLET), 0.3, 7, flat=True, speed=(1, 3), rise=(0.5, 2), sizes=POP, delay=0.9))

book = Model()
book.box(CREAM, (0.04, 0.17, 0), (1.3, 0.3, 1.7)).box(0x4A78C8, (0, 0.36, 0), (1.45, 0.09, 1.85), side=(0, 1, 0)).mark(
    GOLD, 0, 0.1, 0.7, stamp="Moon", side="top")
ABOVE = dict(Model_at=(0, 12, 0), Model=(30, 50, 0), Model_size=(0, 0, 0))


def falling(model, seconds, lands):
    """Comes from above, and lies there until the end."""
    share = lands / seconds
    return [solid(model), dust((CREAM, DUST), 1.5, delay=lands),
            moving(states=[clip("Fall", seconds, (0, ABOVE), (share - 0.31, ABOVE), (share - 0.28, dict(ABOVE, Model_size=(1, 1, 1))),
                                (share, {}), (1, {}), linear=True)])]


effect("FallingBook", *falling(book, 1.6, 1.3), scatter("Square", WHITE, 0.16, 6, delay=1.3))
block = Model()
block.box(0xE07A5F, (0, 0.55, 0), (1.1, 1.1, 1.1), 0.08).mark(CREAM, 0, 0, 0.6, stamp="Square", side="top")
effect("FallingBlock", *falling(block, 1.4, 1), scatter("Square", (GOLD, SKY, ROSE), 0.16, 6, delay=1))

bell = Model()
bell.cone(GOLD, (0, 0.1, 0), (0, 0.65, 0), 0.6, 0.3).ball(GOLD, (0, 0.65, 0), (0.6, 0.4, 0.6)).ball(AMBER, (0, 0.12, 0), (0.3, 0.3, 0.3))
effect("Doorbell", moving(sway("Shake", 0.16, dict(Model=(0, 0, 14)), dict(Model=(0, 0, -14)))), solid(bell),
       stream("Note", (GOLD, CREAM), 0.2, 6, rise=(1, 2), life=(0.3, 0.5), at=(0, 0.9, 0)))
