"""Consistency rules for the sample world's tables, against errors that block a player or make content unreachable.

References, lengths of parallel lists and the order of rows are checked by the schema. The rules here go beyond it. Each
one is a function that yields errors."""

import re
from itertools import groupby

import config_worth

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


def things_have_names(world):
    """Tables where most rows have no name don't need one."""
    for table, rows in world.tables.items():
        named = [row for row in rows if isinstance(row.get("Name"), dict)] if isinstance(rows, list) else []
        nameless = [row for row in named if not row["Name"]["ID"]]
        if len(nameless) < len(named) / 2:
            yield from (f"{table} {row.get('ID')}: has no Name" for row in nameless)


def texts_are_finished(world):
    """Players see texts as they are, so formulas, formats and escapes of other tools would stay visible."""
    for row in world.Localization:
        for text in (row["ChineseSimplified"], row["English"]):
            if re.search(r"=[\[(\w]|%[dsf]\b|\\n", text):
                yield f'Localization {row["ID"]}: "{text}" contains a formula, a format or an escape'


def tracks_end_within_their_limits(world):
    """An exchange counts towards its track of rewards, but only as often as it is allowed."""
    for row in world.ExchangeActivity:
        for tier in world.ActivityCumulativeReward:
            if tier["ID"] == row["ResetCumulativeID"] and tier["NeedValue"] > row["MaxNum"]:
                yield f"ExchangeActivity {row['ID']}: allows exchange {row['ExchangeID']} {row['MaxNum']} times, but rewards {tier['NeedValue']}"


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


def free_levels_pay_once(world):
    """What a run brings each time would come without end from a level that costs nothing. Quests reward the first time."""
    for row in world.Level:
        goods = set(row["GetGoodsType"]) - {world.enums["GoodsType"]["CardRelic"]}
        if row["EnergyCostRepeat"] <= 0 and (goods or row["JackpotID"]):
            yield f"Level {row['ID']}: costs nothing, but brings something each time"


def gear_cap(world) -> int:
    """How far the best gear that players find can be strengthened."""
    found = {level for row in world.EquipBase for level, weight in zip(row["RandLv"], row["RandLvWeight"]) if weight > 0} | {row["Lv"] for row in world.EquipStaticBase}
    return max((row["StrengthenLvMax"] for row in world.EquipLvData if row["Lv"] in found), default=0)


def recommendations_can_be_reached(world):
    """A run raises all heroes to the level of the first, so growing a second one doesn't help. The talents are those of
    all heroes, but not those on the board that they share."""
    boards = {row["TalentSetID"] for row in world.Hero}
    talents = sum(row["TalentGroupID"] in boards for row in world.TalentSet)
    most = {"RecommendHeroNum": 1, "RecommendTalentFodderNum": talents, "RecommendEquipStrengthenLv": gear_cap(world)}
    for level in world.Level:
        for column, limit in most.items():
            wanted = level[column] if isinstance(level[column], int) else (level[column] or {"Max": 0})["Max"]
            if wanted > limit:
                yield f"Level {level['ID']}: {column} is {wanted}, but only {limit} can count"


def records_of(value):
    """Each record in a table's rows, at any depth."""
    if isinstance(value, dict):
        yield value
    for one in value.values() if isinstance(value, dict) else value if isinstance(value, list) else ():
        yield from records_of(one)


def given_goods(world, table) -> set[tuple]:
    """Type and id of all goods that the table's rows name in columns such as GetGoodsType and GetGoodsID."""
    found = set()
    for record in records_of(world.tables.get(table, [])):
        for column in record:
            ids = record.get(column[:-4] + "ID", record.get(column[:-4] + "Id")) if column.endswith("GoodsType") else None
            if ids is not None:
                found |= set(zip(*(one if isinstance(one, list) else [one] for one in (record[column], ids))))
    return found


