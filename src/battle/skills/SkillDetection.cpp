/*
 * Turns the open colliders of a skill into hits on creatures, obstacles and other skills.
 * SetFrameList must come first, because the timing of the scans and the marks for the first and
 * last window rest on its frames. BeginDamageDetection then adds colliders, and DetectCollisions
 * gathers what they touch into one list of creatures per update. Scans and contact passes both
 * send that list through Collect, which filters it, and HurtCreature, which deals the hits and
 * raises the count that IsSpent compares with the target limit. EndDamageDetection closes a
 * window, or hands over to FinalSweep, which makes up for scans that haven't run yet.
 */
#include "battle/skills/SkillDetection.h"

#include "base/Logger.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/DisplayConfig.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/SyncComponent.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/ISparkDoll.h"
#include "battle/shell/ISparkShows.h"
#include "battle/shell/Shows.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/sparks/TriggerParam.h"
#include "config/enums/Attribute.h"
#include "engine/core/MathExtensions.h"
#include "engine/movement/Rigidbody.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/Settings.h"

namespace battle {

namespace {

constexpr FP SqrSweepDistance = 0.09; // a collider that moved more than 0.3 may have skipped targets
constexpr int32_t HitBulletTimePriority = 10;

// Obstacles that stop skills that can't cross them.
struct Obstacle {
    // Flags to look up for this layer: CanHitWall reads forEffects for effects and forMoves for
    // moves.
    int32_t layer;
    MoveCrossType forMoves;
    EffectMoveCrossType forEffects;
};
// A layer that isn't in this table never counts as a wall in CanHitWall.
constexpr Obstacle Obstacles[] = {
    {LayerDef::Pit, MoveCrossType::Pit, EffectMoveCrossType::Pit},
    {LayerDef::Parapet, MoveCrossType::Parapet, EffectMoveCrossType::Parapet},
    {LayerDef::Wall, MoveCrossType::Wall, EffectMoveCrossType::Wall},
    {LayerDef::Border, MoveCrossType::Border, EffectMoveCrossType::Border},
};

// The creature fills the upper 32 bits and the collider the lower ones, so two windows that touch
// the same creature keep separate contacts. Creature 5 and collider 7 give 5 * 2^32 + 7 =
// 21474836487.
int64_t ContactKey(const SkillHitResult& hit) {
    return static_cast<int64_t>(hit.creature->ID) << 32 | hit.collider->ID;
}

// Returns the creature that a body or body part belongs to.
Maybe<BattleCreature> CreatureOf(const Actor& actor) {
    if (const Maybe<BattleCreature> creature = actor.GetComponent<BattleCreature>()) return creature;
    const Maybe<HumanBodyPart> part = actor.GetComponent<HumanBodyPart>();
    // A part without a main body belongs to nobody and gives null.
    return part && part->main ? part->main->owner : nullptr;
}

} // namespace

SkillDetection::SkillDetection() = default;
SkillDetection::~SkillDetection() = default;

const SkillDataWrapper& SkillDetection::Data() const {
    return *skill_->data;
}
Transform* SkillDetection::MainBody() const {
    return skill_->MainBody();
}
BattleCreature* SkillDetection::Owner() const {
    return skill_->owner;
}
bool SkillDetection::IsEffect() const {
    return !Data().IsMoves();
}
// The limit is read again on every call, so an alteration of CrossNum during the skill can end or
// extend it.
bool SkillDetection::IsSpent() const {
    return totalAffectedCount_ >= Data().CrossNum();
}

void SkillDetection::OnInit() {
    Component::OnInit();
    // Must be set before the next lines, since MainBody() goes through skill_.
    skill_ = actor->GetComponent<Skill>();
    MainBody()->onPositionChanged.Add(Bind<&SkillDetection::OnMainBodyChanged>(this));
    MainBody()->onRotationChanged.Add(Bind<&SkillDetection::OnMainBodyChanged>(this));
}

void SkillDetection::OnUninit() {
    Component::OnUninit();
    // The handlers are bound to this object, so they must not outlive it on the main body.
    MainBody()->onPositionChanged.Remove(Bind<&SkillDetection::OnMainBodyChanged>(this));
    MainBody()->onRotationChanged.Remove(Bind<&SkillDetection::OnMainBodyChanged>(this));
    // The members are emptied before the actors are destroyed, so a second call would find nothing
    // to destroy. The particle goes first, because it is reached through the actor's own
    // component.
    for (const Ref<Actor>& end : {std::exchange(beamStart_, {}), std::exchange(beamEnd_, {})}) {
        if (!end) continue;
        if (const auto particle = end->GetComponent<SyncComponent>()->SyncTransform())
            Shows::GameShows()->SparkShows()->DestroyParticle(particle);
        end->DestroySelf();
    }
}

// ------------------------------------------------------------------------------------------------ hit windows

void SkillDetection::SetFrameList(std::span<const FrameData* const> frames) {
    // Start values that any real frame replaces. With an empty list they stay in place, and the
    // check below returns before an interval is computed.
    beginTime_ = FP::MaxValue;
    endTime_ = -1;
    collectionFrames_ = frames;
    for (const FrameData* frame : frames) {
        beginTime_ = Min(beginTime_, frame->BeginTime());
        endTime_ = Max(endTime_, frame->EndTime());
    }
    // Only the end is altered by the duration; the first window still begins at its recorded time.
    endTime_ = Data().ComputeEffectDuration(endTime_);
    if (endTime_ <= beginTime_) return;
    const FP scans = Data().InitiativeScanCount();
    // The first scan runs when the first window opens, so the others share one interval fewer than
    // there are scans. With windows from 0.2 to 1.0, 5 scans and unscaled time, that is 0.8 / 4 =
    // 0.2. A single scan needs no interval, and 999 keeps the timer from asking for another.
    scanInterval_ = scans > 1 ? skill_->GetScaledTime(endTime_ - beginTime_) / Floor(scans - 1) : 999;
    // Starts below zero so that it reaches 0 after beginTime_ seconds of updates.
    timer_ = -beginTime_;
}

void SkillDetection::BeginDamageDetection(const FrameData* frame, const TriggerParam::BeginDamageDetectionCls& param,
                                          FP duration) {
    const Ref<SkillCollider> opened = Make<SkillCollider>();
    // Effects and moves have different range alterations; IsEffect() picks which one applies.
    const auto ranged = [this](FP length) { return Data().ComputeCollectionRange(length, IsEffect()); };
    Collider& collider = opened->collider;
    collider.shape = param.shape;
    // A fan stores other things in the size fields: the radius in x, the inner radius in y and the
    // angle in z. Its radius is altered, while inner radius and angle stay as recorded. A point
    // gets no size here.
    if (param.shape == ColliderShape::Fan) {
        collider.size_x = ranged(param.Radius());
        collider.size_y = param.InRadius();
        collider.size_z = param.Angle();
    } else if (param.shape != ColliderShape::Point) {
        collider.size_x = ranged(param.size_x);
        collider.size_y = ranged(param.size_y);
        collider.size_z = ranged(param.size_z);
    }
    collider.offset_x = param.offset_x;
    collider.offset_y = param.offset_y;
    collider.offset_z = ranged(param.offset_z);
    collider.angleOffset = param.angleOffset;
    opened->duration = duration;
    opened->dependsFrame = frame;
    // Lets DetectCollisions run the first scan as soon as this window is tested, without waiting
    // for the timer.
    opened->firstFrame = !collectionFrames_.empty() && frame == collectionFrames_.front();
    opened->UpdatetTransform(*MainBody());
    colliders_.push_back(opened);
    GameSystemManager::SendMessage(GameEventDef::UpdateSkillInGraph, skill_);
}

void SkillDetection::EndDamageDetection(const FrameData* frame) {
    // If another window is still open when the last frame ends, the normal path below is taken and
    // no final sweep runs here.
    if (colliders_.size() == 1 && !collectionFrames_.empty() && frame == collectionFrames_.back()) return FinalSweep();
    // Applies to the contacts of all windows, not just the closing one. A creature that stays
    // inside another collider can then be hit again, once the collision interval has passed and if
    // its contact limit allows it.
    for (auto& [key, contact] : contacts_) contact.isInContact = false;
    const auto at = std::ranges::find(colliders_, frame, &SkillCollider::dependsFrame);
    if (at == colliders_.end()) return;
    const auto index = static_cast<size_t>(at - colliders_.begin());
    Close(index);
    // The index is the position before Close moved the later colliders down by one.
    skill_->doll->HideShape(static_cast<int32_t>(index));
}

void SkillDetection::Close(size_t index) {
    // Hits hold plain pointers to their collider, so it is kept here until the next
    // DetectCollisions clears the list. Don't keep a hit beyond that.
    closed_.push_back(colliders_[index]);
    colliders_.erase(colliders_.begin() + static_cast<ptrdiff_t>(index));
}

// Called when the last window closes; runs the remaining scans.
void SkillDetection::FinalSweep() {
    // The remaining scans all use the one list of creatures gathered here: with 3 of 5 scans done,
    // two follow directly. The loop ends even if nothing was touched, because Scan raises the
    // counter regardless. Unlike in DetectCollisions, other skills are handled before creatures.
    collidedSkills_.clear();
    SkillHits creatures(Context::Local<Scratch>().creatures);
    DetectCollision(0, *colliders_.front(), creatures);
    skill_->doll->HideShape(0);
    TackleSkills();
    while (initiativeScanCounter_ < Data().InitiativeScanCount()) Scan(creatures);
    if (Data().MoveCollisionCount() > 0) TackleCreatures(creatures, true);
    skill_->ContactCreatures(creatures);
    while (!colliders_.empty()) Close(0);
}

void SkillDetection::OnMainBodyChanged() {
    if (!colliders_.empty()) GameSystemManager::SendMessage(GameEventDef::UpdateSkillInGraph, skill_);
}

// ------------------------------------------------------------------------------------------------ frame update

void SkillDetection::DetectCollisions(FP deltaTime) {
    // Advances before the early returns, so time also counts while no window is open.
    timer_ += deltaTime;
    closed_.clear();
    if (colliders_.empty() || skill_->destroyed) return;
    // A beam's length is still updated after its last target.
    if (!isRay_ && IsSpent()) return;
    collidedSkills_.clear();
    SkillHits creatures(Context::Local<Scratch>().creatures);
    bool isFirst = false;
    for (size_t i = 0; i < colliders_.size(); i++) {
        // A copy of the reference, not a reference into the vector, which would dangle if a call
        // below added or removed a collider.
        const Ref<SkillCollider> collider = colliders_[i];
        // The flag is cleared on the first test, so the opening scan is requested once.
        isFirst |= std::exchange(collider->firstFrame, false);
        DetectCollision(static_cast<int32_t>(i), *collider, creatures);
    }
    const FP scans = Data().InitiativeScanCount();
    if (isFirst && initiativeScanCounter_ < scans) Scan(creatures);
    // Subtracting the interval keeps the remainder: at 0.21 with an interval of 0.2, 0.01 carries
    // over. At most one timed scan runs per update; after a long frame, the backlog is worked off
    // in later updates or by FinalSweep.
    if (initiativeScanCounter_ < scans && timer_ > scanInterval_) {
        timer_ -= scanInterval_;
        Scan(creatures);
    }
    // Contact comes after the scans, which therefore have first claim on the remaining targets.
    if (Data().MoveCollisionCount() > 0) TackleCreatures(creatures, true);
    TackleSkills();
    // A move that has used up its targets plays on, while an effect ends here. Beams are exempt.
    if (!isRay_ && IsEffect() && IsSpent()) skill_->DestroySelf(false);
    skill_->ContactCreatures(creatures);
}

void SkillDetection::DetectCollision(int32_t index, SkillCollider& collider, SkillHits& creatures) {
    using enum SkillAffectTarget;
    const auto affects = [this](SkillAffectTarget target) { return Data().HasAffectTarget(target); };
    collider.UpdatetTransform(*MainBody());
    const bool affectsCreatures =
        affects(OppsiteCreature) || affects(OwnSideCreature) || affects(MySelf) || affects(Player);
    // Obstacles are tested in this call too, so a skill that affects no creatures isn't stopped by
    // walls here.
    if (affectsCreatures) DetectCollisionsWithEnvironments(index, collider, creatures);
    if (!affects(OppsiteSkill) && !affects(OppsiteEffect)) return;
    collider.UpdatetTransform(*MainBody()); // it may have been reflected
    // Also update the beam's length if it only affects skills.
    if (!affectsCreatures) DetectResults(*Context::Local<Scratch>().hits.Borrow(), index, collider);
    GameSystemManager::Get<SkillSubSystem>()->DetectCollisions(collider, collidedSkills_);
}

void SkillDetection::DetectCollisionsWithEnvironments(int32_t index, SkillCollider& collider, SkillHits& creatures) {
    // The first test has no previous position and so makes no sweep. After that, a step of 0.4
    // sweeps (0.16 > 0.09) and one of 0.2 doesn't (0.04).
    const std::optional<FPVector2> from = std::exchange(collider.lastCollsionPos, collider.center);
    if (from && SqrDistance(*from, collider.center) > SqrSweepDistance) Sweep(collider, *from, creatures);
    const auto hits = Context::Local<Scratch>().hits.Borrow();
    DetectResults(*hits, index, collider);
    std::optional<SceneHitResult> wall;
    for (const SceneHitResult& hit : *hits) {
        // If several obstacles are touched, the last one in the list is reported. It is reported
        // after the loop, once per collider, so the creatures are gathered before the skill reacts
        // to the wall.
        if (CanHitWall(hit)) {
            wall = hit;
            continue;
        }
        const Maybe<Actor> touched = hit.GetActor();
        const Maybe<BattleCreature> creature = touched ? CreatureOf(*touched) : nullptr;
        if (creature) creatures.Add({creature, touched->GetComponent<Rigidbody>(), &collider});
    }
    if (wall) skill_->ContactObstacles(*wall);
}

// Finds targets between the previous and the current position, along the centre and both sides.
void SkillDetection::Sweep(const SkillCollider& collider, FPVector2 from, SkillHits& creatures) {
    const FPVector2 way = collider.center - from;
    const FPVector2 side = XZToVector2(MainBody()->Right()) * collider.HalfWidth();
    const auto hits = Context::Local<Scratch>().hits.Borrow();
    for (const FPVector2& start : {from, from + side, from - side}) {
        // The borrowed list serves three rays; without this, hits of the earlier rays would be
        // handled again.
        hits->clear();
        PhysicsGraph::Instance().RaycastAll(*hits, {start, way}, RaycastRequirement::GetPointAndNormal, way.Length());
        for (const SceneHitResult& hit : *hits) {
            const Maybe<Actor> touched = hit.GetActor();
            // Unlike the shape test, this looks for a creature on the touched actor itself and
            // doesn't follow body parts to their owner.
            const Maybe<BattleCreature> creature = touched ? touched->GetComponent<BattleCreature>() : nullptr;
            if (Data().CanHurtThisActor(Owner(), creature))
                creatures.Add({creature, touched->GetComponent<Rigidbody>(), &collider});
        }
    }
}

bool SkillDetection::CanHitWall(const SceneHitResult& hit) const {
    const auto obstacle = std::ranges::find(Obstacles, hit.body->layer, &Obstacle::layer);
    if (obstacle == std::end(Obstacles)) return false;
    // The flags say what the skill may cross, hence the negation: a layer it can't cross is a
    // wall.
    return !(IsEffect() ? Data().EffectCross(obstacle->forEffects) : Data().SkillCross(obstacle->forMoves));
}

// ------------------------------------------------------------------------------------------------ hits on creatures

void SkillDetection::Scan(const SkillHits& creatures) {
    TackleCreatures(creatures, false);
    // Counts even if nothing was hit, so a scan that misses is used up.
    initiativeScanCounter_++;
}

void SkillDetection::TackleCreatures(const SkillHits& creatures, bool contact) {
    const auto collected = Context::Local<Scratch>().creatures.Borrow();
    // Collecting comes before hurting so that HurtCreature can be told the full number. If one
    // target is left and four creatures are collected, the first successful hit ends the loop, but
    // it was still passed a total of 4.
    Collect(creatures, contact, *collected);
    for (const SkillHitResult& hit : *collected) {
        if (IsSpent()) break;
        HurtCreature(hit, static_cast<int32_t>(collected->size()));
    }
    if (!collected->empty()) RewardHits();
}

void SkillDetection::Collect(const SkillHits& creatures, bool contact, std::vector<SkillHitResult>& collected) {
    const SkillMask mask = skill_->RootSkill()->data->Mask();
    const FP mostContacts = contact ? Data().MoveCollisionCount() : FP();
    // Marks the contacts seen in this call, so that the loop at the end can tell which ones
    // weren't.
    pass_++;
    for (const SkillHitResult& hit : creatures) {
        BattleCreature& creature = *hit.creature;
        Contact* const known = contact ? contacts_.Find(ContactKey(hit)) : nullptr;
        // Must precede the checks that skip a creature. Otherwise one that is still touching would
        // look as if it had left, and could be hit again without leaving.
        if (known) known->seenInPass = pass_;
        if (IsSpent()) break;
        if (contact) {
            if (known &&
                (known->isInContact || GameTime::Time() - known->lastTime < Settings::Instance().MoveCollisionInterval))
                continue;
            // Counted per creature over all colliders, so overlapping windows share the limit.
            if (moveCollisionHitCount_.GetOr(creature.ID) >= mostContacts) continue;
        }
        const bool canHurt = CanHurtCreature(creature);
        if (canHurt) collected.push_back(hit);
        if (!contact) continue;
        Contact& touched = contacts_[ContactKey(hit)];
        // Stored even if the creature can't be hurt, so the same collider checks it again only
        // after the collision interval.
        touched.lastTime = GameTime::Time();
        touched.seenInPass = pass_;
        // Creatures that evade are tested again.
        if (!canHurt || creature.HasIgnoreCollectionFlag(mask) || creature.HasAttribute(CreatureFlag::EvadingDamage))
            continue;
        // Reached by hits that count. From here on, the creature must leave or a window must close
        // before this collider can hit it again.
        touched.isInContact = true;
        moveCollisionHitCount_[creature.ID]++;
    }
    // Scans neither read nor change contacts, so a creature in constant touch is still hit by
    // every scan that has targets left.
    if (!contact) return;
    for (auto& [key, one] : contacts_)
        if (one.seenInPass != pass_) one.isInContact = false; // the creature has left and can be hit again
}

bool SkillDetection::CanHurtCreature(const BattleCreature& creature) const {
    const SkillData& record = *Data().rawData;
    const std::vector<int32_t>& needed = record.collectionBuffFilter;
    const std::vector<int32_t>& excluded = record.collectionExclusiveBuffFilter;
    // One buff of the needed list is enough, and one of the excluded list is too many. With needed
    // {1, 2} and excluded {3}, a creature with buff 2 passes, and one with 2 and 3 doesn't. An
    // empty list sets no condition.
    if (!needed.empty() || !excluded.empty()) {
        const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>();
        if (!needed.empty() && !buffs->HasAny(creature.ID, needed)) return false;
        if (!excluded.empty() && buffs->HasAny(creature.ID, excluded)) return false;
    }
    return Data().CanHurtThisActor(Owner(), &creature);
}

void SkillDetection::HurtCreature(const SkillHitResult& hit, int32_t totalHitCount) {
    // Hits of a beam are placed at its end; for other shapes no point is passed.
    const std::optional<FPVector3> hitPoint = isRay_ ? std::optional(endPointOfCutableCube_) : std::nullopt;
    const Profiler::Sample sample("HurtActor");
    // A hit that HurtActor turns down doesn't use up a target.
    if (skill_->HurtActor(hit, hitPoint, totalHitCount, true)) totalAffectedCount_++;
}

void SkillDetection::RewardHits() {
    const DisplayConfig& display = *skill_->display;
    // Runs once per pass with collected creatures, however many there are. With 1 contact and 3
    // scans allowed, the first 4 such passes give anger and later ones don't.
    if (const Maybe<PlayerCreature> player = Owner()->AsPlayer();
        player && addRageCount_++ < Data().MoveCollisionCount() + Data().InitiativeScanCount()) {
        // The cast relies on the skill type and the slot having the same numeric values.
        const auto slot = static_cast<SkillSlot>(skill_->RootSkill()->Type());
        player->anger->AddAnger(Data().AngerAdd() * player->AffectedProperty(slot).Get(Attribute::AngerRate), false);
    }
    IComplexShows& shows = *Shows::GameShows()->ComplexShows();
    if (display.blockFrameCount > 0) shows.BlockFrame(display.blockFrameCount);
    if (display.hitBulletTimeID > 0) shows.BulletTime(display.hitBulletTimeID, HitBulletTimePriority);
    if (display.hitScreenEffect && GameEnvironment::Mode() == GameMode::Game) shows.PlayBashScreenEffect();
    Owner()->MakeTriggersResetTimerNeeded();
}

// ------------------------------------------------------------------------------------------------ shape

AABB2D SkillDetection::GetBounds() const {
    SkillShape shape;
    return TryGetShape(shape) ? BoundsOf(shape) : AABB2D();
}

bool SkillDetection::TryGetShape(SkillShape& shape) const {
    // Relies on the order of ColliderShape: shapes declared after Point have no SkillShape here.
    if (colliders_.empty() || colliders_.front()->Shape() > ColliderShape::Point) return false;
    // Moved to the body's present position, so the result doesn't lag behind the last collision
    // test.
    colliders_.front()->UpdatetTransform(*MainBody());
    shape = colliders_.front()->GetShape();
    return true;
}

bool SkillDetection::TryGetFirstCircle(Circle& circle) const {
    for (const FrameData* frame : collectionFrames_) {
        const auto& pose = TriggerParam::Unpack<TriggerParam::ColliderPoseCls>(frame->BeginTrigger()->param);
        // An angle of 0 counts as a full circle, just like 360.
        if (pose.shape != ColliderShape::Fan || (pose.Angle() != 0 && pose.Angle() != 360)) continue;
        // Uses the recorded radius without range alterations, and the skill's own position without
        // the collider's offset.
        circle = {XZToVector2(skill_->transform->Position()), pose.Radius()};
        return true;
    }
    return false;
}

} // namespace battle
