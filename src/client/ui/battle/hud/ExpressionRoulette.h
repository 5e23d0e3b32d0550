// The button that sends an expression in a multiplayer run. A tap opens the slots for a moment; a held finger chooses
// the slot in its direction, which is the slot's rotation.
#pragma once

#include "base/OwnerScope.h"
#include "platform/ui/Gesture.h"
#include "ui/BattleInside.h"

namespace platform::ui::BattleInside {

class UI_ExpressionRoulette : public UI_ExpressionRouletteBase {
public:
    void OnShow();
    void OnHide();

private:
    static constexpr int NoSlot = -1;

    struct Press {
        int touchID = -1;
        bool wasOpen = false;
        bool isLong = false;
        bool hasLeftButton = false;
    };

    void FillSlots();
    void OnBtnExpressionTouchBegin(EventContext& context);
    void OnBtnExpressionTouchMove(EventContext& context);
    void OnBtnExpressionTouchEnd(EventContext& context);
    void TreatAsBtnExpressionClick();
    void OnItemClick(int slot);
    int SlotInDirection(Vector2 fromCenter) const;
    void Select(int slot);
    void ApplySelection(int slot);
    void SetInCD(bool isInCD);
    void ShowRoulette();
    void HideRoulette();
    void RouletteFadeOut();

    std::vector<UI_ExpressionItem*> slots_; // those that hold an expression
    Ref<LongPress> longPress_;
    Press press_;
    int curSelectedIdx_ = NoSlot;
    bool isInCD_ = false;
    base::Subscription fadeOutTimer_;
    base::Subscription coolDown_;
};

} // namespace platform::ui::BattleInside
