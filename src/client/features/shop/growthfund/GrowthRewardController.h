// Growth funds: rewards for character levels. Grade 0 is free; each other grade becomes active when its commodity is
// bought. A label gathers the grades of one fund, which are shown side by side.
#pragma once

#include "base/OrderedMap.h"
#include "base/Task.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "framework/mvc/BaseController.h"

#include <map>
#include <memory>
#include <vector>

namespace config {
struct GrowthRewardDefine;
}
namespace protocol {
struct GrowthReward;
struct GrowthRewardActiveS2C;
} // namespace protocol

namespace client {

class Commodity;
class GrowthRewardModel;
class Requests;

class GrowthRewardData final : public Object {
public:
    enum class RewardState : int32_t { Locked, Claimable, Claimed };

    explicit GrowthRewardData(const config::GrowthRewardDefine& define);

    const config::GrowthRewardDefine& Define;
    const StuffData::Stuffs RewardStuffs;
    bool IsRewarded; // true from the start without items

    bool IsUnlocked() const;
    RewardState State() const;
    // The text of the first condition that isn't met, or nothing.
    std::string UnlockDesc() const;
};

class GrowthRewardController final : public BaseController<GrowthRewardController> {
public:
    using Rewards = std::vector<Ref<GrowthRewardData>>;

    GrowthRewardController();
    ~GrowthRewardController() override;

    void InitByGrowthReward(const protocol::GrowthReward& record);
    void OnGrowthRewardActive(const protocol::GrowthRewardActiveS2C& push);
    // Claims all rewards of a fund that wait, and shows what they have brought.
    void ClaimRewards(int32_t label);

    // --- grades and rewards, in table order

    // The funds that the window offers: a later one follows when an earlier one is bought and its own rewards begin.
    std::vector<int32_t> GetUnlockedGradeLabels() const;
    std::vector<int32_t> GetGradeIds(int32_t label) const;
    bool IsActive(int32_t gradeID) const;
    // Null, with an error, for one that the tables don't know.
    Maybe<GrowthRewardData> GetGrowthRewardData(int32_t gradeID, int32_t id) const;
    Rewards GetGrowthRewardDataList(int32_t gradeID) const;
    const Rewards& AllRewards() const;
    std::map<int32_t, Rewards> GetCharacterLvToRewards(int32_t label) const;

    bool IsAllRewarded() const;
    bool IsAllRewardedByGradeID(int32_t gradeID) const;

    // --- the offer

    static bool IsEntryUnlocked();
    bool IsShowRedPoint() const;
    bool IsShowRedPoint(int32_t label) const;
    // Null for the free grade.
    Maybe<Commodity> GetCommodity(int32_t gradeID) const;

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    bool IsAllRewarded(int32_t label) const;
    bool HasUnlockedReward(int32_t gradeID, int32_t label) const;
    bool HasPaidGrade(int32_t label) const;
    Task<> RequestRewards(int32_t label);

    Ref<GrowthRewardModel> model_;
    std::unique_ptr<Requests> requests_;
    bool isClaiming_ = false;
};

} // namespace client
