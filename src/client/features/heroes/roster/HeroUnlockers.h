// What the heroes' page does when its tabs open.
#pragma once

#include "client/features/progress/unlocks/UnlockerBase.h"

namespace client {

class HeroViewUnlocker final : public UnlockerBase {
public:
    // InitWithDefine ties each of these four flags to its own feature gate.
    bool AbilityUnlockState = false;
    bool ImproveUnlockState = false;
    bool EquipUnlockState = false;
    bool EquipStrUnlockState = false;

private:
    void InitWithDefine() override;
};

class HeroTestEntryUnlocker final : public UnlockerBase {
public:
    // Static, so callers need no unlocker object; it asks the gate each time and keeps no flag.
    static bool IsUnlocked();

private:
    void InitWithDefine() override;
    void OnUnlockEventTrigger(const UnlockConditionData& data) override;
};

} // namespace client
