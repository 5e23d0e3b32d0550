#!/usr/bin/env python3
"""Makes the framework's names and declarations out of data/framework/: events, view commands, views, red-dot paths,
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


# Events. A payload type is declared, not included: whoever raises or hears the event includes what he needs of it.
payloads = {row["name"]: row for row in tables.read("framework/payloads.tsv")}


def argument(name: str) -> str:
    kind, type_ = payloads[name]["kind"], payloads[name]["type"]
    return {"object": f"{type_}*", "reference": f"const {type_}&"}.get(kind, type_)


def declarations(names: set[str]) -> str:
    spaces: dict[str, list[str]] = {}
    for kind, type_ in sorted((payloads[name]["kind"], payloads[name]["type"]) for name in names):
        space, _, short = type_.rpartition("::")
        forms = {"object": f"class {short};", "record": f"struct {short};", "enum": f"enum class {short} : int32_t;"}
        if kind in forms:
            spaces.setdefault(space, []).append(forms[kind])
    return "".join(f"namespace {space} {{\n" + "\n".join(lines) + "\n}\n" for space, lines in sorted(spaces.items()))


families: dict[str, list[dict[str, str]]] = {}
for event in tables.read("framework/events.tsv"):
    family, event["name"] = event["name"].split(".")
    event["payload"] = [one.strip() for one in event["payload"].split(",") if one]
    for one in event["payload"]:
        if one not in payloads:
            fail("events", f'{event["name"]} carries {one}, which payloads.tsv doesn\'t tell')
    families.setdefault(family, []).append(event)

for family, events in families.items():
    lines = declarations({one for event in events for one in event["payload"]})
    lines += f"\nnamespace framework::{family} {{\n" if lines else f"namespace framework::{family} {{\n"
    for event in events:
        types = ", ".join(argument(one) for one in event["payload"])
        lines += f'inline constexpr Event<{types}> {event["name"]}{{"{event["value"]}"}};\n'
    header(f"event/{family}.h", "Named events and what they carry: data/framework/events.tsv.",
           ['"framework/event/Event.h"', "", "<cstdint>", "<string>", "<vector>"], lines + f"}} // namespace framework::{family}\n")

header("reddot/RPath.h", "The paths of the client's red dots: data/framework/reddots.tsv.", ["<string_view>"],
       constants("RPath", "std::string_view", tables.read("framework/reddots.tsv"), "path"))

tables.write(files)
