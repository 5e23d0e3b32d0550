/*
 * Stores a player's parts as JSON rows, loads each when it is first asked for, and holds a
 * request's changes apart until Save writes them or Forget drops them. Counts bypass this and go
 * straight to the database. Steps for new players and new days run in the order of their
 * registration, which isn't defined across source files, so they mustn't rely on each other's
 * order.
 */
#include "sandbox/Account.h"

#include "base/Database.h"
#include "base/Text.h"
#include "protocol/Schema.h"
#include "sandbox/Clock.h"

#include <algorithm>

namespace sandbox {

namespace {

std::vector<NewPlayer::Step>& NewPlayerSteps() {
    // A static inside a function is created on first use, so Register works during static
    // initialisation, whichever source file comes first.
    static std::vector<NewPlayer::Step> steps;
    return steps;
}
std::vector<NewPlayer::Step>& NewDaySteps() {
    static std::vector<NewPlayer::Step> steps;
    return steps;
}

} // namespace

Account::Account(base::Database& database, int64_t playerId) : PlayerId(playerId), database_(database) {
    database_.Run(
        "create table if not exists parts (player integer, name text, value text, primary key (player, name))");
    database_.Run(
        "create table if not exists counts (player integer, name text, value integer, primary key (player, name))");
}

void* Account::FindPart(const MessageType& type, bool isChanged, std::string_view name) {
    std::string key(NameOf(type));
    if (!name.empty()) key.append(" ").append(name);
    // Changed parts come first, so a request reads its own changes.
    if (const auto changed = changed_.find(key); changed != changed_.end()) return changed->second.Data();
    auto found = parts_.find(key);
    if (found == parts_.end()) {
        AnyMessage part(type);
        const auto rows = database_.Query("select value from parts where player = ? and name = ?", PlayerId, key);
        // Without a row, the part keeps its defaults and is cached like a stored one.
        if (!rows.empty()) FromJson(type, part.Data(), rows[0].Text(0));
        found = parts_.emplace(key, std::move(part)).first;
    }
    if (!isChanged) return found->second.Data();
    AnyMessage copy(type);
    // Changes go to a copy, which lets Forget restore the stored state by dropping it. A reference
    // from an earlier Get still shows the old values.
    Merge(type, copy.Data(), found->second.Data());
    return changed_.emplace(key, std::move(copy)).first->second.Data();
}

std::optional<std::string> Account::FindDamage() {
    for (const auto& row : database_.Query("select name, value from parts where player = ?", PlayerId)) {
        const std::string& name = row.Text(0);
        // The key is the type, optionally followed by a space and a name, so the type ends at the
        // first space.
        const auto type = std::ranges::find(AllMessages(), name.substr(0, name.find(' ')),
                                            [](const MessageType* one) { return NameOf(*one); });
        if (type == AllMessages().end()) continue; // no longer used
        try {
            const AnyMessage part(**type);
            FromJson(**type, part.Data(), row.Text(1));
        } catch (const base::FormatException& failure) {
            return name + ": " + failure.what();
        }
    }
    return std::nullopt;
}

int64_t Account::Count(std::string_view name, int64_t add) {
    // A new name starts at add itself, and adding 0 reads the count. This is written at once, so
    // Forget doesn't undo it.
    const auto rows = database_.Query(
        "insert into counts values (?, ?, ?) on conflict do update set value = value + excluded.value returning value",
        PlayerId, name, add);
    return rows[0].Int(0);
}

int32_t Account::CountToday(std::string_view name, int32_t add) {
    // The day is part of the name, so a new day starts a new row at 0.
    return static_cast<int32_t>(Count(base::Format("{0}, day {1}", name, Clock::DayOf(Clock::Seconds())), add));
}

void Account::Save() {
    for (auto& [name, part] : changed_) {
        database_.Run("insert or replace into parts values (?, ?, ?)", PlayerId, name,
                      ToJson(*part.Type(), part.Data()));
        parts_[name] = std::move(part);
    }
    changed_.clear();
}

void Account::Forget() {
    changed_.clear();
    pushes_.clear();
}

bool NewPlayer::Register(Step step) {
    NewPlayerSteps().push_back(step);
    return true;
}

void NewPlayer::Initialise(Account& account) {
    for (const Step step : NewPlayerSteps()) step(account);
}

bool NewDay::Register(NewPlayer::Step step) {
    NewDaySteps().push_back(step);
    return true;
}

void NewDay::Begin(Account& account) {
    const int64_t today = Clock::StartOf(Clock::DayOf(Clock::Seconds()));
    if (account.Get<GlobalData>().Refresh.OrEmpty().LatestZeroRefreshTime == today) return;
    for (const NewPlayer::Step step : NewDaySteps()) step(account);
    // Set last, so the steps still see the earlier day.
    account.Change<GlobalData>().Refresh.Make().LatestZeroRefreshTime = today;
}

} // namespace sandbox
