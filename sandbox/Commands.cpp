/*
 * Keeps a table of text commands that inspect or change the running server, and carries out one
 * line at a time. Handlers enter the table during static initialisation, through the COMMAND
 * macro; Run picks one by the first word and hands it the rest as Arguments, which it consumes
 * from left to right. Handlers reach the server through singletons and the static pointers in
 * Commands, so those pointers must be set before a line is run. A missing word or a bad number
 * ends in an ArgumentException.
 */
#include "sandbox/Commands.h"

#include "sandbox/Clock.h"
#include "sandbox/Entry.h"
#include "sandbox/Faults.h"
#include "sandbox/Gateway.h"
#include "sandbox/Players.h"
#include "sandbox/Rooms.h"
#include "sandbox/rules/Inventory.h"

#include "base/Json.h"
#include "base/ParseNumber.h"
#include "base/Text.h"
#include "protocol/MsgRegister.h"
#include "protocol/Schema.h"

#include <map>
#include <utility>

namespace sandbox {

namespace {

using base::ArgumentException;
using base::Json;

struct Known {
    std::string_view help;
    Commands::Command command;
};
// Register runs during static initialisation, in no fixed order across source files, so a plain
// global map could be used before its constructor ran. The keys are views: names must outlive the
// map, as the macro's literals do.
std::map<std::string_view, Known>& AllCommands() {
    static std::map<std::string_view, Known> all;
    return all;
}

template <class E>
E Named(const std::string& name) {
    if (const auto value = base::ParseEnum<E>(name)) return *value;
    throw ArgumentException(name + " isn't known");
}

} // namespace

// Cuts at a single space and drops it: 'give 10001' yields 'give' and leaves '10001'. After the
// last word there is no space to drop, hence the min. Two spaces in a row yield an empty word.
std::string Arguments::Word() {
    if (rest_.empty()) throw ArgumentException("an argument is missing");
    const std::string word(rest_.substr(0, rest_.find(' ')));
    rest_.remove_prefix(std::min(rest_.size(), word.size() + 1));
    return word;
}

int64_t Arguments::Number() {
    const std::string word = Word();
    // starts_with converts to 0 or 1 and so skips one leading plus: '+5' parses as 5.
    const auto number = base::ParseNumber<int64_t>(std::string_view(word).substr(word.starts_with('+')));
    return number ? *number : throw ArgumentException(word + " is no number");
}

Account& PlayerIn(Arguments& arguments) {
    const int64_t player = arguments.Number();
    if (Account* account = Players::Instance().Find(player)) return *account;
    throw ArgumentException("there is no player " + std::to_string(player));
}

bool Commands::Register(std::string_view name, std::string_view help, Command command) {
    // For a duplicate name, emplace keeps the first handler and this returns false.
    return AllCommands().emplace(name, Known{help, command}).second;
}

std::string Commands::Run(std::string_view line) {
    if (line.empty()) {
        std::string list;
        for (const auto& [name, known] : AllCommands()) list += base::Format("{0} {1}\n", name, known.help);
        return list;
    }
    Arguments arguments(line);
    const std::string name = arguments.Word();
    const auto found = AllCommands().find(name);
    if (found == AllCommands().end()) throw ArgumentException("there is no command " + name);
    std::string answer;
    // The handler runs inside Change, and pushes that it queued go out afterwards through Deliver.
    // A handler that throws leaves before Deliver is reached.
    Players::Instance().Change([&] { answer = found->second.command(arguments); });
    gateway->Deliver();
    return answer;
}

COMMAND(players, "  lists all players, and whether they are online") {
    std::string list;
    for (const int64_t player : Players::Instance().All())
        list += base::Format("{0} {1}\n", player, Commands::gateway->IsOnline(player) ? "online" : "offline");
    return list;
}

COMMAND(state, "PLAYER PART [VALUE]   shows a part of a player's state, such as GlobalData, or replaces it") {
    Account& account = PlayerIn(arguments);
    const std::string part = arguments.Word();
    for (const MessageType* type : AllMessages()) {
        if (NameOf(*type) != part) continue;
        // A new value replaces the whole part instead of being merged into it. The answer is read
        // back from the account, so it shows what was stored, not the text that came in.
        if (!arguments.IsEmpty()) {
            AnyMessage value(*type);
            FromJson(*type, value.Data(), arguments.Rest());
            account.SetPart(std::move(value));
        }
        return ToJson(*type, account.FindPart(*type, false));
    }
    throw ArgumentException("there is no part " + part);
}

COMMAND(give, "PLAYER TYPE ID NUM   gives a player items: give 10001 Fodder 1 50") {
    Account& account = PlayerIn(arguments);
    const auto type = Named<GoodsType>(arguments.Word());
    // Read in its own statement because C++ doesn't fix the order in which a call's arguments are
    // evaluated. 'give 10001 Fodder 1 50' must take 1 here and leave 50 for the amount.
    const auto id = static_cast<int32_t>(arguments.Number());
    DevSyncStuffsS2C push;
    push.AddStuffs = Give(account, type, id, static_cast<int32_t>(arguments.Number()));
    account.Push<MessageID::DevSyncStuffs>(push);
    return ToJson(push);
}

COMMAND(push, "PLAYER|all NAME [MESSAGE]   sends a push: push all Logout {\"type\": \"KickOut\"}") {
    const std::string target = arguments.Word();
    const ExchangeInfo* exchange = MsgRegister::Find(Named<MessageID>(arguments.Word()));
    if (!exchange || !MsgRegister::IsPushMsg(exchange->id)) throw ArgumentException("that is no push");
    std::string body;
    // Without message text or a body type the push has an empty body. Encoding happens before the
    // loop, so a message that fails to convert reaches no player.
    if (exchange->reply && !arguments.IsEmpty()) {
        const AnyMessage push(*exchange->reply);
        FromJson(*exchange->reply, push.Data(), arguments.Rest());
        body = Encode(*exchange->reply, push.Data());
    }
    for (const int64_t player : Players::Instance().All())
        if (target == "all" || target == std::to_string(player))
            Players::Instance().Find(player)->Push(exchange->id, body);
    return "";
}

COMMAND(misbehave,
        "[KIND=VALUE]...   simulates failures: lose, drop, repeat, reorder, cut, lie, refuse (0 to 1), delay (ms), "
        "seed; without any, ends them") {
    // A fresh Faults also clears refusals and outages and restarts the random sequence. Otherwise
    // words apply one by one: in 'drop=0.1 foo=1' the drop setting stays, although the second word
    // throws.
    if (arguments.IsEmpty()) *Commands::faults = {};
    while (!arguments.IsEmpty()) {
        const std::string word = arguments.Word();
        const size_t equals = word.find('=');
        if (equals == std::string::npos || !Commands::faults->Set(word.substr(0, equals), word.substr(equals + 1)))
            throw ArgumentException(word + " isn't known");
    }
    return "";
}

COMMAND(refuse, "REQUEST CODE   answers every such request with the code; Success ends it") {
    const auto id = Named<MessageID>(arguments.Word());
    const auto code = Named<Code>(arguments.Word());
    if (code == Code::Success)
        Commands::faults->refusals.erase(id);
    else
        Commands::faults->refusals[id] = code;
    return "";
}

COMMAND(refusenext, "REQUEST CODE   answers the next such request with the code") {
    const auto id = Named<MessageID>(arguments.Word());
    // In a multimap, repeated commands for one request queue up instead of replacing each other.
    Commands::faults->nextRefusals.emplace(id, Named<Code>(arguments.Word()));
    return "";
}

COMMAND(count, "REQUEST   prints how many such requests were received") {
    const auto& counts = Commands::gateway->Total().byMessage;
    const auto found = counts.find(Named<MessageID>(arguments.Word()));
    return std::to_string(found == counts.end() ? 0 : found->second);
}

COMMAND(cut,
        "[PLAYER [MILLISECONDS [battle]]]   closes the connections of a player, or of all, and refuses new ones for "
        "that time; with 'battle', only those to the battle server") {
    const std::string target = arguments.IsEmpty() ? "" : arguments.Word();
    // Without a duration the outage ends now, and IsIn wants an end still ahead, so 'cut 10001'
    // closes connections without blocking new ones, and overwrites a longer outage set earlier.
    const std::chrono::milliseconds outage(arguments.IsEmpty() ? 0 : arguments.Number());
    const bool isBattleOnly = !arguments.IsEmpty() && arguments.Word() == "battle";
    const auto end = std::chrono::steady_clock::now() + outage;
    for (const int64_t player : Players::Instance().All()) {
        if (!target.empty() && target != std::to_string(player)) continue;
        // Each outage is recorded before the matching connection is closed, so a client that
        // reconnects at once already meets it.
        Commands::faults->battleOutages[player] = end;
        Rooms::Instance().Cut(player);
        if (isBattleOnly) continue;
        Commands::faults->outages[player] = end;
        Commands::gateway->Cut(player);
    }
    return "";
}

COMMAND(time, "[SECONDS]   advances the server's clock, and prints it") {
    if (!arguments.IsEmpty()) Clock::Advance(arguments.Number());
    return std::to_string(Clock::Seconds());
}

COMMAND(entry, "REPLY   sets the entry server's reply: {\"maintain\": {\"endTime\": \"0\"}}; {} resets it") {
    // Replaces the whole reply, so settings from an earlier call vanish; OnEntry fills in what is
    // left blank.
    Commands::entry->EntryReply = FromJson<EntryRsp>(arguments.Rest());
    return "";
}

COMMAND(ban, "USER INFO   bans a user: {\"banTime\": \"-1\"}") {
    const std::string user = arguments.Word();
    Commands::entry->Banned[user] = FromJson<BanInfo>(arguments.Rest());
    return "";
}

COMMAND(room, "PLAYERS   sets how many players start a multi-player run") {
    Commands::rooms->SetSize(static_cast<size_t>(std::max<int64_t>(1, arguments.Number())));
    return "";
}

COMMAND(pace, "MILLISECONDS   sets the length of a frame in multi-player runs") {
    Commands::rooms->SetFrameTime(std::chrono::milliseconds(std::max<int64_t>(1, arguments.Number())));
    return "";
}

COMMAND(stats, "  counts the gateway's requests and replies") {
    const Gateway::Counts& total = Commands::gateway->Total();
    return Json(Json::Object{{"requests", total.requests}, {"answers", total.answers}}).Write();
}

COMMAND(stop, "  ends the server") {
    Commands::loop->Stop();
    return "";
}

} // namespace sandbox
