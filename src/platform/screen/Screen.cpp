#include "platform/screen/Screen.h"

#include "platform/draw/Painter.h"
#include "platform/loop/Loop.h"
#include "platform/scene/Camera.h"
#include "platform/screen/Window.h"
#include "platform/time/ProfilerRecorder.h"

#include <SDL2/SDL_video.h>

#include <array>
#include <memory>

namespace platform {

namespace {

struct ScreenState {
    std::array<Multicast<Canvas&>, 3> layers;
    std::unique_ptr<Window> window;
    int width = Application::Current().Options().width;
    int height = Application::Current().Options().height;

    bool isFullScreen = false;

    int framesWithoutSearch = 0;
    DrawList aboveWorld; // kept to avoid allocations
    DrawList next;
    DrawList shown;
};

ScreenState& State() {
    return Application::Service<ScreenState>();
}

// If most of the picture changes, as in a battle, the search costs more than it saves, so it is then skipped for some
// frames.
FrameChanges FindChanges(ScreenState& state) {
    constexpr int SkippedFrames = 30;
    const Rect all = Rect::Of({}, Screen::Size());
    if (state.framesWithoutSearch > 0) {
        state.framesWithoutSearch--;
        return {{all}};
    }
    FrameChanges changes = state.next.ChangesSince(state.shown);
    float pixels = 0;
    for (const Rect& area : changes.areas) pixels += area.width * area.height;
    if (Camera::Main() && pixels > all.width * all.height / 2) state.framesWithoutSearch = SkippedFrames;
    return changes;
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

// The layers are drawn first, because the world isn't drawn at all below a window that fills the screen.
void Screen::Draw(DrawList& list, Layer upTo) {
    DrawList& layers = State().aboveWorld;
    layers.Clear();
    Canvas canvas(layers, Size());
    for (size_t i = 0; i <= static_cast<size_t>(upTo); i++) State().layers[i].RaiseSafely(canvas);
    const Camera* camera = layers.covers == 0 ? Camera::Main().Get() : nullptr;
    if (!camera) return std::swap(list, layers);
    list.Clear();
    Canvas world(list, Size());
    camera->Draw(world, Size());
    list.Append(layers);
}

Ref<Picture> Screen::Capture(Layer upTo) {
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
    if (!state.window && !isRecording) return;
    if (state.window && Application::Current().IsPaused()) return; // nobody sees a minimised window
    Draw(state.next, Layer::Gui);
    if (isRecording) meter.Count(state.next);
    if (!state.window) return;
    state.next.NoteVersions();
    const FrameChanges changes = FindChanges(state);
    std::swap(state.next, state.shown);
    const bool isSame = changes.areas.empty() && changes.sameIndices == state.shown.indices.size();
    if (isSame && !state.window->NeedsRedraw()) return;
    const int64_t start = isRecording ? FrameMeter::Now() : 0;
    state.window->Show(state.shown, changes);
    if (isRecording) meter.costs.renderThread = FrameMeter::Now() - start;
}

} // namespace platform
