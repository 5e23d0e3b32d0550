/*
 * Takes a snapshot of the rewards that are earned but unclaimed, and compares two of them to find
 * what vanished. Now collects the sources through Add, each reward under a text that names its
 * place, and separately the goods of mails that may deliver it late. LostSince looks up the older
 * snapshot's places in the newer one, so a place needs the same text in both for as long as its
 * reward waits. Nothing may be claimed between the two snapshots, since a claimed reward can leave
 * the list too.
 */
#include "year/Unclaimed.h"

#include "base/Text.h"
#include "client/features/daily/activities/ActivityCumulativeRewardComponent.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/draws/LocalActivityController_Draw.h"
#include "client/features/daily/activities/local/ActivityModules.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/battlepass/BattlePassController.h"
#include "client/features/daily/dailysign/DailySignController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/shop/store/PackageShopController.h"
#include "client/features/social/mail/MailController.h"
#include "config/enums/ActivityType.h"
#include "config/enums/Token.h"
#include "config/records/ActivityCumulativeRewardDefine.h"
#include "config/records/CumulativeShopingDaysDefine.h"
#include "config/records/DailySignDefine.h"

#include <algorithm>

namespace client {

namespace {

// Points that only count while a challenge is held.
bool IsPoints(const StuffData& stuff) {
    return stuff.Type == config::GoodsType::Token && (stuff.ID == 95 || stuff.ID == 96);
}

// Whether it can bring what the player didn't claim in time. Other mails may have the same goods.
bool BringsUnclaimed(const MailData& mail) {
    using enum config::MailType;
    constexpr config::MailType Types[] = {DailyQuest, ActivityQuest, DailySign, LocalActivity, GlobalActivity};
    return std::ranges::count(Types, mail.Type) > 0;
}

} // namespace

Unclaimed Unclaimed::Now() {
    Unclaimed now;
    now.AddQuests();
    now.AddSeasonPass();
    now.AddSignIns();
    now.AddTracks();
    now.AddShoppingDays();
    for (const Ref<MailData>& mail : MailController::Instance().GetActiveMailList(false)) {
        if (!BringsUnclaimed(*mail)) continue;
        // Makes an entry even for a mail without goods. The same goods can be attached more than
        // once, so the numbers are added up.
        Goods& goods = now.mails_[mail->ID];
        for (const Ref<StuffData>& stuff : mail->Stuff) goods[{stuff->Type, stuff->ID}] += stuff->Num;
    }
    return now;
}

void Unclaimed::Add(const std::string& place, const StuffData::Stuffs& stuffs) {
    // The entry is made before the goods are filtered. A place with no goods left still counts as
    // present in a newer snapshot, and as the older one it has nothing to lose.
    Goods& goods = waiting_[place];
    for (const Ref<StuffData>& stuff : stuffs)
        if (!IsPoints(*stuff)) goods[{stuff->Type, stuff->ID}] += stuff->Num;
}

// A rewarded quest stays listed without goods, so that it doesn't count as lost.
void Unclaimed::AddQuests() {
    // A quest in neither state gets no entry. One that was complete and has started over is
    // therefore gone from its place, and LostSince expects its goods in a new mail.
    for (const Ref<QuestData>& quest : QuestController::Instance().AllQuests())
        if (quest->State() == config::QuestState::Complete)
            Add(Format("quest {0}", quest->ID), quest->GetRewards());
        else if (quest->State() == config::QuestState::Rewarded)
            Add(Format("quest {0}", quest->ID), {});
}

void Unclaimed::AddSeasonPass() {
    const Ref<BattlePassData> data = BattlePassController::Instance().ActiveBattlePassData();
    if (!data) return;
    const ActivityModuleBattlePass& pass = *data->BattlePassModule;
    // The begin time keeps two passes apart: index 3 of a new pass is not taken for the unclaimed
    // index 3 of the old one.
    const std::string season = Format("pass since {0}", pass.BeginTimestamp);
    for (const PassTier tier : PassTiers)
        for (int32_t index = 0; index < pass.PassLevel(); index++)
            if (pass.CanReceiveReward(index, tier))
                Add(Format("{0}, {1} {2}", season, tier, index), pass.RewardsOf(index, tier));
}

void Unclaimed::AddSignIns() {
    const Ref<DailySignClientData> signs = DailySignController::Instance().Data();
    if (!signs) return;
    const config::DailySignDefine& define = DailySignController::Define();
    // Days count from zero. With SignTimes 3 the days 0 to 2 are looked at, and those missing in
    // RewardState are waiting.
    for (int32_t day = 0; day < signs->SignTimes; day++)
        if (!signs->RewardState.contains(day))
            Add(Format("night {0}", day),
                {StuffFactory::Generate(define.GetGoodsType.Get(day), define.GetGoodsID.Get(day),
                                        define.GetGoodsNum.Get(day))});
}

// A step waits once its needed value is reached and it isn't rewarded. With needs of 10, 20 and
// 30, a count of 25 and the first step rewarded, only step 1 is added.
void Unclaimed::AddTracks() {
    for (const Ref<ScheduleActivityData>& activity :
         ActivityScheduleController::Instance().GetAllScheduleActivityData())
        for (const Ref<ActivityModuleBase>& module : activity->GetModules())
            for (const auto& [id, track] : module->CumulativeRewards)
                for (size_t step = 0; module->IsActive() && step < track->NeedValue.size(); step++)
                    if (const auto row = track->GetDefineByCumulativeIndex(static_cast<int32_t>(step));
                        row && track->NeedValue[step] <= track->CountValue && !track->Rewarded[step])
                        Add(Format("{0} {1} since {2}, track {3} step {4}", module->ModuleType, module->ModuleID,
                                   module->BeginTimestamp, id, step),
                            StuffFactory::GenerateList(row->RewardGoodsType, row->RewardGoodsID, row->RewardGoodsNum));
    for (const Ref<Activity>& activity :
         LocalActivityController::Instance().GetActivitiesByType(config::ActivityType::TurntableLottery)) {
        // The cast is to a reference, so an activity of this type with another class throws
        // instead of being skipped.
        const auto& track = dynamic_cast<const ActivityData_Draw&>(*activity).CumulativeReward();
        for (const auto& [need, step] : track.NeedValueToRewards)
            if (need <= track.CurrentValue && !step.Rewarded)
                Add(Format("turntable round {0}, {1} turns", activity->Round, need), step.Rewards);
    }
}

void Unclaimed::AddShoppingDays() {
    // Without the activity no places are added. Those of an earlier snapshot are then missing, and
    // their goods have to be in the mails.
    const auto days = PackageShopController::Instance().ActivityData();
    if (!days) return;
    using State = ActivityModuleCumulativeShoppingDays::RewardState;
    for (const config::CumulativeShopingDaysDefine* row : days->Defines())
        if (days->StateOf(*row) == State::Claimable)
            Add(Format("shopping days since {0}, {1}", days->BeginTimestamp, row->DayTimes),
                {StuffFactory::Generate(row->RewardGoodsType, row->RewardGoodsID, row->RewardGoodsNum)});
}

std::string Unclaimed::LostSince(const Unclaimed& before) const {
    // One pool of all goods from mails whose id is new. A mail that was there before can't have
    // brought what was lost since.
    Goods sent;
    for (const auto& [id, goods] : mails_)
        if (!before.mails_.contains(id))
            for (const auto& [stuff, num] : goods) sent[stuff] += num;
    std::string lost;
    for (const auto& [place, goods] : before.waiting_) {
        // Only the presence of the place counts; the amounts aren't compared.
        if (waiting_.contains(place)) continue;
        // Each lost place draws from the pool, so one mail can't make up for two losses. If 50
        // were sent and two places had 30 each, the first leaves 20 and the second leaves -10. The
        // second is listed with its full 30, and so is every later place with the same goods.
        for (const auto& [stuff, num] : goods)
            if ((sent[stuff] -= num) < 0)
                lost += Format("\n    {0}: {1} {2} x{3}", place, stuff.first, stuff.second, num);
    }
    return lost;
}

} // namespace client
