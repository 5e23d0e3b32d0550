/*
 * Walks the settings' fields for loading and saving in the client archive, and hands their values
 * to the systems they control. After a load ExposeData calls Apply, which sets sound, frame rate,
 * quality and language. Apply only reads the fields, so it can be repeated after a change.
 */
#include "client/archive/GameSetting.h"

#include "client/sdk/PlatformUtil.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/AppConst.h"
#include "client/services/AudioManager.h"
#include "client/services/LocalizationHelper.h"
#include "client/services/QualityManager.h"
#include "engine/shell/GameTime.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/Application.h"

namespace client {

void GameSetting::ArchiveFields(ArchiveWalk& walk) {
    // Fixes the section and the archive for the fields below; a default is passed on only where
    // one is given.
    const auto look = [&walk](auto& field, std::string_view label, auto... defaultValue) {
        walk.Value(field, label, TableName, ArchiveType::Client, defaultValue...);
    };
    look(EffectMute, "EffectMute");
    look(MusicMute, "MusicMute");
    look(HighFPS, "HighFPS");
    look(LowBatteryPattern, "LowBatteryPattern");
    look(GraphicsQuality, "GraphicsQuality", engine::GraphicsQuality::High);
    // A desktop's window is sharp until the player chooses otherwise.
    look(ScreenResolution, "ScreenResolution",
         Application::Current().Options().hasWindow ? engine::ScreenResolution::High : engine::ScreenResolution::Low);
    look(IsJoystickFixed, "IsJoystickFixed", false);
    look(SpecialSkillPos, "SpecialSkillPos", client::SpecialSkillPos::Left);
    look(IsFirstOpenGame, "IsFirstOpenGame", true);
    walk.Object(Announcements, "Announcements", TableName, ArchiveType::Client);
    look(PauseTime, "PauseTime");
    look(GameSessionValidTime, "GameSessionValidTime");
    look(UILanguage, "UILanguage");
    look(HideFigure, "HideFigure");
    look(HideStateBar, "HideStateBar");
    look(HideDropItem, "HideDropItem");
}

void GameSetting::ExposeData() {
    // ExposeData also runs before a save, when there is nothing new to apply. ForceStop resets the
    // mode, so an aborted load isn't applied either.
    if (ArchiveManager::Mode == LoadSaveMode::Loading) Apply();
}

void GameSetting::Apply() const {
    const ARPGBasicConfig& tuning = ARPGBasicConfig::Instance();
    AudioManager& audio = AudioManager::Instance();
    // Muting sets the volume to 0; the configured volume is untouched and returns with the next
    // unmuted Apply.
    audio.SetMusicVolume(MusicMute ? 0 : tuning.MusicVolume);
    audio.SetEffectVolume(EffectMute ? 0 : tuning.SoundVolume);

    const int frameRate = HighFPS ? AppConst::GameRenderingHighFPS : AppConst::GameRenderingLowFPS;
    Application::Current().SetFrameRate(frameRate);
    // The logic rate comes from AppConst, apart from the drawn frame rate that HighFPS chooses.
    engine::GameTime::SetFPS(AppConst::CurGameLogicFPS(), frameRate);

    engine::Settings::Instance().SetGraphicsQuality(GraphicsQuality);
    engine::Settings::Instance().SetScreenResolution(ScreenResolution);
    QualityManager::SetGraphicsQuality(GraphicsQuality);
    QualityManager::SetResolution(ScreenResolution);

    // Asked once, so that the texts and the platform get the same language.
    const SystemLanguage language = LocalizationHelper::GetLanguage();
    LocalizationManager::Instance().SetLanguage(language);
    PlatformUtil::Instance().ChangeLanguage(language);
}

} // namespace client
