// Lists the runs recorded on this device, and plays one of them or the run of a pasted share code.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Hall {
class UI_Playback;
class UI_PlaybackItem;
} // namespace platform::ui::Hall

namespace client {

struct RecordFileInfo;

class PlaybackView final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    void FillItem(ui::Hall::UI_PlaybackItem& item, const RecordFileInfo& record);
    void ShowPasteWindow(bool isShown);
    void OnItemClick(const RecordFileInfo& record);
    void OnViewPlaybackClick();

    Maybe<ui::Hall::UI_Playback> main_;
};

} // namespace client
