/*
 * Turns game events into quest progress and completed quests into rewards. Happened and CountFor
 * pass an event's facts to Count, which matches them against the quest's conditions and stores the
 * result through SetProgress; level quests enter through ReportRun instead. A quest without a
 * stored entry is read as a fresh one, so entries appear only on progress or explicit acceptance.
 * ClaimQuest then marks a completed quest as rewarded and leaves the granting to its caller. The
 * daily reset claims what was left, mails it and drops the entries, so that the quests start
 * again.
 */
#include "sandbox/rules/Quests.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/Commands.h"
#include "sandbox/Gateway.h"
#include "sandbox/rules/Activities.h"
#include "sandbox/rules/BattlePass.h"
#include "sandbox/rules/Draws.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Mail.h"
#include "sandbox/rules/Privileges.h"
#include "sandbox/rules/Unlocks.h"

#include "config/DefineExtensions.h"
#include "config/enums/ConditionOperator.h"
#include "config/enums/QuestResultValueType.h"
#include "config/enums/QuestType.h"
#include "config/enums/RefreshType.h"
#include "config/records/LevelDefine.h"
#include "config/records/PiggyBankDefine.h"
#include "config/records/QuestActivityDefine.h"
#include "config/records/QuestColDefine.h"
#include "config/records/QuestDefine.h"
#include "config/records/QuestGuideDefine.h"
#include "config/records/RegionDefine.h"
#include "config/records/WorldGrowDefine.h"

#include <algorithm>

