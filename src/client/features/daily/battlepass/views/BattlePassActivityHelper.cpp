// Fills a page of the battle pass: the season, the player's level, the list of levels with a column of rewards for each
// tier, and the next outstanding level below it.
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/daily/activities/views/ActivityWndHelper.h"
#include "client/features/daily/battlepass/BattlePassController.h"
#include "client/features/daily/battlepass/views/BattlePassPopups.h"
#include "client/features/daily/battlepass/views/HeroTrialLevelMain.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/shop/store/Commodity.h"
#include "client/ui/common/ChildRules.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/BattlePassDefine.h"
#include "config/records/BattlePassRewardDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "ui/BattlePass.h"

#include <algorithm>

namespace client {

using config::MessageType;
using UiToolkitExtension::RefreshValue;
using UiToolkitExtension::RefreshValues;
using UiToolkitExtension::Set;
using namespace ui::BattlePass;

namespace {

// Fill runs for the first showing and for later refreshes of the same page. The children are found
// by name and handed to the lambdas given for them. Row rendering and the scroll handler run
// outside Fill, so they read Data() afresh instead of keeping numbers from the last fill.
class BattlePassActivityHelper final : public ActivityWndHelperOf<ActivityModuleBattlePass> {
public:
    using ActivityWndHelperOf::ActivityWndHelperOf;

private:
    void Fill() override;
    void FillOnce();
    void FillTopBar(ui::General::UI_TopBarCom& bar);
    void FillPages();
    void FillExpBar(ui::ProgressBar& bar);
    void FillPaidTier(ui::Component& panel, PassTier tier);
    void FillBuyButton(ui::Component& button, PassTier tier);

    void FillLevels(ui::List& list);
    int32_t FirstLevelInView() const;
    void FillRow(int32_t index, ui::Element* element);
    void FillLevel(UI_ComPassLevel& row, int32_t index, bool isPinned);
    void FillRewards(ui::List& list, int32_t index, PassTier tier);
    void OnRewardClicked(int32_t index, PassTier tier, const Ref<StuffData>& reward);
    void FillExtraReward(UI_ComExtraReward& row);
    void FillPrize();

