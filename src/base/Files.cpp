/*
 * Reads files whole, replaces them through a temporary file, and maps names to paths inside a
 * folder. Every Folder operation first passes its name through Find, and goes on to the file
 * system only with the path that Find returns. Reading reports trouble through an empty result,
 * writing through an exception.
 */
#include "base/Files.h"

#include "base/EngineLog.h"
#include "base/Exceptions.h"

#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstring>
#include <utility>

namespace fs = std::filesystem;

namespace base {

namespace {

class Descriptor {
public:
    explicit Descriptor(int value) : value_(value) {}
    ~Descriptor() {
        if (value_ >= 0) close(value_);
    }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;
    int Get() const { return value_; }
    // Gives up the number before closing, so that the destructor can't close it again. The result
    // matters because a write error may only show up here.
    bool Close() { return close(std::exchange(value_, -1)) == 0; }

private:
    int value_;
};

[[noreturn]] void ThrowErrno(const fs::path& path, const char* what) {
    // Reads errno, so callers must not let another call change it first.
    throw IOException(path.string() + " can't be " + what + ": " + std::strerror(errno));
}

void ReplaceFile(const fs::path& path, std::string_view bytes, mode_t mode) {
    static std::atomic<int> count = 0;
    std::error_code error;
    // The error is ignored: a bare file name has no parent to create, and a real failure shows
    // when the file can't be opened.
    fs::create_directories(path.parent_path(), error);
    // Lies in the same directory because rename can't cross file systems. The process id and the
    // counter keep simultaneous writers apart.
    const fs::path beside = path.string() + "." + std::to_string(getpid()) + "-" + std::to_string(count++) + ".tmp";

    Descriptor file(open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, mode));
    if (file.Get() < 0) ThrowErrno(path, "written");
    const auto fail = [&] {
        // Saved because unlink may change errno, and the message must give the first failure.
        const int reason = errno;
        unlink(beside.c_str());
        errno = reason;
        ThrowErrno(path, "written");
    };
    // A single write may take only part of the bytes or be interrupted by a signal, so it
    // continues with what is left.
    while (!bytes.empty()) {
        const ssize_t written = write(file.Get(), bytes.data(), bytes.size());
        if (written >= 0)
            bytes.remove_prefix(static_cast<size_t>(written));
        else if (errno != EINTR)
            fail();
    }
    // Flush before renaming: otherwise a power failure could leave an empty file.
    if (fdatasync(file.Get()) != 0 || !file.Close() || rename(beside.c_str(), path.c_str()) != 0) fail();
}

} // namespace

std::optional<std::string> ReadFile(const fs::path& path) {
    const Descriptor file(open(path.c_str(), O_RDONLY | O_CLOEXEC));
    if (file.Get() < 0) {
        // A missing file is an ordinary result and isn't logged.
        if (errno != ENOENT && errno != ENOTDIR)
            EngineLog::Error(path.string() + " can't be opened: " + std::strerror(errno));
        return std::nullopt;
    }
    std::string bytes;
    std::error_code none;
    // Only a hint to avoid reallocation; the loop reads to the actual end, even if the size is
    // unknown or changes.
    if (const auto size = fs::file_size(path, none); !none) bytes.reserve(size);
    char buffer[65536];
    for (;;) {
        const ssize_t count = read(file.Get(), buffer, sizeof buffer);
        if (count == 0) return bytes;
        if (count > 0)
            bytes.append(buffer, static_cast<size_t>(count));
        else if (errno != EINTR) {
            EngineLog::Error(path.string() + " can't be read: " + std::strerror(errno));
            return std::nullopt;
        }
    }
}

void WriteFile(const fs::path& path, std::string_view bytes) {
    ReplaceFile(path, bytes, 0644);
}

std::optional<fs::path> Folder::Find(std::string_view name) const {
    // A default Folder has no root and finds nothing. A zero byte would cut the name short in
    // system calls.
    if (root_.empty() || name.find('\0') != std::string_view::npos || name.find('\\') != std::string_view::npos)
        return std::nullopt;
    // Folds inner steps: "a/../b" becomes "b" and "a/../../b" becomes "../b", so checking the
    // first component for ".." is enough. An empty name has no components.
    const fs::path relative = fs::path(name).lexically_normal();
    if (relative.is_absolute() || relative.begin() == relative.end() || *relative.begin() == "..") return std::nullopt;

    // Resolve symbolic links, which may point outside the folder.
    std::error_code error;
    const fs::path root = fs::weakly_canonical(root_, error);
    // Resolves only the part that exists, so files still to be written can be found too.
    const fs::path place = fs::weakly_canonical(root_ / relative, error);
    if (error) return std::nullopt;
    // With the root /data/saves, a link to /data/other gives "../other", which is rejected.
    const fs::path inside = place.lexically_relative(root);
    if (inside.empty() || *inside.begin() == "..") return std::nullopt;
    // Returned unresolved, so removing or replacing a name that is itself a link affects the link,
    // not its target.
    return root_ / relative;
}

std::optional<std::string> Folder::Read(std::string_view name) const {
    const auto path = Find(name);
    return path ? ReadFile(*path) : std::nullopt;
}

void Folder::Write(std::string_view name, std::string_view bytes) const {
    const auto path = Find(name);
    if (!path) throw IOException("the name " + std::string(name) + " leads out of its folder");
    ReplaceFile(*path, bytes, 0600); // a folder keeps the user's own data
}

bool Folder::Exists(std::string_view name) const {
    const auto path = Find(name);
    std::error_code error;
    return path && fs::exists(*path, error);
}

bool Folder::Remove(std::string_view name) const {
    const auto path = Find(name);
    std::error_code error;
    // False covers a rejected name, a missing file and a failed removal alike.
    return path && fs::remove(*path, error);
}

} // namespace base
