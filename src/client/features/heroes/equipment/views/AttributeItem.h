// A row that compares an attribute before and after an improvement.
#pragma once

#include "client/features/heroes/attributes/PlayerPropertyData.h"
#include "client/features/heroes/equipment/EquipValueAttribute.h"
#include "ui/Forge.h"

#include <string>

namespace platform::ui::Forge {

enum class AddState : int32_t { All, OnlyCur, OnlyAdd, Lock };

struct AttributeDisplayData {
    config::Attribute Attribute{};
    AddState State{};
    bool IsBasic = false;
    float Value = 0;    // now
    float AddValue = 0; // after the change
    int32_t StrengthenCount = 0;

    // The attribute as it is.
    static AttributeDisplayData Of(const client::EquipValueAttribute& value);
    // The attribute as it was, and as it has become.
    static AttributeDisplayData Of(const client::EquipValueAttribute& before, const client::EquipValueAttribute& after);
};

class UI_AttributeItem : public UI_AttributeItemBase {
public:
    void RefreshBasicAttr(const AttributeDisplayData& data);
    void RefreshBasicAttr(AddState state, bool isBasic, const client::PlayerPropertyData& before,
                          const client::PlayerPropertyData& after);
    // `isAdd` plays the opening of a slot.
    void RefreshAdditionAttr(const AttributeDisplayData& data, bool isAdd = false);
    void RefreshNewAdditionAttr(const AttributeDisplayData& data);

private:
    void Show(AddState state, bool isBasic, config::Attribute attribute, const std::string& current,
              const std::string& after);
    void ShowStrengthenCount(int32_t count);
};

} // namespace platform::ui::Forge
