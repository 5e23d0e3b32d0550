// Reading and writing whole files, and folders that confine file names.
//
//   Folder saves(persistentPath);
//   saves.Write("account/player.json", text);             atomic: writes a temporary file and renames it
//   std::optional<std::string> text = saves.Read("...");  nullopt if it is missing
//
// A name that is absolute, or escapes the folder through "..", a link or a zero byte, is rejected: reading returns
// nullopt and writing throws IOException.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace base {

// Returns nullopt if the file is missing or can't be read; a read error is logged.
std::optional<std::string> ReadFile(const std::filesystem::path& path);
// Replaces the file atomically. Throws IOException and leaves the old file unchanged on failure.
void WriteFile(const std::filesystem::path& path, std::string_view bytes);

class Folder {
public:
    Folder() = default;
    explicit Folder(std::filesystem::path root) : root_(std::move(root)) {}

    const std::filesystem::path& Root() const { return root_; }
    // Returns the path of a name inside the folder, or nullopt if the name escapes it.
    std::optional<std::filesystem::path> Find(std::string_view name) const;

    std::optional<std::string> Read(std::string_view name) const;
    void Write(std::string_view name, std::string_view bytes) const;
    bool Exists(std::string_view name) const;
    bool Remove(std::string_view name) const;

private:
    std::filesystem::path root_;
};

} // namespace base