def what_is_still_to_find_can_be_found(world):
    """Windows show portraits and frames that the player lacks as still to find."""
    if not world.Global:
        return
    given = set().union(*(given_goods(world, table) for table in ("Quest", "Bag", "GiftPackBasics", "ShopCommodity", "CumulativeAchievementPoints")))
    for kind, first in (("CharacterPortrait", "InitialPortrait"), ("CharacterAvatarframe", "InitialAvatarframe")):
        for row in world.tables.get(kind, []):
            if row["ID"] not in world.Global[first] and (world.enums["GoodsType"][kind], row["ID"]) not in given:
                yield f"{kind} {row['ID']}: nothing gives it"


def materials_say_where_they_come_from(world):
    """On their cards, and outfits on their hero's page."""
    given = set().union(*(given_goods(world, table) for table in ("Level", "Quest", "Bag", "GiftPackBasics", "ShopCommodity", "ExchangeActivity")))
    for kind, column in (("Fodder", "UIJumpWnds"), ("HeroSkin", "UIJumpWnd")):
        for row in world.tables.get(kind, []):
            if not row[column] and (world.enums["GoodsType"][kind], row["ID"]) in given:
                yield f"{kind} {row['ID']}: has no {column}, which tell the player where to get it"


def random_gear_is_given(world):
    given = set().union(*(given_goods(world, table) for table in ("Quest", "Bag", "GiftPackBasics", "ShopCommodity")))
    for row in world.EquipBase:
        if (world.enums["GoodsType"]["Equip"], row["ID"]) not in given:
            yield f"EquipBase {row['ID']}: nothing gives it"


def heroes_can_wake_up(world):
    """A hero's dream pieces come from a machine that gives the hero again, from a shop that refreshes, or add up to enough."""
    fodder, hero_type = (world.enums["GoodsType"][one] for one in ("Fodder", "Hero"))
    refreshed = [commodity for shop in world.Shop if set(shop["RefreshType"]) - {0} for id in shop["ShopCatalogueID"]
                 for commodity in (world.one("ShopCatalogue", id) or {"CommodityID": []})["CommodityID"]]
    sold = {(row["GoodsType"], row["GoodsId"]) for row in world.ShopCommodity if row["ID"] in refreshed}
    drawn = given_goods(world, "Bag")
    for hero in world.Hero:
        steps = [step for step in (world.one("HeroAwaken", id) for id in hero["AwakenID"]) if step]
        for wanted in {goods for step in steps for goods in zip(step["NeedGoodsType"], step["NeedGoodsID"]) if goods[0] == fodder}:
            need = sum(num for step in steps for *goods, num in zip(step["NeedGoodsType"], step["NeedGoodsID"], step["NeedGoodsNum"]) if tuple(goods) == wanted)
            once = sum(num for quest in world.Quest for *goods, num in zip(quest["GetGoodsType"], quest["GetGoodsID"], quest["GetGoodsNum"]) if tuple(goods) == wanted)
            if once < need and wanted not in sold | drawn and (hero_type, hero["ID"]) not in drawn:
                yield f"Hero {hero['ID']}: waking up takes {need} of Fodder {wanted[1]}, but there are {once}, and no more come"


def stars_fill_their_own_boxes(world):
    """A region's boxes count the stars of one difficulty, a star for each errand of its levels."""
    condition_types = world.enums["QuestConditionType"]
    for row in world.RegionDifficulty:
        region = world.one("Region", row["ID"])
        levels = [level for level in (world.one("Level", id) for id in (region or {"LevelID": []})["LevelID"]) if level]
        stars = sum(len(level["DPQuestID"]) for level in levels if level["Difficulty"] == row["Difficulty"])
        mixed = any(level["DPQuestID"] and level["Difficulty"] != row["Difficulty"] for level in levels)
        for quest in filter(None, (world.one("Quest", id) for id in row["DifficultyQuest"])):
            if quest["CompleteQuestCondition"] > stars:
                yield f"Quest {quest['ID']}: wants {quest['CompleteQuestCondition']} stars, but the levels of Region {row['ID']} have {stars}"
            if mixed and condition_types["Difficulty"] not in (condition["InputValue1"] for condition in quest["Condition"]):
                yield f"Quest {quest['ID']}: counts the stars of all difficulties of Region {row['ID']}"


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


