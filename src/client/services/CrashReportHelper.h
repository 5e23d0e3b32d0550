// Writes uncaught errors to a file in the temporary folder, with the build and the current stage. A collecting service
// can replace the file.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace client {

class CrashReportHelper {
public:
    static void InitCrashReport();
    // The stage of the start-up: 0 prepare, 1 launch, 2 update, and so on.
    static void SetScene(int32_t scene);
    // Reports carry the latest such pair.
    static void AddSceneData(std::string_view key, std::string_view value);
    static void SetUser(int64_t playerID);
    // Returns the reports written since the last call, and renames their file to crash.last.txt.
    static std::vector<std::string> TakeReports();
};

} // namespace client
