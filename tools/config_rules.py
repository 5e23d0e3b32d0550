"""Consistency rules for the sample world's tables, against errors that block a player or make content unreachable.

References, lengths of parallel lists and the order of rows are checked by the schema. The rules here go beyond it. Each
one is a function that yields errors."""

from itertools import groupby

NUMBERS = {"Greater", "Less", "Equal", "NotEqual", "GreaterOrEqual", "LessOrEqual"}  # these use InputConstSet
EVENTS = {"RelicShop": "RoomRelicShop", "Therapist": "RoomHeal", "RelicChange": "RoomRelicChange", "WeaponEnhance": "RoomEnhancedSkill",
          "Select": "RoomChoice", "Challenge": "RoomChallenge", "Relay": "RoomRelay"}


class World:
    """The tables as written to the archive, with enumerations as numbers."""

    def __init__(self, tables: dict, enums: dict):
        self.tables, self.enums = tables, enums
        self.names = {name: {value: member for member, value in members.items()} for name, members in enums.items()}
        self.found = {}

    def __getattr__(self, name):
        return self.tables.get(name, [])

    def one(self, table: str, key, column: str = "ID"):
        if (table, column) not in self.found:
            self.found[table, column] = {row[column]: row for row in reversed(self.tables.get(table, []))}
        return self.found[table, column].get(key)

    def name(self, enumeration: str, value: int) -> str:
        return self.names[enumeration].get(value, str(value))


def places_of(kind: dict, floors: int) -> range | list:
    """The floors on which a room type can occur."""
    if kind["FillFewStages"]:
        return kind["FillFewStages"]
    if kind["RandomStagesStart"]:
        return range(kind["RandomStagesStart"], kind["RandomStagesEnd"] + 1)
    return range(kind["FillAllStagesStart"], kind["FillAllStagesEnd"] + 1) if kind["FillAllStagesStart"] else []


def floors_get_rooms(world):
    """A run ends at a floor without a room. Rooms can be used up, so assume the worst draws."""

    def fill(where, types, wanted):
        for kind in filter(None, (world.one("RoomType", one) for one in types)):
            rooms = [room for room, weight in zip(kind["Room"], kind["Weight"]) if weight > 0]
            again = any((world.one("Room", room) or {}).get("RepeatFill") for room in rooms)
            left = len(rooms)
            for place in places_of(kind, len(wanted)):
                if not 1 <= place <= len(wanted):
                    yield f"{where}: RoomType {kind['ID']} is for floor {place} of {len(wanted)}"
                elif not kind["RandomStagesStart"] or kind["FillFewStages"]:
                    placed = wanted[place - 1] if again else min(wanted[place - 1], left)
                    left -= placed
                    wanted[place - 1] -= placed
        for place, missing in enumerate(wanted, 1):
            if missing > 0:
                yield f"{where}: floor {place} may stay without a room"

    for mode in world.Mode:
        floors = [world.one("Floor", one) for one in range(mode["FirstFloor"], mode["LastFloor"] + 1)]
        if all(floors):
            yield from fill(f"Mode {mode['ID']}", mode["RoomType"], [floor["RoomNum"] for floor in floors])
    for rift in world.Rift:
        yield from fill(f"Rift {rift['ID']}", rift["RoomType"], [1] * rift["Length"])


def named_floors_get_their_rooms(world):
    """A room without RepeatFill is placed once, so a type that names more floors than rooms leaves the last ones out."""
    for kind in world.RoomType:
        rooms = [world.one("Room", one) for one, weight in zip(kind["Room"], kind["Weight"]) if weight > 0]
        if len(kind["FillFewStages"]) > len(rooms) and not any(room and room["RepeatFill"] for room in rooms):
            yield f"RoomType {kind['ID']}: names {len(kind['FillFewStages'])} floors, but its rooms fill {len(rooms)}"


def relics_come_before_swaps(world):
    pays_relic = world.enums["EffectiveCondition"]["PayRelic"]

    def sells_relics(event, _):
        return event == "RelicShop"

    def takes_relics(event, id):
        choice = event == "Select" and world.one("RoomChoice", id)
        return event == "RelicChange" or bool(choice) and pays_relic in choice["EffectiveCondition"]

    def rooms_with(kind, matches):
        """For each room of the type, whether one of its events matches."""
        rooms = filter(None, (world.one("Room", one) for one in kind["Room"]))
        return [any(matches(world.name("RoomClearEvent", type), id) for entry in room["RoomEvent"] for type, id in zip(entry["RoomEventType"], entry["EventID"])) for room in rooms]

    for mode in world.Mode:
        kinds = [kind for kind in (world.one("RoomType", one) for one in mode["RoomType"]) if kind]
        shops = [min(kind["FillFewStages"]) for kind in kinds if kind["FillFewStages"] and kind["Room"] and all(rooms_with(kind, sells_relics))]
        for kind in kinds:
            places = places_of(kind, mode["LastFloor"] - mode["FirstFloor"] + 1)
            if any(rooms_with(kind, takes_relics)) and places and min(places) < min(shops, default=99):
                yield f"RoomType {kind['ID']}: asks for relics on floor {min(places)} of Mode {mode['ID']}, before a shop has sold any"


