// Unlock animations that wait for their screen.
#pragma once

#include "client/features/adventure/map/ChallengeType.h"
#include "client/features/progress/shows/ShowSysManager.h"

#include <set>
#include <vector>

namespace client {

// Data: the ids of the newly unlocked levels.
class AdventureLevelUnlockShow final : public BaseShowSys<std::vector<int32_t>> {
public:
    void Run() override;
    void Restart() override;
    void ApplyData() override;
};

// A mark that its screen reads and removes. Writers update the registered one (TryAddSys), and it never runs.
template <class TData>
class PendingUnlockShow : public BaseShowSys<TData> {
public:
    void Restart() override { throw Exception("A pending unlock show can't be restarted."); }
    void ApplyData() override { throw Exception("A pending unlock show has no data to apply."); }
};

class ChallengeUnlockShow final : public PendingUnlockShow<std::set<ChallengeType>> {};

class AfkTeamSettingEntryUnlockShow final : public PendingUnlockShow<bool> {};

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

class TerritoryUnlockShow final : public PendingUnlockShow<bool> {
public:
    bool AchievementUnlocked = false;
};

} // namespace client
