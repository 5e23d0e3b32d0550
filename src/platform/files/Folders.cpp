/*
 * Picks the program's packaged, persistent and temporary folders in the constructor of
 * FolderState, an application service from which the public functions read. A folder given in the
 * options wins. Otherwise a program with a window uses the XDG folders or their usual places below
 * the home folder, and one without a window gets two folders in a scratch folder that the
 * destructor deletes. The two writable folders are created, closed to other users and rid of old
 * temporary files before they are handed out.
 */
#include "platform/files/Folders.h"

#include "platform/Application.h"

#include <unistd.h>
#include <chrono>
#include <cstdlib>
#include <fstream>
#include <vector>

namespace platform {

namespace fs = std::filesystem;

namespace {

// A variable that is unset, empty or relative doesn't count, and a missing HOME is replaced by the
// system's temporary folder. `below` is only added to the fallback; a usable variable is returned
// as it is.
fs::path FromEnvironment(const char* variable, const char* below) {
    if (const char* set = std::getenv(variable); set && *set == '/') return set;
    const char* home = std::getenv("HOME");
    return fs::path(home && *home ? home : fs::temp_directory_path().string()) / below;
}

// Finds "assets" beside the program or in a parent folder, as in the source tree.
fs::path FindPackaged() {
    std::error_code error;
    const fs::path program = fs::read_symlink("/proc/self/exe", error);
    // For /opt/game/bin/client this tries "assets" in /opt/game/bin, /opt/game and /opt. The root
    // has no relative path, which ends the loop; neither has an empty path, so nothing is searched
    // if the link can't be read.
    for (fs::path at = program.parent_path(); at.has_relative_path(); at = at.parent_path())
        if (fs::is_directory(at / "assets", error)) return at / "assets";
    return program.parent_path() / "assets";
}

// Deletes the temporary files that base::WriteFile leaves if the program is killed. Younger ones may be another
// client's, which is just writing.
void RemoveInterruptedWrites(const fs::path& folder) {
    // `now` is taken once, so that all files are measured against the same moment. A file whose
    // time can't be read is kept.
    const auto isLeft = [now = fs::file_time_type::clock::now()](const fs::directory_entry& file) {
        std::error_code error;
        if (file.path().extension() != ".tmp" || !file.is_regular_file(error)) return false;
        const auto written = file.last_write_time(error);
        return !error && now - written > std::chrono::hours(1);
    };
    std::error_code error;
    // Deleting waits until the walk is over, so that the iterator doesn't step through a folder
    // that is changing under it.
    std::vector<fs::path> left;
    auto file = fs::recursive_directory_iterator(folder, fs::directory_options::skip_permission_denied, error);
    for (; !error && file != fs::recursive_directory_iterator(); file.increment(error))
        if (isLeft(*file)) left.push_back(file->path());
    for (const fs::path& path : left) fs::remove(path, error);
}

// Other users of the computer must not even see names below the folder. Older versions let them read it.
void MakePrivate(const base::Folder& folder) {
    std::error_code none;
    fs::create_directories(folder.Root(), none);
    // Only the bits of the group and of others are taken, so 0755 becomes 0700. Without access to
    // this folder they can't reach what is below it, whatever the modes there are.
    fs::permissions(folder.Root(), fs::perms::group_all | fs::perms::others_all, fs::perm_options::remove, none);
    RemoveInterruptedWrites(folder.Root());
}

struct FolderState {
    base::Folder packaged;
    base::Folder persistent;
    base::Folder temporary;
    fs::path scratch; // temporary folder that is deleted with the application

    FolderState() {
        const ApplicationOptions& options = Application::Current().Options();
        // A given folder is used as it is; only the XDG folders get the program's name appended.
        const auto choose = [&](const fs::path& given, const char* variable, const char* home, const char* name) {
            if (!given.empty()) return given;
            return options.hasWindow ? FromEnvironment(variable, home) / options.name : Scratch() / name;
        };
        packaged = base::Folder(options.packagedFolder.empty() ? FindPackaged() : options.packagedFolder);
        persistent = base::Folder(choose(options.persistentFolder, "XDG_DATA_HOME", ".local/share", "persistent"));
        temporary = base::Folder(choose(options.temporaryFolder, "XDG_CACHE_HOME", ".cache", "temporary"));
        MakePrivate(persistent);
        MakePrivate(temporary);
    }
    ~FolderState() {
        std::error_code error;
        // The path is only set if Scratch() has made a folder, so configured folders and those of
        // the user are never deleted here.
        if (!scratch.empty()) fs::remove_all(scratch, error);
    }
    const fs::path& Scratch() {
        if (scratch.empty()) {
            // mkdtemp replaces the six X in this very string and creates the folder for its owner
            // alone. Both folders share the result, as later calls find it set.
            std::string name = (fs::temp_directory_path() / "client-XXXXXX").string();
            if (mkdtemp(name.data())) scratch = name;
        }
        return scratch;
    }
};

FolderState& State() {
    return Application::Service<FolderState>();
}

} // namespace

const base::Folder& Folders::Packaged() {
    return State().packaged;
}
const base::Folder& Folders::Persistent() {
    return State().persistent;
}
const base::Folder& Folders::Temporary() {
    return State().temporary;
}

std::optional<fs::path> Folders::SetAside(std::string_view name) {
    std::error_code error;
    // Doesn't follow symbolic links, so that a link to nowhere counts as taken too.
    const auto isTaken = [&error](const fs::path& path) { return fs::exists(fs::symlink_status(path, error)); };
    const fs::path path = Persistent().Root() / name;
    if (!isTaken(path)) return std::nullopt;
    fs::path aside = path.string() + ".broken";
    // Renaming would replace an existing file, so a free name is sought: a.json.broken, then
    // a.json.broken2, a.json.broken3.
    for (int i = 2; isTaken(aside); i++) aside = path.string() + ".broken" + std::to_string(i);
    // Sets `error` anew, which the check of the free name has left at "not found".
    fs::rename(path, aside, error);
    if (error) return std::nullopt;
    return aside;
}

// Desktops list the folder, whose name may be translated, in user-dirs.dirs: XDG_PICTURES_DIR="$HOME/Pictures"
fs::path Folders::Pictures() {
    const ApplicationOptions& options = Application::Current().Options();
    if (!options.hasWindow || !options.persistentFolder.empty()) return Persistent().Root() / "screenshots";
    const fs::path home = FromEnvironment("HOME", "");
    // If the file is missing, the loop finds no line and the default at the end applies.
    std::ifstream file(FromEnvironment("XDG_CONFIG_HOME", ".config") / "user-dirs.dirs");
    constexpr std::string_view Key = "XDG_PICTURES_DIR=\"";
    for (std::string line; std::getline(file, line);) {
        if (!line.starts_with(Key) || !line.ends_with('"')) continue;
        const std::string folder = line.substr(Key.size(), line.size() - Key.size() - 1);
        // Drops the six characters "$HOME/" with the slash, because appending a path that starts
        // with one would replace `home`.
        if (folder.starts_with("$HOME/")) return home / folder.substr(6);
        if (folder.starts_with('/')) return folder;
    }
    return home / "Pictures";
}

} // namespace platform
