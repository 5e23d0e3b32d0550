/*
 * Runs draws in the draw shops and the claiming of rewards for accumulated draws.
 * InitByGashaponData builds the shops from the configuration and takes the draw counts from the
 * server; GetShopDrawData wraps the current shop with its reward steps. DrawReward checks the
 * cost, unclaimed rewards and bags before RequestDrawReward asks the server. After a good reply
 * the counts, items and tokens are updated locally, quests are synced, and ShowRewards starts the
 * display. Race-royal counts and claimed rewards live in PointsRaceModel, so both controllers'
 * models must stay in step.
 */
#include "client/features/shop/drawshop/ShopDrawController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/hall/bag/FullBag.h"
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/shop/drawshop/DrawShopEvents.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/Global.h"
#include "config/enums/ItemChangeReason.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RacingTrophyGroupsDefine.h"
#include "config/records/ShopDrawDefine.h"
#include "protocol/Types.h"

#include <algorithm>
#include <numeric>

namespace client {

using config::GoodsType;
using config::ItemChangeReason;
using config::MessageType;
using protocol::ShopDrawType;

class ShopDrawModel final : public BaseModel {
public:
    // Keyed by the ID of the shop's ShopDrawDefine.
    OrderedMap<int32_t, Ref<ShopDrawData>> Shops;
    OrderedMap<int32_t, int32_t> TotalDrawTimes; // by ShopDrawType

