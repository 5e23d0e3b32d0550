// Asks before the player takes back all the experience fodder that a hero was levelled up with.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "ui/Hero.h"

namespace client {

class HeroData;

class HeroExpFodderReturnView final : public FGUIBase {
public:
    static void Show(int32_t heroID);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void RefreshBtnYes();
    void OnBtnYesClicked();

    Maybe<ui::Hero::UI_HeroExpFodderReturnPopup> main_;
    int32_t heroID_ = 0;
};

} // namespace client
