#include "benchmarks/Bench.h"
#include "client/support/Client.h"
#include "client/support/TestGame.h"
#include "platform/draw/Picture.h"
#include "platform/screen/Backdrop.h"
#include "platform/screen/Screen.h"

#include <cstdio>

namespace {

// Shows a page for 20 seconds while nothing happens, as a window without a graphics card does. Returns the percentage
// of a core that this takes.
double IdlePercent(client::Client& client) {
    using namespace platform;
    constexpr int FrameRate = 60;
    constexpr double Seconds = 20;
    Screen::SetSize(bench::WindowWidth, bench::WindowHeight);
    const Ref<Picture> picture = base::Make<Picture>(Screen::Width(), Screen::Height(), Color::Black());
    Backdrop backdrop;
    DrawList shown;
    DrawList next;
    const auto show = [&](double seconds) {
        for (int frame = 0; frame < seconds * FrameRate; frame++) {
            client.application.Step(1.0 / FrameRate);
            Screen::Draw(next);
            next.NoteVersions();
            backdrop.Paint(*picture, next, next.ChangesSince(shown));
            std::swap(next, shown);
        }
    };
    show(3); // the page is still opening
    return bench::OnOneCore([&] { show(Seconds); }) / Seconds * 100;
}

// An idle frame of the hall with an advanced account, without painting.
BENCH("hall_frame_ms", "ms") {
    client::TestGame game(client::TestAccount::Advanced);
    game.Tap("entryListRight/btnFolding");
    game.Run(2);
    constexpr int Frames = 120;
    const auto runFrames = [&] {
        for (int frame = 0; frame < Frames; frame++) game.Client().application.Step(1.0 / 60);
    };
    return bench::Fastest(3, runFrames) / Frames * 1e3;
}

// The hall, whose island floats.
BENCH("idle_hall_percent", "%") {
    client::TestGame game(client::TestAccount::Advanced);
    return IdlePercent(game.Client());
}

// The first screen, where Nodford breathes and clouds drift.
BENCH("idle_first_screen_percent", "%") {
    client::Client client;
    return IdlePercent(client);
}

// The most expensive of some pages on which nothing moves.
BENCH("idle_page_percent", "%") {
    double most = 0;
    for (const char* page :
         {"BtnShopView", "BtnPublicTalent", "ComQuest/BtnLv", "HallView/BtnSetting", "EntryKnapsack"}) {
        client::TestGame game(client::TestAccount::Advanced);
        game.Tap(page);
        const double percent = IdlePercent(game.Client());
        std::fprintf(stderr, "  %s %.2g %%\n", page, percent);
        most = std::max(most, percent);
    }
    return most;
}

} // namespace
