// Tells the player that a bag is full, in a dialog that leads to the window where items are used up.
#pragma once

#include <cstdint>

namespace config {
enum class GoodsType : int32_t;
enum class MessageType : int32_t;
} // namespace config

namespace client {

struct FullBag {
    static void Tell(config::GoodsType bag, config::MessageType message);
    static void MakeRoom(config::GoodsType bag);
    // False if everything in it is at the top, so that nothing can be used up.
    static bool CanMakeRoom(config::GoodsType bag);
};

} // namespace client