    void Reset() override {
        Shops.clear();
        TotalDrawTimes.clear();
    }
};

MODEL(ShopDrawModel)
CONTROLLER(ShopDrawController)

NAMED_STEP_WITH(ShopDrawController, InitByGashaponData, protocol::InitGameCommercialDataS2C) {
    ShopDrawController::Instance().InitByGashaponData(data.Gashapon.OrEmpty());
}

// --- shops

ShopDrawData::ShopDrawData(const config::ShopDrawDefine& define) : Define(define) {
    // Each pair holds the goods types and IDs of one preview level, matched by position.
    const std::pair<config::List<GoodsType>, config::List<int32_t>> levels[] = {
        {define.ShowGoodsType1, define.ShowGoodsID1}, {define.ShowGoodsType2, define.ShowGoodsID2},
        {define.ShowGoodsType3, define.ShowGoodsID3}, {define.ShowGoodsType4, define.ShowGoodsID4},
        {define.ShowGoodsType5, define.ShowGoodsID5}, {define.ShowGoodsType6, define.ShowGoodsID6}};
    for (const auto& [types, ids] : levels) {
        PreviewData& level = PreviewRewardsData.emplace_back();
        // The level was just appended, so the size gives its number: 1 for the first pair and 6
        // for the last.
        level.RewardLevel = static_cast<int32_t>(PreviewRewardsData.size());
        // Lists of unequal length are logged and leave the level without rewards, but it stays in
        // place, so later levels keep their numbers. The preview rewards are generated with
        // amounts of 0.
        if (types.Count() == ids.Count())
            level.Rewards = StuffFactory::GenerateList(types, ids, std::vector<int32_t>(ids.size()));
        else
            GAME_ERROR("ShopDraw表配置不匹配");
    }
}

ShopDrawDataWrapper::ShopDrawDataWrapper(Ref<client::ShopDrawData> shop, ShopDrawType type,
                                         std::vector<int32_t> drawTimes)
    : ShopDrawData(std::move(shop)), Type(type), DrawTimes(std::move(drawTimes)) {}

int32_t ShopDrawDataWrapper::TotalDrawTimes() const {
    // The race-royal total is read from PointsRaceModel, because claiming a reward can lower it
    // there.
    return Type == ShopDrawType::RaceRoyalShopDrawType ? PointsRaceController::Instance().Model().TotalDrawTimes
                                                       : ShopDrawController::Instance().GetTotalDrawTimes(Type);
}

bool ShopDrawDataWrapper::GetDrawRewardState(int32_t idx) const {
    return Type == ShopDrawType::RaceRoyalShopDrawType &&
           PointsRaceController::Instance().Model().DrawRewardStates.GetOr(idx);
}

// With steps of 10 and 30 and a total of 15, only the first step counts: the result is true until
// its reward is claimed, then false until the total reaches 30.
bool ShopDrawDataWrapper::HasAccDrawCanReward() const {
    for (size_t i = 0; i < DrawTimes.size(); i++)
        if (TotalDrawTimes() >= DrawTimes[i] && !GetDrawRewardState(static_cast<int32_t>(i))) return true;
    return false;
}

// --- the player's

ShopDrawController::ShopDrawController() : model_(Make<ShopDrawModel>()), requests_(std::make_unique<Requests>()) {}
ShopDrawController::~ShopDrawController() = default;

void ShopDrawController::OnModuleInitialize() {
    // Replaces the model made in the constructor, so the controller works on the registered one.
    model_ = GetModel<ShopDrawModel>();
}

void ShopDrawController::OnModuleUninitialize() {
    // Cancelled before the fields are cleared, since a completed draw would write drawTimes_ and
    // rewardList_ again.
    requests_->Cancel();
    currentShop_ = nullptr;
    drawTimes_ = 0;
    rewardList_.clear();
}

void ShopDrawController::InitByGashaponData(const protocol::GashaponData& data) {
    model_->TotalDrawTimes = data.ShopTotalDrawCounts;
    // The shops are rebuilt on each call, so wrappers made earlier keep the old shop objects.
    model_->Shops.clear();
    for (const config::ShopDrawDefine& define : battle::ConfigData().ShopDraw)
        model_->Shops[define.ID] = Make<ShopDrawData>(define);
    if (model_->Shops.empty()) GAME_ERROR("抽奖商店配置为空");
}

// Returns a wrapper even on failure; its ShopDrawData is then null and must be tested, as
// DrawReward does.
Ref<ShopDrawDataWrapper> ShopDrawController::GetShopDrawData(ShopDrawType type) const {
    const auto group = PointsRaceController::Instance().GetCurGroupDefine();
    Ref<ShopDrawData> shop;
    std::vector<int32_t> steps;
    if (type != ShopDrawType::RaceRoyalShopDrawType) {
        GAME_ERROR("未定义处理类型, shopType: {0}", type);
    } else if (group) {
        // The current group decides both which shop is open and at how many draws its rewards are
        // due.
        shop = model_->Shops.GetOr(group->ShopDrawID);
        steps.assign(group->DrawTimes.begin(), group->DrawTimes.end());
    }
    if (!shop) GAME_ERROR("获取抽奖商店失败, shopType: {0}", type);
    return Make<ShopDrawDataWrapper>(shop, type, std::move(steps));
}

int32_t ShopDrawController::GetTotalDrawTimes(ShopDrawType type) const {
    return model_->TotalDrawTimes.GetOr(static_cast<int32_t>(type));
}

int32_t ShopDrawController::GetTotalDrawTimes() const {
    return std::accumulate(model_->TotalDrawTimes.begin(), model_->TotalDrawTimes.end(), 0,
                           [](int32_t sum, const auto& one) { return sum + one.second; });
}

// --- draws

ShopDrawController::FailCode ShopDrawController::WhyNot(const ShopDrawDataWrapper& shop, int32_t times) const {
    const config::ShopDrawDefine& define = shop.ShopDrawData->Define;
    // Widened before multiplying: 100000 draws at 30000 each cost 3000000000, which does not fit
    // in 32 bits.
    if (!TokenController::Instance().IsTokenEnough(define.CostToken, int64_t{times} * define.CostTokenNum)) {
        // The token is generated with an amount of 0 just to get its name for the tip.
        MessageBoxView::ShowTips(MessageType::ShopDrawTokenNotEnoughWarning,
                                 StuffFactory::GenerateToken(define.CostToken, 0)->Name());
        return FailCode::TokenNotEnough;
    }
    // Rewards may wait below DrawTimesMax; from that total on, they must be claimed before the
    // next draw.
    if (shop.Type == ShopDrawType::RaceRoyalShopDrawType && shop.HasAccTimesReward() &&
        shop.TotalDrawTimes() >= config::Global::Define()->DrawTimesMax) {
        MessageBoxView::ShowTips(MessageType::GetAccDrawRewardsFirst);
        return FailCode::NeedGetAccDrawRewardsFirst;
    }
    static constexpr struct {
        GoodsType type;
        MessageType tip;
        FailCode code;
    } Bags[] = {
        {GoodsType::Equip, MessageType::EquipmentBagFull, FailCode::EquipmentBagFull},
        {GoodsType::Weapon, MessageType::WeaponBagFull, FailCode::WeaponBagFull},
        {GoodsType::SkillStone, MessageType::SkillStoneBagFull, FailCode::SkillStoneBagFull},
        {GoodsType::Retinue, MessageType::RetinueBagFull, FailCode::RetinueBagFull},
    };
    // The first full type that has an entry in the table decides. Full bags of other types don't
    // stop a draw.
    for (const GoodsType full : KnapsackController::Instance().GetFullBagTypes())
        for (const auto& bag : Bags)
            if (bag.type == full) {
                FullBag::Tell(bag.type, bag.tip);
                return bag.code;
            }
    return FailCode::None;
}

// Without a shop, or for fewer than one draw, it returns without calling onFailed. The callback
// reports refusals by WhyNot; a failed server request is only logged.
void ShopDrawController::DrawReward(int32_t times, Failed onFailed) {
    if (!currentShop_ || !currentShop_->ShopDrawData || times < 1) return;
    const FailCode code = WhyNot(*currentShop_, times);
    if (code == FailCode::None)
        requests_->Run(RequestDrawReward(currentShop_, times));
    else if (onFailed)
        onFailed(code);
}

// The shop is passed by value, so the coroutine keeps it while it waits, even if currentShop_
// changes.
Task<> ShopDrawController::RequestDrawReward(Ref<ShopDrawDataWrapper> shop, int32_t times) {
    const config::ShopDrawDefine& define = shop->ShopDrawData->Define;
    const auto reply = co_await requests_->Ask<protocol::MessageID::RacingShopDraw>(
        {.Times = times, .ShopDrawType = shop->Type, .ShopId = define.ID}, {.guard = RequestGuard::SameMessage});
    // Tested before the failure check, so a repeated request is not logged as a failed draw.
    if (reply.IsDuplicate) co_return;
    if (!reply) {
        GAME_ERROR("抽奖失败, code: {0}, msg is NULL? {1}", reply.Code, reply.Get() == nullptr);
        co_return;
    }
    // Nothing is changed before this point, so a failed request leaves counts, items and tokens as
    // they were.
    drawTimes_ = times;
    rewardList_ = StuffTranslator::ToGamePlay(reply->Rewards);
    model_->TotalDrawTimes[static_cast<int32_t>(shop->Type)] += times;
    // This second count is the one that ShopDrawDataWrapper::TotalDrawTimes reads for race royal.
    if (shop->Type == ShopDrawType::RaceRoyalShopDrawType)
        PointsRaceController::Instance().Model().TotalDrawTimes += times;
    SettlementController::Instance().AddStuffs(rewardList_, ItemChangeReason::ShopDraw, {define.ID});
    TokenController::Instance().UseToken(define.CostToken, times * define.CostTokenNum,
                                         ItemChangeReason::DrawShopConsume, {define.ID});
    // Sent after the counts, items and tokens are updated, so listeners read the new state.
    SendCmd(UICMD::ShopDrawUnlockStateChanged);
    // What was paid for is shown in any case.
    const Action show = [this] { ShowRewards(); };
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::ShopDraw, show, show);
}

