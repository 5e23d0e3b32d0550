// The rows that tell what a step of the ascension changes: attributes before and after it, and the affixes it opens.
#pragma once

#include "client/features/heroes/ascension/AscendWrapper.h"
#include "client/features/heroes/retinues/RetinueBase.h"
#include "ui/SkillStoneCultivation.h"

namespace client {
struct WeaponAttr;
}
namespace platform::ui::General {
class UI_CultivateCom;
}

namespace platform::ui::SkillStoneCultivation {

class UI_AttributeItem_Weapon : public UI_AttributeItem_WeaponBase {
public:
    // Without `before` only the new value is shown.
    void RefreshBasicAttr(const client::WeaponAttr& now, const client::WeaponAttr* before);
};

class UI_ComRetinueAttributeItem : public UI_ComRetinueAttributeItemBase {
public:
    // Page 1 shows both values. A null `before` leaves its values empty.
    void Refresh(const client::RetinueAttr* before, const client::RetinueAttr& after, int32_t page);
};

class UI_SkillStoneAscendCom : public UI_SkillStoneAscendComBase {
public:
    void Refresh(client::StuffData& stuff);
};

} // namespace platform::ui::SkillStoneCultivation

namespace client::AscendRows {

struct Change {
    std::optional<AscendPropertyChangeData> Before; // none: the attribute is new
    AscendPropertyChangeData After;
};

// The changes that the player would see, without those that stay the same.
std::vector<Change> Growth(const AscendWrapper& item, int32_t fromAscendID, int32_t toAscendID);

// `isResult`: in a result window, where the affixes are already open.
void AddGrowth(ui::List& list, const AscendWrapper& item, int32_t fromAscendID, int32_t toAscendID, bool isResult);

// An item in a list of results. A tap opens the card of this very item.
void ShowItem(ui::General::UI_CultivateCom& cell, const Ref<StuffData>& item);

} // namespace client::AscendRows
