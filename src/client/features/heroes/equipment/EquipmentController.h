// The equipment that heroes wear, the requests that change it, and the "new" marks of pieces.
#pragma once

#include "base/Delegate.h"
#include "battle/config/PropertyEffect.h"
#include "client/features/heroes/equipment/EquipModel.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"

#include <functional>

namespace client {

class EquipmentController final : public BaseController<EquipmentController> {
public:
    using Pieces = EquipModel::Pieces;

    void InitByEquipData(const protocol::EquipData& equipData) { model_->InitByEquipData(equipData); }
    void SetByInitHeroData(const protocol::HeroData& heroData) { model_->SetByInitHeroData(heroData); }
    void WhenActivateHeroCallback(int32_t heroID) { model_->WhenActivateHeroCallback(heroID); }
    void UpdateEquip(EquipData& equip) { model_->UpdateEquip(equip); }
    int32_t EquipStrengthenCount() const { return model_->EquipStrengthenCount; }
    void SetEquipStrengthenCount(int32_t count) { model_->EquipStrengthenCount = count; }

    Maybe<EquipData> GetWearEquip(int32_t heroID, config::EquipType type) const {
        return model_->GetWearEquip(heroID, type);
    }
    Pieces GetWearAllEquip(int32_t heroID) const { return model_->GetWearAllEquip(heroID); }
    Pieces GetEquipsByRegion(int32_t heroID, int32_t region) const;
    static int32_t GetRegionByEquipType(config::EquipType type);
    EquipSuit GetEquipSuit(int32_t heroID, int32_t suitID) const { return model_->GetEquipSuit(heroID, suitID); }
    std::vector<int32_t> GetEquipAffixIDsFromEquipSuits(int32_t heroID) const;
    std::vector<battle::PropertyEffect> GetEquipPropertyEffectsFromEquips(int32_t heroID) const;
    // For a hero who stands in for the fighting hero.
    std::vector<battle::PropertyEffect> GetEquipPropertyEffectsFromEquips(int32_t heroID, int32_t fightHeroID) const;

    // --- requests. Nothing is sent for a null piece, and callbacks run on success only.

    // With `closeBag` the bag view closes instead of the callback being called.
    void RequestDetachEquip(const EquipData* equip, int32_t heroID, bool closeBag, Action callback = {});
    // A piece from the bag.
    void RequestAttachEquipNoReplaceCall(const EquipData* equip, int32_t heroID, Action callback = {});
    void RequestReplaceSelfEquipCall(const EquipData* equip, int32_t heroID, Action callback = {}) {
        RequestAttachEquipNoReplaceCall(equip, heroID, std::move(callback));
    }
    // A piece that another hero wears.
    void RequestAttachEquipHasReplaceCall(const EquipData* equip, int32_t curHeroID, int32_t theyHeroID,
                                          Action callback = {});
    // Swaps the pieces of two heroes with two requests. If the second fails, the other hero's slot stays empty.
    void RequestReplaceEachEquipCall(const EquipData* selfEquip, int32_t curHeroID, const EquipData* theyEquip,
                                     int32_t theyHeroID, Action callback = {});

    void RequestLockEquip(EquipData& equip, bool isLocked, Action callback = {});
    // The local halves of these requests. AttachEquip returns the piece that was in the slot.
    Ref<EquipData> AttachEquip(int32_t heroID, EquipData& equip);
    void DetachEquip(int32_t heroID, EquipData& equip);

    // --- "new" marks

    void RequestEquipStuffNewState();
    // The player has looked at the piece.
    void AddViewEquipUid(EquipData& equipData);
    static void RequestUnsetEquipStuffNew(const std::vector<int64_t>& idList);

    // --- counts for the log what is looked at during one visit of the equipment screen

    int32_t ViewEquipmentCount = 0;
    void BeginTrackEnterEquipmentUI(int32_t newHeroID, int32_t heroLv);
    void ViewAttributePopupView();
    void AddViewEquipmentCount();
    void EndTrackEnterEquipmentUI();

private:
    void OnModuleInitialize() override { model_ = GetModel<EquipModel>(); }
    void OnModuleUninitialize() override;
    void RequestAttach(int64_t uid, int32_t heroID, std::function<void()> onAttached,
                       std::function<void()> onRefused = {});
    void DetachIfWorn(int32_t heroID, int64_t uid);

    Ref<EquipModel> model_ = Make<EquipModel>();
    bool isTrackingVisit_ = false;
    int32_t viewAttributePopupViewCount_ = 0;
    Requests requests_;
};

} // namespace client
