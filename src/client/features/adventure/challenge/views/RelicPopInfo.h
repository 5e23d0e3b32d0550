// The panel that describes the relic whose cell was tapped. It opens beside the cell, and a tap elsewhere in the window
// closes it, unless the tap was on a link in a text.
//
//   relicInfo_.Init(*main_, main_->m_ListRelics, main_->m_RelicPopInfo, main_->m_CtrlShowRelicPopInfo);
//   relicInfo_.FillCells(mode_->InUsedRelicList);
#pragma once

#include "client/Names.h"
#include "client/features/heroes/collection/RelicData.h"
#include "platform/ui/Event.h"
#include "ui/Level.h"

namespace platform::ui::Level {

// A relic's icon with its quality in stars.
class UI_BtnCardIcon : public UI_BtnCardIconBase {
public:
    void Rfs(int32_t relicID);
};

} // namespace platform::ui::Level

namespace client {

class RelicPopInfo {
public:
    // `owner` holds the other three.
    void Init(ui::Component& owner, ui::List* list, ui::Component* panel, ui::Controller* isShown);
    // Closes the panel on a tap in `content`.
    void HideOnTapIn(ui::Component& content);

    // Fills the list with cells that open the panel.
    void FillCells(std::vector<RelicData> relics);
    void Show(int index, const RelicData& relic);
    void Hide();

private:
    ui::Component* owner_ = nullptr;
    Maybe<ui::List> list_;
    Maybe<ui::Component> panel_;
    Maybe<ui::Controller> isShown_;
};

} // namespace client
