/*
 * Manages free ranges in a list sorted by start address. Allocating cuts from the front of the
 * first range that is long enough, freeing merges a range with the free neighbours it touches, and
 * growing adds a range at the end.
 */
#include "engine/containers/MemoryBlocks.h"

#include <algorithm>

namespace engine {

int32_t MemoryBlocks::FreeLength() const {
    int32_t sum = 0;
    for (const Block& block : free_) sum += block.length;
    return sum;
}

int32_t MemoryBlocks::Allocate(int32_t length, size_t from) {
    for (size_t i = from; i < free_.size(); i++) {
        Block& block = free_[i];
        if (block.length < length) continue;
        const int32_t start = block.start;
        // Taking 3 from {10, 8} returns 10 and leaves {13, 5}, so the list stays sorted.
        block = {start + length, block.length - length};
        if (block.length == 0) free_.erase(free_.begin() + static_cast<ptrdiff_t>(i));
        return start;
    }
    return None;
}

bool MemoryBlocks::Extend(int32_t baseAddress, int32_t capacity, int32_t count) {
    const int32_t end = baseAddress + capacity;
    // `count` must not exceed `capacity`. Then a range that passes the test has at least
    // `capacity` free, and Allocate takes it at once. With a capacity of 8 and a count of 6, it
    // needs 10.
    for (size_t i = 0; i < free_.size() && free_[i].start <= end; i++)
        if (free_[i].start == end && count + free_[i].length >= 2 * capacity) return Allocate(capacity, i) == end;
    return false;
}

void MemoryBlocks::Free(int32_t baseAddress, int32_t length) {
    // The range must be allocated at present, since only its two neighbours are examined.
    const auto next = std::ranges::upper_bound(free_, baseAddress, {}, &Block::start);
    const bool joinsPrevious = next != free_.begin() && std::prev(next)->End() == baseAddress;
    const bool joinsNext = next != free_.end() && next->start == baseAddress + length;
    if (joinsPrevious && joinsNext) {
        // Freeing {4, 4} between {0, 4} and {8, 4} leaves {0, 12}. The length is read before the
        // erase removes `next`.
        std::prev(next)->length += length + next->length;
        free_.erase(next);
    } else if (joinsPrevious) {
        std::prev(next)->length += length;
    } else if (joinsNext) {
        *next = {baseAddress, length + next->length};
    } else {
        free_.insert(next, {baseAddress, length});
    }
}

void MemoryBlocks::Grow(int32_t length) {
    // Rounds up to whole multiples: a length of 100 and a request of 250 add 300.
    Append(length_ * ((length + length_ - 1) / length_));
}

void MemoryBlocks::Append(int32_t length) {
    free_.push_back({length_, length});
    length_ += length;
}

} // namespace engine
