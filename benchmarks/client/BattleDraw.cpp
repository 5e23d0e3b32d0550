// Frames of a battle in the game's window without a graphics card. A frame includes the client's whole step with the
// battle logic, the draw list of the world and the UI, and painting.
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/shell/GameSystemManager.h"
#include "benchmarks/Bench.h"
#include "benchmarks/client/Barrage.h"
#include "benchmarks/client/MesaPainter.h"
#include "client/presentation/NumericEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/support/ShownRun.h"
#include "client/ui/battle/VirtualJoystickView.h"
#include "client/ui/battle/hud/BattleFigureView.h"
#include "client/ui/battle/hud/BattleHUDView.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/draw/Painter.h"
#include "platform/scene/Camera.h"
#include "platform/screen/Screen.h"
#include "platform/ui/Root.h"

#include <cstdio>
#include <limits>

namespace {

using namespace client;
using Moment = std::chrono::steady_clock::time_point;

double MillisecondsSince(Moment start) {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

struct PaintedGame {
    PaintedGame() { Screen::SetSize(bench::WindowWidth, bench::WindowHeight); }
    void Paint() {
        Screen::Draw(list);
        PaintOn(*picture, list);
    }

    TestGame game{TestAccount::Advanced};
    DrawList list;
    Ref<Picture> picture = Make<Picture>(bench::WindowWidth, bench::WindowHeight, Color::Black());
};

// A hero among a number of monsters. Dead monsters are replaced.
class CrowdedFight : public PaintedGame {
public:
    explicit CrowdedFight(size_t monsters) : wanted_(monsters) {
        run_.PlayUntil(ShownRun::IsFighting);
        Play(60);
    }

    // Returns the frame times in ascending order.
    std::vector<double> Play(size_t frames) {
        std::vector<double> times;
        std::optional<Moment> start;
        const bool isComplete = run_.PlayUntil([&] {
            Paint();
            if (start) times.push_back(MillisecondsSince(*start));
            AddMonsters();
            AddNumbers();
            start = std::chrono::steady_clock::now();
            return times.size() == frames;
        });
        if (!isComplete) throw std::runtime_error("The fight ended early.");
        std::ranges::sort(times);
        return times;
    }

    // Placed at the centre of the picture, and moves with the camera.
    void AddBarrage() {
        SceneObject& barrage = SceneObject::Create("Barrage");
        barrage.GetTransform().SetPosition(Camera::Main()->ScreenToGround(Screen::Size() / 2));
        barrage.SetParent(&Camera::Main()->Owner());
        barrage.Add<bench::Barrage>();
        Play(30);
    }

    // Keeps this many damage numbers on the screen.
    void KeepNumbers(int count) {
        numbers_ = count;
        Play(30);
    }

private:
    void AddNumbers() {
        const auto layer = UIManager::Instance().GetUI<BattleFigureView>()->ContentPanel();
        for (int missing = numbers_ - layer->NumChildren(); missing > 0; missing--) {
            const int32_t number = numbersMade_++;
            const Vector2 share{0.1f + static_cast<float>(number % 9) * 0.1f,
                                0.2f + static_cast<float>(number % 7) * 0.1f};
            const BattleFigureDesc desc{.style = static_cast<BattleFigureDesc::Style>(number % 3),
                                        .ownerID = number % 40,
                                        .text = std::to_string(number * 37 % 2000),
                                        .dir = number % 2 == 0 ? 1.0f : -1.0f,
                                        .followTarget = Camera::Main()->ScreenToGround(Screen::Size() * share)};
            EventDispatcher::TriggerEvent(EventDef::CreateNumeric, desc);
        }
    }

    void AddMonsters() {
        const auto creatures = battle::GameSystemManager::Get<battle::CreatureSubSystem>();
        size_t living = 0;
        for (const auto& monster : creatures->MonsterCreatures()) living += !monster->IsDead();
        for (; living < wanted_; living++) {
            const int32_t place = added_++;
            const int32_t role = (place % 2 == 0 ? 201 : 211) + place / 2 % 6;
            const FPVector3 position{FP(1 + place % 11), 0, FP(3 + place / 11 % 10 * 2)};
            creatures->CreateMonster(1, role, position, FPQuaternion::Identity)
                ->AddAttribute(battle::CreatureFlag::KeyCreature); // so that the room isn't cleared
        }
    }

    ShownRun run_{game, {.level = 3, .rooms = {102}}};
    size_t wanted_;
    int32_t added_ = 0;
    int numbers_ = 0;
    int32_t numbersMade_ = 0;
};

// The fraction of pixels that differ visibly.
double Disagreement(const Picture& one, const Picture& other) {
    const int count = one.Width() * one.Height();
    int different = 0;
    for (int i = 0; i < count; i++) {
        const Color a = one.Row(0)[i];
        const Color b = other.Row(0)[i];
        different += std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)}) > 16;
    }
    return static_cast<double>(different) / count;
}

} // namespace

