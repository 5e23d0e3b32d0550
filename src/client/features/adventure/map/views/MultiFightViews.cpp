/*
 * Takes a player into a shared room through two windows. MultiFightView creates a room through
 * MultiFightController, or passes a likely room number on to MultiFightWaitingView, which then
 * either waits in the room or asks for a number. viewType_ of the waiting window holds its state:
 * Create means the player is in a room, Join means not yet, and a successful join turns one into
 * the other. That state also decides whether closing must first leave the room. Requests run as
 * tasks that hold a click mask until they end.
 */
#include "client/features/adventure/map/views/MultiFightViews.h"

#include "base/ParseNumber.h"
#include "base/Utf8.h"
#include "client/run/MultiFightController.h"
#include "client/ui/common/ClickMaskWnd.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "protocol/Types.h"
#include "ui/SettingsView.h"

namespace client {

VIEW(MultiFightView)
VIEW(MultiFightWaitingView)

namespace {

// Pasted numbers may have blanks or words around them, and Chinese keyboards also type wide digits. Returns 0, which no
// room has, if there is no number.
uint64_t RoomIn(std::string_view text) {
    std::string digits;
    // Digits are gathered across the whole text, so "Room １２ 34" gives 1234, and a minus sign is
    // dropped like other letters.
    for (const char32_t letter : base::ToLetters(text))
        for (const char32_t zero : {U'0', U'０'})
            if (letter >= zero && letter <= zero + 9) digits += static_cast<char>('0' + (letter - zero));
    return base::ParseNumber<uint64_t>(digits).value_or(0);
}

} // namespace

void MultiFightView::Show(MultiFightViewType type) {
    UIManager::Instance().Show<MultiFightView>(type);
}

void MultiFightView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::SettingsView::UI_MultiFightWnd>();
    main_->m_bg->OnClick().Set(Bind<&MultiFightView::CloseSelf>(this));
    main_->m_btnCreate->OnClick().Set(Bind(this, [this] { Shown().Run(CreateRoom()); }));
    main_->m_btnJoin->OnClick().Set(Bind(this, [this] {
        MultiFightWaitingView::Show(viewType_, MultiFightWaitingViewType::Join,
                                    MultiFightController::Instance().LikelyRoom());
    }));
}

void MultiFightView::OnShow() {
    viewType_ = Param<MultiFightViewType>(0);
    main_->m_ctrlType->SetSelectedIndex(static_cast<int>(viewType_));
}

Task<> MultiFightView::CreateRoom() {
    const Subscription mask = ClickMaskWnd::ShowWhile();
    const bool isPvp = viewType_ == MultiFightViewType::PVP;
    const int32_t levelID = isPvp ? config::Global::Define()->TempPVPLevelID : config::Global::Define()->TempPVELevelID;
    const uint64_t roomID = co_await MultiFightController::Instance().RequestCreateMultiFight(
        levelID, isPvp ? protocol::FightType::PVP : protocol::FightType::PVE);
    // An ID of 0 means that no room was made, and this window stays as it is.
    if (roomID != 0) MultiFightWaitingView::Show(viewType_, MultiFightWaitingViewType::Create, roomID);
}

void MultiFightWaitingView::Show(MultiFightViewType fightType, MultiFightWaitingViewType viewType, uint64_t roomID) {
    UIManager::Instance().Show<MultiFightWaitingView>(fightType, viewType, roomID);
}

void MultiFightWaitingView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::SettingsView::UI_MultiFightWaitingWnd>();
    main_->m_bg->OnClick().Set(Bind<&MultiFightWaitingView::CloseSelf>(this));
    main_->m_btnCancel->OnClick().Set(Bind<&MultiFightWaitingView::CloseSelf>(this));
    const Action join = Bind(this, [this] { Shown().Run(JoinRoom()); });
    main_->m_btnJoin->OnClick().Set(join);
    main_->m_input_roomid->On(ui::EventType::Submit).Set(join);
}

void MultiFightWaitingView::OnShow() {
    const auto viewType = Param<MultiFightWaitingViewType>(1);
    const auto roomID = Param<uint64_t>(2);
    const bool isJoining = viewType == MultiFightWaitingViewType::Join;
    // A number for joining goes into the input field, and one for waiting goes to the label in
    // ShowRoom. Join with 4207 fills the field and hides the label; Create with 4207 empties the
    // field and shows the label.
    main_->m_input_roomid->SetText(isJoining && roomID != 0 ? std::to_string(roomID) : "");
    ShowRoom(viewType, isJoining ? 0 : roomID);
}

void MultiFightWaitingView::ShowRoom(MultiFightWaitingViewType viewType, uint64_t roomID) {
    viewType_ = viewType;
    main_->m_ctrlType->SetSelectedIndex(static_cast<int>(viewType_));
    main_->m_roomid->SetVisible(roomID != 0);
    UiToolkitExtension::RefreshValue(main_->m_roomid, "roomid", std::to_string(roomID));
}

Task<> MultiFightWaitingView::JoinRoom() {
    // Read before the wait, so the room shown after joining is the one asked for even if the text
    // changes.
    const uint64_t roomID = RoomIn(main_->m_input_roomid->Text());
    const Subscription mask = ClickMaskWnd::ShowWhile();
    const bool hasJoined = co_await MultiFightController::Instance().RequestJoinMultiFight(roomID);
    if (hasJoined) ShowRoom(MultiFightWaitingViewType::Create, roomID); // waits for the others, as the creator does
}

void MultiFightWaitingView::CloseSelf() {
    // The state is Create after a join too, so a joined player also leaves the room on closing.
    if (viewType_ == MultiFightWaitingViewType::Create) return Shown().Run(LeaveRoom());
    FGUIBase::CloseSelf();
}

Task<> MultiFightWaitingView::LeaveRoom() {
    const Subscription mask = ClickMaskWnd::ShowWhile();
    co_await MultiFightController::Instance().RequestMultiBattleQuitRoom();
    // The base method is named outright: the override would see Create again and start another
    // LeaveRoom.
    FGUIBase::CloseSelf();
}

} // namespace client
