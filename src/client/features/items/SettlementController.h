// Applies to the player's holdings what the server has already granted or charged, and tells what is affordable.
//
//   SettlementController& settlement = SettlementController::Instance();
//   if (!settlement.IsEnough(price)) return;
//   ...
//   settlement.CostStuffs(price, ItemChangeReason::ShopConsume);
//   settlement.AddStuffs(StuffTranslator::ToGamePlay(reply->StuffList), ItemChangeReason::ShopGain, {commodityID});
#pragma once

#include "client/Names.h"
#include "client/features/items/ItemChange.h"
#include "client/features/items/StuffData.h"
#include "framework/mvc/BaseController.h"

namespace client {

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

private:
    static void Grant(StuffData& item, config::ItemChangeReason reason, const ItemChangeArgs& args);
    static void HandleHeroExp(StuffData& item, config::ItemChangeReason reason);
    static void HandleCharacterExp(const StuffData& item, config::ItemChangeReason reason, const ItemChangeArgs& args);
};

} // namespace client
