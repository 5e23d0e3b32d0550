#include "client/archive/ArchiveLoader.h"

#include "base/Subscription.h"
#include "base/Text.h"
#include "client/Names.h"
#include "framework/common/PathUtils.h"

#include <unistd.h>

namespace client {

namespace {

void RemoveWithJournals(const std::filesystem::path& file) {
    std::error_code none;
    for (const char* ending : {"", "-wal", "-shm", "-journal"}) std::filesystem::remove(file.string() + ending, none);
}

} // namespace

void ArchiveLoader::InitDatabase() {
    Open(file_);
    NeverWaitForLocks();
}

// The lock of SQLite doesn't keep anyone from reading the bytes. The journals have what isn't in the file yet.
void ArchiveLoader::InitFromCopy() {
    const std::filesystem::path file = file_;
    const std::filesystem::path copy =
        PathUtils::TemporaryPath() / Format("{0}.{1}", file.filename().string(), int32_t{getpid()});
    RemoveWithJournals(copy);
    const base::Subscription restore([&] {
        file_ = file;
        RemoveWithJournals(copy); // an open file stays readable
    });
    for (const char* ending : {"", "-wal", "-journal"})
        if (*ending == 0 || std::filesystem::exists(file.string() + ending))
            std::filesystem::copy_file(file.string() + ending, copy.string() + ending);
    if (const auto damage = Database(copy).FindDamage()) throw IOException("it is being written: " + *damage);
    Database(copy).Query("pragma journal_mode = delete"); // merges the write-ahead log into the copy
    file_ = copy;
    InitDatabase();
    Connection().Query("pragma journal_mode = memory");
}

std::optional<std::string> ArchiveLoader::Load(std::string_view tableName, std::string_view label, bool isReferences) {
    if (!Initialized()) return std::nullopt;
    CheckName(tableName);
    if (!ExistTable(tableName)) {
        try {
            EnsureArchiveTable(tableName);
        } catch (const IOException&) { // a locked file still has no such entry
        }
        return std::nullopt;
    }
    const Rows rows = Connection().Query("select Value from \"" + std::string(tableName) + "\" where Key = ?",
                                         KeyOf(label, isReferences));
    return rows.empty() ? std::nullopt : std::optional(rows[0].Text(0));
}

} // namespace client
