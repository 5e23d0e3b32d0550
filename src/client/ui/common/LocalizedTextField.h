// Text fields whose designed text is in the player's language. All fields of all packages are made as these.
//
// The designer's custom data "i18n=1024;" stands for text 1024, and "i18n=2048:5,[77];" for text 2048 with 5 and text
// 77 in its places. The result is the field's template, which views fill again and again (UiToolkitExtension.h).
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

// What a designer's custom data say, in the player's language.
std::string LocalizeDesign(std::string_view customData);

// From the call on. Tools and tests that don't need texts leave the toolkit's own.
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
