#!/usr/bin/env python3
"""Fails the build if a NotBuilt call names an existing method, or if a named step isn't connected."""
import pathlib
import re
import sys

root = pathlib.Path(sys.argv[1])
CLASS = re.compile(r"^(?:class|struct|namespace) (?:client::)?(\w+)[^;{]*\{\n(.*?)^\}", re.M | re.S)
EVERY_SINGLETON_HAS = {"", "Instance", "CreateInstance", "Release"}

sources = {path: re.sub(r"//.*", "", path.read_text(encoding="utf-8"))
           for path in sorted((root / "src" / "client").rglob("*")) if path.suffix in (".h", ".cpp")}
bodies: dict[str, str] = {}
for path, text in sources.items():
    if path.suffix == ".h":
        bodies.update(CLASS.findall(re.sub(r"^namespace (client|platform\S*) \{", "", text, flags=re.M)))
# EventTracker is generated, with a function for each row of the table.
event_rows = (root / "data" / "analytics" / "events.tsv").read_text(encoding="utf-8").splitlines()[1:]
bodies["EventTracker"] = " ".join(f"Track{name} StartTrack{name}" for name in (row.split("\t")[0] for row in event_rows))


def exists(call: str) -> bool:
    owner, _, member = call.partition(".")
    return owner in bodies and (member in EVERY_SINGLETON_HAS or bool(re.search(rf"\b{re.escape(member)}\b", bodies[owner])))


def matches(pattern: str):
    """Yields each match in the client's sources, with its file and line."""
    for path, text in sources.items():
        for match in re.finditer(pattern, text):
            yield f"{path.relative_to(root)}:{text.count(chr(10), 0, match.start()) + 1}", match


errors = [f"{place}: error: {match[1]} exists now; call it"
          for place, match in matches(r'NotBuilt\(\s*"([\w.]*\w)[" ]') if exists(match[1])]

defined = {f"{match[1]}.{match[2]}": place for place, match in matches(r"(?m)^(?:NAMED_STEP|NAMED_STEP_WITH|PUSH_STEP)\((\w+),\s*(\w+)")}
listed = {name: place for place, match in matches(r"(?:RunSteps|HandOut<[\w:]+>)\([^{;]*\{([^}]*)\}")
          for name in re.findall(r'"([\w.]+)"', match[1])}
errors += [f"{place}: error: {name} exists now; define its step (client/services/NamedSteps.h)"
           for name, place in listed.items() if name not in defined and exists(name)]
errors += [f"{place}: error: no RunSteps list names the step {name}" for name, place in defined.items() if name not in listed]

print("\n".join(errors), file=sys.stderr, end="\n" if errors else "")
sys.exit(bool(errors))
