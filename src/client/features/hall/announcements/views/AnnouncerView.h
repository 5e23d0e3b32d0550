// The announcement board. An announcement counts as read once its row has been displayed.
#pragma once

#include "client/features/hall/announcements/AnnounceData.h"
#include "client/ui/common/FGUIBase.h"

#include <vector>

namespace platform::ui::Announcer {
class UI_AnnouncerMain;
}

namespace client {

class AnnouncerView final : public FGUIBase {
public:
    using FGUIBase::Show;
    // `isOutside`: opened from the login screen, where it shows only the first entry or the welcome notice.
    static void Show(bool isOutside);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void RenderItem(int index, ui::Element* element, bool isMeasuring);

    Maybe<ui::Announcer::UI_AnnouncerMain> main_;
    std::vector<Ref<AnnounceData>> announceData_;
    bool isOutside_ = false;
};

} // namespace client
