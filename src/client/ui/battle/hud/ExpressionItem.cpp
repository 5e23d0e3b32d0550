/*
 * Fills a slot with a bubble's image or, failing that, its localized text, and logs an error if
 * the record has neither, in which case the style page stays as it was.
 */
#include "client/ui/battle/hud/ExpressionItem.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "config/records/ChatBubbleDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::BattleInside {

COMPONENT(UI_ExpressionItem)

void UI_ExpressionItem::Refresh(const config::ChatBubbleDefine& define) {
    chatBubbleID_ = define.ID;
    SetSelected(false);
    // In a slot turned by 60 degrees the contents turn by -60, so they stay upright.
    m_Txt->SetRotation(-Rotation()); // the slot's rotation only gives its direction
    m_Img->SetRotation(-Rotation());
    if (const std::string_view image = define.NameImage; !image.empty()) {
        m_CtrlStyle->SetSelectedPage("image");
        m_Img->SetUrl(Package::ItemUrl("BattleInside", image));
    } else if (define.NameText.ID != 0) {
        m_CtrlStyle->SetSelectedPage("text");
        m_Txt->SetText(framework::LocalizedStr(define.NameText));
    } else {
        base::EngineLog::Error(base::Format("ChatBubble表, ID: {0}中未定义NameText和NameImage字段", define.ID));
    }
}

// The roulette calls this for each of its slots whenever the choice changes, so it has to work in
// both directions.
void UI_ExpressionItem::SetSelected(bool isSelected) {
    m_CtrlSelected->SetSelectedPage(isSelected ? "yes" : "no");
}

} // namespace platform::ui::BattleInside
