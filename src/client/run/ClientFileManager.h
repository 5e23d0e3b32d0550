// Serves behaviour-tree files from the packaged resources.
#pragma once

#include "base/behaviour/Workspace.h"

#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>

namespace client {

class ClientFileManager final : public base::behaviour::FileManager {
public:
    static void Install() { FileManager::Install(std::make_shared<ClientFileManager>()); }

    // Returns nullopt if the file is already open or can't be read.
    std::optional<std::string> FileOpen(const std::string& filePath, std::string_view ext) override;
    void FileRelease(const std::string& filePath, std::string_view ext) override;
    void ReleaseAll() override { loaded_.clear(); }

private:
    std::set<std::string> loaded_; // the open files
};

} // namespace client
