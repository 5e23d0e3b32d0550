/*
 * Runs the idle production: it holds the server's data in the model and carries it on between
 * replies with a one-second ticker and one-shot timers. Refresh replaces the data and sets the
 * timers anew; they ask the server again when a product is due or the counted time is full, which
 * leads back to Refresh. The requests change the model once a reply has come. Their reply handlers
 * keep IDs and look projects and slots up again, since a Refresh may have reset the model in the
 * meantime.
 */
#include "client/features/daily/idle/AfkController.h"

#include "base/Logger.h"
#include "client/app/Stages.h"
#include "client/archive/Archive.h"
#include "client/archive/DailyMark.h"
#include "client/debug/LogTag.h"
#include "client/features/daily/idle/AfkEvent.h"
#include "client/features/daily/idle/AfkEvents.h"
#include "client/features/daily/idle/AfkUnlockShows.h"
#include "client/features/daily/idle/AfkUnlockers.h"
#include "client/features/heroes/attributes/AttributeDisplay.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/guide/GuideController.h"
#include "client/features/progress/privileges/PrivilegeManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/FGUIBase.h"
#include "config/Global.h"
#include "config/enums/ItemChangeReason.h"
#include "config/enums/Privilege.h"
#include "config/enums/QuestOccasion.h"
#include "config/enums/Token.h"
#include "config/records/GlobalDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Transition.h"

#include <algorithm>
#include <limits>

