/*
 * Keeps the battle effects that aren't tied to one doll, in three stores with different lifetimes.
 * Screen effects are loaded hidden at initialization and reused whenever an event asks for them;
 * shared effects live as long as their reference count is above zero; stage effects are held
 * weakly and unloaded when a room starts loading. Most of the screen effects work by tweening
 * parameters of the material below the effect's object. The dark effect has a sequence of its own,
 * which has to be ended before another one takes its place.
 */
#include "client/presentation/effects/SharedEffectManager.h"

#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/ShowTypes.h"
#include "client/presentation/EffectEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/presentation/dolls/CharacterDoll.h"
#include "client/presentation/effects/BattleEffects.h"
#include "client/ui/battle/hud/BattleHUDView.h"
#include "config/Global.h"
#include "config/records/EffectDefine.h"
#include "config/records/GlobalDefine.h"
#include "engine/core/Transform.h"
#include "framework/common/FollowTarget.h"
#include "framework/event/EventDispatcher.h"
#include "platform/render/Renderer.h"
#include "platform/scene/Layers.h"
#include "platform/time/Random.h"

#include <cmath>

namespace client {

using battle::GameCoreFacade;
using config::EffectDefine;

namespace {

// Each type needs its row here: several methods take an entry of screenFx_ by type and dereference
// it without a check. BloodSlight, for instance, is loaded by the name in
// EffectDefine::BloodSlight.
constexpr std::pair<ScreenEffectType, config::Text EffectDefine::*> ScreenEffectNames[] = {
    {ScreenEffectType::BloodSlight, &EffectDefine::BloodSlight},
    {ScreenEffectType::BloodNormal, &EffectDefine::BloodNormal},
    {ScreenEffectType::BloodSevere, &EffectDefine::BloodSevere},
    {ScreenEffectType::Bash, &EffectDefine::Bash},
    {ScreenEffectType::KO, &EffectDefine::BossKO},
    {ScreenEffectType::Dark, &EffectDefine::Dark},
    {ScreenEffectType::RoomChallengeBegin, &EffectDefine::RoomChallengeBegin},
    {ScreenEffectType::RoomChallengeEnd, &EffectDefine::RoomChallengeEnd},
    {ScreenEffectType::BossWarning_00, &EffectDefine::BossWarning_00},
    {ScreenEffectType::BossWarning_01, &EffectDefine::BossWarning_01},
    {ScreenEffectType::BossWarning_02, &EffectDefine::BossWarning_02},
    {ScreenEffectType::BossWarning_03, &EffectDefine::BossWarning_03},
    {ScreenEffectType::NPCCamera, &EffectDefine::NPCCamera},
};

// The position in the battle's core, converted for rendering, so it needs no doll.
Vector3 LogicPosition(const battle::ICreatureInfo& creature) {
    return FixedPointExtension::ToEngineVector3(creature.TransformInfo()->Position());
}

Material* MaterialBelow(const SceneObject* object) {
    const auto renderer = object ? object->GetBelow<Renderer>(true) : nullptr;
    return renderer ? &renderer->GetMaterial() : nullptr;
}

// Clears the veil on `child` from `from` outwards, then stops the effect. It replaces the effect's running tween.
void TweenScope(EffectResource& effect, const SceneObject* child, float from, float seconds) {
    const Ref<Material> material = MaterialBelow(child);
    // With nothing to animate, no tween would ever finish and stop the effect, so it is stopped
    // here.
    if (!material) return effect.Stop(false);
    const auto step = [material](float scope) { material->SetFloat("_Scope", scope); };
    // The start value is set at once, so that no frame shows the scope left over from the last
    // use.
    step(from);
    Tween::KillAllOf(&effect);
    Tween::Value(from, 1.0f, seconds, step).SetEase(Ease::InOutQuad).SetUnscaled().BindTo(&effect).OnDone([&effect] {
        effect.Stop(false);
    });
}

// It follows the doll instead of becoming its child, because the hero's model may return to its pool first.
bool AttachToPlayer(EffectResource& effect) {
    const CharacterDoll* doll = CharacterDoll::Of(GameCoreFacade::Creature.GetPlayerCreatureInfo());
    if (doll) effect.GetComponent<FollowTarget>(true)->Follow(doll->GetObject(), true, {}, false);
    return doll != nullptr;
}

// The low 16 bits choose between start and end, the high ones the keeper. 0x20000 starts the
// close-up of keeper 2; 0x20001 ends whichever is visible, without looking at the index.
void PlayKeeperCloseUp(EffectResource& effect, int32_t param) {
    if ((param & 0xFFFF) != 0) {
        if (!effect.Visible()) return;
        // Looping is turned off first, so the effect lasts just 0.5 s more, while the state "End"
        // plays.
        effect.loop = false;
        effect.Play(0.5f, false);
        return BattleEffects::PlayState(effect, "End");
    }
    const auto keeper = GameCoreFacade::Creature.GetShopKeeperCreatureInfo(param >> 16);
    if (!keeper) return;
    effect.SetPosition(LogicPosition(*keeper));
    effect.Loop();
    BattleEffects::PlayState(effect, "Start");
}

// Writes only the channels that the phase switches on; the others keep what an earlier phase left.
// At a share of 0.5, a scope from 0.2 to 0.8 is 0.5.
void ApplyDarkPhase(Material& material, const DarkParam& phase, float share) {
    if (phase.scope) material.SetFloat("_Scope", std::lerp(phase.scopeFrom, phase.scopeTo, share));
    if (phase.smooth) material.SetFloat("_Smooth", std::lerp(phase.smoothFrom, phase.smoothTo, share));
    if (!phase.alpha) return;
    Color tint = material.GetColor("_TintColor");
    // The alpha is reset first, so the opacity of the previous step has no part in the new one.
    tint.a = 255;
    material.SetColor("_TintColor", tint.WithOpacity(std::lerp(phase.alphaFrom, phase.alphaTo, share)));
}

} // namespace

void SharedEffectManager::OnInitialize() {
    // If the table can't be loaded, an empty one stands in, and no dark id is found in it.
    darkCfgTable_ = LoadPresentationTable<DarkEffectConfig>("Battle/DarkConfigTable").value_or(DarkEffectConfig());
    // Filled before the listeners are added, because their handlers expect the entries to exist.
    for (const auto& [type, name] : ScreenEffectNames)
        screenFx_[type] = BattleEffects::LoadHidden(*config::Global::Effect().*name);
    scope_.Add(EventDispatcher::Listen(EventDef::PlayScreenEffect, Bind<&SharedEffectManager::PlayScreenEffect>(this)));
    scope_.Add(EventDispatcher::Listen(EventDef::StopDarkEffect, Bind<&SharedEffectManager::StopDarkEffect>(this)));
    scope_.Add(EventDispatcher::Listen(EventDef::RoomLoading, [this](battle::IRoomInfo*) {
        UnloadStageEffects();
        // This effect loops from its event on, so a change of room has to stop it if the
        // challenge's end hasn't.
        screenFx_[ScreenEffectType::RoomChallengeBegin]->Stop(false);
    }));
}

void SharedEffectManager::OnUninitialize() {
    // The listeners go first, so that no event reaches the handlers once the maps are empty.
    scope_.End();
    if (darkEffectTween_) darkEffectTween_->Kill();
    // Each map is emptied before its effects are unloaded, so nothing that the unloading sets off
    // can disturb the loop.
    for (auto& [key, shared] : std::exchange(fxMap_, {})) BattleEffects::Unload(shared.efRes);
    for (auto& [type, effect] : std::exchange(screenFx_, {})) BattleEffects::Unload(effect);
    UnloadStageEffects();
}

// --- shared and stage effects

Ref<EffectResource> SharedEffectManager::GetSharedEffect(int32_t ownerID, const std::string& effectName) {
    ReferenceCounterEffect& shared = fxMap_[{ownerID, effectName}];
    // A new entry starts at a count of 0, so only the first taker loads the effect and sets it
    // looping. After two takes the count is 2; the first return leaves 1, and the second unloads
    // the effect and erases the entry.
    if (shared.refCount++ == 0) {
        shared.efRes = BattleEffects::Load(effectName);
        shared.efRes->Loop();
    }
    return shared.efRes;
}

void SharedEffectManager::ReturnSharedEffect(int32_t ownerID, const std::string& effectName) {
    const auto shared = fxMap_.find({ownerID, effectName});
    // Returning an effect that nobody holds does nothing.
    if (shared == fxMap_.end() || --shared->second.refCount > 0) return;
    BattleEffects::Unload(shared->second.efRes);
    fxMap_.erase(shared);
}

void SharedEffectManager::AddStageEffect(EffectResource& effect) {
    // Drops the effects that have gone in the meantime; otherwise the list would grow until the
    // next room.
    std::erase(stageFx_, nullptr);
    stageFx_.emplace_back(&effect);
}

void SharedEffectManager::UnloadStageEffects() {
    for (const WeakRef<EffectResource>& effect : std::exchange(stageFx_, {}))
        if (effect) effect->Unload();
}

// --- screen effects

void SharedEffectManager::PlayBossComeEffect(battle::BossComeStyle style, Vector3 position) {
    if (style < battle::BossComeStyle::BossWarning_00 || style > battle::BossComeStyle::BossWarning_03) return;
    const int32_t index = static_cast<int32_t>(style) - static_cast<int32_t>(battle::BossComeStyle::BossWarning_00);
    // Relies on both enums listing the four warnings in the same unbroken order: the style
    // BossWarning_02 gives index 2, and so ScreenEffectType::BossWarning_02.
    EffectResource& effect =
        *screenFx_[static_cast<ScreenEffectType>(static_cast<int32_t>(ScreenEffectType::BossWarning_00) + index)];
    effect.SetLayer(Layers::BattleActor);
    effect.SetPosition(position);
    effect.loop = false;
    effect.Play(4, false);
}

void SharedEffectManager::PlayScreenEffect(ScreenEffectType type, int32_t param) {
    const auto cached = screenFx_.find(type);
    // An effect without an object, such as one whose template didn't load, is passed over.
    if (cached == screenFx_.end() || !cached->second->Object()) return;
    EffectResource& effect = *cached->second;
    if (type == ScreenEffectType::NPCCamera) return PlayKeeperCloseUp(effect, param);
    // These two are played for a fixed time below. The others loop until a tween or a later event
    // stops them.
    if (type != ScreenEffectType::KO && type != ScreenEffectType::RoomChallengeEnd) effect.Loop();
    if (const auto player = GameCoreFacade::Creature.GetPlayerCreatureInfo())
        effect.SetPosition(LogicPosition(*player));

    switch (type) {
    case ScreenEffectType::Bash: return PlayBash(effect);
    case ScreenEffectType::BloodSlight:
    case ScreenEffectType::BloodNormal: return TweenScope(effect, effect.Object(), 0.6f, 1.2f);
    case ScreenEffectType::BloodSevere: return TweenScope(effect, effect.Object(), 0.45f, 1.5f);
    case ScreenEffectType::KO: return effect.Play(5, false); // the main camera draws screen effects over the scene
    case ScreenEffectType::Dark:
        if (AttachToPlayer(effect)) PlayDarkEffect(effect, param);
        return;
    case ScreenEffectType::RoomChallengeBegin: AttachToPlayer(effect); return;
    case ScreenEffectType::RoomChallengeEnd:
        // The end replaces the looping begin effect, even if the player has no doll to attach to.
        screenFx_[ScreenEffectType::RoomChallengeBegin]->Stop(false);
        if (AttachToPlayer(effect)) effect.Play(config::Global::Define()->RoomChallengeStartEndEffectDuration, false);
        return;
    default: return;
    }
}

// One of the effect's children flashes, never the same one twice in a row.
void SharedEffectManager::PlayBash(EffectResource& effect) {
    const std::vector<SceneObject*> flashes = effect.Object()->Children();
    const auto count = static_cast<int32_t>(flashes.size());
    if (count == 0) return effect.Stop(false);
    // The offset is at least 1 and less than the count, so it can't lead back to the same child.
    // With 4 children, the last flash at 2 and an offset of 3, the next is 5 % 4 = 1. The initial
    // -1 makes the first result a valid index too.
    lastFlashIndex_ = (lastFlashIndex_ + Random::Range(1, count)) % count;
    for (int32_t i = 0; i < count; i++) flashes[static_cast<size_t>(i)]->SetActive(i == lastFlashIndex_);
    TweenScope(effect, flashes[static_cast<size_t>(lastFlashIndex_)], 0.15f, 0.65f);
}

void SharedEffectManager::PlayDarkEffect(EffectResource& effect, int32_t darkID) {
    const DarkConfig* dark = FindRecord(darkCfgTable_.configs, &DarkConfig::id, darkID);
    const Ref<Material> material = MaterialBelow(effect.Object());
    if (!dark || dark->darkParams.empty() || !material) {
        // A request that can't be met leaves a running animation alone, and hides the effect only
        // if none is running.
        if (!darkEffectTween_ || !darkEffectTween_->IsRunning()) effect.SetVisible(false);
        return;
    }
    const CharacterDoll* hero = CharacterDoll::Of(battle::GameCoreFacade::Creature.GetPlayerCreatureInfo());
    if (hero && dark->radius != 0) BattleHUDView::SetRange(hero->GetObject(), dark->radius);
    EndDarkAnimation();
    // The phases run one after another, so phases of 0.5 s and 1.5 s take 2 s before the range is
    // cancelled. Each step holds its own copy of the phase and a reference to the material, and so
    // doesn't depend on the table.
    Sequence& phases = Sequence::Make();
    for (const DarkParam& phase : dark->darkParams)
        phases.Append(
            Tween::Run(phase.time, [material, phase](float share) { ApplyDarkPhase(*material, phase, share); }));
    darkEffectTween_ = &phases.OnDone(&BattleHUDView::CancelRange);
}

void SharedEffectManager::StopDarkEffect() {
    Material* material = MaterialBelow(screenFx_[ScreenEffectType::Dark]->Object());
    // Without a dark animation there is nothing to end, and the material is left as it is.
    if (!darkEffectTween_ || !material) return;
    EndDarkAnimation();
    // Written after the animation has ended, so that none of its steps can overwrite it. A scope
    // of 1 is the cleared state, as at the end of TweenScope.
    material->SetFloat("_Scope", 1);
}

void SharedEffectManager::EndDarkAnimation() {
    // The member is emptied before the kill, so a callback that runs during it already finds no
    // animation.
    if (darkEffectTween_) std::exchange(darkEffectTween_, nullptr)->Kill(true);
}

} // namespace client
