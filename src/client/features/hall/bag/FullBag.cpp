#include "client/features/hall/bag/FullBag.h"

#include "client/features/heroes/ascension/views/AscendMainView.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/views/EquipmentStrengthenView.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/GoodsType.h"
#include "config/enums/MessageType.h"

#include <algorithm>
#include <tuple>

namespace client {

namespace {

// A piece uses up others of its part. Starts with the part of which there are most, and there with a piece that is
// worn.
void StrengthenEquipment() {
    const EquipmentBagController& bag = EquipmentBagController::Instance();
    const auto pieces = bag.GetOwnAllEquip([](const EquipData& piece) { return !piece.IsMaxStrengthen(); });
    const auto best = std::ranges::max_element(pieces, {}, [&](const Ref<EquipData>& piece) {
        return std::tuple(bag.GetOwnAllEquipByEquipType(piece->PartType).size(), bag.GetWearerID(*piece).has_value(),
                          piece->Lv);
    });
    if (best != pieces.end()) EquipmentStrengthenView::Show(**best);
}

} // namespace

void FullBag::Tell(config::GoodsType bag, config::MessageType message) {
    MessageBoxView::Show(message, [bag] { MakeRoom(bag); });
}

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
