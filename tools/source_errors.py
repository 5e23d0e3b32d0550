"""The errors that config_source.py and battle_source.py find in the sample world's files."""
import difflib
import pathlib

errors: list[str] = []


class Where:
    """The location of an error, and the function that reports it."""

    def __init__(self, path: pathlib.Path, text: str = ""):
        self.path, self.text = path, text

    def __truediv__(self, part: str) -> "Where":
        return Where(self.path, f"{self.text}{'.' if self.text and part[0] != '[' else ''}{part}")

    def fail(self, what: str) -> None:
        errors.append(f"{self.path}: {self.text}{': ' if self.text else ''}{what}")


def nearest(name: str, known) -> str:
    """Ends an error with the name that was probably meant, or with all names if there are only a few."""
    names = [str(one) for one in known]
    close = difflib.get_close_matches(str(name), names, 1, 0.7)
    if close:
        return f"; is it {close[0]}?"
    return f"; there are {', '.join(names)}" if 0 < len(names) <= 30 else ""
