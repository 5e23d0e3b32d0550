// The shop's button that opens a wish list.
#pragma once

namespace config {
struct WishDefine;
}
namespace platform::ui::ShopView {
class UI_BtnWish;
}

namespace client {

// It shakes until the player has wished for something.
void ShowWishButton(platform::ui::ShopView::UI_BtnWish& button, const config::WishDefine& wish);

} // namespace client
