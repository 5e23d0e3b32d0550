// Two windows in which the player chooses a number with a minus and a plus button: how much experience fodder to buy
// for gold, and how many levels to raise a hero at once.
#pragma once

#include "client/ui/common/AcceleratingHold.h"
#include "client/ui/common/FGUIBase.h"
#include "ui/Hero.h"

namespace client {

class HeroData;

class HeroExpFodderPurchasePopupView final : public FGUIBase {
public:
    // Starts with a default count if `needExpNum` is 0.
    static void Show(int32_t heroID, int32_t needExpNum = 0);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    bool UpdateNumber(int32_t steps);
    void RefreshBtnPurchase();
    void OnBtnMaxClicked();
    void OnBtnPurchaseClicked();

    Maybe<ui::Hero::UI_HeroExpFodderPurchasePopup> main_;
    StepButtons buttons_;
    int32_t heroID_ = 0;
    int32_t buyNum_ = 0;
};

class HeroLvFastForwardWnd final : public FGUIBase {
public:
    static void Show(int32_t heroID);

private:
    // What raises the hero to the target level.
    struct Cost {
        int32_t Fodder = 0;    // all that is needed
        int32_t BuyFodder = 0; // the part that the player has to buy first
        int64_t Gold = 0;      // for that, and for the level
    };

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnModelChangedEvent(const ModelEventArgs& args) override;

    HeroData* Hero() const;
    Cost CostNow() const;
    bool CanUpgradeClick() const;
    bool UpdateNumber(int32_t steps);
    void RefreshBtn();
    void RefreshCost(const Cost& cost);
    void OnBtnYesClicked();
    void Upgrade(int32_t fodder);

    Maybe<ui::Hero::UI_HeroLvFastForwardWnd> main_;
    StepButtons buttons_;
    int32_t heroID_ = 0;
    int32_t targetLv_ = 0;
};

} // namespace client
