// Creates the hall's five pages in its page list, and keeps them as large as the list.
#pragma once

#include "base/Object.h"
#include "client/Names.h"
#include "client/features/hall/home/views/HallPage.h"

#include <array>
#include <functional>
#include <initializer_list>
#include <string>

namespace platform::ui {
class Component;
class List;
} // namespace platform::ui

namespace client {

class HallPages {
public:
    explicit HallPages(ui::List& list);

    // "Package/Component": the tutorial's name for the page.
    static std::string GuideName(HallNavItem page);

    HallPage& operator[](HallNavItem page);
    ui::Component& ComponentOf(HallNavItem page) const { return *components_.at(static_cast<size_t>(page)); }

    // A page that throws is logged, and the others are still called.
    void ForEach(std::initializer_list<HallNavItem> order, const std::function<void(HallPage&)>& call);

private:
    std::array<Ref<ui::Component>, 5> components_;
};

} // namespace client
