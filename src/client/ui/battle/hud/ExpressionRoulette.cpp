/*
 * Turns touches on the button and the slots into one chosen expression and sends it. A touch begin
 * fills press_, the long-press callback and the moves add to it, and the touch end decides from it
 * whether this was a click, a choice or neither. Sending starts a cooldown that locks the button
 * and stops further sends until its animation ends. The handlers know a slot by its index in
 * slots_, so FillSlots has to run before they are attached.
 */
#include "client/ui/battle/hud/ExpressionRoulette.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/run/InputDispacher.h"
#include "client/ui/battle/hud/ExpressionItem.h"
#include "config/Global.h"
#include "config/records/ChatBubbleDefine.h"
#include "config/records/GlobalDefine.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Root.h"

#include <cmath>
#include <numbers>

namespace platform::ui::BattleInside {

COMPONENT(UI_ExpressionRoulette)

namespace {

constexpr std::string_view RouletteTag = "表情轮盘";
constexpr float LongPressTime = 0.2f;
constexpr float ActiveAngle = 15; // half of a slot's sector, in degrees
constexpr float OpenSeconds = 2;  // real time: the game clock jumps when it is calibrated

} // namespace

void UI_ExpressionRoulette::OnShow() {
    FillSlots();
    HideRoulette();
    // OnHide leaves the cooldown running, so the flag is kept and only applied to the controls
    // again.
    SetInCD(isInCD_);
    longPresses_.clear();
    WatchPresses(*m_BtnExpression, NoSlot);
    m_BtnExpression->OnTouchBegin().Add(Bind<&UI_ExpressionRoulette::OnBtnExpressionTouchBegin>(this));
    for (size_t i = 0; i < slots_.size(); i++) {
        WatchPresses(*slots_[i], static_cast<int>(i));
        slots_[i]->OnTouchBegin().Add(Bind<&UI_ExpressionRoulette::OnSlotTouchBegin>(this));
    }
}

void UI_ExpressionRoulette::WatchPresses(Element& element, int slot) {
    const auto press = base::Make<LongPress>(&element, LongPress::Settings{.trigger = LongPressTime, .interval = 0});
    press->OnBegin = [this, slot] {
        GAME_LOG_T(RouletteTag, "OnLongPressActionCall, touchID: {0}/{1}", press_.touchID, press_.touchID);
        press_.isLong = true;
        // Without this, the fade-out started by an earlier tap could close the slots under the
        // held finger.
        fadeOutTimer_.Cancel();
        Select(slot);
    };
    press->OnEnd = [this] {
        GAME_LOG_T(RouletteTag, "OnLongPressEndCall, touchID: {0}/{1}", press_.touchID, press_.touchID);
    };
    longPresses_.push_back(press);
    element.OnTouchMove().Add(Bind<&UI_ExpressionRoulette::OnTouchMove>(this));
    element.OnTouchEnd().Add(Bind<&UI_ExpressionRoulette::OnTouchEnd>(this));
}

void UI_ExpressionRoulette::OnHide() {
    longPresses_.clear();
    // Drops a press that was cut off by hiding, so that the next show does not start with its
    // flags.
    press_ = {};
    fadeOutTimer_.Cancel();
    m_BtnExpression->OnTouchBegin().Remove(Bind<&UI_ExpressionRoulette::OnBtnExpressionTouchBegin>(this));
}

// The first records of the table take the slots in order. With four records, slots 0 to 3 are
// filled, the last two are hidden and slots_ shrinks to four, so no other loop meets an empty
// slot.
void UI_ExpressionRoulette::FillSlots() {
    slots_ = {m_ExpressionItem1, m_ExpressionItem2, m_ExpressionItem3,
              m_ExpressionItem4, m_ExpressionItem5, m_ExpressionItem6};
    size_t filled = 0;
    for (const config::ChatBubbleDefine& define : battle::ConfigData().ChatBubble) {
        if (filled == slots_.size()) break;
        UI_ExpressionItem& item = *slots_[filled];
        item.Refresh(define);
        // The capture takes the index before the increment, so the first record answers as slot 0.
        item.OnClick().Set([this, slot = static_cast<int>(filled++)] { OnItemClick(slot); });
    }
    for (size_t i = filled; i < slots_.size(); i++) slots_[i]->SetVisible(false);
    slots_.resize(filled);
}

// --- touches

void UI_ExpressionRoulette::OnBtnExpressionTouchBegin(EventContext& context) {
    GAME_LOG_T(RouletteTag, "OnBtnExpressionTouchBegin, touchID: {0}", context.touch);
    // Keeps the moves and the end of this touch coming after the finger has left the button.
    context.CaptureTouch();
    // The page is read before ShowRoulette changes it; afterwards each press would seem to have
    // found the roulette open.
    press_ = {.touchID = context.touch, .wasOpen = m_CtrlShowRoulette->SelectedPage() == "Show"};
    ShowRoulette();
}

// Nothing changes until the press is a long one; a short one is a click on the slot.
void UI_ExpressionRoulette::OnSlotTouchBegin(EventContext& context) {
    press_ = {.touchID = context.touch, .isOnSlot = true};
}

void UI_ExpressionRoulette::OnTouchMove(EventContext& context) {
    if (context.touch != press_.touchID || (press_.isOnSlot && !press_.isLong)) return;
    const Vector2 fromCenter = context.position - m_BtnExpression->GetMiddlePos();
    // Once set, this stays set for the press, so a finger that goes out and comes back no longer
    // counts as a click.
    press_.hasLeftButton |= fromCenter.Length() > m_BtnExpression->Width();
    Select(SlotInDirection(fromCenter));
}

void UI_ExpressionRoulette::OnTouchEnd(EventContext& context) {
    GAME_LOG_T(RouletteTag, "OnBtnExpressionTouchEnd, touchID: {0}/{1}", press_.touchID, context.touch);
    if (context.touch != press_.touchID) return;
    press_.touchID = -1;
    // A short press on a slot is left to the slot's click handler, which closes the roulette and
    // sends.
    if (!press_.isLong && press_.isOnSlot) return;
    if (!press_.isLong && !press_.hasLeftButton) return TreatAsBtnExpressionClick();
    // Only a long press sends; a quick swipe from the button across a slot just closes the
    // roulette.
    if (press_.isLong && curSelectedIdx_ != NoSlot) ApplySelection(curSelectedIdx_);
    HideRoulette();
}

void UI_ExpressionRoulette::TreatAsBtnExpressionClick() {
    GAME_LOG_T(RouletteTag, "OnBtnExpressionClick, _curSelectedIdx: {0}", curSelectedIdx_);
    // The touch begin has already opened the roulette, so only wasOpen tells a closing tap from an
    // opening one.
    if (press_.wasOpen) return HideRoulette();
    fadeOutTimer_ = Root::Inst().CallLater(OpenSeconds, Bind<&UI_ExpressionRoulette::RouletteFadeOut>(this));
}

void UI_ExpressionRoulette::OnItemClick(int slot) {
    HideRoulette();
    ApplySelection(slot);
}

// With a button 100 wide, the offset (104, 60) is about 120 long, which passes the minimum of 110,
// and its angle of about 30 degrees picks the slot whose rotation is 30. That slot takes 15 to 45
// degrees, both ends included. Angles are compared without wrapping, so rotations have to lie
// within atan2's range of -180 to 180.
int UI_ExpressionRoulette::SlotInDirection(Vector2 fromCenter) const {
    const bool isUpLeft = fromCenter.x < 0 && fromCenter.y < 0;
    if (isUpLeft || fromCenter.Length() < m_BtnExpression->Width() + 10) return NoSlot;
    const float angle = std::atan2(fromCenter.y, fromCenter.x) * 180 / std::numbers::pi_v<float>;
    for (size_t i = 0; i < slots_.size(); i++)
        if (std::abs(angle - slots_[i]->Rotation()) <= ActiveAngle) return static_cast<int>(i);
    return NoSlot;
}

// NoSlot equals no index, so passing it clears every mark.
void UI_ExpressionRoulette::Select(int slot) {
    curSelectedIdx_ = slot;
    for (size_t i = 0; i < slots_.size(); i++) slots_[i]->SetSelected(static_cast<int>(i) == slot);
}

// --- sending

void UI_ExpressionRoulette::ApplySelection(int slot) {
    // SetInCD locks only the button, so a choice that comes through a slot during the cooldown is
    // stopped here.
    if (isInCD_) return;
    client::InputDispacher::ChatBubble(slots_[static_cast<size_t>(slot)]->ChatBubbleID());
    SetInCD(true);
    // The cover drains as the share grows: at 0.25 it is still three quarters full.
    coolDown_ = Root::Inst().Animate(
        static_cast<float>(config::Global::Define()->ChatBubbtleCD),
        [this](float share) { m_BtnExpression->m_ImgCD->SetFillAmount(1 - share); }, [this] { SetInCD(false); });
}

void UI_ExpressionRoulette::SetInCD(bool isInCD) {
    isInCD_ = isInCD;
    m_BtnExpression->SetTouchable(!isInCD);
    m_BtnExpression->m_ImgCD->SetFillMethod(FillMethod::Vertical);
    m_BtnExpression->m_CtrlInCD->SetSelectedPage(isInCD ? "yes" : "no");
}

// --- opening and closing

void UI_ExpressionRoulette::ShowRoulette() {
    fadeOutTimer_.Cancel();
    m_FadeOut->Stop();
    // A fade-out that was stopped halfway would leave the slots half transparent.
    m_ItemGroup->SetAlpha(1);
    Select(NoSlot);
    m_CtrlShowRoulette->SetSelectedPage("Show");
}

void UI_ExpressionRoulette::HideRoulette() {
    fadeOutTimer_.Cancel();
    m_CtrlShowRoulette->SetSelectedPage("Hide");
}

// The page turns to "Hide" through the animation's callback, so the slots remain on the page while
// they fade.
void UI_ExpressionRoulette::RouletteFadeOut() {
    m_FadeOut->Play(Bind<&UI_ExpressionRoulette::HideRoulette>(this));
}

} // namespace platform::ui::BattleInside
