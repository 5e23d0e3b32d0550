// A player who comes every evening and pays no money: claims what there is, spends it on growth, tries the next level
// until it falls, and otherwise plays what pays. A computer player fights. The accounts are printed by the week.
#pragma once

#include "balance/DailyAccount.h"
#include "config/records/Goods.h"
#include "protocol/MessageID.h"
#include "year/Ledger.h"
#include "year/Life.h"
#include "year/RedDots.h"

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace client {

class BaseRacingController;
class HeroData;
class SkillStone;
class Weapon;

class DailyPlayer final : public Life {
public:
    // Writes what the player owns on some of the days to the file `accounts`, unless it is empty.
    DailyPlayer(const std::string& storage, int runsADay, std::string accounts = "");

    // Returns the number of faults: an income without a use, a level that stands for too many evenings, a week without
    // growth, or a step that can't be carried out.
    int Live(int days);

private:
    using Progress = std::map<std::string, double>;
    struct Tries {
        int firstDay = 0;
        int lastDay = 0;
        int evenings = 0;
        int runs = 0;
    };
    struct Step { // of growth
        int64_t gold;
        std::function<void()> take;
    };

    void LiveEvening();
    void Sleep();

    // --- claims, growth and purchases: DailySpending.cpp

    void Claim();
    void Spend();
    // Takes the cheapest step of the first hero who can grow. Returns false if nothing is affordable.
    bool GrowOnce();
    void AddStepsOf(HeroData& hero, std::vector<Step>& steps);
    void StrengthenGear(const HeroData& hero);
    bool AscendWeapon(const Weapon& weapon);
    bool AscendStone(const SkillStone& stone);
    void AscendCompanions();
    void RedrawAffixes();
    void BuyMaterials();
    void TurnCapsules();
    void SpendOnEvents();
    // Pays the price and takes the reward if the server agrees.
    template <protocol::MessageID Id, class Request>
    bool Swap(const Request& request, const std::vector<config::Goods>& price, int times = 1);

    // --- runs

    void PlayRuns();
    int32_t NextLevel() const;
    int32_t BestPaidLevel() const;
    void TryNextLevel(int32_t level);
    void PlayRace(BaseRacingController& race);
    void PlayEndlessNight();
    // Returns whether the run was won. If not `isFought`, its monsters are removed by command.
    bool PlayRun(const std::string& name, bool isFought, const std::function<void()>& start);
    void AnswerFall();
    void KeepAccount();

    // --- accounts

    // The price of each hero's next awakening.
    static std::set<Ledger::Good> SavedGoods();
    Progress Measure() const;
    void PrintWeek();
    void KeepLog() override { ledger_.Listen(); }

    const int runsADay_;
    const std::string accountsFile_;
    std::vector<battle::DailyAccount> accounts_;
    RedDots dots_{game_, false};
    Ledger ledger_;
    std::map<int32_t, Tries> tries_;
    std::set<int32_t> failedToday_;
    std::map<int32_t, int32_t> challenges_; // by race
    Progress records_;                      // of races and the endless mode
    // Of this week.
    int runs_ = 0;
    int won_ = 0;
    double minutes_ = 0;
    std::vector<std::string> fallen_;
    Progress before_;
};

} // namespace client
