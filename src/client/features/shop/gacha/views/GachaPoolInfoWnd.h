// What a pool can give: the odds with the draws after which a prize is certain, the rules, and an overview.
#pragma once

#include "client/features/shop/gacha/GashaponPool.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Gacha {
class UI_ComProbabilityInfo;
class UI_InfoWnd;
} // namespace platform::ui::Gacha

namespace client {

class GachaPoolInfoWnd final : public FGUIBase {
public:
    static void Show(GashaponPool& pool);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void RefreshProbabilityPage();
    void ShowWishes(ui::Gacha::UI_ComProbabilityInfo& group, int32_t wishID);
    void ShowOdds(ui::Gacha::UI_ComProbabilityInfo& group, int32_t index);
    void RefreshDescPage();

    Maybe<ui::Gacha::UI_InfoWnd> main_;
    Ref<GashaponPool> pool_;
};

} // namespace client
