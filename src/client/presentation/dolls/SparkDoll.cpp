/*
 * Drives the effects of one spark on a pooled scene object. CreateEffect and CreateSubEffect start
 * a load and finish in a callback bound to scope_, which DestroySelf ends before it clears
 * anything else. A loaded sub-effect is placed in the world, in the target's space, on the owner's
 * bone or on this object, then sorted into a list that decides its end: playing ones stop with the
 * spark, unbound ones run on, and following ones are let go. Lines need both ends and a loaded
 * LineEffect, which may arrive in either order, so each arrival calls UpdateLine.
 */
#include "client/presentation/dolls/SparkDoll.h"

#include "base/ParseNumber.h"
#include "battle/buffs/IBuffInfo.h"
#include "battle/config/CharacterConfig.h"
#include "battle/config/DisplayConfig.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/ICreatureInfo.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/skills/ISkillInfo.h"
#include "battle/sparks/TriggerParam.h"
#include "client/presentation/ComplexShows.h"
#include "client/presentation/GameShows.h"
#include "client/presentation/GameShowsUtils.h"
#include "client/presentation/dolls/CharacterDoll.h"
#include "client/presentation/dolls/SparkShows.h"
#include "client/presentation/effects/BattleEffects.h"
#include "client/presentation/effects/CountdownEffect.h"
#include "client/presentation/effects/FillShapeEffect.h"
#include "client/presentation/effects/LineEffect.h"
#include "client/presentation/effects/LineEffectResource.h"
#include "client/presentation/effects/SharedEffectManager.h"
#include "client/services/ARPGBasicConfig.h"
#include "config/Global.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Transform.h"
#include "framework/common/ApplicationState.h"
#include "framework/common/CommonTools.h"
#include "framework/common/FollowTarget.h"
#include "framework/common/Geometry.h"
#include "framework/resource/PoolManager.h"
#include "platform/loop/Loop.h"

#include <algorithm>

