// The limits for minors: a maximum price, and no play after nine in the evening.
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
    // The age that the platform reports; 0 if unknown, which counts as adult.
    static int32_t Age();
    static bool IsAdult() { return Age() <= 0 || Age() >= 18; }
    // The message that explains why the player may not pay this price, or nothing if it is allowed.
    static std::optional<config::MessageType> IsReachMaxPay(int32_t price);

    // Warns a minor during the last five minutes and logs them out at nine.
    void RegisterKidGameLimit();
    void End() { next_ = {}; }

private:
    static void OnKickOutByKidLimit();

    Subscription next_;
};

} // namespace client