namespace client {

// The declaration is enough here: IsUpgradeShown needs the type only to get the window's ID.
class AfkTreasureInfoView;

CONTROLLER(AfkController)

NAMED_STEP_WITH(AfkController, Refresh, protocol::AfkRefreshS2C) {
    // A push without Afk leaves the model and the timers as they are.
    if (data.Afk) AfkController::Instance().Refresh(*data.Afk);
}
NAMED_STEP(AfkController, ResetByCustomOfTheClock) {
    AfkController::Instance().ResetByCustomOfTheClock();
}

using config::ItemChangeReason;
using config::Privilege;
using protocol::MessageID;

namespace {

constexpr DailyMark AdAccelerateNotice{ArchiveTableName::AfkModel, "AdAccelerateNoticeTimestamp"};
// The key is part of the saved data; with another spelling, flags that are already stored wouldn't
// be found.
constexpr std::string_view IncomEntryUnlockShow = "AfkIncomEntryUnlockShow";
// A cycle that the server hasn't quite finished would otherwise cause one request after the other.
constexpr int64_t MinRefreshSpacing = 5;

int64_t Now() {
    return TimeController::Instance().GetGameTime();
}

int32_t PrivilegeCount(Privilege privilege) {
    return static_cast<int32_t>(PrivilegeManager::Instance().GetPrivilegeValue(privilege));
}

// CountFreeHeroes and GetHighRateHeroCanDispatch share this test, so there is a best hero exactly
// when the count is above 0.
bool IsAtHome(const Ref<HeroData>& hero) {
    return hero->IsActivated() && !hero->Dispatching();
}

// Takes any running transition in the open treasure window for an upgrade. ReqAfkRefresh holds
// back then, as a reply would replace the model beneath the animation.
bool IsUpgradeShown() {
    const auto view = UIManager::Instance().GetUI<FGUIBase>(UIID::GetID<AfkTreasureInfoView>());
    return view && view->ContentPanel() &&
           std::ranges::any_of(view->ContentPanel()->Transitions(), &ui::Transition::IsPlaying);
}

// Searches a list of Refs by the given ID member. The result is a borrowed pointer, null if
// nothing matches; it must not be kept across a Refresh.
template <class Items>
auto FindByID(const Items& items, auto id, int32_t wanted) {
    const auto found = std::ranges::find(items, wanted, [id](const auto& item) { return (*item).*id; });
    return found == items.end() ? nullptr : found->Get();
}

} // namespace

AfkController::AfkController() : model_(Make<AfkModel>()), requests_(std::make_unique<Requests>()) {}
// Defaulted here, where Requests is a complete type, as unique_ptr needs that to delete it.
AfkController::~AfkController() = default;

void AfkController::OnModuleInitialize() {
    // From here on the registered model replaces the private one that the constructor made.
    model_ = GetModel<AfkModel>();
}

void AfkController::OnModuleUninitialize() {
    GAME_LOG_T(LogTag::AFK, "控制器卸载，反注册累计计时事件");
    for (Subscription* timer : {&ticker_, &cycleTimer_, &fullTimer_, &adTimer_}) *timer = {};
    // Zero stands for no request yet, so the first unforced one afterwards isn't held back by the
    // interval.
    lastAfkRefreshTime_ = 0;
    requests_->Cancel();
}

// The model is reset before Init, so nothing of the previous data remains. While the feature is
// locked the data is kept, but no timer starts.
void AfkController::Refresh(const protocol::AfkData& afkData) {
    model_->Reset();
    model_->Init(afkData);
    if (IsUnlocked()) StartTimers();
}

bool AfkController::IsUnlocked() const {
    // A missing unlocker counts as locked.
    const auto unlocker = UnlockManager::Instance().GetUnlocker<AfkUnlocker>();
    return unlocker && unlocker->AfkUnlockState;
}

Maybe<AfkProject> AfkController::GetAfkProject(int32_t projectID) const {
    // For IDs that ought to exist: a miss is logged as an error, and the caller gets null.
    // ReqAfkUnlockProject uses FindByID for its first look, where a miss is no error.
    AfkProject* const project = FindByID(model_->Projects, &AfkProject::ID, projectID);
    if (!project) GAME_ERROR("找不到对应的宝物, projectID: {0}", projectID);
    return project;
}

Maybe<AfkSlot> AfkController::GetAfkSlot(int32_t slotId) const {
    AfkSlot* const slot = FindByID(model_->SlotLists, &AfkSlot::Id, slotId);
    if (!slot) GAME_ERROR("找不到对应的槽位, slotId: {0}", slotId);
    return slot;
}

void AfkController::SortSlots() {
    // False sorts before true, so open slots come first, each group by ID: with slot 1 locked and
    // 2 and 3 open, the order is 2, 3, 1. The front of the list is therefore not always the lowest
    // ID.
    std::ranges::sort(model_->SlotLists, {},
                      [](const Ref<AfkSlot>& slot) { return std::pair(!slot->IsUnlocked, slot->Id); });
}

// --- production

void AfkController::StartTimers() {
    // Refresh comes here with each reply. The ticker must go on undisturbed, while the timers
    // below depend on the new data and are set again.
    if (!ticker_) {
        GAME_LOG_T(LogTag::AFK, "挂机已解锁，注册累计计时事件");
        ticker_ = TimeEventController::Every(1, Bind(this, [this] {
                                                 const int64_t most = config::Global::Define()->AfkRewardDurationMax;
                                                 // Counts locally up to the limit, so that
                                                 // HasAnyReward and HasAnyFullReward stay current
                                                 // without a request; the next server data replaces
                                                 // the figure.
                                                 model_->GainTimeDuration =
                                                     std::min(model_->GainTimeDuration + 1, most);
                                             }));
    }
    RegisterProductionTimestampEvent();
    RegisterAdAccelerateTimestampEvent();
}

// Gives the seconds until the next product of any project is due, at the present total rate.
// Without products the result is the largest int32_t, which puts the cycle timer far off and
// leaves the work to the full timer.
int32_t AfkController::GetMinProductionCD() const {
    const double totalRate = GetTotalRate();
    int32_t least = std::numeric_limits<int32_t>::max();
    for (const Ref<AfkProject>& project : model_->Projects)
        for (const AfkProduct& product : project->Products) {
            // Progress is a percentage. At 40 percent, with a CD of 600 and a total rate of 2, 0.6
            // times 300 leaves 180 seconds.
            const double left = AsDecimal(1 - product.Progress / 100) * (product.CD / totalRate);
            if (left < least) least = static_cast<int32_t>(std::max(0.0, left));
        }
    GAME_LOG_T(LogTag::AFK, "最小产出CD: {0}", least);
    return least;
}

void AfkController::RegisterProductionTimestampEvent() {
    // Both are dropped before the return below, so no old timer survives once the time is full.
    cycleTimer_ = {};
    fullTimer_ = {};
    const int64_t now = Now();
    const int32_t cd = GetMinProductionCD();
    nextRoundProductionTimestamp_ = now + cd;
    // With a limit of 3600 and 3000 seconds counted, production fills up in 600 seconds.
    const int64_t left = config::Global::Define()->AfkRewardDurationMax - model_->GainTimeDuration;
    if (left <= 0) return; // production stands still
    GAME_LOG_T(LogTag::AFK, "下一轮产出刷新时间: {0}, CD: {1}",
               TimeUtility::ToLocalDateTime(nextRoundProductionTimestamp_), cd);
    const auto refresh = Bind(this, [this] { RefreshProduction(); });
    // If the last request went out at 1000 and a product is due at 1002, the timer still waits
    // until 1005.
    const int64_t earliest = lastAfkRefreshTime_ + MinRefreshSpacing;
    // The whole seconds of the cycle are rounded down.
    cycleTimer_ = TimeEventController::At(std::max(nextRoundProductionTimestamp_ + 1, earliest), refresh);
    GAME_LOG_T(LogTag::AFK, "满收益时间时间: {0}", TimeUtility::ToLocalDateTime(now + left));
    fullTimer_ = TimeEventController::At(std::max(now + left, earliest), refresh);
}

void AfkController::RefreshProduction() {
    // Forced, since the timers follow the production and not the refresh interval. The command
    // goes out whether or not new data came, so views redraw in both cases.
    ReqAfkRefresh([this](bool) { SendCmd(UICMD::AfkRefreshProduction); }, true);
}

double AfkController::GetAllTeamAddRate() const {
    double rate = 0;
    for (const Ref<AfkSlot>& slot : model_->SlotLists) rate += slot->GetRate();
    return rate;
}

double AfkController::GetPrivilegeAddRate() const {
    return AsDecimal(PrivilegeManager::Instance().GetPrivilegeValue(Privilege::AfkSpeedAdd));
}

bool AfkController::HasAnyFullReward() const {
    return model_->GainTimeDuration >= config::Global::Define()->AfkRewardDurationMax;
}

bool AfkController::HasAnyReward() const {
    // Below this threshold nothing is announced, not even rewards that are already in the model.
    if (model_->GainTimeDuration < config::Global::Define()->AfkRewardDurationTips) return false;
    if (!model_->Rewards.empty()) return true;
    return std::ranges::any_of(model_->Projects, [this](const Ref<AfkProject>& project) {
        // An estimate from the counted time alone, without the rate: after 700 seconds a product
        // with a CD of 600 counts as ready.
        return std::ranges::any_of(
            project->Products, [this](const AfkProduct& product) { return product.CD <= model_->GainTimeDuration; });
    });
}

// --- accelerations

int32_t AfkController::TotalFreeTimes() const {
    return config::Global::Define()->AfkAdvertisingIncentives + PrivilegeCount(Privilege::AfkQuickenFreeTimeAdd);
}

// One for each level of the list that the player has reached.
int32_t AfkController::TotalTokenTimes() const {
    const auto levels = config::Global::Define()->AfkQuickenTokenTimeCondition;
    // Counts down from the end, so the list must be in ascending order. With levels 10, 20 and 30
    // and a player at 25, the 30 is dropped and 2 times remain.
    int32_t times = levels.Count();
    while (times > 0 && levels[times - 1] > CharacterController::Instance().CharacterLv()) times--;
    return times + PrivilegeCount(Privilege::AfkQuickenTokenTimeAdd);
}

Ref<StuffData> AfkController::AccelerateCostToken() const {
    const auto global = config::Global::Define();
    return StuffFactory::GenerateToken(global->AfkQuickenTokenId, global->AfkQuickenTokenNumber);
}

bool AfkController::IsAccelerationOpen() const {
    // Having accelerated once keeps the feature open, even if the present level gives no token
    // times.
    return TotalTokenTimes() > 0 || GuideController::Instance().TotalAfkAccelerateTimes() > 0;
}

// Sets cd above 0 only if the cooldown is what stands in the way. With a result of false and cd 0,
// the feature is closed or the free times are used up, and waiting a few seconds won't help.
bool AfkController::CanFreeAdAccelerate(int32_t& cd) const {
    cd = 0;
    if (!IsAccelerationOpen()) return false;
    // ReqAfkAccelerate sets this after an acceleration by ad. Until it is set, the free one is
    // offered regardless of the count and the cooldown.
    if (!model_->IsGuideFree) return true;
    if (LeftFreeTimes() < 1) return false;
    if (!LogicDay::IsTodayGameTime(model_->LastAdTimestamp)) {
        GAME_LOG_T(LogTag::AFK, "当前时间({0})和上次广告加速时间({1})逻辑上跨天了，重置cd为0", Now(),
                   model_->LastAdTimestamp);
        return true;
    }
    if (PrivilegeManager::Instance().ContainPrivilege(Privilege::SkipAd)) return true;
    // With the last ad at 1000, a cooldown of 300 and the time at 1120, 180 seconds are left.
    const int64_t left = model_->LastAdTimestamp + config::Global::Define()->AdvertisingIncentivesCDTime - Now();
    cd = static_cast<int32_t>(std::max<int64_t>(0, left));
    return cd == 0;
}

bool AfkController::CanAccelerate() const {
    int32_t cd = 0;
    return IsAccelerationOpen() && (CanFreeAdAccelerate(cd) || LeftTokenTimes() > 0);
}

void AfkController::RegisterAdAccelerateTimestampEvent() {
    adTimer_ = {};
    int32_t cd = 0;
    // Only a running cooldown needs a timer. The command is also sent when no free time is left,
    // so a receiver has to ask CanFreeAdAccelerate itself.
    if (CanFreeAdAccelerate(cd) || cd == 0) return SendCmd(UICMD::AfkAdAccelerateReady);
    GAME_LOG_T(LogTag::AFK, "广告加速冷却完毕时间: {0}, CD: {1}", TimeUtility::ToLocalDateTime(Now() + cd), cd);
    adTimer_ = TimeEventController::At(Now() + cd, Bind(this, [this] { SendCmd(UICMD::AfkAdAccelerateReady); }));
}

bool AfkController::ShowAdAccelerateNotice() const {
    int32_t cd = 0;
    // Stricter than CanFreeAdAccelerate: the notice also needs token times, so the guide's first
    // acceleration alone doesn't bring it up.
    if (TotalTokenTimes() < 1 || !CanFreeAdAccelerate(cd)) return false;
    // Shown until it is marked for the day; a player with the SkipAd privilege sees it as long as
    // a free acceleration is ready.
    return !AdAccelerateNotice.IsMarkedToday() || PrivilegeManager::Instance().ContainPrivilege(Privilege::SkipAd);
}

void AfkController::SaveAdAccelerateTimestamp() {
    // Marks the day only while the notice is really due, so a visit during the cooldown doesn't
    // use it up.
    if (ShowAdAccelerateNotice()) AdAccelerateNotice.Mark();
}

void AfkController::ResetByCustomOfTheClock() {
    model_->ForgetPastAccelerations();
    GAME_LOG_T(LogTag::AFK, "跨天, 重置免费加速次数: {0}, 重置代币加速次数: {1}", LeftFreeTimes(), LeftTokenTimes());
}

// --- the team and the projects

bool AfkController::TreasureCanUpgrade() const {
    return std::ranges::any_of(model_->Projects, &AfkProject::CanUpgrade,
                               [](const auto& one) -> const AfkProject& { return *one; });
}

int32_t AfkController::CountFreeHeroes() const {
    int32_t count = 0;
    for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic()) count += IsAtHome(hero);
    return count;
}

