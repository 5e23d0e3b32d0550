#include "client/run/SyncProtocol.h"

#include "base/Text.h"

namespace client::SyncProtocol {

std::string_view Stream::ReadBlock(size_t size) {
    if (size > Left()) throw base::FormatException("The stream ends too early.");
    const std::string_view block = std::string_view(bytes).substr(position, size);
    position += size;
    return block;
}

void WriteString(Stream& stream, std::string_view text) {
    if (text.size() > LongestString) throw base::ArgumentException("The text is too long to be written.");
    Write(stream, static_cast<int32_t>(text.size()));
    stream.bytes += text;
}

std::string ReadString(Stream& stream) {
    const auto size = Read<int32_t>(stream);
    if (size < 0 || static_cast<size_t>(size) > LongestString)
        throw base::FormatException("A text has an impossible length.");
    return std::string(stream.ReadBlock(static_cast<size_t>(size)));
}

void WriteInt32Array(Stream& stream, const std::vector<int32_t>& numbers) {
    if (numbers.size() > INT16_MAX)
        throw base::ArgumentException(base::Format("the length:{0} of the array out of range.", numbers.size()));
    Write(stream, static_cast<int16_t>(numbers.size()));
    for (const int32_t number : numbers) Write(stream, number);
}

std::vector<int32_t> ReadInt32Array(Stream& stream) {
    const auto count = Read<int16_t>(stream);
    if (count < 0) throw base::FormatException("A list has an impossible length.");
    std::vector<int32_t> numbers(static_cast<size_t>(count));
    for (int32_t& number : numbers) number = Read<int32_t>(stream);
    return numbers;
}

} // namespace client::SyncProtocol
