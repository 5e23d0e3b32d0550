// Display texts and icons of enumeration members: rows of the table MetaEnumExtension.
//
//   label.Set(GameDefEnumExtension::Text(Quality::Rare));
//   loader.url = GameDefEnumExtension::MiniIcon(Token::Gold);
//
// A member without a row has empty texts.
#pragma once

#include "base/Enum.h"
#include "base/TypeName.h"
#include "config/records/MetaEnumExtensionDefine.h"

namespace config {

// Each lookup turns an enumeration member into a pair, the name from base::TypeName and the value
// as int32_t, and passes it to the private Row, which yields a reference to one table row. The
// public templates differ only in the column that they copy out of that row. Type name and number
// together form the key, so renaming an enumeration or renumbering its members needs the same
// change in the table.
class GameDefEnumExtension {
public:
    template <base::NamedEnum E>
    static I18n Text(E value) {
        return Row(base::TypeName<E>(), static_cast<int32_t>(value)).Text;
    }
    template <base::NamedEnum E>
    static I18n MiniText(E value) {
        return Row(base::TypeName<E>(), static_cast<int32_t>(value)).MiniText;
    }
    template <base::NamedEnum E>
    static I18n Desc(E value) {
        return Row(base::TypeName<E>(), static_cast<int32_t>(value)).Desc;
    }
    template <base::NamedEnum E>
    static config::Text MiniIcon(E value) {
        return Row(base::TypeName<E>(), static_cast<int32_t>(value)).MiniIcon;
    }
    template <base::NamedEnum E>
    static config::Text MediumIcon(E value) {
        return Row(base::TypeName<E>(), static_cast<int32_t>(value)).MediumIcon;
    }
    template <base::NamedEnum E>
    static config::Text DropModel(E value) {
        return Row(base::TypeName<E>(), static_cast<int32_t>(value)).DropModel;
    }
    template <base::NamedEnum E>
    static config::Text Color(E value) {
        return Row(base::TypeName<E>(), static_cast<int32_t>(value)).Color;
    }
    template <base::NamedEnum E>
    static config::Text Opt(E value) {
        return Row(base::TypeName<E>(), static_cast<int32_t>(value)).Opt;
    }

private:
    // Returns a reference in every case, so a member without a row also needs a row object that
    // outlives the call.
    static const MetaEnumExtensionDefine& Row(std::string_view enumeration, int32_t value);
};

} // namespace config
