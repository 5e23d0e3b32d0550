/*
 * Books the changes of tokens and fodder that the client logs and compares them with the real
 * holdings when a day closes. Listen installs a ChangeLog, which reads the logged changes and
 * passes them to Book. CloseDay books what the log has missed, moves today's sums into the week
 * and a window of days, and names goods that pile up unused. PrintWeek prints the week and empties
 * it. They share accounts_, so Listen has to come before a day's changes, CloseDay after them and
 * PrintWeek after CloseDay.
 */
#include "year/Ledger.h"

#include "base/Logger.h"
#include "base/ParseNumber.h"
#include "base/Text.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "config/DataTableManager.h"
#include "config/enums/Token.h"
#include "config/records/CatchMonsterRegionDefine.h"
#include "config/records/GameplayLifeDefine.h"

#include <algorithm>
#include <cstdio>
#include <ranges>
#include <stdexcept>

namespace client {

namespace {

// Not points that measure something, what comes back by itself, the supply for a fall, or nets: the player's hunts are
// won by command.
bool WantsUse(Ledger::Good good) {
    using enum config::Token;
    constexpr config::Token Others[] = {Energy,
                                        CharacterExp,
                                        AdvancedEnergy,
                                        BeatActivityEnergy,
                                        ActivityNewPlayer,
                                        ActivityReturn,
                                        ActivityCatchMonsterEnergy};
    // Tokens are settled here, since the tables below name fodder only.
    if (good.first == config::GoodsType::Token) return std::ranges::count(Others, config::Token{good.second}) == 0;
    const config::Config& tables = *config::DataTableManager::Instance().ConfigData();
    return std::ranges::count(tables.GameplayLife, good.second, &config::GameplayLifeDefine::ReviveFodderID) == 0 &&
           std::ranges::count(tables.CatchMonsterRegion, good.second,
                              &config::CatchMonsterRegionDefine::BuyBuffFodderID) == 0;
}

// Takes the place of the client's logger and drops everything except the two kinds of change. It
// keeps a reference, so the ledger has to outlive it.
class ChangeLog final : public base::ILogger {
public:
    explicit ChangeLog(Ledger& ledger) : ledger_(ledger) {}
    void Assert(bool, const std::string&) override {}
    void Log(const std::string&, base::LogArgs) override {}
    void LogT(const std::string& tag, const std::string&, base::LogArgs args) override {
        const bool isToken = tag == "TokenChange";
        if (!isToken && tag != "FodderChange") return;
        // Of the logged arguments, 2 is the id, 3 the signed amount and 0 the reason.
        const auto id = base::ParseNumber<int32_t>(base::FormatArgs("{2:D}", args));
        const auto amount = base::ParseNumber<int64_t>(base::FormatArgs("{3}", args));
        // Stops the run, because a skipped change would turn up later as one from a login.
        if (!id || !amount) throw std::runtime_error("the log of changes can't be read");
        ledger_.Book({isToken ? config::GoodsType::Token : config::GoodsType::Fodder, *id}, *amount,
                     base::FormatArgs("{0}", args));
    }
    void LogWarning(const std::string&, base::LogArgs) override {}
    void LogError(const std::string&, base::LogArgs) override {}

private:
    Ledger& ledger_;
};

} // namespace

void Ledger::Listen() {
    // Does nothing while a logger is installed, so repeated calls don't book a change twice.
    if (!base::Logger::Inst) base::Logger::InitLogger(std::make_shared<ChangeLog>(*this));
}

// The sign decides: -30 lowers held by 30 and adds 30 to spent. Only income is kept by reason.
void Ledger::Book(Good good, int64_t amount, const std::string& reason) {
    Account& account = accounts_[good];
    account.held += amount;
    (amount > 0 ? account.today.earned : account.today.spent) += std::abs(amount);
    if (amount > 0) account.sources[reason] += amount;
}

std::map<Ledger::Good, int64_t> Ledger::Holdings() {
    std::map<Good, int64_t> held;
    for (const auto& [token, count] : TokenController::Instance().GetAllTokens())
        held[{config::GoodsType::Token, static_cast<int32_t>(token)}] = count;
    for (const Ref<Fodder>& fodder : FodderController::Instance().GetFodders())
        held[{config::GoodsType::Fodder, fodder->ID}] = fodder->Num;
    return held;
}

std::string Ledger::NameOf(Good good) {
    const Ref<StuffData> stuff = StuffFactory::Generate(good.first, good.second, 1);
    return stuff ? stuff->Name() : base::Format("{0} {1}", good.first, good.second);
}

std::vector<std::string> Ledger::CloseDay(int day, const std::set<Good>& saved) {
    // What a login has brought or taken isn't in the log.
    for (const auto& [good, held] : Holdings()) {
        // With 500 in the books and 620 in the bag, 120 are booked as earned by the login. The
        // very first time the difference is no income and only sets the books right.
        const int64_t change = held - accounts_[good].held;
        if (!isOpen_)
            accounts_[good].held = held; // what the player begins with
        else if (change != 0)
            Book(good, change, "login");
    }
    isOpen_ = true;
    std::vector<std::string> useless;
    for (auto& [good, account] : accounts_) {
        account.days.push_back(account.today);
        account.week.earned += account.today.earned;
        account.week.spent += account.today.spent;
        account.today = {};
        if (account.days.size() > Patience) account.days.pop_front();
        // With 200 earned and 50 spent in the window and 300 held, 100 are older than the window.
        // That exceeds the 50 spent, so the income was not needed. With 240 held only 40 are
        // older, and the good passes.
        int64_t earned = 0, spent = 0;
        for (const Day& one : account.days) earned += one.earned, spent += one.spent;
        // What is older than that would last for as long again.
        const bool isUseless = earned > 0 && account.held - earned > spent;
        // Nothing is reported before the window can be full, and each good is reported once at
        // most.
        if (day < Patience || account.isReported || !isUseless || saved.contains(good) || !WantsUse(good)) continue;
        account.isReported = true;
        useless.push_back(base::Format("{0}: {1} came in {2} days, {3} were used, and {4} are left", NameOf(good),
                                       earned, Patience, spent, account.held));
    }
    return useless;
}

void Ledger::PrintWeek() {
    std::printf("  %-24s %9s %9s %9s  mostly from\n", "", "earned", "spent", "left");
    for (auto& [good, account] : accounts_) {
        // Week and sources are emptied even for goods that aren't printed. Book fills the sources
        // at once but CloseDay the week, so both match only right after a day is closed.
        const Day week = std::exchange(account.week, {});
        const auto sources = std::exchange(account.sources, {});
        if (week.earned == 0 && week.spent == 0) continue;
        std::vector<std::pair<int64_t, std::string>> order;
        for (const auto& [reason, amount] : sources) order.emplace_back(amount, reason);
        // Amounts stand first in the pairs, so the largest source leads.
        std::ranges::sort(order, std::greater());
        std::string from;
        // Shares are rounded down: 250 of 800 gives 31%. A good that was only spent has no
        // sources, so nothing is divided by its income of 0.
        for (const auto& [amount, reason] : order | std::views::take(3))
            from += base::Format("{0}{1} {2}%", from.empty() ? "" : ", ", reason, amount * 100 / week.earned);
        std::printf("  %-24s %9lld %9lld %9lld  %s\n", NameOf(good).c_str(), static_cast<long long>(week.earned),
                    static_cast<long long>(week.spent), static_cast<long long>(account.held), from.c_str());
    }
}

} // namespace client
