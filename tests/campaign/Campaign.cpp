#include "campaign/Campaign.h"

#include "base/Files.h"
#include "base/Text.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameSystemManager.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/RegionData.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/guide/GuidePointer.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/support/Elements.h"
#include "client/support/Growth.h"
#include "client/support/HeadlessRuns.h"
#include "client/support/ShownRun.h"
#include "client/ui/common/FGUIBase.h"
#include "config/DataTableManager.h"
#include "config/enums/ArchiveRule.h"
#include "config/enums/DifficultyType.h"
#include "config/records/ChapterDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RegionDefine.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeUtility.h"
#include "platform/screen/Screen.h"
#include "platform/ui/Root.h"

#include <algorithm>
#include <cstdio>

namespace client {

namespace {

constexpr double RunFrame = 1.0 / 30;
constexpr double LongestRun = 900; // seconds
constexpr int StepsPerLevel = 400; // taps between two new levels, far more than a player needs
constexpr int LedLevels = 5;       // into which the tutorial leads by the hand
constexpr int MostRepeats = 5;     // taps at one target that change nothing
constexpr int TriesADay = 3;       // at one level, before the player sleeps on it
constexpr float Attention = 0.5f;  // the share of attacks that the player dodges

using ui::General::UI_GuidePointer;

// The top window of the stack; effects and transitions aren't part of the stack.
FGUIBase* TopWindow() {
    return dynamic_cast<FGUIBase*>(UIManager::Instance().PeekUI().Get());
}

std::string TopName() {
    const FGUIBase* window = TopWindow();
    return window ? window->Name() : "no window";
}

// Limits for a player who gets no news.
constexpr int MostWindowsAfterRun = 4;
constexpr int MostWindowsAtLogin = 3;
constexpr int BeginnersLevels = 3;
constexpr int MostDots[BeginnersLevels + 1] = {4, 4, 8, 9}; // by the levels that a beginner has passed
// With news, and for any player.
constexpr int MostNewsAfterRun = 5;
constexpr int MostAfterRun = 9; // the ninth shows the returned energy

// Windows that open once: for new levels, relics, regions, features and offers, and for rewards that were earned. The
// window of a level opens by itself to announce its endless mode.
bool IsNews(std::string_view window) {
    constexpr std::string_view News[] = {"CardRelicUnlockShowView", "LevelWndView",      "RegionUnlockView",
                                         "NewFeatureUnlockMain",    "RewardView",        "RewardWnd",
                                         "QuestGuideView",          "GeneralRewardView", "PiggyBankActivePopView",
                                         "PiggyBankMainView"};
    constexpr std::string_view Offers[] = {"Gift", "MonthCard", "GrowthReward"};
    return std::ranges::count(News, window) > 0 ||
           std::ranges::any_of(Offers, [&](std::string_view offer) { return window.find(offer) != window.npos; });
}

std::string Join(const std::vector<std::string>& names) {
    std::string text;
    for (const std::string& name : names) text += (text.empty() ? "" : ", ") + name;
    return text;
}

// The red dots on the screen, by the elements that they are on.
std::vector<std::string> RedDots() {
    std::vector<std::string> dots;
    const Rect screen = Rect::Of({}, ui::Root::Inst().Size());
    for (ui::Element* element : Elements::ShownIn(ui::Root::Inst())) {
        const std::string_view name = element->Name();
        if (name != "dot" && name != "RedDot" && name != "Red") continue;
        if (screen.Contains(element->GetMiddlePos())) dots.push_back(element->Parent()->Name());
    }
    return dots;
}

// The tutorial's pointer in the top window, or null if it has no target.
UI_GuidePointer* ShownPointer() {
    const FGUIBase* window = TopWindow();
    if (!window) return nullptr;
    for (ui::Element* element : Elements::ShownIn(*window->Win()))
        if (auto* pointer = dynamic_cast<UI_GuidePointer*>(element); pointer && pointer->FindTarget()) return pointer;
    return nullptr;
}

} // namespace

bool HasFewWindowsAtLogin() {
    TestGame game(TestAccount::Advanced, {.keepsPopups = true, .isEnglish = true});
    game.ReturnToHall(); // from the windows of the first day, whose offers are new
    game.PassServerTime(TimeUtility::DaySeconds);
    game.LogInAgain();
    std::vector<std::string> windows;
    for (game.Run(3); TopName() != "HallView" && std::ssize(windows) < StepsPerLevel; game.Run(3)) {
        windows.push_back(TopName());
        if (!game.BackOutUntil([&] { return TopName() != windows.back(); })) break;
    }
    std::printf("%zu windows open at an advanced player's login: %s\n", windows.size(), Join(windows).c_str());
    return std::ssize(windows) <= MostWindowsAtLogin;
}

Campaign::Campaign(Reached& reached, const TestGameOptions& options, std::string folder)
    : reached_(reached), game_(TestAccount::Fresh, options), folder_(std::move(folder)) {
    if (reached_.starts++ == 0) {
        Tell("made a new account");
    } else {
        hasSlept_ = PassedLevels() <= 1;
        CheckNothingIsLost();
    }
}

void Campaign::Tell(const std::string& milestone) {
    std::printf("%5.0f s  %s\n", seconds_, milestone.c_str());
    std::fflush(stdout);
}

void Campaign::TakePicture() {
    if (folder_.empty()) return;
    const std::string number = std::to_string(1000 + pictures_++).substr(1);
    WriteFile(Format("{0}/{1}-{2}.png", folder_, number, TopName()), Screen::Capture()->EncodePng());
}

void Campaign::Report(const std::string& fault) {
    reached_.faults++;
    Tell("FAULT: " + fault);
}

void Campaign::CheckLog() {
    for (const std::string& exception : game_.TakeExceptions()) Report(exception);
}

const std::vector<int32_t>& Campaign::Levels() {
    static const std::vector<int32_t> levels = [] {
        const config::Config& tables = *config::DataTableManager::Instance().ConfigData();
        std::vector<int32_t> all;
        for (const config::RegionDefine& region : tables.Region)
            all.insert(all.end(), region.LevelID.begin(), region.LevelID.end());
        std::ranges::stable_sort(all, {}, [&](int32_t level) { return tables.GetLevelByID(level)->Difficulty; });
        return all;
    }();
    return levels;
}

int Campaign::PassedLevels() const {
    return static_cast<int>(std::ranges::count_if(
        Levels(), [](int32_t level) { return AdventureController::Instance().IsLevelPassed(level); }));
}

// --- a client that was killed

// Called whenever all requests are answered.
void Campaign::Remember() {
    reached_.passedLevels = PassedLevels();
    reached_.characterLevel = CharacterController::Instance().CharacterLv();
    reached_.heroLevels = 0;
    for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic()) reached_.heroLevels += hero->Level;
    reached_.runLevel = game_.IsInBattle() ? AdventureController::Instance().ChallengeLevelID() : 0;
    reached_.savedFloor = BattleBreakPointController::Instance().PassedFloorIndex();
}

