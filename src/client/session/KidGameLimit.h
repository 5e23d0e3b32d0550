// What players under age may do: buy for so much, and play until nine in the evening.
//
//   if (const auto refusal = KidGameLimit::IsReachMaxPay(price)) return MessageBoxView::Show(*refusal);
#pragma once

#include "base/Subscription.h"
#include "client/Names.h"

#include <cstdint>
#include <optional>

namespace config {
enum class MessageType : int32_t;
}

namespace client {

class KidGameLimit {
public:
    // As the platform tells it; 0, which counts as grown up, when it doesn't.
    static int32_t Age();
    static bool IsAdult() { return Age() <= 0 || Age() >= 18; }
    // The message that tells why a purchase isn't for the player. None: it is.
    static std::optional<config::MessageType> IsReachMaxPay(int32_t price);

    // From now on he is warned in the last five minutes, and logged out at nine.
    void RegisterKidGameLimit();
    void End() { next_ = {}; }

private:
    static void OnKickOutByKidLimit();

    Subscription next_;
};

} // namespace client
