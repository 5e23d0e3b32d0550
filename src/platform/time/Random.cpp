/*
 * Draws from one shared engine, so a given seed fixes the sequence across both Range overloads
 * together.
 */
#include "platform/time/Random.h"

#include "platform/Application.h"

#include <random>

namespace platform {

namespace {
struct Generator {
    Generator() {
        const uint64_t seed = Application::Current().Options().seed;
        // Without a seed, runs with a window differ, and runs without one repeat.
        engine.seed(seed != 0 ? seed : Application::Current().Options().hasWindow ? std::random_device()() : 1);
    }
    std::mt19937_64 engine;
};
} // namespace

int Random::Range(int from, int below) {
    if (below <= from) return from;
    // Widened first, since the distance between two ints can exceed an int.
    const auto count = static_cast<uint64_t>(static_cast<int64_t>(below) - from);
    return static_cast<int>(from + static_cast<int64_t>(Application::Service<Generator>().engine() % count));
}

float Random::Range(float from, float to) {
    // The top 53 bits fit a double exactly. The share can reach 1, so `to` itself is possible.
    const auto share =
        static_cast<double>(Application::Service<Generator>().engine() >> 11) / static_cast<double>((1ull << 53) - 1);
    return static_cast<float>(from + (static_cast<double>(to) - from) * share);
}

void Random::Seed(unsigned long long seed) {
    Application::Service<Generator>().engine.seed(seed);
}

} // namespace platform
