/*
 * Runs registered objects in three separate passes: update, late update and fixed update. Add and
 * Remove only fill queues, which Run applies before it calls anything, so callbacks may register
 * or unregister objects without changing the list being iterated.
 */
#include "framework/common/UpdateRunner.h"

#include "base/EngineLog.h"
#include "platform/scene/SceneObject.h"

#include <algorithm>

namespace framework {

UpdateRunner& UpdateRunner::Instance() {
    static base::WeakRef<UpdateRunner> instance;
    if (!instance) {
        platform::SceneObject& object = platform::SceneObject::Create("Update Runner");
        object.KeepAcrossScenes();
        instance = &object.Add<UpdateRunner>();
    }
    return *instance.Get();
}

template <class T>
void UpdateRunner::Pass<T>::Erase(List& list, const T* target) {
    // By address, because the target may be destroyed by now and Get would return null. Only the
    // first match goes.
    const auto found = std::ranges::find(list, target, &Watched<T>::Address);
    if (found != list.end()) list.erase(found);
}

template <class T>
void UpdateRunner::Pass<T>::Add(T* target) {
    // Don't compare addresses: a new object may reuse the address of one destroyed before its first update.
    if (std::ranges::find(adding_, target, &Watched<T>::Get) == adding_.end()) adding_.emplace_back(target);
}

template <class T>
void UpdateRunner::Pass<T>::Remove(T* target) {
    removing_.push_back(target);
    std::erase_if(adding_, [target](const Watched<T>& one) { return one.Address() == target; });
}

template <class T>
void UpdateRunner::Pass<T>::Run(void (T::*update)()) {
    // Removals go first: if a target that isn't running is removed and then added in one frame,
    // the reverse order would erase its new entry.
    for (const T* target : removing_) Erase(running_, target);
    removing_.clear();
    running_.insert(running_.end(), adding_.begin(), adding_.end());
    adding_.clear();

    bool isAnyGone = false;
    for (const Watched<T>& one : running_) {
        T* target = one.Get();
        isAnyGone |= !target;
        // A target removed during this pass is skipped at once, even if it has been added again
        // meanwhile.
        if (!target || (!removing_.empty() && std::ranges::find(removing_, target) != removing_.end())) continue;
        try {
            (target->*update)();
        } catch (...) {
            base::EngineLog::CurrentException("An update failed");
        }
    }
    // Destroyed objects are erased only after the loop, since erasing inside it would invalidate
    // the iteration.
    if (isAnyGone) std::erase_if(running_, [](const Watched<T>& one) { return !one.Get(); });
}

template class UpdateRunner::Pass<IUpdatable>;
template class UpdateRunner::Pass<ILateUpdatable>;
template class UpdateRunner::Pass<IFixedUpdatable>;

} // namespace framework
