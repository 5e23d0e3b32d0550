/*
 * Draws a region's reward bar, relics and ticket cost, and sends the requests to fight and to
 * claim. OnBind sets the handlers once, while OnShow loads region_ and mode_ for the region passed
 * to Show, and both the drawing and most handlers depend on these two. A tap on a reward either
 * opens its item or claims it; a claim goes through the reward flow, which is handed a callback
 * that redraws the rewards.
 */
#include "client/features/adventure/challenge/views/InfiniteModeMainWnd.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/InfiniteModeData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/views/LevelItems.h"
#include "client/features/adventure/ranks/views/RankingMainView.h"
#include "client/features/hall/help/views/HelpView.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/GoodsList.h"
#include "config/enums/HelpType.h"
#include "config/records/RegionDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(InfiniteModeMainWnd)

namespace {

// The values are page indices of a reward cell's m_ctrlState, so their order is tied to that
// controller.
enum RewardPage { NotReached, Claimable, Claimed };

// Each reward owns an equal part of the bar, which fills evenly from one reward's floor to the next.
float ShareOfRewards(config::List<int32_t> floors, int32_t reachedFloor, int32_t lastReached) {
    const int32_t count = floors.Count();
    // An empty list or a reached last reward fills the bar, which also keeps floors[lastReached +
    // 1] below in range. A negative lastReached means that no reward is reached, and the first
    // part then starts at floor 0.
    if (count == 0 || lastReached == count - 1) return 1;
    const int32_t from = lastReached < 0 ? 0 : floors[lastReached];
    const int32_t length = floors[lastReached + 1] - from;
    // With floors 10, 20 and 40 and a best floor of 25, lastReached is 1, the part is 5 / 20 =
    // 0.25 and the share is (0.25 + 2) / 3 = 0.75. Two equal floors give a part of 0 instead of a
    // division by zero.
    const float part = length <= 0 ? 0 : static_cast<float>(reachedFloor - from) / static_cast<float>(length);
    return (part + static_cast<float>(lastReached + 1)) / static_cast<float>(count);
}

} // namespace

void InfiniteModeMainWnd::Show(int32_t regionID) {
    UIManager::Instance().Show<InfiniteModeMainWnd>(regionID);
}

void InfiniteModeMainWnd::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Level::UI_InfiniteModeMainWnd>();
    relicInfo_.Init(*main_, main_->m_ListRelics, main_->m_RelicPopInfo, main_->m_CtrlShowRelicPopInfo);
    relicInfo_.HideOnTapIn(pane);
    // region_ is read at the tap, so one binding serves whichever region OnShow has loaded.
    main_->m_BtnRankEntry->OnClick().Set(Bind(this, [this] { RankingMainView::ShowInfiniteModeRank(region_->ID); }));
    main_->m_BtnPlayModeHelp->OnClick().Set([] { HelpView::Show(config::HelpType::InfiniteModeHelp); });
    main_->m_BtnFight->OnClick().Set(
        Bind(this, [this] { RegionController::Instance().RequestInfiniteModeStartFight(region_->InfiniteLevelID()); }));
    main_->m_RewardProgressCom->m_ListReward->OnClickItem().Set(Bind(this, [this](ui::EventContext& context) {
        // The child index doubles as the reward's index, because the list is filled in the order
        // of InfRewardProgress.
        const auto cell = context.Data<ui::Level::UI_RewardDetail>();
        if (cell) OnRewardItemClickForReward(main_->m_RewardProgressCom->m_ListReward->GetChildIndex(cell));
    }));
}

void InfiniteModeMainWnd::OnShow() {
    const auto regionID = Param<int32_t>(0);
    // These two come first: the top bar, the level number, the rewards, the relics and the cost
    // below are all read from them.
    region_ = RegionController::Instance().GetRegionData(regionID).Get();
    mode_ = RegionController::Instance().TryGetInfiniteModeData(regionID).Get();
    TopBar()->InitAsToken({region_->InfiniteTicketsTokenID()});
    TopBar()->RefreshView();
    const LevelNumber number = AdventureController::Instance().GetLevelData(region_->InfiniteLevelID())->LevelNumInfo();
    UiToolkitExtension::RefreshValues(main_->m_TxtLevelNo, {{"regionid", number.Region}, {"levelnum", number.Level}});
    UiToolkitExtension::RefreshValue(main_->m_TxtMaxFloor, "num", mode_->ReachedFloor);
    // OnShow adds this switch anew each time, so it is tied to the current showing.
    Shown().Add(SwitchManager::Instance().Add(
        main_->m_BtnRelicDesc, Bind(this, [this](bool isOn) { main_->m_CtrlShowTips->SetSelectedIndex(isOn); })));
    RfsRewardProgress();
    relicInfo_.FillCells(mode_->InUsedRelicList);
    RfsCost();
}

void InfiniteModeMainWnd::OnHide() {
    // The tips and the relic popup are closed here so that the next showing starts without them.
    main_->m_CtrlShowTips->SetSelectedIndex(0);
    relicInfo_.Hide();
}

// --- the rewards

