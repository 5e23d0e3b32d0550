/*
 * Builds a hero's record from the config tables, adds the server's data for a hero that the player
 * owns, and answers questions about its level, gear, talents and idle rate. Both public
 * constructors first run the private one, which finds the table rows and builds the talent tree.
 * What the hero wears is stored as ids only and looked up in the weapon, stone and equipment
 * controllers at each call, so the answers follow what those hold at that moment. A hero without a
 * table row can be constructed, but must pass IsConfigured before its texts are read.
 */
#include "client/features/heroes/roster/HeroData.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/features/heroes/attributes/AttributeDisplay.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/talents/TalentSetData.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/progress/character/CharacterController.h"
#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/records/AfkRateDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroGrowDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/TalentSetDefine.h"
#include "config/records/WeaponBaseDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>
#include <set>

namespace client {

namespace {

// The enumeration's value is itself the index into stoneUIDs_. A negative value turns into a huge
// size_t, so the one comparison rejects it too.
size_t StoneSlotIndex(config::SkillStoneType type) {
    const auto index = static_cast<size_t>(type);
    if (index >= HeroData::StoneSlots.size()) throw ArgumentException(Format("未定义类型：{0}", type));
    return index;
}

} // namespace

// Leaves both definitions null if the table has no such hero; the talent tree is then made for set
// 0, so that TalentSetData is assigned in either case.
HeroData::HeroData(int32_t heroID, const std::vector<int32_t>& activatedTalents)
    : IconStuff(config::GoodsType::Hero, heroID) {
    const auto tables = config::DataTableManager::Instance().ConfigData();
    heroDefine_ = tables->GetHeroByID(heroID);
    if (heroDefine_) roleDefine_ = tables->GetRoleByID(heroDefine_->RoleID);
    TalentSetData = client::TalentSetData::ForHero(heroDefine_ ? heroDefine_->TalentSetID : 0, activatedTalents);

    // The set drops duplicates, as several nodes may cost the same fodder, and sorts the ids,
    // which gives the ascending order that TalentSetAllNeedfodderID promises.
    std::set<int32_t> fodderIDs;
    for (const TalentNodeData* node : TalentSetData->NodeDataList())
        if (node->IsCostFodder()) fodderIDs.insert(node->TalentSetDefine()->CostGoodsID);
    talentFodderIDs_.assign(fodderIDs.begin(), fodderIDs.end());
}

// Level 0, weapon id -1 and the inactive state come from the member defaults; only the skin needs
// a value, the first that the hero can use.
HeroData::HeroData(int32_t heroID) : HeroData(heroID, {}) {
    if (heroDefine_) CurrentSkinID = heroDefine_->CanUseSkin.Get(0);
}

HeroData::HeroData(const protocol::Hero& hero) : HeroData(hero.Id, hero.Talent) {
    Level = hero.Level;
    CurExp = hero.CurExp;
    AccConsumeHeroExpCostFodderNum = hero.RecycleExp;
    ActiveState = HeroActiveState::Activated;
    CurrentSkinID = hero.Skin;
    // Set directly, so the id stays known even if the lookup below finds no weapon yet.
    // CurEquippedWeapon tries it again at each call.
    weaponUID_ = hero.Weapon;
    for (size_t slot = 0; slot < stoneUIDs_.size(); slot++)
        stoneUIDs_[slot] = hero.Stone.GetOr(static_cast<int32_t>(slot));
    // The steps below read heroDefine_, SetCurEquippedWeapon included.
    if (!heroDefine_) return;

    SetCurEquippedWeapon(WeaponController::Instance().GetWeaponByUid(hero.Weapon));
    const config::List<int32_t> awakenings = heroDefine_->AwakenID;
    if (hero.AwakenIdx >= awakenings.Count())
        EngineLog::Error(base::Format("Hero {0} has no awakening {1}", ID, hero.AwakenIdx));
    // AwakenIdx is the index of the last awakening reached, so it is included: 1 takes the first
    // two ids, and -1 takes none. The second condition keeps an index beyond the table from
    // reading past the list.
    for (int32_t i = 0; i <= hero.AwakenIdx && i < awakenings.Count(); i++) AwakenedList.push_back(awakenings[i]);
}

// Defined here because the header only declares TalentSetData, whose full type this file includes.
HeroData::~HeroData() = default;

Maybe<HeroSkin> HeroData::CurrentSkin() const {
    return HeroController::Instance().GetHeroSkinBySkinID(CurrentSkinID);
}

std::string HeroData::Name() const {
    return LocalizedStr(roleDefine_->NameText);
}

std::string HeroData::Describe() const {
    return LocalizedStr(heroDefine_->Desc);
}

std::string HeroData::Icon(IconType iconType) const {
    const Maybe<HeroSkin> skin = CurrentSkin();
    return skin ? skin->Icon(iconType) : ItemUtility::GetHeroIconURL("");
}

// --- level

int32_t HeroData::HeroMaxLevel() {
    const auto global = config::Global::Define();
    // With HeroLvParamA 2, HeroLvParamB 10 and account level 15, 40 is allowed, or the table's
    // highest level if that is lower. The 64-bit product can't overflow before the minimum is
    // taken.
    const int64_t allowed =
        global->HeroLvParamB + int64_t{CharacterController::Instance().CharacterLv()} * global->HeroLvParamA;
    return static_cast<int32_t>(std::min<int64_t>(allowed, TotalMaxLevel()));
}

int32_t HeroData::TotalMaxLevel() {
    int32_t level = 0;
    for (const config::HeroGrowDefine& row : config::DataTableManager::Instance().ConfigData()->HeroGrow)
        level = std::max(level, row.Level);
    return level;
}

// --- what the hero wears

Ref<Weapon> HeroData::CurEquippedWeapon() const {
    // Once a lookup has succeeded, hasOwnedWeapon_ stays true. A later failure then means that the
    // weapon is gone and gives null, instead of bringing the initial weapon back.
    const Ref<Weapon> owned = IsActivated() ? WeaponController::Instance().GetWeaponByUid(weaponUID_).Get() : nullptr;
    if (owned) hasOwnedWeapon_ = true;
    return hasOwnedWeapon_ ? owned : MakeInitialWeapon();
}

Ref<Weapon> HeroData::MakeInitialWeapon() const {
    const auto row =
        config::DataTableManager::Instance().ConfigData()->GetWeaponBaseByID(heroDefine_->InitialWearWeaponID);
    if (!row) return nullptr;
    // The copy carries the hero's present weapon id, -1 while locked, and isn't stored: changes
    // made to it are lost with it.
    return Make<Weapon>(row->WeaponID, weaponUID_, heroDefine_->InitialWeaponLv, row->AscendID, 0, false, false);
}

void HeroData::SetCurEquippedWeapon(const Weapon* weapon) {
    if (!weapon) return;
    if (!heroDefine_->WearWeaponType.Contains(weapon->WeaponType()))
        return EngineLog::Error("英雄想穿戴不符合类型的武器");
    weaponUID_ = weapon->UID;
    hasOwnedWeapon_ = true;
    // Comes after both fields are set, so that listeners who ask for the weapon get the new one.
    EventDispatcher::TriggerEvent(EventDef::OnHeroWeaponChange);
}

int64_t HeroData::GetStoneUID(config::SkillStoneType type) const {
    return stoneUIDs_[StoneSlotIndex(type)];
}

void HeroData::SetStoneUID(config::SkillStoneType type, int64_t uid) {
    stoneUIDs_[StoneSlotIndex(type)] = uid;
}

Maybe<SkillStone> HeroData::GetEquippedSkillStoneByType(config::SkillStoneType type) const {
    const int64_t uid = GetStoneUID(type);
    return uid == 0 ? nullptr : SkillStoneController::Instance().GetSkillStone(uid);
}

bool HeroData::HasEquippedStone(int64_t uid) const {
    // Empty slots hold 0, so without the first test the id 0 would count as worn.
    return uid != 0 && std::ranges::count(stoneUIDs_, uid) > 0;
}

std::vector<Ref<SkillStone>> HeroData::GetSkillStones() const {
    std::vector<Ref<SkillStone>> stones;
    // Empty slots are skipped, so a position in the result doesn't tell the slot.
    for (const config::SkillStoneType slot : StoneSlots)
        if (const Maybe<SkillStone> stone = GetEquippedSkillStoneByType(slot)) stones.emplace_back(stone.Get());
    return stones;
}

std::vector<Ref<EquipData>> HeroData::Equipments() const {
    return EquipmentController::Instance().GetWearAllEquip(ID);
}

// --- talents

bool HeroData::HasActivableTalent() const {
    TalentSetData->RefreshAllState();
    return std::ranges::any_of(TalentSetData->NodeDataList(), &TalentNodeData::CanActivateNow);
}

int32_t HeroData::ActiveTalentNum() const {
    return TalentSetData->ActivatedCount();
}

int32_t HeroData::GetCostFodderActiveTalentNode() const {
    // Counts nodes, not the fodder spent: a node that cost 30 pieces adds 1.
    const auto counts = [](const TalentNodeData* node) { return node->IsActivatedTalent() && node->IsCostFodder(); };
    return static_cast<int32_t>(std::ranges::count_if(TalentSetData->NodeDataList(), counts));
}

// --- idle production

// The row of exactly this level and awakening, or else the last that the hero has reached.
double HeroData::GetAfkAddRate() const {
    const auto awakenings = static_cast<int32_t>(AwakenedList.size());
    float reached = 0;
    bool isBeyondLevel = false;
    for (const config::AfkRateDefine& row : config::DataTableManager::Instance().ConfigData()->AfkRate) {
        if (row.Type != config::AfkTeamType::Hero) continue;
        if (row.Level == Level && row.AscendID == awakenings) return AsDecimal(row.RewardRate);
        // Stays true from the first row above the hero's level, so the fallback relies on rows in
        // ascending order. For level 15 with 2 awakenings, rows (10, 0), (10, 1) and (20, 0) give
        // the rate of (10, 1). An exact match further down would still win.
        isBeyondLevel |= row.Level > Level;
        if (!isBeyondLevel && row.AscendID <= awakenings) reached = row.RewardRate;
    }
    return AsDecimal(reached);
}

} // namespace client
