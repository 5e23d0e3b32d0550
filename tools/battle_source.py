#!/usr/bin/env python3
"""Converts data/battletables/ to the files that a battle loads: tables.json, the room maps, and the behaviour trees.

    battle_source.py data/schema CONFIG OUTPUT      CONFIG holds the joined rows of data/config/, which refer to these

data/battletables/README.md explains the source format. Errors are printed with their file and record.
"""
import json
import pathlib
import re
import shutil
import sys

from source_errors import Where, errors, nearest

schema, config, output = map(pathlib.Path, sys.argv[1:4])
source = pathlib.Path("data/battletables")

# Numbers that are bit masks of an enumeration.
FLAGS = {
    "affectTarget": "SkillAffectTarget", "triggerOcasionMask": "SkillTriggerOcasion", "moveCross": "MoveCrossType",
    "critCondition": "CritCondition", "con_targetMonsterRankFlag": "MonsterRankBit", "buffControlFlag": "BuffControlFlag",
    "buffImmuneFlag": "BuffImmuneFlag", "buffImmuneControlFlag": "BuffControlFlag", "damageSouceFlag": "DamageSouceType",
    "bindTriggerFlag": "SkillMask", "ignoreSkillFlag": "SkillMask", "bindAlterFlag": "SkillSlotBit",
}
# Fields that refer to a record of another list, or to a row of the configuration.
REFERENCES = {
    "displayID": "displays", "buffID": "buffs", "hitShakeID": "shakes", "behavior": "trees", "GroupID": "monsterGroups",
    "roleID": "Role", "triggerList": "Trigger", "alterList": "SkillAlter", "alterID": "SkillAlter", "EffectID": "effects",
    "oldSkillID": "skills", "newSkillID": "skills", "con_targetBuff": "buffs", "con_selfBuff": "buffs", "immuneList": "buffs",
    "resistanceList": "buffs", "overrideList": "buffs", "collectionBuffFilter": "buffs", "collectionExclusiveBuffFilter": "buffs",
    "normalAttacks": "skills", "skills": "skills", "alterSkill": "skills", "alterEffect": "effects", "notAlterEffect": "effects",
    "alterBuff": "buffs", "animatorName": "animations",
}
IN_TREES = {"BuffID": "buffs", "SkillID": "skills", "RoleID": "Role", "LocalizerID": "Localization"}
# Meaning of the first parameter of a trigger's result.
RESULTS = {
    "AddBuff": "buffs", "RemoveBuff": "buffs", "CreateEffectFromSender": "effects", "CreateEffectFromTarget": "effects",
    "SummonAtOwnerFoward": "Role", "SummonAtCreature": "Role", "AlterSkill": "SkillAlter", "ModifyBuffDuration": "buffs",
    "PlayDisplay": "displays", "AddTriggerToBuff": "Trigger", "ModifyTriggerCD": "Trigger", "RemoveEffect": "effects",
    "AddAffixes": "Affixes", "RemoveSummon": "Role", "ModifyTriggerCount": "Trigger", "OwnerUseSkill": "skills",
}
OCCASIONS = {"End": -1, "Hit": -2, "Block": -3, "BrokenShield": -4}
PAIRS = {"DamageDetection", "Avoid", "OtherSkillInput", "Moving", "Accumulation"}
OBSTACLES = {".": None, "~": "Pit", "o": "Parapet", "#": "Wall", "@": "Pit_Parapet_Wall"}


# --- Records and enumerations, as declared in the battle core

