// What the player does between the levels with each feature, as soon as it opens: all by touch, from the hall.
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

    // Stops in the hall, or in a run that an errand has begun.
    void Run();
    // Those that were never done.
    std::vector<std::string> Left() const;

private:
    struct Errand {
        std::string_view name;
        std::string_view request;   // that the server gets when it is done
        void (*go)(TestGame& game); // from the hall's adventure page; returns early if it isn't possible yet
        bool isRepeated = false;    // pays or makes the heroes stronger each time
        bool isDone = false;
    };

    static std::vector<Errand> All();

    TestGame& game_;
    std::function<void(const std::string&)> tell_;
    std::function<void()> takePicture_;
    std::vector<Errand> errands_ = All();
};

} // namespace client
