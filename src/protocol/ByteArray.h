// A growing byte buffer with big-endian numbers, for building and reading frames.
//
//   ByteArray out(10);
//   out.PutUint32(6);                               appends; with an index, writes there
//   ByteArray::Uint32(received.substr(4))           reads the number at the start of the bytes
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace protocol {

class ByteArray {
public:
    static constexpr ptrdiff_t AtEnd = -1;

    explicit ByteArray(size_t size) { Resize(size); }
    explicit ByteArray(std::string bytes) : bytes_(std::move(bytes)), writeIdx_(bytes_.size()) {}

    size_t Length() const { return writeIdx_; }
    size_t Capacity() const { return bytes_.size(); }
    // Grows the buffer to at least `size` bytes, rounded up to a power of two. Returns the capacity.
    size_t Resize(size_t size);

    void Write(std::string_view data) { WriteAt(data, static_cast<ptrdiff_t>(writeIdx_)); }
    // Length() then ends after this data, even if more had been written before.
    void WriteAt(std::string_view data, ptrdiff_t index);

    void PutUint16(uint16_t value, ptrdiff_t index = AtEnd) { PutVariant(value, index); }
    void PutInt16(int16_t value, ptrdiff_t index = AtEnd) { PutVariant(value, index); }
    void PutUint32(uint32_t value, ptrdiff_t index = AtEnd) { PutVariant(value, index); }
    void PutInt32(int32_t value, ptrdiff_t index = AtEnd) { PutVariant(value, index); }
    void PutUint64(uint64_t value, ptrdiff_t index = AtEnd) { PutVariant(value, index); }
    void PutInt64(int64_t value, ptrdiff_t index = AtEnd) { PutVariant(value, index); }

    // These throw ArgumentException if there are too few bytes.
    static uint16_t Uint16(std::string_view bytes) { return static_cast<uint16_t>(Number(bytes, 2)); }
    static int16_t Int16(std::string_view bytes) { return static_cast<int16_t>(Number(bytes, 2)); }
    static uint32_t Uint32(std::string_view bytes) { return static_cast<uint32_t>(Number(bytes, 4)); }
    static int32_t Int32(std::string_view bytes) { return static_cast<int32_t>(Number(bytes, 4)); }
    static uint64_t Uint64(std::string_view bytes) { return Number(bytes, 8); }
    static int64_t Int64(std::string_view bytes) { return static_cast<int64_t>(Number(bytes, 8)); }

    // Returns nullopt if the range is empty or outside the buffer.
    std::optional<std::string> ReadAt(ptrdiff_t index, ptrdiff_t count) const;
    // Returns everything written from `index`, or by default from the end of the last ReadAll. Returns nullopt if there
    // is nothing.
    std::optional<std::string> ReadAll(ptrdiff_t index = AtEnd);
    // Copies the next `size` unread bytes without consuming them. Returns false if there are fewer.
    bool ReadFull(char* buffer, size_t size) const;

    std::string GetData() const { return bytes_.substr(0, writeIdx_); }
    const std::string& GetBuffer() const { return bytes_; }
    void Reset() { writeIdx_ = readIdx_ = 0; }
    // Returns the written bytes, prefixed with their length in two bytes. Throws ArgumentException if they are too long
    // for that.
    std::string Pack() const;

private:
    template <class T>
    void PutVariant(T value, ptrdiff_t index) {
        char bytes[sizeof value];
        for (size_t i = 0; i < sizeof value; i++)
            bytes[i] = static_cast<char>(static_cast<uint64_t>(value) >> (sizeof value - 1 - i) * 8);
        WriteAt({bytes, sizeof bytes}, index < 0 ? static_cast<ptrdiff_t>(writeIdx_) : index);
    }
    static uint64_t Number(std::string_view bytes, size_t size);

    std::string bytes_; // the whole capacity
    size_t writeIdx_ = 0;
    size_t readIdx_ = 0;
};

} // namespace protocol
