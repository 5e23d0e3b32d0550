/*
 * Changes a player's token amounts and passes the news on to the battle systems and the client's
 * event handlers. A change of the score also recomputes a second token, the score with the
 * perception bonus, and that goes back through SetToken, so it is reported as a change of its own.
 * The recomputation comes before the score itself is reported, so a listener for the score already
 * finds the new derived amount.
 */
#include "battle/rundata/Inventory.h"

#include "base/Logger.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/GameSystemManager.h"
#include "battle/shell/IDPTaskEventHandler.h"
#include "config/enums/Attribute.h"
#include "config/records/GameplayScoreDefine.h"

namespace battle {

void Inventory::SetToken(Token type, FP value) {
    tokens_[type] = value;
    if (type == Token::Score) UpdateScoreWithExtra();
    // The addition is passed as 0, so listeners learn the new total but not how far it moved.
    GameSystemManager::SendMessage(GameEventDef::OnAdventureTokenChanged, client_, type, 0, value.ToInt());
    GameRisingEvent::RisePlayerTokenChanged(client_, type, 0, value.ToInt());
}

void Inventory::AddToken(Token type, FP addition, bool riseEvent) {
    // The total is kept in FP, and it and the addition are converted to integers separately, so
    // with fractional amounts the reported additions need not add up to the reported total.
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
    // Each early exit of this method leaves ScoreWithExtra at its last amount.
    if (!GameSystemManager::Initialized()) return;
    const auto racing = GameSystemManager::Get<RacingSubSystem>();
    const auto define = racing ? racing->GetScoreDefine() : nullptr;
    const auto creatures = GameSystemManager::Get<CreatureSubSystem>();
    const auto player = creatures ? creatures->GetPlayerCreature(client_->PlayerIndex) : nullptr;
    if (!define || !player) return;
    const FP score = GetTokenFP(Token::Score);
    const FP perception = player->AffectedProperty().Get(Attribute::Perception);
    // With a score of 200, a perception of 0.5 and an extra rate of 0.5, the result is 200 * (1 +
    // 0.25) = 250.
    const FP extra = score * (1 + perception * FP(define->ExtraRate));
    GAME_LOG(Tag::RacingScore, "更新分数: scoreWithExtra({0}) = score({1}) * (1.0f + 魅力({2}) * 得分率({3}))", extra,
             score, perception, define->ExtraRate);
    // This can't recurse, since only Token::Score leads back here.
    SetToken(Token::ScoreWithExtra, extra);
}

} // namespace battle