def declarations():
    records: dict[str, dict[str, str]] = {}
    enums = {name: {member: value if isinstance(value, int) else value[0] for member, value in members.items()}
             for name, members in json.loads((schema / "enums.json").read_text(encoding="utf-8")).items()}
    headers = [*sorted(pathlib.Path("src/battle/config").glob("*.h")), pathlib.Path("src/battle/shell/ShowTypes.h"),
               pathlib.Path("src/battle/creatures/CreatureTypes.h"), pathlib.Path("src/battle/sparks/TriggerParam.h"),
               pathlib.Path("src/engine/navigation/GridMap2D.h")]
    for path in headers:
        text = re.sub(r"//.*", "", path.read_text(encoding="utf-8"))
        for name, members in re.findall(r"enum class (\w+)[^{;]*\{([^}]*)\}", text):
            value = -1
            enums[name] = {}
            for member in filter(None, (one.strip() for one in members.split(","))):
                member, _, number = member.partition("=")
                value = int(number) if number.strip() else value + 1
                enums[name][member.strip()] = value
        current: list[str] = []
        for line in text.splitlines():
            if opened := re.match(r"\s*struct (\w+)(?: final)?(?: : (\w+))?[^;]*\{\s*$", line):
                current.append(opened[1])
                records[opened[1]] = dict(records.get(opened[2], {}))  # including the fields of its base
            elif re.match(r"\s*\};", line) and current:
                current.pop()
            elif current and (field := re.match(r"\s+((?:std|config|battle|Config|engine)?(?:::)?[\w:]+(?:<.+>)?) (\w+)(?: = [^;(]*|\{\})?;", line)):
                if field[1] not in ("return", "using", "static"):
                    records[current[-1]][field[2]] = field[1]
    enums["MonsterRankBit"] = {name: 1 << value for name, value in enums["MonsterRank"].items() if name != "Trap"}
    enums["SkillSlotBit"] = {name: 1 << (value - 1) for name, value in enums["SkillSlot"].items() if value}
    return records, enums


records, enums = declarations()
LISTS = {name: re.fullmatch(r"std::vector<(\w+)>", word)[1] for name, word in records["BattleTables"].items()}
KEYS = {"rooms": "ID", "animations": "name"}


def convert(word: str, name: str, value, where: Where):
    word = word.split("::")[-1] if "<" not in word else word
    if name in FLAGS and isinstance(value, list):
        flags = enums["EffectMoveCrossType" if name == "moveCross" and where.path.is_effect else FLAGS[name]]
        for one in value:
            if one not in flags:
                where.fail(f"there is no {one}{nearest(one, flags)}")
        return sum(flags.get(one, 0) for one in value)
    if word.startswith("std::vector<"):
        if not isinstance(value, list):
            where.fail("a list is expected")
            return []
        if name == "frames":
            value = [frame(one, where / f"[{i}]") for i, one in enumerate(value)]
        return [convert(word[12:-1], name, one, where / f"[{i}]") for i, one in enumerate(value)]
    if word in records:
        return record(word, value, where)
    if word in enums:
        if value not in enums[word] and value not in enums[word].values():
            where.fail(f"{word} has no member {value!r}{nearest(value, enums[word])}")
        return value
    kinds = {"int32_t": int, "int16_t": int, "float": (int, float), "bool": bool, "string": str}
    if word in kinds and (not isinstance(value, kinds[word]) or (isinstance(value, bool) and word != "bool")):
        where.fail(f"{value!r} is no {word}")
    return value


def record(word: str, value, where: Where) -> dict:
    if not isinstance(value, dict):
        where.fail(f"an object with fields of {word} is expected")
        return {}
    fields = records[word]
    for field in value:
        if field not in fields and field != "//":
            where.fail(f"{word} has no field {field}{nearest(field, fields)}")
    return {field: convert(fields[field], field, one, where / field) for field, one in value.items() if field in fields}


def frame(value, where: Where):
    """Converts [0.1, 0.2, "DamageDetection", {...}] or ["Hit", "Skill", {...}] to a frame with its triggers."""
    if not isinstance(value, list):
        return value
    times = [OCCASIONS.get(one, one) for one in value if isinstance(one, (int, float)) or isinstance(one, str) and one in OCCASIONS]
    rest = value[len(times):]
    if not times or not rest or not isinstance(rest[0], str) or len(rest) > 2:
        where.fail('a frame is its times, its trigger and maybe what the trigger needs: [0.1, "PlaySound", {"name": "Hit"}]')
        return {}
    param = rest[1] if len(rest) > 1 else {}
    if rest[0] not in PAIRS:
        return {"times": times, "triggers": [trigger(rest[0], param, where)]}
    if len(times) != 2 or times[1] <= times[0]:
        where.fail(f"{rest[0]} begins and ends")
    end = {"type": param.get("type", "Sparkle")} if rest[0] == "Accumulation" else {}
    return {"times": times, "triggers": [trigger("Begin" + rest[0], param, where), trigger("End" + rest[0], end, where)]}