def goods(row, *columns) -> list[tuple]:
    """Items of parallel columns: their type, id and, if there is a third column, number."""
    return list(zip(*(row[column] for column in columns)))


def prizes_of(world, ids) -> dict[tuple, float]:
    """What the jackpots can give, by type, id and number, with its chance in one draw; guaranteed prizes have none."""
    found, waiting, seen = {}, [(one, 1) for one in ids if one], set()
    while waiting:
        id, share = waiting.pop()
        jackpot = world.one("Jackpot", id)
        if not jackpot or id in seen:
            continue
        seen.add(id)
        total = sum(jackpot["BagWeight"]) or 1
        bags = [(bag, share) for bag in jackpot["FixedBagID"]] + [(bag, share * weight / total) for bag, weight in zip(jackpot["BagID"], jackpot["BagWeight"])]
        for token, amount in zip(jackpot["TokenType"], jackpot["TokenNum"]):
            found[world.enums["GoodsType"]["Token"], token, amount["Max"]] = share
        for bag, chance in bags:
            rows = [row for row in world.Bag if row["ID"] == bag]
            for row in rows:
                key = row["GoodsType"], row["GoodsId"], row["GoodsNumber"]
                found[key] = found.get(key, 0) + chance * row["GoodsWeight"] / sum(one["GoodsWeight"] for one in rows)
        waiting += [(change["JackpotID"], 0) for change in jackpot["LuckChange"]]
    return found


def draws_show_what_they_give(world):
    def compare(where, shown, given, complete=True):
        size = min((len(one) for one in shown), default=2)
        given = {one[:size] for one in given}
        text = lambda one: " ".join([world.name("GoodsType", one[0]), *map(str, one[1:])])
        yield from (f"{where}: shows {text(one)}, which it never gives" for one in sorted(set(shown) - given))
        if complete:
            yield from (f"{where}: gives {text(one)}, which it doesn't show" for one in sorted(given - set(shown)))

    for jackpot in world.Jackpot:
        where, given = f"Jackpot {jackpot['ID']}", prizes_of(world, [jackpot["ID"]])
        if jackpot["ShowDropID"]:
            columns = ["ShowDropType", "ShowDropID"] + ["PreviewGoodsNum"] * bool(jackpot["PreviewGoodsNum"])
            yield from compare(where, goods(jackpot, *columns), given)
            for one, chance in zip(goods(jackpot, *columns), jackpot["DrawGoodsProbability"]):
                if abs(given.get(one, chance) - chance) > 0.0005:
                    yield f"{where}: says that {one[1]} comes with {chance:.1%}, but its bags say {given[one]:.1%}"
    for machine in world.Gashapon:
        where = f"Gashapon {machine['ID']}"
        given = prizes_of(world, [machine["JackPotID"]])
        for kind in ("Preview", "Up"):
            yield from compare(where, goods(machine, f"{kind}GoodsType", f"{kind}GoodsID"), given, complete=False)
        listed = []
        for text, type, id in zip(machine["ProbabilityText"], machine["ProbabilityShowGoodsType"], machine["ProbabilityShowGoodsID"]):
            pack = type == world.enums["GoodsType"]["GiftPack"] and world.one("GiftPackBasics", id)
            group = goods(pack, "GoodsType", "GoodsId") if pack else [(type, id)]
            chance = f"{sum(share for one, share in given.items() if one[:2] in group):.0%}"
            words = (world.one("Localization", text["ID"]) or {"English": chance})["English"]
            if chance != "0%" and chance not in words:
                yield f"{where}: comes with {chance}, but its text says {words!r}"
            listed += group
        yield from compare(where, listed, given)
    for draw in world.ShopDraw:
        layers = [one for layer in range(1, 7) for one in goods(draw, f"ShowGoodsType{layer}", f"ShowGoodsID{layer}")]
        yield from compare(f"ShopDraw {draw['ID']}", layers, prizes_of(world, [draw["JackpotID"]]))
    for draw in world.RewardDraw:
        if world.name("RewardDrawType", draw["Type"]) == "Jackpot":
            given = prizes_of(world, [draw["JackpotID"]])
            yield from compare(f"RewardDraw {draw['ID']}", goods(draw, "RewardGoodsType", "RewardGoodsID", "RewardGoodsNum"), given)
    for pack in world.GiftPackBasics:
        for id in pack["JackpotID"]:
            if not (world.one("Jackpot", id) or {"ShowDropID": [0]})["ShowDropID"]:
                yield f"GiftPackBasics {pack['ID']}: draws from Jackpot {id}, which shows nothing"


