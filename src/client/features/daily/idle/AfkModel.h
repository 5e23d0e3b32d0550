// The state of idle production: projects, which yield items in cycles, and slots, whose heroes speed them up.
// AfkController keeps it up to date.
#pragma once

#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "config/enums/AfkTeamType.h"
#include "framework/mvc/BaseModel.h"

namespace config {
struct AfkProjectDefine;
struct AfkProjectLevelDefine;
struct AfkTeamDefine;
} // namespace config
namespace protocol {
struct AfkData;
struct AfkProject;
} // namespace protocol

namespace client {

struct AfkProduct {
    std::string RewardText; // identifies the kind of product
    std::string IconURL;
    int32_t Decimal = 0;        // places that daily outputs show
    int32_t CD = 1;             // seconds of a cycle
    Ref<StuffData> RewardStuff; // of one cycle; never null
    double DailyReward = 0;
    float Progress = 0; // percent of the running cycle, as of the last refresh

    // Leaves out unknown items and cycles without a length.
    static std::vector<AfkProduct> ListOf(const config::AfkProjectLevelDefine& row);
};

class AfkProject final : public Object {
public:
    AfkProject(const config::AfkProjectDefine& define, const protocol::AfkProject& project);

    const config::AfkProjectDefine& Define;
    const int32_t ID;
    int32_t Level;                    // 0: the server hasn't unlocked it
    std::vector<AfkProduct> Products; // in display order

    std::string Name() const;
    std::string Icon() const;
    LockGate Gate() const;
    bool IsUnlock() const { return Gate().IsOpen(); }
    bool IsMax() const;

    // After the server has raised the level, or unlocked the project.
    void Upgrade();
    // Empty at level 0 and at the top level.
    StuffData::Stuffs GetUpgradeCosts() const;
    bool CanUpgrade() const;
    // In table order; empty at the top level.
    std::vector<AfkProduct> GetNextLvProducts() const;

private:
    void UpdateProducts();
    Maybe<const config::AfkProjectLevelDefine> RowOf(int32_t level) const;
};

class AfkSlot final : public Object {
public:
    AfkSlot(const config::AfkTeamDefine& define, int32_t heroID);

    const config::AfkTeamDefine& Define;
    const int32_t Id;
    bool IsUnlocked;
    // The slot's cell plays these once.
    bool PlayChangeTransition = false;
    bool PlayDisappearTransition = false;

    config::AfkTeamType Type() const;
    LockGate Gate() const;
    int32_t HeroId() const { return heroID_; }
    // Also marks the heroes as sent out or back. Logs an error for a slot that isn't a hero's.
    void SetHeroId(int32_t heroID);
    bool IsEmpty() const { return heroID_ == 0; }
    // Someone could be sent here.
    bool ShowDispatchNotice() const;
    // What the hero adds to the speed, as a fraction.
    double GetRate() const;
    std::string ToString() const override;

private:
    int32_t heroID_;
};

class AfkModel final : public BaseModel {
public:
    std::vector<Ref<AfkProject>> Projects; // in table order
    std::vector<Ref<AfkSlot>> SlotLists;
    int64_t GainTimeDuration = 0; // seconds gathered since the last claim
    StuffData::Stuffs Rewards;    // to be claimed
    int32_t UsedAdTimes = 0;      // accelerations today
    int64_t LastAdTimestamp = 0;
    int32_t UsedTokenTimes = 0;
    int64_t UpdateTimestamp = 0;
    bool IsGuideFree = false; // the first acceleration, which is free, has been used

    void Init(const protocol::AfkData& afkData);
    // Accelerations count for the day of UpdateTimestamp.
    void ForgetPastAccelerations();
    void Reset() override;
};

} // namespace client
