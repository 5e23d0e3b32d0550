/*
 * Wraps one SQLite connection and its cache of prepared statements. Run, Query and RunWith all end
 * in Carry, which takes a statement from Prepare, binds the values, steps through the result and
 * copies the rows out. Errors become IOException with SQLite's message. On top of this, the code
 * checks files for damage, moves damaged ones away, restricts file permissions and runs work in
 * transactions.
 */
#include "base/Database.h"

#include "base/EngineLog.h"
#include "base/Text.h"

#include <fstream>

#include <sqlite3.h>

namespace base {

namespace {

// Another connection to the same file may be writing.
constexpr int BusyMilliseconds = 5000;

} // namespace

// A column beyond the end of the row throws std::out_of_range, in the other getters too.
int64_t Database::Row::Int(size_t column) const {
    const auto* value = std::get_if<int64_t>(&values_.at(column));
    return value ? *value : 0;
}
double Database::Row::Real(size_t column) const {
    const auto* value = std::get_if<double>(&values_.at(column));
    // An integer column is converted, so a stored 3 reads as 3.0. Text and null give 0.
    return value ? *value : static_cast<double>(Int(column));
}
const std::string& Database::Row::Text(size_t column) const {
    // Static because the function returns a reference, which must outlive the call.
    static const std::string none;
    const auto* value = std::get_if<std::string>(&values_.at(column));
    return value ? *value : none;
}

Database::Database(const std::filesystem::path& file) {
    if (sqlite3_open(file.c_str(), &handle_) == SQLITE_OK) {
        sqlite3_busy_timeout(handle_, BusyMilliseconds);
        return;
    }
    // SQLite usually provides a handle even if opening fails, and the message belongs to it, so it
    // is copied before closing. The destructor doesn't run when a constructor throws, hence the
    // close here.
    const std::string why = sqlite3_errmsg(handle_);
    sqlite3_close(handle_);
    throw IOException(file.string() + " can't be opened: " + why);
}

Database::~Database() {
    // Statements go first: sqlite3_close refuses to close a connection that still has some.
    for (const auto& [text, statement] : prepared_) sqlite3_finalize(statement);
    sqlite3_close(handle_);
}

// Call this before anything else uses the connection, since the next SQLite call may replace the
// message.
void Database::Throw(std::string_view statement) const {
    throw IOException(std::string(sqlite3_errmsg(handle_)) + " in: " + std::string(statement));
}

// The cache owns the statement until the database is destroyed. Each distinct text adds an entry,
// so values should be bound and not written into the text. Only the first statement of a text is
// compiled.
sqlite3_stmt* Database::Prepare(std::string_view text) {
    if (const auto found = prepared_.find(text); found != prepared_.end()) return found->second;
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v3(handle_, text.data(), static_cast<int>(text.size()), SQLITE_PREPARE_PERSISTENT, &statement,
                           nullptr) != SQLITE_OK)
        Throw(text);
    prepared_.emplace(text, statement);
    return statement;
}

std::vector<Database::Row> Database::Carry(std::string_view text, const std::vector<Bound>& values) {
    sqlite3_stmt* const statement = Prepare(text);
    // Resets the statement on every exit, which also releases its locks.
    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> reset(statement, &sqlite3_reset);
    // A reset keeps the old bindings. Without this, a parameter that gets no value could still
    // point to a text of an earlier call.
    sqlite3_clear_bindings(statement);
    int place = 0;
    // Places count from 1. Texts are bound without a copy, so they must live until the last step,
    // which the caller's arguments do. An empty view may have a null pointer, which SQLite would
    // bind as null instead of an empty text.
    for (const Bound& bound : values) {
        place++;
        if (const auto* number = std::get_if<int64_t>(&bound.value_))
            sqlite3_bind_int64(statement, place, *number);
        else if (const auto* real = std::get_if<double>(&bound.value_))
            sqlite3_bind_double(statement, place, *real);
        else if (const auto* bytes = std::get_if<std::string_view>(&bound.value_))
            sqlite3_bind_text64(statement, place, bytes->empty() ? "" : bytes->data(), bytes->size(), SQLITE_STATIC,
                                SQLITE_UTF8);
    }

    std::vector<Row> rows;
    int result = 0;
    while ((result = sqlite3_step(statement)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int i = 0; i < sqlite3_column_count(statement); i++) {
            const int type = sqlite3_column_type(statement, i);
            if (type == SQLITE_INTEGER)
                row.values_.emplace_back(static_cast<int64_t>(sqlite3_column_int64(statement, i)));
            else if (type == SQLITE_FLOAT)
                row.values_.emplace_back(sqlite3_column_double(statement, i));
            else {
                // Handles text, bytes and null alike. The pointer is null for a null column or
                // empty bytes, and both become an empty string. The size is given explicitly, so
                // zero bytes inside are kept.
                const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, i));
                row.values_.emplace_back(
                    std::string(bytes ? bytes : "", static_cast<size_t>(sqlite3_column_bytes(statement, i))));
            }
        }
    }
    // Any other end, such as a lock that outlasted the busy timeout, discards the rows read so
    // far.
    if (result != SQLITE_DONE) Throw(text);
    return rows;
}

std::optional<std::string> Database::FindDamage() {
    try {
        const std::string verdict = Query("pragma integrity_check(1)").at(0).Text(0);
        return verdict == "ok" ? std::nullopt : std::optional(verdict);
    } catch (const IOException&) {
        // SQLite reports a header of an unknown format as a plain error.
        const int code = sqlite3_errcode(handle_);
        if (code != SQLITE_NOTADB && code != SQLITE_CORRUPT && code != SQLITE_ERROR) throw;
        return sqlite3_errmsg(handle_);
    }
}

void Database::SetAsideIfDamaged(const std::filesystem::path& file) {
    if (!std::filesystem::exists(file)) return;
    // The temporary Database is closed at the end of this statement, before the file is renamed.
    const std::optional<std::string> damage = Database(file).FindDamage();
    if (!damage) return;
    const std::string kept = file.string() + ".damaged";
    // Its journals are removed too, so that they aren't replayed into the new file.
    for (const char* ending : {"-wal", "-shm", "-journal", ""}) {
        // Removes what an earlier damaged file left, so that an old journal can't end up beside
        // the newly kept file.
        std::filesystem::remove(kept + ending);
        if (std::filesystem::exists(file.string() + ending))
            std::filesystem::rename(file.string() + ending, kept + ending);
    }
    MakePrivate(kept);
    EngineLog::Error(Format("{0} is damaged and begins anew. The old one is {1}: {2}", file.string(), kept, *damage));
}

void Database::MakePrivate(const std::filesystem::path& file) {
    // Opening in append mode creates a missing file but leaves the content of an existing one
    // alone.
    std::ofstream(file, std::ios::app);
    for (const char* ending : {"", "-wal", "-shm"}) // new journals get the file's mode
        if (std::filesystem::exists(file.string() + ending))
            std::filesystem::permissions(file.string() + ending,
                                         std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
}

void Database::InTransaction(const std::function<void()>& work) {
    // Takes the write lock at once, so waiting for another writer happens before the work and not
    // in its middle. Transactions can't be nested: SQLite refuses a second begin.
    Run("begin immediate");
    try {
        work();
        Run("commit");
    } catch (...) {
        // A failed commit may have rolled back already.
        if (!sqlite3_get_autocommit(handle_)) Run("rollback");
        throw;
    }
}

} // namespace base
