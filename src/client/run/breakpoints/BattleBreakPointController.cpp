#include "client/run/breakpoints/BattleBreakPointController.h"

#include "base/Digest.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/Mode.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "client/analytics/LogReporterManager.h"
#include "client/archive/GameArchive.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/run/BattleArchive.h"
#include "client/run/RetryPrompt.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RunRecords.h"
#include "client/run/UnsettledResults.h"
#include "client/services/NamedSteps.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/WaitingMaskView.h"
#include "client/ui/common/WindowEvents.h"
#include "client/utility/ZipUtil.h"
#include "config/Global.h"
#include "config/enums/ArchiveRule.h"
#include "config/enums/MessageType.h"
#include "config/enums/RoomCollection.h"
#include "config/enums/Token.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RoomTypeDefine.h"
#include "framework/mvc/Registry.h"
#include "platform/time/Waits.h"
#include "protocol/Request.h"

#include <algorithm>

namespace client {

using battle::BreakPointType;
using battle::GameStatus;
using config::MessageType;
using config::PlayMode;
using protocol::FightEvent;
using protocol::MessageID;

CONTROLLER(BattleBreakPointController)

namespace {

// Without the cycle and the endless floor.
protocol::RoomLocation ToRoomLocation(const battle::RoomTopologyLocation& location) {
    return {.MainPathFloorIndex = location.mainPathFloorIndex,
            .RiftId = location.riftID,
            .RiftFloorIndex = location.riftFloorIndex};
}

protocol::FightRoomStatus ToRoomStatus(GameStatus status) {
    return status == GameStatus::Cleared ? protocol::FightRoomStatus::Clean : protocol::FightRoomStatus::Die;
}

protocol::RaiseFightEventC2S_Item GenSaveMsg(GameStatus status, std::string_view data, const battle::BasicData& saved) {
    protocol::RoomLocation location = ToRoomLocation(saved.EndLocation);
    location.Cycle = saved.Cycle;
    location.InfiniteModeFloorIndex = saved.InfiniteModeFloor - 1;
    return {.Location = location, .Status = ToRoomStatus(status), .Event = FightEvent::Save, .Md5 = Md5(data)};
}

void TellThatSavingFailed() {
    MessageBoxView::ShowTips(MessageType::SaveFightFailed);
    LogReporterManager::Instance().ReportLog();
}

} // namespace

void BattleBreakPointController::SetLevelAndMode(int32_t levelID, Ref<battle::Mode> mode) {
    run_.LevelID = levelID;
    run_.ModeID = mode->ModeID;
    run_.Mode = std::move(mode);
}

void BattleBreakPointController::SetModeDropList(
    const std::vector<std::vector<std::vector<battle::StuffProto>>>& dropList) {
    if (!run_.Mode) return;
    const auto& floors = run_.Mode->FloorList;
    for (size_t floor = 0; floor < std::min(floors.size(), dropList.size()); floor++) {
        const auto& rooms = floors[floor]->RoomList;
        for (size_t room = 0; room < std::min(rooms.size(), dropList[floor].size()); room++)
            if (!dropList[floor][room].empty()) rooms[room]->Goods = dropList[floor][room];
    }
}

bool BattleBreakPointController::HasBreakPoint(PlayMode playMode, int32_t levelID) const {
    return std::ranges::count(model_->Bps, BattleBreakPointModel::Bp{playMode, levelID}) > 0;
}

protocol::RaiseFightEventC2S BattleBreakPointController::FightEventRequest(int32_t levelID,
                                                                           std::vector<Item> items) const {
    return {.PlayMode = static_cast<int32_t>(run_.PlayMode), .LevelId = levelID, .Items = std::move(items)};
}

// --- the held snapshot

battle::RoomTopologyLocation BattleBreakPointController::LocationInfo() const {
    return run_.Breakpoint ? run_.Breakpoint->Basic.EndLocation : battle::RoomTopologyLocation{0, -1, 0, 0};
}

bool BattleBreakPointController::IsPlayerDead() const {
    const Ref<battle::BreakPoint>& snapshot = run_.Breakpoint;
    return !snapshot || snapshot->Basic.IsDead || snapshot->Basic.HeroID == config::Global::Define()->GhostHeroID;
}

int32_t BattleBreakPointController::SavedTokenCount(config::Token token) const {
    if (!run_.Breakpoint) return 0;
    for (const battle::StuffProto& stuff : run_.Breakpoint->Bag.StuffList)
        if (stuff.Type == config::GoodsType::Token && stuff.ID == static_cast<int32_t>(token)) return stuff.Num.ToInt();
    return 0;
}

int32_t BattleBreakPointController::GetScore() const {
    return SavedTokenCount(config::Token::ScoreWithExtra);
}

int32_t BattleBreakPointController::GetPP() const {
    return run_.Breakpoint ? SumChallengePP(run_.Breakpoint->Challenges) : 0;
}

// --- saving

void BattleBreakPointController::SetBreakPoint(BreakPointType type, MakeBreakPointOption option, Action saveFightCall,
                                               GameStatus status) {
    PendingSave save = SetBreakPointRaw(type, option, status);
    if (save.normalItem || save.privilegeItem)
        requests_.Run(SendSave(std::move(save), std::move(saveFightCall)));
    else if (saveFightCall)
        saveFightCall();
}

PendingSave BattleBreakPointController::GenBreakPointMsg(BreakPointType type, const Action& saveFightCall,
                                                         GameStatus status) {
    PendingSave save = SetBreakPointRaw(type, {}, status);
    if (!save.normalItem && saveFightCall) saveFightCall();
    return save;
}

PendingSave BattleBreakPointController::SetBreakPointRaw(BreakPointType type, MakeBreakPointOption option,
                                                         GameStatus status) {
    if (!RogueLikeGame::Instance().NeedSave()) return {};
    const Ref<battle::BreakPoint> snapshot = battle::GameArchive::GenArchive(type);
    if (!snapshot) {
        model_->ClearBattleBreakPoint(run_.PlayMode, run_.LevelID, false);
        return {};
    }
    if (type != BreakPointType::Resurgence) RecordFloorProgress(*snapshot);
    run_.Breakpoint = snapshot;
    run_.GameStatus = status;

    PendingSave save;
    const std::string text = ToJson(*snapshot);
    save.snapshotBytes = ZipUtil::CompressData(text);
    const auto size = static_cast<double>(save.snapshotBytes.size());
    GAME_LOG(Tag::Network, "Breakpoint, compressing rate:{0:f2}, size:{1:f2}kb.\n{2}",
             size / static_cast<double>(text.size()), size / 1024, text);
    if (snapshot->Basic.EndLocation.mainPathFloorIndex >= 0) save.taskBytes = GenTaskBytes(status);

    const Item item = GenSaveMsg(status, save.snapshotBytes, snapshot->Basic);
    if (NeedsSaving(type)) {
        save.normalItem = item;
        save.normalItem->GiveUpFinalRoomRechallenge =
            option.giveUpFinalRoomRechallenge && run_.PlayMode != PlayMode::Infinite;
    }
    if (option.makePrivelegeArchive) {
        save.privilegeItem = item;
        save.privilegeItem->PrivilegeBp = true;
    }
    return save;
}

// Called before the new snapshot replaces the held one.
void BattleBreakPointController::RecordFloorProgress(const battle::BreakPoint& snapshot) const {
    AdventureController& adventure = AdventureController::Instance();
    const int32_t floor = snapshot.Basic.EndLocation.mainPathFloorIndex + 1;
    adventure.ChallengeLevelData()->SetModeProgress(adventure.ChallengeModeID(), floor);
    adventure.Analytics_RfsCurrentLevelIDAndFloorNum(
        run_.LevelID, run_.PlayMode == PlayMode::Infinite ? GetInfiniteModeFloor() : floor);
}

// Quests are only saved with a cleared room. Other saves repeat the last archive.
std::string BattleBreakPointController::GenTaskBytes(GameStatus status) {
    if (status == GameStatus::Cleared) {
        auto archive = RogueLikeGame::Instance().GenerateDpTaskArchive();
        if (!archive) {
            GAME_WARNING("没有Dp系统存档需要处理");
            return {};
        }
        run_.DpTaskArchive = std::move(archive);
    }
    return run_.DpTaskArchive ? ToJson(*run_.DpTaskArchive) : "";
}

bool BattleBreakPointController::IsBossRoom(const battle::IRoomInfo* room) {
    const auto type = room ? room->RoomTypeDef() : nullptr;
    return type && (type->RoomCollection == config::RoomCollection::MiddleBossRoom ||
                    type->RoomCollection == config::RoomCollection::FinalBossRoom);
}

bool BattleBreakPointController::HasSavePoints() const {
    const auto level = battle::ConfigData().GetLevelByID(run_.LevelID);
    return run_.PlayMode == PlayMode::Infinite || (level && level->ArchiveRule != config::ArchiveRule::None);
}

bool BattleBreakPointController::NeedsSaving(BreakPointType type) const {
    if (run_.PlayMode == PlayMode::Infinite) return true;
    const auto level = battle::ConfigData().GetLevelByID(run_.LevelID);
    switch (level ? level->ArchiveRule : config::ArchiveRule::None) {
    case config::ArchiveRule::PerFloor: return true;
    case config::ArchiveRule::PerBoss:
        return type != BreakPointType::OpenDoor || IsBossRoom(battle::GameCoreFacade::Level.GetCurrentRoomInfo());
    default: return false;
    }
}

Task<> BattleBreakPointController::SendSave(PendingSave save, Action saveFightCall) {
    const Ref<battle::Mode> mode = run_.Mode; // each start and each resume has its own
    const auto isSameRun = [&] { return run_.Mode == mode; };
    const auto isPlaying = [&] { return isSameRun() && RogueLikeGame::IsRunning(); };
    const auto goOn = [&] {
        if (const Action call = isPlaying() ? std::exchange(saveFightCall, {}) : Action()) call();
    };
    // The program may end before the server answers. An earlier payment would be preferred to the new files.
    BattleArchive::Remove(run_.LevelID, run_.PlayMode, BattleArchive::Type::Reported);
    SaveLocal(save, protocol::Code::Success);
    for (;;) {
        const protocol::Code code = co_await ReportSave(save, goOn);
        if (!isSameRun()) co_return;
        if (code == protocol::Code::Success) break;
        GAME_ERROR("[ReceiveSaveFight] RaiseFightEvent失败, code: {0}", static_cast<int32_t>(code));
        TellThatSavingFailed();
        if (!saveFightCall || !isPlaying()) co_return; // nothing waits for this save; the next one makes up for it
        const bool retries = co_await AskToRetryRunRequest();
        if (!isPlaying()) co_return;
        if (retries) continue;
        UnsettledResults::KeepCurrent(QuitReason::Manual); // a boss rush can't be resumed from here
        co_return RogueLikeGame::Instance().LeaveUnsettled();
    }
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::ReachLevelProgress);
    if (saveFightCall) saveFightCall();
}

