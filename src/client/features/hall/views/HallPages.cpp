/*
 * Builds one page of the hall for each navigation entry, adds it to a list and keeps it at the
 * list's size. An entry without a usable page gets a notice in its place, so the list positions
 * still match the entries. Callers reach the pages through operator[] and ForEach, which hand out
 * missing_ where only the notice exists.
 */
#include "client/features/hall/views/HallPages.h"

#include "base/NotBuilt.h"
#include "base/Text.h"
#include "platform/loop/Loop.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Controller.h"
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

Ref<ui::Component> CreatePage(size_t index) {
    const auto [package, item] = PageItems[index];
    // A page counts as built only if Completion knows its item and the created component is a
    // HallPage. Failing either, the code falls through to the notice.
    if (ui::Completion::Find(ui::Package::ItemUrl(package, item)))
        if (Ref<ui::Component> page = ui::Package::Create(package, item); dynamic_cast<HallPage*>(page.Get()))
            return page;
    NotBuilt(Format("{0}.UI_{1}", package, item));
    Ref<ui::Component> notice = ui::Package::Create("Hall", "MissingPage");
    // The notice is switched by the same index, so its controller must follow the order of
    // HallNavItem as well.
    notice->GetController("CtrlPage")->SetSelectedIndex(static_cast<int>(index));
    return notice;
}

} // namespace

HallPages::HallPages(ui::List& list) {
    for (size_t i = 0; i < components_.size(); i++) {
        components_[i] = CreatePage(i);
        components_[i]->SetName(EnumName(static_cast<HallNavItem>(i)) + "Page");
        list.AddChild(components_[i]);
    }
    // Run once by hand for the present size, then left to the list's own event for later changes.
    const auto fit = [&list] {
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
    // A notice is no HallPage, so the cast gives null and missing_ stands in. Callers need no test
    // of their own.
    auto* implemented = dynamic_cast<HallPage*>(&ComponentOf(page));
    return implemented ? *implemented : missing_;
}

// Follows the order the caller gives, not that of the enum. Each page gets a fence of its own
// instead of one around the whole loop.
void HallPages::ForEach(std::initializer_list<HallNavItem> order, const std::function<void(HallPage&)>& call) {
    for (const HallNavItem page : order) Loop::Fence("A page of the hall", [&] { call((*this)[page]); });
}

} // namespace client
