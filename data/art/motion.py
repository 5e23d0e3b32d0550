"""The clips of all characters. They share one set of nodes (rig.py), so any clip fits any of them.

An arm hangs down: turning it by -90 about x raises it forwards. A weapon points ahead of a hanging hand, so a hand that is
turned by 90 about x continues the arm.
"""
from assets import write
from clips import clip, moment_of_impact, state_seconds, sway


def squash(amount):
    return 1 + amount * 0.6, 1 - amount, 1 + amount * 0.6


def arms(forward, out=0):
    return dict(ArmL=(-forward, 0, -out), ArmR=(-forward, 0, out))


def stride(step):
    return dict(LegL=(-step, 0, 0), LegR=(step, 0, 0))


def sweep(degrees, **rest):
    """The weapon held out level, that far to the right."""
    return dict(Body=(8, degrees * 0.45, 0), Head=(0, -degrees * 0.3, 0), ArmR=(-85, degrees * 0.6, 0), RightHand=(80, 0, 0), **rest)


def raised(**rest):
    return dict(Body=(-16, 0, 0), ArmR=(-175, 0, 0), ArmL=(-160, 0, 0), RightHand=(35, 0, 0), **rest)


def slammed(**rest):
    return dict(Body=(28, 0, 0), Head=(-15, 0, 0), ArmR=(-85, -20, 0), ArmL=(-80, 25, 0), RightHand=(75, 0, 0), **rest)


AIM = dict(Body=(0, -35, 0), Head=(0, 35, 0), ArmR=(-90, 30, 0), RightHand=(0, 0, 0))
LEVEL = dict(ArmR=(-90, -12, 0), RightHand=(90, 0, 0), ArmL=(-70, 40, 0))
CHEER = dict(Root_size=squash(-0.12), Head=(-12, 0, 0), **arms(0, 150))
CROUCH = dict(Root_size=squash(0.2), Body=(12, 0, 0), **arms(-25, 20))
BRACE = dict(Root_size=squash(0.1), Body=(10, 0, 0), ArmL=(-100, 45, 0), ArmR=(-80, -45, 0))

