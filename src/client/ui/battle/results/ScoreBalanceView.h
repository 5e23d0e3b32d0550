// The first and lowest window of the settlement: the run's result and the heroes' experience. When its effects have
// ended it starts the settlement's next step, and stays open under the later windows until Continue leads to the hall.
#pragma once

#include "client/ui/battle/results/BalanceContext.h"
#include "client/ui/common/FGUIBase.h"

#include <optional>
#include <utility>

namespace platform::ui::BattleBalance {
class UI_ScoreBalanceMain;
}

namespace client {

class ScoreBalanceView final : public FGUIBase {
public:
    // `endCall` runs once, and always before the player leaves for the hall. Returns false if the view can't be opened.
    static bool Show(const BalanceContext& context, Action endCall);
    // As the Continue button does. Called when nothing is left to show.
    static void Leave();
    // Leads to the hall without having been shown.
    static void Skip();

    // Does what the Continue button does.
    bool OnEscapeButtonDown() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void RefreshBeatResult(const BeatModeBalance& beat);
    void RefreshHeroUpgrades();
    void RefreshResultPanel();
    void RefreshShareButton();

    // Counts an effect as running until the returned action is called.
    Action BeginEffect();
    void OnEffectsDone();
    void EndScoreStep();
    void Continue();
    void RefreshPanels();

    Maybe<ui::BattleBalance::UI_ScoreBalanceMain> main_;
    BalanceContext context_;
    Action endCall_;
    int32_t runningEffects_ = 0;
    bool areEffectsDone_ = false;
    bool isLeaving_ = false;
    std::optional<std::pair<bool, bool>> shownPanels_; // the panels, and the Continue button
};

} // namespace client
