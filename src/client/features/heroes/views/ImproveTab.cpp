#include "client/features/heroes/views/ImproveTab.h"

#include "platform/ui/Completion.h"

namespace platform::ui::Hero {

COMPONENT(UI_HeroImproveTab)

void UI_HeroImproveTab::Refresh(int32_t) {}

} // namespace platform::ui::Hero
