/*
 * Fills the cells of the heroes' stories from config rows, level data and quest states. An
 * unlocked region builds its rows through FillRows, which calls UI_LevelItem::Refresh for each
 * level, and a tap on an open level leads on to PlotLevelView. Heroes and locked regions take
 * their lock from the same rule, GateOfSideRegion.
 */
#include "client/features/adventure/challenge/views/PlotRegionItems.h"

#include "client/features/adventure/challenge/views/PlotLevelView.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/HeroDefine.h"
#include "config/records/RegionPlotDefine.h"
#include "config/records/RoleDefine.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::ZonePlotLevel {

using namespace client;

COMPONENT(UI_LevelItem)
COMPONENT(UI_RegionItemUnLocked)
COMPONENT(UI_RegionItemLocked)
COMPONENT(UI_PlotItem)
COMPONENT(UI_QuestItem)

void UI_LevelItem::Refresh(Ref<client::LevelData> level, bool isBig, const std::string& title) {
    // The ID is read before level is moved away below, and the tap handler needs nothing else.
    const int32_t id = level->ID();
    m_LevelName->SetText(level->Name());
    // A quest counts only once its reward has been taken. all_of holds for an empty list, so a
    // level without quests gets index 1 as well.
    m_CtrlDPClear->SetSelectedIndex(std::ranges::all_of(level->LevelDefine().DPQuestID, [](int32_t questID) {
        return QuestController::Instance().GetQuestState(questID) == config::QuestState::Rewarded;
    }));
    // RefreshLevel attaches this action only if the level is open or already passed; otherwise a
    // tap shows the unlock condition.
    RefreshLevel(std::move(level), isBig, title, [id] { PlotLevelView::Show(id); });
}

void UI_RegionItemUnLocked::Refresh(const config::RegionPlotDefine& define) {
    FillRows(LocalizedStr(define.NameText), define);
}

void UI_RegionItemLocked::Refresh(const config::RegionPlotDefine& define) {
    m_TxtLock->SetText(GateOfSideRegion(define).LockedText());
}

LockGate UI_PlotItem::Gate() const {
    // A hero without story regions has no first level to ask, so a default gate is returned and
    // regions[0] isn't touched.
    const auto regions = PlotRegionController::Instance().GetRegionPlotsByHeroID(HeroID);
    return regions.empty() ? LockGate() : GateOfSideRegion(*regions[0]);
}

void UI_PlotItem::Refresh(int32_t heroID, bool isSelected) {
    // This must come before Gate(), which finds the regions by HeroID. Otherwise a reused cell
    // would show the lock of the hero it held before.
    HeroID = heroID;
    const bool isUnlocked = Gate().IsOpen();
    m_CtrlUnlockState->SetSelectedIndex(isUnlocked);
    m_LoaderIcon2->m_CtrlActiveState->SetSelectedIndex(isUnlocked);
    m_CtrlSelect->SetSelectedIndex(isSelected);
    const auto hero = HeroController::Instance().GetHeroData(heroID);
    // The lock and the selection don't depend on the hero's record, so they are set before this
    // exit; the icon, names and element do.
    if (!hero || !hero->HeroCfg()) return;
    const std::string icon = hero->Icon(IconType::MediumIcon);
    m_LoaderIcon->SetUrl(icon);
    m_LoaderIcon2->m_LoaderIcon->SetUrl(icon);
    const std::string name = hero->HeroRoleCfg() ? LocalizedStr(hero->HeroRoleCfg()->NameText) : std::string();
    m_TxtName1->SetText(name);
    m_TxtName2->SetText(name);
    m_CtrlElementType->TrySetSelectedIndex(static_cast<int>(hero->HeroCfg()->Element));
}

void UI_QuestItem::Refresh(QuestData& quest, int index) {
    // The list counts rows from 0, the text from 1.
    UiToolkitExtension::RefreshValues(m_TxtQuestName, {{"index", index + 1}, {"quest", quest.Desc()}});
    GeneralStuffShow::FillRewards(m_RewardList, quest.GetRewards(),
                                  {.isReceived = quest.State() == config::QuestState::Rewarded});
}

} // namespace platform::ui::ZonePlotLevel
