// Reads arbitrary bytes as a downloaded record: they must be rejected with an exception, or be written back unchanged.
#include "base/Exceptions.h"
#include "client/run/RoguelikePlaybackManager.h"

#include <cstdint>
#include <cstdlib>

using namespace client;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    try {
        for (const std::string& bytes : RoguelikePlaybackManager::Unpack({reinterpret_cast<const char*>(data), size})) {
            Stream read{bytes};
            Record record;
            record.OnDeserialize(read);
            Stream written;
            record.OnSerialize(written);
            if (!bytes.starts_with(written.bytes) || bytes.size() - written.bytes.size() >= FrameData::Size)
                std::abort();
        }
    } catch (const base::Exception&) {}
    return 0;
}
