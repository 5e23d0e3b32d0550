// One slot of the hero carousel.
#pragma once

#include "ui/BattleInside.h"

namespace battle {
struct HeroProto;
}

namespace platform::ui::BattleInside {

class UI_HeroImageSlot : public UI_HeroImageSlotBase {
public:
    // Null leaves the slot empty.
    void Refresh(const battle::HeroProto* hero);
};

} // namespace platform::ui::BattleInside
