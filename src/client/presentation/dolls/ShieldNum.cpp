/*
 * Counts shield buffs and shows the number on one effect, which is hidden whenever the count falls
 * below one.
 */
#include "client/presentation/dolls/ShieldNum.h"

#include "client/presentation/effects/BattleEffects.h"
#include "platform/render/TextRenderer.h"

namespace client {

ShieldNum::ShieldNum() : effect_(BattleEffects::LoadHidden("EF_ShieldNum", true)) {}

void ShieldNum::UpdateBuffProgShield(bool add, int32_t style) {
    constexpr int32_t StyleCount = 4;
    // Counted before the object check, so a buff that arrives while the effect has no object is
    // still in the number shown later.
    shieldBuffCount_ += add ? 1 : -1;
    const SceneObject* object = effect_->Object();
    if (!object) return;
    if (shieldBuffCount_ < 1) return effect_->SetVisible(false);
    effect_->Loop();
    // The looks are children named "0" to "3"; style 2 leaves only "2" active.
    for (int32_t i = 0; i < StyleCount; i++)
        if (const auto look = object->FindChild(std::to_string(i))) look->SetActive(i == style);
    if (const auto text = object->GetBelow<TextRenderer>(true)) text->settings.Text = std::to_string(shieldBuffCount_);
}

} // namespace client
