/*
 * Collects a clear function from each pool on its first use, so ClearAllPool needs no item types.
 */
#include "framework/common/SimplePool.h"

namespace framework {

namespace {
std::vector<void (*)()>& Pools() {
    static std::vector<void (*)()> pools;
    return pools;
}
} // namespace

void SimplePoolHelper::Add(void (*clear)()) {
    Pools().push_back(clear);
}

void SimplePoolHelper::ClearAllPool() {
    // By index, because clearing may register another pool and reallocate the list.
    for (size_t i = 0; i < Pools().size(); i++) Pools()[i]();
}

} // namespace framework
