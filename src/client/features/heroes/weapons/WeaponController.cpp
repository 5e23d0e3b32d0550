#include "client/features/heroes/weapons/WeaponController.h"

#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/weapons/WeaponEvents.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"

namespace client {

using config::GoodsType;
using config::ItemChangeReason;

CONTROLLER(WeaponController)

STUFF_KIND(
    Weapon,
    .Store =
        [](StuffData& stuff, ItemChangeReason reason, const ItemChangeArgs&) {
            Weapon* const weapon = AsOwnedStuff<Weapon>(stuff);
            return weapon && WeaponController::Instance().AddWeapon(*weapon, reason);
        },
    .Holds = [](const StuffData& stuff) { return WeaponController::Instance().GetWeaponByUid(stuff.UID) != nullptr; },
    .IsBagFull = [] { return WeaponController::Instance().IsBagFull(); })

NAMED_STEP_WITH(WeaponController, InitByWeaponData, protocol::InitGameInventoryDataS2C) {
    WeaponController::Instance().InitByWeaponData(data.Stuff.OrEmpty().Weapon.OrEmpty());
}
NAMED_STEP(WeaponController, RequestWeaponStuffNewState) {
    WeaponController::Instance().RequestWeaponStuffNewState();
}

WeaponController::WeaponController()
    : marks_({GoodsType::Weapon, EventDef::RefreshWeaponStrongRedDot, "WeaponModel", "ShownNewWeaponID",
              "获取到武器强红点相关数据"}),
      requests_(std::make_unique<Requests>()) {}

WeaponController::~WeaponController() = default;

void WeaponController::OnModuleInitialize() {
    model_ = GetModel<WeaponModel>();
}

void WeaponController::OnModuleUninitialize() {
    requests_->Cancel();
    marks_.Clear();
    Selection = {};
}

void WeaponController::InitByWeaponData(const protocol::WeaponData& weaponData) {
    model_->Reset();
    for (const auto& [uid, record] : weaponData.Own) {
        if (record.Uid <= 0)
            GAME_ERROR("Skipped the server's weapon {0}, which has no unique id", record.Id);
        else if (const Ref<Weapon> weapon = ToWeaponData(record); weapon->IsConfigured())
            model_->Weapons.Put(*weapon);
    }
    SendCmd(UICMD::OnWeaponBagChange);
    SendCmd(UICMD::OnWeaponUpgradeBagChange);
    marks_.Load();
}

// --- owned weapons

WeaponController::WeaponList WeaponController::GetWeapons(const std::function<bool(const Weapon&)>& predicate) const {
    return Owned().Where(predicate);
}
WeaponController::WeaponList WeaponController::GetWeaponsByID(int32_t id) const {
    return GetWeapons([&](const Weapon& weapon) { return weapon.ID == id; });
}
WeaponController::WeaponList WeaponController::GetWeaponsByType(config::WeaponType type) const {
    return GetWeapons([&](const Weapon& weapon) { return weapon.WeaponType() == type; });
}
WeaponController::WeaponList WeaponController::GetWeaponsByQuality(config::Quality quality) const {
    return GetWeapons([&](const Weapon& weapon) { return weapon.Quality() == quality; });
}
WeaponController::WeaponList WeaponController::GetWeaponsByLevel(int32_t level) const {
    return GetWeapons([&](const Weapon& weapon) { return weapon.StrengthenLevel == level; });
}
WeaponController::WeaponList WeaponController::GetWeaponsByEquipped(bool equipped) const {
    return GetWeapons([&](const Weapon& weapon) { return (weapon.EquippedHero() != nullptr) == equipped; });
}
WeaponController::WeaponList WeaponController::GetWeaponByIsLocked(bool isLocked) const {
    return GetWeapons([&](const Weapon& weapon) { return weapon.IsLocked == isLocked; });
}
WeaponController::WeaponList WeaponController::GetWeaponsGreaterOrEqualQuality(config::Quality targetQuality) const {
    WeaponList weapons = GetWeapons([&](const Weapon& weapon) { return weapon.Quality() >= targetQuality; });
    std::ranges::stable_sort(weapons, {}, [](const Ref<Weapon>& weapon) { return weapon->Quality(); });
    return weapons;
}

std::vector<int64_t> WeaponController::WornUIDs() const {
    std::vector<int64_t> uids;
    for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic())
        if (hero->IsActivated()) uids.push_back(hero->CurEquippedWeaponUID());
    return uids;
}

