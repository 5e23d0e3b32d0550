// A floating card with the properties of a weapon or relic that was tapped in a run.
//
//   EquipmentPropertyWndView::Show(relic, cell->LocalToRoot().y);
//   EquipmentPropertyWndView::Show(relic, y, {.showMask = true, .copy = ItemCopy{...}, .needBlock = true});
#pragma once

#include "client/ui/common/FGUIBase.h"

#include <optional>

namespace battle {
struct GProto;
struct RelicProto;
struct SkillProto;
} // namespace battle
namespace platform::ui::BattleInside {
class UI_EquipmentPropertyWnd;
}

namespace client {

enum class ItemStyle : int32_t { Inventory, Shop };

// A copy of the tapped cell, drawn above the mask. A tap on it closes the card.
struct ItemCopy {
    ItemStyle style = ItemStyle::Inventory;
    Vector2 position; // in the root's units
    Vector2 scale{1, 1};
};

struct PropertyCardOptions {
    bool showMask = false;
    std::optional<ItemCopy> copy = {};
    bool needPause = false;
    bool needBlock = false; // a tap on the mask closes the card
};

class EquipmentPropertyWndView final : public FGUIBase {
public:
    // `target` is a SkillProto or a RelicProto. The card ends just above `wndPosY`. Replaces an open card.
    static void Show(battle::GProto* target, float wndPosY, const PropertyCardOptions& options = {});
    static void Close();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void RefreshAsWeapon(battle::SkillProto& skill, const std::optional<ItemCopy>& copy);
    void RefreshAsRelic(battle::RelicProto& relic, const std::optional<ItemCopy>& copy);
    ui::Component& ShowCopy(std::string_view package, std::string_view item, const ItemCopy& copy);
    void PlaceCard(float wndPosY);

    Maybe<ui::BattleInside::UI_EquipmentPropertyWnd> main_;
    Ref<ui::Component> copy_;
};

} // namespace client
