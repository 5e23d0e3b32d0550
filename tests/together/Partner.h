// One player of a series of shared runs, in a process of its own. Fights with a computer player's inputs, and does
// everything else by taps.
#pragma once

#include "client/support/ShownRun.h"
#include "together/Plan.h"

#include <filesystem>
#include <memory>
#include <random>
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
    void WaitUntil(const std::function<bool()>& condition, std::string_view what);

    // In the run.
    void WatchRooms();
    void FightOn();
    void Suffer(const Incident& incident);
    void ComeBack(int seconds);
    void GiveUp();
    void AnswerWindows();
    bool IsShopping() const;
    void NotePromise(ui::Element& button);
    void CheckPromise();
    void TapSomething(std::string_view view);
    void TapUntilOpen(std::string_view path, NamedView view);
    void CheckProgress();
    void Pass(double seconds, bool plays);

    void EndRun();
    void CheckLog();
    void Tell(const std::string& text) const;
    void Fault(const std::string& text) const;
    int Below(size_t count) { return static_cast<int>(random_() % count); }

    const int seat_;
    const std::string serverUrl_;
    const std::filesystem::path folder_;
    std::mt19937 random_;
    std::unique_ptr<TestGame> game_;
    std::unique_ptr<RunPlayer> mind_; // exists during a run
    std::vector<Subscription> watching_;

    RunPlan plan_;
    int run_ = 0;
    std::string number_; // of the room
    int room_ = 0;       // of the run, counted from 1
    int doors_ = 0;      // reached in this room
    std::set<size_t> suffered_;
    std::string progress_;
    double secondsWithoutProgress_ = 0;
    struct {
        int32_t relic = 0; // 0: none
        size_t relicsBefore = 0;
    } promise_; // of a shop's row that was tapped
    bool isTiredOfWaiting_ = false;
    double windowTimer_ = 0;
    int windowTaps_ = 0;
};

} // namespace client
