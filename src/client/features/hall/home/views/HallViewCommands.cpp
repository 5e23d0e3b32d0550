// The hall's view commands and model events, and the entries that they refresh.
#include "client/app/Stages.h"
#include "client/features/adventure/challenge/ChallengeEvents.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/pointsrace/PointsRaceEvents.h"
#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/views/ThemeActivityEntry.h"
#include "client/features/daily/battlepass/BattlePassController.h"
#include "client/features/daily/battlepass/views/BattlePassView.h"
#include "client/features/daily/dailysign/DailySignEvents.h"
#include "client/features/daily/idle/AfkEvents.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/hall/home/HallEvents.h"
#include "client/features/hall/home/HallFlowEvents.h"
#include "client/features/hall/home/HallUnlockers.h"
#include "client/features/hall/home/views/EntryList.h"
#include "client/features/hall/home/views/HallNavBar.h"
#include "client/features/hall/home/views/HallPages.h"
#include "client/features/hall/home/views/HallQuestBox.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "client/features/heroes/ascension/AscensionEvents.h"
#include "client/features/heroes/equipment/EquipmentEvents.h"
#include "client/features/heroes/retinues/RetinueEvents.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/stones/SkillStoneEvents.h"
#include "client/features/heroes/talents/TalentEvents.h"
#include "client/features/heroes/weapons/WeaponEvents.h"
#include "client/features/items/topbar/views/TopBar.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/festivalshop/FestivalShopController.h"
#include "client/features/shop/festivalshop/FestivalShopEvents.h"
#include "client/features/shop/festivalshop/views/FestivalShopView.h"
#include "client/features/shop/firstcharge/FirstChargeEvents.h"
#include "client/features/shop/gacha/GachaEvents.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/features/shop/store/StoreEvents.h"
#include "client/features/shop/wishes/WishEvents.h"
#include "client/features/social/chat/ChatEvents.h"
#include "client/services/ServiceEvents.h"
#include "client/session/SessionEvents.h"
#include "config/records/BattlePassDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/ModelEvent.h"
#include "ui/Hall.h"

#include <unordered_map>

