#include "client/features/heroes/views/HeroPage.h"

#include "client/features/heroes/views/AbilityTab.h"
#include "client/features/heroes/views/EquipmentTab.h"
#include "client/features/heroes/views/ImproveTab.h"
#include "platform/ui/Completion.h"

namespace platform::ui::Hero {

using namespace client;

COMPONENT(UI_HeroMain)

namespace {

constexpr HeroWndTab AllTabs[] = {HeroWndTab::Ability, HeroWndTab::Equip, HeroWndTab::Improve};

} // namespace

HeroTab& UI_HeroMain::Tab(HeroWndTab tab) const {
    if (tab == HeroWndTab::Equip) return *m_EquipmentTab->As<UI_EquipmentTab>();
    if (tab == HeroWndTab::Improve) return *m_ImproveTab->As<UI_HeroImproveTab>();
    return *m_AbilityTab->As<UI_AbilityTab>();
}

void UI_HeroMain::Init() {
    const Maybe<ui::Hero::UI_BtnTab> buttons[] = {m_BtnAbility, m_BtnEquip, m_BtnImprove};
    for (const HeroWndTab tab : AllTabs) {
        Tab(tab).Init();
        buttons[static_cast<int>(tab)]->OnClick().Set(Bind(this, [this, tab] { SwitchTab(tab); }));
    }
}

void UI_HeroMain::OnShow() {
    HeroController::Instance().SetCurSelectedHero(HeroController::Instance().FightHeroID());
    m_CtrlHeroActiveState->SetSelectedIndex(1);
    SwitchTab(curSelectedWndTab_);
}

void UI_HeroMain::OnHide() {
    for (const HeroWndTab tab : AllTabs) Tab(tab).Hide();
}

void UI_HeroMain::SwitchTab(HeroWndTab tab) {
    curSelectedWndTab_ = tab;
    m_CtrlWndTab->SetSelectedIndex(static_cast<int>(tab));
    Tab(tab).Refresh(HeroController::Instance().FightHeroID());
}

} // namespace platform::ui::Hero
