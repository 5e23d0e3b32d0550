/*
 * Shows the end of a round in two steps. The first view lists the group's final ranking and sends
 * the claim on a tap. It remembers the group as it stood before the claim and hands it to the
 * second view, which compares it with the group the model holds by then and shows a rise, a fall
 * or no change. Hooks on the transitions set the flags that decide whether a tap counts and
 * whether it turns the page or leaves. The trophy total starts below its final value and counts up
 * once the inner page has come in.
 */
#include "client/features/adventure/pointsrace/views/SeasonClearViews.h"

#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/pointsrace/PointsRaceEvents.h"
#include "client/features/adventure/pointsrace/views/DailyClearViews.h"
#include "client/features/adventure/pointsrace/views/RaceRoyalItems.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Transition.h"

#include <tuple>

namespace client {

VIEW(SeasonClearMainView)
VIEW(SeasonClearShowView)

using RewardItemType = RewardItemDecorator::RewardItemType;

// --- the final ranking

void SeasonClearMainView::Show() {
    UIManager::Instance().Show<SeasonClearMainView>();
}

bool SeasonClearMainView::OnEscapeButtonDown() {
    return isRefused_ && FGUIBase::OnEscapeButtonDown();
}

void SeasonClearMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::RaceRoyal::UI_SeasonClearMain>();
    for (ui::Element* element :
         {static_cast<ui::Element*>(main_->m_BlackBackground.Get()), static_cast<ui::Element*>(main_->m_CloseTab.Get()),
          static_cast<ui::Element*>(main_->m_BtnYes.Get())})
        element->OnClick().Set(Bind<&SeasonClearMainView::Claim>(this));
}

void SeasonClearMainView::OnShow() {
    // Reset on each show; a refusal left over from an earlier one would turn the first tap into a
    // close without a claim.
    isRefused_ = false;
    const PointsRaceModel& race = PointsRaceController::Instance().Model();
    main_->m_LoaderRankIcon->SetUrl(PointsRaceHelper::GetRankIconUrl(race.CurGroupType()));
    main_->m_TxtGroupTypeName->SetText(PointsRaceHelper::TypeText(race.CurGroupType()));
    main_->m_TxtGroupClassName->SetText(PointsRaceHelper::ClassText(race.CurGroupClass()));
    RefreshRankList();
    // Only the list follows later changes of the group data. The icon and names above it keep what
    // was set here.
    Shown().Add(
        EventDispatcher::Listen(UICMD::RaceRoyalGroupDataChanged, [this](const ViewCmd&) { RefreshRankList(); }));
}

void SeasonClearMainView::RefreshRankList() {
    const auto& members = PointsRaceController::Instance().GetGroupMemberInfoSetOrderByScore();
    const auto count = static_cast<int32_t>(members.size());
    // The row callback holds its own copy of the count, so it doesn't depend on this call's
    // locals.
    FillVirtualList<ui::RaceRoyal::UI_ComRankItem3>(
        main_->m_ListRankItems, members,
        [count](ui::RaceRoyal::UI_ComRankItem3& row, const GroupMemberInfo& member, int index) {
            row.Refresh(index, member, count);
        });
    // Ranks start at 1 and rows at 0: rank 5 scrolls to row 4. A rank of 0 would give -1, which
    // the maximum turns into row 0.
    main_->m_ListRankItems->ScrollToView(std::max(0, PointsRaceController::Instance().GetRankLvInCurrentGroup() - 1));
}

void SeasonClearMainView::Claim() {
    if (isRefused_) return CloseSelf();
    const PointsRaceModel& race = PointsRaceController::Instance().Model();
    // The group is copied before the request, because the model may hold the new one by the time
    // of the reply. The view is held weakly, so the next show opens even if this view has gone by
    // then.
    const auto onClaimed = [self = WeakRef(this), type = race.CurGroupType(), groupClass = race.CurGroupClass()] {
        SeasonClearShowView::Show(type, groupClass);
        if (self) self->CloseSelf();
    };
    // The next tap leaves; the race offers the claim again.
    PointsRaceController::Instance().RequestGetGroupReward(onClaimed, Shown().Guard([this] { isRefused_ = true; }));
}

// --- the new group

SeasonClearShowView::SeasonClearShowView()
    : total_([this](int64_t value) {
          // `main_` is still unbound while the constructor runs; it is read only when the counter
          // reports a value, which must be after OnBind.
          ComponentDecorator::Create<RewardItemDecorator>(main_->m_SeasonClear->m_RewardTotalItem)
              ->RefreshAsTotal(RewardItemType::Cup, static_cast<int32_t>(value));
      }) {}

void SeasonClearShowView::Show(config::GroupType type, config::GroupClass groupClass) {
    // The order must match the indices that OnShow passes to Param: type 0, class 1.
    UIManager::Instance().Show<SeasonClearShowView>(type, groupClass);
}

