#!/usr/bin/env python3
"""Generates the tables of views, controllers and models from data/framework/."""
import sys

import tables

files: dict[str, str] = {}


def fail(table: str, message: str) -> None:
    sys.exit(f"data/framework/{table}.tsv: error: {message}")


# Views: one row each, with the models that they listen to while open. A view's id is the position of its row.
models = [row["name"] for row in tables.read("framework/models.tsv")]
views = tables.read("framework/views.tsv")
components = {(package, item["item"]) for package, described in tables.ui_packages().items() for item in described["items"]}
for view in views:
    if (view["package"], view["component"]) not in components:
        fail("views", f'{view["name"]}: data/ui has no component "{view["package"]}/{view["component"]}"'
                      " (tabs separate the columns)")
    if not view["order"].isdigit():
        fail("views", f'{view["name"]}: the order is a number, 999 for most, not "{view["order"]}"'
                      " (a tab stands for each empty column)")


def listened_models(view: dict[str, str]) -> str:
    found = view["models"].split()
    for name in found:
        if name not in models:
            fail("views", f'{view["name"]} names {name}, which isn\'t in models.tsv')
    values = ", ".join(f'"{name}"' for name in found)
    lists.append(f'constexpr std::string_view {view["name"]}_models[] = {{{values}}};\n' if found else "")
    return f'{view["name"]}_models' if found else "{}"


lists: list[str] = []
rows = ""
for view in views:
    group = view["group"] if view["group"].isalpha() else f'Group{{{view["group"]}}}'
    group = f"Group::{group}" if group.isalpha() else group
    flags = view["flags"] or "0"
    rows += (f'    {{"{view["name"]}", {{"{view["package"]}", "{view["component"]}", {flags}, {{{group}, {view["order"]}}}}}, '
             f"{listened_models(view)}}},\n")
files["mvc/ViewTable.cpp"] = f"""// The declarations of the client's views: data/framework/views.tsv.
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
controllers = ""
for row in tables.read("framework/controllers.tsv"):
    if row["model"] and row["model"] not in models:
        fail("controllers", f'{row["name"]} names {row["model"]}, which isn\'t in models.tsv')
    if not row["priority"].isdigit():
        fail("controllers", f'{row["name"]}: the priority is a number, 10000 if the order doesn\'t matter')
    controllers += f'    {{"{row["name"]}", "{row["model"]}", {row["priority"]}}},\n'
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

tables.write(files)
