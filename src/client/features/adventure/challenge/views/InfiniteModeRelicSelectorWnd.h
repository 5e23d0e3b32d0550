// After an endless run: the player chooses which of its relics the next run starts with.
#pragma once

#include "client/features/adventure/challenge/views/RelicPopInfo.h"
#include "client/features/adventure/map/RegionData.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Level {

class UI_ComRelicSelector : public UI_ComRelicSelectorBase {
public:
    void Refresh(int32_t regionID);
    void ClearSelection() { selectedIdx_.clear(); }
    client::RelicPopInfo& RelicInfo() { return relicInfo_; }
    void Dispose() override;

protected:
    void OnConstruct() override;

private:
    bool CanClickYes() const { return std::ssize(selectedIdx_) == selectLimitNum_; }
    void RefreshSelectedState();
    void OnRelicItemClicked(int index);
    void OnSelectedConfirmClicked();

    base::Ref<client::RegionData> region_;
    std::vector<client::RelicData> waitForUseRelicList_;
    std::vector<int> selectedIdx_; // in the order in which they were picked
    int32_t selectLimitNum_ = 0;
    client::RelicPopInfo relicInfo_;
    base::Subscription help_;
};

} // namespace platform::ui::Level

namespace client {

class InfiniteModeRelicSelectorWnd final : public FGUIBase {
public:
    static void Show(int32_t regionID, bool showPopTransition);
    // The player leaves by choosing, or with Later.
    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnShowDone() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;
    void OnLaterSelectClicked();

    Maybe<ui::Level::UI_InfiniteModeRelicSelectorWnd> main_;
    Maybe<ui::Level::UI_ComRelicSelector> selector_;
    int32_t regionID_ = 0;
    bool showPopTransition_ = false;
};

} // namespace client
