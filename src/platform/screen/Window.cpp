/*
 * Opens a window through SDL, shows draw lists in it and turns SDL events into calls on Devices
 * and Application. The constructor settles how frames are drawn: by the graphics card, or by
 * painting a picture in memory that a renderer texture or the window surface then carries to the
 * window. Show follows that choice for each frame. ReadInput empties the event queue; a new size
 * or lost content sets needsRedraw_, which the next Show clears by drawing the whole window. The
 * SDL handles live in Native and have to be gone before SDL's video system is shut down.
 */
#include "platform/screen/Window.h"

#include "base/Exceptions.h"
#include "platform/Application.h"
#include "platform/draw/Painter.h"
#include "platform/input/Devices.h"
#include "platform/screen/Backdrop.h"
#include "platform/screen/CardPainter.h"
#include "platform/screen/HalvedWorld.h"

#include <SDL2/SDL.h>

#include <dlfcn.h>

#include <cstdlib>
#include <map>
#include <optional>
#include <span>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace platform {

using base::Make;

namespace {

// The function is part of the type, so a handle doesn't have to store a pointer to it.
// std::unique_ptr doesn't call this for null.
template <auto Free>
struct With {
    template <class T>
    void operator()(T* one) const {
        Free(one);
    }
};
template <class T, auto Free>
using Handle = std::unique_ptr<T, With<Free>>;

// Passed to glGetString as they are. Name and Version continue the count from Vendor: 0x1F01 and
// 0x1F02.
enum class CardText : unsigned { Vendor = 0x1F00, Name, Version };

// Needs a current OpenGL context, which the renderer creates. The result is empty if the function
// isn't found or gives no answer, because a std::string can't be built from null.
std::string Ask(CardText text) {
    using GetString = const unsigned char* (*)(unsigned);
    // Looked up at run time, so the program needn't be linked with an OpenGL library.
    const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    const auto* answer = getString ? reinterpret_cast<const char*>(getString(static_cast<unsigned>(text))) : nullptr;
    return answer ? answer : "";
}

// Without hardware acceleration, our own painter is faster than software OpenGL.
bool IsEmulated() {
    const std::string text = Ask(CardText::Name);
    // No answer counts as emulated too, so in doubt the software painter is used.
    return text.empty() || text.find("llvmpipe") != text.npos || text.find("softpipe") != text.npos ||
           text.find("Software") != text.npos;
}

// Without a display, SDL chooses a driver that draws nothing.
bool IsUnseen() {
    // Must run after SDL_Init has succeeded: before that there is no current driver, and the
    // string_view would be made from null. If the environment variable is set, the offscreen
    // driver was asked for and is accepted.
    return !std::getenv("SDL_VIDEODRIVER") && std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
}

// By default, Xlib ends the program at the first error, such as that of a broken graphics driver. SDL has loaded Xlib
// if it uses it.
void SurviveXErrors() {
    using Handler = int (*)(void* display, void* event);
    // RTLD_NOLOAD gives a handle only if the library is in the process already, so this doesn't
    // load Xlib on a system that does without it.
    void* xlib = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
    if (!xlib) return;
    if (const auto set = reinterpret_cast<Handler (*)(Handler)>(dlsym(xlib, "XSetErrorHandler")))
        set([](void*, void*) { return 0; });
    // Gives back just the reference taken by dlopen above. SDL's own keeps the library loaded, and
    // the handler with it.
    dlclose(xlib);
}

// The game uses the numbers 4 and 5 for the shoulder buttons.
int ControllerButtonNumber(int button) {
    // SDL itself uses 4 and 5 for Back and Guide, and 9 and 10 for the shoulders. The two pairs
    // trade places, so no two buttons end up with the same number.
    switch (button) {
    case SDL_CONTROLLER_BUTTON_LEFTSHOULDER: return 4;
    case SDL_CONTROLLER_BUTTON_RIGHTSHOULDER: return 5;
    case SDL_CONTROLLER_BUTTON_BACK: return SDL_CONTROLLER_BUTTON_LEFTSHOULDER;
    case SDL_CONTROLLER_BUTTON_GUIDE: return SDL_CONTROLLER_BUTTON_RIGHTSHOULDER;
    default: return button;
    }
}

SDL_Scancode WithoutDoubles(SDL_Scancode code) {
    // Press and release are both mapped, so a key that went down as Return also comes up as
    // Return.
    switch (code) {
    case SDL_SCANCODE_AC_BACK: return SDL_SCANCODE_ESCAPE;
    case SDL_SCANCODE_KP_ENTER: return SDL_SCANCODE_RETURN;
    default: return code;
    }
}

// The key that has this letter on an English keyboard. Keyboards without Latin letters use the same places.
SDL_Scancode LetterOf(SDL_Keycode symbol, SDL_Scancode code) {
    // On a French keyboard, the key in the place of Q types "a": the symbol is SDLK_a, so the
    // result is SDL_SCANCODE_A + 0, though `code` is Q. A Cyrillic symbol is outside a to z and
    // keeps `code`. This works because both the symbols and the scancodes of the letters are
    // consecutive.
    return symbol >= SDLK_a && symbol <= SDLK_z ? static_cast<SDL_Scancode>(SDL_SCANCODE_A + (symbol - SDLK_a)) : code;
}

} // namespace

