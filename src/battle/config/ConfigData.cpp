/*
 * Hands out the loaded tables by reference; the static empty configuration lives on, so callers
 * can use the result without a null test.
 */
#include "battle/config/ConfigData.h"

#include "config/DataTableManager.h"

namespace battle {

const config::Config& ConfigData() {
    static const config::Config none;
    const Maybe<const config::Config> current = DataTableManager::Instance().ConfigData();
    return current ? *current : none;
}

} // namespace battle
