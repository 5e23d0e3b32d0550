// The visible output: layers drawn on top of each other, in a window or, without one, to pictures.
//
//   scope_.Add(Screen::AddLayer(Layer::Ui, [this](Canvas& canvas) { Draw(canvas); }));
//   WriteFile("shot.png", Screen::Capture()->EncodePng());
//
// The main camera's picture is below all layers. Layers draw in pixels from the top left. Each is drawn once a frame;
// an unchanged frame isn't presented again.
#pragma once

#include "platform/Application.h"
#include "platform/draw/Canvas.h"

namespace platform {

enum class Layer : uint8_t { World, Ui, Gui };

struct Graphics;

class Screen {
public:
    static int Width(); // in pixels
    static int Height();
    static Vector2 Size() { return {static_cast<float>(Width()), static_cast<float>(Height())}; }
    // The area not covered by notches or rounded corners.
    static Rect SafeArea() { return Rect::Of({}, Size()); }
    // Converts between y upwards, as input and cameras use it, and y downwards, as the UI uses it.
    static Vector2 Flip(Vector2 position) { return {position.x, static_cast<float>(Height()) - position.y}; }
    // Prevents the desktop from dimming the screen while there is no input.
    static void KeepAwake(bool isAwake);
    static void SetSize(int width, int height, bool isFullScreen = false);
    static bool IsFullScreen();
    static void SetIcon(const Picture& icon); // of the window
    static Graphics GetGraphics();            // Window.h

    [[nodiscard]] static Subscription AddLayer(Layer layer, base::Delegate<void(Canvas&)> draw);
    // Renders the current layers, up to `upTo`.
    static Ref<Picture> Capture(Layer upTo = Layer::Gui);
    // Writes the same layers to `list` without rendering them. Replaces the list's contents.
    static void Draw(DrawList& list, Layer upTo = Layer::Gui);

private:
    friend class Application;
    static void Open();
    static void ReadInput();
    static void Show();
};

} // namespace platform
