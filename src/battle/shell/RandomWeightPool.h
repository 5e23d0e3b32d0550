// A pool for weighted random draws, with or without replacement.
//
//   RandomWeightPool<int32_t> pool(random);
//   pool.Add(3, relicID);
//   if (int32_t relic; pool.SelectOne(relic)) ...
//   std::vector<int32_t> relics = pool.SelectMoreUnique(2);
#pragma once

#include "base/Logger.h"
#include "battle/shell/Random.h"
#include "battle/util/DataDef.h"

#include <algorithm>
#include <concepts>
#include <string>
#include <vector>

namespace battle {

template <class T>
class RandomWeightPool {
public:
    explicit RandomWeightPool(Random& random) : random_(&random) {}

    void Add(int32_t weight, T dataContent) {
        if (weight == 0) return;
        totalWeight_ += weight;
        dataList_.push_back({std::move(dataContent), weight, 0});
        isBalanced_ = false;
    }
    void Reset() {
        dataList_.clear();
        totalWeight_ = 0;
        isBalanced_ = false;
    }
    int32_t Count() const { return static_cast<int32_t>(dataList_.size()); }
    bool Empty() const { return dataList_.empty(); }
    // In order of insertion.
    auto begin() const { return dataList_.begin(); }
    auto end() const { return dataList_.end(); }

    // Returns false, without drawing a number, if the pool is empty.
    bool SelectOne(T& selected) {
        selected = T();
        if (dataList_.empty() || totalWeight_ <= 0) return false;
        Balance();
        const int32_t drawn = random_->Next(1, totalWeight_ + 1);
        for (const DataDef<T>& one : dataList_) {
            if (one.Section < drawn) continue;
            selected = one.DataContent;
            return true;
        }
        return false;
    }

    // Returns distinct elements in the order of drawing; empty if there aren't enough.
    std::vector<T> SelectMoreUnique(int32_t number) {
        std::vector<T> selected;
        if (Count() < number) {
            GAME_ERROR("筛选数量超过了总量. {0} > {1}", number, Count());
            return selected;
        }
        for (int32_t i = 0; i < number; i++) {
            T one;
            if (!SelectOne(one)) continue;
            DeleteOne(one);
            selected.push_back(std::move(one));
        }
        return selected;
    }

    bool DeleteOne(const T& dataContent) {
        const auto found = std::ranges::find(dataList_, dataContent, &DataDef<T>::DataContent);
        if (found == dataList_.end()) return false;
        totalWeight_ -= found->Weight;
        dataList_.erase(found);
        isBalanced_ = false;
        return true;
    }

    // Writes a line "content<tab>weight" for each element.
    void WriteLog(std::string& text) const { Write(text, dataList_); }
    // The same, sorted by descending weight.
    void WriteLogDesc(std::string& text) const {
        std::vector<DataDef<T>> sorted = dataList_;
        std::ranges::stable_sort(sorted, [](const DataDef<T>& a, const DataDef<T>& b) {
            if constexpr (std::integral<T>)
                if (a.Weight == b.Weight) return a.DataContent < b.DataContent;
            return a.Weight > b.Weight;
        });
        Write(text, sorted);
    }

private:
    void Balance() {
        if (isBalanced_) return;
        int32_t sum = 0;
        for (DataDef<T>& one : dataList_) one.Section = sum += one.Weight;
        isBalanced_ = true;
    }
    static void Write(std::string& text, const std::vector<DataDef<T>>& list) {
        for (const DataDef<T>& one : list) text += Format("{0}\t{1}\n", one.DataContent, one.Weight);
    }

    Random* random_;
    std::vector<DataDef<T>> dataList_;
    int32_t totalWeight_ = 0;
    bool isBalanced_ = false;
};

} // namespace battle
