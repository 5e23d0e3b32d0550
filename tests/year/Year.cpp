/*
 * Plays an account day by day and reports what goes wrong over a long time. LiveDay begins with
 * the night, which moves the clocks and checks that no earned reward is lost, then visits the
 * hall's pages and errands, plays one run and makes the checks. Most of this goes through Try, so
 * a part that fails leaves the rest of the day to go on. CheckHoldings adds the day's measurements
 * to sizes_, which Live prints and CheckGrowth compares at the end.
 */
#include "year/Year.h"

#include "base/Logger.h"
#include "base/Text.h"
#include "battle/config/ConfigData.h"
#include "client/app/Restart.h"
#include "client/app/Stages.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/daily/activities/catching/CatchMonsterActivityController.h"
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/run/RogueLikeGame.h"
#include "client/support/Client.h"
#include "client/support/Elements.h"
#include "client/support/HeadlessRuns.h"
#include "config/records/LevelDefine.h"
#include "config/records/RegionDefine.h"
#include "engine/shell/Settings.h"
#include "framework/mvc/UIManager.h"
#include "network/SandboxServer.h"
#include "platform/time/Clock.h"
#include "year/Sweeper.h"

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <numeric>
#include <stdexcept>

namespace client {

namespace {

constexpr int64_t SecondsADay = 86400;
constexpr double RunFrame = 1.0 / 30;
constexpr const char* RoyaleButton = "HallView/list/BtnRaceRoyalEntry"; // only there during a points race

// Errors of the game's log since the last check.
std::set<std::string> loggedErrors;

// Collects the texts of errors and drops all other messages. The texts are kept outside the
// object, so they outlast the logger that took them.
class ErrorLog final : public base::ILogger {
public:
    // The client's own logger ends with each restart.
    static void Keep() {
        // A logger that is already there stays. The check is repeated before each part because a
        // restart can leave none.
        if (!base::Logger::Inst) base::Logger::InitLogger(std::make_shared<ErrorLog>());
    }
    void Assert(bool, const std::string&) override {}
    void Log(const std::string&, base::LogArgs) override {}
    void LogT(const std::string&, const std::string&, base::LogArgs) override {}
    void LogWarning(const std::string&, base::LogArgs) override {}
    void LogError(const std::string& log, base::LogArgs args) override {
        loggedErrors.insert(base::FormatArgs(log, args));
    }
};

// Time the processor spent on this process, so waiting hardly counts.
double ProcessorSeconds() {
    return static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
}

// In kilobytes.
size_t Memory() {
    // The file counts memory in pages, and the second number is the resident part. The factor
    // below turns pages of 4 KB into kilobytes. Where the file is missing the result is 0, and the
    // growth check for memory then has nothing to report.
    std::FILE* file = std::fopen("/proc/self/statm", "r");
    size_t total = 0, resident = 0;
    if (file && std::fscanf(file, "%zu %zu", &total, &resident) != 2) resident = 0;
    if (file) std::fclose(file);
    return resident * 4;
}

// In kilobytes. The file of analytics events and the databases' logs have limits of their own.
size_t SizeOf(const std::string& folder) {
    size_t size = 0;
    std::error_code error;
    // The error code makes a folder that can't be opened count as empty instead of throwing. Only
    // files directly in a folder named analytics are left out, not those in folders below it.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error))
        if (entry.is_regular_file(error) && entry.path().parent_path().filename() != "analytics" &&
            !entry.path().string().ends_with("-wal"))
            size += entry.file_size(error);
    return size / 1024;
}

// Errors that are part of normal play.
bool IsExpected(const std::string& error) {
    constexpr std::string_view Expected[] = {
        "请求更新分组信息失败", // asked with the round of yesterday, and again with the new one
        "查询触发礼包失败",     // an offer ended while the player was away, and the login doesn't list it any more
    };
    // Finding the text anywhere in the error is enough, so details around it don't matter.
    return std::ranges::any_of(Expected, [&](std::string_view text) { return error.find(text) != error.npos; });
}

// Errands that start a run. RunErrands leaves them out, because PlayRuns starts them inside
// PlayRun, which drives the battle to its end.
bool IsRun(std::string_view errand) {
    constexpr std::string_view Runs[] = {"race", "boss rush", "points race"};
    return std::ranges::count(Runs, errand) > 0;
}

} // namespace

// Seeds take turns at three players: seed 3 gives an advanced account raised by the command below,
// seed 4 a beginner and seed 5 a plain advanced account. The base class is built before the
// members, so it gets storage before storage_ moves it away.
Year::Year(uint32_t seed, std::string storage)
    : Life(seed % 3 == 1 ? TestAccount::Beginner : TestAccount::Advanced, storage),
      storage_(std::move(storage)),
      random_(seed) {
    if (seed % 3 != 0) return;
    game_.Server().Command(Format("top {0}", game_.PlayerID()));
    // The command goes to the server, and a new login loads the account afresh.
    game_.LogInAgain();
    game_.ReturnToHall();
}

void Year::KeepLog() {
    ErrorLog::Keep();
}

int Year::Live(int days) {
    for (day_ = 1; day_ <= days; day_++) {
        LiveDay();
        if (day_ % 30 == 0 || day_ == days)
            std::printf("day %d: level %d, login %.2f s, %zu MB, %zu KB of files, %d faults\n", day_,
                        CharacterController::Instance().CharacterLv(), sizes_.back().loginSeconds,
                        sizes_.back().memory / 1024, sizes_.back().files, faults_);
        std::fflush(stdout);
    }
    CheckGrowth();
    // Not faults by themselves: some wait for a choice that this player never makes.
    std::printf("red dots that stayed lit:");
    constexpr int ChecksInTenDays = 20; // two on each day on which the player claims
    // Lazy days have no checks, so ten days' worth of them can span many more days than that. The
    // printed days show the real length.
    for (const auto& [dot, time] : longestLit_)
        if (time.checks >= ChecksInTenDays)
            std::printf(" %s (days %d to %d)", dot.c_str(), time.firstDay, time.lastDay);
    std::printf("\n");
    return faults_;
}

void Year::LiveDay() {
    Try("the night", [this] { Sleep(); });
    // About one day in 25 switches between claiming and lazy, so both moods last for weeks. Lazy
    // days still open the pages and play a run, which lets rewards pile up for the night's check.
    if (Below(25) == 0) isLazy_ = !isLazy_;
    OpenPages();
    if (!isLazy_) {
        // Every second day has up to 60 taps, and every tenth day up to 300 to reach what the
        // short rounds leave.
        if (day_ % 2 == 0) Try("red dots", [this] { dots_.Follow(day_ % 10 == 0 ? 300 : 60); });
        CheckDots();
        if (day_ % 7 == 1) RunErrands();
        CheckDots();
    }
    PlayRuns();
    // Comes after the run, so that the goods won in it are compared too.
    Try("the holdings", [this] { CheckHoldings(); });
    CheckLog();
}

// --- nights

void Year::Sleep() {
    // About one night in 40 is an absence of 7 to 66 days.
    const int days = Below(40) == 0 ? 7 + Below(60) : 1;
    // The player comes up to four hours after six in the morning, so that no day of the game begins while they play.
    const int64_t lateBy = Below(4 * 3600);
    // Takes back yesterday's delay and adds today's, so the delays don't add up. After a delay of
    // 3600 s and with 7200 s today, one night lasts 86400 + 7200 - 3600 = 90000 s.
    const int64_t seconds = days * SecondsADay + lateBy - std::exchange(lateBy_, lateBy);
    // Has to be taken before the logout and the new time, while the client still holds what was
    // waiting.
    const Unclaimed before = Unclaimed::Now();
    // A longer absence always logs out. A single night does so about one time in three, and
    // otherwise the day changes while the client is running.
    const bool isOut = days > 1 || Below(3) == 0;
    if (isOut) LogOut();
    // The device's clock and the server's.
    if (const auto clock = std::dynamic_pointer_cast<SteppedClock>(Application::Current().Options().clock))
        clock->SetWall(clock->WallMilliseconds() + seconds * 1000);
    // Both clocks move by the same number of seconds before the login, so that it already happens
    // on the new day.
    game_.Server().Command(Format("time {0}", seconds));
    if (isOut)
        game_.LogIn();
    else
        game_.PassServerTime(0); // begins the day
    game_.PassServerTime(0);     // the server's clock also ran during that, and its mails have that time
    const std::string lost = Unclaimed::Now().LostSince(before);
    if (!lost.empty()) Report(Format("lost during {0} days: {1}", days, lost));
    game_.ReturnToHall();
}

void Year::LogOut() {
    game_.Settle();
    Restart();
    // Waits briefly for a login screen that is still open to go away, so that the next wait
    // doesn't take it for the new one. It doesn't matter if there was none.
    game_.RunUntil([this] { return !game_.IsOpen("LoginView"); }, 1);
    if (!game_.RunUntil([this] { return game_.IsOpen("LoginView"); }))
        throw std::runtime_error("the login screen doesn't come");
    game_.Settle();
    // The announcement doesn't have to appear, so it gets a short wait and is closed only if it
    // came.
    if (game_.RunUntil([this] { return game_.IsOpen("AnnouncerView"); }, 1)) game_.Tap("AnnouncerView/ButtonClose");
    game_.BackOutUntil([] { return UIManager::Instance().PeekUI()->ID == NamedView("LoginView"); });
}

// --- the hall

// The races hand out what was left of yesterday when they are opened.
void Year::OpenPages() {
    // Returns false for a button that was never usable, which means the page isn't unlocked. Once
    // a page has been opened its button must stay, and a missing one throws after a short wait.
    // The points race is exempt, as its button comes and goes.
    const auto open = [this](std::string_view button) {
        const auto isUsable = [&] {
            ui::Element* element = game_.Find(button);
            return element && element->IsEnabled() && Elements::ReachablePoint(*element);
        };
        if (!isUsable()) {
            const bool isSeasonal = button == RoyaleButton;
            if (isSeasonal || !openedPages_.contains(button)) return false; // not unlocked yet
            if (!game_.RunUntil(isUsable, 3)) throw std::runtime_error("its button is gone");
        }
        openedPages_.emplace(button);
        game_.Tap(button);
        game_.Run(0.6);
        if (!game_.IsInHall()) throw std::runtime_error("left the hall");
        return true;
    };
    for (const std::string_view page : {"BtnShopView", "BtnHero", "BtnPublicTalent", "BtnRacing", "BtnAdventure"})
        Try(Format("page {0}", page), [&] { open(page); });
    for (const std::string_view race : {"ComRacing", "ComBossRush", RoyaleButton})
        Try(Format("page {0}", race), [&] {
            // The buttons of the races are looked for only after the racing page has opened.
            if (open("BtnRacing") && open(race)) game_.ReturnToHall();
        });
    Try("page BtnAdventure", [&] { open("BtnAdventure"); });
}

void Year::RunErrands() {
    for (const std::string_view errand : errands_.Names())
        if (!IsRun(errand))
            Try(std::string(errand), [&] {
                errands_.Run(errand);
                game_.ReturnToHall();
            });
}

// --- runs

void Year::PlayRuns() {
    // Four of the eight values stand for special runs. The other four, and a special run that
    // isn't open today, end in an adventure.
    const int kind = Below(8);
    const auto isOpen = [](Feature feature) { return LockGate::Of(feature).IsOpen(); };
    if (kind == 0 && isOpen(Feature::Racing)) return PlayRun("race", [this] { errands_.Run("race"); });
    if (kind == 1 && isOpen(Feature::BossRush)) return PlayRun("boss rush", [this] { errands_.Run("boss rush"); });
    // The race must have more than a day left, so none is started shortly before it closes.
    if (kind == 2 && isOpen(Feature::Trophy) &&
        PointsRaceController::Instance().GetCurrentRaceStage() == RaceStage::OnGoing &&
        PointsRaceController::Instance().GetCurrentRaceRemainTime() > SecondsADay)
        return PlayRun("points race", [this] { errands_.Run("points race"); });
    if (kind == 3 && CanHunt())
        return PlayRun("hunt", [] { CatchMonsterActivityController::Instance().RequestStartFight(1); });
    PlayRun("adventure", [this] { StartLevel(); });
}

// The next level of the map that wasn't passed yet, or any other.
void Year::StartLevel() {
    AdventureController& adventure = AdventureController::Instance();
    std::vector<int32_t> open;
    for (const config::RegionDefine& region : battle::ConfigData().Region)
        std::ranges::copy_if(region.LevelID, std::back_inserter(open),
                             [&](int32_t level) { return adventure.IsUnlocked(level); });
    const auto next = std::ranges::find_if(open, [&](int32_t level) { return !adventure.IsLevelPassed(level); });
    // Once every unlocked level is passed, one of them is drawn. That needs at least one unlocked
    // level.
    const int32_t id = next == open.end() ? open[static_cast<size_t>(Below(open.size()))] : *next;
    const Ref<LevelData> level = adventure.GetLevelData(id);
    // As on the map, which shows the stars afterwards.
    RegionController::Instance().SetSelectedRegionID(level->RegionID());
    RegionController::Instance().SetDifficultyTypeDirty(level->RegionID(), level->LevelDefine().Difficulty);
    // Tops up Energy before the request, so that playing every day doesn't end for lack of it.
    if (TokenController::Instance().GetToken(config::Token::Energy) < 30) game_.Command("give $player Token 11 60");
    adventure.RequestStartFight(id, day_);
}

// Starts a run, makes room in full bags if asked to, plays to the end and leaves through the
// results. The start callback can be called up to five times, so it must bear repetition.
void Year::PlayRun(const std::string& name, const std::function<void()>& start) {
    Try(name, [&] {
        Sweeper sweeper;
        // The work of one frame: the game moves on by a thirtieth of a second, then the sweeper
        // acts on the new state.
        HeadlessRuns runs([&] {
            game_.Step(RunFrame);
            sweeper.Act();
        });
        engine::Settings::Instance().PlayerNoHurt = true;
        engine::Settings::Instance().SkipStory = true;
        start();
        game_.Settle();
        // The message stopped the start, so each round frees some room and starts again. If it is
        // still open after four rounds, the wait for the battle below fails and names the open
        // views.
        for (int bags = 0; bags < 4 && game_.IsOpen("MessageBoxView"); bags++) {
            MakeRoom();
            start();
            game_.Settle();
        }
        if (game_.Find("PopupDispatcher/BtnYes")) game_.Tap("PopupDispatcher/BtnYes"); // the heroes are too weak
        // Read before the wait, because the tip would be gone when the error text is put together.
        const std::string tip = game_.Find("TipsView/txtTips") ? game_.Text("TipsView/txtTips") : ""; // soon gone
        if (!game_.RunUntil([this] { return game_.IsInBattle(); }, 5)) {
            std::string views;
            for (const FGUIBase* view : Elements::OpenViews()) views += " " + view->Name();
            throw std::runtime_error(Format("doesn't start: \"{0}\"; open views:{1}", tip, views));
        }
        runs.Play();
        // Play can return with the battle still on, and that counts as a failure. Try then quits
        // the run through LeaveRun.
        if (game_.IsInBattle()) throw std::runtime_error("doesn't end: " + HeadlessRuns::Describe());
        LeaveRun();
    });
    // These settings are global. They are reset after Try and not inside the part, where an
    // exception would skip the reset.
    engine::Settings::Instance().PlayerNoHurt = engine::Settings::Instance().SkipStory = false;
}

// In the window that the message leads to.
void Year::MakeRoom() {
    constexpr int Rounds = 30;
    // Read before the tap on the button, since the text is needed for the error at the end.
    const std::string message = game_.Text("MessageBoxView/txtContent");
    const auto fullBags = [] {
        auto full = KnapsackController::Instance().GetFullBagTypes();
        std::erase(full, config::GoodsType::Monster); // doesn't stop runs
        return full.size();
    };
    const size_t before = fullBags();
    game_.Tap("MessageBoxView/btnYes");
    game_.Run(1);
    // Works in whichever window the message opened. Equipment is strengthened again in every
    // round. Otherwise the first round uses the quick ascent and the later ones ascend through the
    // errand, each time backing out to the ascent window for the next.
    for (int round = 0; round < Rounds; round++)
        if (game_.IsOpen("EquipmentStrengthenView")) {
            game_.Tap("BtnQuickly");
            game_.Tap("EquipmentStrengthenView/BtnStrengthen");
            game_.Run(1);
        } else if (round == 0) {
            game_.Tap("AscendMainView/BtnQuickAscend");
            while (game_.IsOpen("MessageBoxView")) game_.Tap("MessageBoxView/btnYes"); // precious ones, too
            game_.BackOutUntil([] { return UIManager::Instance().PeekUI()->ID == NamedView("AscendMainView"); });
        } else {
            Errands::Ascend(game_);
            game_.BackOutUntil([] { return UIManager::Instance().PeekUI()->ID == NamedView("AscendMainView"); });
        }
    game_.ReturnToHall();
    // Success means fewer kinds of full bags than before: from two to one is enough, as PlayRun
    // calls again if the message returns.
    if (fullBags() >= before) throw std::runtime_error("there is no room after: " + message);
}

// --- checks

void Year::CheckHoldings() {
    const double start = ProcessorSeconds();
    const std::string differences = game_.HoldingsDifferences();
    // The time measured is that of HoldingsDifferences, which CheckGrowth reports as a login. The
    // entry is added before the differences are looked at, so a day with differences is measured
    // as well.
    sizes_.push_back({ProcessorSeconds() - start, Memory(), SizeOf(storage_)});
    if (!differences.empty()) Report("the holdings differ from the server's:\n" + differences);
    game_.ReturnToHall();
}

// A dot's time ends when it is out at a check.
void Year::CheckDots() {
    const std::vector<std::string> lit = RedDots::Lit();
    std::erase_if(lit_, [&](const auto& dot) { return std::ranges::count(lit, dot.first) == 0; });
    for (const std::string& dot : lit) {
        // An entry that exists keeps its first day and its count. Only a dot that is new, or was
        // out at the last check, starts from today.
        LitTime& time = lit_.try_emplace(dot, LitTime{.firstDay = day_}).first->second;
        time.lastDay = day_;
        time.checks++;
        // Keeps a copy of the longest stretch, which outlives the entry in lit_. A dot lit for 6
        // checks, then out, then lit for 3 stays at 6, and on a tie the earlier stretch remains.
        if (LitTime& longest = longestLit_[dot]; time.checks > longest.checks) longest = time;
    }
}

void Year::CheckLog() {
    for (const std::string& exception : game_.TakeExceptions()) Report("logged exception: " + exception);
    const framework::EngineLogCapture& log = game_.Client().log;
    // linesRead_ is kept from day to day, so each line of the capture is looked at once.
    for (; linesRead_ < log.lines.size(); linesRead_++)
        if (log.kinds[linesRead_] == base::LogKind::Error) Report("logged error: " + log.lines[linesRead_]);
    // Takes the collected errors and leaves an empty set for the next day.
    for (const std::string& error : std::exchange(loggedErrors, {}))
        if (!IsExpected(error)) Report("logged error: " + error);
}

// Compares the last quarter of the time with the first one.
void Year::CheckGrowth() {
    // A quarter needs at least five entries, so under 20 measured days nothing is compared. With
    // 365 entries, the first 91 are set against the last 91; averages keep a single odd day from
    // deciding.
    const size_t part = sizes_.size() / 4;
    if (part < 5) return;
    // The member pointer lets one check serve fields of different types. The last argument is the
    // allowed factor: with 1.5, an average that goes from 100 to 150 passes and 151 is reported.
    const auto check = [&](const char* name, auto Size::*value, double most) {
        const auto average = [&](auto begin) {
            return std::accumulate(
                       begin, begin + static_cast<ptrdiff_t>(part), 0.0,
                       [&](double sum, const Size& size) { return sum + static_cast<double>(size.*value); }) /
                   static_cast<double>(part);
        };
        const double first = average(sizes_.begin());
        const double last = average(sizes_.end() - static_cast<ptrdiff_t>(part));
        if (last > first * most) Report(Format("the {0} grew from {1:f1} to {2:f1}", name, first, last));
    };
    check("processor time of a login", &Size::loginSeconds, 2);
    check("memory", &Size::memory, 1.5);
    check("size of the files", &Size::files, 2);
}

} // namespace client