void SeasonClearShowView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::RaceRoyal::UI_SeasonClearShow>();
    const auto hook = [this](ui::Transition* transition, std::string_view label, auto action) {
        transition->SetHook(label, Bind(this, action));
    };
    hook(main_->m_in, "CantTouch", [this] { isTouchable_ = false; });
    hook(main_->m_in, "CanTouch", [this] { isTouchable_ = true; });
    hook(main_->m_change, "ChangeType", [this] { main_->m_CtrlViewType->SetSelectedIndex(1); });
    hook(main_->m_change, "fx", [this] { fxChange_.Play(main_->m_fx_change, "UEF_Newfeature_00", 0.26f); });
    hook(main_->m_change, "End", [this] { isAllShown_ = isTouchable_ = true; });
    // Counts up from the starting total that OnShow has set.
    hook(main_->m_SeasonClear->m_in, "End", [this] { total_.CountTo(trophies_, 0.2f); });
    main_->m_BlackBackground->OnClick().Set(Bind<&SeasonClearShowView::OnTapped>(this));
    main_->m_CloseTab->OnClick().Set(Bind<&SeasonClearShowView::OnTapped>(this));
}

void SeasonClearShowView::OnShow() {
    const auto lastType = Param<config::GroupType>(0);
    const auto lastClass = Param<config::GroupClass>(1);
    const PointsRaceController& race = PointsRaceController::Instance();
    // Without an award in the model the page shows the values of a default GroupAward.
    const GroupAward award = race.Model().GroupAward.value_or(GroupAward());
    // Taps are ignored until the "CanTouch" hook of the entrance.
    isAllShown_ = isTouchable_ = false;
    trophies_ = race.RewardedTrophyNum();
    main_->m_CtrlViewType->SetSelectedIndex(0);

    const auto page = main_->m_SeasonClear;
    page->m_LoaderRankIcon->SetUrl(PointsRaceHelper::GetRankIconUrl(lastType));
    page->m_TxtGroupTypeName->SetText(PointsRaceHelper::TypeText(lastType));
    page->m_TxtGroupClassName->SetText(PointsRaceHelper::ClassText(lastClass));
    UiToolkitExtension::RefreshValue(page->m_TxtRank, "rank", award.Rank);
    fxLight_.Loop(page->m_fx_light, "UEF_Newfeature_01", {.scale = 150});
    ComponentDecorator::Create<RewardItemDecorator>(page->m_RewardItem)->Refresh(RewardItemType::Cup, award.TrophyNum);
    // The total before the claim: with 1200 trophies now and 200 awarded, the count runs from 1000
    // to 1200.
    total_.Set(trophies_ - award.TrophyNum);
    RefreshRankType(lastType, lastClass);
}

void SeasonClearShowView::RefreshRankType(config::GroupType lastType, config::GroupClass lastClass) {
    // The values are the page indices of m_CtrlRankType, so their order must match the layout.
    enum RankPage { Kept, Promoted, Demoted };
    const PointsRaceModel& race = PointsRaceController::Instance().Model();
    // Tuples compare the type first and the class only between equal types: type 2, class 1 ranks
    // above type 1, class 3.
    const std::tuple now(race.CurGroupType(), race.CurGroupClass());
    const std::tuple before(lastType, lastClass);
    main_->m_CtrlRankType->SetSelectedIndex(now > before ? Promoted : now < before ? Demoted : Kept);
    for (ui::TextField* text : {main_->m_TxtDesc0.Get(), main_->m_TxtDesc1.Get(), main_->m_TxtDesc2.Get()})
        UiToolkitExtension::RefreshValues(text, {{"num", race.RewardTrophyNum},
                                                 {"nameType", PointsRaceHelper::TypeText(race.CurGroupType())},
                                                 {"nameClass", PointsRaceHelper::ClassText(race.CurGroupClass())}});
    main_->m_LoaderNewRankIcon->SetUrl(PointsRaceHelper::GetRankIconUrl(race.CurGroupType()));
}

// The first tap turns the page, the second one ends the show.
void SeasonClearShowView::OnTapped() {
    if (!isTouchable_) return;
    if (!isAllShown_) {
        // Blocks further taps until the "End" hook of this transition, so that it can't be started
        // twice.
        isTouchable_ = false;
        return main_->m_change->Play();
    }
    if (PointsRaceController::Instance().HasDailyBonusAward())
        DailyClearMainView::ShowWithoutCloseBtn();
    else
        PointsRaceController::Instance().CheckSeasonAwardAllGot();
    CloseSelf();
}

void SeasonClearShowView::OnHide() {
    // The counter's callback writes into the page, so it must not go on after the view is hidden.
    total_.Stop();
    fxLight_.Clear();
    fxChange_.Clear();
}

} // namespace client
