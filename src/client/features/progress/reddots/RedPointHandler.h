// Keeps red dots up to date. A feature describes its handler in one of its own source files:
//
//   RED_POINT_HANDLER(QuestGuidePointHandler) {
//       handler.Dot(RPath::Quest, [] { return QuestGuideController::Instance().HasReward(); })
//           .On(EventDef::OnQuestGuideUpdate);
//   }
//
// The path is a constant of framework/reddot/RPath.h, and the button follows it with BindRedDot. Every check runs once
// after the description, in its own mode, and again on each of its events. A check that throws is logged and runs again
// at its next event.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/services/FrameBatch.h"
#include "framework/event/EventDispatcher.h"

#include <memory>
#include <string_view>
#include <vector>

namespace client {

struct LockGate;

enum class Recheck {
    AtOnce,
    LateUpdate, // once in the frame's late update
    EndOfFrame, // once after everything else in the frame
};

class RedPointCheck {
public:
    RedPointCheck(Action evaluate, Recheck mode) : evaluate_(std::move(evaluate)), mode_(mode) {}

    template <class... Args>
    RedPointCheck& On(const Event<Args...>& event) {
        return On(event, [](const auto&...) { return true; });
    }
    // Only when `filter` accepts the event's arguments.
    template <class... Args, class Filter>
    RedPointCheck& On(const Event<Args...>& event, Filter filter) {
        scope_.Add(EventDispatcher::Listen(event, scope_.Guard([this, filter](Args... args) {
            if (filter(args...)) Request();
        })));
        return *this;
    }
    RedPointCheck& OnCommand(const framework::ViewCmdEvent& viewCommand);
    // A log line for each request that a pending check already covers.
    RedPointCheck& LogDropped(std::string_view text);

    void Request();

private:
    void Evaluate();
    Task<> EvaluateAtEndOfFrame();

    const Action evaluate_;
    const Recheck mode_;
    std::string_view droppedLog_;
    bool isPending_ = false;
    FrameBatch lateUpdate_{Bind<&RedPointCheck::Evaluate>(this)};
    OwnerScope scope_;
};

class RedPointHandler {
public:
    using Description = void (*)(RedPointHandler& handler);

    // The dot is on while `question` answers true. `path` must outlive the handler, as those of RPath do.
    RedPointCheck& Dot(std::string_view path, Delegate<bool()> question, Recheck mode = Recheck::AtOnce);
    // For a check that writes several paths through RedPointController.
    RedPointCheck& Check(Action evaluate, Recheck mode = Recheck::AtOnce);
    // Hides the path, and keeps it from lighting its parent, until the gate opens.
    void LockUntil(std::string_view path, const LockGate& gate);

    void OnInitialize(Description describe);

private:
    std::vector<std::unique_ptr<RedPointCheck>> checks_;
    OwnerScope scope_;
};

bool RegisterRedPointHandler(std::string_view name, RedPointHandler::Description describe);

} // namespace client

#define RED_POINT_HANDLER(name) \
    static void Describe##name(client::RedPointHandler& handler); \
    [[maybe_unused]] static const bool name##_is_registered = client::RegisterRedPointHandler(#name, &Describe##name); \
    static void Describe##name([[maybe_unused]] client::RedPointHandler& handler)
