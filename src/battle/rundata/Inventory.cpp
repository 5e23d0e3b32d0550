#include "battle/rundata/Inventory.h"

#include "base/NotBuilt.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/GameSystemManager.h"
#include "battle/shell/IDPTaskEventHandler.h"

namespace battle {

void Inventory::SetToken(Token type, FP value) {
    tokens_[type] = value;
    if (type == Token::Score) UpdateScoreWithExtra();
    GameSystemManager::SendMessage(GameEventDef::OnAdventureTokenChanged, client_, type, 0, value.ToInt());
    GameRisingEvent::RisePlayerTokenChanged(client_, type, 0, value.ToInt());
}

void Inventory::AddToken(Token type, FP addition, bool riseEvent) {
    const FP total = tokens_[type] += addition;
    if (type == Token::Dice && addition > 0) client_->AdventureWithDice = true;
    if (type == Token::Score) UpdateScoreWithExtra();
    if (riseEvent) NoticeTokenChange(type, addition.ToInt(), total.ToInt());
}

void Inventory::NoticeTokenChange(Token type, int32_t addition, int32_t total) {
    GameSystemManager::SendMessage(GameEventDef::OnAdventureTokenChanged, client_, type, addition, total);
    if (IDPTaskEventHandler* task = GameRisingEvent::TaskEvent()) task->OnAdventureTokenChanged(type, addition, total);
    GameRisingEvent::RisePlayerTokenChanged(client_, type, addition, total);
}

void Inventory::UpdateScoreWithExtra() {
    if (GameSystemManager::Initialized()) NotBuilt("RacingSubSystem.GetScoreDefine");
}

} // namespace battle
