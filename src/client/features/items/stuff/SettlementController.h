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
#include "framework/mvc/BaseController.h"

namespace client {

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

private:
    static void Store(StuffData& item, config::ItemChangeReason reason, const ItemChangeArgs& args);
    static void Grant(StuffData& item, config::ItemChangeReason reason, const ItemChangeArgs& args);
    static void HandleHeroExp(StuffData& item, config::ItemChangeReason reason);
    static void HandleCharacterExp(const StuffData& item, config::ItemChangeReason reason, const ItemChangeArgs& args);
};

} // namespace client
