#!/usr/bin/env python3
"""Generates the typed classes of the UI packages from the descriptions data/ui/PACKAGE/PACKAGE.json.

Each package gets a header with a class for each item, the binding of their members, and the binder that registers
them.
Some packages share a source file, because the common includes take a second to compile for each file.
Objects are built from the same descriptions and members are bound by their order there, so classes always match
objects.

An item with "logic": true has a hand-written class UI_Item in a higher layer. Its first base class must be the
generated UI_ItemBase, which contains the members (src/platform/ui/Completion.h)."""
import re
import sys

from tables import ui_packages, write

KINDS = {
    "component": "Component", "button": "Button", "progressbar": "ProgressBar", "slider": "Slider", "combobox": "ComboBox",
    "list": "List", "text": "TextField", "richtext": "RichTextField", "input": "TextInput", "loader": "Loader", "image": "Image",
    "movieclip": "MovieClip", "graph": "Graph", "group": "ui::Group",
}
ITEMS_A_FILE = 220
files = {}
classes, binders = [], []  # includes and text of each source file
room = 0


def check(packages: dict[str, dict]) -> None:
    """Stops at a mistake in a description that would otherwise show up as a compiler error, or as a wrong window."""
    def fail(place: str, message: str) -> None:
        sys.exit(f"data/ui/{place}: error: {message}")

    owners: dict[str, str] = {}
    known = {f'{name}/{item.get("item")}' for name, package in packages.items() for item in package["items"]}
    for name, package in packages.items():
        if package.get("package") != name:
            fail(name, f'"package" must be "{name}"')
        package_id = package.get("id", "")
        if not re.fullmatch("[a-z0-9]{8}", package_id) or package_id in owners:
            fail(name, 'the package needs an "id" that no other has: any 8 small letters and digits')
        owners[package_id] = name
        ids: dict[str, str] = {}
        for item in package["items"]:
            place = f'{name}/{item.get("item", "")}'
            if "item" not in item or "id" not in item:
                fail(place, 'an item needs its name as "item", and any small letters and digits as "id"')
            if item["id"] in ids:
                fail(place, f'has the id {item["id"]} of {ids[item["id"]]}')
            ids[item["id"]] = item["item"]
            for child in [{"name": "a base", "kind": item.get("base", "component")}, *item.get("children", [])]:
                if "name" not in child or "kind" not in child:
                    fail(place, f'a child needs a "name" and a "kind": {child}')
                kind = child["kind"]
                if kind not in KINDS and not (kind.startswith("UI_") and f"{name}/{kind[3:]}" in known):
                    fail(place, f'has {child["name"]} of the unknown kind {kind}')
                if child.get("item", "") not in known | {""}:
                    fail(place, f'{child["name"]} is made from the unknown item {child["item"]}')


def members_of(item: dict) -> list[tuple[str, str, str]]:
    """The type, name and binding of each member, in the order of the description."""
    members = []
    for section, kind in (("controllers", "Controller"), ("children", None), ("transitions", "Transition")):
        for index, one in enumerate(item.get(section, [])):
            type_name = kind or KINDS.get(one["kind"], one["kind"])
            call = f'BindMember(m_{one["name"]}, {index})'
            if type_name.startswith("UI_"):
                call = f'm_{one["name"]} = static_cast<{type_name}*>(ComponentMember({index}, "{type_name}"))'
            members.append((type_name, f'm_{one["name"]}', call))
    return members


def generate(package: dict) -> None:
    name = package["package"]
    items = [item for item in package["items"] if not item.get("plain")]
    header, source = [], []
    for item in items:
        class_name = f'UI_{item["item"]}' + ("Base" if "logic" in item else "")
        members = members_of(item)
        width = max([len(kind) for kind, _, _ in members], default=0) + 8
        header += [f'\nclass {class_name} : public {KINDS[item.get("base", "component")]} {{', "public:",
                   f'    static constexpr std::string_view URL = "ui://{package["id"]}{item["id"]}";']
        header += [f'    {f"Maybe<{kind}>".ljust(width)}{member};' for kind, member, _ in members]
        if members:
            header += ["", "protected:", "    void OnConstruct() override;"]
            source += [f"\nvoid {class_name}::OnConstruct() {{"] + [f"    {call};" for _, _, call in members] + ["}"]
        header += ["};"]

    space = f"namespace platform::ui::{name} {{\n"
    end = f"\n}} // namespace platform::ui::{name}\n"
    declared = "\n".join(f'class UI_{item["item"]};' for item in items)
    files[f"{name}.h"] = (f'// The component classes of the UI package {name}.\n#pragma once\n\n#include "platform/ui/Members.h"\n\n{space}\n'
                          f'{declared}\n{chr(10).join(header)}\n\n// BindAll makes the package create these items as their classes.\n'
                          f"struct {name}Binder {{\n    static void BindAll();\n}};\n{end}")

    global room
    if room <= 0:
        classes.append(([], []))
        binders.append((['#include "platform/ui/Package.h"'], []))
        room = ITEMS_A_FILE
    room -= len(items)
    calls = "".join(f'    Package::Register<UI_{item["item"]}{"Base" if "logic" in item else ""}>("UI_{item["item"]}");\n' for item in items)
    classes[-1][0].append(f'#include "ui/{name}.h"')
    classes[-1][1].append(f"{space}{chr(10).join(source)}\n{end}")
    binders[-1][0].append(f'#include "ui/{name}.h"')
    binders[-1][1].append(f"{space}\nvoid {name}Binder::BindAll() {{\n{calls}}}\n{end}")


packages = ui_packages()
check(packages)
for described in packages.values():
    generate(described)
names = [name.removesuffix(".h") for name in files]
files["AllPackages.h"] = """// All UI packages, and the functions that register their classes.
#pragma once

#include <span>
#include <string_view>

namespace platform::ui {

struct PackageBinder {
    std::string_view package;
    void (*bindAll)();
};
extern const std::span<const PackageBinder> AllPackages;

} // namespace platform::ui
"""
declared = "\n".join(f"namespace {name} {{\nstruct {name}Binder {{\n    static void BindAll();\n}};\n}} // namespace {name}" for name in names)
rows = "\n".join(f'    {{"{name}", &{name}::{name}Binder::BindAll}},' for name in names)
files["AllPackages.cpp"] = f"""#include "ui/AllPackages.h"

namespace platform::ui {{

{declared}

static constexpr PackageBinder Packages[] = {{
{rows}
}};
constinit const std::span<const PackageBinder> AllPackages = Packages;

}} // namespace platform::ui
"""
for kind, sources in (("Classes", classes), ("Binders", binders)):
    for number, (includes, texts) in enumerate(sources, 1):
        files[f"{kind}{number}.cpp"] = "\n".join(includes) + "\n\n" + "\n".join(texts)
write(files)
