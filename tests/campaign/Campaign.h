// Plays the game from a new account through the UI. It follows the tutorial's pointer, closes windows that open by
// themselves, and otherwise starts the next level. A bot plays the battles.
#pragma once

#include "client/support/Errands.h"
#include "client/support/TestGame.h"

#include <map>
#include <string>
#include <vector>

namespace client {

// What the player has reached so far. The campaign that is killed (Kills.h) keeps it outside the client's process.
struct Reached {
    int starts = 0;
    int faults = 0;
    int passedLevels = 0;
    int characterLevel = 0;
    int heroLevels = 0;
    int runLevel = 0; // 0 between the runs
    int savedFloor = -1;
    int settledRuns = 0;
};

// Prints the windows that open by themselves when a player who has played for weeks logs in.
bool HasFewWindowsAtLogin();

class Campaign {
public:
    // If a folder is given, saves a picture of each step between runs.
    Campaign(Reached& reached, const TestGameOptions& options, std::string folder = {});

    // The levels on the way to the last boss: those of all regions, the harder ones last.
    static const std::vector<int32_t>& Levels();
    // Returns whether that many levels were passed; 0: all of them, and each feature must have been used.
    bool Play(int levels);

private:
    int PassedLevels() const;
    void Tell(const std::string& milestone);
    void TakePicture();
    void Report(const std::string& fault);
    void Remember();
    void CheckNothingIsLost();
    void PlayRun();
    void AnswerRunViews();
    void TapResult();
    void TakeStepOrWait();
    void TakeStep();
    void SleepOverNight();
    void TapBelowCards();
    void ClaimRaceRewards();
    std::string TitleOfShow() const;
    bool FollowTutorial();
    bool IsHallQuiet();
    void CountWindows(std::string_view since);
    void GrowHeroes();
    static int32_t WeakestThatCanGrow();
    void SelectHero(int32_t id, std::string_view tab);
    void OpenRegion(int32_t region);
    void FillChallenge();
    void StartNextLevel();
    void CheckLog();
    std::string Tries() const;

    Reached& reached_;
    TestGame game_;
    std::string folder_;
    int pictures_ = 0;
    double seconds_ = 0; // in game time
    std::string lastTarget_;
    int repeats_ = 0;
    int tutorialSteps_ = 0;
    bool hasSlept_ = true;      // since the last level was passed
    bool hasSeenNight_ = false; // since the last run, like the next
    bool hasGrown_ = false;
    bool hasRunErrands_ = false;
    Errands errands_{game_, [this](const std::string& milestone) { Tell(milestone); }, [this] { TakePicture(); }};
    int levelsAtLastDots_ = -1;
    std::vector<std::string> windows_; // that opened by themselves since the last run or night
    std::map<int32_t, int> tries_;     // by main level
};

} // namespace client