def gifts_fit_their_windows(world):
    gift = world.GiftBagFirstCharge or {}
    for day, (column, places) in enumerate((("GetGoodsID", 2), ("GetGoodsID1", 1), ("GetGoodsID2", 1)), 1):
        if len(gift.get(column, [])) > places:
            yield f"GiftBagFirstCharge: gives {len(gift[column])} things on day {day}, but its window shows {places}"
    for row in world.GrowthReward:
        if len(row["GoodsId"]) > 1:
            yield f"GrowthReward {row['GradeID']} {row['ID']}: gives {len(row['GoodsId'])} things, but its window shows the first"
    for id in (id for row in world.QuestAchievement for id in row["QuestID"]):
        quest = world.one("Quest", id)
        if quest and len(quest["GetGoodsID"]) > 1:
            yield f"Quest {id}: gives {len(quest['GetGoodsID'])} things, but the window of achievements shows the first"


def each_draw_counts_towards_guaranteed_prizes(world):
    """Otherwise a prize comes later than the window says. A draw that gives the prize itself needn't count."""
    for jackpot in world.Jackpot:
        prizes = {one: world.one("Jackpot", one) for one in sorted({change["JackpotID"] for change in jackpot["LuckChange"]})}
        counted = {(change["BagID"], change["JackpotID"]) for change in jackpot["LuckChange"] if change["LuckPoint"] > 0}
        drawn = [(0, bag) for bag in jackpot["BagID"]] + [(one, bag) for one, prize in prizes.items() if prize for bag in prize["FixedBagID"]]
        for id, prize in prizes.items():
            for by, bag in drawn if prize else []:
                if by != id and (by or bag not in prize["FixedBagID"]) and (bag, id) not in counted:
                    yield f"Jackpot {jackpot['ID']}: LuckChange doesn't count Bag {bag} towards Jackpot {id}"
    for draw, columns in [(one, ("JackPotID", "LuckPointJackPotID", "LuckPointJackPotID_2")) for one in world.Gashapon] + [
            (one, ("JackpotID", "LuckPointJackPotID", "LuckPointJackPotID_2")) for one in world.RewardDraw] + [
            (one, ("JackpotID", "LuckPointJackPotID")) for one in world.PersonalActivitiesDraw]:
        jackpot = world.one("Jackpot", draw[columns[0]])
        counted = {change["JackpotID"] for change in jackpot["LuckChange"]} if jackpot else set()
        for id in (draw[column] for column in columns[1:]):
            if id and jackpot and id not in counted:
                yield f"A draw from Jackpot {jackpot['ID']} promises Jackpot {id}, towards which no draw counts"


def wishes_can_come_true(world):
    for wish in world.Wish:
        machine = world.one("Gashapon", wish["GashaponID"])
        given = {one[:2] for one in prizes_of(world, [machine["JackPotID"]])} if machine else set()
        for table, bases, column in (("Weapon", "WeaponBase", "WeaponID"), ("SkillStone", "SkillStoneBase", "SkillStoneID")):
            for row in world.tables.get(table, []):
                if row["WishID"] != wish["ID"]:
                    continue
                where = f"{table} {row['ID']}: can be wished for, but"
                type = world.enums["GoodsType"][table]
                if not any((type, base["ID"]) in given for base in world.tables.get(bases, []) if base[column] == row["ID"]):
                    yield f"{where} Gashapon {wish['GashaponID']} doesn't give it"
                if row["Quality"] < wish["WishAdvanceQuality"]:
                    yield f"{where} is below the quality of Wish {wish['ID']}, so it never comes for certain"


