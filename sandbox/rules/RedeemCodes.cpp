// Codes that give a reward once per player.
#include "sandbox/Answers.h"
#include "sandbox/Commands.h"
#include "sandbox/rules/Inventory.h"

#include "base/Text.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"

#include <map>
#include <set>

namespace sandbox {

namespace {

constexpr int32_t MostADay = 10;

// Codes are kept in memory only, so those added by the command "word" are gone after a restart.
// Keys have to be in capitals, since both the command and the request convert a word before they
// use it here.
std::map<std::string, GoodsList, std::less<>>& Words() {
    static std::map<std::string, GoodsList, std::less<>> words{
        {"LULLABY", {Of(Token::Gem, 100)}},
        {"WARMMILK", {{GoodsType::Fodder, 1, 10}, Of(Token::Gold, 500)}},
        {"ODDSOCK", {{GoodsType::Fodder, 12, 3}}},
    };
    return words;
}

// Changes only a to z, whatever the locale: "owl7" becomes "OWL7".
std::string InCapitals(std::string word) {
    for (char& letter : word)
        if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - 'a' + 'A');
    return word;
}

// All checks come before the counters are raised, so a wrong or repeated code doesn't use up one
// of the day's tries. Their order decides the answer: a code used before is reported as a repeat
// even when the daily limit is reached too.
RewardSecretOrderStatus Redeem(Account& account, const std::string& word, std::vector<Stuff>& granted) {
    const auto found = Words().find(word);
    if (found == Words().end()) return RewardSecretOrderStatus::SecretOrderError;
    const std::string name = base::Format("secret word {0}", word);
    if (account.Count(name, 0) > 0) return RewardSecretOrderStatus::SecretOrderRewardRepeat;
    if (account.CountToday("secret words") >= MostADay) return RewardSecretOrderStatus::SecretOrderDailyMax;
    account.Count(name);
    account.CountToday("secret words", 1);
    Give(account, found->second, granted);
    return RewardSecretOrderStatus::SecretOrderSuccess;
}

} // namespace

ANSWER(RewardSecretOrder) {
    if (static_cast<int64_t>(request.Keys.size()) > config::Global::Define()->SingleExchangeCodeMax)
        return Code::ParamError;
    // The set removes exact duplicates and sorts the keys, so results may come in another order
    // than the request. "owl" and "OWL" remain two entries, and once the first has succeeded the
    // second is a repeat.
    for (const std::string& key : std::set(request.Keys.begin(), request.Keys.end())) {
        RewardSecretResult& result = reply.Result.emplace_back();
        result.Key = key;
        result.Status = Redeem(account, InCapitals(key), result.StuffList);
    }
    return Code::Success;
}

COMMAND(word, "CODE TYPE ID NUM   creates a redeem code: word OWL Token 1 5") {
    const std::string word = InCapitals(arguments.Word());
    const auto type = base::ParseEnum<GoodsType>(arguments.Word());
    if (!type) throw base::ArgumentException("there are no such things");
    const auto id = static_cast<int32_t>(arguments.Number());
    // Replaces the reward if the code exists. Players who have redeemed it stay locked out,
    // because their counter goes by the word alone.
    Words()[word] = {{*type, id, static_cast<int32_t>(arguments.Number())}};
    return "";
}

} // namespace sandbox
