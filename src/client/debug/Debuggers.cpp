/*
 * Draws panels and gizmos that show the state of the battle core, its shared memory and the
 * process's threads. Each console command toggles one debugger by creating or releasing its single
 * instance, and those with a panel add themselves to IMGUIManager on creation and leave it on
 * release. Their DrawIMGUI gathers the values anew at each call and prints them as one text, so
 * nothing is cached between frames. ReleaseDebuggers drops all of them at once.
 */
#include "client/debug/Debuggers.h"

#include "base/ParseNumber.h"
#include "base/Split.h"
#include "battle/shell/GameCoreDebug.h"
#include "client/debug/DeveloperCommands.h"
#include "client/debug/GizmosUtils.h"
#include "engine/containers/SharedList.h"
#include "engine/navigation/AStar.h"
#include "engine/navigation/GridMap2D.h"
#include "engine/physics/PhysicsGraph.h"
#include "network/NetManager.h"

#include <imgui/imgui.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace client {

namespace {

void ShowText(const std::string& text) {
    // The text is passed as a range and not as a format, so a percent sign in it is printed as it
    // stands.
    ImGui::TextUnformatted(text.data(), text.data() + text.size());
}

// An ImGui window that grows with its content. `top` is its place on the reference screen.
class Panel {
public:
    Panel(const char* title, float top) {
        const float unit = IMGUIManager::Instance().Unit();
        // The position counts only the first time the window is used, so a window that was dragged
        // stays where it was put.
        ImGui::SetNextWindowPos({40 * unit, top * unit}, ImGuiCond_FirstUseEver);
        ImGui::Begin(title, nullptr, ImGuiWindowFlags_AlwaysAutoResize);
    }
    // ImGui wants an End for each Begin, even for a collapsed window; the destructor pairs them on
    // every way out.
    ~Panel() { ImGui::End(); }
    Panel(const Panel&) = delete;
};

} // namespace

// --- buffs

void BuffDebugger::OnUninitialize() {
    // The manager may already be gone when this debugger is released.
    if (IMGUIManager::HasInstance()) IMGUIManager::Instance().Remove(this);
}

std::vector<int32_t> BuffDebugger::ParseFilters(std::string_view text) {
    std::vector<int32_t> filters;
    // "12|x|7" gives 12 and 7.
    for (const std::string_view part : Split(text, "|"))
        if (const auto id = ParseNumber<int32_t>(part)) filters.push_back(*id);
    return filters;
}

void BuffDebugger::DrawIMGUI() {
    const Panel panel("玩家拥有BUFF", 200);
    // ImGui hides a label from "##" on and uses it only as an id. The buffer holds 63 bytes and
    // the terminator.
    ImGui::InputText("##filter", enteredText_, sizeof enteredText_);
    ImGui::RadioButton("精简", &selectedIndex_, 0);
    ImGui::SameLine();
    ImGui::RadioButton("详细", &selectedIndex_, 1);
    std::string text;
    // Index 0, the first radio button, asks for the brief form.
    battle::GameCoreDebug::GetBuffDebugString(text, ParseFilters(enteredText_), selectedIndex_ == 0);
    ShowText(text);
}

// --- bodies

void QuadTreeDebugger::DrawIMGUI() {
    if (!engine::PhysicsGraph::HasInstance()) return;
    int32_t staticCount = 0;
    int32_t dynamicCount = 0;
    engine::PhysicsGraph::Instance().Bodies().ForEach([&](const engine::Body* body) {
        // Each cast adds 1 or 0, so a body of neither kind is left out of both numbers.
        staticCount += dynamic_cast<const engine::StaticBody*>(body) != nullptr;
        dynamicCount += dynamic_cast<const engine::DynamicBody*>(body) != nullptr;
    });
    const Panel panel("QuadTree", 600);
    ShowText(Format("staticObjCount:{0}\ndynamicObjCount:{1}", staticCount, dynamicCount));
}

void QuadTreeDebugger::OnGui() {
    if (engine::PhysicsGraph::HasInstance()) GizmosUtils::DrawNode(&engine::PhysicsGraph::Instance().Bodies().Root());
}