void InfiniteModeMainWnd::RfsRewardProgress() {
    const config::RegionDefine& define = region_->RegionDefine;
    const auto list = main_->m_RewardProgressCom->m_ListReward;
    const auto bar = main_->m_RewardProgressCom->m_RewardProgress2;
    const auto pane = main_->m_RewardProgressCom->ScrollPane();

    const auto fill = [&](ui::Level::UI_RewardDetail& cell, int32_t floor, int index) {
        // Received is tested before reached, since a claimed reward's floor is reached too. With a
        // best floor of 25, floor 20 is Claimable until its index is in the received list, and
        // floor 40 is NotReached.
        const RewardPage page = mode_->ReceivedRewardIndexList.contains(index) ? Claimed
                                : mode_->ReachedFloor >= floor                 ? Claimable
                                                                               : NotReached;
        cell.m_ctrlState->SetSelectedIndex(page);
        if (page == Claimable) {
            cell.m_Reward->PlayLoop();
        } else if (cell.m_Reward->IsPlaying()) {
            // A cell that was claimable at the last fill is still looping. Stopping alone could
            // leave it in the middle of the animation, so its resting state is restored as well.
            cell.m_Reward->Stop();
            cell.m_Reward->RecoverStateFromRestoreTargetState();
        }
        UiToolkitExtension::Set(cell.m_TxtTarget, floor);
        // A tap belongs to the whole cell.
        const Ref<StuffData> reward = RewardAt(index);
        GeneralStuffShow::RefreshAsReward(cell.m_BtnReward, reward, {.clickable = false});
    };
    FillList<ui::Level::UI_RewardDetail>(list, define.InfRewardProgress, fill, {.resize = true});

    const float share =
        ShareOfRewards(define.InfRewardProgress, mode_->ReachedFloor, region_->GetInfiniteModeRewardProgressIndex());
    // The fill above can resize the list, so the bar takes its width only now; the icon's place
    // below in turn needs the bar's new width.
    bar->SetWidth(list->Width());
    bar->SetMax(1);
    bar->SetValue(share);
    bar->m_CtrlHide->SetSelectedIndex(share == 0);
    const auto hero = HeroController::Instance().GetFightHeroData();
    bar->m_LoaderHeroIcon->SetUrl(hero ? hero->Icon(IconType::MiniIcon) : std::string());
    // This centres the icon on the end of the filled part: a share of 0.75 on a bar 800 wide ends
    // at 600, so an icon 60 wide starts at 570.
    bar->m_LoaderHeroIcon->SetX(share * bar->Width() - bar->m_LoaderHeroIcon->Width() / 2);

    // The test is whether there is an index at all, so a waiting reward at index 0 counts too.
    if (const auto waiting = RegionController::Instance().HasInfiniteModeProgressRewardByRegionID(region_->ID)) {
        const auto cell = list->GetChildAt(*waiting);
        // The position is measured as currently scrolled, so the scroll offset is added back. A
        // middle seen at 100 with the pane scrolled by 300 lies at 400 in the content, and a view
        // 500 wide is then scrolled to 150.
        const float middle = cell->LocalTo(main_->m_RewardProgressCom, {cell->Width() / 2, 0}).x + pane->PosX();
        pane->SetPosX(middle - pane->ViewWidth() / 2);
    } else {
        pane->ScrollToView(bar->m_LoaderHeroIcon);
    }
}

Ref<StuffData> InfiniteModeMainWnd::RewardAt(int index) const {
    const config::RegionDefine& define = region_->RegionDefine;
    // Type, ID and amount sit in three parallel lists that share their index with the floors in
    // InfRewardProgress.
    return StuffFactory::Generate(define.InfRewardGoodsType.Get(index), define.InfRewardGoodsID.Get(index),
                                  define.InfRewardGoodsNum.Get(index));
}

void InfiniteModeMainWnd::OnRewardItemClickForReward(int index) {
    // Only a reached reward that has not been received is requested. With a last reached index of
    // 1, a tap on index 2 just opens its item.
    if (index > region_->GetInfiniteModeRewardProgressIndex() || mode_->ReceivedRewardIndexList.contains(index)) {
        const Ref<StuffData> reward = RewardAt(index);
        return GeneralStuffShow::GeneralClickCallBack(reward);
    }
    // The reply and the reward flow may outlast this window, so the redraw is guarded by the
    // current showing. The callback keeps its own copy of refresh, as this function has returned
    // by then.
    const Action refresh = Shown().Guard([this] { RfsRewardProgress(); });
    const auto show = [refresh](const StuffData::Stuffs& items) { RewardFlow::Show(items, refresh); };
    RegionController::Instance().RequestGetInfiniteModeReward(region_->InfiniteLevelID(), index, show);
}

void InfiniteModeMainWnd::RfsCost() {
    main_->m_BtnFight->Rfs(config::GoodsType::Token, static_cast<int32_t>(region_->InfiniteTicketsTokenID()),
                           region_->InfTicketsCost());
    main_->m_BtnFight->m_CtrlCost->SetSelectedIndex(1);
}

} // namespace client