// The mask shows that the client is waiting, but the player can keep moving. Without a connection the run goes on, and
// the save is sent when the connection is back.
Task<protocol::Code> BattleBreakPointController::ReportSave(PendingSave save, Action onDelay) {
    constexpr float Patience = 3; // seconds
    std::vector<Item> items;
    if (save.normalItem) items.push_back(*save.normalItem);
    if (save.privilegeItem) items.push_back(*save.privilegeItem);
    const protocol::RaiseFightEventC2S request = FightEventRequest(run_.LevelID, std::move(items));
    Subscription waiting = WaitingMaskView::ShowWhile(RaiseFightEventBadNetworkTag);
    SendCmd(UICMD::TurnOffMaskInWaitingMaskView);
    const auto stopWaiting = [&] {
        waiting = {};
        onDelay();
    };
    const Subscription delay = CallLater(Patience, stopWaiting, TimeKind::Unscaled);
    const RequestOptions options{.guard = RequestGuard::None, .useMask = false};
    const auto reply = co_await requests_.Ask<MessageID::RaiseFightEvent>(request, options);
    SendCmd(UICMD::TurnOnMaskInWaitingMaskView);
    co_return reply.Code;
}

void BattleBreakPointController::SaveBeforeReport(const PendingSave& save) const {
    if (save.normalItem)
        BattleArchive::SaveArchiveData(run_.LevelID, run_.PlayMode, save.snapshotBytes, BattleArchive::Type::Reported,
                                       false, run_.Key);
}

