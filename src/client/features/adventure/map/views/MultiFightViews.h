// The two windows that lead into a room with other players: one to create or join, and one to wait or type the number.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::SettingsView {
class UI_MultiFightWaitingWnd;
class UI_MultiFightWnd;
} // namespace platform::ui::SettingsView

namespace client {

// Both are also pages of their windows.
enum class MultiFightViewType { PVE, PVP };
enum class MultiFightWaitingViewType { Create, Join };

class MultiFightView final : public FGUIBase {
public:
    static void Show(MultiFightViewType type);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    Task<> CreateRoom();

    Maybe<ui::SettingsView::UI_MultiFightWnd> main_;
    MultiFightViewType viewType_{};
};

class MultiFightWaitingView final : public FGUIBase {
public:
    // A `roomID` of 0 isn't shown.
    static void Show(MultiFightViewType fightType, MultiFightWaitingViewType viewType, uint64_t roomID);
    // Leaves the room first.
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void ShowRoom(MultiFightWaitingViewType viewType, uint64_t roomID);
    Task<> JoinRoom();
    Task<> LeaveRoom();

    Maybe<ui::SettingsView::UI_MultiFightWaitingWnd> main_;
    MultiFightWaitingViewType viewType_{};
};

} // namespace client
