/*
 * Keeps a list of watched panels and draws them in order of registration, with letters scaled from
 * the reference resolution to the real screen. Panels that no longer exist are dropped at the
 * start of each pass.
 */
#include "framework/common/IMGUIManager.h"

#include "platform/gui/Gui.h"
#include "platform/loop/Loop.h"
#include "platform/screen/Screen.h"

#include <algorithm>

namespace framework {

void IMGUIManager::InitWithResolution(int32_t resolutionWidth, int32_t resolutionHeight) {
    // At least 1, because Unit divides by both.
    resolutionWidth_ = std::max(resolutionWidth, 1);
    resolutionHeight_ = std::max(resolutionHeight, 1);
}

void IMGUIManager::Remove(const IIMGUI* impl) {
    const auto found = std::ranges::find(registers_, impl, &Watched<IIMGUI>::Address);
    if (found != registers_.end()) registers_.erase(found);
}

float IMGUIManager::Unit() const {
    const platform::Vector2 size = platform::Screen::Size();
    // The smaller ratio lets the reference area fit both ways: 1080x1920 on a 2160x2880 screen
    // gives min(2, 1.5) = 1.5.
    return std::min(size.x / static_cast<float>(resolutionWidth_), size.y / static_cast<float>(resolutionHeight_));
}

void IMGUIManager::OnGui() {
    std::erase_if(registers_, [](const auto& one) { return !one.Get(); });
    const platform::Gui::LetterSize letters(FontSize * Unit());
    // Goes by index and rereads the size, because a panel may add or remove panels while it draws.
    for (size_t i = 0; i < registers_.size(); i++)
        if (IIMGUI* panel = registers_[i].Get()) platform::Loop::Fence("DrawIMGUI", [panel] { panel->DrawIMGUI(); });
}

} // namespace framework
