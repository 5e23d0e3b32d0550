// What the player has drawn lately, ten to a page.
#pragma once

#include "client/features/shop/gacha/GashaponPool.h"
#include "client/ui/common/FGUIBase.h"

#include <vector>

namespace platform::ui::Gacha {
class UI_GachaHistoryWnd;
}

namespace client {

class GachaHistoryView final : public FGUIBase {
public:
    // From one group of pools, or with 0 from all.
    static void Show(int32_t collectionType);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void FillFilter();
    void Select(int32_t collectionType);
    void TurnTo(int page);
    int LastPage() const;

    Maybe<ui::Gacha::UI_GachaHistoryWnd> main_;
    int32_t collectionType_ = 0;
    std::vector<GashaponHistory> historyList_;
    int page_ = 0;
};

} // namespace client
