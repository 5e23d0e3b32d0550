#include "sandbox/Players.h"

#include "sandbox/Clock.h"

#include "base/EngineLog.h"
#include "base/Text.h"

#include <algorithm>
#include <random>

namespace sandbox {

namespace {

constexpr int64_t FirstPlayer = 10001;

Players* instance = nullptr;

std::string RandomText() {
    std::random_device random;
    std::string text;
    for (int i = 0; i < 4; i++) text += base::Format("{0:X8}", static_cast<uint32_t>(random()));
    return text;
}

const std::filesystem::path& Prepare(const std::filesystem::path& file) {
    base::Database::SetAsideIfDamaged(file);
    base::Database::MakePrivate(file); // a user's id is the whole login
    return file;
}

struct Refused {
    Players::Answer answer;
};

} // namespace

Players::Players(const std::filesystem::path& file) : database_(Prepare(file)) {
    instance = this;
    for (const char* statement : {
             "pragma journal_mode = wal",
             "pragma synchronous = normal", // a power failure can undo the last moments, but not damage the file
             "create table if not exists users (user text primary key, token text unique)",
             "create table if not exists players (id integer primary key, user text, server integer, created integer, "
             "unique (user, server))",
             "create table if not exists sessions (id text primary key, player integer unique, push integer default 0)",
             "create table if not exists answers (session text, seq integer, id integer, code integer, body blob, "
             "primary key (session, seq)) without rowid",
             "create table if not exists pushes (session text, seq integer, id integer, body blob, "
             "primary key (session, seq)) without rowid",
         })
        database_.Query(statement);
    SetAsideUnreadable();
}

Players& Players::Instance() {
    return *instance;
}

// The player remains without a user, because others may have them as a friend.
void Players::SetAsideUnreadable() {
    for (const int64_t player : All()) {
        const auto damage = Find(player)->FindDamage();
        if (!damage) continue;
        Change([&] {
            for (const char* table : {"parts", "counts"}) {
                database_.Run(base::Format("delete from {0} where player = ?", table), -player);
                database_.Run(base::Format("update {0} set player = -player where player = ?", table), player);
            }
            database_.Run("delete from sessions where player = ?", player);
            database_.Run("update players set user = null where id = ?", player);
            NewPlayer::Initialise(*Find(player));
        });
        base::EngineLog::Error(
            base::Format("Player {0} can't be read and begins anew; all others go on. The old data "
                         "are kept in the database as player -{0}: {1}",
                         player, *damage));
    }
}

std::string Players::LoginUser(const std::string& user) {
    const std::string token = RandomText();
    database_.Run("insert into users values (?, ?) on conflict do update set token = excluded.token", user, token);
    return token;
}

std::optional<std::string> Players::UserOf(const std::string& token) {
    const auto rows = database_.Query("select user from users where token = ?", token);
    return rows.empty() ? std::nullopt : std::optional(rows[0].Text(0));
}

std::optional<int64_t> Players::FindPlayer(const std::string& user, int32_t logicServer) {
    const auto rows = database_.Query("select id from players where user = ? and server = ?", user, logicServer);
    return rows.empty() ? std::nullopt : std::optional(rows[0].Int(0));
}

Account& Players::PlayerOf(const std::string& user, int32_t logicServer, bool& isNew) {
    isNew = !FindPlayer(user, logicServer);
    if (isNew) Change([&] { Add(NextPlayerId(), user, logicServer); });
    return *Find(*FindPlayer(user, logicServer));
}

int64_t Players::NextPlayerId() {
    return std::max(FirstPlayer, database_.Query("select coalesce(max(id), 0) from players").at(0).Int(0) + 1);
}

Account& Players::Add(int64_t player, const std::string& user, int32_t logicServer) {
    database_.Run("insert into players (id, user, server, created) values (?, ?, ?, ?)", player, user, logicServer,
                  Clock::Seconds());
    NewPlayer::Initialise(*Find(player));
    return *Find(player);
}

int64_t Players::CreatedAt(int64_t player) {
    return database_.Query("select created from players where id = ?", player).at(0).Int(0);
}

int32_t Players::LogicServerOf(int64_t player) {
    return static_cast<int32_t>(database_.Query("select server from players where id = ?", player).at(0).Int(0));
}

std::string Players::OpenSession(int64_t player) {
    const std::string session = RandomText();
    database_.InTransaction([&] {
        for (const char* table : {"answers", "pushes"})
            database_.Run(
                base::Format("delete from {0} where session = (select id from sessions where player = ?)", table),
                player);
        database_.Run("insert or replace into sessions (id, player) values (?, ?)", session, player);
    });
    Change([&] { Find(player)->Change<PlayerInfo>().LatestLoginTime = Clock::Seconds(); });
    return session;
}

Account* Players::Find(int64_t player) {
    if (const auto found = accounts_.find(player); found != accounts_.end()) return found->second.get();
    if (database_.Query("select 1 from players where id = ?", player).empty()) return nullptr;
    return accounts_.emplace(player, std::make_unique<Account>(database_, player)).first->second.get();
}

std::vector<int64_t> Players::All() {
    std::vector<int64_t> all;
    for (const auto& row : database_.Query("select id from players order by id")) all.push_back(row.Int(0));
    return all;
}

std::optional<int64_t> Players::PlayerOfSession(const std::string& session) {
    const auto rows = database_.Query("select player from sessions where id = ?", session);
    return rows.empty() ? std::nullopt : std::optional(rows[0].Int(0));
}

Players::Answer Players::Once(const std::string& session, uint32_t seqNo, MessageID id,
                              const std::function<Answer()>& carryOut) {
    const auto earlier =
        database_.Query("select code, body from answers where session = ? and seq = ?", session, seqNo);
    if (!earlier.empty()) return {Code{static_cast<int32_t>(earlier[0].Int(0))}, earlier[0].Text(1)};

    const auto keep = [&](const Answer& answer) {
        database_.Run("insert into answers values (?, ?, ?, ?, ?)", session, seqNo, static_cast<int32_t>(id),
                      static_cast<int32_t>(answer.code), answer.body);
    };
    Answer answer;
    try {
        database_.InTransaction([&] {
            answer = carryOut();
            // WaitFriendReply isn't an error: the friend request was sent.
            if (answer.code != Code::Success && answer.code != Code::WaitFriendReply) throw Refused{answer};
            SaveAll();
            keep(answer);
        });
        return answer;
    } catch (const Refused& refused) {
        answer = refused.answer;
    } catch (...) {
        base::EngineLog::CurrentException(base::Format("{0} failed", id));
        answer = {Code::ServerError, {}};
    }
    for (const auto& [player, account] : accounts_) account->Forget();
    keep(answer);
    return answer;
}

void Players::Change(const std::function<void()>& work) {
    try {
        database_.InTransaction([&] {
            work();
            SaveAll();
        });
    } catch (...) {
        for (const auto& [player, account] : accounts_) account->Forget();
        throw;
    }
}

void Players::SaveAll() {
    for (const auto& [player, account] : accounts_) {
        account->Save();
        for (const auto& [id, body] : account->TakePushes()) {
            const auto session =
                database_.Query("update sessions set push = push + 1 where player = ? returning id, push", player);
            if (session.empty()) continue; // never logged in; gets all data at the first login
            database_.Run("insert into pushes values (?, ?, ?, ?)", session[0].Text(0), session[0].Int(1),
                          static_cast<int32_t>(id), body);
            newlyPushed_.push_back(player);
        }
    }
}

std::vector<Players::Push> Players::PushesAfter(const std::string& session, uint32_t seqNo) {
    database_.Run("delete from pushes where session = ? and seq <= ?", session, seqNo);
    std::vector<Push> pushes;
    for (const auto& row : database_.Query("select seq, id, body from pushes where session = ? order by seq", session))
        pushes.push_back({static_cast<uint32_t>(row.Int(0)), MessageID{static_cast<int32_t>(row.Int(1))}, row.Text(2)});
    return pushes;
}

} // namespace sandbox
