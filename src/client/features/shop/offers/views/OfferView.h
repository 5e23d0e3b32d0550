// The base of the windows that sell one offer. It fills the top bar, buys, shows what was bought, and tells the queue
// of automatic pop-ups when it is over, however the window closes.
//
//   class GiftBagSkillStoneView final : public OfferView {
//   public:
//       static void Show(Commodity& commodity, Action endCall = {}) {
//           Open<GiftBagSkillStoneView>(commodity, std::move(endCall));
//       }
//   private:
//       void OnBind(ui::Component& pane) override { ...; buy->OnClick().Set(Bind(this, [this] { Buy(); })); }
//       void RefreshOffer() override { card_.Show(Offer(), {.name = {main_->m_TxtName}, ...}); }
//   };
//
// A window with other parameters calls ShowOffer in its own OnShow.
#pragma once

#include "client/features/shop/offers/views/OfferCard.h"
#include "client/features/shop/store/Commodity.h"
#include "client/ui/common/FGUIBase.h"
#include "config/enums/GeneralRewardWnd.h"
#include "framework/mvc/ViewTable.h"

#include <utility>

namespace client {

class OfferView : public FGUIBase {
public:
    void CloseSelf() override;

protected:
    template <class View>
    static void Open(Commodity& commodity, Action endCall = {}) {
        Open(UIID::GetID<View>(), {Value(Ref<Commodity>(&commodity)), Value(std::move(endCall))});
    }
    static void Open(int32_t viewID, ViewParams params);

    void OnShow() override;
    void OnHide() override;

    void ShowOffer(Ref<Commodity> offer, Action endCall);
    // Runs when the window opens, and whenever the shops or the store's prices change.
    virtual void RefreshOffer() = 0;
    // `window` shows what was bought.
    void Buy(int32_t costIdx = 0, config::GeneralRewardWnd window = config::GeneralRewardWnd::Default);
    // What was bought has been shown. By default the window closes.
    virtual void OnBought() { CloseSelf(); }
    // For a window that hands the end on to the next one.
    Action TakeEndCall() { return std::exchange(endCall_, {}); }

    // As the server last sent it.
    Commodity& Offer() const { return *offer_; }

    OfferCard card_;

private:
    void Refresh();

    Ref<Commodity> offer_;
    Action endCall_;
};

// Keeps the end of an offer that the player left for the shop's window. The hall calls it when it is back.
struct DeferredEjectHandler {
    static void AddDeferredEject(Action endCall);
    static void CallDeferredEject();
};

} // namespace client
