// Watches one feature's unlock conditions from login to restart, and acts when they become true. What is already open
// at login is not announced. Most unlockers only list their gates. Each registers itself under its name, which
// UnlockManager.cpp lists:
//
//   UNLOCKER(DailyQuestUnlocker)
//   void DailyQuestUnlocker::InitWithDefine() {
//       Flag(DailyQuestUnlockState, LockGate::Of(Feature::DailyQuest), [] { ... });
//   }
#pragma once

#include "base/Delegate.h"
#include "base/OwnerScope.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "framework/event/Event.h"

#include <vector>

namespace client {

class UnlockerBase : public Object {
public:
    void Init();
    void UnInit();

protected:
    // Reads the configuration and says what to watch.
    virtual void InitWithDefine() = 0;
    // Called for each report of a registered type. The base opens the awaited gates.
    virtual void OnUnlockEventTrigger(const UnlockConditionData& data);
    // Called once after a report that opened at least one awaited gate.
    virtual void OnAnyOpened() {}
    virtual void OnUnInit() {}

    // Returns true if the gate is open now. Otherwise calls `onOpen` once when it opens, in the order of these calls.
    bool Await(const LockGate& gate, Action onOpen = {});
    // Sets `flag` now or when the gate opens; it never turns back.
    void Flag(bool& flag, const LockGate& gate, Action onOpen = {});
    // The same, and sends the command when the gate opens.
    void Flag(bool& flag, const LockGate& gate, const framework::Command<>& command);

    ConditionTypeSet RegisteredTypes;
    OwnerScope Scope; // ends at UnInit

private:
    struct Awaited {
        LockGate gate;
        Action onOpen;
        bool isOpen = false;
    };

    std::vector<Awaited> awaited_;
};

} // namespace client