bool AfkController::CanDispatch() const {
    return CountFreeHeroes() > 0 &&
           std::ranges::any_of(model_->SlotLists, [](const auto& slot) { return slot->IsUnlocked && slot->IsEmpty(); });
}

bool AfkController::HasAnyDispatched() const {
    return std::ranges::any_of(model_->SlotLists, [](const auto& slot) { return !slot->IsEmpty(); });
}

int32_t AfkController::GetDispatchingNum() const {
    if (!IsUnlocked()) return 0;
    return static_cast<int32_t>(std::ranges::count_if(
        model_->SlotLists, [](const auto& slot) { return slot->IsUnlocked && !slot->IsEmpty(); }));
}

int32_t AfkController::GetCanDispatchingNum() const {
    if (!IsUnlocked()) return 0;
    const auto empty =
        std::ranges::count_if(model_->SlotLists, [](const auto& slot) { return slot->IsUnlocked && slot->IsEmpty(); });
    // Three empty slots and two free heroes allow two dispatches.
    return std::min(static_cast<int32_t>(empty), CountFreeHeroes());
}

Maybe<HeroData> AfkController::GetHighRateHeroCanDispatch() const {
    HeroData* best = nullptr;
    for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic()) {
        if (!IsAtHome(hero)) continue;
        // The negated rate puts the fastest hero first, and equal rates go to the lower ID, so the
        // choice doesn't depend on the order of the dictionary.
        const auto rank = [](const HeroData& one) { return std::pair(-one.GetAfkAddRate(), one.ID); };
        if (!best || rank(*hero) < rank(*best)) best = hero.Get();
    }
    return best;
}

