"""Effects that all kinds of creatures share."""
from effect import LATE, POP, burst, effect, flash, wave

CREAM, GOLD, LILAC = 0xFFF6E0, 0xFFD66B, 0xC9B6F2

effect("Hit_Slash",
       flash("Spark", CREAM, 0.8, 0.2, angle=(-30, 30)),
       flash("Glow", GOLD, 0.9, add=True),
       burst("Streak", (CREAM, GOLD), 0.14, 6, speed=(5, 9), drag=7, life=(0.15, 0.3), facing="Motion", stretch=2))

for name, size in (("Spawn", 1), ("SpawnElite", 1.5), ("SpawnBoss", 2.6)):
    effect(name,
           wave(LILAC, 1.1 * size, 0.6),
           burst("Puff", (LILAC, CREAM), 0.3 * size, 9, flat=True, speed=(1.5 * size, 3 * size), rise=(0.3, 2), life=(0.4, 0.7),
                 sizes=POP),
           burst("Zed", CREAM, 0.18, 3, spread=40, speed=(2, 3), drag=2, life=(0.7, 0.9), fade=LATE, at=(0, 0.6 * size, 0)))
