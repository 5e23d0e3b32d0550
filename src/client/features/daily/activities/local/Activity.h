// An activity that begins for each player alone. The server says when it runs; its rules come from the configuration.
// Each type has a subclass and a controller, which registers itself:
//
//   LOCAL_ACTIVITY_CONTROLLER(ChallengeActivity, LocalActivityController_Challenge)
#pragma once

#include "base/Delegate.h"
#include "client/features/daily/activities/IActivityEntry.h"
#include "client/features/daily/activities/local/ActivityModules.h"

#include <vector>

namespace config {
struct ActivityCollectionDefine;
enum class ActivityType : int32_t;
} // namespace config
namespace protocol {
struct ActivityData;
}

namespace client {

class Activity : public IActivityEntry {
public:
    const int32_t ID; // in the table ActivityCollection
    const config::ActivityCollectionDefine& Define;
    const int32_t ActivityID; // in the table of its type
    int32_t Round = 0;
    // Unix seconds; an activity whose end is 0 runs for ever.
    int64_t BeginTimestamp = 0;
    int64_t EndTimestamp = 0;
    bool Closed = false;

    // Takes the server's record. Also called for an activity that exists already.
    void Init(const protocol::ActivityData& data);

    config::ActivityType Type() const;
    std::string Name() const final;
    std::string IconUrl() const final;
    // Empty for an activity without an end.
    std::string EndTimeText() const override;
    bool Eternal() const override { return EndTimestamp == 0; }
    bool RedPointState() const override { return IsShow() && HasReward(); }

    virtual bool HasReward() const { return false; }
    virtual bool IsActive() const;
    // Active and unlocked.
    virtual bool IsShow() const;
    virtual bool IsOpening() const { return IsActive(); }
    virtual bool IsClosed() const;
    // Seconds left; negative after the end.
    virtual int64_t EndTime() const;
    // When its table row says that it refreshes next; 0 if it doesn't.
    virtual int64_t RefreshTime() const;
    virtual std::string GetActivityWndUrl() const { return {}; }
    // Opens the window as a pop-up, which counts as today's. `onClose` runs when it closes.
    virtual void ShowPopup(Action onClose) { onClose(); }

    // One module of each class; another one is logged and dropped.
    void AddModule(Part<ActivityBaseModule> module);
    // Null if there is none, which GetModules logs.
    template <class T>
    Maybe<T> TryGetModules() const {
        for (const auto& module : modules_)
            if (T* typed = dynamic_cast<T*>(module.Get())) return typed;
        return nullptr;
    }
    template <class T>
    Maybe<T> GetModules() const {
        const Maybe<T> module = TryGetModules<T>();
        if (!module) ReportMissingModule(TypeName<T>());
        return module;
    }

protected:
    Activity(const config::ActivityCollectionDefine& define, const protocol::ActivityData& data);

private:
    static void ReportMissingModule(std::string_view name);
    std::vector<Part<ActivityBaseModule>> modules_;
};

// Keeps the activities of one type.
class IActivityController {
public:
    virtual ~IActivityController() = default;
    // By the id in the table of the type; null if there is none.
    virtual Ref<Activity> GetActivityByActivityID(int32_t activityID) const = 0;
    // The quests to sync when the day changes.
    virtual std::vector<int32_t> GetSyncActivityQuestID() const { return {}; }
    // Creates or replaces the activity of this record.
    virtual void UpdateActivity(const config::ActivityCollectionDefine& define, const protocol::ActivityData& data) = 0;
};

using FindActivityController = IActivityController& (*)();
bool RegisterLocalActivityController(config::ActivityType type, FindActivityController find);

} // namespace client

#define LOCAL_ACTIVITY_CONTROLLER(type, Class) \
    [[maybe_unused]] static const bool Class##_has_a_type = client::RegisterLocalActivityController( \
        config::ActivityType::type, []() -> client::IActivityController& { return Class::Instance(); });
