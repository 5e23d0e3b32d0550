// A read-only sheet of one of the player's heroes: level, attributes and everything that the hero wears.
#pragma once

#include "client/features/attributes/PlayerPropertyData.h"
#include "client/ui/common/FGUIBase.h"

#include <vector>

namespace platform::ui::PlayerInfo {
class UI_HeroInfoOverviewMain;
}

namespace client {

class HeroData;
enum class FightSlot : int32_t;

class HeroInfoOverviewMainView final : public FGUIBase {
public:
    // FightSlot::None for a hero outside the points race.
    static void Show(FightSlot slot, int32_t heroID);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void RefreshGear(const HeroData& hero);
    void RefreshAttribute();

    Maybe<ui::PlayerInfo::UI_HeroInfoOverviewMain> main_;
    std::vector<PlayerPropertyData> properties_;
};

} // namespace client
