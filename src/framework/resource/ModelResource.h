// Character and weapon models, and their animator requests. The requests do nothing without an animator.
//
//   model->AnimPlayAction("Attack_01", 1.2f, 0.1f);
//   model->AnimTransferState("Stun", true);              until it is set to false or an action plays
#pragma once

#include "framework/resource/SceneObjectResource.h"
#include "platform/math/Color.h"
#include "platform/scene/Animator.h"

#include <string>
#include <string_view>

namespace framework {

class ModelResource : public SceneObjectResource {
public:
    base::Maybe<platform::Animator> Animator() const { return animator_.Get(); }
    void EnableAnim(bool enabled);
    // The movement speed, and the speed scale of the walk animation.
    void AnimMoveSpeed(float speed, float scale);
    void AnimForceToMove();
    void AnimStateSpeedAdjust(std::string_view stateName, float speed);
    // `transitionTime` is a fraction of the current state's length.
    void AnimPlayAction(std::string_view stateName, float speed, float transitionTime);
    void AnimTransferState(std::string_view condition, bool value);
    void AnimSetDefaultState();
    void AnimCrossToIdle();
    // Switches to the controller "basicAnimatorName_animatorType" if it exists.
    void SwitchAnimator(std::string_view basicAnimatorName, std::string_view animatorType);

protected:
    AssetDesc Desc() const override;
    void OnLoad() override;

private:
    void CrossFade(std::string_view state, float share);

    base::WeakRef<platform::Animator> animator_;
    std::string inState_; // the state being held
};

// Models shown inside views.
class UIModelResource final : public ModelResource {
public:
    void ToWhite(); // normal colours
    void ToBlack(); // silhouette

protected:
    AssetDesc Desc() const override;

private:
    void SetTint(platform::Color color);
};

} // namespace framework
