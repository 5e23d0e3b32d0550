// A component's state: one of several pages, which decides how the elements inside look.
//
//   cell->m_CtrlQuality->SetSelectedIndex(4);
//   tabs->m_CtrlTab->OnChanged().Add(Bind<&Bag::ShowTab>(this));
//
// Everything that depends on the page is updated before the call returns, including loaders. Listeners are only
// notified of a real change. An invalid page is logged and ignored.
#pragma once

#include "platform/ui/Element.h"

#include <string>
#include <vector>

namespace platform::ui {

class Transition;

class Controller final : public base::Object {
public:
    Controller(std::string name, std::vector<std::string> pages);

    const std::string& Name() const { return name_; }
    Maybe<Component> Owner() const { return owner_; }

    int SelectedIndex() const { return index_; }
    void SetSelectedIndex(int index) { Select(index, true); }
    const std::string& SelectedPage() const { return PageName(index_); }
    void SetSelectedPage(std::string_view name);
    // Doesn't notify listeners.
    void SetSelectedIndexSilently(int index) { Select(index, false); }
    void SetSelectedPageSilently(std::string_view name);
    // Returns false without logging if there is no such page.
    bool TrySetSelectedIndex(int index);
    bool TrySetSelectedPage(std::string_view name);

    int PageCount() const { return static_cast<int>(pages_.size()); }
    const std::string& PageName(int index) const; // empty if there is none
    int FindPage(std::string_view name) const;    // -1 if there is none
    bool HasPage(std::string_view name) const { return FindPage(name) >= 0; }
    void AddPage(std::string name) { pages_.push_back(std::move(name)); }

    EventListener& OnChanged() { return changed_; }

    // Plays a transition whenever the page is entered, and stops it when it is left.
    void PlayOnPage(int page, Transition* transition);

private:
    friend class Component;
    struct PageAction {
        int page;
        WeakRef<Transition> transition;
    };
    void Select(int index, bool tells);

    std::string name_;
    std::vector<std::string> pages_;
    Component* owner_ = nullptr;
    int index_ = 0;
    int previous_ = -1;
    EventListener changed_;
    std::vector<PageAction> actions_;
};

} // namespace platform::ui
