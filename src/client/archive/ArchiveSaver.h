// Writes an archive. The last save of each entry waits in a cache until the next flush.
#pragma once

#include "base/OrderedMap.h"
#include "client/Names.h"
#include "client/archive/SqlManagerBase.h"

#include <optional>
#include <set>

namespace client {

class ArchiveSaver : public SqlManagerBase {
public:
    explicit ArchiveSaver(std::filesystem::path file) : file_(std::move(file)) {}
    // A damaged file is renamed and replaced by a new one.
    void InitDatabase() override;
    // Whether the file could be opened now. Doesn't wait.
    bool IsFree() const;
    // The flush. It never waits: while the file is locked, everything stays cached.
    void Update() override;
    // Call once a second. Flushes, but less and less often while flushes fail.
    void Tick();

    // Call at each attempt to load an entry. One that couldn't be loaded keeps its stored value until it is: what was
    // saved in between began with the defaults.
    void NoteLoad(std::string_view tableName, std::string_view label, bool isReferences, bool isKnown);
    // From now on saves replace what is stored, also for entries that weren't loaded again. Does nothing while older
    // saves wait: they may hold defaults.
    void TrustSaves() {
        if (cachedCommands_.Count() == 0) unknown_.clear();
    }

    // The value of an entry that waits for a file that can't be opened.
    std::optional<std::string> FindWaiting(std::string_view tableName, std::string_view label, bool isReferences) const;

    // While the file can't be opened, everything stays cached.
    void Save(std::string_view tableName, std::string_view label, bool isReferences, std::string value,
              bool saveImmediately);

private:
    struct SaveCommand {
        std::string tableName;
        std::string key;
        std::string value;
    };
    // Whether the entry has a stored value that was never loaded.
    bool HidesValue(const std::string& entry, const SaveCommand& command);
    void WriteNow(const std::string& entry);
    void WriteCached();

    std::filesystem::path file_;
    OrderedMap<std::string, SaveCommand> cachedCommands_; // by table and key
    std::set<std::string> unknown_;                       // entries that couldn't be loaded
    int32_t backOffTicks_ = 0;                            // 0 while flushes succeed
    int32_t ticksToSkip_ = 0;
};

} // namespace client
