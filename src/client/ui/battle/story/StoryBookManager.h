// Keeps the comics that the current room names for its start and its end. Comics are switched off: a request logs an
// error and finishes at once.
#pragma once

#include "base/Delegate.h"
#include "client/Names.h"
#include "engine/core/Singleton.h"

#include <string>
#include <string_view>

namespace client {

class StoryBookManager final : public engine::Singleton<StoryBookManager, engine::InClient> {
public:
    // An empty name, or that of a comic which the player has seen, keeps the earlier one.
    void LoadStory(std::string_view openingStory, std::string_view endStory);
    bool HasOpeningStory() const { return !openingStory_.empty(); }
    bool HasEndStory() const { return !endStory_.empty(); }

    // A comic is requested once. onFinish is always called, also without a comic.
    void PlayOpeningStory(const Action& onFinish = {}) { PlayStoryBook(std::exchange(openingStory_, {}), onFinish); }
    void PlayEndStory(const Action& onFinish = {}) { PlayStoryBook(std::exchange(endStory_, {}), onFinish); }

private:
    static void PlayStoryBook(std::string_view name, const Action& onFinish);

    std::string openingStory_;
    std::string endStory_;
};

} // namespace client
