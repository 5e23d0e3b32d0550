// The speech box above a keeper. It follows its creature and can type its text.
#pragma once

#include "client/ui/battle/rooms/ShowNpcDialogArgs.h"
#include "client/ui/common/FGUIBase.h"

namespace battle {
class ICreatureInfo;
}
namespace platform::ui {
class TypingEffect;
}
namespace platform::ui::BattleInside {
class UI_NPCDialogWnd;
}

namespace client {

class NPCDialogView final : public FGUIBase {
public:
    struct Arguments {
        bool showTypingEffect = false;
        bool showOpenEffect = false;
        float interval = 0; // seconds a letter
        DialogPopStyle style = DialogPopStyle::Big;
    };

    NPCDialogView();
    ~NPCDialogView() override;

    // Replaces the line that is shown. dialogFinished is called when the typing ends; it isn't called for a line that
    // isn't typed, or that is replaced or closed before.
    static void Show(const std::string& text, battle::ICreatureInfo* target, Arguments args,
                     Action dialogFinished = {});
    // With a target, only if the box is that creature's.
    static void Close(const battle::ICreatureInfo* target = nullptr);
    static bool IsTyping();
    static bool IsOpenFor(const battle::ICreatureInfo* creature);

    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void RefreshUI(const std::string& text, battle::ICreatureInfo* target, Arguments args, Action dialogFinished);
    void ShowTypingEffect(float interval);
    void Update();
    void FollowTarget();

    Maybe<ui::BattleInside::UI_NPCDialogWnd> main_;
    WeakRef<battle::ICreatureInfo> target_;
    Ref<ui::TypingEffect> typingEffect_;
    Action dialogFinished_;
};

} // namespace client
