"""What a skill shows around its user. Sizes are those of the skill's DamageDetection, and grow with the user as it does."""
from assets import behaviour, thing
from clips import spin
from effect import (GROUND, LATE, POP, PULSE, STEADY, UNDER, beam, burst, dust, effect, flash, moving, particles, scatter, sprite,
                    stream, swing, trail, wave)
from model import WHITE, around
from palette import AMBER, BLOCKS, CREAM, DANGER, DUST, EMBER, GOLD, ICE, LEAF, LILAC, MINT, ROSE, SKY, VIOLET


def cut(name, rgb, radius, arc, life=0.2, **options):
    """A coloured crescent with a bright edge."""
    effect(name, swing(rgb, radius, arc, life, thickness=0.5, fade=(0.75, 0.6, 0), **options),
           swing(CREAM, radius, arc, life, thickness=0.16, **options))


def stab(rgb, length, width):
    """A streak straight ahead."""
    options = dict(facing="Ground", sizes=(0.7, 1, 1), at=(0, 0.6, length * 0.55))
    return [flash("Streak", colour, size, 0.22, stretch=length / 2 / size, **options) for colour, size in ((rgb, width), (CREAM, width / 2))]


def slam(rgb, radius):
    return [wave(rgb, radius, 0.3, thickness=0.3), wave(CREAM, radius, 0.4, thickness=0.06), dust((CREAM, DUST), radius)]


def guard(name, rgb, radius, arc):
    effect(name, *(particles("Slash", rgb, radius, count=1, life=60, follow=True, facing="Ground", arc=arc, thickness=0.22,
                             fade=(opacity,), sudden=True, at=(0, height, 0)) for height, opacity in ((0.3, 0.5), (0.7, 0.8), (1.1, 0.5))))


def light_beam(name, rgb, width, stamp):
    """The battle sets its ends, so it stops where the skill does."""
    effect(name, behaviour("LineEffect", start="Start", end="End"),
           thing("Halo", beam(rgb, width, opacity=0.55, core=False)), thing("Core", beam(CREAM, width * 0.35, add=True)),
           thing("Start", sprite("Glow", rgb, 0.9, add=True)),
           thing("End", sprite("Glow", rgb, 0.8, add=True), stream(stamp, (rgb, CREAM), 0.2, 24, speed=(2, 4), life=(0.2, 0.4))))


# Heroes and their friends

cut("Swing_Knife", GOLD, 1.9, 140)
cut("Swing_KnifeBack", GOLD, 1.9, 140, backhand=True)
cut("Swing_Pin", AMBER, 2.2, 180, 0.26, backhand=True)
cut("Swing_Punch", GOLD, 1.4, 120)
effect("Swing_Chop", *stab(GOLD, 2.6, 0.9), burst("Puff", CREAM, 0.25, 5, flat=True, sizes=POP, at=(0, 0.1, 1.9)))
effect("Slam_Pin", *slam(GOLD, 2.4))
effect("Slam_Shell", *slam(MINT, 3))
guard("Guard_Lid", SKY, 1.2, 170)
effect("Dodge", burst("Puff", CREAM, 0.26, 5, flat=True, spread=50, turn=(0, 180, 0), speed=(1, 3), rise=(0.3, 1), sizes=POP))
effect("Dash_Static", trail(GOLD, 1.1, 0.25, add=True, at=(0, 0.8, 0)),
       stream("Bolt", (GOLD, CREAM), 0.3, 50, radius=(0.2, 0.7), life=(0.2, 0.4), angle=(-40, 40), at=(0, 0.8, 0)))
light_beam("ReadingLight", ICE, 0.7, "Snow")
effect("LittleLight", wave(MINT, 4, 0.7, thickness=0.05, fade=(0.7, 0.5, 0)), flash("Glow", GOLD, 0.9, 0.4, add=True, at=(0, 0.8, 0)))
effect("DinnerBell", wave(AMBER, 5, 0.4, thickness=0.16), wave(CREAM, 5, 0.45, thickness=0.04),
       burst("Flame", (GOLD, AMBER), 0.45, 16, to=EMBER, flat=True, speed=(12, 18), drag=3.5, sizes=POP, at=(0, 0.4, 0)),
       burst("Note", CREAM, 0.3, 2, spread=50, drag=2, life=0.7, at=(0, 2.2, 0)))
effect("MailStorm", stream("Square", (WHITE, CREAM, SKY), 0.18, 30, spread=45, speed=(6, 10), gravity=9, stretch=0.7,
                           angle=(0, 360), spin=(-300, 300), at=(0, 1.8, 0)))
effect("DeepBreath", wave(MINT, 6, 0.8, thickness=0.12), wave(CREAM, 6, 0.8, thickness=0.03, delay=0.15),
       burst("Leaf", (LEAF, MINT), 0.28, 24, flat=True, speed=(7, 14), rise=(0.5, 3), drag=2.4, life=(0.7, 1.1), angle=(0, 360),
             spin=(-300, 300), at=(0, 0.8, 0)))

# Monsters

