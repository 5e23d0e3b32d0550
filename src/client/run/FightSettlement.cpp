/*
 * Turns the end of a run into changes to the player's items, energy, progress and records.
 * AddFightResult drives it: HandleStopFightResult fills the model from a reply and yields the
 * energy to give back, UpdatePlayerData records the run, HandRelicsOn may pass its relics on, and
 * the remaining cost is charged last. The run itself is read from CurrentRun, RGDataManager and
 * the break-point controller, so these must still hold it when AddFightResult is called.
 */
#include "client/run/FightSettlement.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/rundata/RGData.h"
#include "battle/rundata/RGDataManager.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/racing/BaseRacingController.h"
#include "client/features/adventure/racing/RacingEvents.h"
#include "client/features/daily/idle/AfkEvent.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/run/CurrentRun.h"
#include "client/run/PlayerRecordController.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RunRecords.h"
#include "client/run/SettlementModel.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/session/PlayerController.h"
#include "config/DefineExtensions.h"
#include "config/enums/ItemChangeReason.h"
#include "config/records/ModeDefine.h"
#include "config/records/RelicDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "protocol/Request.h"

#include <algorithm>

namespace client {

using config::ItemChangeReason;
using config::PlayMode;

// Each row of data/framework/controllers.tsv has a class. This one has no behaviour.
class RewardController final : public BaseController<RewardController> {};
CONTROLLER(RewardController)
CONTROLLER(FightSettlement)

namespace {

// From the heroes' levels before the trophies are granted.
std::vector<HeroLevelUpgradeInfo> GetHeroUpgradeInfos(const protocol::StopFightS2C& reply) {
    std::vector<HeroLevelUpgradeInfo> infos;
    for (const auto& [heroID, after] : reply.HeroLvExp) {
        const auto hero = HeroController::Instance().GetHeroData(heroID);
        // Heroes whose level and experience stay the same, and heroes that the client has no data
        // for, get no entry.
        if (hero && (hero->Level != after.Lv || hero->CurExp != after.Exp))
            infos.push_back(
                HeroLevelCalculator::GetUpgradeInfo(heroID, hero->Level, hero->CurExp, after.Lv, after.Exp));
    }
    return infos;
}

// Called after the trophies have been added, when the local heroes should already match the reply.
// A difference is only logged; the local values are not corrected.
void CheckHeroExpValidity(const protocol::StopFightS2C& reply) {
    for (const auto& [heroID, after] : reply.HeroLvExp) {
        const auto hero = HeroController::Instance().GetHeroData(heroID);
        if (hero && (hero->Level != after.Lv || hero->CurExp != after.Exp))
            GAME_ERROR("本地计算经验的结果与服务器的数据不一样");
    }
}

void RecordLevelProgress(const protocol::StopFightS2C& reply, int32_t levelID, int32_t modeID) {
    AdventureController& adventure = AdventureController::Instance();
    if (reply.IsPassedLevel) {
        // Asked before SetAsPassed, which would hide that this is the first pass. Listeners of the
        // event therefore run while the level is not yet marked as passed.
        if (!adventure.IsLevelPassed(levelID)) EventDispatcher::TriggerEvent(EventDef::LevelFirstPass, levelID);
        adventure.SetAsPassed(levelID, modeID);
        UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::PassLevel, {levelID});
    }
    // Another level may have opened, and been selected, since the player quit.
    for (const auto& [pp, floor] : reply.MaxPpModeProgress) adventure.GetLevelData(levelID)->SetPPProgress(pp, floor);
}

// The pressure of a scored run counts only if it reached the last floor.
void RecordPassedPP(LevelData& level) {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    const auto mode = battle::ConfigData().GetModeByID(CurrentRun::Instance().ModeID);
    // The floor index counts from 0, so index 9 means that 10 floors are passed and satisfies a
    // mode of 10 floors.
    if (mode && breakPoints.PassedFloorIndex() + 1 >= config::ModeDefineExtension::GetTotalFloorCount(*mode))
        level.PassedMaxPP = std::max(level.PassedMaxPP, breakPoints.GetPP());
}

} // namespace