// Compares what a new start shows with what the client had reached when it was killed.
void Campaign::CheckNothingIsLost() {
    const auto isOffered = [this] { return game_.IsInBattle() || game_.IsOpen("LoadGameWnd"); };
    const bool isResumed = game_.RunUntil(isOffered, 3);
    const Reached before = reached_;
    Remember();
    Tell(Format("start {0} after a kill in level {1} at floor {2}: {3}", reached_.starts, before.runLevel,
                before.savedFloor, isResumed ? Format("resumes at floor {0}", reached_.savedFloor) : TopName()));
    if (reached_.passedLevels < before.passedLevels || reached_.characterLevel < before.characterLevel ||
        reached_.heroLevels < before.heroLevels)
        Report(
            Format("lost progress: {0} levels passed instead of {1}, character level {2} instead of {3}, hero levels "
                   "{4} instead of {5}",
                   reached_.passedLevels, before.passedLevels, reached_.characterLevel, before.characterLevel,
                   reached_.heroLevels, before.heroLevels));
    const auto level = config::DataTableManager::Instance().ConfigData()->GetLevelByID(before.runLevel);
    const bool isSaved = level && level->ArchiveRule == config::ArchiveRule::PerFloor && before.savedFloor >= 0;
    if (isSaved && !isResumed && game_.RequestCount("StopFight") == before.settledRuns) Report("the run isn't resumed");
    if (isSaved && isResumed && reached_.savedFloor < before.savedFloor) Report("the run lost a floor");
    if (game_.HasLogged("failed to LoadArchiveData")) Report("the run's files can't be read");
    if (!game_.IsInHall()) return;
    const std::string differences = game_.HoldingsDifferences();
    if (!differences.empty()) Report("holdings after the kill differ from the server's: " + differences);
}

