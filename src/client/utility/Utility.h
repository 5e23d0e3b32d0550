// Small helpers that many parts of the client use.
#pragma once

#include "base/Json.h"
#include "base/Multicast.h"
#include "base/Task.h"

#include <optional>
#include <string>
#include <string_view>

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
// The device's id, which is all that a login needs. Use it for nothing else.
std::string GetDefaultUserId();
// Stands for an id in logs, reports and file names. The same id always gives the same text, which doesn't reveal it.
std::string PublicId(std::string_view id);
std::string PublicDeviceId();
} // namespace UserUtility

} // namespace client
