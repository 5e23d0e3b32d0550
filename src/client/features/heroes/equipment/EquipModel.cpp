/*
 * Keeps several collections that must agree on the same objects. ownEquips_ holds the pieces by
 * unique id, ownByType_ indexes them by slot in material order, and wearEquips_ refers to them
 * from the heroes' slots. Store and Drop change the first two together, and CountInSuit keeps
 * wearSuits_ in step with the slots. At login the owned pieces must be loaded first, because the
 * heroes' records name their pieces by unique id only. Later changes finish by sending events, so
 * listeners see the finished state.
 */
#include "client/features/heroes/equipment/EquipModel.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "client/features/heroes/equipment/EquipmentEvents.h"
#include "client/features/items/stuff/ItemChange.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

MODEL(EquipModel)

namespace {

// Arrays compare element by element, so the level decides first and the unique id last, which
// keeps two otherwise equal pieces apart. The fields used are const, so the key computed again for
// a stored piece finds the same entry.
EquipModel::MaterialOrder::key_type MaterialKeyOf(const EquipData& equip) {
    return {equip.Lv, equip.StrengthenLv, equip.SuitID, std::ssize(equip.ValueAttributeList), equip.UniqueID};
}

ItemChange EquipChangeOf(const EquipData& equip, config::ItemChangeReason reason, int32_t oldNum, int32_t newNum) {
    return {reason,     Format("{0}|{1}|{2}", equip.SuitID, equip.PartType, equip.StrengthenLv),
            equip.Type, equip.ID,
            1,          oldNum,
            newNum};
}

} // namespace

void EquipModel::Reset() {
    ownByType_.clear();
    ownEquips_.clear();
    wearEquips_.clear();
    wearSuits_.clear();
}

void EquipModel::InitByEquipData(const protocol::EquipData& equipData) {
    Reset();
    EquipStrengthenCount = equipData.TotalStrengthenCount;
    for (const auto& [uid, record] : equipData.Own) {
        const auto equip = Make<EquipData>(record);
        // The map's key must match the record's own id, because Store files the piece under the
        // latter. A bad record is logged and skipped, and the rest still load.
        if (uid == record.Uid && equip->IsConfigured())
            Store(*equip);
        else
            EngineLog::Error(Format("Skipped equipment {0}: slot {1}, level {2}", uid, record.Part, record.InitLevel));
    }
    // Locks come in a separate map, so they can be applied only once the pieces exist. Ids of
    // pieces that were not loaded are passed over.
    for (const auto& [uid, isLocked] : equipData.Locked)
        if (const Maybe<EquipData> equip = GetOwnEquip(uid)) equip->IsLocked = isLocked;
}

void EquipModel::SetByInitHeroData(const protocol::HeroData& heroData) {
    for (const protocol::Hero& hero : heroData.OwnList) {
        // Empties the hero's slots and suit counts, so that loading a hero again doesn't count the
        // pieces twice. The empty entry must also exist for CountInSuit to accept the hero.
        wearEquips_[hero.Id] = {};
        wearSuits_.Remove(hero.Id);
        for (const auto& [type, uid] : hero.AttachedEquips)
            WearAtLogin(hero.Id, static_cast<config::EquipType>(type), uid);
    }
    SendEvent(ModelEvent::OnBagChanged);
}

void EquipModel::WearAtLogin(int32_t heroID, config::EquipType type, int64_t uid) {
    const Maybe<EquipData> equip = GetOwnEquip(uid);
    // The piece must be owned, fit the slot and be worn by nobody yet. Otherwise the slot stays as
    // it is and the mismatch is logged. If two heroes claim one piece, the first in the list gets
    // it.
    if (equip && equip->PartType == type && !GetWearerID(*equip)) {
        wearEquips_[heroID][type] = equip.Get();
        return CountInSuit(heroID, *equip, true);
    }
    EngineLog::Warning(
        Format("初始化英雄装备出现问题，英雄ID为{0},装备类型为{1},企图穿戴的装备UID为{2}", heroID, type, uid));
    if (!equip) EngineLog::Error(Format("uid:{0}装备不在拥有装备列表中，type: {1}, 英雄id: {2}", uid, type, heroID));
}

// --- owned pieces

Maybe<EquipData> EquipModel::GetOwnEquip(int64_t uid) const {
    const Ref<EquipData>* equip = ownEquips_.Find(uid);
    return equip ? equip->Get() : nullptr;
}

const EquipModel::MaterialOrder& EquipModel::GetPiecesOfType(config::EquipType type) const {
    static const MaterialOrder none;
    const auto found = ownByType_.find(type);
    return found == ownByType_.end() ? none : found->second;
}

// The old entry must leave the index before the new piece takes its place, while the old object
// can still be read for its key. A piece that goes from strengthen level 3 to 4 has a new key, so
// without the erase both objects would stay in ownByType_, which holds plain pointers.
void EquipModel::Store(EquipData& equip) {
    if (const Maybe<EquipData> old = GetOwnEquip(equip.UniqueID)) ownByType_[old->PartType].erase(MaterialKeyOf(*old));
    ownEquips_[equip.UniqueID] = &equip;
    ownByType_[equip.PartType][MaterialKeyOf(equip)] = &equip;
}

void EquipModel::Drop(int64_t uid) {
    if (const Maybe<EquipData> old = GetOwnEquip(uid)) ownByType_[old->PartType].erase(MaterialKeyOf(*old));
    ownEquips_.Remove(uid);
}

