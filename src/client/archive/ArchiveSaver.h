// Writes an archive. Saves wait in a cache, the last one of each entry, until the next flush.
#pragma once

#include "base/OrderedMap.h"
#include "client/Names.h"
#include "client/archive/SqlManagerBase.h"

namespace client {

class ArchiveSaver : public SqlManagerBase {
public:
    explicit ArchiveSaver(std::filesystem::path file) : file_(std::move(file)) {}
    // A damaged file is renamed, and a new one takes its place.
    void InitDatabase() override;
    // The flush. What can't be written now is tried again with the next one.
    void Update() override;

    // A store that isn't open saves nothing.
    void Save(std::string_view tableName, std::string_view label, bool isReferences, std::string value,
              bool saveImmediately);

private:
    struct SaveCommand {
        std::string tableName;
        std::string key;
        std::string value;
    };
    void Write(const SaveCommand& command);

    std::filesystem::path file_;
    OrderedMap<std::string, SaveCommand> cachedCommands_; // by table and key
    bool isFailing_ = false;
};

} // namespace client
