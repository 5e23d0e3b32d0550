/*
 * Fills the player's head and the row around it from a UserBaseInfo. The row keeps the user it was
 * given, passes it on to the head, and then works out two derived texts: how far the player has
 * come in the adventure, and how long ago they were online.
 */
#include "client/features/social/friends/views/UserRow.h"

#include "client/features/adventure/map/LevelData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/RegionData.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/social/friends/FriendsController.h"
#include "client/features/social/profile/views/PlayerInfoView.h"
#include "client/session/LogicServerData.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::Social {

COMPONENT(UI_ComPlayerIcon)
COMPONENT(UI_ComUserBaseInfo)

using client::UiToolkitExtension::RefreshValue;
using client::UiToolkitExtension::RefreshValues;

void UI_ComPlayerIcon::Refresh(const client::UserBaseInfo& user) {
    m_PlayerIcon->SetUrl(client::ItemUtility::GetPlayerPortraitIconURL(user.HeadID));
    m_LoaderAvatarFrame->SetUrl(client::ItemUtility::GetPlayerAvatarFrameIconURL(user.AvatarFrameID));
    m_TxtLevel->SetText(std::to_string(user.CharacterLv));
}

// The user must not be null. user_ is set first because RefreshProgress and RefreshXLineStatus
// read it. The click handler is replaced, not added, so a row that is used again for another
// player opens just the new one's profile; it captures the uid by value and doesn't depend on the
// row's user.
void UI_ComUserBaseInfo::Refresh(const client::Ref<client::UserBaseInfo>& user) {
    user_ = user;
    m_PlayerHead->Refresh(*user);
    m_PlayerHead->OnClick().Set([uid = user->UID] { client::PlayerInfoView::ShowPlayerInfoView(uid); });
    RefreshProgress();
    m_TxtPlayerName->SetText(user->Name());
    m_TxtServerName->SetText(client::LogicServerDataHelper::ServerName(user->LogicServerID));
    RefreshXLineStatus();
}

// Shows the region's index and the level's place in it, counted from 1. With the levels 101, 102,
// 103 and a highest level of 102, find gives position 1 and the text shows 2. A level that belongs
// to no region hides the text.
void UI_ComUserBaseInfo::RefreshProgress() {
    const auto region = client::RegionController::Instance().GetRegionDataByLevelID(user_->HighestLevelID);
    m_TxtProgress->SetVisible(bool(region));
    if (!region) return;
    const auto levels = region->AdventureLevelIDList();
    const auto place = std::ranges::find(levels, user_->HighestLevelID) - levels.begin();
    RefreshValues(m_TxtProgress, {{"num1", region->RegionIndex}, {"num2", static_cast<int32_t>(place) + 1}});
}

void UI_ComUserBaseInfo::RefreshXLineStatus() {
    using Presence = client::FriendsController::Presence;
    const auto [state, value] = client::FriendsController::GetOnlineState(*user_);
    // The state's number is used as the page index, so the order of Presence and the pages of the
    // controller have to match.
    m_CtrlLineStatus->SetSelectedIndex(static_cast<int>(state));
    // Minutes, hours and days have a text of their own each; the other states need no value, just
    // the page.
    if (state == Presence::Minutes) RefreshValue(m_TxtXLineStatus1, "value", value);
    if (state == Presence::Hours) RefreshValue(m_TxtXLineStatus2, "value", value);
    if (state == Presence::Days) RefreshValue(m_TxtXLineStatus3, "value", value);
}

} // namespace platform::ui::Social
