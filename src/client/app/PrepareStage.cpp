#include "client/app/PrepareStage.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/analytics/TrackConvManager.h"
#include "client/analytics/TrackDebugManager.h"
#include "client/app/LaunchStage.h"
#include "client/app/Restart.h"
#include "client/archive/ClientArchive.h"
#include "client/archive/EventTrackData.h"
#include "client/debug/DebuggerManager.h"
#include "client/features/items/fly/FlyEffect.h"
#include "client/features/items/fly/FlyStuffEffect.h"
#include "client/features/progress/character/PlayerNameGetter.h"
#include "client/presentation/CameraBrainRunner.h"
#include "client/run/EnginePlayerPrefs.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/AppConst.h"
#include "client/services/AudioManager.h"
#include "client/services/BuiltInTexts.h"
#include "client/services/BundleResLoader.h"
#include "client/services/ButtonSounds.h"
#include "client/services/CrashReportHelper.h"
#include "client/services/LocalizationHelper.h"
#include "client/services/Prefs.h"
#include "client/services/UIPackageManager.h"
#include "client/services/shows/ShowSystemRefactor.h"
#include "client/session/SplitPackageManager.h"
#include "client/ui/common/ExternalTextureLoader.h"
#include "client/ui/common/LocalizedTextField.h"
#include "client/ui/common/UIFeelConfig.h"
#include "client/utility/ObjectPoolInitializer.h"
#include "config/DataTableManager.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/resource/ResLoaderManager.h"
#include "platform/draw/Font.h"
#include "platform/screen/Screen.h"
#include "platform/system/Device.h"
#include "platform/time/Waits.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "ui/AllPackages.h"

#include <filesystem>

