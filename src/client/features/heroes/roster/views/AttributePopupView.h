// Lists a hero's attributes by category. A tap on an attribute's question mark explains it.
#pragma once

#include "client/features/heroes/attributes/PlayerPropertyData.h"
#include "client/ui/common/FGUIBase.h"
#include "ui/Hero.h"

#include <vector>

namespace client {

class AttributePopupView final : public FGUIBase {
public:
    // All: life, attack and armour show the change by their multipliers, which have no rows. Equip: one row for each.
    enum class AttributeFromType : int32_t { All, Equip };
    using Properties = std::vector<PlayerPropertyData>;

    static void ShowAttributeInfoFromAll(int32_t heroID);
    static void ShowAttributeInfoFromData(Properties data);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;
    void ShowHelpTips(bool isOn, config::Attribute attrType, Vector2 position);

    Maybe<ui::Hero::UI_AttributePopup> main_;
};

} // namespace client

namespace platform::ui::Hero {

class UI_AttributeInfoItem : public UI_AttributeInfoItemBase {
public:
    void Refresh(const client::PlayerPropertyData& property);
    // Shows what the multiplier adds or takes; 1 changes nothing.
    void Refresh(const client::PlayerPropertyData& baseProperty, float multiplier);
    void Dispose() override;

private:
    void BtnHelpSwitch(bool isOn, config::Attribute attrType);

    base::Subscription help_;
};

class UI_AttributeCategory : public UI_AttributeCategoryBase {
public:
    void Refresh(client::AttributePopupView::AttributeFromType fromType, config::AttributeSort sort,
                 const client::AttributePopupView::Properties& properties);
};

} // namespace platform::ui::Hero
