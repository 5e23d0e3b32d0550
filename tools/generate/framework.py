#!/usr/bin/env python3
"""Generates the framework's names and declarations from data/framework/: events, view commands, views, red-dot paths,
controllers and models."""
import sys

import tables

files: dict[str, str] = {}


def fail(table: str, message: str) -> None:
    sys.exit(f"data/framework/{table}.tsv: error: {message}")


def header(name: str, comment: str, includes: list[str], body: str) -> None:
    lines = "".join(f"#include {one}\n" if one else "\n" for one in includes)
    files[name] = f"// {comment}\n#pragma once\n\n{lines}\n{body}"


def constants(space: str, kind: str, rows: list[dict[str, str]], value: str) -> str:
    lines = "".join(f'inline constexpr {kind} {row["name"]}{{"{row[value]}"}};\n' for row in rows)
    return f"namespace framework::{space} {{\n{lines}}} // namespace framework::{space}\n"


# Events. A payload type is only declared, so code that raises or handles the event includes the headers it needs. An
# "object" is a class and is passed as a pointer; a struct is passed as a "pointer", a "reference" or a copied "record".
payloads = {row["name"]: row for row in tables.read("framework/payloads.tsv")}


def argument(name: str) -> str:
    kind, type_ = payloads[name]["kind"], payloads[name]["type"]
    return {"object": f"{type_}*", "pointer": f"{type_}*", "reference": f"const {type_}&"}.get(kind, type_)


def declarations(names: set[str]) -> str:
    spaces: dict[str, list[str]] = {}
    for kind, type_ in sorted((payloads[name]["kind"], payloads[name]["type"]) for name in names):
        space, _, short = type_.rpartition("::")
        record = f"struct {short};"
        forms = {"object": f"class {short};", "pointer": record, "record": record, "reference": record,
                 "enum": f"enum class {short} : int32_t;"}
        if kind in forms and space != "std":
            spaces.setdefault(space, []).append(forms[kind])
    return "".join(f"namespace {space} {{\n" + "\n".join(lines) + "\n}\n" for space, lines in sorted(spaces.items()))


families: dict[str, list[dict[str, str]]] = {}
for event in tables.read("framework/events.tsv"):
    family, event["name"] = event["name"].split(".")
    event["payload"] = [one.strip() for one in event["payload"].split(",") if one]
    for one in event["payload"]:
        if one not in payloads:
            fail("events", f'{event["name"]} has the argument {one}, which payloads.tsv doesn\'t list')
    families.setdefault(family, []).append(event)

for family, events in families.items():
    lines = declarations({one for event in events for one in event["payload"]})
    lines += f"\nnamespace framework::{family} {{\n" if lines else f"namespace framework::{family} {{\n"
    for event in events:
        types = ", ".join(argument(one) for one in event["payload"])
        lines += f'inline constexpr Event<{types}> {event["name"]}{{"{event["value"]}"}};\n'
    header(f"event/{family}.h", "Named events and their arguments: data/framework/events.tsv.",
           ['"framework/event/Event.h"', "", "<cstdint>", "<string>", "<vector>"], lines + f"}} // namespace framework::{family}\n")

# Views: one row each, with the commands and models that they listen to while open.
commands = tables.read("framework/commands.tsv")
models = [row["name"] for row in tables.read("framework/models.tsv")]
views = tables.read("framework/views.tsv")
header("mvc/UICMD.h", "The commands that controllers send to views: data/framework/commands.tsv.", ["<string_view>"],
       constants("UICMD", "std::string_view", commands, "value"))
header("mvc/ModelEvent.h", "The events that models raise: data/framework/model_events.tsv.", ["<string_view>"],
       constants("ModelEvent", "std::string_view", tables.read("framework/model_events.tsv"), "value"))
header("mvc/UIID.h", "The ids of the client's views: data/framework/views.tsv.", ["<cstdint>"],
       "namespace framework::UIID {\n"
       + "".join(f'inline constexpr int32_t {view["name"]} = {id};\n' for id, view in enumerate(views))
       + "} // namespace framework::UIID\n")


def names(view: dict[str, str], column: str, known: list[str]) -> str:
    found = view[column].split()
    for name in found:
        if name not in known:
            fail("views", f'{view["name"]} names {name}, which {column}.tsv doesn\'t tell')
    values = [f"UICMD::{name}" if column == "commands" else f'"{name}"' for name in found]
    lists.append(f'constexpr std::string_view {view["name"]}_{column}[] = {{{", ".join(values)}}};\n' if found else "")
    return f'{view["name"]}_{column}' if found else "{}"


lists: list[str] = []
rows = ""
for view in views:
    group = view["group"] if view["group"].isalpha() else f'Group{{{view["group"]}}}'
    group = f"Group::{group}" if group.isalpha() else group
    flags = view["flags"] or "0"
    rows += (f'    {{"{view["name"]}", {{"{view["package"]}", "{view["component"]}", {flags}, {{{group}, {view["order"]}}}}}, '
             f'{names(view, "commands", [one["name"] for one in commands])}, {names(view, "models", models)}}},\n')
files["mvc/ViewTable.cpp"] = f"""// The declarations of the client's views: data/framework/views.tsv.
#include "framework/mvc/UICMD.h"
#include "framework/mvc/ViewDeclaration.h"

namespace framework {{

namespace {{

{"".join(lists)}
constexpr ViewDeclaration Views[] = {{
{rows}}};

}} // namespace

std::span<const ViewDeclaration> AllViews() {{
    return Views;
}}

}} // namespace framework
"""

# Controllers and models, in initialisation order.
controllers = "".join(f'    {{"{row["name"]}", "{row["model"]}", {row["priority"]}}},\n'
                      for row in tables.read("framework/controllers.tsv"))
names_of_models = "".join(f'    "{name}",\n' for name in models)
files["mvc/ControllerTable.cpp"] = f"""// The client's controllers and models: data/framework/controllers.tsv and models.tsv.
#include "framework/mvc/Registry.h"

namespace framework {{

namespace {{

constexpr ControllerDeclaration Controllers[] = {{
{controllers}}};

constexpr std::string_view Models[] = {{
{names_of_models}}};

}} // namespace

std::span<const ControllerDeclaration> AllControllers() {{
    return Controllers;
}}
std::span<const std::string_view> AllModels() {{
    return Models;
}}

}} // namespace framework
"""

header("reddot/RPath.h", "The paths of the client's red dots: data/framework/reddots.tsv.", ["<string_view>"],
       constants("RPath", "std::string_view", tables.read("framework/reddots.tsv"), "path"))

tables.write(files)
