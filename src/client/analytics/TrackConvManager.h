// Reports the start-up funnel: each step from the launch to the end of the opening video, once per installation.
#pragma once

#include "base/OwnerScope.h"
#include "engine/core/Singleton.h"
#include "framework/event/Event.h"

#include <initializer_list>
#include <string>
#include <string_view>

namespace client {

class TrackConvManager final : public engine::Singleton<TrackConvManager, engine::InClient> {
public:
    void OnStartGame();

private:
    using Mark = void (*)();

    void OnInitialize() override;
    template <class... Args, class Track>
    void AddStep(const framework::Event<Args...>& event, std::string_view title, Track track,
                 std::initializer_list<Mark> marks = {});
    void OnResUpdateProgress(float progress, bool isUpdateRes);
    void LogStep(std::string_view title, const std::string& details = {});

    int32_t order_ = 0; // of the last step in the log
    base::OwnerScope scope_;
};

} // namespace client
