/*
 * Runs the presentation as a small state machine that the component's tick advances. Exhibit just
 * stores the item and arms the first stage; the stages then run in order, but a skill skips
 * stage3. Close undoes the restrictions that stage0 put on the player, and is reached from the
 * last stage or from OnUnloadRoom. Fly works apart from the stages and goes straight to the doll.
 */
#include "battle/creatures/Exhibition.h"

#include "base/math/FPQuaternion.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/rundata/SkillProto.h"
#include "battle/shell/ICharacterDoll.h"
#include "engine/core/Actor.h"
#include "engine/core/Transform.h"
#include "engine/shell/Settings.h"

namespace battle {

namespace {

constexpr FP ExhibitionTurnSpeed = 1200; // degrees per second
constexpr FP PoseTime = 0.5;
constexpr FP EffectTime = 1.9;
constexpr FP NonWeaponEffectTime = 0.3;

// Returns the speed factor of fast mode.
FP SpeedMultiple() {
    // IsFastMode reports its factor through the argument. When it returns false, or without the
    // subsystem, the factor is 1.
    const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>();
    FP multiple = 1;
    return racing && racing->IsFastMode(multiple) ? multiple : FP(1);
}

} // namespace

void Exhibition::OnInit() {
    Component::OnInit();
    player_ = actor->GetComponent<PlayerCreature>();
}

void Exhibition::Exhibit(Value data, ExhibitDesc desc) {
    data_ = std::move(data);
    desc_ = std::move(desc);
    stage_ = Stage::stageN1;
}

void Exhibition::Fly(const Value& data, const ExhibitDesc& desc) {
    player_->doll->Exh_SetShowData(data, desc);
    player_->doll->Exh_ShowEffect();
    player_->doll->Exh_FlyItems();
}

void Exhibition::OnUnloadRoom() {
    if (!IsExhibiting()) return;
    // The room can be unloaded in the middle of the pose, so the animation is reset before the
    // normal closing steps.
    player_->doll->AnimSetDefaultState();
    Close();
}

void Exhibition::OnTick(FP deltaTime) {
    Component::OnTick(deltaTime);
    // In any other state neither the turn nor the timer advances, so an armed presentation waits
    // until the hero fights.
    if (!IsExhibiting() || !player_->IsState(CharacterState::Fighting)) return;
    const FPQuaternion toCamera = FPQuaternion::Euler(0, 180, 0);
    transform->SetRotation(
        FPQuaternion::RotateTowards(transform->Rotation(), toCamera, ExhibitionTurnSpeed * deltaTime), true);
    Step(deltaTime);
}

void Exhibition::Step(FP deltaTime) {
    const FP speed = SpeedMultiple();
    ICharacterDoll& doll = *player_->doll;
    // Fast mode scales the elapsed time: at a factor of 2, the PoseTime of 0.5 is over after about
    // 0.25 seconds.
    timer_ += deltaTime * speed;
    switch (stage_) {
    case Stage::stageN1:
        // The doll receives the data one tick before stage0 asks it to show the items.
        stage_ = Stage::stage0;
        doll.Exh_SetShowData(data_, desc_);
        return;
    case Stage::stage0:
        player_->AddAttribute(CreatureFlag::Exhibiting);
        player_->SetEnabled(false);
        doll.EnableStateBar(false);
        doll.AnimPlayAction("Pose1", speed, 0.1);
        player_->EnableBehaviorTree(false);
        doll.Exh_ShowItems();
        Begin(Stage::stage1, PoseTime);
        return;
    case Stage::stage1:
        if (timer_ <= duration_) return;
        doll.Exh_ShowEffect();
        Begin(Stage::stage2, EffectTime);
        return;
    case Stage::stage2:
        if (timer_ <= duration_) return;
        if (data_.AsObject<SkillProto>()) {
            // Nothing handles stage4 by name. The next tick falls into the default case, which
            // closes the presentation.
            Begin(Stage::stage4, 0);
            return;
        }
        doll.Exh_ShowNonWeaponEffect();
        Begin(Stage::stage3, NonWeaponEffectTime);
        return;
    case Stage::stage3:
        if (timer_ > duration_) stage_ = Stage::stage4;
        return;
    default: Close();
    }
}

void Exhibition::Begin(Stage stage, FP duration) {
    stage_ = stage;
    // Starts from zero, so time by which the previous stage overran isn't carried over.
    timer_ = 0;
    duration_ = duration;
}

void Exhibition::Close() {
    player_->doll->Exh_CloseItems();
    player_->RemoveAttribute(CreatureFlag::Exhibiting);
    player_->SetEnabled(true);
    player_->doll->EnableStateBar(true);
    if (Settings::Instance().ControlMode() == ControllMode::Casual) player_->ResetBehaviorTree();
    stage_ = Stage::stopped;
    data_ = nullptr;
}

} // namespace battle
