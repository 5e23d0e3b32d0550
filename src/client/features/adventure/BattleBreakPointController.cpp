/*
 * Takes a snapshot of the run, sends its digest to the server, stores the data on the device, and
 * later loads it again to resume. SetBreakPoint builds the snapshot and the items, and Save sends
 * them and writes the files once the server has agreed. On the way back, Resume asks the server
 * first, SetResume fills the model from the files, and ResumeFight and GeneratePlayer then work
 * from that model. The model is shared by these steps, so its key, mode and snapshot have to be
 * set before the steps that read them.
 */
#include "client/features/adventure/BattleBreakPointController.h"

#include "base/Digest.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "base/NotBuilt.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/features/adventure/AdventureController.h"
#include "client/run/BattleArchive.h"
#include "client/run/MsgTranslator.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/NamedSteps.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/WaitingMaskView.h"
#include "client/utility/ZipUtil.h"
#include "config/enums/ArchiveRule.h"
#include "config/enums/MessageType.h"
#include "config/enums/RoomCollection.h"
#include "config/records/LevelDefine.h"
#include "config/records/RoomTypeDefine.h"
#include "framework/mvc/Registry.h"
#include "network/NetManager.h"
#include "protocol/Request.h"

#include <algorithm>

namespace client {

using battle::BreakPointType;
using battle::GameStatus;
using config::MessageType;
using config::PlayMode;
using network::NetManager;
using protocol::FightEvent;
using protocol::MessageID;

CONTROLLER(BattleBreakPointController)

namespace {

// Leaves the infinite mode floor unset; SetBreakPoint adds it and replaces the cycle with the
// snapshot's own.
protocol::RoomLocation ToMessage(const battle::RoomTopologyLocation& location) {
    return {.MainPathFloorIndex = location.mainPathFloorIndex,
            .RiftId = location.riftID,
            .RiftFloorIndex = location.riftFloorIndex,
            .Cycle = location.Cycle};
}

bool IsBossRoom(const battle::IRoomInfo* room) {
    // No room, or a room without a type record, counts as an ordinary room.
    const auto type = room ? room->RoomTypeDef() : nullptr;
    return type && (type->RoomCollection == config::RoomCollection::MiddleBossRoom ||
                    type->RoomCollection == config::RoomCollection::FinalBossRoom);
}

} // namespace

// The mode must not be null: its ID is read here, and before the move, which leaves the parameter
// empty.
void BattleBreakPointController::SetLevelAndMode(int32_t levelID, Ref<battle::Mode> mode) {
    model_->LevelID = levelID;
    model_->ModeID = mode->ModeID;
    model_->Mode = std::move(mode);
}

battle::RoomTopologyLocation BattleBreakPointController::LocationInfo() const {
    return model_->Breakpoint ? model_->Breakpoint->Basic.EndLocation : battle::RoomTopologyLocation{0, -1, 0, 0};
}

int32_t BattleBreakPointController::GetInfiniteModeFloor() const {
    return model_->Breakpoint ? model_->Breakpoint->Basic.InfiniteModeFloor : 0;
}

// --- saving

bool BattleBreakPointController::NeedsSaving(BreakPointType type) const {
    // Infinite mode is saved at each save point, whatever the level's ArchiveRule says.
    if (model_->PlayMode == PlayMode::Infinite) return true;
    const auto level = battle::ConfigData().GetLevelByID(model_->LevelID);
    // An unknown level is treated like one without an archive rule: nothing is saved.
    switch (level ? level->ArchiveRule : config::ArchiveRule::None) {
    case config::ArchiveRule::PerFloor: return true;
    case config::ArchiveRule::PerBoss:
        // Opening a door is saved only in a middle or final boss room, while the other kinds of
        // save point are saved in whatever room they occur. A door in an ordinary room therefore
        // gives false here.
        return type != BreakPointType::OpenDoor || IsBossRoom(battle::GameCoreFacade::Level.GetCurrentRoomInfo());
    default: return false;
    }
}

void BattleBreakPointController::SetBreakPoint(BreakPointType type, MakeBreakPointOption option, Action saveFightCall,
                                               GameStatus status) {
    // Captures by reference, so it may only be called before this method returns. The path that
    // waits for the server gets the callback itself, moved into Save.
    const auto goOn = [&] {
        if (saveFightCall) saveFightCall();
    };
    if (!RogueLikeGame::Instance().NeedSave()) return goOn();
    const Ref<battle::BreakPoint> snapshot = battle::GameArchive::GenArchive(type);
    // Without a snapshot there is nothing to resume from: the old one is dropped too, the run
    // leaves the list of interrupted ones, and play goes on.
    if (!snapshot) {
        model_->ClearBattleBreakPoint(model_->PlayMode, model_->LevelID, false);
        return goOn();
    }
    // Kept even if nothing is sent below, because UploadFightData takes the score, location and
    // status from here. It must also be set before GetInfiniteModeFloor is called for the item, or
    // that would report the floor of the snapshot before.
    model_->Breakpoint = snapshot;
    model_->GameStatus = status;
    const std::string text = ToJson(*snapshot);
    std::string data = ZipUtil::CompressData(text);
    GAME_LOG(Tag::Network, "Breakpoint, compressing rate:{0:f2}, size:{1:f2}kb.",
             static_cast<double>(data.size()) / static_cast<double>(text.size()),
             static_cast<double>(data.size()) / 1024);

    // The digest is made from the compressed bytes, the same ones that Save writes to the device,
    // not from the JSON text.
    Item item{
        .Location = ToMessage(snapshot->Basic.EndLocation),
        .Status = status == GameStatus::Cleared ? protocol::FightRoomStatus::Clean : protocol::FightRoomStatus::Die,
        .Event = FightEvent::Save,
        .Md5 = Md5(data)};
    item.Location->Cycle = snapshot->Basic.Cycle;
    // The server gets one less than the snapshot's floor: floor 5 goes out as 4, and 0, the value
    // without infinite mode progress, as -1.
    item.Location->InfiniteModeFloorIndex = GetInfiniteModeFloor() - 1;
    std::vector<Item> items;
    if (NeedsSaving(type)) {
        // The item is copied and the flag set on the copy, so that the privilege item below starts
        // from the plain one. Both may be sent in one request, and they share the same data and
        // digest.
        items.push_back(item);
        items.back().GiveUpFinalRoomRechallenge =
            option.giveUpFinalRoomRechallenge && model_->PlayMode != PlayMode::Infinite;
    }
    if (option.makePrivelegeArchive) {
        items.push_back(item);
        items.back().PrivilegeBp = true;
    }
    // Neither a regular nor a privilege save is due, so the callback runs at once. The snapshot
    // stays in the model.
    if (items.empty()) return goOn();
    requests_.Run(Save(std::move(items), std::move(data), std::move(saveFightCall)));
}

// A save that the server refuses doesn't hold the player up: the run goes on, and resumes from the save before.
Task<> BattleBreakPointController::Save(std::vector<Item> items, std::string data, Action saveFightCall) {
    // Copied before the wait, because the model is shared and may belong to another run or key by
    // the time the server answers. The files must go with the run that the request was made for.
    const PlayMode playMode = model_->PlayMode;
    const int32_t levelID = model_->LevelID;
    const std::string key = model_->Key;
    const protocol::RaiseFightEventC2S request{
        .PlayMode = static_cast<int32_t>(playMode), .LevelId = levelID, .Items = items};
    const network::CallOptions options{.useMask = false};
    // The call's own mask is off and this one is shown instead. The local lives until the
    // coroutine ends, so it has to stay a named variable.
    const Subscription waiting = WaitingMaskView::ShowWhile("OpenDoorBadNetwork");
    const auto reply = co_await NetManager::CallAsync<MessageID::RaiseFightEvent>(request, options);
    // The files are written only after the server has accepted the digest, so a refused save
    // leaves the earlier files as they were. Each item gets its own file with the same data, told
    // apart by PrivilegeBp.
    if (reply) {
        for (const Item& item : items)
            BattleArchive::SaveArchiveData(levelID, playMode, data, BattleArchive::Type::Data, item.PrivilegeBp, key);
    } else {
        GAME_ERROR("[ReceiveSaveFight] RaiseFightEvent失败, code: {0}", static_cast<int32_t>(reply.Code));
        MessageBoxView::ShowTips(MessageType::SaveFightFailed);
    }
    if (saveFightCall) saveFightCall();
}

// --- before the run is settled

void BattleBreakPointController::RequestUploadFightDataBeforeStopFight(Action callback) {
    requests_.Run(UploadFightData(std::move(callback)));
}

// Sends up to two events, the score and the heroes played, one after the other, and then runs the
// callback whether or not they were accepted.
Task<> BattleBreakPointController::UploadFightData(Action callback) {
    // Location and status are those of the last snapshot, not of the moment the run stops.
    const Item base{.Location = ToMessage(LocationInfo()),
                    .Status = model_->GameStatus == GameStatus::Cleared ? protocol::FightRoomStatus::Clean
                                                                        : protocol::FightRoomStatus::Die};
    std::vector<Item> items;
    const PlayMode mode = model_->PlayMode;
    // Only these modes report a score. The event is sent even without a snapshot or a matching
    // token, and the score then keeps its default.
    if (mode == PlayMode::Racing || mode == PlayMode::BossRush || mode == PlayMode::Trophy || mode == PlayMode::Beat) {
        // Beat mode counts a different token. The amount is read from the bag in the last
        // snapshot, so what was gained after it isn't included.
        const int32_t token = battle::GameCoreFacade::Racing.IsBeatMode() ? 206 : 200;
        Item& score = items.emplace_back(base);
        score.Event = FightEvent::Score;
        if (model_->Breakpoint)
            for (const battle::StuffProto& stuff : model_->Breakpoint->Bag.StuffList)
                if (stuff.Type == config::GoodsType::Token && stuff.ID == token) score.Score = stuff.Num.ToInt();
        GAME_LOG("玩法:{0},同步积分:{1}", mode, score.Score);
    }
    if (const std::vector<int32_t> heroes = RogueLikeGame::Instance().GetPlayedHeroIDList(); !heroes.empty()) {
        Item& played = items.emplace_back(base);
        played.Event = FightEvent::SyncFightHeros;
        played.FightHeroId = heroes;
    }
    // Each event has its own request, so that a refused score doesn't keep the heroes from being
    // sent.
    for (const Item& item : items) {
        const protocol::RaiseFightEventC2S request{
            .PlayMode = static_cast<int32_t>(mode), .LevelId = model_->LevelID, .Items = {item}};
        const auto reply = co_await NetManager::CallAsync<MessageID::RaiseFightEvent>(request);
        if (reply) continue;
        // The run is settled without it: nobody stays in a battle that is over.
        GAME_ERROR("[ReceiveSaveFight] RaiseFightEvent失败,Event:{0},错误码:{1}", static_cast<int32_t>(item.Event),
                   static_cast<int32_t>(reply.Code));
        MessageBoxView::ShowTips(MessageType::SaveFightFailed);
    }
    if (callback) callback();
}

// --- resuming

bool BattleBreakPointController::HasResumeBreakPoint(PlayMode& playMode, int32_t& levelID) const {
    // Takes the first interrupted run, in list order, that isn't infinite mode and whose archive
    // is on this device. A run that the server names but that has no files here is passed over.
    const auto found = std::ranges::find_if(model_->Bps, [](const BattleBreakPointModel::Bp& bp) {
        return bp.PlayMode != PlayMode::Infinite && BattleArchive::HasArchive(bp.LevelID, bp.PlayMode);
    });
    // Both outputs are written in either case: without a match they become Others and level 0, and
    // the result is false.
    const auto bp = found == model_->Bps.end() ? BattleBreakPointModel::Bp() : *found;
    playMode = bp.PlayMode;
    levelID = bp.LevelID;
    return playMode != PlayMode::Others;
}

void BattleBreakPointController::RequestResumeFight(BootQuitOption option, PlayMode playMode, int32_t levelID,
                                                    RequestAchirveType archiveType, ResumeCall resumeCall) {
    requests_.Run(Resume(option, playMode, levelID, archiveType, std::move(resumeCall)));
}

// However it ends, the caller hears of it.
Task<> BattleBreakPointController::Resume(BootQuitOption option, PlayMode playMode, int32_t levelID,
                                          RequestAchirveType archiveType, ResumeCall resumeCall) {
    const bool isPrivilege = archiveType == RequestAchirveType::Privilege;
    const protocol::RaiseFightEventC2S request{.PlayMode = static_cast<int32_t>(playMode),
                                               .LevelId = levelID,
                                               .Items = {{.Event = FightEvent::Resume, .PrivilegeBp = isPrivilege}}};
    const auto reply = co_await NetManager::CallAsync<MessageID::RaiseFightEvent>(request);
    if (!reply) GAME_ERROR("获取{0}玩法的LevelID{1}的存档失败！", playMode, levelID);
    // A refused call, an empty answer and an item without resume data end the same way: a tip,
    // then the callback with level 0, on which ResumeFight does nothing.
    if (!reply || reply->Items.empty() || !reply->Items[0].Resume) {
        MessageBoxView::ShowTips(MessageType::StartFightFailed);
        resumeCall(BootQuitOption::None, 0, 0, {});
        co_return;
    }
    const protocol::ResumeFightResult& resume = *reply->Items[0].Resume;
    AdventureController::Instance().SetChallengeLevelID(levelID);
    // Must be set before SetResume, which loads both the run's info and its snapshot with this
    // key.
    model_->Key = resume.SecretKey;
    if (!SetResume(resume, playMode, isPrivilege)) {
        resumeCall(BootQuitOption::None, 0, 0, {});
        co_return;
    }
    model_->PlayMode = playMode;
    // Needs the mode that SetupBattleInfo loaded into the model, so it can only follow a
    // successful SetResume.
    MsgTranslator::TranslateDrops(resume.DropList, *model_->Mode);
    // The ID names the coming attempt: with fight ID "abc" and 2 resumes so far it becomes
    // "abc_3". SetupBattleInfo has entered the same 3 in validFightNums.
    resumeCall(option, levelID, resume.ResumeCount, Format("{0}_{1}", model_->FightID, resume.ResumeCount + 1));
}

// Checks the server's part first, then loads the info file, then the snapshot, and copies the
// server's counts and costs into the model last. A step that fails logs its reason and returns
// false, and Resume turns that into level 0.
bool BattleBreakPointController::SetResume(const protocol::ResumeFightResult& resume, PlayMode playMode,
                                           bool isPrivilegeArchive) {
    const auto fail = [](std::string_view why) {
        GAME_ERROR(why);
        return false;
    };
    if (!resume.BreakpointUniform) return fail("breakPointUniform为空");
    if (!resume.Breakpoint) return fail("断点为空");
    const int32_t levelID = resume.BreakpointUniform->LevelId;
    if (!SetupBattleInfo(levelID, playMode, resume.ResumeCount)) return fail("failed to SetupBattleInfo.");
    const auto data =
        BattleArchive::LoadArchiveData(levelID, playMode, BattleArchive::Type::Data, isPrivilegeArchive, model_->Key);
    if (!data) return fail("failed to LoadArchiveData.");
    try {
        const auto text = ZipUtil::DecompressData(*data);
        if (!text || text->empty()) return fail("failed to LoadArchiveData.");
        // Read into a new object and stored only when complete, so text that can't be parsed
        // leaves the model's Breakpoint untouched.
        auto snapshot = Make<battle::BreakPoint>();
        ReadJson(*snapshot, Json::Parse(*text));
        model_->Breakpoint = std::move(snapshot);
    } catch (const Exception& error) {
        return fail(error.what());
    }
    model_->FinalRoomRechallengeCount = resume.Breakpoint->FinalRoomRechallengeCount;
    model_->HeroID = resume.BreakpointUniform->HeroId;
    model_->TicketsCostNum = resume.BreakpointUniform->EnergyCost;
    model_->IsPrivilegeArchive = isPrivilegeArchive;
    model_->ResumeCount = resume.ResumeCount;
    // SetupBattleInfo has already put the mode in place; this call adds the level and the mode's
    // ID.
    SetLevelAndMode(levelID, model_->Mode);
    return true;
}

// Loads the mode and fight ID written when the run was set up, and enters the number of the coming
// attempt. With 2 resumes so far it adds 3, and a second try with the same count finds 3 there and
// adds nothing. False means that there is no info for this run and key.
bool BattleBreakPointController::SetupBattleInfo(int32_t levelID, PlayMode playMode, int32_t resumeCount) {
    auto info = BattleArchive::LoadInfo(levelID, playMode, model_->Key);
    if (!info) return false;
    if (std::ranges::find(info->validFightNums, resumeCount + 1) == info->validFightNums.end())
        info->validFightNums.push_back(resumeCount + 1);
    BattleArchive::SaveInfo(levelID, playMode, *info, model_->Key);
    model_->Mode = info->mode;
    model_->FightID = info->fightID;
    return true;
}

// Works for a run that was never loaded: everything sent comes from the arguments or is fixed. The
// model and the files on the device aren't touched here.
void BattleBreakPointController::RequestDropFight(int32_t levelID, PlayMode playMode) {
    const protocol::StopFightC2S request{.PlayMode = static_cast<int32_t>(playMode),
                                         .QuitType = static_cast<int32_t>(QuitReason::Drop),
                                         .Location = protocol::RoomLocation{.Cycle = 1},
                                         .Status = protocol::FightRoomStatus::Die,
                                         .LevelId = levelID};
    NetManager::Call<MessageID::StopFight>(request, {});
}

Task<> BattleBreakPointController::RequestDecreaseFinalBossRoomRechallengeCount(int32_t levelID) {
    const protocol::RaiseFightEventC2S request{.PlayMode = static_cast<int32_t>(model_->PlayMode),
                                               .LevelId = levelID,
                                               .Items = {{.Event = FightEvent::FinalRoomRechallenge}}};
    const auto reply = co_await NetManager::CallAsync<MessageID::RaiseFightEvent>(request);
    if (!reply) GAME_ERROR("DecreaseFinalBossRoomRechallengeCount faild.");
    BattleArchive::CoverNormalArchiveByPrivilege(levelID, model_->PlayMode);
    model_->FinalRoomRechallengeCount--;
}

// The play mode comes from the model but the level from the caller, so both have to mean the same
// run.
void BattleBreakPointController::RequestIncreaseResumeCount(int32_t levelID) {
    const protocol::RaiseFightEventC2S request{.PlayMode = static_cast<int32_t>(model_->PlayMode),
                                               .LevelId = levelID,
                                               .Items = {{.Event = FightEvent::IncrResumeCount}}};
    NetManager::Call<MessageID::RaiseFightEvent>(request, {});
}

// Expects what Resume passed to its callback: level 0 means failure and leaves everything as it
// is. Otherwise the model must already hold the mode, which is booted here together with the saved
// snapshot.
void BattleBreakPointController::ResumeFight(BootQuitOption option, int32_t resumeLevelID, const std::string& fightID) {
    if (resumeLevelID == 0) return;
    model_->AwaitingResumePrivilege = false;
    RogueLikeGame::Instance().BootGame(engine::GameMode::Game, fightID, resumeLevelID, model_->Mode, nullptr,
                                       BootGameOption::SingleWithBreakPoint, option);
}

Ref<battle::RGData> BattleBreakPointController::GeneratePlayer() const {
    if (!model_->Breakpoint) return nullptr;
    Ref<battle::RGData> run = battle::GameArchive::GeneratePlayer(*model_->Breakpoint);
    // The server's count, kept in the model, replaces whatever the snapshot gave the player, since
    // tries may have been used after it was taken.
    if (run) run->MyOwnPlayer()->FinalRoomRechallengeCount = model_->FinalRoomRechallengeCount;
    return run;
}

// Replaces the whole list with the server's. If the message has no play data, the list becomes
// empty.
NAMED_STEP_WITH(BattleBreakPointController, InitByBreakPointsData, protocol::InitGamePlayDataS2C) {
    std::vector<BattleBreakPointModel::Bp> bps;
    for (const protocol::PlayData_Bp& bp : data.Play.OrEmpty().Bps)
        bps.push_back({static_cast<config::PlayMode>(bp.PlayMode), bp.LevelId});
    BattleBreakPointController::Instance().Model().Init(std::move(bps));
}

} // namespace client
