// Shows a row of the table Message, as a box that waits for an answer or as a floating tip.
//
//   MessageBoxView::Show(MessageType::RenameConfirm, Bind<&Rename::Send>(this), {}, name);
//   const MsgBoxChoice choice = co_await MessageBoxView::ShowASyncForChoice(MessageType::QuitFight);
//   MessageBoxView::ShowTips(MessageType::ShopPurchaseTokenNotEnough, token->Name);
//
// Boxes are shown one at a time, by priority. A box of higher priority replaces the visible one, which returns
// afterwards. A box stays open when a run starts or ends, until it is answered or the client restarts.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/MessageInfo.h"

#include <span>

namespace platform::ui::General {
class UI_MessageBoxWnd;
}

namespace client {

class MessageBoxView : public FGUIBase {
public:
    using MessageType = config::MessageType;

    template <class... Args>
    static void Show(MessageType type, Action onYes = {}, Action onNo = {}, const Args&... values) {
        Ask(type, std::move(onYes), std::move(onNo), {}, ValuesOf(values...));
    }
    template <class... Args>
    static void ShowWithCloseBtn(MessageType type, Action onYes, Action onClose, Action onNo, const Args&... values) {
        Ask(type, std::move(onYes), std::move(onNo), std::move(onClose), ValuesOf(values...));
    }
    // Dropping the subscription withdraws this box, and no other, without a callback.
    template <class... Args>
    [[nodiscard]] static Subscription ShowWhile(MessageType type, Action onYes, Action onNo, const Args&... values) {
        return Withdrawal(Ask(type, std::move(onYes), std::move(onNo), {}, ValuesOf(values...)));
    }
    // A message that can't be shown is answered with No. The task of a dropped message is cancelled.
    template <class... Args>
    static Task<MsgBoxChoice> ShowASyncForChoice(MessageType type, const Args&... values) {
        return AskForChoice(type, ValuesOf(values...));
    }

    // For texts that aren't in a table. An empty noTitle gives one button; an absent one gives two.
    struct DirectText {
        config::TextShowType txtType = config::TextShowType::Short;
        std::string title;
        std::string content;
        Action onYes;
        std::string yesTitle;
        int32_t yesBtnType = 0;
        Action onNo;
        std::optional<std::string> noTitle;
        int32_t noBtnType = 0;
        Action onClose;
        int32_t buttonType = 0;
    };
    static void DirectShowWnd(DirectText text) { Ask(std::move(text)); }
    [[nodiscard]] static Subscription ShowWhile(DirectText text) { return Withdrawal(Ask(std::move(text))); }

    template <class... Args>
    static void ShowTips(MessageType type, const Args&... values) {
        Tip(type, ValuesOf(values...));
    }
    static void ShowTips(std::string_view text);
    // One after the other.
    static void ShowTipsByMultiple(std::span<const TipsInfo> tips);

    // Drops all waiting messages without running their callbacks.
    static void CloseAndClear();
    static int32_t WaitingCount();

    bool OnEscapeButtonDown() override;

private:
    using Values = std::vector<Value>;
    template <class... Args>
    static Values ValuesOf(const Args&... values) {
        return {Value(values)...};
    }

    static Ref<MessageInfo> Ask(MessageType type, Action onYes, Action onNo, Action onClose, Values values);
    static Ref<MessageInfo> Ask(DirectText text);
    static Subscription Withdrawal(Ref<MessageInfo> info);
    static Task<MsgBoxChoice> AskForChoice(MessageType type, Values values);
    static void Tip(MessageType type, Values values);
    static void PrepareShow();

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void Refresh(Ref<MessageInfo> info);
    void Cmd_Yes();
    void Cmd_No();
    void Cmd_Close();
    void Answer(MsgBoxChoice choice);
    static void TryClose();

    Maybe<ui::General::UI_MessageBoxWnd> main_;
    Ref<MessageInfo> curMsgInfo_;
};

} // namespace client
