// Layers let cameras and raycasts filter objects. These layers have names.
#pragma once

#include <cstdint>
#include <string_view>

namespace platform::Layers {

inline constexpr int Default = 0;
inline constexpr int UI = 5;
inline constexpr int BattleActor = 11;
inline constexpr int RenderTextureScene = 21; // objects that are rendered to a texture, apart from the world

// Returns -1 for an unknown name.
constexpr int Named(std::string_view name) {
    constexpr struct {
        std::string_view name;
        int layer;
    } all[] = {
        {"Default", Default}, {"UI", UI}, {"BattleActor", BattleActor}, {"RenderTextureScene", RenderTextureScene}};
    for (const auto& one : all)
        if (one.name == name) return one.layer;
    return -1;
}

constexpr uint32_t Mask(int layer) {
    return 1u << (layer & 31);
}

} // namespace platform::Layers
