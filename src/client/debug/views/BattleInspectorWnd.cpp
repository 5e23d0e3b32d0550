/*
 * Shows one panel of live data at a time and refreshes only that one. A tab's number ties the
 * parts together: the button's place in the list, the controller's page and the value of
 * InspectorTab have to agree. Updates are registered only while the window is expanded, and pause_
 * decides whether the panels take touches. SkillDebugger accompanies the skill tab and is released
 * on every other tab and on hiding.
 */
#include "client/debug/views/BattleInspectorWnd.h"

#include "client/debug/Debuggers.h"
#include "client/debug/DeveloperCommands.h"
#include "client/debug/views/InspectorPanels.h"
#include "client/run/ScopedPause.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Package.h"

namespace client {

VIEW(BattleInspectorWnd)

void BattleInspectorWnd::Show() {
    UIManager::Instance().Show<BattleInspectorWnd>();
}

void BattleInspectorWnd::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_BattleInspector>();
    inspector_ = main_->m_Main;
    main_->m_BtnPause->OnClick().Set(Bind<&BattleInspectorWnd::PauseOrContinue>(this));
    // Emptied first, so that the new buttons start at index 0 and each index equals its tab.
    inspector_->m_ListBtn->RemoveChildrenToPool();
    for (int32_t tab = 0; tab < Tabs; tab++) {
        const auto button = inspector_->m_ListBtn->AddItemFromPool(ui::Package::ItemUrl("BattleInside", "BtnTab"))
                                ->As<ui::BattleInside::UI_BtnTab>();
        button->m_CtrlTitle->SetSelectedIndex(tab);
        button->OnClick().Set([this, tab] { SelectTab(InspectorTab{tab}); });
    }
    // The panels for skills and damage are used without a setup call.
    inspector_->m_BuffPanel->Init();
    inspector_->m_AttriPanel->Init();
    inspector_->m_AffixePanel->Init();
    inspector_->m_CIDPanel->Init();
    main_->m_BtnCollapse->SetSelected(false);
    main_->m_BtnCollapse->OnClick().Set(Bind<&BattleInspectorWnd::OnCollapseChanged>(this));
    OnCollapseChanged();
}

void BattleInspectorWnd::OnShow() {
    // OnHide drops the pause, so each show begins with a running game and therefore without
    // touches.
    inspector_->SetTouchable(false);
    SelectTab(InspectorTab::Buff);
    // OnHide has removed the update, while the button keeps its state. An inspector that was
    // hidden expanded would otherwise come back with data that stands still.
    OnCollapseChanged();
}

void BattleInspectorWnd::OnHide() {
    UpdateRunner::Instance().RemoveLateUpdate(this);
    // Assigning an empty subscription gives up the hold, so closing the window never leaves its
    // own pause behind.
    pause_ = {};
    SkillDebugger::Release();
}

void BattleInspectorWnd::OnCollapseChanged() {
    const bool isExpanded = main_->m_BtnCollapse->IsSelected();
    // The flag serves as the page number: 0 for collapsed, 1 for expanded.
    main_->m_BtnCollapse->m_ctrlState->SetSelectedIndex(isExpanded);
    main_->m_Main->SetVisible(isExpanded);
    main_->m_BtnPause->SetVisible(isExpanded);
    // Removed in either case, because this also runs from OnBind and OnShow; adding without
    // removing could register the window twice.
    UpdateRunner::Instance().RemoveLateUpdate(this);
    if (isExpanded) UpdateRunner::Instance().AddLateUpdate(this);
}

void BattleInspectorWnd::SelectTab(InspectorTab tab) {
    curTab_ = tab;
    // Set by hand because OnShow selects a tab without a tap.
    inspector_->m_ListBtn->SetSelectedIndex(static_cast<int>(tab));
    inspector_->m_CtrlTab->SetSelectedIndex(static_cast<int>(tab));
    if (tab == InspectorTab::Skill)
        SkillDebugger::CreateInstance();
    else
        SkillDebugger::Release();
}

void BattleInspectorWnd::LateUpdate() {
    switch (curTab_) {
    case InspectorTab::Buff: return inspector_->m_BuffPanel->Update();
    case InspectorTab::Attribute: return inspector_->m_AttriPanel->Update();
    case InspectorTab::Affixe: return inspector_->m_AffixePanel->Update();
    case InspectorTab::Skill: return inspector_->m_SkillPanel->Update();
    case InspectorTab::CreatureID: return inspector_->m_CIDPanel->Update();
    case InspectorTab::DMG_Statistics: return inspector_->m_DMGPanel->Update();
    }
}

// The panels take touches only while the run stands still; otherwise they would be in the way of the stick.
void BattleInspectorWnd::PauseOrContinue() {
    // Replacing the hold with an empty subscription lets the run go on. The next line derives the
    // touches from the result, so the two cannot drift apart.
    pause_ = pause_ ? Subscription() : ScopedPause::Hold();
    inspector_->SetTouchable(static_cast<bool>(pause_));
}

bool BattleInspectorWnd::OnEscapeButtonDown() {
    return !pause_;
}

// The back key belongs to the run, so the command also closes it.
DEVELOPER_COMMAND(inspector) {
    if (UIManager::Instance().IsOpen<BattleInspectorWnd>())
        UIManager::Instance().Close<BattleInspectorWnd>();
    else
        BattleInspectorWnd::Show();
}

} // namespace client
