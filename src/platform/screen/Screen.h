// What the player sees: layers drawn on top of one another, in a window or, without one, on pictures.
//
//   scope_.Add(Screen::AddLayer(Layer::Ui, [this](Canvas& canvas) { Draw(canvas); }));
//   WriteFile("shot.png", Screen::Capture()->EncodePng());
//
// What the main camera sees lies below them all. A layer draws in pixels from the top left. It is asked once a frame; a
// picture that didn't change isn't shown again.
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
    // What no notch or rounded corner covers.
    static Rect SafeArea() { return Rect::Of({}, Size()); }
    // Between y upwards, as input and cameras count, and y downwards, as the UI does.
    static Vector2 Flip(Vector2 position) { return {position.x, static_cast<float>(Height()) - position.y}; }
    // The desktop doesn't dim it while nobody touches it.
    static void KeepAwake(bool isAwake);
    static void SetSize(int width, int height, bool isFullScreen = false);
    static bool IsFullScreen();
    static Graphics GetGraphics(); // Window.h

    [[nodiscard]] static Subscription AddLayer(Layer layer, base::Delegate<void(Canvas&)> draw);
    // The layers as they are now; with a ceiling, only those up to it.
    static Ref<Picture> Capture(Layer upTo = Layer::Gui);
    // The same, unpainted, in place of the list's contents.
    static void Draw(DrawList& list, Layer upTo = Layer::Gui);

private:
    friend class Application;
    static void Open();
    static void ReadInput();
    static void Show();
};

} // namespace platform
