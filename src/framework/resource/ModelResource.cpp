/*
 * Locates model templates and turns action requests into calls on the loaded object's animator.
 * OnLoad looks the animator up, and public requests return without effect while there is none.
 * inState_ remembers the flag that AnimTransferState raised last, so that AnimPlayAction can lower
 * it before starting an action. UIModelResource uses another folder and adds tinting.
 */
#include "framework/resource/ModelResource.h"

#include "framework/resource/GameResConst.h"
#include "framework/resource/ResLoaderManager.h"
#include "platform/scene/Visual.h"

namespace framework {

AssetDesc ModelResource::Desc() const {
    return {GameResConst::ModelPath, GameResConst::TemplateExt};
}
AssetDesc UIModelResource::Desc() const {
    return {GameResConst::UIModelPath, GameResConst::TemplateExt};
}

void UIModelResource::ToWhite() {
    SetTint(platform::Color::White());
}
void UIModelResource::ToBlack() {
    SetTint(platform::Color::Black().WithOpacity(0.6f));
}
void UIModelResource::SetTint(platform::Color color) {
    if (!Object()) return;
    for (platform::Visual* visual : Object()->GetAll<platform::Visual>()) visual->Tint = color;
}

void ModelResource::OnLoad() {
    SceneObjectResource::OnLoad();
    // The instance may differ from the previous one or come from a pool, so neither the held state
    // nor the animator carries over.
    inState_.clear();
    animator_ = Object() ? Object()->GetBelow<platform::Animator>(true).Get() : nullptr;
}

void ModelResource::EnableAnim(bool enabled) {
    if (animator_) animator_->SetEnabled(enabled);
}

void ModelResource::AnimStateSpeedAdjust(std::string_view stateName, float speed) {
    if (animator_) animator_->SetStateSpeed(stateName, speed);
}

void ModelResource::AnimMoveSpeed(float speed, float scale) {
    AnimStateSpeedAdjust("Move", scale);
    if (animator_) animator_->SetFloat("Speed", speed);
}

// Callers must have checked animator_. The fade is a share of the current state's length: 0.2 of a
// 1.5-second state takes 0.3 seconds.
void ModelResource::CrossFade(std::string_view state, float share) {
    animator_->CrossFade(state, share * animator_->StateSeconds());
}

void ModelResource::AnimForceToMove() {
    if (animator_ && !animator_->IsInState("Move")) CrossFade("Move", 0.2f);
}

void ModelResource::AnimPlayAction(std::string_view stateName, float speed, float transitionTime) {
    if (!animator_) return;
    // Goes through a trigger, so speed and transitionTime are ignored and a held state stays held.
    if (stateName == "Present") {
        animator_->SetTrigger("Present");
        return;
    }
    // The copy keeps the argument apart from inState_, which AnimTransferState overwrites.
    if (!inState_.empty()) AnimTransferState(std::string(inState_), false);
    AnimStateSpeedAdjust(stateName, speed);
    // Repeating the current action plays it directly instead of fading the state into itself.
    if (animator_->IsInState(stateName))
        animator_->Play(stateName);
    else
        CrossFade(stateName, transitionTime);
}

void ModelResource::AnimTransferState(std::string_view condition, bool value) {
    if (!animator_) return;
    // Must precede SetBool, so that the flag is raised from Idle and not from within the same
    // state.
    if (value && animator_->IsInState(condition)) animator_->Play("Idle");
    animator_->SetBool(condition, value);
    inState_ = value ? condition : "";
}

void ModelResource::AnimSetDefaultState() {
    AnimMoveSpeed(0, 1);
    if (animator_) animator_->Play("Idle");
}

void ModelResource::AnimCrossToIdle() {
    if (animator_) CrossFade("Idle", 0.3f);
}

void ModelResource::SwitchAnimator(std::string_view basicAnimatorName, std::string_view animatorType) {
    if (!animator_) return;
    const std::string name = std::string(basicAnimatorName) + "_" + std::string(animatorType);
    const auto current = animator_->Controller();
    // Spares a synchronous load if the wanted controller is already set, such as "Hero_UI" for
    // "Hero" and "UI".
    if (current && current->Name == name) return;
    if (auto controller = ResLoaderManager::Instance().LoadAnimatorSync(name))
        animator_->SetController(std::move(controller));
}

} // namespace framework
