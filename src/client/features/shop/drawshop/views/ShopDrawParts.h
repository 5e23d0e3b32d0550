// What the draw shop's windows share: prices, items, lines of the reward pool, and the bar of rewards for many draws.
#pragma once

#include "client/features/shop/drawshop/ShopDrawController.h"
#include "ui/ShopDraw.h"

namespace platform::ui::ShopDraw {

class UI_Price_btn : public UI_Price_btnBase {
public:
    void Refresh(config::Token token, int32_t price);
};

class UI_BtnBuy : public UI_BtnBuyBase {
public:
    void Refresh(const config::ShopDrawDefine& shop, int32_t times);
};

class UI_DrawItem : public UI_DrawItemBase {
public:
    // A tap opens the item's pop-up.
    void SetData(client::StuffData& stuff);
};

class UI_ListGoodsType : public UI_ListGoodsTypeBase {
public:
    // Page 0 names the level, page 1 says what the items are.
    void RefreshView(const client::StuffData::Stuffs& items, int32_t rewardLevel, int32_t descriptionPage);
};

class UI_TimesRewardBar : public UI_TimesRewardBarBase {
public:
    // Hides itself if the shop has no such rewards.
    void Refresh(client::ShopDrawDataWrapper& shop);
    // When a draw is refused because the rewards must be claimed first.
    void OnDrawFailed(client::ShopDrawController::FailCode code);

private:
    Ref<UI_BtnTimesReward> CreateRewardBtn(int32_t idx);
    void OnTimesRewardBtnCall(int32_t idx);

    Ref<client::ShopDrawDataWrapper> shop_;
    std::vector<Ref<UI_BtnTimesReward>> btnTimesRewards_;
};

} // namespace platform::ui::ShopDraw
