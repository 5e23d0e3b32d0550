// All players that the server knows, their game sessions, and what each session was already told: a request that comes
// again gets the same answer and is not carried out again, also after the server was restarted.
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
    // The one that was made last.
    static Players& Instance();

    // --- logging in

    // Remembers the user, and answers the token that his later logins are known by.
    std::string LoginUser(const std::string& user);
    std::optional<std::string> UserOf(const std::string& token);
    // The user's player on a logic server; he is made when he isn't there yet.
    Account& PlayerOf(const std::string& user, int32_t logicServer, bool& isNew);
    std::optional<int64_t> FindPlayer(const std::string& user, int32_t logicServer);
    int64_t NextPlayerId();
    // Within a change. Answers the new one.
    Account& Add(int64_t player, const std::string& user, int32_t logicServer);
    int64_t CreatedAt(int64_t player);
    int32_t LogicServerOf(int64_t player);
    std::string OpenSession(int64_t player);

    // --- in the game

    // None when there is no such player.
    Account* Find(int64_t player);
    std::vector<int64_t> All();
    std::optional<int64_t> PlayerOfSession(const std::string& session);

    struct Answer {
        Code code = Code::Success;
        std::string body;
    };
    // Carries a request out, once in a session. What it changed, its answer and its pushes are kept together, or not at
    // all.
    Answer Once(const std::string& session, uint32_t seqNo, MessageID id, const std::function<Answer()>& carryOut);
    // The same for what no client asked for.
    void Change(const std::function<void()>& work);

    struct Push {
        uint32_t seqNo;
        MessageID id;
        std::string body;
    };
    // What a session hasn't confirmed yet, after the given number; what came before is forgotten.
    std::vector<Push> PushesAfter(const std::string& session, uint32_t seqNo);
    // Who has new ones since the last call.
    std::vector<int64_t> TakeNewlyPushed() { return std::exchange(newlyPushed_, {}); }

private:
    void SaveAll();

    base::Database database_;
    std::map<int64_t, std::unique_ptr<Account>> accounts_;
    std::vector<int64_t> newlyPushed_;
};

} // namespace sandbox
