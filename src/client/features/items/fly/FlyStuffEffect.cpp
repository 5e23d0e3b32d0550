/*
 * Turns a list of rewards into flights and plays those that go to the bag. PlayRewardEffect merges
 * the rewards, passes currencies on to FlyEffect and collects the rest for FlyToBag, which aims
 * them at the hall's bag entry or, if that isn't visible, at a button that has to slide in first.
 * In the second case the flights wait in awaitingBag_ until FlyToShownBag runs. Either way they go
 * through the show queue, which returns them to OnDataArrived, and StartNext launches them one by
 * one with a pause in between.
 */
#include "client/features/items/fly/FlyStuffEffect.h"

#include "base/Logger.h"
#include "client/app/Stages.h"
#include "client/features/hall/bag/views/EntryKnapsack.h"
#include "client/features/hall/home/HallEntryListController.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/items/fly/FlyEffect.h"
#include "client/features/items/fly/FlyTargets.h"
#include "client/features/items/fly/FlyTokenDataManager.h"
#include "client/features/items/fly/views/FlyTokenRootView.h"
#include "client/features/items/stuff/GiftPack.h"
#include "client/features/items/stuff/ItemChange.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "config/DefineExtensions.h"
#include "config/records/FlyEffectDefine.h"
#include "framework/mvc/UIManager.h"
#include "platform/loop/Loop.h"
#include "platform/time/Time.h"
#include "platform/ui/Root.h"

#include <algorithm>

