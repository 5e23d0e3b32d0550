/*
 * Works out what the player sees of one pool from its config row, the server's counters and the
 * clock: prices, previews, draws left to a certain prize, and whether it is open. Pools tied to an
 * activity have no dates of their own and look them up through GashaponController. IsUnlock comes
 * first in this chain, IsShow builds on it, and the red dot builds on IsShow.
 */
#include "client/features/shop/gacha/GashaponPool.h"

#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/enums/GashaponOpenType.h"
#include "config/records/JackpotDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeUtility.h"
#include "protocol/Types.h"

namespace client {

ACTIVITY_MODULE(GashaponDropRateUP, ActivityModuleGashapon)

namespace {

StuffData::Stuffs ItemsToShow(const config::List<config::GoodsType>& types, const config::List<int32_t>& ids) {
    // Previews have no amounts, so a list of zeros as long as the IDs fills that place.
    return StuffFactory::GenerateList(types, ids, std::vector<int32_t>(ids.size()));
}

int32_t AdvancePointOf(int32_t jackpotID) {
    // An ID of 0 and one that isn't in the table both give NoPrize, so callers have one case to
    // test.
    const auto jackpot = jackpotID == 0 ? nullptr : battle::ConfigData().GetJackpotByID(jackpotID);
    return jackpot ? jackpot->AdvancePoint : GashaponPool::NoPrize;
}

int32_t DrawsLeft(int32_t needed, int32_t counted) {
    // NoPrize is a marker and not a number of draws, so it must pass through without being
    // reckoned with.
    return needed == GashaponPool::NoPrize ? needed : needed - counted + 1;
}

} // namespace

GashaponPool::GashaponPool(const config::GashaponDefine& define, const protocol::JackpotInfo& info)
    : ID(define.ID),
      GachaPoolDefine(define),
      PullTimes_1(info.LuckPoint),
      PullTimes_2(info.LuckPoint2),
      GrandTimes(info.GradePrizeCount),
      LastTimeAdGacha(info.LastAdTimestamp) {}

std::string GashaponPool::Name() const {
    return LocalizedStr(GachaPoolDefine.NameText);
}

// --- prices and previews

StuffData::Stuffs GashaponPool::CostStuffList() const {
    return StuffFactory::GenerateList(GachaPoolDefine.CostGoodsType, GachaPoolDefine.CostGoodsId,
                                      GachaPoolDefine.CostGoodsNum);
}

Ref<StuffData> GashaponPool::MultiCostStuff() const {
    // Null tells OnClickBtnMultiGashaponByGem that the pool has no such price.
    if (!OnlyMultiCostByGem()) return nullptr;
    return StuffFactory::GenerateToken(config::Token::Gem, GachaPoolDefine.DrawNumCostGemNum);
}

Ref<StuffData> GashaponPool::UndiscountedGems(int32_t times) const {
    // What the draws would cost one by one: at 150 gems each, 10 come to 1500. Null if gems aren't
    // among the prices.
    for (const Ref<StuffData>& price : CostStuffList())
        if (ItemUtility::IsToken(price, config::Token::Gem))
            return StuffFactory::GenerateToken(config::Token::Gem, price->Num * times);
    return nullptr;
}

StuffData::Stuffs GashaponPool::PreviewStuffData() const {
    return ItemsToShow(GachaPoolDefine.PreviewGoodsType, GachaPoolDefine.PreviewGoodsID);
}

StuffData::Stuffs GashaponPool::UPStuffData() const {
    return ItemsToShow(GachaPoolDefine.UpGoodsType, GachaPoolDefine.UpGoodsID);
}

Ref<StuffData> PriceOf(const StuffData& one, int32_t draws) {
    return StuffFactory::Generate(one.Type, one.ID, one.Num * draws);
}

// --- certain prizes

int32_t GashaponPool::ConsolationPrizeNeedPullTimes() const {
    return AdvancePointOf(GachaPoolDefine.LuckPointJackPotID);
}

int32_t GashaponPool::GrandNeedPullTimes() const {
    return AdvancePointOf(GachaPoolDefine.LuckPointJackPotID_2);
}

int32_t GashaponPool::NextConsolationPrizeNeedPullTimes() const {
    return DrawsLeft(ConsolationPrizeNeedPullTimes(), PullTimes_1);
}

int32_t GashaponPool::NextGrandNeedPullTimes() const {
    return DrawsLeft(GrandNeedPullTimes(), PullTimes_2);
}

// --- when it is open

bool GashaponPool::IsUnlock() const {
    return LockGate::Of(GachaPoolDefine).IsOpen();
}

bool GashaponPool::IsShow() const {
    if (!IsUnlock()) return false;
    return GachaPoolDefine.GashaponOpenType == config::GashaponOpenType::DefaultOpen ||
           GashaponController::Instance().IsActivityGashaponPoolOpen(ID);
}

int64_t GashaponPool::PoolCloseTime() const {
    if (GachaPoolDefine.GashaponOpenType != config::GashaponOpenType::ActivityOpen) return NeverCloses;
    // The activity may not be registered yet; until then the pool counts as one without an end.
    const auto activity = GashaponController::Instance().GetActivityGashaponPool(ID);
    return activity ? activity->EndTimestamp() : NeverCloses;
}

bool GashaponPool::IsAdGachaUnlock() const {
    // A waiting time of 0 in the config means that the pool has no advert draws at all, whatever
    // its unlock condition says.
    return GachaPoolDefine.AdvertisingIncentivesCDTime != 0 &&
           LockGate{GachaPoolDefine.AdvertisingIncentivesUnlockCondition,
                    GachaPoolDefine.AdvertisingIncentivesUnlockConditionOperation}
               .IsOpen();
}

bool GashaponPool::CanAdGacha() const {
    return IsAdGachaUnlock() && TimeUtility::GetGameTime() >= NextAdGachaTimestamp();
}

std::string GashaponPool::NextAdGachaTime() const {
    return TimeFormulateHelper::TimeFormulate1(NextAdGachaTimestamp() - TimeUtility::GetGameTime());
}

bool GashaponPool::UpPoolRedPoint() const {
    // IsShow also guards the lookup below: a pool of this type is shown only if its activity is
    // registered, so the pointer can't be null there.
    if (GachaPoolDefine.GashaponOpenType != config::GashaponOpenType::ActivityOpen || !IsShow()) return false;
    const auto& seen = GashaponController::Instance().UpPoolSelectedDictionary();
    const auto time = seen.find(ID);
    // The last look is compared with the start of the activity, so each new run lights the dot
    // again. A look at 500 is older than a start at 800 and gives a dot; a look at 900 ends it.
    return time == seen.end() ||
           time->second < GashaponController::Instance().GetActivityGashaponPool(ID)->BeginTimestamp;
}

int32_t GashaponHistory::Collection() const {
    const auto pool = battle::ConfigData().GetGashaponByID(PoolID);
    // A pool that has left the table gives 0, so its entries appear only in the list of all draws.
    return pool ? pool->RecordCollection : 0;
}

} // namespace client
