// The preview of a piece of equipment whose slot, level and attributes the server has yet to roll.
#pragma once

#include "client/features/items/stuff/IconStuff.h"

namespace config {
struct EquipBaseDefine;
}

namespace client {

class EquipBaseData final : public IconStuff {
public:
    explicit EquipBaseData(int32_t id);

    // The id lies in the range of fixed equipment.
    bool IsFixed() const;

    std::string Name() const override;
    std::string Describe() const override { return {}; }
    config::Quality Quality() const override;
    int32_t RarityColor() const override { return 0; }
    std::string Icon(IconType iconType) const override { return IsConfigured() ? IconStuff::Icon(iconType) : ""; }
    std::string PreviewSourceName() const override;
    bool IsConfigured() const override { return equipDefine_ != nullptr; }

private:
    Maybe<const config::EquipBaseDefine> equipDefine_;
};

} // namespace client
