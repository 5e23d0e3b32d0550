#!/usr/bin/env python3
"""Combines the rows in data/config/ into one JSON file per table, the input of the configuration's converter.

    config_source.py data/schema data/config OUTPUT      writes OUTPUT/0/Hero.json, OUTPUT/1/Hero.json ...

data/config/README.md explains the source format. Errors are printed with their file and row.
"""
import json
import pathlib
import re
import shutil
import sys

import config_rules
from source_errors import Where, errors, nearest

schema, source, output = map(pathlib.Path, sys.argv[1:4])
enums, records, tables = (json.loads((schema / f"{name}.json").read_text(encoding="utf-8")) for name in ("enums", "records", "tables"))

FIRST_OWN_TEXT = 1_000_000  # ids from here on are used for texts written directly in rows
for members in enums.values():
    members.update({name: value[0] for name, value in members.items() if isinstance(value, list)})
texts: dict[tuple[str, str], int] = {}


def words(name: str) -> str:
    """Converts MaxHP to "Max HP", the default text of a member."""
    return re.sub(r"(?<=[a-z0-9])(?=[A-Z])|(?<=[A-Z])(?=[A-Z][a-z])", " ", name.replace("_", " "))


def text_id(chinese: str, english: str) -> int:
    return texts.setdefault((chinese, english), FIRST_OWN_TEXT + len(texts))


def enum_value(name: str, value, where: Where) -> int:
    if isinstance(value, int) and not isinstance(value, bool):
        return value
    if value not in enums[name]:
        where.fail(f"{name} has no member {value!r}{nearest(value, enums[name])}")
    return enums[name].get(value, 0)


def i18n(value, where: Where) -> dict:
    """Converts a text id or the text in Chinese and English, each optionally with parameters."""
    if isinstance(value, dict) and set(value) <= {"ID", "Text", "Params"}:
        text = i18n(value["Text"], where) if "Text" in value else {"ID": value.get("ID", 0)}
        return {"ID": text["ID"], "Params": value.get("Params")}
    if isinstance(value, list) and len(value) == 2 and all(isinstance(one, str) for one in value):
        return {"ID": text_id(*value), "Params": None}
    if isinstance(value, int) and not isinstance(value, bool):
        return {"ID": value, "Params": None}
    where.fail('a text is its id, or ["中文", "English"]')
    return {"ID": 0, "Params": None}


def value_type(value, where: Where) -> dict:
    """Converts a number, or a member such as "Attribute.Attack"."""
    if isinstance(value, (int, float)) and not isinstance(value, bool):
        return {"EnumType": None, "Value": value}
    name, _, member = value.partition(".") if isinstance(value, str) else ("", "", "")
    if name not in enums:
        where.fail('a value is a number, or a member as "Attribute.Attack"')
        return {"EnumType": None, "Value": 0}
    return {"EnumType": name, "Value": enum_value(name, member, where)}


def default(word: str):
    if word.startswith("list<"):
        return []
    if word in records:
        return record(word, {}, Where(pathlib.Path()))
    return {"bool": False, "string": "", "I18n": {"ID": 0, "Params": None}, "ValueType": {"EnumType": None, "Value": 0}}.get(word, 0)


def convert(word: str, value, where: Where):
    if word.startswith("list<"):
        if value is None:
            return None
        if not isinstance(value, list):
            where.fail("a list is expected")
            return []
        return [convert(word[5:-1], one, where / f"[{i}]") for i, one in enumerate(value)]
    if word in enums:
        return enum_value(word, value, where)
    if word == "I18n":
        return i18n(value, where)
    if word == "ValueType":
        return value_type(value, where)
    if word in records:
        return None if value is None else record(word, value, where)
    kinds = {"i32": int, "f32": (int, float), "bool": bool, "string": (str, type(None))}
    if not isinstance(value, kinds[word]) or (isinstance(value, bool) and word != "bool"):
        where.fail(f"{value!r} isn't a {({'i32': 'whole number', 'f32': 'number', 'bool': 'Boolean', 'string': 'text'})[word]}")
        return default(word)
    if word == "i32" and not -(2**31) <= value < 2**31:
        where.fail(f"{value} is too large")
    return value


