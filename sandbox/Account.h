// A player's state, divided into parts. A part can be any message of the protocol, so the server stores the same
// messages that it sends to the client.
//
//   for (const Hero& hero : account.Get<StuffCollection>().Hero.OrEmpty().OwnList) ...
//   account.Change<GlobalData>().PlayerName = request.Name;
//   account.Push<MessageID::PushPlayerName>({.Name = request.Name});
//
// Changes are saved and pushes are sent when the request succeeds. A rejected request has no effect.
#pragma once

#include "protocol/AnyMessage.h"
#include "protocol/Code.h"
#include "protocol/Exchanges.h"
#include "protocol/Push.h"
#include "protocol/Request.h"

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace base {
class Database;
}

namespace sandbox {

using namespace protocol;

class Account {
public:
    Account(base::Database& database, int64_t playerId);

    const int64_t PlayerId;

    // Parts of the same type need different names.
    template <IsMessage M>
    const M& Get(std::string_view name = {}) {
        return *static_cast<const M*>(FindPart(M::Schema, false, name));
    }
    template <IsMessage M>
    M& Change(std::string_view name = {}) {
        return *static_cast<M*>(FindPart(M::Schema, true, name));
    }
    void* FindPart(const MessageType& type, bool isChanged, std::string_view name = {});
    // Returns which stored part can't be read, and why, or nullopt.
    std::optional<std::string> FindDamage();
    void SetPart(AnyMessage part) { changed_[std::string(NameOf(*part.Type()))] = std::move(part); }

    template <MessageID Id>
    void Push(const typename Exchange<Id>::Reply& push) {
        Push(Id, Encode(push));
    }
    void Push(MessageID id, std::string body) { pushes_.emplace_back(id, std::move(body)); }

    // Counts up for each name: 1, 2, 3, ... Used for unique ids and for counting events.
    int64_t Count(std::string_view name, int64_t add = 1);
    // The same, but restarts each game day. Used for limits.
    int32_t CountToday(std::string_view name, int32_t add = 0);

    using Pushes = std::vector<std::pair<MessageID, std::string>>;
    // Writes the changes, within the caller's transaction.
    void Save();
    void Forget();
    Pushes TakePushes() { return std::exchange(pushes_, {}); }

private:
    base::Database& database_;
    std::map<std::string, AnyMessage, std::less<>> parts_;   // as stored
    std::map<std::string, AnyMessage, std::less<>> changed_; // modified by the current request
    Pushes pushes_;
};

// Initialises new players. Each feature adds its own part.
//
//   NEW_PLAYER(Heroes) { account.Change<StuffCollection>()... }
class NewPlayer {
public:
    using Step = void (*)(Account& account);
    static bool Register(Step step);
    static void Initialise(Account& account);
};

#define NEW_PLAYER(feature) \
    static void Initialise##feature(Account& account); \
    [[maybe_unused]] static const bool initialises##feature = NewPlayer::Register(&Initialise##feature); \
    static void Initialise##feature(Account& account)

// Runs before a player's first request of each game day, for example to reset daily counters. Until all steps are done,
// LatestZeroRefreshTime is the beginning of the last day on which the player was here, or 0.
//
//   NEW_DAY(Quests) { ... }
class NewDay {
public:
    static bool Register(NewPlayer::Step step);
    static void Begin(Account& account);
};

#define NEW_DAY(feature) \
    static void Begin##feature##Day(Account& account); \
    [[maybe_unused]] static const bool begins##feature = NewDay::Register(&Begin##feature##Day); \
    static void Begin##feature##Day([[maybe_unused]] Account& account)

} // namespace sandbox
