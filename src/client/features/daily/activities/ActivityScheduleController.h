// Turns the server's activity records into ScheduleActivityData and hands them to the features that run them. A
// feature registers for a window kind or a module type with the step that OnModuleInitialize names:
//
//   NAMED_STEP(BattlePassController, RegisterActivityHandle) {
//       ActivityScheduleController::Instance().RegisterFocusModuleScheduleActivityController(
//           ActivityModule::BattlePass,
//           Bind<&BattlePassController::OnAddScheduleModule>(&BattlePassController::Instance()));
//   }
//
// The server may send an activity again; the handler then gets a new object for the same schedule id.
#pragma once

#include "base/Delegate.h"
#include "base/OwnerScope.h"
#include "client/features/daily/activities/ScheduleActivityData.h"
#include "framework/mvc/BaseController.h"

#include <map>
#include <vector>

namespace config {
enum class ActivityUIType : int32_t;
}
namespace protocol {
struct ActivityGlobalData;
struct AllGlobalActivityS2C;
struct GlobalActivityOverS2C;
struct InitGameActivityDataS2C;
struct ModifyGlobalActivityS2C;
struct NewGlobalActivityS2C;
struct QuestActivityRefreshInfo;
} // namespace protocol

namespace client {

class ActivityScheduleModel;

class ActivityScheduleController final : public BaseController<ActivityScheduleController> {
public:
    using ComposeHandler = Delegate<void(ScheduleActivityData& activity)>;
    using FocusHandler = Delegate<void(ScheduleActivityData& activity, ActivityModuleBase& module)>;

    ActivityScheduleController();
    ~ActivityScheduleController() override;

    // A key that is taken keeps its first handler.
    void RegisterComposeModuleScheduleActivityController(config::ActivityUIType type, ComposeHandler handler);
    void RegisterFocusModuleScheduleActivityController(config::ActivityModule type, FocusHandler handler);

    // --- from the server

    void InitByGlobalActivities(const std::vector<protocol::ActivityGlobalData>& activities);
    // Hands the player's progress to the modules.
    void InitByActivityData(const protocol::InitGameActivityDataS2C& data);
    void RequestInitActivityData();
    void OnReceiveNewGlobalActivity(const protocol::NewGlobalActivityS2C& push);
    void OnReceiveAllGlobalActivity(const protocol::AllGlobalActivityS2C& push);
    void OnReceiveModifyGlobalActivity(const protocol::ModifyGlobalActivityS2C& push);
    void OnReceiveGlobalActivityOver(const protocol::GlobalActivityOverS2C& push);
    void RefreshByQuestActivityData(const protocol::QuestActivityRefreshInfo& info);
    void PassDayRefreshActivityModule();

    // --- questions

    Maybe<ScheduleActivityData> GetScheduleActivityDataByScheduleID(int32_t scheduleID) const;
    std::vector<Ref<ScheduleActivityData>> GetAllScheduleActivityData() const;
    // The module that has replaced this one since the server sent its activity again, or the module itself.
    Ref<ActivityModuleBase> GetCurrent(ActivityModuleBase& module) const;
    bool CheckActivityIsActive(config::ActivityModule moduleType, int32_t activityModeID) const;

    // The choice lasts until the activity's end as it is known now.
    void SetSkipAnim(int32_t scheduleID, bool skipAnim);
    bool IsSkipAnim(int32_t scheduleID);

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void DispatchActivity(const protocol::ActivityGlobalData& record, bool isNew);
    void SetEnd(int32_t scheduleID, int64_t endTimestamp);
    void SyncQuests();
    void WaitForNextChange();
    template <class Module>
    Maybe<Module> FindModule(int32_t scheduleID) const;

    Ref<ActivityScheduleModel> model_;
    std::map<config::ActivityUIType, ComposeHandler> composeHandlers_;
    std::map<config::ActivityModule, FocusHandler> focusHandlers_;
    Subscription nextChange_; // the next begin or end of an activity or of a module
    OwnerScope session_;
};

} // namespace client
