// A map that holds one object of each requested class.
//
//   ClassMap<GameShowsBase> shows;
//   shows.Create<LevelShows>();       creates and initialises it the first time
//   shows.Get<LevelShows>();          null if it wasn't created
//   for (const auto& [name, show] : shows) show->OnUpdate(dt);
#pragma once

#include "base/OrderedMap.h"
#include "base/TypeName.h"

#include <concepts>
#include <string>

namespace framework {

template <class Base>
class ClassMap {
public:
    template <std::derived_from<Base> T>
    T& Create() {
        if (T* found = Get<T>()) return *found;
        const auto made = base::Make<T>();
        objects_.Add(std::string(base::FullTypeName<T>()), made);
        made->OnInit();
        return *made.Get();
    }
    template <std::derived_from<Base> T>
    T* Get() const {
        const auto* found = objects_.Find(std::string(base::FullTypeName<T>()));
        return found ? static_cast<T*>(found->Get()) : nullptr;
    }
    void Clear() { objects_.Clear(); }
    auto begin() const { return objects_.begin(); }
    auto end() const { return objects_.end(); }

private:
    base::OrderedMap<std::string, base::Ref<Base>> objects_; // by the full name of the class
};

} // namespace framework