// Keep the order of the fields. They are destroyed from last to first, so the textures and the
// card painter go before the renderer they were made with, and the renderer goes before its
// window.
struct Window::Native {
    Handle<SDL_Window, SDL_DestroyWindow> window;
    // Null if SDL copies the painted picture to the window. On Wayland it would do so at the resolution of a screen of
    // scale 1, so there the renderer shows the picture.
    Handle<SDL_Renderer, SDL_DestroyRenderer> renderer;
    std::optional<CardPainter> card; // none: the software painter is used
    // Kept between frames, so that just the changed areas have to be painted again.
    Ref<Picture> painted;
    Handle<SDL_Texture, SDL_DestroyTexture> shown; // a copy of `painted`
    Backdrop backdrop;
    HalvedWorld halvedWorld;
    // Half the window's size, rounded up. Made when first needed and again when the size changes.
    Handle<SDL_Texture, SDL_DestroyTexture> halvedTarget; // of the graphics card
    // By joystick instance number, which the events for removal, axes and buttons also carry.
    // Erasing an entry closes the controller.
    std::unordered_map<int32_t, Handle<SDL_GameController, SDL_GameControllerClose>> controllers;
    // Holds the touches that are down now, with the numbers given to them by FingerOf.
    std::map<SDL_FingerID, int32_t> fingers;
    int32_t mouseFinger = 0;     // the finger number of the mouse
    std::optional<Vector2> left; // position of the first finger while the mouse is the second
    // The mode last asked for, so that SetSize switches only when it differs.
    bool isFullScreen = false;

    int32_t FingerOf(SDL_FingerID id, TouchPhase phase);
    void ReadMouseButton(bool isDown, Vector2 at);
    void EndFirstFinger();
    void ShowOnCard(const DrawList& list, const DrawList* world, int width, int height);
    void ShowPainted(const DrawList& list, const DrawList* world, int width, int height, FrameChanges changes);
    void Copy(std::span<const SDL_Rect> changed);
    void CopyToSurface(std::span<const SDL_Rect> changed);
};

// With 1280 x 720 wanted on a usable area of 1920 x 1040 at the corner 0, 0, seat 0 and fitsScreen
// give a factor of 1 and a window at 320, 140. For seat 2, a third of the width is (1920 - 40) / 3
// = 626.67, so the factor is 0.49, the size 626 x 352 and the place 646, 324. Without fitsScreen,
// the size stays as given.
Rect Window::PlaceOn(const Rect& usable, const ApplicationOptions& options) {
    constexpr float TitleBar = 40;
    constexpr float Between = 20; // windows that stand side by side
    constexpr float Seats = 3;
    constexpr float FullHd = 1080; // the height of the screen for which the given size is meant
    Vector2 size{static_cast<float>(options.width), static_cast<float>(options.height)};
    if (options.fitsScreen) {
        const float width = options.seat > 0 ? (usable.width - Between * (Seats - 1)) / Seats : usable.width;
        // Enlarges the window on screens with more pixels: 2160 usable rows give 2, so 1280 x 720
        // becomes 2560 x 1440 if that fits. It is at least 1; only the two limits in the next line
        // make a window smaller.
        const float wanted = std::max(1.0f, std::min(usable.width, usable.height) / FullHd); // a finer screen
        size = size * std::min({wanted, width / size.x, (usable.height - TitleBar) / size.y});
        // Rounded down, so that three windows and their gaps still fit: 3 * 626 + 2 * 20 = 1918 of
        // 1920.
        size = {std::floor(size.x), std::floor(size.y)};
    }
    // Seats count from 1, from left to right; 0 means a single window in the middle. If that one
    // is wider than the area, it starts at the left edge instead of outside it.
    const float left = options.seat > 0 ? static_cast<float>(options.seat - 1) * (size.x + Between)
                                        : std::max(0.0f, (usable.width - size.x) / 2);
    return Rect::Of(usable.Corner() + Vector2{left, std::max(0.0f, (usable.height - TitleBar - size.y) / 2)}, size);
}

