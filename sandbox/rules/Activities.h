// Activities with a limited duration: festivals, whose modules are scheduled for everybody, and activities that start
// separately for each player.
#pragma once

#include "sandbox/rules/Inventory.h"

#include <string>
#include <string_view>
#include <vector>

namespace config {
enum class ActivityModule : int32_t;
enum class ActivityType : int32_t;
} // namespace config

namespace sandbox {

// An open module and the schedule that contains it.
struct OpenModule {
    int32_t schedule;
    int32_t module;
    int64_t begin;
};
std::vector<OpenModule> OpenModules(config::ActivityModule kind);
// Only the first module of each schedule, if it is open: the client only receives the progress of that one.
std::vector<OpenModule> LeadingModules(config::ActivityModule kind);
bool IsRunning(config::ActivityModule kind, int32_t module);
// The name of the account part with a player's progress, which is separate for each time that a festival runs.
std::string ProgressName(config::ActivityModule kind, int32_t module);
std::string ProgressName(config::ActivityModule kind, int32_t module, int64_t begin);

// A module of a festival that is over.
struct HeldModule {
    int32_t schedule;
    int32_t module;
    int64_t begin;
    int64_t end;
};
// Collects what a player has earned in a module and not claimed, and marks it as claimed. Runs once after each festival
// that the player attended; the rewards are sent by mail. `progress` is the name of the account part (see
// ProgressName).
//
//   LEFT_IN_MODULE(BattlePass) { ... left.push_back(goods); }
class LeftInModule {
public:
    using Collector = void (*)(Account& account, const HeldModule& held, const std::string& progress, GoodsList& left);
    static bool Register(config::ActivityModule kind, Collector collect);
    static void Collect(Account& account, config::ActivityModule kind, const HeldModule& held, GoodsList& left);
};

#define LEFT_IN_MODULE(kind) \
    static void CollectLeftIn##kind(Account& account, const HeldModule& held, const std::string& progress, \
                                    GoodsList& left); \
    [[maybe_unused]] static const bool collectsLeftIn##kind = \
        LeftInModule::Register(config::ActivityModule::kind, &CollectLeftIn##kind); \
    static void CollectLeftIn##kind([[maybe_unused]] Account& account, [[maybe_unused]] const HeldModule& held, \
                                    [[maybe_unused]] const std::string& progress, [[maybe_unused]] GoodsList& left)

// Starts the activities and festivals whose conditions the player meets.
void BeginActivities(Account& account);
// Returns the collection's row in which the player has this activity, or 0.
int32_t FindActivity(Account& account, config::ActivityType type, int32_t activityId);

// A quest of activities only counts while the player has one of these. True for all other quests.
bool IsQuestHeld(Account& account, int32_t quest);
// Call it when a quest of an activity was rewarded.
void CountActivityQuest(Account& account, int32_t quest);
QuestActivityRefreshInfo QuestsOfActivities();

// Call it after a purchase in the shop, except for free items and those paid by watching adverts.
void CountShoppingDay(Account& account, int32_t shop);

// Many activities reward the player for reaching a number, in tiers that can be claimed once each.
struct Refusal {
    Code notReached, alreadyGot;
};
// Adds the rewards of the tiers that were reached and not claimed, and marks them as claimed.
void CollectTiers(int32_t track, int32_t reached, base::OrderedMap<int32_t, bool>& claimed, GoodsList& left);
Code ClaimTier(Account& account, int32_t track, int32_t tier, int32_t reached, base::OrderedMap<int32_t, bool>& claimed,
               Refusal refusal, std::vector<Stuff>& granted);

// The data that the client needs at login.
ActivityDraw DrawsOf(Account& account);
ActivityExchange ExchangesOf(Account& account);
ActivityTurntableLottery TurntablesOf(Account& account);
// Those of a turntable that has ended; `collection` is its row in ActivityCollection.
void CollectTurntable(Account& account, int32_t collection, GoodsList& left);
CumulativePurchaseData ShoppingDaysOf(Account& account);
DailySignData SignsOf(Account& account);

} // namespace sandbox
