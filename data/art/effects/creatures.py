"""Creatures appearing, being hit and falling asleep."""
from effect import LATE, POP, UNDER, burst, effect, flash, scatter, sparks, wave
from model import WHITE
from palette import AMBER, BLOCKS, CREAM, EMBER, GOLD, ICE, LEAF, LILAC, MINT, SKY, VIOLET


def snores(count, size, height):
    return burst("Zed", CREAM, size, count, spread=40, radius=(0, size * 3), speed=(2, 3), drag=2, life=(0.7, 0.9), fade=LATE,
                 at=(0, height, 0))


# Appearing

for name, size in (("Spawn", 1), ("SpawnElite", 1.5), ("SpawnBoss", 2.6)):
    effect(name,
           wave(LILAC, 1.1 * size, 0.6),
           burst("Puff", (LILAC, CREAM), 0.3 * size, 9, flat=True, speed=(1.5 * size, 3 * size), rise=(0.3, 2), life=(0.4, 0.7),
                 sizes=POP),
           snores(3, 0.18, 0.6 * size))
effect("HeroSpawn", wave(GOLD, 1.8, 0.6, thickness=0.15),
       flash("Glow", GOLD, 0.7, 0.6, add=True, stretch=3.5, order=UNDER, at=(0, 1.4, 0)),
       burst("Star", (GOLD, CREAM), 0.18, 10, flat=True, radius=0.7, speed=0.3, rise=(3, 7), life=(0.5, 0.8), spin=(-200, 200)))

# Hits

effect("Hit_Slash", flash("Spark", CREAM, 0.8, 0.2, angle=(-30, 30)), flash("Glow", GOLD, 0.9, add=True), sparks((CREAM, GOLD), 6))
effect("Hit_Blunt", flash("Burst", CREAM, 0.75, 0.16, angle=(0, 90)), scatter("Star", GOLD, 0.17, 4))
effect("Hit_Fluff", flash("Burst", WHITE, 0.55, 0.14, angle=(0, 90)),
       burst("Feather", (CREAM, LILAC), 0.2, 5, gravity=2, life=(0.4, 0.7), angle=(0, 360), spin=(-200, 200)))
effect("Hit_Paper", flash("Spark", WHITE, 0.55, angle=(-30, 30)), scatter("Square", (WHITE, CREAM, SKY), 0.1, 5))
effect("Hit_Spark", flash("Spark", GOLD, 0.55, 0.12, angle=(-45, 45)),
       burst("Bolt", (GOLD, CREAM), 0.2, 3, speed=(4, 7), drag=7, life=(0.15, 0.28), facing="Motion"))
effect("Hit_Fire", flash("Glow", EMBER, 0.8, 0.2, add=True),
       burst("Flame", (GOLD, AMBER), 0.26, 5, to=EMBER, speed=(1, 3), rise=(1, 3), sizes=POP))
effect("Hit_Frost", flash("Snow", ICE, 0.55, 0.22, spin=150), scatter("Diamond", (ICE, WHITE), 0.12, 4))
effect("Hit_Poison", flash("Bubble", LEAF, 0.45, 0.22), scatter("Drop", (LEAF, MINT), 0.14, 4))
effect("Heal", flash("Glow", MINT, 0.9, 0.4, add=True),
       burst("Cross", (MINT, CREAM), 0.17, 6, flat=True, radius=(0.3, 0.6), speed=0, rise=(1.5, 3), drag=1, life=(0.5, 0.8), sizes=POP))

# Deaths

effect("Die_Fluff", burst("Puff", (CREAM, LILAC), 0.36, 7, speed=(1.5, 3.5), sizes=POP, at=(0, 0.5, 0)),
       burst("Feather", WHITE, 0.22, 6, spread=70, speed=(3, 6), gravity=3, life=(0.7, 1), angle=(0, 360), spin=(-200, 200),
             at=(0, 0.5, 0)),
       snores(2, 0.2, 0.8))
effect("Die_Toy", burst("Puff", CREAM, 0.32, 5, speed=(1.5, 3), sizes=POP, at=(0, 0.5, 0)),
       scatter("Square", BLOCKS, 0.14, 6, at=(0, 0.6, 0)), scatter("Gear", GOLD, 0.17, 2, at=(0, 0.6, 0)), snores(2, 0.2, 0.8))
effect("Die_Boss", wave(LILAC, 4.5, 0.8, thickness=0.1),
       burst("Puff", (CREAM, LILAC), 0.55, 14, flat=True, radius=1.3, speed=(4, 8), life=(0.6, 1), sizes=POP, order=UNDER), snores(6, 0.4, 2.6))
effect("Die_Hero", wave(VIOLET, 1.8, 0.9, thickness=0.12), snores(4, 0.26, 1.2))
