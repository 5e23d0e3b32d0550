/*
 * Plays a player's life day by day through the game's own controllers and counts what goes wrong.
 * Live repeats an evening: the clocks move on a day, income is claimed and spent, a fixed number
 * of runs is played, and the new income is claimed and spent again. The fights all go through
 * PlayRun, which starts a run, steps it without a display and leaves it. Tries and challenge
 * levels carry over from evening to evening, failedToday_ lasts for one evening, and PrintWeek
 * empties the week's counters and compares Measure's figures with those of the week before.
 */
#include "year/DailyPlayer.h"

#include "base/Files.h"
#include "base/Json.h"
#include "base/Text.h"
#include "battle/config/ConfigData.h"
#include "client/app/Stages.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/RegionData.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/racing/BossRushController.h"
#include "client/features/adventure/racing/RacingController.h"
#include "client/features/daily/activities/catching/CatchMonsterActivityController.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/equipment/EquipData.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/run/RogueLikeGame.h"
#include "client/support/Client.h"
#include "client/support/Elements.h"
#include "client/support/HeadlessRuns.h"
#include "config/GoodsList.h"
#include "config/records/HeroAwakenDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RegionDefine.h"
#include "engine/shell/Settings.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/DateTime.h"
#include "framework/time/TimeUtility.h"
#include "network/SandboxServer.h"
#include "platform/time/Clock.h"
#include "year/Sweeper.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

