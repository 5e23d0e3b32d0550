/*
 * Loads the configuration, patches, shared UI package, battle tables and forbidden words in a
 * fixed order while a progress bar moves, then goes on to the SDK login. InitializeForEnterGame
 * drives all of it as one task that belongs to the visit. Broken tables and failed patches are
 * reported without stopping the sequence. Reading the packaged files ahead belongs to a scope of
 * its own, which OnExit leaves running.
 */
#include "client/app/LoadingStage.h"

#include "base/EngineLog.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "client/app/Restart.h"
#include "client/app/SDKLoginStage.h"
#include "client/run/ClientFileManager.h"
#include "client/services/CrashReportHelper.h"
#include "client/services/HotPatchManager.h"
#include "client/services/UIPackageManager.h"
#include "client/session/LaunchEvents.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "client/utility/IllegalWordDetection.h"
#include "config/DataTableManager.h"
#include "config/records/ShieldedFontDefine.h"
#include "framework/resource/ResLoaderManager.h"
#include "platform/files/Folders.h"
#include "platform/loop/Background.h"
#include "platform/time/Waits.h"

#include <algorithm>
#include <filesystem>
#include <utility>
#include <vector>

namespace client {

using battle::BattleTables;
using config::ProgressStep;

namespace {

// At this speed the bar needs 0.3 s from 20 to 50 percent, and InitializeForEnterGame waits that
// long before its next step.
constexpr float LoadingPercentPerSecond = 100;

// The files that hold the battle's tables.
struct TableFile {
    std::string_view name;
    // Moves only the parts that this file supplies into the whole set, so the files can't
    // overwrite each other's parts. The lambdas below capture nothing and so convert to plain
    // function pointers, which lets the list be constexpr.
    void (*take)(BattleTables& all, BattleTables& file);
};
constexpr TableFile TableFiles[] = {
    {"Battle/SkillDataTable",
     [](BattleTables& all, BattleTables& file) {
         // This file supplies two parts, each of the others one.
         all.skills = std::move(file.skills);
         all.effects = std::move(file.effects);
     }},
    {"CharacterConfigTable",
     [](BattleTables& all, BattleTables& file) { all.characters = std::move(file.characters); }},
    {"Battle/BuffDataTable", [](BattleTables& all, BattleTables& file) { all.buffs = std::move(file.buffs); }},
    {"Battle/RoomDataTable", [](BattleTables& all, BattleTables& file) { all.rooms = std::move(file.rooms); }},
    {"Battle/DisplayTable", [](BattleTables& all, BattleTables& file) { all.displays = std::move(file.displays); }},
    {"Battle/AnimatorMappingTable",
     [](BattleTables& all, BattleTables& file) { all.animations = std::move(file.animations); }},
    {"Battle/MonsterGroupTable",
     [](BattleTables& all, BattleTables& file) { all.monsterGroups = std::move(file.monsterGroups); }},
    {"Battle/ShakeTable", [](BattleTables& all, BattleTables& file) { all.shakes = std::move(file.shakes); }},
};

void LoadForbiddenWords() {
    // The views refer to the text in the configuration's rows instead of copying it, so LoadTables
    // has to run before this.
    std::vector<std::string_view> words;
    for (const config::ShieldedFontDefine& row : config::DataTableManager::Instance().ConfigData()->ShieldedFont)
        words.push_back(row.ShieldFont);
    IllegalWordDetection::Init(words);
}

// A fight first needs dozens of small files within a few frames, which a slow disk can't give. What was read once is in
// the system's memory. Few files at a time leave room for other background work.
Task<> ReadAhead() {
    using Files = std::vector<std::filesystem::path>;
    constexpr size_t AtATime = 8;
    // Listing the folder touches the disk too, so it also happens in the background. The root is
    // fetched before the switch and handed over by value.
    const Files files = co_await InBackground([root = Folders::Packaged().Root()] {
        Files found;
        std::error_code none;
        // With an error code given, a root that can't be opened yields an empty list instead of an
        // exception, and nothing is read ahead.
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root, none))
            if (entry.is_regular_file(none)) found.push_back(entry.path());
        return found;
    });
    for (size_t first = 0; first < files.size(); first += AtATime) {
        // The last group may be smaller: 20 files are read as 0 to 8, 8 to 16 and 16 to 20.
        const size_t end = std::min(files.size(), first + AtATime);
        co_await InBackground(
            [some = Files(files.begin() + static_cast<ptrdiff_t>(first), files.begin() + static_cast<ptrdiff_t>(end))] {
                // Each file is read whole and its content dropped at once. The count itself isn't
                // used; the reading is what matters.
                return std::ranges::count_if(some, [](const auto& file) { return ReadFile(file).has_value(); });
            });
    }
}

} // namespace

