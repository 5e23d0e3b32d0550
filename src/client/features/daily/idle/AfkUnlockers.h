// What idle production does when its parts open.
#pragma once

#include "client/features/progress/unlocks/UnlockerBase.h"

namespace client {

class AfkUnlocker final : public UnlockerBase {
public:
    // The slot unlocker sends no requests while this is false.
    bool AfkUnlockState = false;

private:
    void InitWithDefine() override;
};

class AfkTeamSettingEntryUnlocker final : public UnlockerBase {
public:
    // Already true after InitWithDefine if Await reported a slot as open; a later opening then
    // adds no animation.
    bool IsUnlocked = false;

private:
    void InitWithDefine() override;
    void OnAnyOpened() override;
};

class FirstTimeUnlockAFKEvent final : public UnlockerBase {
public:
    bool AFKEventUnlockState = false;

private:
    void InitWithDefine() override;
};

} // namespace client
