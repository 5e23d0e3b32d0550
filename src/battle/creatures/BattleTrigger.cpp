/*
 * Decides when a creature's trigger fires and runs its results. Occasions enter through Trigger
 * from outside, or from InitTrigger and OnTick for ByUpdate, and pass through the limits, the odds
 * and the conditions. A trigger that passes them goes straight to Execute or waits in delayed_
 * until OnTick finds it due. While an occasion is handled, context_ holds its input for the
 * conditions and results. Results can raise further triggers, so state shared through
 * Context::Local tracks how deeply they are nested. InitTrigger has to run before the other
 * methods, because they read config and context_.
 */
#include "battle/creatures/BattleTrigger.h"

#include "base/Context.h"
#include "base/Logger.h"
#include "base/math/FPMath.h"
#include "battle/buffs/Buff.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/BattleTriggerContext.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillDataWrapper.h"
#include "battle/util/GameUtils.h"
#include "config/enums/SkillSlot.h"
#include "config/enums/TriggerOccasion.h"
#include "config/records/RoleDefine.h"
#include "config/records/TriggerDefine.h"
#include "engine/core/Actor.h"
#include "engine/shell/Settings.h"

#include <algorithm>
#include <set>

namespace battle {

namespace {

constexpr float AlwaysForSkills = 999; // odds above this skip the draw for skill occasions

// Tests a range, so it depends on the order of the enumerators: a value placed between
// SkillProcessingBegin and SkillProcessingShield counts as a skill occasion and needs a skill in
// its input.
bool IsOfSkills(TriggerOccasion occasion) {
    return occasion >= TriggerOccasion::SkillProcessingBegin && occasion <= TriggerOccasion::SkillProcessingShield;
}

// Only damage and healing keep their input until delayed results are due.
bool IsOfLife(TriggerOccasion occasion) {
    return occasion == TriggerOccasion::BeforeSelfHPChange || occasion == TriggerOccasion::AfterSelfHPChange;
}

// Triggers are paused while the player is occupied with something else, and during music mode.
bool IsStandingStill() {
    // Only OnTick asks this, so cooldowns and delays stand still meanwhile, while occasions raised
    // through Trigger are still handled.
    return GameEnvironment::Status() == GameStatus::Performance || GameEnvironment::IsInStoryState() ||
           GameEnvironment::InteractingWithKeeper() ||
           (GameEnvironment::Mode() == GameMode::Game && GameUtils::IsBeatMode());
}

// The scope in which a trigger's results are executed. Faulty table rows can trigger themselves, through other
// creatures or newly created triggers, so the recursion is limited for the whole battle.
class RunningResults {
public:
    explicit RunningResults(int32_t triggerID) : outerID_(std::exchange(state_.triggerID, triggerID)) {
        // The error is logged once per outermost call. Depth 17 sets isTooDeep, and from then on
        // the exchange returns true, so deeper or later scopes stay quiet until the depth is back
        // at 0.
        if (++state_.depth <= MaxDepth || std::exchange(state_.isTooDeep, true)) return;
        GAME_ERROR("The results of trigger {0} raise each other without end.", triggerID);
    }
    ~RunningResults() {
        // Restores the ID of the enclosing results, so that triggers they create afterwards are
        // charged to the right row.
        state_.triggerID = outerID_;
        if (--state_.depth == 0) state_.isTooDeep = false;
    }
    RunningResults(const RunningResults&) = delete;
    RunningResults& operator=(const RunningResults&) = delete;

    bool AreEndless() const { return state_.isTooDeep || state_.silenced.contains(state_.triggerID); }

