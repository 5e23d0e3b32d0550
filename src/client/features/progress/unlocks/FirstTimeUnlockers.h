// Notice the moment during a login at which a part of the hall or a region of the map opens.
#pragma once

#include "client/features/progress/unlocks/UnlockerBase.h"

namespace client {

class FirstTimeUnlockAFKEvent final : public UnlockerBase {
public:
    bool AFKEventUnlockState = false;

private:
    void InitWithDefine() override;
};

class FirstTimeUnlockChallenge final : public UnlockerBase {
    void InitWithDefine() override;
    void OnAnyOpened() override;
};

class FirstTimeUnlockHallEntryList final : public UnlockerBase {
public:
    bool ShopUnlockState = false;
    bool KnapsackUnlockState = false;

private:
    void InitWithDefine() override;
};

class FirstTimeUnlockHallNavItem final : public UnlockerBase {
public:
    bool HeroNavItemUnlockState = false;
    bool AdventureNavItemUnlockState = false;
    bool ShopNavItemUnlockState = false;
    bool ChallengeNavItemUnlockState = false;
    bool PublicTalentUnlockState = false;

private:
    void InitWithDefine() override;
};

class FirstTimeUnlockRegion final : public UnlockerBase {
    void InitWithDefine() override;
};

} // namespace client
