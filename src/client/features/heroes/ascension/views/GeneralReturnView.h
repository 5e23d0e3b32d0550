// Undoes an item's cultivation. It has a tab for each kind of reset, and shows what the item becomes and what comes
// back.
#pragma once

#include "client/features/heroes/ascension/AscendWrapper.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::SkillStoneCultivation {
class UI_GeneralReturnWnd;
}

namespace client {

class GeneralReturnView final : public FGUIBase {
public:
    enum class State : uint8_t { ResetLevel, ResetQuality, ResetMorph };

    // Takes an owned weapon, skill stone or retinue. Opens when the server has sent what a reset of the quality
    // returns.
    static void Show(StuffData& stuff);

private:
    static Task<> ShowAsync(Ref<AscendWrapper> item);

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnCmd(const ViewCmd& cmd) override;
    void ShowTab(State state);
    StuffData::Stuffs RefundOf(State state) const;
    Ref<StuffData> ItemAfter(State state) const;
    void ShowEmptyText();
    void OnConfirm();
    Task<> ResetMorph();

    Maybe<ui::SkillStoneCultivation::UI_GeneralReturnWnd> main_;
    Ref<AscendWrapper> item_;
    State state_{};
    StuffData::Stuffs shown_;
};

} // namespace client
