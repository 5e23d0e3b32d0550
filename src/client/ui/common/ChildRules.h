// Fills a component by the names of its children, for windows that several layouts share.
//
//   FillChildren(window, {{"title", [&](ui::TextField& text) { Set(text, activity.Name()); }},
//                         {"ListQuest", [&](ui::List& list) { FillList(list, quests, FillQuest); }}});
//
// A rule applies to every direct child whose name begins with its prefix, ignoring case, and which is of the class that
// its function takes. The first such rule fills the child. Other children are left as they are.
#pragma once

#include "client/Names.h"
#include "platform/ui/Members.h"

#include <functional>
#include <string_view>
#include <vector>

namespace client {

class ChildRule {
public:
    // `fill` takes a reference to the kind of element that it fills.
    template <class Fill>
    ChildRule(std::string_view prefix, Fill fill) : prefix_(prefix), fill_(Typed(std::function(std::move(fill)))) {}

    bool TryFill(ui::Element& child) const { return child.IsNameStartWith(prefix_) && fill_(child); }

private:
    template <class T>
    static std::function<bool(ui::Element&)> Typed(std::function<void(T&)> fill) {
        return [fill = std::move(fill)](ui::Element& child) {
            T* typed = dynamic_cast<T*>(&child);
            if (typed) fill(*typed);
            return typed != nullptr;
        };
    }

    std::string_view prefix_;
    std::function<bool(ui::Element&)> fill_;
};

inline void FillChildren(const ui::Component& component, const std::vector<ChildRule>& rules) {
    const std::vector<Ref<ui::Element>> children = component.Children(); // a rule may change the component
    for (const auto& child : children)
        for (const ChildRule& rule : rules)
            if (rule.TryFill(*child)) break;
}

// Selects a page of an optional controller, without notifying listeners.
inline void TrySelectPage(const ui::Component& component, std::string_view controller, int page) {
    if (const auto found = component.GetController(controller); found && page >= 0 && page < found->PageCount())
        found->SetSelectedIndexSilently(page);
}

} // namespace client
