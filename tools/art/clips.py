"""Animation clips, defined by poses at fractions of their length.

A pose is a dict: `Head=(x, y, z)` rotates that node in degrees, `Head_at=` moves it and `Head_size=` scales it. Missing
values are taken from the clip's `stance`, or else from the model.
"""
import functools
import json

from assets import ROOT

_CHANNELS = {"": ("Turn", (0, 0, 0)), "at": ("Move", (0, 0, 0)), "size": ("Scale", (1, 1, 1))}


def clip(name, seconds, *keys, loop=False, stance=None, linear=False, steps=()):
    """Each key is (fraction of the length, pose). `steps` are the fractions at which a foot touches the ground."""
    stance = stance or {}
    tracks = {}
    for field in dict.fromkeys([*stance, *(field for _, pose in keys for field in pose)]):
        node, _, suffix = field.partition("_")
        channel, neutral = _CHANNELS[suffix]
        values = [(share, *pose.get(field, stance.get(field, neutral))) for share, pose in keys]
        if all(value[1:] == values[0][1:] for value in values):
            values = values[:1]
        tracks.setdefault(node, {"Node": node, "IsLinear": linear or None})[channel] = [n for value in values for n in value]
    return {"Name": name, "Seconds": seconds, "IsLoop": loop or None, "Tracks": list(tracks.values()),
            "Events": [{"Time": share * seconds, "Function": "Step"} for share in steps] or None}


def sway(name, seconds, one, other, **options):
    """A loop between two poses."""
    return clip(name, seconds, (0, one), (0.5, other), (1, one), loop=True, **options)


def spin(node, seconds, axis=(0, 1, 0)):
    return clip("Spin", seconds, (0, {}), (1, {node: tuple(360 * one for one in axis)}), loop=True, linear=True)


@functools.cache
def _battle_table(name):
    files = sorted((ROOT / "data" / "battletables").glob("*.json"))
    return [row for file in files for row in json.loads(file.read_text()).get(name, [])]


def state_seconds(animator):
    """The duration of an animator's state in battle."""
    return next(row["states"] for row in _battle_table("animations") if row["name"] == animator)


def moment_of_impact(state, model_name):
    """Seconds until the skill that plays a state first hurts or launches something, or None. The model's own skills
    take precedence."""
    own = [skill for row in _battle_table("characters") if row["modelName"] == model_name for skill in row.get("skills", [])]
    skills = [row for row in _battle_table("skills") if row.get("display", {}).get("chrAnimName") == state]
    for skill in sorted(skills, key=lambda row: row["id"] not in own):
        for frame in skill.get("frames", []):
            trigger = next(one for one in frame[1:] if isinstance(one, str))
            if trigger in ("DamageDetection", "Skill") and not isinstance(frame[0], str):
                return frame[0]
    return None
