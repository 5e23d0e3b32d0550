/*
 * Answers a reward cell's questions about an item by its type or its class, so that the cell
 * itself needs few special cases. The answers are read from the item at the time of the call and
 * aren't stored.
 */
#include "client/features/items/cells/RewardComHelper.h"

#include "base/Logger.h"
#include "client/features/heroes/retinues/RetinueBase.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/weapons/WeaponData.h"
#include "client/features/items/cells/StuffLooks.h"
#include "client/features/items/stuff/StuffDataUtility.h"

namespace client {

bool RewardComHelper::IsLocked() const {
    // An item of another class gives null here and so counts as unlocked.
    const auto* stone = dynamic_cast<const SkillStone*>(stuff_.Get());
    return stone && stone->IsLock;
}

int32_t RewardComHelper::OwnerHeroID() const {
    const Maybe<HeroData> hero = StuffDataUtility::GetEquippedHero(stuff_.Get());
    return hero ? hero->ID : 0;
}

bool RewardComHelper::ShowNum() const {
    const config::GoodsType type = stuff_->Type;
    return stuff_->Num > 1 && type != config::GoodsType::Equip && type != config::GoodsType::Weapon &&
           type != config::GoodsType::SkillStone;
}

std::string RewardComHelper::DisplayNum() const {
    // A Num of 12300 reads "12300" without needAbbr; with it the item chooses the text.
    return needAbbr_ ? stuff_->DisplayNum() : std::to_string(stuff_->Num);
}

std::optional<int32_t> RewardComHelper::AscendLv() const {
    // Goes by class and not by Type, so a new class with levels needs its own cast here unless it
    // derives from one of these.
    if (const auto* stone = dynamic_cast<const SkillStoneBase*>(stuff_.Get())) return stone->AscendLevel();
    if (const auto* weapon = dynamic_cast<const WeaponData*>(stuff_.Get())) return weapon->AscendLevel();
    if (const auto* retinue = dynamic_cast<const RetinueBase*>(stuff_.Get())) return retinue->AscendLevel();
    return std::nullopt;
}

std::string RewardComHelper::Icon() const {
    // The small icon of an outfit is the hero's head.
    const bool isOutfit = stuff_->Type == config::GoodsType::HeroSkin;
    const std::string icon = stuff_->Icon(isOutfit ? IconType::MediumIcon : IconType::MiniIcon);
    // An empty URL is only logged and still returned, so the cell's loader is set to it.
    if (icon.empty()) GAME_WARNING("获取icon失败, Type: {0}, ID: {1}", stuff_->Type, stuff_->ID);
    return icon;
}

void RewardComHelper::ClickCallback() const {
    // Tested at the tap, because RewardCell::SetPopupWnd installs the handler without looking at
    // either condition.
    const auto open = StuffLooks::Of(stuff_->Type).rewardPopup;
    if (open && stuff_->IsConfigured()) open(*stuff_);
}

} // namespace client
