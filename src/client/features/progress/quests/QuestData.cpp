/*
 * Keeps one quest's progress and state next to its configuration row, and answers questions about
 * it for windows and for the run. State changes go through ChangeState, which starts the claim of
 * an automatic reward when the quest becomes complete; QuestController sends that claim, and a
 * failed one is planned again through claim_. The row is looked up once, in the constructor, and
 * may be missing, so the getters read it through Row() while the other code tests the pointer. The
 * helpers at the end inspect a quest's conditions without changing it.
 */
#include "client/features/progress/quests/QuestData.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/JackpotController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/run/FightSettlement.h"
#include "client/run/quests/RunQuestEvents.h"
#include "client/session/RefusalTips.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/DefineExtensions.h"
#include "config/Global.h"
#include "config/OrEmpty.h"
#include "config/enums/ItemChangeReason.h"
#include "config/records/GlobalDefine.h"
#include "config/records/QuestDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>

namespace client {

namespace {

// Returns the first condition that passes the test, in the order of the row. The result is null
// both for a quest without a row and for one where no condition matches, so callers can't tell
// these apart.
template <class Test>
Maybe<const config::QuestCondition> FindQuestCondition(const QuestData& quest, Test test) {
    if (!quest.QuestCfg()) return nullptr;
    const auto conditions = quest.QuestCfg()->Condition;
    const auto found = std::ranges::find_if(conditions, test);
    return found == conditions.end() ? nullptr : found;
}

} // namespace

QuestData::QuestData(int32_t id, int32_t process, config::QuestState state)
    : ID(id), Process(process), define_(battle::ConfigData().GetQuestByID(id)) {
    // Runs before the check of the row, which works because ChangeState reads AutomaticAward
    // through Row(). A quest that is created as Complete therefore claims at once.
    ChangeState(state);
    if (!define_) {
        GAME_ERROR("不存在的任务配置,ID为:{0}, exception: {1}", id, "the quest table has no such row");
        return;
    }
    // A covering quest takes over a measured value instead of adding to its count, so it needs a
    // condition that has QuestProgress set.
    const bool isCovering =
        define_->Result && define_->Result->InputValue1 == config::QuestResultValueType::CoverChange;
    if (isCovering && !QuestDataHelper::HaveToCountDpQuestProgress(*this))
        GAME_WARNING("配置为覆盖计数的任务,条件中没有任务进度,任务ID为:{0}", id);
}

const config::QuestDefine& QuestData::Row() const {
    return config::OrEmpty(define_);
}

void QuestData::ChangeState(config::QuestState state) {
    // A repeated state ends here, so a second Complete doesn't claim twice. The new state is
    // stored before the claim starts, because the failure callback compares against it.
    if (std::exchange(state_, state) == state) return;
    // A retry that was planned for the previous state must not fire in the new one.
    claim_.Stop();
    if (state == config::QuestState::Complete && Row().AutomaticAward) ClaimAutomaticReward();
}

void QuestData::ClaimAutomaticReward() {
    GAME_LOG_T("任务", "任务{0}完成后自动领奖, isDp: {1}", ID, IsDp);
    // Both callbacks hold a Ref, which keeps the quest alive until the answer arrives. IsDp is
    // read at that time, so a flag set after the claim was sent still counts.
    const auto onRewarded = [self = Ref<QuestData>(this)](int32_t, const StuffData::Stuffs& rewards) {
        if (self->IsDp) FightSettlement::Instance().AddDPReward(rewards);
    };
    QuestController::Instance().RequestRewardQuest(ID, onRewarded, [self = Ref<QuestData>(this)] {
        RefusalTips::LeaveOut();
        // The state may have moved on while the claim was under way; a retry is planned only if
        // there is still something to claim.
        if (self->state_ == config::QuestState::Complete) self->claim_.Plan();
    });
}

void QuestData::SetDpProgressCount(int32_t count) {
    // The new count is stored before the event, so listeners already read it. Setting the same
    // count again raises nothing.
    if (std::exchange(dpProgressCount_, count) != count)
        EventDispatcher::TriggerEvent(EventDef::DpProgressCountChanged, ID);
}

bool QuestData::IsUnlock() const {
    return define_ && LockGate::Of(*define_).IsOpen();
}

bool QuestData::NeedSyncProcess() const {
    // With a target of 5, a Process of 5 gives true and 4 gives false. Once the state leaves
    // Process the answer is false, whatever the count.
    return define_ && state_ == config::QuestState::Process && Process >= define_->CompleteQuestCondition;
}

bool QuestData::IsCompletedAfterFight() const {
    // Relies on the order of the QuestState values: everything before Complete counts as
    // unfinished.
    return state_ >= config::QuestState::Complete && StateBeforeFight < config::QuestState::Complete;
}

std::string QuestData::Desc() const {
    return LocalizedStr(Row().DecText);
}

std::string QuestData::GetDesc(bool needProcess) const {
    const int32_t target = Row().CompleteQuestCondition;
    // A target of 0 or 1 gets no counter. From Complete on the target stands in for Process, so a
    // quest with a target of 10 and a recorded 8 shows 10 of 10.
    if (!needProcess || target < 2) return Desc();
    return Desc() + LocalizedFormatStr(config::Global::Define()->DpProgressLoc,
                                       state_ >= config::QuestState::Complete ? target : Process, target);
}

std::string QuestData::QuestIcon() const {
    return UiFormatExtension::IconUrl(Row().QuestIcon);
}

config::List<config::QuestOccasion> QuestData::Occasions() const {
    return Row().Occasion;
}

config::QuestOccasion QuestData::FailOccasion() const {
    return Row().FailOccasion;
}

const StuffData::Stuffs& QuestData::GetRewards() const {
    // Built on the first call and kept, so the returned reference stays good as long as the quest
    // lives.
    if (!rewards_) rewards_ = StuffFactory::GenerateList(Row().GetGoodsType, Row().GetGoodsID, Row().GetGoodsNum);
    return *rewards_;
}

StuffData::Stuffs QuestData::GetJackpotRewards() const {
    StuffData::Stuffs rewards;
    // The lists are joined in the order of the row and not merged, so an item that two jackpots
    // show appears twice. Nothing is cached here.
    for (const int32_t jackpotID : Row().RandomReward) {
        const StuffData::Stuffs shown = JackpotController::Instance().GetShowDropStuffProtoList(jackpotID);
        rewards.insert(rewards.end(), shown.begin(), shown.end());
    }
    return rewards;
}

config::List<config::UIJumpWnd> QuestData::UIJumpWnds() const {
    return Row().UIJumpWnd;
}

std::string QuestData::ToString() const {
    const std::string target = define_ ? std::to_string(define_->CompleteQuestCondition) : "NULL";
    return Format("ID: {0}, Process: {1}/{2}, State: {3}", ID, Process, target, state_);
}

Maybe<const config::QuestCondition> QuestDataHelper::HaveToCountDpQuestProgress(const QuestData& quest) {
    return FindQuestCondition(quest, [](const config::QuestCondition& one) { return one.QuestProgress; });
}

Maybe<const config::QuestCondition> QuestDataHelper::IsDpCurRoomTypeQuest(const QuestData& quest) {
    if (!quest.QuestCfg() || quest.QuestCfg()->CompleteQuestCondition != 1) return nullptr;
    return FindQuestCondition(quest, [](const config::QuestCondition& one) {
        using enum config::QuestConditionType;
        const auto type = one.InputValue1;
        return type == RoomFightTime || type == RoomKillCount || type == GetDamageInCurrentRoom ||
               type == RoomCollectedCountWithLifeChanged || type == RoomUseSkillCount;
    });
}

bool QuestDataHelper::IsDpQuestInvalid(const QuestData& quest) {
    // A count that has reached the target is enough, even if the state is still Process: 3 of 3 is
    // done for the run before the server confirms it.
    return !quest.QuestCfg() || quest.State() > config::QuestState::Process || quest.IsFail ||
           quest.Process >= quest.QuestCfg()->CompleteQuestCondition;
}

bool QuestDataHelper::IsDpQuest(const QuestData* quest) {
    return quest && config::QuestDefineExtension::IsDpQuest(quest->QuestCfg());
}

bool QuestDataHelper::PPValueHide(const QuestData* quest, int32_t ppValue) {
    // One matching condition suffices. With a first constant of 20, a value of 15 hides the quest
    // and 20 shows it; a condition without constants hides nothing.
    return quest && FindQuestCondition(*quest, [ppValue](const config::QuestCondition& one) {
               return one.InputValue1 == config::QuestConditionType::PPValue && !one.InputConstSet.empty() &&
                      ppValue < one.InputConstSet[0].GetIntValue();
           });
}

} // namespace client
