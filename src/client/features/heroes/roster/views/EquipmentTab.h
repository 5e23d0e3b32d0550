// The hero page's equipment tab: the worn pieces and the bonuses of their suits.
#pragma once

#include "base/OrderedMap.h"
#include "base/Subscription.h"
#include "client/features/heroes/roster/views/HeroTab.h"
#include "client/ui/common/HostedModel.h"
#include "config/enums/EquipType.h"
#include "ui/Hero.h"

#include <vector>

namespace client {
class EquipData;
class EquipmentBagView;
} // namespace client

namespace platform::ui::Hero {

class UI_EquipmentTab : public UI_EquipmentTabBase, public client::HeroTab {
public:
    void Init() override;
    void Refresh(int32_t heroID) override;
    void Hide() override { UnloadEquipRegionEffect(); }

    void RefreshEquipment();
    void ClearAllSelected();
    // Either piece may be null.
    void OnEquipmentChangedPlayEffect(int32_t heroID, client::EquipData* newOne, client::EquipData* oldOne);
    void UnloadEquipRegionEffect();

private:
    using SuitCounts = base::OrderedMap<int32_t, int32_t>; // pieces by suit

    // Shows that the pieces in it activate a suit's bonus: a flash when that happens, and a glow that stays.
    struct Glow {
        Maybe<Transition> flash;
        Maybe<Transition> loop;
    };
    struct Slot {
        config::EquipType type;
        Maybe<UI_ComEquipmentSlot> com;
        Glow glow;
        Maybe<UI_VFX_Suit1> area;
    };
    struct Region {
        int32_t id;
        Glow glow;
        Maybe<UI_VFX_Suit2> area;
        Maybe<Graph> graph;
        std::string_view effectName;
        client::HostedEffect* effect;
    };

    Maybe<const Slot> SlotOf(config::EquipType type) const; // logs for a slot that the tab doesn't have
    void RefreshEquipmentSlot(const Slot& slot, client::EquipData* piece);
    void ShowPiece(const Slot& slot, client::EquipData* piece);

    void PlayEffect();
    void ShowRegion(const Region& region, const SuitCounts& counts, bool isFull);
    void Flash(const Glow& glow);
    void StopAllCollectEffect();
    void RefreshEquipmentSuit(const SuitCounts& counts);

    void OnClickEquipmentCallback(const Slot& slot);
    void OnClickEquipmentInBagView(client::EquipmentBagView& bag, client::EquipData* piece, config::EquipType type);

    int32_t heroID_ = 0;
    std::vector<Slot> slots_;
    std::vector<Region> regions_;
    client::HostedEffect regionOneEffect_;
    client::HostedEffect regionTwoEffect_;
    base::Subscription onBagClosed_;
};

} // namespace platform::ui::Hero
