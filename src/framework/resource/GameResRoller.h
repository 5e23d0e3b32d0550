// Updates the loaded resources that ask for it, once a frame.
#pragma once

#include "framework/common/MonoSingleton.h"
#include "framework/resource/GameResource.h"

#include <vector>

namespace framework {

class GameResRoller final : public MonoSingleton<GameResRoller> {
public:
    // Takes effect in the next frame. Adding a resource twice has no effect.
    void AddUpdate(GameResource* resource);
    // Takes effect immediately.
    void RemoveUpdate(GameResource* resource);
    int32_t activeCount() const;
    // Keeps the resource alive while UnloadsItself() is true.
    void Keep(GameResource* resource);

private:
    void OnUpdate() override;

    std::vector<base::WeakRef<GameResource>> updatingResources_;
    std::vector<base::Ref<GameResource>> kept_;
};

} // namespace framework
