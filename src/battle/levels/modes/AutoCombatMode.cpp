#include "battle/levels/modes/AutoCombatMode.h"

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/modes/ModeUtility.h"
#include "battle/shell/GameEnvironment.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "engine/core/Transform.h"

namespace battle {

void AutoCombatMode::OnTick(FP deltaTime) {
    const auto player = ModeUtility::Creatures().MyOwnPlayer();
    const GameStatus status = GameEnvironment::Status();
    if (!player || GameEnvironment::InteractingWithKeeper() || status < GameStatus::Battle) return;
    const Ref<Room> room = ModeUtility::Level().room;
    const FPVector3 position = player->transform->Position();
    if (position != standPosition_) {
        standDuration_ = 0;
        standPosition_ = position;
    } else if ((standDuration_ += deltaTime) > Global::Define()->AutoBattleKeepStandDuration) {
        standDuration_ = 0;
        room->SetAtEntrancePos(player->transform);
    }
    if (status != GameStatus::Cleared) return;
    clearTimer_ += deltaTime;
    if (clearTimer_ <= Global::Define()->AutoBattleResetDuration) return;
    clearTimer_ = 0;
    player->ResetBehaviorTree();
    room->SetAtGatePos(player->transform, false);
}

} // namespace battle
