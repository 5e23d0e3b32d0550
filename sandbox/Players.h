// All players, their game sessions, and the replies sent in each session. A resent request gets the same reply without
// being executed again, even after a server restart.
#pragma once

#include "base/Database.h"
#include "sandbox/Account.h"

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace sandbox {

class Players {
public:
    explicit Players(const std::filesystem::path& file);
    // The most recently created instance.
    static Players& Instance();

    // --- logging in

    // Stores the user and returns the token for later logins.
    std::string LoginUser(const std::string& user);
    std::optional<std::string> UserOf(const std::string& token);
    // Returns the user's player on a logic server, creating it if needed.
    Account& PlayerOf(const std::string& user, int32_t logicServer, bool& isNew);
    std::optional<int64_t> FindPlayer(const std::string& user, int32_t logicServer);
    int64_t NextPlayerId();
    // Must be called within Change. Returns the new account.
    Account& Add(int64_t player, const std::string& user, int32_t logicServer);
    int64_t CreatedAt(int64_t player);
    int32_t LogicServerOf(int64_t player);
    std::string OpenSession(int64_t player);

    // --- in the game

    // Returns null if there is no such player.
    Account* Find(int64_t player);
    std::vector<int64_t> All();
    std::optional<int64_t> PlayerOfSession(const std::string& session);

    struct Answer {
        Code code = Code::Success;
        std::string body;
    };
    // Executes a request once per session. Its changes, reply and pushes are saved in one transaction.
    Answer Once(const std::string& session, uint32_t seqNo, MessageID id, const std::function<Answer()>& carryOut);
    // The same for changes that aren't caused by a client's request.
    void Change(const std::function<void()>& work);

    struct Push {
        uint32_t seqNo;
        MessageID id;
        std::string body;
    };
    // Returns the session's pushes after the given number and deletes the confirmed ones before it.
    std::vector<Push> PushesAfter(const std::string& session, uint32_t seqNo);
    // Returns the players with new pushes since the last call.
    std::vector<int64_t> TakeNewlyPushed() { return std::exchange(newlyPushed_, {}); }

private:
    // Players whose data can't be read couldn't log in, and would fail the requests of others, such as rankings. Their
    // users begin new players.
    void SetAsideUnreadable();
    void SaveAll();

    base::Database database_;
    std::map<int64_t, std::unique_ptr<Account>> accounts_;
    std::vector<int64_t> newlyPushed_;
};

} // namespace sandbox
