// The player chooses what should come more often in a draw: at most one weapon, and one skill stone of each kind.
#pragma once

#include "client/features/shop/wishes/WishData.h"
#include "client/ui/common/FGUIBase.h"
#include "config/enums/Quality.h"

#include <vector>

namespace config {
struct WishDefine;
}
namespace platform::ui::ShopView {
class UI_ComSlot;
class UI_ComWishSlot;
class UI_WishView;
} // namespace platform::ui::ShopView

namespace client {

class WishView final : public FGUIBase {
public:
    static void Show(int32_t wishID);

    // What wasn't confirmed is forgotten.
    bool OnEscapeButtonDown() override;

private:
    enum class WishState { CanInput, HasSameID, HasSameType, Full };
    struct Candidate {
        config::GoodsType type;
        int32_t id;
        config::Quality quality;
        std::string icon;
    };

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void FindCandidates();
    void Refresh();
    void ShowCandidate(ui::ShopView::UI_ComSlot& row, const Candidate& candidate);
    void ShowWish(ui::ShopView::UI_ComWishSlot& cell, size_t index);

    WishState GetItemInputState(const Candidate& candidate) const;
    int32_t GetSpaceNum() const;
    void Input(const Candidate& candidate);
    void CancelWish(size_t index);
    void RequestSetWishList();
    void Send();

    Maybe<ui::ShopView::UI_WishView> main_;
    int32_t wishID_ = 0;
    std::vector<WishData> data_; // as edited here
    std::vector<Candidate> candidates_;
};

} // namespace client
