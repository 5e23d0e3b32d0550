/*
 * Runs a game in which the player lasts as long as they have a certain buff. OnPlayerInit must
 * come first, since it stores the player and hands out the initial buffs. When the last buff is
 * gone, all behaviours stop and a dialog offers more; the answer arrives in
 * OnPurchaseCatchMonsterItem, which either ends the game or adds buffs and lets the creatures
 * continue.
 */
#include "battle/levels/CatchMonster.h"

#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/TableLimit.h"
#include "battle/shell/CommonDef.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameInput.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/GameSystemManager.h"
#include "config/records/CatchMonsterRegionDefine.h"

namespace battle {

void CatchMonster::OnPlayerInit(PlayerCreature* player) {
    player_ = Ref<PlayerCreature>(player);
    AddBuff(define_.InitialBuffNum);
}

void CatchMonster::AddBuff(int32_t count) {
    for (int32_t i = 0; i < Limited(count, MostInARoom); i++)
        GameSystemManager::SendMessage(GameEventDef::CreateBuff, player_.Get(), player_.Get(), nullptr, define_.BuffID,
                                       CommonDef::BUFF_MAX_DURATION);
}

void CatchMonster::OnDestroyBuff(Buff* buff) {
    const auto creatures = GameSystemManager::Get<CreatureSubSystem>();
    const auto player = creatures->playerManager->Leader();
    // Goes on only when the leader has lost the last buff of this kind; other buffs and a leader
    // who quit are ignored.
    if (!player || player->DeadReason() == PlayerDeadReason::Quit || buff->DataID() != define_.BuffID ||
        GameSystemManager::Get<BuffSubSystem>()->HasBuff(player, define_.BuffID))
        return;
    creatures->EnableAllBehaviors(false);
    // The limit counts all three ways of buying together: with a limit of 3, one purchase of each
    // kind uses it up.
    if (purchasedByAdvertiseCount_ + purchasedByFodderCount_ + purchasedByGemCount_ >= define_.TotalBuyBuffLimit) {
        EndGame();
        return;
    }
    GameRisingEvent::RisePurchaseCatchMonsterItemDialog(&define_, purchasedByAdvertiseCount_, purchasedByFodderCount_,
                                                        purchasedByGemCount_);
}

void CatchMonster::OnPurchaseCatchMonsterItem(PurchaseCatchMonsterItemType type) {
    switch (type) {
    case PurchaseCatchMonsterItemType::Forget: EndGame(); return;
    case PurchaseCatchMonsterItemType::Advertise: purchasedByAdvertiseCount_++; break;
    case PurchaseCatchMonsterItemType::Fodder: purchasedByFodderCount_++; break;
    case PurchaseCatchMonsterItemType::Gem: purchasedByGemCount_++; break;
    }
    AddBuff(define_.BuyBuffNum);
    GameSystemManager::Get<CreatureSubSystem>()->EnableAllBehaviors(true);
}

void CatchMonster::EndGame() {
    if (player_) player_->DieAndEndGame();
}

} // namespace battle