cut("Claw_Small", DANGER, 1.2, 120, at=(0, 0.4, 0))
cut("Claw_Round", ROSE, 1.3, 330, 0.25, at=(0, 0.4, 0))
cut("Claw_Pendulum", DANGER, 3.8, 200, 0.32)
cut("Claw_PendulumBack", DANGER, 3.8, 200, 0.32, backhand=True)
effect("Thrust", *stab(DANGER, 2.4, 0.6))
effect("Rush", stream("Puff", (CREAM, DUST), 0.3, 36, flat=True, radius=(0, 0.4), rise=(0.3, 1), life=(0.3, 0.5), order=UNDER))
effect("Slam_Pillow", *slam(ROSE, 2.1), scatter("Feather", WHITE, 0.22, 6, gravity=5))
effect("Slam_Blocks", swing(DANGER, 2.5, 200, 0.28, at=(0, 0.1, 0), spin=0, angle=0, sizes=(0.5, 1, 1)),
       dust((CREAM, DUST), 2.5, spread=100), scatter("Square", BLOCKS, 0.18, 7, at=(0, 0.2, 1.3)))
effect("Slam_Armchair", *slam(DANGER, 3), scatter("Feather", CREAM, 0.26, 10, gravity=5, speed=(6, 10)))
effect("Slam_Seat", *slam(DANGER, 2.1), scatter("Feather", CREAM, 0.26, 8, gravity=5, speed=(5, 9)))
effect("Slam_Mattress", *(flash("Square", rgb, 1.4, 0.3, facing="Ground", order=GROUND, stretch=1.64, sizes=(0.9, 1, 1), fade=(opacity, 0),
                                at=(0, 0, 2.3)) for rgb, opacity in ((DANGER, 0.7), (CREAM, 0.5))),
       dust((CREAM, DUST), 2.6, at=(0, 0, 2.3)), scatter("Feather", WHITE, 0.26, 10, gravity=5, speed=(5, 9), at=(0, 0, 2.3)))
for number, radius in enumerate((2.2, 4.4, 6.6), 1):  # from one to the next, as far as the skill hurts
    inner = (radius - 2.2) / radius
    effect(f"Ripple_{number}", wave(DANGER, radius, 0.3, thickness=0.3, sizes=(max(inner, 0.3), 1, 1)),
           wave(WHITE, radius, 0.4, thickness=0.05, sizes=(max(inner, 0.3), 1, 1)),
           burst("Puff", (CREAM, DUST), 0.34, 6 + 6 * number, flat=True, radius=(radius - 1.8, radius - 0.3), speed=0, rise=(1, 3), sizes=POP))
effect("Slam_Pea", *slam(LEAF, 4), wave(DANGER, 4, 0.35, thickness=0.12), scatter("Ball", (LEAF, MINT), 0.2, 12, speed=(6, 10)))
effect("Quarter", swing(DANGER, 6, 90, 0.3, at=(0, 0.1, 0), spin=0, angle=0, thickness=0.9, sizes=(0.5, 1, 1), fade=(0.8, 0.5, 0)),
       swing(CREAM, 6, 90, 0.35, at=(0, 0.1, 0), spin=0, angle=0, thickness=0.06, sizes=(0.5, 1, 1)))
cut("Claw_Door", DANGER, 3.8, 110, 0.28)
cut("Claw_Doors", DANGER, 4.4, 90, 0.28)
cut("Blanket", ROSE, 4.4, 80, 0.45)
effect("LongArm", *stab(VIOLET, 6, 1.6), burst("Puff", (LILAC, VIOLET), 0.3, 6, flat=True, sizes=POP, at=(0, 0.1, 5)))
effect("Draught", *(wave(ICE, 6, 0.5, thickness=0.05, delay=0.25 * i, sizes=(1, 0.6, 0.2), fade=(0, 0.7, 0.7)) for i in range(3)),
       stream("Leaf", (ICE, WHITE), 0.18, 40, flat=True, radius=(3, 6), speed=(-9, -6), life=(0.35, 0.5), at=(0, 0.6, 0)))
effect("Slam_Midnight", wave(SKY, 4.2, 0.4, thickness=0.4, sizes=(0.6, 0.9, 1, 1)), wave(WHITE, 4.2, 0.5, thickness=0.04),
       burst("Diamond", (ICE, WHITE, LILAC), 0.3, 26, flat=True, radius=(1.6, 4), speed=0, rise=(2, 5), stretch=1.8, sizes=POP))
guard("Guard_Wall", AMBER, 0.85, 160)
light_beam("LampBeam", DANGER, 0.75, "Bolt")
effect("Tune", particles("Note", (ROSE, GOLD, SKY), 0.24, rate=10, seconds=0.7, life=0.8, spread=45, speed=(1.5, 2.5), sizes=POP,
                         fade=LATE, at=(0, 1.1, 0)))
effect("Dial", moving(spin("Hours", 12)),
       flash("Ring", DANGER, 2.4, 1.5, facing="Ground", order=GROUND, thickness=0.04, sizes=STEADY, fade=PULSE, sudden=True),
       thing("Hours", *(sprite("Drop", DANGER, 0.22, facing="Ground", order=GROUND, opacity=0.8, at=(x, 0, z), turn=(0, 30 * i, 0))
                        for i, (x, z) in enumerate(around(12, 2.05)))))
