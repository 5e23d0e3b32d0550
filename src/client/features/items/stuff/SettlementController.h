// The one way to give items to the player and to take them: applies what the server has already granted or charged, and
// tells what is affordable.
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
    // Routes each item to the store of its goods type, in list order. Raises EventDef::NewStuff for each item that was
    // stored, and EventDef::GainStuff for each, stored or not. Unique items must be of their owned class. `false` among
    // the arguments suppresses the fly show of account experience.
    void AddStuffs(const StuffData::Stuffs& items, config::ItemChangeReason reason, const ItemChangeArgs& args = {});
    void AddStuff(StuffData& item, config::ItemChangeReason reason, const ItemChangeArgs& args = {});

    // Spends tokens and fodder; other items leave the player through their own features. Check IsEnough first.
    void CostStuff(const StuffData& item, config::ItemChangeReason reason, const ItemChangeArgs& args = {});
    void CostStuffs(const StuffData::Stuffs& items, config::ItemChangeReason reason, const ItemChangeArgs& args = {});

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

    static void Store(StuffData& item, config::ItemChangeReason reason, const ItemChangeArgs& args);
    static void Grant(StuffData& item, config::ItemChangeReason reason, const ItemChangeArgs& args);
    static void HandleHeroExp(StuffData& item, config::ItemChangeReason reason);
    static void HandleCharacterExp(const StuffData& item, config::ItemChangeReason reason, const ItemChangeArgs& args);
};

} // namespace client
