/*
 * Turns console text into commands and runs them. HandleAll splits a script, translates its lines
 * and passes each instruction to Execute, which offers it to the battle core first and to the
 * registered developer commands second; answers and errors gather in one list of tips, shown one
 * after another. HandleCommand and OnSaveSkillData set useGM_, which CheckIfSend reads to report
 * the run to the server, and Reset must clear both flags before the next run. The tuning commands
 * further down write to UIFeelConfig and need no run.
 */
#include "client/debug/ConsoleController.h"

#include "base/Logger.h"
#include "base/Trimmed.h"
#include "base/math/FP.h"
#include "battle/config/ConfigManager.h"
#include "battle/shell/GameCommand.h"
#include "battle/shell/GameCoreDebug.h"
#include "client/debug/DebuggerManager.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/quests/RunQuestEvents.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/TipsView.h"
#include "client/ui/common/UIFeelConfig.h"
#include "config/DataTableManager.h"
#include "config/records/LevelDefine.h"
#include "framework/common/InstructionTranslator.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/resource/ResLoaderManager.h"
#include "platform/time/Waits.h"

namespace client {

CONTROLLER(ConsoleController)

namespace {

constexpr std::string_view OnlyInOwnRun = "只能在自己的单人战斗中使用";

// Empty lines count.
std::vector<std::string_view> SplitLines(std::string_view script) {
    std::vector<std::string_view> lines;
    // The bound is inclusive, so a script that ends in a separator yields a last empty line. "a;b"
    // gives "a" (0 to 1) and "b" (2 to 3); start is then 4 and the loop ends.
    for (size_t start = 0; start <= script.size();) {
        const size_t end = std::min(script.find_first_of(";\n", start), script.size());
        lines.push_back(script.substr(start, end - start));
        start = end + 1;
    }
    return lines;
}

std::string CleanCommand(std::string_view line) {
    std::string command(Trimmed(line));
    // Lets commands without parameters be typed without parentheses: "key.f2" becomes "key.f2()",
    // while "addAdventureToken(100, 500)" stays as it is.
    return command.ends_with(')') ? command : command + "()";
}

std::optional<framework::Instruction> Translate(std::string_view line) {
    try {
        return InstructionTranslator::Translate(CleanCommand(line));
    } catch (const FormatException&) { // a list of something other than numbers
        return std::nullopt;
    }
}

std::vector<Value> ToValues(const framework::Instruction& instruction) {
    std::vector<Value> values;
    for (const framework::Instruction::Param& param : instruction.OpParams)
        values.push_back(std::visit([](const auto& value) { return Value(value); }, param));
    return values;
}

} // namespace

void ConsoleController::OnModuleInitialize() {
    // Tied to scope_, which OnModuleUninitialize ends.
    scope_.Add(EventDispatcher::Listen(EventDef::RoomCleaned, Bind<&ConsoleController::OnRoomCleaned>(this)));
}

bool ConsoleController::CanChangeRun() {
    return DebuggerManager::IsEnabled() && RogueLikeGame::IsRunning() && RogueLikeGame::IsStartedForSinglePlayerMode();
}

void ConsoleController::RequireOwnRun() {
    if (!CanChangeRun()) throw InvalidOperationException(std::string(OnlyInOwnRun));
}

bool ConsoleController::HandleAll(std::string_view content) {
    if (!DebuggerManager::IsEnabled()) return false;
    Tips tips;
    std::vector<framework::Instruction> instructions;
    // The whole script is translated before its first command runs. A malformed line adds a tip
    // but doesn't hold back the others, and format errors come before the commands' answers.
    for (const std::string_view line : SplitLines(content)) {
        if (auto instruction = Translate(line))
            instructions.push_back(std::move(*instruction));
        else
            tips.push_back(Format("指令[{0}]格式错误", line));
    }
    for (const framework::Instruction& instruction : instructions)
        Execute(instruction.OpCode, ToValues(instruction), tips);
    if (tips.empty()) {
        PlayerController::SaveArchive();
        return true;
    }
    ShowTips(std::move(tips));
    return false;
}

void ConsoleController::Execute(std::string_view opCode, Arguments arguments, Tips& tips) {
    // Remembered to detect a command that said nothing; it gets a success message at the end.
    const size_t count = tips.size();
    const DeveloperCommand* command = nullptr;
    if (!HandleCommand(opCode, arguments, &tips)) {
        command = DeveloperCommand::Find(opCode);
        if (!command) {
            // HandleCommand returns false both for an unknown command and for a run that may not
            // be changed. This tells the two apart, so that a core command refused here isn't
            // reported as unknown.
            tips.push_back(!CanChangeRun() && battle::GameCommand::IsCommand(opCode)
                               ? Format("指令{0}{1}", opCode, OnlyInOwnRun)
                               : Format("指令{0}并没有对应的处理", opCode));
            return;
        }
        try {
            command->run(arguments, tips);
        } catch (const std::exception& error) {
            tips.push_back(Format("{0} {1}", opCode, error.what()));
        }
    }
    if (tips.size() == count) tips.push_back(Format("{0} 处理成功", opCode));
}

bool ConsoleController::HandleCommand(std::string_view cmd, Arguments opParams, Tips* tips) {
    if (!CanChangeRun()) return false;
    useGM_ = true;
    return battle::GameCommand::HandleCommand(cmd, opParams, tips);
}

void ConsoleController::ShowTips(Tips messages) {
    scope_.Run(ShowEach(std::move(messages)));
}

// Takes the messages by value: the coroutine outlives the call that started it and must own them
// across its waits.
Task<> ConsoleController::ShowEach(Tips messages) {
    constexpr float TipSeconds = 0.5f;
    // Logged in a loop of their own, so that the log is complete at once and doesn't wait for the
    // tips. Three messages appear at about 0, 0.5 and 1 second.
    for (const std::string& message : messages) GAME_LOG("{0}", message);
    for (const std::string& message : messages) {
        TipsView::ShowTips(message);
        // Unscaled, so a paused or slowed game doesn't hold the tips back.
        co_await Seconds(TipSeconds, TimeKind::Unscaled);
    }
}

Task<> ConsoleController::CheckIfSend(int32_t levelID, config::PlayMode mode) {
    // Nothing to report, or already answered; this makes repeated calls for the same run harmless.
    if (!useGM_ || sentMsg_) co_return;
    protocol::RaiseFightEventC2S request{.PlayMode = static_cast<int32_t>(mode), .LevelId = levelID};
    request.Items.emplace_back().Event = protocol::FightEvent::UseGM;
    const auto reply = co_await requests_.Ask<protocol::MessageID::RaiseFightEvent>(request);
    // After a timeout or a duplicate the flag stays false, so a later call asks again.
    if (!reply.IsDuplicate && reply.Code != protocol::Code::Timeout) sentMsg_ = true; // a refusal is an answer too
}

// Both flags go together: if sentMsg_ stayed set, the next run's commands wouldn't be reported.
void ConsoleController::Reset() {
    useGM_ = false;
    sentMsg_ = false;
}

// --- commands

namespace {

float Number(ConsoleController::Arguments arguments, size_t index) {
    const float* number = index < arguments.size() ? arguments[index].As<float>() : nullptr;
    // Covers a missing argument as well as one of another type. Indexes start at 0 but the message
    // counts from 1, so a missing index 1 is reported as parameter 2.
    if (!number) throw ArgumentException(Format("第{0}个参数应为数字", index + 1));
    return *number;
}
int32_t WholeNumber(ConsoleController::Arguments arguments, size_t index) {
    return FP(Number(arguments, index)).ToInt();
}

// The variable exists so that its initializer runs during static initialization and adds these
// commands to the list that Find searches. They are static members of the controller, so they are
// registered by address here.
[[maybe_unused]] const bool hasTuningCommands = [] {
    const DeveloperCommand commands[] = {{"pagingSensitive", &ConsoleController::OnSetPagingSensitive},
                                         {"pagingDuration", &ConsoleController::OnSetPagingDuration},
                                         {"pageViewDragFeel", &ConsoleController::OnPageViewDragFeel},
                                         {"customScrollSensitive", &ConsoleController::OnCustomScrollSensitive},
                                         {"scrollDampingRate", &ConsoleController::OnSetScrollDampingRate},
                                         {"easeType", &ConsoleController::OnSetEaseType}};
    auto& all = DeveloperCommand::All();
    all.insert(all.end(), std::begin(commands), std::end(commands));
    return true;
}();

} // namespace

void ConsoleController::OnSetPagingSensitive(Arguments opParams, Tips& error) {
    const float value = Number(opParams, 0);
    // Both ends are valid. As in the other setters, the check returns before anything is stored.
    if (value < 0 || value > 1) return error.push_back("翻页灵敏度控制在0~1中");
    UIFeelConfig::PagingSensitive() = value;
}

void ConsoleController::OnSetPagingDuration(Arguments opParams, Tips& error) {
    const float value = Number(opParams, 0);
    if (value <= 0) return error.push_back("翻页时间需要大于0");
    UIFeelConfig::PagingDuration() = value;
}

void ConsoleController::OnPageViewDragFeel(Arguments opParams, Tips& error) {
    const float quickDrag = Number(opParams, 0);
    // Both numbers are read and checked before either is stored, so a bad second one can't leave
    // the settings half changed. The scroll sensitivities below work the same way.
    const float slowMove = Number(opParams, 1);
    if (quickDrag <= 0) return error.push_back("快速滑动时限设置需要大于0");
    // Both ends are excluded here, unlike the paging sensitivity: 0 and 1 are refused, 0.5 is
    // accepted.
    if (slowMove <= 0 || slowMove >= 1) return error.push_back("慢速移动占比需要限制在0~1");
    UIFeelConfig::PageQuickDragThreshold() = quickDrag;
    UIFeelConfig::PageSlowMoveTolerance() = slowMove;
}

void ConsoleController::OnCustomScrollSensitive(Arguments opParams, Tips& error) {
    const int32_t horizontal = WholeNumber(opParams, 0);
    const int32_t vertical = WholeNumber(opParams, 1);
    if (horizontal < 0) return error.push_back("横轴灵敏度需要大于0");
    if (vertical < 0) return error.push_back("竖轴灵敏度需要大于0");
    UIFeelConfig::HCustomScrollSensitive() = static_cast<float>(horizontal);
    UIFeelConfig::VCustomScrollSensitive() = static_cast<float>(vertical);
}

void ConsoleController::OnSetScrollDampingRate(Arguments opParams, Tips& error) {
    const int32_t rate = WholeNumber(opParams, 0);
    // The rate is already a whole number, so 1 is the smallest accepted.
    if (rate < 1) return error.push_back("滑动阻尼系数需要大于0");
    UIFeelConfig::ScrollDampingRate() = static_cast<float>(rate);
}

void ConsoleController::OnSetEaseType(Arguments opParams, Tips& error) {
    const int32_t type = WholeNumber(opParams, 0);
    // Valid types are 1 to 5, both included.
    if (type < 1 || type > 5) return error.push_back("缓动类型只有1~5类");
    UIFeelConfig::EaseType = type;
}

void ConsoleController::OnSaveSkillData() {
    // Throws before any file is read if there is no run of one's own to change.
    RequireOwnRun();
    const auto load = [](std::string_view name) {
        auto file = ResLoaderManager::Instance().LoadConfigSync<battle::BattleTables>(name);
        if (!file) throw IOException(std::string(name) + " is missing");
        return std::move(*file);
    };
    // The other two tables are loaded as arguments of the call below. If one of the three files is
    // missing, the exception comes before SetSkillConfigs is entered, and the tables in use stay
    // in place.
    battle::BattleTables skills = load("Battle/SkillDataTable");
    battle::ConfigManager::Instance().SetSkillConfigs(std::move(skills.skills), std::move(skills.effects),
                                                      load("Battle/BuffDataTable").buffs,
                                                      load("Battle/DisplayTable").displays);
    battle::GameCoreDebug::RebindAllAnimEvents();
    // Set here too, because this method is public and can be called without passing through
    // HandleCommand.
    useGM_ = true;
}

namespace {

DEVELOPER_COMMAND(reloadSkills) {
    ConsoleController::Instance().OnSaveSkillData();
}

DEVELOPER_COMMAND(getCurrentLevel) {
    const int32_t id = AdventureController::Instance().MaxUnlockedLevelID();
    const auto level = config::DataTableManager::Instance().ConfigData()->GetLevelByID(id);
    // A level that isn't in the tables leaves the name empty; the id is shown either way.
    tips.push_back(Format("当前关卡进度：{0} ( {1} )", id, level ? LocalizedStr(level->NameText) : ""));
}

DEVELOPER_COMMAND(completeAllLevelDpTasks) {
    // Outside a run of one's own this throws, so the event isn't triggered and Execute shows the
    // reason.
    ConsoleController::RequireOwnRun();
    EventDispatcher::TriggerEvent(EventDef::GM_CompleteAllLevelDpTasks);
    tips.push_back("已完成当前关卡的所有DP任务，不包含非关卡配置的DP");
}

} // namespace

} // namespace client
