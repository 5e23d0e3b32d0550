// Applies the server's reply at the end of a run to the player's holdings and progress, and keeps the results for the
// screens that follow.
//
//   FightSettlement::Instance().AddFightResult(&reply);
//   for (const LevelReward& reward : FightSettlement::Instance().Model().LevelRewardList) ...
#pragma once

#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/enums/PlayMode.h"
#include "framework/mvc/BaseController.h"

namespace protocol {
struct StopFightS2C;
}

namespace client {

class SettlementModel;

class FightSettlement final : public BaseController<FightSettlement> {
public:
    // Without a reply nothing is granted or charged.
    void AddFightResult(const protocol::StopFightS2C* reply);
    // The rewards of in-run quests, which the quest controller has already granted.
    void AddDPReward(const StuffData::Stuffs& rewards);
    // The results of the last run. The result screens clear what they have shown.
    SettlementModel& Model();
    void ResetModel();

    config::PlayMode LastPlayedMode = config::PlayMode::Others; // Others after a playback or a multi-player run
    int32_t LastLevelID = 0;
    bool InfiniteModeNewTop = false; // the last run raised the best floor of its endless level

private:
    void OnModuleUninitialize() override;
    void HandRelicsOn();
    // Returns the energy that the server gives back.
    int32_t HandleStopFightResult(const protocol::StopFightS2C& reply);
    void UpdatePlayerData();
};

} // namespace client
