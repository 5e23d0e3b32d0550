"""Effects that the hall's windows show."""
from effect import burst, effect, flash, stream

CREAM, GOLD = 0xFFF6E0, 0xFFD66B

effect("UEF_Newfeature_00",
       flash("Spark", CREAM, 2.2, 0.25),
       burst("Spark", (CREAM, GOLD), 0.2, 14, speed=(6, 10), drag=5, life=(0.2, 0.4)))
effect("UEF_Newfeature_01", stream("Spark", (CREAM, GOLD), 0.16, 16, radius=(1.3, 1.6), speed=(0.5, 1.2), life=(0.8, 1.4)))
