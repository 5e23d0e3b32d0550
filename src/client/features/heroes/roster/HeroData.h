// The client's record of one hero. There is one for every hero of the table; those that the player doesn't own are
// locked. The server's next record of the hero replaces it, so keep the id rather than the object.
#pragma once

#include "client/features/items/stuff/IconStuff.h"
#include "config/enums/EquipType.h"
#include "config/enums/SkillStoneType.h"

#include <array>
#include <vector>

namespace config {
struct HeroDefine;
struct RoleDefine;
} // namespace config
namespace protocol {
struct Hero;
}

namespace client {

class EquipData;
class HeroSkin;
class SkillStone;
class TalentSetData;
class Weapon;

enum class HeroActiveState : int32_t { Inactivated, Activated, Fight };
BASE_ENUM(HeroActiveState, Inactivated, Activated, Fight)

class HeroData final : public IconStuff {
public:
    static constexpr std::array StoneSlots{config::SkillStoneType::Smash, config::SkillStoneType::Special,
                                           config::SkillStoneType::Amulet};
    static constexpr std::array GearSlots{config::EquipType::Helmet, config::EquipType::Chest, config::EquipType::Boots,
                                          config::EquipType::Gloves};

    // An owned hero.
    explicit HeroData(const protocol::Hero& hero);
    // A locked one.
    explicit HeroData(int32_t heroID);
    ~HeroData() override;

    int32_t Level = 0;  // 0 while locked
    int32_t CurExp = 0; // within the level
    int32_t AccConsumeHeroExpCostFodderNum = 0;
    HeroActiveState ActiveState = HeroActiveState::Inactivated;
    std::vector<int32_t> AwakenedList; // HeroAwaken ids, in order
    int32_t CurrentSkinID = 0;
    Ref<client::TalentSetData> TalentSetData;

    Maybe<const config::HeroDefine> HeroCfg() const { return heroDefine_; }
    Maybe<const config::RoleDefine> HeroRoleCfg() const { return roleDefine_; }
    bool IsActivated() const { return ActiveState != HeroActiveState::Inactivated; }
    Maybe<HeroSkin> CurrentSkin() const;

    // --- level

    // The cap that the account level allows.
    static int32_t HeroMaxLevel();
    // The highest level of the table.
    static int32_t TotalMaxLevel();
    bool IsCurrentMaxLevel() const { return Level == HeroMaxLevel(); }
    bool IsTotalMaxLevel() const { return Level >= TotalMaxLevel(); }

    // --- what the hero wears

    // -1 while locked.
    int64_t CurEquippedWeaponUID() const { return weaponUID_; }
    // A hero who never had an owned weapon shows a new copy of the initial one. Null once the worn weapon is lost.
    Ref<Weapon> CurEquippedWeapon() const;
    // Ignores null and weapons that the hero can't wield.
    void SetCurEquippedWeapon(const Weapon* weapon);

    // 0 for an empty slot. These throw for a value that is no slot.
    int64_t GetStoneUID(config::SkillStoneType type) const;
    void SetStoneUID(config::SkillStoneType type, int64_t uid);
    Maybe<SkillStone> GetEquippedSkillStoneByType(config::SkillStoneType type) const;
    int64_t SmashStoneUID() const { return GetStoneUID(config::SkillStoneType::Smash); }
    int64_t SpecialStoneUID() const { return GetStoneUID(config::SkillStoneType::Special); }
    int64_t AmuletStoneUID() const { return GetStoneUID(config::SkillStoneType::Amulet); }
    bool HasEquippedStone(int64_t uid) const;
    std::vector<Ref<SkillStone>> GetSkillStones() const;
    std::vector<Ref<EquipData>> Equipments() const;

    // --- talents

    // Refreshes the tree's states first.
    bool HasActivableTalent() const;
    int32_t ActiveTalentNum() const;
    int32_t GetCostFodderActiveTalentNode() const;
    // Ascending.
    const std::vector<int32_t>& TalentSetAllNeedFodderID() const { return talentFodderIDs_; }

    // --- idle production

    bool Dispatching() const { return afkSlotID_ != 0; }
    int32_t AfkSlotID() const { return afkSlotID_; }
    void Dispatch(int32_t slotID) { afkSlotID_ = slotID; }
    void Recall() { afkSlotID_ = 0; }
    // 0 if no row of AfkRate applies.
    double GetAfkAddRate() const;

    std::string Name() const override;
    std::string Describe() const override;
    config::Quality Quality() const override { return config::Quality::Epic; }
    std::string Icon(IconType iconType) const override;
    std::string PreviewSourceName() const override { return {}; }
    bool IsConfigured() const override { return heroDefine_ && roleDefine_; }

private:
    HeroData(int32_t heroID, const std::vector<int32_t>& activatedTalents);
    Ref<Weapon> MakeInitialWeapon() const;

    Maybe<const config::HeroDefine> heroDefine_;
    Maybe<const config::RoleDefine> roleDefine_;
    int64_t weaponUID_ = -1;
    mutable bool hasOwnedWeapon_ = false; // the weapon of that id was among the player's
    std::array<int64_t, StoneSlots.size()> stoneUIDs_{};
    std::vector<int32_t> talentFodderIDs_;
    int32_t afkSlotID_ = 0;
};

} // namespace client
