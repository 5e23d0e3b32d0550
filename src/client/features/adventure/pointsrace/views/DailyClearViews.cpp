/*
 * Fills two windows. One shows what the player's current place in the group earns beside the first
 * and last places, and lets a bar run up to that place. The other lists the awards not yet
 * collected and sends one request to claim them. Both ask PointsRaceController for their data when
 * shown and keep none of it themselves. The second opens only if the controller reports a waiting
 * award. Its close button also decides whether the escape button works, and a refused claim brings
 * that button back.
 */
#include "client/features/adventure/pointsrace/views/DailyClearViews.h"

#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/pointsrace/views/RaceRoyalItems.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/shop/drawshop/views/ShopDrawView.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/RacingTrophyGroupsDefine.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeUtility.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

VIEW(DailyClearIntroMainView)
VIEW(DailyClearMainView)

using UiToolkitExtension::RefreshValue;
using UiToolkitExtension::RefreshValues;

// --- what a place is worth

void DailyClearIntroMainView::Show() {
    UIManager::Instance().Show<DailyClearIntroMainView>();
}

void DailyClearIntroMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::RaceRoyal::UI_DailyClearIntroMain>();
    main_->m_CloseTab->OnClick().Set(Bind<&DailyClearIntroMainView::CloseSelf>(this));
}

void DailyClearIntroMainView::OnShow() {
    PointsRaceController& race = PointsRaceController::Instance();
    // This comes before the group lookup, so it also happens on an opening that closes itself for
    // lack of a group.
    race.AddViewRacingTrophyDailyClearTimes();
    const auto group = race.GetCurGroupDefine();
    if (!group) return CloseSelf();
    const auto coins = [&](int32_t place) {
        return PointsRaceController::GetDailyBonusNum(group->GroupType, group->GroupClass, place);
    };
    // At least 1, so that the bar doesn't get a maximum of 0 and the last place stays a valid one
    // even if the configured limit is 0.
    const int32_t places = std::max(1, group->RankingListNumberLimit);
    const int32_t place = race.GetRankLvInCurrentGroup();
    RefreshValue(main_->m_TxtInfo, "UTC", TimeController::Instance().DisplayZone());
    main_->m_LoaderRankIcon->SetUrl(PointsRaceHelper::GetRankIconUrl(group->GroupType));
    main_->m_TxtGroupTypeName->SetText(PointsRaceHelper::TypeText(group->GroupType));
    main_->m_TxtGroupClassName->SetText(PointsRaceHelper::ClassText(group->GroupClass));
    RewardItemDecorator::ShowCoins(main_->m_FirstReward, coins(1));
    RewardItemDecorator::ShowCoins(main_->m_LastReward, coins(places));
    RefreshValue(main_->m_TxtLastRank, "max", places);

    const auto bar = main_->m_RankProgress;
    const CharacterController& character = CharacterController::Instance();
    // The bar holds two sets of portrait, frame, rank and coins. Both are filled alike, so
    // whichever page is chosen below has current values.
    for (ui::Loader* portrait : {bar->m_LoaderPortrait.Get(), bar->m_LoaderPortrait2.Get()})
        portrait->SetUrl(ItemUtility::GetPlayerPortraitIconURL(character.HeadID()));
    for (ui::Loader* frame : {bar->m_LoaderAvatarFrame.Get(), bar->m_LoaderAvatarFrame2.Get()})
        frame->SetUrl(ItemUtility::GetPlayerAvatarFrameIconURL(character.AvatarFrameID()));
    for (ui::TextField* rank : {bar->m_TxtRankDesc.Get(), bar->m_TxtRankDesc2.Get()}) RefreshValue(rank, "rank", place);
    RewardItemDecorator::ShowCoins(bar->m_CurReward, coins(place));
    RewardItemDecorator::ShowCoins(bar->m_CurReward2, coins(place));
    // Page 1 is for a place in the better half. With 50 places, place 10 gives 80 > 50 and so page
    // 1, while place 25 gives 50 > 50, which is false, and gets page 0.
    bar->m_CtrlType->SetSelectedIndex(2 * (places - place) > places);
    bar->SetMax(places);
    bar->SetValue(0);
    // The bar counts the places behind the player: place 30 of 50 fills it to 20, and the last
    // place leaves it empty. First place would reach only 49 that way, so it gets the full 50.
    bar->TweenValue(place == 1 ? places : places - place, 1);
}

