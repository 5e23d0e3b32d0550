// Tests the window with SDL's dummy drivers, which run the same code without a display.
#include "platform/screen/Window.h"
#include "platform/screen/HalvedWorld.h"
#include "platform/screen/Screen.h"

#include "platform/files/Folders.h"
#include "platform/input/Input.h"
#include "platform/loop/Background.h"
#include "platform/render/SpriteRenderer.h"
#include "platform/scene/Camera.h"
#include "platform/scene/SceneObject.h"
#include "platform/sound/AudioSource.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <thread>

using namespace platform;

namespace {

struct WindowTest : testing::Test {
    static ApplicationOptions Options() {
        // SDL reads these variables when its video and audio start, so they must be set before the
        // application is constructed with these options.
        setenv("SDL_VIDEODRIVER", "dummy", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        const auto root = Folders::Persistent().Root();
        return {.hasWindow = true,
                .hasSound = true,
                .width = 200,
                .height = 400,
                .packagedFolder = root,
                .persistentFolder = root,
                .temporaryFolder = root};
    }
    static void Mouse(uint32_t type, int x, int y) {
        SDL_Event event{};
        event.type = type;
        // SDL_Event is a union, so only the member that belongs to the type may be filled in.
        if (type == SDL_MOUSEMOTION) {
            event.motion.x = x;
            event.motion.y = y;
            event.motion.state = SDL_BUTTON_LMASK;
        } else {
            event.button.button = SDL_BUTTON_LEFT;
            event.button.x = x;
            event.button.y = y;
        }
        // SDL copies the event into its queue, so a local one is enough.
        SDL_PushEvent(&event);
    }
    // The scancode tells the place of the key on the keyboard and the symbol what it types there.
    // Tests give a symbol only where the layout matters.
    static void Key(uint32_t type, SDL_Scancode code, SDL_Keycode symbol = SDLK_UNKNOWN) {
        SDL_Event event{};
        event.type = type;
        event.key.keysym.sym = symbol;
        event.key.keysym.scancode = code;
        SDL_PushEvent(&event);
    }
    // Runs one frame and describes each touch by its finger and a letter for its phase, such as
    // "0S 1B ". The phase is an index into the letters, so they must keep the order of the enum.
    std::string Step() {
        application.Step();
        std::string text;
        for (const Touch& touch : Input::Touches())
            text += std::to_string(touch.fingerId) + "BMSEC"[static_cast<size_t>(touch.phase)] + " ";
        return text;
    }
    Application outer; // provides a temporary folder
    // Must stay below the outer application: members are constructed in this order, and Options
    // asks for the persistent folder, which has to exist by then.
    Application application{Options()};
};

TEST_F(WindowTest, TheMouseIsTwoFingers) {
    Mouse(SDL_MOUSEBUTTONDOWN, 50, 100);
    EXPECT_EQ(Step(), "0B ");
    EXPECT_EQ(Input::Touches()[0].position, (Vector2{50, 300})); // y upwards
    // Pushed events don't change SDL's own modifier state, so the test sets it itself. With Shift
    // held, releasing the button leaves finger 0 down, and the next press becomes finger 1.
    SDL_SetModState(KMOD_LSHIFT);
    Mouse(SDL_MOUSEBUTTONUP, 60, 100); // the first finger stays in place
    Mouse(SDL_MOUSEBUTTONDOWN, 150, 100);
    EXPECT_EQ(Step(), "0S 1B ");
    Mouse(SDL_MOUSEMOTION, 150, 90);
    EXPECT_EQ(Step(), "0S 1M ");
    Mouse(SDL_MOUSEBUTTONUP, 150, 90);
    EXPECT_EQ(Step(), "0S 1E ");
    // Letting go of Shift is what lifts the first finger. The state is cleared before the event,
    // as it would be with a real keyboard.
    SDL_SetModState(KMOD_NONE);
    Key(SDL_KEYUP, SDL_SCANCODE_LSHIFT);
    EXPECT_EQ(Step(), "0E ");
}

TEST_F(WindowTest, TellsOfKeysPausesAndTheEnd) {
    Key(SDL_KEYDOWN, SDL_SCANCODE_AC_BACK);
    Key(SDL_KEYDOWN, SDL_SCANCODE_KP_ENTER);
    // The key in the place of Q types an a here: the keystroke reports A, while the held key goes
    // by its place and reports Q.
    Key(SDL_KEYDOWN, SDL_SCANCODE_Q, SDLK_a); // a French keyboard
    // This symbol is no Latin letter, so the keystroke falls back to the key's place and reports
    // V.
    Key(SDL_KEYDOWN, SDL_SCANCODE_V, 0x43C);  // a Russian one
    application.Step();
    EXPECT_TRUE(Input::IsKeyDown(platform::Key::Escape));
    ASSERT_EQ(Input::Keystrokes().size(), 4u);
    EXPECT_EQ(Input::Keystrokes()[1].key, platform::Key::Return);
    EXPECT_EQ(Input::Keystrokes()[2].key, platform::Key::A);
    EXPECT_TRUE(Input::IsKeyHeld(platform::Key::Q)) << "the game's controls keep their places";
    EXPECT_EQ(Input::Keystrokes()[3].key, platform::Key::V);

    bool isFocused = true;
    const Subscription focus = application.FocusChanged.Subscribe([&](bool now) { isFocused = now; });
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    SDL_PushEvent(&event);
    application.Step();
    EXPECT_FALSE(isFocused);
    EXPECT_FALSE(application.IsPaused()) << "it can still be seen";
    // The event is used again with only its kind changed. Losing the focus didn't pause the
    // application, but minimizing must.
    event.window.event = SDL_WINDOWEVENT_MINIMIZED;
    SDL_PushEvent(&event);
    application.Step();
    EXPECT_TRUE(application.IsPaused());
    event.type = SDL_QUIT;
    // The event has to be in the queue before Run starts, since Run would otherwise go on with its
    // frames.
    SDL_PushEvent(&event);
    application.Run(); // returns because of SDL_QUIT
    EXPECT_TRUE(application.IsQuitting());
}

TEST_F(WindowTest, TellsWhatAnInputMethodIsComposing) {
    const std::string words = "wo'men'qu'he'cha'hai'shi'he'shui'ne";
    SDL_Event event{};
    // The plain editing event holds only 32 bytes of text, too few for these 35 characters, so the
    // extended one is needed.
    event.type = SDL_TEXTEDITING_EXT;
    // The extended event carries a pointer to text that its receiver frees with SDL_free, so the
    // text must come from SDL's own allocator.
    event.editExt.text = SDL_strdup(words.c_str());
    event.editExt.start = event.editExt.length = -1; // the input method doesn't say
    SDL_PushEvent(&event);
    Key(SDL_KEYDOWN, SDL_SCANCODE_ESCAPE);
    application.Step();
    // Without a position from the input method the cursor is put at the end, behind all 35
    // characters.
    EXPECT_EQ(Input::Composing(), (Composition{words, 35, 35}));
    // While text is being composed, Escape belongs to the input method and must not reach the
    // game.
    EXPECT_FALSE(Input::IsKeyDown(platform::Key::Escape));

    event = {};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    SDL_PushEvent(&event);
    // Queued behind the loss of focus, which ends the composition, so in the same frame this
    // Escape counts as a key again.
    Key(SDL_KEYDOWN, SDL_SCANCODE_ESCAPE);
    application.Step();
    EXPECT_EQ(Input::Composing().text, "");
    EXPECT_TRUE(Input::IsKeyDown(platform::Key::Escape));
}

TEST_F(WindowTest, AHalvedWorldLiesBelowTheUi) {
    Camera& camera = SceneObject::Create("Camera").Add<Camera>();
    int drawn = 0;
    Rect bar{41, 50, 1, 100};
    const Subscription ui = Screen::AddLayer(Layer::Ui, [&](Canvas& canvas) {
        drawn++;
        canvas.Fill(bar, Color::White());
    });
    // Runs one frame and reads the pixel at x in row 60 of the window, a row that the bar crosses.
    // The pitch is in bytes, so the row is found through a byte pointer before the pixels are read
    // as 32-bit values.
    const auto shown = [&](int x) {
        application.Step();
        const SDL_Surface* surface = SDL_GetWindowSurface(SDL_GetWindowFromID(1));
        uint8_t red = 0, green = 0, blue = 0;
        const auto* row = static_cast<const uint8_t*>(surface->pixels) + 60 * surface->pitch;
        SDL_GetRGB(reinterpret_cast<const uint32_t*>(row)[x], surface->format, &red, &green, &blue);
        return red << 16 | green << 8 | blue;
    };
    for (const bool isHalved : {true, false, true}) {
        SCOPED_TRACE(isHalved);
        HalvedWorld::SetUsed(isHalved);
        for (const uint32_t colour : {0x404040u, 0x806020u}) {
            camera.settings.Background = colour;
            EXPECT_EQ(shown(40), static_cast<int>(colour));
            EXPECT_EQ(shown(static_cast<int>(bar.x)), 0xFFFFFF);
            // Moves the bar between 41 and 79 while the world stays as it is. The new place must
            // turn white and the old one must show the world again, so the world's picture has to
            // be kept without the UI in it.
            bar.x = 120 - bar.x; // now only the UI changes
            EXPECT_EQ(shown(static_cast<int>(bar.x)), 0xFFFFFF);
            EXPECT_EQ(shown(static_cast<int>(120 - bar.x)), static_cast<int>(colour));
        }
    }
    // Three modes with two colours and four calls of shown each make 24 frames.
    EXPECT_EQ(drawn, 24) << "once a frame";

    // Row 60 and column 300 are the last ones at this odd size, where half of the width or height
    // isn't a whole number.
    Screen::SetSize(301, 61, false);
    EXPECT_EQ(shown(300), 0x806020) << "in the last corner, too";
}

TEST_F(WindowTest, AHalvedWorldFreesThePicturesOfWhatHasGone) {
    SceneObject::Create("Camera").Add<Camera>();
    SceneObject& scenery = SceneObject::Create("Scenery");
    scenery.GetTransform().SetPosition({0, 0, 5});
    Ref<Picture> picture = base::Make<Picture>(8, 8, Color::White());
    const WeakRef<Picture> left(picture.Get());
    // The exchange hands over the test's own reference, so the weak one can tell when the scene
    // and the painter have let go.
    scenery.Add<SpriteRenderer>().Image = Sprite(std::exchange(picture, nullptr));
    HalvedWorld::SetUsed(true);
    for (int frame = 0; frame < 3; frame++) application.Step();
    ASSERT_TRUE(left);
    scenery.Destroy();
    // The world isn't painted in halves after this, so the reference must be released even though
    // no new halved picture replaces the old one.
    HalvedWorld::SetUsed(false); // or the window of a page covers the world
    for (int frame = 0; frame < 3; frame++) application.Step();
    EXPECT_FALSE(left);
}

TEST(WindowPlace, FitsTheScreen) {
    struct Case {
        Vector2 screen;
        bool fits;
        int seat;
        Rect place;
    };
    // Fitting leaves 40 of the height free: 768 gives 728, the shape of 540 by 960 then gives a
    // width of 409, and seat 0 is centred at (1366 - 409) / 2 = 478. Without fitting the size
    // stays 540 by 960, and the top doesn't rise above the area.
    for (const Case& one :
         {Case{{1920, 1040}, true, 0, {690, 20, 540, 960}}, Case{{1920, 1040}, true, 3, {1120, 20, 540, 960}},
          Case{{1366, 768}, true, 0, {478, 0, 409, 728}}, Case{{1366, 768}, true, 2, {429, 0, 409, 728}},
          Case{{1080, 1920}, true, 3, {732, 632, 346, 616}}, Case{{1366, 768}, false, 0, {413, 0, 540, 960}},
          Case{{3840, 2120}, true, 0, {1390, 98, 1060, 1884}}}) {
        // The area begins at y = 30, so a place computed from its size alone would be 30 too high.
        const Rect place = Window::PlaceOn(Rect::Of({0, 30}, one.screen), {.fitsScreen = one.fits, .seat = one.seat});
        EXPECT_NEAR(place.x, one.place.x, 1) << one.screen.x << " " << one.seat;
        EXPECT_NEAR(place.y, one.place.y + 30, 1) << one.screen.x << " " << one.seat;
        EXPECT_EQ(place.Size(), one.place.Size()) << one.screen.x << " " << one.seat;
    }
}

TEST_F(WindowTest, WorksBesideTheFrames) {
    const auto main = std::this_thread::get_id();
    auto task = InBackground([main] { return std::this_thread::get_id() != main; });
    // The exception is thrown on the other thread, kept in the task and thrown again where Result
    // is called.
    auto failing = InBackground([]() -> int { throw std::runtime_error("broken"); });
    AudioSource& source = SceneObject::Create("Bell").Add<AudioSource>();
    // 480 samples at 48000 a second last 10 ms, so the clip ends well within the waiting time.
    source.Play(base::Make<AudioClip>("Click", std::vector<int16_t>(480), 1, 48000));
    // Waits for the outcome and not for a fixed time. The limit of 2000 rounds, each of at least 1
    // ms, keeps a task that never ends from blocking the test.
    for (int i = 0; i < 2000 && !(task.IsDone() && failing.IsDone() && !source.IsPlaying()); i++) {
        application.Step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_TRUE(task.IsDone());
    EXPECT_TRUE(task.Result());
    EXPECT_THROW(failing.Result(), std::runtime_error);
    EXPECT_FALSE(source.IsPlaying()); // the device has played it to its end
}

} // namespace
