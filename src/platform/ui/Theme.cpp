/*
 * Turns a JSON text into named colours, spacings, text styles and surfaces, and looks them up by
 * name. Load fills a separate Theme and moves it into the holder in the client context after the
 * whole text has been read, so an exception halfway leaves the current values in place. Colours
 * are read first, because text styles and surfaces resolve theirs through the theme being built.
 * Unknown names don't fail: the lookups fall back to a magenta colour, a default format, zero or
 * null.
 */
#include "platform/ui/Theme.h"

#include "base/Context.h"
#include "base/EngineLog.h"
#include "base/Json.h"

#include <charconv>

namespace platform::ui {

namespace {

struct ThemeHolder {
    Theme theme;
    bool isLoaded = false;
};

ThemeHolder& Holder() {
    return base::Context::Client().Get<ThemeHolder>();
}

// Returns a pointer into the map, or null for an unknown name. Use it at once, because Load
// replaces the maps.
template <class Map>
const typename Map::mapped_type* Look(const Map& names, std::string_view name) {
    const auto found = names.find(name);
    return found == names.end() ? nullptr : &found->second;
}

float Number(const base::Json& json, float none = 0) {
    return static_cast<float>(json.AsDouble(none));
}

} // namespace

const Theme& Theme::Get() {
    return Holder().theme;
}

bool Theme::IsLoaded() {
    return Holder().isLoaded;
}

void Theme::Load(std::string_view text) {
    Theme theme;
    try {
        const base::Json json = base::Json::Parse(text);
        // A colour may be defined through another, as in "accent/50", if that one is already in
        // the map; otherwise it gets the fallback colour.
        for (const auto& [name, value] : json["colors"].AsObject()) theme.colors_[name] = theme.Color(value.AsString());
        for (const auto& [name, value] : json["space"].AsObject()) theme.spaces_[name] = Number(value);
        for (const auto& [name, value] : json["text"].AsObject()) {
            TextFormat format;
            format.font = value["font"].AsString();
            format.size = Number(value["size"], 28);
            format.color = theme.Color(value["color"].AsString());
            format.bold = value["bold"].AsBool();
            format.align = value["align"].AsString() == "Center"  ? TextAlign::Center
                           : value["align"].AsString() == "Right" ? TextAlign::Right
                                                                  : TextAlign::Left;
            format.valign = TextVAlign::Middle;
            if (value.Has("outline")) {
                // The outline grows with the letters down to a lower limit: size 48 gives 4, while
                // size 12 would give 1 and gets 2.
                format.outline = std::max(2.0f, format.size / 12);
                format.outlineColor = theme.Color(value["outline"].AsString());
            }
            if (value.Has("shadow")) {
                format.shadow = {0, std::max(1.5f, format.size / 16)};
                format.shadowColor = theme.Color(value["shadow"].AsString());
            }
            theme.texts_[name] = format;
        }
        for (const auto& [name, value] : json["surfaces"].AsObject()) {
            auto skin = std::make_shared<Skin>();
            skin->top = theme.Color(value["top"].AsString());
            skin->bottom = theme.Color(value["bottom"].AsString());
            skin->radius = Number(value["radius"]);
            skin->border = theme.Color(value["border"].AsString());
            skin->borderWidth = Number(value["width"]);
            skin->shadow = theme.Color(value["shadow"].AsString());
            skin->shadowBlur = Number(value["blur"]);
            skin->gloss = Number(value["gloss"]);
            skin->ledge = Number(value["ledge"]);
            theme.surfaces_[name] = std::move(skin);
        }
    } catch (const std::exception& error) {
        base::EngineLog::Error(std::string("The theme can't be read: ") + error.what());
        return;
    }
    // Names missing from the new text are gone after a reload. References from Get stay valid,
    // because the held object is assigned to; skins handed out earlier live on through their
    // shared pointers.
    Holder() = {std::move(theme), true};
}

// Accepts "accent", "accent/50", "#RRGGBB" and "#RRGGBBAA". An unknown name gives a conspicuous colour.
platform::Color Theme::Color(std::string_view name) const {
    if (name.empty()) return platform::Color::Clear();
    if (name.front() == '#') {
        uint32_t value = 0;
        std::from_chars(name.data() + 1, name.data() + name.size(), value, 16);
        // Nine characters mean eight digits, the last two for opacity: "#FFCC0080" splits into
        // FFCC00 and 0x80 / 255, about 0.5.
        if (name.size() == 9)
            return platform::Color::Hex(value >> 8).WithOpacity(static_cast<float>(value & 0xFF) / 255);
        return platform::Color::Hex(value);
    }
    if (const size_t slash = name.find('/'); slash != std::string_view::npos) {
        int percent = 100;
        // If no number follows the slash, percent stays at 100.
        std::from_chars(name.data() + slash + 1, name.data() + name.size(), percent);
        return Color(name.substr(0, slash)).WithOpacity(static_cast<float>(percent) / 100);
    }
    const auto* color = Look(colors_, name);
    return color ? *color : platform::Color::Hex(0xFF00FF);
}

bool Theme::HasText(std::string_view name) const {
    return Look(texts_, name) != nullptr;
}
TextFormat Theme::Text(std::string_view name) const {
    const auto* format = Look(texts_, name);
    return format ? *format : TextFormat();
}

float Theme::Space(std::string_view name) const {
    const auto* space = Look(spaces_, name);
    return space ? *space : 0;
}

std::shared_ptr<const Skin> Theme::Surface(std::string_view name) const {
    const auto* skin = Look(surfaces_, name);
    return skin ? *skin : nullptr;
}

} // namespace platform::ui