bool AfkController::HasHigherRateCanDispatching() const {
    const auto entry = UnlockManager::Instance().GetUnlocker<AfkTeamSettingEntryUnlocker>();
    // Here a missing entry unlocker doesn't block; only one that exists and is still locked does.
    if (!IsUnlocked() || (entry && !entry->IsUnlocked)) return false;
    const auto hero = GetHighRateHeroCanDispatch();
    return hero && std::ranges::any_of(model_->SlotLists, [rate = hero->GetAfkAddRate()](const auto& slot) {
               return slot->IsUnlocked && slot->GetRate() < rate;
           });
}

// The fighting hero always stands in the first slot; the hero that stood there takes its place.
void AfkController::OnFightHeroChange() {
    // Looks for the lowest ID instead of taking the front, because SortSlots may have put a locked
    // slot 1 behind the others.
    const auto first = std::ranges::min_element(model_->SlotLists, {}, [](const auto& slot) { return slot->Id; });
    if (first == model_->SlotLists.end()) return;
    const int32_t fighting = HeroController::Instance().FightHeroID();
    const int32_t former = (*first)->HeroId();
    const auto place = std::ranges::find(model_->SlotLists, fighting, [](const auto& slot) { return slot->HeroId(); });
    // Swaps in three steps so that no hero stands in two slots at once. With hero 7 in slot 1 and
    // the fighting hero 9 in slot 3, slot 3 is emptied, slot 1 gets 9, then slot 3 gets 7. If the
    // fighting hero has no slot yet, only the assignment after this block applies, and the former
    // hero loses its place.
    if (place != model_->SlotLists.end() && place != first) {
        (*place)->SetHeroId(0);
        (*first)->SetHeroId(fighting);
        (*place)->SetHeroId(former);
    }
    (*first)->SetHeroId(fighting);
}

