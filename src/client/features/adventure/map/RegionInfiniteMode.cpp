// The endless modes of the regions: their records, costs and rewards, and the runs that are started, resumed and given
// up.
#include "base/EngineLog.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/archive/Archive.h"
#include "client/debug/LogTag.h"
#include "client/features/adventure/challenge/ChallengeEvents.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/RegionModel.h"
#include "client/features/adventure/ranks/RankData.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/run/BattleArchive.h"
#include "client/run/CurrentRun.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/services/NamedSteps.h"
#include "client/session/PlayerController.h"
#include "client/utility/ZipUtil.h"
#include "config/DefineExtensions.h"
#include "config/records/RegionDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "protocol/Request.h"

#include <algorithm>

namespace client {

class InfiniteModeResumeWnd;

using config::ItemChangeReason;
using config::PlayMode;
using protocol::MessageID;

NAMED_STEP_WITH(RegionController, InitRegionInfiniteModeData, protocol::InitGamePlayDataS2C) {
    RegionController::Instance().InitRegionInfiniteModeData(data.Play.OrEmpty().Infinities);
}

namespace {

constexpr std::string_view EntryTable = "BreakPointModel";
constexpr std::string_view EntryLabel = "InfiniteModeEntryCode";
constexpr std::string_view UnlockShowTable = "RegionModel";
constexpr std::string_view UnlockShowLabel = "InfModeRegionIDUnlockShow";

// The last step whose floor was reached, or `none`.
int32_t LastReached(config::List<int32_t> floors, int32_t reachedFloor, int32_t none) {
    int32_t last = none;
    for (int32_t i = 0; i < floors.Count(); i++)
        if (floors[i] <= reachedFloor) last = i;
    return last;
}

Maybe<const config::RegionDefine> RegionRowOfLevel(int32_t levelID) {
    for (const config::RegionDefine& row : battle::ConfigData().Region)
        if (row.LevelID.Contains(levelID)) return &row;
    return nullptr;
}

int32_t InfiniteLevelOf(const config::RegionDefine& row) {
    return row.LevelID.Get(row.InfiniteLevelNumber - 1);
}

protocol::RelicData ToProtocol(const RelicData& relic) {
    return {
        .Id = relic.RelicID, .AttributeType = relic.AttrType, .AttributeValue = relic.AttrValue, .Level = relic.Level};
}

// A missing or damaged file gives an empty summary: the run can still be given up.
void ReadRunSummary(InfBreakPoint& summary, int32_t levelID, const std::string& key) {
    const auto bytes =
        BattleArchive::LoadArchiveData(levelID, PlayMode::Infinite, BattleArchive::Type::Data, false, key);
    const auto text = bytes ? ZipUtil::DecompressData(*bytes) : std::nullopt;
    if (!text) return;
    try {
        battle::BreakPoint snapshot;
        ReadJson(snapshot, Json::Parse(*text));
        summary.CurFloor = BreakPointHelper::GetInfiniteModeFloor(&snapshot);
        summary.Heroes = std::move(snapshot.Heros);
        summary.Relics = std::move(snapshot.Bag.Relics);
    } catch (const Exception&) {
        EngineLog::Error("战斗存档解析出错！");
    }
}

void ForgetRunSummaries(RegionModel& model, int32_t levelID) {
    for (const auto& [regionID, mode] : model.RegionIDToInfModeData)
        if (mode->LevelID == levelID) mode->BreakPoint.reset();
}

} // namespace

std::string InfiniteModeData::ToString() const {
    const auto addRelics = [](std::string& text, std::string_view heading, const std::vector<RelicData>& relics) {
        text += heading;
        for (const RelicData& relic : relics) text += relic.ToString() + '\n';
    };
    std::string text = Format("无尽模式数据：{0}-{1}无尽模式,历史最高层数{2}\n", RegionID, LevelID, ReachedFloor);
    addRelics(text, "待继承风物卡：\n", WaitForUseRelicList);
    addRelics(text, "已继承风物卡：\n", InUsedRelicList);
    text += "已领取的奖励索引：";
    for (const int32_t index : ReceivedRewardIndexList) text += Format("{0}-", index);
    return text + Format("\n是否有存档：{0}", BreakPoint.has_value());
}

// --- the region

bool RegionData::HasInfiniteMode() const {
    return config::RegionDefineExtension::HasInfiniteMode(RegionDefine);
}

int32_t RegionData::InfiniteLevelID() const {
    return InfiniteLevelOf(RegionDefine);
}

bool RegionData::CheckInfiniteModeUnlocked() const {
    return HasInfiniteMode() && AdventureController::Instance().IsLevelPassed(InfiniteLevelID());
}

int32_t RegionData::GetInfiniteModeReachedFloor() const {
    return RegionController::Instance().GetInfiniteModeReachedFloor(ID);
}

bool RegionData::IsInfiniteModeRepeated() const {
    return GetInfiniteModeReachedFloor() >= RegionDefine.RepeatNeedFloorNum;
}

config::Token RegionData::InfiniteTicketsTokenID() const {
    return IsInfiniteModeRepeated() ? RegionDefine.RepeatEnergyType : RegionDefine.InfTicketsID;
}

int32_t RegionData::InfTicketsCost() const {
    return IsInfiniteModeRepeated() ? RegionDefine.EnergyCostRepeat : RegionDefine.InfTicketsNum;
}

int32_t RegionData::GetInfiniteModeRewardProgressIndex() const {
    return LastReached(RegionDefine.InfRewardProgress, GetInfiniteModeReachedFloor(), -1);
}

int32_t RegionData::GetInfiniteModeInheritRelicMaxNum() const {
    return RegionDefine.InfRelicNum.Get(LastReached(RegionDefine.InfRelicProgress, GetInfiniteModeReachedFloor(), 0));
}

bool RegionData::HasInfiniteModeWaitForUseRelicCard() const {
    return !RegionController::Instance().GetInfiniteModeWaitForUseRelicByRegionID(ID).empty();
}

bool RegionData::HasInfiniteModeBreakPoint() const {
    return RegionController::Instance().HasInfiniteModeBreakPointByRegionID(ID);
}

// --- the records

void RegionController::InitRegionInfiniteModeData(const std::vector<protocol::PlayData_Infinite>& records) {
    infiniteModeEntryCode_ =
        Archive::LoadValue(EntryTable, EntryLabel, ArchiveType::Player, client::InfiniteModeEntry::None);
    Archive::LoadObject(infModeUnlockShows_, UnlockShowTable, UnlockShowLabel, ArchiveType::Player, {{}});
    model_->RegionIDToInfModeData.Clear();
    for (const protocol::PlayData_Infinite& record : records) {
        const auto row = RegionRowOfLevel(record.LevelId);
        if (!row) {
            EngineLog::Error(Format("Region表中没有LevelID:{0}的无尽模式数据", record.LevelId));
            continue;
        }
        const auto mode = Make<InfiniteModeData>(row->ID, record.LevelId);
        mode->WaitForUseRelicList = RelicData::From(record.WaitRelics);
        mode->InUsedRelicList = RelicData::From(record.InheritedRelics);
        mode->ReachedFloor = record.MaxFloor;
        mode->ReceivedRewardIndexList.insert(record.ReceivedRewardIndexes.begin(), record.ReceivedRewardIndexes.end());
        model_->RegionIDToInfModeData[row->ID] = mode;
        GAME_LOG_T(LogTag::InfiniteMode, mode->ToString());
    }
}

const OrderedMap<int32_t, Ref<InfiniteModeData>>& RegionController::GetAllInfiniteModeData() const {
    return model_->RegionIDToInfModeData;
}

Maybe<InfiniteModeData> RegionController::TryGetInfiniteModeData(int32_t regionID) {
    if (const auto* known = model_->RegionIDToInfModeData.Find(regionID)) return *known;
    const auto region = GetRegionData(regionID);
    if (!region || !region->HasInfiniteMode()) return nullptr;
    return model_->RegionIDToInfModeData[regionID] = Make<InfiniteModeData>(regionID, region->InfiniteLevelID());
}

int32_t RegionController::GetInfiniteModeReachedFloor(int32_t regionID) const {
    const auto* mode = model_->RegionIDToInfModeData.Find(regionID);
    return mode ? (*mode)->ReachedFloor : 0;
}

std::vector<RelicData> RegionController::GetInfiniteModeWaitForUseRelicByRegionID(int32_t regionID) const {
    const auto* mode = model_->RegionIDToInfModeData.Find(regionID);
    return mode ? (*mode)->WaitForUseRelicList : std::vector<RelicData>();
}

bool RegionController::HasInfiniteModeBreakPointByRegionID(int32_t regionID) const {
    const auto* mode = model_->RegionIDToInfModeData.Find(regionID);
    return mode && BattleBreakPointController::Instance().HasBreakPoint(PlayMode::Infinite, (*mode)->LevelID);
}

std::optional<int32_t> RegionController::HasInfiniteModeProgressRewardByRegionID(int32_t regionID) {
    const auto mode = TryGetInfiniteModeData(regionID);
    if (!mode) return std::nullopt;
    const int32_t last = GetRegionData(regionID)->GetInfiniteModeRewardProgressIndex();
    for (int32_t i = 0; i <= last; i++)
        if (!mode->ReceivedRewardIndexList.contains(i)) return i;
    return std::nullopt;
}

void RegionController::UnlockRegionInfiniteModeData(int32_t regionID) {
    TryGetInfiniteModeData(regionID);
    EventDispatcher::TriggerEvent(EventDef::OnInfiniteModeUnlock);
}

// --- entry marks

void RegionController::Save_InfiniteModeEntryCode(client::InfiniteModeEntry code) {
    infiniteModeEntryCode_ = code;
    Archive::SaveValue(code, EntryTable, EntryLabel, ArchiveType::Player, true);
    GAME_LOG_T(LogTag::InfiniteMode, "保存无尽模式入口位置，位置:{0}。0:无记录；1:主线；2:支线",
               static_cast<int32_t>(code));
}

std::optional<int32_t> RegionController::HasAnyInfModeUnlockShow() const {
    if (infModeUnlockShows_.empty()) return std::nullopt;
    return *infModeUnlockShows_.begin();
}

void RegionController::Add_InfModeRegionIDUnlockShow(int32_t regionID) {
    infModeUnlockShows_.insert(regionID);
    SaveInfModeUnlockShows();
    GAME_LOG_T(LogTag::InfiniteMode, "添加一个无尽模式解锁表现，RegionID:{0}", regionID);
}

void RegionController::Remove_InfModeRegionIDUnlockShow(int32_t regionID) {
    infModeUnlockShows_.erase(regionID);
    SaveInfModeUnlockShows();
    GAME_LOG_T(LogTag::InfiniteMode, "移除一个无尽模式解锁表现，RegionID:{0}", regionID);
}

void RegionController::SaveInfModeUnlockShows() const {
    Archive::SaveObject(infModeUnlockShows_, UnlockShowTable, UnlockShowLabel, ArchiveType::Player, true);
}

// --- the interrupted run

Task<bool> RegionController::RequestGetInfiniteModeBreakPointByRegionID(int32_t regionID) {
    const Ref<RegionData> region = GetRegionData(regionID).Get();
    if (!region || !region->HasInfiniteMode()) {
        EngineLog::Error(Format("地区ID{0}没有无尽模式存档，请检查配置!", regionID));
        co_return false;
    }
    if (!region->CheckInfiniteModeUnlocked()) {
        EngineLog::Error(Format("地区ID{0}未解锁无尽模式，无法获取相关存档", regionID));
        co_return false;
    }
    const int32_t levelID = region->InfiniteLevelID();
    const auto reply =
        co_await BattleBreakPointController::Instance().RequestGetResumeBreakPoint(PlayMode::Infinite, levelID, false);
    if (!reply || reply->Items.empty() || !reply->Items[0].Resume) co_return false;
    if (const auto mode = TryGetInfiniteModeData(regionID)) {
        const protocol::ResumeFightResult& resume = *reply->Items[0].Resume;
        mode->BreakPoint = InfBreakPoint{.ResumeCount = resume.ResumeCount};
        ReadRunSummary(*mode->BreakPoint, levelID, resume.SecretKey);
    }
    co_return true;
}

void RegionController::RequestGetInfiniteModeBreakPointByLevelID(int32_t levelID, Action callback) {
    const auto region = GetRegionDataByLevelID(levelID);
    if (!region || !region->HasInfiniteMode())
        return EngineLog::Error(Format("关卡ID{0}没有无尽模式存档，请检查配置!", levelID));
    const auto fetch = [](RegionController& self, int32_t regionID, Action onFetched) -> Task<> {
        const bool isFetched = co_await self.RequestGetInfiniteModeBreakPointByRegionID(regionID);
        if (isFetched && onFetched) onFetched();
    };
    requests_.Run(fetch(*this, region->ID, std::move(callback)));
}

void RegionController::RequestResumeInfiniteModeBreakPoint(int32_t levelID) {
    requests_.Run(ResumeInfiniteMode(levelID, BootQuitOption::None));
}

void RegionController::RequestGiveUpInfiniteModeBreakPoint(int32_t levelID) {
    requests_.Run(ResumeInfiniteMode(levelID, BootQuitOption::Drop));
}

// If the server gives no record, the run stays saved and the player can try again.
Task<> RegionController::ResumeInfiniteMode(int32_t levelID, BootQuitOption option) {
    SendCmd(UICMD::OnInfiniteModeEntrySave);
    // Without a save on this device there is nothing to load and end.
    if (option == BootQuitOption::Drop && !BattleArchive::HasArchive(levelID, PlayMode::Infinite))
        co_return RequestDropInfiniteModeFight(levelID);
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    const ResumeResult run =
        co_await breakPoints.RequestResumeFight(PlayMode::Infinite, levelID, RequestAchirveType::Normal);
    // Another device may be able to go on, so only the player gives the run up.
    if (run.outcome == ResumeResult::Outcome::Unreadable && option == BootQuitOption::Drop)
        RequestDropInfiniteModeFight(levelID);
    if (!run.IsLoaded()) co_return;
    ForgetRunSummaries(*model_, levelID); // the run goes on from there
    if (option == BootQuitOption::None) breakPoints.RequestIncreaseResumeCount(levelID);
    breakPoints.ResumeFight(option, run.levelID, run.fightID);
}

void RegionController::RequestDropInfiniteModeFight(int32_t levelID) {
    ForgetRunSummaries(*model_, levelID);
    UIManager::Instance().Close<InfiniteModeResumeWnd>();
    BattleBreakPointController::Instance().RequestDropFight(levelID, PlayMode::Infinite);
}

// --- a new run

void RegionController::RequestInheritRelic(int32_t levelID, std::vector<RelicData> relics) {
    requests_.Run(InheritRelic(levelID, std::move(relics)));
}

Task<> RegionController::InheritRelic(int32_t levelID, std::vector<RelicData> relics) {
    protocol::InheritRelicC2S request{.LevelId = levelID};
    for (const RelicData& relic : relics) request.Relics.push_back(ToProtocol(relic));
    const auto reply = co_await requests_.Ask<MessageID::InheritRelic>(request);
    if (!reply) {
        if (!reply.IsDuplicate)
            EngineLog::Error(Format("选择继承关卡ID{0}的风物卡失败！服务器错误码{1}", levelID, reply.Code));
        co_return;
    }
    const auto region = GetRegionDataByLevelID(levelID);
    const auto mode = region ? TryGetInfiniteModeData(region->ID) : nullptr;
    if (!mode) co_return;
    mode->WaitForUseRelicList.clear();
    mode->InUsedRelicList = std::move(relics);
    SendCmd(UICMD::OnInfiniteModeSelectInheritRelicSuccess);
}

void RegionController::RequestInfiniteModeStartFight(int32_t levelID) {
    const auto region = GetRegionDataByLevelID(levelID);
    if (!region) return;
    RogueLikeGame::Instance().RequestStartFight(
        {.level = levelID,
         .cost = StuffFactory::GenerateToken(region->InfiniteTicketsTokenID(), region->InfTicketsCost()),
         .playMode = PlayMode::Infinite,
         .onStarted = [this, regionID = region->ID] { PayForInfiniteMode(regionID); }});
}

// The whole price is paid now, so nothing is left for the settlement to charge or return.
void RegionController::PayForInfiniteMode(int32_t regionID) {
    SendCmd(UICMD::OnInfiniteModeEntrySave);
    const auto region = GetRegionData(regionID);
    const config::Token token = region->InfiniteTicketsTokenID();
    const int32_t cost = region->InfTicketsCost();
    TokenController::Instance().UseToken(token, cost, ItemChangeReason::Other);
    if (token == config::Token::Energy) PlayerController::Instance().AccEnergyConsumeNum += cost;
    CurrentRun::Instance().TicketsCostNum = 0;
}

// --- rewards and ranks

void RegionController::RequestGetInfiniteModeReward(int32_t levelID, int32_t rewardIndex,
                                                    Delegate<void(const StuffData::Stuffs&)> onGranted) {
    const protocol::GetPlayAwardC2S request{
        .PlayMode = static_cast<int32_t>(PlayMode::Infinite), .TaskIndex = rewardIndex, .LevelId = levelID};
    requests_.Ask<MessageID::GetPlayAward>(request, [=, this](const auto& reply) {
        if (reply.IsDuplicate) return;
        if (!reply) return EngineLog::Error(Format("领取LevelID:{0}无尽模式奖励失败！检查服务器是否有报错", levelID));
        const StuffData::Stuffs items = StuffTranslator::ToGamePlay(reply->Awards);
        SettlementController::Instance().AddStuffs(items, ItemChangeReason::Other);
        const auto region = GetRegionDataByLevelID(levelID);
        if (const auto mode = region ? TryGetInfiniteModeData(region->ID) : nullptr)
            mode->ReceivedRewardIndexList.insert(rewardIndex);
        SendCmd(UICMD::OnInfiniteModeRewardGet);
        EventDispatcher::TriggerEvent(EventDef::OnInfiniteModeRewardGet);
        if (onGranted) onGranted(items);
    });
}

Task<std::optional<std::vector<Ref<RankData>>>> RegionController::RequestGetInfiniteModeRankListByRegionID(
    int32_t regionID) {
    const auto region = GetRegionData(regionID);
    if (!region || !region->HasInfiniteMode()) {
        EngineLog::Error(Format("该地区ID{0}没有无尽模式玩法，无法获取排行榜数据", regionID));
        co_return std::nullopt;
    }
    const int32_t levelID = region->InfiniteLevelID();
    const protocol::GetRankListC2S request{.RankType = protocol::RankType::Infinite, .RankId = levelID};
    const auto reply = co_await requests_.Ask<MessageID::GetRankList>(request);
    if (!reply) {
        if (!reply.IsDuplicate) EngineLog::Error(Format("获取无尽模式排行榜数据错误，无尽模式关卡ID{0}", levelID));
        co_return std::nullopt;
    }
    std::vector<Ref<RankData>> ranks;
    for (const protocol::RankMember& member : reply->Members) ranks.push_back(ToRankData(member));
    std::ranges::stable_sort(ranks, std::greater(), [](const auto& row) { return row->Score; });
    for (size_t i = 0; i < ranks.size(); i++) ranks[i]->Rank = static_cast<int32_t>(i + 1);
    co_return ranks;
}

} // namespace client
