// The player's heroes: who is owned and who fights, their levels and awakenings, their skins and skill stones.
// Questions about an unknown hero are answered with false, 0 or nothing. Callbacks run on success only.
#pragma once

#include "base/Delegate.h"
#include "battle/config/PropertyEffect.h"
#include "client/features/heroes/roster/HeroModel.h"
#include "client/features/heroes/roster/HeroScreenVisits.h"
#include "client/features/heroes/roster/SkillData.h"
#include "client/services/Requests.h"
#include "config/AttributeColumns.h"
#include "config/enums/EquipType.h"
#include "config/enums/ItemChangeReason.h"
#include "framework/mvc/BaseController.h"

#include <functional>
#include <optional>
#include <vector>

namespace client {

enum class HeroWndTab : int32_t { Ability, Equip, Improve };

class HeroController final : public BaseController<HeroController>, public HeroScreenVisits {
public:
    // The hero of a trial fight, or 0, and the tab that it was started from: the hall goes back there afterwards.
    int32_t TestFightHeroID = 0;
    HeroWndTab TestFightHeroTab = HeroWndTab::Ability;

    // --- the roster: HeroController.cpp

    void InitByHeroData(const protocol::HeroData& data);
    void SyncHeroData(const protocol::Hero& hero) { model_->SyncHero(hero); }
    // Clears the "new" marks of what the first heroes wear.
    void HandleNewPlayer();

    const OrderedMap<int32_t, Ref<HeroData>>& HeroIDToDataDic() const { return model_->HeroDataList; }
    // Logs a warning for an unknown id; TryGetHeroData doesn't.
    Maybe<HeroData> GetHeroData(int32_t heroID) const;
    Maybe<HeroData> TryGetHeroData(int32_t heroID) const { return model_->HeroDataList.GetOr(heroID).Get(); }
    Maybe<HeroData> GetStarterHero() const { return GetHeroData(1); }
    int32_t FirstHeroId() const { return model_->FirstHeroId; }
    void SetFirstHeroId(int32_t heroID) { model_->FirstHeroId = heroID; }
    static Maybe<const config::RoleDefine> GetRoleCfgByHeroID(int32_t heroID);
    // The player's weapons that the hero can wield, type by type.
    std::vector<Ref<Weapon>> GetWeaponsByHero(int32_t heroID) const;
    // The owned hero who wears the item, or null.
    Maybe<HeroData> GetWeaponWearer(int64_t weaponUID) const;
    Maybe<HeroData> GetStoneWearer(int64_t stoneUID) const;
    int32_t GetActiveHeroNum() const;
    float GetTotalHeroRating() const;

    // The hero that the hero views show, and the one before.
    Maybe<HeroData> CurSelectedHeroData() const {
        return curSelectedHeroID_ == 0 ? nullptr : GetHeroData(curSelectedHeroID_);
    }
    Maybe<HeroData> PreSelectedHeroData() const { return GetHeroData(preSelectedHeroID_); }
    void SetCurSelectedHero(int32_t heroID);

    // 0 and null if the server named no owned hero.
    int32_t FightHeroID() const { return fightHeroID_; }
    Maybe<HeroData> GetFightHeroData() const { return TryGetHeroData(fightHeroID_); }
    // Of the fighting hero; 1 without one.
    int32_t HeroLevel() const;
    void RequestSwitchFightingHero(int32_t heroID, Action callback = {});
    void SwitchFightingHero(int32_t heroID);

    // Sends nothing unless HeroDataHelper::CanActivate holds.
    void RequestActivateHero(int32_t heroID);
    // Stores a granted hero. Returns true if that unlocked the hero.
    bool ActivateHero(HeroData* hero, config::ItemChangeReason reason);
    void ActivateHero(const protocol::Stuff& stuff);

    bool HasAnyHeroCanActivate() const;
    static bool HasAnyRetinueRedPoint();
    // An armour slot of the hero is empty, and the bag has a free piece for it.
    bool HasFreeEquip(int32_t heroID) const;
    static bool HasFreeEquipByType(const HeroData& hero, config::EquipType type);
    bool HasCanStrengthenEquip(int32_t heroID) const;

    // --- levels, awakenings and talents: HeroGrowth.cpp

    // The cap of the table; HeroData::HeroMaxLevel is that of the account level.
    int32_t GetMaxLevel(int32_t heroID) const;
    int32_t GetMaxLevel() const { return GetMaxLevel(curSelectedHeroID_); }
    bool IsMaxLevelByHeroID(int32_t heroID) const;
    bool CanUpgrade(int32_t heroID) const;
    bool EnoughForUpgrade(int32_t heroID) const { return CanUpgrade(heroID); }
    // The callback gets whether the level changed. The task, which may be dropped, returns whether the server accepted.
    Task<bool> RequestUpgradeHero(int32_t heroID, int32_t fodderID, int32_t num,
                                  std::function<void(bool)> callback = {});
    void UpgradeHero(int32_t heroID, int32_t level, int32_t exp);
    // Levels the hero up locally with experience that the server granted.
    void AddHeroExp(int32_t heroID, int32_t exp, config::ItemChangeReason reason);
    static int32_t GetDiffExp(int32_t level1, int32_t exp1, int32_t level2, int32_t exp2);
    // The attributes that a record has fields for, in the order of the enumeration.
    static OrderedMap<config::Attribute, float> GetPropertyAttributeFromDef(config::AttributeRecord record);

