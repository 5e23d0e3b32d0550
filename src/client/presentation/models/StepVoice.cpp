/*
 * Turns the animator's "Step" clip events into footstep sounds at the object's position. OnCreate
 * subscribes to the animator, and without one Step runs only when called directly.
 */
#include "client/presentation/models/StepVoice.h"

#include "client/presentation/PresentationTables.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/AudioManager.h"
#include "framework/common/CommonTools.h"
#include "platform/scene/Animator.h"

namespace client {

void StepVoice::OnCreate() {
    if (const auto animator = Owner().GetBelow<Animator>(true))
        clipEvents_ = animator->OnClipEvent.Subscribe([this](std::string_view event) {
            if (event == "Step") Step();
        });
}

void StepVoice::Step() const {
    const FootStepConfig* steps = FootStepConfig::Instance();
    // A missing or empty configuration means silent steps, and RandomPick is never given an empty
    // list.
    if (!steps || steps->Sounds.empty()) return;
    AudioManager::Instance().PlaySoundAt(GetTransform().Position(), RandomPick(steps->Sounds), false,
                                         AudioManager::UseEffectVolume,
                                         ARPGBasicConfig::Instance().FootStepSoundPitchRange);
}

} // namespace client
