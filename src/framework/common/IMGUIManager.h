// Developer panels. Each draws itself with ImGui calls, once a frame.
//
//   class BuffDebugger : public IIMGUI { void DrawIMGUI() override { ImGui::Begin("buffs"); ... } };
//   IMGUIManager::Instance().Add(this);      until it is removed or destroyed
#pragma once

#include "framework/common/MonoSingleton.h"
#include "framework/common/Watched.h"

#include <vector>

namespace framework {

class IIMGUI {
public:
    virtual ~IIMGUI() = default;
    virtual void DrawIMGUI() = 0;
};

class IMGUIManager final : public MonoSingleton<IMGUIManager> {
public:
    // The size of the reference screen. Panels are scaled to the real one.
    void InitWithResolution(int32_t resolutionWidth, int32_t resolutionHeight);
    void Add(IIMGUI* impl) { registers_.emplace_back(impl); }
    void Remove(const IIMGUI* impl);
    // One unit of the reference screen, in pixels.
    float Unit() const;

private:
    static constexpr float FontSize = 26;
    void OnGui() override;

    std::vector<Watched<IIMGUI>> registers_;
    int32_t resolutionWidth_ = 1080;
    int32_t resolutionHeight_ = 1920;
};

} // namespace framework
