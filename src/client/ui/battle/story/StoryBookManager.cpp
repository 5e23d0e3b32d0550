/*
 * Filters a room's two comic names by what GuideController has recorded as played, and answers a
 * play request with the callback alone.
 */
#include "client/ui/battle/story/StoryBookManager.h"

#include "base/EngineLog.h"
#include "client/features/progress/guide/GuideController.h"

namespace client {

namespace {

bool IsNewComic(std::string_view name) {
    return !name.empty() && !GuideController::Instance().HasPlayedComic(name);
}

} // namespace

void StoryBookManager::LoadStory(std::string_view openingStory, std::string_view endStory) {
    // The names are checked separately, so a new opening can stand beside an end kept from before.
    if (IsNewComic(openingStory)) openingStory_ = openingStory;
    if (IsNewComic(endStory)) endStory_ = endStory;
}

void StoryBookManager::PlayStoryBook(std::string_view name, const Action& onFinish) {
    if (!name.empty()) EngineLog::Error("漫画功能未开启");
    if (onFinish) onFinish();
}

} // namespace client
