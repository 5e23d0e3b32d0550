/*
 * Signs the player in once per game day and hands out the rewards of the sign-in cycle. Data from
 * the server enters through SetSignData, which rebuilds the model and updates the red dot and the
 * view. RefreshDailySign signs for today and then fetches the whole state anew. Claims run as one
 * coroutine that asks for day after day and shows all rewards together. The activity list and the
 * daily pop-up both read the state through Data.
 */
#include "client/features/daily/dailysign/DailySignController.h"

#include "battle/config/ConfigData.h"
#include "client/archive/DailyMark.h"
#include "client/features/daily/activities/ActivityEntries.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/dailysign/DailySignEvents.h"
#include "client/features/daily/dailysign/views/DailySignView.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/services/NamedSteps.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/records/DailySignDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/reddot/RPath.h"
#include "framework/time/TimeUtility.h"
#include "protocol/Request.h"

namespace client {

using protocol::MessageID;

MODEL(ActivityModel_DailySign)
CONTROLLER(DailySignController)

NAMED_STEP_WITH(DailySignController, InitByDailySignData, protocol::InitGameActivityDataS2C) {
    if (data.DailySignData) DailySignController::Instance().InitByDailySignData(*data.DailySignData);
}
NAMED_STEP_WITH(DailySignController, RefreshDailySign, protocol::RefreshGameDataS2C) {
    DailySignController::Instance().RefreshDailySign();
}

ACTIVITY_ENTRIES(DailySign, 5) {
    // Data may create the record and send a sign-in request, so merely listing the entries can
    // start one.
    const Ref<DailySignClientData> data = DailySignController::Instance().Data();
    return data ? ActivityEntries::List{data} : ActivityEntries::List{};
}

namespace {

constexpr DailyMark PopupTime{"SignActivityModel", "DailySignPopupTime"};

} // namespace

// --- the cycle

bool DailySignClientData::HasReward() const {
    // Days count from 0 and stop at the cycle's length, however large SignTimes is. With SignTimes
    // at 3 and days 0 and 1 claimed, day 2 still waits.
    for (int32_t day = 0; day < std::min(SignTimes, DailySignController::CycleLength()); day++)
        if (!RewardState.contains(day)) return true;
    return false;
}

std::string DailySignClientData::Name() const {
    return LocalizedStr(DailySignController::Define().NameText);
}

std::string DailySignClientData::IconUrl() const {
    return UiFormatExtension::IconUrl(DailySignController::Define().Icon);
}

void DailySignClientData::OnClickEntry() {
    DailySignView::Show();
}

bool DailySignClientData::TryClaim() {
    if (!HasReward()) return false;
    DailySignController::Instance().ClaimRewards();
    return true;
}

const config::DailySignDefine& DailySignController::Define() {
    return *battle::ConfigData().GetDailySign();
}

int32_t DailySignController::CycleLength() {
    return Define().GetGoodsID.Count();
}

bool DailySignController::IsUnlocked() {
    return LockGate::Of(Define()).IsOpen();
}

void DailySignController::InitByDailySignData(const protocol::DailySignData& data) {
    // A block with nothing in it counts as no data. The model stays as it is, and Data creates the
    // record later if the feature is unlocked.
    if (data.SignTimes == 0 && data.LastSignTimestamp == 0 && data.RewardState.empty()) return;
    SetSignData(data);
    RefreshDailySign();
}

void DailySignController::SetSignData(const protocol::DailySignData& data) {
    if (!model_->SignData) model_->SignData = Make<DailySignClientData>();
    // Emptied first, so a day missing from the new data doesn't stay claimed. Only days marked
    // true go in, so being in the set means claimed.
    model_->SignData->RewardState.clear();
    for (const auto& [day, isClaimed] : data.RewardState)
        if (isClaimed) model_->SignData->RewardState.insert(day);
    model_->SignData->LastSignTimestamp = data.LastSignTimestamp;
    model_->SignData->SignTimes = data.SignTimes;
    Refresh();
}

void DailySignController::RefreshDailySign() {
    // Does nothing while locked, without a record, or if the last sign-in falls on today's game
    // day, so it can be called at every refresh.
    if (!IsUnlocked() || !model_->SignData || LogicDay::IsTodayGameTime(model_->SignData->LastSignTimestamp)) return;
    requests_.Ask<MessageID::ReqDailySign>({}, [this](const auto& reply) {
        if (reply.IsDuplicate) return;
        // Success only leads to a fetch: the new state comes from the server and is not worked out
        // here.
        reply ? FetchSignData() : retry_.Plan();
    });
}

// The server may have signed for another day than the client's, or not at all, if a day began meanwhile.
void DailySignController::FetchSignData() {
    const auto onReply = [this](const auto& reply) {
        if (reply.IsDuplicate) return;
        // An answer without sign data counts as a failure too, and plans another try.
        if (!reply || !reply->DailySignData) return retry_.Plan();
        retry_.Stop();
        SetSignData(*reply->DailySignData);
        SendCmd(UICMD::RefreshHallViewEntryList);
    };
    requests_.Ask<MessageID::InitGameActivityData>({}, onReply, {.useMask = false});
}

Ref<DailySignClientData> DailySignController::Data() {
    if (!model_->SignData && IsUnlocked()) {
        // The record has to exist before RefreshDailySign, which returns at once without it.
        model_->SignData = Make<DailySignClientData>();
        RefreshDailySign();
    }
    return model_->SignData;
}

void DailySignController::Refresh() {
    RedPointController::Instance().Active(RPath::Activity_FestivalActivity_DailySign, model_->SignData->HasReward());
    SendCmd(UICMD::RefreshDailySignView);
}

void DailySignController::ClaimRewards() {
    // One run at a time: a second would ask again for days whose answers are still on the way.
    if (!isClaiming_) requests_.Run(RequestRewards());
}

// The server gives out one day at a time.
Task<> DailySignController::RequestRewards() {
    isClaiming_ = true;
    // Clears the flag when the coroutine ends, by whichever path, so a later claim can start.
    const Subscription claiming([this] { isClaiming_ = false; });
    StuffData::Stuffs rewards;
    // The record is checked and its limit read again for each day, as both may change while a
    // reply is awaited.
    for (int32_t day = 0; model_->SignData && day < std::min(model_->SignData->SignTimes, CycleLength()); day++) {
        if (model_->SignData->RewardState.contains(day)) continue;
        const auto reply = co_await requests_.Ask<MessageID::ReqDailySignReward>(
            {.Index = day}, {.failureLog = "请求领奖每日签到失败,Code = {0}"});
        if (!model_->SignData) break;
        if (!reply) continue; // a refused day doesn't hold back the others
        // Marked here at once, so HasReward is right without another fetch.
        model_->SignData->RewardState.insert(day);
        RewardFlow::Grant(reply->Reward, rewards);
    }
    if (rewards.empty()) co_return;
    // The red dot, the view and the activity list are updated in the callback passed along with
    // the rewards.
    RewardFlow::Show(rewards, Bind(this, [this] {
                         if (model_->SignData) Refresh();
                         LocalActivityController::Instance().OnUpdatedActivity();
                     }));
}

// --- the pop-up

bool DailySignController::CanPopupDailySign() {
    // The mark is tested first, so on a day already marked Data isn't called and sends nothing.
    return !PopupTime.IsMarkedToday() && Data() && Data()->HasReward();
}

void DailySignController::UpdatePopupTime() {
    PopupTime.Mark();
}

std::vector<int32_t> DailySignController::GetPlayable() const {
    // One entry stands for the single pop-up; ShowPopup ignores its number.
    return Instance().CanPopupDailySign() ? std::vector{0} : std::vector<int32_t>();
}

void DailySignController::ShowPopup(int32_t, ShowEnd end) {
    // Marked on showing, not on claiming: a player who closes the window unclaimed isn't shown it
    // again that day.
    UpdatePopupTime();
    DailySignView::Show([end] { end(); });
}

} // namespace client
