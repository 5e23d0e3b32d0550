#include "client/features/heroes/weapons/Weapon.h"

#include "battle/config/ConfigData.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/heroes/weapons/WeaponHelper.h"
#include "client/features/items/stuff/LevelCost.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "config/records/AfkRateDefine.h"
#include "config/records/WeaponDefine.h"
#include "protocol/Types.h"

namespace client {

namespace {

Ref<StuffData> WeaponFromMessage(const protocol::Stuff& stuff) {
    return stuff.Weapon ? ToWeaponData(*stuff.Weapon) : nullptr;
}

Ref<StuffData> CopyWeaponStuff(const StuffData& origin) {
    if (const auto* weapon = dynamic_cast<const Weapon*>(&origin)) return weapon->Copy();
    return Make<WeaponBaseData>(origin.ID, dynamic_cast<const WeaponData&>(origin).AscendID);
}

} // namespace

STUFF_KIND(Weapon, .Make = &MakeStuff<WeaponBaseData>, .FromMessage = &WeaponFromMessage, .Copy = &CopyWeaponStuff)

Weapon::Weapon(int32_t id, int64_t uniqueID, int32_t strengthenLevel, int32_t rank, int32_t morphLv, bool isLocked,
               bool isNew)
    : WeaponData(id, id), IsLocked(isLocked) {
    UID = uniqueID;
    AscendID = rank;
    StrengthenLevel = strengthenLevel;
    SetIsNew(isNew);
    SetMorphLv(morphLv);
}

Ref<Weapon> Weapon::Copy() const {
    return Make<Weapon>(ID, UID, StrengthenLevel, AscendID, MorphLv(), IsLocked, IsNew());
}

Ref<Weapon> ToWeaponData(const protocol::Weapon& weapon) {
    return Make<Weapon>(weapon.Id, weapon.Uid, weapon.StrengthenLv, weapon.AscendLv, weapon.MorphLv, weapon.Locked,
                        false);
}

Ref<Weapon> GenerateWeaponByWeaponID(int32_t id) {
    return Make<Weapon>(id, 0, 1, 1, 0, false, false);
}

Ref<Weapon> CopySampleWeapon(const Weapon& weapon) {
    return Make<Weapon>(weapon.ID, -1, weapon.StrengthenLevel, weapon.AscendID, weapon.MorphLv(), weapon.IsLocked,
                        false);
}

bool Weapon::IsNew() const {
    return WeaponController::Instance().Marks().IsNew(UID);
}

void Weapon::SetIsNew(bool isNew) {
    WeaponController::Instance().Marks().SetNew(UID, isNew);
}

Maybe<HeroData> Weapon::EquippedHero() const {
    return HeroController::Instance().GetWeaponWearer(UID);
}

bool Weapon::CanStrengthen() const {
    const int32_t next = std::min(StrengthenLevel + 1, WeaponHelper::MaxStrengthenLevel(0));
    return LevelCosts::OfWeapon(WeaponDefine()->GrowCostFodderID).AffordableLevel(StrengthenLevel, next) >
           StrengthenLevel;
}

bool Weapon::CanAscend() const {
    return !IsMaxAscendID() && WeaponController::Instance().Owned().Index().CanAscend(Key(), Needs());
}

bool Weapon::CanQuickAscend() const {
    const WeaponController& weapons = WeaponController::Instance();
    return weapons.CanQuickAscend(*this, weapons.WornUIDs());
}

bool Weapon::CanResetQuality() const {
    return WeaponHelper::GetMinAscendLevelAtAscendQuality(Quality()) < AscendLevel();
}

float Weapon::GetAfkAddRate() const {
    float rate = 0;
    bool isPastLevel = false;
    for (const config::AfkRateDefine& row : battle::ConfigData().AfkRate) {
        if (row.Type != config::AfkTeamType::Weapon) continue;
        if (row.Level == StrengthenLevel && row.AscendID == AscendID) return row.RewardRate;
        isPastLevel |= row.Level > StrengthenLevel;
        if (!isPastLevel && row.AscendID <= AscendID) rate = row.RewardRate;
    }
    return rate;
}

} // namespace client
