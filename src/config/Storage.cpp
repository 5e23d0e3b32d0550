/*
 * Hands out memory by moving at_ through blocks of growing size; a large request that doesn't fit
 * gets a block of its own. Blocks come zeroed from calloc, count against left_ and are freed only
 * with the Storage.
 */
#include "config/Storage.h"

#include "base/Exceptions.h"

#include <algorithm>
#include <cstdlib>
#include <new>

namespace config {

namespace {

constexpr size_t LargestBlock = 256 * 1024;

} // namespace

void Storage::Free::operator()(void* memory) const {
    std::free(memory);
}

std::byte* Storage::NewBlock(size_t size) {
    if (size > left_) throw base::FormatException("it needs far more memory than a table of its length may");
    left_ -= size;
    auto* block = static_cast<std::byte*>(std::calloc(1, size));
    if (!block) throw std::bad_alloc();
    blocks_.emplace_back(block);
    return block;
}

void* Storage::Take(size_t size, size_t alignment) {
    if (size > blockSize_ / 4) {
        if (size > room_) return NewBlock(size); // the rest of the current block stays in use
    }
    // Bytes up to the next multiple of `alignment`, a power of two: an address ending in 5 needs 3
    // for an alignment of 8.
    size_t gap = -reinterpret_cast<uintptr_t>(at_) & (alignment - 1);
    if (size + gap > room_) {
        at_ = NewBlock(blockSize_);
        room_ = blockSize_;
        gap = 0;
        blockSize_ = std::min(blockSize_ * 2, LargestBlock);
    }
    std::byte* taken = at_ + gap;
    at_ = taken + size;
    room_ -= size + gap;
    return taken;
}

void* Storage::TakeList(size_t count, size_t size, size_t alignment) {
    // Padding the count to the alignment keeps the elements aligned: for 8, the count fills the
    // last 4 of 8 bytes.
    const size_t head = std::max(alignment, sizeof(uint32_t));
    auto* list = static_cast<std::byte*>(Take(head + count * size, head)) + head;
    *(reinterpret_cast<uint32_t*>(list) - 1) = static_cast<uint32_t>(count);
    return list;
}

} // namespace config
