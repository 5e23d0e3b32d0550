// Text fields that translate their designed text. All packages use this class for their fields.
//
// The custom data "i18n=1024;" stands for text 1024, and "i18n=2048:5,[77];" for text 2048 with the arguments 5 and
// text 77. The result becomes the field's template, which views fill (UiToolkitExtension.h).
#pragma once

#include "base/Text.h"
#include "client/Names.h"
#include "platform/ui/TextField.h"

#include <optional>
#include <string>

namespace client {

class ILocalizedText {
public:
    virtual ~ILocalizedText() = default;
    virtual void RefreshText(std::span<const FormatArg> values) = 0;
};

// Translates the references in an element's custom data.
std::string LocalizeDesign(std::string_view customData);

// Makes all fields created from now on use this class. Tools and tests that need no texts skip it.
void UseLocalizedTextFields();

class LocalizedTextField : public ui::TextField, public ILocalizedText {
public:
    void RefreshText(std::span<const FormatArg> values) override;
    std::string DisplayText() const { return ParsedText(); }

private:
    void OnBuilt(const ui::ElementDesign& design) override;
    std::optional<std::string> loc_; // none for a field that was made in code
};

class LocalizedRichTextField : public ui::RichTextField, public ILocalizedText {
public:
    void RefreshText(std::span<const FormatArg> values) override;

private:
    void OnBuilt(const ui::ElementDesign& design) override;
    std::optional<std::string> loc_;
};

} // namespace client
