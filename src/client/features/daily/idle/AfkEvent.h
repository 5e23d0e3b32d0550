// Idle events: errands that the idle team comes upon. A light fight comes first, then some time to prepare, then a hard
// one. The server sends the current event with the game-data refresh.
#pragma once

#include "base/Subscription.h"
#include "base/TypeInfo.h"
#include "client/Names.h"
#include "client/archive/Archive.h"
#include "framework/mvc/BaseController.h"

namespace config {
struct AfkAutoCombatEventDefine;
}
namespace protocol {
enum class AutoCombatDifficulty : int32_t;
struct AutoCombatEvent;
} // namespace protocol

namespace client {

class AfkEventData final : public Object {
public:
    enum EventState {
        ProcessEasy = 1,
        RetryEasy = 2,
        StartHard = 4,
        WaitingHard = 8,
        ProcessHard = 16,
        RetryHard = 32,
        Success = 64,
        Fail = 128
    };
    enum EventStatus { Running, Succeeded, Failed };

    AfkEventData(const config::AfkAutoCombatEventDefine& define, const protocol::AutoCombatEvent& data);

    const config::AfkAutoCombatEventDefine& Define;
    int32_t EventID;
    bool IsHard;
    int32_t FightCount; // failed fights at this difficulty
    int64_t EventStartTimestamp;
    int32_t LevelIndex;              // in the row's lists; -1: the row doesn't know the level
    int64_t StartHardLevelTimestamp; // 0: the player hasn't gone on yet
    int32_t Status;
    int64_t RandomSeed;

    EventState CurrentEventState() const;
    std::string Title() const;
    std::string Desc() const;
    std::string EndText() const;
    std::string DescPic() const;
    int32_t LevelID() const;
    int32_t MaxRetryCount() const;
    int32_t RemainingFights() const { return MaxRetryCount() - FightCount + 1; }
    int64_t HardLevelTime() const; // when the preparations are over

    // When the next event may come.
    int64_t NextRefreshTime() const;
    bool IsRefreshImmediately() const;

private:
    void SyncProgressQuest() const;
};

class AfkEventModel final : public BaseModel, public IExposable {
public:
    // One occurrence of an event.
    struct AfkEventShowTriggerData {
        int32_t ID = 0;
        int64_t StartTime = 0;
        bool operator==(const AfkEventShowTriggerData&) const = default;
        BASE_RECORD(AfkEventShowTriggerData, ID, StartTime)
    };

    Ref<AfkEventData> Data;
    AfkEventShowTriggerData AfkEventShowData; // the last one that the player has seen; archived

    void Reset() override {
        Data = nullptr;
        AfkEventShowData = {};
    }
    void ArchiveFields(ArchiveWalk& walk) override;
};

class AfkEventController final : public BaseController<AfkEventController> {
public:
    // Null while there is none.
    Maybe<AfkEventData> Data() const { return model_->Data.Get(); }
    bool HasAfkEvent() const;
    // Also true while there is nothing to show.
    bool HasShowedAfkEvent() const;
    bool HasAfkEventRedPoint() const;

    void SetAfkDataShowed();
    void ClearAfkData();
    void RefreshAfkEventData(const protocol::AutoCombatEvent& resultAutoCombatEvent);
    // After one of the event's fights.
    void UpdateData(bool passedLevel);
    void GiveUp();

private:
    void OnModuleInitialize() override { model_ = GetModel<AfkEventModel>(); }
    void OnModuleUninitialize() override { preparations_ = {}; }

    Ref<AfkEventModel> model_ = Make<AfkEventModel>();
    Subscription preparations_; // until the hard fight
};

} // namespace client
