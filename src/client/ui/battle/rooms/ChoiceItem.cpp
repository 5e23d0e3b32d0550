/*
 * Fills an answer and passes the item itself to the callback on a tap, so that the receiver can
 * read the stored index. With an empty callback a tap does nothing.
 */
#include "client/ui/battle/rooms/ChoiceItem.h"

#include "platform/ui/Completion.h"

namespace platform::ui::BattleInside {

COMPONENT(UI_ChoiceItem)

void UI_ChoiceItem::Refresh(int32_t position, std::string_view title, base::Delegate<void(UI_ChoiceItem&)> onClick) {
    index = position;
    m_txtTitle->SetText(title);
    m_begin->Play();
    OnClick().Set([this, onClick = std::move(onClick)] {
        if (onClick) onClick(*this);
    });
}

} // namespace platform::ui::BattleInside
