// Lets the player bring a fallen hero back, for fodder or for a share of the run's score. The opener closes the pop-up.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/ui/battle/revive/HeroCarousel.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::BattleInside {
class UI_ReviveSelectionPopupView;
}

namespace client {

struct ReviveOffer {
    bool onlyFirstHero = false;
    Delegate<void(battle::HeroProto*)> onCostFodder = {}; // also the only choice of a free revival
    Delegate<void(battle::HeroProto*)> onCostScore = {};
    Action onAbandon = {};
    Ref<StuffData> needFodder = {}; // null: the revival is free
};

class ReviveSelectionPopupView final : public FGUIBase {
public:
    static void Show(ReviveOffer offer);
    static void CloseRelayView();
    // Keeps the selected hero and the way to pay: the hero already stands again, and only remains to be paid for.
    static void LockChoice(bool isByScore);
    static void SetPrice(Ref<StuffData> needFodder);

    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void Abandon();
    void GiveUp();
    void RefreshTopBar();
    void RefreshTexts();
    void RefreshHeroes();
    void RefreshFodderButton();
    void RefreshHeroName();
    void Pick(Delegate<void(battle::HeroProto*)> onPicked) const;

    Maybe<ui::BattleInside::UI_ReviveSelectionPopupView> main_;
    HeroCarousel carousel_;
    ReviveOffer offer_;
    Subscription question_;
};

} // namespace client
