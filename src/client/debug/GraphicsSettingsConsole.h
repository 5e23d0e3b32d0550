// A panel to try out rendering settings on the running scene. Nothing is stored. Rows without an effect in this
// renderer say so.
#pragma once

#include "client/Names.h"
#include "framework/common/IMGUIManager.h"

#include <array>
#include <string_view>

namespace client {

class GraphicsSettingsConsole final : public MonoSingleton<GraphicsSettingsConsole>, public IIMGUI {
public:
    enum class Setting { Shadow, BloomSize, BloomIterations, BloomQuality, ShadingModel, Animation, MSAA, FXAA, SMAA };

    bool IsOpen() const { return isOpen_; }
    void SetOpen(bool isOpen);
    // Also applies it. An option that doesn't exist is ignored.
    void Choose(Setting setting, int32_t option);
    int32_t Chosen(Setting setting) const { return chosen_[static_cast<size_t>(setting)]; }
    // All but FXAA and SMAA.
    void ApplyAll() const;
    // Why the setting changes nothing, or empty.
    static std::string_view WhyWithoutEffect(Setting setting);

    void DrawIMGUI() override;

private:
    void OnInitialize() override;
    void OnUninitialize() override;
    void DrawRow(Setting setting);

    std::array<int32_t, 9> chosen_{};
    float fxaaThreshold_ = 0;
    bool isOpen_ = false;
};

} // namespace client
