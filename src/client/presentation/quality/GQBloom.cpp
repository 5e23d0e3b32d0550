/*
 * Combines two influences on the volume's bloom, the graphics quality and auto-combat. OnCreate
 * records the original values, quality changes update isBloomWanted_, and ApplyAutoCombatSettings
 * writes the result, again after each room load.
 */
#include "client/presentation/quality/GQBloom.h"

#include "battle/shell/GameCoreFacade.h"
#include "platform/render/Volume.h"

namespace client {

VolumeProfile* GQBloom::Profile() const {
    const auto volume = Owner().Get<Volume>();
    return volume && volume->Profile().Bloom ? &volume->Profile() : nullptr;
}

void GQBloom::OnCreate() {
    GraphicsQualityAdjustable::OnCreate();
    if (const VolumeProfile* profile = Profile()) {
        // Must be read before ApplyAutoCombatSettings, which may overwrite the threshold with 0.1.
        defaultThreshold_ = profile->Bloom->Threshold;
        isBloomWanted_ = profile->Bloom->IsActive;
    }
    ApplyAutoCombatSettings();
}

void GQBloom::OnQualityChanged(engine::GraphicsQuality quality) {
    if (IsNamed(quality)) isBloomWanted_ = quality == engine::GraphicsQuality::High;
    ApplyAutoCombatSettings();
}

void GQBloom::ApplyAutoCombatSettings() {
    VolumeProfile* profile = Profile();
    if (!profile) return;
    const bool isAutoCombat = battle::GameCoreFacade::Racing.IsAutoCombat();
    Bloom& bloom = *profile->Bloom;
    bloom.IsActive = isAutoCombat || isBloomWanted_;
    // If there was no bloom to record at creation, the present threshold stays.
    bloom.Threshold = isAutoCombat ? 0.1f : defaultThreshold_.value_or(bloom.Threshold);
    if (isAutoCombat)
        profile->LensDistortion = LensDistortion{.Intensity = 0.3f};
    else if (profile->LensDistortion)
        profile->LensDistortion->IsActive = false;
}

} // namespace client
