// How the rooms' windows show a relic: its icon, a slot that takes one, and an entry of the relic picker.
#pragma once

#include "client/Names.h"
#include "ui/BattleRoom.h"

namespace battle {
struct RelicProto;
}
namespace client {
struct RelicSlotData;
}

namespace platform::ui::BattleRoom {

class UI_ShopRelicItem : public UI_ShopRelicItemBase {
public:
    // Loads the cell into the holder if it isn't there yet.
    static void ShowIn(Loader& holder, const battle::RelicProto& proto);
    void UpdateRelic(const battle::RelicProto& proto);
};

class UI_ComRelic : public UI_ComRelicBase {
public:
    void Refresh(int32_t position, const client::RelicSlotData& slotData);
    void Refresh(int32_t position, const battle::RelicProto& proto);
    // Undoes what the animations and the selection have left on a pooled slot.
    void ResetLook();
    bool IsAnimating() const;

    int32_t index = 0;
};

class UI_ComRelicEmpty : public UI_ComRelicEmptyBase {
public:
    UI_ComRelicEmpty();
    ~UI_ComRelicEmpty() override;
    void Refresh(Ref<battle::RelicProto> relic);

    Ref<battle::RelicProto> proto;
};

// Fills a relic's property panel.
void ShowRelicProperty(Component* panel, const Ref<battle::RelicProto>& relic);
// Opens the property window of a relic above the cell that shows it.
void OpenRelicProperties(const Ref<battle::RelicProto>& relic, const Element& cell);

} // namespace platform::ui::BattleRoom