bool Campaign::Play(int levels) {
    if (levels == 0) levels = static_cast<int>(Levels().size());
    bool hasRestarted = false;
    for (int step = 0; step < StepsPerLevel; step++) {
        const int before = PassedLevels();
        Remember();
        if (game_.IsInBattle()) {
            PlayRun();
        } else if (before >= levels && IsHallQuiet()) {
            const std::string differences = game_.HoldingsDifferences();
            if (!differences.empty()) Report("holdings differ from the server's: " + differences);
            if (levels == std::ssize(Levels()) && reached_.starts == 1)
                for (const std::string& errand : errands_.Left()) Report("never used: " + errand);
            CheckLog();
            Tell("tries: " + Tries());
            return true;
        } else if (!hasRestarted && tutorialSteps_ == 2) {
            // in the middle of the tutorial
            hasRestarted = true;
            game_.LogInAgain();
            Tell("quit and started again");
        } else {
            TakeStepOrWait();
        }
        CheckLog();
        if (PassedLevels() > before) {
            Tell(Format("passed level {0}", AdventureController::Instance().RecordChallengeLevelID));
            hasSlept_ = PassedLevels() == 1; // the tutorial continues immediately
            step = 0;
        }
    }
    Report(Format("no way on from {0}", TopName()));
    return false;
}

// --- the runs

void Campaign::PlayRun() {
    Tell(Format("a run of level {0} begins", AdventureController::Instance().ChallengeLevelID()));
    hasGrown_ = hasRunErrands_ = hasSeenNight_ = false;
    windows_.clear();
    reached_.settledRuns = game_.RequestCount("StopFight");
    const int32_t level = AdventureController::Instance().ChallengeLevelID();
    // Each fall costs something that only a new day brings.
    if (std::ranges::count(Levels(), level) > 0 && !AdventureController::Instance().IsLevelPassed(level) &&
        ++tries_[level] % TriesADay == 0)
        hasSlept_ = false;
    RunPlayer player;
    player.Dodge(Attention);
    const double end = seconds_ + LongestRun;
    while (game_.IsInBattle() && seconds_ < end) {
        player.Act();
        game_.Step(RunFrame);
        seconds_ += RunFrame;
        AnswerRunViews();
        if (game_.IsInBattle()) Remember();
    }
    if (game_.IsInBattle()) {
        TakePicture();
        throw std::runtime_error(Format("The run doesn't end: {0} is open, {1}", TopName(), HeadlessRuns::Describe()));
    }
    Tell("the run is over");
}

std::string Campaign::Tries() const {
    std::string text;
    for (const int32_t level : Levels())
        if (const auto tries = tries_.find(level); tries != tries_.end())
            text += Format("{0}level {1}: {2}", text.empty() ? "" : ", ", level, tries->second);
    return text;
}

// Continues with another hero or revives the current one, if that can be paid.
void Campaign::AnswerRunViews() {
    if (game_.IsOpen("MessageBoxView")) return game_.Tap("MessageBoxView/btnYes"); // retry the boss
    const bool isRelay = game_.IsOpen("RelaySelectionPopupView");
    if (!isRelay && !game_.IsOpen("ReviveSelectionPopupView")) return TapResult();
    Tell(Format("the hero falls on floor {0}, and {1}", BattleBreakPointController::Instance().PassedFloorIndex() + 2,
                isRelay ? "another one goes on" : "gets up again"));
    game_.Tap(isRelay ? "BtnResurgence" : "BtnFodderRevive");
    if (!game_.IsOpen("GeneralPurchasePopupView")) return game_.Run(1);
    game_.Tap("GeneralPurchasePopupView/btnPurchase");
    game_.Run(2);
    if (!game_.IsOpen(isRelay ? "RelaySelectionPopupView" : "ReviveSelectionPopupView")) return;
    if (game_.IsOpen("GeneralPurchasePopupView")) game_.PressBack();
    Tell("there is nothing to pay with");
    // May ask first, which is answered above.
    game_.Tap(game_.Find("BtnAbandon") ? "BtnAbandon" : isRelay ? "BtnGiveUp" : "ReviveSelectionPopupView/FrameClose");
    game_.Run(1);
}

