// Offers one more catching item for an advert, fodder or tokens. The run is paused meanwhile, and the battle core gets
// exactly one answer however the window closes.
#pragma once

#include "battle/shell/GameInput.h"
#include "client/services/Requests.h"
#include "client/ui/common/FGUIBase.h"

namespace config {
struct CatchMonsterRegionDefine;
}
namespace platform::ui::BattleInside {
class UI_CatchMonsterPurchaseWnd;
}

namespace client {

class CatchMonsterPurchaseView final : public FGUIBase {
public:
    static void Show(const config::CatchMonsterRegionDefine& region, int32_t purchasedByAdvertiseCount);

private:
    using Answer = battle::PurchaseCatchMonsterItemType;

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void Refresh(int32_t purchasedByAdvertiseCount);
    void BuyWithAdvert();
    void BuyWithTokens();
    void Confirm(Answer way);
    void OnConfirmed(Answer way, bool isAccepted);
    void Charge(Answer way) const;

    Maybe<ui::BattleInside::UI_CatchMonsterPurchaseWnd> main_;
    Maybe<const config::CatchMonsterRegionDefine> region_;
    Answer answer_ = Answer::Forget;
    bool isConfirming_ = false;
    Requests requests_;
};

} // namespace client
