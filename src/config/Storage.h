// Memory that records and lists are laid into one after the other, and that goes all at once. It starts as zeros, which
// are the defaults of every record.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

namespace config {

class Storage {
public:
    // Data from outside can't claim more than `limit` bytes: that throws FormatException.
    explicit Storage(size_t limit) : left_(limit) {}

    void* Take(size_t size, size_t alignment);
    // Room for the elements of a List, behind their count.
    void* TakeList(size_t count, size_t size, size_t alignment);

private:
    struct Free {
        void operator()(void* memory) const;
    };

    std::byte* NewBlock(size_t size);

    std::vector<std::unique_ptr<std::byte, Free>> blocks_;
    std::byte* at_ = nullptr;
    size_t room_ = 0; // behind at_
    size_t blockSize_ = 1024;
    size_t left_;
};

} // namespace config