# What a character does before the moment of impact, and in it.
ACTIONS = {
    "Slice1": (sweep(100), sweep(-85, **stride(25))),
    "Slice2": (sweep(-95), sweep(105, **stride(-25))),
    "Slice3": (raised(Root_at=(0, 0.4, 0)), slammed(Root_size=squash(0.12), **stride(30))),
    "Pin1": (sweep(130, Root=(0, 30, 0), ArmL=(-70, 60, 0)), sweep(-100, Root=(0, -40, 0), **stride(30))),
    "Pin2": (raised(Root_at=(0, 0.55, 0), Root_size=squash(-0.1)), slammed(Root_size=squash(0.22))),
    "Post": (dict(AIM, ArmL=(-95, 75, 0)), dict(AIM, ArmL=(-70, -50, 0), Root_at=(0, 0, -0.12))),
    "PostTwo": (dict(AIM, ArmL=(-95, 75, 0), Root_size=squash(0.12)), dict(AIM, ArmL=(-90, -70, 0), Root_at=(0, 0.15, -0.25))),
    "Staple": (LEVEL, dict(LEVEL, ArmR=(-112, -12, 0), Body=(-7, 0, 0))),
    "Throw": (dict(Body=(-12, -35, 0), ArmL=(-200, 0, 0)), dict(Body=(18, 30, 0), ArmL=(-70, 0, 0), **stride(-30))),
    "Dash": (CROUCH, dict(Hips=(38, 0, 0), Head=(-28, 0, 0), **arms(-65, 20), **stride(45))),
    "Fold": (BRACE, dict(Body=(-6, 0, 0), ArmL=(-95, -70, 0), ArmR=(-95, 70, 0))),
    "Sow": (dict(Body=(20, 40, 0), ArmL=(-60, 70, 0)), dict(Body=(5, -35, 0), ArmL=(-100, -70, 0))),
    "Whistle": (dict(ArmL=(-130, 50, 0), Root_size=squash(-0.08)), dict(ArmL=(-130, 50, 0), Head=(-18, 0, 0), Root_size=squash(0.08))),
    "Read": (dict(ArmL=(-70, 25, 0), ArmR=(-70, -25, 0), Head=(15, 0, 0)), dict(ArmL=(-95, 15, 0), ArmR=(-95, -15, 0), Head=(10, 0, 0))),
    "Bell": (dict(CHEER, Root_at=(0, 0.7, 0)), dict(CROUCH, **arms(0, 85))),
    "Storm": (CROUCH, dict(CHEER, Root_at=(0, 0.45, 0))),
    "Breathe": (dict(Body_size=(1.22, 1.08, 1.22), Body=(-16, 0, 0), **arms(0, 70)), dict(Body=(24, 0, 0), Head=(-18, 0, 0), **arms(-40, 25))),
    "Attack1": (dict(Root=(-16, 0, 0), Root_at=(0, 0, -0.15), Root_size=squash(0.18), ArmR=(-150, 0, 0), Jaw=(35, 0, 0)),
                dict(Root=(20, 0, 0), Root_at=(0, 0.1, 0.45), Root_size=squash(-0.14), ArmR=(-95, 0, 0), RightHand=(75, 0, 0))),
    "Attack2": (dict(Root=(-18, 0, 0), Root_at=(0, 0.35, -0.1), Root_size=squash(-0.16), **arms(170)),
                dict(Root=(42, 0, 0), Root_at=(0, 0.05, 0.2), Root_size=squash(0.15), **arms(95))),
    "Charge": (dict(Root=(-14, 0, 0), Root_size=squash(0.28), Head=(-15, 0, 0), Jaw=(35, 0, 0)),
               dict(Root=(28, 0, 0), Root_size=squash(-0.15), Head=(20, 0, 0), **arms(-50, 20))),
    "Cast": (dict(Root_size=squash(0.22), ArmR=(-90, 0, 0), ArmL=(-90, 50, 0)),
             dict(Root_size=squash(-0.2), Root_at=(0, 0.15, 0), Head=(-10, 0, 0), ArmR=(-95, 0, 0), ArmL=(-70, -50, 0), Jaw=(30, 0, 0))),
    "March": (dict(Root=(-10, 0, 0), Root_size=squash(0.12), ArmR=(-110, 0, 0)),
              dict(Root=(14, 0, 0), Root_at=(0, 0.1, 0.25), ArmR=(-95, 0, 0), RightHand=(85, 0, 0))),
    "Stomp": (dict(Root=(-20, 0, 0), Root_at=(0, 1.1, 0), Root_size=squash(-0.1), Jaw=(25, 0, 0), **arms(20, 60)),
              dict(Root_size=squash(0.26), **arms(0, 25))),
    "Toss": (dict(Root=(-14, 0, 0), Root_size=squash(0.14), Jaw=(12, 0, 0)), dict(Root=(14, 0, 0), Root_size=squash(-0.1), Jaw=(42, 0, 0), **arms(30, 20))),
    "Rumble": (dict(Root=(-16, 0, 0), Root_at=(0, 0, -0.3), Root_size=squash(0.14)), dict(Root=(14, 0, 0), Jaw=(22, 0, 0), **arms(-15, 12))),
    "Spring": (dict(Root_size=squash(0.34)), dict(Root_at=(0, 0.8, 0), Root_size=squash(-0.2), Jaw=(40, 0, 0), **arms(0, 35))),
    "Swing": (sweep(130, Root=(0, 25, -10), ArmL=(-70, 30, 0)), sweep(-110, Root=(0, -35, 10), ArmL=(-70, -60, 0))),
    "Hands": (dict(Root_size=squash(0.1), **arms(0, 160)), dict(RightHand=(90, 0, 0), LeftHand=(90, 0, 0), **arms(0, 90))),
    "Strike": (dict(Root=(0, 0, -9), Root_size=squash(0.12), **arms(0, 140)), dict(CHEER, Root=(0, 0, 9))),
    "Leap": (dict(Root_size=squash(0.34)), dict(Root_at=(0, 1.6, 0), Root_size=squash(-0.2), Jaw=(30, 0, 0), **arms(0, 60))),
    "Topple": (dict(Root=(-18, 0, 0), Root_at=(0, 0.3, -0.2), Root_size=squash(-0.12), **arms(0, 60)),
               dict(Root=(78, 0, 0), Root_at=(0, 0.1, 0.4), Root_size=squash(0.1), **arms(0, 80))),
    "Gulp": (dict(Root=(12, 0, 0), Root_size=squash(-0.12), Jaw=(60, 0, 0), **arms(0, 110)),
             dict(Root=(-4, 0, 0), Root_size=squash(0.24), Jaw=(0, 0, 0), **arms(0, 5))),
    "Wander": (dict(Root=(-8, 0, 10), Root_size=squash(0.08), **arms(70)), dict(Root=(12, 0, -10), Root_at=(0, 0.15, 0), **arms(80))),
    "Cuckoo": (dict(Root=(-12, 0, 0), Root_size=squash(0.12)), dict(Root=(12, 0, 0), Head=(10, 0, 0), Bird_at=(0, 0.1, 0.8), **arms(0, 70))),
}
HELD = {"Shield": BRACE, "Guard": BRACE}

