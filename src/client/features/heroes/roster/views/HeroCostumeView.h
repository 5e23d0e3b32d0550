// A hero's skins: a carousel with the selected one in the middle, the hero wearing it, and the button that puts it on
// or leads to where it can be got.
#pragma once

#include "client/features/heroes/roster/views/HeroStand.h"
#include "client/ui/common/FGUIBase.h"
#include "ui/Hero.h"

#include <vector>

namespace client {

class HeroSkin;

class HeroCostumeView final : public FGUIBase {
public:
    static void Show(int32_t heroID);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    HeroData* Hero() const;
    int CurrentSelectIndex() const;
    // Null if the hero has no skin.
    HeroSkin* CurSelectHeroSkin() const;
    void ItemRenderer(int index, ui::Element* item);
    void ShapeSlots();
    void OnClickListItem(ui::Element* item);
    void OnSelected();
    void Refresh();
    void RefreshButton(const HeroSkin& skin);
    void OnClickWearButton();

    Maybe<ui::Hero::UI_HeroCostumeView> main_;
    Maybe<ui::List> carousel_;
    int32_t heroID_ = 0;
    std::vector<Ref<HeroSkin>> skins_;
    HeroStand stand_;
};

} // namespace client
