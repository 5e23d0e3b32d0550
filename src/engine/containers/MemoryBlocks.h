// A first-fit allocator for ranges of a linear address space.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace engine {

class MemoryBlocks {
public:
    static constexpr int32_t None = -1;

    explicit MemoryBlocks(int32_t length) { Append(length); }

    int32_t Length() const { return length_; }
    int32_t FreeLength() const;
    int32_t FreeCount() const { return static_cast<int32_t>(free_.size()); }

    // Returns the start of the allocated range, or None.
    int32_t Allocate(int32_t length) { return Allocate(length, 0); }
    // Allocates the range directly behind a container, if there is enough room to double its capacity.
    bool Extend(int32_t baseAddress, int32_t capacity, int32_t count);
    void Free(int32_t baseAddress, int32_t length);
    // Grows the space by a multiple of its length, so that a range of `length` fits at its end.
    void Grow(int32_t length);

private:
    struct Block {
        int32_t start;
        int32_t length;
        int32_t End() const { return start + length; }
    };

    void Append(int32_t length);
    int32_t Allocate(int32_t length, size_t from);

    std::vector<Block> free_; // ascending, never overlapping
    int32_t length_ = 0;
};

} // namespace engine
