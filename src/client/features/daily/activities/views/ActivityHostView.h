// The base of the windows that show one activity at a time. A refresh of the activities redraws them.
#pragma once

#include "client/features/daily/activities/views/ActivityHost.h"
#include "client/ui/common/FGUIBase.h"

namespace client {

class ActivityHostView : public FGUIBase {
public:
    // The content may keep the window open, for example while a prize is being drawn.
    bool OnEscapeButtonDown() override;

protected:
    virtual void Refresh() = 0;
    void OnCmd(const ViewCmd& cmd) override;

    // Of the window's component.
    ui::Loader& WndLoader() const;

    ActivityHost host_{*this};
};

} // namespace client
