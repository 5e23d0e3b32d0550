// A panel to try out rendering settings on the running scene. Nothing is stored. Rows without an effect in this
// renderer say so. The console opens it with graphicsSettings, and changes one setting with graphicsSettings(BloomSize,
// 2).
#pragma once

#include "base/Enum.h"
#include "client/Names.h"
#include "framework/common/IMGUIManager.h"

#include <array>
#include <string_view>

namespace client {

enum class GraphicsSetting : int32_t {
    Shadow,
    BloomSize,
    BloomIterations,
    BloomQuality,
    ShadingModel,
    Animation,
    MSAA,
    FXAA,
    SMAA,
};
BASE_ENUM(GraphicsSetting, Shadow, BloomSize, BloomIterations, BloomQuality, ShadingModel, Animation, MSAA, FXAA, SMAA)

class GraphicsSettingsConsole final : public MonoSingleton<GraphicsSettingsConsole>, public IIMGUI {
public:
    bool IsOpen() const { return isOpen_; }
    void SetOpen(bool isOpen);
    // Also applies it. False for an option that doesn't exist.
    bool Choose(GraphicsSetting setting, int32_t option);
    int32_t Chosen(GraphicsSetting setting) const { return chosen_[static_cast<size_t>(setting)]; }
    // All but FXAA and SMAA.
    void ApplyAll() const;
    // Why the setting changes nothing, or empty.
    static std::string_view WhyWithoutEffect(GraphicsSetting setting);

    void DrawIMGUI() override;

private:
    void OnInitialize() override;
    void OnUninitialize() override;
    void DrawRow(GraphicsSetting setting, float unit);

    std::array<int32_t, 9> chosen_{};
    float fxaaThreshold_ = 0;
    bool isOpen_ = false;
};

} // namespace client