void BattleBreakPointController::SaveLocal(const PendingSave& save, protocol::Code code) const {
    if (code != protocol::Code::Success) return;
    const auto write = [this](const std::string& bytes, BattleArchive::Type type, bool isPrivilege) {
        BattleArchive::SaveArchiveData(run_.LevelID, run_.PlayMode, bytes, type, isPrivilege, run_.Key);
    };
    if (save.normalItem) write(save.snapshotBytes, BattleArchive::Type::Data, false);
    if (save.privilegeItem) write(save.snapshotBytes, BattleArchive::Type::Data, true);
    if (!save.taskBytes.empty()) write(save.taskBytes, BattleArchive::Type::DpTask, false);
}

// --- reports before the stop-fight request

protocol::RaiseFightEventC2S BattleBreakPointController::ReportsBeforeStopFight() const {
    constexpr config::Token BeatScoreToken{206};
    const Item common{.Location = ToRoomLocation(LocationInfo()), .Status = ToRoomStatus(run_.GameStatus)};
    std::vector<Item> items;
    if (const std::vector<int32_t> heroes = RogueLikeGame::Instance().GetPlayedHeroIDList(); !heroes.empty()) {
        Item& played = items.emplace_back(common);
        played.Event = FightEvent::SyncFightHeros;
        played.FightHeroId = heroes;
    }
    // Last, because a concert counts with each report, and a refused one is followed by all of them again.
    const PlayMode mode = run_.PlayMode;
    if (mode == PlayMode::Racing || mode == PlayMode::BossRush || mode == PlayMode::Trophy || mode == PlayMode::Beat) {
        Item& score = items.emplace_back(common);
        score.Event = FightEvent::Score;
        score.Score = battle::GameCoreFacade::Racing.IsBeatMode() ? SavedTokenCount(BeatScoreToken) : GetScore();
        GAME_LOG("玩法:{0},同步积分:{1}", mode, score.Score);
    }
    return FightEventRequest(run_.LevelID, std::move(items));
}

