// Shows the engine's log on the device. Holding three fingers on the screen for two seconds toggles it.
#pragma once

#include "base/Delegate.h"
#include "base/EngineLog.h"
#include "platform/scene/Behaviour.h"

#include <array>
#include <deque>
#include <memory>
#include <string>

namespace framework {

class EngineGuiConsole final : public platform::Behaviour {
public:
    static constexpr size_t MAX_LOG = 100;
    static constexpr size_t Kinds = 5;

    // The most recently created console.
    static base::Maybe<EngineGuiConsole> Instance();

    bool Visible = false;
    // Draws further tabs beside the log's.
    base::Action DrawMoreTabs;
    // The last messages of a kind, with the stacks of failures.
    const std::deque<std::string>& Lines(base::LogKind kind) const { return logList_[static_cast<size_t>(kind)]; }

private:
    struct Inbox;

    void OnCreate() override;
    void OnDestroy() override;
    void OnUpdate() override;
    void OnGui() override;
    void Collect();
    void Toggle();

    std::shared_ptr<Inbox> inbox_; // messages come from any thread
    int listening_ = 0;
    std::array<std::deque<std::string>, Kinds> logList_;
    std::array<bool, Kinds> hasNews_{};
    float startTimer_ = 0;
    double coolDown_ = 0;
};

} // namespace framework
