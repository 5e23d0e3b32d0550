// A music run: the player has to answer each beat with the right command in time.
#pragma once

#include "battle/levels/BeatResult.h"
#include "battle/levels/modes/BeatLineNode.h"
#include "battle/levels/modes/RacingModeBase.h"

#include <set>
#include <string>

namespace config {
enum class BeatCommand : int32_t;
struct GameplayBeatDefine;
} // namespace config

namespace battle {

class GuideBehaviorTree;
enum class BeatOccasion : int32_t;

class BeatMode final : public RacingModeBase {
public:
    static constexpr config::Gameplay Gameplay = config::Gameplay::Beat;

    explicit BeatMode(const GameplayBeatDefine& define);
    ~BeatMode() override;
    void OnTick(FP deltaTime) override;
    void OnRoomLoaded(Room* room, bool hasDoneWaves) override;

    void StartBeatLine(); // also starts the music
    void StopBeatLine();
    void HandleCommand(BeatCommand cmd);
    void AddScore(int32_t score) { SetScore(Score() + score); }
    BeatResult GetResult() const;
    FP GetTimer() const { return timer_; }
    FP GetCountdown() const { return std::max(FP(0), totalTime_ - timer_); }
    std::string Bgm() const;
    // Returns true if the text consists of two integers separated by a comma, as in " 3, 12".
    static bool IsMatch(std::string_view text);

private:
    void LoadBeatLines();
    int32_t Score() const;
    void SetScore(int32_t score);
    void CreateActors(BeatLineNode& node) const;
    void JudgeCommand(BeatLineNode& node);
    void RiseJudgement(const BeatLineNode& node, BeatOccasion occasion) const;
    template <class... Args>
    void Log(std::string_view text, const Args&... args) const;

    const GameplayBeatDefine& define_;
    Ref<GuideBehaviorTree> tree_;
    std::vector<BeatLineNode> rollList_; // pending beats, in chart order
    bool started_ = false;
    FP totalTime_;
    FP timer_;
    BeatCommand currentCmd_{};
    bool hasCmd_ = false; // waiting for its beat
    FP cmdTime_ = -1;
    int32_t totalScore_ = 0;
    OrderedMap<int32_t, int32_t> hitCount_;
    OrderedMap<int32_t, int32_t> beatCount_;
    std::set<BeatCommand> enabledCmd_; // commands that the chart uses
};

} // namespace battle