namespace sandbox {

using config::QuestConditionType;
using config::QuestDefine;
using config::QuestOccasion;

// Keeps one entry per id. Storing an entry also makes the quest count as accepted, whatever its
// unlock condition says.
void SetQuest(Account& account, const QuestInfo& quest) {
    auto& quests = account.Change<QuestData>().Quests;
    const auto found = std::ranges::find(quests, quest.Id, &QuestInfo::Id);
    if (found == quests.end())
        quests.push_back(quest);
    else
        *found = quest;
}

namespace {

// The pointer leads into the stored list, so don't keep it across SetQuest or DropQuest, which can
// move the entries. QuestOf returns a copy instead.
const QuestInfo* FindQuest(Account& account, int32_t id) {
    const auto& quests = account.Get<QuestData>().Quests;
    const auto found = std::ranges::find(quests, id, &QuestInfo::Id);
    return found == quests.end() ? nullptr : &*found;
}

// Quests of piggy banks and world levels are activated individually.
bool IsOffered(int32_t id) {
    return Contains(Tables().PiggyBank, id, &config::PiggyBankDefine::Quest) ||
           Contains(Tables().WorldGrow, id, &config::WorldGrowDefine::QuestID);
}

// The same filter on type and column id appears in QuestsOfToday and in the daily reset. The three
// must agree, or a quest could be offered without ever being restarted.
bool IsDaily(int32_t id) {
    return std::ranges::any_of(Tables().QuestCol, [&](const config::QuestColDefine& col) {
        return col.Type == config::QuestType::Daily && col.ID < 200 && col.QuestID.Contains(id);
    });
}

bool IsAccepted(Account& account, const QuestDefine& quest) {
    // A stored entry decides before all other checks, so a quest that has begun stays accepted
    // even if its condition no longer holds.
    if (FindQuest(account, quest.ID)) return true;
    if (IsOffered(quest.ID)) return false;
    // A daily quest without an entry can only start on a day when the rotation offers it.
    if (IsDaily(quest.ID) && !Contains(QuestsOfToday(account), quest.ID)) return false;
    return IsUnlocked(account, quest.UnlockCondition, quest.UnlockConditionOperation);
}

bool Compare(const config::QuestCondition& condition, int64_t value) {
    const auto& constants = condition.InputConstSet;
    const auto is = [&](const config::ValueType& constant) { return constant.GetIntValue() == value; };
    // Ordered comparisons use only the first constant, or 0 if there is none.
    const int64_t first = constants.empty() ? 0 : constants[0].GetIntValue();
    using enum config::ConditionOperator;
    switch (condition.Operator) {
    case Greater: return value > first;
    case GreaterOrEqual: return value >= first;
    case Less: return value < first;
    case LessOrEqual: return value <= first;
    case ClosedInterval:
        return value >= condition.LeftEndpoint.GetIntValue() && value <= condition.RightEndpoint.GetIntValue();
    case NotEqual:
    // Unequal to all constants, so an empty list holds for every value. The default case below is
    // the opposite: equal to at least one, so an empty list never holds.
    case IsNot: return std::ranges::none_of(constants, is);
    default: return std::ranges::any_of(constants, is);
    }
}

// Whether an event counts for the quest, and by how much.
struct Counting {
    bool counts;
    // Added to the progress, or for CoverChange quests the new progress itself.
    int64_t num;
};
Counting CountFacts(const QuestDefine& quest, std::initializer_list<Fact> facts) {
    if (!quest.Result) return {false, 0};
    // ConditionRelation true means that all conditions must hold, so the result starts as true;
    // otherwise one is enough and it starts as false. A quest without conditions counts every
    // event. The amount is the configured constant unless a progress condition replaces it.
    Counting result{quest.Condition.empty() || quest.ConditionRelation, quest.Result->InputConst1};
    for (const config::QuestCondition& condition : quest.Condition) {
        // Finds the fact of the kind that the condition asks for. An InputValue2 of 0 accepts any
        // Of; otherwise, for example, the token's id must match too.
        const Fact* fact = std::ranges::find_if(facts, [&](const Fact& one) {
            return one.What == condition.InputValue1 &&
                   (condition.InputValue2.Value == 0 || condition.InputValue2.GetIntValue() == one.Of);
        });
        const bool isKnown = fact != facts.end();
        // Partial progress towards a target value is shown too.
        const bool covers = quest.Result->InputValue1 == config::QuestResultValueType::CoverChange;
        // A condition without a matching fact fails, and isKnown must be tested first because fact
        // then points past the end. For a CoverChange quest the progress condition holds with any
        // value: if the target is level 10 and the fact says 7, the quest shows 7 of 10.
        const bool holds = isKnown && ((condition.QuestProgress && covers) || Compare(condition, fact->Value));
        if (holds && condition.QuestProgress) result.num = fact->Value;
        result.counts = quest.ConditionRelation ? result.counts && holds : result.counts || holds;
    }
    return result;
}

// Returns whether this completed the quest.
bool SetProgress(Account& account, const QuestDefine& quest, int64_t progress) {
    QuestInfo info = QuestOf(account, quest.ID);
    // Progress only rises, and only while the quest is in Process. A lower or equal value is
    // ignored, so completed and rewarded quests can't be completed again.
    if (info.Stats != QuestStatusType::Process || progress <= info.Process) return false;
    // Limited to the target before the conversion to 32 bits: 12 towards a target of 10 is stored
    // as 10, and the quest is completed.
    info.Process = static_cast<int32_t>(std::min<int64_t>(progress, quest.CompleteQuestCondition));
    const bool isDone = progress >= quest.CompleteQuestCondition;
    if (isDone) info.Stats = QuestStatusType::Completed;
    SetQuest(account, info);
    return isDone;
}

// Returns whether this completed the quest.
bool Count(Account& account, const QuestDefine& quest, std::initializer_list<Fact> facts) {
    const Counting counting = CountFacts(quest, facts);
    if (!counting.counts || !IsAccepted(account, quest)) return false;
    // Result can be read here because CountFacts never counts a quest without one.
    const bool covers = quest.Result->InputValue1 == config::QuestResultValueType::CoverChange;
    // With 3 stored and an amount of 2, an adding quest moves to 5. A CoverChange quest gets 2,
    // which SetProgress ignores as it is below 3.
    const int64_t before = covers ? 0 : QuestOf(account, quest.ID).Process;
    return SetProgress(account, quest, before + counting.num);
}

// Reports a completed level quest to the quests that count the stars of its region and difficulty.
void TellOfErrand(Account& account, int32_t quest) {
    for (const config::LevelDefine& level : Tables().Level)
        if (level.DPQuestID.Contains(quest))
            for (const config::RegionDefine& region : Tables().Region)
                if (region.LevelID.Contains(level.ID))
                    Happened(account, QuestOccasion::CompleteDPQuest,
                             {{QuestConditionType::RegionID, region.ID},
                              {QuestConditionType::Difficulty, static_cast<int32_t>(level.Difficulty)}});
}

// Restarts a quest. An unclaimed reward is added to `left`, to be sent by mail, and counts like a claimed one.
void Restart(Account& account, int32_t quest, GoodsList& left) {
    // Claiming has to come before dropping, which deletes the state that says whether a reward is
    // due. Quests that aren't completed yield nothing and just lose their progress.
    if (const auto reward = ClaimQuest(account, quest)) {
        std::ranges::copy(*reward, std::back_inserter(left));
        CountActivityQuest(account, quest);
    }
    DropQuest(account, quest);
}

} // namespace

std::optional<GoodsList> ClaimQuest(Account& account, int32_t id) {
    const auto config = Tables().GetQuestByID(id);
    QuestInfo quest = QuestOf(account, id);
    if (!config || quest.Stats != QuestStatusType::Completed) return std::nullopt;
    // Once this is stored, a second claim returns nothing. The caller must therefore grant the
    // returned goods, or they are lost.
    quest.Stats = QuestStatusType::Rewarded;
    SetQuest(account, quest);
    GoodsList reward = GoodsOf(config->GetGoodsType, config->GetGoodsID, config->GetGoodsNum);
    const bool isDaily = IsDaily(id);
    // Only character experience from daily quests is raised. Random rewards are appended
    // afterwards and stay as drawn.
    for (Goods& one : reward)
        if (isDaily && one.Type == GoodsType::Token && one.ID == static_cast<int32_t>(Token::CharacterExp))
            one.Num = Raised(account, one.Num, config::Privilege::DailyQuestAddCharacterExpRate);
    for (const int32_t jackpot : config->RandomReward)
        std::ranges::copy(Draw(account, jackpot), std::back_inserter(reward));
    // This also applies to rewards claimed by the daily reset.
    if (isDaily) AddPassExp(account, 1);
    return reward;
}

QuestInfo QuestOf(Account& account, int32_t id) {
    const QuestInfo* info = FindQuest(account, id);
    // Returns a copy, so a change takes effect only through SetQuest.
    return info ? *info : QuestInfo{.Id = id};
}

void AcceptQuest(Account& account, int32_t id) {
    // An id of 0 stands for "no quest" in tables such as WorldGrow. An existing entry is left
    // alone, so accepting twice doesn't reset progress.
    if (id != 0 && !FindQuest(account, id)) SetQuest(account, {.Id = id});
}

bool HasQuest(Account& account, int32_t id) {
    // Asks for a stored entry only. A quest that is active from the start but has no progress yet
    // gives false here.
    return FindQuest(account, id) != nullptr;
}
void DropQuest(Account& account, int32_t id) {
    if (FindQuest(account, id))
        std::erase_if(account.Change<QuestData>().Quests, [&](const QuestInfo& one) { return one.Id == id; });
}

// Each column offers one quest a day, in rotation.
std::vector<int32_t> QuestsOfToday(Account& account) {
    std::vector<int32_t> quests;
    const int64_t today = Clock::DayOf(Clock::Seconds());
    // The day number picks the quest: in a column of three, day 100 gives index 100 % 3 = 1, the
    // second quest. Empty columns are skipped before the division by their size.
    for (const config::QuestColDefine& col : Tables().QuestCol)
        if (col.Type == config::QuestType::Daily && col.ID < 200 && !col.QuestID.empty() &&
            IsUnlocked(account, col.UnlockCondition, col.UnlockConditionOperation))
            quests.push_back(col.QuestID[today % col.QuestID.Count()]);
    return quests;
}

int32_t StarsOf(Account& account) {
    int32_t stars = 0;
    for (const config::LevelDefine& level : Tables().Level)
        for (const int32_t quest : level.DPQuestID) stars += QuestOf(account, quest).Stats != QuestStatusType::Process;
    return stars;
}

bool CountFor(Account& account, int32_t id, QuestOccasion occasion, std::initializer_list<Fact> facts) {
    const auto quest = Tables().GetQuestByID(id);
    // Unlike Happened, this doesn't ask IsQuestHeld. The quest must still be accepted and list the
    // occasion; an unknown id gives false.
    return quest && quest->Occasion.Contains(occasion) && Count(account, *quest, facts);
}

std::vector<int32_t> Happened(Account& account, QuestOccasion occasion, std::initializer_list<Fact> facts) {
    std::vector<int32_t> completed;
    // The result holds only quests that this very event completed, not those completed earlier.
    for (const QuestDefine& quest : Tables().Quest)
        if (quest.Occasion.Contains(occasion) && IsQuestHeld(account, quest.ID) && Count(account, quest, facts))
            completed.push_back(quest.ID);
    return completed;
}

void ReportRun(Account& account, int32_t id, int32_t progress) {
    const auto quest = Tables().GetQuestByID(id);
    if (!quest || !config::QuestDefineExtension::IsDpQuest(quest) || !IsAccepted(account, *quest) ||
        !IsQuestHeld(account, id))
        return;
    // The progress is the run's total, not an addition: after a run with 2, a run with 1 changes
    // nothing. Other quests hear of it only at the moment of completion, so repeating a finished
    // level doesn't count again.
    if (SetProgress(account, *quest, progress)) TellOfErrand(account, id);
}

NEW_DAY(Quests) {
    GoodsList left;
    // Restarts the quests of all daily columns, not just those of the previous day's rotation.
    for (const config::QuestColDefine& col : Tables().QuestCol)
        if (col.Type == config::QuestType::Daily && col.ID < 200)
            for (const int32_t quest : col.QuestID) Restart(account, quest, left);
    for (const config::QuestActivityDefine& activity : Tables().QuestActivity)
        if (activity.RefreshType.Contains(config::RefreshType::Daily_4))
            for (const int32_t id : activity.QuestColID)
                if (const auto col = Tables().GetQuestColByID(id))
                    for (const int32_t quest : col->QuestID) Restart(account, quest, left);
    // All unclaimed rewards go into one mail.
    if (!left.empty()) SendMail(account, config::MailType::DailyQuest, left);
    // Must follow the restarts, which would otherwise delete the progress that this login brings.
    // Without facts, only quests without conditions can count it.
    Happened(account, QuestOccasion::DailyLoginOnce);
}

// Sends the portraits and frames that a quest has been given since the player claimed it.
ON_CONNECT(Quests) {
    const auto isMissing = [&](const Goods& one) {
        // Goods other than portraits and frames are treated as kept, so they are never sent again.
        const auto& own = account.Get<StuffCollection>().Character.OrEmpty();
        const bool isKept = one.Type == GoodsType::CharacterPortrait      ? own.OwnPortrait.Contains(one.ID)
                            : one.Type == GoodsType::CharacterAvatarframe ? own.OwnAvatarFrame.Contains(one.ID)
                                                                          : true;
        // A picture waiting in an unclaimed mail isn't owned yet. Without this check, each
        // connection would send another one.
        return !isKept && !IsInMail(account, one.Type, one.ID);
    };
    GoodsList missing;
    for (const QuestInfo& quest : account.Get<QuestData>().Quests)
        if (const auto config = Tables().GetQuestByID(quest.Id); config && quest.Stats == QuestStatusType::Rewarded)
            std::ranges::copy_if(GoodsOf(config->GetGoodsType, config->GetGoodsID, config->GetGoodsNum),
                                 std::back_inserter(missing), isMissing);
    if (!missing.empty())
        SendMail(account, {"画像画好了", "Your Picture Is Ready"},
                 {"你早就该得到它。颜料干得慢。", "You earned it long ago. The paint was slow to dry."}, missing);
}

ANSWER(InitGameQuestData) {
    auto& quests = reply.QuestData.Make().Quests;
    // Accepted quests without an entry are sent too, with their default state.
    for (const QuestDefine& quest : Tables().Quest)
        if (IsAccepted(account, quest)) quests.push_back(QuestOf(account, quest.ID));
    return Code::Success;
}

ANSWER(SyncQuest) {
    auto& quests = reply.QuestData.Make().Quests;
    // Unknown ids and quests that aren't accepted are left out without an error.
    for (const int32_t id : request.Ids)
        if (const auto quest = Tables().GetQuestByID(id); quest && IsAccepted(account, *quest))
            quests.push_back(QuestOf(account, id));
    return Code::Success;
}

ANSWER(RewardQuest) {
    // Quests that can't be claimed are skipped, and so is an id that is repeated in the request,
    // since the first claim changed its state. The goods are listed per quest.
    for (const int32_t id : request.Ids)
        if (const auto reward = ClaimQuest(account, id)) {
            Give(account, *reward, reply.Stuffs[id].StuffList_);
            CountActivityQuest(account, id);
        }
    return Code::Success;
}

// Returns the quests that are newly unlocked.
ANSWER(TryUnlockQuestGuide) {
    for (const config::QuestGuideDefine& guide : Tables().QuestGuide) {
        if (FindQuest(account, guide.QuestID) ||
            !IsUnlocked(account, guide.UnlockCondition, guide.UnlockConditionOperation))
            continue;
        AcceptQuest(account, guide.QuestID);
        // The reply names the guide's id, not the quest's. Guides whose quest already has an entry
        // were skipped above, so each is reported once.
        reply.Ids.push_back(guide.ID);
    }
    return Code::Success;
}

ANSWER(TryUnlockWorldQuest) {
    const GlobalData& global = account.Get<GlobalData>();
    const auto next = Tables().GetWorldGrowByID(global.WorldLv + 1);
    // World quests make no progress until they have an entry, and GrowWorld waits for their
    // completion. AcceptQuest ignores a level without a quest.
    if (next && global.CharacterLv >= next->UnlockNeedCharacterLv) AcceptQuest(account, next->QuestID);
    return Code::Success;
}

COMMAND(quest, "PLAYER ID STATE   sets a quest's state: Process, Completed or Rewarded") {
    Account& account = PlayerIn(arguments);
    const auto id = static_cast<int32_t>(arguments.Number());
    const auto state = base::ParseEnum<QuestStatusType>(arguments.Word());
    const auto quest = Tables().GetQuestByID(id);
    if (!quest || !state) throw base::ArgumentException("there is no such quest, or state");
    // Writes the state directly, without SetProgress: no event is reported, and Rewarded gives no
    // goods. Completed and Rewarded get full progress to match their state.
    SetQuest(
        account,
        {.Id = id, .Process = *state == QuestStatusType::Process ? 0 : quest->CompleteQuestCondition, .Stats = *state});
    account.Push(MessageID::DevSyncGameData, "");
    return "";
}

} // namespace sandbox
