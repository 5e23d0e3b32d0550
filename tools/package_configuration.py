#!/usr/bin/env python3
"""Puts the configuration's archives where the client loads them from, with a hash by which builds tell them apart.

package_configuration.py ARCHIVES CONFIGS
"""
import hashlib
import pathlib
import shutil
import sys

source, configs = map(pathlib.Path, sys.argv[1:])
files = sorted([source / "manifest.json", *source.glob("*.zip")])
(configs / "Config").mkdir(parents=True, exist_ok=True)
(configs / "Code").mkdir(exist_ok=True)
digest = hashlib.sha256()
for file in files:
    shutil.copy(file, configs / "Config")
    digest.update(file.read_bytes())
halves = [int.from_bytes(digest.digest()[at : at + 8], "big") for at in (0, 8)]
(configs / "Code" / "config_city_hash.txt").write_text("".join(f"{half}\n" for half in halves))
