#include "framework/common/EngineExtension.h"

namespace framework {

float Angle(platform::Vector2 dir) {
    if (dir == platform::Vector2()) return 0;
    const float degrees = std::atan(dir.y / dir.x) * 57.29578f;
    if (dir.x < 0) return degrees + 180;
    return dir.y < 0 ? degrees + 360 : degrees;
}

std::string SetExtensionName(std::string_view path, std::string_view extension) {
    return std::string(path.substr(0, path.rfind('.'))) + "." + std::string(extension);
}

} // namespace framework
