#include "client/archive/ArchiveLoader.h"

namespace client {

void ArchiveLoader::InitDatabase() {
    Open(file_);
    NeverWaitForLocks();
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
