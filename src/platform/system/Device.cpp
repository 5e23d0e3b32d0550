/*
 * Reads facts about the computer from the system and SDL, keeps the device's id, and reaches the
 * desktop's browser, message box and clipboard. What must outlast a call is in DeviceState. The id
 * is loaded at first use: if StoredId finds no usable one, NewId makes one and SaveId tries each
 * second until TryToSaveId settles it under IdLock. The network is looked at when somebody asks,
 * at most once a second.
 */
#include "platform/system/Device.h"

#include "base/EngineLog.h"
#include "base/Files.h"
#include "base/MainThread.h"
#include "base/OwnerScope.h"
#include "platform/Application.h"
#include "platform/files/Folders.h"
#include "platform/http/HttpClient.h"
#include "platform/time/Time.h"
#include "platform/time/Waits.h"

#include <SDL2/SDL.h>

#include <arpa/inet.h>
#include <fcntl.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/file.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <unistd.h>
#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <random>
#include <thread>

extern char** environ;

namespace platform {

namespace {

constexpr const char* IdFile = "device_id";

struct DeviceState {
    std::string id;
    // Whether the file holds the same id as `id`.
    bool isIdSaved = false;
    std::optional<std::filesystem::path> brokenIdFile;
    base::OwnerScope saving;
    std::string clipboard; // used if there is no window
    std::optional<Reachability> forced;
    // What callers are told. `last` is what the latest look found, and the two differ while a
    // change awaits confirmation.
    Reachability reachability = Reachability::None;
    Reachability last = Reachability::None;
    // Negative until the first look, whose result is accepted without confirmation.
    double nextLook = -1;
};

DeviceState& State() {
    return Application::Service<DeviceState>();
}

// Returns an empty string if the file can't be read, and the whole text if it has no line end.
std::string FirstLine(const char* file) {
    const auto text = base::ReadFile(file);
    return text ? text->substr(0, text->find('\n')) : std::string();
}

// Returns "value" from the first line "name  : value".
std::string Field(const char* file, std::string_view name) {
    const std::string text = base::ReadFile(file).value_or("");
    const size_t line = text.find(name);
    if (line == text.npos) return {};
    // Skips the padding and the colon: "cpu MHz\t\t: 2400.000" gives "2400.000".
    const size_t start = text.find_first_not_of(": \t", line + name.size());
    return start == text.npos ? std::string() : text.substr(start, text.find('\n', start) - start);
}

std::string NewId() {
    std::random_device random;
    std::string id;
    // Each digit takes 4 random bits, so the id has 128.
    for (int i = 0; i < 32; i++) id += "0123456789abcdef"[random() % 16];
    return id;
}

// The id alone is a login. A damaged one could open an account that several devices with the same damage share.
bool IsId(std::string_view text) {
    constexpr size_t Shortest = 32; // as NewId makes them: a shorter one was cut off
    constexpr size_t Longest = 128;
    // Only printable ASCII passes, so zero bytes or a line break in the middle mark the id as
    // damaged.
    return text.size() >= Shortest && text.size() <= Longest &&
           std::ranges::all_of(text, [](unsigned char letter) { return letter >= ' ' && letter < 0x7F; });
}

std::filesystem::path IdPath() {
    return Folders::Persistent().Root() / IdFile;
}

// The user may keep the file elsewhere, and have a link in its place.
std::optional<std::string> StoredId() {
    std::error_code none;
    // Follows links. The error code makes a failed check count as no file instead of throwing.
    if (!std::filesystem::is_regular_file(IdPath(), none)) return std::nullopt;
    std::string id = base::ReadFile(IdPath()).value_or("");
    // If nothing but line ends is there, npos + 1 is 0 and the whole text goes.
    id.erase(id.find_last_not_of("\r\n") + 1); // an editor may have added the end of a line
    return IsId(id) ? std::optional(id) : std::nullopt;
}

// While it exists, other clients that use the same folder wait at this point. Without the folder nobody does.
class IdLock {
public:
    // The folder is locked and not the file, which may not exist yet or may be moved aside.
    // O_CLOEXEC keeps a started program from inheriting the descriptor, and with it the lock.
    IdLock() : folder_(open(Folders::Persistent().Root().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
        if (folder_ >= 0) flock(folder_, LOCK_EX);
    }
    ~IdLock() {
        // Closing the only descriptor also releases the lock.
        if (folder_ >= 0) close(folder_);
    }
    IdLock(const IdLock&) = delete;
    IdLock& operator=(const IdLock&) = delete;

private:
    int folder_;
};

// Returns false if the id can't be saved now.
bool TryToSaveId(DeviceState& state, bool isFirst) {
    const IdLock lock;
    // Looks again, now under the lock, since another client may have written an id after LoadId
    // looked. On a later attempt this run's id may already be in use, so it stays, and isIdSaved
    // remains false because the file holds another. Both cases end the attempts.
    if (const std::optional<std::string> stored = StoredId()) {
        if (isFirst)
            state.id = *stored; // of another client that was started at the same moment
        else
            base::EngineLog::Warning("The device's id can be read only now. The next start uses it.");
        state.isIdSaved = isFirst;
        return true;
    }
    std::error_code none;
    // Something is there, but StoredId couldn't use it. symlink_status doesn't follow links, so a
    // link that leads nowhere is found too.
    if (std::filesystem::exists(std::filesystem::symlink_status(IdPath(), none))) {
        const auto aside = Folders::SetAside(IdFile);
        // What couldn't be moved isn't overwritten. The next attempt tries again.
        if (!aside) return false;
        state.brokenIdFile = aside;
        base::EngineLog::Error("The device's id can't be read, and begins anew. The old one is " + aside->string());
    }
    try {
        Folders::Persistent().Write(IdFile, state.id);
        return state.isIdSaved = true;
    } catch (const base::IOException& error) {
        // Logged at the first attempt only, or it would be repeated every second.
        if (isFirst) base::EngineLog::Error(std::string("The device's id can't be saved: ") + error.what());
        return false;
    }
}

// Saves a new id as soon as that works: without it the next start would make another player.
Task<> SaveId() {
    for (bool isFirst = true; !TryToSaveId(State(), isFirst); isFirst = false) co_await Seconds(1, TimeKind::Unscaled);
}

void LoadId(DeviceState& state) {
    const std::optional<std::string> stored = StoredId();
    state.isIdSaved = stored.has_value();
    // Must be set before SaveId runs, which writes state.id.
    state.id = stored ? *stored : NewId();
    if (!stored) return state.saving.Run(SaveId());
    // The id is all that a login needs. Older versions let every user read the file.
    std::error_code none;
    std::filesystem::permissions(IdPath(), std::filesystem::perms::owner_read | std::filesystem::perms::owner_write,
                                 none);
}

// Any running network counts as LocalNetwork, whatever its kind.
Reachability LookAtNetworks() {
    ifaddrs* list = nullptr;
    if (getifaddrs(&list) != 0) return Reachability::None;
    bool isUp = false;
    for (const ifaddrs* one = list; one; one = one->ifa_next) {
        // IFF_UP only says that the interface is enabled. IFF_RUNNING is missing when, for
        // example, the cable is unplugged.
        constexpr unsigned Ready = IFF_UP | IFF_RUNNING;
        const bool hasAddress =
            one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
        // Loopback is up even on a machine without a network, so it doesn't count.
        isUp |= hasAddress && (one->ifa_flags & Ready) == Ready && !(one->ifa_flags & IFF_LOOPBACK);
    }
    freeifaddrs(list);
    return isUp ? Reachability::LocalNetwork : Reachability::None;
}

} // namespace

const std::string& Device::Id() {
    DeviceState& state = State();
    if (state.id.empty()) LoadId(state);
    return state.id;
}

bool Device::IsIdSaved() {
    // Loads the id first. Before that the flag says nothing.
    Id();
    return State().isIdSaved;
}

std::optional<std::filesystem::path> Device::BrokenIdFile() {
    Id();
    return State().brokenIdFile;
}

std::string Device::Model() {
    return FirstLine("/sys/class/dmi/id/product_name");
}
std::string Device::Name() {
    utsname names{};
    return uname(&names) == 0 ? names.nodename : "";
}
std::string Device::System() {
    utsname names{};
    return uname(&names) == 0 ? std::string(names.sysname) + " " + names.release : "";
}
std::string Device::Processor() {
    return Field("/proc/cpuinfo", "model name");
}
int Device::ProcessorCount() {
    // The standard library returns 0 if the number is unknown.
    return static_cast<int>(std::thread::hardware_concurrency());
}
int Device::ProcessorMegahertz() {
    // atoi stops at the decimal point, and turns a missing field into 0.
    return std::atoi(Field("/proc/cpuinfo", "cpu MHz").c_str());
}
int Device::MemoryMegabytes() {
    return SDL_GetSystemRAM();
}

std::string Device::Language() {
    // The order is that of POSIX: LC_ALL overrides the others, and an empty variable counts as
    // unset. "de_DE.UTF-8" is cut to "de_DE".
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(variable); value && *value)
            return std::string(value, std::strcspn(value, ".@"));
    return "C";
}

Device::Battery Device::GetBattery() {
    int percent = -1;
    const SDL_PowerState state = SDL_GetPowerInfo(nullptr, &percent);
    // An unknown percentage, as without a battery, counts as full. Every state other than running
    // on battery counts as charging, an unknown one included.
    return {percent < 0 ? 1 : static_cast<float>(percent) / 100, state != SDL_POWERSTATE_ON_BATTERY};
}

Reachability Device::GetReachability() {
    DeviceState& state = State();
    if (state.forced) return *state.forced;
    if (Time::RealSinceStart() < state.nextLook) return state.reachability;
    const Reachability now = LookAtNetworks();
    // If LocalNetwork was reported and one look finds None, callers still get LocalNetwork. They
    // get None once the next look finds it too, so a dropout seen by a single look goes unnoticed.
    if (now == state.last || state.nextLook < 0) state.reachability = now;
    state.last = now;
    state.nextLook = Time::RealSinceStart() + 1;
    return state.reachability;
}

void Device::SetReachability(std::optional<Reachability> reachability) {
    State().forced = reachability;
}

bool Device::IsThisMachine(const std::string& host) {
    in_addr address;
    // inet_pton accepts just a complete numeric address, so a host name that merely begins with
    // "127." doesn't pass.
    return host == "localhost" || host == "::1" ||
           (host.starts_with("127.") && inet_pton(AF_INET, host.c_str(), &address) == 1);
}

bool Device::OpenAddress(const std::string& address, std::function<void()> onNoBrowser) {
    const auto beginsWith = [&address](std::string_view scheme) {
        return address.size() > scheme.size() &&
               std::equal(scheme.begin(), scheme.end(), address.begin(),
                          [](char a, char b) { return a == (b >= 'A' && b <= 'Z' ? b - 'A' + 'a' : b); });
    };
    // As unsigned char, bytes above 0x7F pass. As signed ones they would be negative and count as
    // control characters.
    const bool isPlain =
        std::none_of(address.begin(), address.end(), [](unsigned char c) { return c <= ' ' || c == 0x7F; });
    if (!isPlain || !(beginsWith("https://") || beginsWith("http://"))) {
        base::EngineLog::Error("This address isn't opened, as it is no web address: " +
                               WithoutCredentials(address).substr(0, 100));
        return false;
    }
    // Posts instead of calling, because the thread below uses it as well.
    const auto report = [onNoBrowser = std::move(onNoBrowser)] {
        if (onNoBrowser) base::MainThread::Post(onNoBrowser);
    };
    if (!Application::Current().Options().hasWindow) {
        report();
        // True even without a browser: false is kept for addresses that are refused.
        return true;
    }
    // The address is passed as a single argument, without a shell.
    std::string program = "xdg-open";
    // The argument array needs writable characters, hence the copies.
    std::string argument = address;
    char* arguments[] = {program.data(), argument.data(), nullptr};
    pid_t child = 0;
    if (posix_spawnp(&child, "xdg-open", nullptr, nullptr, arguments, environ) != 0) {
        base::EngineLog::Error("No browser can be opened: xdg-open is missing.");
        report();
        return true;
    }
    // Someone must wait for the child, or it would remain as a zombie, and the caller can't be
    // held up for that. The thread is detached, so it captures copies only.
    std::thread([child, report] {
        constexpr int NoBrowser = 3; // of xdg-open
        int status = 0;
        if (waitpid(child, &status, 0) == child && WIFEXITED(status) && WEXITSTATUS(status) == NoBrowser) report();
    }).detach();
    return true;
}

void Device::Alert(const std::string& title, const std::string& text) {
    // Logged first, since the message box blocks until it is closed.
    base::EngineLog::Log(title + ": " + text);
    if (Application::Current().Options().hasWindow)
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

void Device::SetClipboard(const std::string& text) {
    State().clipboard = text;
    if (Application::Current().Options().hasWindow) SDL_SetClipboardText(text.c_str());
}

std::string Device::Clipboard() {
    if (!Application::Current().Options().hasWindow) return State().clipboard;
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    // SDL allocated the text, so SDL must free it, after the copy is made.
    SDL_free(text);
    return copy;
}

} // namespace platform
