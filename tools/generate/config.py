#!/usr/bin/env python3
"""Generates the C++ code of the configuration from data/schema/: enumerations, records, and the tables with their
look-ups. data/schema/README.md explains the schema."""
import json
import re
import sys

from tables import ROOT, write

schema = ROOT / "data" / "schema"
enums, records, tables, kinds = (
    json.loads((schema / f"{name}.json").read_text(encoding="utf-8")) for name in ("enums", "records", "tables", "kinds"))

PLAIN = {"i32": "int32_t", "f32": "float", "bool": "bool", "string": "config::Text"}
VALUES = ("Fixed", "I18n", "ValueType")  # hand-written, in src/config/records/
HEADER = "// Written by tools/generate/config.py from data/schema/.\n"
files: dict[str, str] = {}


def element_of(word: str) -> str:
    return word[5:-1] if word.startswith("list<") else word


def type_word(text: str) -> str:
    """The type without its reference: "i32 of Hero" is an i32."""
    return text.split()[0]


def cpp_type(word: str) -> str:
    if word.startswith("list<"):
        return f"config::List<{cpp_type(word[5:-1])}>"
    if word in records:
        return f"config::{word}"
    return PLAIN.get(word, f"config::{word}")


def field_type(word: str) -> str:
    # A nested record can be absent; elements of a list can't.
    return f"base::Maybe<const config::{word}>" if word in records else cpp_type(word)


def number(value) -> int:
    """The value of a member; some also have a text."""
    return value if isinstance(value, int) else value[0]


def write_enums() -> None:
    for name, members in enums.items():
        lines = "".join(f"    {member} = {number(value)},\n" for member, value in members.items())
        files[f"enums/{name}.h"] = f"""{HEADER}#pragma once

#include "base/Enum.h"

namespace config {{

enum class {name} : int32_t {{
{lines}}};
base::EnumValues DescribeEnum({name});

}} // namespace config
"""
    includes = "".join(f'#include "config/enums/{name}.h"\n' for name in enums)
    body = ""
    for name, members in enums.items():
        values = ", ".join(
            f'{{"{member}", {number(value)}{"" if isinstance(value, int) else f", {chr(34)}{value[1]}{chr(34)}"}}}' for member, value in members.items())
        body += f"constexpr base::EnumValue {name}Values[] = {{{values}}};\n"
    body += "\n} // namespace\n\n"
    body += "".join(f"base::EnumValues DescribeEnum({name}) {{ return {name}Values; }}\n" for name in enums)
    rows = "".join(f'    {{"{name}", {name}Values}},\n' for name in enums)
    files["Enums.cpp"] = f"""{HEADER}#include "config/EnumNames.h"

{includes}
namespace config {{

namespace {{

{body}
std::span<const NamedValues> AllEnums() {{
    static constexpr NamedValues all[] = {{
{rows}    }};
    return all;
}}

}} // namespace config
"""


def write_records() -> None:
    for name, fields in records.items():
        words = [type_word(text) for text in fields.values()]
        used = sorted({element_of(word) for word in words})
        includes = [f'#include "config/enums/{word}.h"' for word in used if word in enums]
        includes += [f'#include "config/records/{word}.h"' for word in used if word in records or word in VALUES]
        if any(word in records for word in words):
            includes.append('#include "base/Object.h"')
        includes += ['#include "config/List.h"', '#include "config/Text.h"']
        lines = "".join(f"    {field_type(word)} {field}{{}};\n" for field, word in zip(fields, words))
        files[f"records/{name}.h"] = f"""{HEADER}#pragma once

{chr(10).join(sorted(includes))}

namespace base {{
struct FieldInfo;
}}

namespace config {{

struct {name} {{
{lines}
    static std::span<const base::FieldInfo> DescribeFields();
}};

}} // namespace config
"""


def describe(name: str, fields: list[str]) -> str:
    rows = "".join(f"        {{\"{field}\", &base::TypeOf<decltype(Self::{field})>, __builtin_offsetof(Self, {field})}},\n" for field in fields)
    return f"""std::span<const base::FieldInfo> {name}::DescribeFields() {{
    using Self = {name};
    static const std::vector<base::FieldInfo> fields = {{
{rows}    }};
    return fields;
}}

"""