def trigger(kind: str, param: dict, where: Where) -> dict:
    name = f"{kind}Cls"
    if name in records:  # not all triggers read parameters
        param = record(name, param, where / kind)
    if kind == "Skill":
        place = {"Skill": "skills", "Effect": "effects", "Summon": "Role"}[param.get("groupType", "Effect")]
        used.append((place, param.get("id", 0), where))
    if kind in ("BuffSelf", "RemoveBuffSelf"):
        used.append(("buffs", param.get("id", 0), where))
    if kind == "Shake":
        used.append(("shakes", param.get("shakeID", 0), where))
    return {"type": kind, "param": json.dumps(param, separators=(",", ":")) if param else ""}


# --- Reading the files

class Path:
    """Reads a file during the processing of one of its lists."""

    def __init__(self, path: pathlib.Path, is_effect: bool):
        self.path, self.is_effect = path, is_effect

    def __str__(self) -> str:
        return str(self.path)


tables: dict[str, dict] = {name: {} for name in LISTS}
places: dict[tuple[str, object], Where] = {}
used: list[tuple[str, object, Where]] = []  # references, checked at the end


def add(name: str, raw: dict, path: pathlib.Path) -> None:
    key = KEYS.get(name, "id")
    where = Where(Path(path, name == "effects"), f"{name} {raw.get(key)}")
    if name == "animations" and "states" in raw:
        states = {state: ({"clipLength": one} if isinstance(one, (int, float)) else one) for state, one in raw["states"].items()}
        raw = {key: raw[key], "animStateClipMap": [
            {"key": state, "animInfo": {"clipName": state, "clipFrameRate": 30, "stateSpeed": 1} | one} for state, one in states.items()]}
    display = raw.pop("display", None)
    if display is not None:
        # Skills, effects and buffs each have their own ids; displays share theirs.
        raw["displayID"] = raw[key] + {"skills": 0, "effects": 100000, "buffs": 200000}[name]
        add("displays", {"id": raw["displayID"], "name": raw.get("name", "")} | display, path)
    if raw.get(key) in tables[name]:
        where.fail(f"it is already in {places[name, raw[key]].path}")
    tables[name][raw.get(key)] = record(LISTS[name], raw, where)
    places[name, raw.get(key)] = where


def read_tables() -> None:
    for path in sorted(source.glob("*.json")):
        try:
            content = json.loads(path.read_text(encoding="utf-8"))
        except ValueError as error:
            Where(path).fail(f"isn't valid JSON: {error}")
            continue
        for name, rows in content.items():
            if name == "//":
                continue
            if name not in LISTS:
                Where(path).fail(f"there is no list {name}{nearest(name, LISTS)}")
                continue
            for row in rows:
                add(name, row, path)


def read_map(path: pathlib.Path) -> dict:
    """A map is drawn as text, with the gate's side at the top."""
    where = Where(path)
    lines = [line for line in path.read_text(encoding="utf-8").splitlines() if line and not line.startswith("//")]
    head = dict(re.findall(r"(\w+)=(\S+)", lines[0])) if "=" in lines[0] else {}
    rows = lines[1:] if head else lines
    rows.reverse()
    if len({len(row) for row in rows}) != 1:
        where.fail("all rows have the same length")
    gate, obstacles = None, []
    for y, row in enumerate(rows):
        for x, cell in enumerate(row):
            if cell == "G":
                gate = {"x": x, "y": y}
            elif cell not in OBSTACLES:
                where.fail(f"there is no {cell!r}; the ground is one of {' '.join(OBSTACLES)}, the gate G")
            elif OBSTACLES[cell]:
                obstacles.append({"Coord": {"x": x, "y": y}, "Type": enums["MapObstacleType"][OBSTACLES[cell]]})
    if gate is None or gate["y"] < 5:
        where.fail("a gate G is needed, with five rows below it")
    # Rifts open on both sides of the gate. A block in front of one would hide it from the camera.
    for obstacle in obstacles:
        x, y = obstacle["Coord"].values()
        if 3 <= abs(x - gate["x"]) <= 5 and 3 <= gate["y"] - y <= 7:
            where.fail(f"a rift opens next to {x},{y}, so the ground must be free there")
    return {"RowCount": len(rows), "ColCount": len(rows[0]), "TerrainSet": head.get("terrain", ""), "GateName": head.get("gate", "Gate"),
            "GateCell": gate, "Obstacles": obstacles}


