// The card of a relic.
#pragma once

#include "ui/General.h"

namespace battle {
struct RelicProto;
}

namespace config {
struct RelicDefine;
}

namespace platform::ui::General {

class UI_EquipmentProperty_relic : public UI_EquipmentProperty_relicBase {
public:
    int32_t RelicID = 0; // of the relic shown last

    // A relic of the running battle, with its remaining uses and its rolled attribute.
    void RefreshUI(const battle::RelicProto& relic);
    void RefreshUI(const config::RelicDefine& relic);

private:
    void RefreshSecondaryProperty(const battle::RelicProto& relic);
};

} // namespace platform::ui::General
