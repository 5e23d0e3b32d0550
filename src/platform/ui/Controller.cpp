/*
 * Keeps one page selected and brings everything that depends on it up to date when it changes. The
 * setters resolve a name to an index and hand it to Select, which moves the index, lets the owning
 * component react, starts and stops page transitions, and only then notifies listeners.
 */
#include "platform/ui/Controller.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "platform/ui/Component.h"
#include "platform/ui/Transition.h"

#include <algorithm>

namespace platform::ui {

Controller::Controller(std::string name, std::vector<std::string> pages)
    : name_(std::move(name)), pages_(std::move(pages)), changed_(this) {}

const std::string& Controller::PageName(int index) const {
    static const std::string none;
    // The static empty string gives callers a valid reference even for an index such as -1.
    return index >= 0 && index < PageCount() ? pages_[static_cast<size_t>(index)] : none;
}

int Controller::FindPage(std::string_view name) const {
    const auto found = std::find(pages_.begin(), pages_.end(), name);
    return found == pages_.end() ? -1 : static_cast<int>(found - pages_.begin());
}

void Controller::SetSelectedPage(std::string_view name) {
    if (const int page = FindPage(name); page >= 0)
        Select(page, true);
    else
        base::EngineLog::Warning(base::Format("The controller {0} has no page \"{1}\".", name_, name));
}

void Controller::SetSelectedPageSilently(std::string_view name) {
    if (const int page = FindPage(name); page >= 0)
        Select(page, false);
    else
        base::EngineLog::Warning(base::Format("The controller {0} has no page \"{1}\".", name_, name));
}

bool Controller::TrySetSelectedIndex(int index) {
    if (index < 0 || index >= PageCount()) return false;
    Select(index, true);
    return true;
}

bool Controller::TrySetSelectedPage(std::string_view name) {
    // An unknown name becomes -1, which fails the range test there, so nothing is logged.
    return TrySetSelectedIndex(FindPage(name));
}

void Controller::PlayOnPage(int page, Transition* transition) {
    actions_.push_back({page, transition});
}

void Controller::Select(int index, bool tells) {
    if (index == index_) return;
    if (index < 0 || index >= PageCount()) {
        base::EngineLog::Warning(
            base::Format("The controller {0} has no page {1}, only {2}.", name_, index, PageCount()));
        return;
    }
    // A handler may drop the last other reference to the controller, whose members are still read
    // below.
    const Ref<Controller> keep(this);
    // Going from page 0 to 2 leaves index_ at 2 and previous_ at 0, so transitions of page 2 play
    // and those of page 0 stop.
    previous_ = std::exchange(index_, index);
    if (owner_) owner_->PageChanged(this);
    for (size_t i = 0; i < actions_.size(); i++) {
        const Ref<Transition> transition = actions_[i].transition.Lock();
        if (!transition) continue;
        if (actions_[i].page == index)
            transition->Play();
        else if (actions_[i].page == previous_)
            transition->Stop();
    }
    // Another page that depends on this one may have changed it back meanwhile.
    if (tells && index_ == index && !(owner_ && owner_->IsDisposed())) changed_.Call(Value(keep));
}

} // namespace platform::ui