BENCH("battle_draw_typical_ms", "ms") {
    const std::vector<double> times = CrowdedFight(12).Play(600);
    return times[times.size() / 2];
}

BENCH("battle_draw_heavy_p99_ms", "ms") {
    CrowdedFight fight(60);
    fight.AddBarrage();
    const std::vector<double> times = fight.Play(600);
    return times[times.size() * 99 / 100];
}

BENCH("battle_whole_frame_p99_ms", "ms") {
    CrowdedFight fight(60);
    fight.AddBarrage();
    fight.KeepNumbers(80);
    const std::vector<double> times = fight.Play(600);
    return times[times.size() * 99 / 100];
}

// One update of the controls, 61 state bars and 80 damage numbers, after the camera has moved.
BENCH("battle_hud_ms", "ms") {
    CrowdedFight fight(60);
    fight.KeepNumbers(80);
    const UIManager& views = UIManager::Instance();
    std::vector<double> times;
    for (int frame = 0; frame < 200; frame++) {
        fight.Play(1);
        Transform& camera = Camera::Main()->GetTransform();
        camera.SetPosition(camera.Position() + Vector3{0.01f, 0, 0});
        const Moment start = std::chrono::steady_clock::now();
        views.GetUI<VirtualJoystickView>()->Update();
        views.GetUI<BattleFigureView>()->LateUpdate();
        BattleHUDView::Instance()->LateUpdate();
        ui::Root::Inst().Update(0);
        times.push_back(MillisecondsSince(start));
    }
    std::ranges::sort(times);
    return times[times.size() / 2];
}

// Returns NaN if Mesa is missing or its picture differs.
BENCH("painter_vs_mesa", "ratio") {
    CrowdedFight fight(60);
    fight.AddBarrage();
    bench::MesaPainter mesa(bench::WindowWidth, bench::WindowHeight);
    if (!mesa.IsAvailable()) {
        std::fprintf(stderr, "Mesa can't be used: %s\n", SDL_GetError());
        return std::numeric_limits<double>::quiet_NaN();
    }
    const double ours = bench::Fastest(30, [&] { PaintOn(*fight.picture, fight.list); });
    const double theirs = bench::Fastest(30, [&] { mesa.Paint(fight.list); });
    const auto picture = Make<Picture>(bench::WindowWidth, bench::WindowHeight);
    mesa.ReadInto(*picture);
    if (const double share = Disagreement(*fight.picture, *picture); share > 0.001) {
        std::fprintf(stderr, "%.2f%% of the pixels differ from Mesa's.\n", share * 100);
        return std::numeric_limits<double>::quiet_NaN();
    }
    return ours / theirs;
}

// From the start of loading to the first painted frame: the slowest of the second to fourth room of a run.
BENCH("room_show_ms", "ms") {
    PaintedGame client;
    ShownRun run(client.game);
    run.Play(1);
    client.Paint();
    Moment start;
    bool isLoaded = false;
    const auto loading = EventDispatcher::Listen(EventDef::RoomLoading,
                                                 [&](battle::IRoomInfo*) { start = std::chrono::steady_clock::now(); });
    const auto loaded =
        EventDispatcher::Listen(EventDef::RoomLoaded, [&](battle::IRoomInfo*, bool, bool) { isLoaded = true; });
    double slowest = 0;
    for (int room = 0; room < 3; room++) {
        if (!run.PlayUntil([&] { return std::exchange(isLoaded, false); }, 300))
            throw std::runtime_error("No next room was reached.");
        client.Paint();
        slowest = std::max(slowest, MillisecondsSince(start));
    }
    return slowest;
}
