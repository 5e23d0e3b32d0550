#include "base/ParseNumber.h"
#include "base/Text.h"
#include "year/Year.h"

#include <cstdio>
#include <exception>
#include <filesystem>

#include <unistd.h>

int main(int count, char** arguments) {
    constexpr int DefaultDays = 400;
    const auto seed = count > 1 ? base::ParseNumber<uint32_t>(arguments[1]) : std::optional<uint32_t>(1);
    const auto days = count > 2 ? base::ParseNumber<int>(arguments[2]) : std::optional(DefaultDays);
    if (count > 3 || !seed || !days || *days < 1) {
        std::fputs("year [SEED] [DAYS]\n", stderr);
        return 2;
    }
    int faults = 0;
    const std::string storage = std::filesystem::temp_directory_path() / base::Format("year-{0}", getpid());
    try {
        faults = client::Year(*seed, storage).Live(*days);
    } catch (const std::exception& error) {
        std::printf("%s\n", error.what());
        faults++;
    }
    std::filesystem::remove_all(storage);
    std::printf("year: %d days, %d faults\n", *days, faults);
    return faults == 0 ? 0 : 1;
}
