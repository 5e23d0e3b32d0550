"""python3 tools/art SOURCES FOLDER: runs every module in SOURCES and writes the assets that they define
(docs/platform.md)."""
import importlib
import sys
from pathlib import Path

import assets

sources, assets.folder = map(Path, sys.argv[1:3])
sys.path.append(str(sources))
for source in sorted(sources.rglob("*.py")):
    importlib.import_module(".".join(source.relative_to(sources).with_suffix("").parts))
