// The cells of the shop that draw from a capsule machine. Type 4 also draws for an advert, type 5 belongs to a machine
// that may close or take wishes, and type 6 only draws several at once.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/shop/gacha/GashaponPool.h"
#include "client/features/shop/store/views/CommodityDecorators.h"
#include "client/services/FrameBatch.h"

namespace client {

class GachaCommodityDecoBase : public ACommodityDecorator {
protected:
    void OnClickCall(ui::EventContext&) override {} // only the buttons do something
    void OnHide() override;
    void RefreshView() final;
    virtual void RefreshDraws() = 0;

    const GashaponPool& Pool() const { return *pool_; }
    ui::Component& Button(std::string_view name) const { return *GetComponent<ui::Component>(name); }
    // Picks a price that the player can pay, or else the last. With `prefersOwned` a fodder that they hold any of comes
    // before. Returns its index.
    int32_t RefreshBtnBuy(ui::Component& button, int32_t draws, bool prefersOwned = false);
    void RefreshBtnBuy(ui::Component& button, int32_t draws, int32_t costIndex);
    void RefreshBtnCost(ui::Component& button, const StuffData& cost, int32_t draws) const;
    // Selects the pool first. Taps during a draw do nothing.
    void SetDraw(ui::Element& button, Action draw);

private:
    void ListenToHoldings();
    void WatchCloseTime();
    void RefreshPrizeTxt();

    Ref<GashaponPool> pool_;
    OwnerScope listeners_;
    Subscription closing_;
    FrameBatch refresh_{[this] { RefreshView(); }};
};

class GachaCommodityDeco4 : public GachaCommodityDecoBase {
private:
    void OnHide() override;
    void RefreshDraws() override;
    bool FodderEnoughToMultiDraw() const;
    void RefreshNextAdGachaTime();

    Subscription advertCD_;
};

class GachaCommodityDeco5 : public GachaCommodityDecoBase {
private:
    void OnHide() override;
    void RefreshDraws() override;
    void RefreshWishBtn();

    Subscription closeTime_;
};

class GachaCommodityDeco6 : public GachaCommodityDecoBase {
private:
    void RefreshDraws() override;
};

} // namespace client
