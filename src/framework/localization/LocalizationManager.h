// The client's texts in the player's language.
//
//   LocalizedStr(quest->DecText)                      a text reference of a configuration record, with its parameters
//   LocalizedStr(1024)                                the text of an id
//   LocalizedStr(1024, {playerName, 77})              with the given parameters: a text, and the text of id 77
//   LocalizedFormatStr(hero->Desc, level, 0.25f)      the text as a pattern: "level {0}, {1:P1} more"
//
// Inserted values are literal, since a player may be called "{0}" or "[123]". "<name:player>" is replaced by the
// player's name. A missing text is logged and reads "^_^".
#pragma once

#include "base/Text.h"
#include "engine/core/Singleton.h"
#include "framework/common/Watched.h"
#include "framework/localization/SystemLanguage.h"
#include "framework/localization/TextParam.h"

#include <span>
#include <vector>

namespace config {
struct I18n;
}

namespace framework {

// Implemented by objects whose text must follow the language.
class ILocalizer {
public:
    virtual ~ILocalizer() = default;
    virtual void OnLanguageChanged() = 0;
    virtual void ChangeLocalID(int32_t id) = 0;
};

class IPlayerNameGetter {
public:
    virtual ~IPlayerNameGetter() = default;
    virtual std::string PlayerName() const = 0;
};

class LocalizationManager final : public engine::Singleton<LocalizationManager, engine::InClient> {
public:
    static constexpr std::string_view DEFAULT_TEXT = "^_^";
    static constexpr std::string_view PlayerNameTemplate = "<name:player>";

    void Init(SystemLanguage language, IPlayerNameGetter* playerNameGetter);
    SystemLanguage CurLanguage() const { return language_; }
    void SetLanguage(SystemLanguage language);
    // "chs", "en" and the like; empty for a language without one.
    std::string_view GetCurrentLocalLanguageCode() const;

    // The localizer is notified now and on every language change, until it is destroyed.
    void Register(ILocalizer* localizer);

    std::string GetCurLocal(int32_t id) const { return GetCurLocal(id, {}); }
    std::string GetCurLocal(int32_t id, std::span<const TextParam> params) const { return Fill(id, params, false); }
    std::string GetCurLocal(const config::I18n& value) const;
    template <class... Args>
    std::string FormatWithCurLocal(int32_t id, const Args&... args) const {
        return base::Format(GetPattern(id), args...);
    }
    // Returns the text as a format pattern: braces in inserted values are doubled.
    std::string GetPattern(int32_t id, std::span<const TextParam> params = {}) const { return Fill(id, params, true); }

private:
    std::string Fill(int32_t id, std::span<const TextParam> params, bool isPattern) const;
    std::string_view Find(int32_t id) const;
    std::string PlayerName() const;

    std::vector<Watched<ILocalizer>> localizers_;
    Watched<IPlayerNameGetter> playerNameGetter_;
    SystemLanguage language_ = SystemLanguage::ChineseSimplified;
};

std::string LocalizedStr(int32_t id);
std::string LocalizedStr(int32_t id, std::initializer_list<TextParam> params);
// Returns the default if the reference is empty.
std::string LocalizedStr(const config::I18n& value, std::string_view defaultStr = {});

namespace detail {
std::string PatternOf(int32_t id);
std::string PatternOf(const config::I18n& value);
} // namespace detail

template <class Text, class... Args>
std::string LocalizedFormatStr(const Text& text, const Args&... args) {
    return base::Format(detail::PatternOf(text), args...);
}
template <class Text>
std::string LocalizedFormatValues(const Text& text, std::span<const base::Value> args) {
    return base::FormatValues(detail::PatternOf(text), args);
}

} // namespace framework
