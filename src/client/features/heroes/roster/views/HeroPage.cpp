/*
 * Runs the hall's hero page: the list of heroes, the model of the selected one and the Ability,
 * Equip and Improve tabs. The selection lives in HeroController and Selected() looks it up again
 * on each call, so a method changes the selection first and redraws afterwards. Appear sets
 * isInSight_, without which tabs, attributes and model aren't drawn, and OnPageLeft clears it.
 * RefreshHeroInfo redraws the whole page; commands and model events either redraw a part at once
 * or ask through refresh_. Tracking of one tab ends when another tab or hero is chosen.
 */
#include "client/features/heroes/roster/views/HeroPage.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/hall/home/views/RedDotBinding.h"
#include "client/features/heroes/ascension/AscensionEvents.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/equipment/EquipData.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/equipment/EquipmentEvents.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/retinues/RetinueEvents.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/roster/HeroUnlockShows.h"
#include "client/features/heroes/roster/HeroUnlockers.h"
#include "client/features/heroes/roster/views/AbilityTab.h"
#include "client/features/heroes/roster/views/EquipmentTab.h"
#include "client/features/heroes/roster/views/HeroParts.h"
#include "client/features/heroes/roster/views/ImproveTab.h"
#include "client/features/heroes/stones/SkillStoneEvents.h"
#include "client/features/heroes/talents/TalentEvents.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/heroes/weapons/WeaponEvents.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/topbar/views/TopBar.h"
#include "client/features/progress/guide/GuideEvents.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/views/QuestGuideView.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DataTableManager.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroGrowDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/reddot/RPath.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <unordered_map>

