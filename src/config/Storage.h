// An arena for records and lists, freed as a whole. The memory is zeroed, which is the default value of every record.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

namespace config {

class Storage {
public:
    // Throws FormatException once `limit` bytes are exceeded, which limits what external data can allocate.
    explicit Storage(size_t limit) : left_(limit) {}

    void* Take(size_t size, size_t alignment);
    // Allocates the elements of a List, preceded by their count.
    void* TakeList(size_t count, size_t size, size_t alignment);

private:
    struct Free {
        void operator()(void* memory) const;
    };

    std::byte* NewBlock(size_t size);

    std::vector<std::unique_ptr<std::byte, Free>> blocks_;
    std::byte* at_ = nullptr;
    size_t room_ = 0; // bytes left behind at_
    size_t blockSize_ = 1024;
    size_t left_;
};

} // namespace config