def activities_have_quests_of_their_own(world):
    """A quest is completed and claimed once, so a second activity would never show it."""
    owner = {}
    for table in ("ChallengeActivity", "QuestActivity", "SignActivity"):
        for row in world.tables.get(table, []):
            columns = (world.one("QuestCol", one) or {"QuestID": []} for one in row.get("QuestColID", []))
            for quest in sorted({quest for column in columns for quest in column["QuestID"]} | set(row.get("TokenQuestID", [])) | set(row.get("SignQuestID", []))):
                if owner.setdefault(quest, f"{table} {row['ID']}") != f"{table} {row['ID']}":
                    yield f"Quest {quest}: belongs to {owner[quest]} and {table} {row['ID']}"


def festivals_count_points_of_their_own(world):
    """The server lets challenges of one player that count the same points wait for each other, but a festival can't wait."""
    held = {id for row in world.ActivitySchedule for kind, id in goods(row, "ActivityModules", "ActivityID") if world.name("ActivityModule", kind) == "Challenge"}
    for id in sorted(held):
        for other in world.ChallengeActivity:
            if other["ID"] != id and other["TokenID"] == world.one("ChallengeActivity", id)["TokenID"]:
                yield f"ChallengeActivity {id}: counts the same points as {other['ID']}"


def weekends_raise_each_goal(world):
    """Rewards are whole numbers, so half more than one is still one."""
    raising = {"Racing": "RacingGoleRewardIncrease", "BossRush": "BossRushGoleRewardIncrease"}
    for promotion in world.IncreaseActivity:
        for grade in world.RacingGrade:
            privilege = world.enums["Privilege"][raising[world.name("PlayMode", grade["GradeType"])]]
            for kind, rate in goods(promotion, "Privilege", "PrivilegeValue"):
                for number in grade["MinRewardNum"] if kind == privilege else []:
                    if number * rate % 1:
                        yield f"RacingGrade {grade['ID']}: IncreaseActivity {promotion['ID']} can't raise a reward of {number} by {rate:.0%}"


def conditions_ask_for_levels_that_exist(world):
    top = max((row["ID"] for row in world.CharacterGrow), default=0)
    for table, rows in world.tables.items():
        for row in rows if top and isinstance(rows, list) else []:
            asked = [one["CharacterLv"] for column, value in row.items() if "Condition" in column and isinstance(value, list) for one in value if isinstance(one, dict) and "CharacterLv" in one]
            if max(asked, default=0) > top:
                yield f"{table} {row.get('ID')}: asks for sleep level {max(asked)}, and the highest is {top}"


def nets_catch_something(world):
    used = {region["BuyBuffFodderID"] for region in world.CatchMonsterRegion}
    given = set().union(*(given_goods(world, table) for table in ("Quest", "Bag", "GiftPackBasics", "ShopCommodity", "ExchangeActivity")))
    for activity in world.CatchMonsterActivity:
        for net in activity["CatchMonsterFodderID"]:
            if (world.enums["GoodsType"]["Fodder"], net) not in given:
                yield f"CatchMonsterActivity {activity['ID']}: nothing gives Fodder {net}, which it lists as a tool"
            if net not in used:
                yield f"CatchMonsterActivity {activity['ID']}: lists Fodder {net} as a tool, but no region takes it"


def struck_out_prices_were_asked(world):
    """A struck-out price has to be what the same number of the thing costs elsewhere."""
    for row in world.ShopCommodity:
        for before, *currency in zip(row["OriginalPrice"], row["PriceCostGoodsType"], row["PriceCostGoodsID"]):
            others = [one["Price"][0] / one["GoodsNum"] for one in world.ShopCommodity if one["ID"] != row["ID"] and one["GoodsNum"] and
                      goods(one, "PriceCostGoodsType", "PriceCostGoodsID")[:1] == [tuple(currency)] and (one["GoodsType"], one["GoodsId"]) == (row["GoodsType"], row["GoodsId"])]
            if before and before not in [price * row["GoodsNum"] for price in others]:
                yield f"ShopCommodity {row['ID']}: nothing sells it for its OriginalPrice {before:g}"


