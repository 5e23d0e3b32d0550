// Unlock animations that wait for the heroes' page.
#pragma once

#include "client/services/shows/ShowSysManager.h"

namespace client {

class HeroTabUnlockShow final : public PendingUnlockShow<bool> {
public:
    bool AbilityTabFirstTimeUnlocked = false;
    bool ImproveTabFirstTimeUnlocked = false;
    bool EquipTabFirstTimeUnlocked = false;
};

class HeroTalentAndAwakenUnlockShow final : public PendingUnlockShow<bool> {
public:
    bool HeroTalentUnlocked = false;
    bool HeroAwakenUnlocked = false;
};

} // namespace client
