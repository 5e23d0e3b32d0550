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
    const auto found = std::ranges::find(list, target, &Watched<T>::Address);
    if (found != list.end()) list.erase(found);
}

template <class T>
void UpdateRunner::Pass<T>::Add(T* target) {
    if (std::ranges::find(adding_, target, &Watched<T>::Address) == adding_.end()) adding_.emplace_back(target);
}

template <class T>
void UpdateRunner::Pass<T>::Remove(T* target) {
    removing_.push_back(target);
    Erase(adding_, target);
}

template <class T>
void UpdateRunner::Pass<T>::Run(void (T::*update)()) {
    for (const T* target : removing_) Erase(running_, target);
    removing_.clear();
    running_.insert(running_.end(), adding_.begin(), adding_.end());
    adding_.clear();

    for (const Watched<T>& one : running_) {
        if (!removing_.empty() && std::ranges::find(removing_, one.Address()) != removing_.end()) continue;
        T* target = one.Get();
        if (!target) {
            removing_.push_back(one.Address());
            continue;
        }
        try {
            (target->*update)();
        } catch (...) {
            base::EngineLog::CurrentException("An update failed");
        }
    }
}

template class UpdateRunner::Pass<IUpdatable>;
template class UpdateRunner::Pass<ILateUpdatable>;
template class UpdateRunner::Pass<IFixedUpdatable>;

} // namespace framework