STANCES = {
    "Default": dict(ArmL=(0, 0, -10), ArmR=(0, 0, 10)),
    "Dual": dict(ArmL=(0, 0, -14), ArmR=(-30, 15, 14), RightHand=(-5, 0, 0)),
    "Both": dict(ArmL=(0, 0, -14), ArmR=(-75, 35, 0), RightHand=(-50, 0, 0)),
    "Bow": dict(ArmL=(0, 0, -12), ArmR=(-50, 25, 0), RightHand=(-25, 0, 0)),
    "Crossbow": dict(ArmL=(0, 0, -12), ArmR=(-55, 10, 8), RightHand=(35, 0, 0)),
    "Knockdown": dict(Head=(14, 0, 8), **arms(85)),
}


def _gait(name, seconds, gait, stance):
    if gait == "hop":
        air = dict(Root_at=(0, 0.32, 0), Root=(-8, 0, 0), Root_size=squash(-0.12), **arms(0, 35))
        return sway(name, seconds * 0.7, dict(Root_size=squash(0.16), Root=(6, 0, 0)), air, stance=stance)
    if gait == "glide":
        return sway(name, seconds, dict(Hips=(12, 0, 4)), dict(Hips=(12, 0, -4), Root_at=(0, 0.08, 0)), stance=stance)
    if gait == "waddle":
        steps = [dict(Root=(3, 6 * s, 7 * s), Root_at=(0, 0.05, 0), **stride(22 * s)) for s in (1, -1)]
        return sway(name, seconds, *steps, stance=stance)
    holds = stance.get("ArmR", (0,))[0] < -20
    steps = [dict(Body=(10, 8 * s, 0), Head=(-6, -6 * s, 0), **stride(48 * s),
                  **({} if "Head" in stance else dict(ArmL=(45 * s, 0, -14))),
                  **({} if holds else dict(ArmR=(-45 * s, 0, 14)))) for s in (1, -1)]
    cycle = sway(name, seconds, *steps, stance=stance, steps=(0.02, 0.52) if gait == "run" else ())
    bounce = [(i / 4, dict(Root_at=(0, 0.1 * (1 - i % 2), 0))) for i in range(5)]
    cycle["Tracks"] += clip(name, seconds, *bounce)["Tracks"]
    return cycle


def idle(name, stance):
    return sway(name, 2, {}, dict(Root_size=squash(0.035), Head=(3, 0, 2)), stance=stance)


