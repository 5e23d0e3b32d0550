/*
 * Stores raw bytes in bytes_, whose size is the capacity, while writeIdx_ marks the end of the
 * written data and readIdx_ the end of the consumed data. Writes end in WriteAt, which grows the
 * buffer first and then moves the write end. Among the reads only ReadAll advances readIdx_;
 * ReadAt and ReadFull leave it alone. Number works on the caller's bytes and needs no buffer.
 */
#include "protocol/ByteArray.h"

#include "base/Exceptions.h"
#include "base/Text.h"

#include <algorithm>
#include <bit>
#include <cstring>

namespace protocol {

size_t ByteArray::Resize(size_t size) {
    // Never shrinks. A size of 10 gives 16 bytes, and a size of 1 gives 2.
    if (bytes_.size() < size) bytes_.resize(std::max<size_t>(std::bit_ceil(size), 2));
    return bytes_.size();
}

void ByteArray::WriteAt(std::string_view data, ptrdiff_t index) {
    if (index < 0 || data.empty()) return;
    const auto at = static_cast<size_t>(index);
    Resize(at + data.size());
    std::memcpy(bytes_.data() + at, data.data(), data.size());
    writeIdx_ = at + data.size();
}

uint64_t ByteArray::Number(std::string_view bytes, size_t size) {
    if (bytes.size() < size)
        throw base::ArgumentException(base::Format("a number of {0} bytes can't be read from {1}", size, bytes.size()));
    uint64_t value = 0;
    // Without the cast to uint8_t, a signed char of 0x80 or more would set all higher bits. The
    // bytes 01 02 give 0x0102, or 258.
    for (const char byte : bytes.substr(0, size)) value = value << 8 | static_cast<uint8_t>(byte);
    return value;
}

std::optional<std::string> ByteArray::ReadAt(ptrdiff_t index, ptrdiff_t count) const {
    if (index < 0 || count < 1) return std::nullopt;
    const auto at = static_cast<size_t>(index);
    // Comparing by subtraction avoids an overflow of at + count; the first test keeps the
    // subtraction from wrapping.
    if (at > bytes_.size() || static_cast<size_t>(count) > bytes_.size() - at) return std::nullopt;
    return bytes_.substr(at, static_cast<size_t>(count));
}

std::optional<std::string> ByteArray::ReadAll(ptrdiff_t index) {
    const size_t from = index < 0 ? readIdx_ : static_cast<size_t>(index);
    if (from >= writeIdx_) return std::nullopt;
    readIdx_ = writeIdx_;
    return bytes_.substr(from, writeIdx_ - from);
}

bool ByteArray::ReadFull(char* buffer, size_t size) const {
    // A WriteAt at a low index can move writeIdx_ below readIdx_, so this is tested before
    // subtracting.
    if (readIdx_ > writeIdx_ || size > writeIdx_ - readIdx_) return false;
    std::memcpy(buffer, bytes_.data() + readIdx_, size);
    return true;
}

std::string ByteArray::Pack() const {
    if (writeIdx_ > UINT16_MAX) throw base::ArgumentException(base::Format("{0} bytes are too many", writeIdx_));
    ByteArray packed(sizeof(uint16_t) + writeIdx_);
    packed.PutUint16(static_cast<uint16_t>(writeIdx_));
    packed.Write(std::string_view(bytes_).substr(0, writeIdx_));
    return packed.GetData();
}

} // namespace protocol