def keepers_come(world):
    """An event whose StageDifficulty doesn't include the floor's difficulty never occurs, so its room stays empty."""
    reported = set()
    for mode in world.Mode:
        floors = [world.one("Floor", one) for one in range(mode["FirstFloor"], mode["LastFloor"] + 1)]
        for kind in filter(None, (world.one("RoomType", one) for one in mode["RoomType"])):
            difficulties = {one for place in places_of(kind, len(floors)) if place <= len(floors) and floors[place - 1] for one in floors[place - 1]["Difficulty"]}
            for room in filter(None, (world.one("Room", one) for one in kind["Room"])):
                for event in room["RoomEvent"]:
                    for type, id in zip(event["RoomEventType"], event["EventID"]):
                        table = EVENTS.get(world.name("RoomClearEvent", type))
                        row = table and world.one(table, id)
                        missing = row and sorted(difficulties - set(row["StageDifficulty"]))
                        if missing and (table, id) not in reported:
                            reported.add((table, id))
                            yield f"{table} {id}: StageDifficulty lacks {missing}, the difficulty of floors of Mode {mode['ID']} with Room {room['ID']}"


def errands_are_before_fights_in_rifts(world):
    """Anywhere else the player couldn't complete them, and the room's character wouldn't appear."""
    asks = world.enums["EffectiveCondition"]["AcceptQuest"]
    main_path = {room for mode in world.Mode for kind in filter(None, (world.one("RoomType", one) for one in mode["RoomType"])) for room in kind["Room"]}
    for room in world.Room:
        for event in room["RoomEvent"]:
            before = world.name("EventTiming", event["EventTimingType"]) == "StartEvent"
            for type, id in zip(event["RoomEventType"], event["EventID"]):
                choice = world.name("RoomClearEvent", type) == "Select" and world.one("RoomChoice", id)
                if choice and asks in choice["EffectiveCondition"] and (not before or room["ID"] in main_path):
                    yield f"Room {room['ID']}: RoomChoice {id} asks for an errand, which needs a StartEvent in a rift"


def side_rifts_are_drawn_nowhere_else(world):
    """A rift is closed when the player enters it a second time."""
    for rift in world.Rift:
        for mode in world.Mode:
            drawn = {id for column in range(1, 31) for id in mode[f"RiftSet{column}"]}
            for id in drawn & {rift["TwinRift"], *rift["SidewayRift"]}:
                yield f"Rift {rift['ID']}: leads to Rift {id}, which Mode {mode['ID']} also draws"


def relics_have_weights(world):
    cards = [len(list(rows)) for _, rows in groupby(sorted(row["CardID"] for row in world.Relic))]
    for table in ("RoomRelicShop", "RoomHeal", "RoomRelay"):
        for row in world.tables.get(table, []):
            if cards and row["CardWeight"] and len(row["CardWeight"]) < max(cards):
                yield f"{table} {row['ID']}: CardWeight has {len(row['CardWeight'])} entries, but a card up to {max(cards)} relics"


def quests_can_end(world):
    for quest in world.Quest:
        where = f"Quest {quest['ID']}"
        if quest["CompleteQuestCondition"] < 1:
            yield f"{where}: CompleteQuestCondition is how often it has to happen, at least 1"
        for place, condition in enumerate(quest["Condition"] + quest["FailCondition"]):
            operator = world.name("ConditionOperator", condition["Operator"])
            if operator in NUMBERS and not condition["InputConstSet"] and not condition["InputConstText"]:
                yield f"{where}: condition {place} compares with InputConstSet, which is empty"
        result = quest["Result"] or {"InputValue1": 0, "InputConst1": 0}
        covers = world.name("QuestResultValueType", result["InputValue1"]) == "CoverChange"
        if covers and not any(condition["QuestProgress"] for condition in quest["Condition"]):
            yield f"{where}: CoverChange takes its progress from the condition with QuestProgress, but there is none"
        amounts = {world.enums["QuestOccasion"][one] for one in ("TokenChange", "TokenChangeWithPostfix")}  # count as much as changed
        if not covers and result["InputConst1"] == 0 and not amounts & set(quest["Occasion"]):
            yield f"{where}: its Result adds nothing"