def _state(name, seconds, model_name, gait, stance):
    if name in ACTIONS:
        before, impact = ACTIONS[name]
        share = min(max((moment_of_impact(name, model_name) or seconds * 0.4) / seconds, 0.12), 0.8)
        blow = min(0.07 / seconds, share * 0.4)
        return clip(name, seconds, (0, {}), ((share - blow) * 0.75, before), (share - blow, before), (share + blow, impact),
                    (share + (1 - share) * 0.55, impact), (1, {}), stance=stance)
    if name in HELD:
        return sway(name, seconds, HELD[name], dict(HELD[name], Root_size=squash(0.13)), stance=stance)
    if name in ("Walk", "Run"):
        return _gait(name, seconds, gait, stance)
    if name == "Roll":
        tucked = dict(Hips_size=(1, 0.72, 1), Hips_at=(0, -0.1, 0), LegL=(-70, 0, 0), LegR=(-70, 0, 0), **arms(70))
        return clip(name, seconds, (0, {}), (0.15, dict(tucked, Hips=(60, 0, 0))), (0.75, dict(tucked, Hips=(320, 0, 0))),
                    (0.9, dict(Hips=(360, 0, 0))), stance=stance, linear=True)
    if name.startswith("Die"):
        down = dict(Root=(-84, 0, 0), Root_at=(0, 0.28, 0.3), Head=(12, 25, 0), Ring_size=(0, 0, 0), Heading_size=(0, 0, 0), **arms(0, 65), **stride(12))
        start = [(0, {}), (0.3, dict(Root=(-30, 0, 0), Root_at=(0, 0.45, 0), **arms(0, 110)))] if name == "Die1" else []
        return clip(name, seconds, *start, (0.65, down), (0.8, dict(down, Root_at=(0, 0.38, 0.3))), (1, down), stance=stance)
    if name in ("Pose1", "Present"):
        roar = dict(CHEER, Jaw=(35, 0, 0))
        return clip(name, seconds, (0, {}), (0.1, CROUCH), (0.22, dict(roar, Root_at=(0, 0.4, 0))), (0.34, roar),
                    (0.6, dict(roar, Root=(0, 0, 5))), (0.85, dict(roar, Root=(0, 0, -5))), (1, {}), stance=stance)
    if name == "Enter":
        return clip(name, seconds, (0, CHEER), (0.35, dict(CHEER, Root_at=(0, 1.6, 0))), (0.7, CROUCH), (1, {}), stance=stance)
    return idle(name, stance)


def battle_controller(name, animator, gait, stance, extra=None):
    """Has every state of the battle's `animator`; `extra` replaces some."""
    seconds = state_seconds(animator)
    seconds = {"Idle": 2, **seconds, "Present": seconds["Pose1"], "Enter": 0.8}
    states = {state: _state(state, length, name, gait, stance) for state, length in seconds.items()}
    states["Move"] = _gait("Move", seconds["Run"], gait, stance)
    states.update({state["Name"]: state for state in extra or ()})
    fallback = next(state for state in states if state in ACTIONS)
    write(f"Res/Models/Animators/{name}.controller", {"IsOpen": True, "Fallback": fallback, "States": list(states.values())})
    return f"Assets/Res/Models/Animators/{name}.controller"


def menu_controller():
    """"<weapon type>_Idle_10" draws the weapon and "..._Idle_12" lowers it; each leads to a pose that loops."""
    rest = dict(STANCES["Dual"], ArmR=(-8, 20, 16), RightHand=(35, 0, 0))
    states, rules = [idle("Idle", rest)], []
    for kind in ("", "Dual", "Both", "Bow", "Crossbow"):
        prefix = kind + "_" if kind else ""
        ready = dict(STANCES[kind or "Dual"], Body=(0, -10, 0), Head=(0, 10, 0), ArmL=(15, 0, -35), LegL=(0, 0, -7), LegR=(0, 0, 7))
        flourish = dict(ready, ArmR=(-140, 35, 0), Root_at=(0, 0.12, 0))
        states += [clip(prefix + "Idle_10", 0.7, (0, rest), (0.45, flourish), (1, ready)), idle(prefix + "Pose_Weapon", ready),
                   clip(prefix + "Idle_12", 0.5, (0, ready), (1, rest))]
        rules += [{"From": prefix + "Idle_10", "To": prefix + "Pose_Weapon", "AtEnd": True},
                  {"From": prefix + "Idle_12", "To": "Idle", "AtEnd": True}]
    return {"States": states, "Rules": rules}


for weapon_type, weapon_stance in STANCES.items():
    battle_controller(f"Hero_{weapon_type}", "Hero", "run", weapon_stance)
