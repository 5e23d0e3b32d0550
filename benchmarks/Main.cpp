#include "benchmarks/Bench.h"

#include <cstdio>
#include <cstdlib>
#include <new>
#include <string_view>
#include <vector>

namespace {

struct Bench {
    const char* name;
    const char* unit;
    bench::Measure measure;
};

std::vector<Bench>& All() {
    static std::vector<Bench> all;
    return all;
}

thread_local size_t allocations = 0;

} // namespace

void* operator new(size_t size) {
    allocations++;
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}

namespace bench {

size_t Allocations() {
    return allocations;
}

bool Register(const char* name, const char* unit, Measure measure) {
    All().push_back({name, unit, measure});
    return true;
}

} // namespace bench

int main(int argc, char** argv) {
    for (const Bench& one : All()) {
        bool isWanted = argc == 1;
        for (int i = 1; i < argc; i++) isWanted |= std::string_view(one.name).starts_with(argv[i]);
        if (!isWanted) continue;
        std::printf("%s %.4g %s\n", one.name, one.measure(), one.unit);
        std::fflush(stdout);
    }
}
