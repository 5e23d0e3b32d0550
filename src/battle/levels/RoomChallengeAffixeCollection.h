// The affixes that room challenges give to heroes and monsters, and the creatures that have received them.
#pragma once

#include "base/Object.h"
#include "battle/Names.h"

#include <map>
#include <vector>

namespace config {
enum class MonsterRank : int32_t;
struct RoomChallengeDefine;
} // namespace config

namespace battle {

class RoomChallengeAffixeCollection {
public:
    RoomChallengeAffixeCollection();
    ~RoomChallengeAffixeCollection();

    void Init(const std::vector<const RoomChallengeDefine*>& defines);
    void Serve(BattleCreature* creature);
    void RemoveServedAffixes(); // from living creatures
    void Clear();

private:
    struct Served {
        Ref<BattleCreature> creature;
        std::vector<int32_t> affixes;
    };

    std::map<MonsterRank, std::vector<int32_t>> rankDic_;
    std::map<int32_t, std::vector<int32_t>> roleIDDic_;
    std::vector<int32_t> heroAffixeList_;
    std::vector<Served> served_; // in order of creation
};

} // namespace battle
