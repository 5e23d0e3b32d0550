/*
 * Clears the session's data and archives only the unfinished purchases, because each login brings
 * the group and version anew.
 */
#include "client/session/PlayerModel.h"

namespace client {

MODEL(PlayerModel)

void PlayerModel::Reset() {
    AbTestGroup = 0;
    GameVersion.clear();
    ProcessingSkuToCommodityID.clear();
}

void PlayerModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Object(ProcessingSkuToCommodityID, "ProcessingSkuToCommodityID", "PlayerData", ArchiveType::Player, true);
}

} // namespace client
