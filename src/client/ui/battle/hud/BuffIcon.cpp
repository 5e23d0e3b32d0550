/*
 * Loads buff pictures by name from the BattleInside package; the counted variant also writes its
 * number as text, such as "x3" for 3.
 */
#include "client/ui/battle/hud/BuffIcon.h"

#include "platform/ui/Completion.h"

namespace platform::ui::BattleInside {

COMPONENT(UI_BuffIcon)
COMPONENT(UI_BuffNum)

void UI_BuffIcon::SetIcon(std::string_view icon) {
    m_loader->SetUrl(Package::ItemUrl("BattleInside", icon));
}

void UI_BuffNum::SetIcon(std::string_view icon) {
    m_loader->SetUrl(Package::ItemUrl("BattleInside", icon));
}

void UI_BuffNum::SetNum(int32_t num) {
    m_TxtNum->SetText("x" + std::to_string(num));
}

} // namespace platform::ui::BattleInside
