// The window on the desktop: what it shows, and what the player does in it.
#pragma once

#include "platform/draw/DrawList.h"

#include <memory>
#include <string>

namespace platform {

// The graphics card that draws the window. All empty and 0 where this program paints by itself.
struct Graphics {
    std::string name;
    std::string type; // "opengl"
    std::string vendor;
    std::string version;
    int memoryMegabytes = 0; // not told by every card
    int maxTextureSize = 0;
};

class Window {
public:
    Window(const std::string& title, int width, int height);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    // Hands what has happened to Devices.
    void ReadInput();
    // `changes` is where it differs from what was shown before.
    void Show(const DrawList& list, const Rect& changes);
    // What is shown was lost or has another size now.
    bool NeedsRedraw() const { return needsRedraw_; }
    int Width() const { return width_; }
    int Height() const { return height_; }
    void SetSize(int width, int height, bool isFullScreen);
    platform::Graphics GetGraphics() const;

private:
    struct Native;
    void ReadSize();

    std::unique_ptr<Native> native_;
    int width_;
    int height_;
    bool needsRedraw_ = true;
};

} // namespace platform
