// Shows how long an activity, or one of its modules, still runs. Its owner refreshes it.
#pragma once

#include "client/ui/common/ComponentDecorator.h"

namespace platform::ui {
class TextField;
}

namespace client {

class ActivityModuleBase;
class ScheduleActivityBase;

class TimeDecorator : public ComponentDecorator {
public:
    // A quest module shows the time to its next refresh if that comes before its end.
    void RfsTime(const ActivityModuleBase& module);
    void RfsTime(const ScheduleActivityBase& activity);

protected:
    void OnInitializeComponent() override;

private:
    void ShowRunning(const std::string& time);

    Maybe<ui::TextField> time_;
    Maybe<ui::TextField> timeAfter_;
    Maybe<ui::Controller> end_;
    Maybe<ui::Controller> eternal_;
};

} // namespace client
