// The content of a window that shows one activity, module or component at a time, with the helper that fills it.
//
//   host_.Show(*main_->m_WndLoader, module->GetActivityWndUrl(), *module,
//              &ActivityWndHelperBase::CreateHelpersByModule);
//
// The same object again only refreshes its helper. The window's top bar is the one that lies in the content.
#pragma once

#include "client/features/daily/activities/views/ActivityWndHelper.h"

#include <string_view>
#include <vector>

namespace platform::ui {
class Loader;
}

namespace client {

class FGUIBase;

class ActivityHost {
public:
    explicit ActivityHost(FGUIBase& view) : view_(view) {}
    ActivityHost(const ActivityHost&) = delete;
    ActivityHost& operator=(const ActivityHost&) = delete;
    ~ActivityHost() { Clear(); }

    // Returns true if the content has a new helper.
    template <class T, class Create>
    bool Show(ui::Loader& loader, std::string_view url, T& shown, Create create) {
        ui::Component* content = Load(loader, url);
        return content ? Show(*content, shown, create) : (Clear(), false);
    }
    // For content that is part of the window.
    template <class T, class Create>
    bool Show(ui::Component& content, T& shown, Create create) {
        if (RefreshIfFor(content, shown)) return false;
        Clear();
        Take(create(content, shown));
        return helper_ != nullptr;
    }
    Maybe<ActivityWndHelperBase> Helper() const { return helper_.Get(); }
    // Tells the helper that the window closes, and ends it.
    void Close();

private:
    static ui::Component* Load(ui::Loader& loader, std::string_view url);
    bool RefreshIfFor(const ui::Component& content, const Object& shown);
    void Take(Ref<ActivityWndHelperBase> helper);
    void Clear();

    FGUIBase& view_;
    Ref<ActivityWndHelperBase> helper_;
};

// What a window showed before, so that closing it leads back there. An object that is opened again moves to the top.
template <class T>
class PageStack {
public:
    Maybe<T> Current() const { return current_.Get(); }
    void Open(T& page) {
        if (current_ == &page) return;
        std::erase(earlier_, Ref<T>(&page));
        if (current_) earlier_.push_back(current_);
        current_ = &page;
    }
    // Returns false, and stays, if there is no earlier page.
    bool Back() {
        if (earlier_.empty()) return false;
        current_ = std::move(earlier_.back());
        earlier_.pop_back();
        return true;
    }
    void Clear() {
        earlier_.clear();
        current_ = nullptr;
    }

private:
    std::vector<Ref<T>> earlier_;
    Ref<T> current_;
};

} // namespace client
