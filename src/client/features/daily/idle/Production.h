// Daily outputs as the idle screens show them. They are rounded as decimal numbers, halves away from zero.
#pragma once

#include "base/OrderedMap.h"
#include "client/features/daily/idle/AfkModel.h"

namespace client {

// A part of a group: all that yields one kind of item.
struct ProductionData {
    explicit ProductionData(const AfkProduct& product)
        : RewardText(product.RewardText),
          IconURL(product.IconURL),
          Decimal(product.Decimal),
          DailyReward(product.DailyReward) {}

    std::string RewardText;
    std::string IconURL;
    int32_t Decimal;
    double DailyReward;
};

// One entry of a list of outputs. All equipment is one entry.
class ProductionGroupData final : public Object {
public:
    // How a list shows a change of the group.
    enum class RefreshType { Direct, Remove, Update, New };
    static constexpr std::string_view EquipGroupKey = "EquipGroup";
    using Groups = OrderedMap<std::string, Ref<ProductionGroupData>>;

    ProductionGroupData(std::string key, const AfkProduct& product, RefreshType type);

    static std::string KeyOf(const AfkProduct& product);
    // Adds the product to its group, or makes one of that type.
    static void AddTo(Groups& groups, const AfkProduct& product, RefreshType type);

    std::string Key;
    std::vector<ProductionData> ProductionDataList;
    RefreshType Type;
    double DailyReward;
    std::string IconURL;

    void Add(const AfkProduct& product);
    // Takes over the other group's products. Returns false if they are the same.
    bool UpdateData(const ProductionGroupData& newGroupData);

    bool IsEquip() const { return Key == EquipGroupKey; }
    std::string DailyRewardText() const { return Text(DailyReward); }
    // With as many decimals as the group's first product.
    std::string Text(double value) const;
    // What a bonus adds to the amount as it is shown, or "" if that rounds to 0.
    std::string BonusText(double addRate) const;
};

// What a project's next level changes.
struct DifferProductionData {
    std::string IconURL;
    std::string RewardText;
    float Value = 0; // a daily amount; of equipment, the change of its share of all equipment
    int32_t Decimal = 0;
    config::GoodsType GoodType{};

    std::string Text(float value) const;
};

// By their RewardText. Empty at the top level.
OrderedMap<std::string, DifferProductionData> GetDifferProducts(const AfkProject& project, double addRate);

} // namespace client
