"""The effects of the table Effect, and others whose children and states the presentation looks up by name."""
from assets import behaviour, colour, thing
from clips import clip, spin, sway
from effect import (GROUND, LATE, OVER, POP, PULSE, UNDER, beam, burst, effect, flash, moving, particles, solid, sprite, stream,
                    swing, trail, wave)
from model import WHITE, Model, around
from palette import CREAM, DANGER, GOLD, MINT, SKY, VIOLET

LABEL = 10
QUALITIES = {"Poor": 0xC8C8D0, "Common": WHITE, "Uncommon": 0x7CE08A, "Rare": SKY, "Epic": 0xC87CFF, "Legendary": 0xFFB03C}


def on_ground(stamp, rgb, size, order=GROUND, **options):
    return sprite(stamp, rgb, size, facing="Ground", order=order, **options)


def veil(name, rgb, opacity, smooth=0.45, scope=1, around_object=None, **place):
    material = {"_TintColor": colour(rgb, opacity), "_Scope": scope, "_Smooth": smooth}
    return thing(name, behaviour("ScreenVeil", IsAroundObject=around_object, Material=material), **place)


def ripples(rgb, size, seconds=1, **options):
    return particles("Ring", rgb, size, count=1, loop=True, seconds=seconds, life=seconds, follow=True, facing="Ground",
                     order=GROUND, **{**dict(sizes=(0.3, 0.8, 1), fade=PULSE, thickness=0.15), **options})


def motes(rgb, radius, rate, stamp="Spark", size=0.14, **options):
    return stream(stamp, rgb, size, rate, flat=True, radius=(radius * 0.3, radius), speed=0, rise=(0.8, 1.8), **options)


# Warnings and aids

effect("WarningLine", beam(WHITE, 0.1, core=False, dash=0.45))
for name, kind in (("FillCircle", "Circle"), ("FillRectangle", "Rectangle"), ("FillFan", "Fan"), ("FillWideFan", "WideFan")):
    effect(name, behaviour("GroundMarker", Kind=kind, Material={"_BaseColor": colour(0xFF2438)}))

effect("TargetRing", moving(spin("Marks", 3)), on_ground("Ring", 0xFF7A5C, 1.15, thickness=0.14),
       thing("Marks", *(on_ground("Drop", 0xFF7A5C, 0.24, at=(x, 0, z), turn=(0, 180 + 90 * i, 0))
                        for i, (x, z) in enumerate(around(4, 1.35)))))
effect("Dot", on_ground("Dot", WHITE, 0.12, opacity=0.8))
effect("OtherPlayerSymbol", on_ground("Ring", SKY, 0.95, thickness=0.2))
effect("RageBar", thing("Canvas",
                        sprite("Ring", 0xFF8A3C, 1.0, thickness=0.17, facing="Object", order=GROUND, name="Fill"),
                        # The canvas lies on the ground; code turns this about z to the end of the filled arc.
                        thing("Sparkle", sprite("Spark", CREAM, 0.16, order=GROUND + 1, at=(0, 0.93, 0))), turn=(90, 0, 0)))
effect("Angry", wave(0xFF8A3C, 2.2), motes((GOLD, 0xFF8A3C), 0.8, 22, "Flame", 0.22))
effect("EF_ShieldNum",
       thing("Count", behaviour("TextRenderer", Size=0.45), at=(0, 1.5, 0)),
       *(sprite("Ball", rgb, 0.33, order=LABEL - 1, name=str(i), at=(0, 1.5, 0)) for i, rgb in enumerate((SKY, GOLD, MINT, VIOLET))))
effect("Exhibition", thing("root", thing(
    "item", sprite("Glow", GOLD, 1.7, opacity=0.5, add=True, order=LABEL),
    *(thing(name, behaviour("SpriteRenderer", Size=size, Order=order))
      for name, size, order in (("bg", 1.45, LABEL + 1), ("wIcon", 1.1, LABEL + 2), ("mIcon", 1.1, LABEL + 2))))))
effect("GoodsFly", stream("Spark", (GOLD, CREAM), 0.2, 14, radius=(0.7, 1.3), order=LABEL + 3))

# The screen

effect("Bash", *(veil(f"Flash{i}", rgb, 0.5, active=False) for i, rgb in enumerate((WHITE, GOLD))))
for name, opacity in (("BloodSlight", 0.35), ("BloodNormal", 0.55), ("BloodSevere", 0.7)):
    effect(name, veil("Veil", 0xD82840, opacity))
effect("Dark", veil("Veil", 0x0C0820, 0.94, smooth=0.2, around_object=True))
effect("NPCCamera", moving(states=[clip("Start", 0.5, (0, {})), clip("End", 0.5, (0, {}))]),
       on_ground("Glow", CREAM, 2.2, opacity=0.45, add=True), motes(CREAM, 1.4, 5))
effect("BossKO", flash("Burst", GOLD, 4.5, 0.5, order=UNDER, at=(0, 1, 0)), wave(WHITE, 7, 0.8, thickness=0.1),
       burst("Star", (GOLD, CREAM, SKY), 0.35, 30, speed=(6, 14), drag=2.5, life=(0.9, 1.6), spin=(-300, 300), at=(0, 1, 0)))
