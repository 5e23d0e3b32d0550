// The player's equipment: the owned pieces, what each hero wears, and the suits that the worn pieces form. A worn slot
// holds the same object as the owned pieces. The controllers see to it that no piece is on two heroes.
#pragma once

#include "base/OrderedMap.h"
#include "client/features/heroes/equipment/EquipData.h"
#include "client/features/heroes/equipment/EquipSuit.h"
#include "config/enums/ItemChangeReason.h"
#include "framework/mvc/BaseModel.h"

#include <array>
#include <map>
#include <optional>
#include <vector>

namespace protocol {
struct EquipData;
struct HeroData;
} // namespace protocol

namespace client {

class EquipModel final : public BaseModel {
public:
    using Pieces = std::vector<Ref<EquipData>>;
    // By quality, strengthen level, suit, number of attributes and unique id: the least valuable material first.
    using MaterialOrder = std::map<std::array<int64_t, 5>, EquipData*>;

    int32_t EquipStrengthenCount = 0; // over the account's life

    void InitByEquipData(const protocol::EquipData& equipData);
    // After InitByEquipData.
    void SetByInitHeroData(const protocol::HeroData& heroData);
    void Reset() override;

    // --- owned pieces

    const OrderedMap<int64_t, Ref<EquipData>>& GetOwnEquipDic() const { return ownEquips_; }
    Maybe<EquipData> GetOwnEquip(int64_t uid) const;
    const MaterialOrder& GetPiecesOfType(config::EquipType type) const;
    bool AddEquip(EquipData* equip, config::ItemChangeReason reason);
    // Doesn't take the piece off.
    void RemoveEquip(const EquipData& equip, config::ItemChangeReason reason);
    // Replaces the owned piece of the same unique id, also in its wearer's slot. The lock is kept.
    void UpdateEquip(EquipData& equip);

    // --- worn pieces

    Maybe<EquipData> GetWearEquip(int32_t heroID, config::EquipType type) const;
    // In the order in which the slots were first filled.
    Pieces GetWearAllEquip(int32_t heroID) const;
    std::optional<int32_t> GetWearerID(const EquipData& equip) const;
    // Returns the piece that was in the slot.
    Ref<EquipData> AttachEquip(int32_t heroID, EquipData& equip);
    void DetachEquip(int32_t heroID, const EquipData& equip);
    void WhenActivateHeroCallback(int32_t heroID) { wearEquips_[heroID] = {}; }

    // In the order in which the hero first wore them, also those whose count is back at 0.
    std::vector<EquipSuit> GetEquipSuits(int32_t heroID) const { return wearSuits_.GetOr(heroID); }
    EquipSuit GetEquipSuit(int32_t heroID, int32_t suitID) { return SuitOf(heroID, suitID); }

private:
    using Slots = OrderedMap<config::EquipType, Ref<EquipData>>; // a slot that was emptied holds null

    void Store(EquipData& equip);
    void Drop(int64_t uid);
    void WearAtLogin(int32_t heroID, config::EquipType type, int64_t uid);
    EquipSuit& SuitOf(int32_t heroID, int32_t suitID);
    void CountInSuit(int32_t heroID, const EquipData& equip, bool isPutOn);
    void AnnounceChange();

    OrderedMap<int64_t, Ref<EquipData>> ownEquips_;
    std::map<config::EquipType, MaterialOrder> ownByType_;
    OrderedMap<int32_t, Slots> wearEquips_;
    OrderedMap<int32_t, std::vector<EquipSuit>> wearSuits_;
};

} // namespace client
