// Benefits that come back every week: each begins on a day of the week and lasts for some time.
#pragma once

#include "client/features/progress/privileges/PrivilegeManager.h"
#include "framework/mvc/BaseController.h"

namespace config {
struct IncreaseActivityDefine;
}

namespace client {

class IncreaseActivityData final : public Object, public IPrivileges {
public:
    explicit IncreaseActivityData(const config::IncreaseActivityDefine& define) : Define(define) {}

    const config::IncreaseActivityDefine& Define;

    bool IsUnlock() const;
    std::vector<PrivilegeData> ActivePrivilegeData() const override;
    bool HasActivePrivilege(config::Privilege privilege) const;
};

class IncreaseActivityModel final : public BaseModel {
public:
    std::vector<Ref<IncreaseActivityData>> DataList; // in table order
    void Reset() override {}
};

class IncreaseActivityController final : public BaseController<IncreaseActivityController> {
public:
    // Registers the benefits again, after one was unlocked or the day has changed.
    void RefreshData();

    // The first that grants the privilege now, or null.
    Maybe<IncreaseActivityData> GetDataByContainsPrivilege(config::Privilege privilege) const;
    bool HasActivePrivilege(config::Privilege privilege) const { return GetDataByContainsPrivilege(privilege); }
    // The privilege's name, whether it is granted now or not; empty if nothing ever grants it.
    std::string GetIncreaseActivityPrivilegeTypeDes(config::Privilege privilege) const;

private:
    void OnModuleInitialize() override;
    void OnPrepareData() override { RefreshData(); }

    Ref<IncreaseActivityModel> model_ = Make<IncreaseActivityModel>();
};

} // namespace client
