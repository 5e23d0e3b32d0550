// The points race: its stage, the player's group with its ranking, and the ways to the preparation, the rules and the
// draw shop. Rewards that wait open by themselves.
#pragma once

#include "client/features/adventure/pointsrace/GroupMemberInfo.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::RaceRoyal {
class UI_RaceRoyalMain;
}

namespace client {

class RaceRoyalMainView final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnResume() override;
    void OnCmd(const ViewCmd& cmd) override;
    void OnModelChangedEvent(const ModelEventArgs& args) override;

    void Refresh();
    void OpenWaitingRewards();
    void RefreshUnranked();
    void RefreshRanked();
    void RefreshRankList();
    void RefreshShopDrawEntry();
    void RenderRow(int index, ui::Element* item);

    Maybe<ui::RaceRoyal::UI_RaceRoyalMain> main_;
    std::vector<GroupMemberInfo> members_;
    bool showsDailyRewardGuide_ = false;
    int64_t groupDataTime_ = 0; // when the ranking was asked for
    Subscription stageCountdown_;
    Subscription raceCountdown_;
};

} // namespace client
