/*
 * Measures the text's natural height, limits it, and spreads the difference evenly above and below
 * the text's old place. Growing from 100 to 300 moves the text and what is above it up by 100,
 * what is below down by 100, and makes the background 200 taller.
 */
#include "client/ui/common/FitDialog.h"

#include "platform/ui/Component.h"
#include "platform/ui/Root.h"
#include "platform/ui/TextField.h"

#include <algorithm>

namespace client {

void FitDialog(const ui::Component& dialog, ui::TextField& text) {
    const float top = text.Y();
    const float before = text.Height();
    text.SetAutoSize(ui::TextAutoSize::Height);
    const float designed = text.DesignSize().y;
    // The max keeps the upper limit from falling below the designed height, as std::clamp
    // requires.
    const float most = std::max(designed, ui::Root::Inst().Height() * 0.75f - 330); // minus the title and the buttons
    const float height = std::clamp(text.Height(), designed, most);
    text.SetAutoSize(ui::TextAutoSize::Shrink);
    text.SetHeight(height);
    text.SetY(top - (height - before) / 2);
    const float half = (height - before) / 2;
    if (half == 0) return;
    for (const auto& child : dialog.Children()) {
        const bool isAbove = child->Y() + child->Height() <= top;
        const bool isBelow = child->Y() >= top + before;
        const bool isScreen = child->Height() >= ui::Root::Inst().Height();
        if (child.Get() == &text || isScreen || child->Kind() == ui::ElementKind::Group) continue;
        // Taken before SetHeight, which can change the child's Y.
        const float y = child->Y() + (isBelow ? half : -half);
        if (!isAbove && !isBelow) child->SetHeight(child->Height() + 2 * half); // this moves what is kept centred
        child->SetY(y);
    }
}

} // namespace client
