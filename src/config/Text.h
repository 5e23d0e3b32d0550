// A nullable text in a configuration record. It is a single pointer into the table's bytes, without a copy, and
// converts to std::string_view.
//
//   std::string_view icon = hero->Icon;      std::string own(hero->Icon);
//   hero->Icon.IsNull()                      null isn't the same as empty
#pragma once

#include <cstdint>
#include <string_view>

namespace config {

class Text {
public:
    Text() = default;
    // `encoded` is a MessagePack text that must stay in place.
    explicit Text(const char* encoded) : encoded_(encoded) {}
    // Returns a copy that is never freed.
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
