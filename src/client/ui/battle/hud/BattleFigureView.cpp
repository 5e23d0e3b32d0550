/*
 * Each numeric event is first offered to the figures in play, and the first that can count it up
 * takes it. Otherwise a new figure is made, and the earlier ones of its stack are pushed away
 * before it joins the list. LateUpdate then moves them all and destroys those that are done.
 */
#include "client/ui/battle/hud/BattleFigureView.h"

#include "client/presentation/NumericEvents.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/loop/Loop.h"
#include "platform/time/Time.h"

namespace client {

VIEW(BattleFigureView)

void BattleFigureView::Show() {
    UIManager::Instance().Show<BattleFigureView>();
}

void BattleFigureView::OnShow() {
    ContentPanel()->SetTouchable(false);
    Shown().Add(EventDispatcher::Listen(EventDef::CreateNumeric, Bind<&BattleFigureView::OnCreateNumeric>(this)));
    Shown().Add(Loop::On(Phase::Layout, Bind<&BattleFigureView::LateUpdate>(this)));
}

void BattleFigureView::OnHide() {
    activeItems_.clear();
}

void BattleFigureView::OnCreateNumeric(const BattleFigureDesc& desc) {
    const auto waitWith = [this](const BattleFigureItemBase& latest) {
        for (const auto& other : activeItems_)
            if (other->StacksWith(latest)) other->WaitOn();
    };
    for (const auto& figure : activeItems_)
        if (figure->CountUp(desc)) return waitWith(*figure);
    auto figure = BattleFigureItemBase::Go(desc, *ContentPanel());
    // With its pool exhausted, the number is simply not shown.
    if (!figure) return;
    if (!desc.linearTrace)
        MakeRoomFor(*figure, 2);
    else if (desc.style >= BattleFigureDesc::Style::GetItem) // items and scores; damage over time may overlap
        MakeRoomFor(*figure, 1);
    waitWith(*figure);
    activeItems_.push_back(std::move(figure));
}

void BattleFigureView::MakeRoomFor(const BattleFigureItemBase& figure, float pushFactor) {
    const auto stacks = [&](const auto& other) { return other->StacksWith(figure); };
    // The newest of the stack decides. The new figure must not be in the list yet, or it would be
    // found as its own predecessor.
    const auto previous = std::find_if(activeItems_.rbegin(), activeItems_.rend(), stacks);
    if (previous == activeItems_.rend()) return;
    const float cover = figure.Cover(**previous);
    if (cover <= 0) return;
    // The whole stack gets the same push, which keeps the distances within it: a cover of 30 with
    // factor 2 moves each by 60.
    for (const auto& other : activeItems_)
        if (stacks(other)) other->Push(cover * pushFactor);
}

void BattleFigureView::LateUpdate() {
    const float seconds = Time::Delta();
    for (const auto& figure : activeItems_) figure->Update(seconds);
    std::erase_if(activeItems_, [](const auto& figure) { return figure->IsDone(); });
}

} // namespace client