// --- skills

void SkillDebugger::OnGui() {
    battle::GameCoreDebug::ForeachAllElementsInGraph([](const std::variant<engine::Obb2D, engine::Circle>& shape) {
        // The variant holds one of two shapes, so whatever is not a box is a circle. Both are
        // drawn filled.
        if (const auto* box = std::get_if<engine::Obb2D>(&shape))
            GizmosUtils::DrawObb(*box, GizmosUtils::Red, false);
        else
            GizmosUtils::DrawCircle(std::get<engine::Circle>(shape), GizmosUtils::Red, false);
    });
}

// --- memory

void SharedMemoryDebugger::DrawIMGUI() {
    std::string text;
    const auto add = [&text](std::string_view name, void (*describe)(std::string&)) {
        text.append(name) += "\n";
        describe(text);
        text += "------------------------------\n";
    };
    add("TSVector2", &engine::SharedMemoryDebugInfo::GetDebugInfo<FPVector2>);
    add("IPoint", &engine::SharedMemoryDebugInfo::GetDebugInfo<engine::IPoint>);
    add("CellCoordinate", &engine::SharedMemoryDebugInfo::GetDebugInfo<engine::CellCoordinate>);
    const Panel panel("SharedMemory", 800);
    ShowText(text);
}

// --- threads

namespace {

// The kernel's list: "12 (worker) S ..." for each thread.
std::string DescribeThreads() {
    std::string text;
    std::error_code error;
    // With the error code, a folder that can't be opened gives an empty loop instead of an
    // exception, and so an empty text.
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task", error)) {
        std::ifstream file(thread.path() / "stat");
        std::string line;
        // A thread can end between the listing and the reading; it is then skipped.
        if (!std::getline(file, line)) continue;
        // A thread's name may itself hold spaces and brackets, so it runs from the first "(" to
        // the last ")". In "12 (a) b) S" these are at 3 and 8, which gives the name "a) b" and the
        // state at 10.
        const size_t from = line.find('(');
        const size_t to = line.rfind(')');
        // The state stands two places after the bracket, so a line cut short before it is skipped.
        if (from == std::string::npos || to == std::string::npos || to + 2 >= line.size()) continue;
        const char state = line[to + 2];
        // Z is a zombie and X a dead thread; all other states count as alive.
        text += Format("ID:{0} Name:{1} \n   State:{2} IsAlive:{3}\n", thread.path().filename().string(),
                       line.substr(from + 1, to - from - 1), std::string_view(&line[to + 2], 1),
                       state != 'Z' && state != 'X');
    }
    return text;
}

} // namespace

void ThreadDebugger::DrawIMGUI() {
    const Panel panel("Threads", 1400);
    if (ImGui::Button(open_ ? "关闭" : "打开")) open_ = !open_;
    // The kernel's files are read at each draw, but only while the list is open.
    if (open_) ShowText(DescribeThreads() + network::NetManager::GetDebugInfo());
}

// --- commands

namespace {

// The existence of the instance is the on/off state; no other flag is kept.
template <class T>
void Toggle() {
    if (T::HasInstance())
        T::Release();
    else
        T::CreateInstance();
}

DEVELOPER_COMMAND(buffDebugger) {
    Toggle<BuffDebugger>();
}
DEVELOPER_COMMAND(quadTreeDebugger) {
    Toggle<QuadTreeDebugger>();
}
DEVELOPER_COMMAND(sharedMemoryDebugger) {
    Toggle<SharedMemoryDebugger>();
}
DEVELOPER_COMMAND(skillDebugger) {
    Toggle<SkillDebugger>();
}
DEVELOPER_COMMAND(threadDebugger) {
    Toggle<ThreadDebugger>();
}

} // namespace

// A debugger added above must be released here too, since CloseTools relies on this to end them
// all.
void ReleaseDebuggers() {
    BuffDebugger::Release();
    QuadTreeDebugger::Release();
    SharedMemoryDebugger::Release();
    SkillDebugger::Release();
    ThreadDebugger::Release();
}

} // namespace client
