// The choice of the player's portrait and avatar frame, with those that are still to be won.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/ui/common/FGUIBase.h"

#include <map>

namespace platform::ui::PlayerInfo {
class UI_AvatarSettingMain;
class UI_ComPlayerIcon;
} // namespace platform::ui::PlayerInfo

namespace client {

class AvatarSettingMainView final : public FGUIBase {
private:
    enum Kind { Frame, Portrait }; // also pages
    using Items = std::map<int32_t, Ref<StuffData>>;

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void RefreshListPart1();
    void AddSection(bool isOwned);
    void FillIcon(ui::PlayerInfo::UI_ComPlayerIcon& icon, Kind kind, const Ref<StuffData>& item);
    void OpenInfoPop(Kind kind, const StuffData& item);
    void CloseInfoPop();

    Maybe<ui::PlayerInfo::UI_AvatarSettingMain> main_;
    Items items_[2]; // by kind; those that the player lacks have the count 0
};

} // namespace client
