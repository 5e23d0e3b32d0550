// The machine that the program runs on, and the desktop around it.
#pragma once

#include "base/Enum.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

enum class Reachability : int32_t { None, CarrierData, LocalNetwork };
BASE_ENUM(Reachability, None, CarrierData, LocalNetwork)

class Device {
public:
    // Stable for as long as the player's data are there.
    static const std::string& Id();
    static std::string Model();
    static std::string Name();
    static std::string System();
    static std::string Processor();
    static int ProcessorCount();
    static int ProcessorMegahertz();
    static int MemoryMegabytes();
    // As the locale names it: "zh_CN".
    static std::string Language();
    struct Battery {
        float level = 1; // 0 to 1
        bool isCharging = true;
    };
    static Battery GetBattery();

    // Changes only after it has been seen twice, a second apart: callers close connections over it.
    static Reachability GetReachability();
    // Tests, and players who want to stay offline.
    static void SetReachability(std::optional<Reachability> reachability);

    // Opens http and https addresses in the browser; refuses all others, with an error line.
    static bool OpenAddress(const std::string& address);
    // A message of the desktop's own, for when our windows can't show one; it waits for the player. Also in the log.
    static void Alert(const std::string& title, const std::string& text);
    static void SetClipboard(const std::string& text);
    static std::string Clipboard();
};

} // namespace platform
