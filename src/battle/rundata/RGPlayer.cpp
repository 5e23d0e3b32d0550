/*
 * Manages what a player owns in a run, above all which hero is fighting. HeroID, CurrentHero and
 * the Status of the heroes in Heros describe the same situation and have to change together, which
 * is the work of SwitchHero and BecomeGhost. Most other methods read or change CurrentHero, so
 * they act on whoever fights at that moment, including a ghost. Attachments are lists of shared
 * records that are removed by identity, and some of their changes raise an event for the client.
 */
#include "battle/rundata/RGPlayer.h"

#include "base/Logger.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameRisingEvent.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"

#include <algorithm>

namespace battle {

namespace {

int32_t GhostHeroID() {
    const Maybe<const GlobalDefine> global = Global::Define();
    return global ? global->GhostHeroID : 0;
}

// Compares addresses, not contents, so an equal copy doesn't match. The order of the rest is kept,
// and a record that isn't in the list is ignored.
template <class T>
void RemoveFirst(std::vector<Ref<T>>& list, const T* record) {
    const auto found = std::ranges::find_if(list, [record](const Ref<T>& one) { return one == record; });
    if (found != list.end()) list.erase(found);
}

void ReportNoHero() {
    GAME_ERROR("_currentHero cannot be null.");
}

// A missing record, such as an empty equipment slot, counts as level 0.
int32_t LevelOf(const auto& record) {
    return record ? record->StrengthenLv : 0;
}

} // namespace

bool RGPlayer::IsMe() const {
    // Until the own player has been located, this is true for the first player.
    return RGDataManager::Instance().MyOwnPlayer() == this;
}

void RGPlayer::InitHeros(std::vector<Ref<HeroProto>> heros) {
    Heros = std::move(heros);
    // Battle data from an earlier use of these records must not carry over.
    for (const Ref<HeroProto>& hero : Heros) hero->BattleData = HeroBattleData::Nothing;
}

bool RGPlayer::SwitchHero(int32_t heroID, bool ignoreDeadStatus) {
    // Compares only the id. A caller that replaced the record of a hero under the same id must
    // reset HeroID first, as BuildTrialHeroData does.
    if (heroID == HeroID) return false;
    if (heroID == GhostHeroID()) {
        SwitchToDeadGhost();
        return true;
    }
    // The Ref keeps the old record alive after CurrentHero is overwritten, which matters for a
    // ghost, since Heros doesn't hold it. It is null on the first switch.
    const Ref<HeroProto> before = CurrentHero;
    Ref<HeroProto> fighting; // another hero that is still fighting
    bool hasSwitched = false;
    // The loop doesn't stop at the wanted hero, because the one still fighting may come later in
    // the list. For example, with hero 11 in Battle and 12 in Substitution, switching to 12 puts
    // 12 in Battle and remembers 11, which becomes a substitute after the loop.
    for (const Ref<HeroProto>& hero : Heros) {
        if (hero->HeroID == heroID) {
            // Nothing has been changed at this point, so a refused switch leaves the player as it
            // was.
            if (hero->Status == HeroStatus::Dead && !ignoreDeadStatus) return false;
            HeroID = heroID;
            CurrentHero = hero;
            hero->Status = HeroStatus::Battle;
            hero->ExtendsSkillAffixes(before);
            hasSwitched = true;
        } else if (hero->Status == HeroStatus::Battle) {
            fighting = hero;
        }
    }
    // If the wanted hero wasn't found, the fighting one keeps its status.
    if (!hasSwitched || !fighting) return hasSwitched;
    fighting->Status = HeroStatus::Substitution;
    // Usually this is the same hero as before. They differ after a ghost, when before is the ghost
    // and the hero it stood in for may still be marked as fighting.
    CurrentHero->ExtendsSkillAffixes(fighting);
    return true;
}

void RGPlayer::SwitchToGhost() {
    BecomeGhost(HeroStatus::Battle);
}
void RGPlayer::SwitchToDeadGhost() {
    BecomeGhost(HeroStatus::Dead);
}
void RGPlayer::BecomeGhost(HeroStatus status) {
    HeroID = GhostHeroID();
    // The ghost gets a new record outside Heros, whose statuses stay untouched, so lookups by hero
    // id don't find it there.
    CurrentHero = Make<HeroProto>();
    CurrentHero->HeroID = HeroID;
    CurrentHero->Level = 1;
    CurrentHero->Status = status;
}

void RGPlayer::DropHerosExceptCurrent() {
    Heros.clear();
    if (CurrentHero) Heros.push_back(CurrentHero);
}

void RGPlayer::ReviveHero(int32_t heroID) {
    const Maybe<HeroProto> hero = FindHero(heroID);
    if (!hero) return;
    hero->BattleData.CurHP = -1;
    // The hero comes back as a substitute and doesn't enter the fight; SwitchHero then accepts it
    // again without ignoring death.
    hero->Status = HeroStatus::Substitution;
}

Maybe<HeroProto> RGPlayer::FindHero(int32_t heroID) const {
    for (const Ref<HeroProto>& hero : Heros)
        if (hero->HeroID == heroID) return hero.Get();
    return nullptr;
}

bool RGPlayer::HasHerosRelaying() const {
    return std::ranges::any_of(Heros, [](const Ref<HeroProto>& hero) {
        // Heroes that haven't appeared yet count as well as those that were swapped out.
        return hero->Status == HeroStatus::NotAppeared || hero->Status == HeroStatus::Substitution;
    });
}

HeroStatus RGPlayer::GetHeroStatus(int32_t heroID) const {
    const Maybe<HeroProto> hero = FindHero(heroID);
    // An unknown hero is reported as not appeared, so IsHeroDead is false for it.
    return hero ? hero->Status : HeroStatus::NotAppeared;
}

Maybe<HeroProto> RGPlayer::GetHeroWithType(TrophyHeroType type) const {
    for (const Ref<HeroProto>& hero : Heros)
        if (hero->TrophyHeroType == type) return hero.Get();
    return nullptr;
}

bool RGPlayer::IsHeroSurvive(TrophyHeroType type) const {
    const Maybe<HeroProto> hero = GetHeroWithType(type);
    return hero && hero->Status != HeroStatus::Dead;
}

void RGPlayer::AttachRelic(Ref<RelicProto> relic) {
    Relics.push_back(std::move(relic));
}
void RGPlayer::DetachRelic(const RelicProto* relic) {
    RemoveFirst(Relics, relic);
}

void RGPlayer::AttachCountedAffixe(Ref<CountedAffixeProto> affixe, bool riseEvent) {
    CountedAffixes.push_back(std::move(affixe));
    if (riseEvent) GameRisingEvent::RiseCountedAffixeChanged();
}
void RGPlayer::DetachCountedAffixe(const CountedAffixeProto* affixe) {
    RemoveFirst(CountedAffixes, affixe);
    // The event is raised even if nothing was removed.
    GameRisingEvent::RiseCountedAffixeChanged();
}

void RGPlayer::AttachWeapon(Ref<SkillProto> skill) {
    if (!CurrentHero) {
        ReportNoHero();
        return;
    }
    // Replaces whatever the slot held, and only for the current hero; after a switch the weapon
    // stays with the old one.
    CurrentHero->Skills[skill->Slot] = skill;
}

void RGPlayer::AddNpc(Ref<NPCProto> npc, bool riseEvent) {
    Npcs.push_back(std::move(npc));
    if (riseEvent) GameRisingEvent::RiseAttendantChanged();
}
void RGPlayer::RemoveNpc(const NPCProto* npc) {
    RemoveFirst(Npcs, npc);
    GameRisingEvent::RiseAttendantChanged();
}
bool RGPlayer::ContainsNpc(const NPCProto* npc) const {
    return std::ranges::any_of(Npcs, [npc](const Ref<NPCProto>& one) { return one == npc; });
}

void RGPlayer::RecordBuff(int32_t buffDataID) {
    if (std::ranges::find(AttachedBuffs, buffDataID) == AttachedBuffs.end()) AttachedBuffs.push_back(buffDataID);
}

void RGPlayer::ReviveRetinue() {
    // -1 is FULL_HP.
    if (!Retinues.empty()) Retinues[0]->Fixed_CurHP = -1;
}

bool RGPlayer::HasMainWeapon() const {
    // Tests only that the slot has an entry.
    return CurrentHero && CurrentHero->Skills.contains(SkillSlot::Attack);
}

Ref<SkillProto> RGPlayer::GetSkill(SkillSlot slot) const {
    if (CurrentHero) return CurrentHero->GetSkill(slot);
    ReportNoHero();
    return nullptr;
}

bool RGPlayer::IsSkillAvailable(SkillSlot slot) const {
    return CurrentHero && CurrentHero->IsSkillAvailable(slot);
}

const std::map<SkillSlot, Ref<SkillProto>>* RGPlayer::GetSkills() const {
    // The pointer leads into the current hero's own map, so fetch it again after a switch.
    if (CurrentHero) return &CurrentHero->Skills;
    ReportNoHero();
    return nullptr;
}

int32_t RGPlayer::GetCurrentHeroWeaponStrengthenLv() const {
    return CurrentHero ? LevelOf(CurrentHero->GetWeaponProto(CurrentHero->EquipedMainWeaponID)) : 0;
}
int32_t RGPlayer::GetCurrentHeroSmashStoneStrengthenLv() const {
    return CurrentHero ? LevelOf(CurrentHero->GetSmashStoneProto(CurrentHero->EquipedSmashStoneID)) : 0;
}
int32_t RGPlayer::GetCurrentHeroSpecialStoneStrengthenLv() const {
    return CurrentHero ? LevelOf(CurrentHero->GetSpecialStoneProto(CurrentHero->EquipedSpecialStoneID)) : 0;
}
int32_t RGPlayer::GetCurrentHeroAmuletStoneStrengthenLv() const {
    return CurrentHero ? LevelOf(CurrentHero->GetAmuletProto(CurrentHero->EquipedAmuletStoneID)) : 0;
}

OrderedMap<int32_t, int32_t> RGPlayer::GetCurrentHeroEquipStrengthenLv() const {
    OrderedMap<int32_t, int32_t> levels;
    if (CurrentHero)
        for (const EquipmentProto& equipment : CurrentHero->Equips)
            levels.TryAdd(equipment.Part, equipment.StrengthenLv);
    return levels;
}

void RGPlayer::PrintHeros() const {
    if (!Logger::Inst) return;
    // A ghost would be missing from the loop below, so the current hero is printed separately. A
    // normal hero therefore appears twice.
    if (CurrentHero) GAME_LOG("CurrentHero:\n{0}", *CurrentHero);
    for (const Ref<HeroProto>& hero : Heros) GAME_LOG("{0}", *hero);
}

} // namespace battle
