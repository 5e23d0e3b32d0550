/*
 * Plays rows as a chain: ShowRow adds a row, starts its transition and leaves the next index to a
 * callback guarded by running_, so Stop or a new Start cuts the chain.
 */
#include "client/ui/common/RowCascade.h"

#include "platform/loop/Loop.h"
#include "platform/ui/Transition.h"

#include <utility>

namespace client {

void RowCascade::Start(int count, std::string label, AddRow addRow, Action onFinished) {
    Stop();
    count_ = count;
    label_ = std::move(label);
    addRow_ = std::move(addRow);
    onFinished_ = std::move(onFinished);
    ShowRow(0);
}

void RowCascade::ShowRow(int index) {
    if (index >= count_) {
        // Taken out before the call, so a callback that starts a new cascade doesn't disturb that
        // cascade's own onFinished_.
        if (const Action finished = std::exchange(onFinished_, {})) finished();
        return;
    }
    ui::Transition* entry = nullptr;
    Loop::Fence("RowCascade", [&] { entry = addRow_(index); });
    if (!entry) return ShowRow(index + 1);

    const Action next = running_.Guard([this, index] { ShowRow(index + 1); });
    const bool isLast = index + 1 == count_;
    // A pooled row keeps its state and its hook from an earlier play.
    entry->RecoverStateFromRestoreTargetState();
    // The last row gets an empty hook and passes next to Play, so the cascade finishes after the
    // whole transition and not at the label.
    const bool isHooked = entry->TrySetHook(label_, isLast ? Action() : next) && !isLast;
    entry->Play(isHooked ? Action() : next);
}

} // namespace client
