// Compares what a player pays and gets with what the tapped button offered, at every keeper.
#pragma once

#include "platform/ui/Component.h"
#include "together/Journal.h"

#include <cstdint>
#include <set>
#include <string>
#include <vector>

namespace client {

class Bargains {
public:
    explicit Bargains(const Journal& journal) : journal_(journal) {}

    // Whether a tap on it may cost something. Rows and cards only show more when they are tapped.
    static bool IsOffer(const platform::ui::Element& control);

    // Before the tap.
    void Accept(platform::ui::Element& offer);
    bool HasAccepted() const { return !offer_.empty(); }
    // After each frame.
    void Check();
    // In a new room, and when a question about the offer stays unanswered.
    void Forget();

private:
    struct Holdings {
        int32_t silver = 0;
        std::vector<int32_t> relics; // the unique ids
        int32_t choices = 0;         // at keepers who are still there
        int32_t pastChoices = 0;     // at this room's other keepers
    };
    static Holdings Own();
    void CheckPayment(int32_t paid);
    void CheckRelic(int32_t uniqueID, bool isCountdowns);

    const Journal& journal_;
    Holdings before_;
    int64_t frame_ = 0; // at the last check
    bool isCatchingUp_ = false;
    std::string offer_; // the latest tapped button; empty: none
    // Of all buttons that were tapped at this keeper: the server may return an input later than the next tap.
    std::set<int32_t> numbers_; // on the button or its card
    std::set<int32_t> relics_;  // that were on sale
};

} // namespace client