    void RequestBuyHeroExpFodder(int32_t heroID, int32_t fodderID, int32_t num, Action callback = {});
    void RequestReturnAllHeroExpCostFodder(int32_t heroID, std::function<void(const StuffData::Stuffs&)> callback = {});

    // Spends the cost once the server has accepted, and then calls back.
    void RequestAwakenHero(int32_t heroID, Action callback = {});
    // `index` counts the hero's awakenings from 0.
    bool IsUnlockAwakenID(int32_t heroID, int32_t index) const;
    bool IsActivatedAwakenID(int32_t heroID, int32_t index) const;
    bool CanAwaken(const HeroData& hero, int32_t index) const;
    std::vector<int32_t> GetAffixIDsFromAwaken(int32_t heroID) const;
    // The affixes that the awakenings of the other heroes give to every hero.
    std::vector<int32_t> GetAllHeroAffectAwakenAffixExcludeHeroID(int32_t excludeHeroID) const;

    bool IsTalentEntryUnlock(int32_t heroID) const;
    // These two don't refresh the tree's states. 1 if any talent can be activated and paid for.
    int32_t TalentRedShowIdx(int32_t heroID) const;
    // The first talent that can be activated can be paid for, and there are talent points.
    bool CanActivateHeroTalent(int32_t heroID) const;
    int32_t GetHeroTalentRemainPoint(int32_t heroID) const;
    void RefreshTalentAllState(int32_t heroID);
    std::vector<int32_t> GetActiveTalentAffixList(int32_t heroID) const;

    // --- skins and skill stones: HeroOutfit.cpp

    const OrderedMap<int32_t, Ref<HeroSkin>>& HeroSkins() const { return model_->HeroSkinDic; }
    Maybe<HeroSkin> GetHeroSkinBySkinID(int32_t skinID) const { return HeroSkins().GetOr(skinID).Get(); }
    // Owned or not; the default skin first.
    std::vector<Ref<HeroSkin>> GetSkinListByHeroID(int32_t heroID) const;
    bool HeroHasNewSkin(int32_t heroID) const;
    // True for every skin of this channel; HeroSkin::IsOwned looks at the count.
    bool IsSkinOwned(int32_t skinID) const { return HeroSkins().Contains(skinID); }
    void AddSkin(int32_t skinID, int32_t num);
    // The hero wears it once the server has agreed.
    void RequestSetHeroSkin(int32_t heroID, int32_t skinID);
    // Every owned skin counts, worn or not.
    std::vector<int32_t> GetActiveHeroSkinAffixesByHeroID(int32_t heroID) const;
    std::vector<battle::PropertyEffect> GetAllActiveHeroSkinProperty(int32_t heroID) const;

    static bool IsUnlockSmash();
    static bool IsUnlockSpecial();
    // False for amulets.
    static bool IsUnlockStoneType(config::SkillStoneType type);
    // The amulet slot always is; the others once they are unlocked and filled.
    static bool IsStoneSlotOpen(const HeroData& hero, config::SkillStoneType type);
    bool IsHeroUnlockSmash(int32_t heroID) const;
    bool IsHeroUnlockSpecial(int32_t heroID) const;
    // As smash or special stone.
    bool IsHeroEquipSkillStone(int32_t heroID, int64_t stoneUID) const;
    static std::vector<Ref<SkillStone>> GetHeroSkillStones(int32_t heroID, config::SkillStoneType type);
    static std::optional<SkillData> GetSkillDataBySkillStoneID(int64_t stoneUID);
    // A hero who wore the stone gets the one that it replaces.
    void RequestAttachSkillStone(int32_t heroID, int64_t stoneUID, Action callback = {});
    void HeroAttachSkillStone(int32_t heroID, int64_t stoneUID);

private:
    void OnModuleInitialize() override { model_ = GetModel<HeroModel>(); }
    void OnModuleUninitialize() override;
    void OnUnlockHeroCallback(const protocol::UnlockHeroS2C& reply, int32_t heroID);
    void ModifyHeroRelativeModel(HeroData& hero);
    void ReceiveUpgradeHero(const protocol::UpgradeHeroC2S& request, const protocol::UpgradeHeroS2C& reply,
                            const std::function<void(bool)>& callback);
    void ReceiveReturnedExpFodder(int32_t heroID, const protocol::RecycleHeroExpS2C& reply,
                                  const std::function<void(const StuffData::Stuffs&)>& callback);
    void OnAwakenHeroCallback(int32_t heroID, const Action& callback);

    Ref<HeroModel> model_ = Make<HeroModel>();
    int32_t fightHeroID_ = 0;
    int32_t curSelectedHeroID_ = 0;
    int32_t preSelectedHeroID_ = 0;
    Requests requests_;
};

} // namespace client