    // Limits rows that keep creating triggers: new triggers react to the next occasion too, so the row that creates too
    // many is disabled for the rest of the battle.
    static void NoteNewTrigger(const BattleTrigger& made) {
        // Blames the row whose results are running, not the row of the new trigger. At depth 0 no
        // results are running, so triggers added by other means are never charged. The insert
        // succeeds once per row, which keeps the error from repeating.
        State& state = Context::Local<State>();
        if (state.depth == 0) return;
        const auto copies = std::ranges::count(made.owner->GetTriggers(), made.config, &BattleTrigger::config);
        if (copies < MaxCopies || !state.silenced.insert(state.triggerID).second) return;
        GAME_ERROR("The results of trigger {0} make triggers without end.", state.triggerID);
    }

private:
    static constexpr int32_t MaxDepth = 16;
    static constexpr int32_t MaxCopies = 1000; // per row and creature, including triggers removed in this occasion
    struct State {
        int32_t triggerID = 0; // of the innermost results
        int32_t depth = 0;
        bool isTooDeep = false; // until the outermost call returns
        std::set<int32_t> silenced;
    };
    State& state_ = Context::Local<State>();
    const int32_t outerID_;
};

} // namespace

BattleTrigger::BattleTrigger() = default;
BattleTrigger::~BattleTrigger() = default;

void BattleTrigger::OnInit() {
    Component::OnInit();
    owner = actor->GetComponent<BattleCreature>();
}

void BattleTrigger::InitTrigger(TriggerSourceType source, int32_t uniqueID, const TriggerDefine* cfg,
                                SkillLimits limits) {
    config = cfg;
    sourceType = source;
    sourceUniqueID = uniqueID;
    skillLimits_ = limits;
    LogChange("Created");
    Record(LogRecordType::GenTrigger);
    RunningResults::NoteNewTrigger(*this);

    // Starting with a full timer makes the trigger ready at once instead of after its first
    // cooldown.
    cooldown_ = config->TriggerCD;
    timer_ = cooldown_;
    context_ = std::make_unique<BattleTriggerContext>(*this);
    // If the parameters are invalid, the trigger stays on the creature, but Trigger refuses every
    // occasion.
    conditionValid_ = CheckConditionsParamsValid();
    if (!conditionValid_) {
        GAME_ERROR("trigger id:{0} condition is invaild.", config->ID);
        return;
    }
    if (config->Occasion == TriggerOccasion::ByUpdate && !owner->HasAttribute(CreatureFlag::ForbidAutoTrigger) &&
        !GameEnvironment::IsInStoryState())
        Trigger(TriggerOccasion::ByUpdate, nullptr, true);
}

void BattleTrigger::OnUninit() {
    Component::OnUninit();
    // Without a config InitTrigger never ran, and both calls below would dereference null.
    if (!config) return;
    LogChange("Destroyed");
    Record(LogRecordType::DesTrigger);
}

void BattleTrigger::LogChange(std::string_view change) const {
    if (Settings::Instance().DebugBuff)
        GAME_LOG("Trigger sourceType:{0} sourceUniqueID:{1} instanceID:{2} configID:{3} {4}.", sourceType,
                 sourceUniqueID, ID, config->ID, change);
}
void BattleTrigger::Record(LogRecordType type) const {
    GameCoreProcessRecorder::RecordAction(
        type, PlayerIndex(),
        {static_cast<int32_t>(sourceType), config->ID, owner->externalCfg ? owner->externalCfg->ID : 0});
}

void BattleTrigger::OnTick(FP deltaTime) {
    Component::OnTick(deltaTime);
    if (IsStandingStill()) return;
    // Being disabled stops only the cooldown and ByUpdate. Results that are already delayed keep
    // counting down below.
    if (Enabled()) {
        timer_ += deltaTime;
        if (config->Occasion == TriggerOccasion::ByUpdate) Trigger(TriggerOccasion::ByUpdate, nullptr, true);
    }
    // Delayed results are executed even if the creature has died in the meantime.
    for (size_t i = delayed_.size(); i-- > 0 && !destroyed;) {
        delayed_[i].countdown -= deltaTime;
        // Zero is not yet due: a delay of 1 with ticks of 0.5 goes to 0.5, 0 and -0.5, and
        // executes on the third tick.
        if (delayed_[i].countdown >= 0) continue;
        // Moved out and erased before Execute, since results may append to delayed_ and invalidate
        // references into it.
        const Delayed due = std::move(delayed_[i]);
        delayed_.erase(delayed_.begin() + static_cast<ptrdiff_t>(i));
        const BattleTriggerContext::InputScope facts(*context_, due.facts);
        Execute();
    }
}

bool BattleTrigger::IsCounted() const {
    return config->Count >= 1 && config->Count != NotCounted;
}
bool BattleTrigger::IsOverCount() const {
    // A Count below 1 never runs out.
    return config->Count >= 1 && triggeredCount >= config->Count;
}
int32_t BattleTrigger::PlayerIndex() const {
    return owner->PlayerIndex();
}

void BattleTrigger::ResetTimer() {
    timer_ = 0;
    needResetTimer_ = false;
}
void BattleTrigger::AddTimer(FP seconds) {
    // Clamped, so time can't be saved beyond one cooldown: with a cooldown of 10 and a timer of 8,
    // adding 5 gives 10.
    timer_ = Clamp(timer_ + seconds, 0, cooldown_);
}
void BattleTrigger::AddCount(int32_t count) {
    // Stops at 0, so no uses are gained in advance: restoring 5 after 2 uses leaves the count at
    // 0, not -3.
    triggeredCount = std::max(0, triggeredCount - count);
}
void BattleTrigger::RecordBuffAdded(const Buff& buff) {
    buffAddCount_[buff.DataID()]++;
}
std::string BattleTrigger::ToString() const {
    return Format("ID:{0} ConfigID:{1}", ID, config->ID);
}

bool BattleTrigger::Trigger(TriggerOccasion occasion, BattleTriggerInput* input, bool resetTimerWhenCheckSuccessfully) {
    if (IsOverCount() || !conditionValid_ || timer_ < cooldown_ || occasion != config->Occasion) return false;
    Ref<Skill> skill;
    // Without an input the skill stays null, and a skill occasion is then refused by
    // PassesSkillLimits.
    if (input) input->TryGet(TriggerInputParam::Skill, skill);
    if (IsOfSkills(occasion) && !PassesSkillLimits(skill)) return false;

    // Replaces the input of an outer occasion, so that nested conditions don't read it.
    const BattleTriggerContext::InputScope facts(*context_, input);
    // Drawn before the conditions, so a draw is used up even when they fail. Swapping the two
    // would shift the random sequence.
    if (!PassesOdds(occasion, skill)) return false;
    if (!CheckConditions()) {
        // A failed check costs ByUpdate a full cooldown, so its conditions aren't evaluated again
        // on every tick unless the cooldown is 0.
        if (occasion == TriggerOccasion::ByUpdate) ResetTimer();
        return false;
    }
    if (resetTimerWhenCheckSuccessfully)
        ResetTimer();
    else
        needResetTimer_ = true;
    if (config->TriggerDelay > 0)
        delayed_.push_back({config->TriggerDelay, input && IsOfLife(occasion) ? input->Copy() : nullptr});
    else
        Execute();
    return true;
}

// An effect counts as its root skill.
bool BattleTrigger::PassesSkillLimits(const Skill* skill) const {
    const auto allows = [this](const Skill& one) { return skillLimits_.Allows(one.data->bindSlot); };
    // A move passes by its own slot or by that of its root skill, anything else only by its root
    // skill. A null skill never passes.
    return skill && ((skill->IsMoves() && allows(*skill)) || allows(*skill->RootSkill()));
}

bool BattleTrigger::PassesOdds(TriggerOccasion occasion, const Skill* skill) {
    const RandomSource source{PlayerIndex(), RandomSourceType::TriggerCheckOdds, config->ID};
    const FP odds = config->ConsequenceOdd;
    // These cases use the configured odds as they are, without the skill's factor.
    if (!skill || !IsOfSkills(occasion) || occasion == TriggerOccasion::SkillProcessingHurtingTarget)
        return RandomExtensions::NormalizedRandom(odds, source);

    // Comes before the factor, so such a trigger passes even for a skill whose factor is 0.
    if (config->ConsequenceOdd > AlwaysForSkills) return true;
    const FP factor = skill->data->TriggerFactor();
    if (factor == 0) return false;
    if (occasion != TriggerOccasion::SkillProcessingCollectTarget && occasion != TriggerOccasion::SkillProcessingShield)
        return RandomExtensions::NormalizedRandom(factor * odds, source);
    // Compensates for several hits, so that the total probability is independent of their number.
    const FP hits = skill->data->InitiativeScanCount() + skill->data->MoveCollisionCount();
    // Odds of 0.6, a factor of 0.5 and 3 hits give 0.1 per hit. A skill without hits is refused
    // before the division.
    return hits != 0 && RandomExtensions::NormalizedRandom(odds * factor / hits, source);
}

void BattleTrigger::Execute() {
    // Checked again because uses are counted here and not in Trigger: several delayed results may
    // be waiting when the last use is spent.
    if (IsOverCount() || config->Result.empty()) return;
    const RunningResults running(config->ID);
    if (running.AreEndless()) return;
    // A result that fails is logged, but the rest are still carried out and the use still counts.
    for (const TriggerResult& result : config->Result)
        if (!CarryOut(result)) GAME_ERROR("trigger id:{0} result is invaild.", config->ID);
    triggeredCount++;
    if (IsOverCount() && !IsCounted()) owner->RemoveTrigger(this);
}

} // namespace battle
