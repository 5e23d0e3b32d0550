// What an item's controllers show: by the meanings that the description gives their pages.
#pragma once

#include "platform/ui/layout/Parts.h"

namespace platform::ui {

std::vector<std::string> PagesOf(const ControllerDescription& description);
// The words of a name without those that only tell a kind, in one: "TabFriendList" is "friend".
std::string StemOf(std::string_view name);

// Lets the pages show what they speak of: badges, selections, the elements that bear their names.
void ShowPages(ItemParts& item);

} // namespace platform::ui
