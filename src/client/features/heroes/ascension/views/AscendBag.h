// The bag of the ascension screen. Without a target it lists what can become one; with a target it lists the general
// fodder and the items of the target's kind, of which taps put materials into the slots.
#pragma once

#include "base/OwnerScope.h"
#include "base/Task.h"
#include "client/features/heroes/ascension/AscendWrapper.h"
#include "client/features/heroes/ascension/views/MaterialPick.h"
#include "client/ui/common/FoldFilter.h"
#include "config/enums/RetinueType.h"
#include "ui/SkillStoneCultivation.h"

namespace platform::ui::SkillStoneCultivation {

class UI_AscendBag : public UI_AscendBagBase {
public:
    using AscendPart = client::AscendPart;
    using AscendWrapper = client::AscendWrapper;

    // Set by the host before Show.
    Maybe<List> GListMaterial;
    base::Delegate<void(AscendWrapper* target)> OnSelectTargetCall; // null when the target is cleared
    Action OnInputMaterialChanged;
    Action OnFilterChanged;

    // Items of the entry's part come first among equals. For Retinue the bag lists retinues only.
    void Show(AscendPart entry);
    void Hide();

    Maybe<AscendWrapper> TargetAscendItem() const { return target_.Get(); }
    // Back to the choice of a target.
    void UnloadTargetAscendItem();
    // Each unit of fodder is an item of its own.
    const client::StuffData::Stuffs& MaterialStuffInputList() const { return materials_.Items(); }
    bool MaterialsIsFull() const;
    // Sorted, without regard to the target.
    const std::vector<Ref<AscendWrapper>>& CurrentStuffList() const { return candidates_; }
    // As the bag shows them, behind the units of fodder.
    const std::vector<Ref<AscendWrapper>>& ListedItems() const { return target_ ? offered_ : candidates_; }
    int32_t FodderUnits() const { return materials_.FodderUnits(); }

    void Dispose() override;

private:
    bool IsForRetinues() const { return entry_ == AscendPart::Retinue; }
    void SetTarget(Ref<AscendWrapper> target);
    void SetUpBagStuffList();
    void RefreshView();
    void RefreshBagList();
    void RefreshMaterialList();
    void RefreshFilter();
    void AfterFilterChanged();

    void OnBagItemRenderer(int index, Element* element);
    void OnClickItemInBag(EventContext& context);
    void OnWrapperClicked(AscendWrapper& wrapper, const Element& cell);
    void OnFodderClicked(int32_t unit);
    void TellWhyNot() const;
    void OnMaterialsChanged();
    void ShowNextMaterials();

    std::string MaterialSlotProvider(int index) const;
    void OnMaterialItemRenderer(int index, Element* element);
    void OnClickItemInMaterial(EventContext& context);

    void SubscribeQuickAscend();
    void OnBtnQuickAscendUnableClicked() const;

    AscendPart entry_{};
    Ref<AscendWrapper> target_;
    std::vector<Ref<AscendWrapper>> candidates_;
    std::vector<Ref<AscendWrapper>> offered_; // the candidates with the valid materials first
    client::MaterialPick materials_;

    client::FoldFilter<AscendPart> parts_;
    client::FoldFilter<config::RetinueType> retinueTypes_;
    base::OwnerScope shown_;
};

} // namespace platform::ui::SkillStoneCultivation
