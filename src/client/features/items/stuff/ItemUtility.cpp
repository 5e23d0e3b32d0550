/*
 * Answers the questions that views ask about items: which icon to show, how many the player owns,
 * and how to merge or order a list. Icon addresses come either from a named UI package or from
 * GetIconUrl, with the names often read from table rows. Owned counts go through the Count
 * function that an item's kind registers in StuffKinds, and the checks for enough items and for
 * heroes already owned build on that.
 */
#include "client/features/items/stuff/ItemUtility.h"

#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/ui/common/IconLookup.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/GameDefEnumExtension.h"
#include "config/Global.h"
#include "config/enums/Attribute.h"
#include "config/enums/ElementType.h"
#include "config/enums/WeaponType.h"
#include "config/records/CharacterAvatarframeDefine.h"
#include "config/records/CharacterPortraitDefine.h"
#include "config/records/GashaponDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "platform/ui/Package.h"

namespace client::ItemUtility {

using config::GameDefEnumExtension;
using config::GashaponDefine;

namespace {

std::string IconUrlOrEmpty(std::string_view name) {
    return name.empty() ? "" : GetIconUrl(name);
}

// The member pointer selects the column, so the four pool getters share one lookup and one answer
// for unknown pools.
std::string GachaPoolIcon(int32_t poolID, config::Text GashaponDefine::*icon) {
    const GashaponDefine* pool = battle::ConfigData().GetGashaponByID(poolID);
    return pool ? GetIconUrl(pool->*icon) : "";
}

} // namespace

// A newer version may have portraits that this one doesn't know. They look like the first, and can be tapped.
std::string GetPlayerPortraitIconURL(int32_t headID) {
    const auto row = battle::ConfigData().GetCharacterPortraitByID(headID);
    if (row) return ui::Package::ItemUrl("General", row->Icon);
    const auto& all = battle::ConfigData().CharacterPortrait;
    // The first row is read only if the table has one.
    return all.Count() > 0 ? ui::Package::ItemUrl("General", all.begin()->Icon) : "";
}
std::string GetPlayerAvatarFrameIconURL(int32_t avatarFrameID) {
    const auto row = battle::ConfigData().GetCharacterAvatarframeByID(avatarFrameID);
    return ui::Package::ItemUrl("General", row ? std::string_view(row->Icon) : "");
}
std::string GetWeaponFrameImgUrl(config::Quality quality) {
    // The quality's number is part of the icon's name: the value 3 gives "WeaponQuality_3".
    return GetIconUrl(Format("WeaponQuality_{0}", static_cast<int32_t>(quality)));
}
std::string GetWeaponImgUrl(std::string_view iconName) {
    return GetIconUrl(iconName);
}
std::string GetRelicFrameImgUrl(config::Quality quality) {
    return GetIconUrl(Format("RelicQuality_{0}", static_cast<int32_t>(quality)));
}
std::string GetRelicImgUrl(std::string_view iconName) {
    return GetIconUrl("General_Relic/" + std::string(iconName));
}
std::string GetSkillStoneImgUrl(std::string_view iconName) {
    return GetIconUrl("General/" + std::string(iconName));
}
std::string GetHeroIconURL(std::string_view icon) {
    if (icon.empty()) return ui::Package::ItemUrl("Hero", "heroicon");
    // The Hero package is tried first. If it gives no address, the name goes to GetIconUrl
    // instead.
    const std::string url = ui::Package::ItemUrl("Hero", icon);
    return url.empty() ? GetIconUrl(icon) : url;
}
std::string GetMiniIconByWeaponType(config::WeaponType type) {
    return IconUrlOrEmpty(GameDefEnumExtension::MiniIcon(type));
}
std::string GetMiniIconByElementType(config::ElementType type) {
    return IconUrlOrEmpty(GameDefEnumExtension::MiniIcon(type));
}
std::string GetMiniIconByToken(config::Token token) {
    return IconUrlOrEmpty(GameDefEnumExtension::MiniIcon(token));
}
std::string GetAttributeIconURL(config::Attribute attribute, IconType iconType) {
    const std::string_view name = iconType == IconType::MediumIcon ? GameDefEnumExtension::MediumIcon(attribute)
                                                                   : GameDefEnumExtension::MiniIcon(attribute);
    return name.empty() ? "" : ui::Package::ItemUrl("General", name);
}
std::string GetGachaPoolTipIconURL(int32_t poolID) {
    return GachaPoolIcon(poolID, &GashaponDefine::MiniIcon);
}
std::string GetGachaPoolFirstGrandPrizeTipIcon(int32_t poolID) {
    return GachaPoolIcon(poolID, &GashaponDefine::GrandPrizeMiniIcon);
}
std::string GetGachaPoolFirstGrandPrizeLargeIcon(int32_t poolID) {
    return GachaPoolIcon(poolID, &GashaponDefine::GrandPrizeLargeIcon);
}
std::string GetGachaPoolLargeIconURL(int32_t poolID) {
    return GachaPoolIcon(poolID, &GashaponDefine::LargeIcon);
}
std::string GetWorldGrowUnlockIcon(std::string_view iconName) {
    return GetIconUrl(iconName);
}
std::string GetUniversalUnlockIcon(std::string_view icon) {
    // A slash marks a name that already has its package: "General/spark" goes to GetIconUrl, while
    // plain "spark" is sought in VFX.
    return icon.find('/') == icon.npos ? ui::Package::ItemUrl("VFX", icon) : GetIconUrl(icon);
}

StuffData::Stuffs OverlayStuffDataList(const StuffData::Stuffs& stuffDataList) {
    StuffData::Stuffs overlaid;
    StuffData::Stuffs amounts;
    // Null entries are dropped here. Items that can't be merged keep their order, and the
    // mergeable ones go to a list of their own, so that combining can't touch the others. With A
    // and B unique and X mergeable, the list A, X 100, B, X 50 becomes A, B, X 150.
    for (const Ref<StuffData>& stuff : stuffDataList)
        if (stuff) (StuffKinds::IsMergeable(stuff->Type) ? amounts : overlaid).push_back(stuff);
    StuffFactory::CombineInPlace(amounts, {});
    overlaid.insert(overlaid.end(), amounts.begin(), amounts.end());
    return overlaid;
}

void SortByExist(StuffData::Stuffs& origin, const StuffData::Stuffs& sortTemp) {
    if (origin.size() != sortTemp.size()) return;
    for (size_t i = 0; i < origin.size(); i++) {
        // Dereferences entries of both lists, so neither may contain null.
        const auto matches = [&](const Ref<StuffData>& stuff) {
            return stuff->IsSimilar(*sortTemp[i]) && stuff->Num == sortTemp[i]->Num;
        };
        // Later entries first: an equal one before `i` is usually in its place already.
        const auto here = origin.begin() + static_cast<ptrdiff_t>(i);
        // The search includes `i` itself, so an entry already in place is swapped with itself. To
        // order A, B, C like C, A, B, the first step swaps A and C to give C, B, A, and the second
        // swaps B and A.
        auto found = std::find_if(here, origin.end(), matches);
        // If this search fails as well it returns `here`, the end of its range, and the swap
        // changes nothing.
        if (found == origin.end()) found = std::find_if(origin.begin(), here, matches);
        std::iter_swap(here, found);
    }
}

Ref<StuffData> AsGranted(const Ref<StuffData>& reward) {
    // Depends on what is owned at the moment of the call: ask before the hero is stored, or a new
    // hero would already count as owned.
    if (reward->Type != config::GoodsType::Hero || GetOwnNum(*reward) == 0) return reward;
    const auto hero = battle::ConfigData().GetHeroByID(reward->ID);
    if (!hero) return reward;
    // Each copy of the hero is converted: with 30 pieces per hero, a reward of 2 gives 60.
    const int32_t pieces = config::Global::Define()->HeroToFodder_Num * static_cast<int32_t>(reward->Num);
    return StuffFactory::GenerateFodder(hero->ActivationFodderID, pieces);
}

int32_t GetOwnNum(const StuffData& stuffData) {
    return GetOwnNumberByGoodsTypeAndID(stuffData.Type, stuffData.ID);
}

int32_t GetOwnNumberByGoodsTypeAndID(config::GoodsType type, int32_t id) {
    // A kind may register no Count function. It then logs an error and counts as 0, which makes
    // IsEnough false for any positive number.
    if (const auto count = StuffKinds::Of(type).Count) return count(id);
    GAME_ERROR("没有处理获取该类型数量的方法：Type: {0}, id: {1}", type, id);
    return 0;
}

std::string GetDisplayOwnNum(const StuffData& stuffData) {
    const int32_t owned = GetOwnNum(stuffData);
    // The item decides whether its count is abbreviated; the number shown is the owned one, not
    // the item's Num.
    return stuffData.NumToAbbr() ? UiFormatExtension::ToAbbr(owned) : std::to_string(owned);
}

bool IsEnough(const StuffData& stuffData) {
    return GetOwnNum(stuffData) >= stuffData.Num;
}

bool IsToken(const StuffData* stuff, config::Token token) {
    // For tokens the item's ID is the value of the enumeration. Null is simply not a token.
    return stuff && stuff->Type == config::GoodsType::Token && stuff->ID == static_cast<int32_t>(token);
}

} // namespace client::ItemUtility
