// What a player earns, spends and has left of each currency and material. It reads the client's log, in which each
// change stands with its reason.
#pragma once

#include "config/enums/GoodsType.h"

#include <cstdint>
#include <deque>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace client {

class Ledger {
public:
    using Good = std::pair<config::GoodsType, int32_t>;
    // Income without a use for that many days is a fault.
    static constexpr int Patience = 14;

    // Begins to listen, also after a restart of the client, which ends its log.
    void Listen();
    // Compares the books with the holdings at the end of a day. Returns the goods whose income has no use, except those
    // that the player saves for something.
    std::vector<std::string> CloseDay(int day, const std::set<Good>& saved = {});
    // Since the last call.
    void PrintWeek();

    void Book(Good good, int64_t amount, const std::string& reason);

private:
    struct Day {
        int64_t earned = 0, spent = 0;
    };
    struct Account {
        int64_t held = 0; // according to the books
        Day today;
        Day week;
        std::deque<Day> days; // the latest last
        std::map<std::string, int64_t> sources;
        bool isReported = false;
    };

    static std::string NameOf(Good good);
    static std::map<Good, int64_t> Holdings();

    std::map<Good, Account> accounts_;
    bool isOpen_ = false;
};

} // namespace client
