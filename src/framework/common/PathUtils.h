// The client's own files: in the folder for what may go at any time, in the one that stays, and among the files that
// came with the program.
//
//   std::optional<std::string> text = PathUtils::ReadPersistentText("account/testenv.json");    nothing: no such file
//   PathUtils::SafeWriteAllBytes(PathUtils::PersistentPath() / "shot.png", bytes);
//
// A relative name that leads out of its folder is no file.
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

    // A failure is logged and reads as nothing. Texts come without the mark that some programs put before them.
    static std::optional<std::string> SafeReadAllText(const Path& path);
    static std::optional<std::string> SafeReadAllBytes(const Path& path);
    static void SafeDeleteFile(const Path& path);

    // False for a path that is in no folder; a failing write throws, and leaves the old file as it was.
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

    // A file that is there already is replaced, or throws.
    static void SafeCopyDir(const Path& sourceDirName, const Path& destDirName, bool copySubDirs, bool overwrite);
    // Takes the place of the destination. When that fails it is logged, and both folders stay as they were.
    static void MoveDir(const Path& sourceDirName, const Path& destDirName);
};

} // namespace framework
