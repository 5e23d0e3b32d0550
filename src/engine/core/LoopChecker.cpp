/*
 * Counts calls per module name and instance within one frame and logs an error at the limit. The
 * manager creates a counter on the first call for an instance and leaves the counting to it.
 */
#include "engine/core/LoopChecker.h"

#include "base/Context.h"
#include "base/Logger.h"

namespace engine {

void LoopChecker::UpdateCount(std::string_view extraInfo) {
    const int32_t frame = base::Context::Current().frameCount;
    if (frame != lastFrame_) {
        // This call isn't counted, so with a limit of 100 the 101st call of the frame is the first
        // to log.
        count_ = 0;
        lastFrame_ = frame;
        return;
    }
    count_++;
    if (count_ < maxCount_ || !base::Logger::Inst) return;
    GAME_ERROR("LoopChecker detected calls out of the range: {0}/{1} in the [{2}]. extraInfo:{3}", count_, maxCount_,
               moduleName_, extraInfo.empty() ? "none" : extraInfo);
}

void LoopCheckerManager::UpdateCount(const std::string& moduleName, const void* instance, int32_t maxCount,
                                     std::string_view extraInfo) {
    auto& ofModule = checkers_[moduleName];
    LoopChecker* checker = ofModule.Find(instance);
    if (!checker) checker = &ofModule.Add(instance, LoopChecker(moduleName, maxCount));
    checker->UpdateCount(extraInfo);
}

} // namespace engine
