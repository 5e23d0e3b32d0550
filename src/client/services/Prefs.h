// The device's settings, shared by all players. A change is applied and saved at once.
//
//   if (Prefs::Data().HideFigure) return;
//   Prefs::Set(&GameSetting::MusicMute, true);
#pragma once

#include "client/archive/GameSetting.h"

namespace client {

class Prefs {
public:
    static const GameSetting& Data() { return Record(); }
    template <class T>
    static void Set(T GameSetting::*setting, T value) {
        GameSetting& data = Record();
        if (data.*setting == value) return;
        data.*setting = value;
        data.Apply();
        Archive::SaveValue(value, GameSetting::TableName, LabelOf(&(data.*setting)), ArchiveType::Client);
    }

    // Simplified Chinese until the player chooses.
    static config::LanguageSwitch UILanguage();

    // Call once the client archive was opened, or couldn't be.
    static void Load();
    // Before Load: stores the language as if the player had chosen it.
    static void ChooseLanguageAtStart(config::LanguageSwitch language);
    static void Reset();

    // When the program last went to the background, in seconds since its start; 0 if never.
    static double PauseTime() { return pauseTime_; }
    static void SavePauseTime();

private:
    static GameSetting& Record();
    static std::string_view LabelOf(const void* field);

    static inline double pauseTime_ = 0;
    static inline bool hasLanguage_ = false;
};

} // namespace client
