/*
 * Groups the daily outputs of products for display and works out what a project's next level
 * changes. AddTo sends a product to the group of its key, where Add either raises a part with the
 * same RewardText or appends a new one. UpdateData compares a group with a newly built one and
 * takes over its parts if they differ. The comparison of levels adds the next level's amounts,
 * subtracts the current ones and drops what comes to 0.
 */
#include "client/features/daily/idle/Production.h"

#include "base/Logger.h"
#include "base/OrderedMap.h"
#include "client/ui/common/UiFormatExtension.h"

#include <algorithm>

namespace client {

namespace {

// "0.##": at most so many decimals.
std::string DecimalText(int32_t places, double value) {
    // Two places give the pattern "{0:0.##}", which shows 1.5 as "1.5" and 2 as "2".
    std::string pattern = "{0:0";
    if (places > 0) pattern += "." + std::string(static_cast<size_t>(places), '#');
    return Format(pattern + "}", value);
}

// Rounds by way of the text, so the result is the number a reader would see: 1.26 with one place
// becomes 1.3. Negative places count as 0.
float RoundedDaily(double value, int32_t places) {
    float rounded = 0;
    UiFormatExtension::SafeParse(Format("{0:F" + std::to_string(std::max(0, places)) + "}", value), rounded);
    return rounded;
}

} // namespace

// --- groups

ProductionGroupData::ProductionGroupData(std::string key, const AfkProduct& product, RefreshType type)
    : Key(std::move(key)),
      ProductionDataList{ProductionData(product)},
      Type(type),
      DailyReward(product.DailyReward),
      IconURL(product.IconURL) {}

std::string ProductionGroupData::KeyOf(const AfkProduct& product) {
    return product.RewardStuff->Type == config::GoodsType::Equip ? std::string(EquipGroupKey) : product.RewardText;
}

void ProductionGroupData::AddTo(Groups& groups, const AfkProduct& product, RefreshType type) {
    const std::string key = KeyOf(product);
    // A group that exists keeps its Type; the argument counts only for a new one.
    if (const Ref<ProductionGroupData> group = groups.GetOr(key))
        group->Add(product);
    else
        groups[key] = Make<ProductionGroupData>(key, product, type);
}

void ProductionGroupData::Add(const AfkProduct& product) {
    DailyReward += product.DailyReward;
    const auto same = std::ranges::find(ProductionDataList, product.RewardText, &ProductionData::RewardText);
    if (same != ProductionDataList.end()) {
        same->DailyReward += product.DailyReward;
        return;
    }
    if (product.DailyReward > ProductionDataList.back().DailyReward) IconURL = product.IconURL;
    ProductionDataList.emplace_back(product);
}

bool ProductionGroupData::UpdateData(const ProductionGroupData& newGroupData) {
    // Returns false here too, so to the caller a wrong key looks like no change.
    if (Key != newGroupData.Key) {
        GAME_ERROR("不能比较不同的组, Key: {0}, newGroupData.Key: {1}", Key, newGroupData.Key);
        return false;
    }
    const auto& now = newGroupData.ProductionDataList;
    const auto isKept = [&](const ProductionData& old) {
        return std::ranges::any_of(now, [&](const ProductionData& one) {
            return one.RewardText == old.RewardText && one.DailyReward == old.DailyReward;
        });
    };
    // Add keeps each RewardText once per group, so equal sizes and a match for each old part mean
    // the same parts, in whatever order.
    if (now.size() == ProductionDataList.size() && std::ranges::all_of(ProductionDataList, isKept)) return false;
    ProductionDataList = now;
    DailyReward = 0;
    for (const ProductionData& one : now) DailyReward += one.DailyReward;
    return true;
}

std::string ProductionGroupData::Text(double value) const {
    // The list has a first part because the constructor puts one in and nothing here removes any.
    return DecimalText(ProductionDataList.front().Decimal, value);
}

// Starts from the rounded amount on display, not from DailyReward. Without decimals, 1.6 is shown
// as 2, and a rate of 0.25 adds 0.5, shown as "1"; the exact 0.4 would have given nothing. The
// result is parsed back because only its text tells whether it rounds to 0.
std::string ProductionGroupData::BonusText(double addRate) const {
    double shown = 0;
    double bonus = 0;
    UiFormatExtension::SafeParse(DailyRewardText(), shown);
    const std::string text = Text(shown * addRate);
    UiFormatExtension::SafeParse(text, bonus);
    return bonus == 0 ? "" : text;
}

// --- the next level

std::string DifferProductionData::Text(float value) const {
    return DecimalText(Decimal, value);
}

OrderedMap<std::string, DifferProductionData> GetDifferProducts(const AfkProject& project, double addRate) {
    OrderedMap<std::string, DifferProductionData> changes;
    const auto isEquip = [](const AfkProduct& product) {
        return product.RewardStuff->Type == config::GoodsType::Equip;
    };
    const auto count = [&](const std::vector<AfkProduct>& products, float sign) {
        double allEquipment = 0;
        for (const AfkProduct& product : products)
            if (isEquip(product)) allEquipment += product.DailyReward;
        for (const AfkProduct& product : products) {
            float value = 0;
            // Equipment counts as a share: 30 of 120 pieces a day is 0.25. For the rest, amount
            // and bonus are rounded apart: without decimals, 1.4 and a bonus of 0.42 give 1 + 0,
            // not 2.
            if (isEquip(product))
                value = allEquipment == 0 ? 0 : static_cast<float>(product.DailyReward / allEquipment);
            else
                value = RoundedDaily(product.DailyReward, product.Decimal) +
                        RoundedDaily(product.DailyReward * addRate, product.Decimal);
            DifferProductionData& change = changes[product.RewardText];
            // An empty RewardText marks an entry that the lookup has just created.
            if (change.RewardText.empty())
                change = {product.IconURL, product.RewardText, 0, product.Decimal, product.RewardStuff->Type};
            change.Value += sign * value;
        }
    };
    const std::vector<AfkProduct> next = project.GetNextLvProducts();
    // Without this, the top level would show its products as lost.
    if (next.empty()) return changes;
    // The next level goes first, so its icon and decimals are kept for products that both levels
    // have. One found in a single level keeps its whole amount, negative if it disappears.
    count(next, 1);
    count(project.Products, -1);
    // Collected first and removed afterwards, so that the map doesn't change while it is being
    // walked.
    std::vector<std::string> unchanged;
    for (const auto& [text, change] : changes)
        if (change.Value == 0) unchanged.push_back(text);
    for (const std::string& text : unchanged) changes.Remove(text);
    return changes;
}

} // namespace client
