// What the hall shows when its parts open.
#pragma once

#include "client/features/progress/unlocks/UnlockerBase.h"

namespace client {

// Holds the state of the level button, whose condition comes from a character growth record and
// not from a Feature.
class HallViewItemUnlocker final : public UnlockerBase {
public:
    bool BtnLvUnlockState = false;

private:
    void InitWithDefine() override;
};

// Changes of manual and canteen go with RefreshTerritoryMain; the rank flag has no command.
class TerritoryUnlocker final : public UnlockerBase {
public:
    bool ManualUnlockState = false;
    bool CanteenUnlockState = false;
    bool RankUnlockState = false;

private:
    void InitWithDefine() override;
};

// Both flags come with a refresh of the side lists, so that a new button appears without the hall
// being reopened.
class FirstTimeUnlockHallEntryList final : public UnlockerBase {
public:
    bool ShopUnlockState = false;
    bool KnapsackUnlockState = false;

private:
    void InitWithDefine() override;
};

// One flag for each HallNavItem. A new page needs a flag here and a line in InitWithDefine, or it
// stays locked.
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

} // namespace client

namespace framework::UICMD {
inline constexpr Command<> RefreshTerritoryMain{"UICMD.RefreshTerritoryMain"};
inline constexpr Command<> BtnLvUnlockStateChanged{"UICMD.BtnLvUnlockStateChanged"};
} // namespace framework::UICMD