void Campaign::TapResult() {
    if (const auto result = UIManager::Instance().GetUI<FGUIBase>(NamedView("BattleResultView")))
        result->ContentPanel()->FireClick();
    else if (battle::GameSystemManager::Initialized() && battle::GameEnvironment::Status() == battle::GameStatus::Story)
        TapBelowCards(); // the story after the last boss waits for a tap
}

// --- between the runs

// After a kill, shows that it has delayed can cover what the step taps. The next step leaves them.
void Campaign::TakeStepOrWait() {
    try {
        TakeStep();
    } catch (const std::runtime_error& error) {
        if (reached_.starts == 1) throw;
        Tell(error.what());
    }
}

void Campaign::TakeStep() {
    game_.Run(0.6); // time for windows to open by themselves and for the tutorial to react
    seconds_ += 0.6;
    TakePicture();
    if (TopName() == "HallView" && reached_.starts == 1 && PassedLevels() <= BeginnersLevels &&
        std::exchange(levelsAtLastDots_, PassedLevels()) != PassedLevels()) {
        const std::vector<std::string> dots = RedDots();
        Tell(Format("the hall after level {0} has {1} red dots: {2}", PassedLevels(), dots.size(), Join(dots)));
        if (std::ssize(dots) > MostDots[PassedLevels()]) Report("too many red dots for a beginner");
    }
    // Later pointers lead on to the next level. Before that, the player uses what the last one brought.
    const bool isPrepared = PassedLevels() <= 1 || (hasSlept_ && hasGrown_ && hasRunErrands_);
    const bool knowsTheWay = PassedLevels() >= LedLevels; // the pointers only show where the next level is
    if ((!knowsTheWay && (isPrepared || TopName() != "HallView") && FollowTutorial()) || game_.IsInBattle()) return;
    if (TopName() == "HallView") {
        if (!hasSlept_) return SleepOverNight();
        if (!hasGrown_) return GrowHeroes();
        if (!hasRunErrands_) {
            hasRunErrands_ = true;
            errands_.Run();
            if (game_.IsInBattle()) return;
            ClaimQuests(game_);
            for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic())
                if (hero->IsActivated()) WearBest(game_, *hero);
            return;
        }
        return StartNextLevel();
    }
    const std::string top = TopName();
    if (top == "LoadGameWnd") return game_.Tap(game_.Find("BtnContinue") ? "BtnContinue" : "BtnEnd");
    const std::string title = TitleOfShow();
    Tell("leave " + top + title);
    const bool endsByItself = top == "CommodityUnlockView";
    if (!endsByItself && std::ranges::count(windows_, top) == 0)
        windows_.push_back(top); // some are seen again on the way back
    if (top == "RacingMainView" || top == "BossRushMainView") ClaimRaceRewards();
    const auto isLeft = [&] { return game_.IsInBattle() || TopName() != top || TitleOfShow() != title; };
    if (top == "CardRelicUnlockShowView") {
        game_.Run(1.5); // until the cards are dealt. A second tap would fall on the map below
        TapBelowCards();
        game_.RunUntil(isLeft, 3);
    }
    if (!game_.BackOutUntil(isLeft)) Report("can't leave " + top);
}

// Advances a day, for energy, sign-ins and idle production.
void Campaign::SleepOverNight() {
    CountWindows("run");
    hasSlept_ = hasSeenNight_ = true;
    game_.PassServerTime(TimeUtility::DaySeconds);
    Tell("the next day");
}

void Campaign::TapBelowCards() {
    const Vector2 point = ui::Root::Inst().Size() * Vector2{0.5f, 0.9f};
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        Elements::Touch(phase, point);
        game_.Run(0.05);
    }
}

void Campaign::ClaimRaceRewards() {
    const std::string race = TopName();
    for (const std::string_view task : {"ProgressInfo/task0", "ProgressInfo/task1", "ProgressInfo/task2"}) {
        game_.Tap(task);
        game_.BackOutUntil([&] { return TopName() == race; });
    }
}

