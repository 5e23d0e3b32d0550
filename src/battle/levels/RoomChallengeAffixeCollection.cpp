/*
 * Gathers the affixes of all current challenges into lists by rank, by role and for heroes, then
 * attaches the matching ones to creatures. Init must run before Serve, which finds nothing in
 * empty lists. Serve records what it attached to whom, and RemoveServedAffixes works through these
 * records to undo it.
 */
#include "battle/levels/RoomChallengeAffixeCollection.h"

#include "battle/combat/AffixeTable.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/TriggerSourceType.h"
#include "config/enums/MonsterRank.h"
#include "config/records/RoleDefine.h"
#include "config/records/RoomAffixesMonsterDefine.h"
#include "config/records/RoomChallengeDefine.h"

#include <utility>

namespace battle {

namespace {
// Duplicates are kept: an id that two sets share is attached twice and, as the record holds both
// entries, detached twice.
void Append(std::vector<int32_t>& list, const config::List<int32_t>& ids) {
    list.insert(list.end(), ids.begin(), ids.end());
}
} // namespace

RoomChallengeAffixeCollection::RoomChallengeAffixeCollection() = default;
RoomChallengeAffixeCollection::~RoomChallengeAffixeCollection() = default;

void RoomChallengeAffixeCollection::Init(const std::vector<const RoomChallengeDefine*>& defines) {
    Clear();
    for (const RoomChallengeDefine* define : defines) {
        for (const int32_t id : define->RoomAffixesMonsterID) {
            const auto set = ConfigData().GetRoomAffixesMonsterByID(id);
            if (!set) continue;
            for (const MonsterRank rank : set->MonsterRank) Append(rankDic_[rank], set->RankAffixes);
            for (const int32_t role : set->RoleID) Append(roleIDDic_[role], set->RoleAffixes);
            Append(heroAffixeList_, set->HeroAffixes);
        }
    }
}

void RoomChallengeAffixeCollection::Serve(BattleCreature* creature) {
    std::vector<int32_t> affixes;
    const auto add = [&](const std::vector<int32_t>& list) { affixes.insert(affixes.end(), list.begin(), list.end()); };
    // A player gets the hero list in place of a rank list, while the role list below is added for
    // players and monsters alike.
    if (creature->AsPlayer())
        add(heroAffixeList_);
    else if (const auto ofRank = rankDic_.find(creature->externalCfg->Rank); ofRank != rankDic_.end())
        add(ofRank->second);
    if (const auto ofRole = roleIDDic_.find(creature->externalCfg->ID); ofRole != roleIDDic_.end()) add(ofRole->second);
    if (affixes.empty()) return;
    for (const int32_t affixe : affixes)
        creature->affixeTable->AttachAffixe(TriggerSourceType::RoomChallenge, 0, affixe, true);
    served_.push_back({Ref<BattleCreature>(creature), std::move(affixes)});
}

void RoomChallengeAffixeCollection::RemoveServedAffixes() {
    // The records are moved out first, so served_ is already empty while affixes are being
    // detached, and a second call has nothing to undo.
    for (const Served& one : std::exchange(served_, {})) {
        if (one.creature->destroyed || one.creature->IsDead()) continue;
        for (const int32_t affixe : one.affixes)
            one.creature->affixeTable->DetachAffixe(TriggerSourceType::RoomChallenge, 0, affixe);
    }
}

// This forgets the records without detaching anything, so call RemoveServedAffixes first if
// creatures should lose their affixes.
void RoomChallengeAffixeCollection::Clear() {
    rankDic_.clear();
    roleIDDic_.clear();
    heroAffixeList_.clear();
    served_.clear();
}

} // namespace battle
