// A helper fills the content of an activity window, sends its requests and keeps it current. There is one class for
// each kind of activity, module or module component. It registers itself, and the windows find it by the object that
// they show:
//
//   class ScheduleQuestActivityHelper final : public ActivityWndHelperOf<ActivityModuleQuest> {
//   public:
//       using ActivityWndHelperOf::ActivityWndHelperOf;
//
//   private:
//       void Fill() override {
//           FillChildren(Com(), {{"title", [&](ui::TextField& text) { Set(&text, Data().ModuleName()); }},
//                                {"Time", [&](ui::Component& time) { RefreshAsTime(time, Data(), Filled()); }}});
//       }
//   };
//   ACTIVITY_WND_HELPER(ScheduleQuestActivityHelper)
//
// If several classes show the same kind of object, each has a `static bool Fits(const T& data)`, of which exactly one
// returns true.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "framework/mvc/ViewCmd.h"
#include "platform/ui/Component.h"

namespace client {

class Activity;
class ActivityBaseModule;
class ActivityComponent;
class ActivityModuleBase;
class ScheduleActivityBase;

class ActivityWndHelperBase : public Object {
public:
    // Fills the whole content again.
    void Refresh();
    // The window no longer shows this content. Ends the helper's timers, listeners and tasks.
    void Dispose();

    // Returns false to keep the window open, for example while a prize is being drawn.
    virtual bool OnEscButtonClick() { return true; }
    // The window is closing.
    virtual void OnClose() {}
    virtual void OnCmd([[maybe_unused]] const ViewCmd& cmd) {}

    ui::Component& Com() const { return *com_; }
    bool IsFor(const Object& shown) const { return shown_ == &shown; }
    bool IsDisposed() const { return isDisposed_; }

    // Null if no class shows this kind of object. That is logged for activities and modules.
    static Ref<ActivityWndHelperBase> CreateHelpersByActivity(ui::Component& wnd, Activity& activity);
    static Ref<ActivityWndHelperBase> CreateHelpersByActivityModule(ui::Component& wnd, ActivityBaseModule& module);
    static Ref<ActivityWndHelperBase> CreateHelpersByModule(ui::Component& wnd, ActivityModuleBase& module);
    static Ref<ActivityWndHelperBase> CreateHelpersByComponent(ui::Component& wnd, ActivityComponent& component);
    static Ref<ActivityWndHelperBase> CreateHelpersByScheduleActivityData(ui::Component& wnd,
                                                                          ScheduleActivityBase& activity);

protected:
    ActivityWndHelperBase(ui::Component& com, Object& shown) : com_(&com), shown_(&shown) {}

    virtual void Fill() = 0;
    virtual void OnDispose() {}
    // Ends with the helper.
    OwnerScope& Scope() { return scope_; }
    // Ends when the content is filled again: for countdowns.
    OwnerScope& Filled() { return filled_; }

private:
    const Ref<ui::Component> com_;
    const Ref<Object> shown_;
    OwnerScope scope_;
    OwnerScope filled_;
    bool isDisposed_ = false;
};

template <class T>
class ActivityWndHelperOf : public ActivityWndHelperBase {
public:
    using Shown = T;
    ActivityWndHelperOf(ui::Component& com, T& data) : ActivityWndHelperBase(com, data), data_(data) {}

protected:
    T& Data() const { return data_; }

private:
    T& data_; // held by the base
};

// Returns null if the class doesn't show this object.
using ActivityWndHelperMaker = Ref<ActivityWndHelperBase> (*)(ui::Component& wnd, Object& shown);
bool RegisterActivityWndHelper(ActivityWndHelperMaker make);

template <class Helper>
Ref<ActivityWndHelperBase> MakeActivityWndHelper(ui::Component& wnd, Object& shown) {
    auto* data = dynamic_cast<typename Helper::Shown*>(&shown);
    if (!data) return nullptr;
    if constexpr (requires { Helper::Fits(*data); })
        if (!Helper::Fits(*data)) return nullptr;
    return Make<Helper>(wnd, *data);
}

} // namespace client

#define ACTIVITY_WND_HELPER(Class) \
    [[maybe_unused]] static const bool Class##_is_registered = \
        client::RegisterActivityWndHelper(&client::MakeActivityWndHelper<Class>);
