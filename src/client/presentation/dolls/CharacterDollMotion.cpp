// How a character doll moves apart from the core's positions, and the effects that it carries itself.
#include "client/presentation/dolls/CharacterDoll.h"

#include "battle/config/ConfigManager.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/ICreatureInfo.h"
#include "battle/creatures/IHumanBodyInfo.h"
#include "battle/shell/GameEnvironment.h"
#include "client/presentation/BossEvents.h"
#include "client/presentation/CameraShows.h"
#include "client/presentation/GameShows.h"
#include "client/presentation/PresentationTables.h"
#include "client/presentation/dolls/ShieldNum.h"
#include "client/presentation/effects/BattleEffects.h"
#include "client/presentation/effects/LineEffectResource.h"
#include "client/presentation/effects/SharedEffectManager.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/AudioManager.h"
#include "client/ui/battle/hud/BattleHUDView.h"
#include "config/Global.h"
#include "config/records/EffectDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/SoundDefine.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "framework/common/CommonTools.h"
#include "framework/event/EventDispatcher.h"
#include "framework/resource/GameResConst.h"
#include "framework/resource/ModelResource.h"
#include "platform/render/LineRenderer.h"
#include "platform/scene/NoiseProfile.h"
#include "platform/scene/Template.h"
#include "platform/scene/Timeline.h"
#include "platform/sound/AudioSource.h"
#include "platform/time/Time.h"
#include "platform/tween/Tween.h"

#include <algorithm>

