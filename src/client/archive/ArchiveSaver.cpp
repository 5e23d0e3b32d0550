/*
 * Collects saves in memory and writes them to the SQLite file in one transaction per flush. Save
 * fills the cache, Tick leads to Update, and Update leaves the cache as it is when the transaction
 * fails. Entries whose load failed stand in unknown_: while the file holds a value for one,
 * HidesValue keeps cached saves from overwriting it. NoteLoad must therefore be told of both
 * failed and successful loads.
 */
#include "client/archive/ArchiveSaver.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Text.h"

#include <algorithm>
#include <map>

namespace client {

namespace {

// With this limit a flush is still tried on every 17th tick at the rarest.
constexpr int32_t MostSkippedTicks = 16;

std::string EntryOf(std::string_view tableName, std::string_view key) {
    return std::string(tableName) + '\n' + std::string(key);
}

} // namespace

void ArchiveSaver::InitDatabase() {
    Database::SetAsideIfDamaged(file_);
    Open(file_);
    // The write-ahead log survives a crash, and no frame waits for the disk.
    Connection().Query("pragma journal_mode = wal");
    Connection().Query("pragma synchronous = normal");
    Connection().Run("pragma user_version = 0"); // fails now if the file is read-only
    NeverWaitForLocks();
}

bool ArchiveSaver::IsFree() const {
    std::error_code none;
    std::filesystem::create_directories(file_.parent_path(), none); // it may be missing since the first start
    try {
        Database file(file_);
        file.Query("pragma busy_timeout = 0");
        // Takes the write lock at once, so a file locked by another connection fails here; the
        // rollback leaves nothing changed.
        file.Run("begin immediate");
        file.Run("rollback");
        return true;
    } catch (const IOException&) {
        return false;
    }
}

void ArchiveSaver::NoteLoad(std::string_view tableName, std::string_view label, bool isReferences, bool isKnown) {
    if (isKnown && unknown_.empty()) return;
    const std::string entry = EntryOf(tableName, KeyOf(label, isReferences));
    if (!isKnown) {
        unknown_.insert(entry);
        return;
    }
    const SaveCommand* cached = cachedCommands_.Find(entry);
    // The cached save began with the defaults, so it gives way to the stored value. HidesValue
    // needs the entry in unknown_, so the erase comes last.
    if (cached && Initialized() && HidesValue(entry, *cached)) cachedCommands_.Remove(entry);
    unknown_.erase(entry);
}

// Also forgets an entry that turns out to have no stored value, so later saves of it skip the
// query.
bool ArchiveSaver::HidesValue(const std::string& entry, const SaveCommand& command) {
    if (!unknown_.contains(entry)) return false;
    const bool isStored =
        ExistTable(command.tableName) &&
        !Connection().Query("select 1 from \"" + command.tableName + "\" where Key = ?", command.key).empty();
    if (!isStored) unknown_.erase(entry);
    return isStored;
}

std::optional<std::string> ArchiveSaver::FindWaiting(std::string_view tableName, std::string_view label,
                                                     bool isReferences) const {
    const SaveCommand* cached =
        Initialized() ? nullptr : cachedCommands_.Find(EntryOf(tableName, KeyOf(label, isReferences)));
    return cached ? std::optional(cached->value) : std::nullopt;
}

void ArchiveSaver::Save(std::string_view tableName, std::string_view label, bool isReferences, std::string value,
                        bool saveImmediately) {
    CheckName(tableName); // a bad name would fail the whole batch later
    SaveCommand command{std::string(tableName), KeyOf(label, isReferences), std::move(value)};
    // Built before the move below empties the command.
    const std::string entry = EntryOf(command.tableName, command.key);
    cachedCommands_[entry] = std::move(command);
    if (saveImmediately && Initialized()) WriteNow(entry);
}

// An entry that can't be written now stays cached for the next flush.
void ArchiveSaver::WriteNow(const std::string& entry) {
    // A reference into the cache: removing the entry must stay the last step.
    const SaveCommand& command = cachedCommands_.At(entry);
    if (HidesValue(entry, command)) return;
    EnsureArchiveTable(command.tableName);
    InsertValues(command.tableName, {{command.key, command.value}});
    cachedCommands_.Remove(entry);
}

void ArchiveSaver::Tick() {
    if (ticksToSkip_ > 0)
        ticksToSkip_--;
    else
        Update();
}

void ArchiveSaver::Update() {
    if (cachedCommands_.Count() == 0 || !Initialized()) return;
    const Profiler::Sample sample("保存存档");
    try {
        Connection().InTransaction([this] { WriteCached(); });
        // Reached only if the transaction went through. It also drops the saves that WriteCached
        // left out because they would hide a stored value.
        cachedCommands_.Clear();
        backOffTicks_ = 0;
    } catch (const std::exception& error) {
        if (backOffTicks_ == 0) EngineLog::Warning(Format("存档保存失败 \n{0}", std::string(error.what())));
        // Failures in a row skip 1, 2, 4, 8 and then 16 ticks: 0 * 2 is raised to 1, and 32 is cut
        // to 16.
        backOffTicks_ = std::clamp(backOffTicks_ * 2, 1, MostSkippedTicks);
    }
    ticksToSkip_ = backOffTicks_;
}

// The write lock is held here, so a section that fails would fail again: its entries are dropped.
void ArchiveSaver::WriteCached() {
    std::map<std::string, std::vector<Texts>> rows;
    for (const auto& [entry, command] : cachedCommands_)
        if (!HidesValue(entry, command)) rows[command.tableName].push_back({command.key, command.value});
    for (const auto& [table, entries] : rows) {
        try {
            EnsureArchiveTable(table);
            // PutRows rather than InsertValues, because Update has already begun the transaction.
            PutRows(table, entries);
        } catch (const IOException& error) {
            EngineLog::Warning(Format("存档保存失败 \n{0}", std::string(error.what())));
        }
    }
}

} // namespace client
