// Buffs as text, for debug panels.
#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "config/enums/MonsterRank.h"
#include "config/records/RoleDefine.h"

#include <algorithm>

namespace battle {

namespace {

bool PassesFilter(const std::vector<int32_t>& filter, int32_t id) {
    return filter.empty() || std::ranges::find(filter, id) != filter.end();
}

std::string TimeLeft(const Buff& buff) {
    return buff.IsPermanent() ? "剩余:MAX" : Format("剩余:{0:f1}", buff.RemainingTime().ToFloat());
}

using Counts = OrderedMap<int32_t, int32_t>;

// Counts the buffs of each kind.
template <class Filter>
Counts Count(const SparkList<Buff>& buffs, Filter isWanted) {
    Counts counts;
    for (const Buff* buff : buffs)
        if (isWanted(*buff)) counts[buff->DataID()]++;
    return counts;
}
bool IsLiving(const Buff& buff) {
    return !buff.destroyed;
}

} // namespace

void BuffSubSystem::GetDebugStr(std::string& text, const std::vector<int32_t>& filter, bool collapse) const {
    const Maybe<PlayerCreature> me = GameSystemManager::Get<CreatureSubSystem>()->MyOwnPlayer();
    if (!me) return;
    const auto isWanted = [&](const Buff& buff) { return PassesFilter(filter, buff.DataID()); };
    const List& buffs = GetBuffList(me->ID);
    if (collapse) {
        for (const auto& [id, count] : Count(buffs, isWanted)) text += Format("ID:{0} 层数:{1}\n", id, count);
        return;
    }
    for (const Buff* buff : buffs)
        if (isWanted(*buff))
            text += Format("{0} \t{1} \t{2}\n", buff->DataID(), buff->BuffConfig().name, TimeLeft(*buff));
}

void BuffSubSystem::GetCreatureBuffStr(int32_t creatureID, std::string& text, bool brief) const {
    const List& buffs = GetBuffList(creatureID);
    if (brief) {
        for (const auto& [id, count] : Count(buffs, IsLiving))
            text += Format("{0}\t {1} \t层数:{2}\n", creatureID, id, count);
        return;
    }
    for (const Buff* buff : buffs)
        if (IsLiving(*buff)) text += Format("{0}\t{1} \t{2}\n", creatureID, buff->DataID(), TimeLeft(*buff));
}

void BuffSubSystem::GetCreatureBuffStr1(int32_t creatureID, std::string& text, bool brief) const {
    const List& buffs = GetBuffList(creatureID);
    if (brief) {
        for (const auto& [id, count] : Count(buffs, IsLiving)) text += Format("BuffID:{0} \t层数:{1}\n", id, count);
        return;
    }
    for (const Buff* buff : buffs)
        if (IsLiving(*buff)) text += Format("BuffID:{0} \t{1}\n", buff->DataID(), TimeLeft(*buff));
}

void BuffSubSystem::GetDebugStr1(std::string& text, int32_t typeFilter, const std::vector<int32_t>& cidFilter,
                                 bool brief) const {
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    if (typeFilter == 0) {
        const Maybe<PlayerCreature> me = creatures->MyOwnPlayer();
        if (me && PassesFilter(cidFilter, me->ID)) GetCreatureBuffStr(me->ID, text, brief);
        return;
    }
    for (const CreatureMap* side :
         {&creatures->OwnSideCreatures0(), &creatures->OwnSideCreatures1(), &creatures->MonsterCreatures()})
        for (const BattleCreature* creature : *side)
            if (creature->externalCfg && static_cast<int32_t>(creature->externalCfg->Rank) + 1 == typeFilter &&
                PassesFilter(cidFilter, creature->ID))
                GetCreatureBuffStr(creature->ID, text, brief);
}

void BuffSubSystem::GetCountDebugStr(std::string& text) const {
    size_t count = 0;
    ForEachList([&](int32_t, const List& buffs) { count += buffs.size(); });
    text += Format("Buff数量: {0}\n", count);
}

} // namespace battle
