/*
 * Decides at construction which parts of a challenge take place: each configured effect and
 * monster event gets one roll against its own odds, and those that fail are left out for the life
 * of the object. Run then passes the frame time to the effects first and the monster events after
 * them. The silver count is kept separately and changes only through GetSilver.
 */
#include "battle/levels/RoomChallenge.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/RoomChallengeMonsterEvent.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/RandomExtensions.h"
#include "config/records/RoomAffixesMonsterDefine.h"
#include "config/records/RoomChallengeDefine.h"
#include "config/records/RoomEffectDefine.h"
#include "config/records/RoomMonsterEventDefine.h"

namespace battle {

namespace {
bool Happens(float odds) {
    return RandomExtensions::NormalizedRandom(odds, {-1, RandomSourceType::RoomChallengeConstruction});
}
} // namespace

RoomChallenge::RoomChallenge(const RoomChallengeDefine& record)
    : define(record), droppedSilverNum_(static_cast<size_t>(RGDataManager::Instance().PlayerCount())) {
    GAME_LOG("[RoomChallengeEvent] RoomChallenge:{0} Init.", define.ID);
    for (const int32_t id : define.RoomEffectID) {
        const auto effect = ConfigData().GetRoomEffectByID(id);
        if (effect && Happens(effect->ConsequenceOdd)) effects_.emplace_back(*effect);
    }
    for (const int32_t id : define.RoomAffixesMonsterID) {
        const auto set = ConfigData().GetRoomAffixesMonsterByID(id);
        if (!set) continue;
        GAME_LOG("[RoomChallengeEvent] RoomChallengeAffixesMonster:{0} Init.", id);
        for (int32_t i = 0; i < set->MonsterEventID.Count(); i++) {
            const auto event = ConfigData().GetRoomMonsterEventByID(set->MonsterEventID[i]);
            // An event without groups must be left out, because its Run takes the group index
            // modulo the number of groups. The roll comes before that test, so such an event still
            // uses up a random number.
            if (!event || !Happens(event->ConsequenceOdd) || event->MonsterGroupID.empty()) continue;
            monsterEvents_.push_back(Make<RoomChallengeMonsterEvent>(*this, *event, set->MonsterRefreshBeginning.Get(i),
                                                                     set->MonsterRefreshEnding.Get(i)));
        }
    }
}

RoomChallenge::~RoomChallenge() = default;

void RoomChallenge::Run(FP deltaTime) {
    for (RoomEffect& effect : effects_) effect.Run(deltaTime);
    for (const Ref<RoomChallengeMonsterEvent>& event : monsterEvents_) event->Run(deltaTime);
}

// With a limit of 100 and 90 already dropped, a request for 25 pays 10, and the next one pays 0.
// The index must be below the player count read at construction.
int32_t RoomChallenge::GetSilver(int32_t playerIndex, int32_t silver) {
    int32_t& dropped = droppedSilverNum_[static_cast<size_t>(playerIndex)];
    const int32_t paid = std::min(silver, define.TotalSilverLimit - dropped);
    dropped += paid;
    return paid;
}

} // namespace battle
