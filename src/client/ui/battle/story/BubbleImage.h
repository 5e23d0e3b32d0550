// The pictures and animated marks that speech bubbles show.
#pragma once

#include "platform/ui/Package.h"

namespace client {

// The battle's own item of that name, or else the shared one. Empty if there is neither.
inline std::string BubbleImageUrl(std::string_view name) {
    const std::string url = platform::ui::Package::ItemUrl("BattleInside", name);
    return url.empty() ? platform::ui::Package::ItemUrl("General", name) : url;
}

} // namespace client