namespace client {

class KnapsackView;

namespace {

using config::GoodsType;
using ui::General::UI_EntryKnapsack;

constexpr std::string_view FlyLogTag = "飞行特效";

// Copies, so that the caller's items keep their counts.
StuffData::Stuffs MergeFlyingRewards(const StuffData::Stuffs& rewards) {
    StuffData::Stuffs merged;
    for (const Ref<StuffData>& reward : rewards) {
        if (!reward || reward->Type == GoodsType::SkillStone || dynamic_cast<JackpotPreviewData*>(reward.Get()))
            continue;
        // Merged rewards keep the order in which each first appeared: 50 gold, a potion and 70
        // gold become 120 gold and a potion. The sum is made in 64 bits and then clamped, so large
        // counts can't overflow. A reward that can't be copied is left out.
        const auto same = std::ranges::find_if(
            merged, [&](const auto& one) { return one->Type == reward->Type && one->ID == reward->ID; });
        if (same != merged.end())
            (*same)->Num = ClampItemCount(int64_t{(*same)->Num} + reward->Num);
        else if (Ref<StuffData> copy = StuffFactory::Generate(*reward, true))
            merged.push_back(std::move(copy));
    }
    return merged;
}

bool NeverFlies(const StuffData& stuff) {
    constexpr GoodsType kinds[] = {
        GoodsType::Equip,    GoodsType::Hero,   GoodsType::CharacterPortrait, GoodsType::CharacterAvatarframe,
        GoodsType::HeroSkin, GoodsType::Retinue};
    // Account experience is a token too, but it flies as FlyExpEffectShowData through the show
    // queue, not from a reward list.
    return std::ranges::count(kinds, stuff.Type) > 0 ||
           (stuff.Type == GoodsType::Token && stuff.ID == static_cast<int32_t>(config::Token::CharacterExp));
}

// Null without a fly-effect row.
Ref<FlyStuffShowData> MakeItemFlight(Ref<StuffData> stuff) {
    const auto define = config::DefineHelper::GetFlyEffectDefineByTypeAndID(stuff->Type, stuff->ID);
    if (!define) return nullptr;
    const auto data = Make<FlyStuffShowData>();
    // Assigns only the timing part of the show data; its other fields are filled in below.
    static_cast<FlyTiming&>(*data) = FlyTiming::Of(*define);
    data->ScaleType = define->ScaleType;
    data->ScaleValue = define->ScaleValue;
    data->StartPos = ui::Root::Inst().Size() / 2;
    // One icon flies for each unit up to MaxNum: with a MaxNum of 5, a stack of 3 sends 3 icons
    // and a stack of 20 sends 5.
    data->Num = std::min(stuff->Num, define->MaxNum);
    // The move comes last, because the lines above still read the item.
    data->StuffData = std::move(stuff);
    return data;
}

void PlayItemFlight(const Ref<FlyStuffShowData>& data, UI_EntryKnapsack* bag, Vector2 end) {
    data->EndPos = end;
    if (bag) {
        // The first landing starts the looping shake and the last one plays it once. A single icon
        // triggers only the second, since OnLastReach takes precedence for it.
        data->OnFirstReach = Bind(bag, [bag] { bag->m_Shock->PlayLoop(); });
        data->OnLastReach = Bind(bag, [bag] { bag->m_Shock->Play(); });
    }
    // Target and callbacks must be set before this call, because StartNext reads them from the
    // same object once the queue has delivered it.
    ShowSystemRefactor::Instance().PlayImmediately(Ref<BaseShowData>(data));
}

bool ShowsHallBagEntry() {
    const HallView* hall = HallView::Current();
    return hall && hall->IsOnTop() && hall->IsHallEntryListShow();
}

} // namespace

void FlyStuffEffect::OnInitialize() {
    scope_.Add(Loop::On(Phase::Late, Bind<&FlyStuffEffect::StartNext>(this)));
    scope_.Add(ShowSystemRefactor::Instance().Subscribe<FlyStuffShowData>(Bind<&FlyStuffEffect::OnDataArrived>(this)));
}

void FlyStuffEffect::PlayRewardEffect(const StuffData::Stuffs& rewardList) {
    // While the bag window is open nothing flies, and that includes currencies.
    if (UIManager::Instance().IsShowing<KnapsackView>()) return;
    Flights toBag;
    for (const Ref<StuffData>& stuff : MergeFlyingRewards(rewardList)) {
        if (NeverFlies(*stuff)) continue;
        // Kinds that never fly were skipped above, so the stored reward is the first one that
        // could have flown.
        if (!IsInHallStage()) return FlyTokenDataManager::Instance().AddData({stuff->Type, stuff->ID, stuff->Num});
        if (stuff->Type != GoodsType::Token) {
            if (!LockGate::Of(Feature::Knapsack).IsOpen()) break;
            // An item without a fly-effect row is passed over, and the rewards after it still get
            // their turn.
            if (Ref<FlyStuffShowData> flight = MakeItemFlight(stuff)) toBag.push_back(std::move(flight));
        } else if (const auto token = static_cast<config::Token>(stuff->ID); FlyTargets::FliesToBar(token)) {
            FlyEffect::PlayToken(token, stuff->Num);
        } else {
            GAME_WARNING("不处理的飞行的代币: {0}", token);
        }
    }
    // Flights are collected first so that the bag button has to appear only once for all of them.
    if (!toBag.empty()) FlyToBag(toBag);
}

void FlyStuffEffect::FlyToBag(const Flights& flights) {
    // With the hall's own bag entry in view nothing has to slide in, so the flights can be queued
    // right away.
    if (ShowsHallBagEntry()) {
        auto* entry =
            dynamic_cast<UI_EntryKnapsack*>(HallEntryListController::Instance()
                                                .TryGetHallEntryComponent(config::HallSideEntryType::EntryKnapsack)
                                                .Get());
        for (const auto& flight : flights) PlayItemFlight(flight, entry, entry ? entry->GetMiddlePos() : Vector2());
        return;
    }
    FlyTokenRootView* root = FlyTokenRootView::Show();
    if (!root) return;
    // Playing the transition again would drop the earlier completion, so all flights share the latest one.
    if (!root->IsBagComing()) awaitingBag_.clear();
    // If the button is already on its way, the new flights join those that wait: 2 waiting and 1
    // new make 3 that start together.
    awaitingBag_.insert(awaitingBag_.end(), flights.begin(), flights.end());
    // The button's position is read only after it has slid in, which is why the flights get their
    // target in FlyToShownBag and not here.
    root->ShowKnapsack([] { Instance().FlyToShownBag(); });
}

void FlyStuffEffect::FlyToShownBag() {
    FlyTokenRootView* root = FlyTokenRootView::Find();
    // The list is emptied before the first flight is played, so flights added in the meantime go
    // into a fresh list and don't disturb this loop.
    for (const auto& flight : std::exchange(awaitingBag_, {}))
        PlayItemFlight(flight, root->BtnBag(), root->BtnBag()->GetMiddlePos());
    ShowDataGroup* group = ShowSystemRefactor::Instance().CurrentGroup();
    // Without a group of shows there is no later moment to wait for, so the button is told to hide
    // at once.
    if (!group) return root->HideKnapsack();
    group->AllShowsDone.Add(Bind(root, [root](ShowDataGroup*) {
        // Newer flights may have called the button back by now. It then stays, and their own
        // completion arranges the hiding.
        if (!root->IsBagComing()) root->HideKnapsack();
    }));
}

void FlyStuffEffect::OnDataArrived(FlyStuffShowData& data, DataOperator op, const ShowEnd& end) {
    GAME_LOG_T(FlyLogTag, "有数据进来");
    // A removal isn't limited to the item that was passed in: it clears everything that waits or
    // flies.
    if (op == DataOperator::Remove) return RemoveAll();
    if (op != DataOperator::Add) return;
    showDataQueue_.push_back({&data, end});
    GAME_LOG_T(FlyLogTag, "添加");
}

void FlyStuffEffect::RemoveAll() {
    // The waiting items live until the end of this function. Their shows therefore end after the
    // launcher and the button have been dealt with, and a show that starts in response isn't
    // cleared along with them.
    const std::deque<Waiting> dropped = std::exchange(showDataQueue_, {});
    GAME_LOG_T("ShowSystemRefactor", "FlyEffectRefactor : 移除所有数据");
    launcher_.Clear();
    FlyTokenRootView* root = FlyTokenRootView::Find();
    if (!root) return GAME_LOG_T(FlyLogTag, "Root View = null");
    GAME_LOG_T(FlyLogTag, "隐藏背包按钮");
    root->HideKnapsack();
}

// A flight without icons or without a table row ends its show by dropping `next`.
void FlyStuffEffect::StartNext() {
    // Real time is used, so a changed game speed doesn't alter the pause between flights.
    if (showDataQueue_.empty() || Time::RealSinceStart() < nextStartTime_) return;
    const Waiting next = std::move(showDataQueue_.front());
    showDataQueue_.pop_front();
    const FlyStuffShowData& data = *next.data;
    if (!data.StuffData || data.Num < 1) return;
    const auto define = config::DefineHelper::GetFlyEffectDefineByTypeAndID(data.StuffData->Type, data.StuffData->ID);
    if (!define) return;
    // With a NextEffectInterval of 0.5, a flight started at 10.0 holds back the next one until
    // 10.5. A flight dropped above doesn't move this time, so its successor can start in the next
    // update.
    nextStartTime_ = Time::RealSinceStart() + define->NextEffectInterval;

    GAME_LOG_T(FlyLogTag, "开始飞代币");
    // The show data derives from FlyTiming, so it can be assigned to Timing directly, which copies
    // just that part.
    Flight flight{.Timing = data, .StartPos = data.StartPos, .EndPos = data.EndPos, .OnFirstReach = data.OnFirstReach};
    ui::Component* layer = FlyTokenRootView::Layer();
    for (int32_t i = 0; i < data.Num; i++)
        flight.Icons.push_back(Make<FlyEffectItem>(*data.StuffData, *define, layer, data.ScaleType));
    // The callback holds its own copy of `next`, which keeps the data and the show's end alive
    // during the flight. It is set even if the data has no OnLastReach, because the show ends
    // here, when the last icon lands, and not at launch as in FlyEffect.
    flight.OnLastReach = [next] {
        if (next.data->OnLastReach) next.data->OnLastReach();
        next.end();
    };
    launcher_.Launch(std::move(flight));
}

} // namespace client
