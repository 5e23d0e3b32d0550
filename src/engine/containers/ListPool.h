// A pool of temporary lists that keep their memory. Nested calls get separate lists.
//
//   const auto candidates = lists_.Borrow();
//   tree.Retrieve(rect, *candidates);        returned to the pool at the end of the block
#pragma once

#include <memory>
#include <vector>

namespace engine {

template <class T>
class ListPool {
    using List = std::vector<T>;

public:
    class Borrowed {
    public:
        Borrowed(ListPool& pool, std::unique_ptr<List> list) : pool_(pool), list_(std::move(list)) {}
        Borrowed(const Borrowed&) = delete;
        Borrowed& operator=(const Borrowed&) = delete;
        ~Borrowed() { pool_.idle_.push_back(std::move(list_)); }
        List& operator*() const { return *list_; }
        List* operator->() const { return list_.get(); }

    private:
        ListPool& pool_;
        std::unique_ptr<List> list_;
    };

    Borrowed Borrow() {
        if (idle_.empty()) return {*this, std::make_unique<List>()};
        std::unique_ptr<List> list = std::move(idle_.back());
        idle_.pop_back();
        list->clear();
        return {*this, std::move(list)};
    }
    // Returns the list that was returned last, with its contents.
    const List& Last() const {
        static const List none;
        return idle_.empty() ? none : *idle_.back();
    }

private:
    std::vector<std::unique_ptr<List>> idle_;
};

} // namespace engine
