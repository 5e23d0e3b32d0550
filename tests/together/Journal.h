// What one player reports: steps, which are printed when the tool has failed, and faults. With TOGETHER_PICTURES=FOLDER
// each fault also saves the player's screen.
#pragma once

#include <string>

namespace client {

class Journal {
public:
    explicit Journal(int seat) : seat_(seat) {}

    void BeginRun(int run) { run_ = run; }
    void Tell(const std::string& text) const;
    void Fault(const std::string& text) const;
    // Saves the screen without a fault, if pictures are wanted.
    void TakePicture(const std::string& name) const;

private:
    const int seat_;
    int run_ = 0;
};

} // namespace client
