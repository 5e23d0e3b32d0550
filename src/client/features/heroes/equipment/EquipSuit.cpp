/*
 * Looks up the suit's row by id and compares the number of worn pieces with its thresholds.
 */
#include "client/features/heroes/equipment/EquipSuit.h"

#include "config/DataTableManager.h"
#include "config/records/EquipSuitDefine.h"

#include <algorithm>

namespace client {

base::Maybe<const config::EquipSuitDefine> EquipSuit::GetCurrentEquipSuitDefine() const {
    return config::DataTableManager::Instance().ConfigData()->GetEquipSuitByID(id_);
}

std::vector<base::Maybe<const config::AffixesDefine>> EquipSuit::AffixesDefines() const {
    std::vector<base::Maybe<const config::AffixesDefine>> affixes;
    const auto suit = GetCurrentEquipSuitDefine();
    // The test of suit inside the condition ends the loop at once when there is no row.
    for (int32_t i = 0; suit && i < suit->SuitActivationNum.Count(); i++)
        affixes.push_back(config::DataTableManager::Instance().ConfigData()->GetAffixesByID(suit->AffixesID.Get(i)));
    return affixes;
}

std::vector<int32_t> EquipSuit::ActivatedAffixes() const {
    std::vector<int32_t> ids;
    const auto suit = GetCurrentEquipSuitDefine();
    for (int32_t i = 0; suit && i < std::min(suit->SuitActivationNum.Count(), suit->AffixesID.Count()); i++)
        if (number_ >= suit->SuitActivationNum[i]) ids.push_back(suit->AffixesID[i]);
    return ids;
}

} // namespace client
