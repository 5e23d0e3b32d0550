"""What players can swap for what: the shops, exchanges, draws and machines of the tables, at expected values.

Things are (type, id) pairs of GoodsType, amounts are averages. What is free, or costs an advert, isn't a trade, and neither
is taking back an upgrade, which returns what was paid."""

from collections import Counter
from itertools import combinations
from typing import NamedTuple

ROUNDS = 400  # enough for prices to settle, or to show that they never will


class Trade(NamedTuple):
    where: str
    takes: Counter
    gives: Counter
    is_sale: bool = False  # at any time, so that nobody needs to pay more elsewhere


def goods(row, prefix: str, suffix: str = "") -> list[tuple]:
    """(type, id, number) of the parallel lists such as CostGoodsType, CostGoodsID and CostGoodsNum."""
    ids = row.get(f"{prefix}GoodsID{suffix}", row.get(f"{prefix}GoodsId{suffix}"))
    return list(zip(row[f"{prefix}GoodsType{suffix}"], ids, row[f"{prefix}GoodsNum{suffix}"]))


class Trades:
    def __init__(self, world):
        self.world = world
        self.rules = world.Global or Counter()
        self.types = world.enums["GoodsType"]
        self.bags = {}
        for row in world.Bag:
            self.bags.setdefault(row["ID"], []).append(row)
        self.all = [trade for source in (self.shops, self.exchanges, self.draws, self.machines, self.conversions) for trade in source() if trade.takes and trade.gives]

    def token(self, name: str) -> tuple:
        return self.types["Token"], self.world.enums["Token"][name]

    # --- what things hold

    def total(self, things, times: float = 1) -> Counter:
        """What the things come down to. Packs are opened, and heroes that the player has become dream pieces."""
        held = Counter()
        for type, id, number in things:
            if type == self.types["GiftPack"]:
                held += self.pack(id, number * times)
            elif type == self.types["Hero"]:
                held[self.types["Fodder"], 100 + id] += number * times * self.rules["HeroToFodder_Num"]
            else:
                held[type, id] += number * times
        return held

    def pack(self, id: int, number: float) -> Counter:
        pack = self.world.one("GiftPackBasics", id)
        if not pack:
            return Counter()
        held = self.total(goods(pack, ""), number)
        for jackpot, times in zip(pack["JackpotID"], pack["JackpotDrawNum"]):
            held += self.draw(jackpot, number * times)
        choices = goods(pack, "Choose")
        return held + self.total(choices, number / len(choices)) if choices else held

    def bag(self, id: int, times: float) -> Counter:
        rows = self.bags.get(id, [])
        weight = sum(row["GoodsWeight"] for row in rows)
        return self.total([(row["GoodsType"], row["GoodsId"], row["GoodsNumber"] * row["GoodsWeight"] / weight) for row in rows], times) if weight else Counter()

    def draw(self, id: int, times: float = 1) -> Counter:
        """Guaranteed prizes come in place of a draw, after as many points as they need."""
        jackpot = self.world.one("Jackpot", id)
        if not jackpot:
            return Counter()
        held, prizes = Counter(), 0.0
        for other in sorted({change["JackpotID"] for change in jackpot["LuckChange"]}):
            prize = self.world.one("Jackpot", other)
            if prize and prize["AdvancePoint"] > 0:
                prizes += 1 / prize["AdvancePoint"]
                held += self.draw(other, times / prize["AdvancePoint"])
        times *= 1 - min(prizes, 1)
        for type, span in zip(jackpot["TokenType"], jackpot["TokenNum"]):
            held[self.types["Token"], type] += times * (span["Min"] + span["Max"]) / 2
        for bag, number in zip(jackpot["FixedBagID"], jackpot["FixedBagNum"]):
            held += self.bag(bag, times * number)
        for bag, weight in zip(jackpot["BagID"], jackpot["BagWeight"]):
            held += self.bag(bag, times * weight / sum(jackpot["BagWeight"]))
        return held

    def tiers(self, id: int, times: float) -> Counter:
        """What an activity adds for many draws, spread over them."""
        rows = [row for row in self.world.ActivityCumulativeReward if row["ID"] == id]
        most = max((row["NeedValue"] for row in rows), default=0)
        return sum((self.total(goods(row, "Reward"), times / most) for row in rows), Counter()) if most else Counter()

    # --- where things are swapped

    def price(self, things, times: float = 1) -> Counter:
        free = (self.types["AdvertisingIncentives"],)
        return Counter({(type, id): number * times for type, id, number in things if number > 0 and type not in free})

    def shops(self):
        always = {id for shop in self.world.Shop if self.world.name("ShopType", shop["Type"]) in ("Shop", "Canteen") for catalogue in shop["ShopCatalogueID"]
                        for id in (self.world.one("ShopCatalogue", catalogue) or {"CommodityID": []})["CommodityID"]}
        for row in self.world.ShopCommodity:
            if row["CustomizedFunctionsType"] not in (0, self.world.enums["CustomizedFunctionsType"]["Gashapon"]):
                continue  # passes and cards: the rest of what they hold comes over time
            for currency in zip(row["PriceCostGoodsType"], row["PriceCostGoodsID"], row["Price"]):
                yield Trade(f"ShopCommodity {row['ID']}", self.price([currency]), self.total([(row["GoodsType"], row["GoodsId"], row["GoodsNum"])]), row["ID"] in always)

    def exchanges(self):
        for row in self.world.ExchangeActivity:
            yield Trade(f"ExchangeActivity {row['ID']}, {row['ExchangeID']}", self.price(goods(row, "Cost")), self.total(goods(row, "Reward")))

    def draws(self):
        for row in self.world.RewardDraw:
            where, kind = f"RewardDraw {row['ID']}", self.world.name("RewardDrawType", row["Type"])
            if kind == "Jackpot":
                yield Trade(where, self.price(goods(row, "Cost")), self.draw(row["JackpotID"]) + self.tiers(row["RewardDrawCumulativeID"], 1))
            else:
                cards, held = self.board(row, kind == "ChooseBingo")
                yield Trade(f"{where}, a round", self.price(goods(row, "Cost"), cards), held + self.tiers(row["RewardDrawCumulativeID"], cards))
        for row in self.world.PersonalActivitiesDraw:
            yield Trade(f"PersonalActivitiesDraw {row['ID']}", self.price(goods(row, "Cost"), row["BatchDrawDiscount"] or 1), self.draw(row["JackpotID"]) + self.tiers(row["RewardDrawCumulativeID"], 1))
        for row in self.world.ShopDraw:
            yield Trade(f"ShopDraw {row['ID']}", Counter({(self.types["Token"], row["CostToken"]): row["CostTokenNum"]}), self.draw(row["JackpotID"]))

    def board(self, row, is_chosen: bool) -> tuple[float, Counter]:
        """The average number of cards that are turned until the board starts over, and what they bring."""
        cards, lines = goods(row, "CardReward"), goods(row, "Reward")
        side = int(len(cards) ** 0.5)
        of_line = [{line * side + i if line < side else i * side + i if line == side else i * side + line - side - 1 for i in range(side)} for line in range(2 * side + 1)]
        enough = row["ResetNeedTimes"] or len(of_line)

        def complete(turned: set) -> list[int]:
            return [line for line, members in enumerate(of_line) if members <= turned]

        def worth(turned: set) -> Counter:
            return self.total([cards[card] for card in turned] + [lines[line] for line in complete(turned)])

        if is_chosen:  # the shortest way
            turned = next(set(chosen) for number in range(side, len(cards) + 1) for chosen in combinations(range(len(cards)), number)
                          if len(complete(set(chosen))) >= enough or number == len(cards))
            return len(turned), worth(turned)
        # Cards come in any order: go through all sets of turned cards by their number.
        reached, average, held = {frozenset(): 1.0}, 0.0, Counter()
        for number in range(len(cards)):
            following = {}
            for turned, chance in reached.items():
                average += chance
                for card in set(range(len(cards))) - turned:
                    more = turned | {card}
                    following[more] = following.get(more, 0) + chance / (len(cards) - number)
            reached = {}
            for turned, chance in following.items():
                if len(complete(turned)) >= enough or len(turned) == len(cards):
                    for thing, count in worth(turned).items():
                        held[thing] += chance * count
                else:
                    reached[turned] = chance
        return average, held

    def machines(self):
        for row in self.world.Gashapon:
            for currency in goods(row, "Cost"):
                yield Trade(f"Gashapon {row['ID']}", self.price([currency]), self.draw(row["JackPotID"]), True)
            if row["DrawNumCostGemNum"]:
                yield Trade(f"Gashapon {row['ID']}, {row['DrawNum']} turns", Counter({self.token("Gem"): row["DrawNumCostGemNum"]}), self.draw(row["JackPotID"], row["DrawNum"]), True)

    def conversions(self):
        rules, fodder = self.rules, self.types["Fodder"]
        for id in sorted({hero["LevelUpFodderID"] for hero in self.world.Hero}):
            if rules["BuyHeroExp_Con_GoldCoe"]:
                yield Trade(f"Fodder {id} on the page of heroes", Counter({self.token("Gold"): rules["BuyHeroExp_Con_GoldCoe"]}), Counter({(fodder, id): 1}), True)
        naps, top = Counter(), {row["ID"]: row for row in self.world.AfkProjectLevel}
        for row in top.values():
            for type, id, number, cycle in zip(row["RewardGoodsType"], row["RewardGoodsID"], row["RewardGoodsNum"], row["CD"]):
                naps += self.total([(type, id, number * rules["AfkQuickenDuration"] / cycle)]) if cycle else Counter()
        if rules["AfkQuickenTokenNumber"]:
            yield Trade("Global: AfkQuickenTokenNumber, with all projects at their top", Counter({(self.types["Token"], rules["AfkQuickenTokenId"]): rules["AfkQuickenTokenNumber"]}), naps)
        used = {row["MorphID"] for table in (self.world.Weapon, self.world.SkillStone) for row in table}
        kinds = sorted({row["GrowCostFodderID"] for row in self.world.Morph if row["ID"] in used})
        for old in kinds:
            for new in kinds:
                if old != new and rules["FodderConversionNeedNum"]:
                    yield Trade(f"turning Fodder {old} into {new}", Counter({(fodder, old): rules["FodderConversionNeedNum"]}), Counter({(fodder, new): 1}))

    # --- what it means

    def loops(self) -> list[list[Trade]]:
        """Ways from a thing back to more of it.

        Without such a way, there are prices at which no trade gains. They are found by raising the price of what a trade
        takes to that of what it gives. Prices that rise for ever show a loop."""
        left, found = list(self.all), []
        while loop := self.loop(left):
            found.append(loop)
            # Any of its trades may be at fault. Go on without the most special one.
            left.remove(min(loop, key=lambda trade: sum(bool(trade.takes.keys() & one.takes.keys()) for one in left)))
        return found

    def loop(self, trades: list[Trade]) -> list[Trade]:
        price = {thing: 1.0 for trade in trades for thing in trade.takes | trade.gives}
        sellers, best = {}, {}
        for trade in trades:
            for thing, number in trade.gives.items():
                sellers.setdefault(thing, []).append((trade, number))

        def cost(things) -> float:
            return sum(price[thing] * number for thing, number in things.items())

        for _ in range(ROUNDS):
            before = dict(price)
            for trade in trades:
                missing = cost(trade.gives) - cost(trade.takes)
                if missing <= 1e-9 * cost(trade.takes):
                    continue
                if len(trade.takes) > 1:  # first raise what would still be cheaper than to buy it
                    room = {thing: max(0, min((cost(seller.takes) / amount for seller, amount in sellers.get(thing, [])), default=1e300) - price[thing]) * number for thing, number in trade.takes.items()}
                    share = min(1, missing / (sum(room.values()) or 1))
                    for thing, number in trade.takes.items():
                        price[thing] += room[thing] * share / number
                    missing = cost(trade.gives) - cost(trade.takes)
                rise = 1 + max(0, missing) / cost(trade.takes)
                for thing in trade.takes:
                    price[thing] *= rise
                    best[thing] = trade
            rising = [thing for thing in best if price[thing] > before[thing] * (1 + 1e-6)]
            if not rising:
                return []
            if max(price.values()) > 1e100:
                break
        way, thing = [], max(rising, key=lambda one: price[one] / before[one])
        while thing not in way:
            way.append(thing)
            thing = max((one for one in best[thing].gives if one in rising), key=lambda one: price[one] * best[thing].gives[one], default=thing)
        return [best[thing] for thing in way[way.index(thing):]]
