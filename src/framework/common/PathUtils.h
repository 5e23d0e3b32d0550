// Access to the client's files in the temporary, persistent and packaged folders.
//
//   std::optional<std::string> text = PathUtils::ReadPersistentText("account/testenv.json");    nullopt if missing
//   PathUtils::SafeWriteAllBytes(PathUtils::PersistentPath() / "shot.png", bytes);
//
// A relative name that escapes its folder is treated as missing.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace framework {

class PathUtils {
public:
    using Path = std::filesystem::path;

    static Path TemporaryPath();
    static Path PersistentPath();

    // A failure is logged and returns nullopt. A byte-order mark is removed.
    static std::optional<std::string> SafeReadAllText(const Path& path);
    static std::optional<std::string> SafeReadAllBytes(const Path& path);
    static void SafeDeleteFile(const Path& path);

    // Returns false for a path without a parent folder. A failed write throws and leaves the old file unchanged.
    static bool EnsureParentFolder(const Path& path);
    static bool SafeWriteAllText(const Path& path, std::string_view text) { return SafeWriteAllBytes(path, text); }
    static bool SafeWriteAllBytes(const Path& path, std::string_view bytes);

    static std::optional<std::string> ReadTemporaryText(std::string_view path);
    static std::optional<std::string> ReadTemporaryBytes(std::string_view path);
    static std::optional<std::string> ReadPersistentText(std::string_view path);
    static std::optional<std::string> ReadPersistentBytes(std::string_view path);
    static std::optional<std::string> ReadStreamingAssetsText(std::string_view path);
    static std::optional<std::string> ReadStreamingAssetsBytes(std::string_view path);
    static void DeleteTemporaryFile(std::string_view path);
    static void DeletePersistentFile(std::string_view fileName);

    // An existing file is overwritten or causes an exception.
    static void SafeCopyDir(const Path& sourceDirName, const Path& destDirName, bool copySubDirs, bool overwrite);
    // Replaces the destination. A failure is logged and leaves both folders unchanged.
    static void MoveDir(const Path& sourceDirName, const Path& destDirName);
};

} // namespace framework
