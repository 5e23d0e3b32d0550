// The hall's hero page: the heroes of the player, the selected one as a model that turns under a drag, and its tabs.
#pragma once

#include "client/features/hall/views/HallPage.h"
#include "client/features/heroes/HeroController.h"
#include "client/features/heroes/views/HeroTab.h"
#include "ui/Hero.h"

#include <vector>

namespace platform::ui::Hero {

class UI_HeroMain : public UI_HeroMainBase, public client::HallPage {
public:
    void Init() override;
    void OnShow() override;
    void OnHide() override;

private:
    client::HeroTab& Tab(client::HeroWndTab tab) const;
    void SwitchTab(client::HeroWndTab tab);

    client::HeroWndTab curSelectedWndTab_ = client::HeroWndTab::Ability;
};

} // namespace platform::ui::Hero