namespace client {

// Most of these commands have no entry in the handler table of OnCmd. The hall takes them so that
// OnCmd can pass them on to its pages. Each key of that table also stands in this list, so a new
// handler needs its command here as well.
VIEW(HallView, UICMD::UnlockedNewAdventureLevel, UICMD::SwitchToPage, UICMD::ScrollToRegion,
     UICMD::AfkUnlockStateChanged, UICMD::RefreshChapterSelectorBtn, UICMD::PlayChapterSelectorBtnTransition,
     UICMD::ActivateHeroSuccess, UICMD::HeroUpgradeShow, UICMD::OnHeroEquipmentChanged, UICMD::SwitchFightingHero,
     UICMD::OnWeaponBagChange, UICMD::ClearEquipmentBagSelecte, UICMD::OnAbilityBagFocused, UICMD::AbilityFocusViewHide,
     UICMD::RefreshHeroInfo, UICMD::SwitchHeroTab, UICMD::PlayHeroAbilityTabUnlockTransition,
     UICMD::PlayHeroEquipTabUnlockTransition, UICMD::WeaponReplaceUnlockStateChanged,
     UICMD::WeaponStrUnlockStateChanged, UICMD::EquipStrUnlockStateChanged, UICMD::RefreshTalentView,
     UICMD::TalentActivated, UICMD::ResetTalent, UICMD::RefreshHeroItemRedPoint, UICMD::SetModelVisible,
     UICMD::RaceRoyalRewardInfoChanged, UICMD::RaceRoyalTimeEvent, UICMD::ElementRegionTimeEvent,
     UICMD::RefreshPublicTalent, UICMD::CheckHallViewAddFlow, UICMD::TryPlayUnlockFeatureShow,
     UICMD::RefreshChallengeBtnRedDot, UICMD::UpdateQuestGuideBox, UICMD::AfkRefreshProduction,
     UICMD::AfkAdAccelerateReady, UICMD::RefreshChatBtnRedDot, UICMD::StartPlayGachaAnim,
     UICMD::RefreshHallViewEntryList, UICMD::RefreshTerritoryMain, UICMD::HeroAbilityUnlockStateChanged,
     UICMD::ImproveUnlockStateChanged, UICMD::EquipUnlockStateChanged, UICMD::BtnLvUnlockStateChanged,
     UICMD::PlayHallViewPublicTalentUnlockTransition, UICMD::PlayHallViewChallengeUnlockTransition,
     UICMD::PlayHallViewHeroUnlockTransition, UICMD::PlayHallViewShopUnlockTransition,
     UICMD::PlayHallViewTerritoryUnlockTransition, UICMD::GetFirstGiftSuccess, UICMD::RefreshActivity,
     UICMD::RefreshHallViewFestivalShopEntry, UICMD::SkillFodderChanged, UICMD::SkillStoneEnhance,
     UICMD::OnHeroAttributeChanged, UICMD::RefreshRegionList, UICMD::GotQuickAscendResult,
     UICMD::RefreshHeroAbilityTabRedDot, UICMD::RefreshDailySignView, UICMD::OnHeroSkinChanged,
     UICMD::OnHeroSkinRedDotChanged, UICMD::OnHeroTestEntryUnlocked, UICMD::RefreshShop, UICMD::RefreshShopLabel,
     UICMD::ScrollToShopID, UICMD::ShopMainJumpTo, UICMD::SetWishList, UICMD::AFKEventStateChange,
     UICMD::HallViewTriggerGuideAndUnlockFeature, UICMD::PassDay, UICMD::RefreshGachaMainView,
     UICMD::OnGameFunctionStateChange, UICMD::SwitchHeroTabHeroID, UICMD::UpdateExposurePosition,
     UICMD::RefreshHallViewTopBar, UICMD::RefreshBtnRetinue, UICMD::OnActiveRetinueChange,
     UICMD::OnRequestWeaponChangeReplaceResponsed, UICMD::OnRequestWeaponChangeRestoreResponsed)

void HallView::OnCmd(const ViewCmd& cmd) {
    using enum HallNavItem;
    using Handler = std::function<void(HallView & hall, const ViewCmd& sent)>;
    // Wraps a method without parameters as a Handler and drops the command's arguments. The hall
    // is passed in at the time of the call and isn't captured, because the handler table is static
    // and outlives any single HallView.
    constexpr auto Call = [](void (HallView::*method)()) -> Handler {
        return [method](HallView& hall, const ViewCmd&) { (hall.*method)(); };
    };
    // Makes a handler that plays the unlock animation of one navigation button. For PublicTalent
    // the page's OnShow runs first, so the page is brought up to date before its button is
    // animated. The other pages go straight to the navigation bar.
    constexpr auto PlayUnlock = [](HallNavItem page) -> Handler {
        return [page](HallView& hall, const ViewCmd&) {
            if (page == PublicTalent) (*hall.pages_)[page].OnShow();
            hall.navBar_->PlayUnlock(page);
        };
    };
    // Commands that concern one page only are handled by that page.
    static const std::unordered_map<std::string_view, Handler> handlers = {
        {UICMD::SwitchToPage,
         [](HallView& hall, const ViewCmd& sent) {
             // The command carries two arguments: first the page, then whether to slide there. The
             // lock check is left to SwitchToPage, so a sender may ask for a locked page.
             hall.SwitchToPage(sent.Arg(UICMD::SwitchToPage), sent.Arg<1>(UICMD::SwitchToPage));
         }},
        {UICMD::CheckHallViewAddFlow, [](HallView&, const ViewCmd&) { BeginCheckHallViewFlow(); }},
        {UICMD::HallViewTriggerGuideAndUnlockFeature, Call(&HallView::TriggerGuideAndUnlockFeature)},
        {UICMD::TryPlayUnlockFeatureShow,
         [](HallView& hall, const ViewCmd&) {
             // NewFeatureUnlockController sends this when its conditions were checked again and
             // also when a batch left some shows unplayed. Either can change what IsShow and
             // GetWaitingPlayingUnlockFeature answer, so the hidden entries are refreshed as well
             // as the shows queued. The refresh goes through the FrameBatch instead of running
             // inside the command.
             hall.refreshUnlockables_.Request();
             QueueUnlockShows();
         }},
        {UICMD::PassDay, [](HallView&, const ViewCmd&) { AddAutoEject(); }},
        {UICMD::UpdateQuestGuideBox, [](HallView& hall, const ViewCmd&) { hall.questBox_->UpdateQuestGuideBox(); }},
        {UICMD::RefreshHallViewEntryList, Call(&HallView::RefreshHallEntryList)},
        {UICMD::GetFirstGiftSuccess, Call(&HallView::RefreshHallEntryList)},
        {UICMD::UpdateExposurePosition, Call(&HallView::RefreshHallEntryList)},
        {UICMD::RefreshActivity,
         [](HallView& hall, const ViewCmd&) {
             // A changed activity can concern the battle pass, the festival shops and both side
             // lists, and the command doesn't say which, so all of them are rebuilt from their
             // controllers.
             hall.RefreshBtnBattlePass();
             hall.RefreshBtnFestivalShop();
             hall.RefreshHallEntryList(); // the table decides which side the activities are on
         }},
        {UICMD::RefreshHallViewFestivalShopEntry, Call(&HallView::RefreshBtnFestivalShop)},
        {UICMD::BtnLvUnlockStateChanged, Call(&HallView::RefreshBtnLv)},
        {UICMD::RefreshHallViewTopBar, [](HallView& hall, const ViewCmd&) { hall.TopBar()->RefreshToken(); }},
        {UICMD::OnAbilityBagFocused,
         [](HallView& hall, const ViewCmd& sent) {
             // The argument is turned round: true hides the button group, and false brings it
             // back.
             hall.main_->m_BtnGroup->SetVisible(!sent.Arg(UICMD::OnAbilityBagFocused));
         }},
        {UICMD::StartPlayGachaAnim,
         [](HallView& hall, const ViewCmd&) { hall.main_->m_ctrlPlayGachaAnim->SetSelectedIndex(1); }},
        {UICMD::PlayHallViewTerritoryUnlockTransition,
         [](HallView& hall, const ViewCmd&) { hall.main_->m_CtrlShowTerritory->SetSelectedIndex(1); }},
        {UICMD::PlayHallViewShopUnlockTransition, PlayUnlock(Shop)},
        {UICMD::PlayHallViewHeroUnlockTransition, PlayUnlock(Hero)},
        {UICMD::PlayHallViewChallengeUnlockTransition, PlayUnlock(Challenge)},
        {UICMD::PlayHallViewPublicTalentUnlockTransition, PlayUnlock(PublicTalent)},
    };

    // The pages get each command before the hall acts on it, including the commands that the hall
    // handles itself. For SwitchToPage this means that the pages have seen the command before the
    // switch starts.
    pages_->ForEach({Shop, Adventure, Hero, PublicTalent, Challenge}, [&](HallPage& page) { page.OnCmd(cmd); });
    // A command without an entry isn't an error. It has done its work once the pages have had it.
    if (const auto handler = handlers.find(cmd.Cmd); handler != handlers.end()) handler->second(*this, cmd);
}

// The top bar follows the tokens by itself.
void HallView::OnModelChangedEvent(const ModelEventArgs& args) {
    using enum HallNavItem;
    // The pages get each model event, whatever its ID. The early return below limits only the
    // hall's own parts.
    pages_->ForEach({Hero, Challenge, PublicTalent, Shop, Adventure},
                    [&](HallPage& page) { page.OnModelChangedEvent(args); });
    // Of the hall's own parts, only the quest box and the battle pass entry are refreshed from
    // here, and only when the character's level changes. A part that depends on another event
    // needs its own branch before this return.
    if (args.EventID != ModelEvent::OnCharacterLvChanged) return;
    questBox_->Refresh();
    RefreshBtnBattlePass();
}

// Everything that is hidden or locked until a feature opens and its show has played.
void HallView::RefreshUnlockables() {
    // Each step reads the unlock state anew and sets the result outright, so the method can run at
    // any time and any number of times. RefreshBtnLv also refreshes the quest box, so that needs
    // no step here.
    navBar_->RefreshLocks();
    RefreshBtnLv();
    RefreshBtnTerritory();
    RefreshHallEntryList();
}

// Rebuilds both side lists. The left one must end above the "previousBtn" of the adventure page,
// so its limit is measured again each time: with the button's top at y 900 the list ends at 880.
// If the page has no such child, the earlier limit stays. The limit is set before RefreshView so
// that the new layout already keeps to it.
void HallView::RefreshHallEntryList() {
    constexpr float Gap = 20;
    if (const ui::Element* previous = pages_->ComponentOf(HallNavItem::Adventure).GetChild("previousBtn"))
        leftEntries_->SetBottomLimit(previous->TopLeft().y - Gap);
    leftEntries_->RefreshView();
    rightEntries_->RefreshView();
}

// Shows the level button only after its unlock show is over. While the show waits or plays, IsShow
// is true and hides the button. While its condition isn't met, the show is still in the
// controller's locked list, so GetFirstTimeUnlockState is false unless a mark exists. Once the
// show is recorded, both tests let the button through.
void HallView::RefreshBtnLv() {
    const NewFeatureUnlockController& shows = NewFeatureUnlockController::Instance();
    const auto unlocker = UnlockManager::Instance().GetUnlocker<HallViewItemUnlocker>();
    // A missing unlocker counts as locked. The bool then serves as the page index: 0 hides the
    // button and 1 shows it.
    const bool isShown = unlocker && unlocker->BtnLvUnlockState && !shows.IsShow("AdventureLvEntry") &&
                         shows.GetFirstTimeUnlockState(UnlockFeature::AdventureLvEntry);
    main_->m_CtrlBtnLvUnlock->SetSelectedIndex(isShown);
    questBox_->Refresh();
}

// An open gate isn't enough: while the unlock show waits or plays, the button stays hidden so that
// the show can reveal it. The command PlayHallViewTerritoryUnlockTransition sets the same
// controller to 1 without these checks, since the feature still counts as playing at that moment.
void HallView::RefreshBtnTerritory() {
    const bool isShown =
        LockGate::Of(Feature::Territory).IsOpen() &&
        !NewFeatureUnlockController::Instance().GetWaitingPlayingUnlockFeature(UnlockFeature::Territory);
    main_->m_CtrlShowTerritory->SetSelectedIndex(isShown);
}

// Gathers one entry for each festival shop that the controller reports. Each click handler holds
// its own Ref to the shop's data, so it doesn't depend on the loop variable or on the controller's
// list.
void HallView::RefreshBtnFestivalShop() {
    std::vector<ui::Hall::UI_BtnFestivalShopEntry::Shop> shops;
    for (const Ref<FestivalShopData>& data : FestivalShopController::Instance().GetAllFestivalShopData())
        shops.push_back({data->FestivalShopModule, [data] { FestivalShopView::Show(*data); }});
    // This has to read the list before the next line moves it away. An empty list hides the
    // button, and it's still handed over so that the button drops the shops of an earlier call.
    main_->m_CtrlShowFestivalShop->SetSelectedIndex(!shops.empty());
    main_->m_BtnFestivalShop->Refresh(std::move(shops));
}

// Two switches decide about this entry. The controller on the main component tells whether a pass
// is active at all, and the feature's gate then decides whether the entry itself is visible.
// Without an active pass the method stops early and leaves the old texts in place, hidden by the
// first switch.
void HallView::RefreshBtnBattlePass() {
    const Ref<BattlePassData> data = BattlePassController::Instance().ActiveBattlePassData();
    main_->m_CtrlShowBattlePassEntry->SetSelectedIndex(data != nullptr);
    if (!data) return;
    const ActivityModuleBattlePass& pass = *data->BattlePassModule;
    const auto& entry = main_->m_BtnBattleEntry;
    const bool isOpen = LockGate::Of(Feature::BattlePassEntry).IsOpen();
    entry->m_CtrlType->SetSelectedIndex(isOpen);
    entry->SetVisible(isOpen);
    entry->m_TxtName->SetText(LocalizedStr(pass.Define.Name));
    entry->m_TxtLv->SetText(std::to_string(pass.PassLevel()));
    // The maximum is kept at 1 or more, so that the bar has a range even where the level needs no
    // experience: 0 becomes 1, while 300 stays 300.
    entry->m_ExpBar->SetMax(std::max(1, pass.CurLevelMaxExp()));
    entry->m_ExpBar->SetValue(pass.PassExp());
    entry->m_ctrlRedPoint->SetSelectedIndex(pass.GetRedDotState());
    // Set, not add: this method runs again with each activity refresh and each new character
    // level, and one click should open the view once.
    entry->OnClick().Set(&BattlePassView::ShowFromEntry);
}

} // namespace client
