// Idle production by heroes, and the weekly idle event.
#include "sandbox/rules/Idle.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Pieces.h"
#include "sandbox/rules/Privileges.h"
#include "sandbox/rules/Quests.h"
#include "sandbox/rules/SampleAccounts.h"
#include "sandbox/rules/Shops.h"
#include "sandbox/rules/Unlocks.h"

#include "config/Global.h"
#include "config/Logic.h"
#include "config/enums/AfkTeamType.h"
#include "config/enums/RefreshType.h"
#include "config/records/AfkAutoCombatEventDefine.h"
#include "config/records/AfkProjectDefine.h"
#include "config/records/AfkProjectLevelDefine.h"
#include "config/records/AfkRateDefine.h"
#include "config/records/AfkTeamDefine.h"
#include "config/records/GlobalDefine.h"

#include <algorithm>
#include <cmath>

namespace sandbox {

using config::AfkTeamType;
using config::Privilege;

namespace {

// The best rate among the rows whose requirements the hero or weapon meets.
double RateOf(AfkTeamType type, int32_t level, int32_t ascension) {
    // Stays 0 if no row fits, so such a hero or weapon adds nothing. Taking the maximum makes the
    // order of the rows irrelevant.
    double rate = 0;
    for (const config::AfkRateDefine& row : Tables().AfkRate)
        if (row.Type == type && row.Level <= level && row.AscendID <= ascension)
            rate = std::max<double>(rate, row.RewardRate);
    return rate;
}

double TeamRate(Account& account) {
    double rate = 1 + PrivilegeOf(account, Privilege::AfkSpeedAdd);
    for (const auto& [id, slot] : account.Get<AfkData>().Slots) {
        if (const Hero* hero = FindHero(account, slot.HeroId))
            rate += RateOf(AfkTeamType::Hero, hero->Level, hero->AwakenIdx + 1);
        if (const Weapon* weapon = FindPiece<Weapons>(account, slot.WeaponUid))
            rate += RateOf(AfkTeamType::Weapon, weapon->StrengthenLv, weapon->AscendLv);
    }
    return rate;
}

// Merges goods of the same type and id into one entry, so the list of rewards doesn't grow with
// each settlement.
void AddUp(std::vector<Stuff>& stuffs, const Goods& goods) {
    for (Stuff& stuff : stuffs)
        if (GoodsType{stuff.Type} == goods.Type && stuff.Id == goods.ID) {
            stuff.Num += goods.Num;
            return;
        }
    stuffs.push_back({.Type = static_cast<int32_t>(goods.Type), .Id = goods.ID, .Num = goods.Num});
}

// Adds the production of `seconds`. Incomplete cycles are kept for the next time.
void Produce(Account& account, double seconds, std::vector<Stuff>& yield) {
    // The present team's rate applies to the whole period. Whoever changes the team or a project's
    // level must therefore call SettleIdle first, or past time would be counted at the new rate.
    const double rate = TeamRate(account);
    for (auto& [id, project] : account.Change<AfkData>().Projects) {
        const auto level = project.Lv > 0 ? Tables().GetAfkProjectLevel1(id, project.Lv) : nullptr;
        if (!level) continue;
        const GoodsList products = GoodsOf(level->RewardGoodsType, level->RewardGoodsID, level->RewardGoodsNum);
        for (size_t i = 0; i < products.size(); i++) {
            // Each product has its own cycle in seconds. The lower bound of 1 prevents a division
            // by zero.
            const int32_t cycle = std::max(1, level->CD.Get(static_cast<int64_t>(i), 1));
            float& done = project.Process[static_cast<int32_t>(i)]; // in percent
            // With 25 percent done, a cycle of 60 seconds and a rate of 1.5, 100 seconds give 0.25
            // + 150 / 60 = 2.75 cycles: the product is given twice, and 75 percent is kept.
            const double cycles = done / 100.0 + seconds * rate / cycle;
            done = static_cast<float>((cycles - std::floor(cycles)) * 100);
            if (const auto times = static_cast<int32_t>(cycles); times > 0)
                AddUp(yield, {products[i].Type, products[i].ID, products[i].Num * times});
        }
    }
}

int32_t FirstSlot() {
    return Tables().AfkTeam.empty() ? 0 : Tables().AfkTeam[0].ID;
}

// Puts the current hero in the first slot. The hero who was there moves to the current hero's old slot.
void LeadTeam(Account& account) {
    // With hero A in the first slot and B in the second, making B the current hero leaves B first
    // and A second. If the current hero had no slot, the former one drops out of the team. If he
    // already leads, nothing changes.
    const int32_t fighting = account.Get<StuffCollection>().Hero.OrEmpty().Current;
    auto& slots = account.Change<AfkData>().Slots;
    const int32_t former = slots[FirstSlot()].HeroId;
    for (auto& [id, slot] : slots)
        if (slot.HeroId == fighting) slot.HeroId = former;
    slots[FirstSlot()].HeroId = fighting;
}

// Zero means that the caller doesn't ask for a hero or a weapon. It must not be compared, because
// free slots hold zero as well and would match.
bool IsDispatched(Account& account, int32_t hero, int64_t weapon) {
    return std::ranges::any_of(account.Get<AfkData>().Slots, [&](const auto& slot) {
        return (hero != 0 && slot.second.HeroId == hero) || (weapon != 0 && slot.second.WeaponUid == weapon);
    });
}

} // namespace

// Counts the time since the last settlement, up to the room left under the maximum duration, and
// turns it into rewards. The other methods call this before they read or change idle data, so past
// time is produced under the conditions that held then.
void SettleIdle(Account& account) {
    const int64_t now = Clock::Seconds();
    AfkData& idle = account.Change<AfkData>();
    // Access by key creates missing entries, so projects and slots added to the tables appear in
    // existing accounts too.
    for (const config::AfkProjectDefine& project : Tables().AfkProject) idle.Projects[project.ID];
    for (const config::AfkTeamDefine& team : Tables().AfkTeam) idle.Slots[team.ID].Id = team.ID;
    const bool isWorking = std::ranges::any_of(idle.Projects, [](const auto& one) { return one.second.Lv > 0; });
    // Without an unlocked project there is no room, so idle time before the first unlock doesn't
    // use up the maximum duration.
    const int64_t room = isWorking ? config::Global::Define()->AfkRewardDurationMax - idle.GainTimeDuration : 0;
    const int64_t passed = idle.LastSettleTimestamp == 0 ? 0 : now - idle.LastSettleTimestamp;
    // With a maximum of 100 seconds, 90 already collected and 30 passed, only 10 count. A clock
    // that was set back gives a negative time, which counts as 0.
    const int64_t counted = std::clamp<int64_t>(passed, 0, std::max<int64_t>(0, room));
    // Moves on even when less time was counted than passed, so time beyond the maximum is lost,
    // not postponed.
    idle.LastSettleTimestamp = now;
    idle.GainTimeDuration += counted;
    if (counted > 0) Produce(account, static_cast<double>(counted), idle.Rewards);
    // Comes after Produce, so a newly chosen hero affects only the time from now on.
    LeadTeam(account);
}

NEW_DAY(Idle) {
    AfkData& idle = account.Change<AfkData>();
    idle.UsedAdTimes = idle.UsedTokenTimes = 0;
    idle.UpdateTimestamp = Clock::Seconds();
    // A timestamp in the future would keep the wait for adverts in AfkAccelerate going, and a
    // future RefreshTime would keep IdleEventOf from starting an event, until the clock caught up.
    Clock::LimitToNow(idle.LastAdTimestamp);
    AutoCombatEvent& event = account.Change<AutoCombatEvent>();
    Clock::LimitToNow(event.RefreshTime);
    Clock::LimitToNow(event.StartTime);
}

ADVANCED_PLAYER(Idle) {
    constexpr int32_t Levels[] = {6, 3, 1};
    constexpr int64_t Napped = 7200;
    // Creates the projects that the loop below raises, and puts the current hero in the team
    // before the rate is computed.
    SettleIdle(account);
    AfkData& idle = account.Change<AfkData>();
    size_t next = 0;
    // The first project gets level 6, the second 3, and the rest 1.
    for (auto& [id, project] : idle.Projects) project.Lv = Levels[std::min(next++, std::size(Levels) - 1)];
    // Set by hand because Produce doesn't count the time itself. The two hours thus use up part of
    // the maximum duration, as if they had been settled.
    idle.GainTimeDuration = Napped;
    Produce(account, Napped, idle.Rewards);
}

ANSWER(AfkRefresh) {
    SettleIdle(account);
    reply.Afk = account.Get<AfkData>();
    return Code::Success;
}

ANSWER(AfkReward) {
    SettleIdle(account);
    AfkData& idle = account.Change<AfkData>();
    if (idle.Rewards.empty()) return Code::AfkLocked;
    // The stored list is emptied first, and the loop runs over the list that was taken out.
    // Incomplete cycles stay in the projects and aren't lost by collecting.
    for (const Stuff& one : std::exchange(idle.Rewards, {}))
        Give(account, {Raised(account, Goods{GoodsType{one.Type}, one.Id, one.Num}, Privilege::AFKRewardIncrease)},
             reply.Rewards);
    // Makes room for the full duration again. Until then, production stands still once the maximum
    // is reached.
    idle.GainTimeDuration = 0;
    account.Change<GuideData>().Afk.Make().TotalAfkRewardCount++;
    Happened(account, config::QuestOccasion::AfkReward);
    return Code::Success;
}

// Gives the production of a fixed time at once, paid with tokens or by an advert. The yield goes
// straight to the player and neither joins the stored rewards nor uses up the maximum duration,
// but it does continue the projects' incomplete cycles.
ANSWER(AfkAccelerate) {
    const auto global = config::Global::Define();
    const int64_t now = Clock::Seconds();
    SettleIdle(account);
    AfkData& idle = account.Change<AfkData>();
    if (!request.IsAd) {
        const int32_t allowed =
            config::LastReached(global->AfkQuickenTokenTimeCondition, account.Get<GlobalData>().CharacterLv) + 1 +
            static_cast<int32_t>(PrivilegeOf(account, Privilege::AfkQuickenTokenTimeAdd));
        if (idle.UsedTokenTimes >= allowed) return Code::AfkAccelerateFailed;
        if (!Pay(account, {Of(global->AfkQuickenTokenId, global->AfkQuickenTokenNumber)}))
            return Code::AfkAccelerateFailed;
        // Counted only after Pay succeeded, so a refused attempt doesn't cost one of the day's
        // uses.
        idle.UsedTokenTimes++;
    } else if (!idle.IsGuideFree) {
        // Leaves UsedAdTimes and LastAdTimestamp alone, so the free use neither counts toward the
        // daily limit nor starts the wait.
        idle.IsGuideFree = true; // the first one is free
    } else {
        const int32_t allowed = global->AfkAdvertisingIncentives +
                                static_cast<int32_t>(PrivilegeOf(account, Privilege::AfkQuickenFreeTimeAdd));
        // The SkipAd privilege lifts the wait between adverts, but not the daily limit.
        const bool isWaiting = now - idle.LastAdTimestamp < global->AdvertisingIncentivesCDTime &&
                               PrivilegeOf(account, Privilege::SkipAd) == 0;
        if (idle.UsedAdTimes >= allowed || isWaiting) return Code::AfkAdAccelerateFailed;
        idle.UsedAdTimes++;
        idle.LastAdTimestamp = now;
    }
    idle.UpdateTimestamp = now;
    account.Change<GuideData>().Afk.Make().TotalAfkAccelerateCount++;
    std::vector<Stuff> yield;
    Produce(account, global->AfkQuickenDuration, yield);
    for (const Stuff& one : yield)
        Give(account, {Raised(account, Goods{GoodsType{one.Type}, one.Id, one.Num}, Privilege::AFKRewardIncrease)},
             reply.Rewards);
    reply.UsedTokenTimes = idle.UsedTokenTimes;
    reply.UsedAdTimes = idle.UsedAdTimes;
    reply.UpdateTimestamp = idle.UpdateTimestamp;
    reply.LastAdTimestamp = idle.LastAdTimestamp;
    return Code::Success;
}

ANSWER(AfkUnlock) {
    // A locked project has level 0. Settling first closes the time before the unlock, which would
    // otherwise be produced at level 1.
    SettleIdle(account);
    const auto config = Tables().GetAfkProjectByID(request.ProjectId);
    if (!config || !IsUnlocked(account, config->UnlockCondition, config->UnlockConditionOperation))
        return Code::AfkProjectUnlockedFail;
    AfkProject& project = account.Change<AfkData>().Projects[request.ProjectId];
    if (project.Lv > 0) return Code::AfkProjectAlreadyUnlocked;
    project.Lv = 1;
    return Code::Success;
}

ANSWER(AfkUpgrade) {
    SettleIdle(account);
    // Projects that don't exist also read as level 0 and are reported as locked.
    const int32_t lv = account.Get<AfkData>().Projects.GetOr(request.ProjectId).Lv;
    if (lv == 0) return Code::AfkProjectLocked;
    const auto level = Tables().GetAfkProjectLevel1(request.ProjectId, lv);
    // The row of the present level holds the price, and the row of the next one must exist for the
    // upgrade to be possible. Both are checked before Pay, because goods once paid aren't
    // returned.
    if (!level || !Tables().GetAfkProjectLevel1(request.ProjectId, lv + 1)) return Code::AfkProjectLvMax;
    if (!Pay(account, GoodsOf(level->UpgradeGoodsType, level->UpgradeGoodsId, level->UpgradeGoodsNum)))
        return Code::AfkProjectUpgradeFailed;
    account.Change<AfkData>().Projects[request.ProjectId].Lv++;
    account.Change<GuideData>().Afk.Make().TotalAfkUpgradeCount++;
    Happened(account, config::QuestOccasion::AfkTreasureUpgrade,
             {{config::QuestConditionType::AfkTreasureID, request.ProjectId},
              {config::QuestConditionType::AfkTreasureLvAfter, lv + 1}});
    return Code::Success;
}

// Only reports whether the conditions are met and stores nothing. AfkDispatch checks them again.
ANSWER(AfkUnlockSlot) {
    const auto team = Tables().GetAfkTeamByID(request.SlotId);
    if (!team) return Code::AfkSlotCfgNotFound;
    return IsUnlocked(account, team->UnlockCondition, team->UnlockConditionOperation) ? Code::Success
                                                                                      : Code::AfkSlotLocked;
}

ANSWER(AfkDispatch) {
    SettleIdle(account);
    const auto team = Tables().GetAfkTeamByID(request.SlotId);
    if (!team) return Code::AfkSlotCfgNotFound;
    if (!IsUnlocked(account, team->UnlockCondition, team->UnlockConditionOperation)) return Code::AfkSlotLocked;
    AfkSlot& slot = account.Change<AfkData>().Slots[request.SlotId];
    if (request.SlotId == FirstSlot()) return Code::AfkDispatchParamError; // reserved for the current hero
    if (team->Type == AfkTeamType::Hero) {
        const auto hero = static_cast<int32_t>(request.Id);
        // Hero ids have 32 bits, the request's id may be larger. Without the comparison,
        // 4294967297 would be cut to 1 and taken for hero 1.
        if (hero != request.Id || !FindHero(account, hero)) return Code::AfkDispatchHeroNotExists;
        // The search includes the requested slot itself, so sending a hero to the slot he already
        // holds is refused as well.
        if (IsDispatched(account, hero, 0)) return Code::AfkDispatchParamError;
        slot.HeroId = hero;
    } else {
        if (!FindPiece<Weapons>(account, request.Id)) return Code::AfkDispatchWeaponNotExists;
        if (IsDispatched(account, 0, request.Id)) return Code::AfkDispatchParamError;
        slot.WeaponUid = request.Id;
    }
    return Code::Success;
}

ANSWER(AfkRecall) {
    if (!Tables().GetAfkTeamByID(request.SlotId)) return Code::AfkSlotCfgNotFound;
    if (request.SlotId == FirstSlot()) return Code::AfkDispatchParamError;
    SettleIdle(account);
    // A fresh slot with only its id clears the hero and the weapon alike. The settlement before it
    // lets them count up to this moment.
    account.Change<AfkData>().Slots[request.SlotId] = {.Id = request.SlotId};
    return Code::Success;
}

// --- the weekly event: an easy level, a waiting time, a hard level

namespace {

// BeginEvent doesn't set a status, so Running has to stay the first value, 0, for a new event to
// be running.
enum EventStatus { Running, Succeeded, Failed };

void BeginEvent(Account& account) {
    const int64_t now = Clock::Seconds();
    const auto& events = Tables().AfkAutoCombatEvent;
    if (events.empty()) return;
    // The counter goes through the rows in turn: with three events, the fourth start gives index 3
    // % 3 = 0, the first row again. The check for an empty table must come before, because of the
    // division.
    const config::AfkAutoCombatEventDefine& row = events[(account.Count("errands of the idle") - 1) % events.Count()];
    account.Change<AutoCombatEvent>() = {
        .Id = row.ID, .LevelId = row.EasyLevelID.Get(0), .RefreshTime = now, .RandSeed = now};
}

} // namespace

// An event still running is kept across weeks. One that was won, lost or given up stays visible
// until the next refresh allows a new one.
AutoCombatEvent IdleEventOf(Account& account) {
    const AutoCombatEvent& event = account.Get<AutoCombatEvent>();
    const bool isOver = event.Id == 0 || event.Status != Running;
    // A new event starts only if the weekly refresh happened after the last one started.
    const int64_t renewed = NextRefresh(config::RefreshType::Monday) - 7 * 86400;
    // The refresh time was derived by going back seven days from the next Monday. On a Wednesday,
    // this gives the Monday of the same week, so an event begun on the Sunday before can be
    // replaced, but one begun on Tuesday can't.
    if (isOver && event.RefreshTime < renewed) BeginEvent(account);
    return account.Get<AutoCombatEvent>();
}

void SettleIdleEvent(Account& account, int32_t level, bool isPassed) {
    AutoCombatEvent& event = account.Change<AutoCombatEvent>();
    const auto row = Tables().GetAfkAutoCombatEventByID(event.Id);
    // Results of other levels, or of an event that has ended, are ignored, so callers can report
    // any level.
    if (!row || event.LevelId != level || event.Status != Running) return;
    const bool isHard = event.Difficulty == AutoCombatDifficulty::Hard;
    if (!isPassed) {
        event.FightTimes++;
        // The limit counts retries, not fights: with a limit of 3, the fourth defeat ends the
        // event.
        if (event.FightTimes > (isHard ? row->HardRetryLimit : row->EasyRetryLimit)) event.Status = Failed;
        return;
    }
    // The defeats of the easy level don't count against the retries of the hard one.
    event.FightTimes = 0;
    if (isHard) {
        event.Status = Succeeded;
        return;
    }
    event.Difficulty = AutoCombatDifficulty::Hard;
    event.LevelId = row->HardLevelID.Get(0);
}

ANSWER(AutoCombatNextLevel) {
    AutoCombatEvent& event = account.Change<AutoCombatEvent>();
    // Accepted once per event: the easy level must be won, and StartTime must still be 0. A second
    // request would otherwise restart the waiting time.
    if (event.Id == 0 || event.Status != Running || event.Difficulty != AutoCombatDifficulty::Hard ||
        event.StartTime != 0)
        return Code::ParamError;
    event.StartTime = Clock::Seconds();
    reply.AutoCombatEvent = event;
    return Code::Success;
}

ANSWER(AutoCombatGiveUp) {
    AutoCombatEvent& event = account.Change<AutoCombatEvent>();
    if (event.Id == 0 || event.Status != Running) return Code::ParamError;
    event.Status = Failed;
    return Code::Success;
}

} // namespace sandbox
