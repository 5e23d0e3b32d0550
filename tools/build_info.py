#!/usr/bin/env python3
"""Writes the source version of a build, for the game's version line. The file isn't touched if nothing has changed.
Without git or a repository, the version is empty.

build_info.py FILE
"""
import json
import pathlib
import shutil
import subprocess
import sys


def git(*arguments: str) -> str:
    if not shutil.which("git"):
        return ""
    answer = subprocess.run(["git", *arguments], cwd=pathlib.Path(__file__).parent, capture_output=True, text=True)
    return answer.stdout.strip()


file = pathlib.Path(sys.argv[1])
text = json.dumps({
    "ref_name": git("rev-parse", "--abbrev-ref", "HEAD"),
    "commit_id": git("rev-parse", "HEAD"),
    "build_no": git("rev-list", "--count", "HEAD"),
    "build_time": git("log", "-1", "--format=%cI"),
})
if not file.exists() or file.read_text() != text:
    file.parent.mkdir(exist_ok=True)
    file.write_text(text)
