/*
 * Strengthens one piece of equipment by consuming fodder and other pieces. UpdateStrengthenBag
 * lists the materials on offer in StrengthenBag; AddMaterial, RemoveMaterial and QuickPut change
 * the selection in StrengthenMats, from which experience, reachable level and gold cost are
 * computed. RequestStrengthen sends that selection, and Receive books the costs and replaces the
 * piece with the one from the reply. CurrentStrengthenEquip must be set before the level and
 * target are asked for, and the table of total experience is built once when the module starts.
 */
#include "client/features/heroes/equipment/EquipmentStrengthenController.h"

#include "base/Logger.h"
#include "client/analytics/LogReporterManager.h"
#include "client/features/heroes/equipment/EquipStrengthenRules.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/services/GrowthSound.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/EquipLvDataDefine.h"
#include "config/records/EquipStrengthenDefine.h"
#include "config/records/GlobalDefine.h"
#include "protocol/Types.h"

#include <algorithm>
#include <cmath>

namespace client {

CONTROLLER(EquipmentStrengthenController)

using config::GoodsType;
using config::MessageType;

namespace {

// Pieces are told apart by unique id, since several can share an item id, while fodder of one id
// forms a single entry. The type in the key keeps the two kinds of number from colliding.
EquipmentStrengthenController::Materials::key_type KeyOf(const StuffData& material) {
    const auto* piece = dynamic_cast<const EquipData*>(&material);
    return {material.Type, piece ? piece->UniqueID : material.ID};
}

const auto& StrengthenRows() {
    return config::DataTableManager::Instance().ConfigData()->EquipStrengthen;
}

// Without a level row the cap is 0, so no level can be gained.
int32_t LevelCap(const EquipData& piece) {
    const auto level = piece.EquipLvDataCfg();
    return level ? level->StrengthenLvMax : 0;
}

int64_t OwnedGold() {
    return TokenController::Instance().GetToken(config::Token::Gold);
}

// Experience of a single unit, whereas CalculateStuffExp counts a whole stack of fodder: for 5
// units of 100 this gives 100 and the other 500.
float UnitExp(const StuffData& material) {
    const auto* fodder = dynamic_cast<const Fodder*>(&material);
    return fodder ? static_cast<float>(fodder->Exp()) : EquipmentStrengthenController::CalculateStuffExp(material);
}

protocol::Stuff ToMessage(const StuffData& material) {
    protocol::Stuff stuff{.Type = static_cast<int32_t>(material.Type), .Id = material.ID, .Num = material.Num};
    if (const auto* piece = dynamic_cast<const EquipData*>(&material)) stuff.Equip = piece->ToMessage();
    return stuff;
}

} // namespace

void EquipmentStrengthenController::OnModuleInitialize() {
    InitEquipmentStrengthenNeedTotalExpTable();
}

void EquipmentStrengthenController::OnModuleUninitialize() {
    requests_.Cancel();
    Clear();
}

// The experience table stays, as it depends on the configuration and not on the selection.
void EquipmentStrengthenController::Clear() {
    CurrentStrengthenEquip = nullptr;
    StrengthenBag.clear();
    StrengthenMats.clear();
    HasNewAttr = ClickDeleteButton = IsLongPressState = false;
}

// Builds running sums, so that totalExp_[quality][n] is the experience needed from level 0 to
// level n. Steps of 100 and 150 become 0, 100, 250. The position in the list serves as the level,
// so the rows must come in ascending order of level.
void EquipmentStrengthenController::InitEquipmentStrengthenNeedTotalExpTable() {
    totalExp_.clear();
    for (const config::EquipStrengthenDefine& row : StrengthenRows()) {
        // Every new column starts with a 0, which stands for level 0 and gives back() below a
        // value to add to.
        totalExp_.resize(std::max(totalExp_.size(), row.LevelUpExp.size()), {0});
        for (size_t quality = 0; quality < row.LevelUpExp.size(); quality++)
            totalExp_[quality].push_back(totalExp_[quality].back() + row.LevelUpExp[quality]);
    }
}

// --- materials

void EquipmentStrengthenController::UpdateStrengthenBag() {
    StrengthenBag.clear();
    for (const int32_t id : config::Global::Define()->EquipStrengthenFodderID)
        if (const int32_t count = FodderController::Instance().GetCount(id); count > 0)
            StrengthenBag.emplace_back(StuffFactory::GenerateFodder(id, count));
    // The negated quality puts the best fodder first; equal qualities are ordered by ascending id.
    std::ranges::stable_sort(StrengthenBag, {}, [](const auto& fodder) {
        return std::pair(-static_cast<int32_t>(fodder->Quality()), fodder->ID);
    });
    // Without a current piece the bag offers fodder only.
    if (!CurrentStrengthenEquip) return;
    const EquipmentBagController& bag = EquipmentBagController::Instance();
    for (const auto& [order, piece] : bag.GetPiecesInMaterialOrder(CurrentStrengthenEquip->PartType))
        if (piece->UniqueID != CurrentStrengthenEquip->UniqueID && !bag.GetWearerID(*piece))
            StrengthenBag.emplace_back(piece);
}

int32_t EquipmentStrengthenController::SelectedMaterialNum(const StuffData& material) const {
    const auto found = StrengthenMats.find(KeyOf(material));
    if (found == StrengthenMats.end()) return 0;
    return material.Type == GoodsType::Fodder ? found->second->Num : 1;
}

// A piece can be selected once, and `count` is ignored for it. Fodder is capped at the owned
// amount: with 3 selected, 5 more asked for and 6 owned, the selection becomes 6. The result is
// true if at least part of the fodder fitted.
bool EquipmentStrengthenController::AddMaterial(StuffData& material, int32_t count) {
    const int32_t selected = SelectedMaterialNum(material);
    if (material.Type != GoodsType::Fodder)
        return selected == 0 && StrengthenMats.emplace(KeyOf(material), &material).second;
    const int32_t owned = FodderController::Instance().GetCount(material.ID);
    if (selected >= owned) return false;
    // Added in 64 bits, so a very large `count` can't overflow before the cap applies.
    const auto total = static_cast<int32_t>(std::min<int64_t>(int64_t{selected} + count, owned));
    // A new object replaces the entry instead of its number being changed, so a copy of the map,
    // such as the one a pending request holds, keeps its own amounts.
    StrengthenMats[KeyOf(material)] = StuffFactory::GenerateFodder(material.ID, total);
    return true;
}

// A selected piece counts as 1, so any `count` from 1 up removes it. Removing something that isn't
// selected does nothing.
void EquipmentStrengthenController::RemoveMaterial(const StuffData& material, int32_t count) {
    const int32_t left = SelectedMaterialNum(material) - count;
    if (left < 1)
        StrengthenMats.erase(KeyOf(material));
    else
        StrengthenMats[KeyOf(material)] = StuffFactory::GenerateFodder(material.ID, left);
}

// --- experience and levels

int64_t EquipmentStrengthenController::GetEquipStrengthenTotalLevelUpExp(const EquipData& piece,
                                                                         int32_t strengthenLevel) const {
    // Piece levels start at 1 and the columns at 0. A level of 0 turns into a huge index here and
    // is caught by the range check below.
    const auto quality = static_cast<size_t>(piece.Lv - 1);
    if (quality >= totalExp_.size() || strengthenLevel < 1) return 0;
    const std::vector<int64_t>& levels = totalExp_[quality];
    // Levels past the end of the table get the last total.
    return levels[std::min(static_cast<size_t>(strengthenLevel), levels.size() - 1)];
}

// Adds the progress within the current level to the total of the levels already gained. With
// totals 0, 100, 250, a piece at level 1 with 30 experience has 130.
int64_t EquipmentStrengthenController::CalculateCurrentEquipTotalExp() const {
    const EquipData* piece = CurrentStrengthenEquip;
    if (!piece) return 0;
    return GetEquipStrengthenTotalLevelUpExp(*piece, piece->StrengthenLv) + piece->StrengthenExp;
}

// The value that the gold cost is based on. CalculateStuffExp gives what the material yields as
// experience, and the two can differ for pieces.
float EquipmentStrengthenController::CalculateStuffBaseExp(const StuffData& stuff) {
    if (const auto* piece = dynamic_cast<const EquipData*>(&stuff))
        return static_cast<float>(EquipStrengthenRules::BaseExp(*piece));
    const auto* fodder = dynamic_cast<const Fodder*>(&stuff);
    // Multiplied in 64 bits, since a large stack could exceed 32.
    return fodder ? static_cast<float>(int64_t{fodder->Exp()} * fodder->Num) : 0;
}

float EquipmentStrengthenController::CalculateStuffExp(const StuffData& stuff) {
    const auto* piece = dynamic_cast<const EquipData*>(&stuff);
    return piece ? EquipStrengthenRules::MaterialExp(*piece) : CalculateStuffBaseExp(stuff);
}

float EquipmentStrengthenController::GetStrengthenMatsTotalExp(const Materials& materials) {
    float exp = 0;
    for (const auto& [key, material] : materials) exp += CalculateStuffExp(*material);
    return exp;
}

// The level the piece would reach with the selected materials; CurrentStrengthenEquip must not be
// null. With totals 0, 100, 250, a piece at 130 and materials worth 150 come to 280, which is
// level 2 if the cap allows it.
int32_t EquipmentStrengthenController::GetEquipStrengthenCurLevel() const {
    const EquipData& piece = *CurrentStrengthenEquip;
    const auto exp = static_cast<float>(CalculateCurrentEquipTotalExp()) + GetStrengthenMatsTotalExp();
    int32_t level = piece.StrengthenLv;
    while (level < LevelCap(piece) && exp >= static_cast<float>(GetEquipStrengthenTotalLevelUpExp(piece, level + 1)))
        level++;
    GAME_LOG_T("装备强化", "当前装备强化后的等级为:{0}", level);
    return level;
}

int64_t EquipmentStrengthenController::GetEquipMaxLevelExp() const {
    const EquipData* piece = CurrentStrengthenEquip;
    return piece ? GetEquipStrengthenTotalLevelUpExp(*piece, LevelCap(*piece)) : 0;
}

// Aims at the next level above the reached one whose row has a nonzero AttrsNum, or at the cap if
// none is left. The first match is the nearest only because the rows ascend.
int64_t EquipmentStrengthenController::GetEquipTargetLevelMaxExp() const {
    const EquipData& piece = *CurrentStrengthenEquip;
    const int32_t reached = GetEquipStrengthenCurLevel();
    for (const config::EquipStrengthenDefine& row : StrengthenRows())
        if (row.Lv > reached && row.Lv <= LevelCap(piece) && row.AttrsNum != 0)
            return GetEquipStrengthenTotalLevelUpExp(piece, row.Lv);
    return GetEquipMaxLevelExp();
}

// Reaching the maximum exactly already counts as overflow, with an excess of 0. With a maximum of
// 250, 130 in the piece and 150 in materials, the excess is 30. `overflowExp` may be null and
// never receives a negative value.
bool EquipmentStrengthenController::StrengthenExpIsOverflow(float* overflowExp) const {
    const float excess =
        static_cast<float>(CalculateCurrentEquipTotalExp() - GetEquipMaxLevelExp()) + GetStrengthenMatsTotalExp();
    if (overflowExp) *overflowExp = std::max(excess, 0.0f);
    return excess >= 0;
}

int32_t EquipmentStrengthenController::GetStrengthenCostGold(const Materials& materials) {
    float exp = 0;
    // Sums base experience, not the experience gained, and converts the sum once, so fractions are
    // dropped only at the end.
    for (const auto& [key, material] : materials) exp += CalculateStuffBaseExp(*material);
    return ClampItemCount(static_cast<int64_t>(EquipStrengthenRules::GoldFor(exp)));
}

// --- the quick selection

bool EquipmentStrengthenController::IsOfHighLevel(const EquipData& piece) {
    return piece.Lv >= config::Global::Define()->EquipConsumeTipsLevel;
}

// Fills the selection up to the target of GetEquipTargetLevelMaxExp, on top of what is already
// selected. Ordinary pieces go first, then fodder, then pieces of high level or already
// strengthened. Picks are gathered in a separate map, so an early return leaves the selection
// unchanged. A current piece must be set.
bool EquipmentStrengthenController::QuickPut(config::Quality highestQuality) {
    UpdateStrengthenBag();
    Stuffs candidates;
    Stuffs fodders;
    Stuffs valuable; // only if the fodder doesn't suffice
    for (const Ref<StuffData>& stuff : StrengthenBag) {
        if (stuff->Quality() > highestQuality) continue;
        const int32_t selected = SelectedMaterialNum(*stuff);
        if (const auto* piece = dynamic_cast<const EquipData*>(stuff.Get())) {
            if (selected == 0 && !piece->IsLocked)
                (IsOfHighLevel(*piece) || piece->StrengthenLv > 0 ? valuable : candidates).push_back(stuff);
        } else if (selected < stuff->Num && UnitExp(*stuff) > 0) {
            // Only the unselected rest is a candidate: with 10 owned and 4 selected, a stack of 6.
            // Units without experience are kept out because PickFrom divides by their value.
            fodders.emplace_back(StuffFactory::GenerateFodder(stuff->ID, stuff->Num - selected));
        }
    }
    std::ranges::copy(fodders, std::back_inserter(candidates));
    std::ranges::copy(valuable, std::back_inserter(candidates));
    if (candidates.empty()) {
        MessageBoxView::ShowTips(MessageType::StrengthenEquipNotStuffCanPut);
        return false;
    }
    const auto total = static_cast<float>(CalculateCurrentEquipTotalExp()) + GetStrengthenMatsTotalExp();
    const int64_t target = GetEquipTargetLevelMaxExp();
    // The target lies above the reached level until the cap is reached, so this means that nothing
    // more can be gained.
    if (static_cast<float>(target) <= total) {
        GAME_LOG_T("装备强化", "已满级,不可继续放入");
        return false;
    }
    Materials picks;
    for (const Ref<StuffData>& candidate : candidates) {
        if (!PickFrom(*candidate, picks, target)) {
            // The tip appears only if not even the first candidate was affordable; otherwise the
            // picks so far are used.
            if (picks.empty()) MessageBoxView::ShowTips(MessageType::QuickPutStrengthenEquipGoldNotEnough);
            break;
        }
        if (static_cast<float>(target) <= total + GetStrengthenMatsTotalExp(picks)) break;
    }
    // The last pick may overshoot, and can make an earlier one unnecessary.
    ClearOverflowExp(picks, total + GetStrengthenMatsTotalExp(picks), static_cast<float>(target));
    for (const auto& [key, pick] : picks) AddMaterial(*pick, pick->Num);
    return true;
}

// Returns false if the gold doesn't suffice for any of it.
bool EquipmentStrengthenController::PickFrom(StuffData& candidate, Materials& picks, int64_t target) const {
    // What is left after paying for the existing selection and for the picks made so far.
    const int64_t gold = OwnedGold() - GetStrengthenCostGold() - GetStrengthenCostGold(picks);
    if (candidate.Type != GoodsType::Fodder) {
        if (gold < GetStrengthenCostGold({{KeyOf(candidate), &candidate}})) return false;
        picks.emplace(KeyOf(candidate), &candidate);
        return true;
    }
    const float unitExp = UnitExp(candidate);
    const float unitGold = EquipStrengthenRules::GoldFor(unitExp);
    const float missing = static_cast<float>(target - CalculateCurrentEquipTotalExp()) - GetStrengthenMatsTotalExp() -
                          GetStrengthenMatsTotalExp(picks);
    const auto available = static_cast<float>(candidate.Num);
    // Rounded up so that the last unit crosses the target: 250 missing at 100 per unit takes 3, or
    // 2 if no more are available.
    const float byExp = std::min(std::ceil(missing / unitExp), available);
    // Rounded down to what can be paid: 250 gold at 100 per unit buys 2. The clamp turns a
    // negative remainder into 0, and units without a cost are limited by the stack alone.
    const float byGold =
        unitGold > 0 ? std::clamp(std::floor(static_cast<float>(gold) / unitGold), 0.0f, available) : available;
    const auto units = static_cast<int32_t>(std::min(byExp, byGold));
    if (units < 1) return false;
    picks.emplace(KeyOf(candidate), StuffFactory::GenerateFodder(candidate.ID, units));
    return true;
}

// Takes back what the target doesn't need, from the largest entry down.
void EquipmentStrengthenController::ClearOverflowExp(Materials& picks, float currentExp, float target) {
    // A separate list, because the loop erases and replaces entries of `picks`.
    std::vector<Ref<StuffData>> entries;
    for (const auto& [key, pick] : picks) entries.push_back(pick);
    std::ranges::stable_sort(entries, std::greater(), [](const auto& entry) { return CalculateStuffExp(*entry); });
    for (const Ref<StuffData>& entry : entries) {
        const float unit = UnitExp(*entry);
        // Skips an entry if losing even one unit would fall below the target. If the target was
        // never reached, nothing is taken back.
        if (unit <= 0 || currentExp - unit < target) continue;
        // With 570 experience, a target of 500 and 5 units of 30, two units are surplus: 3 stay
        // and 510 is left. A piece goes as a whole or not at all.
        const int32_t surplus = entry->Type != GoodsType::Fodder
                                    ? 1
                                    : std::min(entry->Num, static_cast<int32_t>((currentExp - target) / unit));
        currentExp -= static_cast<float>(surplus) * unit;
        if (entry->Type != GoodsType::Fodder || surplus == entry->Num)
            picks.erase(KeyOf(*entry));
        else
            picks[KeyOf(*entry)] = StuffFactory::GenerateFodder(entry->ID, entry->Num - surplus);
    }
}

// --- the request

void EquipmentStrengthenController::RequestStrengthen(EquipData& equip, Delegate<void(EquipData&)> callback) {
    protocol::StrengthenEquipReq request{.Uid = equip.UniqueID};
    for (const auto& [key, material] : StrengthenMats) request.Fodders.push_back(ToMessage(*material));
    // Keeps the old piece and a copy of the selection, so the costs booked later are those of the
    // materials sent, even if the selection changes before the reply.
    const auto receive = [=, this, before = Ref<EquipData>(&equip), spent = StrengthenMats](const auto& reply) {
        if (reply.IsDuplicate) return;
        if (reply && reply->Equip) return Receive(*before, *Make<EquipData>(*reply->Equip), spent, callback);
        MessageBoxView::ShowTips(MessageType::StrengthenEquipFailed, reply.Code);
        LogReporterManager::Instance().ReportLog();
    };
    requests_.Ask<protocol::MessageID::StrengthenEquip>(request, receive,
                                                        {.failureLog = "[ReceiveStrengthen] 装备强化失败"});
}

void EquipmentStrengthenController::Receive(const EquipData& before, EquipData& after, const Materials& spent,
                                            const Delegate<void(EquipData&)>& callback) {
    const auto reason = config::ItemChangeReason::EquipStrengthenConsume;
    const ItemChangeArgs args{after.SuitID, after.PartType, after.Lv};
    // The sound depends on the number of levels gained, which needs both the old and the new
    // object.
    PlayGrowthSound(GrowthOf(after.StrengthenLv - before.StrengthenLv));
    // The new object is built from the reply and takes over the lock flag of the piece it
    // replaces.
    after.IsLocked = before.IsLocked;
    EquipmentController& equipment = EquipmentController::Instance();
    equipment.SetEquipStrengthenCount(equipment.EquipStrengthenCount() + 1);
    TokenController::Instance().UseToken(config::Token::Gold, GetStrengthenCostGold(spent), reason, args);
    // Stays null if the selection was cleared while the request was pending.
    if (CurrentStrengthenEquip) CurrentStrengthenEquip = &after;
    StrengthenMats.clear();
    // Walks the copy, since the live selection has just been emptied. Pieces leave the bag by
    // identity, fodder is deducted by amount.
    for (const auto& [key, material] : spent) {
        if (const auto* piece = dynamic_cast<const EquipData*>(material.Get()))
            EquipmentBagController::Instance().RemoveEquip(*piece, reason);
        else
            SettlementController::Instance().CostStuff(*material, reason, args);
    }
    // Runs before the model gets the new object, so the callback should use the piece it is given
    // and not look it up.
    if (callback) callback(after);
    equipment.UpdateEquip(after);
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::EquipmentStrengthen);
    GuideManager::Trigger(GuideOccasion::StrengthenEquipSuccess);
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

} // namespace client
