#include "client/features/shop/giftbags/views/GiftBagSkillStoneView.h"

#include "client/features/items/cells/CellParts.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/shop/firstcharge/GiftBagFirstChargeController.h"
#include "client/features/shop/firstcharge/views/PlayVideoView.h"
#include "client/features/shop/giftbags/views/FirstChargePreview.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/Registry.h"
#include "protocol/Types.h"
#include "ui/GiftBagSkillStone.h"

namespace client {

VIEW(GiftBagSkillStoneView)

namespace {

constexpr std::string_view StoneVideo = "skill_stone";

// Null once it was taken, and if there is none.
Ref<StuffData> VideoReward() {
    const config::GlobalDefine& global = *config::Global::Define();
    const auto& taken = GiftBagFirstChargeController::Instance().FirstChargeData().VideoRewarded;
    if (taken.contains(protocol::VideoRewardType::SkillStoneVideo) || global.SkillStoneVideoRewardGoodsNum < 1)
        return nullptr;
    return StuffFactory::Generate(global.SkillStoneVideoRewardGoodsType, global.SkillStoneVideoRewardGoodsID,
                                  global.SkillStoneVideoRewardGoodsNum);
}

} // namespace

void GiftBagSkillStoneView::Show(Commodity& commodity, Action autoEjectEndCall) {
    Open<GiftBagSkillStoneView>(commodity, std::move(autoEjectEndCall));
}

void GiftBagSkillStoneView::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    main_ = pane.As<ui::GiftBagSkillStone::UI_GiftBagSkillStoneWnd>();
    main_->m_BtnBuy->OnClick().Set(Bind(this, [this] { Buy(); }));
    main_->m_BtnPlayVideo->OnClick().Set(Bind(this, [this] {
        PlayVideoView::Show(std::string(StoneVideo), Bind(this, [this] { OnPlayVideoViewClosed(); }));
    }));
}

void GiftBagSkillStoneView::OnShow() {
    OfferView::OnShow();
    video_.LoadAndPlay(*main_->m_LoaderVideo, std::string(StoneVideo), true, {});
    video_.SetSoundEnable(false); // the button plays it with its sound
}

void GiftBagSkillStoneView::OnHide() {
    OfferView::OnHide();
    video_.Unload();
}

void GiftBagSkillStoneView::RefreshOffer() {
    card_.Show(Offer(), {.name = {main_->m_TxtName},
                         .desc = main_->m_TxtDetail,
                         .contents = main_->m_ListStuff,
                         .prices = {main_->m_BtnBuy},
                         .hasTime = main_->m_CtrlShowCD,
                         .time = {main_->m_TxtCD, "cd"}});
    RefreshVideoBtn();
    ShowFirstChargePreview(*main_->m_CtrlFirst, main_->m_ListStuff2);
}

void GiftBagSkillStoneView::RefreshVideoBtn() {
    SelectPage(main_->m_CtrlShowVideoBtn, 1);
    ui::GiftBagSkillStone::UI_BtnPlayVideo& button = *main_->m_BtnPlayVideo;
    const Ref<StuffData> reward = VideoReward();
    SelectPage(button.m_CtrlShowReward, reward != nullptr);
    if (!reward) return;
    button.m_LodarIcon->SetUrl(reward->Icon(IconType::MiniIcon));
    UiToolkitExtension::Set(button.m_num, reward->Num > 1 ? reward->DisplayNum() : "");
}

void GiftBagSkillStoneView::OnPlayVideoViewClosed() {
    if (!VideoReward()) return;
    GiftBagFirstChargeController::Instance().ReqVideoReward(protocol::VideoRewardType::SkillStoneVideo,
                                                            Bind(this, [this](const StuffData::Stuffs& items) {
                                                                RewardFlow::Show(items);
                                                                if (IsActive()) RefreshVideoBtn();
                                                            }));
}

} // namespace client
