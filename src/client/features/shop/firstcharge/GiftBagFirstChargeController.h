// The gift for the player's first payment: a reward on each of three days, and more rewards once the payments reach the
// amounts of the table. Watching a promotional video brings a small reward.
#pragma once

#include "client/features/hall/autopopups/IAutoEject.h"
#include "client/features/items/stuff/StuffData.h"
#include "framework/mvc/BaseController.h"

#include <array>
#include <memory>
#include <set>

namespace config {
struct GiftBagFirstChargeDefine;
}
namespace protocol {
struct PurchaseData;
enum class VideoRewardType : int32_t;
} // namespace protocol

namespace client {

class Requests;

// The player's state, and the pop-up that shows it.
class GiftBagFirstChargeData final : public Object, public IAutoEject {
public:
    static constexpr int32_t Days = 3;

    bool IsCharged = false;
    int64_t CanGetRewardTimestamp = 0; // of the first payment, in seconds of game time
    std::array<bool, Days> RewardStates{};
    std::set<int32_t> AccRewarded; // positions in the table's list of amounts
    std::set<protocol::VideoRewardType> VideoRewarded;

    // The reward of day 0, 1 or 2.
    static StuffData::Stuffs RewardOfDay(int32_t day);
    // How many days have been reached: 0 to 3.
    int32_t GetCanRewardedDay() const;
    bool CanGetReward() const;
    bool IsAllRewarded() const;
    std::string ToString() const override;

    AutoEjectGroup Group() const override { return AutoEjectGroup::FirstChargeReward; }
    std::string AutoEjectName() const override { return "GiftBagFirstChargeData"; }
    bool OnlyEjectOnce() const override { return true; }
    bool CheckValid(HallNavItem page) const override;
    void Eject(ShowEnd end) override;
};

class GiftBagFirstChargeModel;

class GiftBagFirstChargeController final : public BaseController<GiftBagFirstChargeController> {
public:
    using Rewarded = Delegate<void(const StuffData::Stuffs& items)>;

    GiftBagFirstChargeController();
    ~GiftBagFirstChargeController() override;

    void Init(const protocol::PurchaseData& record);
    // After every payment.
    void CompleteFirstChargePurchase(int32_t commodityID);

    static const config::GiftBagFirstChargeDefine& Define();
    GiftBagFirstChargeData& FirstChargeData() const;
    // There is something left to claim.
    bool IsUnlock() const;
    bool CanGetReward() const;
    // `index` is a position in the table's list of amounts.
    bool CanGetAccReward(int32_t index) const;
    bool IsAccRewarded(int32_t index) const;

    // Tab 0 claims all days that have been reached, tab k the k-th amount's reward. The items have been granted when
    // `onRewarded` gets them.
    void ReqRewardFirstCharge(int32_t tab, Rewarded onRewarded, Action onRefused = {});
    void ReqVideoReward(protocol::VideoRewardType type, Rewarded onRewarded);
    void RecordAutoEjectTime();

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void ReadClaims(const protocol::PurchaseData& record);
    void RefreshClaims();

    Ref<GiftBagFirstChargeModel> model_;
    std::unique_ptr<Requests> requests_;
};

} // namespace client
