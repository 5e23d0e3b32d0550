/*
 * Reads the command line, plays the campaign in this process or, with a seed, in processes that
 * get killed, and turns the result into an exit code. Both ways fill the same Reached, whose
 * faults decide along with the win.
 */
#include "campaign/Campaign.h"
#include "campaign/Kills.h"

#include "base/ParseNumber.h"

#include <cstdio>
#include <exception>
#include <filesystem>
#include <vector>

int main(int count, char** arguments) {
    std::vector<std::string> words(arguments + 1, arguments + count);
    std::optional<uint32_t> seed;
    if (words.size() >= 2 && words[0] == "--kill") {
        seed = base::ParseNumber<uint32_t>(words[1]);
        // Without a valid seed nothing is erased, so "--kill" is then read as the level count,
        // fails to parse and leads to the usage text.
        words.erase(words.begin(), words.begin() + (seed ? 2 : 0));
    }
    const auto levels = base::ParseNumber<int>(words.empty() ? "0" : words[0]);
    if (words.size() > 2 || !levels) {
        std::fputs(
            "campaign [--kill SEED] [LEVELS [FOLDER]]\n"
            "  --kill   kills the client at random moments and starts it again\n"
            "  LEVELS   0 plays all levels\n"
            "  FOLDER   gets a picture of each step between the runs\n",
            stderr);
        return 2;
    }
    client::Reached reached;
    bool isWon = false;
    try {
        const std::string folder = words.size() > 1 ? words[1] : "";
        if (!folder.empty()) std::filesystem::create_directories(folder);
        if (!seed && !client::HasFewWindowsAtLogin()) reached.faults++;
        isWon = seed ? client::PlayWithKills(*seed, *levels, folder, reached)
                     : client::Campaign(reached, {.isEnglish = true}, folder).Play(*levels);
    } catch (const std::exception& error) {
        std::printf("%s\n", error.what());
        reached.faults++;
    }
    std::printf("campaign: %s, %d levels, %d faults\n", isWon ? "won" : "lost", reached.passedLevels, reached.faults);
    // A won campaign with even one fault still exits with 1; 2 is kept for wrong arguments.
    return isWon && reached.faults == 0 ? 0 : 1;
}
