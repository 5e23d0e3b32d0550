/*
 * Sells a paid tier or further levels of the battle pass and explains its extra rewards, in three
 * windows with a common base. Each Show goes through Open, which shows a tip instead if no pass is
 * active. The base's OnShow then stores the pass, so a derived OnShow must call it before using
 * Pass(). When the activity is refreshed, the base takes the new pass or closes the window. Both
 * purchase windows look up their widgets in OnBind, before OnShow fills them.
 */
#include "client/features/daily/battlepass/views/BattlePassPopups.h"

#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/daily/battlepass/BattlePassController.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/shop/purchase/Tips.h"
#include "client/features/shop/purchase/views/ButtonPurchase.h"
#include "client/features/shop/store/ShopController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/BattlePassDefine.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattlePass.h"

#include <algorithm>

namespace client {

using config::MessageType;
using config::Token;
using UiToolkitExtension::RefreshValue;

// The command named here is the one that BattlePassPopup::OnCmd acts on.
VIEW(BattlePassPurchaseView, UICMD::RefreshActivity)
VIEW(BattlePassPurchaseLevelView, UICMD::RefreshActivity)
VIEW(BattlePassExtraRewardInfoView, UICMD::RefreshActivity)

namespace {

// Null, after a tip, if the pass has ended.
Ref<ActivityModuleBattlePass> ActivePass() {
    const Ref<BattlePassData> pass = BattlePassController::Instance().ActiveBattlePassData();
    if (pass) return pass->BattlePassModule;
    MessageBoxView::ShowTips(MessageType::ActivityEnd);
    return nullptr;
}

// The parameters reach the window by position, as Param<PassTier>(0) reads the tier. The pass is
// not among them: OnShow looks it up again.
template <class View>
void Open(const auto&... params) {
    if (ActivePass()) UIManager::Instance().Show<View>(params...);
}

} // namespace

void BattlePassPopup::OnShow() {
    // Pass() dereferences this without a check. Open has already made sure that a pass is active.
    pass_ = ActivePass();
}

void BattlePassPopup::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd != UICMD::RefreshActivity) return;
    // Asks the controller directly and not through ActivePass, so the window closes without a tip
    // of its own.
    if (const Ref<BattlePassData> pass = BattlePassController::Instance().ActiveBattlePassData())
        pass_ = pass->BattlePassModule;
    else
        CloseSelf();
}

// --- a tier

void BattlePassPurchaseView::Show(PassTier tier) {
    Open<BattlePassPurchaseView>(tier);
}

void BattlePassPurchaseView::OnBind(ui::Component& pane) {
    BattlePassPopup::OnBind(pane);
    main_ = pane.As<ui::BattlePass::UI_BattlePassPurchaseView>();
}

void BattlePassPurchaseView::OnShow() {
    BattlePassPopup::OnShow();
    tier_ = Param<PassTier>(0);
    // The first list is what the tier gives at once, the second what it gives later. At level 7 of
    // 50 they cover indexes 0 to 6 and 7 to 49, so no level is in both.
    GeneralStuffShow::FillRewards(main_->m_ListReward, RewardsBetween(0, Pass().PassLevel()));
    GeneralStuffShow::FillRewards(main_->m_ListUnlock, RewardsBetween(Pass().PassLevel(), Pass().MaxLevel()));

    const std::string privilege = Pass().PrivilegeName(tier_);
    main_->m_CtrlTier->SetSelectedIndex(tier_ == PassTier::Senior);
    main_->m_CtrlHasPreview->SetSelectedIndex(!privilege.empty());
    RefreshValue(main_->m_TxtPreview, "desc", privilege);

    // Without coins the whole bar is hidden, since it would have nothing else to show.
    const bool hasCoins = TokenController::Instance().GetToken(Token::VorlaCoin) > 0;
    TopBar()->SetVisible(hasCoins);
    if (hasCoins) TopBar()->InitAsToken({Token::VorlaCoin});
    TopBar()->RefreshView();
    if (const auto commodity = Pass().TierCommodity(tier_))
        ActivityRefreshHelper::RefreshAsBtnBuyPassTier(*main_->m_BtnPurchase, commodity.Get(),
                                                       Bind<&BattlePassPurchaseView::Purchase>(this));
}

// The range excludes end, and is empty if first is not below it. Rewards already received are left
// out, and the rest are combined over all levels before sorting.
StuffData::Stuffs BattlePassPurchaseView::RewardsBetween(int32_t first, int32_t end) const {
    StuffData::Stuffs rewards;
    for (int32_t index = first; index < end; index++)
        if (!Pass().IsReceivedReward(index, tier_))
            StuffFactory::CombineInPlace(rewards, Pass().RewardsOf(index, tier_));
    return GeneralStuffShow::GeneralSortList(rewards);
}

void BattlePassPurchaseView::Purchase() {
    // The pass may have ended while the window was open, so it is looked up again; ActivePass then
    // shows the tip. A pass without a commodity for the tier ends here silently.
    const Ref<ActivityModuleBattlePass> pass = ActivePass();
    const Maybe<Commodity> commodity = pass ? pass->TierCommodity(tier_) : nullptr;
    if (!commodity) return;
    // The tier counts as bought even if the window has closed by then.
    const auto onPurchased = [tier = tier_, view = WeakRef<BattlePassPurchaseView>(this)](const auto& items) {
        // The reference is weak, so a pending purchase doesn't keep the window alive. The window
        // closes before the rewards are shown.
        if (view && view->IsActive()) view->CloseSelf();
        BattlePassController::Instance().OnTierPurchased(tier);
        RewardFlow::Show(items);
    };
    const PurchaseFailedReason reason = ShopController::Instance().Purchase(*commodity, 0, onPurchased);
    // This is the answer Purchase gives at once; the bought items arrive through onPurchased.
    if (reason != PurchaseFailedReason::None) Tips::ShowTips(reason, commodity, 0);
}

