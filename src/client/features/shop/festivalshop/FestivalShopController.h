// Shops that are open while an activity runs. The hall has a button for them.
#pragma once

#include "base/OwnerScope.h"
#include "client/archive/Archive.h"
#include "client/features/daily/activities/ActivityPopups.h"
#include "client/features/daily/activities/ScheduleActivityBase.h"
#include "client/features/shop/store/ShopData.h"
#include "framework/mvc/BaseController.h"

#include <map>

namespace config {
struct FestivalShopDefine;
}

namespace client {

class ActivityModuleFestivalShop final : public ActivityModuleBase {
public:
    ActivityModuleFestivalShop(int32_t moduleID, ScheduleActivityData& schedule,
                               const config::RelativeOpenDateInfo& dateInfo);

    const config::FestivalShopDefine& Define;

    std::vector<Ref<ShopData>> Shops() const;
    bool IsActive() const override;
    std::string GetActivityWndUrl() const override;
};

class FestivalShopData final : public ScheduleActivityBase {
public:
    FestivalShopData(Ref<ScheduleActivityData> schedule, Ref<ActivityModuleFestivalShop> module)
        : ScheduleActivityBase(std::move(schedule)), FestivalShopModule(std::move(module)) {}

    const Ref<ActivityModuleFestivalShop> FestivalShopModule;

    int32_t FestivalShopID() const { return FestivalShopModule->ModuleID; }
    bool IsActive() const { return ScheduleData->IsActive() && FestivalShopModule->IsActive(); }
};

class FestivalShopModel final : public BaseModel, public IExposable {
public:
    OrderedMap<int32_t, int64_t> FestivalShopPopupTimeDic;  // logic times by module id; archived
    std::map<int32_t, Ref<FestivalShopData>> FestivalShops; // by module id

    void Reset() override {
        FestivalShopPopupTimeDic.Clear();
        FestivalShops.clear();
    }
    void ArchiveFields(ArchiveWalk& walk) override;
};

class FestivalShopController final : public BaseController<FestivalShopController>, public ActivityPopups {
public:
    void OnAddScheduleModule(ScheduleActivityData& schedule, ActivityModuleBase& module);

    // Null for an unknown id.
    Ref<FestivalShopData> GetFestivalShopDataByID(int32_t id) const;
    std::vector<Ref<FestivalShopData>> GetAllFestivalShopData() const; // the open ones

    // Something to take for nothing, or for an advert.
    static bool HasGift(const Commodity& commodity);

    std::string AutoEjectName() const override { return "FestivalShopController"; }

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void OnActivityUpdate();
    void RefreshEntry();
    void RefreshEntryRedPoint();
    std::vector<int32_t> GetPlayable() const override;
    void ShowPopup(int32_t id, ShowEnd end) override;

    Ref<FestivalShopModel> model_ = Make<FestivalShopModel>();
    std::vector<int32_t> open_; // the shops that were open at the last refresh
    OwnerScope session_;
};

} // namespace client
