// Raised by SceneLoadManager after it has loaded or unloaded a scene.
#pragma once

#include "framework/event/EventArgs.h"

#include <string>

namespace client {

struct SceneEventArgs final : framework::EventArgs {
    SceneEventArgs(std::string path, bool isLoaded) : Path(std::move(path)), IsLoaded(isLoaded) {}

    std::string Path;
    bool IsLoaded;
};

} // namespace client
