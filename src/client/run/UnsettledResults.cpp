#include "client/run/UnsettledResults.h"

#include "base/Logger.h"
#include "base/MessagePack.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/rundata/RelicProto.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"
#include "client/archive/Archive.h"
#include "client/debug/LogTag.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/run/BattleArchive.h"
#include "client/run/CurrentRun.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RunRecords.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/run/quests/DPTaskEventHandler.h"
#include "client/run/tracking/RoomTrackController.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/BuiltInTexts.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/Gameplay.h"
#include "config/enums/PlayMode.h"
#include "config/records/RelicDefine.h"
#include "network/NetManager.h"

namespace client {

using battle::GameCoreFacade;
using config::PlayMode;
using network::NetManager;
using protocol::MessageID;

namespace {

constexpr auto LongestWait = std::chrono::days(7);

std::string Write(const UnsettledResults::Result& result) {
    MessagePackWriter writer;
    writer.Array(2);
    writer.Binary(protocol::Encode(result.Reports));
    writer.Binary(protocol::Encode(result.Stop));
    return std::string(writer.Bytes());
}

std::optional<UnsettledResults::Result> Read(const std::optional<std::string>& bytes) {
    if (!bytes) return std::nullopt;
    try {
        MessagePackReader reader(*bytes);
        if (reader.Array() != 2) return std::nullopt;
        UnsettledResults::Result result;
        result.Reports = protocol::Decode<protocol::RaiseFightEventC2S>(reader.Binary());
        result.Stop = protocol::Decode<protocol::StopFightC2S>(reader.Binary());
        return result;
    } catch (const Exception& error) {
        GAME_ERROR("The result of a run can't be read: {0}", error.what());
        return std::nullopt;
    }
}

// Returns false if the server may take the result later.
Task<bool> Send(int32_t levelID, PlayMode playMode) {
    const protocol::RaiseFightEventC2S ask{.PlayMode = static_cast<int32_t>(playMode),
                                           .LevelId = levelID,
                                           .Items = {{.Event = protocol::FightEvent::Resume}}};
    const auto run = co_await NetManager::CallAsync<MessageID::RaiseFightEvent>(ask);
    if (!run) co_return run.Code == protocol::Code::NotFound; // settled, but the reply was lost
    if (run->Items.empty() || !run->Items[0].Resume) co_return false;
    const std::string& key = run->Items[0].Resume->SecretKey;
    const auto result =
        Read(BattleArchive::LoadArchiveData(levelID, playMode, BattleArchive::Type::Result, false, key));
    if (!result) co_return true; // of an earlier run
    if (!result->Reports.Items.empty()) {
        const auto reported = co_await NetManager::CallAsync<MessageID::RaiseFightEvent>(result->Reports);
        if (!reported) co_return false;
        UnsettledResults::Keep({.Stop = result->Stop}, key);
    }
    const auto settled = co_await NetManager::CallAsync<MessageID::StopFight>(result->Stop);
    if (!settled) co_return false;
    BattleBreakPointModel& model = BattleBreakPointController::Instance().Model();
    for (const auto& items : {settled->Trophies, settled->PlayModeStuffList})
        model.LateRewards.insert(model.LateRewards.end(), items.begin(), items.end());
    co_return true;
}

// The player may have been away since the run, so the time counts from the first refusal.
std::chrono::seconds RefusedFor(int32_t levelID, PlayMode playMode) {
    constexpr std::string_view Table = "UnsettledResults";
    const std::string label = Format("{0}_{1}", levelID, playMode);
    const auto now = std::chrono::floor<std::chrono::seconds>(std::chrono::system_clock::now().time_since_epoch());
    const std::chrono::seconds since(Archive::LoadValue<int64_t>(Table, label, ArchiveType::Player));
    // The clock may have been ahead at the refusal, or when the run ended.
    const bool isOfThisResult =
        since <= now && now - since <= std::chrono::abs(BattleArchive::AgeOfResult(levelID, playMode));
    if (isOfThisResult) return now - since;
    Archive::SaveValue<int64_t>(now.count(), Table, label, ArchiveType::Player, true);
    return {};
}

void AddOwnRelics(const battle::RGPlayer& player, protocol::StopFightC2S& request) {
    for (const Ref<battle::RelicProto>& relic : player.Relics) {
        const protocol::RelicData data{.Id = relic->Cfg() ? relic->Cfg()->ID : 0,
                                       .AttributeType = static_cast<int32_t>(relic->Attribute),
                                       .AttributeValue = relic->AttributeParam.ToInt(),
                                       .Level = relic->Level};
        GAME_LOG_T(LogTag::InfiniteMode,
                   "上传无尽模式风物卡:ID.{0},AttributeType:{1}({2}),AttributeValue:{3},Level:{4}", data.Id,
                   relic->Attribute, data.AttributeType, data.AttributeValue, data.Level);
        request.Relics.push_back(data);
    }
    if (player.Relics.empty())
        GAME_LOG_T(LogTag::InfiniteMode, "无尽模式相关关卡需要拥有至少一个风物卡才能正常无尽模式流程");
}

// The progress of the in-run quests that the run has changed.
protocol::RaiseFightEventC2S_Item QuestReport() {
    protocol::RaiseFightEventC2S_Item item{.Event = protocol::FightEvent::FightQuest};
    if (const auto* quests = dynamic_cast<const DPTaskEventHandler*>(battle::GameRisingEvent::TaskEvent()))
        for (const auto& [questID, progress] : quests->GetDpProgress()) item.FightQuest[questID] = progress;
    return item;
}

} // namespace

protocol::StopFightC2S UnsettledResults::MakeStopFightRequest(QuitReason reason) {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    const CurrentRun& run = CurrentRun::Instance();
    const battle::RoomTopologyLocation location = breakPoints.LocationInfo();
    const bool isRacing = GameCoreFacade::Racing.HasModeEnabled(config::Gameplay::Racing);
    protocol::StopFightC2S request{
        .BossRoomExchangedIndex = isRacing ? GameCoreFacade::Racing.GetBossFloorIndex() : -1,
        .PlayMode = static_cast<int32_t>(run.PlayMode),
        .QuitType = static_cast<int32_t>(RoomTrackController::GetQuitType(reason)),
        .Location = protocol::RoomLocation{.MainPathFloorIndex = location.mainPathFloorIndex,
                                           .RiftId = location.riftID,
                                           .RiftFloorIndex = location.riftFloorIndex,
                                           .Cycle = location.Cycle,
                                           .InfiniteModeFloorIndex = breakPoints.GetInfiniteModeFloor() - 1},
        .Status = battle::GameEnvironment::Status() < battle::GameStatus::Cleared ? protocol::FightRoomStatus::Die
                                                                                  : protocol::FightRoomStatus::Clean,
        .LevelId = run.LevelID,
        .Version = BuildInfoUtility::GetExtendedHash()};
    if (request.QuitType == 0) GAME_ERROR("传入了未被处理的QuitReason");
    if (HandsRelicsOn(run.PlayMode, run.LevelID, reason == QuitReason::Pass))
        AddOwnRelics(*battle::RGDataManager::Instance().MyOwnPlayer(), request);
    return request;
}

void UnsettledResults::KeepCurrent(QuitReason reason, bool isReported) {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    if (!RogueLikeGame::IsStartedForSinglePlayerMode() || breakPoints.HasSavePoints()) return;
    Result result{.Stop = MakeStopFightRequest(reason)};
    result.Stop.Status = protocol::FightRoomStatus::Clean; // as at the settlement: a fall ends the battle after this
    if (!isReported) {
        result.Reports = breakPoints.ReportsBeforeStopFight();
        if (const auto quests = QuestReport(); !quests.FightQuest.empty()) result.Reports.Items.push_back(quests);
    }
    Keep(result, CurrentRun::Instance().Key);
    if (CurrentRun::Instance().PlayMode == PlayMode::Trophy && breakPoints.PassedFloorIndex() != -1)
        PointsRaceController::Instance().KeepScore(breakPoints.GetScore());
}

void UnsettledResults::Keep(const Result& result, const std::string& key) {
    BattleArchive::SaveArchiveData(result.Stop.LevelId, PlayMode{result.Stop.PlayMode}, Write(result),
                                   BattleArchive::Type::Result, false, key);
}

void UnsettledResults::Forget(int32_t levelID, PlayMode playMode) {
    BattleArchive::Remove(levelID, playMode, BattleArchive::Type::Result);
}

bool UnsettledResults::IsWaiting(int32_t levelID, PlayMode playMode) {
    return std::ranges::count(BattleArchive::WithResult(), std::pair(levelID, playMode)) > 0;
}

Task<> UnsettledResults::SendAll() {
    for (const auto& [levelID, playMode] : BattleArchive::WithResult()) {
        const bool isOver = co_await Send(levelID, playMode);
        if (isOver || RefusedFor(levelID, playMode) > LongestWait) Forget(levelID, playMode);
    }
}

Task<> UnsettledResults::ShowRewards() {
    const auto isRace = [](const auto& run) { return run.second == PlayMode::Trophy; };
    if (std::ranges::none_of(BattleArchive::WithResult(), isRace)) PointsRaceController::Instance().SendKeptScore();
    BattleBreakPointModel& model = BattleBreakPointController::Instance().Model();
    StuffData::Stuffs rewards = StuffTranslator::ToGamePlay(std::exchange(model.LateRewards, {}), true);
    const auto quests = co_await QuestController::Instance().ClaimLevelQuests();
    rewards.insert(rewards.end(), quests.begin(), quests.end());
    if (rewards.empty()) co_return;
    MessageBoxView::ShowTips(TextOf(BuiltInText::ResultSettled));
    RewardFlow::Show(rewards);
}

} // namespace client
