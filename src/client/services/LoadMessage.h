// The message from a start-up stage to the pre-loading view: the progress and a line of text.
//
//   message_.Set(config::ProgressStep::Downloading, 60, 2.5f, size);      the bar goes there within 2.5 seconds
//   LoadMessage::ProgressVisible(false, true);
#pragma once

#include "client/services/ServiceEvents.h"
#include "config/GameDefEnumExtension.h"
#include "config/enums/ProgressStep.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>
#include <string>

namespace client {

class LoadMessage {
public:
    config::ProgressStep Step{};
    int32_t TargetProgress = 0; // 0 to 100
    float Duration = 0;         // seconds
    std::string Tips;           // if empty, the previous text stays

    template <class... Args>
    void Set(config::ProgressStep step, int32_t targetProgress, float duration, const Args&... args) {
        Step = step;
        TargetProgress = targetProgress;
        Duration = duration;
        const config::I18n text = config::GameDefEnumExtension::Text(step);
        if (text.ID > 0) Tips = framework::LocalizedFormatStr(text, args...);
        Send();
    }
    // Moves the bar at the given percent per second. Returns how long that takes.
    template <class... Args>
    float MoveTo(config::ProgressStep step, int32_t targetProgress, float speed, const Args&... args) {
        const float duration = std::max(0.0f, static_cast<float>(targetProgress - TargetProgress) / speed);
        Set(step, targetProgress, duration, args...);
        return duration;
    }
    void Send() { framework::EventDispatcher::TriggerEvent(framework::EventDef::UpdateMsg, this); }

    static void ProgressVisible(bool progressVisible, bool tipsVisible) {
        framework::EventDispatcher::TriggerEvent(framework::EventDef::ProgressAndTipsVisible, progressVisible,
                                                 tipsVisible);
    }
};

} // namespace client
