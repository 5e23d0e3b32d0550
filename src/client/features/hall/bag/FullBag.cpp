/*
 * Leads from a full bag to the window where its items are used up. Tell shows the message with a
 * callback to MakeRoom, which picks the window by goods type: ascending for weapons, skill stones
 * and retinues, strengthening for equipment. CanMakeRoom looks beforehand for an item that can
 * still grow and another one to feed it, and KnapsackController doesn't report a bag as full
 * without that.
 */
#include "client/features/hall/bag/FullBag.h"

#include "client/features/heroes/ascension/AscendWrapper.h"
#include "client/features/heroes/ascension/views/AscendMainView.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/views/EquipmentStrengthenView.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/GoodsType.h"
#include "config/enums/MessageType.h"

#include <algorithm>
#include <tuple>
#include <vector>

namespace client {

namespace {

// A piece uses up others of its part. Starts with the part of which there are most, and there with a piece that is
// worn.
void StrengthenEquipment() {
    const EquipmentBagController& bag = EquipmentBagController::Instance();
    // Finished pieces can't be the target, but they still count in the sizes of their part below.
    const auto pieces = bag.GetOwnAllEquip([](const EquipData& piece) { return !piece.IsMaxStrengthen(); });
    // The tuple compares the count first, then worn, then level. An unworn piece of level 1 whose
    // part has 5 pieces, (5, false, 1), beats a worn one of level 9 whose part has 3, (3, true,
    // 9).
    const auto best = std::ranges::max_element(pieces, {}, [&](const Ref<EquipData>& piece) {
        return std::tuple(bag.GetOwnAllEquipByEquipType(piece->PartType).size(), bag.GetWearerID(*piece).has_value(),
                          piece->Lv);
    });
    // With no piece left to strengthen, no window opens.
    if (best != pieces.end()) EquipmentStrengthenView::Show(**best);
}

// Empty for a goods type other than these three, which makes CanMakeRoom answer false for it.
std::vector<Ref<AscendWrapper>> ItemsThatAscend(config::GoodsType bag) {
    std::vector<Ref<AscendWrapper>> items;
    const auto add = [&](const auto& owned) {
        for (const auto& item : owned) items.push_back(AscendWrapper::Of(*item));
    };
    if (bag == config::GoodsType::Weapon) add(WeaponController::Instance().GetWeapons());
    if (bag == config::GoodsType::SkillStone) add(SkillStoneController::Instance().GetAllSkillStones());
    if (bag == config::GoodsType::Retinue) add(RetinueController::Instance().GetAllRetinueData());
    return items;
}

} // namespace

void FullBag::Tell(config::GoodsType bag, config::MessageType message) {
    // The type is captured by value because the callback can run after Tell has returned.
    MessageBoxView::Show(message, [bag] { MakeRoom(bag); });
}

bool FullBag::CanMakeRoom(config::GoodsType bag) {
    if (bag == config::GoodsType::Monster) return true; // the smallest go free
    if (bag == config::GoodsType::Equip) {
        const EquipmentBagController& gear = EquipmentBagController::Instance();
        return std::ranges::any_of(gear.GetOwnAllEquip(), [&](const Ref<EquipData>& piece) {
            // The piece itself is among those of its part, so it takes a count of 2 to have one to
            // use up. A lone unfinished helmet gives 1 and doesn't qualify.
            return !piece->IsMaxStrengthen() && gear.GetOwnAllEquipByEquipType(piece->PartType).size() > 1;
        });
    }
    const std::vector<Ref<AscendWrapper>> items = ItemsThatAscend(bag);
    // Tries each unfinished item as target against the others as material, and stops at the first
    // pair that fits. An item can't be its own material, so a bag with a single item gives false.
    return std::ranges::any_of(items, [&](const Ref<AscendWrapper>& target) {
        return !target->IsMaxAscend() && std::ranges::any_of(items, [&](const Ref<AscendWrapper>& material) {
            return material != target && target->MeetAscendRequest(material->Stuff);
        });
    });
}

// Types without a case do nothing. That includes Monster, although CanMakeRoom accepts it.
void FullBag::MakeRoom(config::GoodsType bag) {
    switch (bag) {
    case config::GoodsType::Weapon: return AscendMainView::Show(AscendPart::Weapon);
    case config::GoodsType::SkillStone: return AscendMainView::Show(AscendPart::Smash);
    case config::GoodsType::Retinue: return AscendMainView::Show(AscendPart::Retinue);
    case config::GoodsType::Equip: return StrengthenEquipment();
    default: return;
    }
}

} // namespace client
