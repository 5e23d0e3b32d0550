/*
 * Replaces the toolkit's text and rich text fields with classes that translate their custom data
 * when they are built. OnBuilt passes the custom data through LocalizeDesign, keeps the result in
 * loc_ and sets it as the template; RefreshText later formats the kept text with the view's
 * values.
 */
#include "client/ui/common/LocalizedTextField.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/ParseNumber.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Caption.h"
#include "platform/ui/Package.h"

namespace client {

namespace {

// Resolves "1024", or an id with arguments: "2048:5,[77]".
std::string Localize(std::string_view reference) {
    // Without a colon the clamp makes the whole reference the id and starts the argument loop past
    // the end, so params stays empty.
    const size_t colon = std::min(reference.find(':'), reference.size());
    const auto id = base::ParseNumber<int32_t>(reference.substr(0, colon));
    if (!id) {
        EngineLog::Error("多语言出错,ID = " + std::string(reference));
        return {};
    }
    // An id below 1 gives an empty text without a log entry, unlike one that isn't a number.
    if (*id < 1) return {};
    if (colon < reference.size()) GAME_WARNING("为了多语言UI创建了一个I18N对象,idStr = {0}", reference);
    std::vector<TextParam> params;
    // For "2048:5,[77]" the passes read "5" at 5 and "[77]" at 7; then at becomes 12, past the
    // size of 11, and the loop ends.
    for (size_t at = colon + 1; at < reference.size();) {
        const size_t comma = std::min(reference.find(',', at), reference.size());
        params.push_back(TextParam::Read(reference.substr(at, comma - at)));
        at = comma + 1;
    }
    return LocalizationManager::Instance().GetCurLocal(*id, params);
}

} // namespace

// Each "i18n=...;" is replaced by its text.
std::string LocalizeDesign(std::string_view text) {
    constexpr std::string_view mark = "i18n=";
    std::string localized;
    while (true) {
        const size_t begin = text.find(mark);
        const size_t end = begin == text.npos ? begin : text.find(';', begin);
        // Without a mark or its closing semicolon the rest is kept as it stands, so "a i18n=7"
        // comes out unchanged.
        if (end == text.npos) return localized.append(text);
        localized.append(text.substr(0, begin));
        localized += Localize(text.substr(begin + mark.size(), end - begin - mark.size()));
        text.remove_prefix(end + 1);
    }
}

void UseLocalizedTextFields() {
    ui::Caption::IsChinese = [] {
        const SystemLanguage language = LocalizationManager::Instance().CurLanguage();
        return language == SystemLanguage::Chinese || language == SystemLanguage::ChineseSimplified ||
               language == SystemLanguage::ChineseTraditional;
    };
    ui::Package::Replace(ui::ElementKind::Text, []() -> Ref<ui::Element> { return Make<LocalizedTextField>(); });
    ui::Package::Replace(ui::ElementKind::RichText,
                         []() -> Ref<ui::Element> { return Make<LocalizedRichTextField>(); });
}

void LocalizedTextField::OnBuilt(const ui::ElementDesign& design) {
    TextField::OnBuilt(design);
    // Keeps the designed text as the format before SetText overwrites it, so that a second
    // RefreshText still finds the placeholders.
    loc_ = Text();
    if (CustomData().empty()) return;
    loc_ = LocalizeDesign(CustomData());
    SetTemplate(*loc_);
}

void LocalizedTextField::RefreshText(std::span<const FormatArg> values) {
    SetText(FormatArgs(loc_ ? *loc_ : Text(), values));
}

void LocalizedRichTextField::OnBuilt(const ui::ElementDesign& design) {
    RichTextField::OnBuilt(design);
    if (CustomData().empty()) return;
    loc_ = LocalizeDesign(CustomData());
    SetTemplate(*loc_);
}

void LocalizedRichTextField::RefreshText(std::span<const FormatArg> values) {
    SetText(FormatArgs(loc_ ? *loc_ : Text(), values));
}

} // namespace client
