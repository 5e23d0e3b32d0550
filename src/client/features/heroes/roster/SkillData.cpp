/*
 * Copies the four skill fields from the config row once, at construction; without a row it returns
 * early and the header's defaults remain.
 */
#include "client/features/heroes/roster/SkillData.h"

#include "config/DataTableManager.h"
#include "config/records/SkillCollectionDefine.h"

namespace client {

SkillData::SkillData(int32_t skillCollectionID)
    : UniqueID(skillCollectionID),
      SkillCfg(config::DataTableManager::Instance().ConfigData()->GetSkillCollectionByID(skillCollectionID)) {
    if (!SkillCfg) return;
    Attack = SkillCfg->Attack;
    Smash = SkillCfg->Smash;
    Special = SkillCfg->Special;
    Dodge = SkillCfg->Dodge;
}

} // namespace client
