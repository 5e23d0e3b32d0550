// The turntable: a local activity with single draws, which are free once in a while, cheaper batches, a track of
// rewards for the number of draws, and a shop for the currency that it costs.
#pragma once

#include "client/archive/Archive.h"
#include "client/features/daily/activities/local/Activity.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"

namespace config {
struct JackpotDefine;
struct PersonalActivitiesDrawDefine;
} // namespace config
namespace protocol {
struct ActivityTurntableLottery;
struct TurntableLotteryData;
} // namespace protocol

namespace client {

class ActivityData_Draw final : public Activity {
public:
    ActivityData_Draw(const config::ActivityCollectionDefine& define, const protocol::ActivityData& data);

    const config::PersonalActivitiesDrawDefine& DrawDefine;
    const config::JackpotDefine& JackpotDefine;
    const StuffData::Stuffs JackpotPreviewStuffs; // by slot of the wheel
    int64_t LatestFreeTime = 0;                   // Unix seconds; 0: never

    CumulativeRewardModule& CumulativeReward() const { return *GetModules<CumulativeRewardModule>(); }
    ShopModule& Shop() const { return *GetModules<ShopModule>(); }

    bool CanFreeDraw() const;
    bool HasFreeTimes() const;
    int64_t NextFreeTime() const; // Unix seconds
    StuffData::Stuffs GetDrawCost(bool isBatchDraw) const;
    void UpdateTurntableLotteryData(const protocol::TurntableLotteryData& data);

    void OnClickEntry() override;
    void ShowPopup(Action onClose) override;
    bool HasReward() const override;
    bool RedPointState() const override { return IsShow() && (HasFreeTimes() || HasReward()); }
    std::string GetActivityWndUrl() const override;
};

class LocalActivityModel_Draw final : public BaseModel, public IExposable {
public:
    int32_t LuckPoint = 0;
    OrderedMap<int32_t, int64_t> PopupTimeDic;           // logic times by activity id; archived
    OrderedMap<int32_t, int64_t> IsSkipAnim;             // until when the wheel doesn't turn, by activity id; archived
    OrderedMap<int32_t, Ref<ActivityData_Draw>> DrawDic; // by activity id

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;
};

class LocalActivityController_Draw final : public BaseController<LocalActivityController_Draw>,
                                           public IActivityController {
public:
    using Draws = std::vector<StuffData::Stuffs>; // the items of each draw

    Ref<Activity> GetActivityByActivityID(int32_t activityID) const override;
    void UpdateActivity(const config::ActivityCollectionDefine& define, const protocol::ActivityData& data) override;
    void InitByTurntableLotteryData(const protocol::ActivityTurntableLottery& data);

    int32_t LuckPoint() const { return model_->LuckPoint; }
    void UpdatePopupTime(int32_t activityID);
    // The choice lasts until the activity ends.
    bool IsSkipAnim(int32_t activityID);
    void SetSkipAnim(const Activity& activity, bool skipAnim);

    // --- requests, which grant and pay. The callbacks run only on success.

    enum class DrawKind { Single, Free, Batch };
    // `times` counts for single draws.
    void ReqTurntableLotteryDraw(ActivityData_Draw& activity, DrawKind kind, int32_t times,
                                 Delegate<void(const Draws&)> onDrawn);
    void ReqTurntableLotteryCumulativeReward(ActivityData_Draw& activity, int32_t needNum);

private:
    void OnModuleInitialize() override { model_ = GetModel<LocalActivityModel_Draw>(); }
    void OnModuleUninitialize() override { requests_.Cancel(); }

    Ref<LocalActivityModel_Draw> model_ = Make<LocalActivityModel_Draw>();
    Requests requests_;
};

} // namespace client
