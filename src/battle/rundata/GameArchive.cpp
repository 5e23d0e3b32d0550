#include "battle/rundata/GameArchive.h"

#include "base/EngineLog.h"
#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/BattleTrigger.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/CommonDef.h"
#include "battle/util/UniqueID.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RelicDefine.h"
#include "config/records/SkillCollectionDefine.h"
#include "config/records/TriggerDefine.h"

#include <algorithm>

namespace battle {

namespace {

template <class T>
std::vector<T> CopiesOf(const std::vector<Ref<T>>& records) {
    std::vector<T> copies;
    for (const Ref<T>& record : records) copies.push_back(*record);
    return copies;
}
template <class T>
std::vector<Ref<T>> ObjectsOf(const std::vector<T>& records) {
    std::vector<Ref<T>> objects;
    for (const T& record : records) objects.push_back(Make<T>(record));
    return objects;
}

// Copies the fields that heroes of runs and of snapshots share.
void CopyHero(auto& to, const auto& from) {
    to.HeroID = from.HeroID;
    to.HeroTrialID = from.HeroTrialID;
    to.Level = from.Level;
    to.EquipedMainWeaponID = from.EquipedMainWeaponID;
    to.EquipedSmashStoneID = from.EquipedSmashStoneID;
    to.EquipedSpecialStoneID = from.EquipedSpecialStoneID;
    to.EquipedAmuletStoneID = from.EquipedAmuletStoneID;
    to.TrophyHeroType = from.TrophyHeroType;
    to.Status = from.Status;
    to.BattleData = from.BattleData;
    to.AwakenID = from.AwakenID;
    to.TalentID = from.TalentID;
    to.Weapons = from.Weapons;
    to.SmashStones = from.SmashStones;
    to.SpecialStones = from.SpecialStones;
    to.AmuletStones = from.AmuletStones;
    to.Equips = from.Equips;
}

BattleHero SaveHero(const HeroProto& hero) {
    BattleHero saved;
    CopyHero(saved, hero);
    saved.EquipedHeroSkinID = hero.EquipedSkinID;
    for (const auto& [slot, skill] : hero.Skills)
        saved.Skills.push_back({slot, skill->Cfg ? skill->Cfg->ID : 0, skill->ShopWeaponLevel, skill->EnchantTimes,
                                skill->ResetTimes, skill->Affixs});
    return saved;
}

Ref<HeroProto> LoadHero(const BattleHero& saved) {
    Ref<HeroProto> hero = Make<HeroProto>();
    CopyHero(*hero, saved);
    hero->EquipedSkinID = saved.EquipedHeroSkinID;
    for (const BattleSkill& one : saved.Skills) {
        const Ref<SkillProto> skill = Make<SkillProto>();
        skill->Slot = one.Slot;
        skill->Cfg = ConfigData().GetSkillCollectionByID(one.ID);
        skill->ShopWeaponLevel = one.ShopLevel;
        skill->EnchantTimes = one.EnchantTimes;
        skill->ResetTimes = one.ResetTimes;
        skill->Affixs = one.Affixs;
        hero->Skills[one.Slot] = skill;
    }
    return hero;
}

BattleRelic SaveRelic(const RelicProto& relic) {
    return {.ID = relic.Cfg() ? relic.Cfg()->ID : 0,
            .Level = relic.Level,
            .AttType = static_cast<int32_t>(relic.Attribute),
            .AttValue = relic.AttributeParam.ToInt(),
            .AttRawValue = relic.AttributeParam.raw,
            .Correction = relic.Correction};
}

Ref<RelicProto> LoadRelic(const BattleRelic& saved) {
    Ref<RelicProto> relic = Make<RelicProto>();
    relic->Level = saved.Level;
    relic->SetCfg(ConfigData().GetRelicByID(saved.ID));
    relic->Attribute = static_cast<Attribute>(saved.AttType);
    relic->AttributeParam = saved.AttRawValue ? FP::FromRaw(*saved.AttRawValue) : FP(saved.AttValue);
    relic->Correction = saved.Correction;
    return relic;
}

// The ghost isn't in the run's list of heroes.
bool HasCurrentHero(const RGPlayer& player, int32_t heroID) {
    const Maybe<const GlobalDefine> global = Global::Define();
    return (global && global->GhostHeroID == heroID) ||
           std::ranges::any_of(player.Heros, [=](const Ref<HeroProto>& hero) { return hero->HeroID == heroID; });
}

// Snapshots may come from another version or another player, so entries that the tables don't contain are skipped.
bool IsKnown(bool hasRecord, const char* kind, int32_t id) {
    if (!hasRecord) EngineLog::Error(Format("A snapshot has the unknown {0} {1}: it is left out.", kind, id));
    return hasRecord;
}
std::vector<PropertyEffect> KnownOf(const std::vector<PropertyEffect>& effects) {
    std::vector<PropertyEffect> known;
    for (const PropertyEffect& effect : effects)
        if (IsKnown(IsNamed(effect.Type) && IsNamed(effect.Pos), "attribute", static_cast<int32_t>(effect.Type)))
            known.push_back(effect);
    return known;
}

} // namespace

Ref<BreakPoint> GameArchive::GenArchive(BreakPointType type, PlayerCreature* of) {
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    const Maybe<PlayerCreature> player = of || !creatures ? Maybe(of) : creatures->MyOwnPlayer();
    if (!level || !level->Mode || !player || !player->client) return nullptr;
    const Room& room = *level->room;
    const RGPlayer& client = *player->client;

    BasicData basic;
    // A hero without life who isn't dead yet is offered a relay or revival again, even if the last monster fell too.
    const bool mayReturn =
        (type == BreakPointType::Default || type == BreakPointType::OpenDoor) && player->IsReturnOffered();
    basic.IsDead = player->IsDead() && type != BreakPointType::Pass && !mayReturn;
    basic.RandomSeed = level->Mode->Seed;
    basic.Sequence = UniqueID::GetSequence();
    basic.EndLocation =
        EndLocationOf(type, player->IsDead(), room.IsCurrentRoomPasssed(), room.location, room.PrevLocation());
    const GeneralProperty& property = *player->BaseProperty();
    const bool hasQuit = player->DeadReason() == PlayerDeadReason::Quit;
    basic.Fixed_CurHP = (hasQuit ? player->SavedCurHP() : property.CurHP()).raw;
    basic.Fixed_MaxHP = property.RealMaxHP().raw;
    basic.Fixed_CurPower = player->playerSkill->Power().raw;
    basic.CurRage = property.CurAnger().ToInt();
    basic.RevivalCount = client.RevivalCount;
    basic.RelayCount = client.RelayCount;
    basic.RescueCount = client.RescueCount;
    basic.IsBattleDataInitialized = true;
    basic.NpcQuestFailed = room.QuestFailed();
    basic.QuestID = room.NpcQuestID();
    basic.InfiniteModeFloor = room.GetInfiniteFloorByLocation(basic.EndLocation);
    player->UpdateHeroStatus();
    if (const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>()) {
        basic.ExtraMonsterCounter = racing->GetExtraMonsterCounter();
        basic.Cycles = racing->GetCycles();
    }

    std::vector<BattleBuffState> buffs;
    if (const Maybe<BuffSubSystem> system = GameSystemManager::Get<BuffSubSystem>())
        for (const Buff* buff : system->GetBuffList(player->ID))
            if (!buff->destroyed && buff->Duration() == CommonDef::BUFF_MAX_DURATION)
                buffs.push_back({buff->DataID(), buff->RemainingTime().ToInt()});
    std::vector<BattleTriggerState> triggers;
    for (const BattleTrigger* trigger : player->GetTriggers())
        triggers.push_back({.TriggerID = trigger->config->ID,
                            .TriggerCount = trigger->IsCounted() ? trigger->triggeredCount : 0,
                            .SourceType = trigger->sourceType,
                            .SourceUniqueID = trigger->sourceUniqueID,
                            .HeroID = trigger->sourceType == TriggerSourceType::Relic ? 0 : client.HeroID,
                            .Fixed_Timer = trigger->Timer().raw});
    return GenerateBreakPoint(*RGDataManager::Instance().RGData, std::move(basic), std::move(buffs),
                              std::move(triggers), &client);
}

RoomTopologyLocation GameArchive::EndLocationOf(BreakPointType type, bool isPlayerDead, bool isRoomPassed,
                                                const RoomTopologyLocation& room,
                                                const RoomTopologyLocation& roomBefore) {
    if (type == BreakPointType::Pass) return room;
    if (isPlayerDead || type == BreakPointType::Dead || type == BreakPointType::Resurgence)
        return isRoomPassed ? room : roomBefore;
    if (!IsNamed(type)) return {0, 0, 0, 0};
    // A run is saved when it begins; an endless one also at the start of each later loop.
    const bool isLoopStart = room.IsInMainPath() && room.mainPathFloorIndex <= 0;
    return isLoopStart && !isRoomPassed ? RoomTopologyLocation{room.Cycle, -1, 0, 0} : room;
}

Ref<BreakPoint> GameArchive::GenerateBreakPoint(const RGData& run, BasicData basic, std::vector<BattleBuffState> buffs,
                                                std::vector<BattleTriggerState> triggers, const RGPlayer* of) {
    const Maybe<const RGPlayer> player = of ? of : run.MyOwnPlayer().Get();
    basic.LevelConstData = run.LevelConstData;
    basic.PlayerConstData = player->ConstData;
    basic.SumChallengeValue = run.SumChallengeValue;
    basic.InfiniteCounter = run.InfiniteCounter;
    basic.HeroID = player->HeroID;
    basic.AdventureWithDice = player->AdventureWithDice;
    basic.AttachedBuffs = player->AttachedBuffs;
    basic.ClosedRifts = run.ClosedRifts;
    basic.PartnerCount = run.PartnerCount();

    Ref<BreakPoint> snapshot = Make<BreakPoint>();
    snapshot->InitSequence = UniqueID::InitSequence();
    snapshot->KeyData = player->KeyData;
    snapshot->Basic = std::move(basic);
    for (const Ref<RelicProto>& relic : player->Relics) snapshot->Bag.Relics.push_back(SaveRelic(*relic));
    for (const auto& [token, amount] : player->Inventory.Tokens())
        if (amount != 0)
            snapshot->Bag.StuffList.push_back(
                {.Type = GoodsType::Token, .ID = static_cast<int32_t>(token), .Num = amount});
    for (const Ref<HeroProto>& hero : player->Heros) snapshot->Heros.push_back(SaveHero(*hero));
    snapshot->Retinues = CopiesOf(player->Retinues);
    snapshot->Npcs = CopiesOf(player->Npcs);
    for (NPCProto& npc : snapshot->Npcs) npc.NotExtendProp = false;
    snapshot->BuffStates = std::move(buffs);
    snapshot->TriggerStates = std::move(triggers);
    snapshot->CountedAffixes = CopiesOf(player->CountedAffixes);
    snapshot->RelicCards = player->OwnCards;
    snapshot->Skins = player->OwnSkins;
    snapshot->GlobalTalent = player->GlobalTalent;
    snapshot->UnlockedMainlineLevelID = player->UnlockedMainlineLevelID;
    snapshot->Challenges = run.Challenges;
    snapshot->ChallengesPool = run.ChallengesPool;
    snapshot->MonsterPropertyAdditions = run.MonsterPropertyAdditions;
    snapshot->StartCostAdditions = run.StartCostAdditions;
    snapshot->CostSumAdditions = run.CostSumAdditions;
    snapshot->TokenNumAdditions = run.TokenNumAdditions;
    snapshot->CommonExternalPropertyAdditions = player->CommonExternalPropertyAdditions;
    return snapshot;
}

Ref<RGData> GameArchive::GeneratePlayer(const BreakPoint& snapshot) {
    const BasicData& basic = snapshot.Basic;
    Ref<RGData> run = Make<RGData>();
    run->LevelConstData = basic.LevelConstData;
    run->SumChallengeValue = basic.SumChallengeValue;
    run->InfiniteCounter = basic.InfiniteCounter;
    run->ClosedRifts = basic.ClosedRifts;
    run->Challenges = snapshot.Challenges;
    run->ChallengesPool = snapshot.ChallengesPool;
    run->MonsterPropertyAdditions = KnownOf(snapshot.MonsterPropertyAdditions);
    run->StartCostAdditions = KnownOf(snapshot.StartCostAdditions);
    run->CostSumAdditions = KnownOf(snapshot.CostSumAdditions);
    run->TokenNumAdditions = KnownOf(snapshot.TokenNumAdditions);

    const Ref<RGPlayer> player = Make<RGPlayer>();
    run->Players.push_back(player);
    player->KeyData = snapshot.KeyData;
    player->ConstData = basic.PlayerConstData;
    player->RevivalCount = basic.RevivalCount;
    player->RelayCount = basic.RelayCount;
    player->RescueCount = basic.RescueCount;
    player->AdventureWithDice = basic.AdventureWithDice;
    for (const int32_t buff : basic.AttachedBuffs) player->RecordBuff(buff);
    player->Retinues = ObjectsOf(snapshot.Retinues);
    for (const BattleHero& hero : snapshot.Heros)
        if (IsKnown(bool(ConfigData().GetHeroByID(hero.HeroID)), "hero", hero.HeroID))
            player->Heros.push_back(LoadHero(hero));
    if (!HasCurrentHero(*player, basic.HeroID)) {
        EngineLog::Error("A snapshot can't be continued: its hero " + std::to_string(basic.HeroID) + " isn't in it.");
        return nullptr;
    }
    for (const BattleRelic& relic : snapshot.Bag.Relics)
        if (IsKnown(bool(ConfigData().GetRelicByID(relic.ID)), "relic", relic.ID) &&
            IsKnown(IsNamed(static_cast<Attribute>(relic.AttType)) && IsNamed(relic.Correction), "attribute",
                    relic.AttType))
            player->Relics.push_back(LoadRelic(relic));
    for (const StuffProto& stuff : snapshot.Bag.StuffList)
        if (stuff.Type == GoodsType::Token) player->Inventory.SetToken(static_cast<Token>(stuff.ID), stuff.Num);
    player->Npcs = ObjectsOf(snapshot.Npcs);
    player->CountedAffixes = ObjectsOf(snapshot.CountedAffixes);
    player->OwnCards = snapshot.RelicCards;
    player->OwnSkins = snapshot.Skins;
    player->GlobalTalent = snapshot.GlobalTalent;
    player->UnlockedMainlineLevelID = snapshot.UnlockedMainlineLevelID;
    player->CommonExternalPropertyAdditions = KnownOf(snapshot.CommonExternalPropertyAdditions);
    // Select the previous hero, even if it is dead.
    player->SwitchHero(basic.HeroID, true);
    return run;
}

} // namespace battle
