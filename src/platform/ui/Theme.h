// Defines the appearance of the whole UI by name: colours, text styles, spacing and surfaces. They are stored in
// data/ui/Theme/Theme.json; generated and hand-made layouts use the names.
//
//   const Theme& theme = Theme::Get();
//   theme.Color("accent")        also "#FFCC00", and "accent/50" for half its opacity
//   theme.Text("title")          size, colour, weight
//   theme.Space("gap")
#pragma once

#include "platform/ui/Skin.h"
#include "platform/ui/TextField.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace platform::ui {

class Theme {
public:
    static const Theme& Get();
    // Invalid JSON is logged and leaves the current theme unchanged.
    static void Load(std::string_view json);
    static bool IsLoaded();

    platform::Color Color(std::string_view name) const;
    TextFormat Text(std::string_view name) const;
    bool HasText(std::string_view name) const;
    float Space(std::string_view name) const;
    std::shared_ptr<const Skin> Surface(std::string_view name) const; // null for an unknown or empty name

private:
    template <class T>
    using Names = std::map<std::string, T, std::less<>>;
    Names<platform::Color> colors_;
    Names<TextFormat> texts_;
    Names<float> spaces_;
    Names<std::shared_ptr<const Skin>> surfaces_;
};

} // namespace platform::ui