// Throws NotSupportedException if there is no display or the window can't be opened. The order
// matters: hints come before what they influence, the window before its renderer, and the choice
// of painter before ReadSize, which depends on whether a renderer was kept.
Window::Window(const ApplicationOptions& options)
    : native_(std::make_unique<Native>()), width_(options.width), height_(options.height) {
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // the click that brings the focus counts
    // Otherwise SDL would also send touches as mouse events, and ReadInput would report each of
    // them twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1"); // the candidates; text fields draw what is being composed
    // Long compositions then arrive as SDL_TEXTEDITING_EXT, whose text ReadInput has to free.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    // IsEmulated asks OpenGL for the name of the card, which needs an OpenGL context.
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
    if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER) != 0 || IsUnseen())
        throw base::NotSupportedException("There is no display to open a window on.");
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (driver == "x11") {
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"); // we update the window surface directly
        SurviveXErrors();
    }
    SDL_Rect usable{};
    SDL_GetDisplayUsableBounds(0, &usable);
    const Rect place = PlaceOn({static_cast<float>(usable.x), static_cast<float>(usable.y),
                                static_cast<float>(usable.w), static_cast<float>(usable.h)},
                               options);
    native_->window.reset(SDL_CreateWindow(options.name.c_str(), static_cast<int>(place.x), static_cast<int>(place.y),
                                           static_cast<int>(place.width), static_cast<int>(place.height),
                                           SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
    if (!native_->window)
        throw base::NotSupportedException(std::string("The window can't be opened: ") + SDL_GetError());
    native_->renderer.reset(SDL_CreateRenderer(native_->window.get(), -1, SDL_RENDERER_ACCELERATED));
    // There are three outcomes. A real card gets the CardPainter. An emulated one on Wayland keeps
    // the renderer, but just to show the painted picture. In other cases the renderer is removed,
    // because CopyToSurface uses the window surface, which SDL doesn't allow together with a
    // renderer. Without a renderer, IsEmulated isn't called, as there would be no context to ask.
    if (native_->renderer && !IsEmulated())
        native_->card.emplace(*native_->renderer);
    else if (driver != "wayland")
        native_->renderer.reset();
    // On desktops, SDL 2 begins with text input switched on. From here on, no text events arrive
    // until it is started again.
    SDL_StopTextInput();
    // The size in pixels can differ from the options, through PlaceOn or a scaled display.
    ReadSize();
}

Window::~Window() {
    // Done by hand because the fields of Window are otherwise destroyed after this body, when the
    // video system that the handles need would be gone.
    native_ = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER);
}

Graphics Window::GetGraphics() const {
    SDL_RendererInfo info;
    // The card is what counts here, not the renderer: on Wayland there can be a renderer while the
    // software painter does the work. The result is then empty.
    if (!native_->card || SDL_GetRendererInfo(native_->renderer.get(), &info) != 0) return {};
    return {Ask(CardText::Name), info.name, Ask(CardText::Vendor), Ask(CardText::Version), 0, info.max_texture_width};
}

// With a renderer the size is in real pixels, otherwise in the units of the window, which are also
// those of its surface. At scale 2, a window of 1280 x 720 has a renderer output of 2560 x 1440.
// The next frame is drawn completely, since the pictures of the old size are of no use.
void Window::ReadSize() {
    if (native_->renderer)
        SDL_GetRendererOutputSize(native_->renderer.get(), &width_, &height_);
    else
        SDL_GetWindowSize(native_->window.get(), &width_, &height_);
    needsRedraw_ = true;
}

