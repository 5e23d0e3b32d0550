/*
 * Selects the page for the kind of creature once, at construction, and drives the countdown of the
 * simple bar.
 */
#include "client/ui/battle/hud/HUDNpcStateBase.h"

#include "platform/ui/Package.h"
#include "ui/BattleInside.h"

namespace client {

using ui::BattleInside::UI_SimpleStateBar;

HUDNpcStateBase::HUDNpcStateBase(Kind kind) : HUDCreatureStateBase(ui::Package::Create<UI_SimpleStateBar>()) {
    // The value is the page index, so the order of Kind must match the pages.
    Bar().m_MonsterType->SetSelectedIndex(static_cast<int>(kind));
}

UI_SimpleStateBar& HUDNpcStateBase::Bar() const {
    // The cast holds because the constructor creates the component with exactly this type.
    return static_cast<UI_SimpleStateBar&>(Comp());
}

void HUDNpcStateBase::EnableCountdown(bool enabled) {
    Bar().m_TimeLimit->SetSelectedIndex(enabled);
}

void HUDNpcStateBase::SetCountdownPercent(float percent) {
    Bar().m_countdown->SetFillAmount(percent);
}

} // namespace client
