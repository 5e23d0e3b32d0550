/*
 * Connects equipment with the general item code and gives the views filtered and sorted lists of
 * pieces. The functions handed to STUFF_KIND make a preview from a table id or an owned piece from
 * a message, and they store and find pieces through this controller. The list methods read
 * EquipModel and return new vectors, so a caller can reorder a result without disturbing the
 * model. The controller also remembers for each hero whether the pieces worn in a region all
 * belong to one suit.
 */
#include "client/features/heroes/equipment/EquipmentBagController.h"

#include "client/analytics/CountForLog.h"
#include "client/features/heroes/equipment/EquipBaseData.h"
#include "client/features/heroes/equipment/FixedEquipData.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/UIManager.h"
#include "protocol/Types.h"

#include <algorithm>
#include <tuple>

namespace client {

class EquipmentBagView;

CONTROLLER(EquipmentBagController)

using config::EquipType;

namespace {

// Slots that are not listed, such as Necklace, belong to no region: GetEquipmentRegion returns
// NoRegion for them and they don't affect whether a region is collected.
constexpr std::pair<EquipType, int32_t> SlotRegions[] = {
    {EquipType::Helmet, 1},   {EquipType::Chest, 1},  {EquipType::Pants, 1},
    {EquipType::Shoulder, 1}, {EquipType::Gloves, 2}, {EquipType::Boots, 2},
};

// The id alone decides the kind of preview. The limit itself is already fixed equipment, in line
// with EquipBaseData::IsFixed.
Ref<StuffData> MakeEquipPreview(int32_t id) {
    return id < config::Global::Define()->EquipStaticBaseMinID ? MakeStuff<EquipBaseData>(id)
                                                               : MakeStuff<FixedEquipData>(id);
}

// A message without equipment data gives null. The table id is passed on as well, because the
// equipment record is not where EquipData takes it from.
Ref<StuffData> EquipFromMessage(const protocol::Stuff& stuff) {
    return stuff.Equip ? Make<EquipData>(*stuff.Equip, stuff.Id) : nullptr;
}

bool StoreEquip(StuffData& stuff, config::ItemChangeReason reason, const ItemChangeArgs&) {
    EquipData* equip = AsOwnedStuff<EquipData>(stuff);
    return equip && EquipmentBagController::Instance().AddEquip(equip, reason);
}

bool HoldsEquip(const StuffData& stuff) {
    const auto* equip = dynamic_cast<const EquipData*>(&stuff);
    return equip && EquipmentBagController::Instance().ContainsEquip(*equip);
}

} // namespace

STUFF_KIND(
    Equip, .Make = &MakeEquipPreview, .FromMessage = &EquipFromMessage, .Store = &StoreEquip, .Holds = &HoldsEquip,
    .IsBagFull = [] { return EquipmentBagController::Instance().IsBagFull(); })

void EquipmentBagController::OnModuleUninitialize() {
    CurrentSuitSift.reset();
    CurrentSortSift.reset();
    ChangeActions.clear();
    RegionOneIsCollected.clear();
    RegionTwoIsCollected.clear();
    TrackLeaveEquipBag();
}

// Reaching the limit already counts as full: with a limit of 100, the hundredth piece fills the
// bag.
bool EquipmentBagController::IsBagFull() const {
    return GetOwnEquipCount() >= config::Global::Define()->BagUseSpace;
}

// An empty function matches every piece. The order is that of the owned pieces, unlike
// GetOwnAllEquipByEquipType, which returns the least valuable material first.
EquipModel::Pieces EquipmentBagController::GetOwnAllEquip(const std::function<bool(const EquipData&)>& match) const {
    Pieces pieces;
    for (const auto& [uid, equip] : model_->GetOwnEquipDic())
        if (!match || match(*equip)) pieces.push_back(equip);
    return pieces;
}

EquipModel::Pieces EquipmentBagController::GetOwnAllEquipByEquipType(EquipType type) const {
    Pieces pieces;
    for (const auto& [order, equip] : model_->GetPiecesOfType(type)) pieces.emplace_back(equip);
    return pieces;
}

EquipModel::Pieces EquipmentBagController::GetSpecifiedTypeOfEquipmentStuff(int32_t heroID, EquipType type) const {
    Pieces pieces = GetOwnAllEquipByEquipType(type);
    // If the hero wears nothing in the slot, this looks for null, which no owned piece equals, so
    // nothing is removed. Pieces worn by other heroes stay in the list.
    std::erase(pieces, Ref<EquipData>(model_->GetWearEquip(heroID, type).Get()));
    return pieces;
}

EquipModel::Pieces EquipmentBagController::GetSpecifiedTypeOfEquipmentStuff(EquipType type, int32_t suitID,
                                                                            int32_t heroID) const {
    Pieces pieces = GetSpecifiedTypeOfEquipmentStuff(heroID, type);
    std::erase_if(pieces, [suitID](const Ref<EquipData>& equip) { return equip->SuitID != suitID; });
    return pieces;
}

bool EquipmentBagController::HasNew() const {
    return std::ranges::any_of(model_->GetOwnEquipDic(), [](const auto& entry) { return entry.second->IsNew; });
}

// Free means worn by no hero at all, so each piece may need a search through the heroes; the first
// free one ends it.
bool EquipmentBagController::HasFreeEquipByType(EquipType type) const {
    return std::ranges::any_of(model_->GetPiecesOfType(type),
                               [this](const auto& entry) { return !GetWearerID(*entry.second); });
}

EquipModel::Pieces EquipmentBagController::SortEquip(EquipSort sort, const Pieces& equips,
                                                     config::Attribute attribute) {
    // Ranks by the chosen value, then by strengthen level, level, suit, number of attributes and
    // unique id. For sorts other than Attribute and Quality the first value is 0 for all, so the
    // strengthen level leads. The sort is descending, so the suit id is negated to put suit 2
    // before suit 5. The unique id settles ties and keeps the order the same on every call.
    const auto keyOf = [&](const Ref<EquipData>& equip) {
        const float first = sort == EquipSort::Attribute ? equip->GetAttributeSortValue(attribute)
                            : sort == EquipSort::Quality ? static_cast<float>(equip->Lv)
                                                         : 0;
        return std::tuple(first, equip->StrengthenLv, equip->Lv, -int64_t{equip->SuitID},
                          equip->ValueAttributeList.size(), equip->UniqueID);
    };
    Pieces sorted = equips;
    std::ranges::sort(sorted, std::greater(), keyOf);
    return sorted;
}

Maybe<UIBase> EquipmentBagController::EquipmentBagViewShowing() {
    UIManager& views = UIManager::Instance();
    return views.IsShowing<EquipmentBagView>() ? views.GetUI(UIID::GetID<EquipmentBagView>()).Get() : nullptr;
}

int32_t EquipmentBagController::GetEquipmentRegion(EquipType type) {
    for (const auto& [slot, region] : SlotRegions)
        if (slot == type) return region;
    return NoRegion;
}

// Starts from empty maps, so heroes that are not activated have no entry. The worn pieces must be
// loaded before this runs, or the regions are recorded as not collected.
void EquipmentBagController::InitEquipmentSuitEffect() {
    RegionOneIsCollected.clear();
    RegionTwoIsCollected.clear();
    for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic())
        if (hero->IsActivated()) AddEquipmentSuitEffect(*hero);
}

void EquipmentBagController::AddEquipmentSuitEffect(const HeroData& heroData) {
    RegionOneIsCollected[heroData.ID] = IsRegionCollected(heroData.ID, 1);
    RegionTwoIsCollected[heroData.ID] = IsRegionCollected(heroData.ID, 2);
}

// The first slot sets the suit that the others must match. In region 2, gloves of suit 5 with
// boots of suit 5 give true; boots of suit 7 or an empty slot give false.
bool EquipmentBagController::IsRegionCollected(int32_t heroID, int32_t region) const {
    std::optional<int32_t> suitID;
    for (const auto& [slot, slotRegion] : SlotRegions) {
        if (slotRegion != region) continue;
        const Maybe<EquipData> equip = model_->GetWearEquip(heroID, slot);
        if (!equip || (suitID && equip->SuitID != *suitID)) return false;
        suitID = equip->SuitID;
    }
    return true;
}

void EquipmentBagController::AddViewBagEquipmentTimes() {
    // Nothing is counted while viewBagEquipmentTimes_ is unset.
    if (viewBagEquipmentTimes_) CountForLog(*viewBagEquipmentTimes_, "属性：查看背包装备次数：{0}");
}

} // namespace client
