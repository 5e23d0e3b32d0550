// Decodes arbitrary bytes: they must be rejected, or give a message that can be encoded and decoded again unchanged.
#include "protocol/Schema.h"

#include <cstdint>
#include <cstdlib>
#include <memory>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // The first two bytes choose the message type, low byte first: 5 and 1 give 261, taken modulo
    // the number of types.
    if (size < 2) return 0;
    const auto all = protocol::AllMessages();
    const protocol::MessageType& type = *all[(data[0] | data[1] << 8) % all.size()];
    using Owned = std::unique_ptr<void, void (*)(void*)>;
    const Owned message(type.create(), type.destroy);
    try {
        // Only this first decoding may refuse the bytes. An exception from the steps below isn't
        // caught and counts as a failure.
        protocol::Decode(type, message.get(), {reinterpret_cast<const char*>(data) + 2, size - 2});
    } catch (const base::FormatException&) {
        return 0;
    }
    const Owned again(type.create(), type.destroy);
    protocol::Decode(type, again.get(), protocol::Encode(type, message.get()));
    if (!protocol::AreEqual(type, message.get(), again.get())) std::abort();
    const Owned fromText(type.create(), type.destroy);
    // The message made from JSON isn't compared; it only has to be readable.
    protocol::FromJson(type, fromText.get(), protocol::ToJson(type, message.get()));
    return 0;
}