# --- Consistency checks

def rows_of(table: str) -> list[dict]:
    path = config / "0" / f"{table}.json"
    return json.loads(path.read_text(encoding="utf-8")) if path.exists() else []


def check_references() -> None:
    known: dict[str, set] = {name: set(rows) for name, rows in tables.items()} | {"trees": set(trees), "maps": set(maps)}

    def check(place: str, value, where: Where) -> None:
        if value in (0, "", None):
            return
        if place not in known:
            known[place] = {row["ID"] for row in rows_of(place)}
        if value not in known[place]:
            where.fail(f"there is no {value} in {place}{nearest(value, known[place]) if isinstance(value, str) else ''}")

    def walk(value, name: str, where: Where) -> None:
        if isinstance(value, dict):
            for field, one in value.items():
                walk(one, field, where / field)
        elif isinstance(value, list):
            for i, one in enumerate(value):
                walk(one, name, where / f"[{i}]")
        elif name in REFERENCES:
            check(REFERENCES[name], value, where)

    for name, rows in tables.items():
        for key, row in rows.items():
            walk(row, "", places[name, key])
    for place, value, where in used:
        check(place, value, where)

    for name, tree in trees.items():
        for number, line in enumerate(tree.splitlines(), 1):
            for field, value in re.findall(r"\b(\w+)=(\d+)\b", line.partition("#")[0]):
                if field in IN_TREES:
                    check(IN_TREES[field], int(value), Where(source / "trees" / f"{name}.tree", f"line {number}.{field}"))

    # Rows of the configuration that refer to these lists: "i32 in buffs" in the schema.
    config_records = json.loads((schema / "records.json").read_text(encoding="utf-8"))
    pointing = {name: {field: word.split()[word.split().index("in") + 1] for field, word in fields.items() if " in " in word}
                for name, fields in config_records.items()}
    for table in json.loads((schema / "tables.json").read_text(encoding="utf-8")):
        fields = pointing[f"{table}Define"]
        content = rows_of(table) if fields else []
        for row in content if isinstance(content, list) else [content]:
            for field, place in fields.items():
                for one in row[field] if isinstance(row[field], list) else [row[field]]:
                    check(place, one, Where(f"{table} {row.get('ID', '')}", field))
    functions = {value: name for name, value in enums["TriggerFunction"].items()}
    for row in rows_of("Trigger"):
        for result in row["Result"] or []:
            if place := RESULTS.get(functions[result["Function"]]):
                check(place, int(result["ResultParam1"]), Where(f"Trigger {row['ID']}", functions[result["Function"]]))


def fires(frames: list[dict], kind: str) -> list[dict]:
    return [one for one in frames if any(trigger["type"] == kind for trigger in one.get("triggers", []))]


def check_skills() -> None:
    """Finds skills that have no effect although each field is valid."""
    for name in ("skills", "effects"):
        for key, skill in tables[name].items():
            where, frames = places[name, key], skill.get("frames", [])
            times = [time for one in frames for time in one["times"]]
            if name == "effects" and skill.get("type", "Effect") != "Effect" or name == "skills" and skill.get("type", "Effect") == "Effect":
                where.fail("effects are of type Effect, skills of another")
            if fires(frames, "BeginDamageDetection"):
                scans = skill.get("initiativeScanCount", 0) + skill.get("moveCollisionCount", 0)
                if scans == 0 and skill.get("affectTarget", 2) & ~12:
                    where.fail("it never looks for targets: initiativeScanCount and moveCollisionCount are 0")
            if name == "effects":
                continue
            if "duration" not in skill or skill["duration"] < max(times, default=0):
                where.fail("a skill's duration is the time that it takes, no less than its last frame's")
            check_animation(skill, where)


def check_displays() -> None:
    for key, display in tables["displays"].items():
        if display.get("attachmentEffect") and display.get("bodyType") != "Effect":
            places["displays", key].fail("only a body of type Effect shows its attachmentEffect; use a PlayEffect frame")