namespace client {

namespace {

// Reports a fatal error in a desktop dialog, because the game's own windows may be what failed.
void GiveUp(BuiltInText reason) {
    Device::Alert(TextOf(BuiltInText::GameName), BothTextsOf(reason));
    QuitGame();
}

// If the game's font is missing, it falls back to English in another font. Fails only if there is no font at all.
bool CheckFont() {
    const auto font = Font::DefaultFile().path;
    const bool isMissing = !std::filesystem::exists(font);
    LocalizationHelper::ShowOnlyEnglish(isMissing);
    if (!isMissing) return true;
    EngineLog::Error(font.string() + " is missing (package fonts-noto-cjk).");
    if (!Font::Default().Draw(U'A', 20).sprite) return false;
    Device::Alert(TextOf(BuiltInText::GameName), BothTextsOf(BuiltInText::NoChineseFont));
    return true;
}

bool HasFilesOf(const std::string& package) {
    if (AssetPackage::Default().Exists("Assets/Res/FGUI/" + package + "/" + package + ".json")) return true;
    EngineLog::Error("The UI package " + package + " is missing.");
    return false;
}

// Later errors are shown in message boxes, so those must be loadable.
bool CanShow(const std::string& package, const std::string& box) {
    UIPackageManager& packages = UIPackageManager::Instance();
    const bool isThere = packages.AddPackage(package) && !ui::Package::ItemUrl(package, box).empty();
    packages.RemovePackage(package);
    if (!isThere) EngineLog::Error("The UI package " + package + " has no " + box + ".");
    return isThere;
}

// Finds missing packages before the player opens their windows. Downloadable packages may still be absent.
bool HasAllPackages() {
    if (PlayModeSettings::Instance().PlayMode != AssetPlayMode::Offline) return true;
    bool hasAll = HasFilesOf("Theme");
    for (const ui::PackageBinder& one : ui::AllPackages) hasAll &= HasFilesOf(std::string(one.package));
    return hasAll && CanShow("General", "MessageBoxWnd");
}

} // namespace

void PrepareStage::OnEnter() {
    StageBase::OnEnter();
    if (std::exchange(isPrepared_, true)) {
        EngineLog::Error("准备阶段不应该重复进入");
        return;
    }
    InitInstance();
    InitConfigs();
    scope_.Run(InitResManager());
}

void PrepareStage::InitInstance() {
    DebuggerManager::CreateInstance();
    if (PlayModeSettings::Instance().EarlyInitCrashReport) {
        CrashReportHelper::InitCrashReport();
        CrashReportHelper::SetScene(0);
    }
    TrackConvManager::CreateInstance();
    ShowSystemRefactor::CreateInstance();
    FlyEffect::CreateInstance();
    FlyStuffEffect::CreateInstance();
    TrackDebugManager::CreateInstance();
    SplitPackageManager::CreateInstance();
    AudioManager::CreateInstance();
    CameraBrainRunner::CreateInstance();
    ObjectPoolInitializer::Init();
    PlatformUtil::Instance().Init();
}

void PrepareStage::InitConfigs() {
    AppConst::Init();
    engine::Settings::Instance().InitPrefs(std::make_shared<EnginePlayerPrefs>());
    AppConst::CheckNotch();
}

Task<> PrepareStage::InitResManager() {
    co_await Frames(1); // the splash shows before the long work begins
    BundleResLoader& loader = ResLoaderManager::Instance().CreateLoader<BundleResLoader>();
    try {
        co_await loader.Init(PlayModeSettings::Instance().PlayMode);
        OnResLoaderCreated();
    } catch (...) { // don't leave the player at the splash screen
        EngineLog::CurrentException("PrepareStage");
        GiveUp(BuiltInText::NoTables);
    }
}

void PrepareStage::OnResLoaderCreated() {
    if (!CheckFont()) return GiveUp(BuiltInText::NoFont);
    if (PlayModeSettings::Instance().PlayMode == AssetPlayMode::Host && !BundleResLoader::CanStart())
        AssetPackage::Default().UsePackaged(); // the update stage then fetches what was repaired
    LoadClientArchive();
    static PlayerNameGetter playerName;
    LocalizationManager::Instance().Init(LocalizationHelper::GetLanguage(), &playerName);
    if (!LoadTables()) return GiveUp(BuiltInText::NoTables);
    if (!PrepareInitFGUI()) return GiveUp(BuiltInText::NoPackages);
    PlatformUtil::Instance().HideSplash();
    StageManager::Instance().ChangeStage<LaunchStage>();
}

// Without the archive the game uses the defaults; the launch stage tells the player.
void PrepareStage::LoadClientArchive() {
    const auto load = [] {
        Archive::Load(EventTrackData::Instance());
        Prefs::Load();
    };
    EventTrackData::Instance().FirstTrackFlags.Clear(); // of an earlier client in this process
    Device::Id();                                       // saved first, in case there is hardly any room
    try {
        ArchiveManager::Instance().Init(ArchiveType::Client, Make<ClientSaver>(), Make<ClientLoader>(), load);
    } catch (const std::exception&) { // logged where it failed
    }
    load();
}

bool PrepareStage::LoadTables() {
    try {
        config::DataTableManager::Instance().Init(
            [](std::string_view name, std::string_view ext) {
                return ResLoaderManager::Instance().LoadRawDefineSync(name, ext);
            },
            0);
        return true;
    } catch (const std::exception& error) {
        EngineLog::Error("The configuration can't be loaded: " + std::string(error.what()));
        return false;
    }
}

bool PrepareStage::PrepareInitFGUI() {
    ui::Root& root = ui::Root::Inst();
    root.SetScreen(Screen::Width(), Screen::Height(),
                   {static_cast<float>(AppConst::ResolutionWidth), static_cast<float>(AppConst::ResolutionHeight)});
    root.Connect();
    UIFeelConfig::Load();
    UseLocalizedTextFields();
    ExternalTextureLoader::Use();
    ui::Package::SetBuiltHook(&AudioManager::AddClickSound);
    AddDefaultClickSounds(root);
    UIPackageManager::Instance().AddPackage("PreLoad"); // and stays
    return CanShow("PreLoad", "PreMessageBox") && HasAllPackages();
}

} // namespace client
