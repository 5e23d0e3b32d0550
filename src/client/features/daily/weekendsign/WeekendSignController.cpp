/*
 * Keeps the state of the weekend benefit and sends its requests. Whether a day's reward can be
 * claimed is worked out from the stored sign times on each call, not stored itself. For the
 * exchange, the player's two picks sit in the wish fields; a successful replace turns them into
 * the From and To of the last exchange, which a restore needs to undo it. Replace and restore both
 * change the inventory through ApplyExchange, and both send a command once answered, whether they
 * succeeded or not, so that views can refresh.
 */
#include "client/features/daily/weekendsign/WeekendSignController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/archive/Archive.h"
#include "client/features/daily/activities/ActivityEntries.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/increase/IncreaseActivityController.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/weekendsign/WeekendSignEvents.h"
#include "client/features/daily/weekendsign/views/WeaponChangeViews.h"
#include "client/features/daily/weekendsign/views/WeekendSignView.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/heroes/weapons/WeaponEvents.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/services/NamedSteps.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/Global.h"
#include "config/records/DailyWeeksSignDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/IncreaseActivityDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/time/TimeUtility.h"
#include "protocol/Request.h"

#include <algorithm>

namespace client {

using config::ItemChangeReason;
using config::MessageType;
using config::Week;
using protocol::Code;
using protocol::MessageID;

MODEL(WeekendSignModel)
CONTROLLER(WeekendSignController)

NAMED_STEP_WITH(WeekendSignController, InitByWeekendSignData, protocol::InitGameActivityDataS2C) {
    // The sign data is optional in this message; without it the stored times stay as they are.
    if (data.DailySignData) WeekendSignController::Instance().InitByWeekendSignData(*data.DailySignData);
}

ACTIVITY_ENTRIES(WeekendSign, 7) {
    const Ref<WeekendSignData> benefit = WeekendSignController::Instance().WeekendSignData();
    // An empty list means no entry while the benefit isn't granted.
    return benefit ? ActivityEntries::List{benefit} : ActivityEntries::List{};
}

void WeekendSignModel::Reset() {
    LastSignTimes.clear();
    LastWeaponChangeRestoreTime = 0;
    ClearChange();
}

void WeekendSignModel::ClearChange() {
    WeaponChangeFrom = WeaponChangeTo = WeaponChangeWishFrom = WeaponChangeWishTo = nullptr;
}

// --- the benefit

const config::DailyWeeksSignDefine& WeekendSignData::Define() {
    return *battle::ConfigData().GetDailyWeeksSignByID(1);
}

int64_t WeekendSignData::EndTime() const {
    // Both values are logic time. The result turns negative once the end has passed.
    return EndTimestamp - TimeUtility::GetLogicGameTime();
}

std::string WeekendSignData::Name() const {
    return LocalizedStr(Define().DailyWeeksNameText);
}

std::string WeekendSignData::EndTimeText() const {
    return TimeFormulateHelper::TimeFormulate1(EndTime());
}

bool WeekendSignData::RedPointState() const {
    return WeekendSignController::Instance().RedPointState();
}

std::string WeekendSignData::IconUrl() const {
    return UiFormatExtension::IconUrl(Define().DailyWeeksIcon);
}

void WeekendSignData::OnClickEntry() {
    WeekendSignView::Show();
}

bool WeekendSignData::TryClaim() {
    WeekendSignController& signs = WeekendSignController::Instance();
    // At most one day is requested per call, Saturday first. True means that a request was made,
    // not that the reward has arrived.
    for (const Week day : {Week::Saturday, Week::Sunday})
        if (signs.GetRewardState(day) == WeekendReward::Claimable) {
            signs.RequestReward(day);
            return true;
        }
    return false;
}

Ref<client::WeekendSignData> WeekendSignController::WeekendSignData() const {
    constexpr auto Privilege = config::Privilege::WeekendSign;
    const auto source = IncreaseActivityController::Instance().GetDataByContainsPrivilege(Privilege);
    if (!source) return nullptr;
    const config::IncreaseActivityDefine& define = source->Define;
    // The duration is taken at the index that this privilege has in the Privilege list, so the two
    // lists have to run in parallel: a privilege at index 2 uses Duration.Get(2). A new object is
    // made on every call, so callers can't compare benefits by pointer.
    return Make<client::WeekendSignData>(TimeUtility::GetPreWeekTimestamp(define.Week) +
                                         define.Duration.Get(define.Privilege.IndexOf(Privilege)));
}

// --- the rewards

void WeekendSignController::InitByWeekendSignData(const protocol::DailySignData& data) {
    model_->LastSignTimes[Week::Saturday] = data.LastSaturdaySignTimestamp;
    model_->LastSignTimes[Week::Sunday] = data.LastSundaySignTimestamp;
    SendCmd(UICMD::RefreshWeekendSignView);
}

WeekendReward WeekendSignController::GetRewardState(Week day) const {
    const framework::TimeRange today = TimeUtility::GetCurWeekRange(day);
    const auto last = model_->LastSignTimes.find(day);
    // A claim counts only if it falls on this day of the current week, so last Saturday's time
    // doesn't block this Saturday. The stored time is on the server's clock and has to be
    // converted before it is compared with the range. This test comes first because on the day
    // itself the one below would hold as well and offer the reward again.
    if (last != model_->LastSignTimes.end() && today.InRange(TimeUtility::ToLogicTime(last->second)))
        return WeekendReward::Claimed;
    return today.InRange(TimeUtility::GetLogicGameTime()) ? WeekendReward::Claimable : WeekendReward::NotToday;
}

bool WeekendSignController::RedPointState() const {
    // GetRewardState looks only at the dates, so the benefit itself has to be checked here.
    return IsActive() && (GetRewardState(Week::Sunday) == WeekendReward::Claimable ||
                          GetRewardState(Week::Saturday) == WeekendReward::Claimable);
}

void WeekendSignController::RequestReward(Week day) {
    const WeekendReward state = GetRewardState(day);
    if (state == WeekendReward::Claimed) return MessageBoxView::ShowTips(MessageType::RewardHasReceived);
    if (state == WeekendReward::NotToday) return MessageBoxView::ShowTips(MessageType::RewardOutDateRange);
    const auto onReply = [this, day](const auto& reply) {
        if (!reply) return;
        // The state is worked out again because time has passed since the request. A stamp within
        // the day makes GetRewardState return Claimed; one set after the day's end would lie
        // outside the range and have no effect.
        if (GetRewardState(day) == WeekendReward::Claimable)
            model_->LastSignTimes[day] = TimeUtility::GetGameTime();
        else // the day has changed, and only the server knows which one it was for
            ActivityScheduleController::Instance().RequestInitActivityData();
        // The reward is handed out in both cases, as the server has already granted it.
        RewardFlow::Claim(reply->Reward, ItemChangeReason::Other);
        SendCmd(UICMD::RefreshWeekendSignView);
        LocalActivityController::Instance().OnUpdatedActivity();
    };
    requests_.Ask<MessageID::WeekendSignReward>({}, onReply,
                                                {.failureLog = "请求周末签到领奖失败,服务器传回的Code为:{0}"});
}

// --- the exchange

namespace {

// Names under which the UID of the last received item is archived. If either changes, the UIDs
// saved so far are no longer found.
constexpr std::string_view ArchiveTable = "WeekendSign";
constexpr std::string_view ReceivedUID = "ReceivedUID";

} // namespace

void WeekendSignController::RequestWeaponChangeInfo() {
    // The picks are dropped at once, not when the reply comes, so they are lost even if the
    // request fails.
    model_->WeaponChangeWishFrom = model_->WeaponChangeWishTo = nullptr;
    const auto onReply = [this](const auto& reply) {
        if (!reply) return;
        model_->LastWeaponChangeRestoreTime = reply->LastRestoreTime;
        model_->WeaponChangeFrom = reply->From ? WeaponExchange::FromMessage(*reply->From) : nullptr;
        model_->WeaponChangeTo = reply->To ? WeaponExchange::FromMessage(*reply->To) : nullptr;
        // FromMessage sets no UID, so the one saved after the exchange is put back. It tells the
        // received item from other copies; with 0, FindOwned would settle for the newest.
        if (model_->WeaponChangeTo)
            model_->WeaponChangeTo->UID = Archive::LoadValue<int64_t>(ArchiveTable, ReceivedUID, ArchiveType::Player);
        // If the received item is gone or has been ascended, there is nothing left to undo. Both
        // sides are cleared together, which also covers a reply that has only one of them.
        if (!WeaponExchange::FindOwned(model_->WeaponChangeTo.Get()))
            model_->WeaponChangeFrom = model_->WeaponChangeTo = nullptr;
        model_->SendEvent(ModelEvent::OnWeaponChangeGetInfo);
    };
    requests_.Ask<MessageID::GetWeaponSkillCareInfo>({}, onReply,
                                                     {.failureLog = "请求武器随心换信息失败,服务器传回的Code为:{0}"});
}

void WeekendSignController::SetWeaponChangeWishFrom(WeaponExchange::Item item) {
    WeaponExchange::Item& wished = model_->WeaponChangeWishTo;
    const auto isWished = [&](const WeaponExchange::Item& one) { return one->ID == wished->ID; };
    // IsSameType has to come first: it is false if either item is null, and only then may Wishable
    // and isWished dereference them.
    const bool fits = WeaponExchange::IsSameType(item.Get(), wished.Get()) &&
                      std::ranges::any_of(WeaponExchange::Wishable(*item), isWished);
    // Only the ID of the wish survives. The item is rebuilt with the ascension and level of the
    // new one: a wish made for a level 10 item becomes level 30 if the player switches to a level
    // 30 item.
    wished = fits ? WeaponExchange::MakeLike(*item, wished->ID) : nullptr;
    model_->WeaponChangeWishFrom = std::move(item);
}

int64_t WeekendSignController::WeaponChangeCDEnd() const {
    const int64_t end = model_->LastWeaponChangeRestoreTime + config::Global::Define()->WeaponSkillCareCD;
    // With a restore at 1000 and a cooldown of 600, the result is 1600 at time 1500 and 0 from
    // 1600 on.
    return end > TimeUtility::GetGameTime() ? end : 0;
}

namespace {

// The hero who wore the old item wears the new one.
void ReplaceOwned(const IMorphable& old, StuffData& received) {
    // The wearer has to be looked up before the old item is removed, while the hero still wears
    // it.
    const Maybe<HeroData> hero = StuffDataUtility::GetEquippedHero(&old);
    if (auto* weapon = dynamic_cast<Weapon*>(&received)) {
        WeaponController::Instance().RemoveWeapon(old.UID, ItemChangeReason::Other);
        WeaponController::Instance().AddWeapon(*weapon, ItemChangeReason::Other);
        // Equipped only after it has been added, so that the hero doesn't refer to a weapon that
        // WeaponController doesn't hold yet.
        if (hero) hero->SetCurEquippedWeapon(weapon);
    } else if (auto* stone = dynamic_cast<SkillStone*>(&received)) {
        SkillStoneController::Instance().RemoveSkillStone(old.UID);
        SkillStoneController::Instance().AddSkillStone(*stone);
        if (hero) hero->SetStoneUID(stone->SkillStoneType(), stone->UID);
    }
}

// The first item takes the old one's place; the others are what its morph had cost.
StuffData::Stuffs ApplyExchange(const IMorphable& old, const std::vector<protocol::Stuff>& items) {
    StuffData::Stuffs received = StuffTranslator::ToGamePlay(items);
    // An empty reply leaves the inventory untouched, and the callers treat the empty result as a
    // failure.
    if (received.empty()) return received;
    ReplaceOwned(old, *received.front());
    // The first item is skipped because ReplaceOwned has already added it; passing it on would add
    // it twice. Of three items, one replaces the old and two are added here.
    SettlementController::Instance().AddStuffs({received.begin() + 1, received.end()}, ItemChangeReason::Other);
    return received;
}

} // namespace

void WeekendSignController::RequestWeaponChangeReplace() {
    // The callback works on these two references, so picks that change while the request is under
    // way don't affect what the reply is applied to.
    const WeaponExchange::Item from = model_->WeaponChangeWishFrom;
    const WeaponExchange::Item to = model_->WeaponChangeWishTo;
    // Returns without a tip and without the command at the end, as no request has been made.
    if (!from || !to || WeaponChangeCDEnd() != 0) return;
    const auto onReply = [this, from, to](const auto& reply) {
        if (!reply) HandleErrorCode(reply.Code);
        const StuffData::Stuffs received = reply ? ApplyExchange(*from, reply->Stuffs) : StuffData::Stuffs();
        if (!received.empty()) {
            // The item given away has just been removed from the inventory, so a likeness of it is
            // kept for showing and for the wearer check of a restore.
            model_->WeaponChangeFrom = WeaponExchange::MakeLike(*from, from->ID);
            model_->WeaponChangeTo = to;
            to->UID = received.front()->UID; // the player may have other copies
            Archive::SaveValue(to->UID, ArchiveTable, ReceivedUID, ArchiveType::Player, true);
            model_->WeaponChangeWishFrom = model_->WeaponChangeWishTo = nullptr;
            WeaponChangeResultView::Show(received, false);
        } else if (reply) {
            GAME_ERROR("请求替换武器失败,返回Stuff数量为0");
        }
        // Sent after failures too, so that a view waiting for the answer isn't left hanging.
        SendCmd(UICMD::OnRequestWeaponChangeReplaceResponsed);
    };
    // The old item is named by its UID, the wished one by its config ID, since it doesn't exist as
    // an owned item yet.
    requests_.Ask<MessageID::WeaponSkillCareReplace>(
        {.Type = static_cast<int32_t>(from->Type), .Uid = from->UID, .ReplaceId = to->ID}, onReply,
        {.failureLog = "请求替换武器失败,服务器传回的Code为:{0}", .guard = RequestGuard::SameMessage});
}

void WeekendSignController::RequestWeaponChangeRestore() {
    // WeaponChangeTo is only a description of the received item; the request and the swap need the
    // owned one.
    const WeaponExchange::Item owned = WeaponExchange::FindOwned(model_->WeaponChangeTo.Get());
    if (!owned) return GAME_ERROR("请求还原武器失败,找不到符合条件的武器");
    const WeaponExchange::Item given = model_->WeaponChangeFrom;
    const Maybe<HeroData> wearer = StuffDataUtility::GetEquippedHero(owned.Get());
    // The hero who now wears the received item would get the old one back, so they have to be able
    // to wear it. Suits is false only if there is a wearer, which is why the tip can use the
    // hero's name.
    if (given && !WeaponExchange::Suits(wearer.Get(), given))
        return MessageBoxView::ShowTips(given->Type == config::GoodsType::Weapon
                                            ? MessageType::ExchangeWeaponFailForOppositeHeroCantEquip
                                            : MessageType::ExchangeSkillStoneFailForOppositeHeroCantEquip,
                                        wearer->Name(), given->Name());
    const auto onReply = [this, owned](const auto& reply) {
        if (!reply) HandleErrorCode(reply.Code);
        const StuffData::Stuffs received = reply ? ApplyExchange(*owned, reply->Stuffs) : StuffData::Stuffs();
        if (!received.empty()) {
            model_->ClearChange();
            // The cooldown starts with the undo, not with the exchange. It is set here so that
            // WeaponChangeCDEnd is right without asking the server again; the next info reply
            // overwrites it.
            model_->LastWeaponChangeRestoreTime = TimeUtility::GetGameTime();
            WeaponChangeResultView::Show(received, true);
        } else if (reply) {
            GAME_ERROR("请求还原武器失败,返回Stuff数量为0");
        }
        SendCmd(UICMD::OnRequestWeaponChangeRestoreResponsed);
    };
    requests_.Ask<MessageID::WeaponSkillCareRestore>(
        {.Uid = owned->UID}, onReply,
        {.failureLog = "请求还原武器失败,服务器传回的Code为:{0}", .guard = RequestGuard::SameMessage});
}

// Codes other than these three show no tip here.
void WeekendSignController::HandleErrorCode(Code code) const {
    if (code == Code::WeaponSkillCareRestoreNotFound && model_->WeaponChangeTo)
        MessageBoxView::ShowTips(MessageType::ReplacedWeaponNotFound,
                                 WeaponExchange::KindName(model_->WeaponChangeTo.Get()));
    // The server can report a cooldown that is already over by the local clock. WeaponChangeCDEnd
    // is then 0 and the difference hugely negative, so it is held at 0: an end of 1600 gives 100
    // at time 1500, and 0 at 1700.
    if (code == Code::WeaponSkillCareCooldown)
        MessageBoxView::ShowTips(
            MessageType::WeaponSkillCareCooldown,
            TimeFormulateHelper::TimeFormulate(std::max<int64_t>(0, WeaponChangeCDEnd() - TimeUtility::GetGameTime())));
    if (code == Code::WeaponSkillCareNotOpen) MessageBoxView::ShowTips(MessageType::WeekenSignActivityFnished);
}

} // namespace client