for i, rgb in enumerate((DANGER, 0xFF9A3C, VIOLET, SKY)):
    effect(f"BossWarning_0{i}", ripples(rgb, 3.2, 0.8), on_ground("Ring", rgb, 3.2, thickness=0.06),
           on_ground("Burst", rgb, 1.3, opacity=0.45), motes(rgb, 3, 14, "Streak", 0.25, stretch=2))

# Ways out of a room


def portal(name, rgb, stamp):
    """A whirl on the ground. Gates only show it; portals also play its states."""
    closed = dict(Whirl_size=(0, 0, 0))
    effect(name,
           moving(spin("Arms", 2.2), states=[clip("Open", 0.5, (0, closed), (0.7, dict(Whirl_size=(1.15, 1.15, 1.15))), (1, {})),
                                            clip("Close", 0.4, (0, {}), (1, closed))]),
           thing("Whirl", on_ground("Glow", rgb, 2.3, opacity=0.75, add=True), on_ground("Ring", rgb, 1.35, GROUND + 1),
                 thing("Arms", *(on_ground("Moon", CREAM, 0.62, GROUND + 2, opacity=0.8, at=(x, 0, z), turn=(0, 120 * i, 0))
                                 for i, (x, z) in enumerate(around(3, 0.4)))),
                 motes((rgb, CREAM), 1.2, 9, stamp, 0.2, life=(0.9, 1.4))))


portal("Portal", MINT, "Arrow")
portal("PortalBoss", 0xFF6A5C, "Flame")
portal("PortalRacingFirst", GOLD, "Star")
portal("RiftPortal", VIOLET, "Spark")
portal("RiftInsidePortal", VIOLET, "Arrow")
portal("RiftInsideExitPortal", SKY, "Zed")
effect("PortalForbid", on_ground("Ring", DANGER, 1.2), on_ground("Cross", DANGER, 0.8, turn=(0, 45, 0)))

stones = Model()
for x, z in around(9, 1.55):
    stones.ball(0xCFC4F0, (x, 0.08, z), (0.36, 0.26, 0.36))
effect("RiftPortalBase", solid(stones), on_ground("Ring", VIOLET, 1.5, thickness=0.1, name="Light"),
       moving(states=[sway("Usable", 1.6, {}, dict(Light_size=(0.9, 0.9, 0.9))), clip("Disable", 0.3, (0, {}), (1, dict(Light_size=(0, 0, 0))))]))

# Drops

effect("DropCoin", sprite("Diamond", 0xE4DAFF, 0.2, at=(0, 0.25, 0)), sprite("Glow", VIOLET, 0.42, add=True, order=UNDER, at=(0, 0.25, 0)),
       trail(0xCFC0FF, 0.25, 0.15, at=(0, 0.25, 0)))
for rank, (quality, rgb) in enumerate(QUALITIES.items()):
    shine = [sprite("Glow", rgb, 0.3, stretch=6, opacity=0.7, add=True, order=UNDER, at=(0, 1.2, 0)), motes(rgb, 0.5, rank * 1.5)]
    # Below the warnings of attacks, and faint enough for a heap of them.
    effect(f"Drop_{quality}", on_ground("Glow", rgb, 0.75, GROUND - 1, opacity=0.3), *(shine if rank >= 3 else ()))
    effect(f"Trail_{quality}", trail(rgb, 0.25, 0.15, opacity=0.4))

# Heroes

effect("UltimateSkillEffect", wave(GOLD, 4, 0.45, thickness=0.15), flash("Burst", CREAM, 1.9, 0.25, order=UNDER, at=(0, 1, 0)),
       burst("Star", (GOLD, CREAM), 0.24, 14, flat=True, speed=(6, 10), rise=(1, 4), spin=(-300, 300)))
effect("RelayLeave", burst("Puff", CREAM, 0.42, 9, speed=(1, 3), sizes=POP, at=(0, 0.8, 0)),
       burst("Zed", SKY, 0.22, 3, spread=30, speed=(3, 4), drag=2, life=0.9, at=(0, 1.2, 0)))
effect("RelayLanding", wave(CREAM, 2), burst("Puff", CREAM, 0.3, 10, flat=True, speed=(4, 6), sizes=POP))
effect("GhostAppear", wave(VIOLET, 1.5, 0.7), burst("Zed", (VIOLET, CREAM), 0.24, 6, spread=50, speed=(2, 4), drag=2, life=(0.8, 1.2), at=(0, 1, 0)))
effect("ChallengeRoomEnterEffect", wave(0xFF9A3C, 6, 0.9, thickness=0.08), wave(GOLD, 4, 0.9, thickness=0.08, delay=0.2))
effect("RoomChallengeBegin", ripples(0xFF9A3C, 1.4, 1.2), motes(0xFF9A3C, 0.9, 4, "Flame", 0.16))
effect("RoomChallengeEnd", swing(GOLD, 1.6, 300, 0.4, order=OVER),
       burst("Star", (GOLD, MINT, SKY), 0.22, 18, spread=60, speed=(5, 9), gravity=9, drag=1.5, life=(0.8, 1.2), fade=LATE, at=(0, 1, 0)))
