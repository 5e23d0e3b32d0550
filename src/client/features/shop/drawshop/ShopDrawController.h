// The draw shop: random rewards for the currency of the competitions. At certain numbers of draws, further rewards can
// be claimed, and must be at the last one.
//
//   ShopDrawController::Instance().SetCurrentShop(ShopDrawType::RaceRoyalShopDrawType);
//   ShopDrawController::Instance().DrawReward(5, onFailed);     UICMD::ShopDrawDrawing follows with the RewardList
#pragma once

#include "base/OrderedMap.h"
#include "base/Task.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/enums/Token.h"
#include "framework/mvc/BaseController.h"

#include <memory>

namespace config {
struct ShopDrawDefine;
}
namespace protocol {
struct GashaponData;
enum class ShopDrawType : int32_t;
} // namespace protocol

namespace client {

class Requests;

class ShopDrawData final : public Object {
public:
    struct PreviewData {
        int32_t RewardLevel; // 1 to 6, the best last
        StuffData::Stuffs Rewards;
    };

    explicit ShopDrawData(const config::ShopDrawDefine& define);

    const config::ShopDrawDefine& Define;
    std::vector<PreviewData> PreviewRewardsData;
};

// A draw shop, and how far the player has come with its rewards for many draws.
class ShopDrawDataWrapper final : public Object {
public:
    ShopDrawDataWrapper(Ref<client::ShopDrawData> shop, protocol::ShopDrawType type, std::vector<int32_t> drawTimes);

    const Ref<client::ShopDrawData> ShopDrawData; // null if the player has none
    const protocol::ShopDrawType Type;
    const std::vector<int32_t> DrawTimes; // that bring a further reward, ascending

    int32_t MaxDrawTimes() const { return DrawTimes.empty() ? 0 : DrawTimes.back(); }
    bool HasAccTimesReward() const { return MaxDrawTimes() > 0; }
    int32_t TotalDrawTimes() const;
    bool GetDrawRewardState(int32_t idx) const; // claimed
    bool HasAccDrawCanReward() const;
};

class ShopDrawModel;

class ShopDrawController final : public BaseController<ShopDrawController> {
public:
    enum class FailCode : int32_t {
        None,
        TokenNotEnough,
        EquipmentBagFull,
        WeaponBagFull,
        NeedGetAccDrawRewardsFirst,
        SkillStoneBagFull,
        RetinueBagFull,
    };
    using Failed = Delegate<void(FailCode)>;
    using Rewarded = Delegate<void(const StuffData::Stuffs& rewards)>;

    ShopDrawController();
    ~ShopDrawController() override;

    void InitByGashaponData(const protocol::GashaponData& data);

    // The one that the windows show. Null before the first SetCurrentShop.
    Maybe<ShopDrawDataWrapper> CurrentShop() const { return currentShop_.Get(); }
    void SetCurrentShop(protocol::ShopDrawType type) { currentShop_ = GetShopDrawData(type); }
    Ref<ShopDrawDataWrapper> GetShopDrawData(protocol::ShopDrawType type) const;
    int32_t GetTotalDrawTimes(protocol::ShopDrawType type) const;
    int32_t GetTotalDrawTimes() const;

    // Draws from the current shop. A refusal is explained to the player, and `onFailed` runs.
    void DrawReward(int32_t times, Failed onFailed = {});
    // How many times the last draw drew, and its prizes.
    int32_t DrawTimes() const { return drawTimes_; }
    const StuffData::Stuffs& RewardList() const { return rewardList_; }
    // `onRewarded` runs only on success. The rewards have been granted then.
    void RequestGetDrawJackpotReward(int32_t idx, Rewarded onRewarded);

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    FailCode WhyNot(const ShopDrawDataWrapper& shop, int32_t times) const;
    Task<> RequestDrawReward(Ref<ShopDrawDataWrapper> shop, int32_t times);
    void ShowRewards();

    Ref<ShopDrawModel> model_;
    Ref<ShopDrawDataWrapper> currentShop_;
    int32_t drawTimes_ = 0;
    StuffData::Stuffs rewardList_;
    std::unique_ptr<Requests> requests_;
};

} // namespace client
