/*
 * Finds the helper class that can fill a window for a given object, and runs the refresh and
 * dispose steps that helpers share. Makers collect in one list through RegisterActivityWndHelper,
 * and the CreateHelpersBy functions search that list through CreateHelper. They differ in the type
 * they accept and in whether a miss is logged. Creation doesn't call Refresh, so filling the
 * content is a separate step.
 */
#include "client/features/daily/activities/views/ActivityWndHelper.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/features/daily/activities/ActivityComponent.h"
#include "client/features/daily/activities/ScheduleActivityBase.h"
#include "client/features/daily/activities/local/Activity.h"

#include <vector>

namespace client {

namespace {

// Filled during static initialisation; never freed.
std::vector<ActivityWndHelperMaker>& Makers() {
    // Local to the function, so the list exists at the first registration, whichever source file
    // is initialised first.
    static auto* const makers = new std::vector<ActivityWndHelperMaker>();
    return *makers;
}

Ref<ActivityWndHelperBase> CreateHelper(ui::Component& wnd, Object& shown) {
    // The first maker that returns a helper wins. Registration order across source files isn't
    // fixed, so two classes that accept the same object would make the choice arbitrary.
    for (const ActivityWndHelperMaker make : Makers())
        if (Ref<ActivityWndHelperBase> helper = make(wnd, shown)) return helper;
    return nullptr;
}

} // namespace

bool RegisterActivityWndHelper(ActivityWndHelperMaker make) {
    Makers().push_back(make);
    return true;
}

void ActivityWndHelperBase::Refresh() {
    if (isDisposed_ || com_->IsDisposed()) return;
    // Ends what the previous fill started; otherwise each refresh would add another set of
    // countdowns to the same texts.
    filled_.End();
    Fill();
}

void ActivityWndHelperBase::Dispose() {
    // The flag is set before OnDispose runs, so a nested Dispose returns at once and a nested
    // Refresh fills nothing.
    if (std::exchange(isDisposed_, true)) return;
    OnDispose();
    filled_.End();
    scope_.End();
}

Ref<ActivityWndHelperBase> ActivityWndHelperBase::CreateHelpersByActivity(ui::Component& wnd, Activity& activity) {
    const Ref<ActivityWndHelperBase> helper = CreateHelper(wnd, activity);
    if (!helper) EngineLog::Error(Format("未处理活动类型：{0}", activity.Type()));
    return helper;
}

Ref<ActivityWndHelperBase> ActivityWndHelperBase::CreateHelpersByActivityModule(ui::Component& wnd,
                                                                                ActivityBaseModule& module) {
    const Ref<ActivityWndHelperBase> helper = CreateHelper(wnd, module);
    if (!helper) EngineLog::Error("未实现活动模块: " + std::string(TypeName(typeid(module))));
    return helper;
}

Ref<ActivityWndHelperBase> ActivityWndHelperBase::CreateHelpersByModule(ui::Component& wnd,
                                                                        ActivityModuleBase& module) {
    const Ref<ActivityWndHelperBase> helper = CreateHelper(wnd, module);
    if (!helper) EngineLog::Error(Format("未处理活动模块：{0}", module.ModuleType));
    return helper;
}

Ref<ActivityWndHelperBase> ActivityWndHelperBase::CreateHelpersByComponent(ui::Component& wnd,
                                                                           ActivityComponent& component) {
    return CreateHelper(wnd, component);
}

Ref<ActivityWndHelperBase> ActivityWndHelperBase::CreateHelpersByScheduleActivityData(ui::Component& wnd,
                                                                                      ScheduleActivityBase& activity) {
    return CreateHelper(wnd, activity);
}

} // namespace client
