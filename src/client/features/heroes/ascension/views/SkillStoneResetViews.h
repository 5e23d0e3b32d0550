// Draws an affix of a skill stone anew: the player picks one and its materials, and then keeps the old or the new one.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"
#include "config/enums/AffixesType.h"

namespace platform::ui::SkillStoneCultivation {
class UI_SkillStoneResetMain;
} // namespace platform::ui::SkillStoneCultivation

namespace client {

class SkillStone;
struct ResetAffixViewData;

class SkillStoneResetMainView final : public FGUIBase {
public:
    static void Show(int64_t stoneUID);

    SkillStoneResetMainView();
    ~SkillStoneResetMainView() override;
    bool IsPlayingAnimReset() const;
    // Does nothing during the animation.
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void Refresh();
    void RefreshAffixes();
    void Select(size_t index);
    void OnBtnResetClicked();
    void RequestReset();
    Task<> PlayReset(StuffData::Stuffs returned);
    void PlayFlyingEffect();
    void ShowResult(StuffData::Stuffs returned);
    void CloseStonePopupView();

    Maybe<ui::SkillStoneCultivation::UI_SkillStoneResetMain> main_;
    Ref<SkillStone> skillStone_;
    std::vector<ResetAffixViewData> affixes_; // one for each type, in order
    config::AffixesType currentSelectedType_{};
    HostedEffect resetEffect_;
    bool showStonePopupViewTicket_ = false; // the tap that is being handled was inside the pop-up
};

// The affixes that can be drawn.
class SkillStoneResetInfoView final : public FGUIBase {
public:
    static void Show(SkillStone& stone, const ResetAffixViewData& affix);

private:
    void OnShow() override;
};

class SkillStoneResetResultView final : public FGUIBase {
public:
    static void Show(int64_t stoneUID, Action closeCall);

    // The player has to choose. After a refusal the window can be closed, and the reset screen offers the choice again.
    bool OnEscapeButtonDown() override;

private:
    void OnShow() override;
    void OnHide() override;
    void SetRefused(bool isRefused);

    bool isRefused_ = false;
};

} // namespace client
