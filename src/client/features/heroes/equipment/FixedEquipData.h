// The preview of a piece of equipment whose attributes are preset in the tables.
#pragma once

#include "client/features/heroes/equipment/EquipValueAttribute.h"
#include "client/features/items/stuff/IconStuff.h"

#include <vector>

namespace config {
struct EquipStaticBaseDefine;
struct EquipSuitDefine;
} // namespace config

namespace client {

class FixedEquipData final : public IconStuff {
public:
    explicit FixedEquipData(int32_t id);

    // Null if the id has no row.
    Maybe<const config::EquipStaticBaseDefine> FixedEquipDefine() const { return define_; }
    // Looked up again on each call, through the row, so the row must exist. Null if the suit
    // itself isn't in the tables.
    Maybe<const config::EquipSuitDefine> SuitDefine() const;
    // The main attribute first.
    const std::vector<EquipValueAttribute>& FixedAttributes() const { return fixedAttributes_; }

    std::string Name() const override;
    std::string Describe() const override { return {}; }
    config::Quality Quality() const override;
    int32_t RarityColor() const override;
    std::string Icon(IconType iconType) const override;
    std::string PreviewSourceName() const override { return {}; }
    // The order matters: SuitDefine reads the row, so the row is tested first.
    bool IsConfigured() const override { return define_ && SuitDefine(); }

private:
    Maybe<const config::EquipStaticBaseDefine> define_;
    // Filled once, in the constructor, and not changed afterwards. Empty if the row or a table
    // entry for its level, slot or main attribute is missing.
    std::vector<EquipValueAttribute> fixedAttributes_;
};

} // namespace client
