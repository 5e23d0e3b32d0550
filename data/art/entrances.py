"""The bosses' entrances: timelines that the character doll hangs on the model of the same name.

Places are in the boss's own space, so the cameras stand in front of it. An entrance lasts as long as the role's SpawnTime.
"""
import math

from assets import behaviour, thing, write
from effect import GROUND, LATE, POP, UNDER, burst, effect, flash, wave
from palette import BLOCKS, CREAM, DUST, GOLD, ICE, LEAF, LILAC, MINT


def shot(name, height, yaw, pitch, distance):
    """A camera that looks at the boss at `height`, from `yaw` degrees to its right and `pitch` degrees above."""
    flat = distance * math.cos(math.radians(pitch))
    at = (flat * math.sin(math.radians(yaw)), height + distance * math.sin(math.radians(pitch)), flat * math.cos(math.radians(yaw)))
    return thing(name, behaviour("VirtualCamera"), at=at, turn=(pitch, yaw + 180, 0), active=False)


def entrance(model, seconds, height, yaw, flourish):
    """The camera swings from one side to a close-up, waits for the flourish, and returns to the hero."""
    def cut(name, start, end, blend, camera=True):
        return {"Type": "CameraShot", "Name": name, "Camera": name if camera else None, "Start": start * seconds,
                "Duration": (end - start) * seconds, "Blend": {"Seconds": blend * seconds}}

    shots = [cut("Wide", 0, 0.03, 0), cut("Close", 0.03, 0.76, 0.42), cut("CameraEndShot", 0.76, 1, 0.23, camera=False)]
    props = [{"Type": "Activation", "Object": "Flourish", "Start": 0.42 * seconds, "Duration": 0.58 * seconds}]
    write(f"Res/Timelines/{model}.template", thing(
        "TL_Born",
        behaviour("TimelineDirector", Tracks=[{"Name": "Camera Track", "Clips": shots}, {"Name": "Props", "Clips": props}]),
        behaviour("DirectorCameraBindingWhenGameMode"),
        shot("Wide", height / 2, yaw, 42, 22), shot("Close", height * 0.55, -yaw / 3, 28, 8 + height * 1.6),
        thing("Flourish", *flourish, active=False), active=False))


entrance("OldArmchair", 3, 2.6, 24, [
    wave(CREAM, 4, 0.7, thickness=0.1),
    burst("Puff", (CREAM, 0xD9C7B0), 0.45, 14, flat=True, speed=(4, 7), rise=(0.2, 1), life=(0.6, 1), sizes=POP),
    burst("Feather", CREAM, 0.26, 16, spread=60, speed=(4, 8), drag=3, gravity=2, life=(1.1, 1.6), spin=(-200, 200), at=(0, 1.6, 0))])
entrance("GrandfatherClock", 3, 3.4, -24, [
    *(wave(GOLD, 4.5, 0.8, thickness=0.08, delay=0.3 * stroke) for stroke in range(3)),
    burst("Gear", GOLD, 0.24, 12, spread=70, speed=(4, 7), drag=2, gravity=5, life=(1, 1.4), spin=(-300, 300), at=(0, 2.6, 0)),
    burst("Note", CREAM, 0.24, 6, spread=60, speed=(2, 4), drag=1.5, life=(1.2, 1.5), fade=LATE, at=(0, 3, 0))])
entrance("Mattress", 3, 2.6, -24, [
    *(wave(CREAM, 3 + 1.2 * bounce, 0.5, thickness=0.1, delay=0.3 * bounce) for bounce in range(3)),
    burst("Puff", (CREAM, DUST), 0.4, 12, flat=True, speed=(4, 7), rise=(0.2, 1), life=(0.6, 1), sizes=POP),
    burst("Feather", CREAM, 0.26, 18, spread=60, speed=(4, 8), drag=3, gravity=2, life=(1.1, 1.6), spin=(-200, 200), at=(0, 1.4, 0))])
entrance("Wardrobe", 3, 3.2, 24, [
    wave(LILAC, 4.5, 0.7, thickness=0.1),
    burst("Square", (*BLOCKS, CREAM), 0.24, 18, spread=75, speed=(5, 9), drag=2.5, gravity=5, life=(1, 1.5), spin=(-300, 300), at=(0, 1.8, 0.6)),
    burst("Puff", DUST, 0.4, 10, flat=True, speed=(3, 6), rise=(0.2, 1), life=(0.6, 1), sizes=POP)])
entrance("UnmadeBed", 3, 3.2, -24, [
    wave(ICE, 5, 0.8, thickness=0.1),
    burst("Puff", (CREAM, ICE), 0.5, 16, flat=True, speed=(5, 8), rise=(0.2, 1), life=(0.7, 1.1), sizes=POP),
    burst("Feather", (CREAM, ICE), 0.3, 26, spread=75, speed=(5, 9), drag=3, gravity=2, life=(1.2, 1.7), spin=(-200, 200), at=(0, 1.8, 0))])
entrance("ThePea", 3, 3.2, 24, [
    *(wave(LEAF, 5, 0.7, thickness=0.1, delay=0.35 * hop) for hop in range(2)),
    burst("Leaf", (LEAF, MINT), 0.3, 16, spread=70, speed=(5, 8), drag=2.5, gravity=3, life=(1, 1.5), spin=(-300, 300), at=(0, 2, 0)),
    burst("Feather", CREAM, 0.26, 10, spread=60, speed=(4, 8), drag=3, gravity=2, life=(1.1, 1.6), spin=(-200, 200), at=(0, 1, 0))])

# Midnight comes in the middle of a fight, so the camera stays with the hero: his entrance is his role's SpawnEffect.
effect("SpawnMidnight",
       flash("Moon", CREAM, 2.2, 1.4, order=UNDER, sizes=(0.2, 1, 1, 1, 1.1), fade=(1, 1, 1, 0), at=(0, 3.2, 0)),
       flash("Glow", 0x1A1040, 7, 1.6, facing="Ground", order=GROUND, sizes=(0.3, 1, 1, 1), fade=(1, 1, 1, 0)),
       *(wave(LILAC, 6, 0.7, thickness=0.08, delay=0.35 * stroke) for stroke in range(3)),
       burst("Gear", GOLD, 0.24, 12, spread=80, speed=(5, 8), drag=2, gravity=8, life=(0.8, 1.1), spin=(-300, 300), at=(0, 2, 0)),
       burst("Star", (ICE, LILAC, CREAM), 0.24, 20, speed=(4, 9), drag=3, life=(0.8, 1.3), spin=(-200, 200), at=(0, 1.8, 0)))