    // Stays true through the whole first Fill, because FillLevels reads it as well as Fill.
    bool isFirst_ = true;
    // Set by FillLevels and read by FillPrize. It stays empty on a page that has no ListPassLevel.
    Maybe<ui::List> levelList_;
};
ACTIVITY_WND_HELPER(BattlePassActivityHelper)

void BattlePassActivityHelper::Fill() {
    if (isFirst_) FillOnce();
    FillPages();
    const auto click = [](Action action) { return [action](ui::Component& button) { button.OnClick().Set(action); }; };
    const auto tip = [&](ui::Component& com) {
        FillChildren(com, {{"desc", [&](ui::TextField& text) { Set(&text, LocalizedStr(Data().Define.Desc)); }}});
    };
    // The trial button's handler holds the module itself, so it needs nothing from this helper
    // when it is clicked.
    const Ref<ActivityModuleBattlePass> pass(&Data());
    FillChildren(Com(),
                 {{"title", [&](ui::TextField& text) { Set(&text, LocalizedStr(Data().Define.Name)); }},
                  {"TxtSeasonName", [&](ui::TextField& text) { Set(&text, LocalizedStr(Data().Define.SeasonName)); }},
                  {"TxtLevel", [&](ui::TextField& text) { Set(&text, Data().PassLevel()); }},
                  {"ComTip", tip},
                  {"ComLvBar", [&](ui::ProgressBar& bar) { FillExpBar(bar); }},
                  {"Time", [&](ui::Component& time) { ActivityRefreshHelper::RefreshAsTime(time, Data(), Filled()); }},
                  {"ListPassLevel", [&](ui::List& list) { FillLevels(list); }},
                  {"ComPaidTier1", [&](ui::Component& panel) { FillPaidTier(panel, PassTier::Junior); }},
                  {"ComPaidTier2", [&](ui::Component& panel) { FillPaidTier(panel, PassTier::Senior); }},
                  {"BtnBuyPassTier1", [&](ui::Component& button) { FillBuyButton(button, PassTier::Junior); }},
                  {"BtnBuyPassTier2", [&](ui::Component& button) { FillBuyButton(button, PassTier::Senior); }},
                  {"BtnRewardAll", click([] { BattlePassController::Instance().RequestRewardAll(); })},
                  {"BtnPurchaseLevel", click([] { BattlePassPurchaseLevelView::Show(); })},
                  {"BtnHeroTrial", [&](ui::Component& button) {
                       button.OnClick().Set([pass] { HeroTrialLevelMain::Show(pass->Define.LevelID); });
                       TrySelectPage(button, "CtrlRedPoint", Data().HasUnRewardTrialLevel());
                   }}});
    // Comes after FillChildren, which sets levelList_ through FillLevels. Without the list there
    // is no visible range to search from.
    FillPrize();
    // Cleared last, since FillLevels above still has to see the first fill as such.
    isFirst_ = false;
}

// Holds the registration with SwitchManager, which must not be repeated on a refresh. Scope()
// keeps what Add returns.
void BattlePassActivityHelper::FillOnce() {
    const auto showTip = Bind(this, [this](bool isOn) { TrySelectPage(Com(), "CtrlShowTip", isOn); });
    FillChildren(
        Com(),
        {{"Topbar", [&](ui::General::UI_TopBarCom& bar) { FillTopBar(bar); }},
         {"BtnInfo", [&](ui::Component& button) { Scope().Add(SwitchManager::Instance().Add(&button, showTip)); }}});
}

void BattlePassActivityHelper::FillTopBar(ui::General::UI_TopBarCom& bar) {
    std::vector<config::Token> tokens{config::Token::Gem};
    // Gems are listed whatever the balance, but the second token only if the player has some: with
    // 0 of it the bar shows one token, otherwise two.
    if (TokenController::Instance().GetToken(config::Token::VorlaCoin) != 0) tokens.push_back(config::Token::VorlaCoin);
    bar.InitAsToken(tokens);
    bar.RefreshView();
}

// Each condition picks one of two pages. The names don't tell which way round: the two purchase
// button controllers get true once the tier is bought, not while it is for sale.
void BattlePassActivityHelper::FillPages() {
    const ActivityModuleBattlePass& pass = Data();
    TrySelectPage(Com(), "CtrlSingleTier", pass.IsSingleTier());
    TrySelectPage(Com(), "CtrlShowTier1PurchaseButton", pass.IsPurchased(PassTier::Junior));
    // In a pass with a single paid tier this stays false, whatever IsPurchased says of the senior
    // tier.
    TrySelectPage(Com(), "CtrlShowTier2PurchaseButton", !pass.IsSingleTier() && pass.IsPurchased(PassTier::Senior));
    TrySelectPage(Com(), "CtrlShowRewardAll", pass.HasUnReceivedReward());
    TrySelectPage(Com(), "CtrlShowPurchaseLevel", !pass.IsMaxLevel());
    TrySelectPage(Com(), "CtrlShowBtnHeroTrial", !pass.Define.LevelID.empty());
}

void BattlePassActivityHelper::FillExpBar(ui::ProgressBar& bar) {
    const int32_t most = Data().CurLevelMaxExp();
    const int32_t exp = std::min(Data().PassExp(), most); // it still grows after the last extra reward
    // The bar gets a range of at least 1, while the text keeps the real number. With a maximum of
    // 0 the bar stands at 0 of 1 and the text gets 0 and 0; with 1300 experience of 1000 both show
    // 1000 of 1000.
    bar.SetMax(std::max(1, most));
    bar.SetValue(exp);
    FillChildren(bar, {{"value", [&](ui::TextField& text) { RefreshValues(&text, {{"cur", exp}, {"max", most}}); }}});
}

// --- the paid tiers

void BattlePassActivityHelper::FillPaidTier(ui::Component& panel, PassTier tier) {
    const bool isSenior = tier == PassTier::Senior;
    const std::string privilege = Data().PrivilegeName(tier);
    // The two panels name their text differently, so the child to fill depends on the tier.
    FillChildren(panel, {{isSenior ? "TxtDes2" : "TxtDes1", [&](ui::TextField& text) { Set(&text, privilege); }}});
    TrySelectPage(panel, "CtrlType", isSenior);
    TrySelectPage(panel, "CtrlActive", Data().IsPurchased(tier));
    TrySelectPage(panel, "CtrlNoDes", privilege.empty());
}

void BattlePassActivityHelper::FillBuyButton(ui::Component& button, PassTier tier) {
    // The senior button is left as it is when the pass has no second paid tier.
    if (tier == PassTier::Senior && Data().IsSingleTier()) return;
    // Without a commodity the button is not touched. A click only opens the purchase window, where
    // the actual purchase is made.
    if (const auto commodity = Data().TierCommodity(tier))
        ActivityRefreshHelper::RefreshAsBtnBuyPassTier(button, commodity.Get(),
                                                       [tier] { BattlePassPurchaseView::Show(tier); });
}

// --- the levels

void BattlePassActivityHelper::FillLevels(ui::List& list) {
    // Must be set before the first FillPrize, which asks this list how far it is scrolled.
    levelList_ = &list;
    // The comparison adds one row for the extra reward: 50 levels with MoreRewardMaxNum at 3 make
    // 51 rows, and the extra one has index 50.
    const int32_t rows = Data().MaxLevel() + (Data().Define.MoreRewardMaxNum > 0);
    if (!list.IsVirtual()) {
        // Picks the kind of row by index. With 50 levels, indexes 0 to 49 are level rows and index
        // 50 is the extra reward.
        list.SetItemProvider([levels = Data().MaxLevel()](int index) {
            return std::string(index < levels ? UI_ComPassLevel::URL : UI_ComExtraReward::URL);
        });
        list.SetVirtual();
    }
    // The same function draws and measures, so a row's size is taken with its own content in it.
    // Both are set on every fill, also for a list that is already virtual, because they are bound
    // to this helper.
    const auto fillRow = Bind(this, [this](int index, ui::Element* row) { FillRow(index, row); });
    list.SetItemRenderer(fillRow);
    list.SetItemMeasurer(fillRow);
    if (isFirst_) {
        list.SetNumItems(0); // so that every row is measured for this pass
        list.SetNumItems(rows);
        // Scrolls on the first fill only, so that a refresh, such as after a claim, leaves the
        // player's position alone.
        if (rows > 0) list.ScrollToMiddleView(FirstLevelInView());
        // The pinned prize depends on the last index in view, so it is worked out again whenever
        // the list moves.
        list.OnScroll().Set(Bind(this, [this] { FillPrize(); }));
    }
    list.SetNumItems(rows);
}

// The first with something to claim, or else the current one.
int32_t BattlePassActivityHelper::FirstLevelInView() const {
    for (int32_t index = 0; index < Data().PassLevel(); index++)
        for (const PassTier tier : PassTiers)
            if (Data().CanReceiveReward(index, tier)) return index;
    // Indexes start at 0 and levels at 1: at level 7 with nothing to claim this gives 6, the row
    // that shows 7. Had level 3 a reward waiting, the loop would have returned 2.
    return Data().PassLevel() - 1;
}

// The type of the element decides, not the index, so it has to agree with the item provider in
// FillLevels.
void BattlePassActivityHelper::FillRow(int32_t index, ui::Element* element) {
    if (auto* row = dynamic_cast<UI_ComPassLevel*>(element)) FillLevel(*row, index, false);
    if (auto* row = dynamic_cast<UI_ComExtraReward*>(element)) FillExtraReward(*row);
}

// Serves both the rows of the list and the pinned prize row. A pinned row never offers the
// purchase of a level and never shows itself as not reached through CtrlLvState, though its level
// bar still tells.
void BattlePassActivityHelper::FillLevel(UI_ComPassLevel& row, int32_t index, bool isPinned) {
    // The values are the page numbers of CtrlFirstOrLast, so their order must match its pages.
    enum class Place { First, Between, Last, Pinned };
    enum BarPage { NotReached, Reached = 2 };
    const bool isReached = index < Data().PassLevel();
    row.m_CtrlSingleTier->SetSelectedIndexSilently(Data().IsSingleTier());
    // The index equal to the pass level is the first level not yet reached. At level 7 the offer
    // stands on index 7, the row for level 8.
    row.m_CtrlShowPurchaseLevel->SetSelectedIndexSilently(!isPinned && index == Data().PassLevel());
    row.m_CtrlShowLevelBar->SetSelectedIndexSilently(0);
    row.m_CtrlLvState->SetSelectedIndexSilently(!isPinned && !isReached);
    row.m_BtnPurchaseLevel->OnClick().Set([] { BattlePassPurchaseLevelView::Show(); });

    // The order of the tests matters: a pinned row is Pinned even at either end, and in a pass of
    // one level that row is First, not Last.
    const Place place = isPinned                         ? Place::Pinned
                        : index == 0                     ? Place::First
                        : index + 1 == Data().MaxLevel() ? Place::Last
                                                         : Place::Between;
    Set(row.m_ComLevelBar->m_TxtLevel, index + 1);
    row.m_ComLevelBar->m_CtrlFirstOrLast->SetSelectedIndexSilently(static_cast<int>(place));
    row.m_ComLevelBar->m_CtrlState->SetSelectedIndexSilently(isReached ? Reached : NotReached);

    FillRewards(*row.m_ListFreeTier, index, PassTier::Free);
    FillRewards(*row.m_ListPaidTier1, index, PassTier::Junior);
    FillRewards(*row.m_ListPaidTier2, index, PassTier::Senior);
}

// Rewards are claimed per level and tier, so all cells of one list share the same claimed state.
void BattlePassActivityHelper::FillRewards(ui::List& list, int32_t index, PassTier tier) {
    enum RewardPage { Open, Claimable, Claimed };
    const bool isClaimed = Data().IsReceivedReward(index, tier);
    const auto fill = [&](UI_ComReward& cell, const Ref<StuffData>& reward) {
        // The inner reward takes no clicks, as the cell around it has its own handler.
        GeneralStuffShow::RefreshAsReward1(cell.m_GeneralRewardCom, reward, {.clickable = false});
        cell.m_CtrlUnlock->SetSelectedIndexSilently(!Data().IsPurchased(tier));
        // Looks at the level only, not at the purchase. At level 7 an unclaimed junior reward at
        // index 6 is Claimable even if the tier isn't bought; CtrlUnlock tells that part.
        cell.m_CtrlRewardedState->SetSelectedIndexSilently(isClaimed                    ? Claimed
                                                           : index < Data().PassLevel() ? Claimable
                                                                                        : Open);
        // A virtual list reuses its rows, so the handler is set again with the index and tier now
        // shown.
        cell.OnClick().Set(Bind(this, [this, index, tier, reward] { OnRewardClicked(index, tier, reward); }));
    };
    FillList<UI_ComReward>(&list, Data().RewardsOf(index, tier), fill);
}

// Claimed comes first, then claimable. What remains opens the item's details: after a tip if the
// level isn't reached, and without one if the level is reached but the reward still can't be
// received.
void BattlePassActivityHelper::OnRewardClicked(int32_t index, PassTier tier, const Ref<StuffData>& reward) {
    if (Data().IsReceivedReward(index, tier)) return MessageBoxView::ShowTips(MessageType::RewardHasReceived);
    if (Data().CanReceiveReward(index, tier)) return BattlePassController::Instance().RequestReward(index, tier);
    if (index >= Data().PassLevel()) MessageBoxView::ShowTips(MessageType::BattlePassRewardNotEnoughLevel);
    GeneralStuffShow::GeneralClickCallBack(reward);
}

void BattlePassActivityHelper::FillExtraReward(UI_ComExtraReward& row) {
    RefreshValues(row.m_TxtDesc, {{"num", Data().Define.MoreRewardNeedExp}, {"max", Data().Define.MoreRewardMaxNum}});
    row.m_CtrlCanReward->SetSelectedIndexSilently(Data().CanReceiveExtraReward());
    row.OnClick().Set(Bind(this, [this] {
        // Asked again at the click, because the pass may have changed since the row was drawn.
        if (Data().CanReceiveExtraReward())
            BattlePassController::Instance().RequestExtraReward();
        else
            BattlePassExtraRewardInfoView::Show();
    }));
}

// The next outstanding level below those on the screen.
void BattlePassActivityHelper::FillPrize() {
    const auto row = Com().GetChild<UI_ComPassLevel>("ComPrizeLevel");
    if (!row || !levelList_) return;
    const int32_t end = levelList_->LastIndex();
    const int32_t levels = Data().MaxLevel();
    // The extra reward row moves the end by one: with 50 levels, end must be above 50 if that row
    // exists, and at least 50 if not.
    const bool isAtEnd = end > levels || (Data().Define.MoreRewardMaxNum < 1 && end >= levels);
    const auto& all = Data().PassLevelDataList();
    // Starts two before the end of the view, so an end of 12 searches from index 10. At the end of
    // the list it starts at the level count, which skips the search and finds nothing.
    int32_t index = isAtEnd ? levels : std::max(0, end - 2);
    while (index < levels && !all[static_cast<size_t>(index)].Define.IsBestReward) index++;
    // True means that no prize is left to show. The row then keeps its old content.
    TrySelectPage(Com(), "CtrlShowPrizeLevel", index >= levels);
    if (index < levels) FillLevel(*row, index, true);
}

} // namespace
} // namespace client
