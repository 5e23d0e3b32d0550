/*
 * Collects what the layers and the main camera draw into lists, and hands the window each new
 * frame with the areas that changed. Show() is the path of a frame: draw the layers, draw the
 * world if it is seen, compare with the last frame, swap the lists and present. Draw() and
 * Capture() share its first steps but leave the lists of the last frame alone. All state is in one
 * application service, and without a window most calls do nothing or fall back to the stored size.
 */
#include "platform/screen/Screen.h"

#include "platform/draw/Painter.h"
#include "platform/loop/Loop.h"
#include "platform/scene/Camera.h"
#include "platform/screen/HalvedWorld.h"
#include "platform/screen/Window.h"
#include "platform/time/ProfilerRecorder.h"

#include <SDL2/SDL_video.h>

#include <array>
#include <cmath>
#include <memory>

namespace platform {

namespace {

// Each pair of lists holds the frame being built and the one before. They are swapped after the
// comparison, which also reuses their memory.
struct ScreenState {
    std::array<Multicast<Canvas&>, 3> layers;
    std::unique_ptr<Window> window;
    // The size that Width() and Height() report while there is no window.
    int width = Application::Current().Options().width;
    int height = Application::Current().Options().height;

    bool isFullScreen = false;

    int framesWithoutSearch = 0;
    DrawList aboveWorld; // kept to avoid allocations
    DrawList next;
    DrawList shown;
    DrawList nextWorld; // of frames with a halved world
    DrawList shownWorld;
    bool wasWorldHalved = false;
};

ScreenState& State() {
    return Application::Service<ScreenState>();
}

// If most of the picture changes, as in a battle, the search costs more than it saves, so it is then skipped for some
// frames.
FrameChanges FindChanges(ScreenState& state, bool isWorldHalved) {
    constexpr int SkippedFrames = 30;
    const Rect all = Rect::Of({}, Screen::Size());
    // Updated before the early return, so that it stays right during skipped searches too.
    const bool wasWorldHalved = std::exchange(state.wasWorldHalved, isWorldHalved);
    if (state.framesWithoutSearch > 0) {
        state.framesWithoutSearch--;
        return {{all}};
    }
    // The halved world is enlarged over the whole screen, so a change in it, or switching it on or
    // off, repaints everything.
    const bool hasNewWorld = wasWorldHalved != isWorldHalved ||
                             (isWorldHalved && !state.nextWorld.ChangesSince(state.shownWorld).areas.empty());
    FrameChanges changes = hasNewWorld ? FrameChanges{{all}} : state.next.ChangesSince(state.shown);
    float pixels = 0;
    for (const Rect& area : changes.areas) pixels += area.width * area.height;
    // On a screen of 1920 x 1080, more than 1,036,800 changed pixels start the pause. This frame
    // still uses the areas found.
    if (Camera::Main() && pixels > all.width * all.height / 2) state.framesWithoutSearch = SkippedFrames;
    return changes;
}

// The layers are drawn first, because the world isn't drawn at all below a window that fills the screen. Returns the
// camera if the world is seen.
const Camera* DrawLayers(ScreenState& state, Layer upTo) {
    state.aboveWorld.Clear();
    Canvas canvas(state.aboveWorld, Screen::Size());
    // Goes from the lowest layer up to and including `upTo`, so higher layers cover lower ones.
    for (size_t i = 0; i <= static_cast<size_t>(upTo); i++) state.layers[i].RaiseSafely(canvas);
    return state.aboveWorld.covers == 0 ? Camera::Main().Get() : nullptr;
}

void DrawWorld(const Camera& camera, DrawList& list, Vector2 size) {
    list.Clear();
    Canvas canvas(list, size);
    camera.Draw(canvas, size);
}

void JoinLayers(ScreenState& state, const Camera* camera, DrawList& list) {
    // Without a world the layers are the whole list, so swapping saves a copy. What lands in
    // `aboveWorld` is cleared by the next DrawLayers().
    if (!camera) return std::swap(list, state.aboveWorld);
    DrawWorld(*camera, list, Screen::Size());
    // The layers come after the world, so they are painted over it.
    list.Append(state.aboveWorld);
}

} // namespace

int Screen::Width() {
    const ScreenState& state = State();
    return state.window ? state.window->Width() : state.width;
}
int Screen::Height() {
    const ScreenState& state = State();
    return state.window ? state.window->Height() : state.height;
}

void Screen::KeepAwake(bool isAwake) {
    if (!State().window) return;
    if (isAwake)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

// The size is kept even without a window, where it decides how large Capture() makes its picture.
void Screen::SetSize(int width, int height, bool isFullScreen) {
    ScreenState& state = State();
    state.width = width;
    state.height = height;
    state.isFullScreen = isFullScreen;
    if (state.window) state.window->SetSize(width, height, isFullScreen);
}

bool Screen::IsFullScreen() {
    return State().isFullScreen;
}

void Screen::SetIcon(const Picture& icon) {
    if (State().window) State().window->SetIcon(icon);
}

Graphics Screen::GetGraphics() {
    return State().window ? State().window->GetGraphics() : Graphics();
}

Subscription Screen::AddLayer(Layer layer, base::Delegate<void(Canvas&)> draw) {
    return State().layers[static_cast<size_t>(layer)].Subscribe(std::move(draw));
}

void Screen::Draw(DrawList& list, Layer upTo) {
    const Camera* camera = DrawLayers(State(), upTo);
    // Must follow DrawLayers(), whose result in `aboveWorld` is used up here.
    JoinLayers(State(), camera, list);
}

Ref<Picture> Screen::Capture(Layer upTo) {
    // A list of its own, so that a capture doesn't affect the comparison with the last frame
    // shown.
    DrawList list;
    Draw(list, upTo);
    auto picture = base::Make<Picture>(Width(), Height(), Color::Black());
    PaintOn(*picture, list);
    return picture;
}

void Screen::Open() {
    const ApplicationOptions& options = Application::Current().Options();
    if (options.hasWindow) State().window = std::make_unique<Window>(options);
}

void Screen::ReadInput() {
    if (State().window) State().window->ReadInput();
}

void Screen::Show() {
    ScreenState& state = State();
    FrameMeter& meter = FrameMeter::Get();
    const bool isRecording = meter.IsRecording();
    // A recording needs the lists for its counts even if nothing is displayed.
    if (!state.window && !isRecording) return;
    if (state.window && Application::Current().IsPaused()) return; // nobody sees a minimised window
    const Camera* camera = DrawLayers(state, Layer::Gui);
    // There is no camera if the layers cover the world, and then nothing to halve.
    const bool isWorldHalved = camera && state.window && HalvedWorld::IsUsed();
    if (isWorldHalved) {
        // Whole pixels: half a pixel at the edge would be half black.
        DrawWorld(*camera, state.nextWorld, {std::ceil(Size().x / 2), std::ceil(Size().y / 2)});
    } else { // they would keep a fight's pictures in memory
        state.nextWorld.Clear();
        state.shownWorld.Clear();
    }
    // A halved world stays in its own list, so this one gets just the layers.
    JoinLayers(state, isWorldHalved ? nullptr : camera, state.next);
    if (isRecording) meter.Count(state.next);
    if (isRecording && isWorldHalved) meter.Count(state.nextWorld);
    if (!state.window) return;
    state.next.NoteVersions();
    state.nextWorld.NoteVersions();
    const FrameChanges changes = FindChanges(state, isWorldHalved);
    // From here on `shown` is the new frame. The swap must follow FindChanges(), which needs the
    // old one to compare with.
    std::swap(state.next, state.shown);
    if (isWorldHalved) std::swap(state.nextWorld, state.shownWorld);
    // `shown` is already the new list, so equal counts mean that it matches the last frame to its
    // end. The window then keeps its image, unless it asks for a redraw.
    const bool isSame = changes.areas.empty() && changes.sameIndices == state.shown.indices.size();
    if (isSame && !state.window->NeedsRedraw()) return;
    // Measures the call to the window alone, without building or comparing the lists.
    const int64_t start = isRecording ? FrameMeter::Now() : 0;
    state.window->Show(state.shown, changes, isWorldHalved ? &state.shownWorld : nullptr);
    if (isRecording) meter.costs.renderThread = FrameMeter::Now() - start;
}

} // namespace platform
