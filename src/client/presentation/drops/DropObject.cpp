/*
 * Runs the life of one group of pieces. Create asks the subclass for each piece, Gather sets the
 * target and speeds, and OnUpdate lets the subclass fly the pieces and destroys those that are
 * done. Arrived pieces stay in the list without a resource. When none is pending, the group raises
 * DestroyDrop, and the listener calls DestroyGroup.
 */
#include "client/presentation/drops/DropObject.h"

#include "client/presentation/drops/DropEvents.h"
#include "client/presentation/effects/BattleEffects.h"
#include "client/run/FixedPointExtension.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/battle/hud/BattleHUDView.h"
#include "config/Global.h"
#include "config/records/EffectDefine.h"
#include "engine/core/Transform.h"
#include "framework/event/EventDispatcher.h"
#include "platform/time/Time.h"
#include "platform/tween/Tween.h"

#include <algorithm>

namespace client {

void DropObject::Create(const CreateDropDesc& desc, engine::ITransformInfo* target) {
    // The fallback without a target: the pieces then gather where they were dropped.
    targetPosition_ = desc.worldPosition;
    SetTarget(target);
    gatherSpeed_ = desc.dropGatheringSpeed;
    for (int32_t i = 0; i < desc.num; i++) {
        auto entity = std::make_unique<DropEntity>();
        entity->bornTime = Time::Now();
        // A piece that can't be shown is left out. If that leaves none, the first update raises
        // DestroyDrop.
        if (CreateEntity(static_cast<size_t>(i), desc, *entity)) entities_.push_back(std::move(entity));
    }
}

void DropObject::SetTarget(engine::ITransformInfo* target) {
    // A target of another type gives null here; its position is then taken once and not followed.
    target_ = dynamic_cast<engine::Transform*>(target);
    if (target) targetPosition_ = FixedPointExtension::ToEngineVector3(target->Position());
}

void DropObject::Gather(engine::ITransformInfo* target) {
    SetTarget(target); // another hero may have taken over since the drop
    autoGather_ = true;
    // The lower bound keeps the division below from dividing by zero.
    const float longest = std::max(ARPGBasicConfig::Instance().DropMaxFlyingTime, 0.01f);
    for (const auto& entity : entities_) {
        if (!entity->resource || !entity->resource->Object()) continue;
        const float distance =
            Vector3::Distance(entity->resource->Object()->GetTransform().Position(), targetPosition_);
        // Far pieces fly faster to keep to the longest time. With a limit of 1 second, one 40
        // units away gets 40 instead of the default 25.5. A target that moves off can still make
        // it longer.
        entity->flySpeed = std::max({gatherSpeed_, distance / longest, 1.0f});
    }
}

void DropObject::OnRoomClean() {
    for (const auto& entity : entities_)
        if (entity->title) entity->title->SetState(HUDStuffTitle::State::Cleared);
}

void DropObject::OnUpdate() {
    if (target_) targetPosition_ = FixedPointExtension::ToEngineVector3(target_->Position());
    bool isPending = false;
    for (const auto& entity : entities_) {
        if (!entity->resource) continue;
        // A piece whose object has vanished counts as done, or the group would wait for it for
        // ever. Before Gather, the others just stay pending.
        const bool isDone =
            !entity->resource->Object() || (autoGather_ && Fly(*entity, targetPosition_ + Vector3::Up()));
        if (isDone) DestroyEntity(*entity);
        isPending |= !isDone;
    }
    // Must stay last: the listener destroys this group during the call.
    if (!isPending) EventDispatcher::TriggerEvent(EventDef::DestroyDrop, this);
}

float DropObject::MoveTowards(DropEntity& entity, Vector3 target) {
    const Vector3 way = target - entity.resource->Object()->GetTransform().Position();
    // Can't overshoot: from 1 unit away at speed 25.5, a frame of 0.02 s leaves 0.49, and a longer
    // one ends on the target.
    const float left = std::max(way.Length() - entity.flySpeed * Time::Delta(), 0.0f);
    entity.resource->SetPosition(target - way.Normalized() * left);
    return left;
}

void DropObject::DestroyEntity(DropEntity& entity) {
    // Taking the resource out first makes a second call return early, as when DestroyGroup meets
    // pieces that have arrived.
    const Ref<SceneObjectResource> resource = std::exchange(entity.resource, nullptr);
    if (!resource) return;
    // Before the model that they hang on returns to its pool.
    BattleEffects::Unload(entity.qualityFx);
    BattleEffects::Unload(entity.trail);
    BattleHUDView::Remove(entity.title);
    entity.title = nullptr;
    // Their callbacks may hold a plain pointer to the resource.
    Tween::KillAllOf(resource);
    // Coins are effects and fade out; item models go back at once.
    if (auto* effect = dynamic_cast<EffectResource*>(resource.Get()))
        effect->Stop(true);
    else
        resource->Unload();
}

void DropObject::DestroyGroup() {
    for (const auto& entity : entities_) DestroyEntity(*entity);
    Owner().Destroy();
}

// The index is ignored, since all coins of a drop look the same. They don't jump but wait at the
// drop's position.
bool DropCoin::CreateEntity(size_t, const CreateDropDesc& desc, DropEntity& entity) {
    entity.name = config::Global::Effect()->DropCoin;
    const Ref<EffectResource> coin = BattleEffects::Load(entity.name, true);
    if (!coin->Object()) return false;
    coin->SetPosition(desc.worldPosition);
    coin->SetRotation(Quaternion::Look(desc.direction));
    coin->Loop();
    entity.resource = coin;
    return true;
}

// Its last particles live out after it has arrived.
bool DropCoin::Fly(DropEntity& entity, Vector3 target) {
    return MoveTowards(entity, target) < ArrivalDistance;
}

} // namespace client
