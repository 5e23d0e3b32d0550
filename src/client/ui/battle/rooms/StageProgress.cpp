/*
 * Shows the player's floor in the top bar as one of three pages: main path, rift or endless.
 * OnShow hands over the two text fields and the controller, which belong to the surrounding bar,
 * and fills them at once. After that each RoomLoading event runs Refresh again, which reads the
 * mode and the current room afresh, so no floor is stored here.
 */
#include "client/ui/battle/rooms/StageProgress.h"

#include "base/EngineLog.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/Mode.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/ModeDefine.h"
#include "config/records/RiftDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::BattleInside {

COMPONENT(UI_StageProgress)

void UI_StageProgress::OnBind() {
    roomLoading_ = framework::EventDispatcher::Listen(framework::EventDef::RoomLoading,
                                                      Bind(this, [this](battle::IRoomInfo*) { Refresh(); }));
}

void UI_StageProgress::OnShow(TextField* riftProgress, TextField* infiniteProgress, Controller* ctrlProg) {
    riftProgress_ = riftProgress;
    infiniteProgress_ = infiniteProgress;
    ctrlProg_ = ctrlProg;
    Refresh();
}

void UI_StageProgress::Refresh() {
    using battle::GameCoreFacade;
    using client::UiToolkitExtension::RefreshValues;
    // The values are page indexes of ctrlProg_, so their order must match the controller's pages.
    enum Page { MainPath, Rift, Endless };

    SetVisible(!GameCoreFacade::Racing.IsBeatMode());
    // The event is listened to from OnBind on, so it can arrive before OnShow has supplied the
    // controller.
    if (!IsVisible() || !ctrlProg_) return;
    const auto mode = GameCoreFacade::Level.GetMode();
    const auto define = mode ? mode->ModeDefine() : nullptr;
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    if (!define || !room) return base::EngineLog::Error("无法获取区域信息");

    const battle::RoomTopologyLocation& location = room->Location();
    // Floor indexes count from 0, and both ends of the mode's range belong to it: with FirstFloor
    // 3 and LastFloor 7, index 0 reads as floor 1 of 5.
    RefreshValues(m_txtFloor, {{"floor", location.mainPathFloorIndex + 1},
                               {"floorMax", define->LastFloor - define->FirstFloor + 1}});
    // A rift goes before the endless mode. If the table lacks the rift, its floor is still shown,
    // with an empty name.
    if (location.riftID != 0) {
        const auto rift = battle::ConfigData().GetRiftByID(location.riftID);
        ctrlProg_->SetSelectedIndex(Rift);
        RefreshValues(riftProgress_, {{"floor", location.riftFloorIndex + 1},
                                      {"name", rift ? framework::LocalizedStr(rift->NameText) : ""}});
    } else if (battle::RGDataManager::Instance().RGData->InfiniteModeID() != 0) {
        ctrlProg_->SetSelectedIndex(Endless);
        RefreshValues(infiniteProgress_, {{"floor", room->GetInfiniteFloor()}});
    } else {
        ctrlProg_->SetSelectedIndex(MainPath);
    }
}

} // namespace platform::ui::BattleInside
