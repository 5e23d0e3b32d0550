// A weekly benefit: a reward for each day of the weekend, and the exchange of a weapon or skill stone for another one
// of its kind, which keeps ascension and level. The last exchange can be undone; the next one then has to wait.
#pragma once

#include "client/features/daily/activities/IActivityEntry.h"
#include "client/features/daily/weekendsign/WeaponExchange.h"
#include "client/services/Requests.h"
#include "config/enums/Week.h"
#include "framework/mvc/BaseController.h"

#include <map>

namespace config {
struct DailyWeeksSignDefine;
}
namespace protocol {
struct DailySignData;
struct GetWeaponSkillCareInfoS2C;
struct Stuff;
} // namespace protocol

namespace client {

// The benefit while it is granted.
class WeekendSignData final : public IActivityEntry {
public:
    explicit WeekendSignData(int64_t endTimestamp) : EndTimestamp(endTimestamp) {}

    const int64_t EndTimestamp; // in logic time

    static const config::DailyWeeksSignDefine& Define();
    int64_t EndTime() const; // seconds left

    std::string Name() const override;
    std::string EndTimeText() const override;
    bool Eternal() const override { return false; }
    bool RedPointState() const override;
    std::string IconUrl() const override;
    void OnClickEntry() override;
    bool TryClaim() override;
};

enum class WeekendReward : int32_t { NotToday, Claimable, Claimed };

class WeekendSignModel final : public BaseModel {
public:
    std::map<config::Week, int64_t> LastSignTimes; // of the server's clock
    // The exchange that can be undone: what was given and what was received. Null if there is none, or if the received
    // item has been ascended or used up.
    WeaponExchange::Item WeaponChangeFrom;
    WeaponExchange::Item WeaponChangeTo;
    // What the player has picked for the next one.
    WeaponExchange::Item WeaponChangeWishFrom;
    WeaponExchange::Item WeaponChangeWishTo;
    int64_t LastWeaponChangeRestoreTime = 0;

    void Reset() override;
    void ClearChange(); // and the picks
    bool HasChange() const { return WeaponChangeFrom && WeaponChangeTo; }
};

class WeekendSignController final : public BaseController<WeekendSignController> {
public:
    void InitByWeekendSignData(const protocol::DailySignData& data);
    const WeekendSignModel& Model() const { return *model_; }

    // Null while the benefit isn't granted.
    Ref<client::WeekendSignData> WeekendSignData() const;
    bool IsActive() const { return WeekendSignData() != nullptr; }
    bool RedPointState() const;

    // --- the rewards of Saturday and Sunday

    WeekendReward GetRewardState(config::Week day) const;
    void RequestReward(config::Week day);

    // --- the exchange. Views refresh on ModelEvent::OnWeaponChangeGetInfo and when a request has ended.

    void RequestWeaponChangeInfo();
    // Takes the wished item back unless it fits.
    void SetWeaponChangeWishFrom(WeaponExchange::Item item);
    void SetWeaponChangeWishTo(WeaponExchange::Item item) { model_->WeaponChangeWishTo = std::move(item); }
    // When the next exchange is possible again; 0 for now.
    int64_t WeaponChangeCDEnd() const;
    void RequestWeaponChangeReplace();
    void RequestWeaponChangeRestore();

private:
    void OnModuleInitialize() override { model_ = GetModel<WeekendSignModel>(); }
    void OnModuleUninitialize() override { requests_.Cancel(); }
    void HandleErrorCode(protocol::Code code) const;

    Ref<WeekendSignModel> model_ = Make<WeekendSignModel>();
    Requests requests_;
};

} // namespace client
