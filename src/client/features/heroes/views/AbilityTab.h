// The hero page's ability tab: the weapon and the skill stones that the hero carries.
#pragma once

#include "client/features/heroes/views/HeroTab.h"
#include "ui/Hero.h"

namespace platform::ui::Hero {

class UI_AbilityTab : public UI_AbilityTabBase, public client::HeroTab {
public:
    void Refresh(int32_t heroID) override;
};

} // namespace platform::ui::Hero
