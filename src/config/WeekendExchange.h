// What weapons and skill stones can become on weekends. The client offers the same kinds that the sandbox server
// accepts.
#pragma once

#include "config/Config.h"
#include "config/enums/GoodsType.h"
#include "config/records/SkillStoneBaseDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/WeaponBaseDefine.h"
#include "config/records/WeaponDefine.h"

#include <algorithm>
#include <cstdint>

namespace config::WeekendExchange {

// Only kinds that can be wished for, and only for a piece that has ascended as far as those that are found of them.
// Otherwise the plainest weapon would become a rare one for free.
inline bool CanBecome(const Config& tables, GoodsType type, int32_t kind, int32_t ascension) {
    if (type == GoodsType::Weapon) {
        const auto weapon = tables.GetWeaponByID(kind);
        return weapon && weapon->WishID != 0 && std::ranges::any_of(tables.WeaponBase, [=](const auto& base) {
                   return base.WeaponID == kind && base.AscendID <= ascension;
               });
    }
    const auto stone = type == GoodsType::SkillStone ? tables.GetSkillStoneByID(kind) : nullptr;
    return stone && stone->WishID != 0 && std::ranges::any_of(tables.SkillStoneBase, [=](const auto& base) {
               return base.SkillStoneID == kind && base.AscendID <= ascension;
           });
}

} // namespace config::WeekendExchange
