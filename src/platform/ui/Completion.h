// Items whose class has logic of its own, written in a layer above the generated classes (docs/ui.md).
//
//   COMPONENT(UI_MessageBox)     in its .cpp, in the package's namespace
//
// Every object of the item is then created as that class. Programs without that layer create the generated base.
#pragma once

#include "platform/ui/Package.h"

#include <string_view>

namespace platform::ui {

class Completion {
public:
    static bool Add(std::string_view url, Package::Factory make);
    // Null if the item has no hand-written class.
    static Package::Factory Find(std::string_view url);
};

} // namespace platform::ui

#define COMPONENT(type) \
    [[maybe_unused]] static const bool type##_is_completed = platform::ui::Completion::Add( \
        type::URL, []() -> base::Ref<platform::ui::Component> { return base::Make<type>(); });
