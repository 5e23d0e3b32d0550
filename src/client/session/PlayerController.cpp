#include "client/session/PlayerController.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "client/analytics/SDKManager.h"
#include "client/app/Restart.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/hall/binding/BindAccountRewardEject.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/KnapsackEvents.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/topbar/TopBarEvents.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/sdk/LoginStageEventArgs.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/NamedSteps.h"
#include "client/session/LogicServerData.h"
#include "client/session/PlayerModel.h"
#include "client/session/SessionEvents.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelManager.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeEvents.h"
#include "framework/time/TimeUtility.h"
#include "network/NetManager.h"
#include "platform/time/Waits.h"
#include "protocol/Push.h"

#include <algorithm>

namespace client {

CONTROLLER(PlayerController)

using protocol::GameDataRefreshType;
using protocol::MessageID;

namespace {

// Hands each part of a refresh to its feature. Parts that weren't requested are absent.
void ApplyRefresh(const protocol::RefreshGameDataS2C& data) {
    TimeController::Instance().LatestZeroRefreshTime = data.LatestZeroRefreshTime;
    RunSteps({"TokenController.Refresh", "TokenController.RefreshAdvancedEnergyInfo",
              "GashaponController.RefreshGashaponPoolLimitTimes", "ShopController.Refresh",
              "QuestGuideController.RefreshDailyQuest", "AfkEventController.RefreshAfkEventData",
              "ActivityScheduleController.RefreshByQuestActivityData", "LocalActivityController.SyncAllActivity",
              "BattlePassController.OnPassDay", "IncreaseActivityController.RefreshData",
              "ActivityScheduleController.PassDayRefreshActivityModule", "DailySignController.RefreshDailySign"},
             data);
}

} // namespace

PlayerController::PlayerController() : refresh_(&ApplyRefresh) {}
PlayerController::~PlayerController() = default;

void PlayerController::OnModuleInitialize() {
    model_ = GetModel<PlayerModel>();
}

void PlayerController::OnModuleUninitialize() {
    EndSession();
    userLoginToken_.clear();
    PlayerID = 0;
    RegisterTime = 0;
    AccountId.clear();
    registerChannel_.clear();
    IsNewPlayer = false;
    AppealBanTime = 0;
    IsCheatDetermined = false;
    tryLoginUserTimes_ = tryLoginPlayerTimes_ = 0;
    logicServerList_.clear();
    currentLogicServerID_ = 0;
    if (!model_) return;
    model_->AbTestGroup = 0;
    model_->GameVersion.clear();
}

std::string PlayerController::RegisterChannel() const {
    return registerChannel_.empty() ? BuildInfoUtility::GetAppInfoForServer().Channel : registerChannel_;
}
int32_t PlayerController::ABTestGroup() const {
    return model_ ? model_->AbTestGroup : 0;
}
std::string PlayerController::GameVersion() const {
    return model_ ? model_->GameVersion : "";
}

// --- the clock

void PlayerController::RefreshGameTime(const protocol::GameTime& time) {
    TimeController::Instance().RefreshGameTime(time.TimestampMilliseconds, time.DayRefreshHour, time.Zone);
    SDKManager::Instance().CalibrateTime(time.TimestampMilliseconds);
}

void PlayerController::ListenToClock() {
    const auto on = [this](const Event<>& event, std::string_view name, void (PlayerController::*call)()) {
        session_.Add(EventDispatcher::Listen(event, [this, name = std::string(name), call] {
            GAME_LOG(name);
            if (call) (this->*call)();
        }));
    };
    session_.End();
    on(EventDef::CustomOfTheClock, "OnCustomOfTheClock", &PlayerController::OnCustomOfTheClock);
    on(EventDef::FixedClock, "OnFixedClock", &PlayerController::RefreshAll);
    on(EventDef::Hourly, "OnHourlyEvent", &PlayerController::RefreshAll);
    on(EventDef::Monday, "OnMondayEvent", nullptr);
    on(EventDef::Monthly1St, "OnMonthly1stEvent", nullptr);
    on(EventDef::Monthly16Th, "OnMonthly16thEvent", nullptr);
    // Each heartbeat sets the clock.
    session_.Add(EventDispatcher::Listen(EventDef::CalibrateTime, [] {
        SDKManager::Instance().CalibrateTime(TimeController::Instance().GetMillisecondsGameTime());
    }));
}

void PlayerController::RefreshAll() {
    RequestRefreshGameData(GameDataRefreshType::RefreshAny);
}

// The game's day changed.
void PlayerController::OnCustomOfTheClock() {
    RefreshAll();
    RunSteps({"UnlockManager.TriggerUnlockConditionChanged", "RacingController.BeginDay",
              "SubscribeController.SyncSubscriptionService", "AfkController.ResetByCustomOfTheClock",
              "ActivityScheduleController.BeginDay"});
    SendCmd(UICMD::PassDay);
}

int64_t PlayerController::GetAccPlaySeconds() const {
    return startGameTime_ ? AccPlaySeconds + TimeController::Instance().GetGameTime() - *startGameTime_ : 0;
}

void PlayerController::InitByGlobalData(const protocol::GlobalData& global) {
    if (global.Refresh) {
        TimeController::Instance().LatestZeroRefreshTime = global.Refresh->LatestZeroRefreshTime;
        // The reply waited for the others. Meanwhile heartbeats may have set the clock.
        TimeController& clock = TimeController::Instance();
        const int64_t time = global.Refresh->GameTimeMilliseconds;
        if (time > 0 && (!clock.CalibratedTime || time > clock.GetMillisecondsGameTime())) clock.CalibrateTime(time);
        TokenController::Instance().SetEnergyRecoverTime(global.Refresh->LatestEnergyRestoreTime);
    }
    if (global.AccValues) {
        AccOnlineDays = global.AccValues->AccOnlineDays;
        AccPlaySeconds = global.AccValues->AccPlaySeconds;
        AccCreateFightCount = global.AccValues->AccCreateFightCount;
        AccEnergyConsumeNum = global.AccValues->AccEnergyConsumeNum;
    }
    startGameTime_ = TimeController::Instance().GetGameTime();
    if (model_) model_->Load();
    TrackRetention();
}

// Reports that the player came back on certain days. The day of registration is day 1.
void PlayerController::TrackRetention() const {
    constexpr int32_t TrackedDays[] = {2, 3, 7, 14, 30, 60};
    const int32_t day = TimeUtility::DaysFrom(RegisterTime) + 1;
    GAME_LOG_T("SDKEvent", "注册时间{0}和当前时间{1}相对第{2}天", TimeUtility::ToLocalDateTime(RegisterTime),
               TimeUtility::ToLocalDateTime(TimeUtility::GetGameTime()), day);
    if (std::ranges::find(TrackedDays, day) == std::end(TrackedDays)) return;
    GAME_LOG_T("SDKEvent", "\t用户成为{0}留用户", day);
    SDKManager::Instance().LogEvent(SDKChannel::Attribution, Format("af_retention{0}day", day), {}, true);
    SDKManager::Instance().LogEvent(SDKChannel::AppAnalytics, Format("fire_retention{0}day", day), {}, true);
}

// --- what stays on the device

void PlayerController::LoadArchive() {
    Archive::Load(ModelManager::Instance());
    Archive::Load(AutoEjectManager::Instance());
}

// The archive could be opened only now. What the player did meanwhile counts where nothing was stored.
void PlayerController::LoadArchiveAgain() {
    if (startGameTime_) { // otherwise the login is still going on, and the models are empty
        SaveArchive();
        ArchiveManager::Instance().UpdateSaver();
    }
    LoadArchive();
}

void PlayerController::SaveArchive() {
    Archive::Save(ModelManager::Instance());
    if (AutoEjectManager::HasInstance()) Archive::Save(AutoEjectManager::Instance());
}

const std::map<std::string, int32_t>& PlayerController::GetAllProcessingSku() const {
    static const std::map<std::string, int32_t> none;
    return model_ ? model_->ProcessingSkuToCommodityID : none;
}
bool PlayerController::FindProcessingSKU(const std::string& sku) const {
    return GetAllProcessingSku().contains(sku);
}
void PlayerController::AddProcessingSku(const std::string& sku, int32_t commodityID) {
    if (model_ && model_->ProcessingSkuToCommodityID.emplace(sku, commodityID).second) model_->Save();
}
void PlayerController::RemoveProcessingSku(const std::string& sku) {
    if (model_ && model_->ProcessingSkuToCommodityID.erase(sku) > 0) model_->Save();
}

// --- rewards and pushes

void PlayerController::RequestRewardPlayerBind() {
    if (!isRequestingRewardPlayerBind_) session_.Run(RewardPlayerBind());
}

Task<> PlayerController::RewardPlayerBind() {
    isRequestingRewardPlayerBind_ = true;
    const auto reply = co_await network::NetManager::CallAsync<MessageID::RewardPlayerBind>();
    isRequestingRewardPlayerBind_ = false;
    if (!reply) {
        EngineLog::Error(Format("获取绑定奖励失败, code: {0}, msg is NULL? {1}", reply.Code, reply.Get() == nullptr));
        co_return;
    }
    CharacterController::Instance().SetPlayerBindTime(reply->PlayerBindTime);
    if (reply->PlayerBindRewardList.empty()) co_return EngineLog::Error("绑定奖励列表为空");
    // Granted at once, because the server has granted it too; the pop-up may come much later, or never.
    const StuffData::Stuffs rewards = StuffTranslator::ToGamePlay(reply->PlayerBindRewardList);
    SettlementController::Instance().AddStuffs(rewards, config::ItemChangeReason::BindingAccount);
    AutoEjectManager::Instance().AddAutoEject(Make<BindAccountRewardEject>(rewards), true);
}

void PlayerController::OnDevSyncStuffs(const protocol::DevSyncStuffsS2C& stuffs) {
    const Profiler::Sample sample("同步QA助手物品");
    if (stuffs.Token) {
        TokenController::Instance().InitWithTokenData(*stuffs.Token);
        EventDispatcher::TriggerEvent(EventDef::RefreshTopBar);
    }
    if (stuffs.Fodder) {
        FodderController::Instance().InitByFodderData(*stuffs.Fodder);
        SendCmd(UICMD::RefreshKnapsack);
    }
    SettlementController::Instance().AddStuffs(StuffTranslator::ToGamePlay(stuffs.AddStuffs),
                                               config::ItemChangeReason::Other);
    for (const auto& [id, hero] : stuffs.SyncHeros) HeroController::Instance().SyncHeroData(hero);
    EventDispatcher::TriggerEvent(EventDef::DevSyncStuff);
}

void PlayerController::OnDevSyncGameData() {
    RunSteps({"QuestController.RequestSyncAllQuests"});
}

// --- the way out

void PlayerController::Logout(const protocol::LogoutS2C& push) {
    using protocol::LogoutType;
    GAME_LOG(Tag::Network, "logout: {0}", push.Type);
    EventDispatcher::TriggerEvent(
        LoginStageEventArgs(LoginStageEventArgs::Stage::LoginStageUserLogout, static_cast<int32_t>(push.Type)));
    switch (push.Type) {
    case LogoutType::Killed: return Restart();
    case LogoutType::LoginOnOtherDevice:
        LogoutUser();
        return PreMessageBoxView::Show(config::MessageType::Network_LogoutByOther, &QuitGame);
    case LogoutType::PutInBlacklist:
    case LogoutType::KickOut: return PreMessageBoxView::Show(config::MessageType::ForceLogout, &QuitGame, &Restart);
    }
}

void PlayerController::ReqLogout() {
    leaving_ = LeaveServer();
}

// The player is logged out whatever the server answers, and also if it doesn't answer or can't be reached.
Task<> PlayerController::LeaveServer() {
    if (network::NetManager::IsStarted()) {
        constexpr int32_t patience = 10; // seconds
        const TaskSource<> done;
        const auto complete = [done] { done.Complete(); };
        const Subscription givingUp = CallLater(patience, complete, TimeKind::Unscaled); // if it can't even be sent
        network::NetManager::Call<MessageID::ReqLogout>({}, [complete](const auto&) { complete(); },
                                                        {.timeoutSeconds = patience});
        co_await done.GetTask();
    }
    LogoutUser();
    if (!IsRestart) Restart();
}

void PlayerController::LogoutUser() {
    network::NetManager::Stop();
    PlayerID = 0;
    registerChannel_.clear();
}

void PlayerController::EndSession() {
    KidLimit.End();
    session_.End();
    isRequestingRewardPlayerBind_ = false;
    startGameTime_.reset();
}

NAMED_STEP_WITH(PlayerController, InitByGlobalData, protocol::InitGameGlobalDataS2C) {
    PlayerController::Instance().InitByGlobalData(data.Global.OrEmpty());
}

} // namespace client
