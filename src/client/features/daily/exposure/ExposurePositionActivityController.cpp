/*
 * Keeps the server's list of promotions and the IDs of those that the player has looked at. Login
 * data and later pushes both go through TakeList, which replaces the list and drops the marks of
 * entries that are gone. The red dot is worked out again after each change, and a new mark is also
 * saved to the player's archive.
 */
#include "client/features/daily/exposure/ExposurePositionActivityController.h"

#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/services/NamedSteps.h"
#include "framework/reddot/RPath.h"
#include "protocol/Push.h"
#include "protocol/Request.h"

#include <algorithm>

namespace client {

MODEL(ExposurePositionActivityModel)
CONTROLLER(ExposurePositionActivityController)

NAMED_STEP_WITH(ExposurePositionActivityController, InitExposurePositionActivityData, protocol::InitGameGlobalDataS2C) {
    ExposurePositionActivityController::Instance().InitExposurePositionActivityData(
        data.OpCfg.OrEmpty().ExposurePosition);
}
NAMED_STEP_WITH(ExposurePositionActivityController, RefreshExposurePositionActivityData,
                protocol::UpdateGlobalSettingS2C) {
    ExposurePositionActivityController::Instance().RefreshExposurePositionActivityData(data.ExposurePosition);
}

bool ExposurePositionActivityData::RedPoint() const {
    return ExposurePositionActivityController::Instance().GetDataReadStatus(*this);
}

void ExposurePositionActivityModel::Reset() {
    Data.clear();
    ExposurePositionHashCodeToReadStatus.clear();
}

void ExposurePositionActivityModel::ArchiveFields(ArchiveWalk& walk) {
    // Key, table and archive type must agree with the SaveObject call in SetDataReadStatus, though
    // the two calls take them in a different order; otherwise saved marks wouldn't be found on
    // loading.
    walk.Object(ExposurePositionHashCodeToReadStatus, "ExposurePositionHashCodeToReadStatus", "PlayerData",
                ArchiveType::Player);
}

void ExposurePositionActivityController::InitExposurePositionActivityData(const ServerList& list) {
    TakeList(list);
    RefreshRedPoint();
}

void ExposurePositionActivityController::RefreshExposurePositionActivityData(const ServerList& list) {
    TakeList(list);
    // The new list must be in place first, because an open board reads it again on this command.
    SendCmd(UICMD::UpdateExposurePosition);
    RefreshRedPoint();
}

// An entry that leaves the list and returns is unread again.
void ExposurePositionActivityController::TakeList(const ServerList& list) {
    model_->Data.clear();
    // Label is taken over as a plain number, so TagType must keep the server's numbering.
    for (const protocol::ExposurePositionData& entry : list)
        model_->Data.push_back({.ID = entry.Id,
                                .Title = entry.Title,
                                .Tag = static_cast<ExposurePositionActivityData::TagType>(entry.Label),
                                .URL = entry.Url,
                                .ImageURL = entry.ImageUrl});
    // With marks 3 and 5 and a new list of 5 and 8, only mark 5 stays.
    std::erase_if(model_->ExposurePositionHashCodeToReadStatus, [this](int32_t id) {
        return std::ranges::count(model_->Data, id, &ExposurePositionActivityData::ID) == 0;
    });
}

void ExposurePositionActivityController::RefreshRedPoint() const {
    // An empty list has no unread entry, so it turns the dot off.
    RedPointController::Instance().Active(RPath::ExposurePosition,
                                          std::ranges::any_of(model_->Data, &ExposurePositionActivityData::RedPoint));
}

bool ExposurePositionActivityController::GetDataReadStatus(const ExposurePositionActivityData& entry) const {
    return !model_->ExposurePositionHashCodeToReadStatus.contains(entry.ID);
}

void ExposurePositionActivityController::SetDataReadStatus(const ExposurePositionActivityData& entry) {
    // The board calls this on every redraw; stopping at a known ID spares the archive a write each
    // time.
    if (!model_->ExposurePositionHashCodeToReadStatus.insert(entry.ID).second) return;
    RefreshRedPoint();
    Archive::SaveObject(model_->ExposurePositionHashCodeToReadStatus, "PlayerData",
                        "ExposurePositionHashCodeToReadStatus", ArchiveType::Player);
}

} // namespace client