// Refuses null, unique id 0 and an id that is already owned, and returns false without an event. A
// changed piece must therefore go through UpdateEquip.
bool EquipModel::AddEquip(EquipData* equip, config::ItemChangeReason reason) {
    if (!equip) {
        EngineLog::Error("添加的装备为空");
        return false;
    }
    if (equip->UniqueID == 0) {
        GAME_WARNING("怎么在加UID为0的装备");
        return false;
    }
    if (ownEquips_.Contains(equip->UniqueID)) {
        GAME_WARNING("重复添加装备, uid: {0}", equip->UniqueID);
        return false;
    }
    equip->IsNew = true;
    Store(*equip);
    EquipChangeOf(*equip, reason, 0, 1).TrackGain();
    SendEvent(ModelEvent::OnBagChanged);
    EventDispatcher::TriggerEvent(EventDef::OnHeroEquipChanged);
    return true;
}

// Take a worn piece off first: CountInSuit ignores pieces that are no longer owned, so a later
// DetachEquip would leave the suit's count too high. The use is tracked before Drop, which may
// release the last reference to the piece.
void EquipModel::RemoveEquip(const EquipData& equip, config::ItemChangeReason reason) {
    EquipChangeOf(equip, reason, 1, 0).TrackUse();
    Drop(equip.UniqueID);
    AnnounceChange();
}

void EquipModel::UpdateEquip(EquipData& equip) {
    const Maybe<EquipData> old = GetOwnEquip(equip.UniqueID);
    if (!old || old->PartType != equip.PartType || !equip.IsConfigured())
        return EngineLog::Error(Format("Equipment {0} can't replace an owned piece", equip.UniqueID));
    equip.IsLocked = old->IsLocked;
    // The wearer is found by the old object's address, so the slot has to be switched over while
    // the old piece is still known. The old piece stays owned until Store replaces it on the next
    // line.
    if (const std::optional<int32_t> heroID = GetWearerID(*old)) wearEquips_[*heroID][equip.PartType] = &equip;
    Store(equip);
    SendEvent(ModelEvent::OnEquipmentChanged);
}

// --- worn pieces

Maybe<EquipData> EquipModel::GetWearEquip(int32_t heroID, config::EquipType type) const {
    const Slots* slots = wearEquips_.Find(heroID);
    return slots ? slots->GetOr(type).Get() : nullptr;
}

EquipModel::Pieces EquipModel::GetWearAllEquip(int32_t heroID) const {
    Pieces pieces;
    if (const Slots* slots = wearEquips_.Find(heroID))
        for (const auto& [type, equip] : *slots)
            if (equip) pieces.push_back(equip);
    return pieces;
}

// Compares addresses and not unique ids, so a copy of a worn piece made from a message has no
// wearer. One slot per hero is checked, the one that fits the piece.
std::optional<int32_t> EquipModel::GetWearerID(const EquipData& equip) const {
    for (const auto& [heroID, slots] : wearEquips_)
        if (slots.GetOr(equip.PartType).Get() == &equip) return heroID;
    return std::nullopt;
}

// Filling the slot first also creates the hero's entry, which CountInSuit requires. Swapping
// pieces of one suit leaves its count unchanged: 2 goes to 3 and back to 2. The caller gets a
// reference, so the old piece stays alive.
Ref<EquipData> EquipModel::AttachEquip(int32_t heroID, EquipData& equip) {
    const Ref<EquipData> replaced = std::exchange(wearEquips_[heroID][equip.PartType], &equip);
    CountInSuit(heroID, equip, true);
    if (replaced) CountInSuit(heroID, *replaced, false);
    AnnounceChange();
    return replaced;
}

void EquipModel::DetachEquip(int32_t heroID, const EquipData& equip) {
    CountInSuit(heroID, equip, false);
    // The slot is set to null and not removed, so it keeps its place in the order that
    // GetWearAllEquip follows.
    if (Slots* slots = wearEquips_.Find(heroID)) (*slots)[equip.PartType] = nullptr;
    AnnounceChange();
}

// Adds the suit with count 0 if the hero has none of it yet, so even GetEquipSuit can lengthen the
// list. The returned reference is good only until another suit is added for that hero.
EquipSuit& EquipModel::SuitOf(int32_t heroID, int32_t suitID) {
    std::vector<EquipSuit>& suits = wearSuits_[heroID];
    const auto found = std::ranges::find(suits, suitID, &EquipSuit::ID);
    return found != suits.end() ? *found : suits.emplace_back(suitID);
}

void EquipModel::CountInSuit(int32_t heroID, const EquipData& equip, bool isPutOn) {
    if (!ownEquips_.Contains(equip.UniqueID))
        return GAME_LOG_T("EquipModel", "更新英雄装备套装数据的装备不存在！装备ID是：{0}]", equip.UniqueID);
    if (!wearEquips_.Contains(heroID))
        return GAME_LOG_T("EquipModel", "更新英雄装备套装数据的英雄不存在！英雄ID是：{0}", heroID);
    EquipSuit& suit = SuitOf(heroID, equip.SuitID);
    if (isPutOn)
        suit.AddNumber();
    else
        suit.ReduceNumber();
}

void EquipModel::AnnounceChange() {
    SendEvent(ModelEvent::OnBagChanged);
    SendEvent(ModelEvent::OnEquipmentChanged);
    EventDispatcher::TriggerEvent(EventDef::OnHeroEquipChanged);
}

} // namespace client
