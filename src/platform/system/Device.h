// Information about the computer and access to the desktop.
#pragma once

#include "base/Enum.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

enum class Reachability : int32_t { None, CarrierData, LocalNetwork };
BASE_ENUM(Reachability, None, CarrierData, LocalNetwork)

class Device {
public:
    // Stays the same until the player's data is deleted. It is all that a login needs: use it for nothing else, and
    // never show, log or report it.
    static const std::string& Id();
    // Whether the next start will use the same id. A new one is saved as soon as the player's folder can be written.
    static bool IsIdSaved();
    // Where a damaged id is kept that was replaced in this run, if there was one.
    static std::optional<std::filesystem::path> BrokenIdFile();
    static std::string Model();
    static std::string Name();
    static std::string System();
    static std::string Processor();
    static int ProcessorCount();
    static int ProcessorMegahertz();
    static int MemoryMegabytes();
    // In locale format: "zh_CN".
    static std::string Language();
    struct Battery {
        float level = 1; // 0 to 1
        bool isCharging = true;
    };
    static Battery GetBattery();

    // A change is reported only if it is detected twice, a second apart, because callers close connections in response.
    static Reachability GetReachability();
    // Overrides the detected state, for tests and for playing offline.
    static void SetReachability(std::optional<Reachability> reachability);
    // Whether a name or address leads to this machine, which needs neither a network nor a proxy.
    static bool IsThisMachine(const std::string& host);

    // Opens an http or https address in the browser. Logs an error and returns false for others. Where there is no
    // browser, `onNoBrowser` runs on the main thread.
    static bool OpenAddress(const std::string& address, std::function<void()> onNoBrowser = {});
    // Shows a native message box, for when the game's windows can't be shown, and waits until it is closed. Also logs
    // the text.
    static void Alert(const std::string& title, const std::string& text);
    static void SetClipboard(const std::string& text);
    static std::string Clipboard();
};

} // namespace platform