def check_animation(skill: dict, where: Where) -> None:
    """Skills that follow an animation need its clip on every character that uses them."""
    display = tables["displays"].get(skill.get("displayID"), {})
    state = display.get("chrAnimName")
    if not state:
        if skill.get("frames"):
            where.fail("its frames follow an animation, but its display names none (chrAnimName)")
        return
    for character in users_of(skill["id"]):
        clips = {one["key"]: one["animInfo"] for one in tables["animations"].get(character.get("animatorName"), {}).get("animStateClipMap", [])}
        if state not in clips:
            where.fail(f"{character['animatorName']}, the animator of {character['name']}, has no state {state}{nearest(state, clips)}")
        elif not display.get("chrAnimIsBool") and clips[state]["clipLength"] < max((t for f in skill.get("frames", []) for t in f["times"]), default=0):
            where.fail(f"the clip of {state} ends before its last frame ({clips[state]['clipLength']} seconds in {character['animatorName']})")


def users_of(skill: int) -> list[dict]:
    """The characters that use a skill: directly, or as heroes, who can equip any item."""
    found = [one for one in tables["characters"].values() if skill in one.get("skills", []) + one.get("normalAttacks", [])]
    collections = rows_of("SkillCollection")
    if any(skill in (row["Attack"] or []) + [row["CycleAttack"], row["Smash"], row["Special"], row["Dodge"], row["Shield"]] for row in collections):
        roles = {row["RoleID"] for row in rows_of("Hero") if row["IsVisible"]}
        found += [tables["characters"].get(row["Show"], {"animatorName": "", "name": "nobody"}) for row in rows_of("Role") if row["ID"] in roles]
    return found


def check_rooms() -> None:
    ranks = {row["ID"]: row["Rank"] for row in rows_of("Role")}
    races = {row["ID"]: row["Race"] for row in rows_of("Role")}
    boss = enums["MonsterRank"]["Boss"]
    for row in rows_of("Room"):
        ground = maps.get(row["Landform"])
        for layout in (row["LayoutID"] or []) if ground else []:
            room, where = tables["rooms"].get(layout, {}), Where(f"Room {row['ID']}", f"layout {layout}")
            blocked = {(one["Coord"]["x"], one["Coord"]["y"]) for one in ground["Obstacles"]}

            def stands(cell: dict, who: str) -> None:
                at = int(cell["x"]), int(cell["y"])
                if at in blocked or not (0 <= at[0] < ground["ColCount"] and 0 <= at[1] < ground["RowCount"]):
                    where.fail(f"{who} can't stand at {at[0]},{at[1]} of {row['Landform']}")

            stands(room.get("PlayerCell", {"x": 6, "y": 1}), "the player")
            for event in row["RoomEvent"] or []:
                stands({"x": event["ClearEventPosX"], "y": event["ClearEventPosY"]}, "the keeper")
            named = []
            for number, wave in enumerate(room.get("Waves", [])):
                groups = [tables["monsterGroups"].get(spawn.get("GroupID"), {}) for spawn in wave.get("SpawnList", [])]
                for spawn in wave.get("SpawnList", []):
                    stands(spawn["Coord"], f"wave {number}")
                roles = [one["roleID"] for group in groups for one in group.get("fixedMonsters", [])]
                named += roles + [one["roleID"] for group in groups for part in group.get("randomMonsters", []) for one in part["elements"]]
                if number == 0 and boss in map(ranks.get, roles) and {*map(ranks.get, roles)} != {boss}:
                    where.fail("the first wave of a boss room holds bosses only")
            if named and not {*map(races.get, named)} & {*row["AppearRace"]}:
                where.fail("no monster is of a race in AppearRace, so the room would be won at once")


read_tables()
maps = {path.stem: read_map(path) for path in sorted((source / "maps").glob("*.txt"))}
trees = {path.stem: path.read_text(encoding="utf-8") for path in sorted((source / "trees").glob("*.tree"))}
if not errors:
    check_references()
    check_skills()
    check_displays()
    check_rooms()
if errors:
    print("\n".join(errors), file=sys.stderr)
    sys.exit(1)

shutil.rmtree(output, ignore_errors=True)
for folder in ("maps", "trees"):
    (output / folder).mkdir(parents=True)
for name, ground in maps.items():
    (output / "maps" / f"{name}.json").write_text(json.dumps(ground), encoding="utf-8")
for name, text in trees.items():
    (output / "trees" / f"{name}.tree").write_text(text, encoding="utf-8")
(output / "tables.json").write_text(json.dumps({name: list(rows.values()) for name, rows in tables.items()}, ensure_ascii=False), encoding="utf-8")
