/*
 * Drives OnUpdate of registered resources through weak references, and separately holds strong
 * references to those that end by themselves. RemoveUpdate blanks an entry instead of erasing it,
 * so the indexes in OnUpdate stay valid while resources unload one another. Blank and expired
 * entries go once the loop is done.
 */
#include "framework/resource/GameResRoller.h"

#include "platform/loop/Loop.h"

#include <algorithm>

namespace framework {

void GameResRoller::AddUpdate(GameResource* resource) {
    if (std::ranges::find(updatingResources_, resource) == updatingResources_.end())
        updatingResources_.emplace_back(resource);
}

// Only clears the entry; it is erased after the update loop.
void GameResRoller::RemoveUpdate(GameResource* resource) {
    const auto found = std::ranges::find(updatingResources_, resource);
    if (found != updatingResources_.end()) *found = nullptr;
}

int32_t GameResRoller::activeCount() const {
    return static_cast<int32_t>(
        std::ranges::count_if(updatingResources_, [](const auto& one) { return static_cast<bool>(one); }));
}

void GameResRoller::Keep(GameResource* resource) {
    if (std::find(kept_.begin(), kept_.end(), resource) == kept_.end()) kept_.emplace_back(resource);
}

void GameResRoller::OnUpdate() {
    // Read once, so entries appended by a running OnUpdate wait for the next frame.
    const size_t count = updatingResources_.size();
    for (size_t i = 0; i < count; i++) {
        // The strong reference keeps the resource alive through its own update, even if that drops
        // the last other one.
        const base::Ref<GameResource> resource = updatingResources_[i].Lock();
        if (resource) platform::Loop::Fence(resource->ResName(), [&] { resource->OnUpdate(); });
    }
    std::erase_if(updatingResources_, [](const auto& one) { return !one; });

    // Release them after updating the list, because their destructors may stop other effects.
    const auto ended = std::partition(kept_.begin(), kept_.end(), [](const auto& one) { return one->UnloadsItself(); });
    // Destruction waits until this vector leaves scope, when kept_ is already consistent again.
    const std::vector<base::Ref<GameResource>> gone(ended, kept_.end());
    kept_.erase(ended, kept_.end());
}

} // namespace framework
