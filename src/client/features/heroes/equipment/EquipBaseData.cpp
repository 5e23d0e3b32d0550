/*
 * Reads the config row of a piece by its table id and answers the item interface from that row
 * alone, so the values are previews and not rolled ones.
 */
#include "client/features/heroes/equipment/EquipBaseData.h"

#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/records/EquipBaseDefine.h"
#include "config/records/GlobalDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

EquipBaseData::EquipBaseData(int32_t id)
    : IconStuff(config::GoodsType::Equip, id, 1),
      equipDefine_(config::DataTableManager::Instance().ConfigData()->GetEquipBaseByID(id)) {}

bool EquipBaseData::IsFixed() const {
    return ID >= config::Global::Define()->EquipStaticBaseMinID;
}

std::string EquipBaseData::Name() const {
    return LocalizedStr(equipDefine_->PreviewName);
}

// Levels count from 1 and qualities are one lower, as in EquipData: level 3 gives the quality with
// value 2.
config::Quality EquipBaseData::Quality() const {
    return static_cast<config::Quality>(equipDefine_->RandLv.Get(0, 1) - 1);
}

std::string EquipBaseData::PreviewSourceName() const {
    return std::string(equipDefine_->PreviewIcon);
}

} // namespace client
