// The capsule machines: which are open, draws and what they cost, the draw history, and the show of the results.
//
//   GashaponController& gacha = GashaponController::Instance();
//   gacha.SetCurSelectedPool(pool);
//   gacha.OnClickBtnGashapon(10, costIndex, &GachaEffectMainView::Show);
//
// A draw is applied as soon as the server has answered. Its show follows in a scene of its own, for which all windows
// close; GachaResultView lies over it and leads back to the shop.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/hall/home/HallNavItem.h"
#include "client/features/shop/gacha/GashaponModel.h"
#include "client/services/FrameBatch.h"
#include "framework/mvc/BaseController.h"
#include "protocol/Types.h"

#include <memory>
#include <set>

namespace protocol {
struct GashaponS2C;
}

namespace client {

class GachaShow;
class Requests;

class GashaponController final : public BaseController<GashaponController> {
public:
    // Something to be seen before the results. It gets the call that shows them, and must make it in the end.
    using GashaponEnd = Delegate<void(Action showResults)>;

    GashaponController();
    ~GashaponController() override;

    // --- pools

    void InitByGashaponData(const protocol::GashaponData& data);
    // An empty map changes nothing.
    void RefreshGashaponPoolLimitTimes(const OrderedMap<int32_t, int32_t>& drawsToday);
    void OnAddScheduleModule(ScheduleActivityData& activity, ActivityModuleBase& module);

    // Whether the player has any machine at all.
    bool IsUnLocked() const;
    // The pools that the player may see, by priority.
    std::vector<Ref<GashaponPool>> GetPoolList() const;
    Maybe<GashaponPool> GetGashaponPoolByID(int32_t id) const;
    Maybe<ActivityModuleGashapon> GetActivityGashaponPool(int32_t poolID) const;
    bool IsActivityGashaponPoolOpen(int32_t poolID) const;
    // When the next of all pools closes; GashaponPool::NeverCloses if none does.
    int64_t GetNearestCloseTime() const;
    std::vector<config::GoodsType> GetPoolContainsGoodsType(const GashaponPool& pool) const;

    Maybe<GashaponPool> CurSelectedPool() const { return GetGashaponPoolByID(curSelectedPoolID_); }
    // Also marks an activity's pool as seen.
    void SetCurSelectedPool(GashaponPool& pool);
    const std::map<int32_t, int64_t>& UpPoolSelectedDictionary() const { return model_->UpPoolSelectedDictionary; }

    // The newest first. A collection of 0, or one that isn't in the table, stands for all.
    std::vector<GashaponHistory> GetAllHistoriesByType(int32_t collection, int32_t most) const;

    // --- draws from the selected pool: GashaponDraws.cpp. A refusal is explained to the player

    // Pays with the cost at that index as far as it goes, and asks whether to pay the rest with the next.
    void OnClickBtnGashapon(int32_t times, int32_t costIndex, GashaponEnd onGashaponEnd = {});
    // At the pool's own price for several.
    void OnClickBtnMultiGashaponByGem(int32_t times, GashaponEnd onGashaponEnd = {});
    void OnClickBtnAdGashapon(GashaponEnd onGashaponEnd = {});
    // From the request until the results are shown. Buttons ignore taps meanwhile.
    bool IsRequestGashapon() const { return isRequestGashapon_; }

    // The commodity that the player draws with, to which the shop returns afterwards; 0 elsewhere.
    int32_t CurSelectedCommodityID = 0;
    // To which the close button of the machines' page leads.
    HallNavItem PrePageBeforeScrollInGachaView = HallNavItem::Adventure;

    // --- the show: GashaponScene.cpp

    bool InGashaponResultView() const { return inGashaponResultView_; }
    // While the hall returns from the show, its own pop-ups wait.
    bool WillSwitchToGashaponTab() const { return willSwitchToGashaponTab_; }
    int32_t CurrentGashaponTimes() const { return currentGashaponTimes_; }
    // Null before the first draw and after the scene was left.
    Maybe<GachaShow> CurrentShow() const;
    void SkipGachaShow();
    // Does nothing outside the scene.
    void UnloadGachaScene(bool showHallView);

private:
    struct Draw {
        Ref<GashaponPool> pool;
        int32_t times;
        StuffData::Stuffs costs;
        bool isAd;
        GashaponEnd onEnd;
    };

    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void ResetLimitPullTimes();
    void RefreshGachaViewRedDot() const;
    void CollectGoodsTypes(int32_t jackpotID, std::set<config::GoodsType>& types, std::set<int32_t>& visited) const;

    bool CheckPoolIsInValid(const GashaponPool* pool, int32_t times) const;
    bool CheckBagIsFull(const GashaponPool& pool) const;
    Task<> PayAndDraw(int32_t times, int32_t costIndex, GashaponEnd onEnd);
    void RequestGacha(Draw draw);
    void OnReceiveGachaResult(const Draw& draw, const protocol::GashaponS2C& reply);
    void UpdateJackpotPullTimes(const GashaponPool& drawn, const protocol::JackpotInfo& info);

    void ShowResults(const StuffData::Stuffs& results);
    Task<> ShowGachaScene(StuffData::Stuffs results);
    void PlayShow(const StuffData::Stuffs& results);

    Ref<GashaponModel> model_;
    int32_t curSelectedPoolID_ = 0;
    bool isRequestGashapon_ = false;
    int32_t currentGashaponTimes_ = 0;
    bool inGashaponResultView_ = false;
    bool willSwitchToGashaponTab_ = false;
    Ref<GachaShow> show_;
    std::unique_ptr<Requests> requests_;
    OwnerScope listeners_;
    OwnerScope scene_; // outlives the session, so that a scene that is still loading is unloaded again
    FrameBatch redDot_{[this] { RefreshGachaViewRedDot(); }};
};

} // namespace client
