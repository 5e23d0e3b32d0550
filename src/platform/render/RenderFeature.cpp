/*
 * Fetches the one set of render features from the application's services and searches it by exact
 * name, in list order.
 */
#include "platform/render/RenderFeature.h"

#include "platform/Application.h"

namespace platform {

RendererData& RendererData::Get() {
    return Application::Service<RendererData>();
}

RenderFeature* RendererData::Find(std::string_view name) const {
    for (const auto& feature : Features)
        if (feature->Name == name) return feature.Get();
    return nullptr;
}

} // namespace platform
