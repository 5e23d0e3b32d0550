#!/usr/bin/env python3
"""Copies the configuration's archives and the battle's tables, maps and trees to the folder from which the client loads
them, with a hash that identifies the configuration.

package_configuration.py ARCHIVES BATTLE CONFIGS
"""
import hashlib
import json
import pathlib
import shutil
import sys

source, battle, configs = map(pathlib.Path, sys.argv[1:])
files = sorted([source / "manifest.json", *source.glob("*.zip")])
(configs / "Config").mkdir(parents=True, exist_ok=True)
(configs / "Code").mkdir(exist_ok=True)
digest = hashlib.sha256()
for file in files:
    shutil.copy(file, configs / "Config")
    digest.update(file.read_bytes())
halves = [int.from_bytes(digest.digest()[at : at + 8], "big") for at in (0, 8)]
(configs / "Code" / "config_city_hash.txt").write_text("".join(f"{half}\n" for half in halves))

# The battle tables contained in each file.
FILES = {
    "Battle/SkillDataTable": ["skills", "effects"],
    "CharacterConfigTable": ["characters"],
    "Battle/BuffDataTable": ["buffs"],
    "Battle/RoomDataTable": ["rooms"],
    "Battle/DisplayTable": ["displays"],
    "Battle/AnimatorMappingTable": ["animations"],
    "Battle/MonsterGroupTable": ["monsterGroups"],
    "Battle/ShakeTable": ["shakes"],
}
tables = json.loads((battle / "tables.json").read_text())
(configs / "Battle").mkdir(exist_ok=True)
for name, parts in FILES.items():
    text = json.dumps({part: tables[part] for part in parts}, ensure_ascii=False)
    (configs / f"{name}.asset").write_text(text)
shutil.copytree(battle / "maps", configs / "Map", dirs_exist_ok=True)
shutil.copytree(battle / "trees", configs / "BehaviourTrees", dirs_exist_ok=True)
