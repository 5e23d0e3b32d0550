/*
 * Turns icon names into toolkit addresses. Both lookups rely on UiFormatExtension, but GetIconUrl
 * logs a failure and substitutes the error icon, while FindIconUrl hands the empty string back to
 * its caller.
 */
#include "client/ui/common/IconLookup.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/ui/common/UiFormatExtension.h"
#include "platform/ui/Package.h"

namespace client {

std::string GetIconUrl(std::string_view iconName) {
    if (iconName.empty()) {
        base::EngineLog::Error("传入的iconName为空");
    } else if (std::string url = UiFormatExtension::IconUrl(iconName); !url.empty()) {
        return url;
    } else {
        // The package is worked out for the log alone: "Shop/Coin" reports Shop, and "Coin",
        // having no slash, reports General.
        const size_t slash = iconName.find('/');
        const std::string_view package = slash == iconName.npos ? "General" : iconName.substr(0, slash);
        base::EngineLog::Error(
            base::Format("无法从{0}包中加载{1}，可能不存在或{0}包没有加载（没有设置导出）", package, iconName));
    }
    return platform::ui::Package::ItemUrl("General", "Error_Icon");
}

std::string FindIconUrl(std::string_view package, std::string_view iconName) {
    std::string url = platform::ui::Package::ItemUrl(package, iconName);
    return url.empty() ? UiFormatExtension::IconUrl(iconName) : url;
}

} // namespace client
