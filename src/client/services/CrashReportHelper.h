// Uncaught errors go to a file in the temporary folder, with the build and the stage in which they happened. A service
// that collects them can be put in the place of the file.
#pragma once

#include <cstdint>

namespace client {

class CrashReportHelper {
public:
    static void InitCrashReport();
    // The stage of the start-up: 0 prepare, 1 launch, 2 update, and so on.
    static void SetScene(int32_t scene);
    static void SetUser(int64_t playerID);
};

} // namespace client
