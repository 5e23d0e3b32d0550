// The data of a player in a run. The player's creature is created from it, and saves its state here.
#pragma once

#include "base/Object.h"
#include "battle/config/PropertyEffect.h"
#include "battle/rundata/BattleKeyData.h"
#include "battle/rundata/CountedAffixeProto.h"
#include "battle/rundata/HeroProto.h"
#include "battle/rundata/Inventory.h"
#include "battle/rundata/NPCProto.h"
#include "battle/rundata/PlayerConstData.h"
#include "battle/rundata/RelicProto.h"
#include "battle/rundata/RetinueProto.h"

#include <map>
#include <vector>

namespace battle {

class RGPlayer final : public Object {
public:
    int32_t HeroID = 0; // of the fighting hero or the ghost
    int32_t PlayerIndex = 0;
    int32_t RevivalCount = 0;
    int32_t RelayCount = 0;
    int32_t RescueCount = 0;
    int32_t FinalRoomRechallengeCount = 0;
    bool AdventureWithDice = false; // the player has gained dice
    bool ControlByAI = false;
    bool IsPartner = false;    // a computer player that fights along, and that nothing waits for
    bool IsTeamMember = false; // another hero of player 0, fighting alongside
    BattleKeyData KeyData;
    PlayerConstData ConstData;
    std::vector<int32_t> OwnCards;
    std::vector<int32_t> OwnSkins;
    std::vector<int32_t> GlobalTalent;
    std::vector<int32_t> UnlockedMainlineLevelID;
    std::vector<Ref<HeroProto>> Heros;
    std::vector<Ref<RetinueProto>> Retinues; // the first one fights
    std::vector<Ref<RelicProto>> Relics;
    std::vector<PropertyEffect> CommonExternalPropertyAdditions; // of the account, for all heroes
    std::vector<int32_t> AttachedBuffs;                          // distinct
    battle::Inventory Inventory{this};
    std::vector<Ref<NPCProto>> Npcs;
    std::vector<Ref<CountedAffixeProto>> CountedAffixes;
    Ref<HeroProto> CurrentHero; // not in Heros while the player is a ghost

    bool IsMe() const;

    void InitHeros(std::vector<Ref<HeroProto>> heros);
    // Returns false if the hero is already fighting, doesn't exist or is dead.
    bool SwitchHero(int32_t heroID, bool ignoreDeadStatus);
    void SwitchToGhost();
    void SwitchToDeadGhost();
    void DropHerosExceptCurrent();
    void ReviveHero(int32_t heroID);

    bool HasHerosRelaying() const;
    bool IsHeroDead(int32_t heroID) const { return GetHeroStatus(heroID) == HeroStatus::Dead; }
    HeroStatus GetHeroStatus(int32_t heroID) const;
    Maybe<HeroProto> GetHeroWithType(TrophyHeroType type) const;
    bool IsHeroSurvive(TrophyHeroType type) const;

    void AttachRelic(Ref<RelicProto> relic);
    void DetachRelic(const RelicProto* relic);
    void AttachCountedAffixe(Ref<CountedAffixeProto> affixe, bool riseEvent);
    void DetachCountedAffixe(const CountedAffixeProto* affixe);
    void AttachWeapon(Ref<SkillProto> skill);
    void AddNpc(Ref<NPCProto> npc, bool riseEvent);
    void RemoveNpc(const NPCProto* npc);
    bool ContainsNpc(const NPCProto* npc) const;
    void RecordBuff(int32_t buffDataID);
    void ReviveRetinue();

    bool HasMainWeapon() const;
    Ref<SkillProto> GetSkill(SkillSlot slot) const;
    bool IsSkillAvailable(SkillSlot slot) const;
    const std::map<SkillSlot, Ref<SkillProto>>* GetSkills() const;

    int32_t GetCurrentHeroWeaponStrengthenLv() const;
    int32_t GetCurrentHeroSmashStoneStrengthenLv() const;
    int32_t GetCurrentHeroSpecialStoneStrengthenLv() const;
    int32_t GetCurrentHeroAmuletStoneStrengthenLv() const;
    OrderedMap<int32_t, int32_t> GetCurrentHeroEquipStrengthenLv() const; // by equipment part

    void PrintHeros() const;

private:
    Maybe<HeroProto> FindHero(int32_t heroID) const;
    void BecomeGhost(HeroStatus status);
};

} // namespace battle