bool WeaponController::AddWeapon(Weapon& weapon, ItemChangeReason reason) {
    if (marks_.RequestFirstOfGained(weapon.ID)) GAME_LOG_T("红点", "获得新武器类型，同步数据");
    const bool isAdded = model_->AddWeapon(&weapon, reason);
    if (isAdded) marks_.SetNew(weapon.UID, true);
    if (IsFirstHighestAscendWeapon(weapon)) {
        GAME_LOG_T("红点", "获得更强的武器，ascendID:{0}", weapon.AscendID);
        marks_.RaiseChanged();
    }
    return isAdded;
}

// --- what can be improved

bool WeaponController::HasCanAscend() const {
    return std::ranges::any_of(GetWeapons(), [](const Ref<Weapon>& weapon) { return weapon->CanAscend(); });
}

bool WeaponController::CanQuickAscend(const Weapon& weapon, std::span<const int64_t> wornUIDs) const {
    return weapon.AscendID <= config::Global::Define()->AutoAscendMaxID && !weapon.IsMaxAscendID() &&
           Owned().Index().CanQuickAscend(weapon.Key(), weapon.Needs(), wornUIDs);
}

bool WeaponController::HasAnyWeaponCanQuickAscend() const {
    const std::vector<int64_t> worn = WornUIDs();
    return std::ranges::any_of(GetWeapons(), [&](const Ref<Weapon>& weapon) { return CanQuickAscend(*weapon, worn); });
}

bool WeaponController::HasAnyWeaponCanMorph() const {
    return std::ranges::any_of(GetWeapons(), [](const Ref<Weapon>& weapon) { return weapon->CanMorph(); });
}

bool WeaponController::EquippedWeaponCanMorph() const {
    const Maybe<HeroData> hero = HeroController::Instance().GetFightHeroData();
    const Ref<Weapon> weapon = hero ? hero->CurEquippedWeapon() : nullptr;
    return weapon && weapon->CanMorph();
}

bool WeaponController::GetWeaponCanAscendStateByUID(int64_t uid) const {
    const Maybe<Weapon> weapon = GetWeaponByUid(uid);
    return weapon && weapon->CanAscend();
}

bool WeaponController::CheckIsAscendMat(const Weapon& mainWeapon, const StuffData* mat) {
    if (const auto* weapon = dynamic_cast<const Weapon*>(mat))
        return !mainWeapon.IsMaxAscendID() && mainWeapon.Needs().AcceptsByHand(mainWeapon.Key(), weapon->Key());
    return mat && mat->Type == GoodsType::Fodder && mat->ID == mainWeapon.Needs().FodderID;
}

// --- new marks

void WeaponController::RequestWeaponStuffNewState() {
    const auto receive = [this](const auto& reply) {
        if (!reply) return;
        for (const auto& [uid, isNew] : reply->Vals)
            if (Owned().Find(uid)) marks_.SetNew(uid, isNew);
        std::vector<int64_t> worn = WornUIDs();
        std::erase_if(worn, [this](int64_t uid) { return !marks_.IsNew(uid); });
        marks_.Unset(worn);
        marks_.RaiseChanged();
    };
    requests_->Ask<protocol::MessageID::GetStuffNew>({.GoodsType = static_cast<int32_t>(GoodsType::Weapon)}, receive,
                                                     {.useMask = false});
}

bool WeaponController::HasStrongRedDot(const Weapon& weapon) const {
    return IsNewWeaponType(weapon) && IsFirstHighestAscendWeapon(weapon);
}

void WeaponController::ClearUselessStrongRedDotData() {
    marks_.ClearUselessFirstUIDs([this](int64_t uid) { return Owned().Find(uid) != nullptr; });
}

} // namespace client
