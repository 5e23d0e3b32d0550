// The morph of a weapon or a skill stone: its row, its level and the price of the next level.
#pragma once

#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/List.h"

namespace config {
struct MorphDefine;
enum class ElementType : int32_t;
} // namespace config

namespace client {

class MorphData {
public:
    // 0: the item has no morph.
    explicit MorphData(int32_t id = 0);

    int32_t ID() const { return id_; }
    Maybe<const config::MorphDefine> MorphDefine() const { return morphDefine_; }
    int32_t Lv = 0;

    bool IsMorphed() const { return morphDefine_ && Lv > 0; }
    // There is one level for each affix.
    bool IsMorphLvMax() const { return Lv >= AffixesID().Count(); }
    config::List<int32_t> AffixesID() const;
    // The affixes that `level` gives where the item's ascension opens `slots`.
    std::vector<int32_t> ActiveAffixes(int32_t slots) const;
    // A fodder; null at the highest level.
    Ref<StuffData> MorphCostStuffData() const;
    // What resetting the level to 0 gives back: one fodder item, or nothing without a morph.
    StuffData::Stuffs ResetRefund() const;

    std::string MorphName() const;
    std::string MorphDesc() const;
    std::string MorphTagText() const;
    std::string MorphIcon() const;
    config::ElementType MorphElementType() const;

private:
    int32_t id_;
    Maybe<const config::MorphDefine> morphDefine_;
};

} // namespace client
