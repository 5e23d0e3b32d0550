"""What a creature wears while it has a buff. These follow its feet, or with "local": "Top" the top of its head."""
from assets import thing
from clips import spin, sway
from effect import GROUND, UNDER, effect, flash, moving, sprite, stream
from model import WHITE, around
from palette import AMBER, CREAM, DANGER, EMBER, GOLD, ICE, LEAF, LILAC, MINT, MOSS, SKY, VIOLET


def fumes(stamp, rgb, size, rate, height=0.4, **options):
    usual = dict(flat=True, radius=(0.2, 0.5), speed=0, rise=(0.8, 1.6), life=(0.4, 0.7), at=(0, height, 0))
    return stream(stamp, rgb, size, rate, **{**usual, **options})


def underfoot(stamp, rgb, size, **options):
    return sprite(stamp, rgb, size, facing="Ground", order=GROUND, **options)


def orbit(stamp, rgb, size, count, radius, seconds, height):
    return [moving(spin("Orbit", seconds)),
            thing("Orbit", *(sprite(stamp, rgb, size, at=(x, height, z)) for x, z in around(count, radius)))]


effect("Buff_Awake", fumes("Spark", (GOLD, CREAM), 0.16, 7, 0.8))
effect("Buff_Fresh", sprite("Bubble", CREAM, 1.25, opacity=0.5, at=(0, 0.95, 0)))
effect("Buff_Burn", fumes("Flame", (GOLD, AMBER), 0.24, 10, to=EMBER))
effect("Buff_Frost", underfoot("Snow", ICE, 0.7, opacity=0.7), fumes("Snow", (ICE, WHITE), 0.13, 5, 1.3, rise=(-1.2, -0.6)))
effect("Buff_Static", fumes("Bolt", (GOLD, CREAM), 0.24, 9, 0.7, rise=(-2, 2), life=(0.12, 0.2), angle=(-50, 50)))
effect("Buff_Rash", fumes("Ball", (LEAF, MOSS), 0.13, 7))
effect("Buff_Dizzy", *orbit("Star", GOLD, 0.16, 3, 0.42, 0.8, 0.15))
effect("Buff_Drowsy", fumes("Zed", LILAC, 0.2, 2.2, 0, radius=0.25, rise=0.7, life=1))
effect("Buff_Taunt", moving(sway("Throb", 0.5, {}, dict(Burst_size=(1.3, 1.3, 1.3)))), sprite("Burst", DANGER, 0.2, at=(0.35, 0.1, 0)))
effect("Buff_Wind", fumes("Leaf", (MINT, CREAM), 0.13, 7, 0.15, rise=(0.2, 0.6), angle=(0, 360), spin=(-300, 300)))
effect("Buff_Milk", fumes("Heart", (CREAM, MINT), 0.14, 2, 1, life=0.9))
effect("Buff_Quilt", *orbit("Diamond", SKY, 0.17, 4, 0.75, 2.5, 0.7))
effect("Buff_Angry", underfoot("Glow", DANGER, 1.7, opacity=0.6), fumes("Puff", (DANGER, CREAM), 0.3, 8, 2.2, radius=(0.5, 1), order=UNDER))
effect("Buff_Elite", moving(spin("Star", 6)), underfoot("Ring", VIOLET, 0.75, thickness=0.14), underfoot("Star", VIOLET, 0.62, opacity=0.45))
for name, rgb in (("Gold", GOLD), ("Violet", VIOLET), ("Blue", SKY)):
    effect(f"Glow_{name}", underfoot("Glow", rgb, 1.1), underfoot("Ring", rgb, 0.7, thickness=0.12), fumes("Spark", (rgb, CREAM), 0.18, 7))
for name, rgb in (("Left", GOLD), ("Right", SKY)):  # the outer ring closes on the inner one; it is drawn 60 ms after the drummer begins its second
    effect(f"Beat_{name}", underfoot("Ring", rgb, 0.8, thickness=0.16),
           flash("Ring", rgb, 2.8, 0.94, facing="Ground", order=GROUND, thickness=0.08, sizes=(1, 0.29), fade=(0.5, 1)),
           flash("Burst", CREAM, 0.9, 0.15, delay=0.94, at=(0, 0.4, 0)))
