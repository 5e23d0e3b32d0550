/*
 * Reads, writes, copies and moves files, either by full path or by a name within one of the
 * platform's folders. The text readers are the byte readers plus the removal of a leading mark.
 * Moving a folder goes through Overlap and Replace, which work with exceptions, and MoveDir turns
 * those into log entries. Copying and writing let exceptions reach the caller.
 */
#include "framework/common/PathUtils.h"

#include "base/EngineLog.h"
#include "base/Exceptions.h"
#include "base/Files.h"
#include "platform/files/Folders.h"

#include <vector>

namespace fs = std::filesystem;

namespace framework {

using base::EngineLog;
using platform::Folders;

namespace {

// Drops the three bytes of a UTF-8 byte-order mark, which a parser could take for content. A
// missing text stays missing.
std::optional<std::string> WithoutMark(std::optional<std::string> text) {
    if (text && text->starts_with("\xEF\xBB\xBF")) text->erase(0, 3);
    return text;
}

// Whether one folder is the same as the other or inside it.
bool Overlap(const fs::path& a, const fs::path& b) {
    // Resolves links and dots first, since the comparison below looks only at the names. The
    // destination needn't exist yet.
    const fs::path from = fs::weakly_canonical(a);
    const fs::path to = fs::weakly_canonical(b);
    const auto isIn = [](const fs::path& inner, const fs::path& outer) {
        const fs::path relative = inner.lexically_relative(outer);
        // "/a/b" seen from "/a" is "b", so it is inside; "/a" seen from "/a/b" is "..", so it
        // isn't. Equal paths give ".", which counts as inside, and paths with different roots give
        // an empty result.
        return !relative.empty() && *relative.begin() != "..";
    };
    return isIn(from, to) || isIn(to, from);
}

// Renames the existing folder until the new one is complete, and restores it on failure.
void Replace(const fs::path& from, const fs::path& to) {
    fs::create_directories(to.parent_path());
    // Finds a free name beside the destination: "save.old", or "save.old.old" if that is taken. If
    // the destination doesn't exist, `aside` stays equal to `to`, which below means that there is
    // nothing to restore or delete.
    fs::path aside = to;
    while (fs::exists(aside)) aside += ".old";
    if (aside != to) fs::rename(to, aside);

    std::error_code error;
    fs::rename(from, to, error);
    // A rename can't cross file systems, so the folder is copied instead. The copy overwrites
    // `error` with its own result, and the check below covers both ways.
    const bool isCopied = error == std::errc::cross_device_link;
    if (isCopied) fs::copy(from, to, fs::copy_options::recursive, error);
    if (error) {
        // A partial copy has to go first, or the old folder couldn't get its name back.
        fs::remove_all(to);
        if (aside != to) fs::rename(aside, to);
        throw fs::filesystem_error("move", from, to, error);
    }
    // The old folder is deleted only now that the new one is in place. The source is deleted only
    // after a copy, because a rename has already moved it.
    if (aside != to) fs::remove_all(aside);
    if (isCopied) fs::remove_all(from);
}

} // namespace

fs::path PathUtils::TemporaryPath() {
    return Folders::Temporary().Root();
}
fs::path PathUtils::PersistentPath() {
    return Folders::Persistent().Root();
}

std::optional<std::string> PathUtils::SafeReadAllText(const Path& path) {
    return WithoutMark(base::ReadFile(path));
}
std::optional<std::string> PathUtils::SafeReadAllBytes(const Path& path) {
    return base::ReadFile(path);
}

void PathUtils::SafeDeleteFile(const Path& path) {
    // A file that doesn't exist isn't an error for remove, so nothing is logged for it.
    std::error_code error;
    fs::remove(path, error);
    if (error) EngineLog::Error(path.string() + " can't be deleted: " + error.message());
}

bool PathUtils::EnsureParentFolder(const Path& path) {
    // A bare "shot.png" has no parent. A root counts as its own parent and needs the second test.
    if (!path.has_parent_path() || path == path.root_path()) return false;
    fs::create_directories(path.parent_path());
    return true;
}

bool PathUtils::SafeWriteAllBytes(const Path& path, std::string_view bytes) {
    if (!EnsureParentFolder(path)) return false;
    base::WriteFile(path, bytes);
    return true;
}

std::optional<std::string> PathUtils::ReadTemporaryText(std::string_view path) {
    return WithoutMark(ReadTemporaryBytes(path));
}
std::optional<std::string> PathUtils::ReadTemporaryBytes(std::string_view path) {
    return Folders::Temporary().Read(path);
}
std::optional<std::string> PathUtils::ReadPersistentText(std::string_view path) {
    return WithoutMark(ReadPersistentBytes(path));
}
std::optional<std::string> PathUtils::ReadPersistentBytes(std::string_view path) {
    return Folders::Persistent().Read(path);
}
std::optional<std::string> PathUtils::ReadStreamingAssetsText(std::string_view path) {
    return WithoutMark(ReadStreamingAssetsBytes(path));
}
std::optional<std::string> PathUtils::ReadStreamingAssetsBytes(std::string_view path) {
    return Folders::Packaged().Read(path);
}
void PathUtils::DeleteTemporaryFile(std::string_view path) {
    Folders::Temporary().Remove(path);
}
void PathUtils::DeletePersistentFile(std::string_view fileName) {
    Folders::Persistent().Remove(fileName);
}

void PathUtils::SafeCopyDir(const Path& source, const Path& dest, bool copySubDirs, bool overwrite) {
    if (!fs::is_directory(source)) {
        EngineLog::Error("Source directory does not exist or could not be found: " + source.string());
        return;
    }
    // List the entries first, because the destination may be inside the source.
    std::vector<fs::path> files, folders;
    for (const auto& entry : fs::directory_iterator(source))
        (entry.is_directory() ? folders : files).push_back(entry.path());
    // Created even if the source has no entries.
    fs::create_directories(dest);
    // Without overwriting, copy_file throws at the first file that exists, and the files copied
    // before it remain.
    const auto options = overwrite ? fs::copy_options::overwrite_existing : fs::copy_options::none;
    for (const fs::path& file : files) fs::copy_file(file, dest / file.filename(), options);
    if (!copySubDirs) return;
    for (const fs::path& folder : folders) SafeCopyDir(folder, dest / folder.filename(), true, overwrite);
}

void PathUtils::MoveDir(const Path& source, const Path& dest) {
    if (!fs::is_directory(source)) {
        EngineLog::Error("源目录不存在: " + source.string());
        return;
    }
    try {
        // Moving the destination aside would take along a source that lies in it. The exception
        // leads to the same log entry as other failures.
        if (Overlap(source, dest)) throw base::IOException("one of them lies in the other");
        // "a/b/" has no file name and becomes "a/b"; otherwise ".old" would name an entry inside
        // the folder. The absolute path gives even a bare name a parent to create.
        Replace(source, fs::absolute(dest.has_filename() ? dest : dest.parent_path()));
    } catch (const std::exception& failure) {
        EngineLog::Error("移动目录(" + source.string() + " -> " + dest.string() + ")发生错误: " + failure.what());
    }
}

} // namespace framework
