/*
 * Draws a warning ray from a point to the first thing in the battle's physics that stops it.
 * ShowRay and UpdateRay store the origin and direction, and the frame update casts again and
 * rewrites the two points of the line while the resource is visible. Showing and hiding are tweens
 * of the tint, bound to this object so that a new one can first kill those still running.
 */
#include "client/presentation/effects/LineEffectResource.h"

#include "battle/creatures/ICreatureInfo.h"
#include "client/run/FixedPointExtension.h"
#include "config/Global.h"
#include "config/records/EffectDefine.h"
#include "engine/physics/PhysicsGraph.h"
#include "engine/shell/LayerDef.h"
#include "platform/render/LineRenderer.h"
#include "platform/tween/Tween.h"

namespace client {

namespace {

constexpr float RayLength = 100;
constexpr float RayFadeSeconds = 0.1f;
constexpr float RayOpacity = 0.7f; // the ground shows through

// Only reads the battle's physics.
Vector3 RayEnd(Vector3 center, Vector3 forward, battle::CharacterGroup selfGroup) {
    using engine::LayerDef;
    using FixedPointExtension::ToFixedVector2IgnoreY;
    // Pits and parapets are in the mask, yet the filter below lets the ray pass through hits with
    // those tags, as it does with creatures of its own group.
    constexpr int32_t Mask =
        1 << LayerDef::BattleActor | 1 << LayerDef::Pit | 1 << LayerDef::Parapet | 1 << LayerDef::Wall;
    const auto stopsRay = [selfGroup](const engine::SceneHitResult& hit) {
        const auto* creature = dynamic_cast<const battle::ICreatureInfo*>(hit.GetCreature());
        return !(creature && creature->Group() == selfGroup) && hit.Tag() != "Pit" && hit.Tag() != "Parapet";
    };
    // The physics is flat: its x and y are x and z in the world. The end of the ray therefore
    // takes its height from the origin.
    const engine::Ray2D ray{ToFixedVector2IgnoreY(center), ToFixedVector2IgnoreY(forward * RayLength)};
    engine::SceneHitResult hit;
    if (engine::PhysicsGraph::HasInstance() &&
        engine::PhysicsGraph::Instance().RaycastNearestOfAll(ray, engine::RaycastRequirement::GetPointAndNormal, hit,
                                                             Mask, stopsRay))
        return {hit.point.x.ToFloat(), center.y, hit.point.y.ToFloat()};
    // With no physics graph, or nothing in the way, the ray has its full length.
    return center + forward * RayLength;
}

} // namespace

Ref<LineEffectResource> LineEffectResource::Create(battle::CharacterGroup selfGroup) {
    Ref<LineEffectResource> ray = Make<LineEffectResource>();
    ray->selfGroup_ = selfGroup;
    ray->loop = true;
    ray->SetVisible(false);
    ray->Load(PoolType::BATTLE_EFFECT, config::Global::Effect()->WarningLine, true);
    if (ray->Object()) ray->lineRenderer_ = ray->Object()->GetBelow<LineRenderer>(true).Get();
    return ray;
}

void LineEffectResource::ShowRay(Vector3 center, Vector3 forward) {
    // A repeated call changes nothing, not even the position; a shown ray is moved with UpdateRay.
    if (std::exchange(isShown_, true)) return;
    UpdateRay(center, forward);
    SetVisible(true);
    // Must come after SetVisible, since UpdateLine skips a hidden ray. Without it the line would
    // show its old points until the next update.
    UpdateLine();
    Tween::KillAllOf(this); // the last ray may still be fading
    SetLook(0, 0);
    Tween::Run(RayFadeSeconds, [this](float share) { SetLook(0, share); }).BindTo(this);
}

void LineEffectResource::UpdateRay(Vector3 center, Vector3 forward) {
    center_ = center;
    forward_ = forward;
}

void LineEffectResource::HideRay(bool withHighlight) {
    // The ray counts as hidden from here on, though it stays visible through the flash, so ShowRay
    // can start it again in the meantime.
    if (!std::exchange(isShown_, false)) return;
    Tween::KillAllOf(this);
    if (!withHighlight || !lineRenderer_) return SetVisible(false);
    // Two tweens in a row: during the first 0.1 s the colour goes to white at full opacity, and
    // during the next 0.1 s the white fades out. The object is hidden after 0.2 s.
    Tween::Run(RayFadeSeconds, [this](float share) { SetLook(share, 1); }).SetEase(Ease::OutCubic).BindTo(this);
    Tween::Run(RayFadeSeconds, [this](float share) { SetLook(1, 1 - share); })
        .SetEase(Ease::OutCubic)
        .SetDelay(RayFadeSeconds)
        .BindTo(this)
        .OnDone([this] { SetVisible(false); });
}

void LineEffectResource::SetLook(float whiteness, float opacity) {
    if (!lineRenderer_) return;
    const Color color = Color::Lerp(Color::Hex(0xFF3B4E), Color::White(), whiteness);
    // An opacity of 1 thus ends up as 0.7, and 0.5 as 0.35.
    lineRenderer_->GetMaterial().SetColor("_TintColor", color.WithOpacity(opacity * RayOpacity));
}

void LineEffectResource::OnUpdate() {
    EffectResource::OnUpdate();
    UpdateLine();
}

void LineEffectResource::UpdateLine() {
    if (lineRenderer_ && Visible()) lineRenderer_->Points = {center_, RayEnd(center_, forward_, selfGroup_)};
}

} // namespace client
