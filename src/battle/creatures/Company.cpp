/*
 * Finds room for a player's followers and tells creatures' triggers about a new room. RadiusOfRole
 * supplies radii in the form that FindSummonPoints takes, and the search runs on the ground plane
 * of the current room's map.
 */
#include "battle/creatures/Company.h"

#include "battle/config/ConfigData.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/util/GameUtils.h"
#include "config/enums/RoomCollection.h"
#include "config/enums/RoomSize.h"
#include "config/enums/TriggerOccasion.h"
#include "config/records/RoleDefine.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"

namespace battle {

// Only the first collider counts. An unknown role, or one without colliders, gets 0.5.
FP RadiusOfRole(int32_t roleID) {
    const Maybe<const RoleDefine> role = ConfigData().GetRoleByID(roleID);
    return role && !role->Collider.empty() ? role->Collider[0].R : 0.5f;
}

// The level subsystem and its room must exist, because both are dereferenced unchecked. The random
// source is bound to the player's index and to this purpose.
std::vector<FPVector3> FindSummonPoints(const PlayerCreature& player, const std::vector<FP>& radiusList) {
    const Room& room = *GameSystemManager::Get<LevelSubSystem>()->room;
    const RandomSource source{player.PlayerIndex(), RandomSourceType::SummonFindPoint};
    std::vector<FPVector3> places;
    for (const FPVector2 point :
         GameUtils::FindNearestPoints(source, *room.map, room.mapData, XZToVector2(player.transform->Position()), 1, 3,
                                      0, 360, radiusList, false))
        places.push_back(ToVector3XZ(point));
    return places;
}

// The early return avoids taking an input from the pool when no trigger listens. Conditions read
// both values as int32_t.
void RaiseEnterNewRoom(BattleCreature& creature, RoomCollection roomCollection, RoomSize roomSize) {
    if (!creature.HasTrigger(TriggerOccasion::EnterNewRoom)) return;
    const TriggerInput input;
    input->SetValue(TriggerInputParam::RoomCollection, roomCollection);
    input->SetValue(TriggerInputParam::RoomSize, roomSize);
    creature.Trigger(TriggerOccasion::EnterNewRoom, input);
}

} // namespace battle
