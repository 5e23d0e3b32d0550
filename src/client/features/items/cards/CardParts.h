// Drawing steps for the cards and rows that have members of the same names.
#pragma once

#include "client/features/items/cells/CellParts.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "client/utility/StringUtility.h"
#include "config/GameDefEnumExtension.h"
#include "config/enums/Attribute.h"
#include "config/enums/ElementType.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

// Takes the text key that the config layer holds for an enum member and localizes it.
template <NamedEnum E>
std::string DisplayTextOf(E member) {
    return LocalizedStr(config::GameDefEnumExtension::Text(member));
}

// Works for any row type that has m_TxtName, m_TxtNum and m_LoaderIcon; a row without one of them
// fails to compile. The value arrives as finished text, so signs and units are up to the caller.
template <class Row>
void ShowAttribute(Row& row, config::Attribute attribute, std::string value) {
    row.m_TxtName->SetText(DisplayTextOf(attribute));
    UiToolkitExtension::RefreshValue(row.m_TxtNum, "num", std::move(value));
    row.m_LoaderIcon->SetUrl(ItemUtility::GetAttributeIconURL(attribute, IconType::MediumIcon));
}

} // namespace client
