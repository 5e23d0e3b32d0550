"""Writes assets and creates the objects of templates."""
import json
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
folder = None  # output folder
_written = set()


def _tidy(value):
    if isinstance(value, float):
        return int(value) if value == int(value) else round(value, 3)
    if isinstance(value, (list, tuple)):
        return [_tidy(one) for one in value]
    if isinstance(value, dict):
        return {key: _tidy(one) for key, one in value.items() if one is not None}
    return value


def write(path, content):
    """`path` is a location without "Assets/". Bytes are written unchanged, anything else as JSON."""
    if path in _written:
        raise ValueError(f"{path} is described twice")
    _written.add(path)
    file = folder / path
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_bytes(content if isinstance(content, bytes) else json.dumps(_tidy(content), separators=(",", ":")).encode())


def colour(rgb, opacity=1):
    return f"#{rgb:06X}" + ("" if opacity == 1 else f"{round(opacity * 255):02X}")


def behaviour(type_name, **settings):
    return {"Type": type_name, **settings}


def thing(name, *parts, at=None, turn=None, scale=None, tag=None, active=None):
    """A scene object. Each part is a behaviour or a child."""
    return {"Name": name, "Tag": tag, "Active": active, "Position": at, "Rotation": turn, "Scale": scale,
            "Behaviours": [part for part in parts if "Type" in part] or None,
            "Children": [part for part in parts if "Type" not in part] or None}