namespace platform::ui::Hero {

using namespace client;
using config::Attribute;

COMPONENT(UI_HeroMain)

namespace {

constexpr HeroWndTab AllTabs[] = {HeroWndTab::Ability, HeroWndTab::Equip, HeroWndTab::Improve};
constexpr int32_t CappedBySleepLevelText = 46193;
// The same order as in AttributesOf and AttributeCells, which are matched by index: entry 1 is
// attack in all three. Change them together.
constexpr Attribute ShownAttributes[] = {Attribute::MaxHP, Attribute::Attack, Attribute::Armor};

std::array<PlayerPropertyData, 3> AttributesOf(const HeroData& hero) {
    return {AttributeUtility::GetHeroMaxHP(hero.ID), AttributeUtility::GetHeroAtk(hero.ID),
            AttributeUtility::GetHeroArmor(hero.ID)};
}

} // namespace

// --- life cycle

void UI_HeroMain::Init() {
    m_ListHero->SetVirtual();
    m_ListHero->SetItemRenderer(Bind<&UI_HeroMain::HeroListItemRenderer>(this));
    // The hero is read from the clicked cell, where the renderer put it, so the handler doesn't
    // depend on the index or on the sorting.
    m_ListHero->OnClickItem().Set(
        Bind(this, [this](EventContext& context) { OnHeroItemClicked(context.Data<UI_HeroItem>()->CurHeroID); }));
    // The pinned markers are placed by hand, so each scroll has to move them along with their
    // heroes.
    m_ListHero->OnScroll().Add(Bind<&UI_HeroMain::PlacePins>(this));
    m_ListHero->ScrollPane()->SetClickWhileScrolling(true);
    for (const WndTab tab : AllTabs) {
        Tab(tab).Init();
        // Gives each button the look of its own tab; which one is selected is a separate state.
        SelectPage(TabButton(tab).m_CtrlTab, tab);
        TabButton(tab).SetChangeStateOnClick(false); // SwitchTab selects it
        TabButton(tab).OnClick().Set(Bind(this, [this, tab] { OnTabClicked(tab); }));
    }
    for (size_t i = 0; i < std::size(ShownAttributes); i++)
        AttributeCells()[i]->m_miniIcon->SetUrl(
            ItemUtility::GetAttributeIconURL(ShownAttributes[i], IconType::MiniIcon));
    m_ComMaxLv->OnClick().Set([] {
        client::QuestGuideView::Show();
        // The tip is for a cap that can still rise. With a cap of 40 out of 60 it appears, and at
        // 60 out of 60 only the quest guide opens.
        if (HeroData::HeroMaxLevel() < HeroData::TotalMaxLevel())
            client::MessageBoxView::ShowTips(LocalizedStr(CappedBySleepLevelText));
    });
    stand_.Init(m_Model->m_Model, m_Touch);
    InitEntries();

    const auto onDot = Bind(this, [this](IRedPoint*) { RefreshAbilityTabRedDot(); });
    // Both paths lead to the same refresh, because the button shows one dot chosen from the two.
    // The Equip button has a single path and is bound to it directly.
    for (const std::string_view path : {RPath::HallHeroBtn_TabAbility_Strong, RPath::HallHeroBtn_TabAbility_New})
        events_.Add(RedPointController::Instance().Subscribe(path, onDot));
    events_.Add(BindRedDot(RPath::HallHeroBtn_TabEquip, m_BtnEquip->m_CtrlRedDot));
    events_.Add(EventDispatcher::Listen(GuideEventDef::GuideHeroCtrl, Bind<&UI_HeroMain::TriggerHeroController>(this)));
    // Goes through refresh_ and not straight to RefreshHeroInfo, which cancels a request that is
    // still pending when it runs.
    events_.Add(
        EventDispatcher::Listen(EventDef::HeroUpgrade, Bind(this, [this](int32_t, int32_t) { refresh_.Request(); })));
}

void UI_HeroMain::UnInit() {
    // Ends the subscriptions collected in Init, then the pending refresh, before the model is
    // cleared.
    events_.End();
    refresh_.Cancel();
    stand_.Clear();
}

void UI_HeroMain::OnShow() {
    // The selection goes back to the fighting hero before RefreshHeroInfo, which draws whoever is
    // selected.
    HeroController::Instance().SetCurSelectedHero(HeroController::Instance().FightHeroID());
    RefreshTabButtons();
    RefreshBtnRetinue();
    if (isInSight_) RefreshHeroInfo();
}

void UI_HeroMain::OnHide() {
    levelUpEffect_.Clear();
    for (const WndTab tab : AllTabs) Tab(tab).Hide();
}

bool UI_HeroMain::IsEntered() {
    const auto hall = HallView::Current();
    // There may be no hall view at all, which counts as not entered.
    return hall && hall->CurItem() == HallNavItem::Hero;
}

// When it comes into view, and when it is entered without sliding.
void UI_HeroMain::Appear() {
    // The first call sets the flag and does the work; further calls return until OnPageLeft clears
    // it. The flag has to be up before the lines below, since RefreshTab, RefreshAttrPanel and
    // ShowModel do nothing without it.
    if (std::exchange(isInSight_, true)) return;
    ResetCurSelectedTab();
    RefreshHeroInfo();
    // Comes after RefreshHeroInfo, which fills the list of IDs that LocateHero searches.
    if (const HeroData* hero = Selected()) LocateHero(hero->ID);
    ShowModel(true);
}

void UI_HeroMain::OnPageEntered(HallNavItem previous) {
    Appear();
    const HeroData* hero = Selected();
    // Coming from the hero page itself is no new visit, so the top bar and the tracking are left
    // alone.
    if (!hero || previous == HallNavItem::Hero) return;
    if (IsUnlocked(WndTab::Improve) && HallView::Current())
        HallView::Current()->GetTopBar()->InitBar(
            {StuffFactory::GenerateFodder(HeroDataHelper::GetHeroExpCostFodderID(hero), 0),
             StuffFactory::GenerateToken(config::Token::Gem, 0), StuffFactory::GenerateToken(config::Token::Gold, 0)},
            false);
    HeroController::Instance().TrackEnterHeroUI();
    HeroController::Instance().TrackViewHero();
    TrackEnterTab();
    // Unlock animations wait until the page is entered; while it is only sliding into view,
    // SwitchTab holds them back as well.
    PlayPendingUnlocks();
}

void UI_HeroMain::OnPageLeft() {
    isInSight_ = false;
    // Leaving may cut off the filling of the experience bar. If the flag stayed up, RefreshExp
    // would go on skipping the bar on the next visit.
    isFillingExp_ = false;
    SendViewCmd(UICMD::ClearEquipmentSelectionsAll);
    HeroController& heroes = HeroController::Instance();
    heroes.TrackLeaveHeroUI();
    // Has to come before the selection changes in the next line, because the level reported is
    // that of the hero just viewed. No tab is kept open, so all three are ended.
    TrackLeaveTabs(Selected() ? Selected()->Level : 0, false);
    heroes.SetCurSelectedHero(heroes.FightHeroID());
}

// Another window may have borrowed the model.
void UI_HeroMain::OnHallResume() {
    RefreshHeroStoryBtn();
    stand_.SetVisible(true);
    // The model takes its stance only if the Ability tab is open for an activated hero.
    ShowModel(HoldsWeapon());
    // Does nothing if another tab is open, since RefreshTab draws only the current one.
    RefreshTab(WndTab::Ability);
}

void UI_HeroMain::ReturnFromRun(config::PlayMode) {
    // SwitchToHero ignores an ID that it can't find, and then the selection stays as it was.
    SwitchToHero(HeroController::Instance().TestFightHeroID);
}

HeroTab& UI_HeroMain::Tab(WndTab tab) const {
    if (tab == WndTab::Equip) return *m_EquipmentTab;
    if (tab == WndTab::Improve) return *m_ImproveTab;
    // Ability is the fallback for whatever isn't one of the two tabs above.
    return *m_AbilityTab;
}

UI_BtnTab& UI_HeroMain::TabButton(WndTab tab) const {
    return *(tab == WndTab::Equip ? m_BtnEquip : tab == WndTab::Improve ? m_BtnImprove : m_BtnAbility);
}

HeroViewUnlocker& UI_HeroMain::Unlocker() {
    return *UnlockManager::Instance().GetUnlocker<HeroViewUnlocker>();
}

bool UI_HeroMain::IsUnlocked(WndTab tab) {
    const HeroViewUnlocker& states = Unlocker();
    return tab == WndTab::Equip     ? states.EquipUnlockState
           : tab == WndTab::Improve ? states.ImproveUnlockState
                                    : states.AbilityUnlockState;
}

HeroData* UI_HeroMain::Selected() {
    return HeroController::Instance().CurSelectedHeroData().Get();
}

// --- the heroes

// Owned heroes first.
void UI_HeroMain::RefreshHeroListData() {
    heroIDSet_.clear();
    // Rows marked as not visible never enter the list, so they can't be clicked or located.
    for (const config::HeroDefine& row : config::DataTableManager::Instance().ConfigData()->Hero)
        if (row.IsVisible) heroIDSet_.push_back(row.ID);
    std::ranges::sort(heroIDSet_, {}, [](int32_t id) {
        const Maybe<HeroData> hero = HeroController::Instance().TryGetHeroData(id);
        // False sorts before true, so activated heroes lead and each group is ordered by ID: with
        // 3 and 7 owned and 1 not, the order is 3, 7, 1.
        return std::pair(!HeroDataHelper::IsActivated(hero), id);
    });
    // Set after sorting, because the renderer reads heroIDSet_ by index.
    m_ListHero->SetNumItems(static_cast<int>(heroIDSet_.size()));
}

void UI_HeroMain::HeroListItemRenderer(int index, Element* item) {
    UI_HeroItem& cell = *item->As<UI_HeroItem>();
    cell.Refresh(heroIDSet_.at(static_cast<size_t>(index)));
    const HeroData* selected = Selected();
    const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(cell.CurHeroID);
    // Selection and red dot are set for each cell drawn, in both states, so a cell used again for
    // another hero doesn't keep the old marks.
    SelectPage(cell.m_CtrlSelect, selected && selected->ID == cell.CurHeroID);
    SelectPage(cell.m_CtrlRedDot, hero && HasRedDot(*hero));
}

bool UI_HeroMain::HasRedDot(const HeroData& hero) {
    const HeroController& heroes = HeroController::Instance();
    // A hero that isn't activated has one reason for a dot, that it can be activated; none of the
    // checks below apply to it.
    if (!hero.IsActivated()) return HeroDataHelper::CanActivate(&hero);
    // The number of awakenings done is also the index of the next one: with 2 done, index 2 is the
    // third.
    const auto awakened = static_cast<int32_t>(hero.AwakenedList.size());
    if (IsUnlocked(WndTab::Improve) && heroes.CanAwaken(hero, awakened)) return true;
    // From here on the hints concern the hero that fights; other heroes get a dot for activation
    // or awakening only.
    if (hero.ID != heroes.FightHeroID()) return false;
    if (IsUnlocked(WndTab::Equip) && heroes.HasFreeEquip(hero.ID)) return true;
    // Things to strengthen are marked in the list only while another hero is selected.
    if (const HeroData* selected = Selected(); selected && selected->ID != hero.ID) {
        const Ref<Weapon> weapon = hero.CurEquippedWeapon();
        if (heroes.HasCanStrengthenEquip(hero.ID) || (weapon && weapon->CanStrengthen())) return true;
    }
    return RedPointController::Instance().IsActive(RPath::HallHeroBtn_TabAbility) ||
           HeroController::HasAnyRetinueRedPoint();
}

void UI_HeroMain::OnHeroItemClicked(int32_t heroID) {
    HeroController& heroes = HeroController::Instance();
    const HeroData* old = Selected();
    // A click on the selected hero changes nothing, so it neither restarts the model nor counts as
    // another view.
    if (old && old->ID == heroID) return;
    // Read before the selection changes, because the tracking below reports the level of the hero
    // that is being left.
    const int32_t oldLevel = old ? old->Level : 0;
    heroes.SetCurSelectedHero(heroID);
    heroes.TrackViewHero();
    TrackLeaveTabs(oldLevel, false);
    // Tabs belong to activated heroes; for others the introduction is shown and no tab visit
    // begins.
    if (Selected()->IsActivated()) TrackEnterTab();
    m_ChangeRole->Play();
    RefreshHeroInfo();
    ShowModel(HoldsWeapon());
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

void UI_HeroMain::SwitchToHero(int32_t heroID) {
    if (!HeroController::Instance().TryGetHeroData(heroID)) return;
    HeroController::Instance().SetCurSelectedHero(heroID);
    // Set by hand so that the refresh and the model below aren't skipped if the page hasn't
    // appeared yet. A later Appear then returns at once and keeps this hero and the current tab.
    isInSight_ = true;
    RefreshHeroInfo();
    ShowModel(true);
    LocateHero(heroID);
}

void UI_HeroMain::LocateHero(int32_t heroID) {
    const auto found = std::ranges::find(heroIDSet_, heroID);
    // A hero that isn't in the list, such as one that isn't visible, leaves the scroll position
    // alone.
    if (found != heroIDSet_.end()) m_ListHero->ScrollToMiddleView(static_cast<int>(found - heroIDSet_.begin()));
}

void UI_HeroMain::PinAboveHero(Element* marker, int32_t heroID) {
    // A guide can ask for a pin before the page was ever drawn, and the index below needs the
    // sorted IDs.
    if (heroIDSet_.empty()) RefreshHeroListData();
    const auto index = static_cast<int>(std::ranges::find(heroIDSet_, heroID) - heroIDSet_.begin());
    if (!m_ListHero->ScrollToView(index)) return;
    const Element& cell = *m_ListHero->GetItem(index);
    // A marker has one pin at most, so its old place goes first; pins whose marker no longer
    // exists are dropped on the way.
    std::erase_if(pins_, [marker](const auto& pin) { return !pin.first || pin.first == marker; });
    // The place is stored relative to the list's content, so scrolling doesn't change it. A cell
    // centred at 300 with the list scrolled by 500 is stored as 800; after scrolling to 650,
    // PlacePins puts the marker at 150.
    pins_.emplace_back(marker, cell.LocalTo(m_ListHero, {cell.Width() / 2, 0}).x + m_ListHero->ScrollPane()->PosX());
    PlacePins();
}

void UI_HeroMain::PlacePins() {
    for (const auto& [marker, place] : pins_)
        if (marker && marker->Parent())
            marker->SetX(m_ListHero->LocalTo(marker->Parent(), {place - m_ListHero->ScrollPane()->PosX(), 0}).x);
}

void UI_HeroMain::TriggerHeroController(int32_t heroID, int32_t ctrlIdx) {
    m_CtrlGuideActiveHero->SetSelectedIndex(ctrlIdx);
    PinAboveHero(m_GuideActiveHero, heroID);
}

// --- the tabs

void UI_HeroMain::RefreshTabButtons() {
    const auto show = ShowSysManager::Instance().TryGetSys<HeroTabUnlockShow>();
    for (const WndTab tab : AllTabs) {
        // A tab unlocked for the first time still looks locked until its animation has been
        // played, otherwise the animation would open something already open. Improve has no such
        // state here.
        const bool isPending = show && ((tab == WndTab::Ability && show->AbilityTabFirstTimeUnlocked) ||
                                        (tab == WndTab::Equip && show->EquipTabFirstTimeUnlocked));
        SelectPage(TabButton(tab).m_CtrlUnlockState, !IsUnlocked(tab) || isPending);
        SelectPage(TabButton(tab).m_CtrlUnlockImprove, IsUnlocked(WndTab::Improve));
    }
    SelectPage(m_CtrlUnlockImprove, IsUnlocked(WndTab::Improve));
}

void UI_HeroMain::PlayUnlock(WndTab tab) {
    GAME_LOG_T("功能解锁", tab == WndTab::Equip ? "播放装备标签解锁动画" : "播放能力标签解锁动画");
    // Leaves the locked look before the animation starts.
    TabButton(tab).m_CtrlUnlockState->SetSelectedIndex(0);
    TabButton(tab).m_Unlock->Play();
}

void UI_HeroMain::PlayPendingUnlocks() {
    ShowSysManager& shows = ShowSysManager::Instance();
    if (const auto show = shows.TryGetSys<HeroTabUnlockShow>()) {
        if (show->AbilityTabFirstTimeUnlocked) PlayUnlock(WndTab::Ability);
        if (show->EquipTabFirstTimeUnlocked) PlayUnlock(WndTab::Equip);
        // Removed once played, so each unlock is shown a single time, whichever of the callers
        // gets here first.
        shows.RemoveSys<HeroTabUnlockShow>();
    }
    // The two buttons live inside the Improve tab, so their show is kept until that tab is open;
    // SwitchTab comes here again.
    if (curSelectedWndTab_ != WndTab::Improve) return;
    if (const auto show = shows.TryGetSys<HeroTalentAndAwakenUnlockShow>()) {
        if (show->HeroAwakenUnlocked) m_ImproveTab->PlayBtnAwakenUnlockTrasition();
        if (show->HeroTalentUnlocked) m_ImproveTab->PlayBtnTalentUnlockTransition();
        shows.RemoveSys<HeroTalentAndAwakenUnlockShow>();
    }
}

void UI_HeroMain::OnTabClicked(WndTab tab) {
    if (!IsUnlocked(tab)) {
        // Indexed by the tab's number, so the order has to be that of HeroWndTab.
        constexpr Feature Features[] = {Feature::HeroAbilityTab, Feature::HeroEquipTab, Feature::HeroImproveTab};
        return LockGate::Of(Features[static_cast<size_t>(tab)]).ShowLockedText();
    }
    if (tab == curSelectedWndTab_) return;
    SwitchTab(tab);
    // SwitchTab has already ended the tracking of the other tabs, so the new visit begins after
    // the old one is closed.
    TrackEnterTab();
}

// Works for a locked tab too.
void UI_HeroMain::SwitchTab(WndTab tab) {
    // Changed before anything is drawn, because RefreshTab and HoldsWeapon go by the current tab.
    const WndTab previous = std::exchange(curSelectedWndTab_, tab);
    m_CtrlWndTab->SetSelectedIndex(static_cast<int>(tab));
    for (const WndTab one : AllTabs) TabButton(one).SetSelected(one == tab);
    SendViewCmd(UICMD::CloseEquipmentPopupInEquipmentBag);
    RefreshTab(tab);
    const HeroData* hero = Selected();
    // Only a real change of tab moves the model. Going from Equip to Ability takes the stance,
    // going from Ability to Improve drops it, and going from Equip to Improve does neither.
    if (previous != tab && HoldsWeapon()) stand_.TakeStance(true);
    if (previous != tab && previous == WndTab::Ability) stand_.TakeStance(false);
    RefreshAttrPanel();
    // Appear also comes through here while the page is still sliding in; guides and unlock
    // animations then wait for OnPageEntered.
    if (IsEntered()) {
        GuideManager::Trigger(GuideOccasion::UIChanged);
        PlayPendingUnlocks();
    }
    // Ends the visits of the tabs that are not current and leaves the new one untouched.
    TrackLeaveTabs(hero ? hero->Level : 0, true);
    EventDispatcher::TriggerEvent(EventDef::OnHeroViewSelectTabChanged);
}

void UI_HeroMain::ResetCurSelectedTab() {
    if (!IsUnlocked(WndTab::Ability)) EngineLog::Error("英雄界面武器技能石界面居然没解锁");
    // If Ability is locked, the page stays on the tab it has, and SwitchTab still runs to draw it.
    SwitchTab(IsUnlocked(WndTab::Ability) ? WndTab::Ability : curSelectedWndTab_);
}

// Only the current tab draws itself.
void UI_HeroMain::RefreshTab(WndTab tab) {
    const HeroData* hero = Selected();
    // Callers may name any tab without checking; a request for a tab that isn't open is dropped,
    // and SwitchTab draws it when it opens.
    if (isInSight_ && hero && hero->IsActivated() && tab == curSelectedWndTab_) Tab(tab).Refresh(hero->ID);
}

void UI_HeroMain::TrackEnterTab() const {
    const HeroData* hero = Selected();
    if (!hero) return;
    switch (curSelectedWndTab_) {
    case WndTab::Ability: return HeroController::Instance().TrackEnterAttributeUI(hero->ID, hero->Level);
    case WndTab::Equip: return EquipmentController::Instance().BeginTrackEnterEquipmentUI(hero->ID, hero->Level);
    case WndTab::Improve: return HeroController::Instance().TrackEnterHeroImproveUI(hero->ID, hero->Level);
    }
}

void UI_HeroMain::TrackLeaveTabs(int32_t improveLevel, bool keepsCurrent) const {
    // With keepsCurrent, a switch to Equip ends Ability and Improve. Without it, as on leaving the
    // page or changing the hero, all three end.
    const auto leaves = [&](WndTab tab) { return !keepsCurrent || tab != curSelectedWndTab_; };
    if (leaves(WndTab::Equip)) EquipmentController::Instance().EndTrackEnterEquipmentUI();
    if (leaves(WndTab::Ability)) HeroController::Instance().TrackLeaveAttributeUI();
    if (leaves(WndTab::Improve)) HeroController::Instance().TrackLeaveHeroImproveUI(improveLevel);
}

// --- the selected hero

void UI_HeroMain::RefreshHeroInfo() {
    // This call does the work of a refresh that is still pending, so that one isn't needed any
    // more.
    refresh_.Cancel();
    // Comes before the check for a hero, so the list is up to date even if none is selected.
    RefreshHeroListData();
    const Ref<HeroData> hero = Selected();
    if (!hero) return;
    m_TxtHeroName->SetText(hero->Name());
    SelectPage(m_CtrlHeroTotalLvMax, hero->IsTotalMaxLevel());
    RefreshExp(*hero);
    m_CtrlElementType->SetSelectedIndex(static_cast<int>(hero->HeroCfg()->Element));
    m_BackgroundFlow->m_CtrlElementType->SetSelectedIndex(static_cast<int>(hero->HeroCfg()->Element));
    m_LoaderElementType->SetUrl(ItemUtility::GetMiniIconByElementType(hero->HeroCfg()->Element));
    m_CtrlHeroActiveState->SetSelectedIndex(hero->IsActivated());
    m_CtrlWndTab->SetSelectedIndex(static_cast<int>(curSelectedWndTab_));
    SelectPage(m_CtrlAwakeUnlock, HeroController::Instance().IsUnlockAwakenID(hero->ID, 0));
    RefreshEntries(*hero);
    // An activated hero has a rating and tabs; one that isn't shows its introduction in their
    // place.
    m_powerNum->SetVisible(hero->IsActivated());
    if (hero->IsActivated())
        RefreshTab(curSelectedWndTab_);
    else
        m_IntroduceView->Refresh(hero->ID);
    UpdateBtnTabRedDot();
    RefreshAbilityTabRedDot();
    RefreshAttrPanel();
}

void UI_HeroMain::RefreshExp(const HeroData& hero) {
    // A level below 1 reads the row of level 1, so the bar still has a length.
    const auto row = config::DataTableManager::Instance().ConfigData()->GetHeroGrowByLevel(std::max(1, hero.Level));
    const int32_t need = row ? row->Exp : 0;
    const bool isAtCap = hero.Level >= HeroData::HeroMaxLevel();
    SelectPage(m_CtrlHeroLvMax, isAtCap);
    // While PlayUpgradeShow fills the bar, its values must not be overwritten; the end of the
    // tween calls RefreshHeroInfo, which draws the new level. The cap above is updated in any
    // case.
    if (isFillingExp_) return;
    UiToolkitExtension::RefreshValue(m_ProgressbarExp->m_TxtLv, "lv", hero.Level);
    m_ProgressbarExp->SetMax(need);
    // At the cap the bar is drawn full: with 500 needed and 120 collected it shows 120 of 500
    // below the cap and 500 of 500 at it.
    m_ProgressbarExp->SetValue(isAtCap ? need : hero.CurExp);
    SelectPage(m_ProgressbarExp->m_CtrlHeroLvMax, hero.IsTotalMaxLevel());
}

void UI_HeroMain::UpdateBtnTabRedDot() {
    const HeroController& heroes = HeroController::Instance();
    const HeroData* hero = Selected();
    // Awakening counts for whichever hero is selected, a level-up only for the one that fights.
    const bool isOn = hero && (heroes.CanAwaken(*hero, static_cast<int32_t>(hero->AwakenedList.size())) ||
                               (hero->ID == heroes.FightHeroID() && heroes.CanUpgrade(hero->ID)));
    SelectPage(m_BtnImprove->m_CtrlRedDot, isOn);
}

void UI_HeroMain::RefreshAbilityTabRedDot() {
    // The values are the page numbers of the red dot controller, so their order matters.
    enum { NoDot, StrongDot, NewDot };
    const RedPointController& dots = RedPointController::Instance();
    const HeroData* hero = Selected();
    const bool isFighting = hero && hero->ID == HeroController::Instance().FightHeroID();
    // The strengthening dot is only for the fighting hero and wins over the dot for new things; if
    // both are active, page 1 is shown.
    SelectPage(m_BtnAbility->m_CtrlRedDot, isFighting && dots.IsActive(RPath::HallHeroBtn_TabAbility_Strong) ? StrongDot
                                           : dots.IsActive(RPath::HallHeroBtn_TabAbility_New)                ? NewDot
                                                                                                             : NoDot);
}

std::array<UI_ComAttr*, 3> UI_HeroMain::AttributeCells() const {
    return {m_AttrHP, m_AttrATK, m_AttrDEF};
}

void UI_HeroMain::RefreshAttrPanel() {
    const HeroData* hero = Selected();
    if (!isInSight_ || !hero || !hero->IsActivated()) return;
    // Kept as the starting point for RefreshHeroInfoWithTransition, which animates only what
    // differs from it.
    shownAttributes_ = AttributesOf(*hero);
    for (size_t i = 0; i < shownAttributes_.size(); i++)
        AttributeCells()[i]->m_TxtValue->SetText(shownAttributes_[i].AttrString());
    RefreshRating(*hero);
}

void UI_HeroMain::RefreshRating(const HeroData& hero) {
    m_powerNum->SetText(Format("{0:F0}", AttributeUtility::GetHeroFightCapacity(hero.ID)));
}

// Counts from the values that RefreshAttrPanel showed.
void UI_HeroMain::RefreshHeroInfoWithTransition() {
    const HeroData* hero = Selected();
    if (!hero) return;
    RefreshRating(*hero);
    const auto now = AttributesOf(*hero);
    for (size_t i = 0; i < now.size(); i++) {
        UI_ComAttr& cell = *AttributeCells()[i];
        // By then the player may have chosen another hero.
        const Action write = Bind(this, [&cell, i] {
            if (const HeroData* current = Selected()) cell.m_TxtValue->SetText(AttributesOf(*current)[i].AttrString());
        });
        // Equal numbers are written without an animation, so only the attributes that changed draw
        // the eye.
        if (now[i].AttributeShowNum() == shownAttributes_[i].AttributeShowNum()) {
            write();
            continue;
        }
        // The hook swaps the text during the animation, so it is set before Play; until then the
        // old number stays visible.
        cell.m_Anim_ChangeNum->SetHook("change", write);
        cell.m_Anim_ChangeNum->Play();
    }
}

// A bag covers the lower part of the page. The tab's content moves up to where the tab buttons were.
void UI_HeroMain::OnAbilityBagFocused(bool isFocused) {
    m_TabGroup->SetVisible(!isFocused);
    m_ListHero->SetVisible(!isFocused);
    // A repeated command with the same state must not move the tabs a second time.
    if (std::exchange(isBagFocused_, isFocused) != isFocused) {
        // With the buttons at 600 and the tab at 700, opening the bag shifts by -100 and stores
        // 100, and closing it applies that 100. The distance is measured on the Ability tab and
        // used for Equip too, so both move alike.
        const float shift = isFocused ? m_BtnAbility->Y() - m_AbilityTab->Y() : contentShift_;
        contentShift_ = -shift;
        m_AbilityTab->SetY(m_AbilityTab->Y() + shift);
        m_EquipmentTab->SetY(m_EquipmentTab->Y() + shift);
    }
    const HeroData* hero = Selected();
    if (curSelectedWndTab_ != WndTab::Equip || !hero) return;
    // The values are noted when the bag opens and compared when it closes, so the transition
    // covers everything that was put on in between.
    if (isFocused)
        shownAttributes_ = AttributesOf(*hero);
    else
        RefreshHeroInfoWithTransition();
}

bool UI_HeroMain::HoldsWeapon() const {
    const HeroData* hero = Selected();
    return curSelectedWndTab_ == WndTab::Ability && hero && hero->IsActivated();
}

void UI_HeroMain::ShowModel(bool takesStance) {
    const HeroData* hero = Selected();
    if (!isInSight_ || !hero) return;
    // Taller screens have room for a taller hero.
    constexpr float ZoomPerUnit = 1 / 1600.0f, MaxGrowth = 0.3f;
    // Each unit above the design height adds 1/1600: 320 units more give a zoom of 1.2, and from
    // 480 on it stays at 1.3. A lower screen keeps 1.
    stand_.SetZoom(1 + std::clamp((Height() - DesignSize().y) * ZoomPerUnit, 0.0f, MaxGrowth));
    Action onLoaded;
    // The stance is part of the loaded callback, because the model may not be there yet when Show
    // returns.
    if (takesStance) onLoaded = Bind(this, [this] { stand_.TakeStance(true); });
    stand_.Show(*hero, hero->CurrentSkinID, onLoaded);
}

void UI_HeroMain::PlayUpgradeShow() {
    // Raised before the tween starts, so a refresh that comes in meanwhile leaves the bar alone.
    // The callback lowers it first and refreshes after that, or RefreshExp would still skip the
    // bar.
    isFillingExp_ = true;
    const float seconds = ARPGBasicConfig::Instance().IntoHeroUpgradeProgressBarDuration;
    m_ProgressbarExp->TweenValue(m_ProgressbarExp->Max(), seconds, {}, Bind(this, [this] {
                                     isFillingExp_ = false;
                                     RefreshHeroInfo();
                                 }));
    ShowModel(false);
    stand_.Flash();
    constexpr std::string_view Effect = "UEF_Levelup_01";
    // The effect clears itself when it has finished; OnHide clears it earlier if the page goes
    // away.
    if (!levelUpEffect_.Play(m_Model->m_Fx_LevelUp, Effect, 1.3f, Bind(this, [this] { levelUpEffect_.Clear(); })))
        GAME_WARNING("英雄升级模型挂点特效{0}特效加载失败！", Effect);
}

// --- commands and events

void UI_HeroMain::OnCmd(const ViewCmd& cmd) {
    using Handler = void (*)(UI_HeroMain & page, const ViewCmd& sent);
    // The handlers capture nothing and get the page as an argument, so they fit plain function
    // pointers and the table below can be built once for all pages.
    constexpr Handler refreshInfo = [](UI_HeroMain& page, const ViewCmd&) { page.refresh_.Request(); };
    constexpr Handler refreshAttributes = [](UI_HeroMain& page, const ViewCmd&) { page.RefreshAttrPanel(); };
    constexpr Handler refreshAbility = [](UI_HeroMain& page, const ViewCmd&) { page.RefreshTab(WndTab::Ability); };
    constexpr Handler refreshTabs = [](UI_HeroMain& page, const ViewCmd&) {
        page.RefreshTabButtons();
        // The buttons are redrawn at once, but the animation needs the page to be open; otherwise
        // OnPageEntered plays it.
        if (IsEntered()) page.PlayPendingUnlocks();
    };
    static const std::unordered_map<std::string_view, Handler> handlers = {
        {UICMD::RefreshHeroInfo, refreshInfo},
        {UICMD::OnHeroSkinChanged, refreshInfo},
        {UICMD::TalentActivated, refreshInfo},
        {UICMD::ResetTalent, refreshInfo},
        {UICMD::ActivateHeroSuccess,
         [](UI_HeroMain& page, const ViewCmd&) {
             // Drawn at once and not through refresh_, so the page already shows the activated
             // hero when the quests are requested.
             page.RefreshHeroInfo();
             QuestController::Instance().RequestSyncQuest(config::QuestOccasion::HeroObtain);
         }},
        {UICMD::SwitchFightingHero,
         [](UI_HeroMain& page, const ViewCmd&) {
             // The selection has to change before the refresh is asked for, because the refresh
             // draws whoever is selected by then.
             HeroController::Instance().SetCurSelectedHero(HeroController::Instance().FightHeroID());
             page.refresh_.Request();
         }},
        {UICMD::SwitchHeroTabHeroID,
         [](UI_HeroMain& page, const ViewCmd& sent) { page.SwitchToHero(sent.Arg(UICMD::SwitchHeroTabHeroID)); }},
        {UICMD::SwitchHeroTab,
         [](UI_HeroMain& page, const ViewCmd& sent) { page.SwitchTab(sent.Arg(UICMD::SwitchHeroTab)); }},
        {UICMD::HeroUpgradeShow,
         [](UI_HeroMain& page, const ViewCmd& sent) {
             // The command carries a flag, and false starts no show.
             if (sent.Arg(UICMD::HeroUpgradeShow)) page.PlayUpgradeShow();
         }},
        {UICMD::OnHeroAttributeChanged, refreshAttributes},
        {UICMD::SkillStoneEnhance, refreshAttributes},
        {UICMD::OnActiveRetinueChange, refreshAttributes},
        {UICMD::GotQuickAscendResult,
         [](UI_HeroMain& page, const ViewCmd&) {
             page.RefreshTab(WndTab::Ability);
             page.RefreshAttrPanel();
         }},
        {UICMD::SkillFodderChanged,
         [](UI_HeroMain& page, const ViewCmd& sent) {
             page.RefreshTab(WndTab::Ability);
             const auto type = sent.Arg(UICMD::SkillFodderChanged);
             // The argument may be empty, for a change without a stone being attached. The
             // animation belongs to the Ability tab and plays after that tab was redrawn.
             if (type && page.curSelectedWndTab_ == WndTab::Ability)
                 page.m_AbilityTab->PlayAttachSkillStoneTransition(*type);
             page.RefreshAttrPanel();
         }},
        {UICMD::OnWeaponBagChange,
         [](UI_HeroMain& page, const ViewCmd& sent) {
             page.RefreshTab(WndTab::Ability);
             if (sent.Arg(UICMD::OnWeaponBagChange) && page.curSelectedWndTab_ == WndTab::Ability)
                 page.m_AbilityTab->PlayAttachWeaponTransition();
         }},
        {UICMD::WeaponReplaceUnlockStateChanged, refreshAbility},
        {UICMD::WeaponStrUnlockStateChanged, refreshAbility},
        {UICMD::OnRequestWeaponChangeRestoreResponsed, refreshAbility},
        {UICMD::OnRequestWeaponChangeReplaceResponsed, refreshAbility},
        {UICMD::AbilityFocusViewHide,
         [](UI_HeroMain& page, const ViewCmd&) { page.m_AbilityTab->ResetAllSelectState(); }},
        {UICMD::EquipStrUnlockStateChanged, [](UI_HeroMain& page, const ViewCmd&) { page.RefreshTab(WndTab::Equip); }},
        {UICMD::OnHeroEquipmentChanged,
         [](UI_HeroMain& page, const ViewCmd& sent) {
             // The effect needs the Equip tab on screen; with another tab open the command has
             // nothing to do here.
             if (page.curSelectedWndTab_ == WndTab::Equip)
                 page.m_EquipmentTab->OnEquipmentChangedPlayEffect(sent.Arg(UICMD::OnHeroEquipmentChanged),
                                                                   sent.Arg<1>(UICMD::OnHeroEquipmentChanged).Get(),
                                                                   sent.Arg<2>(UICMD::OnHeroEquipmentChanged).Get());
         }},
        {UICMD::ClearEquipmentBagSelecte,
         [](UI_HeroMain& page, const ViewCmd&) {
             // Selection is cleared before the redraw, so the equipment isn't drawn with the old
             // marks.
             if (page.curSelectedWndTab_ != WndTab::Equip) return;
             page.m_EquipmentTab->ClearAllSelected();
             page.m_EquipmentTab->RefreshEquipment();
         }},
        {UICMD::OnAbilityBagFocused,
         [](UI_HeroMain& page, const ViewCmd& sent) {
             page.OnAbilityBagFocused(sent.Arg(UICMD::OnAbilityBagFocused));
         }},
        {UICMD::SetModelVisible,
         [](UI_HeroMain& page, const ViewCmd& sent) { page.stand_.SetVisible(sent.Arg(UICMD::SetModelVisible)); }},
        {UICMD::RefreshHeroAbilityTabRedDot, [](UI_HeroMain& page, const ViewCmd&) { page.RefreshAbilityTabRedDot(); }},
        {UICMD::RefreshHeroItemRedPoint,
         [](UI_HeroMain& page, const ViewCmd&) { page.m_ListHero->RefreshVirtualList(); }},
        {UICMD::OnHeroSkinRedDotChanged, [](UI_HeroMain& page, const ViewCmd&) { page.RefreshBtnHeroSkin(); }},
        {UICMD::OnHeroTestEntryUnlocked, [](UI_HeroMain& page, const ViewCmd&) { page.RefreshBtnHeroTest(); }},
        {UICMD::RefreshBtnRetinue, [](UI_HeroMain& page, const ViewCmd&) { page.RefreshBtnRetinue(); }},
        {UICMD::HeroAbilityUnlockStateChanged, refreshTabs},
        {UICMD::EquipUnlockStateChanged, refreshTabs},
        {UICMD::ImproveUnlockStateChanged, refreshTabs},
        {UICMD::PlayHeroAbilityTabUnlockTransition,
         [](UI_HeroMain& page, const ViewCmd&) { page.PlayUnlock(WndTab::Ability); }},
        {UICMD::PlayHeroEquipTabUnlockTransition,
         [](UI_HeroMain& page, const ViewCmd&) { page.PlayUnlock(WndTab::Equip); }},
    };
    // Commands without an entry in the table are ignored.
    if (const auto handler = handlers.find(cmd.Cmd); handler != handlers.end()) handler->second(*this, cmd);
}

void UI_HeroMain::OnModelChangedEvent(const ModelEventArgs& args) {
    // Changes while the page is out of sight can be dropped, since Appear redraws everything.
    if (!isInSight_) return;
    // On the Equip tab a change of equipment is shown by animated numbers; on the other tabs it
    // falls through to an ordinary refresh with the rest.
    if (args.EventID == ModelEvent::OnEquipmentChanged && curSelectedWndTab_ == WndTab::Equip)
        RefreshHeroInfoWithTransition();
    else if (args.EventID == ModelEvent::OnHeroChanged || args.EventID == ModelEvent::OnWorldLvChanged ||
             args.EventID == ModelEvent::OnFodderChanged || args.EventID == ModelEvent::OnTokenChanged ||
             args.EventID == ModelEvent::OnEquipmentChanged)
        refresh_.Request();
}

} // namespace platform::ui::Hero
