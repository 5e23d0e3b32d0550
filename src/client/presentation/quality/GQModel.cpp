#include "client/presentation/quality/GQModel.h"

#include "client/presentation/models/ModelCompsHolder.h"

namespace client {

void GQModel::OnQualityChanged(engine::GraphicsQuality quality) {
    const auto holder = Owner().Get<ModelCompsHolder>();
    if (!holder || !IsNamed(quality)) return;
    const bool castsShadows = quality == engine::GraphicsQuality::High;
    // Its renderers are switched, because the holder switches the object while the model is invisible.
    if (const auto blob = Owner().FindChild(holder->settings.shadow))
        for (Renderer* renderer : blob->GetAll<Renderer>(true)) renderer->SetEnabled(!castsShadows);
    for (const RendererAttribute& one : holder->Renderers())
        if (one.GetRenderer() && one.Supports(RendererSupports::CastShadow))
            one.GetRenderer()->CastsShadows = castsShadows;
}

} // namespace client
