/*
 * Connects the model's two collections with the item system, the login data and the red dot.
 * Granted portraits and frames come in through the STUFF_KIND entries and AddPortrait or
 * AddAvatarFrame, owned ones at login through InitCharacterStuff. Whenever a "new" mark appears or
 * goes, the dot is worked out again from both collections.
 */
#include "client/features/progress/character/AvatarAndPortraitController.h"

#include "client/features/items/stuff/StuffKinds.h"
#include "client/features/progress/character/CharacterEvents.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/services/NamedSteps.h"
#include "config/DataTableManager.h"
#include "framework/reddot/RPath.h"
#include "protocol/Request.h"

namespace client {

CONTROLLER(AvatarAndPortraitController)

STUFF_KIND(
    CharacterPortrait,
    .Store =
        [](StuffData& stuff, config::ItemChangeReason, const ItemChangeArgs&) {
            AvatarAndPortraitController::Instance().AddPortrait(stuff.ID, stuff.Num);
            return true;
        },
    .IsInChannel = &AvatarAndPortraitModel::CheckPortraitValidInCurAppChannel)
STUFF_KIND(
    CharacterAvatarframe,
    .Store =
        [](StuffData& stuff, config::ItemChangeReason, const ItemChangeArgs&) {
            AvatarAndPortraitController::Instance().AddAvatarFrame(stuff.ID, stuff.Num);
            return true;
        },
    .IsInChannel = &AvatarAndPortraitModel::CheckAvatarFrameValidInCurAppChannel)

NAMED_STEP_WITH(AvatarAndPortraitController, InitCharacterStuff, protocol::InitGameInventoryDataS2C) {
    AvatarAndPortraitController::Instance().InitCharacterStuff(data.Stuff.OrEmpty().Character.OrEmpty());
}

void AvatarAndPortraitController::InitCharacterStuff(const protocol::CharacterData& data) {
    // Set writes the count without marking the item as new, so what was owned before doesn't light
    // the dot; only marks in NewIDs do.
    for (const auto& [key, item] : data.OwnPortrait) model_->Portraits.Set(item.Id, item.Num);
    for (const auto& [key, item] : data.OwnAvatarFrame) model_->AvatarFrames.Set(item.Id, item.Num);
    RefreshRedPoint();
}

int32_t AvatarAndPortraitController::GetEmptyAvatarFrameID() {
    const auto rows = config::DataTableManager::Instance().ConfigData()->CharacterAvatarframe;
    // The last row of the table is the one that stands for no frame, so new rows belong before it.
    return rows.empty() ? 0 : rows[rows.Count() - 1].ID;
}

void AvatarAndPortraitController::AddPortrait(int32_t id, int32_t amount) {
    // Add returns true only when the count was 0 before, so a further copy leaves the dot as it
    // is.
    if (model_->Portraits.Add(id, amount)) RefreshRedPoint();
}

void AvatarAndPortraitController::AddAvatarFrame(int32_t id, int32_t amount) {
    if (model_->AvatarFrames.Add(id, amount)) RefreshRedPoint();
}

void AvatarAndPortraitController::RemoveNewPortraitRedPoint(int32_t id) {
    if (model_->Portraits.RemoveNew(id)) OnNewMarkRemoved();
}

void AvatarAndPortraitController::RemoveNewAvatarFrameRedPoint(int32_t id) {
    if (model_->AvatarFrames.RemoveNew(id)) OnNewMarkRemoved();
}

void AvatarAndPortraitController::OnNewMarkRemoved() {
    RefreshRedPoint();
    // Tells views to redraw their marks; adding an item sends no such command here.
    SendCmd(UICMD::RefreshAvatarFrameAndPortraitRedPoint);
}

void AvatarAndPortraitController::RefreshRedPoint() const {
    const bool hasNew = !model_->Portraits.NewIDs().empty() || !model_->AvatarFrames.NewIDs().empty();
    RedPointController::Instance().Active(RPath::PlayerInfo_AvatarSetting, hasNew);
}

} // namespace client