def passed_levels_are_noticed(world):
    """After a run, the client asks the server for the level's progress quests and for those that name QuitBattle."""
    passes, quits = (world.enums["QuestOccasion"][one] for one in ("PassLevel", "QuitBattle"))
    asked = {quest for level in world.Level for quest in level["ProgressQuestID"]}
    for quest in world.Quest:
        if passes in quest["Occasion"] and quits not in quest["Occasion"] and quest["ID"] not in asked:
            yield f"Quest {quest['ID']}: counts passed levels, but its Occasion lacks QuitBattle, so its reward appears late"


def levels_can_begin(world):
    top = {}
    for row in world.LevelChallenge:
        top.setdefault(row["ID"], {})[row["Level"]] = row["PP"]
    for level in world.Level:
        where = f"Level {level['ID']}"
        if not level["Modes"]:
            yield f"{where}: Modes is empty"
        if world.name("PlayMode", level["PlayMode"]) == "BossRush" and len(level["Modes"]) != 7:
            yield f"{where}: a boss rush has a mode for each day of the week, from Monday"
        for ids, levels in (("ContainChallengeID", "ContainChallengeLevel"), ("LevelChallengeID", "LevelChallengeIDMaxLv")):
            for id, number in zip(level[ids], level[levels]):
                if id in top and number not in top[id]:
                    yield f"{where}: LevelChallenge {id} has no level {number}"
        # The fight starts when the challenge points add up to exactly PPmax.
        sums = {0}
        for id, number in zip(level["LevelChallengeID"], level["LevelChallengeIDMaxLv"]):
            points = {0} | {value for one, value in top.get(id, {}).items() if one <= number}
            sums = {a + b for a in sums for b in points if a + b <= level["PPmax"]}
        if level["LevelChallengeID"] and level["PPmax"] not in sums:
            yield f"{where}: its challenges never make PPmax {level['PPmax']}"


def heroes_have_weapons(world):
    for hero in world.Hero:
        weapon = world.one("Weapon", hero["InitialWearWeaponID"])
        if weapon and weapon["WeaponType"] not in hero["WearWeaponType"]:
            yield f"Hero {hero['ID']}: the weapon that it begins with isn't of its WearWeaponType"


def rows_stand_together(world):
    for table, column in (("GuideTrigger", "Guide"), ("LevelChallenge", "ID")):
        groups = [one for one, _ in groupby(world.tables.get(table, []), lambda row: row[column])]
        for one in sorted({one for one in groups if groups.count(one) > 1}):
            yield f"{table}: the rows of {column} {one} have to stand together"


def windows_know_their_modules(world):
    """These windows use an activity's modules by index."""
    wanted = {
        "BeatActivity": ["Beat", "Quest", "Quest", "Quest", "Exchange"],
        "CatchMonster": ["CatchMonster", "Exchange", "Quest", "Quest", "Quest", "Quest"],
    }
    for row in world.ActivitySchedule:
        modules = [world.name("ActivityModule", one) for one in row["ActivityModules"]]
        order = wanted.get(world.name("ActivityUIType", row["UIType"]))
        if order and modules != order:
            yield f"ActivitySchedule {row['ID']}: its window takes the modules {', '.join(order)}, in this order"
    for row in world.RewardDraw:
        side = int(len(row["CardRewardGoodsID"]) ** 0.5)
        if side and len(row["RewardGoodsID"]) != 2 * side + 1:
            yield f"RewardDraw {row['ID']}: a card of {side} x {side} has {2 * side + 1} lines, each with a reward"


def first_and_last_rows(world):
    if world.CharacterAvatarframe and world.CharacterAvatarframe[-1]["Icon"]:
        yield "CharacterAvatarframe: the last row is no frame, without an icon"
    for side, name in world.names["LeftOrRightType"].items() if any(row["Priority"] for row in world.HallEntranceBtnControl) else []:
        main = [row for row in world.HallEntranceBtnControl if row["LeftOrRight"] == side and row["Priority"] == 0]
        if len(main) != 1:
            yield f"HallEntranceBtnControl: {len(main)} entries have Priority 0 on the {name.lower()}, which has one main entry"
    if world.RacingTrophyGroups and min(row["GroupNeedTrophy"] for row in world.RacingTrophyGroups) > 0:
        yield "RacingTrophyGroups: there is no group for players without trophies"


RULES = (floors_get_rooms, named_floors_get_their_rooms, relics_come_before_swaps, keepers_come, errands_are_before_fights_in_rifts, side_rifts_are_drawn_nowhere_else,
         relics_have_weights, quests_can_end, passed_levels_are_noticed, levels_can_begin, heroes_have_weapons,
         rows_stand_together, windows_know_their_modules, first_and_last_rows)


def faults(tables: dict, enums: dict) -> list[str]:
    world = World(tables, enums)
    return [fault for rule in RULES for fault in rule(world)]