def record(name: str, value, where: Where) -> dict:
    if not isinstance(value, dict):
        where.fail(f"an object with fields of {name} is expected")
        return {}
    for field in value:
        if field not in records[name] and field != "//":
            where.fail(f"{name} has no field {field}{nearest(field, records[name])}")
    types = {field: text.split()[0] for field, text in records[name].items()}
    return {field: convert(word, value[field], where / field) if field in value else default(word) for field, word in types.items()}


def read(path: pathlib.Path):
    def members(pairs):
        seen = dict(pairs)
        if len(seen) < len(pairs):
            Where(path).fail(f"a member occurs twice in {{{', '.join(key for key, _ in pairs)}}}")
        return seen

    try:
        return json.loads(path.read_text(encoding="utf-8"), object_pairs_hook=members)
    except ValueError as error:
        Where(path).fail(f"isn't valid JSON: {error}")
        return None


def files_of(folder: pathlib.Path) -> list[tuple[int, pathlib.Path]]:
    found = []
    for path in folder.iterdir() if folder.exists() else []:
        number = re.fullmatch(r"(\d+)(-[\w-]+)?\.json", path.name)
        if number:
            found.append((int(number[1]), path))
        else:
            Where(path).fail("a file is called after the first id of its rows, as 100-shops.json")
    return sorted(found)


FORMULA_NAMES = {"__builtins__": {}, "round": round, "min": min, "max": max, "int": int}


def expanded(raw, where: Where) -> list:
    """{"Level": "1..30", "Attack": "=1.08 ** (Level - 1)"} expands to thirty rows, {"Name": {"each": ["a", "b"]}} to
    two. Used together, each row gets its own value."""
    if not isinstance(raw, dict):
        return [raw]
    for field, value in raw.items():
        if span := re.fullmatch(r"(\d+)\.\.(\d+)", value) if isinstance(value, str) else None:
            numbers = range(int(span[1]), int(span[2]) + 1)
            return [
                row
                for place, number in enumerate(numbers)
                for row in expanded(chosen(raw, place, len(numbers), where) | {field: number}, where)
            ]
    if count := each_of(raw):
        return [row for place in range(count) for row in expanded(chosen(raw, place, count, where), where)]

    waiting, row = dict(raw), {}

    def compute(field):
        if field in waiting:
            row[field] = computed(waiting.pop(field))

    def computed(value):
        if isinstance(value, list):
            return [computed(one) for one in value]
        if isinstance(value, dict):
            return {key: computed(one) for key, one in value.items()}
        if not isinstance(value, str) or not value.startswith("="):
            return value
        for word in re.findall(r"\w+", value):
            compute(word)  # the formula may use this field
        try:
            result = eval(value[1:], FORMULA_NAMES | row)
        except NameError as error:
            where.fail(f'"{value}": the row has no field {error.name}{nearest(error.name, raw)}')
            return 0
        except Exception as error:
            where.fail(f'"{value}": {error}')
            return 0
        return round(result, 4) if isinstance(result, float) else result

    for field in raw:
        compute(field)
    return [row]


def each_of(value) -> int:
    """The number of rows for which the value is written, or 0 for a single row."""
    if isinstance(value, dict):
        return len(value["each"]) if list(value) == ["each"] else next(filter(None, map(each_of, value.values())), 0)
    return next(filter(None, map(each_of, value)), 0) if isinstance(value, list) else 0


def chosen(value, place: int, count: int, where: Where):
    """Selects the value for one of the rows of {"each": [...]}."""
    if isinstance(value, list):
        return [chosen(one, place, count, where) for one in value]
    if not isinstance(value, dict):
        return value
    if list(value) != ["each"]:
        return {key: chosen(one, place, count, where) for key, one in value.items()}
    if len(value["each"]) != count:
        where.fail(f'"each" has {len(value["each"])} values for {count} rows')
        return 0
    return value["each"][place]


