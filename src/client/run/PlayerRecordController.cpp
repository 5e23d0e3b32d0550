/*
 * Copies the outcome of a run out of the battle core, so that it can still be read after the core
 * has gone. RecordPlayerData fills the record in one go and keeps references to the run data and
 * the local player, which the getters read; OnModuleUninitialize drops it all. The name helpers
 * ask the battle core at the moment of the call, so a name that is needed later has to be fetched
 * while the core runs.
 */
#include "client/run/PlayerRecordController.h"

#include "base/Logger.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/features/adventure/map/LevelRecordModel.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/AppConst.h"
#include "config/enums/Gameplay.h"
#include "config/records/RoleDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"

namespace client {

CONTROLLER(PlayerRecordController)

std::string NameInRun(const battle::IPlayerCreatureInfo& player) {
    const std::string& name = player.Client()->ConstData.PlayerName;
    return name.empty() ? LocalizedStr(player.ExternalCfg()->NameText) : name;
}

std::string NameOfQuitter() {
    const auto own = battle::GameCoreFacade::Creature.GetPlayerCreatureInfo();
    // Checked before the others, so the local player's own quitting gives an empty name even if
    // another player has quit too.
    if (own && own->DeadReason() == battle::PlayerDeadReason::Quit) return {};
    for (const battle::IPlayerCreatureInfo* player : battle::GameCoreFacade::Creature.GetPlayerList())
        if (player->DeadReason() == battle::PlayerDeadReason::Quit) return NameInRun(*player);
    return {};
}

namespace {

// The winner is the one player with life left. Rates of 0.4 and 0 give the first player's name;
// 0.4 and 0.7, or 0 and 0, give an empty one.
std::string NameOfDuelWinner() {
    if (!battle::RGDataManager::Instance().IsPVP()) return {};
    std::vector<const battle::IPlayerCreatureInfo*> standing;
    for (const battle::IPlayerCreatureInfo* player : battle::GameCoreFacade::Creature.GetPlayerList())
        if (player->LifeRate() > 0) standing.push_back(player);
    return standing.size() == 1 ? NameInRun(*standing[0]) : std::string();
}

} // namespace

void PlayerRecordController::OnModuleUninitialize() {
    rgdata_ = nullptr;
    playerData_ = nullptr;
    IsGameStartedAsBattle = IsTimeLimitModeEnabled = false;
    TimeLimitModeDuration = 0;
    ClearLevelSeconds = 0;
    DuelWinner.clear();
    ScoreStructure = {};
}

void PlayerRecordController::RecordPlayerData(Ref<battle::RGData> rgdata) {
    // A null run leaves the previous record as it was.
    if (!rgdata) return;
    const battle::RacingFacade& rules = battle::GameCoreFacade::Racing;
    const LevelRecordModel* levelRecords = GetModel<LevelRecordModel>();
    rgdata_ = std::move(rgdata);
    // Taken from rgdata_, because the parameter is empty after the move.
    playerData_ = Ref<battle::RGPlayer>(rgdata_->MyOwnPlayer());
    // Only single-player runs record the time of each room.
    if (RogueLikeGame::IsStartedWithOption(BootGameOption::MultiPlayer))
        ClearLevelSeconds = RogueLikeGame::Instance().GetFrame().second / AppConst::MultiGameLogicFPS;
    else
        ClearLevelSeconds = levelRecords ? levelRecords->GetClearLevelTime() : 0;
    DuelWinner = NameOfDuelWinner();
    IsGameStartedAsBattle = RogueLikeGame::IsStartedForSinglePlayerMode();
    ScoreStructure = rules.GetScoreStructure();
    IsTimeLimitModeEnabled = rules.HasModeEnabled(config::Gameplay::BattleTimeLimit);
    TimeLimitModeDuration = rules.GetTimeLimitDuration();
}

Ref<battle::SkillProto> PlayerRecordController::GetWeaponProto(config::SkillSlot slot) const {
    if (playerData_ && playerData_->CurrentHero) return playerData_->GetSkill(slot);
    GAME_ERROR("_currentHero cannot be null.");
    return nullptr;
}

const std::vector<Ref<battle::RelicProto>>& PlayerRecordController::GetRelicProtos() const {
    // The method returns a reference, so the empty list has to outlive the call.
    static const std::vector<Ref<battle::RelicProto>> none;
    return playerData_ ? playerData_->Relics : none;
}

} // namespace client
