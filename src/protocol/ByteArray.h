// A block of bytes that grows, with numbers in big-endian order: frames are put together in it, and taken apart with
// it.
//
//   ByteArray out(10);
//   out.PutUint32(6);                               after what is written; with a place, there
//   ByteArray::Uint32(received.substr(4))           the number that bytes begin with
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
    // Makes room for so many bytes, if there isn't: a power of two.
    size_t Resize(size_t size);

    void Write(std::string_view data) { WriteAt(data, static_cast<ptrdiff_t>(writeIdx_)); }
    // What is written ends behind the data then, also when it went on before.
    void WriteAt(std::string_view data, ptrdiff_t index);

    void PutUint16(uint16_t value, ptrdiff_t index = AtEnd) { PutVariant(value, index); }
    void PutInt16(int16_t value, ptrdiff_t index = AtEnd) { PutVariant(value, index); }
    void PutUint32(uint32_t value, ptrdiff_t index = AtEnd) { PutVariant(value, index); }
    void PutInt32(int32_t value, ptrdiff_t index = AtEnd) { PutVariant(value, index); }
    void PutUint64(uint64_t value, ptrdiff_t index = AtEnd) { PutVariant(value, index); }
    void PutInt64(int64_t value, ptrdiff_t index = AtEnd) { PutVariant(value, index); }

    // They throw ArgumentException when there are too few bytes.
    static uint16_t Uint16(std::string_view bytes) { return static_cast<uint16_t>(Number(bytes, 2)); }
    static int16_t Int16(std::string_view bytes) { return static_cast<int16_t>(Number(bytes, 2)); }
    static uint32_t Uint32(std::string_view bytes) { return static_cast<uint32_t>(Number(bytes, 4)); }
    static int32_t Int32(std::string_view bytes) { return static_cast<int32_t>(Number(bytes, 4)); }
    static uint64_t Uint64(std::string_view bytes) { return Number(bytes, 8); }
    static int64_t Int64(std::string_view bytes) { return static_cast<int64_t>(Number(bytes, 8)); }

    // None when the block has no such bytes.
    std::optional<std::string> ReadAt(ptrdiff_t index, ptrdiff_t count) const;
    // All that is written from there on, or from where the last ReadAll ended. None when that is nothing.
    std::optional<std::string> ReadAll(ptrdiff_t index = AtEnd);
    // Fills the buffer with what the next ReadAll begins with, if there is enough.
    bool ReadFull(char* buffer, size_t size) const;

    std::string GetData() const { return bytes_.substr(0, writeIdx_); }
    const std::string& GetBuffer() const { return bytes_; }
    void Reset() { writeIdx_ = readIdx_ = 0; }
    // What is written, behind its length in two bytes. Throws ArgumentException when that can't tell it.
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

    std::string bytes_; // all the room there is
    size_t writeIdx_ = 0;
    size_t readIdx_ = 0;
};

} // namespace protocol