void ShopDrawController::ShowRewards() {
    SendCmd(UICMD::ShopDrawDrawing);
    GuideManager::Trigger(GuideOccasion::DrawSuccess);
}

void ShopDrawController::RequestGetDrawJackpotReward(int32_t idx, Rewarded onRewarded) {
    // The maximum is taken when the request is made, because currentShop_ may be another one when
    // the reply arrives. Without a shop it is 0.
    requests_->Ask<protocol::MessageID::ReqGetDrawJackpotReward>(
        {.Idx = idx}, [=, this, max = currentShop_ ? currentShop_->MaxDrawTimes() : 0](const auto& reply) {
            if (reply.IsDuplicate) return;
            if (!reply)
                return GAME_ERROR("领取累计抽奖奖励失败, code: {0}, msg == NULL? {1}", reply.Code,
                                  reply.Get() == nullptr);
            const StuffData::Stuffs rewards = StuffTranslator::ToGamePlay(reply->Rewards);
            SettlementController::Instance().AddStuffs(rewards, ItemChangeReason::Other);
            PointsRaceModel& race = PointsRaceController::Instance().Model();
            if (reply->IsReset) {
                // A reset starts a new round and carries surplus draws over: a total of 105 with a
                // maximum of 100 leaves 5, and a smaller total ends at 0. All steps can then be
                // claimed again.
                race.TotalDrawTimes = std::max(0, race.TotalDrawTimes - max);
                race.DrawRewardStates.clear();
            } else {
                // Without a reset, only this step is marked, which makes HasAccDrawCanReward skip
                // it.
                race.DrawRewardStates[idx] = true;
            }
            if (onRewarded) onRewarded(rewards);
            SendCmd(UICMD::ShopDrawUnlockStateChanged);
        });
}

} // namespace client
