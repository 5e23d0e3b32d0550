// A floating card with the properties of a weapon or relic that was tapped in a run.
//
//   EquipmentPropertyWndView::Show(relic, cell);
//   EquipmentPropertyWndView::Show(relic, cell, {.showMask = true, .copy = ItemStyle::Inventory, .needBlock = true});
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

struct PropertyCardOptions {
    bool showMask = false;
    std::optional<ItemStyle> copy = {}; // draws a copy of the cell above the mask. A tap on it closes the card
    bool needPause = false;
    bool needBlock = false; // a tap on the mask closes the card
    float gap = 0;          // additional space between the card and the cell
};

class EquipmentPropertyWndView final : public FGUIBase {
public:
    // `target` is a SkillProto or a RelicProto. The card stands above the tapped cell, and replaces an open one.
    static void Show(battle::GProto* target, const ui::Element& cell, const PropertyCardOptions& options = {});
    static void Close();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void RefreshAsWeapon(battle::SkillProto& skill, std::optional<ItemStyle> copy);
    void RefreshAsRelic(battle::RelicProto& relic, std::optional<ItemStyle> copy);
    ui::Component& ShowCopy(std::string_view package, std::string_view item);
    void Place();

    Maybe<ui::BattleInside::UI_EquipmentPropertyWnd> main_;
    WeakRef<const ui::Element> cell_;
    base::Subscription placing_;
    Ref<ui::Component> copy_;
};

} // namespace client