namespace client {

using battle::FollowManner;
using battle::PlayEffectCls;
using FixedPointExtension::ToEngineVector3;

namespace {

Vector3 ToVector(const battle::Point3DF& point) {
    return {point.x, point.y, point.z};
}

Quaternion Yaw(float degrees) {
    return Quaternion::About(Vector3::Up(), degrees);
}

// "$12" names the fill shape 12.
std::optional<int32_t> FillShapeID(std::string_view name) {
    // A name without "$" gives nullopt, and the caller then loads it as an ordinary effect.
    return name.starts_with('$') ? base::ParseNumber<int32_t>(name.substr(1)) : std::nullopt;
}

// A spark without a display config counts as using the character's own body.
bool IsCharacterBody(const battle::ISparkInfo& spark) {
    return !spark.display || spark.display->bodyType == battle::BodyType::CharacterSelf;
}

// Character-body sparks and buffs qualify at once. Anything else has to be a skill of a type other
// than Effect; a spark that is neither buff nor skill fails the cast and stays on its own object.
bool CanAttachToBone(const battle::ISparkInfo& spark) {
    if (IsCharacterBody(spark) || spark.IsBuff()) return true;
    const auto* skill = dynamic_cast<const battle::ISkillInfo*>(&spark);
    return skill && skill->Type() != battle::SkillType::Effect;
}

// The two configs multiply: an external scale of 1.5 and an internal one of 2 give 3. A missing
// external config counts as 1, and so does a missing owner.
float ModelScale(const battle::ICreatureInfo* owner) {
    if (!owner) return 1;
    return (owner->ExternalCfg() ? owner->ExternalCfg()->Scale : 1) * owner->InternalCfg()->scale;
}

// A larger body strikes further, and its warnings have to show that.
float ReachScale(const battle::ICreatureInfo* owner) {
    // Only a HumanBody has a skill scale; a missing owner or another kind of body leaves the reach
    // at 1.
    const auto* body = owner ? dynamic_cast<const battle::HumanBody*>(owner->HumanBodyInfo().Get()) : nullptr;
    return body ? body->SkillScale().ToFloat() : 1;
}

// Follows the target, or with FollowManner::None is placed beside it once.
void Follow(EffectResource& effect, const battle::ISparkInfo& spark, const PlayEffectCls& param, SceneObject& target,
            bool isRealBone, bool updatesRotation, float scale) {
    // A real bone gives its own transform scale, any other target the scale from the owner's
    // configs. Only x is read, so the bone is taken as evenly scaled: an effect scale of 2 on a
    // bone at 1.5 becomes 3.
    if (param.applyCreatureScale || IsCharacterBody(spark))
        scale *= isRealBone ? target.GetTransform().Scale().x : ModelScale(spark.OwnerInfo());
    const Vector3 size = Vector3::One() * scale;
    if (param.followManner == FollowManner::None)
        return FollowTarget::Transform(effect.Object()->GetTransform(), target.GetTransform(), ToVector(param.position),
                                       Yaw(param.rotation), size);
    effect.GetComponent<FollowTarget>(true)->Follow(&target, true, ToVector(param.position), updatesRotation,
                                                    Yaw(param.rotation), size);
}

// Effects that can no longer play are swept out on each call, so the list of a long-lived spark
// does not keep growing. An earlier entry of the same effect goes too, which leaves it in the list
// once, at the end.
void AddOnce(std::vector<Ref<EffectResource>>& effects, EffectResource& effect) {
    std::erase_if(effects, [&effect](const Ref<EffectResource>& one) { return !one->IsPlayable() || one == &effect; });
    effects.emplace_back(&effect);
}

} // namespace

SparkDoll::SparkDoll(Ref<Recyclable> recyclable) : recyclable_(std::move(recyclable)) {
    Attach(*recyclable_->As<SceneObject>(), SyncTransformBase::AllAxes);
}

// Covers a doll that is dropped without DestroySelf. After an explicit call recyclable_ is null
// and this does nothing.
SparkDoll::~SparkDoll() {
    DestroySelf(false);
}

// --- the main effect

void SparkDoll::CreateEffect(battle::ISparkInfo* spark, std::string_view effectName, FP scale) {
    // For an empty name or "Empty", mainEf_ stays null, which later lets a sub-effect supply the
    // line.
    if (!GetObject() || effectName.empty() || effectName == "Empty") return;
    const std::string name = GameShowsUtils::GetSkillEffect(spark, effectName);
    mainEf_ = BattleEffects::Load(name, config::Global::IsMarkedUsingSync(name));
    mainEf_->AddLoadedCallback(scope_.Guard([this, scale](GameResource&) { OnMainEffectLoaded(scale.ToFloat()); }));
}

void SparkDoll::OnMainEffectLoaded(float scale) {
    // By the time the load ends there may be no effect object, or no object of this doll to hold
    // it.
    if (!mainEf_->Object() || !GetObject()) return BattleEffects::Unload(mainEf_);
    line_ = mainEf_->Object()->GetBelow<LineEffect>(true).Get();
    if (line_) {
        // A line takes its place from its two ends, so it gets neither the scale nor the parent.
        // It stays hidden until UpdateLine knows both ends.
        mainEf_->SetVisible(false);
        UpdateLine();
    } else {
        mainEf_->SetLocalScale(Vector3::One() * scale);
        mainEf_->SetParent(GetObject());
        mainEf_->Loop();
    }
    // The load can end while sparks are switched off, and the steps above may just have started
    // the effect.
    HideIfSparksAreHidden();
}

// May come before or after the main effect has loaded. Without line_, UpdateLine returns early,
// and OnMainEffectLoaded calls it again.
void SparkDoll::SetMainEffectAsLine(battle::ISyncTransform* startTrans, battle::ISyncTransform* endTrans) {
    if (!GetObject()) return;
    startTrans_ = startTrans;
    endTrans_ = endTrans;
    // The ends can be replaced by further calls, but the per-frame update is registered only once.
    // It runs in the late phase so that the line can use positions that were changed earlier in
    // the frame.
    if (!std::exchange(asLine_, true)) scope_.Add(Loop::On(Phase::Late, Bind<&SparkDoll::UpdateLine>(this)));
    UpdateLine();
}

void SparkDoll::UpdateLine() {
    const SceneObject* start = ObjectOf(startTrans_.Get());
    const SceneObject* end = ObjectOf(endTrans_.Get());
    // Both ends are held weakly; when one is gone the line keeps its last shape.
    if (!line_ || !start || !end) return;
    // Both ends are known from here on, so a main effect hidden on load can start, unless sparks
    // are hidden as a whole. mainEf_ is null when the line came from a sub-effect.
    if (mainEf_ && !mainEf_->Visible() && battle::GameEnvironment::IsSparkVisible()) mainEf_->Loop();
    line_->SetLine(start->GetTransform().Position(), end->GetTransform().Position());
}

// --- sub-effects

void SparkDoll::CreateSubEffect(battle::ISparkInfo* spark, const PlayEffectCls& param) {
    if (!GetObject() || param.name.empty()) return;
    const std::string name = GameShowsUtils::GetSkillEffect(spark, param.name);
    const auto* buff = dynamic_cast<const battle::IBuffInfo*>(spark);
    // A live buff borrows the effect kept for its owner under this name instead of loading its
    // own. Other sparks, and a buff that is no longer alive, get an effect of their own.
    const bool isShared = buff && buff->Alive();

    Ref<EffectResource> effect;
    if (isShared) {
        sharedFrom_ = &SharedEffectManager::Instance();
        effect = sharedFrom_->GetSharedEffect(spark->GetOwnerID(), name);
        // Recorded for each request, even for a repeated name, so that each borrowing is matched
        // by one return in DestroyFollowers.
        sharedEffects_.push_back({spark->GetOwnerID(), name});
    } else {
        const std::optional<int32_t> shapeID = FillShapeID(name);
        effect = shapeID ? Ref<EffectResource>(FillShapeEffectResource::Create(*shapeID))
                         : BattleEffects::Load(name, config::Global::IsMarkedUsingSync(name));
        effect->seperateWithParentWhenStop = true;
        // Has to be listed before the callback is added: OnSubEffectLoaded takes an effect that is
        // missing from this list for a shared one.
        loadingEffects_.push_back(effect);
    }
    // A first place at the spark's body. The effect keeps it when PlaceSubEffect finds no better
    // one, for example when the spark has no transform in the target's space.
    effect->SetPosition(ToEngineVector3(spark->MainBodyInfo()->Position()));
    effect->AddLoadedCallback(
        scope_.Guard([this, spark = WeakRef<battle::ISparkInfo>(spark), param](GameResource& loaded) {
            auto& self = static_cast<EffectResource&>(loaded);
            // The spark is held weakly because it may end during the load; param is a copy for the
            // same reason.
            if (spark && self.Object() && GetObject()) OnSubEffectLoaded(self, *spark.Get(), param);
            // Erased only after OnSubEffectLoaded has read the list, and also when the spark is
            // gone, so that DestroySelf gives up just the effects still loading.
            std::erase(loadingEffects_, &self);
        }));
    // An own effect plays for the shorter of the spark's duration and the configured maximum: 5
    // with a maximum of 3 gives 3. A shared one gets no duration from a single borrower.
    if (!isShared)
        effect->Play(
            std::min(spark->GetDisplayEffectDuration(param.duration), config::Global::GetEffectMaxDuration(name)),
            true);
    HideIfSparksAreHidden();
}

void SparkDoll::OnSubEffectLoaded(EffectResource& effect, battle::ISparkInfo& spark, const PlayEffectCls& param) {
    const bool isShared = std::ranges::count(loadingEffects_, &effect, &Ref<EffectResource>::Get) == 0;
    if (config::Global::IsMarkedAsCountdown(effect.ResName()))
        if (const auto countdown = effect.Object()->GetBelow<CountdownEffect>(true)) countdown->Play(param.duration);

    // PlaceSubEffect overwrites the local scale, so a fill shape's own is saved first and put back
    // below. With applyCreatureScale it also grows with the owner's reach: (4, 1, 4) at a reach of
    // 1.5 becomes (6, 1.5, 6).
    const Vector3 ownScale = effect.LocalScale();
    PlaceSubEffect(effect, spark, param);
    if (dynamic_cast<FillShapeEffectResource*>(&effect)) // its scale is its shape
        effect.SetLocalScale(ownScale * (param.applyCreatureScale ? ReachScale(spark.OwnerInfo()) : 1));
    // A main effect that is still loading already counts, so a sub-effect cannot take line_ from
    // it.
    if (!mainEf_) AdoptLine(effect);

    // A shared effect is listed only as following, because it is returned rather than stopped. One
    // bound to the spark goes to the playing list, even if PlaceSubEffect has also listed it as a
    // follower. The rest are unbound, unless they already follow something.
    if (isShared)
        AddOnce(followingEffects_, effect);
    else if (param.destroyWhenEntityLeaving)
        AddOnce(playingEffects_, effect);
    else if (std::ranges::count(followingEffects_, &effect, &Ref<EffectResource>::Get) == 0)
        AddOnce(unbindEffects_, effect);
    HideIfSparksAreHidden();
}

// A skill that animates its owner has no main effect, so one of its frames brings its beam.
void SparkDoll::AdoptLine(EffectResource& effect) {
    const auto line = effect.Object()->GetBelow<LineEffect>(true);
    if (!line) return;
    line_ = line.Get();
    line->SetLine(effect.Position(), effect.Position()); // a pooled one still has its last ends
    // Stretches the line at once if both ends are known; until then it has no length and sits at
    // the effect.
    UpdateLine();
}

void SparkDoll::PlaceSubEffect(EffectResource& effect, battle::ISparkInfo& spark, const PlayEffectCls& param) {
    // A scale of 0 counts as not set and becomes 1 before the spark adjusts it.
    const float scale = spark.GetDisplayEffectScale(param.scale == 0 ? 1 : param.scale);
    const auto place = [&](Vector3 position, Quaternion rotation) {
        effect.SetPosition(position);
        effect.SetRotation(rotation);
        effect.SetLocalScale(Vector3::One() * scale);
    };
    if (param.space == battle::Space::GlobalSpace) {
        // The position is a point in the world, or an offset from the spark's body if the flag is
        // set: with the body at (10, 0, 5) and an effect offset of (1, 0, 0) the effect lands at
        // (11, 0, 5).
        const Vector3 origin =
            param.addOwnerPositionToGlobalSpace ? ToEngineVector3(spark.MainBodyInfo()->Position()) : Vector3();
        return place(origin + ToVector(spark.GetEffectOffset(param.position)), Yaw(param.rotation));
    }
    if (param.space == battle::Space::TargetSpace) {
        FPVector3 position;
        FPQuaternion rotation;
        if (spark.GetEffectTransformInTargetSpace(param.position, param.rotation, position, rotation))
            place(ToEngineVector3(position), FixedPointExtension::ToEngineQuaternion(rotation));
        return;
    }
    // Null both for a spark that may not use bones and for an owner without a character doll; the
    // two cases part below.
    CharacterDoll* owner = CanAttachToBone(spark) ? CharacterDoll::Of(spark.OwnerInfo()) : nullptr;
    if (owner) return PlaceOnOwner(effect, spark, param, *owner, scale);
    // Such a spark belongs on its character, so without a character doll the effect stays where it
    // is instead of following this object.
    if (IsCharacterBody(spark)) return;
    Follow(effect, spark, param, *GetObject(), false, param.followManner != FollowManner::Position, scale);
    // With FollowManner::None the effect was only placed once, so there is no follower to release
    // later.
    if (param.followManner != FollowManner::None) AddOnce(followingEffects_, effect);
}

void SparkDoll::PlaceOnOwner(EffectResource& effect, battle::ISparkInfo& spark, const PlayEffectCls& param,
                             CharacterDoll& owner, float scale) {
    SceneObject& object = *effect.Object();
    if (param.followManner == FollowManner::None) {
        // A child for a moment only, so that offset, rotation and scale are taken relative to the
        // bone. It is detached right after, and the character then moves on without it.
        owner.SetAsChild(object, param.local, ToVector(spark.GetEffectOffset(param.position)), param.rotation, scale);
        return effect.SetParent(nullptr, true);
    }
    // Only PositionAndRotation turns with the bone. The other manners take just its position here
    // and get their rotation from the steps below.
    Follow(effect, spark, param, owner.GetBone(param.local), CharacterDoll::IsRealBone(param.local),
           param.followManner == FollowManner::PositionAndRotation, scale);
    // The follower leaves the rotation alone, so the yaw is set once and stays fixed in the world.
    if (param.followManner == FollowManner::Position) effect.SetRotation(Yaw(param.rotation));
    // It stays at the bone, and turns with the whole character. A shared effect may have both followers already.
    if (param.followManner == FollowManner::PositionAndRotationY && object.GetAll<FollowTarget>(true).size() < 2)
        effect.AddComponent<FollowTarget>()->Follow(owner.GetObject(), false, {}, true, Yaw(param.rotation),
                                                    object.GetTransform().LocalScale());
    AddOnce(followingEffects_, effect);
    owner.AddFollowingEffect(effect);
    // A skill's effect may still be on the character when the next room has loaded, and is stopped
    // then. A buff's effect is left out, so a room change does not end it this way.
    if (const auto sparks = GameShows::Find<SparkShows>(); sparks && !spark.IsBuff()) sparks->StopInNextRoom(effect);
}

// --- visibility and release

void SparkDoll::SetVisible(bool visible) {
    if (mainEf_) mainEf_->SetVisible(visible);
    // Showing the spark again must not bring up a ray that HideWarningRay has put away.
    if (warningRay_) warningRay_->SetVisible(visible && warningRay_->IsShown());
    for (const Effects* effects : {&playingEffects_, &unbindEffects_, &followingEffects_})
        for (const Ref<EffectResource>& effect : *effects) effect->SetVisible(visible);
}

// Only hides and never shows, so it can follow any step that may have started an effect.
void SparkDoll::HideIfSparksAreHidden() {
    if (!battle::GameEnvironment::IsSparkVisible()) SetVisible(false);
}

void SparkDoll::DestroyFollowers() {
    const Effects followers = std::exchange(followingEffects_, {});
    // Another buff may be using the same shared effect, so a doll that has borrowed any stops
    // nothing directly and hands each one back by owner and name.
    if (sharedEffects_.empty())
        for (const Ref<EffectResource>& effect : followers) BattleEffects::DetachAndStop(*effect);
    for (const SharedEffect& shared : std::exchange(sharedEffects_, {}))
        if (sharedFrom_) sharedFrom_->ReturnSharedEffect(shared.ownerID, shared.name);
}

void SparkDoll::DestroySelf(bool roomUnloading) {
    // A second call ends here, since the first one cleared recyclable_. On quitting nothing is
    // released or returned to the pool.
    if (!recyclable_ || ApplicationState::IsQuitting()) return;
    // Comes first, so that no load callback or line update works on a half-cleared doll.
    scope_.End();
    warningRay_ = nullptr;
    line_ = nullptr;
    for (Ref<EffectResource>& effect : std::exchange(loadingEffects_, {})) BattleEffects::Unload(effect);
    // Unloaded at once if the room goes or it cannot play. Otherwise it is detached, so that it
    // can fade out while this object is already back in the pool.
    if (mainEf_ && (roomUnloading || !mainEf_->IsPlayable())) BattleEffects::Unload(mainEf_);
    if (mainEf_) BattleEffects::DetachAndStop(*std::exchange(mainEf_, nullptr));
    // While the room stays, only the references are dropped and the effects play to their end.
    for (Ref<EffectResource>& effect : std::exchange(unbindEffects_, {}))
        if (roomUnloading) BattleEffects::Unload(effect);
    for (Ref<EffectResource>& effect : std::exchange(playingEffects_, {}))
        roomUnloading ? BattleEffects::Unload(effect) : BattleEffects::DetachAndStop(*effect);
    for (const WeakRef<Geometry>& geometry : std::exchange(geometryList_, {}))
        if (geometry) geometry->Owner().Destroy();
    // DestroyFollowers also empties followingEffects_, so the loop below has work only when
    // nothing was borrowed. That loop releases just the followers of this object; an effect on a
    // character's bone keeps following it.
    if (!sharedEffects_.empty()) DestroyFollowers();
    // The others finish by themselves, but must not follow this object into its next use.
    for (const Ref<EffectResource>& effect : std::exchange(followingEffects_, {}))
        if (FollowTarget* follower = effect->GetComponent<FollowTarget>(false);
            follower && follower->Target() == GetObject())
            follower->Unfollow();

    // The doll lets go of the object before the pool can hand it to another spark.
    sync_ = nullptr;
    // recyclable_ is emptied before the return, so the destructor cannot give the same entry back
    // twice.
    const Ref<Recyclable> entry = std::exchange(recyclable_, nullptr);
    PoolManager::Instance().Return(entry);
}

// --- tips, warning ray and debug shapes

void SparkDoll::ShowTips(battle::TipsType type, std::string_view text, const FPVector3& fromPosition) {
    if (const SceneObject* object = GetObject())
        ComplexShows::ShowTips(type, text, fromPosition, *object, Vector3::One());
}

void SparkDoll::ShowWarningRay(battle::CharacterGroup group) {
    if (!GetObject()) return;
    // Made on the first call and kept through HideWarningRay for the next one.
    if (!warningRay_) warningRay_ = LineEffectResource::Create(group);
    Vector3 start = sync_->Position();
    // The body's own height is replaced by the configured one, so the ray starts at the same level
    // for tall and short bodies.
    start.y = ARPGBasicConfig::Instance().EffectWarningLineHeight;
    warningRay_->ShowRay(start, sync_->Rotation() * Vector3::Forward());
}

void SparkDoll::HideWarningRay(bool withHighlight) {
    if (warningRay_) warningRay_->HideRay(withHighlight);
}

void SparkDoll::ShowShape(int32_t index, battle::GeometryShape shape, const FPVector3& position,
                          const FPVector3& forward, const FPVector3& size, FP inRadius, FP outRadius, FP angle) {
    // A negative index would turn into a huge slot number in the cast below.
    if (!GetObject() || index < 0) return;
    const Geometry::Desc desc{ToEngineVector3(size), outRadius.ToFloat(), inRadius.ToFloat(), angle.ToFloat()};
    const auto slot = static_cast<size_t>(index);
    // Slots may be filled out of order: index 3 in an empty list makes four slots, the first three
    // of them null.
    if (slot >= geometryList_.size()) geometryList_.resize(slot + 1);
    WeakRef<Geometry>& geometry = geometryList_[slot];
    // The slot is null if it was never used or if its geometry has been destroyed meanwhile. An
    // existing one is reshaped instead.
    if (!geometry) geometry = &Geometry::Create(shape, desc);
    geometry->SetShape(shape, desc);
    geometry->GetTransform().SetPosition(ToEngineVector3(position));
    // Height is dropped to keep the shape level. A forward that points straight up becomes zero
    // and gives no direction, so the shape keeps its last one.
    const Vector3 flat{forward.x.ToFloat(), 0, forward.z.ToFloat()};
    if (flat != Vector3()) geometry->GetTransform().SetForward(flat);
    geometry->Owner().SetActive(true);
}

void SparkDoll::HideShape(int32_t index) {
    // An index of -1 becomes the largest size_t and fails the range check, so it needs no test of
    // its own.
    const auto slot = static_cast<size_t>(index);
    if (slot < geometryList_.size() && geometryList_[slot]) geometryList_[slot]->Owner().SetActive(false);
}

} // namespace client
