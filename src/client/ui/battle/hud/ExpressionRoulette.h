// The button that sends an expression in a multiplayer run. A tap opens the slots for a moment. A finger held on the
// button or on a slot chooses the slot in its direction, which is the slot's rotation.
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
        bool isOnSlot = false;
        bool wasOpen = false;
        bool isLong = false;
        bool hasLeftButton = false;
    };

    void FillSlots();
    void WatchPresses(Element& element, int slot);
    void OnBtnExpressionTouchBegin(EventContext& context);
    void OnSlotTouchBegin(EventContext& context);
    void OnTouchMove(EventContext& context);
    void OnTouchEnd(EventContext& context);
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
    std::vector<Ref<LongPress>> longPresses_;
    Press press_;
    int curSelectedIdx_ = NoSlot;
    bool isInCD_ = false;
    base::Subscription fadeOutTimer_;
    base::Subscription coolDown_;
};

} // namespace platform::ui::BattleInside
