#include "client/features/heroes/views/AbilityTab.h"

#include "platform/ui/Completion.h"

namespace platform::ui::Hero {

COMPONENT(UI_AbilityTab)

void UI_AbilityTab::Refresh(int32_t) {}

} // namespace platform::ui::Hero
