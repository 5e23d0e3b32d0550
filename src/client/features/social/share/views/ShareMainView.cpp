/*
 * Shows the share card, saves it as a picture and claims the reward for it. OnShow fills the card
 * from the context; a tap on the share button checks the permission and starts Share, which saves
 * first and asks for the reward after that. The context is shared with the caller, so marking it
 * as rewarded is seen there too. Closing comes last, once the reward has been shown.
 */
#include "client/features/social/share/views/ShareMainView.h"

#include "base/EngineLog.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/social/share/views/ShareCard.h"
#include "client/sdk/PlatformBridge.h"
#include "client/services/BuiltInTexts.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/ShareRewardDefine.h"
#include "framework/mvc/UIManager.h"
#include "platform/draw/Picture.h"

namespace client {

VIEW(ShareMainView)

void ShareMainView::Show(const Ref<ShareContext>& context) {
    UIManager::Instance().Show<ShareMainView>(context);
}

void ShareMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Share::UI_ShareMainWnd>();
    main_->m_BtnClose->OnClick().Set(Bind<&ShareMainView::CloseSelf>(this));
    main_->m_BtnShare->OnClick().Set(Bind<&ShareMainView::OnShareClick>(this));
    // The card is an item of the list, so one has to exist before GetChildAt(0) can fetch it.
    if (main_->m_List->NumChildren() == 0) main_->m_List->AddItemFromPool();
    shareMain_ = main_->m_List->GetChildAt(0)->As<ui::Share::UI_RacingShareMain>();
}

void ShareMainView::OnShow() {
    main_->m_ctrlBtnVisible->SetSelectedIndex(1);
    context_ = Param<Ref<ShareContext>>(0);
    // Opened without a context, the window leaves the card and the button as they are.
    if (!context_) return;
    shareMain_->m_ComClearTitle->As<ui::Share::UI_ComClearTitle>()->Refresh(context_->LevelID);
    shareMain_->m_ComWeapon->As<ui::Share::UI_ComWeapon>()->Refresh();
    shareMain_->m_ComRelic->As<ui::Share::UI_ComRelic>()->Refresh();
    shareMain_->m_ComPlayerInfo->As<ui::Share::UI_ComPlayerInfo>()->Refresh();
    RefreshBtn();
}

void ShareMainView::RefreshBtn() {
    // A reward already claimed and a row without items both give a plain button, though the
    // picture can still be saved.
    const Ref<StuffData> reward = context_->IsRewarded ? nullptr : context_->Reward();
    main_->m_BtnShare->m_CtrlShowReward->SetSelectedIndex(reward != nullptr);
    if (!reward) return;
    main_->m_BtnShare->m_LodarIcon->SetUrl(reward->Icon(IconType::MiniIcon));
    UiToolkitExtension::Set(main_->m_BtnShare->m_num, reward->Num);
}

void ShareMainView::OnShareClick() {
    if (!PlatformBridge::HasExternalStorageWritePermission()) PlatformBridge::RequestExternalStorageWritePermission();
    // Asked again because the request returns no result here. If the permission is granted later
    // than this check, the next tap gets through.
    if (PlatformBridge::HasExternalStorageWritePermission())
        Shown().Run(Share());
    else
        MessageBoxView::ShowTips(TextOf(BuiltInText::NoPicturePermission));
}

Task<> ShareMainView::Share() {
    try {
        // A refusal to save is turned into an exception, so that it takes the same way out as a
        // failed write. Just the card is captured, not the window's buttons around it.
        if (!PlatformBridge::SaveScreenShot(*shareMain_->Capture())) throw IOException("no folder");
    } catch (const IOException& error) {
        EngineLog::Error("Can't save the picture: " + std::string(error.what()));
        MessageBoxView::ShowTips(TextOf(BuiltInText::PictureNotSaved));
        // No saved picture, no reward: the claim below isn't reached.
        co_return;
    }
    // The path is escaped, or characters in it could be read as markup by the tip.
    MessageBoxView::ShowTips(
        Format(TextOf(BuiltInText::PictureSaved), ui::EscapeMarkup(PlatformBridge::PhotoAlbumPath().string())));
    // Sharing again saves a new picture but doesn't ask the server a second time.
    if (context_->IsRewarded) co_return;
    const auto rewards = co_await ShareController::Instance().ReqGetShareReward(context_->ShareRewardDefine->ID);
    // After a failed claim the button still offers the reward, so the player can try again.
    if (!rewards) co_return;
    // The controller doesn't touch this context, and RefreshBtn reads the flag to take the reward
    // off the button.
    context_->IsRewarded = true;
    RefreshBtn();
    RewardFlow::Show(*rewards, Bind<&ShareMainView::CloseSelf>(this));
}

} // namespace client
