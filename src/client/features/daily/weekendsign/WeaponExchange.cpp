/*
 * Makes, compares and finds the weapons and skill stones of the exchange, and keeps no state of
 * its own. Wishable does the central work: it walks the config rows of the given item's kind,
 * turns each permitted row into an item with MakeLike, and keeps what passes IsSameType and Suits.
 * FindOwned goes the other way, from such a made item to the one the player holds.
 */
#include "client/features/daily/weekendsign/WeaponExchange.h"

#include "battle/config/ConfigData.h"
#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "config/GameDefEnumExtension.h"
#include "config/WeekendExchange.h"
#include "config/records/SkillStoneBaseDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/WeaponDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client::WeaponExchange {

namespace {

Item MakeItem(config::GoodsType type, int32_t id, int32_t ascendID, int32_t level) {
    if (type == config::GoodsType::Weapon) return Make<Weapon>(id, 0, level, ascendID, 0, false, false);
    if (type == config::GoodsType::SkillStone)
        return Make<SkillStone>(0, id, ascendID, level, false, std::vector<SkillStoneAffix>(), 0);
    // Other types can't be exchanged; FromMessage and MakeLike pass this null on to their callers.
    return nullptr;
}

// Without a unique id, the newest copy.
template <class Owned>
Item FindIn(const Owned& owned, const IMorphable& wanted) {
    Item found;
    // ID and ascension have to match even when the UID is known. With UID 0 the highest UID wins
    // whatever the order: of copies 12, 40 and 31, it is 40.
    for (const auto& item : owned)
        if (item->ID == wanted.ID && item->AscendID == wanted.AscendID &&
            (wanted.UID != 0 ? item->UID == wanted.UID : !found || item->UID > found->UID))
            found = Item(item);
    return found;
}

} // namespace

// The level is set to 1 whatever the real item has. FindOwned doesn't compare levels, so the match
// still works.
Item FromMessage(const protocol::WeaponSkillCareItem& item) {
    return MakeItem(config::GoodsType{item.Type}, item.Id, item.AscendId, 1);
}

int32_t LevelOf(const IMorphable& item) {
    if (const auto* stone = dynamic_cast<const SkillStoneBase*>(&item)) return stone->EnhanceLv;
    const auto* weapon = dynamic_cast<const WeaponData*>(&item);
    return weapon ? weapon->StrengthenLevel : 1;
}

Item MakeLike(const IMorphable& item, int32_t id) {
    return MakeItem(item.Type, id, item.AscendID, LevelOf(item));
}

bool IsSameType(const IMorphable* a, const IMorphable* b) {
    if (!a || !b || a->Type != b->Type) return false;
    const auto* stone = dynamic_cast<const SkillStoneBase*>(a);
    // The cast of b is to a reference and would throw on failure, so an equal Type has to mean
    // that b is a stone too.
    return !stone || stone->SkillStoneType() == dynamic_cast<const SkillStoneBase&>(*b).SkillStoneType();
}

std::string KindName(const IMorphable* item) {
    if (!item) return {};
    const auto* stone = dynamic_cast<const SkillStoneBase*>(item);
    return LocalizedStr(stone ? config::GameDefEnumExtension::Text(stone->SkillStoneType())
                              : config::GameDefEnumExtension::Text(item->Type));
}

bool Suits(const HeroData* wearer, const Item& item) {
    // Without a wearer the item isn't even looked at. Otherwise the cast to the kind that the item
    // isn't gives null, and that null can reach the helper.
    return !wearer || HeroDataHelper::CanEquipWeapon(wearer, dynamic_cast<const WeaponData*>(item.Get())) ||
           HeroDataHelper::CanEquipSkillStone(wearer, dynamic_cast<const SkillStone*>(item.Get()));
}

std::vector<Item> Wishable(const IMorphable& given) {
    std::vector<Item> items;
    const Maybe<HeroData> wearer = StuffDataUtility::GetEquippedHero(&given);
    const auto add = [&](const auto& rows) {
        for (const auto& row : rows) {
            // The item's own row is left out, so nothing can be exchanged for itself.
            if (row.ID == given.ID ||
                !config::WeekendExchange::CanBecome(battle::ConfigData(), given.Type, row.ID, given.AscendID))
                continue;
            const Item item = MakeLike(given, row.ID);
            if (IsSameType(item.Get(), &given) && Suits(wearer.Get(), item)) items.push_back(item);
        }
    };
    // A type that is neither weapon nor stone also ends up here, but MakeItem returns null for it
    // and IsSameType drops that, so the list stays empty.
    if (given.Type == config::GoodsType::Weapon)
        add(battle::ConfigData().Weapon);
    else
        add(battle::ConfigData().SkillStone);
    return items;
}

bool HasAnyToGive() {
    const auto canGive = [](const auto& item) { return !Wishable(*item).empty(); };
    // Each test builds a whole Wishable list, but any_of stops at the first item that has one.
    return std::ranges::any_of(WeaponController::Instance().GetWeapons(), canGive) ||
           std::ranges::any_of(SkillStoneController::Instance().GetAllSkillStones(), canGive);
}

Item FindOwned(const IMorphable* item) {
    if (!item) return nullptr;
    return item->Type == config::GoodsType::Weapon
               ? FindIn(WeaponController::Instance().GetWeapons(), *item)
               : FindIn(SkillStoneController::Instance().GetAllSkillStones(), *item);
}

// A stone that nobody owns has no affixes yet, so the card shows those of its base row.
void ShowDetails(IMorphable& item) {
    if (item.Type == config::GoodsType::SkillStone && item.UID == 0)
        for (const config::SkillStoneBaseDefine& row : battle::ConfigData().SkillStoneBase) {
            if (row.SkillStoneID != item.ID) continue;
            const auto preview = Make<SkillStonePreview>(row.ID, item.AscendID);
            // The preview is made from row and ascension alone, so the level has to be copied
            // separately. If no base row matches, the loop runs out and the item itself is shown.
            preview->EnhanceLv = LevelOf(item);
            return GeneralSkillStonePopupView::Show(preview);
        }
    GeneralSkillStonePopupView::Show(&item);
}

} // namespace client::WeaponExchange
