/*
 * Holds the single settings record, fills it from the client archive and supplies the default
 * language. A language chosen before loading waits outside the record until Load has read the
 * archive.
 */
#include "client/services/Prefs.h"

#include "client/archive/ArchiveLoader.h"
#include "platform/time/Time.h"

#include <optional>
#include <utility>

namespace client {

namespace {

std::optional<config::LanguageSwitch> languageAtStart;

} // namespace

void Prefs::ChooseLanguageAtStart(config::LanguageSwitch language) {
    languageAtStart = language;
}

void Prefs::Load() {
    Archive::Load(Record());
    // Must follow the archive load, which could overwrite the value. The exchange empties the
    // variable, so a second Load doesn't apply it again.
    if (const auto language = std::exchange(languageAtStart, std::nullopt)) Set(&GameSetting::UILanguage, *language);
}

GameSetting& Prefs::Record() {
    static GameSetting record;
    return record;
}

void Prefs::Reset() {
    Record() = GameSetting();
    pauseTime_ = 0;
    hasLanguage_ = false;
}

std::string_view Prefs::LabelOf(const void* field) {
    // Compares addresses, so the pointer must point into the shared record; a field of a copy
    // matches nothing and throws.
    for (const FieldInfo& one : GameSetting::DescribeFields())
        if (one.In(&Data()) == field) return one.name;
    throw ArgumentException("no setting");
}

config::LanguageSwitch Prefs::UILanguage() {
    GameSetting& data = Record();
    // The first call marks the check as done whatever its outcome; later calls just return the
    // record's value until Reset.
    if (std::exchange(hasLanguage_, true)) return data.UILanguage;
    ArchiveLoader* loader = ArchiveManager::Instance().GetLoader(ArchiveType::Client);
    if (!loader || !loader->Initialized() || loader->HasRow(GameSetting::TableName, "UILanguage", false))
        return data.UILanguage;
    data.UILanguage = config::LanguageSwitch::ChineseSimplified;
    Archive::SaveValue(data.UILanguage, GameSetting::TableName, "UILanguage", ArchiveType::Client, true);
    return data.UILanguage;
}

void Prefs::SavePauseTime() {
    pauseTime_ = Time::RealSinceStart();
}

} // namespace client
