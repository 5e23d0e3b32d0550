// The player's weapons: queries, wearing, strengthening, ascending, resets and new marks. The server decides each
// request; on success the client applies the same change itself. Callbacks run only on success.
#pragma once

#include "base/Task.h"
#include "client/features/heroes/weapons/WeaponModel.h"
#include "client/features/heroes/weapons/WeaponSelection.h"
#include "client/features/items/stuff/NewMarks.h"
#include "client/features/items/stuff/QuickAscendResult.h"
#include "framework/mvc/BaseController.h"

#include <memory>

namespace protocol {
struct WeaponData;
}

namespace client {

class Fodder;
class Requests;

class WeaponController final : public BaseController<WeaponController> {
public:
    using WeaponList = std::vector<Ref<Weapon>>;

    WeaponController();
    ~WeaponController() override;

    void InitByWeaponData(const protocol::WeaponData& weaponData);
    WeaponModel& Model() const { return *model_; }
    WeaponSelection Selection;

    // --- owned weapons, in the order of their unique ids

    const OwnedItems<Weapon>& Owned() const { return model_->Weapons; }
    Maybe<Weapon> GetWeaponByUid(int64_t uid) const { return model_->GetWeaponByUID(uid); }
    const WeaponList& GetWeapons() const { return Owned().All(); }
    WeaponList GetWeapons(const std::function<bool(const Weapon&)>& predicate) const;
    WeaponList GetWeaponsByID(int32_t id) const;
    WeaponList GetWeaponsByType(config::WeaponType type) const;
    WeaponList GetWeaponsByQuality(config::Quality quality) const;
    WeaponList GetWeaponsByLevel(int32_t level) const;
    WeaponList GetWeaponsByEquipped(bool equipped) const;
    WeaponList GetWeaponByIsLocked(bool isLocked) const;
    // From the lowest qualifying quality up.
    WeaponList GetWeaponsGreaterOrEqualQuality(config::Quality targetQuality) const;
    std::vector<int64_t> WornUIDs() const;
    bool IsBagFull() const { return model_->IsMax(); }

    // Marks it as new. Returns false if it is already owned.
    bool AddWeapon(Weapon& weapon, config::ItemChangeReason reason);
    void RemoveWeapon(int64_t uid, config::ItemChangeReason reason) { model_->RemoveWeapon(uid, reason); }

    // --- what can be improved

    bool HasCanAscend() const;
    bool HasAnyWeaponCanQuickAscend() const;
    bool HasAnyWeaponCanMorph() const;
    // The weapon of the hero that fights.
    bool EquippedWeaponCanMorph() const;
    bool GetWeaponCanAscendStateByUID(int64_t uid) const;
    bool CanQuickAscend(const Weapon& weapon, std::span<const int64_t> wornUIDs) const;
    // A weapon or the general fodder. Worn and locked weapons qualify.
    static bool CheckIsAscendMat(const Weapon& mainWeapon, const StuffData* mat);

    // --- requests: WeaponRequests.cpp

    // If another hero wears the weapon, the two heroes swap.
    void RequestTakeOnWeapon(int32_t heroID, int64_t weaponUID, Action callback = {});
    void RequestStrengthenWeapon(int64_t weaponUID, bool isQuick, Action onSuccess = {});
    void RequestAscendWeapon(int64_t uid, const std::vector<int64_t>& costUIDList,
                             const std::vector<Ref<Fodder>>& fodderList, Action onSuccess = {});
    Task<QuickAscendResult> RequestQuickAscendWeapon();

    // What a level reset gives back: optionally the weapon at level 1, then the fodder and the gold.
    static StuffData::Stuffs GetWeaponResetLevelReturnStuffDatas(const Weapon& weapon, bool containsWeapon);
    void RequestResetLevel(const Weapon& weapon);
    void RequestResetQuality(const Weapon& weapon);
    // Nullopt if the server refuses.
    Task<std::optional<StuffData::Stuffs>> RequestResetQualityPreviewStuff(int64_t uid);
    Task<bool> RequestResetMorphLv(int64_t uid);

    // --- new marks and strong red dots

    NewMarks& Marks() { return marks_; }
    void RequestWeaponStuffNewState();
    void RequestUnsetWeaponStuffNewState(const std::vector<int64_t>& weaponUIDList) { marks_.Unset(weaponUIDList); }
    void RequestWeaponIDFirstUID(Action callback = {}) { marks_.RequestFirstUIDs(std::move(callback)); }
    bool IsNewWeaponType(const Weapon& weapon) const { return marks_.IsNewType(weapon); }
    bool IsFirstHighestAscendWeapon(const Weapon& weapon) const { return Owned().Index().IsFirstHighest(weapon.Key()); }
    bool HasStrongRedDot(const Weapon& weapon) const;
    void AddShownNewWeaponID(int32_t weaponID) { marks_.AddShownID(weaponID); }
    void ClearUselessStrongRedDotData();
    void RequestUnsetWeaponIDStrongRedDot(const std::vector<int32_t>& idSet) { marks_.UnsetFirstUIDs(idSet); }

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;

    void TakeOn(int32_t heroID, int64_t weaponUID, const Action& callback);
    int32_t PayLevels(Weapon& weapon, bool isQuick);
    StuffData::Stuffs ApplyQuickAscension(const protocol::WeaponData& after);
    void AnnounceReset();

    Maybe<WeaponModel> model_;
    NewMarks marks_;
    std::unique_ptr<Requests> requests_;
};

} // namespace client
