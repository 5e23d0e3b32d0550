/*
 * Picks one of two players by the first argument, lets it live for a number of days in a temporary
 * folder, and turns the fault count into the exit code. An exception ends the run early and leaves
 * a count of 1.
 */
#include "base/ParseNumber.h"
#include "base/Text.h"
#include "year/DailyPlayer.h"
#include "year/Year.h"

#include <cstdio>
#include <exception>
#include <filesystem>
#include <string_view>

#include <unistd.h>

int main(int count, char** arguments) {
    const bool isDaily = count > 1 && std::string_view(arguments[1]) == "daily";
    const auto number = [&](int place, int otherwise) {
        // Text that isn't a number becomes -1, which the check below refuses for seed, days and
        // runs alike.
        return count > place ? base::ParseNumber<int>(arguments[place]).value_or(-1) : otherwise;
    };
    const int seed = isDaily ? 0 : number(1, 1);
    const int days = number(2, isDaily ? 60 : 400);
    const int runsADay = isDaily ? number(3, 4) : 1;
    const std::string accounts = isDaily && count > 4 ? arguments[4] : "";
    if (count > (isDaily ? 5 : 3) || seed < 0 || days < 1 || runsADay < 1) {
        std::fputs("year [SEED] [DAYS]\nyear daily [DAYS] [RUNSADAY] [FILE]\n", stderr);
        return 2;
    }
    int faults = 0;
    // The process id gives runs at the same time separate folders.
    const std::string storage = std::filesystem::temp_directory_path() / base::Format("year-{0}", getpid());
    try {
        faults = isDaily ? client::DailyPlayer(storage, runsADay, accounts).Live(days)
                         : client::Year(static_cast<uint32_t>(seed), storage).Live(days);
    } catch (const std::exception& error) {
        std::printf("%s\n", error.what());
        faults++;
    }
    std::filesystem::remove_all(storage);
    std::printf("year: %d days, %d faults\n", days, faults);
    return faults == 0 ? 0 : 1;
}
