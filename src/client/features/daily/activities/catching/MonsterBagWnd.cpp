/*
 * Shows the caught monsters in a grid, sorted by quality or power, with the details of the
 * selected one beside it. SortBy refills the grid from the controller, and Select stores the
 * choice in selected_, which DrawCell reads to highlight the matching cell.
 */
#include "client/features/daily/activities/catching/MonsterBagWnd.h"

#include "client/features/daily/activities/catching/CatchMonsterActivityController.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::CatchMonster {

COMPONENT(UI_ComMonsterDesc)

void UI_ComMonsterDesc::Rfs(client::Monster* monster) {
    using client::UiToolkitExtension::Set;
    // Null selects page 1, the empty state, and the texts of the previous monster are left as they
    // were.
    m_CtrlIsEmpty->SetSelectedIndex(!monster);
    if (!monster) return;
    Set(m_TxtName, monster->Name());
    Set(m_TxtDesc, monster->Describe());
    Set(m_TxtPower, monster->Power());
    Set(m_TxtHP, monster->HP);
    Set(m_TxtAtk, monster->ATK);
    if (auto* icon = dynamic_cast<General::UI_CultivateCom*>(m_Icon.Get()))
        icon->Refresh(monster, client::CultivateType::BaseComInfo, false);
}

} // namespace platform::ui::CatchMonster

namespace client {

VIEW(MonsterBagWnd)

void MonsterBagWnd::Show() {
    UIManager::Instance().Show<MonsterBagWnd>();
}

void MonsterBagWnd::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::CatchMonster::UI_MonsterBagWnd>();
    main_->m_BtnSort->m_Quality->OnClick().Set(Bind(this, [this] { SortBy(SortType::Quality); }));
    main_->m_BtnSort->m_Power->OnClick().Set(Bind(this, [this] { SortBy(SortType::Power); }));
    grid_.Bind(main_->m_BagProp->m_ListStuffs, Bind<&MonsterBagWnd::DrawCell>(this));
    // A tap on an empty cell brings null and keeps the current selection.
    grid_.OnTap = Bind(this, [this](Cell&, Monster* monster) {
        if (monster) Select(monster);
    });
}

void MonsterBagWnd::OnShow() {
    Shown().Add(SwitchManager::Instance().Add(
        main_->m_BtnSort, [sort = main_->m_BtnSort](bool isOn) { sort->m_CtrlShow->SetSelectedIndex(isOn); }));
    const auto& hunts = CatchMonsterActivityController::Instance();
    UiToolkitExtension::RefreshValues(
        main_->m_TxtBagNum,
        {{"curCount", hunts.GetMonsterCount()}, {"maxCount", config::Global::Define()->CatchMonsterItemBagUseSpace}});
    // Has to come before the next two lines, as both read the grid that it fills.
    SortBy(SortType::Quality);
    main_->m_BagProp->m_CtrlIsEmpty->SetSelectedIndex(grid_.Shown().empty());
    Select(grid_.At(0));
}

void MonsterBagWnd::SortBy(SortType type) {
    sortType_ = type;
    main_->m_BtnSort->m_CtrlSortType->SetSelectedIndex(static_cast<int>(type));
    // The negated value puts the highest first in ascending order, and the ID settles ties. Powers
    // 50, 80, 50 with IDs 7, 3, 2 give the order 3, 2, 7.
    const auto key = [type](const Monster& monster) {
        const int64_t value = type == SortType::Power ? monster.Power() : static_cast<int64_t>(monster.Quality());
        return std::pair(-value, monster.ID);
    };
    grid_.Show(client::SortedBy(CatchMonsterActivityController::Instance().GetMonsters(), key), false);
    grid_.Redraw();
}

void MonsterBagWnd::Select(Monster* monster) {
    // Set before Redraw, because DrawCell compares with it.
    selected_ = monster;
    grid_.Redraw();
    main_->m_InfoWnd->Rfs(monster);
}

void MonsterBagWnd::DrawCell(Cell& cell, Monster* monster) {
    cell.Refresh(monster, CultivateType::BaseComInfo, false);
    // Compares IDs, so the highlight follows the monster to its new place after sorting. The else
    // branch clears what an earlier draw may have left on the cell.
    if (monster && selected_ && monster->ID == selected_->ID)
        cell.Highlight();
    else
        cell.HideHighlight();
}

} // namespace client
