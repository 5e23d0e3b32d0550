// Small things that many parts of the client need.
#pragma once

#include "base/Json.h"
#include "base/Multicast.h"
#include "base/Task.h"

#include <optional>
#include <string>

namespace client {

// A copy as another record: fields are matched by their names.
template <class T, class From>
T CopyTo(const From& object) {
    return base::FromJson<T>(base::ToJson(object));
}

// The next value that is raised:
//   const int level = co_await Next(hero->LevelChanged);
template <class T>
base::Task<T> Next(base::Multicast<T>& stream) {
    const base::TaskSource<T> source;
    const base::Subscription listening = stream.Subscribe([source](T value) { source.Complete(std::move(value)); });
    co_return co_await source.GetTask();
}

namespace UserUtility {
// Stays the same on this device.
std::string GetDefaultUserId();
} // namespace UserUtility

namespace ApplicationUtil {
// In the browser. Anything but a web address is refused with an error line.
void OpenURL(const std::string& url);
} // namespace ApplicationUtil

} // namespace client
