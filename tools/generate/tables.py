"""What the generators share: reading tables with tabs, and writing a file only when its text changes."""
import pathlib
import sys

ROOT = pathlib.Path(__file__).resolve().parents[2]


def read(path: str) -> list[dict[str, str]]:
    """The rows of data/PATH by column name."""
    head, *rows = (ROOT / "data" / path).read_text(encoding="utf-8").splitlines()
    names = head.split("\t")
    table = []
    for number, row in enumerate(rows, 2):
        cells = row.split("\t")
        if len(cells) > len(names):
            sys.exit(f"data/{path}:{number}: error: more cells than columns")
        table.append(dict(zip(names, cells + [""] * (len(names) - len(cells)))))
    return table


def write(files: dict[str, str]) -> None:
    """Answers --list with the files' names; otherwise writes them below the folder given."""
    if sys.argv[1] == "--list":
        print("\n".join(files))
        return
    for name, text in files.items():
        path = pathlib.Path(sys.argv[1]) / name
        if path.exists() and path.read_text(encoding="utf-8") == text:
            continue
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_text(text, encoding="utf-8")
