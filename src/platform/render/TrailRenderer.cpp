#include "platform/render/TrailRenderer.h"

#include "platform/render/JsonValues.h"
#include "platform/render/Shading.h"
#include "platform/scene/Sketch.h"
#include "platform/time/Time.h"

namespace platform {

namespace {
constexpr float MarksPerTrail = 6;
constexpr float LongestTrailStep = 3; // a larger movement in one frame is treated as a teleport
} // namespace

void TrailRenderer::Settings::Read(const base::Json& json) {
    RendererSettings::Read(json, Shader::Unlit);
    width = JsonValues::Number(json["Width"], width);
    seconds = std::max(0.01f, JsonValues::Number(json["Seconds"], seconds));
}

const Material& TrailRenderer::InitialMaterial() const {
    return Renderer::InitialMaterial(settings, Shader::Unlit);
}

void TrailRenderer::OnLateUpdate() {
    for (Mark& mark : marks_) mark.age += Time::Delta();
    std::erase_if(marks_, [this](const Mark& mark) { return mark.age >= settings.seconds; });
    const Vector3 place = GetTransform().Position();
    if (!marks_.empty() && Vector3::Distance(marks_.back().place, place) > LongestTrailStep * GetTransform().Scale().x)
        Clear();
    if (marks_.empty() || marks_.back().age >= settings.seconds / MarksPerTrail) marks_.push_back({place, 0});
}

void TrailRenderer::Draw(Sketch& sketch) const {
    const Vector3 head = GetTransform().Position();
    if (marks_.empty() || !sketch.Sees(head, Vector3::Distance(head, marks_.front().place) + settings.width)) return;
    const Shading shading(SharedMaterial());
    const Color color = shading.Apply();
    const float width = settings.width * GetTransform().Scale().x;
    std::vector<Sketch::RibbonPoint> ribbon;
    ribbon.reserve(marks_.size() + 1);
    for (const Mark& mark : marks_) {
        const float left = 1 - mark.age / settings.seconds;
        if (mark.place != head) ribbon.push_back({mark.place, width * left, color.WithOpacity(left)});
    }
    ribbon.push_back({head, width, color});
    sketch.GetCanvas().SetBlend(shading.GetBlend());
    sketch.Ribbon(ribbon, 1);
}

} // namespace platform
