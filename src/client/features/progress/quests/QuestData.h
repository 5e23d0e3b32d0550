// One quest of the player: its progress, its state and what its configuration row says. A quest without a row has no
// description, rewards or jump targets, and is locked.
#pragma once

#include "base/Object.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/List.h"
#include "config/enums/QuestState.h"
#include "network/HeartbeatRetry.h"

#include <optional>
#include <string>

namespace config {
struct QuestCondition;
struct QuestDefine;
enum class QuestOccasion : int32_t;
} // namespace config

namespace client {

class QuestData final : public Object {
public:
    // Like ChangeState, claims an automatic reward.
    QuestData(int32_t id, int32_t process, config::QuestState state);

    const int32_t ID;
    int32_t Process;
    // Of the current run.
    bool IsDp = false;
    bool IsFail = false;
    config::QuestState StateBeforeFight{};

    Maybe<const config::QuestDefine> QuestCfg() const { return define_; }
    config::QuestState State() const { return state_; }
    // A quest with AutomaticAward claims its reward when it becomes complete.
    void ChangeState(config::QuestState state);
    // Without side effects.
    void SetState(config::QuestState state) { state_ = state; }
    // The value measured in the current run for a quest that counts by replacement.
    int32_t DpProgressCount() const { return dpProgressCount_; }
    void SetDpProgressCount(int32_t count);

    bool IsUnlock() const;
    // The progress suffices, but the server hasn't completed the quest yet.
    bool NeedSyncProcess() const;
    bool IsCompletedAfterFight() const;

    std::string Desc() const;
    std::string GetDesc(bool needProcess) const;
    std::string QuestIcon() const;
    config::List<config::QuestOccasion> Occasions() const;
    config::QuestOccasion FailOccasion() const;
    const StuffData::Stuffs& GetRewards() const;
    StuffData::Stuffs GetJackpotRewards() const;
    config::List<config::UIJumpWnd> UIJumpWnds() const;
    bool CanJump() const { return !UIJumpWnds().empty(); }
    Maybe<const config::UIJumpWnd> FirstUIJumpWnd() const { return CanJump() ? UIJumpWnds().data() : nullptr; }
    std::string ToString() const override;

private:
    const config::QuestDefine& Row() const;
    void ClaimAutomaticReward();

    const config::QuestDefine* define_;
    config::QuestState state_{};
    int32_t dpProgressCount_ = 0;
    mutable std::optional<StuffData::Stuffs> rewards_;
    network::HeartbeatRetry claim_{Bind<&QuestData::ClaimAutomaticReward>(this)};
};

// Questions about quests that are counted inside a run (DP quests).
namespace QuestDataHelper {
// The condition that measures the quest's progress, or null.
Maybe<const config::QuestCondition> HaveToCountDpQuestProgress(const QuestData& quest);
// The condition about the current room of a quest that is done in one step, or null.
Maybe<const config::QuestCondition> IsDpCurRoomTypeQuest(const QuestData& quest);
// Done or failed.
bool IsDpQuestInvalid(const QuestData& quest);
bool IsDpQuest(const QuestData* quest);
// The quest needs a higher pressure value than the run has.
bool PPValueHide(const QuestData* quest, int32_t ppValue);
} // namespace QuestDataHelper

} // namespace client
