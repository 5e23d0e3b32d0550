"""The sparkles of the reward and enhancement windows. The windows show them at 100 units to 1."""
from effect import burst, effect, flash, stream

GOLD, CREAM = 0xFFD66B, 0xFFF6E0

effect("UEF_Bling_01", burst("Spark", (CREAM, GOLD), 0.3, 28, speed=(3, 7), life=0.8))
effect("UEF_Bling_03", flash("Glow", GOLD, 1.6, life=0.4), burst("Spark", (CREAM, GOLD), 0.2, 16, speed=(1.5, 3), life=0.7))
effect("UEF_Quest_01", stream("Spark", (CREAM, GOLD), 0.2, 14, speed=(1, 2.2), life=1))