def piggy_banks_hold_what_their_window_says(world):
    """The window promises 200 % for an empty bank and 400 % for a full one. Money buys ten gems."""
    piggy = world.enums["AutoEjectType"]["PiggyBank"]
    for offer in world.GiftBagTrigger:
        bank = offer["AutoEjectType"] == piggy and world.one("PiggyBank", offer["AutoEjectValue"])
        sold = bank and world.one("ShopCommodity", offer["ShopCommodityID"][0])
        if sold and (bank["ShowGemNum"], sold["GoodsNum"]) != (20 * sold["Price"][0], 40 * sold["Price"][0]):
            yield f"PiggyBank {bank['ID']}: shows {bank['ShowGemNum']} to {sold['GoodsNum']} gems, but promises {20 * sold['Price'][0]:g} to {40 * sold['Price'][0]:g}"


def names_of_levels_are_quoted(world):
    """Without quotation marks, "Pass Where the Woods Grow Blocks" can't be read. Chinese quotes the names already."""
    names = {}
    for level in world.Level:
        if name := world.one("Localization", level["NameText"]["ID"]):
            names[name["ChineseSimplified"]] = name["English"]
    for text in world.Localization:
        for quoted in re.findall("“(.+?)”", text["ChineseSimplified"]):
            if quoted in names and not re.search(f'["“]{re.escape(names[quoted])}["”]', text["English"]):
                yield f"Localization: \"{text['English']}\" doesn't quote the level \"{names[quoted]}\""


WHOLE = {"MaxHP", "Attack", "Armor"}  # these are shown without decimals


def upgrades_show_more(world):
    """Of weapons and stones. A level whose numbers look the same is paid for nothing."""
    percent = {world.name("Attribute", row["Type"]) for row in world.AttributeDefaultValue if row["IsPercentage"]}

    def shown(column: str, value: float) -> int:
        return int(value * (1 if column in WHOLE else 1000 if column in percent else 10) + 1e-4)

    for kind in ("Weapon", "SkillStone"):
        steps, levels = world.tables.get(f"{kind}Ascend", []), world.tables.get(f"{kind}Grow", [])
        for row in world.tables.get(kind, []):
            first = min((base["AscendID"] for base in world.tables.get(f"{kind}Base", []) if base[f"{kind}ID"] == row["ID"]), default=0)
            columns = [column for column in row if levels and column in levels[0] and isinstance(row[column], (int, float)) and row[column] > 0 and column not in ("ID", "Level")]
            for step in steps if first and columns else []:
                numbers = [[shown(column, row[column] * (step.get(f"Add_{column}", 0) + step.get(f"Mul_{column}", 1) * level[column])) for column in columns] for level in levels]
                same = [str(level["Level"]) for level, old, new in zip(levels, numbers, numbers[1:]) if old == new]
                if same and step["ID"] >= first:
                    yield f"{kind} {row['ID']}: at step {step['ID']} of {kind}Ascend, its numbers stay the same after level {', '.join(same)}"


def naps_grow_evenly(world):
    """Each level of a project costs more, so none may bring much less than the others."""
    for id, rows in groupby(world.AfkProjectLevel, lambda row: row["ID"]):
        rows = list(rows)
        for place in range(max((len(row["RewardGoodsID"]) for row in rows), default=0)):
            daily = [row["RewardGoodsNum"][place] * 86400 / row["CD"][place] for row in rows if place < len(row["CD"]) and row["CD"][place] > 0]
            gains = [new - old for old, new in zip(daily, daily[1:])]
            if gains and max(gains) > 0 and min(gains) < max(gains) / 10:
                yield f"AfkProjectLevel {id}: level {gains.index(min(gains)) + 2} brings {min(gains):.1f} more of its product {place + 1} a day, and level {gains.index(max(gains)) + 2} {max(gains):.1f}"


