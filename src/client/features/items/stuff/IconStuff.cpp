/*
 * Implements the shared parts of items shown by an icon. EnumStuff takes its texts, quality and
 * icons from one display row, found by the enumeration's name and the member's value.
 */
#include "client/features/items/stuff/IconStuff.h"

#include "battle/config/ConfigData.h"
#include "client/ui/common/IconLookup.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/OrEmpty.h"
#include "config/records/MetaEnumExtensionDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

IconStuff::IconStuff(config::GoodsType type, int32_t id, int32_t num) {
    Type = type;
    ID = id;
    Num = num;
}

std::string IconStuff::Icon(IconType) const {
    return GetIconUrl(PreviewSourceName());
}

const config::MetaEnumExtensionDefine& EnumStuff::DisplayRow() const {
    // A missing row is replaced by an empty one, so the getters need no null check.
    return config::OrEmpty(battle::ConfigData().GetMetaEnumExtension(enumeration_, member_));
}

std::string EnumStuff::Name() const {
    return LocalizedStr(DisplayRow().Text);
}

std::string EnumStuff::Describe() const {
    return LocalizedStr(DisplayRow().Desc);
}

config::Quality EnumStuff::Quality() const {
    // Stays 0 if Opt yields no number.
    int32_t quality = 0;
    UiFormatExtension::SafeParse(DisplayRow().Opt, quality);
    return static_cast<config::Quality>(quality);
}

std::string EnumStuff::Icon(IconType iconType) const {
    // Any size other than MediumIcon gets the mini icon.
    const std::string_view name = iconType == IconType::MediumIcon ? DisplayRow().MediumIcon : DisplayRow().MiniIcon;
    return name.empty() ? "" : GetIconUrl(name);
}

std::string EnumStuff::PreviewSourceName() const {
    return std::string(DisplayRow().MediumIcon);
}

} // namespace client
