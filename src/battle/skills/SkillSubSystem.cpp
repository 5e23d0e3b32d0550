/*
 * Launches skills and effects, ends them on behalf of their creatures and finds those that touch a
 * given shape. UseSkill checks a launch, settles its target and builds the skill; adding it leads
 * to OnEntityAdded, which puts it into the collection and the quadtree. On each tick the skills in
 * the collection detect their collisions. Skills that move are only noted in moved_, and
 * DetectCollisions refiles them before it searches. The tree exists only once a room has begun to
 * load, so code that uses it has to allow for null.
 */
#include "battle/skills/SkillSubSystem.h"

#include "base/Logger.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/ConfigManager.h"
#include "battle/config/DisplayConfig.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/GetTargetCreatureParams.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/ISparkDoll.h"
#include "battle/shell/ISparkShows.h"
#include "battle/shell/Shows.h"
#include "battle/skills/SkillTransformUtility.h"
#include "battle/sparks/SparkManagerImpl.h"
#include "battle/sparks/TriggerParam.h"
#include "config/enums/Attribute.h"
#include "config/enums/FieldType.h"
#include "engine/movement/Rigidbody.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/GameTime.h"

#include <algorithm>

namespace battle {

// Emits the members of SparkManager<Skill> in this file, where SparkManagerImpl.h is included.
template class SparkManager<Skill>;

namespace {

constexpr int32_t GraphDepth = 5;
constexpr int32_t MostLaunchesInAFrame = 2000;

// Returns false if too many skills were launched in this frame. This ends recursion that a single skill can't detect,
// such as a hit whose trigger launches the same effect.
bool CountLaunch(int32_t skillID) {
    // The counter is kept in the Context and starts again at 0 when the frame number changes. The
    // first frame of -1 makes the first launch reset it too.
    struct Launches {
        int32_t frame = -1;
        int32_t count = 0;
    };
    Launches& launches = Context::Local<Launches>();
    if (launches.frame != GameTime::FrameCount()) launches = {GameTime::FrameCount(), 0};
    // The comparison is for equality, so the error is logged once in a frame, at launch 2001, and
    // not for every refused launch after it. Launch 2000 still goes through.
    if (++launches.count == MostLaunchesInAFrame + 1)
        GAME_ERROR("Too many skills were launched in one frame; the last one is {0}.", skillID);
    return launches.count <= MostLaunchesInAFrame;
}

// The order in which DetectCollisions keeps its results. It has to tell two different skills
// apart, because the search for duplicates looks only at the first entry that doesn't come before
// the new one.
bool ComesFirst(const Skill* a, const Skill* b) {
    return a->CompareTo(*b) < 0;
}

// A dead taunter no longer binds the creature, which then searches for targets as usual.
bool IsTaunted(const BattleCreature& creature) {
    return creature.tauntCreature && !creature.tauntCreature->IsDead();
}

} // namespace

SkillSubSystem::SkillSubSystem() = default;
SkillSubSystem::~SkillSubSystem() = default;

void SkillSubSystem::Initialize() {
    SparkManager::Initialize();
    Register<&SkillSubSystem::OnUseSkill>(GameEventDef::UseSkill);
    Register<&SkillSubSystem::OnAnimFrameHit>(GameEventDef::AnimFrameHit);
    Register<&SkillSubSystem::OnRoomLoading>(GameEventDef::RoomLoading);
    Register<&SkillSubSystem::UpdateSkillInGraph>(GameEventDef::UpdateSkillInGraph);
}

// ------------------------------------------------------------------------------------------------ frame update

void SkillSubSystem::OnTick(FP deltaTime) {
    // The base update also runs during a performance; only the collisions are left out then.
    SparkManager::OnTick(deltaTime);
    if (GameEnvironment::Status() == GameStatus::Performance) return;
    const Profiler::Sample sample("OnTick.DetectAllCollisions");
    iterating_ = true; // new skills are processed from the next frame on
    for (int32_t i = 0; i < collectionList_.Count(); i++) {
        // The Ref keeps the skill alive until its own detection returns, even if that detection
        // destroys it.
        const Ref<Skill> skill = collectionList_.begin()[i];
        if (!skill->destroyed) skill->DetectAllCollisions(deltaTime);
    }
    iterating_ = false;
}

void SkillSubSystem::OnEntityAdded(Skill* skill) {
    // isFiled means that the tree's entry matches the skill's position. The skill is inserted
    // right below with its current bounds, so it starts as true.
    skill->isFiled = true;
    collectionList_.Add(skill);
    // RefileMoved can insert from the collection as well, so Contains guards against a second
    // entry.
    if (graph_ && !graph_->Contains(skill)) graph_->Insert(skill);
}
void SkillSubSystem::OnEntityRemoved(Skill* skill) {
    collectionList_.Remove(skill);
    if (graph_) graph_->Remove(skill);
    // A skill left in moved_ would be refiled by the next query although it has been removed.
    std::erase(moved_, skill);
    skill->AbortAllSubEffects();
    skill->ForgetParent();
}

void SkillSubSystem::OnRoomLoading(Room*, bool, bool) {
    if (graph_) collectionList_.Clear(); // remaining skills are added again when the room is loaded
    // Skills dropped from moved_ keep isFiled at false and would not be noted again when they
    // move. OnEntityAdded sets the flag once more.
    moved_.clear();
    // The tree asks each skill for its bounds through this function, so a skill needs valid bounds
    // before it is inserted or updated.
    graph_ = std::make_unique<QuadTree<Skill*>>(PhysicsGraph::Instance().Bounds(), GraphDepth,
                                                [](Skill* const& skill) { return skill->GetBounds(); });
}
void SkillSubSystem::ClearAll(bool roomUnloading) {
    SparkManager::ClearAll(roomUnloading);
    collectionList_.Clear();
    moved_.clear();
    // The tree is emptied but kept, so queries still work before the next room loads.
    if (graph_) graph_->Clear();
}

// Skills move often but queries are rare, so the tree is only updated before a query.
void SkillSubSystem::UpdateSkillInGraph(Skill* skill) {
    // The exchange lets only the first move since the last refiling add an entry, so ten moves
    // between two queries cost one update. graph_ is tested first, so the flag stays set while
    // there is no tree.
    if (graph_ && std::exchange(skill->isFiled, false)) moved_.emplace_back(skill);
}
void SkillSubSystem::RefileMoved() {
    // The room is built, and its size known, only after RoomLoading.
    if (const AABB2D& bounds = PhysicsGraph::Instance().Bounds(); graph_->Bounds() != bounds) {
        // After a change of size the whole collection is checked, not just the moved skills,
        // because a skill that the tree doesn't hold may never have moved.
        graph_->Resize(bounds);
        for (const Ref<Skill>& skill : collectionList_)
            if (!graph_->Contains(skill)) graph_->Insert(skill);
    }
    for (const Ref<Skill>& skill : moved_) {
        // The flag is set only after the update; from then on the next move is noted again.
        graph_->Update(skill);
        skill->isFiled = true;
    }
    moved_.clear();
}

// Searches in two steps: the tree returns skills by their bounds, then Touch compares the real
// shapes. Hits are added to results, which is not cleared and must already be sorted by
// ComesFirst. The collider's own skill isn't filtered out here; SkillDetection::TackleSkill skips
// it.
void SkillSubSystem::DetectCollisions(const SkillCollider& collider, std::vector<Skill*>& results) {
    if (!graph_) return;
    RefileMoved();
    const SkillShape shape = collider.GetShape();
    // A buffer shared by all queries, so it has to be emptied before each one.
    candidates_.clear();
    graph_->Retrieve(BoundsOf(shape), candidates_);
    for (Skill* const skill : candidates_) {
        SkillShape other;
        if (!skill->TryGetShape(other) || !Touch(other, shape)) continue;
        // Sorted insertion makes the order of hits independent of the tree's layout and drops
        // skills that an earlier query already found.
        const auto at = std::ranges::lower_bound(results, skill, ComesFirst);
        if (at == results.end() || *at != skill) results.insert(at, skill);
    }
}

// ------------------------------------------------------------------------------------------------ using skills

void SkillSubSystem::OnUseSkill(int32_t skillID, SkillGroupType type, BattleCreature* ch, SkillArgument* param) {
    UseSkill(skillID, type, ch, param);
}

bool SkillSubSystem::UseSkill(int32_t skillID, SkillGroupType groupType, BattleCreature* owner,
                              const Ref<SkillArgument>& arg, const Action& beforeSkillConstruct) {
    // The creature may map the given ID to another one. Everything below works with the mapped ID,
    // including the error message.
    const int32_t realID = owner->GetRealSkillID(groupType, skillID);
    const Maybe<const SkillData> skill = GetDataConfigWithDataID(realID, groupType);
    if (!skill) {
        GAME_ERROR("skill doesn't exists. id:{0}", realID);
        return false;
    }
    // Checked before anything is aborted, so a launch refused here leaves the running move alone.
    if (!CanUseSkill(owner, *skill)) return false;
    // A new move replaces the running ones. Effects that those have launched live on, because
    // abortSubEffects is false.
    if (skill->IsMoves()) AbortAllMoves(owner, realID, false, false, false);

    if (!CountLaunch(skill->id)) return false;
    const Ref<SkillArgument> argument = arg ? arg : Make<SkillArgument>();
    Maybe<const DisplayConfig> display = ConfigManager::Instance().GetDisplayConfig(skill->displayID);
    Ref<ISparkDoll> doll;
    if (display) {
        doll = Spark::MakeDoll(Format("{0}-{1}-{2}", groupType, skill->id, skill->name), SparkType::Skill);
    } else {
        // A skill without a display record still gets an empty record and an empty doll, so Init
        // receives both in either case.
        display = groupType == SkillGroupType::Skill ? &DisplayConfig::emptyCharacter : &DisplayConfig::emptyEffect;
        doll = Shows::GameShows()->SparkShows()->CreateEmptyDoll();
    }
    // Writes the target into the argument, which is the caller's own object if one was passed. In
    // story state the target stays as the caller set it.
    if (!GameEnvironment::IsInStoryState()) LocateTarget(*owner, *argument, *skill);
    // Runs only for a launch that has passed every check, with the target settled and the skill
    // not yet built.
    if (beforeSkillConstruct) beforeSkillConstruct();

    const Ref<Actor> actor = Make<Actor>();
    const Ref<Skill> built = actor->AddComponent<Skill>().Get();
    // Init has to come before AddEntity, since filing the skill in the tree asks for its bounds.
    built->Init(doll, skill, display, owner, argument);
    lastUsedSkill = built;
    AddEntity(owner->ID, built);
    if (built->IsMoves()) GameRisingEvent::RiseSkillConstructed(built);
    if (const Maybe<RGPlayer> me = RGDataManager::Instance().MyOwnPlayer()) me->KeyData.SkillCount++;
    return true;
}

// A single running skill of this creature that refuses the transfer is enough to block the new
// one. Skills launched while the lists are being iterated wait in the deferred list, so that is
// asked as well.
bool SkillSubSystem::CanUseSkill(BattleCreature* ch, const SkillData& skill) {
    const auto allows = [&](const List& running) {
        for (const Skill* one : running)
            if (one->owner == ch && !one->CanTransferToSkill(skill.id, skill.type)) return false;
        return true;
    };
    const Maybe<const List> coming = GetDefferedEntities(ch->ID);
    return allows(GetEntities(ch->ID)) && (!coming || allows(*coming));
}

// A taunt overrides the kind of search: the taunter is the target whatever locate says, and from
// is not read. If nobody is found the result is empty, so callers have to test its fields. The
// enum is written with battle:: because the method LocateTarget hides its name inside the class.
SparkTarget SkillSubSystem::SearchTarget(const RandomSource& source, BattleCreature& owner, const FPVector3& from,
                                         battle::LocateTarget locate, int32_t tauntingPart) {
    Maybe<BattleCreature> found;
    int32_t bodyIndex = tauntingPart;
    if (IsTaunted(owner)) {
        found = owner.tauntCreature.Get();
    } else {
        GetTargetCreatureParams param{.source = source,
                                      .creature = &owner,
                                      .selfPos = from,
                                      .targetType = Target::Oppsite,
                                      .posType = GameUtils::LocateTargetToPosType(locate),
                                      .maxDistance = 999};
        found = GameSystemManager::Get<CreatureSubSystem>()->GetTargetCreature(param, bodyIndex);
    }
    if (!found) return {};
    const Maybe<Rigidbody> part = found->humanBody->GetPartWithIndex(bodyIndex);
    return SparkTarget(found, part, part->transform->Position());
}

// Settles the target by the record's type. Extends leaves everything as it is and returns before
// the owner could be turned; ParentPosition keeps the given target but still lets a move turn its
// owner.
void SkillSubSystem::LocateTarget(BattleCreature& owner, SkillArgument& arg, const SkillData& skill) {
    using enum battle::LocateTarget;
    switch (skill.locateTarget) {
    case Extends: return;
    case ParentPosition: break;
    case ExtendsAndReposition:
        // The creature may have moved since the argument was filled, so its current position
        // replaces the stored one.
        if (arg.target.creature) arg.target.position = arg.target.creature->transform->Position();
        break;
    case Nearest:
    case Farest:
    case Random: {
        const RandomSource start{owner.PlayerIndex(), RandomSourceType::UseSkill, skill.DataCombineID()};
        FPVector3 from; // includes a random offset, so only compute it for a search
        // SearchTarget doesn't read the start point for a taunted owner.
        if (!IsTaunted(owner))
            from = SkillTransformUtility::StartPoint(start, arg, skill.IsMoves() ? owner.transform : nullptr, owner);
        const SparkTarget found =
            SearchTarget({owner.PlayerIndex(), RandomSourceType::LocateTarget, skill.DataCombineID()}, owner, from,
                         skill.locateTarget, -1);
        // A search that finds nobody clears the creature and the rigidbody, but an earlier
        // position survives, so the skill can still head for that point.
        arg.target.creature = found.creature;
        arg.target.rigidbody = found.rigidbody;
        if (found.position) arg.target.position = found.position;
        arg.lookAtTarget = true;
        break;
    }
    }
    // Only moves turn the owner; an effect that looks for a target leaves the creature facing as
    // before.
    if (arg.target.rigidbody && skill.IsMoves()) owner.transform->LookAt(arg.target.rigidbody->transform->Position());
}

// ------------------------------------------------------------------------------------------------ skills of creatures

void SkillSubSystem::AbortAllMoves(BattleCreature* ch, int32_t byWhatSkill, bool stopAttack, bool abortSubEffects,
                                   bool roomUnloading) {
    const List& skills = GetEntities(ch->ID);
    // Counts down, so removing the current entry doesn't shift the ones still to be visited.
    for (size_t i = skills.size(); i-- > 0;) {
        const Ref<Skill> skill = skills[i];
        if (skill->owner != ch || !skill->IsMoves()) continue;
        // Read before Abort, so that DestroySelf is called only for skills that were still running
        // when the loop reached them. Ended ones are visited for the sake of their sub-effects.
        const bool hadEnded = skill->destroyed; // it may still have launched effects
        skill->Abort(byWhatSkill, false);
        if (abortSubEffects) skill->AbortAllSubEffects();
        if (!hadEnded) skill->DestroySelf(roomUnloading);
    }
    if (stopAttack) ch->skillDevice->EndAutoAttack();
}

// Ends every running move of the creature. The triggers for a broken shield run first, while the
// skill is not yet aborted.
void SkillSubSystem::AbortShield(BattleCreature* ch) {
    const List& skills = GetEntities(ch->ID);
    for (size_t i = skills.size(); i-- > 0;) {
        const Ref<Skill> skill = skills[i];
        if (skill->destroyed || skill->owner != ch || !skill->IsMoves()) continue;
        skill->HandleAllBrokenShieldTriggers();
        skill->Abort(0, false);
        skill->DestroySelf(false);
    }
}

void SkillSubSystem::RemoveEntities(int32_t chrID) {
    const List& skills = GetEntities(chrID);
    for (size_t i = skills.size(); i-- > 0;) {
        const Ref<Skill> skill = skills[i];
        // Skills that don't end with their owner go on running after its death.
        if (!skill->destroyed && skill->DestroySelfOnOwnerDied()) skill->DestroySelf(false);
    }
    AddDestroyChar(chrID);
}

// Asks whether the creature may walk now. The last live move in its list decides alone: it is
// aborted in favour of walking, or it refuses and the result tells whether it accepts move input
// meanwhile. Without such a move the way is free.
TryMoveResult SkillSubSystem::TryMove(BattleCreature* ch) {
    const List& skills = GetEntities(ch->ID, true);
    for (size_t i = skills.size(); i-- > 0;) {
        const Ref<Skill> skill = skills[i];
        if (skill->destroyed || skill->owner != ch || !skill->IsMoves()) continue;
        if (!skill->CanTransferToMove())
            return skill->AcceptMoveInput() ? TryMoveResult::AcceptMoveInput : TryMoveResult::CantMove;
        // MOVE_ID stands in for a skill ID and tells the skill that walking ended it.
        skill->Abort(SkillData::MOVE_ID, false);
        skill->DestroySelf(false);
        return TryMoveResult::AbortCurrentSkill;
    }
    return TryMoveResult::CanMove;
}

// Effects don't count; a creature that has only effects running gives null.
Maybe<Skill> SkillSubSystem::GetUsingSkill(const BattleCreature* ch) const {
    for (Skill* skill : GetEntities(ch->ID))
        if (skill->IsMoves()) return skill;
    return nullptr;
}

// Executes skill frames that follow the owner's animation.
void SkillSubSystem::OnAnimFrameHit(int32_t skillID, int32_t frameIndex, int32_t triggerIndex, BattleCreature* ch) {
    // Gives the frame to the first match and reports whether there was one. Skills based on time
    // are passed over, since they don't take their frames from the animation.
    const auto handle = [&](const List& skills) {
        for (size_t i = 0; i < skills.size(); i++) {
            const Ref<Skill> skill = skills[i];
            if (skill->destroyed || skill->owner != ch || skill->IsBasedOnTime() || skill->DataID() != skillID)
                continue;
            skill->HandleInstruction(frameIndex, triggerIndex);
            return true;
        }
        return false;
    };
    if (handle(GetEntities(ch->ID))) return;
    // A skill launched during the iteration can have its first frame hit before it leaves the
    // deferred list.
    if (const Maybe<const List> coming = GetDefferedEntities(ch->ID)) handle(*coming);
}

void SkillSubSystem::OnJoystickInput(PlayerCreature* player, FPVector2 vector) {
    const GameStatus status = GameEnvironment::Status();
    const bool isFree =
        status == GameStatus::Battle || status == GameStatus::Cleared || GameEnvironment::IsInEventState();
    if (!player || !player->IsState(CharacterState::Fighting) || !isFree) return;
    for (const Skill* skill : GetEntities(player->ID)) {
        if (skill->destroyed || skill->owner != player || skill->IsBasedOnTime()) continue;
        // The first live skill that follows the animation decides: if it takes no move input, the
        // stick has no effect.
        if (!skill->data->MoveInput()) return;
        const GeneralProperty& property = player->AffectedProperty();
        // The stick's y becomes the world's z. With RunSpeed 4 and RunSpeedScale 1.5, a stick at
        // {0, 1} passes {0, 0, 6}.
        player->Translate(FPVector3(vector.x, 0, vector.y) * property.Get(Attribute::RunSpeed) *
                          property.Get(Attribute::RunSpeedScale));
        return;
    }
}

// ------------------------------------------------------------------------------------------------ records

Maybe<const SkillData> SkillSubSystem::GetDataConfigWithDataID(int32_t id, SkillGroupType groupType) {
    return ConfigManager::Instance().GetSkillOrEffectConfig(id, groupType);
}
// An unknown skill counts as Extends, the type for which no target is searched.
LocateTarget SkillSubSystem::GetLocateType(SkillGroupType groupType, int32_t skillID) {
    const Maybe<const SkillData> skill = GetDataConfigWithDataID(skillID, groupType);
    return skill ? skill->locateTarget : battle::LocateTarget::Extends;
}

// The record's range with the owner's additions applied, or 0 for an unknown skill. The cast to
// SkillSlot relies on both enums using the same values.
FP SkillSubSystem::GetSkillDistance(const BattleCreature* owner, int32_t skillID) const {
    const int32_t realID = owner->GetRealSkillID(SkillGroupType::Skill, skillID);
    const Maybe<const SkillData> skill = ConfigManager::Instance().GetSkillConfig(realID);
    if (!skill) return 0;
    return SkillDataWrapper::GetBaseAddition(*owner, SkillGroupType::Skill, realID, static_cast<SkillSlot>(skill->type),
                                             FieldType::S_N_AttackRange, owner->RelicCount())
        .Apply(skill->range);
}
// The radius extends the reach: a range of 5 and a radius of 1 accept a distance of 6. For an
// unknown skill only the radius is left.
bool SkillSubSystem::IsDistanceAvaibleByRadius(const BattleCreature* owner, int32_t skillID, const FPVector3& startPos,
                                               const FPVector3& targetPos, FP radius) const {
    return Distance(startPos, targetPos) <= GetSkillDistance(owner, skillID) + radius;
}

void SkillSubSystem::GetSkillDependencies(int32_t skillID, std::set<int32_t>& known) const {
    // The ID is stored before its frames are read, so skills that launch each other end the
    // recursion. An ID without a record stays in the set too.
    if (!known.insert(skillID).second) return;
    const Maybe<const SkillData> skill = ConfigManager::Instance().GetSkillConfig(skillID);
    if (!skill) return;
    for (const FrameData& frame : skill->frames) {
        const Maybe<const Trigger> trigger = frame.BeginTrigger();
        if (!trigger || trigger->type != TriggerType::Skill) continue;
        const auto& next = TriggerParam::Unpack<TriggerParam::SkillCls>(trigger->param);
        // Only launches of other skills are followed; an effect is not looked into.
        if (next.groupType == SubEffectType::Skill) GetSkillDependencies(next.id, known);
    }
}
void SkillSubSystem::GetSkillsDependencies(std::vector<int32_t>& skills) const {
    std::set<int32_t> known;
    for (const int32_t skillID : skills) GetSkillDependencies(skillID, known);
    // The set replaces the list, which ends up sorted, free of duplicates and still containing the
    // given skills: {7, 3} becomes {3, 5, 7} if 7 launches 5.
    skills.assign(known.begin(), known.end());
}

std::span<const FrameData* const> SkillSubSystem::GetSkillAllFramesWithDataID(int32_t id, int32_t& displayID,
                                                                              std::string& animName) const {
    // Both outputs are reset first, so a skill without a record or display gives 0, an empty name
    // and no frames.
    displayID = 0;
    animName.clear();
    const Maybe<const SkillData> skill = ConfigManager::Instance().GetSkillConfig(id);
    const Maybe<const DisplayConfig> display =
        skill ? ConfigManager::Instance().GetDisplayConfig(skill->displayID) : nullptr;
    if (!display) return {};
    displayID = display->id;
    animName = display->chrAnimName;
    // The span only refers to the frames and doesn't own them.
    return SparkFrames::Of(skill, *display).timeline;
}

// Appends to the text without clearing it. The collection and the tree are counted separately, so
// a difference between them shows up; the tree's line is missing before the first room.
void SkillSubSystem::GetDebugStr(std::string& text) const {
    text += Format("收集列表技能个数: {0}\n", collectionList_.Count());
    if (graph_) text += Format("查询列表技能个数: {0}\n", graph_->Count());
    ForEachList([&](int32_t chrID, const List& skills) {
        if (!skills.empty()) text += Format("角色: {0} 技能个数: {1}\n", chrID, skills.size());
    });
}
// Adds up the lists of all creatures, skills and effects together.
void SkillSubSystem::GetCountDebugStr(std::string& text) const {
    size_t count = 0;
    ForEachList([&](int32_t, const List& skills) { count += skills.size(); });
    text += Format("技能效果数量: {0}\n", count);
}

} // namespace battle