SettlementModel& FightSettlement::Model() {
    return *Maybe<SettlementModel>(GetModel<SettlementModel>());
}

void FightSettlement::ResetModel() {
    Model().Reset();
}

void FightSettlement::OnModuleUninitialize() {
    LastPlayedMode = PlayMode::Others;
    LastLevelID = 0;
    InfiniteModeNewTop = false;
}

void FightSettlement::AddDPReward(const StuffData::Stuffs& rewards) {
    // Appends, so the rewards of several calls add up until the model is reset.
    Model().DPRewardList.insert(Model().DPRewardList.end(), rewards.begin(), rewards.end());
}

void FightSettlement::AddFightResult(const protocol::StopFightS2C* reply) {
    // Cleared first because HandRelicsOn, which sets it, is skipped for some runs and can return
    // early; the last run's value would otherwise remain.
    InfiniteModeNewTop = false;
    const CurrentRun& run = CurrentRun::Instance();
    const Ref<LevelData> level = AdventureController::Instance().GetLevelData(run.LevelID);
    const config::Token energyType = level->EnergyCostType();
    const bool isPassed = reply && reply->IsPassedLevel;

    // Without a reply the whole cost counts as returned, which makes the charge below come to 0.
    int32_t ticketsReturn = run.TicketsCostNum;
    if (reply) {
        ticketsReturn = HandleStopFightResult(*reply);
    } else {
        GAME_LOG("战斗结束，没有获得任何战利品");
        if (ticketsReturn != 0) Model().ReturnTickets = {StuffFactory::GenerateToken(energyType, ticketsReturn)};
    }
    // Runs with or without a reply, so the records of a run are updated even if the server granted
    // nothing.
    UpdatePlayerData();
    if (HandsRelicsOn(run.PlayMode, run.LevelID, isPassed)) HandRelicsOn();
    GAME_LOG("返还类型:{0},数量{1}", energyType, ticketsReturn);
    if (run.PlayMode == PlayMode::Trophy) return; // paid at its start

    // With a cost of 30 and 10 returned, 20 is charged. If 40 came back, the difference of -10 is
    // raised to 0, so settling never adds energy here.
    const int32_t cost = std::max(0, run.TicketsCostNum - ticketsReturn);
    TokenController::Instance().UseToken(energyType, cost, ItemChangeReason::LevelSettleConsume, {run.LevelID});
    PlayerController::Instance().AccEnergyConsumeNum += cost;
    if (isPassed && (run.PlayMode == PlayMode::Racing || run.PlayMode == PlayMode::BossRush)) RecordPassedPP(*level);
    if (run.PlayMode == PlayMode::AfkCombat) AfkEventController::Instance().UpdateData(isPassed);
}

// The player chooses among the run's relics before the next endless run.
void FightSettlement::HandRelicsOn() {
    const BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    const CurrentRun& run = CurrentRun::Instance();
    const Ref<battle::RGData> runData = battle::RGDataManager::Instance().RGData;
    const auto region = RegionController::Instance().GetRegionDataByLevelID(run.LevelID);
    const auto mode = region ? RegionController::Instance().TryGetInfiniteModeData(region->ID) : nullptr;
    // Without an endless mode for the level's region, or without the player's run data, the lists
    // of the earlier run stay as they are.
    if (!mode || !runData || !runData->MyOwnPlayer()) return;
    // Both lists start afresh, so relics that were chosen or offered from an earlier run don't mix
    // with those of this one.
    mode->InUsedRelicList.clear();
    mode->WaitForUseRelicList.clear();
    for (const Ref<battle::RelicProto>& relic : runData->MyOwnPlayer()->Relics)
        mode->WaitForUseRelicList.push_back({.RelicID = relic->Cfg() ? relic->Cfg()->ID : 0,
                                             .AttrType = static_cast<int32_t>(relic->Attribute),
                                             .AttrValue = relic->AttributeParam.ToInt(),
                                             .Level = relic->Level});
    // Compared before ReachedFloor is overwritten, and strictly: with a best of 12, reaching 12
    // again is no new top, while 13 is and becomes the best.
    InfiniteModeNewTop = run.PlayMode == PlayMode::Infinite && breakPoints.GetInfiniteModeFloor() > mode->ReachedFloor;
    if (InfiniteModeNewTop) mode->ReachedFloor = breakPoints.GetInfiniteModeFloor();
    mode->BreakPoint.reset();
}