def write_descriptions() -> None:
    names = sorted(records)
    parts = 4
    for part in range(parts):
        mine = names[part::parts]
        includes = "".join(f'#include "config/records/{name}.h"\n' for name in mine)
        body = "".join(describe(name, list(records[name])) for name in mine)
        files[f"Records{part + 1}.cpp"] = f"""{HEADER}#include "config/Description.h"
{includes}
namespace config {{

{body}}} // namespace config
"""


def parameter(column: str) -> str:
    return "id" if column == "ID" else column[0].lower() + column[1:]


def look_up(name: str, table: dict) -> tuple[str, list[str], str]:
    """The look-up's name, its columns, and the warning for a missing row."""
    if "unique" in table:
        column = table["unique"]
        warning = f"查询{name}表失败: {parameter(column)}: {{0}}"
        return f"Get{name}By{column}", [column], "" if table.get("silent") else warning
    columns = table["first"]
    if name == "MetaEnumExtension":
        return f"Get{name}", columns, ""
    places = ", ".join(f"{{{i}}}" for i in range(len(columns)))
    return f"Get{name}1", columns, "" if table.get("silent") else f"查询{name}表失败:{places}"


def write_tables() -> None:
    members, look_ups, bodies, infos, forward = "", "", "", "", set()
    parameter_enums = set()
    for position, (name, table) in enumerate(tables.items()):
        record = f"{name}Define"
        member = "EnumExtension" if name == "MetaEnumExtension" else name
        forward.add(record)
        if table.get("single"):
            members += f"    base::Maybe<const config::{record}> {member};\n"
            look_ups += f"    base::Maybe<const config::{record}> Get{name}() const {{ return {member}; }}\n"
            infos += f'        {{"{name}", &base::TypeOf<config::{record}>, true, {{}}, false, ""}},\n'
            continue
        members += f"    config::List<config::{record}> {member} = config::List<config::{record}>::Empty();\n"
        if "unique" not in table and "first" not in table:
            infos += f'        {{"{name}", &base::TypeOf<config::{record}>, false, {{}}, false, ""}},\n'
            continue
        look, columns, warning = look_up(name, table)
        arguments = []
        for column in columns:
            word = type_word(records[record][column])
            if word in enums:
                parameter_enums.add(word)
            arguments.append((PLAIN.get(word, f"config::{word}") if word != "string" else "std::string_view", parameter(column)))
        declared = ", ".join(f"{kind} {argument}" for kind, argument in arguments)
        given = ", ".join(argument for _, argument in arguments)
        look_ups += f"    base::Maybe<const config::{record}> {look}({declared}) const;\n"
        bodies += f"""base::Maybe<const config::{record}> LookUps::{look}({declared}) const {{
    return static_cast<const config::{record}*>(Look({position}, {given}));
}}
"""
        keys = ", ".join(f'"{column}"' for column in columns)
        unique = "true" if "unique" in table else "false"
        infos += f'        {{"{name}", &base::TypeOf<config::{record}>, false, {{{keys}}}, {unique}, "{warning}"}},\n'

    structs = "".join(f"struct {name};\n" for name in sorted(forward))
    keys = "".join(f'        static constexpr std::string_view {name} = "{name}";\n' for name in tables)
    enum_forward = "".join(f"enum class {name} : int32_t;\n" for name in sorted(parameter_enums))
    files["Tables.h"] = f"""{HEADER}// All tables of a configuration, and the look-ups in them. A look-up that finds nothing answers none, and most of them
// warn the configuration's logger. Include the record's header (config/records/HeroDefine.h) to read what is found.
#pragma once

#include "base/Object.h"
#include "config/List.h"
#include "config/TableData.h"

#include <functional>

namespace config {{

{structs}
{enum_forward}
struct Tables {{
{members}
    static std::span<const base::FieldInfo> DescribeFields();

    // The names of the tables in the archives.
    struct DefineKeys {{
{keys}
        // In the order of the members above.
        static std::vector<std::string_view> AllKeys();
    }};
}};

class LookUps : public Tables {{
public:
{look_ups}
protected:
    static constexpr size_t TableCount = {len(tables)};

    // The tables behind the members; none where nothing was loaded.
    std::array<std::shared_ptr<const TableData>, TableCount> data_;

private:
    template <class... Keys>
    const void* Look(size_t table, const Keys&... keys) const;
    void WarnMissing(size_t table, const std::function<std::string(std::string_view)>& fill) const;
}};

}} // namespace config
"""
    enum_includes = "".join(f'#include "config/enums/{name}.h"\n' for name in sorted(parameter_enums))
    record_includes = "".join(f'#include "config/records/{name}.h"\n' for name in sorted(forward))
    member_names = ["EnumExtension" if name == "MetaEnumExtension" else name for name in tables]
    files["Tables.cpp"] = f"""{HEADER}#include "config/Tables.h"

#include "base/Text.h"
{enum_includes}
namespace config {{

template <class... Keys>
const void* LookUps::Look(size_t table, const Keys&... keys) const {{
    if (data_[table]) [[likely]] {{
        const Key wanted[] = {{Key(keys)...}};
        if (const void* row = data_[table]->Find(wanted)) [[likely]] return row;
    }}
    WarnMissing(table, [&](std::string_view warning) {{ return base::Format(warning, keys...); }});
    return nullptr;
}}

{bodies}
std::vector<std::string_view> Tables::DefineKeys::AllKeys() {{ return {{{", ".join(tables)}}}; }}

}} // namespace config
"""
    files["TableInfos.cpp"] = f"""{HEADER}#include "config/Description.h"
#include "config/Tables.h"
{record_includes}
namespace config {{

std::span<const TableInfo> AllTables() {{
    static const TableInfo all[] = {{
{infos}    }};
    return all;
}}

{describe("Tables", member_names)}}} // namespace config
"""


