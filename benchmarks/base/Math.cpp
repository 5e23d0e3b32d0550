#include "base/math/FPQuaternion.h"
#include "benchmarks/Bench.h"

#include <vector>

namespace {

using base::FP;

// Nanoseconds per call, where each call depends on the previous result.
template <class F>
double Chained(F&& call) {
    constexpr int Calls = 1000;
    return bench::Fastest(50,
                          [&] {
                              FP x = 1.25;
                              for (int i = 0; i < Calls; i++) x = call(x);
                              bench::Keep(x);
                          }) *
           1e9 / Calls;
}

const FP factor = 1.0000123;

} // namespace

BENCH("fp_mul_ns", "ns") {
    return Chained([](FP x) { return x * factor; });
}
BENCH("fp_div_ns", "ns") {
    return Chained([](FP x) { return x / factor; });
}
BENCH("fp_sqrt_ns", "ns") {
    return Chained([](FP x) { return base::Sqrt(x) + 1; });
}
BENCH("fp_sin_ns", "ns") {
    return Chained([](FP x) { return base::Sin(x) + 1; });
}
BENCH("fp_atan2_ns", "ns") {
    return Chained([](FP x) { return base::Atan2(x, factor) + 1; });
}
BENCH("fp_normalize_ns", "ns") {
    return Chained([](FP x) { return base::FPVector2(x, factor).Normalized().x + 1; });
}
