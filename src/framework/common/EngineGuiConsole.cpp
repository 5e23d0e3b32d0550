/*
 * Collects log messages and draws them in an ImGui window with one tab per kind. A listener on the
 * engine's log puts each message into a locked inbox, on whichever thread logged it. OnUpdate
 * moves the inbox into the lists and watches for the touch gesture, and OnGui draws the lists,
 * which have no lock of their own.
 */
#include "framework/common/EngineGuiConsole.h"

#include "platform/gui/Gui.h"
#include "platform/input/Input.h"
#include "platform/screen/Screen.h"
#include "platform/time/Time.h"

#include <imgui/imgui.h>

#include <mutex>
#include <vector>

namespace framework {

using base::LogKind;

namespace {

// Indexed by LogKind, so the order must match the values of that enumeration.
constexpr const char* KindNames[EngineGuiConsole::Kinds] = {"Error", "Assert", "Warning", "Log", "Exception"};
constexpr float HoldSeconds = 2;
constexpr platform::Vector2 Edge{16, 36};
constexpr float ReadableWidth = 480; // screen width at which the font has its normal size

base::WeakRef<EngineGuiConsole>& Last() {
    static base::WeakRef<EngineGuiConsole> last;
    return last;
}

bool HasStack(LogKind kind) {
    return kind == LogKind::Error || kind == LogKind::Warning || kind == LogKind::Exception;
}

} // namespace

// Owned by both the console and the listener, so a message that arrives while the console is being
// destroyed still finds a live mutex.
struct EngineGuiConsole::Inbox {
    struct Message {
        LogKind kind;
        std::string text;
        std::string stack;
    };
    std::mutex mutex;
    std::vector<Message> messages;
};

base::Maybe<EngineGuiConsole> EngineGuiConsole::Instance() {
    return Last().Get();
}

void EngineGuiConsole::OnCreate() {
    Last() = this;
    inbox_ = std::make_shared<Inbox>();
    listening_ =
        base::EngineLog::Listen([inbox = inbox_](const std::string& message, const std::string& stack, LogKind kind) {
            const std::lock_guard lock(inbox->mutex);
            inbox->messages.push_back({kind, message, stack});
        });
}

void EngineGuiConsole::OnDestroy() {
    base::EngineLog::Unlisten(listening_);
}

void EngineGuiConsole::OnUpdate() {
    Collect();
    Toggle();
}

void EngineGuiConsole::Collect() {
    std::vector<Inbox::Message> messages;
    {
        const std::lock_guard lock(inbox_->mutex);
        // Swapping keeps the lock short, so threads that log hardly wait.
        messages.swap(inbox_->messages);
    }
    for (Inbox::Message& message : messages) {
        auto& lines = logList_[static_cast<size_t>(message.kind)];
        while (lines.size() >= MAX_LOG) lines.pop_front();
        // Room was made for one line, but a stack adds a second, so a list can reach 101.
        lines.push_back(std::move(message.text));
        if (HasStack(message.kind) && !message.stack.empty()) lines.push_back(std::move(message.stack));
        hasNews_[static_cast<size_t>(message.kind)] = true;
    }
}

void EngineGuiConsole::Toggle() {
    const double now = platform::Time::UnscaledNow();
    // Lifting a finger restarts the count. Fingers that stay down after a toggle need about four
    // seconds for the next: two of cool-down, then two of holding.
    if (platform::Input::Touches().size() < 3 || now - coolDown_ <= HoldSeconds) {
        startTimer_ = 0;
        return;
    }
    startTimer_ += platform::Time::UnscaledDelta();
    if (startTimer_ <= HoldSeconds) return;
    Visible = !Visible;
    coolDown_ = now;
    startTimer_ = 0;
}

void EngineGuiConsole::OnGui() {
    if (!Visible) return;
    const platform::Vector2 size = platform::Screen::Size() - Edge * 2;
    // A window 960 wide doubles the letters; below 480 they keep their normal size.
    const platform::Gui::LetterSize letters(ImGui::GetFontSize() * std::max(1.0f, size.x / ReadableWidth));
    ImGui::SetNextWindowPos({Edge.x, Edge.y});
    ImGui::SetNextWindowSize({size.x, size.y});
    if (ImGui::Begin("EngineGuiConsole", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove) &&
        ImGui::BeginTabBar("kinds")) {
        for (size_t kind = 0; kind < Kinds; kind++) {
            const bool isFirst = kind == static_cast<size_t>(LogKind::Log) && ImGui::IsWindowAppearing();
            if (!ImGui::BeginTabItem(KindNames[kind], nullptr, isFirst ? ImGuiTabItemFlags_SetSelected : 0)) continue;
            ImGui::BeginChild("lines");
            // Passed as an argument because a log line may itself contain percent signs.
            for (const std::string& line : logList_[kind]) ImGui::TextWrapped("%s", line.c_str());
            // Clears the flag only for the tab being drawn, so another kind scrolls to its newest
            // line once it is opened.
            if (std::exchange(hasNews_[kind], false)) ImGui::SetScrollHereY(1);
            ImGui::EndChild();
            ImGui::EndTabItem();
        }
        if (DrawMoreTabs) DrawMoreTabs();
        ImGui::EndTabBar();
    }
    // ImGui needs End even after Begin returned false, unlike EndTabBar and EndTabItem.
    ImGui::End();
}

} // namespace framework
