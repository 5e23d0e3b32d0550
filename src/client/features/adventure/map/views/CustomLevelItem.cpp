/*
 * Registers the challenge row's component; its behaviour is in the header's template.
 */
#include "client/features/adventure/map/views/CustomLevelItem.h"

#include "platform/ui/Completion.h"

namespace platform::ui::Level {
COMPONENT(UI_CustomLevelItem)
}
