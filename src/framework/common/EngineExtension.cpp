/*
 * Keeps boxes on the screen, reads vectors, measures angles, picks ray hits and replaces file
 * extensions.
 */
#include "framework/common/EngineExtension.h"

#include "base/EngineLog.h"
#include "platform/scene/Raycast.h"
#include "platform/screen/Screen.h"

namespace framework {

namespace {
// Works on one axis. On a screen 100 wide, a box of 20 centred at 95 moves to 90, and one at 5
// moves to 10.
float Restrict(float centre, float size, float screen) {
    if (centre - size / 2 < 0) return size / 2;
    return centre + size / 2 > screen ? screen - size / 2 : centre;
}
} // namespace

platform::Vector2 StrictInScreen(platform::Vector2 itemPos, platform::Vector2 itemSize) {
    const platform::Vector2 screen = platform::Screen::Size();
    return {Restrict(itemPos.x, itemSize.x, screen.x), Restrict(itemPos.y, itemSize.y, screen.y)};
}

platform::Vector3 ToVector3(std::span<const float> array) {
    if (array.size() == 3) return {array[0], array[1], array[2]};
    base::EngineLog::Error("array isn't a correct format.");
    return {};
}

float Angle(platform::Vector2 dir) {
    if (dir == platform::Vector2()) return 0;
    // atan gives only -90 to 90, so directions to the left are turned by half a circle: (-1, 1)
    // gives -45 + 180 = 135.
    const float degrees = std::atan(dir.y / dir.x) * 57.29578f;
    if (dir.x < 0) return degrees + 180;
    return dir.y < 0 ? degrees + 360 : degrees;
}

std::optional<platform::RayHit> RaycastNearest(const platform::Ray& ray, float maxDistance, uint32_t layerMask,
                                               const std::function<bool(const platform::RayHit&)>& filter) {
    // Taking the first match relies on the hits being ordered by distance.
    for (const platform::RayHit& hit : platform::RaycastAll(ray, maxDistance, layerMask))
        if (!filter || filter(hit)) return hit;
    return std::nullopt;
}

std::string SetExtensionName(std::string_view path, std::string_view extension) {
    // Without a dot, rfind gives npos and the whole path is kept.
    return std::string(path.substr(0, path.rfind('.'))) + "." + std::string(extension);
}

} // namespace framework
