#!/usr/bin/env python3
"""Fails the build if something that a table or a central list names has no class or definition in the client: views,
models, controllers and named steps. Also if a named step is defined but never run, if code opens a view that no table
names, or if a BASE_ENUM leaves out a member."""
import pathlib
import re
import sys

root = pathlib.Path(sys.argv[1])
sources = {path: re.sub(r"//.*", "", path.read_text(encoding="utf-8"))
           for path in sorted((root / "src" / "client").rglob("*")) if path.suffix in (".h", ".cpp")}


def places(pattern: str) -> dict[str, str]:
    """The names that the pattern's groups match (joined by dots), each with its file and line."""
    return {".".join(match.groups()): f"{path.relative_to(root)}:{text.count(chr(10), 0, match.start()) + 1}"
            for path, text in sources.items() for match in re.finditer(pattern, text)}


def listed_in(pattern: str) -> set[str]:
    return {name for text in sources.values() for match in re.finditer(pattern, text)
            for name in re.findall(r'"([\w.]+)"', match[1])}


errors = []
for table, macro in (("views", "VIEW"), ("models", "MODEL"), ("controllers", "CONTROLLER")):
    classes = places(rf"(?m)^{macro}\((\w+)[,)]")
    rows = (root / "data" / "framework" / f"{table}.tsv").read_text(encoding="utf-8").splitlines()[1:]
    names = [row.split("\t")[0] for row in rows]
    errors += [f"data/framework/{table}.tsv: error: {name} has no class with {macro}({name})"
               for name in names if name not in classes]
    errors += [f"{place}: error: {name} has no row in data/framework/{table}.tsv"
               for name, place in classes.items() if name not in names]
    if table == "views":  # a forward declaration is enough to open a view, so the compiler doesn't see a wrong name
        opened = places(r"\b(?:Instance\(\)\.(?:Show|Close|IsOpen|IsShowing)|UIID::GetID)<(?:client::)?(\w+)>")
        errors += [f"{place}: error: {name} is no view of data/framework/views.tsv"
                   for name, place in opened.items() if name not in names and name != "View"]

steps = places(r"(?m)^(?:NAMED_STEP|NAMED_STEP_WITH|PUSH_STEP)\((\w+),\s*(\w+)")
run = listed_in(r"(?:RunSteps|HandOut<[\w:]+>)\([^{;]*\{([^}]*)\}")
errors += [f"error: the step {name} is run but not defined (client/services/NamedSteps.h)" for name in run - set(steps)]
errors += [f"{place}: error: no RunSteps list names the step {name}" for name, place in steps.items() if name not in run]

def members(text: str) -> set[str]:
    return set(re.findall(r"(?:^|,)\s*(\w+)", text))


declared: dict[str, list[set[str]]] = {}
described = []
for path in sorted((root / "src").rglob("*")):
    text = path.read_text(encoding="utf-8") if path.suffix in (".h", ".cpp") else ""
    if "enum" not in text.lower():
        continue
    text = re.sub(r"//.*", "", text)
    for name, body in re.findall(r"\benum (?:class )?(\w+)\b[^;{]*\{([^}]*)\}", text):
        declared.setdefault(name, []).append(members(body))
    described += [(f"{path.relative_to(root)}:{text.count(chr(10), 0, match.start(1)) + 1}", match[1], members(match[2]))
                  for match in re.finditer(r"(?m)^\s*BASE_ENUM\((\w+),([^)]*)\)", text)]
for place, name, named in described:
    left_out = min((all_members - named for all_members in declared.get(name, [set()])), key=len)
    if left_out:
        errors.append(f"{place}: error: BASE_ENUM({name}) leaves out {', '.join(sorted(left_out))}")

print("\n".join(errors), file=sys.stderr, end="\n" if errors else "")
sys.exit(bool(errors))
