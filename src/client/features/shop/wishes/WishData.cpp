/*
 * Resolves a wish slot to its weapon or skill stone row and reads quality and icon from whichever
 * is found; with neither, IsSSR is false and IconUrl is empty.
 */
#include "client/features/shop/wishes/WishData.h"

#include "battle/config/ConfigData.h"
#include "client/ui/common/IconLookup.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/WeaponDefine.h"

namespace client {

base::Maybe<const config::WeaponDefine> WishData::WeaponDefine() const {
    // ID is tested because it is dereferenced. An empty Type equals no kind, so it needs no test
    // of its own.
    return ID && Type == config::GoodsType::Weapon ? battle::ConfigData().GetWeaponByID(*ID) : nullptr;
}

base::Maybe<const config::SkillStoneDefine> WishData::SkillStoneDefine() const {
    return ID && Type == config::GoodsType::SkillStone ? battle::ConfigData().GetSkillStoneByID(*ID) : nullptr;
}

bool WishData::IsSSR() const {
    if (const auto weapon = WeaponDefine()) return weapon->Quality > config::Quality::Rare;
    const auto stone = SkillStoneDefine();
    return stone && stone->Quality > config::Quality::Rare;
}

std::string WishData::IconUrl() const {
    if (const auto weapon = WeaponDefine()) return GetIconUrl(weapon->Icon);
    const auto stone = SkillStoneDefine();
    return stone ? GetIconUrl(stone->Icon) : "";
}

} // namespace client