namespace client {

namespace {

constexpr float Attention = 0.5f; // the share of attacks that the player dodges
constexpr int LongestWall = 3;    // evenings
// 30 steps a second for 60 seconds, 1800 frames. It must agree with the step of 1/30 in PlayRun,
// or the minutes come out wrong.
constexpr double FramesAMinute = 30 * 60;
constexpr double LongestEndlessRun = 10; // minutes
// At 30 frames a second, the windows are looked at three times a second.
constexpr int FramesBetweenLooks = 10;

std::string NameOf(int32_t level) {
    return Format("{0} {1}", level, AdventureController::Instance().GetLevelData(level)->Name());
}

// The levels of the map and beside it; those without a price are stories and trials.
std::vector<const config::LevelDefine*> Levels() {
    std::vector<const config::LevelDefine*> levels;
    for (const config::LevelDefine& level : battle::ConfigData().Level)
        if (level.PlayMode == config::PlayMode::Adventure && level.EnergyCost > 0) levels.push_back(&level);
    return levels;
}

// As many challenges as the level wants.
std::vector<ChallengeItemData> ChallengesFor(const config::LevelDefine& level) {
    // Greedy in the order of the table: each challenge takes its highest step that still fits
    // under PPmax beside the earlier ones. With a PPmax of 5, a first challenge with steps of 1
    // and 3 points takes step 2. A second with steps of 1, 2 and 4 also takes step 2, as 3 + 2 = 5
    // fits and 3 + 4 = 7 doesn't.
    std::vector<ChallengeItemData> challenges;
    int32_t points = 0;
    for (int32_t i = 0; i < level.LevelChallengeID.Count(); i++) {
        ChallengeItemData item{level.LevelChallengeID[i], 0};
        int32_t own = 0;
        for (int32_t step = 1; step <= level.LevelChallengeIDMaxLv.Get(i); step++) {
            const auto row = battle::ConfigData().GetLevelChallenge1(item.ID, step);
            if (!row || points + row->PP > level.PPmax) continue;
            item.Level = step;
            // Replaces the points of the lower step rather than adding to them, since a challenge
            // counts with its chosen step only.
            own = row->PP;
        }
        points += own;
        // Level 0 means that not even the first step fitted.
        if (item.Level > 0) challenges.push_back(item);
    }
    return challenges;
}

} // namespace

DailyPlayer::DailyPlayer(const std::string& storage, int runsADay, std::string accounts)
    : Life(TestAccount::Beginner, storage), runsADay_(runsADay), accountsFile_(std::move(accounts)) {
    ledger_.Listen();
    ledger_.CloseDay(0);
    // Without this first measurement, everything the beginner starts with would count as growth in
    // the first week.
    before_ = Measure();
}

int DailyPlayer::Live(int days) {
    for (day_ = 1; day_ <= days; day_++) {
        LiveEvening();
        // What is being saved for an awakening is passed along, so that the ledger can tell it
        // from goods without a use.
        for (const std::string& useless : ledger_.CloseDay(day_, SavedGoods())) Report("no use: " + useless);
        // The last day also prints a week that isn't full: ten days print on day 7 and on day 10.
        if (day_ % 7 == 0 || day_ == days) PrintWeek();
    }
    std::printf("\nnever won:");
    for (const config::LevelDefine* level : Levels())
        if (!AdventureController::Instance().IsLevelPassed(level->ID))
            std::printf(" %s (%d tries);", NameOf(level->ID).c_str(), tries_[level->ID].runs);
    std::printf("\n");
    if (CharacterController::Instance().TotalChargeAmount() > 0) Report("the player has paid money");
    return faults_;
}

void DailyPlayer::LiveEvening() {
    constexpr int Taps = 40;
    constexpr int TapsOnSundays = 150;
    // Done twice an evening, as runs and red dots bring new income. Claims and growth are separate
    // steps, so a failure in one doesn't skip the other.
    const auto claimAndSpend = [this] {
        Try("claims", [this] { Claim(); });
        Try("growth", [this] { Spend(); });
    };
    failedToday_.clear();
    Try("the night", [this] { Sleep(); });
    claimAndSpend();
    PlayRuns();
    Try("red dots", [this] { dots_.Follow(day_ % 7 == 0 ? TapsOnSundays : Taps); });
    claimAndSpend();
    for (const std::string& exception : game_.TakeExceptions()) Report("logged exception: " + exception);
}

// The client's clock counts milliseconds and the server's command takes seconds, and both move by
// the same day; if only one moved, they would disagree about what is due. The login comes after
// both, so that the session starts in the new day, and then the ledger listens anew.
void DailyPlayer::Sleep() {
    if (const auto clock = std::dynamic_pointer_cast<SteppedClock>(Application::Current().Options().clock))
        clock->SetWall(clock->WallMilliseconds() + TimeUtility::DaySeconds * 1000);
    game_.Server().Command(Format("time {0}", TimeUtility::DaySeconds));
    game_.LogInAgain();
    game_.ReturnToHall();
    ledger_.Listen();
}

// --- runs

// Two tries at what is new, then what brings something else, and then what pays best.
void DailyPlayer::PlayRuns() {
    // The order of the calls is the order of preference, and one run is always kept for a known
    // level. With 5 runs, two tries leave 3, a race leaves 2 and the points race leaves 1, so the
    // hunt and the endless night have to wait for another evening. With nothing new to try, no run
    // is used up by the first loop.
    const auto isOpen = [](Feature feature) { return LockGate::Of(feature).IsOpen(); };
    int left = runsADay_;
    for (int tries = 0; tries < 2 && left > 1; tries++)
        if (const int32_t next = NextLevel()) {
            TryNextLevel(next);
            left--;
        }
    const auto playAnother = [&](bool isPossible, const auto& play) {
        if (left <= 1 || !isPossible) return;
        play();
        left--;
    };
    // Boss rush on even days and racing on odd ones; while boss rush is still locked, racing may
    // take the even days too.
    const bool isBossDay = day_ % 2 == 0 && isOpen(Feature::BossRush);
    playAnother(isBossDay, [this] { PlayRace(BossRushController::Instance()); });
    playAnother(!isBossDay && isOpen(Feature::Racing), [this] { PlayRace(RacingController::Instance()); });
    const PointsRaceController& points = PointsRaceController::Instance();
    // Only while more than a day remains of the current race.
    playAnother(isOpen(Feature::Trophy) && points.GetCurrentRaceStage() == RaceStage::OnGoing &&
                    points.GetCurrentRaceRemainTime() > TimeUtility::DaySeconds,
                [this] { PlayRun("points race", true, [this] { errands_.Run("points race"); }); });
    playAnother(CanHunt(), [this] {
        PlayRun("hunt", false, [] { CatchMonsterActivityController::Instance().RequestStartFight(1); });
    });
    playAnother(day_ % 3 == 0, [this] { PlayEndlessNight(); });
    for (; left > 0; left--)
        PlayRun("known level", false, [=, this, level = BestPaidLevel()] {
            AdventureController::Instance().RequestStartFight(level, day_ * 10 + left);
        });
}

// The easiest that is open and not passed, unless it has beaten the player twice today.
int32_t DailyPlayer::NextLevel() const {
    const AdventureController& adventure = AdventureController::Instance();
    std::vector<const config::LevelDefine*> open = Levels();
    std::erase_if(open, [&](const config::LevelDefine* level) {
        return failedToday_.contains(level->ID) || !adventure.IsUnlocked(level->ID) ||
               adventure.IsLevelPassed(level->ID);
    });
    // Compares the first monster level of each; on a tie the level that comes first in the table
    // wins.
    const auto next = std::ranges::min_element(open, {}, [](const auto* level) { return level->MonsterLevel.Get(0); });
    // PlayRuns takes 0 as "nothing to try".
    return next == open.end() ? 0 : (*next)->ID;
}

// Levels not yet passed rank as -1, below passed ones without gold at 0, so an unpassed level is
// chosen only if none has been passed. It needs at least one level in the table, as the result is
// dereferenced directly.
int32_t DailyPlayer::BestPaidLevel() const {
    const auto gold = [](const config::LevelDefine* level) {
        if (!AdventureController::Instance().IsLevelPassed(level->ID)) return -1;
        for (const config::Goods& one : config::GoodsOf(level->GetGoodsType, level->GetGoodsID, level->GetGoodsNum))
            if (one.Type == config::GoodsType::Token && one.ID == static_cast<int32_t>(config::Token::Gold))
                return one.Num;
        return 0;
    };
    const std::vector<const config::LevelDefine*> levels = Levels();
    return (*std::ranges::max_element(levels, {}, gold))->ID;
}

void DailyPlayer::TryNextLevel(int32_t id) {
    AdventureController& adventure = AdventureController::Instance();
    const Ref<LevelData> level = adventure.GetLevelData(id);
    if (auto challenges = ChallengesFor(level->LevelDefine()); !challenges.empty()) {
        // The challenges are set, saved and settled before the run is requested, so that the fight
        // starts with them.
        level->SetCustomChallengeItemList(std::move(challenges));
        adventure.SaveChallengeData(id);
        game_.Settle();
    }
    Tries& tries = tries_[id];
    if (tries.runs++ == 0) tries.firstDay = day_;
    // Counts an evening once, however many tries it has: lastDay starts at 0 and days at 1, so the
    // first try counts and a second on the same day doesn't.
    if (std::exchange(tries.lastDay, day_) != day_) tries.evenings++;
    // As on the map, which shows the stars afterwards.
    RegionController::Instance().SetSelectedRegionID(level->RegionID());
    RegionController::Instance().SetDifficultyTypeDirty(level->RegionID(), level->LevelDefine().Difficulty);
    PlayRun("level " + NameOf(id), true, [&] { adventure.RequestStartFight(id, day_ * 10 + tries.runs); });
    if (adventure.IsLevelPassed(id)) {
        // Mentioned only for a level that took more than one try.
        const std::string effort = Format(" (try {0}, since day {1})", tries.runs, tries.firstDay);
        fallen_.push_back(Format("{0} on day {1}{2}", NameOf(id), day_, tries.runs == 1 ? "" : effort));
        return;
    }
    if (tries.runs % 2 == 0) failedToday_.insert(id);
    // Reported from the fourth evening on, and again after each further defeat.
    if (tries.evenings > LongestWall)
        Report(Format("a wall: {0} has stood for {1} evenings", NameOf(id), tries.evenings));
}

// The hardest that is open, one challenge harder after a success and easier after a defeat.
void DailyPlayer::PlayRace(BaseRacingController& race) {
    const config::LevelDefine* hardest = nullptr;
    // The last unlocked one wins, so this relies on the levels being listed from easy to hard.
    for (const config::LevelDefine* level : race.AllRacingLevels())
        if (race.IsUnlocked(level->ID)) hardest = level;
    if (!hardest || hardest->Modes.empty()) return;
    const int32_t id = hardest->ID;
    const int32_t count = hardest->Modes.Count();
    const bool isBossRush = hardest->PlayMode == config::PlayMode::BossRush;
    const auto today = TimeUtility::ToLocalDateTime(TimeUtility::GetLogicGameTime()).DayOfWeek();
    // For the boss rush, (today + 6) % 7 turns day 1 into 0 and day 0 into 6; with five modes,
    // both 5 and 6 give the last one, index 4. Races go round by their round number: with three
    // modes, rounds 1 and 4 both give index 0, and so does a round of 0.
    const int32_t mode = isBossRush ? hardest->Modes[std::min((static_cast<int32_t>(today) + 6) % 7, count - 1)]
                                    : hardest->Modes[std::max(0, RacingController::Instance().Round() - 1) % count];
    // A reference into the map, starting at 0 for a new race; the last line of this method stores
    // through it what the next race begins with.
    int32_t& challenge = challenges_[id];
    // Catches what the last result left out of range: a defeat at 0 leaves -1, which becomes 0
    // again, and a win at the cap is brought back to the cap.
    challenge = std::clamp(challenge, 0, race.ChallengeLevelCap(id));
    race.GetChallengeItemData(id).Level = challenge;
    race.RefreshChallengeSetting(id);
    const bool isWon = PlayRun(isBossRush ? "boss rush" : "race", true, [&] { race.StartFight(id, mode); });
    // Creates the entry with 0 even after a defeat, and only a win can raise it.
    double& best = records_["challenge of " + NameOf(id)];
    if (isWon) best = std::max<double>(best, challenge);
    records_["score of " + NameOf(id)] = race.MaxScore();
    challenge += isWon ? 1 : -1;
}

void DailyPlayer::PlayEndlessNight() {
    RegionController& map = RegionController::Instance();
    for (const config::RegionDefine& row : battle::ConfigData().Region) {
        const Ref<RegionData> region = map.GetRegionData(row.ID).Get();
        if (!region || !region->HasInfiniteMode() || !region->CheckInfiniteModeUnlocked()) continue;
        PlayRun("endless night", true, [&] { map.RequestInfiniteModeStartFight(region->InfiniteLevelID()); });
        records_["floors of the endless night"] = region->GetInfiniteModeReachedFloor();
        // One run only, in the first region whose endless mode is unlocked.
        return;
    }
}

// The run happens inside Try, and its failures are thrown, so one that can't start or doesn't end
// is given up without stopping the evening. The result stays false unless the run gets as far as
// its end.
bool DailyPlayer::PlayRun(const std::string& name, bool isFought, const std::function<void()>& start) {
    bool isWon = false;
    Try(name, [&] {
        game_.ReturnToHall(); // an offer may have opened
        engine::Settings::Instance().SkipStory = true;
        engine::Settings::Instance().PlayerNoHurt = !isFought;
        Sweeper sweeper;
        int frames = 0;
        // Called for each frame of the run: it moves the game by a thirtieth of a second, clears
        // monsters in a run that isn't fought, and now and then answers the windows that open when
        // a hero falls. The frames counted here also give the played minutes and the limit of the
        // endless mode.
        HeadlessRuns runs([&] {
            game_.Step(1.0 / 30);
            if (!isFought) sweeper.Act();
            if (++frames % FramesBetweenLooks == 0) AnswerFall();
        });
        if (isFought) runs.attention = Attention;
        start();
        game_.Settle();
        if (game_.Find("PopupDispatcher/BtnYes")) game_.Tap("PopupDispatcher/BtnYes"); // the heroes are too weak
        // Starting only sends a request, so the battle itself has to be seen before the run is
        // played.
        if (!game_.RunUntil([this] { return game_.IsInBattle(); }, 5)) throw std::runtime_error("doesn't start");
        // Has to happen inside the battle, because the account is taken from the data of the
        // running fight.
        if (isFought) KeepAccount();
        const bool isEndless = CurrentRun::Instance().PlayMode == config::PlayMode::Infinite;
        // An endless run is cut off after 10 minutes, more than 18000 frames; for other runs this
        // condition stays false and they must end by themselves.
        runs.Play([&] { return isEndless && frames > LongestEndlessRun * FramesAMinute; });
        runs_++;
        minutes_ += frames / FramesAMinute;
        isWon = AdventureController::Instance().IsPassed;
        won_ += isWon;
        // An endless run may still be in battle here and is then simply left; any other that is
        // has got stuck.
        if (game_.IsInBattle() && !isEndless) throw std::runtime_error("doesn't end: " + HeadlessRuns::Describe());
        LeaveRun();
    });
    // Outside of Try, so that a run that failed doesn't leave these settings on for what follows.
    engine::Settings::Instance().PlayerNoHurt = engine::Settings::Instance().SkipStory = false;
    return isWon;
}

// At the first fight of a day: daily at first, then every fifth day.
void DailyPlayer::KeepAccount() {
    constexpr int FirstDays = 7;
    // Writes on days 1 to 7, then on 10, 15, 20 and so on, if a file was named.
    if (accountsFile_.empty() || (day_ > FirstDays && day_ % 5 != 0)) return;
    // Later fights of the same day add nothing.
    if (!accounts_.empty() && accounts_.back().Day == day_) return;
    accounts_.push_back(battle::DailyAccount::Of(day_, *battle::RGDataManager::Instance().RGData));
    std::string text; // a day in each line
    // The whole file is written anew each time, so it is a complete JSON array even if the
    // simulation stops early. The first account opens the bracket and the others follow after a
    // comma and a line break.
    for (const battle::DailyAccount& account : accounts_) text += (text.empty() ? "[" : ",\n") + ToJson(account);
    WriteFile(accountsFile_, text + "]\n");
}

// Another hero goes on, or the fallen one gets up again, if that can be paid.
void DailyPlayer::AnswerFall() {
    // A message box is answered first and alone; whatever is behind it waits for the next look.
    if (game_.IsOpen("MessageBoxView")) return game_.Tap("MessageBoxView/btnYes");
    const bool isRelay = game_.IsOpen("RelaySelectionPopupView");
    if (!isRelay && !game_.IsOpen("ReviveSelectionPopupView")) return;
    game_.Tap(isRelay ? "BtnResurgence" : "BtnFodderRevive");
    if (game_.IsOpen("GeneralPurchasePopupView")) game_.Tap("GeneralPurchasePopupView/btnPurchase");
    // Still open after the purchase was tapped, so the price couldn't be paid: go back and give
    // up, by whichever button this window offers.
    if (game_.IsOpen("GeneralPurchasePopupView")) {
        game_.PressBack();
        game_.Tap(game_.Find("BtnAbandon") ? "BtnAbandon"
                  : isRelay                ? "BtnGiveUp"
                                           : "ReviveSelectionPopupView/FrameClose");
    }
    game_.Run(1);
}

// --- accounts

std::set<Ledger::Good> DailyPlayer::SavedGoods() {
    std::set<Ledger::Good> saved;
    for (const Ref<HeroData>& hero : AdventureController::BestHeroes()) {
        const auto steps = hero->HeroCfg()->AwakenID;
        // The number of awakenings done is also the index of the next: after two, steps[2] is the
        // third. A hero who has them all gets no row and is skipped.
        const auto next = static_cast<int32_t>(hero->AwakenedList.size());
        const auto row = next < steps.Count() ? battle::ConfigData().GetHeroAwakenByID(steps[next]) : nullptr;
        if (!row) continue;
        for (const config::Goods& one : config::GoodsOf(row->NeedGoodsType, row->NeedGoodsID, row->NeedGoodsNum))
            if (one.Type == config::GoodsType::Fodder) saved.emplace(one.Type, one.ID);
    }
    return saved;
}

DailyPlayer::Progress DailyPlayer::Measure() const {
    // Starts from a copy of the race and endless records, so that a better result there counts as
    // growth as well.
    Progress progress = records_;
    progress["sleep level"] = CharacterController::Instance().CharacterLv();
    progress["world level"] = CharacterController::Instance().WorldLv();
    progress["town customs"] = PublicTalentController::Instance().GetActivatedNum(TalentSizeFilter::All);
    for (const Ref<RetinueData>& one : RetinueController::Instance().GetAllRetinueData())
        progress["companions' steps"] += one->AscendID();
    for (const Ref<AfkProject>& project : AfkController::Instance().GetAfkProjects())
        progress["naps"] += project->Level;
    for (const Ref<HeroData>& hero : AdventureController::BestHeroes()) {
        const std::string name = hero->Name();
        progress[name] = hero->Level;
        progress[name + "'s power"] = AttributeUtility::GetHeroFightCapacity(hero->ID);
        progress[name + "'s talents"] = hero->ActiveTalentNum();
        progress[name + "'s awakenings"] = static_cast<double>(hero->AwakenedList.size());
        if (const Ref<Weapon> weapon = hero->CurEquippedWeapon()) {
            progress[name + "'s weapon"] = weapon->StrengthenLevel;
            progress[name + "'s weapon's step"] = weapon->AscendID;
            progress[name + "'s weapon's morph"] = weapon->MorphLv();
        }
        for (const Ref<SkillStone>& stone : hero->GetSkillStones()) {
            // A slot may be empty.
            if (!stone) continue;
            progress[name + "'s stones"] += stone->EnhanceLv;
            progress[name + "'s stones' steps"] += stone->AscendID;
            progress[name + "'s stones' morphs"] += stone->MorphLv();
        }
        for (const Ref<EquipData>& piece : hero->Equipments()) {
            progress[name + "'s gear"] += piece->StrengthenLv;
            progress[name + "'s gear's quality"] += piece->Lv;
        }
    }
    return progress;
}

void DailyPlayer::PrintWeek() {
    // (day_ + 6) / 7 rounds up, so day 7 is still week 1 and day 10 is in week 2. The counters are
    // set back to 0 in the same breath as they are printed.
    std::printf("\nweek %d, until day %d: %d runs, %d won, %.0f minutes in them\n  fell:", (day_ + 6) / 7, day_,
                std::exchange(runs_, 0), std::exchange(won_, 0), std::exchange(minutes_, 0));
    for (const std::string& level : fallen_) std::printf(" %s;", level.c_str());
    std::printf("%s\n  grew:", fallen_.empty() ? " nothing" : "");
    fallen_.clear();
    bool hasGrown = false;
    const Progress now = Measure();
    // Today's figures become the baseline of the next week, whether or not anything has grown.
    const Progress before = std::exchange(before_, now);
    for (const auto& [name, value] : now) {
        const auto old = before.find(name);
        // A figure that is new this week, such as that of a new hero, counts from 0.
        const double from = old == before.end() ? 0 : old->second;
        // Only increases are shown. A figure that fell, or stayed as it was, doesn't count as
        // growth.
        if (value <= from) continue;
        std::printf(" %s %.0f > %.0f;", name.c_str(), from, value);
        hasGrown = true;
    }
    std::printf("%s\n", hasGrown ? "" : " nothing");
    ledger_.PrintWeek();
    std::fflush(stdout);
    if (!hasGrown) Report("a week in which nothing grew");
}

} // namespace client