def rule(text: str, word: str) -> str:
    """The operand of a word in a field's type: "Hero" for "of" in "i32 of Hero"."""
    words = text.split()
    return words[words.index(word) + 1] if word in words else ""


def write_rules() -> None:
    fields = "".join(
        f'        {{"{name}", "{field}", "{rule(text, "of")}", "{rule(text, "like")}"}},\n'
        for name, record in records.items() for field, text in record.items() if " " in text)
    orders = "".join(
        f'        {{"{name}", "{table["order"]}", {table.get("from", "std::nullopt")}, "{table.get("per", "")}"}},\n'
        for name, table in tables.items() if "order" in table)
    places = "".join(
        f'        {{"{name}", {number(enums[name][member])}, {{{", ".join(f"{chr(34)}{one}{chr(34)}" for one in text.split())}}}}},\n'
        for name, members in kinds.items() for member, text in members.items())
    files["Rules.cpp"] = f"""{HEADER}#include "config/Rules.h"

namespace config {{

std::span<const FieldRule> AllFieldRules() {{
    static constexpr FieldRule all[] = {{
{fields}    }};
    return all;
}}

std::span<const OrderRule> AllOrderRules() {{
    static constexpr OrderRule all[] = {{
{orders}    }};
    return all;
}}

std::span<const KindRule> AllKindRules() {{
    static const KindRule all[] = {{
{places}    }};
    return all;
}}

}} // namespace config
"""


def check() -> None:
    known = set(PLAIN) | set(VALUES) | set(enums) | set(records)
    for name, fields in records.items():
        for field, text in fields.items():
            if element_of(type_word(text)) not in known:
                sys.exit(f"data/schema/records.json: {name}.{field} has the unknown type {text}")
            if not re.fullmatch(r"\w+", field):
                sys.exit(f"data/schema/records.json: {name}.{field} is no name")
            of, like = rule(text, "of").partition(".")[0], rule(text, "like")
            if (of and of not in tables and of not in fields) or (like and like not in fields):
                sys.exit(f"data/schema/records.json: {name}.{field} names what isn't there: {text}")
    for name, table in tables.items():
        fields = records.get(f"{name}Define")
        if fields is None:
            sys.exit(f"data/schema/tables.json: {name} has no record {name}Define")
        for column in [table["unique"]] if "unique" in table else table.get("first", []):
            if column not in fields:
                sys.exit(f"data/schema/tables.json: {name} has no column {column}")


check()
write_enums()
write_records()
write_descriptions()
write_tables()
write_rules()
write(files)
