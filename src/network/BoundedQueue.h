// A bounded, thread-safe queue.
#pragma once

#include <condition_variable>
#include <cstddef>
#include <deque>
#include <mutex>
#include <utility>

namespace network {

template <class T>
class BoundedQueue {
public:
    explicit BoundedQueue(size_t capacity) : capacity_(capacity) {}

    // Returns false if the queue is full or closed.
    bool TryPut(T& value) {
        {
            const std::lock_guard lock(mutex_);
            if (isClosed_ || items_.size() >= capacity_) return false;
            items_.push_back(std::move(value));
        }
        changed_.notify_one();
        return true;
    }
    // Waits until there is room; returns false if the queue was closed.
    bool Put(T value) {
        {
            std::unique_lock lock(mutex_);
            changed_.wait(lock, [&] { return isClosed_ || items_.size() < capacity_; });
            if (isClosed_) return false;
            items_.push_back(std::move(value));
        }
        changed_.notify_one();
        return true;
    }
    bool TryTake(T& value) {
        {
            const std::lock_guard lock(mutex_);
            if (items_.empty()) return false;
            Pop(value);
        }
        changed_.notify_one();
        return true;
    }
    // Waits for an item; returns false if the queue was closed.
    bool Take(T& value) {
        {
            std::unique_lock lock(mutex_);
            changed_.wait(lock, [&] { return isClosed_ || !items_.empty(); });
            if (isClosed_) return false;
            Pop(value);
        }
        changed_.notify_one();
        return true;
    }
    // Wakes all waiting threads. Remaining items can still be taken with TryTake.
    void Close() {
        {
            const std::lock_guard lock(mutex_);
            isClosed_ = true;
        }
        changed_.notify_all();
    }

private:
    void Pop(T& value) {
        value = std::move(items_.front());
        items_.pop_front();
    }

    const size_t capacity_;
    std::mutex mutex_;
    std::condition_variable changed_;
    std::deque<T> items_;
    bool isClosed_ = false;
};

} // namespace network
