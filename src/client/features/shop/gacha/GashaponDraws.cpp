/*
 * Takes a draw from the tap to the credited results. Each of the three buttons checks the selected
 * pool, settles how to pay and ends in RequestGacha, which lets one request through at a time.
 * Nothing is deducted on the client until the reply arrives; OnReceiveGachaResult then books costs
 * and rewards, updates the counters and hands over to ShowResults. The flag isRequestGashapon_
 * ties these steps together: it goes on with the request and is cleared here only when the request
 * fails.
 */
#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/features/hall/bag/FullBag.h"
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/hall/home/HallEvents.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/progress/guide/GuideController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/shop/gacha/GachaEvents.h"
#include "client/features/shop/gacha/GachaShow.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/wishes/WishController.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/Requests.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/Global.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/GlobalDefine.h"
#include "framework/event/EventDispatcher.h"

#include <algorithm>
#include <iterator>

namespace client {

using config::GoodsType;
using config::MessageType;

namespace {

void OfferGems(const StuffData& missing) {
    MessageBoxView::Show(
        MessageType::GachaTokenNotEnough,
        [] {
            UiJumper::Jump(
                {.WndType = config::UIJumpWndType::ShopView, .ShopID = config::Global::Define()->GemBuyJumpWnd});
        },
        {}, missing.Name());
}

// The player sees gold fly and finds skins on the hero. What a hero wears already can't have been drawn just now.
bool IsShown(const Ref<StuffData>& result) {
    const auto* weapon = dynamic_cast<const Weapon*>(result.Get());
    return !ItemUtility::IsToken(result, config::Token::Gold) && !(weapon && weapon->EquippedHero()) &&
           !SkillStoneHelper::Owner(dynamic_cast<const SkillStone*>(result.Get())) &&
           result->Type != GoodsType::HeroSkin;
}

} // namespace

// --- refusals

bool GashaponController::CheckPoolIsInValid(const GashaponPool* pool, int32_t times) const {
    // True means that the draw is refused. A missing pool is refused without a message; otherwise
    // the first obstacle found is the only one told, with a full bag before the limit and the
    // limit before a closed pool.
    if (!pool) return true;
    if (CheckBagIsFull(*pool)) return true;
    // The whole batch must fit. With a limit of 50 and 45 draws made, 5 more pass, but 10 would
    // make 55 and are refused rather than cut down to 5.
    if (pool->LimitPullTimes + times > pool->MaxLimitPullTimes()) {
        MessageBoxView::ShowTips(MessageType::GachaPoolOutLimitTimes);
        return true;
    }
    if (!pool->IsShow()) {
        MessageBoxView::ShowTips(MessageType::GachaPoolClose);
        return true;
    }
    return false;
}

bool GashaponController::CheckBagIsFull(const GashaponPool& pool) const {
    static constexpr std::pair<GoodsType, MessageType> Tips[] = {
        {GoodsType::Equip, MessageType::EquipmentBagFull},
        {GoodsType::Weapon, MessageType::CannotGachaByWeaponBagFull},
        {GoodsType::SkillStone, MessageType::SkillStoneBagFull},
        {GoodsType::Retinue, MessageType::RetinueBagFull},
    };
    // One full bag is enough to refuse, even if the pool gives that type only rarely, as the
    // result isn't known beforehand. Full types without a tip in the table don't block the draw.
    for (const GoodsType full : KnapsackController::Instance().GetFullBagTypes(GetPoolContainsGoodsType(pool)))
        for (const auto& [type, tip] : Tips)
            if (type == full) {
                FullBag::Tell(type, tip);
                return true;
            }
    return false;
}

// --- paying

void GashaponController::OnClickBtnGashapon(int32_t times, int32_t costIndex, GashaponEnd onGashaponEnd) {
    if (!isRequestGashapon_) requests_->Run(PayAndDraw(times, costIndex, std::move(onGashaponEnd)));
}

Task<> GashaponController::PayAndDraw(int32_t times, int32_t costIndex, GashaponEnd onEnd) {
    // The reference keeps the pool alive while the coroutine waits for the player's choice.
    const Ref<GashaponPool> pool = CurSelectedPool().Get();
    if (CheckPoolIsInValid(pool, times)) co_return;
    const StuffData::Stuffs options = pool->CostStuffList();
    StuffData::Stuffs costs;
    int32_t unpaid = times;
    // Each round pays as many whole draws as the current price allows and carries the rest on. For
    // 10 draws at 1 token each with 4 tokens owned, 4 are paid and 6 stay open; if the next price
    // is 150 gems, the player is asked about 900. With 1000 gems owned, 1000 / 150 gives 6,
    // nothing stays open, and the request goes out with both costs, 4 tokens and 900 gems.
    for (auto i = static_cast<size_t>(std::max(0, costIndex)); i < options.size(); i++) {
        const StuffData& price = *options[i];
        const bool isPayable = price.Type == GoodsType::Token || price.Type == GoodsType::Fodder;
        // The test for a positive price also keeps the division from dividing by zero. An entry
        // that can't pay counts as 0 draws, and the loop goes on to offer the next.
        const int32_t paid =
            isPayable && price.Num > 0 ? std::min(unpaid, ItemUtility::GetOwnNum(price) / price.Num) : 0;
        if (paid > 0) costs.push_back(StuffFactory::Generate(price.Type, price.ID, paid * price.Num));
        unpaid -= paid;
        if (unpaid == 0) {
            RequestGacha({pool, times, costs, false, onEnd});
            co_return;
        }
        if (i + 1 == options.size()) {
            if (price.Type == GoodsType::Fodder)
                MessageBoxView::ShowTips(MessageType::GachaStuffNotEnough, price.Name());
            else
                OfferGems(price);
            co_return;
        }
        const StuffData& next = *options[i + 1];
        const MsgBoxChoice choice = co_await MessageBoxView::ShowASyncForChoice(
            MessageType::GachaFodderNotEnough, unpaid * price.Num, price.Name(), next.Num * unpaid, next.Name(),
            ItemUtility::GetOwnNum(next));
        // The box may have been open for long, so the pool is checked again: meanwhile it can have
        // closed, or a bag filled up.
        if (choice != MsgBoxChoice::Yes || CheckPoolIsInValid(pool, times)) co_return;
    }
    // Reached only if the loop never ran, that is, with an empty price list or an index beyond its
    // end. A negative index was raised to 0.
    GAME_ERROR("The pool {0} has no price {1}.", pool->ID, costIndex);
}

void GashaponController::OnClickBtnMultiGashaponByGem(int32_t times, GashaponEnd onGashaponEnd) {
    const Ref<GashaponPool> pool = CurSelectedPool().Get();
    if (isRequestGashapon_ || CheckPoolIsInValid(pool, times)) return;
    const Ref<StuffData> price = pool->MultiCostStuff();
    if (!price) return GAME_ERROR("The pool {0} has no price in gems.", pool->ID);
    // The price already covers the whole batch, so it isn't multiplied by the number of draws.
    if (!ItemUtility::IsEnough(*price)) return OfferGems(*price);
    RequestGacha({pool, times, {price}, false, std::move(onGashaponEnd)});
}

void GashaponController::OnClickBtnAdGashapon(GashaponEnd onGashaponEnd) {
    constexpr int32_t AdvertSlot = 2;
    const Ref<GashaponPool> pool = CurSelectedPool().Get();
    if (isRequestGashapon_ || CheckPoolIsInValid(pool, 1)) return;
    // An advert draw has no costs, but it counts as one draw towards the daily limit, hence the
    // check with 1 above. The request is made only in the callback of the video.
    PlatformUtil::Instance().ShowRewardedVideo(listeners_.Guard([=, this] {
        RequestGacha({pool, 1, {}, true, onGashaponEnd});
    }),
                                               AdvertSlot);
}

// --- the draw

void GashaponController::RequestGacha(Draw draw) {
    // The buttons tested the flag before a message box or a video, and another draw can have
    // started since then.
    if (isRequestGashapon_) return;
    isRequestGashapon_ = true;
    currentGashaponTimes_ = draw.times;
    GAME_LOG_T(LogTag::Gacha, "请求抽卡, PoolID: {0}, Times: {1}, isAd: {2}", draw.pool->ID, draw.times, draw.isAd);
    const protocol::GashaponC2S request{.Id = draw.pool->ID, .Times = draw.times, .IsAd = draw.isAd};
    requests_->Ask<protocol::MessageID::Gashapon>(request, [=, this](const auto& reply) {
        if (reply) return OnReceiveGachaResult(draw, *reply);
        GAME_ERROR("请求抽卡返回失败, code: {0}, msg == NULL? {1}, isAd: {2}", reply.Code, reply.Get() == nullptr,
                   draw.isAd);
        // Without this a failed request would block every later draw. After a success the flag
        // stays on while the results are being shown.
        isRequestGashapon_ = false;
    });
}

void GashaponController::OnReceiveGachaResult(const Draw& draw, const protocol::GashaponS2C& reply) {
    StuffData::Stuffs results = StuffTranslator::ToGamePlay(reply.Rewards);
    // The costs are those settled before the request, not worked out anew from what the player
    // owns now.
    SettlementController::Instance().CostStuffs(draw.costs, config::ItemChangeReason::Other);
    SettlementController::Instance().AddStuffs(results, config::ItemChangeReason::ShopGain);
    SendCmd(UICMD::RefreshHallViewTopBar);

    const protocol::JackpotInfo& info = reply.JackpotInfo.OrEmpty();
    UpdateJackpotPullTimes(*draw.pool, info);
    draw.pool->GrandTimes = info.GradePrizeCount;
    draw.pool->LimitPullTimes += draw.times;
    if (draw.isAd) draw.pool->LastTimeAdGacha = info.LastAdTimestamp;
    WishController::Instance().RefreshWishData(reply.Wish);
    for (const protocol::GashaponRecord& record : reply.Records) model_->AddRecord(record);

    // All results are credited by now, so this thins out only what is shown. If none would be
    // left, the list stays whole: a draw that gave nothing but gold still shows the gold.
    if (std::ranges::any_of(results, &IsShown)) std::erase_if(results, std::not_fn(&IsShown));
    const Action show = listeners_.Guard([=, this] { ShowResults(results); });
    // With onEnd, its owner decides when the results appear; without it they follow at once.
    if (draw.onEnd.IsAlive())
        draw.onEnd(show);
    else
        show();

    GuideController::Instance().AddGashaponTimes(draw.pool->ID, draw.times);
    EventDispatcher::TriggerEvent(EventDef::OnGashaponSuccess);
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::Gashapon);
    redDot_.Request();
    GuideManager::Trigger(GuideOccasion::GachaSuccess);
}

// Pools with the same certain prize share its counter.
void GashaponController::UpdateJackpotPullTimes(const GashaponPool& drawn, const protocol::JackpotInfo& info) {
    // The server's values replace the counters in each matching pool, the drawn one included. The
    // two prizes are compared separately, so a pool can share one counter and not the other. Pools
    // that both have 0 match as well, which has no effect on their prizes, as 0 stands for none.
    for (const auto& [id, pool] : model_->GashaponPools) {
        if (pool->GachaPoolDefine.LuckPointJackPotID == drawn.GachaPoolDefine.LuckPointJackPotID)
            pool->PullTimes_1 = info.LuckPoint;
        if (pool->GachaPoolDefine.LuckPointJackPotID_2 == drawn.GachaPoolDefine.LuckPointJackPotID_2)
            pool->PullTimes_2 = info.LuckPoint2;
    }
}

} // namespace client
