/*
 * Keeps the listeners in the order in which they were enabled, and searches from the end for one
 * that is running. The references are weak, so destroyed listeners become empty entries.
 */
#include "platform/sound/AudioListener.h"

#include "platform/Application.h"

#include <algorithm>
#include <vector>

namespace platform {

namespace {
struct Listeners {
    std::vector<WeakRef<AudioListener>> all;
};
} // namespace

Maybe<AudioListener> AudioListener::Current() {
    const auto& all = Application::Service<Listeners>().all;
    const auto last = std::find_if(all.rbegin(), all.rend(), [](const auto& one) { return one && one->IsRunning(); });
    return last == all.rend() ? nullptr : last->Get();
}

void AudioListener::OnEnable() {
    auto& all = Application::Service<Listeners>().all;
    // Enabling again moves a listener to the end, without duplicates.
    std::erase_if(all, [this](const auto& one) { return !one || one == this; });
    all.emplace_back(this);
}

} // namespace platform
