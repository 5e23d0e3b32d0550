"""The "% value" badges of offers and exchanges: what they hold against what they cost.

A row asks for a badge with a SuperValue other than 0, and the build puts in the number."""

LEAST = 1.2  # an offer that is worth less than this shouldn't boast

# In moon drops. A thing that a shop sells is worth what it costs there; the heroes' page sells milk for buttons.
WORTH = {
    "Token": {"Gem": 1, "Gold": 0.01, "ActivityCatchMonsterPoint": 1},
    "Fodder": {1: 0.1, 2: 0.2, 3: 0.2, 4: 0.3, 11: 10, 12: 30, 15: 6, 21: 20, 22: 60, 23: 25, 24: 10, 31: 10, 32: 30, 101: 10, 102: 10, 103: 10, 201: 0.8},
    "Weapon": {1: 16, 2: 16, 3: 16, 4: 16, 11: 300, 12: 300, 13: 300},
    "SkillStone": {1: 16, 2: 16, 3: 16, 4: 16, 5: 80, 6: 80, 21: 80},
    "Money": {0: 10},
}


class Unknown(Exception):
    pass


def fill(tables: dict, enums: dict) -> list[str]:
    """Replaces each SuperValue by the true one. Returns errors."""
    kinds = {value: name for name, value in enums["GoodsType"].items()}
    worth = {(enums["GoodsType"][kind], enums["Token"][id] if kind == "Token" else id): value for kind, ids in WORTH.items() for id, value in ids.items()}
    packs = {row["ID"]: row for row in tables.get("GiftPackBasics", [])}

    def of(type, id, number) -> float:
        if kinds[type] != "GiftPack":
            if (type, id) not in worth:
                raise Unknown(f"{kinds[type]} {id}")
            return worth[type, id] * number
        pack = packs[id]
        if pack["JackpotID"]:
            raise Unknown(f"GiftPack {id} with its random contents")
        choices = [of(*one) for one in zip(pack["ChooseGoodsType"], pack["ChooseGoodsId"], pack["ChooseGoodsNum"])]
        return number * (total(pack["GoodsType"], pack["GoodsId"], pack["GoodsNum"]) + max(choices, default=0))

    def total(types, ids, numbers) -> float:
        return sum(of(*one) for one in zip(types, ids, numbers))

    def of_commodity(row) -> float:
        value = of(row["GoodsType"], row["GoodsId"], row["GoodsNum"])
        if row["CustomizedFunctionsType"] == enums["CustomizedFunctionsType"]["GrowthReward"]:
            value += sum(total(one["GoodsType"], one["GoodsId"], one["GoodsNum"]) for one in tables["GrowthReward"] if one["GradeID"] == row["CustomizedFunctionsID"])
        return value

    def prices(row) -> list[float]:
        return [of(*one) for one in zip(row["PriceCostGoodsType"], row["PriceCostGoodsID"], row["Price"])]

    errors = []
    for name, held, paid in (
        ("ShopCommodity", of_commodity, lambda row: max(prices(row))),
        ("ExchangeActivity", lambda row: total(row["RewardGoodsType"], row["RewardGoodsID"], row["RewardGoodsNum"]), lambda row: total(row["CostGoodsType"], row["CostGoodsID"], row["CostGoodsNum"])),
    ):
        for row in tables.get(name, []):
            where = f"{name} {row['ID']}"
            try:
                if row["SuperValue"]:
                    row["SuperValue"] = int(held(row) / paid(row) * 10) / 10
                    if row["SuperValue"] < LEAST:
                        errors.append(f"{where}: boasts of its value, but holds {held(row):.0f} for {paid(row):.0f} moon drops")
            except Unknown as thing:
                errors.append(f"{where}: has a SuperValue, but tools/config_worth.py doesn't know what {thing} is worth")
    return errors
