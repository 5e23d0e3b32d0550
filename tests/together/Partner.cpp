#include "together/Partner.h"

#include "base/Files.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "client/app/Stages.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/presentation/RoomEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/support/ChildProcesses.h"
#include "client/support/Client.h"
#include "client/support/Elements.h"
#include "client/support/HastyFinger.h"
#include "client/ui/common/FGUIBase.h"
#include "engine/shell/Settings.h"
#include "framework/event/EventDispatcher.h"
#include "network/SandboxServer.h"
#include "platform/ui/Root.h"
#include "platform/ui/TextField.h"

#include <algorithm>
#include <chrono>
#include <stdexcept>
#include <thread>

namespace client {

namespace {

using Clock = std::chrono::steady_clock;

constexpr double Patience = 200;                     // seconds without a door, a new status, or a hit on a monster
constexpr std::chrono::milliseconds BattleFrame(15); // on the server
constexpr int FramesPerSecond = 15;
constexpr double SecondsUntilFall = 3;
constexpr int LongestRuns = 15; // minutes; the others may still be in the last ones, perhaps alone

std::string Place() {
    const auto room = battle::GameCoreFacade::Level.GetCurrentRoomInfo();
    return room ? Format("{0}", room->Location()) : "nowhere";
}

// What the way out of the room depends on.
std::string DescribeRoom() {
    if (!battle::GameSystemManager::Initialized()) return "no battle";
    const Ref<battle::Room> room = battle::GameSystemManager::Get<battle::LevelSubSystem>()->room;
    std::string text =
        Format("{0}, {1}, frame {2}, gate {3} at {4}, errand {5}, ready {6}", Place(),
               battle::GameEnvironment::Status(), RogueLikeGame::Instance().GetFrame().first, room->IsGateShowing(),
               room->GetGatePosition(), room->NpcQuestID(), room->GetReadyPlayerCount());
    for (const Ref<battle::Portal>& portal : room->Portals())
        text += Format(", portal to {0} {1}", portal->riftID, portal->state);
    const auto creatures = battle::GameSystemManager::Get<battle::CreatureSubSystem>();
    for (int32_t i = 0; i < battle::RGDataManager::Instance().PlayerCount(); i++)
        if (const auto hero = creatures->GetPlayerCreature(i))
            text += Format(", player {0}{1}{2} at {3}", i, hero->IsDead() ? " dead" : "",
                           hero->IsGhost() ? " a ghost" : "", hero->transform->Position());
    return text;
}

bool IsGhost() {
    const auto creatures = battle::GameSystemManager::Get<battle::CreatureSubSystem>();
    const auto hero = creatures ? creatures->MyOwnPlayer() : nullptr;
    return hero && hero->IsGhost();
}

std::string OpenWindows() {
    std::string names;
    for (const FGUIBase* view : Elements::OpenViews()) names += " " + view->Name();
    return names;
}

// The random draws and events since the room was loaded. One kind of line is about the local player.
std::string ActionsInRoom() {
    std::istringstream log(battle::GameCoreProcessRecorder::BuildLog());
    std::string kept;
    for (std::string line; std::getline(log, line);)
        if (line.find("KeyData") == line.npos) kept += line + "\n";
    return kept;
}

} // namespace

Partner::Partner(int seat, uint32_t seed, std::string serverUrl, std::filesystem::path folder)
    : seat_(seat),
      seed_(seed * 10 + static_cast<uint32_t>(seat)),
      serverUrl_(std::move(serverUrl)),
      folder_(std::move(folder)),
      journal_(seat) {}

void Partner::Play(const std::vector<RunPlan>& plans) {
    StartProgram(seat_ == 1 ? TestAccount::Beginner : TestAccount::Advanced);
    if (seat_ == 0) game_->Server().Command(Format("pace {0}", BattleFrame.count()));
    for (const RunPlan& plan : plans) {
        journal_.BeginRun(++run_);
        if (seat_ < plan.players) PlayRun(plan);
        CheckLog();
    }
    const std::string differences = game_->HoldingsDifferences();
    if (!differences.empty()) journal_.Fault("the holdings differ from the server's: " + differences);
}

void Partner::StartProgram(TestAccount account) {
    hands_ = nullptr;
    screen_ = nullptr;
    game_ = nullptr;
    game_ = std::make_unique<TestGame>(
        account, TestGameOptions{.serverUrl = serverUrl_,
                                 .replyPatience = 200,
                                 .storage = (folder_ / ("device-" + std::to_string(seat_))).string()});
    ARPGBasicConfig::Instance().EnableMultiFight = true;
    engine::Settings::Instance().AssignedRoomID = plan_.rooms;
    WatchRooms();
}

// --- the way into the run

// In real time, because it depends on the others.
void Partner::WaitUntil(const std::function<bool()>& condition, std::string_view what, int minutes) {
    for (; minutes > 0; minutes--) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        while (std::chrono::steady_clock::now() < end) {
            if (condition()) return;
            game_->Step(0.01);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        journal_.Tell(Format("waits for {0}", what)); // shows that the process doesn't hang
    }
    throw std::runtime_error(Format("{0} doesn't come; open windows:{1}", what, OpenWindows()));
}

void Partner::OpenRooms(bool isDuel) {
    game_->ReturnToHall();
    game_->Tap("HallView/BtnSetting");
    game_->Tap(isDuel ? "SystemSettingView/BtnPVP" : "SystemSettingView/BtnPVE");
}

void Partner::Meet(const RunPlan& plan) {
    const auto& heroes = HeroController::Instance().HeroIDToDataDic();
    std::vector<int32_t> owned;
    for (const auto& [id, hero] : heroes)
        if (hero->IsActivated()) owned.push_back(id);
    HeroController::Instance().RequestSwitchFightingHero(owned[static_cast<size_t>(seat_ + run_) % owned.size()]);
    game_->Settle();
    const auto isWaiting = [this] { return game_->IsOpen("MultiFightWaitingView"); };
    if (plan.hasFalseStart) {
        const auto joined = [this](int seat) { return folder_ / Format("joined-{0}-{1}", run_, seat); };
        MeetIn(Format("room-{0}-false", run_), plan.isDuel, plan.players + 1);
        if (seat_ != 0) WriteFile(joined(seat_), "");
        for (int guest = 1; seat_ == 0 && guest < plan.players; guest++)
            WaitUntil([&] { return std::filesystem::exists(joined(guest)); }, "a guest", LongestRuns);
        if (seat_ == 0) game_->Tap("MultiFightWaitingView/btnCancel");
        WaitUntil([&] { return !isWaiting(); }, "the end of the first room", LongestRuns);
    }
    MeetIn(Format("room-{0}", run_), plan.isDuel, plan.players);
}

// Makes the room, or joins it. It starts with that many players.
void Partner::MeetIn(const std::string& file, bool isDuel, int players) {
    const std::filesystem::path path = folder_ / file;
    if (seat_ != 0) {
        WaitUntil([&] { return std::filesystem::exists(path); }, "the room's number", LongestRuns);
        number_ = ReadFile(path).value();
        OpenRooms(isDuel);
        return Join(number_);
    }
    game_->Server().Command(Format("room {0}", players));
    OpenRooms(isDuel);
    game_->Tap("MultiFightView/btnCreate");
    number_.clear();
    for (const char letter : game_->Text("MultiFightWaitingView/roomid"))
        if (letter >= '0' && letter <= '9') number_ += letter;
    WriteFile(path.string() + ".part", number_);
    std::filesystem::rename(path.string() + ".part", path);
}

void Partner::Join(const std::string& room) {
    game_->Tap("MultiFightView/btnJoin");
    game_->Type("MultiFightWaitingView/input_roomid", room);
    game_->Tap("MultiFightWaitingView/btnJoin");
}

// --- the run

void Partner::WatchRooms() {
    watching_.clear();
    room_ = 0;
    watching_.push_back(EventDispatcher::Listen(EventDef::RoomLoaded, [this](auto...) {
        battle::GameCoreProcessRecorder::Init();
        battle::GameCoreProcessRecorder::EnableLog();
        room_++;
        doors_ = 0;
        if (hands_) hands_->EnterRoom();
        if (screen_) screen_->EnterRoom();
        for (const Incident& incident : plan_.incidents) {
            if (incident.fate != Fate::Falls || incident.room != room_) continue;
            battle::GameSystemManager::Invoke(
                SecondsUntilFall, Delegate<void()>([player = incident.player] {
                    const auto creatures = battle::GameSystemManager::Get<battle::CreatureSubSystem>();
                    if (const auto hero = creatures->GetPlayerCreature(player); hero && !hero->IsDead()) hero->Kill();
                }));
        }
    }));
    watching_.push_back(EventDispatcher::Listen(EventDef::EnterDoor, [this](auto...) {
        const std::string actions = ActionsInRoom();
        ChildProcesses::Report(
            "room", Format("{0}.{1}.{2} {3} {4}", run_, room_, ++doors_, std::hash<std::string>()(actions), Place()));
    }));
}

void Partner::PlayRun(const RunPlan& plan) {
    plan_ = plan;
    engine::Settings::Instance().AssignedRoomID = plan.rooms;
    suffered_.clear();
    progress_.clear();
    isTiredOfWaiting_ = false;
    room_ = 0;
    Meet(plan);
    WaitUntil([this] { return game_->IsInBattle(); }, "the run", LongestRuns);
    journal_.Tell(Format("run {0} begins in room {1}", run_, number_));
    lastFrame_ = Clock::now();
    while (game_->IsInBattle()) FightOn();
    EndRun();
}

void Partner::FightOn() {
    Pass(0, true);
    const auto me = battle::RGDataManager::Instance().MyOwnPlayer();
    if (!me || !game_->IsInBattle()) return;
    for (size_t i = 0; i < plan_.incidents.size(); i++) {
        const Incident& incident = plan_.incidents[i];
        if (incident.player != me->PlayerIndex || incident.room != room_ || incident.fate == Fate::Falls) continue;
        if (battle::GameEnvironment::Status() < battle::GameStatus::Battle || !suffered_.insert(i).second) continue;
        journal_.Tell(ToText(incident));
        return Suffer(incident);
    }
}

// At least one frame. The battle server runs in real time and faster than usual, so the client's clock does, too.
void Partner::Pass(double seconds, bool plays) {
    constexpr double Speed = std::chrono::seconds(1) / std::chrono::duration<double>(BattleFrame) / FramesPerSecond;
    constexpr double ShortestFrame = 0.005;
    constexpr double LongestFrame = 0.1;
    do {
        const auto me = battle::RGDataManager::Instance().MyOwnPlayer();
        if (me && battle::GameSystemManager::Initialized()) {
            if (!hands_) TakeTheStick(me->PlayerIndex);
            plays ? hands_->Act() : hands_->Rest();
        }
        const auto now = Clock::now();
        const double real = std::chrono::duration<double>(now - std::exchange(lastFrame_, now)).count();
        const double frame = std::clamp(real * Speed, ShortestFrame, LongestFrame);
        const bool isReading = hands_ && hands_->IsReadingResult() && AdventureController::Instance().IsPassed;
        game_->Client().application.Step(frame);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        seconds -= frame;
        if (isReading && !game_->IsInBattle()) journal_.Fault("the victory closes while the player looks at it");
        if (!game_->IsInBattle()) return;
        if (hands_) {
            hands_->CheckBargains();
            screen_->Look(plays && hands_->IsSteering());
        }
        CheckProgress(frame);
    } while (seconds > 0);
}

void Partner::TakeTheStick(int32_t playerIndex) {
    const auto index = static_cast<size_t>(playerIndex);
    const Temper temper = index < plan_.tempers.size() ? plan_.tempers[index] : Temper();
    hands_ = std::make_unique<Hands>(*game_, journal_, temper, seed_ + static_cast<uint32_t>(run_) * 100);
    hands_->EnterRoom();
    hands_->onDecision = [this] {
        if (const int seconds = std::exchange(secondsToLose_, 0)) CutConnection(seconds, true);
    };
    screen_ = std::make_unique<ScreenCheck>(*game_, journal_);
    screen_->EnterRoom();
}

void Partner::CutConnection(int seconds, bool onlyBattle) {
    const auto outage = BattleFrame * FramesPerSecond * seconds;
    game_->Server().Command(Format("cut {0} {1}{2}", game_->PlayerID(), outage.count(), onlyBattle ? " battle" : ""));
}

void Partner::Suffer(const Incident& incident) {
    switch (incident.fate) {
    case Fate::Falls: break;
    case Fate::Idles: return Pass(incident.seconds, false);
    case Fate::LosesConnection: return CutConnection(incident.seconds, false);
    case Fate::LosesBattle: return CutConnection(incident.seconds, true);
    case Fate::LosesDecision: secondsToLose_ = incident.seconds; return;
    case Fate::ClosesProgram: return ComeBack(incident.seconds);
    case Fate::StaysAway: return StartProgram(TestAccount::Fresh);
    case Fate::GivesUpOffline: CutConnection(incident.seconds, false); [[fallthrough]];
    case Fate::GivesUp: GiveUp();
    }
}

void Partner::ComeBack(int seconds) {
    StartProgram(TestAccount::Fresh);
    std::this_thread::sleep_for(BattleFrame * FramesPerSecond * seconds);
    OpenRooms(plan_.isDuel);
    Join(number_);
    WaitUntil([this] { return game_->IsInBattle() || game_->Find("MultiFightWaitingView/btnJoin"); }, "an answer");
    journal_.Tell(game_->IsInBattle() ? "is back in the run" : "the run is over");
    lastFrame_ = Clock::now();
}

void Partner::GiveUp() {
    // A keeper or a story may cover the button, or take the tap.
    TapUntilOpen("GameMainView/pauseBtn", "PauseView");
    TapUntilOpen("PauseView/homeBtn", "MessageBoxView");
    if (game_->IsOpen("MessageBoxView")) TapHastily(*game_, "MessageBoxView/btnYes", 1);
    // If another player has ended the run a moment before, its result waits to be read.
    constexpr double Longest = 30;
    for (double waited = 0; waited < Longest && game_->IsInBattle(); waited++)
        Pass(1, game_->IsOpen("BattleResultView"));
    if (game_->IsInBattle()) journal_.Fault("has given up, and is still in the run; open windows:" + OpenWindows());
}

// TestGame::Tap would wait for replies, which don't come during an outage.
void Partner::TapUntilOpen(std::string_view path, NamedView view) {
    constexpr double Longest = 30;
    constexpr double SecondsBetweenTaps = 1;
    const auto isOver = [this] { return !game_->IsInBattle() || game_->IsOpen("BattleResultView"); };
    for (double waited = 0; waited < Longest && !isOver(); waited += SecondsBetweenTaps) {
        ui::Element* target = game_->Find(path);
        const auto views = Elements::OpenViews();
        const auto isSolid = [](const FGUIBase* view) { return view->Name() != "TipsView"; }; // taps pass through tips
        const auto cover = std::ranges::find_if(views, isSolid);
        if (target && Elements::ReachablePoint(*target))
            TapHastily(*game_, path, 1);
        else if (cover != views.end())
            hands_->TapSomething((*cover)->Name()); // such as a keeper's window
        Pass(SecondsBetweenTaps, false);
        if (game_->IsOpen(view)) return;
    }
    if (!isOver())
        throw std::runtime_error(
            Format("{0} can't be tapped; {1}; open windows:{2}", path, DescribeRoom(), OpenWindows()));
}

// --- checks

void Partner::CheckProgress(double frame) {
    std::string now;
    if (battle::GameSystemManager::Initialized()) {
        FP life; // of the monsters
        for (const battle::BattleCreature* monster :
             battle::GameSystemManager::Get<battle::CreatureSubSystem>()->MonsterCreatures())
            life += monster->BaseProperty()->CurHP();
        now = Format("{0} {1} {2}", Place(), battle::GameEnvironment::Status(), life);
    }
    secondsWithoutProgress_ = now == progress_ ? secondsWithoutProgress_ + frame : 0;
    progress_ = now;
    if (secondsWithoutProgress_ < Patience) return;
    // The others may all be away.
    if (IsGhost() && !std::exchange(isTiredOfWaiting_, true)) {
        journal_.Tell("has waited long enough as a ghost: " + DescribeRoom());
        secondsWithoutProgress_ = 0;
        return GiveUp();
    }
    throw std::runtime_error(Format("stuck: {0}; open windows:{1}", DescribeRoom(), OpenWindows()));
}

void Partner::EndRun() {
    hands_ = nullptr;
    screen_ = nullptr;
    secondsToLose_ = 0;
    game_->RunUntil([this] { return game_->IsOpen("ScoreBalanceView") || game_->IsInHall(); });
    game_->Run(1);
    if (game_->IsOpen("ScoreBalanceView")) {
        std::string texts;
        for (ui::Element* element : Elements::ShownIn(*game_->Find("ScoreBalanceView")))
            if (element->As<ui::TextField>()) texts += " | " + Elements::TextOf(*element);
        journal_.Tell("the result says" + texts);
    }
    if (!game_->BackOutUntil([this] { return game_->IsInHall(); }))
        throw std::runtime_error("no way home from" + OpenWindows());
    journal_.Tell("is home");
}

void Partner::CheckLog() {
    for (const std::string& exception : game_->TakeExceptions()) journal_.Fault("logged exception: " + exception);
    for (const std::string_view sign : {"The battle differs", "has lost the frames"})
        if (game_->HasLogged(sign)) journal_.Fault(Format("logged \"{0}\"", sign));
}

} // namespace client
