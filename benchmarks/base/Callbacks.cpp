#include "base/Multicast.h"
#include "benchmarks/Bench.h"

BENCH("multicast_10_ns", "ns") {
    struct Listener : base::Object {
        int total = 0;
        void OnHit(int damage) { total += damage; }
    };
    const auto listener = base::Make<Listener>();
    base::Multicast<int> hit;
    for (int i = 0; i < 10; i++) hit.Add(base::Bind<&Listener::OnHit>(listener.Get()));
    return bench::Fastest(20,
                          [&] {
                              for (int i = 0; i < 1000; i++) hit.Raise(i);
                          }) *
           1e6;
}