Task<bool> BattleBreakPointController::RequestUploadFightDataBeforeStopFight() {
    const protocol::RaiseFightEventC2S reports = ReportsBeforeStopFight();
    for (const Item& item : reports.Items) {
        const bool isReported = co_await ReportBeforeStopFight(item);
        if (!isReported) co_return false;
    }
    co_return true;
}

void BattleBreakPointController::OnQuestsReported(const OrderedMap<int32_t, int32_t>& progress) {
    if (!run_.DpTaskArchive || !HasSavePoints()) return;
    auto archive = std::make_shared<DPTaskArchive>(*run_.DpTaskArchive);
    for (QuestProto& quest : archive->AllQuestData)
        if (const int32_t* reported = progress.Find(quest.ID)) quest.StartProcess = *reported;
    BattleArchive::SaveArchiveData(run_.LevelID, run_.PlayMode, ToJson(*archive), BattleArchive::Type::DpTask, false,
                                   run_.Key);
    run_.DpTaskArchive = std::move(archive);
}

Task<bool> BattleBreakPointController::ReportBeforeStopFight(Item item) {
    const protocol::RaiseFightEventC2S request = FightEventRequest(run_.LevelID, {item});
    for (bool retries = true; retries; retries = co_await AskToRetryRunRequest()) {
        const auto reply = co_await requests_.Ask<MessageID::RaiseFightEvent>(request);
        if (reply) co_return true;
        GAME_ERROR("[ReceiveSaveFight] RaiseFightEvent失败,Event:{0},错误码:{1}", item.Event,
                   static_cast<int32_t>(reply.Code));
        TellThatSavingFailed();
    }
    co_return false;
}

NAMED_STEP_WITH(BattleBreakPointController, InitByBreakPointsData, protocol::InitGamePlayDataS2C) {
    std::vector<BattleBreakPointModel::Bp> bps;
    for (const protocol::PlayData_Bp& bp : data.Play.OrEmpty().Bps)
        bps.push_back({static_cast<config::PlayMode>(bp.PlayMode), bp.LevelId});
    BattleBreakPointController::Instance().Model().Init(std::move(bps));
}

} // namespace client
