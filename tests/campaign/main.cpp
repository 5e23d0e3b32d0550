#include "campaign/Campaign.h"

#include "base/ParseNumber.h"

#include <cstdio>
#include <exception>
#include <filesystem>

int main(int count, char** arguments) {
    const auto levels = base::ParseNumber<int>(count > 1 ? arguments[1] : "0");
    if (count > 3 || !levels) {
        std::fputs(
            "campaign [LEVELS [FOLDER]]: 0 plays all levels; FOLDER gets a picture of each step between the runs\n",
            stderr);
        return 2;
    }
    bool isWon = false;
    int passed = 0;
    size_t faults = 0;
    try {
        if (count > 2) std::filesystem::create_directories(arguments[2]);
        client::Campaign campaign(true, count > 2 ? arguments[2] : "");
        try {
            isWon = campaign.Play(*levels > 0 ? *levels : static_cast<int>(client::Campaign::Levels().size()));
        } catch (const std::exception& error) {
            std::printf("%s\n", error.what());
            faults++;
        }
        passed = campaign.PassedLevels();
        faults += campaign.Faults().size();
    } catch (const std::exception& error) {
        std::printf("%s\n", error.what());
        faults++;
    }
    std::printf("campaign: %s, %d levels, %zu faults\n", isWon ? "won" : "lost", passed, faults);
    return isWon && faults == 0 ? 0 : 1;
}
