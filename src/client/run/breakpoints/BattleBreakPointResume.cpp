// The resuming half of BattleBreakPointController.
#include "base/Digest.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/Mode.h"
#include "battle/rundata/RGData.h"
#include "client/app/Stages.h"
#include "client/archive/GameArchive.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/items/stuff/DropController.h"
#include "client/run/BattleArchive.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/UnsettledResults.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/utility/ZipUtil.h"
#include "config/enums/MessageType.h"
#include "config/enums/RoomCollection.h"
#include "config/records/RoomTypeDefine.h"
#include "engine/shell/GameEnvironment.h"

#include <algorithm>

namespace client {

using config::MessageType;
using config::PlayMode;
using protocol::FightEvent;
using protocol::MessageID;

namespace {

// Returns null for bytes that no run can go on from.
Ref<battle::BreakPoint> ReadSnapshot(const std::string& bytes) {
    try {
        const auto text = ZipUtil::DecompressData(bytes);
        if (!text || text->empty()) return nullptr;
        auto snapshot = Make<battle::BreakPoint>();
        ReadJson(*snapshot, Json::Parse(*text));
        GAME_LOG(Tag::Network, "Breakpoint\n{0}", *text);
        return battle::GameArchive::GeneratePlayer(*snapshot) ? snapshot : nullptr;
    } catch (const Exception& error) {
        GAME_ERROR("The snapshot can't be read: {0}", error.what());
        return nullptr;
    }
}

} // namespace

bool BattleBreakPointController::HasResumeBreakPoint(PlayMode& playMode, int32_t& levelID) const {
    BattleBreakPointModel::Bp found;
    for (const BattleBreakPointModel::Bp& bp : model_->Bps) {
        if (std::ranges::count(model_->SuspendedBps, bp) > 0 || !BattleArchive::HasArchive(bp.LevelID, bp.PlayMode))
            continue;
        if (bp.PlayMode != PlayMode::Infinite) {
            found = bp;
            break;
        }
        if (bp == model_->QuickResumeBp) found = bp; // any other kind of run still takes precedence
    }
    playMode = found.PlayMode;
    levelID = found.LevelID;
    return playMode != PlayMode::Others;
}

Task<std::optional<protocol::RaiseFightEventS2C>> BattleBreakPointController::RequestGetResumeBreakPoint(
    PlayMode playMode, int32_t levelID, bool usePrivilegeArchive) {
    const protocol::RaiseFightEventC2S request{
        .PlayMode = static_cast<int32_t>(playMode),
        .LevelId = levelID,
        .Items = {{.Event = FightEvent::Resume, .PrivilegeBp = usePrivilegeArchive}}};
    const RequestOptions options{.guard = RequestGuard::None};
    const auto reply = co_await requests_.Ask<MessageID::RaiseFightEvent>(request, options);
    if (reply) co_return *reply;
    GAME_ERROR("获取{0}玩法的LevelID{1}的存档失败！", playMode, levelID);
    co_return std::nullopt;
}

Task<ResumeResult> BattleBreakPointController::RequestResumeFight(PlayMode playMode, int32_t levelID,
                                                                  RequestAchirveType archiveType) {
    ResumeResult result = co_await LoadRun(playMode, levelID, archiveType == RequestAchirveType::Privilege);
    if (result.IsLoaded() && archiveType == RequestAchirveType::NormalAndCheckPrivilege &&
        CanRechallengeFinalBossRoom()) {
        const ResumeResult privileged = co_await LoadRun(playMode, levelID, true);
        // Without a readable privileged snapshot the run is resumed from the normal one, and settled.
        if (privileged.outcome == ResumeResult::Outcome::Unreadable)
            run_.FinalRoomRechallengeCount = 0;
        else
            result = privileged;
    }
    if (!result.IsLoaded()) MessageBoxView::ShowTips(MessageType::StartFightFailed);
    co_return result;
}

Task<ResumeResult> BattleBreakPointController::LoadRun(PlayMode playMode, int32_t levelID, bool isPrivilegeArchive) {
    const auto reply = co_await RequestGetResumeBreakPoint(playMode, levelID, isPrivilegeArchive);
    if (!reply || reply->Items.empty() || !reply->Items[0].Resume) co_return ResumeResult();
    const protocol::ResumeFightResult& resume = *reply->Items[0].Resume;
    AdventureController::Instance().SetChallengeLevelID(levelID);
    run_.Key = resume.SecretKey;
    if (!SetResume(resume, playMode, isPrivilegeArchive)) co_return ResumeResult{ResumeResult::Outcome::Unreadable};
    model_->SetQuickResumeBp(playMode, levelID);
    run_.PlayMode = playMode;
    SetModeDropList(DropController::Instance().InitDropList(resume.DropList));
    const std::string fightID = Format("{0}_{1}", run_.FightID, int64_t{resume.ResumeCount} + 1);
    const ResumeResult loaded{ResumeResult::Outcome::Loaded, levelID, resume.ResumeCount, fightID};
    co_return loaded;
}

bool BattleBreakPointController::SetResume(const protocol::ResumeFightResult& resume, PlayMode playMode,
                                           bool isPrivilegeArchive) {
    const auto fail = [](std::string_view why) {
        GAME_ERROR(why);
        return false;
    };
    if (!resume.BreakpointUniform) return fail("breakPointUniform为空");
    if (!resume.Breakpoint) return fail("断点为空");
    const int32_t levelID = resume.BreakpointUniform->LevelId;
    const auto load = [&](BattleArchive::Type type) {
        return BattleArchive::LoadArchiveData(levelID, playMode, type, isPrivilegeArchive, run_.Key);
    };
    auto bytes = load(BattleArchive::Type::Data);
    // The program may have ended after the server took the payment, and before the snapshot became the normal one.
    if (const auto paid = load(BattleArchive::Type::Reported); paid && Md5(*paid) == resume.Md5) bytes = paid;
    const Ref<battle::BreakPoint> snapshot = bytes ? ReadSnapshot(*bytes) : nullptr;
    if (!snapshot) return fail("failed to LoadArchiveData.");
    if (!SetupBattleInfo(levelID, playMode, resume.ResumeCount)) return fail("failed to SetupBattleInfo.");

    run_.Breakpoint = snapshot;
    LoadTaskArchive(levelID, playMode);
    run_.FinalRoomRechallengeCount = resume.Breakpoint->FinalRoomRechallengeCount;
    run_.TicketsCostNum = resume.BreakpointUniform->EnergyCost;
    run_.IsPrivilegeArchive = isPrivilegeArchive;
    run_.ResumeCount = resume.ResumeCount;
    SetLevelAndMode(levelID, run_.Mode);
    return true;
}

bool BattleBreakPointController::SetupBattleInfo(int32_t levelID, PlayMode playMode, int32_t resumeCount) {
    auto info = BattleArchive::LoadInfo(levelID, playMode, run_.Key);
    if (!info || resumeCount == INT32_MAX) return false;
    if (std::ranges::count(info->validFightNums, resumeCount + 1) == 0) info->validFightNums.push_back(resumeCount + 1);
    BattleArchive::SaveInfo(levelID, playMode, *info, run_.Key);
    run_.Mode = info->mode;
    run_.FightID = info->fightID;
    return true;
}

// The run can go on without it.
void BattleBreakPointController::LoadTaskArchive(int32_t levelID, PlayMode playMode) {
    run_.DpTaskArchive = nullptr;
    try {
        const auto text =
            BattleArchive::LoadArchiveData(levelID, playMode, BattleArchive::Type::DpTask, false, run_.Key);
        if (text && !text->empty())
            run_.DpTaskArchive = std::make_shared<const DPTaskArchive>(FromJson<DPTaskArchive>(*text));
    } catch (const Exception& error) {
        GAME_WARNING("DPTask data reading failed. {0}", error.what());
    }
}

void BattleBreakPointController::ResumeFight(BootQuitOption option, int32_t resumeLevelID, const std::string& fightID) {
    if (resumeLevelID == 0) return;
    model_->AwaitingResumePrivilege = false;
    RogueLikeGame::Instance().BootGame({.option = BootGameOption::SingleWithBreakPoint,
                                        .fightID = fightID,
                                        .level = resumeLevelID,
                                        .mode = run_.Mode,
                                        .quitOption = option});
}

Ref<battle::RGData> BattleBreakPointController::GeneratePlayer() const {
    if (!run_.Breakpoint) return nullptr;
    Ref<battle::RGData> run = battle::GameArchive::GeneratePlayer(*run_.Breakpoint);
    if (run) run->MyOwnPlayer()->FinalRoomRechallengeCount = run_.FinalRoomRechallengeCount;
    return run;
}

void BattleBreakPointController::RequestIncreaseResumeCount(int32_t levelID) {
    const auto onResumeCountIncrease = [this](const auto& reply) {
        if (reply) run_.ResumeCount++;
    };
    requests_.Ask<MessageID::RaiseFightEvent>(FightEventRequest(levelID, {{.Event = FightEvent::IncrResumeCount}}),
                                              onResumeCountIncrease, {.failureLog = "增加存档计数失败"});
}

void BattleBreakPointController::RequestDropFight(int32_t levelID, PlayMode playMode) {
    const protocol::StopFightC2S request{.PlayMode = static_cast<int32_t>(playMode),
                                         .QuitType = static_cast<int32_t>(QuitReason::Drop),
                                         .Location = protocol::RoomLocation{.Cycle = 1},
                                         .Status = protocol::FightRoomStatus::Die,
                                         .LevelId = levelID};
    requests_.Ask<MessageID::StopFight>(request, [](const auto&) {});
    model_->ClearBattleBreakPoint(playMode, levelID, false); // or every entry of the hall would ask for it again
}

// --- fighting the final boss again

bool BattleBreakPointController::CanRechallengeFinalBossRoom() const {
    if (!IsPlayerDead() || run_.FinalRoomRechallengeCount <= 0 || !run_.Mode) return false;
    const auto& floors = run_.Mode->FloorList;
    const auto next = static_cast<size_t>(int64_t{PassedFloorIndex()} + 1);
    if (next >= floors.size() || floors[next]->RoomList.empty()) return false;
    const auto type = battle::ConfigData().GetRoomTypeByID(floors[next]->RoomList[0]->RoomTypeID);
    return type && type->RoomCollection == config::RoomCollection::FinalBossRoom;
}

void BattleBreakPointController::PrepareResumingPrivilegeArchive() {
    model_->AwaitingResumePrivilege = true;
    RogueLikeGame::Instance().Quit(true, true);
    GoToHall();
}

Task<bool> BattleBreakPointController::RequestDecreaseFinalBossRoomRechallengeCount(int32_t levelID) {
    const protocol::RaiseFightEventC2S request =
        FightEventRequest(levelID, {{.Event = FightEvent::FinalRoomRechallenge}});
    const RequestOptions options{.failureLog = "DecreaseFinalBossRoomRechallengeCount faild."};
    const auto reply = co_await requests_.Ask<MessageID::RaiseFightEvent>(request, options);
    if (!reply) co_return false;
    // From now on the run is resumed from there, and no longer ends with the last attempt.
    if (BattleArchive::CoverNormalArchiveByPrivilege(levelID, run_.PlayMode))
        UnsettledResults::Forget(levelID, run_.PlayMode);
    run_.FinalRoomRechallengeCount--;
    co_return true;
}

} // namespace client