bool AfkController::IncomUnlockShowed() const {
    return Archive::LoadValue(ArchiveTableName::AfkModel, IncomEntryUnlockShow, ArchiveType::Player, false);
}

void AfkController::SetIncomUnlockShowed(bool isShown) {
    Archive::SaveValue(isShown, ArchiveTableName::AfkModel, IncomEntryUnlockShow, ArchiveType::Player);
}

int32_t AfkController::GetBtnAfkCtrlIndex() const {
    // These are the indices handed to the button, so their order is fixed; the precedence comes
    // from the tests below. Full rewards win over an upgrade, for example, though Upgrade has the
    // higher number.
    enum { Nothing, Working, Reward, Full, Upgrade, Dispatch, Accelerate, Event };
    const AfkEventController& events = AfkEventController::Instance();
    if (HasAnyFullReward()) return Full;
    if (TreasureCanUpgrade()) return Upgrade;
    if (CanDispatch()) return Dispatch;
    if (ShowAdAccelerateNotice()) return Accelerate;
    if (HasAnyReward()) return Reward;
    // CurrentEventState is tested as a set of bits: one of the four named states is enough. An
    // event that was never shown counts too.
    if (!events.HasShowedAfkEvent() ||
        (events.Data() && (events.Data()->CurrentEventState() & (AfkEventData::ProcessEasy | AfkEventData::RetryEasy |
                                                                 AfkEventData::StartHard | AfkEventData::ProcessHard))))
        return Event;
    return HasAnyDispatched() ? Working : Nothing;
}

