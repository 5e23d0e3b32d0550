/*
 * Leaves marks behind a moving object and draws them as a ribbon that narrows and fades towards
 * its tail. OnLateUpdate ages the marks, drops expired ones and appends new ones, so they run from
 * oldest to newest; Draw walks them backwards from the object's current position.
 */
#include "platform/render/TrailRenderer.h"

#include "platform/render/JsonValues.h"
#include "platform/render/Shading.h"
#include "platform/scene/Sketch.h"
#include "platform/time/Time.h"

#include <algorithm>

namespace platform {

namespace {
constexpr float MarksPerTrail = 6;
constexpr float LongestTrailStep = 3; // a larger movement in one frame is treated as a teleport
// In slow frames, a fast thing would draw a line through half of the room.
constexpr float LongestNarrowTrail = 2.5f;
constexpr float LongestTrailInWidths = 10;
} // namespace

void TrailRenderer::Settings::Read(const base::Json& json) {
    RendererSettings::Read(json, Shader::Unlit);
    width = JsonValues::Number(json["Width"], width);
    // The lower limit keeps the division by `seconds` in Draw valid.
    seconds = std::max(0.01f, JsonValues::Number(json["Seconds"], seconds));
}

const Material& TrailRenderer::InitialMaterial() const {
    return Renderer::InitialMaterial(settings, Shader::Unlit);
}

void TrailRenderer::OnLateUpdate() {
    for (Mark& mark : marks_) mark.age += Time::Delta();
    std::erase_if(marks_, [this](const Mark& mark) { return mark.age >= settings.seconds; });
    const Vector3 place = GetTransform().Position();
    // After a teleport the list is empty, so the next line starts a new trail at the new place.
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
    std::vector<Sketch::RibbonPoint> ribbon{{head, width, color}};
    ribbon.reserve(marks_.size() + 1);
    // Length still available: at scale 1, a width of 0.2 allows 2.5 and a width of 0.5 allows 5.
    float free = std::max(LongestNarrowTrail * GetTransform().Scale().x, LongestTrailInWidths * width);
    Vector3 last = head;
    for (auto mark = marks_.rbegin(); mark != marks_.rend() && free > 0; ++mark) {
        const float step = Vector3::Distance(last, mark->place);
        // A mark just added lies at the head itself, and a step of 0 must not reach the division
        // below.
        if (step == 0) continue;
        const float left = 1 - mark->age / settings.seconds;
        // A step longer than the rest is cut: with 1 left, a step of 4 ends after a quarter, and
        // `free` turns negative, which ends the loop.
        ribbon.push_back(
            {Vector3::Lerp(last, mark->place, std::min(1.0f, free / step)), width * left, color.WithOpacity(left)});
        free -= step;
        last = mark->place;
    }
    std::ranges::reverse(ribbon); // the tail comes first
    sketch.GetCanvas().SetBlend(shading.GetBlend());
    sketch.Ribbon(ribbon, 1);
}

} // namespace platform
