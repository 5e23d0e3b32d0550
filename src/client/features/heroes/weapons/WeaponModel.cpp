/*
 * Stores the player's weapons by unique id, along with the list settings. AddWeapon and
 * RemoveWeapon log the change, update the store and then raise an event, so listeners see the new
 * contents. Code that works on Weapons directly, as the controller does for ascensions, bypasses
 * that logging and those events. The sort settings are archived on each change and survive
 * Reset().
 */
#include "client/features/heroes/weapons/WeaponModel.h"

#include "base/Logger.h"
#include "client/features/heroes/weapons/WeaponEvents.h"
#include "client/features/items/stuff/ItemChange.h"
#include "client/features/progress/quests/QuestController.h"
#include "config/Global.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/GlobalDefine.h"
#include "framework/event/EventDispatcher.h"

namespace client {

MODEL(WeaponModel)

bool WeaponModel::IsMax() const {
    // AddWeapon doesn't test this limit, so the count can exceed it; hence >= and not ==.
    return Weapons.Count() >= config::Global::Define()->WeaponBagUseSpace;
}

Maybe<Weapon> WeaponModel::GetWeaponByUID(int64_t uid) const {
    const Maybe<Weapon> weapon = Weapons.Find(uid);
    if (!weapon && uid != -1) GAME_WARNING("没有UID为{0}的武器", uid);
    return weapon;
}

bool WeaponModel::AddWeapon(Weapon* weapon, config::ItemChangeReason reason) {
    if (!weapon || weapon->UID <= 0) {
        GAME_ERROR("添加的武器为空");
        return false;
    }
    // A duplicate leaves the stored weapon as it is and is neither logged nor announced. To
    // replace an owned weapon, put it into Weapons directly.
    if (Weapons.Find(weapon->UID)) return false;
    ItemChange{reason, std::to_string(weapon->ID), weapon->Type, weapon->ID, 1, 0, 1}.TrackGain();
    Weapons.Put(*weapon);
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::WeaponObtain);
    EventDispatcher::TriggerEvent(EventDef::WeaponAdded);
    return true;
}

// An unknown unique id is ignored silently, so removing a weapon twice does no harm. The log entry
// is made before the removal, while the weapon is still in the store.
void WeaponModel::RemoveWeapon(int64_t uid, config::ItemChangeReason reason) {
    const Maybe<Weapon> weapon = Weapons.Find(uid);
    if (!weapon) return;
    ItemChange{reason, std::to_string(weapon->ID), weapon->Type, weapon->ID, 1, 1, 0}.TrackUse();
    Weapons.Remove(uid);
    EventDispatcher::TriggerEvent(EventDef::WeaponRemoved);
}

void WeaponModel::SetWeaponBagSortType(SortType type) {
    weaponBagSortType_ = type;
    Archive::Save(*this);
}

void WeaponModel::SetWeaponSortType(SortType type) {
    weaponAbilityFocusViewSortType_ = type;
    Archive::Save(*this);
}

// Leaves the rule and the sort types alone, since these are archived settings and not part of the
// owned weapons.
void WeaponModel::Reset() {
    Weapons.Clear();
    WaitingQuickAscendAnim = false;
    OnQuickAscendAnimEnd = {};
}

// The strings are the keys under which the values are archived: renaming one would lose the
// players' saved setting.
void WeaponModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Value(weaponQuickPutRule_, "_weaponQuickPutRule", "PlayerData", ArchiveType::Player, QuickPutRule::Common);
    walk.Value(weaponBagSortType_, "_weaponBagSortType", "PlayerData", ArchiveType::Player);
    walk.Value(weaponAbilityFocusViewSortType_, "_weaponAbilityFocusViewSortType", "PlayerData", ArchiveType::Player);
}

} // namespace client
