// Asks the player to confirm one purchase: a shop's commodity, or a missing item that the caller buys itself.
#pragma once

#include "client/features/shop/offers/views/OfferView.h"

namespace platform::ui::General {
class UI_GeneralPurchasePopup;
}

namespace client {

enum class PurchasePopupType : int32_t { TalentReset, Relay, Revive };

class GeneralPurchasePopupView final : public OfferView {
public:
    // With `autoClose` it closes after a purchase. `autoEjectEndCall` runs once it has closed, or at once for an id
    // that no shop has.
    static void Show(Commodity& commodity, bool autoClose = true, Action autoEjectEndCall = {});
    static void Show(int32_t commodityID, bool autoClose = true, Action autoEjectEndCall = {});
    // `costStuff` is a token. The button calls `onPurchaseCall` if the player holds enough, and closes the window.
    static void Show(PurchasePopupType type, Ref<StuffData> purchaseStuff, Ref<StuffData> costStuff,
                     Action onPurchaseCall);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void RefreshOffer() override;
    void OnBought() override;
    void RefreshPreview();
    void RefreshKind(config::GoodsType type);
    void RefreshName(const std::string& name, int32_t num);
    void RefreshQuickPurchase(PurchasePopupType type, StuffData& stuff, const Ref<StuffData>& cost);
    void QuickPurchase(PurchasePopupType type, const StuffData& cost);

    Maybe<ui::General::UI_GeneralPurchasePopup> main_;
    bool isQuickPurchase_ = false;
};

} // namespace client
