// A bubble that explains a term, at the place where the player tapped it. A tap or a swipe elsewhere closes it.
//
//   text->OnClickLink().Set([](ui::EventContext& tap) { GeneralNotePopup::ShowNote(tap.data.Unbox<std::string>(), tap);
//   });
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui {
class Swipe;
}

namespace platform::ui::General {
class UI_GeneralNotePopup;
}

namespace client {

class GeneralNotePopup final : public FGUIBase {
public:
    GeneralNotePopup();
    ~GeneralNotePopup() override;

    // An open bubble is refilled, and stays where it is for the same note.
    static void Show(std::string title, std::string description, const ui::EventContext& tap);
    // From the table Note; `title` stands in for a row without one.
    static void ShowNote(std::string_view noteID, const ui::EventContext& tap, std::string title = {});

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void Fill(const std::string& title, const std::string& description, Vector2 position);
    void Place(Vector2 position);
    void IgnoreThisTouch();
    void OnTouchElsewhere();

    Maybe<ui::General::UI_GeneralNotePopup> main_;
    std::string description_;
    Ref<ui::Swipe> swipeGesture_;
    bool isOpening_ = false; // the tap that opened it is still being handled
};

} // namespace client
