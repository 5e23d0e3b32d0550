/*
 * Turns the rows of the IncreaseActivity table into privilege sources and reports what they grant
 * at the moment. The model keeps one entry per row, filled once at initialisation; an entry stores
 * no state of its own and works out its active privileges from its gate and the game clock on each
 * question. RefreshData hands the entries to the PrivilegeManager, so the model has to be filled
 * before it runs.
 */
#include "client/features/daily/activities/increase/IncreaseActivityController.h"

#include "battle/config/ConfigData.h"
#include "client/features/daily/weekendsign/WeekendSignEvents.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/shop/monthcards/SubscriptionEvents.h"
#include "client/services/NamedSteps.h"
#include "config/records/IncreaseActivityDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeUtility.h"
#include "protocol/Request.h"

#include <algorithm>

namespace client {

MODEL(IncreaseActivityModel)
CONTROLLER(IncreaseActivityController)

NAMED_STEP_WITH(IncreaseActivityController, RefreshData, protocol::RefreshGameDataS2C) {
    IncreaseActivityController::Instance().RefreshData();
}

bool IncreaseActivityData::IsUnlock() const {
    return LockGate::Of(Define).IsOpen();
}

std::vector<PrivilegeData> IncreaseActivityData::ActivePrivilegeData() const {
    std::vector<PrivilegeData> active;
    if (!IsUnlock()) return active;
    const int64_t elapsed = TimeUtility::GetLogicGameTime() - TimeUtility::GetPreWeekTimestamp(Define.Week);
    // Privilege, PrivilegeValue and Duration are parallel columns, so one row can hold privileges
    // that start together and end apart. With durations of 100 and 200, an elapsed time of 150
    // leaves only the second; at exactly 200 that one is gone too.
    for (int32_t i = 0; i < Define.Privilege.Count(); i++)
        if (elapsed < Define.Duration.Get(i)) active.push_back({Define.Privilege[i], Define.PrivilegeValue.Get(i)});
    return active;
}

bool IncreaseActivityData::HasActivePrivilege(config::Privilege privilege) const {
    return std::ranges::count(ActivePrivilegeData(), privilege, &PrivilegeData::Type) > 0;
}

void IncreaseActivityController::OnModuleInitialize() {
    model_ = GetModel<IncreaseActivityModel>();
    model_->DataList.clear();
    for (const config::IncreaseActivityDefine& row : battle::ConfigData().IncreaseActivity)
        model_->DataList.push_back(Make<IncreaseActivityData>(row));
}

void IncreaseActivityController::RefreshData() {
    PrivilegeManager& privileges = PrivilegeManager::Instance();
    // The old registrations come off before the entries go back on, so a repeated call doesn't
    // stack them.
    for (const auto& data : model_->DataList) privileges.RemovePrivilege(data.Get());
    for (const auto& data : model_->DataList) privileges.AddPrivilege(data.Get());
    SendCmd(UICMD::PrivilegeOutOfDate);
    SendCmd(UICMD::RefreshWeekendSignView);
}

Maybe<IncreaseActivityData> IncreaseActivityController::GetDataByContainsPrivilege(config::Privilege privilege) const {
    for (const auto& data : model_->DataList)
        if (data->HasActivePrivilege(privilege)) return data.Get();
    return nullptr;
}

std::string IncreaseActivityController::GetIncreaseActivityPrivilegeTypeDes(config::Privilege privilege) const {
    // The index found in Privilege also picks the name, from the first row that lists the
    // privilege.
    for (const auto& data : model_->DataList)
        if (const int32_t index = data->Define.Privilege.IndexOf(privilege); index >= 0)
            return LocalizedStr(data->Define.PrivilegeName.Get(index));
    return {};
}

} // namespace client
