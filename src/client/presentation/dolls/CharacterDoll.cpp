#include "client/presentation/dolls/CharacterDoll.h"

#include "battle/config/CharacterConfig.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/Exhibition.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/shell/GameEnvironment.h"
#include "client/presentation/dolls/CharacterExhibition.h"
#include "client/presentation/dolls/ShieldNum.h"
#include "client/presentation/effects/BattleEffects.h"
#include "client/presentation/effects/LineEffectResource.h"
#include "client/presentation/models/CharacterSkeleton.h"
#include "client/presentation/models/CharacterSkin.h"
#include "client/presentation/models/StepVoice.h"
#include "client/presentation/quality/GQModel.h"
#include "client/services/AudioManager.h"
#include "client/ui/battle/hud/HUDCreatureStateBase.h"
#include "config/Global.h"
#include "config/enums/AnimatorType.h"
#include "config/records/EffectDefine.h"
#include "config/records/RoleDefine.h"
#include "framework/common/ApplicationState.h"
#include "framework/resource/ModelResource.h"
#include "platform/loop/Loop.h"
#include "platform/tween/Tween.h"

namespace client {

using battle::CharacterLocalPos;

CharacterDoll* CharacterDoll::From(battle::ICharacterDoll* doll) {
    auto* character = dynamic_cast<CharacterDoll*>(doll);
    return character && character->GetObject() ? character : nullptr;
}

CharacterDoll* CharacterDoll::Of(const battle::ICreatureInfo* creature) {
    return creature ? From(creature->Doll()) : nullptr;
}

CharacterDoll::CharacterDoll() = default;

CharacterDoll::~CharacterDoll() {
    DestroySelf();
}

void CharacterDoll::Init(Ref<ModelResource> model, battle::CreatureType type, battle::ICreatureInfo* creature,
                         const battle::CharacterConfig& cfg, const config::RoleDefine* extCfg, FP maxHP) {
    model_ = std::move(model);
    type_ = type;
    creature_ = creature;
    inCfg_ = &cfg;
    exCfg_ = extCfg;
    if (extCfg) height_ = extCfg->Height;

    SceneObject& object = *model_->Object();
    Attach(object, SyncTransformBase::GroundAxes);
    if (creature) object.SetName(creature->ActorName());
    object.SetTag("BattleActor");
    object.GetOrAdd<StepVoice>();
    object.GetOrAdd<GQModel>();
    skeleton_ = Make<CharacterSkeleton>(object, cfg.skeletonName);
    top_ = &Anchor("Top");
    top_->GetTransform().SetLocalPosition({0, height_, 0});
    AssembleStateBar(maxHP);

    if (type == battle::CreatureType::Player) {
        if (battle::GameEnvironment::Mode() == engine::GameMode::Game) {
            angry_ = BattleEffects::LoadHidden(config::Global::Effect()->Angry);
            exhibition_ = Make<CharacterExhibition>(dynamic_cast<battle::IPlayerCreatureInfo*>(creature));
        }
        if (IsLocalPlayer()) AudioManager::Instance().AddCustomAudioListener(object);
    }
    skin_ = &object.GetOrAdd<CharacterSkin>();
    skin_->Init();
    model_->EnableAnim(true); // its last user may have left it off
    InitPerformance();
    scope_.Add(Loop::On(Phase::Late, Bind<&CharacterDoll::LateUpdate>(this)));
}

void CharacterDoll::DestroySelf() {
    if (!model_ || ApplicationState::IsQuitting()) return;
    scope_.End();
    Tween::KillAllOf(this);
    ShowPerformance(false);
    skeleton_->DisableAll();
    std::exchange(skeleton_, nullptr)->RestoreNodes();
    exhibition_ = nullptr;
    RemoveStateBar();
    for (const WeakRef<EffectResource>& effect : std::exchange(followingEffects_, {}))
        if (effect) BattleEffects::DetachAndStop(*effect.Lock());
    if (skin_) skin_->Uninit();
    if (type_ == battle::CreatureType::Player) AudioManager::Instance().DestroyCustomAudioListener(GetObject());

    std::exchange(model_, nullptr)->Unload();
    sync_ = nullptr;
    skin_ = nullptr;
    performance_ = nullptr;
    for (Ref<EffectResource>* effect : {&angry_, &ring_, &pathEffect_, &otherPlayerSymbol_})
        BattleEffects::Unload(*effect);
    lineEffect_ = nullptr;
    shieldNum_.reset();
}

// --- anchors

SceneObject& CharacterDoll::Anchor(const std::string& name) const {
    const auto found = GetObject()->FindChild(name);
    return found ? *found : SceneObject::Create(name, GetObject());
}

Vector3 CharacterDoll::GetLocalPosition(CharacterLocalPos pos) const {
    if (pos == CharacterLocalPos::Top) return {0, height_, 0};
    return pos == CharacterLocalPos::Middle ? Vector3{0, height_ / 2, 0} : Vector3();
}

Vector3 CharacterDoll::GetLocalPositionInWorldSpace(CharacterLocalPos pos) const {
    return GetObject()->GetTransform().TransformPoint(GetLocalPosition(pos));
}

bool CharacterDoll::IsRealBone(CharacterLocalPos pos) {
    return pos != CharacterLocalPos::Bottom && pos != CharacterLocalPos::Top;
}

SceneObject& CharacterDoll::GetBone(CharacterLocalPos pos) const {
    SceneObject* bone = nullptr;
    if (pos == CharacterLocalPos::Top) bone = top_.Get();
    if (IsRealBone(pos)) bone = skeleton_->GetNodeTransform(EnumName(pos)); // nodes are named after the values
    return bone ? *bone : *GetObject();
}

void CharacterDoll::SetAsChild(SceneObject& child, CharacterLocalPos pos, Vector3 offset, float angleOffset,
                               float scale) const {
    child.SetParent(IsRealBone(pos) ? &GetBone(pos) : GetObject());
    child.GetTransform().SetLocalPosition(GetLocalPosition(pos) + offset);
    child.GetTransform().SetLocalEuler({0, angleOffset, 0});
    child.GetTransform().SetLocalScale(scale);
}

void CharacterDoll::AddFollowingEffect(EffectResource& effect) {
    std::erase_if(followingEffects_, [&effect](const WeakRef<EffectResource>& one) { return !one || one == &effect; });
    followingEffects_.emplace_back(&effect);
}

// --- skin

void CharacterDoll::NPCShowBorn(FP fadeTime) {
    if (skin_) skin_->Appear(fadeTime.ToFloat());
}

void CharacterDoll::EnableGhostShadow(battle::GhostShadowType type, float param) {
    if (skin_) skin_->EnableGhostShadow(type, param);
}

void CharacterDoll::EnableRendering(bool enabled) {
    if (skin_) skin_->EnableRendering(enabled);
    if (skeleton_) skeleton_->EnableRendering(enabled);
}

void CharacterDoll::EnableOutline(bool enabled) {
    if (skin_) skin_->EnableOutline(enabled);
}

void CharacterDoll::EnableRimLight(bool enabled) {
    if (skin_) skin_->EnableRim(enabled);
}

void CharacterDoll::EnableCoverOutline(battle::CoverOutlineColor color) {
    if (skin_) skin_->EnableCoverOutline(color);
}

void CharacterDoll::EnableFrozen(bool enabled) {
    if (skin_) skin_->EnableFrozen(enabled);
    if (skeleton_) skeleton_->EnableFrozen(enabled);
}

bool CharacterDoll::IsOutlineShowing() {
    return skin_ && skin_->IsOutlineEnabled();
}

void CharacterDoll::HighLight(battle::HighLightType type, FP duration) {
    if (skin_) skin_->HighLight(type, duration.ToFloat());
}

void CharacterDoll::AbortHighLight(battle::HighLightType type) {
    if (skin_) skin_->AbortHighLight(type);
}

// --- nodes

void CharacterDoll::EnableNode(std::string_view nodeName, bool enabled) {
    if (!skeleton_) return;
    if (nodeName == "_ALL_" && !enabled) return skeleton_->DisableAll();
    skeleton_->EnableAccessory(nodeName, enabled);
}

void CharacterDoll::PlayNodeAnim(std::string_view nodeName, std::string_view animName) {
    if (skeleton_) skeleton_->PlayAccessoryAnim(nodeName, animName);
}

// --- animator

void CharacterDoll::SwitchAnimator(config::AnimatorType type) {
    if (model_) model_->SwitchAnimator(inCfg_->animatorName, EnumName(type));
}

void CharacterDoll::AnimSetDefaultState() {
    if (model_) model_->AnimSetDefaultState();
}

void CharacterDoll::AnimCrossToIdle() {
    if (model_ && !(creature_ && creature_->IsDead())) model_->AnimCrossToIdle();
}

void CharacterDoll::AnimMoveSpeed(FP speed, FP scale) {
    if (model_) model_->AnimMoveSpeed(speed.ToFloat(), scale.ToFloat());
}

void CharacterDoll::AnimForceToMove() {
    if (model_) model_->AnimForceToMove();
}

void CharacterDoll::AnimStateSpeedAdjust(std::string_view stateName, FP speed) {
    if (model_) model_->AnimStateSpeedAdjust(stateName, speed.ToFloat());
}

void CharacterDoll::AnimPlayAction(std::string_view stateName, FP speed, FP transitionTime) {
    if (model_) model_->AnimPlayAction(stateName, speed.ToFloat(), transitionTime.ToFloat());
}

void CharacterDoll::AnimTransferState(std::string_view condition, bool value) {
    if (model_) model_->AnimTransferState(condition, value);
}

void CharacterDoll::AnimEnable(bool enabled) {
    if (model_) model_->EnableAnim(enabled);
}

// --- exhibition

void CharacterDoll::Exh_SetShowData(const Value& data, const battle::ExhibitDesc& desc) {
    if (exhibition_) exhibition_->SetShowData(data, desc.effectName);
}

void CharacterDoll::Exh_FlyItems() {
    if (exhibition_) exhibition_->FlyItems();
}

void CharacterDoll::Exh_ShowItems() {
    if (exhibition_) exhibition_->ShowItems();
}

void CharacterDoll::Exh_ShowEffect() {
    if (exhibition_) exhibition_->ShowEffect();
}

void CharacterDoll::Exh_ShowNonWeaponEffect() {
    if (exhibition_) exhibition_->ShowNonWeaponEffect();
}

void CharacterDoll::Exh_CloseItems() {
    if (exhibition_) exhibition_->CloseItems();
}

} // namespace client
