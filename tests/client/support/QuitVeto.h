// While it lives, the client can ask to end the program but keeps running.
#pragma once

#include "client/support/Client.h"
#include "client/support/TestGame.h"

#include <utility>

namespace client {

class QuitVeto {
public:
    explicit QuitVeto(TestGame& game) : application_(game.Client().application) {
        application_.WantsToQuit = [this] {
            isAsked_ = true;
            return false;
        };
    }
    ~QuitVeto() { application_.WantsToQuit = {}; }
    QuitVeto(const QuitVeto&) = delete;

    // Whether the client asked since the last call.
    bool TakeRequest() { return std::exchange(isAsked_, false); }

private:
    Application& application_;
    bool isAsked_ = false;
};

} // namespace client
