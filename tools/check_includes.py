#!/usr/bin/env python3
"""Fails the build if a layer includes a header that it may not use, or if code would trigger a known compiler bug.

The layers and their dependencies are defined by the `layer(...)` lines of CMakeLists.txt.
"""
import pathlib
import re
import sys

root = pathlib.Path(sys.argv[1])
layers: dict[str, set[str]] = {}
for name, depends in re.findall(r"^layer\((\w+)(?: WHOLE)? DEPENDS([^)]*?)(?: (?:TEST_|BENCH_)?LIBS[^)]*)?\)", (root / "CMakeLists.txt").read_text(), re.M):
    known = {name}
    for other in depends.split():
        known |= layers[other]
    layers[name] = known

# GCC 12 destroys the captures of a lambda twice if it is written inside co_await or co_yield.
AWAITED_LAMBDA = re.compile(r"\bco_(?:await|yield)\b[^;{]*?\[([^\]\[]*)\]\s*(?:\(|\{|mutable)")
# It does the same to the strings and lists of an unnamed request: co_await Ask<...>({.Name = name}).
AWAITED_REQUEST = re.compile(r"\bco_(?:await|yield)\b[^;{]*\(\{\s*\.\w+ =")

# In features/, items/ and progress/ lie below the other areas, which register what those need to know of them (STUFF_KIND,
# STUFF_LOOKS, UNLOCK_CONDITION, JUMPER, RED_POINT_HANDLER, ...). They may listen to all events, which are constants. These
# files look up in other ways, too: (files, headers that they may include, reason).
LOOKING_UP = [
    (r"items/(stuff/SettlementController|topbar/views/TopBar)|progress/quests/", r"social/character/CharacterController",
     "the account's level is raised by quests and items, and decides which quests come next"),
    (r"items/(cells/(CellParts|RewardCell|RewardComHelper|StuffOrder)|cards/GoodsCard|stuff/StuffDataUtility)",
     r"heroes/(equipment|retinues|roster|stones|weapons)/", "only an item's own class knows its level, its owner and its order"),
    (r"items/fly/", r"hall/(bag|home)/", "icons fly to the bars and to the bag of the hall"),
    (r"items/topbar/views/TopBar", r"heroes/talents/|social/profile/|shop/purchase/CommodityHelper",
     "the bar opens the player's profile, resets the talents, and shows what a commodity costs"),
    (r"progress/guide/GuideActions", r"heroes/(roster|weapons)/", "finds the heroes at whom the tutorial points"),
    (r"progress/guide/GuideController", r"hall/home/HallNavItem", "the page that an event of the hall names"),
    (r"progress/quests/views/QuestGuideView", r"hall/newfeatures/", "the preview of levels is new until the first rise"),
]

# Rules within the client: (files that match, must not include headers that match, reason).
CLIENT_RULES = [
    (r"(services|archive|utility)/", r"client/(features|ui|app)/", "services, archives and utilities must not use features, views or stages"),
    (r"(features|session)/(?!.*/views/).*Model(_\w+)?\.(h|cpp)$", r"client/(ui/|.*/views/)|ui/", "a model must not use views"),
    (r"features/(items|progress)/", r"client/features/(?!items/|progress/|.*Events\.h$)",
     "items/ and progress/ must not use the areas above them"),
    (r"(?!app/)", r"client/app/\w+Stage\.h", "only app/ includes stages; use client/app/Stages.h"),
]

errors = []
for name, known in layers.items():
    for path in sorted((root / "src" / name).rglob("*")):
        if path.suffix not in (".h", ".cpp"):
            continue
        text = path.read_text(encoding="utf-8")
        for awaited in AWAITED_LAMBDA.finditer(text):
            if any(not re.match(r"this$|&", one.strip()) for one in awaited[1].split(",") if one.strip()):
                number = text.count("\n", 0, awaited.start()) + 1
                errors.append(f"{path.relative_to(root)}:{number}: error: give the lambda a name before it is awaited "
                              "(GCC 12 destroys its captures twice)")
        for awaited in AWAITED_REQUEST.finditer(text):
            if "//" in text[text.rfind("\n", 0, awaited.start()) + 1:awaited.start()]:
                continue
            number = text.count("\n", 0, awaited.start()) + 1
            errors.append(f"{path.relative_to(root)}:{number}: error: give the request a name before it is awaited "
                          "(GCC 12 destroys its strings and lists twice)")
        for number, line in enumerate(text.splitlines(), 1):
            included = re.match(r'\s*#\s*include\s+"(\w+)/', line)
            if included and included[1] in layers and included[1] not in known:
                errors.append(f"{path.relative_to(root)}:{number}: error: {name} may not include {included[1]}")
            if included and name == "client":
                file = path.relative_to(root / "src" / name).as_posix()
                header = line.split('"')[1]
                if any(re.match("features/(" + files + ")", file) and re.match("client/features/(" + headers + ")", header)
                       for files, headers, _ in LOOKING_UP):
                    continue
                for files, headers, why in CLIENT_RULES:
                    if re.match(files, file) and re.match(headers, header):
                        errors.append(f"{path.relative_to(root)}:{number}: error: {why}")

print("\n".join(errors), file=sys.stderr, end="\n" if errors else "")
sys.exit(bool(errors))
