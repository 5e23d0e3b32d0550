// Generates the effects of an item's controllers from the meanings of their pages in the description.
#pragma once

#include "platform/ui/layout/Parts.h"

namespace platform::ui {

std::vector<std::string> PagesOf(const ControllerDescription& description);
// The words of a name, joined, without those that only tell its kind: "TabFriendList" becomes "friend".
std::string StemOf(std::string_view name);

// Makes pages show the elements that they refer to: badges, selections, elements with the page's name.
void ShowPages(ItemParts& item);

} // namespace platform::ui
