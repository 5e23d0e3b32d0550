/*
 * Tells whether an item's morph is unlocked and whether its next level can be bought now; CanMorph
 * asks UnlockMorph first, so an item without a morph fails both.
 */
#include "client/features/heroes/morph/IMorphable.h"

#include "client/features/items/stuff/ItemUtility.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"

namespace client {

bool IMorphable::UnlockMorph() const {
    return MorphID() != 0 && AscendID >= config::Global::Define()->MorphNeedAscendID;
}

bool IMorphable::CanMorph() const {
    if (!UnlockMorph() || MorphLv() >= OpenMorphLevels()) return false;
    const Ref<StuffData> cost = morphData_.MorphCostStuffData();
    return cost && ItemUtility::IsEnough(*cost);
}

} // namespace client
