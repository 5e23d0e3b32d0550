// Bit sets, the heap, the priority queue and shared lists.
#include "base/Context.h"
#include "engine/containers/BinaryHeap.h"
#include "engine/containers/BitSet.h"
#include "engine/containers/PriorityQueue.h"
#include "engine/containers/SharedList.h"

#include <gmock/gmock.h>

#include <barrier>
#include <thread>

namespace engine {
namespace {

using testing::ElementsAre;

TEST(BitSet, CountsAndTestsItsFlags) {
    BitSet32 set;
    set.Set(31, Bit::One);
    EXPECT_EQ(set.rawValue, 0x80000000u);
    EXPECT_THROW(set.Get(32), base::ArgumentOutOfRangeException);
    EXPECT_THROW(set.Set(-1, Bit::One), base::ArgumentOutOfRangeException);

    struct Case {
        uint32_t raw;
        int32_t n;
        bool isAllOne;
        int32_t ones; // number of ones among the first n
    };
    for (const auto& [raw, n, isAllOne, ones] : {Case{7, 2, true, 2},
                                                 {15, 2, true, 2},
                                                 {11, 2, false, 2},
                                                 {0, 31, false, 0},
                                                 {~0u, 31, true, 31},
                                                 {~0u, 0, true, 0}}) {
        set.rawValue = raw;
        EXPECT_EQ(set.IsAllOne(n), isAllOne) << raw;
        EXPECT_EQ(set.GetOneCount(n), ones) << raw;
    }
    EXPECT_EQ(set.GetOneCount(32), 32);
    EXPECT_EQ(set.GetOneCount(-5), 0);
    set.rawValue = 1;
    EXPECT_EQ(set.ToString(), "1" + std::string(31, '0'));

    BitSet64 wide;
    for (int i = 0; i <= 40; i++) wide.Set(i, Bit::One);
    EXPECT_TRUE(wide.IsAllOne(40));
    wide.Set(3, Bit::Zero);
    EXPECT_FALSE(wide.IsAllOne(40));
    EXPECT_EQ(wide.ToString(),
              "1110" + std::string(28, '1') + "\n" + std::string(9, '1') + std::string(23, '0') + "\n");
}

struct Node {
    int cost;
    char name;
    int32_t key = -1;
    int CompareTo(const Node& other) const { return cost - other.cost; }
    void SetKey(int32_t index) { key = index; }
};

TEST(BinaryHeap, MovesElementsWhosePriorityChanged) {
    std::vector<Node> nodes = {{5, 'a'}, {3, 'b'}, {3, 'c'}, {8, 'd'}, {9, 'e'}};
    BinaryHeap<Node*> heap(4);
    for (Node& node : nodes) heap.Add(&node);
    const auto expectKeys = [&] {
        for (int32_t i = 0; i < heap.Count(); i++) EXPECT_EQ(heap.Get(i)->key, i);
    };
    expectKeys();
    nodes[4].cost = 1;
    heap.Update(nodes[4].key);
    nodes[1].cost = 6;
    heap.Update(nodes[1].key);
    expectKeys();
    std::string order;
    while (!heap.IsEmpty()) {
        order += heap.Pop()->name;
        expectKeys();
    }
    EXPECT_EQ(order, "ecabd");
    EXPECT_THROW(heap.Pop(), base::InvalidOperationException);
    EXPECT_THROW(heap.Peek(), base::InvalidOperationException);
}

TEST(PriorityQueue, KeepsEqualElementsInTheOrderInWhichTheyCame) {
    struct ByRank {
        int rank;
        char name;
        int CompareTo(const ByRank& other) const { return rank - other.rank; }
        bool operator==(const ByRank& other) const { return rank == other.rank; }
    };
    PriorityQueue<ByRank> queue;
    for (const ByRank item : {ByRank{2, 'a'}, {5, 'b'}, {5, 'c'}, {1, 'd'}}) queue.Add(item);
    EXPECT_TRUE(queue.Remove({5, '?'}));
    EXPECT_FALSE(queue.Contains({7, 'b'}));
    std::string order;
    while (queue.Count() > 0) order += queue.Dequeue().name;
    EXPECT_EQ(order, "cad");
    EXPECT_EQ(queue.Dequeue().rank, 0);
    EXPECT_THROW(queue.First(), base::InvalidOperationException);
}

TEST(SharedMemory, GrowsListsInPlaceWhereItCan) {
    SharedMemory<int> memory(16);
    const int32_t first = memory.CreateContainer(16);
    const int32_t second = memory.CreateContainer(16);
    EXPECT_EQ(memory.GetBaseAddress(second), 16);
    for (int i = 0; i < 16; i++) memory.Add(first, i);
    memory.Release(second);
    memory.Add(first, 16);
    EXPECT_EQ(memory.GetBaseAddress(first), 0);
    EXPECT_EQ(memory.GetCapacity(first), 32);

    const int32_t third = memory.CreateContainer(4); // doubles the memory
    EXPECT_EQ(memory.GetBaseAddress(third), 32);
    for (int i = 0; i < 16; i++) memory.Add(first, 17 + i); // has to move, because there is no room behind it
    EXPECT_EQ(memory.GetBaseAddress(first), 64);
    for (int i = 0; i < 33; i++) EXPECT_EQ(memory.Get(first, i), i);
    memory.Release(third); // merges with the free ranges on both sides
    EXPECT_EQ(memory.GetBaseAddress(memory.CreateContainer(64)), 0);
    std::string info;
    memory.GetDebugInfo(info);
    EXPECT_EQ(info, "空闲块数量: 0\n已分配容器数量: 2\n线性空间大小: 128\n利用率: 1\n");
    EXPECT_EQ(memory.CreateContainer(0), SharedMemory<int>::None);
    EXPECT_THROW(memory.GetCount(second), base::KeyNotFoundException);
}

TEST(SharedList, EndsWithItsLastOwner) {
    base::Context battle;
    const base::Context::Scope scope(battle);
    auto list = SharedList<int>::Get(0);
    for (const int item : {1, 2, 3, 4, 2}) list.Add(item);
    list.Remove(2);
    list.RemoveAt(9);
    list.Reverse();
    list.Set(0, 7);
    EXPECT_THAT(list.ToArray(), ElementsAre(7, 4, 3, 1));
    EXPECT_THROW(list[4], base::ArgumentOutOfRangeException);

    auto kept = list;
    kept.Require();
    list.Release();
    EXPECT_FALSE(list.IsAvailable());
    EXPECT_EQ(list.Count(), 0);
    EXPECT_EQ(kept.Count(), 4);
    auto copy = kept;
    kept.Release();
    EXPECT_FALSE(copy.IsAvailable());
    copy.Add(1);
    EXPECT_EQ(copy[0], 0);
}

TEST(SharedList, SharesOneMemoryThoughTwoThreadsBegin) {
    for (int round = 0; round < 200; round++) {
        base::Context battle;
        std::barrier start(2);
        const auto begin = [&] {
            const base::Context::Scope scope(battle);
            start.arrive_and_wait();
            SharedList<int>::Get(1);
        };
        std::thread one(begin), two(begin);
        one.join();
        two.join();
        const base::Context::Scope scope(battle);
        ASSERT_TRUE(SharedMemory<int>::Current()->IsContainerAvailable(2));
    }
}

TEST(SharedList, IsFilledByTwoThreads) {
    auto list = SharedList<int>::Get(8);
    auto other = SharedList<int>::Get(8);
    const auto fill = [list, other](int from) mutable {
        for (int i = 0; i < 1000; i++) {
            list.Add(from + i);
            other.Add(i);
        }
    };
    std::thread one(fill, 0), two(fill, 1000);
    one.join();
    two.join();
    EXPECT_EQ(other.Count(), 2000);
    auto items = list.ToArray();
    std::ranges::sort(items);
    for (int i = 0; i < 2000; i++) ASSERT_EQ(items[static_cast<size_t>(i)], i);
    list.Release();
    other.Release();
}

} // namespace
} // namespace engine
