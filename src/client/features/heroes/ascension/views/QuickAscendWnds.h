// The effect that plays while a quick ascension is under way, and the list of what it ascended.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

namespace platform::ui::SkillStoneCultivation {
class UI_Fx;
}

namespace client {

// Stays open until UICMD::GotQuickAscendResult has arrived and its result window has closed. Without anything to show
// it closes by itself.
class QuickAscendFxWnd final : public FGUIBase {
public:
    // `onShowResult` runs once, when the result is shown or the window closes.
    static void Show(Action onShowResult);

    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;
    void ShowResult();
    void TellHost();

    Maybe<ui::SkillStoneCultivation::UI_Fx> main_;
    HostedEffect fx_;
    Action onShowResultCall_;
    bool gotResult_ = false;
    StuffData::Stuffs ascended_;
    StuffData::Stuffs recycled_;
    StuffData::Stuffs used_;
};

class QuickAscendSuccessWnd final : public FGUIBase {
public:
    // Does nothing if nothing ascended.
    static void Show(const StuffData::Stuffs& ascended, const StuffData::Stuffs& used, Action onHide);

private:
    void OnShow() override;
    void OnHide() override;
};

} // namespace client
