// One player of a series of shared runs, in a process of its own: finds the others, plays, suffers what the plan has
// for the run, and goes home.
#pragma once

#include "base/Subscription.h"
#include "client/support/TestGame.h"
#include "together/Hands.h"
#include "together/Journal.h"
#include "together/Plan.h"
#include "together/ScreenCheck.h"

#include <chrono>
#include <filesystem>
#include <memory>
#include <set>
#include <string>
#include <vector>

namespace client {

class Partner {
public:
    // `folder` is shared by all players: the creator leaves the rooms' numbers there.
    Partner(int seat, uint32_t seed, std::string serverUrl, std::filesystem::path folder);
    void Play(const std::vector<RunPlan>& plans);

private:
    void StartProgram(TestAccount account);
    void PlayRun(const RunPlan& plan);

    // The way into the run.
    void Meet(const RunPlan& plan);
    void MeetIn(const std::string& file, bool isDuel, int players);
    void Join(const std::string& room);
    void OpenRooms(bool isDuel);
    void WaitUntil(const std::function<bool()>& condition, std::string_view what, int minutes = 2);

    // In the run.
    void WatchRooms();
    void FightOn();
    void Suffer(const Incident& incident);
    void ComeBack(int seconds);
    void GiveUp();
    void TapUntilOpen(std::string_view path, NamedView view);
    void TakeTheStick(int32_t playerIndex);
    void CutConnection(int seconds, bool onlyBattle);
    void CheckProgress(double frame);
    void Pass(double seconds, bool plays);

    void EndRun();
    void CheckLog();

    const int seat_;
    const uint32_t seed_;
    const std::string serverUrl_;
    const std::filesystem::path folder_;
    Journal journal_;
    std::unique_ptr<TestGame> game_;
    std::unique_ptr<Hands> hands_; // exist during a run
    std::unique_ptr<ScreenCheck> screen_;
    std::vector<Subscription> watching_;

    RunPlan plan_;
    int run_ = 0;
    std::string number_; // of the room
    int room_ = 0;       // of the run, counted from 1
    int doors_ = 0;      // reached in this room
    std::set<size_t> suffered_;
    std::string progress_;
    double secondsWithoutProgress_ = 0;
    bool isTiredOfWaiting_ = false;
    int secondsToLose_ = 0; // the length of the outage that begins with the next decision
    std::chrono::steady_clock::time_point lastFrame_;
};

} // namespace client
