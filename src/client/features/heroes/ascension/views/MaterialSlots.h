// The slots of the materials that a step takes: filled, or showing what is needed.
#pragma once

#include "client/features/heroes/ascension/AscendWrapper.h"
#include "client/ui/common/HostedModel.h"
#include "ui/SkillStoneCultivation.h"

namespace platform::ui::SkillStoneCultivation {

class UI_SkillStoneMaterialSlot : public UI_SkillStoneMaterialSlotBase {
public:
    bool IsEmpty() const { return stuff_ == nullptr; }
    // Any stone of the type at the needed step fits.
    void RefreshWhenEmpty(config::SkillStoneType type, client::AscendRank needed);
    void Refresh(client::StuffData& material);
    void PlayEffect() { bling_.Play(m_FX_Bling, "UEF_Bling_02", 0.5f); }
    void UnloadEffect() { bling_.Clear(); }
    void Dispose() override;

private:
    Ref<client::StuffData> stuff_;
    client::HostedEffect bling_;
};

} // namespace platform::ui::SkillStoneCultivation

namespace client::MaterialSlots {

// `slot` is the slot of the target's kind. A null material shows what the target's next step takes.
void Show(ui::Element& slot, const AscendWrapper& target, StuffData* material);

} // namespace client::MaterialSlots
