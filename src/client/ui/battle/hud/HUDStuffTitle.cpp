/*
 * Fills the label of a dropped item; its setters write straight to the component and are
 * independent of each other.
 */
#include "client/ui/battle/hud/HUDStuffTitle.h"

#include "platform/ui/Package.h"
#include "ui/BattleInside.h"

namespace client {

using ui::BattleInside::UI_StuffTitle;

HUDStuffTitle::HUDStuffTitle() : HUDBase(ui::Package::Create<UI_StuffTitle>(), {0.5f, 1}) {
    Comp().SetTouchable(false);
}

UI_StuffTitle& HUDStuffTitle::Title() const {
    return static_cast<UI_StuffTitle&>(Comp());
}

void HUDStuffTitle::SetName(std::string_view name) {
    Title().m_title->SetText(name);
}

void HUDStuffTitle::SetState(State state) {
    // The enum value is the page index, InBattle 0 and Cleared 1, so the order of State must match
    // the component's pages.
    Title().m_ctrlBattle->SetSelectedIndex(static_cast<int>(state));
}

void HUDStuffTitle::SetQuality(config::Quality quality) {
    Title().m_ctrlQuality->SetSelectedIndex(static_cast<int>(quality));
}

} // namespace client
