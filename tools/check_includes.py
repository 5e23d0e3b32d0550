#!/usr/bin/env python3
"""Fails the build if a layer or an area of the client includes a header that it may not use.

The layers and their dependencies are defined by the `layer(...)` lines of CMakeLists.txt, the order of the areas below.
--update writes the list of exceptions anew, after files were renamed or lost an include.
"""
import pathlib
import re
import sys

root = pathlib.Path(__file__).resolve().parents[1]
layers: dict[str, set[str]] = {}
for name, depends in re.findall(r"^layer\((\w+)(?: [A-Z_]+)* DEPENDS([^)]*?)(?: (?:TEST_|BENCH_)?LIBS[^)]*)?\)", (root / "CMakeLists.txt").read_text(), re.M):
    known = {name}
    for other in depends.split():
        known |= layers[other]
    layers[name] = known

# The client's areas, the highest first: an area may include those below it in this list, but not those above it.
AREAS = [
    "app", "ui/boot", "presentation", "ui/battle", "run",
    "shop", "hall", "daily", "adventure", "social", "heroes", "progress", "items",
    "sdk", "analytics", "debug", "session", "ui/common", "archive", "services", "utility",
]
# All areas may include constants, and the functions that app/ declares for them.
FOR_ALL_AREAS = re.compile(r".*Events\.h$|app/(Stages|Restart)\.h$")
# The files that include a higher area all the same: one "FILE AREA" a line. Nothing new belongs there. The folder of a
# file doesn't count, so it can move.
EXCEPTIONS = root / "tools" / "upward_includes.txt"

# Further rules within the client: (files that match, must not include headers that match, reason).
CLIENT_RULES = [
    (r"(features|session)/(?!.*/views/).*Model(_\w+)?\.(h|cpp)$", r"client/(ui/|.*/views/)|ui/", "a model must not use views"),
    (r"(?!app/)", r"client/app/\w+Stage\.h", "only app/ includes stages; use client/app/Stages.h"),
]


def area_of(path: str) -> str | None:
    return next((area for area in AREAS if path.removeprefix("features/").startswith(area + "/")), None)


def key(exception: str) -> tuple[str, str]:
    file, area = exception.split()
    return pathlib.PurePath(file).stem, area


errors = []
exceptions = EXCEPTIONS.read_text(encoding="utf-8").splitlines()
known_exceptions = set(map(key, exceptions))
upward = set()
updates = "--update" in sys.argv
for name, known in layers.items():
    for path in sorted((root / "src" / name).rglob("*")):
        if path.suffix not in (".h", ".cpp"):
            continue
        text = path.read_text(encoding="utf-8")
        for number, line in enumerate(text.splitlines(), 1):
            included = re.match(r'\s*#\s*include\s+"(\w+)/', line)
            if included and included[1] in layers and included[1] not in known:
                errors.append(f"{path.relative_to(root)}:{number}: error: {name} may not include {included[1]}")
            if included and name == "client":
                file = path.relative_to(root / "src" / name).as_posix()
                header = line.split('"')[1]
                local = header.removeprefix("client/")
                area, other = area_of(file), area_of(local)
                if "/" in file and not area:
                    errors.append(f"{path.relative_to(root)}: error: give its folder a place in AREAS (tools/check_includes.py)")
                elif area and other and AREAS.index(other) < AREAS.index(area) and not FOR_ALL_AREAS.match(local):
                    exception = f"{file.removeprefix('features/')} {other}"
                    upward.add(exception)
                    if key(exception) not in known_exceptions and not updates:
                        errors.append(f"{path.relative_to(root)}:{number}: error: {area}/ lies below {other}/: send an event, let "
                                      f"{other}/ register what is needed here, or move the code up (docs/client.md, Areas)")
                for files, headers, why in CLIENT_RULES:
                    if re.match(files, file) and re.match(headers, header):
                        errors.append(f"{path.relative_to(root)}:{number}: error: {why}")

unused = known_exceptions - set(map(key, upward))
if updates:
    EXCEPTIONS.write_text("".join(line + "\n" for line in sorted(upward)), encoding="utf-8")
    print(f"{EXCEPTIONS.name}: {len(exceptions)} exceptions before, {len(upward)} now")
elif unused and not errors:
    print(f"{len(unused)} exceptions are no longer needed. To remove them: tools/check_includes.py --update")

print("\n".join(errors), file=sys.stderr, end="\n" if errors else "")
sys.exit(bool(errors))
