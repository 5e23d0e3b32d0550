// Lists what a run earned: the rewards of the level's quests, those of the in-run quests, and the trophies. It empties
// these lists of the settlement as it shows them.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

namespace platform::ui::BattleBalance {
class UI_LevelRewardMain;
}

namespace client {

class LevelRewardView final : public FGUIBase {
public:
    static void Show(Action onClickExit) { Show(false, std::move(onClickExit)); }
    static void Show(bool isAfkEventReward, Action onClickExit);

    // Ignored until the entrance has ended.
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void RefreshTitleAndContent(bool isAfkEventReward);
    void RefreshRewards();
    void PlayRows();

    Maybe<ui::BattleBalance::UI_LevelRewardMain> main_;
    HostedEffect sparkle_;
    Action onClickExit_;
    bool isEffectFinished_ = false;
};

} // namespace client
