/*
 * Holds the scheduled element regions and the level last fought in each region. Only the latter
 * goes to the player's archive; the scheduled entries have to be added again through
 * AddElementRegionData.
 */
#include "client/features/adventure/map/ElementRegionModel.h"

#include "battle/config/ConfigData.h"
#include "config/records/ElementRegionDefine.h"
#include "framework/mvc/ModelEvent.h"

namespace client {

MODEL(ElementRegionModel)

std::span<const config::ElementRegionDefine> ElementRegionModel::Configs() {
    const auto& rows = battle::ConfigData().ElementRegion;
    return {rows.begin(), rows.end()};
}

// Appends without looking for duplicates and sends no event; the caller follows with RefreshModel.
void ElementRegionModel::AddElementRegionData(ScheduleActivityData* schedule, ActivityModuleElementRegion* module) {
    ActivityElementRegions.push_back({schedule, module});
}

void ElementRegionModel::RefreshModel() {
    SendEvent(ModelEvent::OnElementRegionModelChanged);
}

// Overwrites the region's earlier entry and saves at once.
void ElementRegionModel::SetElementRegionInitLevel(int32_t regionID, int32_t levelID) {
    lastFightLevel_[regionID] = levelID;
    Archive::Save(*this);
}

// Clears the memory only; nothing is saved here.
void ElementRegionModel::Reset() {
    lastFightLevel_.Clear();
    ActivityElementRegions.clear();
}

void ElementRegionModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Object(lastFightLevel_, "_lastFightLevel", "PlayerData", ArchiveType::Player);
}

} // namespace client
