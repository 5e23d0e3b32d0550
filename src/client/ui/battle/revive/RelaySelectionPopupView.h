// Lets the player pick the hero who takes over: after a death, or in a relay room. The opener closes the pop-up after a
// pick; giving up closes it by itself.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/ui/battle/revive/HeroCarousel.h"
#include "client/ui/common/FGUIBase.h"

#include <optional>

namespace config {
enum class ElementType : int32_t;
}
namespace platform::ui::BattleInside {
class UI_RelaySelectionPopupView;
}

namespace client {

enum class RelayViewType : int32_t { Free, NeedFodder };

struct RelayOffer {
    RelayViewType type = RelayViewType::Free; // NeedFodder: after a death; shows the relays left, and the price if any
    Delegate<void(battle::HeroProto*)> onSelect = {};
    Action onAbandon = {};
    Action onGiveUp = {}; // without it, there is no button that ends the run
    bool showNpc = false;
    std::optional<config::ElementType> tipsElement = {}; // heroes of this element get a hint
    Ref<StuffData> needFodder = {};
};

class RelaySelectionPopupView final : public FGUIBase {
public:
    static void Show(RelayOffer offer); // replaces an open offer
    // Dropping the subscription closes this offer, and no other.
    [[nodiscard]] static Subscription ShowWhile(RelayOffer offer);
    static void CloseRelayView();
    // Keeps the selected hero, who has already taken over and only remains to be paid for.
    static void LockChoice();
    // For the open offer after a death.
    static void SetPrice(Ref<StuffData> needFodder);

    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void RefreshPrice();
    void RefreshHeroes();
    void UpdateTips();
    void Pick();
    void OnAbandonBtnClick();
    void Leave(const Action& then);

    Maybe<ui::BattleInside::UI_RelaySelectionPopupView> main_;
    HeroCarousel carousel_;
    RelayOffer offer_;
    int32_t offerCount_ = 0;
};

} // namespace client
