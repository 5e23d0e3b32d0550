/*
 * Builds the five page components from a table of package and item names, and gives the hall typed
 * access to them. The table, the component array and HallNavItem share one order, so a page's enum
 * value is its index in each.
 */
#include "client/features/hall/home/views/HallPages.h"

#include "base/Text.h"
#include "platform/loop/Loop.h"
#include "platform/ui/List.h"
#include "platform/ui/Package.h"

namespace client {

namespace {

struct PageItem {
    std::string_view package;
    std::string_view item;
};

// In the order of HallNavItem.
constexpr PageItem PageItems[] = {
    {"ShopView", "ShopMain"},
    {"Hero", "HeroMain"},
    {"Adventure", "Main"},
    {"Challenge", "ChallengeView"},
    {"PublicTalent", "PublicTalentMain"},
};

} // namespace

HallPages::HallPages(ui::List& list) {
    for (size_t i = 0; i < components_.size(); i++) {
        components_[i] = ui::Package::Create(PageItems[i].package, PageItems[i].item);
        components_[i]->SetName(EnumName(static_cast<HallNavItem>(i)) + "Page");
        list.AddChild(components_[i]);
    }
    const auto fit = [&list] {
        // The list owns this handler, so its reference to the list stays valid. The direct call
        // below sizes the pages once, before a size change has occurred.
        for (const Ref<ui::Element>& page : list.Children()) page->SetSize(list.Size());
    };
    fit();
    list.OnSizeChanged().Set(fit);
}

std::string HallPages::GuideName(HallNavItem page) {
    const auto [package, item] = PageItems[static_cast<size_t>(page)];
    return Format("{0}/{1}", package, item);
}

HallPage& HallPages::operator[](HallNavItem page) {
    // A component whose class does not derive from HallPage makes this cast throw std::bad_cast.
    return dynamic_cast<HallPage&>(ComponentOf(page));
}

void HallPages::ForEach(std::initializer_list<HallNavItem> order, const std::function<void(HallPage&)>& call) {
    // The lookup is inside the fence too, so a failed cast stops one page and not the loop.
    for (const HallNavItem page : order) Loop::Fence("A page of the hall", [&] { call((*this)[page]); });
}

} // namespace client