def list_table(name: str, folder: pathlib.Path) -> list[dict]:
    fields = records[f"{name}Define"]
    key = tables[name].get("unique")
    files = files_of(folder)
    rows, seen = [], {}
    for place, (first, path) in enumerate(files):
        end = files[place + 1][0] if place + 1 < len(files) else 2**31
        content = read(path)
        if content is None:
            continue
        if not isinstance(content, list):
            Where(path).fail("a list of rows is expected")
            continue
        for number, raw in ((number, row) for number, one in enumerate(content, 1) for row in expanded(one, Where(path, f"row {number}"))):
            where = Where(path, f"row {number}")
            if name == "MetaEnumExtension" and isinstance(raw, dict):
                raw = raw | {"Value": enums.get(raw.get("Type"), {}).get(raw.get("Value"), raw.get("Value"))}
            row = record(f"{name}Define", raw, where)
            if not row:
                continue
            rows.append(row)
            if not key:
                continue
            if row[key] in seen:
                where.fail(f"{key} {row[key]} is already in {seen[row[key]]}")
            seen[row[key]] = f"{path.name}, row {number}"
            if key == "ID" and fields["ID"] == "i32" and not first <= row["ID"] < end:
                where.fail(f"ID {row['ID']} isn't of this file, whose ids are {first} to {end - 1}")

    # Tables with a row for each member of an enumeration: rows with only default values can be omitted.
    if tables[name].get("complete"):
        for member, value in enums[fields[key]].items():
            if value not in seen:
                rows.append(record(f"{name}Define", named_row(fields, key, member), Where(folder, member)))
    return rows


def named_row(fields: dict, key: str, member: str) -> dict:
    """The name isn't used as a description, because the client hides missing descriptions."""
    return {key: member} | {field: [words(member)] * 2 for field, word in fields.items() if word == "I18n" and field != "Desc"}


def enum_texts(rows: list[dict]) -> list[dict]:
    written = {(row["Type"], row["Value"]) for row in rows}
    for name, members in enums.items():
        for member, value in members.items():
            if (name, value) not in written:
                rows.append(record("MetaEnumExtensionDefine", {"Type": name, "Value": value, "Text": [words(member)] * 2}, Where(source)))
    return rows


def single_table(name: str, folder: pathlib.Path) -> dict:
    """A single record, whose fields can be spread over several files."""
    joined, seen = {}, {}
    for _, path in files_of(folder):
        content = read(path)
        if not isinstance(content, dict):
            Where(path).fail("one object is expected")
            continue
        record(f"{name}Define", content, Where(path))
        for field, value in content.items():
            if field in seen and field != "//":
                Where(path).fail(f"{field} is already in {seen[field]}")
            joined[field], seen[field] = value, path.name
    before = len(errors)
    result = record(f"{name}Define", joined, Where(folder))
    del errors[before:]
    return result


def own_texts() -> list[dict]:
    languages = ("ChineseSimplified", "English", "ChineseTraditional", "Japanese", "Korean")
    return [{"ID": number} | dict(zip(languages, (chinese, english, chinese, english, english))) for (chinese, english), number in texts.items()]


def group(folder: pathlib.Path, is_base: bool) -> dict[str, object]:
    joined = {}
    for name, table in tables.items():
        place = folder / name
        if not place.exists() and not (is_base and (table.get("complete") or name == "MetaEnumExtension")):
            continue
        if table.get("single"):
            joined[name] = single_table(name, place)
            continue
        joined[name] = list_table(name, place)
        if name == "MetaEnumExtension":
            joined[name] = enum_texts(joined[name])
    return joined


groups = {0: group(source, True)}
for path in sorted(source.iterdir()):
    number = re.fullmatch(r"group-(-?\d+)", path.name)
    if path.is_dir() and number:
        groups[int(number[1])] = group(path, False)
        for table in path.iterdir():
            if table.name not in tables:
                Where(table).fail(f"there is no table {table.name}{nearest(table.name, tables)}")
    elif path.is_dir() and path.name not in tables:
        Where(path).fail(f"there is no table {path.name}{nearest(path.name, tables)}")
groups[0].setdefault("Localization", [])
for joined in groups.values():
    if "Localization" in joined:
        joined["Localization"] += own_texts()

errors = errors or config_rules.faults(groups[0], enums)
if errors:
    print("\n".join(dict.fromkeys(errors)), file=sys.stderr)  # a row that stands for many repeats its errors
    sys.exit(1)
shutil.rmtree(output, ignore_errors=True)
for number, joined in groups.items():
    (output / str(number)).mkdir(parents=True)
    for name, content in joined.items():
        (output / str(number) / f"{name}.json").write_text(json.dumps(content, ensure_ascii=False), encoding="utf-8")
