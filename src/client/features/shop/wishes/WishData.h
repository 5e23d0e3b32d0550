// One slot of a wish list: a weapon or a skill stone, named by its row, or nothing.
#pragma once

#include "base/Object.h"
#include "config/enums/GoodsType.h"

#include <optional>
#include <string>

namespace config {
struct SkillStoneDefine;
struct WeaponDefine;
} // namespace config

namespace client {

struct WishData {
    std::optional<config::GoodsType> Type;
    std::optional<int32_t> ID;
    int32_t LuckPoint = 0; // stays with the slot, whatever is put in

    bool IsNull() const { return !Type || !ID; }
    void Set(std::optional<config::GoodsType> goodsType, std::optional<int32_t> id) { Type = goodsType, ID = id; }
    void SetNull() { Set({}, {}); }

    // Null unless the slot holds an item of that kind.
    base::Maybe<const config::WeaponDefine> WeaponDefine() const;
    base::Maybe<const config::SkillStoneDefine> SkillStoneDefine() const;
    // Epic or better.
    bool IsSSR() const;
    std::string IconUrl() const;

    bool operator==(const WishData&) const = default;
};

} // namespace client