int32_t FightSettlement::HandleStopFightResult(const protocol::StopFightS2C& reply) {
    const CurrentRun& run = CurrentRun::Instance();
    SettlementModel& model = Model();
    // Has to stay ahead of AddStuffs, since afterwards the old levels and experience could no
    // longer be read from the heroes.
    model.HeroLevelUpgradeInfos = GetHeroUpgradeInfos(reply);
    if (!reply.Trophies.empty()) {
        model.Trophies = StuffTranslator::ToGamePlay(reply.Trophies, true);
        // A copy is handed over, so that the model keeps its own list for the result screens.
        SettlementController::Instance().AddStuffs(StuffData::Stuffs(model.Trophies), ItemChangeReason::LevelBase,
                                                   {run.LevelID});
        CheckHeroExpValidity(reply);
    }

    // Summed in 64 bits so that several large amounts can't overflow before the clamp at the end.
    int64_t ticketsReturn = 0;
    for (const protocol::Stuff& returned : reply.ReturnCost) {
        if (Ref<StuffData> item = StuffTranslator::ToGamePlay(returned)) model.ReturnTickets.push_back(std::move(item));
        // Counts every returned entry, even one that has no client item and is therefore left out
        // of ReturnTickets.
        ticketsReturn += returned.Num;
    }

    RecordLevelProgress(reply, run.LevelID, run.ModeID);
    model.LevelRewardList = MsgTranslator::ToLevelRewards(reply.ProcessQuests);
    if (RogueLikeGame::IsStartedForSinglePlayerMode()) QuestController::Instance().ReqSyncProgressQuest(run.LevelID);
    const auto progressQuests = AdventureController::Instance().GetLevelData(run.LevelID)->ProgressQuestID();
    // Rewards of the level's progress quests get 2 and the others 1. If the progress quests are 7
    // and 8, a reward of quest 8 gets 2 and one of quest 9 gets 1.
    for (LevelReward& reward : model.LevelRewardList)
        reward.PriorityType = progressQuests.Contains(reward.QuestID) ? 2 : 1;

    model.PlayModeStuffList = StuffTranslator::ToGamePlay(reply.PlayModeStuffList, true);
    SettlementController::Instance().AddStuffs(StuffData::Stuffs(model.PlayModeStuffList), ItemChangeReason::LevelBase,
                                               {run.LevelID});
    // Keeps the sum within int32_t: -5 becomes 0, and 3000000000 becomes 2147483647.
    return static_cast<int32_t>(std::clamp<int64_t>(ticketsReturn, 0, INT32_MAX));
}

void FightSettlement::UpdatePlayerData() {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    const PlayMode playMode = CurrentRun::Instance().PlayMode;
    // Stands before the early return below, so a trophy level counts as used even if no floor was
    // passed.
    if (playMode == PlayMode::Trophy)
        PointsRaceController::Instance().UpdateLevelUsedRecord(CurrentRun::Instance().LevelID,
                                                               CurrentRun::Instance().ModeID);
    const Ref<battle::RGData> run = battle::RGDataManager::Instance().RGData;
    // An index of -1 means that no floor was passed; such a run leaves no record, score or race
    // progress.
    if (!run || breakPoints.PassedFloorIndex() == -1) return;

    PlayerRecordController::Instance().RecordPlayerData(run);
    if (playMode == PlayMode::Trophy) PointsRaceController::Instance().UpdateFightScore(breakPoints.GetScore());
    // Modes without a racing controller yield null and skip this step, but the command and the
    // unlock check after it still go out.
    if (const auto race = BaseRacingController::Find(playMode)) race->UpdateTaskProcess(breakPoints.GetScore());
    SendCmd(UICMD::RacingTaskStatusChange, playMode);
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::PassRacingGrade);
}

} // namespace client
