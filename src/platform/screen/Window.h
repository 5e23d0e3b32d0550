// The desktop window: shows frames and receives input events.
#pragma once

#include "platform/Application.h"
#include "platform/draw/DrawList.h"

#include <memory>
#include <string>

namespace platform {

// The graphics card that draws the window. All fields are empty or 0 with software rendering.
struct Graphics {
    std::string name;
    std::string type; // "opengl"
    std::string vendor;
    std::string version;
    int memoryMegabytes = 0; // 0 if the driver doesn't report it
    int maxTextureSize = 0;
};

class Window {
public:
    explicit Window(const ApplicationOptions& options);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    // Forwards pending events to Devices.
    void ReadInput();
    // `changes` are those since the previous frame. `halvedWorld` lies below the list (HalvedWorld.h); if it has
    // changed, `changes` are the whole window.
    void Show(const DrawList& list, const FrameChanges& changes, const DrawList* halvedWorld = nullptr);
    // Whether the window's content was lost or its size has changed.
    bool NeedsRedraw() const { return needsRedraw_; }
    int Width() const { return width_; }
    int Height() const { return height_; }
    void SetSize(int width, int height, bool isFullScreen);
    void SetIcon(const Picture& icon);
    platform::Graphics GetGraphics() const;

    // Where a window with its title bar stands on a screen, of which `usable` isn't covered by panels.
    static Rect PlaceOn(const Rect& usable, const ApplicationOptions& options);

private:
    struct Native;
    void ReadSize();

    std::unique_ptr<Native> native_;
    int width_;
    int height_;
    bool needsRedraw_ = true;
};

} // namespace platform
