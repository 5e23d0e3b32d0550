// The relay keeper's window: another hero takes over, with a relic if it is of the keeper's element, or the hero rests.
#pragma once

#include "client/ui/battle/rooms/RoomView.h"

namespace battle {
struct HeroProto;
}
namespace platform::ui::BattleRoom {
class UI_RelayView;
}

namespace client {

class RelayView final : public RoomView {
private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnSelected(const engine::Table& args) override;

    void Offer();
    void OfferAgainAfterDeath();
    void OnHeroSelected(const battle::HeroProto& hero);
    void OnForgetRelaying();
    void ShowFreeRelic();
    void OnFinishRelaying();
    void ReadDeveloperKeys();

    Maybe<ui::BattleRoom::UI_RelayView> main_;
    Subscription heroSelection_; // while the player chooses
};

} // namespace client
