// The message box of the start-up, while the game's own one isn't loaded yet.
//
//   PreMessageBoxView::Show(config::MessageType::CheckEntryFailed, &Restart, nullptr, "h_", 404);
//   PreMessageBoxView::DirectShow({.title = "Debug", .content = text, .yes = "OK"});
//
// They come one at a time, in the order of asking. A restart of the client drops those that still wait.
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

    // A message of the configuration's table; the values go into its content. Without such a row, the box tells the
    // type's name.
    template <class... Values>
    static void Show(config::MessageType type, Action onYes = {}, Action onNo = {}, const Values&... values) {
        const Value list[] = {Value(values)..., Value()};
        PrepareShow(type, std::move(onYes), std::move(onNo), {list, sizeof...(values)});
    }
    static void DirectShow(Message message);
    static void Close();

    using FGUIBase::Show;
    // As if the no button was pressed. A box of one button stays.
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
