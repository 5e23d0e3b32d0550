// A pass over the main camera's picture that can be enabled by name. The client registers its own.
#pragma once

#include "base/Object.h"

#include <string>
#include <string_view>
#include <vector>

namespace platform {

struct PostPasses;

class RenderFeature : public base::Object {
public:
    std::string Name;
    bool IsActive = false;

    // Called for each frame of the main camera while the feature is active.
    virtual void AddRenderPasses(PostPasses& passes) const = 0;
};

struct RendererData {
    static RendererData& Get(); // the application's
    // Returns the first feature with that name, or null.
    RenderFeature* Find(std::string_view name) const;

    std::vector<base::Ref<RenderFeature>> Features;
};

} // namespace platform