// --- requests

void AfkController::ReqAfkRefresh(std::function<void(bool)> afkRefreshCall, bool force) {
    GAME_LOG_T(LogTag::AFK, "请求刷新挂机数据, force: {0}, 上次请求刷新时间: {1}", force, lastAfkRefreshTime_);
    // In this case and the next the callback isn't called at all, whereas a request refused for
    // the interval answers false.
    if (!IsInHallStage()) return GAME_LOG_T(LogTag::AFK, "不在HallStage，不发起请求");
    if (IsUpgradeShown()) return GAME_LOG_T(LogTag::AFK, "宝物升级中，不发起请求");
    const auto answer = [afkRefreshCall](bool isUpdated) {
        if (afkRefreshCall) afkRefreshCall(isUpdated);
    };
    const int64_t now = Now();
    // Applies to unforced requests only, and not to the first one, for which the time is still 0.
    if (!force && lastAfkRefreshTime_ != 0 &&
        now - lastAfkRefreshTime_ < config::Global::Define()->AfkRefreshInterval) {
        GAME_LOG_T(LogTag::AFK, "\t不满足请求条件");
        return answer(false);
    }
    GAME_LOG_T(LogTag::AFK, "\t满足请求条件");
    // Noted on sending and not on the reply, so a failed request also counts for the interval and
    // for the spacing of the timers.
    lastAfkRefreshTime_ = now;
    const auto apply = [this, answer](const auto& reply) {
        // The model is renewed before the callback runs, so the callback already reads the new
        // data. It gets false if the request failed or the reply held no Afk.
        if (reply && reply->Afk) Refresh(*reply->Afk);
        answer(reply && reply->Afk);
    };
    // The forced ones are the timers'.
    requests_->Ask<MessageID::AfkRefresh>({}, apply,
                                          {.failureLog = "请求刷新挂机数据失败, code: {0}", .useMask = !force});
}

// The callback is called without a test, so callers have to pass one; that also holds for
// ReqAfkAccelerate, but not for the requests after it.
void AfkController::ReqAfkReward(GrantedCall afkRewardCall) {
    const auto apply = [this, afkRewardCall](const auto& reply) {
        if (!reply) return;
        const StuffData::Stuffs granted = StuffTranslator::ToGamePlay(reply->Rewards);
        SettlementController::Instance().AddStuffs(granted, ItemChangeReason::AfkGain);
        model_->Rewards.clear();
        // Has to be set back before RegisterProductionTimestampEvent at the end. With the old,
        // perhaps full, duration that would set no timers.
        model_->GainTimeDuration = 0;
        GuideController::Instance().TotalAfkRewardTimes()++;
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::AfkReward);
        afkRewardCall(granted);
        RegisterProductionTimestampEvent();
    };
    requests_->Ask<MessageID::AfkReward>({}, apply, {.failureLog = "请求挂机收获失败, code: {0}"});
}

