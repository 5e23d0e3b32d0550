// The player's settings on this device. Prefs.h reads and changes them.
#pragma once

#include "client/archive/Archive.h"
#include "client/archive/SaveData.h"
#include "config/enums/LanguageSwitch.h"
#include "engine/shell/Settings.h"

namespace client {

enum class SpecialSkillPos : int32_t { Left, Right };
BASE_ENUM(SpecialSkillPos, Left, Right)

// An announcement as earlier versions stored it. Announcements now have their own archive section.
struct StoredAnnouncement {
    std::string ID;
    std::string Title;
    std::string Content;
    int64_t CreatedTime = 0;
    int64_t ExpiredTime = 0;
    bool IsTop = false;
    BASE_RECORD(StoredAnnouncement, ID, Title, Content, CreatedTime, ExpiredTime, IsTop)
};

struct GameSetting : SaveData {
    static constexpr std::string_view TableName = "GameSetting";

    bool EffectMute = false;
    bool MusicMute = false;
    bool HighFPS = true;
    bool LowBatteryPattern = false;
    engine::GraphicsQuality GraphicsQuality = engine::GraphicsQuality::High;
    engine::ScreenResolution ScreenResolution = engine::ScreenResolution::Low;
    bool IsJoystickFixed = false;
    client::SpecialSkillPos SpecialSkillPos = client::SpecialSkillPos::Left;
    bool IsFirstOpenGame = true;
    std::vector<StoredAnnouncement> Announcements;
    int64_t PauseTime = 0;
    int32_t GameSessionValidTime = 0;
    config::LanguageSwitch UILanguage = config::LanguageSwitch::ChineseSimplified;
    bool HideFigure = false;
    bool HideStateBar = false;
    bool HideDropItem = false;
    BASE_RECORD(GameSetting, EffectMute, MusicMute, HighFPS, LowBatteryPattern, GraphicsQuality, ScreenResolution,
                IsJoystickFixed, SpecialSkillPos, IsFirstOpenGame, PauseTime, GameSessionValidTime, UILanguage,
                HideFigure, HideStateBar, HideDropItem)

    void ArchiveFields(ArchiveWalk& walk);
    // Applies the loaded settings.
    void ExposeData();
    // Applies the settings to sound, frame rate, quality and language.
    void Apply() const;
};

} // namespace client
