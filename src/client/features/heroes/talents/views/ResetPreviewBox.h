// Shows what a reset of talents gives back and costs, for one hero's tree or for the shared one, and asks the player.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/ui/common/FGUIBase.h"

#include <vector>

namespace platform::ui::PublicTalent {
class UI_ResetPreviewWnd;
}

namespace client {

class TalentSetData;

class ResetPreviewBox final : public FGUIBase {
public:
    // `nodeID` 0 resets every talent that cost fodder.
    static void Show(TalentSetData& sharedTree, int32_t nodeID);
    static void Show(int32_t heroID, int32_t nodeID);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void SetupData();
    void RefreshConfirmBtn();
    void OnConfirm();
    Task<> SendResetRequest(int32_t paidFodder, int32_t paidGems);

    Maybe<ui::PublicTalent::UI_ResetPreviewWnd> main_;
    Ref<TalentSetData> tree_;
    int32_t heroID_ = 0; // 0: the shared tree
    int32_t nodeID_ = 0;
    std::vector<int32_t> resetNodeIDs_;
    StuffData::Stuffs returnCosts_;
    int32_t costNum_ = 0;
};

} // namespace client
