// The strengthening of a piece of equipment: the materials that the player has put in, what they are worth, the quick
// selection, and the request. Levels and experience are counted from strengthen level 0.
#pragma once

#include "base/Delegate.h"
#include "client/features/heroes/equipment/EquipData.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"

#include <map>
#include <utility>
#include <vector>

namespace client {

class EquipmentStrengthenController final : public BaseController<EquipmentStrengthenController> {
public:
    using Stuffs = StuffData::Stuffs;
    // By goods type, then unique id or fodder id. A fodder's count is the number of units that are put in.
    using Materials = std::map<std::pair<config::GoodsType, int64_t>, Ref<StuffData>>;

    // Null while the strengthening view is closed.
    Ref<EquipData> CurrentStrengthenEquip;
    // What the bag offers: fodder, best first, then spare pieces of the same slot, least valuable first.
    Stuffs StrengthenBag;
    Materials StrengthenMats;

    // Set by the success pop-up, for the view's next redraw.
    bool HasNewAttr = false;
    int32_t NewAttrCount = 0;
    // The tap that removed a material doesn't close the view's pop-ups.
    bool ClickDeleteButton = false;
    bool IsLongPressState = false;

    void UpdateStrengthenBag();
    int32_t SelectedMaterialNum(const StuffData& material) const;
    // Returns false if nothing was added: a piece that is in already, or no units left.
    bool AddMaterial(StuffData& material, int32_t count);
    void RemoveMaterial(const StuffData& material, int32_t count);
    // Ends a visit.
    void Clear();

    // --- experience and levels of the current piece

    int64_t GetEquipStrengthenTotalLevelUpExp(const EquipData& piece, int32_t strengthenLevel) const;
    int64_t CalculateCurrentEquipTotalExp() const;
    static float CalculateStuffExp(const StuffData& stuff);
    static float CalculateStuffBaseExp(const StuffData& stuff);
    float GetStrengthenMatsTotalExp() const { return GetStrengthenMatsTotalExp(StrengthenMats); }
    static float GetStrengthenMatsTotalExp(const Materials& materials);
    // With the materials.
    int32_t GetEquipStrengthenCurLevel() const;
    int64_t GetEquipMaxLevelExp() const;
    // The experience at the next level that gains or raises an additional attribute, or at the cap.
    int64_t GetEquipTargetLevelMaxExp() const;
    // The materials fill the piece up to its cap. `overflowExp` is what is left over.
    bool StrengthenExpIsOverflow(float* overflowExp = nullptr) const;

    // --- gold; a half is rounded down

    int32_t GetStrengthenCostGold() const { return GetStrengthenCostGold(StrengthenMats); }
    static int32_t GetStrengthenCostGold(const Materials& materials);

    // The player is asked before such a piece is used up.
    static bool IsOfHighLevel(const EquipData& piece);
    // Puts in the least valuable materials of this quality or less that reach the target level. Returns false, and
    // tells the player why, if there are none.
    bool QuickPut(config::Quality highestQuality);

    // On success the materials and the gold are spent, and the callback gets the new piece before the bag does.
    void RequestStrengthen(EquipData& equip, Delegate<void(EquipData&)> callback);
    void TrackEnterEquipStrengthenUI() {}

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void InitEquipmentStrengthenNeedTotalExpTable();
    void Receive(const EquipData& before, EquipData& after, const Materials& spent,
                 const Delegate<void(EquipData&)>& callback);
    bool PickFrom(StuffData& candidate, Materials& picks, int64_t target) const;
    static void ClearOverflowExp(Materials& picks, float currentExp, float target);

    std::vector<std::vector<int64_t>> totalExp_; // by quality and strengthen level
    Requests requests_;
};

} // namespace client
