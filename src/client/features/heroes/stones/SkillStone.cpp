/*
 * Builds owned stones from protocol records and answers questions about their affix slots.
 * ToSkillStone makes one SkillStoneAffix per entry of AffixTypes, and the lookups by type, the
 * active lists and the re-roll choice all work on that vector. Whether a filled slot counts as
 * active comes from the base class, which reads it from the stone's ascension. New marks and the
 * stock for ascending are asked of SkillStoneController, so those answers depend on the data it
 * holds.
 */
#include "client/features/heroes/stones/SkillStone.h"

#include "battle/config/ConfigData.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "config/DefineExtensions.h"
#include "config/GameDefEnumExtension.h"
#include "config/records/AffixesDefine.h"
#include "config/records/SkillStoneAffixesResetDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "protocol/Types.h"

namespace client {

using config::AffixesType;

namespace {

Ref<StuffData> StoneFromMessage(const protocol::Stuff& stuff) {
    return stuff.SkillStone ? ToSkillStone(*stuff.SkillStone) : nullptr;
}

// Null for a SkillStonePreview: it belongs to the same goods kind but is not a SkillStone, so the
// cast fails.
Ref<StuffData> CopyStoneStuff(const StuffData& origin) {
    const auto* stone = dynamic_cast<const SkillStone*>(&origin);
    return stone ? stone->Copy() : nullptr;
}

} // namespace

// Only the making, reading and copying handlers of this kind; storing, holding and the bag check
// are registered beside SkillStoneController.
STUFF_KIND(SkillStone, .Make = &MakeStuff<SkillStonePreview>, .FromMessage = &StoneFromMessage, .Copy = &CopyStoneStuff)

std::string SkillStoneAffix::Desc() const {
    const auto affix = HasInitialID() ? battle::ConfigData().GetAffixesByID(InitialID) : nullptr;
    return affix ? LocalizedStr(affix->DecText) : "";
}
Maybe<const config::SkillStoneAffixesResetDefine> SkillStoneAffix::AffixResetDefine() const {
    return battle::ConfigData().GetSkillStoneAffixesResetByType(AffixType);
}
bool SkillStoneAffix::CanReset() const {
    const auto row = AffixResetDefine();
    return row && row->CanReset;
}
// Needs a reset row for AffixType, as do the two getters below, since they read it unchecked. A
// true CanReset guarantees that the row exists.
int32_t SkillStoneAffix::ResetNeedNum() const {
    return AffixResetDefine()->NeedNum;
}
int32_t SkillStoneAffix::ResetNeedFodderID() const {
    return AffixResetDefine()->NeedFodderID;
}
int32_t SkillStoneAffix::ResetNeedSkillStoneAscendID() const {
    return AffixResetDefine()->NeedSkillStoneAscendID;
}

// The stone ID serves as the stuff ID too, unlike in a preview, whose ID is a row of the
// stone-base table. A uid of 0 means no real stone, so Num becomes 0 instead of 1.
SkillStone::SkillStone(int64_t uid, int32_t stoneId, int32_t ascendID, int32_t enhanceLv, bool isLock,
                       std::vector<SkillStoneAffix> affixes, int32_t morphLv)
    : SkillStoneBase(stoneId, stoneId), IsLock(isLock), affixes_(std::move(affixes)) {
    UID = uid;
    Num = uid != 0 ? 1 : 0;
    AscendID = ascendID;
    EnhanceLv = enhanceLv;
    SetMorphLv(morphLv);
}

Ref<SkillStone> SkillStone::Copy() const {
    // The copy keeps the UID, so lookups by UID treat it as the same stone, but its affixes are
    // its own. Only what the constructor takes is carried over.
    return Make<SkillStone>(UID, ID, AscendID, EnhanceLv, IsLock, affixes_, MorphLv());
}

Ref<SkillStone> ToSkillStone(const protocol::SkillStone& stone) {
    std::vector<SkillStoneAffix> affixes;
    affixes.reserve(AffixTypes.size());
    for (const AffixesType type : AffixTypes) {
        const auto key = static_cast<int32_t>(type);
        // The order is that of the fields: current affix, slot kind, re-rolled affix. A slot is
        // added for a kind the record doesn't mention too, so GetAffixByType finds it.
        affixes.push_back({stone.InitAffixes.GetOr(key), type, stone.ResetAffixes.GetOr(key)});
    }
    return Make<SkillStone>(stone.Uid, stone.Id, stone.AscendId, stone.StrengthenLv, stone.Lock, std::move(affixes),
                            stone.MorphLv);
}

std::vector<Ref<SkillStone>> ToSkillStoneList(const std::vector<protocol::SkillStone>& stones) {
    std::vector<Ref<SkillStone>> list;
    // Getters such as Quality and GrowCostGoldNum read their rows unchecked, so a stone lacking
    // its stone, ascend or grow row must not get into the list.
    for (const protocol::SkillStone& record : stones)
        if (Ref<SkillStone> stone = ToSkillStone(record); stone->IsConfigured()) list.push_back(std::move(stone));
    return list;
}

bool SkillStone::IsNew() const {
    return SkillStoneController::Instance().IsNewSkillStone(UID);
}

bool SkillStone::CanAscend(bool useAscendFodder) const {
    if (IsMaxAscend()) return false;
    AscensionNeeds needs = Needs();
    // 0 is also what Needs gives for a stone type without general fodder.
    if (!useAscendFodder) needs.FodderID = 0;
    return SkillStoneController::Instance().Owned().Index().CanAscend(Key(), needs);
}

// The result points into affixes_, so it must not outlive the stone.
Maybe<const SkillStoneAffix> SkillStone::GetAffixByType(AffixesType type) const {
    const auto found = std::ranges::find(affixes_, type, &SkillStoneAffix::AffixType);
    return found == affixes_.end() ? nullptr : &*found;
}

int32_t SkillStone::GetAffixInitialIDByType(AffixesType type) const {
    const auto affix = GetAffixByType(type);
    return affix ? affix->InitialID : 0;
}

std::vector<int32_t> SkillStone::GetActiveAffixesByType(AffixesType type) const {
    const int32_t id = GetAffixInitialIDByType(type);
    // An empty slot leaves before the type is checked, so an unknown type is logged only if a slot
    // of that type is filled.
    if (id == 0) return {};
    if (!IsNamed(type))
        GAME_ERROR("未处理类型, type: {0}", type);
    else if (GetAffixActiveStateByType(type))
        return {id};
    return {};
}

std::vector<int32_t> SkillStone::GetAllActiveAffixes() const {
    std::vector<int32_t> ids;
    for (const SkillStoneAffix& affix : affixes_)
        for (const int32_t id : GetActiveAffixesByType(affix.AffixType)) ids.push_back(id);
    // The morph gets the count from the ascend row, not the number of ids gathered above, so empty
    // slots don't lower it.
    const int32_t slots = config::SkillStoneAscendExtension::GetAffixActiveCount(SkillStoneAscendDefine());
    for (const int32_t id : morphData_.ActiveAffixes(slots)) ids.push_back(id);
    return ids;
}

int32_t SkillStone::GetReplaceTemporaryInitialID(AffixesType type) const {
    const auto affix = GetAffixByType(type);
    return affix ? affix->ReplaceTemporaryInitialID : 0;
}

std::optional<AffixesType> SkillStone::HasReplaceTemporaryInitialID() const {
    // With several re-rolls waiting, the first in slot order wins, here and in SetResetAffixState,
    // so both mean the same slot. A re-roll that gave the current affix again, say 7 over 7,
    // doesn't count as waiting.
    const auto pending = std::ranges::find_if(affixes_, &SkillStoneAffix::HasReplaceTemporaryInitialID);
    return pending == affixes_.end() ? std::nullopt : std::optional(pending->AffixType);
}

void SkillStone::SetResetAffixState(bool reset) {
    const auto pending = std::ranges::find_if(affixes_, &SkillStoneAffix::HasReplaceTemporaryInitialID);
    if (pending == affixes_.end()) {
        GAME_ERROR("没有可以洗练的词条");
        return;
    }
    // With affix 11 and re-roll 15, true leaves 15 and false leaves 11. The re-roll is zeroed in
    // both cases, or the slot could go on waiting for a choice. Only this object changes; no
    // request is sent.
    if (reset) pending->InitialID = pending->ReplaceTemporaryInitialID;
    pending->ReplaceTemporaryInitialID = 0;
}

std::string SkillStone::ToString() const {
    return base::Format("UID: {0},Type:{1}, ID: {2}, 名称: {3}, 品质: {4}, 养成进度: {5}，强化等级：{6}", UID, Type, ID,
                        Name(), LocalizedStr(config::GameDefEnumExtension::Text(Quality())), AscendID, EnhanceLv);
}

} // namespace client
