// The result of a hero's level-up: both levels, and each attribute before and after.
#pragma once

#include "client/features/heroes/attributes/PlayerPropertyData.h"
#include "client/ui/common/FGUIBase.h"
#include "ui/Hero.h"

#include <vector>

namespace client {

class HeroSuccessMainView final : public FGUIBase {
public:
    enum class SuccessType : int32_t { Upgrade };
    using Properties = std::vector<PlayerPropertyData>;

    static void Show(SuccessType type, int32_t heroID, Properties before, Properties after, int32_t previousLevel);
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void RefreshAttributeListByUpgrade(int32_t level, const Properties& before, const Properties& after);

    Maybe<ui::Hero::UI_SuccessMain> main_;
};

} // namespace client
