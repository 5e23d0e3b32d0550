/*
 * Turns text ids into finished texts. The public functions end in Fill, which takes the raw text
 * from Find and replaces its placeholders in one pass; Find chooses the column of the current
 * language and falls back to others. GetCurLocal and GetPattern differ only in the doubling of
 * inserted braces, which a later base::Format undoes. Localizers and the name getter are held
 * through Watched, so each use first checks that the object still exists.
 */
#include "framework/localization/LocalizationManager.h"

#include "base/Logger.h"
#include "base/ParseNumber.h"
#include "config/DataTableManager.h"
#include "config/records/I18n.h"
#include "config/records/LocalizationDefine.h"
#include "platform/loop/Loop.h"

namespace framework {

namespace {

using base::Logger;

// Returns a pointer to member, so that Find can try several columns of one record. Languages
// without a column of their own, such as French, read the English one.
config::Text config::LocalizationDefine::*ColumnOf(SystemLanguage language) {
    switch (language) {
    case SystemLanguage::Chinese:
    case SystemLanguage::ChineseSimplified: return &config::LocalizationDefine::ChineseSimplified;
    case SystemLanguage::ChineseTraditional: return &config::LocalizationDefine::ChineseTraditional;
    case SystemLanguage::Japanese: return &config::LocalizationDefine::Japanese;
    case SystemLanguage::Korean: return &config::LocalizationDefine::Korean;
    default: return &config::LocalizationDefine::English;
    }
}

// Returns K if the text starts with "{i18nK}".
std::optional<size_t> PlaceAt(std::string_view text) {
    constexpr std::string_view start = "{i18n";
    const size_t end = text.find('}');
    // Both checks must precede the subtraction below, which would wrap around without a closing
    // brace. In "{i18n12}" the brace is at 7 and the prefix has 5 characters, which leaves "12".
    if (!text.starts_with(start) || end == std::string_view::npos) return std::nullopt;
    return base::ParseNumber<size_t>(text.substr(start.size(), end - start.size()));
}

// In a pattern, an inserted "{0}" becomes "{{0}}", which formatting prints as "{0}" instead of
// replacing it.
void Insert(std::string& text, std::string_view inserted, bool isPattern) {
    for (const char c : inserted) text.append(isPattern && (c == '{' || c == '}') ? 2 : 1, c);
}

// Goes through Read, so a parameter "[77]" of a record becomes text id 77.
std::vector<TextParam> ParamsOf(const config::I18n& value) {
    std::vector<TextParam> params;
    for (const config::Text one : value.Params) params.push_back(TextParam::Read(one));
    return params;
}

} // namespace

TextParam TextParam::Read(std::string_view text) {
    // Brackets around something that isn't a number, as in "[abc]", stay literal text, and so does
    // "[]".
    if (text.size() > 2 && text.front() == '[' && text.back() == ']')
        if (const auto id = base::ParseNumber<int32_t>(text.substr(1, text.size() - 2))) return *id;
    return text;
}

void LocalizationManager::Init(SystemLanguage language, IPlayerNameGetter* playerNameGetter) {
    SetLanguage(language);
    playerNameGetter_ = Watched<IPlayerNameGetter>(playerNameGetter);
    GAME_LOG_T("语言设置", "[LocalizationManager:Init] SystemLanguage: {0}", language);
}

void LocalizationManager::SetLanguage(SystemLanguage language) {
    language_ = language;
    // Drops the localizers that have been destroyed since the last change; otherwise the list
    // would only grow.
    std::erase_if(localizers_, [](const auto& one) { return !one.Get(); });
    // Uses an index and rereads the size, because a callback may register another localizer and so
    // reallocate the vector. Get is checked again since a callback may also destroy a later
    // localizer.
    for (size_t i = 0; i < localizers_.size(); i++) {
        if (ILocalizer* localizer = localizers_[i].Get())
            platform::Loop::Fence("OnLanguageChanged", [localizer] { localizer->OnLanguageChanged(); });
    }
}

// The localizer must not be null. It is notified before it is stored, so one that throws here
// isn't registered.
void LocalizationManager::Register(ILocalizer* localizer) {
    localizer->OnLanguageChanged();
    localizers_.emplace_back(localizer);
}

std::string_view LocalizationManager::GetCurrentLocalLanguageCode() const {
    switch (language_) {
    case SystemLanguage::Chinese:
    case SystemLanguage::ChineseSimplified: return "chs";
    case SystemLanguage::ChineseTraditional: return "cht";
    case SystemLanguage::English: return "en";
    case SystemLanguage::French: return "fr";
    case SystemLanguage::German: return "de";
    case SystemLanguage::Japanese: return "ja";
    case SystemLanguage::Korean: return "ko";
    case SystemLanguage::Spanish: return "es";
    case SystemLanguage::Unknown: return "unknown";
    default: return "";
    }
}

// Empty if no getter was set or if it has been destroyed.
std::string LocalizationManager::PlayerName() const {
    const IPlayerNameGetter* getter = playerNameGetter_.Get();
    return getter ? getter->PlayerName() : std::string();
}

std::string_view LocalizationManager::Find(int32_t id) const {
    const auto config = config::DataTableManager::Instance().ConfigData();
    if (!config) {
        GAME_WARNING("DataTableManager.Instance.ConfigData is null.");
        return DEFAULT_TEXT;
    }
    const auto define = config->GetLocalizationByID(id);
    if (!define) {
        GAME_WARNING("define is null. id:{0}", id);
        return DEFAULT_TEXT;
    }
    // A text that the language lacks is shown in English, and for Traditional Chinese in Simplified.
    const bool isTraditional = language_ == SystemLanguage::ChineseTraditional;
    const SystemLanguage substitute = isTraditional ? SystemLanguage::ChineseSimplified : SystemLanguage::English;
    // Traditional Chinese tries Traditional, Simplified, then English. Japanese tries Japanese,
    // then English; the repeated English changes nothing.
    for (const SystemLanguage language : {language_, substitute, SystemLanguage::English})
        if (const std::string_view text = (*define).*ColumnOf(language); !text.empty()) return text;
    // With all candidates empty, a null entry in the language's own column counts as missing and
    // gives DEFAULT_TEXT, while an entry that is merely blank stays blank.
    return ((*define).*ColumnOf(language_)).IsNull() ? DEFAULT_TEXT : std::string_view();
}

// A single pass, so that placeholders in inserted values aren't replaced.
std::string LocalizationManager::Fill(int32_t id, std::span<const TextParam> params, bool isPattern) const {
    std::string_view rest = Find(id);
    std::string text;
    while (!rest.empty()) {
        // Copies everything up to the next possible placeholder; without one, the minimum turns
        // npos into the rest of the text.
        const size_t plain = std::min(rest.find_first_of("<{"), rest.size());
        text += rest.substr(0, plain);
        rest.remove_prefix(plain);
        if (rest.starts_with(PlayerNameTemplate)) {
            Insert(text, PlayerName(), isPattern);
            rest.remove_prefix(PlayerNameTemplate.size());
        } else if (const auto place = PlaceAt(rest)) {
            const size_t length = rest.find('}') + 1;
            // An index beyond the parameters gives a parameter with id 0 and no text, so the
            // placeholder itself is inserted. In a pattern its braces are doubled too, so it
            // survives formatting.
            const TextParam param = *place < params.size() ? params[*place] : TextParam(0);
            // A placeholder without a parameter is kept.
            const std::string_view inserted =
                param.text.empty() ? rest.substr(0, length) : std::string_view(param.text);
            // The text of an id is fetched without parameters, so the recursion ends after one
            // level. Its braces are doubled here, once, if a pattern is wanted.
            Insert(text, param.id != 0 ? GetCurLocal(param.id) : inserted, isPattern);
            rest.remove_prefix(length);
        } else if (!rest.empty()) {
            // A "<" or "{" that begins no known placeholder is copied alone, so the loop always
            // advances and a "{0}" remains for base::Format.
            text += rest.front();
            rest.remove_prefix(1);
        }
    }
    return text;
}

std::string LocalizationManager::GetCurLocal(const config::I18n& value) const {
    return LocalizedStr(value);
}

std::string LocalizedStr(int32_t id) {
    return LocalizationManager::Instance().GetCurLocal(id);
}
std::string LocalizedStr(int32_t id, std::initializer_list<TextParam> params) {
    return LocalizationManager::Instance().GetCurLocal(id, std::span(params.begin(), params.size()));
}
std::string LocalizedStr(const config::I18n& value, std::string_view defaultStr) {
    // Id 0 marks an empty reference. Returning before the lookup avoids the warning that Find logs
    // for an unknown id.
    if (value.ID == 0) return std::string(defaultStr);
    return LocalizationManager::Instance().GetCurLocal(value.ID, ParamsOf(value));
}

namespace detail {

std::string PatternOf(int32_t id) {
    return LocalizationManager::Instance().GetPattern(id);
}
std::string PatternOf(const config::I18n& value) {
    // An empty reference gives an empty pattern rather than DEFAULT_TEXT.
    return value.ID == 0 ? std::string() : LocalizationManager::Instance().GetPattern(value.ID, ParamsOf(value));
}

} // namespace detail

} // namespace framework
