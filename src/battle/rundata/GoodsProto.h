// An offer in a shop.
#pragma once

#include "base/Enum.h"
#include "battle/rundata/RelicProto.h"

namespace battle {

enum class SkillStrengthenMethod : int32_t { None, Reset, Enchant };
BASE_ENUM(SkillStrengthenMethod, None, Reset, Enchant)

struct GoodsProto final : Object {
    Ref<battle::SkillProto> SkillProto; // only one of the two is set
    Ref<battle::RelicProto> RelicProto;
    FP OriginPrice;
    SkillStrengthenMethod strengthedType = SkillStrengthenMethod::None;

    int32_t GetPrice(ICreatureInfo* buyer) const;
};

} // namespace battle
