// The ascension screen: the player picks an item, fills the slots with materials, and raises it to its next step.
#pragma once

#include "client/features/heroes/ascension/AscendWrapper.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/ListMarker.h"
#include "config/enums/GiftBagTriggerOccasion.h"

#include <set>

namespace platform::ui::SkillStoneCultivation {
class UI_AscendMain;
}

namespace client {

class SkillStone;

class AscendMainView final : public FGUIBase {
public:
    // Items of `part` come first in the bag. For Retinue it lists retinues only.
    static void Show(AscendPart part);
    // Does nothing while a quick ascension plays.
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void OnSelectTargetCall(AscendWrapper* target);
    void ShowNeededMaterial(const AscendWrapper& target);
    void OnInputMaterialChanged();
    void FlyIn(AscendWrapper& target, Vector2 from);
    void ShowTarget();
    void OnCurrentAscendItemClick();

    Task<> OnAscendClickCall();
    void RequestAscend(const AscendWrapper& target, const StuffData::Stuffs& materials);
    void OnReceivedAscendSkillStone(SkillStone* now, const StuffData::Stuffs& returned);
    void PlayQuickAscension();

    void ShowInfoPopupView(StuffData& stuff);
    void ClosePopupView();

    void OnCtrlGuideSelectedChanged();
    void PointAtFirstThatCanAscend();

    Maybe<ui::SkillStoneCultivation::UI_AscendMain> main_;
    std::set<config::GiftBagTriggerOccasion> willTriggerOccasions_;
    bool showInfoPopupViewTicket_ = false; // the tap that is being handled was inside the pop-up
    bool isPlayingFxQuickAscend_ = false;

    // The tutorial's pointer over the bag.
    bool willGuide_ = false;
    ListMarker guideMarker_;
    Subscription guideDelay_;
};

} // namespace client
