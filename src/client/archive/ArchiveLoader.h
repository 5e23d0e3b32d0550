// Reads an archive.
#pragma once

#include "client/archive/SqlManagerBase.h"

#include <optional>

namespace client {

class ArchiveLoader : public SqlManagerBase {
public:
    explicit ArchiveLoader(std::filesystem::path file) : file_(std::move(file)) {}
    void InitDatabase() override;
    // Reads a copy, for while another program holds the file. Throws if the file can't be read at all.
    void InitFromCopy();

    // Returns nothing if there is no such entry. Saves of the last second may not be visible yet.
    std::optional<std::string> Load(std::string_view tableName, std::string_view label, bool isReferences);

private:
    std::filesystem::path file_;
};

} // namespace client