// Several unlock shows use the same window, together or one after another.
std::string Campaign::TitleOfShow() const {
    if (!game_.IsOpen("NewFeatureUnlockMain")) return "";
    std::vector<std::string> names;
    for (ui::Element* element : Elements::ShownIn(*TopWindow()->Win()))
        if (element->Name() == "TxtTitle") names.push_back(element->Text());
    return " (" + Join(names) + ")";
}

bool Campaign::FollowTutorial() {
    const UI_GuidePointer* pointer = ShownPointer();
    if (!pointer) return false;
    ui::Element* pointedAt = pointer->FindTarget().Get();
    while (!Elements::IsControl(*pointedAt) && pointedAt->Parent())
        pointedAt = pointedAt->Parent().Get(); // of a text on it
    ui::Element& target = *pointedAt;
    const std::string name = TopName() + "/" + target.Name();
    repeats_ = name == lastTarget_ ? repeats_ + 1 : 0;
    lastTarget_ = name;
    if (repeats_ >= MostRepeats) {
        if (reached_.starts > 1) return false; // after a kill, the hall may still stand on the last chapter
        throw std::runtime_error("The tutorial doesn't get on at " + name);
    }
    tutorialSteps_++;
    Tell(Format("the tutorial says \"{0}\": tap {1}", pointer->Text(), name));
    game_.Tap(target);
    if (game_.IsOpen("PopupDispatcher")) game_.Tap("PopupDispatcher/BtnYes"); // a dangerous level
    return true;
}

// Whether no further window opens by itself.
bool Campaign::IsHallQuiet() {
    if (TopName() != "HallView") return false;
    game_.Run(3);
    return TopName() == "HallView";
}

// The windows that have opened by themselves since the run, beginning with its score, or since the night.
void Campaign::CountWindows(std::string_view since) {
    const auto news = std::ranges::count_if(windows_, IsNews);
    const auto others = std::ssize(windows_) - news;
    Tell(Format("{0} windows since the {1}, and {2} about something new: {3}", others, since, news, Join(windows_)));
    if (others > (since == "run" ? MostWindowsAfterRun : MostWindowsAtLogin) || news > MostNewsAfterRun ||
        std::ssize(windows_) > MostAfterRun)
        Report("too many windows open");
    windows_.clear();
}

// Spends all resources on the heroes, the weakest first, and on their equipment.
void Campaign::GrowHeroes() {
    hasGrown_ = true;
    CountWindows(hasSeenNight_ ? "night" : "run");
    Tell(Format("level {0}, {1} gold, {2} milk", CharacterController::Instance().CharacterLv(),
                TokenController::Instance().GetToken(config::Token::Gold), FodderController::Instance().GetCount(1)));
    const HeroController& heroes = HeroController::Instance();
    game_.Tap("BtnHero");
    while (const int32_t id = WeakestThatCanGrow()) {
        SelectHero(id, "BtnImprove");
        game_.Tap("ImproveTab/BtnUpgrade");
    }
    for (const auto& [id, hero] : heroes.HeroIDToDataDic()) {
        if (!hero->IsActivated()) continue;
        SelectHero(id, "BtnAbility");
        std::vector<std::string_view> slots{"AttackCom/WeaponCom", "SmashCom/StoneCom", "SpecialCom/StoneCom"};
        if (hero->GetEquippedSkillStoneByType(config::SkillStoneType::Amulet)) slots.emplace_back("AmuletCom/StoneCom");
        for (const std::string_view held : slots) {
            game_.Tap(held);
            game_.Run(1);
            if (game_.Find("StuffInfo/ListBtn/1")) game_.Tap("StuffInfo/ListBtn/1"); // as far as affordable
            game_.BackOutUntil([] { return TopName() == "HallView"; });
        }
        Tell(Format("hero {0} has level {1}", id, hero->Level));
    }
    game_.Tap("BtnAdventure");
}

int32_t Campaign::WeakestThatCanGrow() {
    const HeroController& heroes = HeroController::Instance();
    int32_t weakest = 0;
    for (const auto& [id, hero] : heroes.HeroIDToDataDic())
        if (heroes.CanUpgrade(id) && (weakest == 0 || hero->Level < heroes.GetHeroData(weakest)->Level)) weakest = id;
    return weakest;
}

