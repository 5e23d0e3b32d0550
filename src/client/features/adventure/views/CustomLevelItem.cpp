/*
 * Holds just the component line of the custom level item; no methods are defined here.
 */
#include "client/features/adventure/views/CustomLevelItem.h"

namespace platform::ui::Level {
COMPONENT(UI_CustomLevelItem)
}
