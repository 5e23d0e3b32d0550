#include "client/features/daily/activities/views/ActivityRefreshHelper.h"

#include "base/EngineLog.h"
#include "client/features/daily/activities/ActivityCumulativeRewardComponent.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/cells/RewardCell.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestDisplay.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "client/features/shop/purchase/Tips.h"
#include "client/features/shop/purchase/views/CostDecorators.h"
#include "client/features/shop/store/PackageShopController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/ui/common/ChildRules.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/records/ActivityCumulativeRewardDefine.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>

namespace client {

using UiToolkitExtension::RefreshValue;

// --- time left

namespace {

enum TimePage { Running, Ended = 2 };

void CountDown(ui::Component& time, std::function<std::string()> text, std::function<bool()> hasEnded,
               OwnerScope& filled) {
    const auto show = [area = Ref<ui::Component>(&time), text = std::move(text), hasEnded = std::move(hasEnded)] {
        if (const auto end = area->GetController("CtrlEnd");
            end && !end->TrySetSelectedIndex(hasEnded() ? Ended : Running))
            EngineLog::Error("活动的时间组件的CtrlEnd控制器没有剩余领奖时间的状态");
        const std::string left = text();
        const auto fill = [&](ui::TextField& field) { RefreshValue(&field, "time", left); };
        FillChildren(*area, {{"time", fill}, {"TxtTime", fill}});
    };
    show();
    filled.Add(TimeEventController::Every(1, show));
}

std::function<bool()> HasEnded(const ActivityModuleBase& module) {
    return [held = Ref<const ActivityModuleBase>(&module)] {
        return held->EndTimestamp() != 0 && TimeUtility::GetGameTime() >= held->EndTimestamp();
    };
}

} // namespace

void ActivityRefreshHelper::RefreshAsTime(ui::Component& time, const ActivityModuleBase& module, OwnerScope& filled) {
    const auto text = [held = Ref<const ActivityModuleBase>(&module)] { return held->EndTimeText(); };
    CountDown(time, text, HasEnded(module), filled);
}

void ActivityRefreshHelper::RefreshAsTime(ui::Component& time, config::RefreshType type,
                                          const ActivityModuleBase& module, OwnerScope& filled) {
    const auto text = [type] {
        return TimeFormulateHelper::TimeFormulate1(TimeUtility::GetNextRefreshTimeDiffByRefreshType(type));
    };
    CountDown(time, text, HasEnded(module), filled);
}

void ActivityRefreshHelper::RefreshAsTime(ui::Component& time, int64_t until, const ActivityModuleBase& module,
                                          OwnerScope& filled) {
    const auto text = [until] {
        return TimeFormulateHelper::TimeFormulate1(std::max<int64_t>(0, until - TimeUtility::GetGameTime()));
    };
    CountDown(time, text, HasEnded(module), filled);
}

void ActivityRefreshHelper::RefreshAsTime(ui::Component& time, const Activity& activity, OwnerScope& filled) {
    TrySelectPage(time, "CtrlEternal", activity.Eternal());
    if (activity.Eternal()) return;
    const Ref<const Activity> held(&activity);
    CountDown(
        time, [held] { return held->EndTimeText(); }, [held] { return held->EndTime() <= 0; }, filled);
}

// --- items

void ActivityRefreshHelper::RefreshAsRewardCom(ui::Component& com, StuffData* stuff, bool goodsPopup) {
    using namespace ui::General;
    if (dynamic_cast<UI_GeneralRewardCom*>(&com) || dynamic_cast<UI_ComPackRewardPreview*>(&com))
        return GeneralStuffShow::RefreshAsReward(&com, stuff, {.clickable = goodsPopup});
    com.SetVisible(stuff != nullptr);
    if (!stuff) return com.OnClick().Clear();

    FillChildren(com, {{"LoaderIcon", [&](ui::Loader& icon) { icon.SetUrl(stuff->Icon(IconType::MediumIcon)); }},
                       {"TxtNum", [&](ui::TextField& num) { UiToolkitExtension::Set(&num, stuff->Num); }},
                       {"ComReward", [&](ui::Component& inner) { RefreshAsRewardCom(inner, stuff, goodsPopup); }}});
    TrySelectPage(com, "CtrlRarityColor", stuff->RarityColor());
    TrySelectPage(com, "CtrlOriginQuality", static_cast<int>(stuff->OriginQuality()));
    const bool isChoice = StuffDataUtility::IsChoiceGiftPack(stuff);
    TrySelectPage(com, "CtrlIsChoiceGiftPack", isChoice);
    TrySelectPage(com, "CtrlChoiceGiftPack", isChoice);
    TrySelectPage(com, "CtrlShowNum", stuff->Num > 0);
    if (goodsPopup)
        com.OnClick().Set([held = Ref<StuffData>(stuff)] { GeneralStuffShow::GeneralClickCallBack(held); });
    else
        com.OnClick().Clear();
}

void ActivityRefreshHelper::FillRewards(ui::List& list, const StuffData::Stuffs& rewards) {
    FillList<ui::Component>(&list, rewards,
                            [](ui::Component& cell, StuffData* reward) { RefreshAsRewardCom(cell, reward); });
}

void ActivityRefreshHelper::FillCosts(ui::List& list, const StuffData::Stuffs& costs) {
    FillList(&list, costs, [](ui::Element& cell, StuffData* cost) {
        ComponentDecorator::Create<CostItemDecorator>(&cell)->Rfs(*cost);
    });
}

// --- the track of rewards

CumulativeTrack CumulativeTrack::Of(ActivityCumulativeRewardComponent& track, Action onReward) {
    CumulativeTrack shown{.CountValue = track.CountValue};
    for (int32_t i = 0; i < std::ssize(track.NeedValue); i++) {
        const auto row = track.GetDefineByCumulativeIndex(i);
        const StuffData::Stuffs rewards =
            row ? StuffFactory::GenerateList(row->RewardGoodsType, row->RewardGoodsID, row->RewardGoodsNum)
                : StuffData::Stuffs();
        shown.Steps.push_back({track.NeedValue[i], rewards.empty() ? nullptr : rewards.front(), track.Rewarded[i]});
    }
    shown.Claim = [held = Ref<ActivityCumulativeRewardComponent>(&track), onReward](int32_t step) {
        held->TryReward(step, onReward);
    };
    return shown;
}

CumulativeTrack CumulativeTrack::Of(const CumulativeRewardModule& track, Delegate<void(int32_t needValue)> claim) {
    CumulativeTrack shown{.CountValue = track.CurrentValue};
    std::vector<int32_t> needs;
    for (const auto& [need, step] : track.NeedValueToRewards) {
        shown.Steps.push_back({need, step.Rewards.empty() ? nullptr : step.Rewards.front(), step.Rewarded});
        needs.push_back(need);
    }
    shown.Claim = [needs, claim](int32_t step) { claim(needs[static_cast<size_t>(step)]); };
    return shown;
}

namespace {

enum class StepPage { Open, Claimable, Claimed };

StepPage PageOf(const CumulativeTrack& track, const CumulativeTrack::Step& step) {
    if (step.IsClaimed) return StepPage::Claimed;
    return track.CountValue >= step.NeedValue ? StepPage::Claimable : StepPage::Open;
}

void FillStepReward(ui::Component& com, const CumulativeTrack& track, int32_t index) {
    const CumulativeTrack::Step& step = track.Steps[static_cast<size_t>(index)];
    FillChildren(
        com,
        {{"TxtCumulativeCount", [&](ui::TextField& text) { UiToolkitExtension::Set(&text, step.NeedValue); }},
         {"BtnReward",
          [&](ui::Component& button) { button.OnClick().Set([claim = track.Claim, index] { claim(index); }); }},
         {"ComReward", [&](ui::Component& cell) { ActivityRefreshHelper::RefreshAsRewardCom(cell, step.Reward); }},
         {"TxtNum", [&](ui::TextField& text) { UiToolkitExtension::Set(&text, step.Reward ? step.Reward->Num : 0); }}});
    TrySelectPage(com, "CtrlState", static_cast<int>(PageOf(track, step)));
}

void FillStep(ui::Component& row, const CumulativeTrack& track, int32_t index) {
    const int32_t before = index == 0 ? 0 : track.Steps[static_cast<size_t>(index) - 1].NeedValue;
    const int32_t length = track.Steps[static_cast<size_t>(index)].NeedValue - before;
    FillChildren(row, {{"ComBar",
                        [&](ui::ProgressBar& bar) {
                            bar.SetMin(0);
                            bar.SetMax(std::max(1, length));
                            bar.SetValue(std::clamp(track.CountValue - before, 0, std::max(0, length)));
                        }},
                       {"ComItem", [&](ui::Component& item) { FillStepReward(item, track, index); }}});
}

// The first step that can be claimed, or else the last that was.
int FirstStepInView(const CumulativeTrack& track) {
    int last = 0;
    for (int i = 0; i < std::ssize(track.Steps); i++) {
        const StepPage page = PageOf(track, track.Steps[static_cast<size_t>(i)]);
        if (page == StepPage::Claimable) return i;
        if (page == StepPage::Claimed) last = i;
    }
    return last;
}

// The last reward stands beside the list until the list itself shows it. The page changes a step before the end, and
// back as soon as the end is left.
void FollowEnd(ui::List& list, const Maybe<ui::Controller>& showLast) {
    const ui::ScrollPane* scroll = list.ScrollPane();
    if (!scroll || !showLast) return list.OnScroll().Clear();
    const auto follow = [&list, scroll, showLast] {
        const float left = scroll->ContentWidth() - scroll->ViewWidth() - scroll->PosX();
        const float step = list.NumChildren() > 0 ? list.GetChildAt(0)->Width() : 0;
        constexpr float HalfPixel = 0.5f;
        showLast->SetSelectedIndexSilently(left <= (showLast->SelectedIndex() == 0 ? step : HalfPixel));
    };
    list.OnScroll().Set(follow);
    follow();
}

} // namespace

void ActivityRefreshHelper::RefreshComCumulative(ui::Component& com, const CumulativeTrack& track) {
    const auto fillList = [&](ui::List& list) {
        FillList<ui::Component>(&list, track.Steps, [&](ui::Component& row, const CumulativeTrack::Step&, int index) {
            FillStep(row, track, index);
        });
        list.ScrollToView(FirstStepInView(track), false, true);
        FollowEnd(list, com.GetController("CtrlShowLast"));
    };
    FillChildren(com,
                 {{"ComCumulativeList",
                   [&](ui::Component& holder) {
                       FillChildren(holder, {{"ListItems", fillList}});
                   }},
                  {"TxtCumulativeCount", [&](ui::TextField& text) { RefreshValue(&text, "num", track.CountValue); }},
                  {"ComLastReward", [&](ui::Component& last) {
                       last.SetVisible(!track.Steps.empty());
                       if (!track.Steps.empty())
                           FillStepReward(last, track, static_cast<int32_t>(track.Steps.size()) - 1);
                   }}});
}

// --- purchase buttons

namespace {

int PurchasePageOf(const Commodity& commodity) {
    enum { Received = 1, Free, Purchasable, CannotAfford, Locked, Advert, NoStore, SoldOut = 0 };
    if (commodity.IsAdIncentives(0) && commodity.RemainingStock() > 0) return Advert;
    const Purchasability answer = ShopController::Instance().IsPurchasable(commodity, 0);
    if (answer) return commodity.IsFree() ? Free : Purchasable;
    if (commodity.IsCostByMoney(0) && !commodity.IsIABReady()) return NoStore;
    switch (answer.Reason) {
    case PurchaseFailedReason::Purchased: return SoldOut;
    case PurchaseFailedReason::Received: return Received;
    case PurchaseFailedReason::CannotAfford: return CannotAfford;
    case PurchaseFailedReason::UnSatisfyCondition: return Locked;
    default: EngineLog::Warning(Format("商品出现意外无法购买的理由,理由为:{0}", answer.Reason)); return Locked;
    }
}

void OnPurchaseClicked(const Ref<Commodity>& commodity, const Action& openCustomPurchaseWnd) {
    const PurchaseFailedReason reason = ShopController::Instance().IsPurchasableByAny(*commodity).Reason;
    const bool isOffered = reason == PurchaseFailedReason::None || reason == PurchaseFailedReason::CannotAfford;
    if (openCustomPurchaseWnd && isOffered && !commodity->IsAdIncentives(0)) return openCustomPurchaseWnd();
    CommodityHelper::OnCommodityClicked(*commodity);
}

void FillPurchaseButton(ui::Component& button, const Ref<Commodity>& commodity, std::string_view moneyController,
                        const Action& openCustomPurchaseWnd) {
    const bool isMoney = commodity->HasMoneyPrice();
    const Maybe<StuffData> cost = isMoney || commodity->IsAdIncentives(0) ? nullptr : commodity->CostStuff(0);
    if (isMoney)
        if (const auto money = button.GetChild<ui::TextField>("txtMoney"))
            UiToolkitExtension::Set(money, commodity->DisplayPrice(0));
    if (cost) {
        if (const auto icon = button.GetChild<ui::Loader>("loaderToken")) icon->SetUrl(cost->Icon(IconType::MiniIcon));
        if (const auto num = button.GetChild<ui::TextField>("txtNum")) UiToolkitExtension::Set(num, cost->Num);
    }
    TrySelectPage(button, moneyController, isMoney);
    button.OnClick().Set([commodity, openCustomPurchaseWnd](ui::EventContext& context) {
        // A tap on a reward inside the button explains the reward.
        for (const auto& element : context.Path())
            if (dynamic_cast<ui::General::UI_ComPackRewardPreview*>(element.Get())) return;
        OnPurchaseClicked(commodity, openCustomPurchaseWnd);
    });
}

} // namespace

void ActivityRefreshHelper::RefreshAsBtnPurchase(ui::Component& btnPurchase, const Ref<Commodity>& commodity,
                                                 Action openCustomPurchaseWnd) {
    TrySelectPage(btnPurchase, "ctrlPurchase", PurchasePageOf(*commodity));
    FillPurchaseButton(btnPurchase, commodity, "ctrlCostType", openCustomPurchaseWnd);
}

void ActivityRefreshHelper::RefreshAsBtnBuyPassTier(ui::Component& btnPurchase, const Ref<Commodity>& commodity,
                                                    Action openCustomPurchaseWnd) {
    FillPurchaseButton(btnPurchase, commodity, "CtrlIsMoney", openCustomPurchaseWnd);
}

// --- quests

void ActivityRefreshHelper::SortQuests(std::vector<Ref<QuestData>>& quests) {
    std::ranges::sort(quests, {}, [](const Ref<QuestData>& quest) {
        return std::pair(QuestDisplay::OrderOf(quest->State()), quest->ID);
    });
}

void ActivityRefreshHelper::ClaimQuest(const QuestData& quest, Action onShown,
                                       std::function<bool(const StuffData&)> isHidden) {
    if (quest.State() != config::QuestState::Complete) return;
    const auto grant = [onShown, isHidden](int32_t, StuffData::Stuffs items) {
        SettlementController::Instance().AddStuffs(items, config::ItemChangeReason::Other);
        if (isHidden) std::erase_if(items, [&](const Ref<StuffData>& item) { return isHidden(*item); });
        RewardFlow::Show(items, onShown);
        LocalActivityController::Instance().OnUpdatedActivity();
    };
    QuestController::Instance().RequestRewardQuestToGrant(quest.ID, grant, {});
}

void ActivityRefreshHelper::ClaimQuests(const std::vector<Ref<QuestData>>& quests) {
    std::vector<int32_t> ids;
    for (const Ref<QuestData>& quest : quests)
        if (quest->State() == config::QuestState::Complete) ids.push_back(quest->ID);
    const auto gained = std::make_shared<StuffData::Stuffs>();
    const auto grant = [gained](int32_t, const StuffData::Stuffs& items) {
        SettlementController::Instance().AddStuffs(items, config::ItemChangeReason::Other);
        gained->insert(gained->end(), items.begin(), items.end());
    };
    const auto onEnd = [gained] {
        if (gained->empty()) return;
        RewardFlow::Show(*gained);
        LocalActivityController::Instance().OnUpdatedActivity();
    };
    QuestController::Instance().RequestRewardQuestsToGrant(ids, grant, onEnd);
}

} // namespace client