namespace client {

using battle::CharacterLocalPos;
using FixedPointExtension::ToEngineVector3;

namespace {

constexpr std::string_view PerformanceName = "TL_Born";
constexpr std::string_view PerformancePath = "Assets/Res/Timelines/"; // followed by the model's name

// The function-local static loads the table on the first call and keeps it for all later ones. A
// table that can't be loaded leaves a default profile instead.
const NoiseProfile& HitShakeNoise() {
    static const NoiseProfile noise =
        LoadPresentationTable<NoiseProfile>("Battle/6D Shake Use for HitShake").value_or(NoiseProfile());
    return noise;
}

// Null when the creature is null or has no body info, so callers test the result and skip their
// work. The index goes to GetPartInfo as it is.
const engine::IRigidbodyInfo* BodyPart(const battle::ICreatureInfo* creature, int32_t index) {
    const auto body = creature ? creature->HumanBodyInfo() : nullptr;
    return body ? body->GetPartInfo(index).Get() : nullptr;
}

// A line that is already there is reused, and its points are cleared before the new ones go in, so
// a redrawn path replaces the old one. The path's y becomes the scene's z at a fixed height: (3,
// 4) is drawn at (3, 0.5, 4).
void DrawPath(SceneObject& effect, const std::vector<FPVector2>& path, Color color) {
    const auto existing = effect.GetBelow<LineRenderer>(true);
    LineRenderer& line = existing ? *existing : effect.Add<LineRenderer>();
    line.GetMaterial().SetColor("_EmissionColor", color);
    line.GetMaterial().SetColor("_BaseColor", color);
    line.Points.clear();
    for (const FPVector2 point : path) line.Points.push_back({point.x.ToFloat(), 0.5f, point.y.ToFloat()});
}

} // namespace

void CharacterDoll::LateUpdate() {
    if (!GetObject()) return;
    // Read once, before UpdateLevitation places the doll anew, so the effects below take the
    // height from before this frame's lift.
    const Vector3 position = sync_->Position();
    if (angry_ && angry_->Visible()) angry_->SetPosition(position);
    // With the doll at (5, 1, 3), the creature at (5.2, 0, 3) and the part at (5.2, 0, 4) in the
    // core, the offset is (0, 0, 1) and the ring goes to (5, 0, 4). The doll's own height is left
    // out, so a levitating doll does not lift its ring.
    if (ring_ && ring_->Visible() && creature_) {
        // The part's offset comes from the core, the place from the doll: so the ring moves as smoothly as the doll.
        if (const auto* part = BodyPart(creature_.Get(), ringBodyIndex_))
            ring_->SetPosition(
                Vector3{position.x, 0, position.z} +
                ToEngineVector3(part->TransformInfo()->Position() - creature_->TransformInfo()->Position()));
    }
    if (lineEffect_ && lineEffect_->Visible())
        lineEffect_->UpdateRay(RayStart(), sync_->Rotation() * Vector3::Forward());
    if (otherPlayerSymbol_) {
        otherPlayerSymbol_->SetPosition(position);
        otherPlayerSymbol_->SetRotation(sync_->Rotation());
    }
    // Shake and lift come before the shield number, which is placed from the head bone, and before
    // ReportBody, which passes on the position just set.
    UpdateShaking();
    UpdateLevitation();
    if (shieldNum_) shieldNum_->UpdatePos(GetBone(CharacterLocalPos::Head).GetTransform().Position());
    ReportBody();
}

// Without companions, which are always about the hero's feet.
void CharacterDoll::ReportBody() const {
    using battle::CreatureType;
    if (type_ == CreatureType::Friend || type_ == CreatureType::FriendToken) return;
    // The dead and this player's own hero are not reported. A creature without body info counts
    // with a radius of 0.5.
    if (!creature_ || creature_->IsDead() || IsLocalPlayer()) return;
    const auto body = creature_->HumanBodyInfo();
    BattleHUDView::AddBody(sync_->Position(), height_, body ? body->Radius().ToFloat() : 0.5f);
}

// --- levitation, shake and scale

void CharacterDoll::Levitate(FP duration, FP height) {
    // The lower bound keeps the division by the rising time in UpdateLevitation from being one by
    // zero.
    const float rising = std::max(ARPGBasicConfig::Instance().LevitateADTime, 0.001f);
    // The duration covers the rise and the floating, and the fall comes on top. With a rise of 0.2
    // and a duration of 1, the floating part is 0.8 and the doll lands after 1.2 seconds. A
    // duration below two rises is raised to that: 0.1 becomes 0.4, so the floating part is 0.2. A
    // new call replaces a levitation in progress.
    levitation_ = Levitation{rising, std::max(duration.ToFloat(), 2 * rising) - rising, height.ToFloat()};
}

void CharacterDoll::UpdateLevitation() {
    if (!levitation_) return;
    // These must be references: the timer is advanced inside levitation_ itself and would
    // otherwise start afresh each frame.
    auto& [rising, floating, height, timer] = *levitation_;
    timer += Time::Delta();
    const float left = 2 * rising + floating - timer;
    Vector3 position = sync_->Position();
    // The smaller of the time gone and the time left gives one ramp for both ends. With a rise of
    // 0.2, a floating part of 0.8 and a height of 2, y is 1 at 0.1 seconds, 2 at 0.5 and 1 again
    // at 1.1.
    position.y = height * std::clamp(std::min(timer, left) / rising, 0.0f, 1.0f);
    sync_->Place(position);
    // Reset comes last, since the names above refer into levitation_. In the final frame the clamp
    // has already given 0, so the doll is put on the ground before its state goes.
    if (left <= 0) levitation_.reset();
}

void CharacterDoll::CreatureShake(int32_t shakeID) {
    const auto shake = battle::ConfigManager::Instance().GetShakeConfig(shakeID);
    // An unknown ID leaves a running shake alone, while a known one replaces it and starts its
    // time again.
    if (!shake) return;
    shake_ = shake;
    shakeStartTime_ = Time::Now();
}

void CharacterDoll::UpdateShaking() {
    const auto time = static_cast<float>(Time::Now() - shakeStartTime_);
    // No shake counts as level 0, so the same branch handles an ended shake and none at all. It
    // writes an empty offset, without which the doll would keep its last displacement.
    const float level = shake_ ? ShakeEnvelope(time, shake_->duration, shake_->decay) : 0;
    if (level == 0) {
        shake_ = nullptr;
        return sync_->SetShake({}, {});
    }
    // The frequency sets how fast the noise is walked through: 20 gives 2 units per second, so 0.5
    // seconds into the shake the noise is read at 1.
    const float noiseTime = shake_->frequence / 10 * time;
    // The same strength scales the offset and is the share of the noise's turn that is applied. A
    // level of 0.4 with a range of 0.5 gives 0.2 for both.
    const float strength = level * shake_->range;
    sync_->SetShake(HitShakeNoise().PositionAt(noiseTime) * strength,
                    Quaternion::Slerp({}, HitShakeNoise().RotationAt(noiseTime), strength));
}

void CharacterDoll::SetModelScale(FP scale) {
    if (!GetObject()) return;
    const auto resize = [this](Vector3 size) { model_->SetLocalScale(size); };
    // The tween starts from the scale that the model has now, and ends equal on all axes: 1.5
    // leads to (1.5, 1.5, 1.5).
    Tween::Value(model_->LocalScale(), Vector3::One() * scale.ToFloat(), 0.1f, resize).BindTo(this);
}

// --- relay and death

void CharacterDoll::PlayRelayAnim() {
    constexpr float OffScreenX = -2.5f;
    if (!GetObject()) return;
    // While the tween below places the doll, the core's positions must not move it too, so all
    // axes are masked until the tween is done.
    sync_->SetMask(SyncTransformBase::NoAxes);
    // Another player's relay must not move this player's camera, which may show a keeper.
    if (const auto camera = IsLocalPlayer() ? GameShows::Find<CameraShows>() : nullptr) {
        camera->SetCameraState(battle::CameraStatus::Pause, {});
        camera->SetCameraState(battle::CameraStatus::Normal, {});
    }
    model_->AnimPlayAction("Enter", 1, 0);

    // The end must be read before move(start) overwrites the position. An end of (1, 0, 4) gives a
    // start of (-2.5, 0, 4), so the doll runs in along x. Moving to the start at once keeps it
    // from being seen at its goal before the tween's first step.
    const Vector3 end = sync_->Position();
    const Vector3 start{OffScreenX, 0, end.z};
    const auto move = [this](Vector3 position) { sync_->Place(position); };
    move(start);
    Tween::Value(start, end, config::Global::Define()->RelayAnimDuration, move)
        .SetEase(Ease::Linear)
        .BindTo(this)
        .OnDone([this] {
            // From here on the core's positions move the doll over the ground again.
            sync_->SetMask(SyncTransformBase::GroundAxes);
            BattleEffects::PlayOnce(config::Global::Effect()->RelayLanding, sync_->Position());
        });
}

// The bar, the ray, the highlights and the shake end with every death; deadShows decides only
// about the sounds and the effect.
void CharacterDoll::Die(const FPVector3& fromDir, bool deadShows, const battle::HurtingReason&) {
    RemoveStateBar();
    HideRay(true);
    AbortHighLight(battle::HighLightType::Accumulate);
    AbortHighLight(battle::HighLightType::Hurt);
    // The next UpdateShaking then finds level 0 and takes the last offset off the doll.
    shake_ = nullptr;
    if (deadShows) ShowDeath(ToEngineVector3(fromDir)); // a point, in spite of its name
}

void CharacterDoll::ShowDeath(Vector3 from) const {
    if (!exCfg_ || !GetObject()) return;
    // Sounds come before the test of the effect's name, so a creature without a death effect is
    // still heard.
    PlayDeathSounds();
    if (exCfg_->DieEffect.empty()) return;
    const Vector3 position = sync_->Position();
    // A zero vector stands for no point, and a point equal to the doll's own place gives no
    // direction. In both cases the effect keeps the doll's rotation.
    const bool facesKiller = from != Vector3() && from != position;
    const Ref<EffectResource> effect = BattleEffects::LoadHidden(exCfg_->DieEffect);
    effect->delay = exCfg_->DieEffectDelay;
    effect->SetPosition(position);
    // Height is left out so that the effect stays upright: a doll at (2, 0, 2) killed from (2, 1,
    // 5) looks along (0, 0, 3).
    effect->SetRotation(facesKiller ? Quaternion::Look({from.x - position.x, 0, from.z - position.z})
                                    : sync_->Rotation());
    effect->Play(4, true);
    SharedEffectManager::Instance().AddStageEffect(*effect);
}

void CharacterDoll::PlayDeathSounds() const {
    const auto play = [this](std::string_view name) {
        if (name.empty()) return;
        AudioManager::Instance().PlaySoundAt(sync_->Position(), name, false, AudioManager::UseEffectVolume,
                                             ARPGBasicConfig::Instance().DefaultDeathSoundPitchRange);
    };
    // An empty list means silence.
    if (exCfg_->DieSound.IsNull()) play(config::Global::Sound()->DefaultDeathSound);
    // Every named sound of the list is started in the same call, and empty names are skipped by
    // the lambda.
    for (const config::Text sound : exCfg_->DieSound) play(sound);
}

// --- ring, ray and path

void CharacterDoll::EnableTargetRing(bool enabled, int32_t bodyIndex) {
    if (!model_) return;
    // Loaded at the first call, even one that disables the ring, and kept for later targets.
    if (!ring_) ring_ = BattleEffects::LoadHidden(config::Global::Effect()->TargetRing, true);
    ring_->SetVisible(enabled);
    // Disabling leaves the body index and the size as they were. Enabling sets both but not the
    // place, which LateUpdate gives while the ring is visible.
    if (!enabled) return;
    ringBodyIndex_ = bodyIndex;
    // The ring is 0.2 larger than the part, so a radius of 0.5 gives a scale of 0.7. If the part
    // isn't found, the earlier scale stays.
    if (const auto* part = BodyPart(creature_.Get(), bodyIndex))
        ring_->SetLocalScale(Vector3::One() * (part->Radius().ToFloat() + 0.2f));
    ring_->Loop();
}

Vector3 CharacterDoll::RayStart() const {
    // The ray begins at the edge of the first collider and not inside the body: with a radius of
    // 0.6 it starts 0.6 ahead of the middle. Without a collider it starts at the middle.
    const float radius = exCfg_ && !exCfg_->Collider.empty() ? exCfg_->Collider[0].R : 0;
    return GetLocalPositionInWorldSpace(CharacterLocalPos::Middle) + sync_->Rotation() * Vector3::Forward() * radius;
}

void CharacterDoll::ShowRay() {
    if (!GetObject() || !creature_) return;
    // The creature's group is read only when the line is made; later calls reuse that line.
    if (!lineEffect_) lineEffect_ = LineEffectResource::Create(creature_->Group());
    lineEffect_->ShowRay(RayStart(), sync_->Rotation() * Vector3::Forward());
}

void CharacterDoll::HideRay(bool withHighlight) {
    if (lineEffect_) lineEffect_->HideRay(withHighlight);
}

void CharacterDoll::ShowPath(const std::vector<FPVector2>& path, bool volume) {
    if (!model_) return;
    if (!pathEffect_) pathEffect_ = BattleEffects::Load(config::Global::Effect()->WarningLine, true);
    // The resource can be there without its scene object, and then there is nothing to hold the
    // line.
    if (!pathEffect_->Object()) return;
    pathEffect_->Loop();
    DrawPath(*pathEffect_->Object(), path, Color::Hex(volume ? 0xFFEB04 : 0x0000FF));
}

void CharacterDoll::HidePath() {
    // The effect is only hidden, so the next ShowPath draws with the same one.
    if (pathEffect_) pathEffect_->SetVisible(false);
}

// --- the entrance of a boss

// The entrance is the model's child "TL_Born", or a template of the model's name that becomes that child. The animator
// stays on: the core pauses the performance itself if there will be one.
void CharacterDoll::InitPerformance() {
    // The doll must have its scene object by now, since it is used here without a test.
    performance_ = GetObject()->FindChild(PerformanceName).Get();
    if (!performance_ && IsBoss()) {
        const std::string path = std::string(PerformancePath) + inCfg_->modelName;
        const Ref<IRes> asset = ResLoaderManager::Instance().LoadSync(path, GameResConst::TemplateExt);
        if (const auto* entrance = asset ? dynamic_cast<const Template*>(asset->Asset()) : nullptr) {
            performance_ = &entrance->Instantiate(GetObject());
            // The name lets the search above find this child when the pooled object is used again,
            // so no second entrance is made.
            performance_->SetName(std::string(PerformanceName));
        }
    }
    if (!performance_) return;
    // ShareEntrance may have moved and enlarged the entrance in an earlier use of the object, so
    // both are set back.
    performance_->GetTransform().SetLocalPosition({});
    performance_->GetTransform().SetLocalScale(1);
    ShowPerformance(false);
    for (AudioSource* source : performance_->GetAll<AudioSource>(true)) {
        // Mute and volume are copied to the sources once, here.
        source->SetEnabled(!AudioManager::Instance().IsMute());
        source->SetVolume(AudioManager::Instance().EffectVolume());
    }
}

void CharacterDoll::ShareEntrance(Vector3 middle) const {
    constexpr float Distance = 1.4f; // of the cameras, compared to a single boss's
    if (!performance_) return;
    performance_->GetTransform().SetPosition(middle);
    // Scaling the entrance about the common middle also moves its cameras away: one that stood 10
    // from the middle now stands 14 from it.
    performance_->GetTransform().SetLocalScale(Distance);
}

void CharacterDoll::ShowPerformance(bool isPlaying) {
    if (performance_) performance_->SetActive(isPlaying); // its director plays whenever it is enabled
    // The doll's own object may carry a director too, which is switched even if there is no
    // entrance.
    if (const auto director = GetObject() ? GetObject()->Get<TimelineDirector>() : nullptr)
        director->SetEnabled(isPlaying);
}

void CharacterDoll::PausePerformance() {
    ShowPerformance(false);
    // The animator stops only if there is an entrance to wait for and the mode is Game. In other
    // modes it runs on.
    if (performance_ && battle::GameEnvironment::Mode() == engine::GameMode::Game) AnimEnable(false);
}

void CharacterDoll::ContinuePerformance() {
    ShowPerformance(true);
    // PausePerformance may have turned the animator off, so it must be on again before the action
    // is played. "Present" is played even without an entrance.
    if (performance_) AnimEnable(true);
    AnimPlayAction("Present", 1, 0);
}

void CharacterDoll::StopPerformance() {
    ShowPerformance(false);
    // Turned on without a condition, so that a stop straight after a pause doesn't leave the doll
    // frozen. The event goes out last, and also for a doll that had no entrance.
    AnimEnable(true);
    EventDispatcher::TriggerEvent(EventDef::BossPerformanceStopped);
}

} // namespace client
