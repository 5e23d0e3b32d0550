// The gift for the first payment, and beside it the rewards for larger sums. Each tab can have a video.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/ui/common/FGUIBase.h"

namespace config {
struct GiftBagFirstChargeDefine;
}
namespace platform::ui::GiftBagFirstCharge {
class UI_CatalogueLabel;
class UI_GiftBagFirstChargeMain;
} // namespace platform::ui::GiftBagFirstCharge
namespace protocol {
enum class VideoRewardType : int32_t;
}

namespace client {

class GiftBagFirstChargeView final : public FGUIBase {
public:
    static void Show(Action closeCall = {});
    void CloseSelf() override;

private:
    struct Video {
        std::string name;
        Ref<StuffData> reward; // null if it brings nothing, or nothing more
        protocol::VideoRewardType type;
    };

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void RefreshView();
    ui::GiftBagFirstCharge::UI_CatalogueLabel& Tab(int32_t idx) const;
    int32_t FirstTabToClaim(int32_t tabs) const;
    void Select(int32_t idx);
    void RefreshFirstCharge();
    void RefreshListCumulativeGift();
    Video VideoOfTab() const;
    void RefreshVideoBtn();

    void OnGetGiftButtonClick();
    void OnBuyBtnCall();
    void ShowRewards(const StuffData::Stuffs& items);
    void OnRewardsShown();
    void OnChargeEntryButtonClick();
    void OnBtnPlayVideoCall();

    Maybe<ui::GiftBagFirstCharge::UI_GiftBagFirstChargeMain> main_;
    int32_t selected_ = 0;
    Action closeCall_;
};

} // namespace client
