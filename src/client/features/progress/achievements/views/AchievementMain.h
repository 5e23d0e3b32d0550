// The achievements, with the track of rewards for the points that they bring.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "ui/Achievement.h"

#include <vector>

namespace config {
struct CumulativeAchievementPointsDefine;
}

namespace client {

class AchievementMain final : public FGUIBase {
public:
    using FGUIBase::Show;
    static void Show();
    void Resume() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;
    void Refresh();

    Maybe<ui::Achievement::UI_AchievementMain> main_;
};

} // namespace client

namespace platform::ui::Achievement {

class UI_ComCumulativeReward : public UI_ComCumulativeRewardBase {
public:
    void Refresh(const config::CumulativeAchievementPointsDefine& row);
};

// A bar for each reward, which stands at its end.
class UI_ComAchievement : public UI_ComAchievementBase {
public:
    void Refresh();

private:
    std::vector<base::Ref<UI_ComCumulativeReward>> rewards_;
};

} // namespace platform::ui::Achievement