// --- what waits

void DailyClearMainView::Show(bool hasCloseBtn) {
    if (PointsRaceController::Instance().HasDailyBonusAward())
        UIManager::Instance().Show<DailyClearMainView>(hasCloseBtn);
}

bool DailyClearMainView::OnEscapeButtonDown() {
    // While the button is hidden, escape must not close the window either, or the player could
    // leave without claiming. The button's visibility is the only record of this, so showing it
    // after a refusal unlocks both ways out.
    return main_->m_BtnClose->IsVisible() && FGUIBase::OnEscapeButtonDown();
}

void DailyClearMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::RaceRoyal::UI_DailyClearMain>();
    main_->m_BtnClose->OnClick().Set(Bind<&DailyClearMainView::CloseSelf>(this));
    main_->m_BtnReceive->OnClick().Set(Bind<&DailyClearMainView::Claim>(this));
    main_->m_BtnShopDrawEntry->OnClick().Set([] { ShopDrawView::Show(protocol::ShopDrawType::RaceRoyalShopDrawType); });
}

void DailyClearMainView::OnShow() {
    // Set anew on each opening, since a refused claim may have left the button visible.
    main_->m_BtnClose->SetVisible(Param<bool>(0));
    TopBar()->InitAsToken({config::Token::CompeteCoin});
    TopBar()->RefreshView();
    Refresh();
}

void DailyClearMainView::Refresh() {
    // A copy, because the filtering and sorting below must not touch the model's list.
    std::vector<DailyAward> awards = PointsRaceController::Instance().Model().GroupDailyRewardList;
    std::erase_if(awards, [](const DailyAward& award) { return award.IsRewarded; });
    // Oldest award first; those with equal timestamps keep the model's order.
    std::ranges::stable_sort(awards, {}, &DailyAward::AwardTimestamp);
    const auto fill = [](ui::RaceRoyal::UI_ComDailyReward& row, const DailyAward& award) {
        RefreshValue(row.m_TxtRank, "rank", award.Rank);
        RefreshValues(row.m_TxtTime,
                      {{"Time", TimeUtility::ToLocalDateTime(award.AwardTimestamp).ToString("yyyy-MM-dd")},
                       {"UTC", TimeController::Instance().DisplayZone()}});
        // The amount follows from the group and rank stored in the award, not from the player's
        // present group, which may be another by now.
        RewardItemDecorator::ShowCoins(row.m_Reward,
                                       PointsRaceController::GetDailyBonusNum(award.Type, award.Class, award.Rank));
    };
    FillList<ui::RaceRoyal::UI_ComDailyReward>(main_->m_ListDailyRewards, awards, fill,
                                               {.url = ui::RaceRoyal::UI_ComDailyReward::URL});
    RewardItemDecorator::ShowCoins(main_->m_BtnReceive->m_Reward, PointsRaceController::Instance().GetDailyRewardNum());
}

void DailyClearMainView::Claim() {
    // The reply may come after the window is gone, hence the weak reference. Closing is then
    // skipped, but the season check and the display of the coins still run.
    const auto onClaimed = [self = WeakRef(this)](int32_t coins) {
        if (self) self->CloseSelf();
        PointsRaceController::Instance().CheckSeasonAwardAllGot();
        RewardFlow::Show(StuffData::Stuffs{StuffFactory::GenerateToken(config::Token::CompeteCoin, coins)});
    };
    // Otherwise the player couldn't leave the window with a full purse or after a lost record.
    const Action onRefused = Shown().Guard([this] { main_->m_BtnClose->SetVisible(true); });
    PointsRaceController::Instance().RequestGetDailyReward(onClaimed, onRefused);
}

} // namespace client
