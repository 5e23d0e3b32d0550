"""python3 tools/art FOLDER: runs every module of data/art/ and writes the assets that they describe (docs/platform.md)."""
import importlib
import sys
from pathlib import Path

import assets

sources = assets.ROOT / "data" / "art"
sys.path.append(str(sources))
assets.folder = Path(sys.argv[1])
for source in sorted(sources.rglob("*.py")):
    importlib.import_module(".".join(source.relative_to(sources).with_suffix("").parts))
