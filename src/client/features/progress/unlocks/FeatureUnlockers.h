// What each feature does when its conditions become true. Read a state with
// UnlockManager::Instance().GetUnlocker<T>(); the states are valid from the end of the login on.
#pragma once

#include "client/features/progress/unlocks/UnlockerBase.h"

#include <set>

namespace client {

// --- heroes

class HeroViewUnlocker final : public UnlockerBase {
public:
    // Each of the three tab states has a matching mark in HeroTabUnlockShow, set when the tab
    // opens.
    bool AbilityUnlockState = false;
    bool ImproveUnlockState = false;
    bool EquipUnlockState = false;
    bool EquipStrUnlockState = false;

private:
    void InitWithDefine() override;
};

// Keeps no state of its own: IsUnlocked tests the gate on every call, which is why it can be
// static.
class HeroTestEntryUnlocker final : public UnlockerBase {
public:
    static bool IsUnlocked();

private:
    void InitWithDefine() override;
    void OnUnlockEventTrigger(const UnlockConditionData& data) override;
};

// --- idle production

class AfkUnlocker final : public UnlockerBase {
public:
    // AfkSlotUnlocker reads this too and requests no slot while it is false.
    bool AfkUnlockState = false;

private:
    void InitWithDefine() override;
};

class AfkProjectUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
};

class AfkSlotUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
    void OnUnlockEventTrigger(const UnlockConditionData& data) override;

    // The teams found locked by the last InitWithDefine. Triggers don't remove any, so an ID in
    // here may belong to a slot that has been unlocked since.
    std::set<int32_t> lockedTeamIDs_;
};

class AfkTeamSettingEntryUnlocker final : public UnlockerBase {
public:
    // True once the conditions of any one team hold; OnAnyOpened never sets it back.
    bool IsUnlocked = false;

private:
    void InitWithDefine() override;
    void OnAnyOpened() override;
};

// --- the hall

class HallViewItemUnlocker final : public UnlockerBase {
public:
    // Depends on the character growth row with ID 1.
    bool BtnLvUnlockState = false;

private:
    void InitWithDefine() override;
};

class TerritoryUnlocker final : public UnlockerBase {
public:
    bool ManualUnlockState = false;
    bool CanteenUnlockState = false;
    bool RankUnlockState = false;

private:
    void InitWithDefine() override;
};

class DailyQuestUnlocker final : public UnlockerBase {
public:
    bool DailyQuestUnlockState = false;

private:
    void InitWithDefine() override;
};

// Has no state to read, because the client only prompts the server and doesn't work out the
// answer.
class ChatUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
    void OnUnlockEventTrigger(const UnlockConditionData& data) override;
};

class PublicRankUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
};

class InfiniteModeUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
    void LevelFirstPassListener(int32_t levelID);

    // Level IDs, not region IDs: the last level before a region's infinite mode is looked up here,
    // and the region is found from it afterwards.
    std::set<int32_t> infModeLevelIDs_;
};

// --- shops and activities

class ShopUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
};

class ShopDrawUnlocker final : public UnlockerBase {
public:
    bool ShopDrawUnlockState = false;

private:
    void InitWithDefine() override;
};

// Compares the configured pools with those GashaponController knows, and asks for fresh data when
// one is missing.
class GachaPoolUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
    void OnUnlockEventTrigger(const UnlockConditionData& data) override;
};

// Awaits many gates but reacts to them in one place, OnAnyOpened.
class IncreaseActivityUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
    void OnAnyOpened() override;
};

} // namespace client
