// The hero page's improvement tab: the next level with its cost and gains, and the way to talents and awakening.
#pragma once

#include "client/features/heroes/views/HeroTab.h"
#include "ui/Hero.h"

namespace platform::ui::Hero {

class UI_HeroImproveTab : public UI_HeroImproveTabBase, public client::HeroTab {
public:
    void Refresh(int32_t heroID) override;
};

} // namespace platform::ui::Hero
