// What runs for some time: festivals, of which the schedule has the modules, and what begins for each player alone.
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

// The modules of a kind that are open now, and the schedules that have them.
struct OpenModule {
    int32_t schedule;
    int32_t module;
    int64_t begin;
};
std::vector<OpenModule> OpenModules(config::ActivityModule kind);
// Of each schedule only the first, if that is open: the client is told of no other's progress.
std::vector<OpenModule> LeadingModules(config::ActivityModule kind);
bool IsRunning(config::ActivityModule kind, int32_t module);
// What a player did is kept for each time that a festival runs: the name of that part of his state.
std::string ProgressName(config::ActivityModule kind, int32_t module);

// Begins what the player has come far enough for.
void BeginActivities(Account& account);
// The collection's row that has the activity going for this player; 0 when there is none.
int32_t FindActivity(Account& account, config::ActivityType type, int32_t activityId);

// A quest of an activity was rewarded.
void CountActivityQuest(Account& account, int32_t quest);
QuestActivityRefreshInfo QuestsOfActivities();

// Something was bought in the shop, neither for nothing nor for an advert.
void CountShoppingDay(Account& account, int32_t shop);

// Many activities reward a number of something, tier by tier, each once.
struct Refusal {
    Code notReached, alreadyGot;
};
Code ClaimTier(Account& account, int32_t track, int32_t tier, int32_t reached, base::OrderedMap<int32_t, bool>& claimed,
               Refusal refusal, std::vector<Stuff>& told);

// What the client wants to know of each kind at login.
ActivityDraw DrawsOf(Account& account);
ActivityExchange ExchangesOf(Account& account);
ActivityTurntableLottery TurntablesOf(Account& account);
CumulativePurchaseData ShoppingDaysOf(Account& account);
DailySignData SignsOf(Account& account);

} // namespace sandbox