// Full screen takes the resolution of the desktop, so width and height are ignored there. The mode
// is switched first, so that the size applies to a normal window. If the system changes the size
// later, SDL_WINDOWEVENT_SIZE_CHANGED leads to ReadSize again.
void Window::SetSize(int width, int height, bool isFullScreen) {
    if (isFullScreen != native_->isFullScreen)
        SDL_SetWindowFullscreen(native_->window.get(), isFullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    native_->isFullScreen = isFullScreen;
    if (!isFullScreen) SDL_SetWindowSize(native_->window.get(), width, height);
    ReadSize();
}

void Window::SetIcon(const Picture& icon) {
    // The surface borrows the pixels of `icon` without copying them, with rows of width * 4 bytes.
    // SDL's parameter isn't const, hence the cast; nothing is written. SDL keeps its own copy of a
    // window icon, so the surface can be freed at the end.
    const Handle<SDL_Surface, SDL_FreeSurface> pixels(SDL_CreateRGBSurfaceWithFormatFrom(
        const_cast<Color*>(icon.Row(0)), icon.Width(), icon.Height(), 32, icon.Width() * 4, SDL_PIXELFORMAT_RGBA32));
    if (pixels) SDL_SetWindowIcon(native_->window.get(), pixels.get());
}

void Window::Show(const DrawList& list, const FrameChanges& changes, const DrawList* halvedWorld) {
    // Read and cleared in one step. An event that arrives afterwards sets it again for the next
    // frame.
    const bool isAllNew = std::exchange(needsRedraw_, false);
    const Rect all{0, 0, static_cast<float>(width_), static_cast<float>(height_)};
    if (native_->card) {
        // The card draws the complete list if anything has changed, because the content of the
        // back buffer isn't kept after presenting. Without changes nothing is presented and the
        // last frame stays visible. ShowPainted, in contrast, is called even then, for the sake of
        // the backdrop.
        if (isAllNew || !changes.areas.empty()) native_->ShowOnCard(list, halvedWorld, width_, height_);
    } else
        native_->ShowPainted(list, halvedWorld, width_, height_, isAllNew ? FrameChanges{{all}} : changes);
}

// Paints the world into a texture of half the size, stretches it over the window and paints the
// list on top.
void Window::Native::ShowOnCard(const DrawList& list, const DrawList* world, int width, int height) {
    if (world) {
        int targetWidth = 0;
        int targetHeight = 0;
        if (halvedTarget) SDL_QueryTexture(halvedTarget.get(), nullptr, nullptr, &targetWidth, &targetHeight);
        // Rounded up, so that an odd width such as 1281 gets 641 columns. Without a texture both
        // sizes are still 0, so the first frame creates it here.
        if (targetWidth != (width + 1) / 2 || targetHeight != (height + 1) / 2) {
            halvedTarget.reset(SDL_CreateTexture(renderer.get(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET,
                                                 (width + 1) / 2, (height + 1) / 2));
            // The world is the lowest picture, so it replaces what is in the window instead of
            // being mixed with it.
            SDL_SetTextureBlendMode(halvedTarget.get(), SDL_BLENDMODE_NONE);
            // In a later frame, this would confuse SDL's drawing.
            SDL_SetTextureScaleMode(halvedTarget.get(), SDL_ScaleModeLinear);
        }
        SDL_SetRenderTarget(renderer.get(), halvedTarget.get());
        card->Paint(*world);
        // Null means the window again. Without this, the texture would be copied onto itself and
        // the list would land in it.
        SDL_SetRenderTarget(renderer.get(), nullptr);
        // A clip area that is still set would cut off the enlarged world.
        SDL_RenderSetClipRect(renderer.get(), nullptr);
        SDL_RenderCopy(renderer.get(), halvedTarget.get(), nullptr, nullptr);
    }
    // The second argument is true exactly when the world has been copied into the window, so that
    // the painter knows of the picture below the list.
    card->Paint(list, world != nullptr);
    SDL_RenderPresent(renderer.get());
}

// Paints the changed areas in memory and then copies the same areas to the window. `changes` is a
// copy, since its areas are cut to the window here.
void Window::Native::ShowPainted(const DrawList& list, const DrawList* world, int width, int height,
                                 FrameChanges changes) {
    // A new picture is empty, but every change of size goes through ReadSize, so `changes` then
    // covers the whole window and all of it is painted.
    if (!painted || painted->Width() != width || painted->Height() != height) painted = Make<Picture>(width, height);
    std::vector<SDL_Rect> changed;
    for (Rect& area : changes.areas) {
        // Keeps the copying below inside the picture, as Copy computes addresses from these
        // numbers.
        area = area.Common({0, 0, static_cast<float>(width), static_cast<float>(height)});
        changed.push_back({static_cast<int>(area.x), static_cast<int>(area.y), static_cast<int>(area.width),
                           static_cast<int>(area.height)});
    }
    if (world) {
        const Rect all{0, 0, static_cast<float>(width), static_cast<float>(height)};
        // A changed world comes with one area that covers the window, as Window.h requires. With
        // smaller areas the world is the same as before, so its kept half-size picture is enlarged
        // again in those places, and the list is painted over it.
        if (changes.areas.size() == 1 && changes.areas.front() == all) halvedWorld.Paint(*world, width, height);
        halvedWorld.Enlarge(*painted, changes.areas);
        PaintOn(*painted, list, changes.areas);
    } else {
        backdrop.Paint(*painted, list, changes); // also follows what changes out of sight
    }
    // Not earlier, because the backdrop needs the call even if nothing visible has changed.
    if (changed.empty()) return;
    if (renderer)
        Copy(changed);
    else
        CopyToSurface(changed);
}

// Uploads the changed areas to a texture of the picture's size, but draws the whole texture,
// because the renderer doesn't keep the previous frame after presenting.
void Window::Native::Copy(std::span<const SDL_Rect> changed) {
    int width = 0;
    int height = 0;
    if (shown) SDL_QueryTexture(shown.get(), nullptr, nullptr, &width, &height);
    const SDL_Rect all{0, 0, painted->Width(), painted->Height()};
    // A new texture has no content yet, so the whole picture is uploaded instead of the changed
    // areas. The span points to `all`, which lives until the end of the function.
    if (width != all.w || height != all.h) {
        shown.reset(
            SDL_CreateTexture(renderer.get(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STREAMING, all.w, all.h));
        changed = {&all, 1};
    }
    if (!shown) return;
    SDL_SetTextureBlendMode(shown.get(), SDL_BLENDMODE_NONE);
    // An area at 10, 20 starts at pixel 10 of row 20. In a picture 1280 wide, the next row of the
    // area is 5120 bytes further, whatever the area's own width.
    for (const SDL_Rect& area : changed)
        SDL_UpdateTexture(shown.get(), &area, painted->Row(area.y) + area.x, all.w * 4);
    SDL_RenderCopy(renderer.get(), shown.get(), nullptr, nullptr);
    SDL_RenderPresent(renderer.get());
}

void Window::Native::CopyToSurface(std::span<const SDL_Rect> changed) {
    // Belongs to the window, so it isn't freed here. It is fetched each time because a change of
    // the window's size makes the old surface invalid.
    SDL_Surface* screen = SDL_GetWindowSurface(window.get());
    const Handle<SDL_Surface, SDL_FreeSurface> pixels(SDL_CreateRGBSurfaceWithFormatFrom(
        painted->Row(0), painted->Width(), painted->Height(), 32, painted->Width() * 4, SDL_PIXELFORMAT_RGBA32));
    if (!screen || !pixels) return;
    // A surface with alpha is blended by default; here the pixels have to replace the old ones.
    SDL_SetSurfaceBlendMode(pixels.get(), SDL_BLENDMODE_NONE);
    for (const SDL_Rect& area : changed) {
        // SDL writes the clipped area back into the target rectangle, so it gets a copy.
        SDL_Rect target = area;
        SDL_BlitSurface(pixels.get(), &area, screen, &target);
    }
    SDL_UpdateWindowSurfaceRects(window.get(), changed.data(), static_cast<int>(changed.size()));
}

// The game numbers fingers from 0.
int32_t Window::Native::FingerOf(SDL_FingerID id, TouchPhase phase) {
    // A new touch gets the smallest free number. If fingers 0 and 1 are down and 0 is lifted, the
    // next touch is 0 again, while the other one stays 1.
    const auto known = fingers.find(id);
    int32_t finger = 0;
    if (known != fingers.end())
        finger = known->second;
    else
        while (std::any_of(fingers.begin(), fingers.end(), [finger](const auto& one) { return one.second == finger; }))
            finger++;
    // The number becomes free, but is still returned for this last event.
    if (phase == TouchPhase::Ended)
        fingers.erase(id);
    else
        fingers[id] = finger;
    return finger;
}

// While the left Shift key is held, the first finger stays down where the mouse left it.
void Window::Native::ReadMouseButton(bool isDown, Vector2 at) {
    // Imitates two fingers with one mouse. Press the button, hold Shift and release: finger 0
    // stays down at `left`. The next press with Shift is finger 1, which can be dragged and
    // released on its own. Finger 0 ends when Shift is released or at a press without it.
    const bool isShiftHeld = (SDL_GetModState() & KMOD_LSHIFT) != 0;
    if (isDown) {
        // Decided at the press and kept until the next one, so movement and release belong to the
        // same finger even if Shift changes in between.
        mouseFinger = isShiftHeld ? 1 : 0;
        // Finger 0 must end before it begins anew below.
        if (!isShiftHeld) EndFirstFinger();
    } else if (mouseFinger == 0 && isShiftHeld) {
        left = at;
        return;
    }
    Devices::Touch(mouseFinger, isDown ? TouchPhase::Began : TouchPhase::Ended, at);
}

void Window::Native::EndFirstFinger() {
    // Ends where it was left, not where the mouse is now. Clearing `left` makes a further call do
    // nothing.
    if (left) Devices::Touch(0, TouchPhase::Ended, *left);
    left.reset();
}

void Window::ReadInput() {
    int windowWidth = 0;
    int windowHeight = 0;
    // Mouse events use the units of the window, not pixels, so placeMouse needs this size to get
    // fractions.
    SDL_GetWindowSize(native_->window.get(), &windowWidth, &windowHeight);
    const auto place = [&](float x, float y) { // from fractions of the window to pixels, y upwards
        return Vector2{x * static_cast<float>(width_), (1 - y) * static_cast<float>(height_)};
    };
    // In a window of 1280 x 720 with 2560 x 1440 pixels, the mouse at 320, 180 is at the fractions
    // 0.25, 0.25 and so at pixel 640, 1080, counted from the bottom. The minimum of 1 prevents a
    // division by zero.
    const auto placeMouse = [&](int x, int y) {
        return place(static_cast<float>(x) / static_cast<float>(std::max(windowWidth, 1)),
                     static_cast<float>(y) / static_cast<float>(std::max(windowHeight, 1)));
    };

    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
        case SDL_QUIT: Application::Current().Quit(); break;
        case SDL_WINDOWEVENT:
            switch (event.window.event) {
            case SDL_WINDOWEVENT_SIZE_CHANGED: ReadSize(); break;
            case SDL_WINDOWEVENT_EXPOSED: needsRedraw_ = true; break;
            case SDL_WINDOWEVENT_FOCUS_GAINED: Application::Current().SetFocused(true); break;
            case SDL_WINDOWEVENT_FOCUS_LOST:
                // The release may go to another window, which would leave a touch down forever.
                // Text that is being composed is dropped as well.
                Devices::CancelTouches();
                Devices::Compose({});
                Application::Current().SetFocused(false);
                break;
            case SDL_WINDOWEVENT_MINIMIZED: Application::Current().SetPaused(true); break;
            case SDL_WINDOWEVENT_RESTORED:
                Application::Current().SetPaused(false);
                needsRedraw_ = true;
                break;
            }
            break;
        case SDL_MOUSEMOTION: {
            const Vector2 at = placeMouse(event.motion.x, event.motion.y);
            Devices::MovePointer(at);
            // Movement without the left button moves just the pointer; it is a touch only while
            // the button is held.
            if (event.motion.state & SDL_BUTTON_LMASK) Devices::Touch(native_->mouseFinger, TouchPhase::Moved, at);
            break;
        }
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            const bool isDown = event.type == SDL_MOUSEBUTTONDOWN;
            // Left is 0, right is 1 and every other button is 2, unlike SDL, which counts the
            // middle one before the right one.
            const int button = event.button.button == SDL_BUTTON_LEFT    ? 0
                               : event.button.button == SDL_BUTTON_RIGHT ? 1
                                                                         : 2;
            Devices::Button(button, isDown);
            if (button == 0) native_->ReadMouseButton(isDown, placeMouse(event.button.x, event.button.y));
            break;
        }
        case SDL_MOUSEWHEEL: Devices::Wheel({event.wheel.preciseX, event.wheel.preciseY}); break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            const auto phase = event.type == SDL_FINGERDOWN ? TouchPhase::Began
                               : event.type == SDL_FINGERUP ? TouchPhase::Ended
                                                            : TouchPhase::Moved;
            // Finger positions are fractions of the window already, so they go straight to
            // `place`.
            Devices::Touch(native_->FingerOf(event.tfinger.fingerId, phase), phase,
                           place(event.tfinger.x, event.tfinger.y));
            break;
        }
        case SDL_KEYDOWN:
        case SDL_KEYUP: {
            const SDL_Scancode code = WithoutDoubles(event.key.keysym.scancode);
            // Passes on both the place of the key and its letter, as these differ between keyboard
            // layouts. Repeats of a held key are marked.
            Devices::Press(static_cast<Key>(code), event.type == SDL_KEYDOWN, event.key.repeat != 0,
                           static_cast<Key>(LetterOf(event.key.keysym.sym, code)));
            if (code == SDL_SCANCODE_LSHIFT && event.type == SDL_KEYUP) native_->EndFirstFinger();
            break;
        }
        case SDL_TEXTINPUT: Devices::Type(event.text.text); break;
        case SDL_TEXTEDITING: Devices::Compose(event.edit.text, event.edit.start, event.edit.length); break;
        case SDL_TEXTEDITING_EXT:
            Devices::Compose(event.editExt.text, event.editExt.start, event.editExt.length);
            // SDL allocates this text for the receiver of the event, so it is freed after its last
            // use.
            SDL_free(event.editExt.text);
            break;
        case SDL_CONTROLLERDEVICEADDED:
            // In this event `which` is the index of the device, but in the other controller events
            // it is the instance number. The map therefore asks for the number of the opened
            // joystick.
            if (SDL_GameController* opened = SDL_GameControllerOpen(event.cdevice.which))
                native_->controllers[SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(opened))].reset(opened);
            break;
        case SDL_CONTROLLERDEVICEREMOVED:
            // A removed controller sends no more movements, so a stick that was tilted would
            // otherwise stay tilted.
            for (int axis = 0; axis < 4; axis++) Devices::Stick(event.cdevice.which, axis, 0);
            native_->controllers.erase(event.cdevice.which);
            break;
        case SDL_CONTROLLERAXISMOTION: {
            constexpr float Rest = 0.15f; // dead zone, because a released stick doesn't return exactly to 0
            // A raw value of 16384 becomes 0.5, while 4000 becomes 0.12 and counts as rest. SDL
            // counts the vertical axes of the sticks, 1 and 3, downwards, so they are negated to
            // point upwards.
            const float value = static_cast<float>(event.caxis.value) / 32767;
            const bool isVertical = event.caxis.axis % 2 == 1;
            Devices::Stick(event.caxis.which, event.caxis.axis,
                           std::abs(value) < Rest ? 0
                           : isVertical           ? -value
                                                  : value);
            break;
        }
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP:
            // Start acts as the Escape key in addition to being reported as a button.
            if (event.cbutton.button == SDL_CONTROLLER_BUTTON_START)
                Devices::Press(Key::Escape, event.type == SDL_CONTROLLERBUTTONDOWN, false, Key::Escape);
            Devices::ControllerButton(event.cbutton.which, ControllerButtonNumber(event.cbutton.button),
                                      event.type == SDL_CONTROLLERBUTTONDOWN);
            break;
        }
    }
}

} // namespace platform
