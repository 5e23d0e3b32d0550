#include "client/features/items/popups/GeneralNotePopup.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/NoteDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeController.h"
#include "platform/ui/Gesture.h"
#include "platform/ui/Root.h"
#include "ui/General.h"

#include <algorithm>

namespace client {

VIEW(GeneralNotePopup)

namespace {

float KeepNoteInside(float position, float size, float rootSize) {
    constexpr float Margin = 20;
    return std::max(Margin, std::min(position, rootSize - size - Margin));
}

} // namespace

GeneralNotePopup::GeneralNotePopup() = default;
GeneralNotePopup::~GeneralNotePopup() = default;

void GeneralNotePopup::Show(std::string title, std::string description, const ui::EventContext& tap) {
    const auto open = UIManager::Instance().GetUI<GeneralNotePopup>();
    if (!open)
        UIManager::Instance().Show<GeneralNotePopup>(std::move(title), std::move(description), tap.X(), tap.Y());
    else if (open->description_ == description)
        open->IgnoreThisTouch();
    else
        open->Fill(title, description, tap.position);
}

void GeneralNotePopup::ShowNote(std::string_view noteID, const ui::EventContext& tap, std::string title) {
    if (noteID.starts_with("null")) {
        GAME_ERROR("名词说明多语言错误,NoteID为空");
    } else if (const auto note = battle::ConfigData().GetNoteByNoteID(noteID)) {
        return Show(note->Title.ID == 0 ? std::move(title) : LocalizedStr(note->Title), LocalizedStr(note->Notes), tap);
    } else {
        GAME_ERROR("名词说明参数错误,NoteID没有对应的数据,错误的NoteID为{0}", noteID);
    }
    Show("Error", "Error", tap);
}

void GeneralNotePopup::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_GeneralNotePopup>();
    const Action place = Bind(this, [this] { Place(main_->m_ComNote->LocalToRoot()); });
    Win()->OnPositionChanged().Add(place);
    Win()->OnSizeChanged().Add(place);
}

void GeneralNotePopup::OnShow() {
    ui::Root::Inst().OnClick().Add(Bind<&GeneralNotePopup::OnTouchElsewhere>(this));
    swipeGesture_ = Make<ui::Swipe>(&ui::Root::Inst());
    swipeGesture_->OnEnd().Set(Bind<&GeneralNotePopup::OnTouchElsewhere>(this));
    Fill(Param<std::string>(0), Param<std::string>(1), {Param<float>(2), Param<float>(3)});
}

void GeneralNotePopup::OnHide() {
    ui::Root::Inst().OnClick().Remove(Bind<&GeneralNotePopup::OnTouchElsewhere>(this));
    swipeGesture_->Dispose();
}

void GeneralNotePopup::Fill(const std::string& title, const std::string& description, Vector2 position) {
    description_ = description;
    ui::General::UI_ComNote& bubble = *main_->m_ComNote;
    bubble.m_TxtTitle->SetText(title);
    bubble.m_TxtDes->SetTemplate(description);
    const int32_t zone = TimeController::Instance().Zone();
    bubble.m_TxtDes->SetVar("UTC", (zone >= 0 ? "+" : "") + std::to_string(zone)).FlushVars();
    Place(position);
    IgnoreThisTouch();
}

// Near a point in the root's units, and inside the screen.
void GeneralNotePopup::Place(Vector2 position) {
    ui::Element& bubble = *main_->m_ComNote;
    const Vector2 root = ui::Root::Inst().Size();
    bubble.SetPosition(main_->RootToLocal(
        {KeepNoteInside(position.x, bubble.Width(), root.x), KeepNoteInside(position.y, bubble.Height(), root.y)}));
}

void GeneralNotePopup::IgnoreThisTouch() {
    isOpening_ = true;
    Shown().Add(ui::Root::Inst().CallLater(0, [this] { isOpening_ = false; }));
}

void GeneralNotePopup::OnTouchElsewhere() {
    const auto target = ui::Root::Inst().TouchTarget();
    if (!isOpening_ && !(target && target->IsInside(main_->m_ComNote))) CloseSelf();
}

} // namespace client
