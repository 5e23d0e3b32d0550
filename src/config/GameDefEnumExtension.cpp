/*
 * Finds the row of an enumeration member in the current configuration, or returns a shared row of
 * empty texts.
 */
#include "config/GameDefEnumExtension.h"

#include "config/DataTableManager.h"

namespace config {

const MetaEnumExtensionDefine& GameDefEnumExtension::Row(std::string_view enumeration, int32_t value) {
    // A Text points at encoded bytes, here a MessagePack string of length zero.
    static const config::Text empty("\xA0");
    static const MetaEnumExtensionDefine none = {
        .MiniIcon = empty, .MediumIcon = empty, .DropModel = empty, .Color = empty, .Opt = empty};
    const auto row = DataTableManager::Instance().ConfigData()->GetMetaEnumExtension(enumeration, value);
    return row ? *row : none;
}

} // namespace config
