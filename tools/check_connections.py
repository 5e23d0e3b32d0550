#!/usr/bin/env python3
"""Fails the build if something that a table or a central list names has no class or definition in the client: views,
models, controllers, named steps and red-dot handlers. Also if a named step is defined but never run."""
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
    classes = places(rf"(?m)^{macro}\((\w+)\)")
    if table == "views":  # one class can serve several
        classes |= places(r"\bUIID::(\w+)(?=[^;]*\bRegistry::Add\()")
    rows = (root / "data" / "framework" / f"{table}.tsv").read_text(encoding="utf-8").splitlines()[1:]
    errors += [f"data/framework/{table}.tsv: error: {name} has no class with {macro}({name})"
               for name in (row.split("\t")[0] for row in rows) if name not in classes]

steps = places(r"(?m)^(?:NAMED_STEP|NAMED_STEP_WITH|PUSH_STEP)\((\w+),\s*(\w+)")
run = listed_in(r"(?:RunSteps|HandOut<[\w:]+>)\([^{;]*\{([^}]*)\}")
errors += [f"error: the step {name} is run but not defined (client/services/NamedSteps.h)" for name in run - set(steps)]
errors += [f"{place}: error: no RunSteps list names the step {name}" for name, place in steps.items() if name not in run]

handlers = places(r"(?m)^RED_POINT_HANDLER\((\w+)\)")
errors += [f"error: RedPointHandlerManager.cpp lists {name}, which has no RED_POINT_HANDLER"
           for name in listed_in(r"RedPointHandlerOrder\[\] = \{([^}]*)\}") - set(handlers)]

print("\n".join(errors), file=sys.stderr, end="\n" if errors else "")
sys.exit(bool(errors))
