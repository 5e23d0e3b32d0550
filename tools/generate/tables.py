"""Shared by the generators: reads tab-separated tables and the descriptions of UI packages, and writes files only if
their text has changed."""
import json
import pathlib
import sys

ROOT = pathlib.Path(__file__).resolve().parents[2]


def read(path: str) -> list[dict[str, str]]:
    """Returns the rows of data/PATH as dicts by column name."""
    head, *rows = (ROOT / "data" / path).read_text(encoding="utf-8").splitlines()
    names = head.split("\t")
    table = []
    for number, row in enumerate(rows, 2):
        cells = row.split("\t")
        if len(cells) > len(names):
            sys.exit(f"data/{path}:{number}: error: more cells than columns")
        table.append(dict(zip(names, cells + [""] * (len(names) - len(cells)))))
    return table


def ui_packages() -> dict[str, dict]:
    """Returns the descriptions of the UI packages by name: data/ui/PACKAGE/PACKAGE.json."""
    packages = {}
    for path in sorted((ROOT / "data" / "ui").glob("*/*.json")):
        if path.stem == path.parent.name and path.stem != "Theme":
            try:
                packages[path.stem] = json.loads(path.read_text(encoding="utf-8"))
            except json.JSONDecodeError as error:
                sys.exit(f"{path.relative_to(ROOT)}:{error.lineno}: error: {error.msg}")
    return packages


def write(files: dict[str, str]) -> None:
    """With --list prints the names of the files, otherwise writes them to the given folder."""
    if sys.argv[1] == "--list":
        print("\n".join(files))
        return
    for name, text in files.items():
        path = pathlib.Path(sys.argv[1]) / name
        if path.exists() and path.read_text(encoding="utf-8") == text:
            continue
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_text(text, encoding="utf-8")
