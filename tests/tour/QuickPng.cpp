/*
 * Builds a PNG in memory from the signature, a header, one chunk with all the compressed rows and
 * an end chunk. The rows are copied as they lie in memory, so platform::Color has to stay four
 * bytes in the order red, green, blue, alpha.
 */
#include "tour/QuickPng.h"

#include "platform/draw/Picture.h"

#include <zlib.h>

namespace client {

namespace {

std::string BigEndian(size_t value) {
    return {static_cast<char>(value >> 24), static_cast<char>(value >> 16), static_cast<char>(value >> 8),
            static_cast<char>(value)};
}

std::string PngChunk(const std::string& type, const std::string& data) {
    // The checksum covers the type and the data, while the length counts the data alone.
    const std::string body = type + data;
    return BigEndian(data.size()) + body +
           BigEndian(crc32_z(0, reinterpret_cast<const Bytef*>(body.data()), body.size()));
}

} // namespace

std::string QuickPng(const platform::Picture& picture) {
    const auto width = static_cast<size_t>(picture.Width());
    std::string rows;
    for (int y = 0; y < picture.Height(); y++) {
        rows += '\0'; // no filter
        rows.append(reinterpret_cast<const char*>(picture.Row(y)), width * sizeof(platform::Color));
    }
    uLongf size = compressBound(rows.size());
    std::string packed(size, '\0');
    compress2(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(rows.data()), rows.size(),
              Z_BEST_SPEED);
    // compressBound gave the largest possible size; compress2 has replaced it with the real one,
    // and the unused rest must not get into the chunk.
    packed.resize(size);
    const std::string rgba8{8, 6, 0, 0, 0};
    const std::string header = BigEndian(width) + BigEndian(static_cast<size_t>(picture.Height())) + rgba8;
    return "\x89PNG\r\n\x1a\n" + PngChunk("IHDR", header) + PngChunk("IDAT", packed) + PngChunk("IEND", "");
}

} // namespace client
