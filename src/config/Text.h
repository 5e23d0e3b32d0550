// A text of a configuration record, or none. It stands where it stood in the table's bytes, so it costs one pointer and
// nothing is copied; it reads as a std::string_view.
//
//   std::string_view icon = hero->Icon;      std::string own(hero->Icon);
//   hero->Icon.IsNull()                      none, which isn't the empty text
#pragma once

#include <cstdint>
#include <string_view>

namespace config {

class Text {
public:
    Text() = default;
    // A MessagePack text that stays where it is.
    explicit Text(const char* encoded) : encoded_(encoded) {}
    // A copy that is kept for as long as the program runs.
    static Text Keep(std::string_view text);

    operator std::string_view() const {
        if (!encoded_) return {};
        const auto lead = static_cast<uint8_t>(*encoded_);
        return lead < 0xC0 ? std::string_view(encoded_ + 1, lead & 0x1F) : Long();
    }
    bool IsNull() const { return !encoded_; }
    bool empty() const { return std::string_view(*this).empty(); }
    size_t size() const { return std::string_view(*this).size(); }

    friend bool operator==(Text a, Text b) { return std::string_view(a) == std::string_view(b); }
    friend bool operator==(Text a, std::string_view b) { return std::string_view(a) == b; }

private:
    std::string_view Long() const;

    const char* encoded_ = nullptr;
};

} // namespace config
