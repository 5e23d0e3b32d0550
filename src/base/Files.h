// Whole files, and folders that nothing leads out of.
//
//   Folder saves(persistentPath);
//   saves.Write("account/player.json", text);             written beside and renamed: never half a file
//   std::optional<std::string> text = saves.Read("...");  nothing when it is missing
//
// A relative name that is absolute, or leads out through "..", a link or a zero byte, is refused: nothing is read and
// writing throws IOException.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace base {

// Nothing when the file is missing; an error while reading is logged, and nothing too.
std::optional<std::string> ReadFile(const std::filesystem::path& path);
// Throws IOException; the old file then stays as it was.
void WriteFile(const std::filesystem::path& path, std::string_view bytes);

class Folder {
public:
    Folder() = default;
    explicit Folder(std::filesystem::path root) : root_(std::move(root)) {}

    const std::filesystem::path& Root() const { return root_; }
    // The place of a name inside the folder, or nothing when it leads out.
    std::optional<std::filesystem::path> Find(std::string_view name) const;

    std::optional<std::string> Read(std::string_view name) const;
    void Write(std::string_view name, std::string_view bytes) const;
    bool Exists(std::string_view name) const;
    bool Remove(std::string_view name) const;

private:
    std::filesystem::path root_;
};

} // namespace base
