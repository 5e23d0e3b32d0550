// The cells that show an item of any kind. Fill them with GeneralStuffShow::RefreshAsReward; the setters then override
// parts of the picture until the next fill.
#pragma once

#include "client/features/items/cells/RewardComHelper.h"
#include "client/ui/common/HostedModel.h"
#include "ui/General.h"

#include <optional>

namespace platform::ui::General {

template <class Base>
class RewardCell : public Base {
public:
    // Without `defaultClick` the cell loses all its tap handlers.
    void RefreshView(std::optional<client::RewardComHelper> helper, bool defaultClick);
    void RefreshView();
    Maybe<client::StuffData> Stuff() const { return comHelper_ ? &comHelper_->Stuff() : nullptr; }

    void SetNumVisible(bool isVisible);
    void SetPreviewIconUrl(std::string_view url);
    // Changes only the stars.
    void SetQuality(config::Quality quality);
    // Whether a tap opens the item's pop-up. Either way it replaces all tap handlers.
    void SetPopupWnd(bool opensPopup);

    void Dispose() override;

private:
    // The pack preview shows no "S" mark, no wearer and no retinue's ascension.
    static constexpr bool HasAllMarks = std::is_same_v<Base, UI_GeneralRewardComBase>;

    void ShowUnknown();
    void RefreshPreview();
    void RefreshAscendLv();
    void RefreshOwner();

    std::optional<client::RewardComHelper> comHelper_;
    bool isDefaultClick_ = false;
    client::HostedModel box3DModel_;
};

extern template class RewardCell<UI_GeneralRewardComBase>;
extern template class RewardCell<UI_ComPackRewardPreviewBase>;

class UI_GeneralRewardCom : public RewardCell<UI_GeneralRewardComBase> {};
class UI_ComPackRewardPreview : public RewardCell<UI_ComPackRewardPreviewBase> {};

} // namespace platform::ui::General
