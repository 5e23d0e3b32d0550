#!/usr/bin/env python3
"""check_assets.py BUILD: lists the effects, sounds and music that are missing in the build, but used by the tables or
the client, the icons of the tables that would get an arbitrary picture, and what players can own without a model."""
import json
import pathlib
import re
import sys

root = pathlib.Path(__file__).resolve().parents[1]
build = pathlib.Path(sys.argv[1])
EFFECT_FIELD = re.compile(r"(?i)effect$")
SOUND_FIELD = re.compile(r"Sound$|Music$|BGM$|SFX|^AudioName$")
ICON_FIELD = re.compile(r"(Icon|Image)\d?$")
ART = root / "data/ui/Theme/Art.json"
# Their icons show models of data/art/.
OWNED = ("CardRelic", "CharacterAvatarframe", "EquipBase", "EquipSuit", "Fodder", "GiftPackBasics", "HeroSkin", "Morph", "Retinue",
         "SkillStone", "SubscriptionService", "Weapon")


def read(path: pathlib.Path):
    return json.loads(path.read_text(encoding="utf-8"))


def kind_of(field: str):
    for kind, fields in (("effect", EFFECT_FIELD), ("sound", SOUND_FIELD), ("icon", ICON_FIELD)):
        if fields.search(field):
            return kind
    return None


def names_in(value, field: str = ""):
    """Yields (kind, name) for all texts in a record."""
    if isinstance(value, list):
        for one in value:
            yield from names_in(one, field)
    elif isinstance(value, dict):
        if kind := {"PlayEffect": "effect", "PlaySound": "sound"}.get(str(value.get("type"))):
            yield kind, json.loads(value["param"])["name"]
        for key, one in value.items():
            yield from names_in(one, key)
    elif isinstance(value, str) and kind_of(field):
        yield kind_of(field), value


def uses():
    """Yields (location, kind, name)."""
    for path in sorted((build / "data/config/json/0").glob("*.json")):
        table = read(path)
        if path.stem == "Effect":
            found = [("effect", name) for field, name in table.items() if field != "BossRoomIcon"]
        elif path.stem == "Sound":
            found = [("sound", name) for name in table.values()]
        elif path.stem == "StoryVideo":
            found = [("sound", row["Sound"] + "English") for row in table]
        else:
            found = names_in(table)
        for kind, name in found:
            yield f"table {path.stem}", "model for the icon" if kind == "icon" and path.stem in OWNED else kind, name
    yield from (("data/battletables", *one) for one in names_in(read(build / "data/battle/tables.json")))
    yield from (("FootStepConfig", "sound", name) for name in read(build / "assets/Res/Configs/Battle/FootStepConfig.asset")["Sounds"])
    for path in sorted((root / "src/client").rglob("*.cpp")):
        text, place = path.read_text(encoding="utf-8"), path.relative_to(root)
        yield from ((place, "effect", name) for name in re.findall(r'"(UEF_\w*[^\W_])"', text))
        yield from ((place, "sound", name) for name in re.findall(r'Play(?:Sound|BgMusic)\("(\w+)"', text))


art = read(ART)


def has_picture(icon: str) -> bool:
    """Whether somebody chose the icon's picture: src/platform/ui/Art.cpp finds it by the whole name or by a word."""
    name = icon.removesuffix("_S")
    words = [word.lower() for word in re.findall(r"[A-Z]+(?![a-z])|[A-Z]?[a-z]+|\d+", name)]
    known = {*words, *(first + second for first, second in zip(words, words[1:]))} & art["icons"].keys()
    is_one_of_a_set = words[-1].isdigit() and not art["sets"].keys().isdisjoint(words)  # Portrait_3
    return name in art["names"] or bool(known) or is_one_of_a_set


def exists(kind: str, name: str) -> bool:
    res = build / "assets/Res"
    if "icon" in kind:
        return (res / "UIModels/Portraits" / f"{name.removesuffix('_S')}.template").exists() or kind == "icon" and has_picture(name)
    if kind == "sound":
        return (res / "Sounds" / ("BGM" if name.startswith("BGM") else "SFX") / f"{name}.wav").exists()
    if name.startswith("$"):
        return any(f"${shape['id']}" == name for shape in read(res / "Configs/Battle/FillShapeTable.asset")["shapes"])
    return (res / "Effects" / f"{name}.template").exists()


named = {use for use in uses() if use[2]}
missing = sorted(f"{place}: there is no {kind} {name}" + f" in {ART.relative_to(root)}" * (kind == "icon") for place, kind, name in named if not exists(kind, name))
print("\n".join(missing) or f"{len({use[1:] for use in named})} effects, sounds and icons are used, and all of them exist.")
sys.exit(bool(missing))
