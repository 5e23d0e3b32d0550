"""What things are worth, in moon drops, and whether offers hold what they cost.

A row asks for a "% value" badge with a SuperValue other than 0, and the build puts in the number."""

from collections import Counter

from config_trades import Trades, goods

LEAST = 1.2  # an offer that is worth less than this shouldn't boast
MOST = 6  # times what it takes: what an exchange returns at most
CHEAPER = 0.9  # what an offer holds may be sold for this share of its price elsewhere
DAYS = 180  # for which a card counts that lasts for ever

# Of things that no shop sells at any time. All others are worth what they cost where they are cheapest.
WORTH = {
    "Token": {"Gem": 1, "Gold": 0.01, "ActivityCatchMonsterPoint": 1},
    "Fodder": {1: 0.1, 2: 0.2, 3: 0.2, 4: 0.3, 11: 10, 12: 30, 15: 6, 21: 20, 22: 60, 23: 25, 24: 10, 31: 10, 32: 30, 101: 10, 102: 10, 103: 10, 201: 0.8},
    "Weapon": {1: 16, 2: 16, 3: 16, 4: 16, 11: 300, 12: 300, 13: 300},
    "SkillStone": {1: 16, 2: 16, 3: 16, 4: 16, 5: 80, 6: 80, 21: 80},
    "Money": {0: 10},
}


class Values:
    def __init__(self, world, trades: Trades):
        self.world, self.trades, self.types = world, trades, trades.types
        self.worth = {(self.types[kind], world.enums["Token"][id] if kind == "Token" else id): value for kind, ids in WORTH.items() for id, value in ids.items()}
        anchors = {thing for thing in self.worth if thing[0] in (self.types["Token"], self.types["Money"])}
        for _ in range(3):  # what is bought with things that are bought
            prices = {}
            for trade in trades.all:
                if trade.is_sale and len(trade.gives) == 1 and trade.takes.keys() <= self.worth.keys():
                    (thing, number), = trade.gives.items()
                    prices[thing] = min(prices.get(thing, 1e9), self.of(trade.takes) / number)
            self.worth |= {thing: price for thing, price in prices.items() if thing not in anchors}
        self.needed = self.limits()

    def of(self, things: Counter) -> float:
        """What isn't known counts nothing."""
        return sum(self.worth.get(thing, 0) * number for thing, number in things.items())

    def unknown(self, things: Counter) -> list[str]:
        return [f"{self.world.name('GoodsType', type)} {id}" for type, id in things if (type, id) not in self.worth]

    def limits(self) -> Counter:
        """How much a player can ever use of things that only talents and companions take."""
        fodder, needed = self.types["Fodder"], Counter()
        for row in self.world.TalentSet:
            needed[row["CostGoodsType"], row["CostGoodsID"]] += row["CostGoodsNum"]
        for row in self.world.RetinueAscend[:-1]:
            needed[fodder, row["GeneralNeedFodderID"]] += row["NeedNum"] * len(self.world.Retinue)
        return needed

    def later(self, row) -> Counter:
        """What cards, passes and funds bring over time, without their privileges."""
        kind, id = self.world.name("CustomizedFunctionsType", row["CustomizedFunctionsType"]), row["CustomizedFunctionsID"]
        held = Counter()
        if kind == "GrowthReward":
            for one in self.world.GrowthReward:
                held += self.trades.total(goods(one, "")) if one["GradeID"] == id else Counter()
        elif kind == "SubscriptionService" and (card := self.world.one("SubscriptionService", id)):
            days = card["Duration"] // 86400 or DAYS
            held += self.trades.total(goods(card, "Day"), days)
            for times, *thing in zip(card["GetRewardTimes"], card["GetRewardTimesGoodsType"], card["GetRewardTimesGoodsID"], card["GetRewardTimesGoodsNum"]):
                held += self.trades.total([tuple(thing)]) if times <= days else Counter()
        elif kind == "BattlePass" and (season := self.world.one("BattlePass", id)):
            grade = 1 if season["ShopCommodityID1"] == row["ID"] else 2
            for level in self.world.BattlePassReward:
                held += self.trades.total(goods(level, f"Reward{grade}")) if level["ID"] == season["RewardID"] else Counter()
            held += self.trades.total(goods(season, f"MoreReward{grade}"), season["MoreRewardMaxNum"])
        return Counter({thing: min(number, self.needed.get(thing, number)) for thing, number in held.items()})


def fill(world) -> list[str]:
    """Replaces each SuperValue by the true one. Returns errors."""
    trades = Trades(world)
    values = Values(world, trades)
    errors = []

    def judge(where: str, row, held: Counter, paid: list[Counter]):
        price = max((values.of(one) for one in paid), default=0)
        unknown = values.unknown(sum(paid, held))
        if row["SuperValue"] and unknown:
            errors.append(f"{where}: has a SuperValue, but tools/config_worth.py doesn't know what {unknown[0]} is worth")
        elif row["SuperValue"]:
            row["SuperValue"] = int(values.of(held) / price * 10) / 10
            if row["SuperValue"] < LEAST:
                errors.append(f"{where}: boasts of its value, but holds {values.of(held):.0f} for {price:.0f} moon drops")
        elif price and not unknown and values.of(held) < CHEAPER * price:
            errors.append(f"{where}: costs {price:.0f} moon drops, and what it holds is sold for {values.of(held):.2g} elsewhere")

    for row in world.ShopCommodity:
        if world.name("CustomizedFunctionsType", row["CustomizedFunctionsType"]) == "GiftBagAscend":
            continue  # holds what the player's things need
        held = trades.total([(row["GoodsType"], row["GoodsId"], row["GoodsNum"])]) + values.later(row)
        judge(f"ShopCommodity {row['ID']}", row, held, [price for price in map(trades.price, ([one] for one in zip(row["PriceCostGoodsType"], row["PriceCostGoodsID"], row["Price"]))) if price])
    for row in world.ExchangeActivity:
        if row["SuperValue"]:
            judge(f"ExchangeActivity {row['ID']}, {row['ExchangeID']}", row, trades.total(goods(row, "Reward")), [trades.price(goods(row, "Cost"))])
    for trade in trades.all:
        paid, held = values.of(trade.takes), values.of(trade.gives)
        if trade.takes.keys() <= values.worth.keys() and held > MOST * paid:
            errors.append(f"{trade.where}: returns {held / paid:.1f} times what it takes")
    for loop in trades.loops():
        errors.append(f"{loop[0].where}: what it gives returns more than it takes, by way of {', '.join(one.where for one in loop[1:]) or 'itself'}")
    return errors