void LoadingStage::OnEnter() {
    StageBase::OnEnter();
    CrashReportHelper::SetScene(3);
    EventDispatcher::TriggerEvent(LaunchEventDef::LoadingStage);
    message_.Set(ProgressStep::Loading, 0, 0);
    visit_.Run(OrRestart(InitializeForEnterGame()));
}

void LoadingStage::OnExit() {
    StageBase::OnExit();
    visit_.End();
}

Task<> LoadingStage::InitializeForEnterGame() {
    co_await Seconds(message_.MoveTo(ProgressStep::Loading, 20, LoadingPercentPerSecond));
    LoadTables();
    co_await Seconds(message_.MoveTo(ProgressStep::Loading, 50, LoadingPercentPerSecond));
    ApplyPatches();
    // Packages that every window uses. Windows load their own packages themselves.
    if (!UIPackageManager::Instance().HasAddedPkg("General"))
        UIPackageManager::Instance().AddPackageWithDependency("General");
    LoadBattleTables();
    LoadForbiddenWords();
    // Done once, on the first visit with a window. Later visits find the flag set, even if the
    // reading is still going on.
    if (Application::Current().Options().hasWindow && !std::exchange(hasReadAhead_, true))
        readingAhead_.Run(ReadAhead());
    co_await EndOfFrame();
    ClientFileManager::Install();
    // The next stage starts 0.2 s after the time the bar needs to reach its end.
    co_await Seconds(message_.MoveTo(ProgressStep::LoadingDone, 100, LoadingPercentPerSecond) + 0.2f);
    StageManager::Instance().ChangeStage<SDKLoginStage>();
}

// If the new tables are broken, those of the last start stay in use.
void LoadingStage::LoadTables() {
    EventDispatcher::TriggerEvent(LaunchEventDef::DataTableInit);
    try {
        // Resources are loaded synchronously through the callback, so the new tables are complete
        // when this returns, and the steps that read them can follow directly.
        config::DataTableManager::Instance().Init(
            [](std::string_view name, std::string_view ext) {
                return ResLoaderManager::Instance().LoadRawDefineSync(name, ext);
            },
            0);
    } catch (const std::exception& error) {
        EngineLog::Error("The configuration can't be loaded: " + std::string(error.what()));
    }
}

void LoadingStage::ApplyPatches() {
    HotPatchManager& patches = HotPatchManager::Instance();
    patches.TryPatchFormally();
    // An empty text means there is nothing to report. Otherwise the box is shown but not awaited,
    // so loading goes on behind it.
    if (patches.InjectException().empty()) return;
    PreMessageBoxView::DirectShow(
        {.title = "Warning", .content = "工程没有注入，热修怕是要失败，注意是否是正式包！！！", .yes = "忽略并继续"});
}

// A missing battle table doesn't stop the hall; a battle that needs it reports it.
void LoadingStage::LoadBattleTables() {
    // Collected apart from the tables in use and handed over in one piece after the loop. A file
    // that is missing or broken leaves its own part empty and doesn't keep the others from
    // loading.
    BattleTables all;
    for (const TableFile& one : TableFiles) {
        try {
            if (auto file = ResLoaderManager::Instance().LoadConfigSync<BattleTables>(one.name))
                one.take(all, *file);
            else
                EngineLog::Error("The battle's table " + std::string(one.name) + " is missing.");
        } catch (const FormatException& error) {
            // Only format errors are caught for each file; any other exception leaves the loop and
            // ends the loading task.
            EngineLog::Error("The battle's table " + std::string(one.name) + " is broken: " + error.what());
        }
    }
    battle::ConfigManager& tables = battle::ConfigManager::Instance();
    tables.SetConfigs(std::move(all));
    // The text is looked up at each call, not stored here.
    tables.SetLocalizerDelegate([](int32_t id) { return LocalizationManager::Instance().GetCurLocal(id); });
}

} // namespace client
