// The buttons around the hero: activation, the choice of the fighting hero, and the ways into other windows.
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/retinues/RetinueEvents.h"
#include "client/features/heroes/retinues/views/RetinueMainView.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/roster/HeroUnlockers.h"
#include "client/features/heroes/roster/views/AttributePopupView.h"
#include "client/features/heroes/roster/views/HeroCostumeView.h"
#include "client/features/heroes/roster/views/HeroPage.h"
#include "client/features/heroes/roster/views/HeroStoryViews.h"
#include "client/features/items/popups/GoodsPopupView.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/run/RogueLikeGame.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroStoryDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/reddot/RPath.h"

#include <algorithm>

namespace platform::ui::Hero {

using namespace client;

namespace {

// Looks through the whole story table for a row of this hero whose quest stands at Complete. Rows
// with QuestID 0 have no quest to ask about and are skipped before the controller is called. An
// example: a hero with two stories, one without a quest and one whose quest is Complete, gives
// true through the second.
bool HasUnreadStory(const HeroData& hero) {
    const auto isUnread = [&hero](const config::HeroStoryDefine& story) {
        return story.HeroID == hero.ID && story.QuestID != 0 &&
               QuestController::Instance().GetQuestState(story.QuestID) == config::QuestState::Complete;
    };
    // A hero that isn't activated gives false here, before the table is read.
    return hero.IsActivated() &&
           std::ranges::any_of(config::DataTableManager::Instance().ConfigData()->HeroStory, isUnread);
}

// Calls back once when the feature opens, if it is locked now.
bool IsOpenOrAwaited(Feature feature, UnlockCallback onUnlock, bool isUI) {
    // The callback goes along with the question itself, so a caller gets the present state and
    // leaves its wish to be told in one call.
    const LockGate gate = LockGate::Of(feature);
    return UnlockManager::Instance().IsUnlocked(gate.Conditions, gate.Relation, std::move(onUnlock), isUI);
}

} // namespace

// Click handlers that need a hero ask Selected() at the time of the click, so they needn't be set
// again when the selection changes.
void UI_HeroMain::InitEntries() {
    m_BtnActivate->OnClick().Set(Bind<&UI_HeroMain::OnBtnActivateClicked>(this));
    m_BtnFightState->OnClick().Set(Bind<&UI_HeroMain::OnSetHeroFightState>(this));
    m_BtnHeroCostume->OnClick().Set([] {
        if (const HeroData* hero = Selected()) HeroCostumeView::Show(hero->ID);
    });
    m_BtnHeroTest->OnClick().Set(Bind<&UI_HeroMain::OnBtnHeroTestCall>(this));
    m_BtnHeroDesc->OnClick().Set([] { HeroStoryPopupView::Show(); });
    m_BtnAttrHelp->OnClick().Set(Bind<&UI_HeroMain::OnAttrInfoDetailBtnClicked>(this));
    m_BtnRetinue->OnClick().Set([] { RetinueMainView::Show(); });

    // One handler serves all three paths. It ignores the dot it is given and works out both marks
    // of the button anew, so the order in which dots change doesn't matter.
    const auto onDot = Bind(this, [this](IRedPoint*) { RefreshBtnRetinueRedDot(); });
    for (const std::string_view path :
         {RPath::HasRetinueCanAscend_HasRetinueCanQuickAscend, RPath::Retinue_New, RPath::Retinue_Strong})
        events_.Add(RedPointController::Instance().Subscribe(path, onDot));
    // The subscriptions capture the page, so events_ has to hold them: they mustn't outlive it.
    events_.Add(
        EventDispatcher::Listen(EventDef::RefreshRetinueRedDot, Bind<&UI_HeroMain::RefreshBtnRetinueRedDot>(this)));
}

// Pass the selected hero. Only the activation button and the fight state use the argument; the
// skin, trial and story refreshes read Selected() again, and another hero here would mix two
// heroes' data. Whether the retinue button is shown isn't decided here, only its marks: that is
// RefreshBtnRetinue's work.
void UI_HeroMain::RefreshEntries(const HeroData& hero) {
    RefreshActivateBtn(hero);
    RefreshHeroStoryBtn();
    // With a single active hero there is nothing to choose between.
    m_BtnFightState->SetVisible(HeroController::Instance().GetActiveHeroNum() > 1);
    m_BtnFightState->m_CtrlFightState->SetSelectedIndex(hero.ActiveState == HeroActiveState::Fight);
    RefreshBtnHeroSkin();
    RefreshBtnHeroTest();
    RefreshBtnRetinueRedDot();
}

// --- activation

void UI_HeroMain::RefreshActivateBtn(const HeroData& hero) {
    // For an activated hero the button keeps its former contents.
    if (hero.IsActivated()) return;
    const config::HeroDefine& row = *hero.HeroCfg();
    const Maybe<Fodder> fodder = FodderController::Instance().GetFodderBy(row.ActivationFodderID);
    // Without the fodder the count is 0 and the icon stays as it was.
    const int32_t owned = fodder ? fodder->Num : 0;
    // The fodder decides the format for both numbers, so that "Cur" and "Need" are written alike.
    // Without it both are plain digits.
    const auto textOf = [&fodder](int32_t count) {
        return fodder && fodder->NumToAbbr() ? UiFormatExtension::ToAbbr(count) : std::to_string(count);
    };
    if (fodder) m_BtnActivate->m_LoaderIcon->SetUrl(fodder->Icon(IconType::MediumIcon));
    UiToolkitExtension::RefreshValues(m_BtnActivate->m_TxtProgress,
                                      {{"Cur", textOf(owned)}, {"Need", textOf(row.ActivationFodderNum)}});
    // The comparison becomes the page index: with 50 needed, 49 owned gives 0 and 50 gives 1.
    m_BtnActivate->m_ctrlRedDot->SetSelectedIndex(owned >= row.ActivationFodderNum);
}

void UI_HeroMain::OnBtnActivateClicked() {
    const HeroData* hero = Selected();
    if (!hero) return;
    if (HeroDataHelper::CanActivate(hero)) return HeroController::Instance().RequestActivateHero(hero->ID);
    // The hero can't be activated yet, so the click shows the goods popup for the fodder it needs,
    // made with a count of 0.
    if (const auto fodder = StuffFactory::GenerateFodder(hero->HeroCfg()->ActivationFodderID, 0))
        GoodsPopupView::Show(*fodder);
}

void UI_HeroMain::OnSetHeroFightState() {
    const HeroData* hero = Selected();
    // Only the state Activated passes. A hero who already fights is in the state Fight, and one
    // not yet activated is in neither, so no request is sent for them.
    if (hero && hero->ActiveState == HeroActiveState::Activated)
        HeroController::Instance().RequestSwitchFightingHero(hero->ID);
}

// --- skins, the trial fight, stories

void UI_HeroMain::RefreshBtnHeroSkin() {
    // The callback is this same method: when the feature opens it runs again, and the check below
    // then shows the button.
    const UnlockCallback onUnlock{"UI_HeroMain.ShowBtnHeroSkin", Bind<&UI_HeroMain::RefreshBtnHeroSkin>(this)};
    m_CtrlShowHeroCostume->SetSelectedIndex(IsOpenOrAwaited(Feature::HeroSkin, onUnlock, true));
    const HeroData* hero = Selected();
    // Without a selected hero the index is 0.
    m_BtnHeroCostume->m_CtrlNew->SetSelectedIndex(hero && HeroController::Instance().HeroHasNewSkin(hero->ID));
}

void UI_HeroMain::RefreshBtnHeroTest() {
    const HeroData* hero = Selected();
    // No callback is handed over here, unlike for the skins, so a change of the lock shows at the
    // next refresh.
    m_CtrlShowHeroTest->SetSelectedIndex(hero && hero->IsActivated() && HeroTestEntryUnlocker::IsUnlocked());
}

// After the fight the player returns to this hero and tab.
void UI_HeroMain::OnBtnHeroTestCall() {
    const HeroData* hero = Selected();
    if (!hero) return;
    // The tab is copied at the click, and the callback touches only the controller, not the page.
    // It therefore keeps the tab the player left from, whatever happens to the page before
    // onStarted runs.
    const auto keepTab = [tab = curSelectedWndTab_] { HeroController::Instance().TestFightHeroTab = tab; };
    RogueLikeGame::Instance().RequestStartFight(
        {.level = config::Global::Define()->HeroTestLevelID, .testHero = hero->ID, .onStarted = keepTab});
}

void UI_HeroMain::RefreshHeroStoryBtn() {
    const HeroData* hero = Selected();
    // This controller is set by page name, not by index, so the names must match those in the UI
    // package.
    m_BtnHeroDesc->m_ctrlHaveUnreadStory->SetSelectedPage(hero && HasUnreadStory(*hero) ? "Yes" : "No");
}

// --- retinues

void UI_HeroMain::RefreshBtnRetinue() {
    // The callback doesn't capture the page. It sends a command through the retinue controller,
    // where the skin button binds its own method.
    const UnlockCallback onUnlock{"UI_HeroMain.RefreshBtnRetinue",
                                  [] { RetinueController::Instance().SendCmd(UICMD::RefreshBtnRetinue); }};
    m_CtrlShowBtnRetinue->SetSelectedIndex(IsOpenOrAwaited(Feature::Retinue, onUnlock, false));
    RefreshBtnRetinueRedDot();
}

void UI_HeroMain::RefreshBtnRetinueRedDot() {
    const RedPointController& dots = RedPointController::Instance();
    // Either source is enough for the red point: the controller's own answer on quick ascending,
    // or the dot for a strong retinue. The mark for a new one is separate, so both can show at
    // once.
    m_BtnRetinue->m_CtrlRedPoint->SetSelectedIndex(RetinueController::Instance().HasCanQuickAscend() ||
                                                   dots.IsActive(RPath::Retinue_Strong));
    m_BtnRetinue->m_CtrlHasNew->SetSelectedIndex(dots.IsActive(RPath::Retinue_New));
}

// --- attributes

void UI_HeroMain::OnAttrInfoDetailBtnClicked() {
    const HeroData* hero = Selected();
    if (!hero) return;
    // On the equipment and ability tabs their controller is told first; on the remaining tab the
    // popup opens directly. The popup itself is the same for each tab and depends only on the
    // hero.
    if (curSelectedWndTab_ == WndTab::Equip) EquipmentController::Instance().ViewAttributePopupView();
    if (curSelectedWndTab_ == WndTab::Ability) HeroController::Instance().ViewAttributePopupViewInAttributeUI();
    AttributePopupView::ShowAttributeInfoFromAll(hero->ID);
}

} // namespace platform::ui::Hero
