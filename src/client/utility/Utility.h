// Small helpers that many parts of the client use.
#pragma once

#include "base/Json.h"
#include "base/Multicast.h"
#include "base/Task.h"

#include <optional>
#include <string>

namespace client {

// Copies a record into another type, matching fields by name.
template <class T, class From>
T CopyTo(const From& object) {
    return base::FromJson<T>(base::ToJson(object));
}

// Awaits the next value that is raised:
//   const int level = co_await Next(hero->LevelChanged);
template <class T>
base::Task<T> Next(base::Multicast<T>& stream) {
    const base::TaskSource<T> source;
    const base::Subscription listening = stream.Subscribe([source](T value) { source.Complete(std::move(value)); });
    co_return co_await source.GetTask();
}

namespace UserUtility {
// An id that stays the same on this device.
std::string GetDefaultUserId();
} // namespace UserUtility

} // namespace client