void AfkController::ReqAfkAccelerate(AccelerateType type, GrantedCall afkAccelerateCall) {
    GAME_LOG_T(LogTag::AFK, "请求加速挂机, type; {0}", static_cast<int>(type));
    const auto apply = [this, type, afkAccelerateCall](const auto& reply) {
        if (!reply) return;
        const StuffData::Stuffs granted = StuffTranslator::ToGamePlay(reply->Rewards);
        SettlementController::Instance().AddStuffs(granted, ItemChangeReason::AfkGain);
        model_->UsedTokenTimes = reply->UsedTokenTimes;
        model_->UsedAdTimes = reply->UsedAdTimes;
        model_->UpdateTimestamp = reply->UpdateTimestamp;
        model_->LastAdTimestamp = reply->LastAdTimestamp;
        // Comes after the reply's counts and timestamps are in the model, so that it judges the
        // new values.
        model_->ForgetPastAccelerations();
        if (type == AccelerateType::ByToken) {
            const auto global = config::Global::Define();
            // The cost is booked only now, after the server has accepted, so a failed request
            // costs nothing on the client.
            TokenController::Instance().UseToken(global->AfkQuickenTokenId, global->AfkQuickenTokenNumber,
                                                 ItemChangeReason::Other);
            if (global->AfkQuickenTokenId == config::Token::Energy)
                PlayerController::Instance().AccEnergyConsumeNum += global->AfkQuickenTokenNumber;
        } else {
            model_->IsGuideFree = true;
        }
        GuideController::Instance().TotalAfkAccelerateTimes()++;
        afkAccelerateCall(granted);
        SendCmd(UICMD::AfkAccelerateSuccess);
        // Must follow the new LastAdTimestamp, from which the cooldown is worked out.
        RegisterAdAccelerateTimestampEvent();
    };
    requests_->Ask<MessageID::AfkAccelerate>({.IsAd = type == AccelerateType::Ads}, apply,
                                             {.failureLog = "请求加速挂机失败, code: {0}"});
}

void AfkController::ReqAfkDispatch(int64_t id, int32_t slotId, Action dispatchCall) {
    GAME_LOG_T(LogTag::AFK, "请求派遣, 派遣id: {0}, 派遣槽位: {1}", id, slotId);
    const auto apply = [this, id, slotId, dispatchCall](const auto& reply) {
        if (!reply) return;
        // The client doesn't follow what weapons do.
        if (const auto slot = GetAfkSlot(slotId); slot && slot->Type() == config::AfkTeamType::Hero)
            slot->SetHeroId(static_cast<int32_t>(id));
        // The slot is already changed here, and the event follows the callback, so listeners find
        // the new team.
        if (dispatchCall) dispatchCall();
        EventDispatcher::TriggerEvent(EventDef::AfkRateChanged);
    };
    requests_->Ask<MessageID::AfkDispatch>({.SlotId = slotId, .Id = id}, apply, {.failureLog = "派遣失败, code: {0}"});
}

void AfkController::ReqAfkRecall(int32_t slotId, Action recallAction) {
    // Only for the log: the slot is looked up again in the reply, and the request goes out even if
    // it isn't found.
    if (const auto slot = GetAfkSlot(slotId)) GAME_LOG_T(LogTag::AFK, "请求召回, 槽位: {0}", slot->ToString());
    const auto apply = [this, slotId, recallAction](const auto& reply) {
        if (!reply) return;
        if (const auto slot = GetAfkSlot(slotId); slot && slot->Type() == config::AfkTeamType::Hero) slot->SetHeroId(0);
        if (recallAction) recallAction();
        EventDispatcher::TriggerEvent(EventDef::AfkRateChanged);
    };
    requests_->Ask<MessageID::AfkRecall>({.SlotId = slotId}, apply, {.failureLog = "召回失败, code: {0}"});
}

