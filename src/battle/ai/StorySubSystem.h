// Plays the stories of a room. The room's record assigns behaviour trees to points in the room's timeline. Some of them
// block the battle and play between an opening and a closing tree that all rooms share; others play in parallel.
#pragma once

#include "battle/shell/GameSystemBase.h"

#include <set>
#include <string>
#include <vector>

namespace battle {

class GuideBehaviorTree;
struct NPCProto;

// The state of the trees that block the battle.
enum class StoryStageInternalState : int32_t {
    None,
    After1, // the opening tree plays
    Story,
    After2, // the closing tree plays
};
BASE_ENUM(StoryStageInternalState, None, After1, Story, After2)

class StorySubSystem final : public GameSystemBase {
public:
    static constexpr SubSytemType Type = SubSytemType::Story;

    StoryStageInternalState InternalState = StoryStageInternalState::None;

    StorySubSystem();
    ~StorySubSystem() override;
    void Initialize() override;
    void OnTick(FP deltaTime) override;

    // Adds a friend that appears when the story ends.
    void AddNpc(Ref<NPCProto> npc);
    bool AreAllTreesDone() const;
    bool HasBlockedTrees() const;
    // Returns true if the room's story is for the current hero.
    bool IsPlayerMatched() const;

private:
    using Trees = std::vector<Ref<GuideBehaviorTree>>;

    void OnRoomLoading(Room* room, bool hasDoneWaves, bool continueWithBP);
    void OnRoomWaveCleaned(Room* room, int32_t waveIndex, int32_t totalWave);
    void OnSkillConstructed(Skill* skill);
    void OnStoryEvent(RoomTimeline point, int32_t argument);
    void OnStoryChoice(int32_t choiceIndex);
    void OnDialogSentenceEnd();
    void OnNarrationEnd();
    void OnPlayerBeCollected();
    void OnGameEnd();
    void OnPlayerRoleSwitch(PlayerCreature* player);

    template <class Call>
    void ForRunningTrees(Call&& call);
    void TriggerEvent(RoomTimeline point, int32_t argument);
    void DelayEvent(RoomTimeline point, int32_t argument);
    static Ref<GuideBehaviorTree> CreateTree(bool isBlocked);
    static Ref<GuideBehaviorTree> StartTree(bool isBlocked, const std::string& behavior);
    void UpdateNoneBlockedTrees();
    void UpdateBlockedTrees();
    void BlockTreeDone();
    void Summon();
    void ResetSettings();
    void CleanAll();

    Trees noneBlockedRuningTrees_;
    Trees blockedRunningTrees_;
    Trees delayedTrees_; // wait for the end of the opening tree
    std::vector<Ref<NPCProto>> storyCreatedNpcs_;
    Ref<Room> room_;
    std::set<size_t> triggerFlags_; // indices of the room's entries that have been played
    RoomTimeline roomTimeline_{};   // of the blocking story, whose closing tree hasn't played yet
    bool hasEventDelaying_ = false;
};

} // namespace battle
