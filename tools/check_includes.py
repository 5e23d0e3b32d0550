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
# STUFF_LOOKS, UNLOCK_CONDITION, JUMPER, RED_POINT_HANDLER, ...). These files still look up; add none.
LOOKING_UP = (
    "GoodsCard|CellParts|RewardCell|RewardComHelper|StuffOrder|FlyStuffEffect|FlyTargets|FlyTokenRootView|GeneralRewardView|"
    "SettlementController|StuffDataUtility|Energy|BarHelpers|FodderBar|TopBar|TopBarCom|GuideActions|"
    "GuideController|GuideTrigger|QuestClaims|QuestController|QuestData|QuestGuideController|QuestGuideView|"
    "QuestItems"
)

# Rules within the client: (files that match, must not include headers that match, reason).
CLIENT_RULES = [
    (r"(services|archive|utility)/", r"client/(features|ui|app)/", "services, archives and utilities must not use features, views or stages"),
    (r"(features|session)/(?!.*/views/).*Model(_\w+)?\.(h|cpp)$", r"client/(ui/|.*/views/)|ui/", "a model must not use views"),
    (rf"features/(items|progress)/(?!.*/({LOOKING_UP})\.cpp$)", r"client/features/(?!items/|progress/)",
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
                for files, headers, why in CLIENT_RULES:
                    if re.match(files, file) and re.match(headers, line.split('"')[1]):
                        errors.append(f"{path.relative_to(root)}:{number}: error: {why}")

print("\n".join(errors), file=sys.stderr, end="\n" if errors else "")
sys.exit(bool(errors))