// --- levels

void BattlePassPurchaseLevelView::Show() {
    Open<BattlePassPurchaseLevelView>();
}

void BattlePassPurchaseLevelView::OnBind(ui::Component& pane) {
    BattlePassPopup::OnBind(pane);
    main_ = pane.As<ui::BattlePass::UI_BattlePassPurchaseLevelView>();
    constexpr float Radius = 5;
    // The result goes back to the buttons: false tells them that a limit was hit.
    const auto change = [this](int32_t step) { return ChangeBy(step); };
    buttons_.Attach(main_->m_BtnReduce, main_->m_BtnAdd, change, HoldPace::ByLevel, Radius);
    main_->m_BtnPurchase->OnClick().Set(Bind<&BattlePassPurchaseLevelView::Purchase>(this));
}

void BattlePassPurchaseLevelView::OnShow() {
    BattlePassPopup::OnShow();
    // A window shown again starts from one level, and Refresh below already needs the value.
    addLevel_ = 1;
    TopBar()->InitAsToken({Token::Gem});
    TopBar()->RefreshView();
    Refresh();
}

// Stops at the limits, and shows a tip there, once for each hold.
bool BattlePassPurchaseLevelView::ChangeBy(int32_t step) {
    const int32_t wanted = addLevel_ + step;
    const int32_t most = Pass().MaxLevel() - Pass().PassLevel();
    // At level 45 of 50, most is 5: a step of 10 from 4 wants 14, is cut to 5, shows the tip and
    // returns false. At the last level most is 0, and the inner max keeps the upper bound from
    // falling below the lower one, which std::clamp requires.
    addLevel_ = std::clamp(wanted, 1, std::max(1, most));
    if (wanted != addLevel_)
        MessageBoxView::ShowTips(step > 0 ? MessageType::BattlePassPurchaseMaxLevel
                                          : MessageType::BattlePurchaseMinLevel);
    Refresh();
    return wanted == addLevel_;
}

void BattlePassPurchaseLevelView::Refresh() {
    const int32_t level = Pass().PassLevel();
    StuffData::Stuffs rewards;
    // Adding 3 levels at level 45 covers indexes 45 to 47, which are levels 46 to 48. The limit
    // matters at the last level, where addLevel_ is still 1 and the index would run past the end.
    // Only tiers already bought count.
    for (int32_t index = level; index < std::min(level + addLevel_, Pass().MaxLevel()); index++)
        for (const PassTier tier : PassTiers)
            if (Pass().IsPurchased(tier)) StuffFactory::CombineInPlace(rewards, Pass().RewardsOf(index, tier));
    GeneralStuffShow::FillRewards(main_->m_ListReward, GeneralStuffShow::GeneralSortList(rewards));

    RefreshValue(main_->m_TxtPreivewLevel, "num", level + addLevel_);
    RefreshValue(main_->m_TxtPurchaseDes, "num", addLevel_);
    // Both step buttons get page 1 at their limit. At level 45 of 50 this happens with 5 added
    // levels.
    main_->m_BtnAdd->m_CtrlType->SetSelectedIndex(level + addLevel_ >= Pass().MaxLevel());
    main_->m_BtnReduce->m_CtrlType->SetSelectedIndex(addLevel_ == 1);
    main_->m_BtnPurchase->As<ui::General::UI_ButtonPurchase>()->RefreshView(
        *StuffFactory::GenerateToken(Token::Gem, Pass().GetTotalCostGem(addLevel_)));
}

void BattlePassPurchaseLevelView::Purchase() {
    // addLevel_ is never below 1, so it can't show that nothing is left to buy.
    if (Pass().IsMaxLevel()) return MessageBoxView::ShowTips(MessageType::BattlePassPurchaseMaxLevel);
    // Worked out in the same way as the price on the button in Refresh, so the two agree.
    const int32_t price = Pass().GetTotalCostGem(addLevel_);
    if (!TokenController::Instance().IsTokenEnough(Token::Gem, price))
        return MessageBoxView::ShowTips(MessageType::ShopPurchaseTokenNotEnough,
                                        StuffFactory::GenerateToken(Token::Gem, price)->Name());
    // Closing is handed over as the callback, so the window stays open while the request is under
    // way.
    BattlePassController::Instance().RequestPurchaseLevel(addLevel_,
                                                          Bind<&BattlePassPurchaseLevelView::CloseSelf>(this));
}

// --- extra rewards

void BattlePassExtraRewardInfoView::Show() {
    Open<BattlePassExtraRewardInfoView>();
}

void BattlePassExtraRewardInfoView::OnShow() {
    BattlePassPopup::OnShow();
    const auto main = ContentPanel()->As<ui::BattlePass::UI_BattlePassExtraRewardInfoView>();
    RefreshValue(main->m_TxtDes, "num", Pass().Define.MoreRewardNeedExp);
    // A copy, so that the last tier can be dropped for a single-tier pass. This relies on
    // PassTiers ending with the senior tier.
    std::vector<PassTier> tiers(PassTiers.begin(), PassTiers.end());
    if (Pass().IsSingleTier()) tiers.pop_back();
    FillList<ui::BattlePass::UI_ComExtraInfo>(main->m_ListPreview, tiers, [&](auto& row, PassTier tier) {
        GeneralStuffShow::FillRewards(row.m_ListReward, Pass().ExtraRewardsOf(tier));
        // The tier's value is used as the page number, so the order of the enum must match the
        // pages.
        row.m_CtrlType->SetSelectedIndex(static_cast<int>(tier));
        row.m_CtrlLocked->SetSelectedIndex(Pass().IsPurchased(tier));
    });
}

} // namespace client
