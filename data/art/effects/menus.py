"""The effects that views host (HostedEffect). They are seen from the front at 100 units of the UI to 1."""
from effect import GROW, LATE, POP, PULSE, STEADY, burst, effect, flash, particles, stream
from model import WHITE
from palette import AMBER, BLOCKS, CREAM, GOLD, LEAF, LILAC, MINT, SKY, VIOLET


def pop(rgb, reach):
    """Something was gained, once."""
    return [flash("Glow", rgb, reach, 0.45, add=True), flash("Ring", CREAM, reach, 0.4, thickness=0.08),
            burst("Spark", (rgb, CREAM), 0.12 + reach * 0.1, 14, speed=(reach * 2.5, reach * 5), life=(0.45, 0.7), follow=True)]


def twinkle(rgb, reach, rate=6, **options):
    usual = dict(radius=(reach * 0.5, reach), speed=0, rise=(0.1, 0.4), follow=True)
    return stream("Spark", (rgb, CREAM), 0.16 + reach * 0.03, rate, **{**usual, **options})


def breathing(stamp, rgb, size, opacity, **options):
    return particles(stamp, rgb, size, count=1, loop=True, seconds=1, life=2, follow=True, sizes=(0.85, 1, 1.05),
                     fade=(0, opacity, 0), **options)


def halo(rgb, reach):
    """Something is special, for as long as it is shown."""
    return [breathing("Glow", rgb, reach * 1.2, 0.45, add=True), twinkle(rgb, reach)]


def rays(rgb, reach):
    return [breathing("Burst", rgb, reach, 0.25, add=True, spin=15, angle=(0, 90)), *halo(rgb, reach * 0.8)]


def confetti(reach):
    return [burst("Square", BLOCKS, 0.13, 50, spread=65, speed=(reach * 1.5, reach * 4), drag=2.5, gravity=reach * 1.8, life=(0.9, 1.5),
                  stretch=0.55, angle=(0, 360), spin=(-500, 500), sizes=STEADY, follow=True), *pop(GOLD, reach * 0.6)]


def updraught(rgb, reach):
    return [*pop(rgb, reach), particles("Arrow", (rgb, CREAM), 0.26, rate=18, seconds=0.5, life=0.6, flat=True, radius=(0, reach * 0.8),
                                        rise=(reach * 1.5, reach * 2.5), sizes=POP, fade=LATE, follow=True)]


def night_sky(rgb):
    return [stream("Star", (rgb, CREAM), 0.13, 9, radius=(1.5, 8), speed=0, rise=(0.05, 0.25), life=(2, 3.5), fade=PULSE, sizes=GROW,
                   spin=(-40, 40), follow=True)]


EFFECTS = {
    "Bling_00": pop(GOLD, 1.3), "Bling_02": pop(SKY, 1.2),
    "DuckSpray_00": confetti(4.2), "Levelup_01": updraught(GOLD, 2.4), "WeaponUpgrade_02": rays(GOLD, 2.6),
    "Quest_00": pop(MINT, 1.1),
    "Stars": night_sky(GOLD), "Talent_00": updraught(GOLD, 1.1), "Talent_01": rays(GOLD, 3), "Talent_Back_00": night_sky(SKY),
    "Awaken_00": night_sky(LILAC), "Awaken_01": halo(MINT, 0.8), "Awaken_02": pop(VIOLET, 1.7), "Awaken_03": [twinkle(VIOLET, 0.8, 3)],
    "CompleteSet_00": halo(GOLD, 1.1), "CompleteSet_01": halo(SKY, 1.1),
    "ReSet_00": pop(SKY, 1.2), "ReSet_01": pop(LILAC, 2), "AutoFuse_00": halo(AMBER, 1.1),
    "AFKEffect_01": [twinkle(GOLD, 1.2)], "AfkEvent_00": halo(AMBER, 1),
    "AfkUpgrade_00": pop(AMBER, 1), "AfkUpgrade_01": [twinkle(GOLD, 0.3, 40)], "AfkUpgrade_02": updraught(GOLD, 1.6),
    "GachaBack_Light_00": rays(CREAM, 4.2), "Square_00": [twinkle(GOLD, 1.2, 9)],
    "Lottery_Pose": pop(CREAM, 2.8), "Lottery_Pose1_1": confetti(3.2), "Lottery_Pose2_1": confetti(4.8),
    "PublicRank_00": night_sky(GOLD), "PublicRank_01": halo(GOLD, 1.8), "PublicRank_02": halo(SKY, 1.5), "PublicRank_03": [twinkle(WHITE, 4)],
    **{f"Territory_{house}_00": [twinkle(GOLD, 1.3, 3)] for house in ("Achievement", "Canteen", "Handbook", "Rank")},
}
# A drawn card turns over, and then glows, in the colour of its quality.
for quality, rgb in enumerate((WHITE, WHITE, LEAF, SKY, VIOLET, AMBER)):
    EFFECTS[f"Gacha_0{quality}"] = pop(rgb, 1.1 + 0.2 * quality)
    if quality >= 3:
        EFFECTS[f"Gacha_0{quality}_1"] = halo(rgb, 1.3)

for name, layers in EFFECTS.items():
    effect(f"UEF_{name}", *layers)
