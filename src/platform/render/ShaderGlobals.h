// Global shader values, shared by all materials. The built-in shaders read "_ShadowStr" and "_ShadowColor" for the
// shadows of meshes; without the keyword "_MAIN_LIGHT_SHADOWS" there are no shadows.
#pragma once

#include "platform/Application.h"
#include "platform/draw/Picture.h"

#include <array>
#include <map>
#include <string>

namespace platform {

struct ShaderGlobals {
    static ShaderGlobals& Get() { return Application::Service<ShaderGlobals>(); }

    template <class T>
    using Named = std::map<std::string, T, std::less<>>;
    Named<float> Floats{{"_ShadowStr", 0.38f}};
    Named<Color> Colors{{"_ShadowColor", Color::Hex(0x1A1030)}};
    Named<std::array<float, 4>> Vectors;
    Named<Ref<Picture>> Textures;
    Named<bool> Keywords{{"_MAIN_LIGHT_SHADOWS", true}};
};

} // namespace platform
