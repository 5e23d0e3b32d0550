// Updates the loaded resources that ask for it, once a frame.
#pragma once

#include "framework/common/MonoSingleton.h"
#include "framework/resource/GameResource.h"

#include <vector>

namespace framework {

class GameResRoller final : public MonoSingleton<GameResRoller> {
public:
    // From the next frame on. One that is there already stays there once.
    void AddUpdate(GameResource* resource);
    // Not again, also in this frame.
    void RemoveUpdate(GameResource* resource);
    int32_t activeCount() const;
    // Holds it for as long as it says that it will unload itself.
    void Keep(GameResource* resource);

private:
    void OnUpdate() override;

    std::vector<base::WeakRef<GameResource>> updatingResources_;
    std::vector<base::Ref<GameResource>> kept_;
};

} // namespace framework
