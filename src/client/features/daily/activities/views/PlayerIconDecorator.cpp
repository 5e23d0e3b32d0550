/*
 * Keeps what RfsIcon was given and draws it in Refresh, so a later Refresh repaints the same
 * player and asks for the red dot anew; the children must have been looked up by
 * OnInitializeComponent before that.
 */
#include "client/features/daily/activities/views/PlayerIconDecorator.h"

#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/progress/character/AvatarAndPortraitController.h"
#include "platform/ui/Members.h"

namespace client {

void PlayerIconDecorator::OnInitializeComponent() {
    noFrame_ = GetController("CtrlNoFrame");
    redPoint_ = GetController("CtrlRedPoint");
    portrait_ = GetComponent<ui::Loader>("LoaderPlayerIcon");
    frame_ = GetComponent<ui::Loader>("LoaderPlayerAvatarFrame");
}

void PlayerIconDecorator::RfsIcon(int32_t portraitID, int32_t avatarFrameID, Delegate<bool()> redPointState) {
    portraitID_ = portraitID;
    avatarFrameID_ = avatarFrameID;
    redPointState_ = std::move(redPointState);
    Refresh();
}

void PlayerIconDecorator::Refresh() {
    portrait_->SetUrl(ItemUtility::GetPlayerPortraitIconURL(portraitID_));
    const bool hasFrame = avatarFrameID_ != AvatarAndPortraitController::GetEmptyAvatarFrameID();
    // Page 1 means no frame. The frame's loader then keeps its former URL.
    noFrame_->SetSelectedIndex(!hasFrame);
    if (hasFrame) frame_->SetUrl(ItemUtility::GetPlayerAvatarFrameIconURL(avatarFrameID_));
    // The delegate is tested before it is called, so an empty one gives page 0.
    redPoint_->SetSelectedIndex(redPointState_ && redPointState_());
}

} // namespace client
