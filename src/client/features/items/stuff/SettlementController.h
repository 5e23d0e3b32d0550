// Applies to the player's holdings what the server has already granted or charged, and tells what is affordable.
//
//   SettlementController& settlement = SettlementController::Instance();
//   if (!settlement.IsEnough(price)) return;
//   ...
//   settlement.CostStuffs(price, ItemChangeReason::ShopConsume);
//   settlement.AddStuffs(StuffTranslator::ToGamePlay(reply->StuffList), ItemChangeReason::ShopGain, {commodityID});
#pragma once

#include "client/Names.h"
#include "client/features/items/stuff/ItemChange.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/enums/PlayMode.h"
#include "framework/mvc/BaseController.h"

namespace protocol {
struct StopFightS2C;
}

namespace client {

class SettlementModel;

class SettlementController final : public BaseController<SettlementController> {
public:
    // Grants in list order, and raises EventDef::GainStuff after each item, stored or not. `false` among the arguments
    // suppresses the fly show of account experience.
    void AddStuffs(const StuffData::Stuffs& items, config::ItemChangeReason reason, const ItemChangeArgs& args = {});

    // Spends tokens and fodder; other items leave the player through their own features. Check IsEnough first.
    void CostStuff(const StuffData& item, config::ItemChangeReason reason);
    void CostStuffs(const StuffData::Stuffs& items, config::ItemChangeReason reason);

    // Tokens and fodder by count, equipment, weapons and stones by unique id. True for all other types.
    bool IsEnough(const StuffData& item, int32_t extraMultiple = 1) const;
    bool IsEnough(const StuffData::Stuffs& items) const;
    int32_t GetNum(const StuffData& item) const;

    // --- the end of a run: FightSettlement.cpp

    // Applies the stop-fight reply, and fills the model for the result screens. Without a reply nothing is granted or
    // charged.
    void AddFightResult(const protocol::StopFightS2C* reply);
    // The results of the last run. The result screens clear what they have shown.
    SettlementModel& Model();
    void ResetModel();
    // The rewards of in-run quests, which the quest controller has already granted.
    void AddDPReward(const StuffData::Stuffs& rewards);

    config::PlayMode LastPlayedMode = config::PlayMode::Others; // Others after a playback or a multi-player run
    int32_t LastLevelID = 0;
    bool InfiniteModeNewTop = false; // the last run raised the best floor of its endless level

private:
    void OnModuleUninitialize() override;
    void HandRelicsOn();
    // Returns the energy that the server gives back.
    int32_t HandleStopFightResult(const protocol::StopFightS2C& reply);
    void UpdatePlayerData();

    static void Grant(StuffData& item, config::ItemChangeReason reason, const ItemChangeArgs& args);
    static void HandleHeroExp(StuffData& item, config::ItemChangeReason reason);
    static void HandleCharacterExp(const StuffData& item, config::ItemChangeReason reason, const ItemChangeArgs& args);
};

} // namespace client