void Campaign::SelectHero(int32_t id, std::string_view tab) {
    game_.Tap(Format("ListHero/{0}", id - 1));
    game_.Run(1);
    game_.Tap(tab);
    game_.Run(1);
}

// Through the list of chapters if necessary.
void Campaign::OpenRegion(int32_t region) {
    const RegionController& map = RegionController::Instance();
    if (!map.SelectedChapterDifficulty()->ContainsRegionID(region)) {
        const auto& chapters = map.GetAllChapterData(); // the list is in reverse order
        const auto isHere = [&](const auto& chapter) { return chapter->ContainsRegion(region); };
        const auto place = std::find_if(chapters.rbegin(), chapters.rend(), isHere) - chapters.rbegin();
        game_.Tap("BtnChapterSelelctor");
        game_.Tap(Format("ListChapter/{0}/BtnDiffculty{1}", place,
                         map.GetChapterDifficultyByRegionID(region)->DifficultyLevel));
        game_.Run(1); // until the chapter is in focus
        game_.Tap(Format("ListChapter/{0}", place));
        game_.Run(1);
    }
    while (map.SelectedRegionID() != region) {
        game_.Tap(map.SelectedRegionID() < region ? "nextBtn" : "previousBtn");
        game_.Run(1);
    }
    game_.Tap("btnExplore");
}

// Harder levels only start with enough challenge points.
void Campaign::FillChallenge() {
    const auto isFull = [this] { return !game_.Find("LevelWndView/BtnFight2_1")->IsGreyed(); };
    for (int row = 0; row < 5 && !isFull(); row++)
        for (int tap = 0; tap < 3 && !isFull(); tap++)
            game_.Tap(Format("LevelWndView/ListCustomChallenge/{0}/btnDifficultyIncrease", row));
    game_.Tap("LevelWndView/BtnFight2_1");
}

void Campaign::StartNextLevel() {
    if (HallView::Current()->CurItem() != HallNavItem::Adventure) return game_.Tap("BtnAdventure");
    Tell("go to the next level without being told");
    const auto isNext = [](int32_t level) {
        const AdventureController& adventure = AdventureController::Instance();
        return adventure.IsUnlocked(level) && !adventure.IsLevelPassed(level);
    };
    auto next = std::ranges::find_if(Levels(), isNext);
    if (next == Levels().end()) {
        // The next one asks for a higher sleep level. Known ones bring experience.
        const auto known = std::find_if(Levels().rbegin(), Levels().rend(), [](int32_t level) {
            return AdventureController::Instance().IsLevelPassed(level);
        });
        next = known.base() - 1;
        hasSlept_ = false; // after this run
    }
    const Ref<LevelData> level = AdventureController::Instance().GetLevelData(*next);
    OpenRegion(level->RegionID());
    game_.Run(1);
    if (game_.IsOpen("RewardView")) return; // for the stars of a difficulty that is shown for the first time
    const config::DifficultyType difficulty = level->LevelDefine().Difficulty;
    RegionController& map = RegionController::Instance();
    if (map.GetRegionDifficultyType(level->RegionID()) != difficulty) {
        const auto open = map.GetUnlockDifficultyTypes(level->RegionID());
        game_.Tap("BtnModeSelect");
        game_.Run(0.5);
        game_.Tap(Format("ListModes/{0}", std::ranges::find(open, difficulty) - open.begin()));
        game_.Run(1);
    }
    const auto listed = level->GetBelongRegionData()->GetLevelsByDifficultyMode(difficulty);
    game_.Tap(Format("ListLevelItems/{0}", std::ranges::find(listed, level) - listed.begin()));
    game_.RunUntil([this] { return game_.IsOpen("LevelWndView"); }, 5);
    game_.Run(1);
    for (const std::string_view start : {"BtnSetChallenge", "BtnFight1_1", "BtnFight1_2"})
        if (game_.Find(Format("LevelWndView/{0}", start))) {
            game_.Tap(Format("LevelWndView/{0}", start));
            break;
        }
    if (game_.Find("LevelWndView/ListCustomChallenge")) FillChallenge();
    if (game_.IsOpen("PopupDispatcher")) game_.Tap("PopupDispatcher/BtnYes"); // the heroes are too weak
    game_.RunUntil([this] { return game_.IsInBattle(); }, 5);
}

} // namespace client