def gear_grows_to_its_cap(world):
    """Each level of gear raises the main attribute, and some promise an additional one."""
    cap = gear_cap(world)
    promised = max((row["AttrsNum"] for row in world.EquipStrengthen if row["Lv"] <= cap), default=0)
    worn = {type for row in world.EquipBase for type, weight in zip(row["RandEquipType"], row["RandEquipTypeWeight"]) if weight > 0}
    used = set()
    for row in world.EquipAttrType:
        if row["Type"] not in worn:
            continue
        used |= set(row["DefMainAttr"])
        fewest = min((len(set(row["DeputyAttrs"]) - {main}) for main in row["DefMainAttr"]), default=0)
        if fewest < promised:
            yield f"EquipAttrType {world.name('EquipType', row['Type'])}: EquipStrengthen promises {promised} additional attributes, but it has {fewest}"
    for row in world.EquipAttrAddVal:
        factors = row["MainInitialStrengthen"]
        if row["Attribute"] in used and (len(factors) < cap or any(old >= new for old, new in zip(factors, factors[1:]))):
            yield f"EquipAttrAddVal {world.name('Attribute', row['Attribute'])}: MainInitialStrengthen grows for {len(factors)} levels, but gear can be strengthened {cap} times"
    for row in world.EquipStrengthen:
        if row["Lv"] < cap and len(row["LevelUpExp"]) < len(world.EquipLvData):
            yield f"EquipStrengthen {row['Lv']}: LevelUpExp has {len(row['LevelUpExp'])} qualities, but gear has {len(world.EquipLvData)}"


def tables_reach_the_levels_they_are_read_with(world):
    """Beyond its last row, a table gives nothing, or the same for ever."""
    strongest = max((level for row in world.Level for level in row["MonsterLevel"]), default=0)
    if world.MonsterGrow and strongest > world.MonsterGrow[-1]["Level"]:
        yield f"MonsterGrow: ends at level {world.MonsterGrow[-1]['Level']}, but there are monsters of level {strongest}"
    races = [row["PPmax"] for row in world.Level if world.name("PlayMode", row["PlayMode"]) == "Racing"]
    for row in world.WorldGrow if races else []:
        if row["RacingChallenge"] > max(races):
            yield f"WorldGrow {row['ID']}: opens races up to {row['RacingChallenge']}, but their challenges end at {max(races)}"


RULES = (upgrades_show_more, naps_grow_evenly, gear_grows_to_its_cap, tables_reach_the_levels_they_are_read_with, config_worth.fill,
         recommendations_can_be_reached, what_is_still_to_find_can_be_found, materials_say_where_they_come_from, random_gear_is_given, heroes_can_wake_up, stars_fill_their_own_boxes, floors_get_rooms, named_floors_get_their_rooms, relics_come_before_swaps, keepers_come, errands_are_before_fights_in_rifts, side_rifts_are_drawn_nowhere_else,
         relics_have_weights, quests_can_end, passed_levels_are_noticed, levels_can_begin, free_levels_pay_once, heroes_have_weapons,
         things_have_names, texts_are_finished, tracks_end_within_their_limits, rows_stand_together, windows_know_their_modules, first_and_last_rows, draws_show_what_they_give,
         gifts_fit_their_windows, each_draw_counts_towards_guaranteed_prizes, wishes_can_come_true,
         activities_have_quests_of_their_own, festivals_count_points_of_their_own, weekends_raise_each_goal, conditions_ask_for_levels_that_exist,
         nets_catch_something, names_of_levels_are_quoted, struck_out_prices_were_asked, piggy_banks_hold_what_their_window_says)


def faults(tables: dict, enums: dict) -> list[str]:
    world = World(tables, enums)
    return [fault for rule in RULES for fault in rule(world)]
