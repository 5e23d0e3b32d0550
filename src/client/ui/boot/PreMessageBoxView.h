// The message box of the start-up, used before the game's own is loaded.
//
//   PreMessageBoxView::Show(config::MessageType::CheckEntryFailed, &Restart, nullptr, "h_", 404);
//   PreMessageBoxView::DirectShow({.title = "Debug", .content = text, .yes = "OK"});
//
// Boxes are shown one at a time, in order, and a run waits for them. A restart drops those still waiting.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "config/enums/MessageShowType.h"
#include "config/enums/MessageType.h"
#include "config/enums/TextShowType.h"

#include <deque>

namespace platform::ui::PreLoad {
class UI_PreMessageBox;
}

namespace client {

class PreMessageBoxView final : public FGUIBase {
public:
    struct Message {
        std::string title = {};
        std::string content = {};
        Action onYes = {};
        std::string yes = {};
        Action onNo = {};
        std::string no = {}; // empty: there is only one button
        config::MessageShowType showType = config::MessageShowType::Window;
        config::TextShowType layout = config::TextShowType::Short; // short texts are centred
        int32_t yesBtnType = 0;
        int32_t noBtnType = 0;
        bool isSwapped = false; // yes and no change places
    };

    // Shows a row of the message table, with the values in its content. If the row is missing, shows the type's name.
    template <class... Values>
    static void Show(config::MessageType type, Action onYes = {}, Action onNo = {}, const Values&... values) {
        const Value list[] = {Value(values)..., Value()};
        PrepareShow(type, std::move(onYes), std::move(onNo), {list, sizeof...(values)});
    }
    static void DirectShow(Message message);
    static void Close();

    using FGUIBase::Show;
    // Acts as the no button. A box with one button stays open.
    bool OnEscapeButtonDown() override;

private:
    static void PrepareShow(config::MessageType type, Action onYes, Action onNo, std::span<const Value> values);

    void OnBind(platform::ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void Refresh(Message message);
    void Press(bool isYes);

    Maybe<platform::ui::PreLoad::UI_PreMessageBox> main_;
    Message message_;
    std::deque<Message> waiting_;
    int shownCount_ = 0;
    bool isSwapped_ = false;
};

} // namespace client
