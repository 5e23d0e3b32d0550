// A read-only sheet of a hero, the player's or another player's: level, attributes and everything that the hero wears.
#pragma once

#include "client/ui/common/FGUIBase.h"

#include <vector>

namespace platform::ui::PlayerInfo {
class UI_HeroInfoOverviewMain;
}

namespace protocol {
struct DeployHeroData;
}

namespace client {

struct HeroGear;
enum class FightSlot : int32_t;

class HeroInfoOverviewMainView final : public FGUIBase {
public:
    // FightSlot::None for a hero outside the points race.
    static void Show(FightSlot slot, int32_t heroID);
    // Another player's hero, as the server tells it. `talents` are the owner's public talents.
    static void Show(FightSlot slot, const protocol::DeployHeroData& deployed, int32_t ownerLv,
                     const std::vector<int32_t>& talents);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void RefreshGear();
    void RefreshAttribute();

    Maybe<ui::PlayerInfo::UI_HeroInfoOverviewMain> main_;
    Ref<HeroGear> gear_;
};

} // namespace client
