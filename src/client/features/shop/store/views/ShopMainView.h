// The shop: a page of the hall, and a window of its own.
#pragma once

#include "client/features/hall/home/views/HallPage.h"
#include "client/features/shop/store/views/StoreScreen.h"
#include "client/ui/common/FGUIBase.h"
#include "ui/ShopView.h"

#include <optional>

namespace platform::ui::ShopView {

class UI_ShopMain : public UI_ShopMainBase, public client::HallPage {
public:
    void Init() override;
    void OnHide() override;
    void OnCmd(const framework::ViewCmd& cmd) override;
    void OnModelChangedEvent(const framework::ModelEventArgs& args) override;
    void OnPageComing() override;
    void OnPageEntered(client::HallNavItem previous) override;
    void OnPageLeft() override { isInView_ = false; }

    void Open(int32_t label, int32_t shopID);
    client::StoreScreen& Screen() { return *screen_; }
    // Null if the shop has none.
    Maybe<UI_BtnWish> GetBtnWishInShop(int32_t shopID) const;

private:
    void RefreshDirectCharge();

    std::optional<client::StoreScreen> screen_;
    base::Subscription charges_;
    bool isInView_ = false;
    bool isOutdated_ = false; // something changed while it was out of view
    int32_t premiumCoins_ = 0;
};

} // namespace platform::ui::ShopView

namespace client {

class ShopMainView final : public FGUIBase {
public:
    static void Show(config::ShopType type);
    // Switches an open window.
    static void JumpTo(config::ShopType type, int32_t label, int32_t shopID);
    // After a jump to another type of shops, it first goes back there.
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    Maybe<ui::ShopView::UI_ShopMain> main_;
};

} // namespace client