void AfkController::ReqAfkUpgrade(int32_t projectID, Action upgradeCall, Action onFailed) {
    GAME_LOG_T(LogTag::AFK, "请求宝物升级, 宝物ID: {0}", projectID);
    const auto apply = [this, projectID, upgradeCall, onFailed](const auto& reply) {
        // A failed request and a project that can't be found both end in onFailed.
        const auto project = reply ? GetAfkProject(projectID) : nullptr;
        if (!project) {
            if (onFailed) onFailed();
            return;
        }
        // The costs are read before Upgrade changes the project, so they are those of the step
        // just paid for.
        for (const Ref<StuffData>& cost : project->GetUpgradeCosts())
            SettlementController::Instance().CostStuff(*cost, ItemChangeReason::Other);
        GuideController::Instance().TotalAfkUpgradeTimes()++;
        project->Upgrade();
        if (upgradeCall) upgradeCall();
        // The upgrade may change when the next product is due, so the timers are set again.
        RegisterProductionTimestampEvent();
        SendCmd(UICMD::AfkProjectUpgrade);
    };
    requests_->Ask<MessageID::AfkUpgrade>({.ProjectId = projectID}, apply, {.failureLog = "宝物升级失败, code: {0}"});
}

void AfkController::ReqAfkUnlockProject(int32_t projectID) {
    // Several reports may find the same project open.
    if (const AfkProject* const known = FindByID(model_->Projects, &AfkProject::ID, projectID);
        known && known->Level > 0)
        return;
    GAME_LOG_T(LogTag::AFK, "请求宝物解锁, projectID: {0}", projectID);
    const auto apply = [this, projectID](const auto& reply) {
        // Dropped before anything else, so a repeated reply neither plans a retry nor queues the
        // unlock shows twice.
        if (reply.IsDuplicate) return;
        // It is unlocked already if the reply to an earlier request was lost.
        if (!reply && reply.Code != protocol::Code::AfkProjectAlreadyUnlocked) return unlockRetry_.Plan();
        const auto project = GetAfkProject(projectID);
        if (!project) return;
        // Level 0 means locked, and Upgrade lifts it out of that. A refresh may have brought the
        // new level already, and then it must not rise twice.
        if (project->Level == 0) project->Upgrade();
        // The retry serves all waiting projects together, so it goes on until none is left.
        if (ProjectsToUnlock().empty()) unlockRetry_.Stop();
        ShowSysManager::Instance().TryAddSys<AfkProjectUnlockShow>().AddData(projectID);
        if (projectID == 1) {
            ShowSysManager::Instance().TryAddSys<AfkIncomEntryUnlockShow>().Data = true;
            // The flag is set back to false along with queuing the show; false is also what
            // IncomUnlockShowed gives if nothing was saved.
            SetIncomUnlockShowed(false);
        }
        if (IsUnlocked()) RegisterProductionTimestampEvent();
    };
    requests_->Ask<MessageID::AfkUnlock>({.ProjectId = projectID}, apply,
                                         {.failureLog = "请求解锁挂机宝物失败, code: {0}", .useMask = false});
}

// Lists the projects whose condition is met but which are still at level 0, that is, not yet
// confirmed as unlocked.
std::vector<int32_t> AfkController::ProjectsToUnlock() const {
    std::vector<int32_t> ids;
    for (const Ref<AfkProject>& project : model_->Projects)
        if (project->Level == 0 && project->IsUnlock()) ids.push_back(project->ID);
    return ids;
}

void AfkController::UnlockProjects() {
    // The IDs are collected before the first request goes out, so the loop doesn't walk the
    // model's list while requests are being made.
    for (const int32_t id : ProjectsToUnlock()) ReqAfkUnlockProject(id);
}

} // namespace client
