/*
 * Skips both the table lookup and the count query for id 0, so an empty entry has no FodderCfg and
 * reports -1.
 */
#include "client/features/heroes/roster/HeroUpgradeFodder.h"

#include "client/features/items/stuff/FodderController.h"
#include "config/DataTableManager.h"

namespace client {

HeroUpgradeFodder::HeroUpgradeFodder(int32_t id) : ID(id) {
    if (id != 0) FodderCfg = config::DataTableManager::Instance().ConfigData()->GetFodderByID(id);
}

int32_t HeroUpgradeFodder::Num() const {
    return ID == 0 ? -1 : FodderController::Instance().GetCount(ID);
}

} // namespace client
