// Detects endless recursion: counts the calls within a logic frame and logs an error once the limit is reached. The
// guarded code continues.
//
//   LoopCheckerManager::Instance().UpdateCount("BuffTrigger", this, 100, buff->Name());
#pragma once

#include "base/OrderedMap.h"
#include "engine/core/Singleton.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

class LoopChecker {
public:
    LoopChecker() = default;
    LoopChecker(std::string moduleName, int32_t maxCount) : moduleName_(std::move(moduleName)), maxCount_(maxCount) {}

    // The first call of a frame only starts the count.
    void UpdateCount(std::string_view extraInfo);

private:
    std::string moduleName_;
    int32_t maxCount_ = 0;
    int32_t count_ = 0;
    int64_t lastFrame_ = 0;
};

class LoopCheckerManager final : public Singleton<LoopCheckerManager> {
public:
    // Calls are counted per instance; null is an instance of its own. The limit of the first call applies.
    void UpdateCount(const std::string& moduleName, const void* instance, int32_t maxCount, std::string_view extraInfo);
    void Clear() { checkers_.Clear(); }

private:
    base::OrderedMap<std::string, base::OrderedMap<const void*, LoopChecker>> checkers_;
};

} // namespace engine
