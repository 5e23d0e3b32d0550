// Uses each feature of the hall between the levels, by touch, as soon as it is unlocked.
#pragma once

#include "client/support/TestGame.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace client {

class Errands {
public:
    Errands(TestGame& game, std::function<void(const std::string&)> tell, std::function<void()> takePicture);

    // Runs those that weren't done yet or are worth repeating. Stops in the hall, or in a run that an errand has
    // started.
    void Run();
    // Runs one by its name, whether it was done or not.
    void Run(std::string_view name);
    std::vector<std::string_view> Names() const;
    // In the ascension window: ascends the first item with the first materials.
    static void Ascend(TestGame& game);
    // Names of the errands that weren't completed.
    std::vector<std::string> Left() const;

private:
    struct Errand {
        std::string_view name;
        std::string_view request;   // the server request that shows that it was completed
        void (*go)(TestGame& game); // from the hall's adventure page; returns early if it isn't possible yet
        bool isRepeated = false;    // worth repeating: gives rewards or strengthens the heroes
        bool isDone = false;
    };

    static std::vector<Errand> All();
    void Run(Errand& errand);

    TestGame& game_;
    std::function<void(const std::string&)> tell_;
    std::function<void()> takePicture_;
    std::vector<Errand> errands_ = All();
};

} // namespace client
