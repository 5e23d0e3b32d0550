/*
 * Tests the framework's containers, its observable values and its reader of command lines, with
 * stress on the edge cases: missing keys, full or empty queues, and writes during a loop.
 * Callbacks append to a string or raise a counter, so that one comparison checks the number of the
 * calls and often their order and content. Where a mistake is logged instead of thrown, the log is
 * captured and compared. The tests use local objects, except for the pool, which is reached
 * through static calls.
 */
#include "base/Exceptions.h"
#include "framework/EngineLogCapture.h"
#include "framework/common/InstructionTranslator.h"
#include "framework/common/MultiKeyDictionary.h"
#include "framework/common/PriorityQueue.h"
#include "framework/common/SimplePool.h"
#include "framework/mvc/BindableProperty.h"
#include "framework/mvc/ObservableCollection.h"

#include <gtest/gtest.h>

namespace framework {
namespace {

TEST(MultiKeyDictionary, KeepsValuesUnderPairsInOrder) {
    MultiKeyDictionary<std::string, int, int> counts;
    // Reading a missing pair gives the default value and does not create the key.
    EXPECT_EQ(counts.Get("b", 1), 0);
    EXPECT_FALSE(counts.ContainsKey("b"));
    counts.Set("b", 2, 20);
    counts.Add("a", 1, 10);
    counts.Set("b", 1, 21);
    // Add refuses a pair that exists, while Set overwrites it.
    EXPECT_THROW(counts.Add("b", 1, 0), base::ArgumentException);
    EXPECT_EQ(counts.Count(), 3);

    std::string walked;
    // The walk follows the order in which the first keys arrived, b before a, and the pairs within
    // each. The loop may write to the container: changed values stay in place, and new keys are
    // left out of the walk.
    for (const auto& [key1, key2, value] : counts) {
        walked += key1 + std::to_string(value) + " ";
        counts.Set(key1, key2, value + 1);
        counts.Set("new" + walked, 0, 0); // not visited by this loop
    }
    EXPECT_EQ(walked, "b20 b21 a10 ");
    EXPECT_EQ(base::TextOf(*counts.begin()), "Key1 = b,Key2 = 2,Value = 21");

    auto& inner = counts["b"];
    inner[5] = 50;
    for (int i = 0; i < 100; i++) counts.Set(std::to_string(i), i, i);
    // A reference to an inner dictionary must survive the growth of the outer one.
    EXPECT_EQ(&inner, &counts["b"]);
    EXPECT_EQ(counts.Get("b", 5), 50);
    EXPECT_TRUE(counts.Remove("a", 1));
    EXPECT_FALSE(counts.Remove("a", 1));
    // The first key disappears together with its last value.
    EXPECT_FALSE(counts.ContainsKey("a"));
    counts.Remove("b");
    int value = 7;
    EXPECT_FALSE(counts.TryGetValue("b", 5, value));
    // A failed lookup overwrites the output with the default, so the 7 is lost.
    EXPECT_EQ(value, 0);
}

TEST(PriorityQueue, StaysInOrderAndMakesRoomAtTheFront) {
    using Item = std::pair<int, char>;
    const auto byNumber = [](const Item& a, const Item& b) { return a.first - b.first; };
    PriorityQueue<Item> queue(3, byNumber);
    int changes = 0;
    queue.OnChanged = [&] { changes++; };
    const auto text = [&] {
        std::string all;
        for (const auto& [number, letter] : queue.InnerList) all += letter;
        return all;
    };
    // Equal numbers stay in the order of arrival, so e comes before f.
    queue.Enqueue({Item(5, 'e'), Item(1, 'a'), Item(5, 'f')});
    EXPECT_EQ(text(), "aef");
    // The queue holds 3. A new item pushes out the front, here a, before it takes its own place by
    // number.
    queue.Enqueue(Item(3, 'c'));
    EXPECT_EQ(text(), "cef");
    EXPECT_EQ(changes, 3);
    queue.Enqueue(std::vector<Item>(7, Item(9, 'z')));
    EXPECT_EQ(text(), "zzz");
    queue.InnerList = {Item(2, 'b'), Item(1, 'a')};
    // Writing to InnerList directly bypasses the ordering, so Sort must follow.
    queue.Sort();
    changes = 0;
    // Asking for more than there is gives what is left, and an empty queue gives a default item.
    // Only a negative count or a bad index throws.
    EXPECT_EQ(queue.Dequeue(5).size(), 2u);
    EXPECT_EQ(queue.Dequeue(0).size(), 0u);
    EXPECT_EQ(queue.Dequeue(), Item());
    EXPECT_EQ(changes, 2);
    EXPECT_THROW(queue[0], base::ArgumentOutOfRangeException);
    EXPECT_THROW(queue.Dequeue(-1), base::ArgumentOutOfRangeException);

    // This comparison never returns 0 and calls equal items smaller either way round. They must
    // still stay in the order of arrival.
    queue = PriorityQueue<Item>([](const Item& a, const Item& b) { return a.first > b.first ? 1 : -1; });
    queue.Enqueue({Item(2, 'b'), Item(1, 'a'), Item(2, 'c'), Item(2, 'd')});
    EXPECT_EQ(text(), "abcd");

    HeapBasePriorityQueue<int> heap;
    for (const int one : {5, 1, 7, 3, 9, 2, 3}) heap.Push(one);
    for (const int one : {1, 2, 3, 3, 5, 7, 9}) EXPECT_EQ(heap.Pop(), one);
    // Unlike the queue above, the heap throws when it is empty.
    EXPECT_THROW(heap.Pop(), base::ArgumentOutOfRangeException);
}

TEST(SimplePool, HandsOutWhatCameBackLast) {
    // The local type has a pool of its own, so the count starts at 0 whatever other tests did.
    struct Item {
        int number = 0;
    };
    using Pool = SimplePool<Item>;
    EXPECT_EQ(Pool::FreeItemsCount(), 0);
    Pool::Return({1});
    Pool::Return({2});
    EXPECT_EQ(Pool::Get().number, 2);
    EXPECT_EQ(Pool::Get().number, 1);
    // An empty pool makes a new item instead of failing.
    EXPECT_EQ(Pool::Get().number, 0);
    Pool::Return({3});
    SimplePoolHelper::ClearAllPool();
    EXPECT_EQ(Pool::FreeItemsCount(), 0);
}

TEST(ObservableCollection, TellsWhatChanged) {
    const EngineLogCapture log;
    std::string calls;
    ObservableCollection<int, std::string> items;
    items.OnItemAdded = [&](int key, const std::string& value) { calls += "+" + std::to_string(key) + value; };
    items.OnItemRemoved = [&](int key) { calls += "-" + std::to_string(key); };
    items.OnItemTotalChanged = [&] { calls += "0"; };
    items.Add(1, "a");
    items.Add(1, "b");
    items.Remove(2);
    items.Clear();
    items.Reset();
    // The calls read +1a, -2 and 0. The second Add of key 1 is refused and logged without a call,
    // removing the missing key 2 is still reported, and Clear and Reset together give a single 0.
    EXPECT_EQ(calls, "+1a-20");
    EXPECT_EQ(log.lines, std::vector<std::string>{"Trying to add a item with the key already exists:1"});
}

TEST(BindableProperty, TellsBindersOfNewValuesWhateverOneThrows) {
    struct Binder : IBinder {
        void OnValueChange(BindablePropertyBase&, const base::Value& newValue) override {
            // The value is recorded before the throw, so the text shows that the failing binder
            // was reached too.
            values += newValue.Text() + " ";
            if (newValue.Text() == "bad") throw base::InvalidOperationException("broken");
        }
        std::string values;
    };
    const EngineLogCapture log;
    Binder first, second;
    BindableProperty<std::string> name("Mia");
    name.AddBinder(&first);
    name.AddBinder(&second);
    for (const char* value : {"Tom", "Tom", "bad"}) name.SetValue(value);
    // A binder gets the current value as soon as it is added. The repeated Tom is not reported,
    // and the exception of the first binder does not keep "bad" from the second.
    EXPECT_EQ(first.values, "Mia Tom bad ");
    EXPECT_EQ(second.values, first.values);
    EXPECT_EQ(log.lines[0], "捕获到一个事件绑定异常：InvalidOperationException: broken\tbinder:Binder");

    Binder third;
    BindableProperty<std::optional<int>> level;
    level.AddBinder(&third);
    // Five calls arrive: none on binding, then none, 2, none and none. Only the repeated 2 is
    // skipped. None has an empty text, so each such call leaves just a space.
    const std::optional<int> writes[] = {std::nullopt, 2, 2, std::nullopt, std::nullopt};
    for (const auto& value : writes) level.SetValue(value);
    EXPECT_EQ(third.values, "  2   ") << "none is reported also over none";
}

TEST(InstructionTranslator, ReadsCommandLines) {
    const auto dump = [](std::string_view line) {
        const auto instruction = InstructionTranslator::Translate(line);
        std::string text = instruction ? instruction->OpCode : "none";
        for (const Instruction::Param& param :
             instruction ? instruction->OpParams : std::vector<Instruction::Param>()) {
            if (const auto* number = std::get_if<float>(&param)) text += " " + base::TextOf(*number);
            if (const auto* word = std::get_if<std::string>(&param)) text += " '" + *word + "'";
            if (const auto* list = std::get_if<std::vector<float>>(&param))
                text += " list of " + std::to_string(list->size());
        }
        return text;
    };
    // The name ends at the first bracket and the parameters at the last one, so "b)c(-1e2" is one
    // word. Empty parameters are skipped, text in front of a list is dropped, and a list that is
    // not closed is left out. Without a name or brackets there is no instruction.
    const std::pair<const char*, const char*> cases[] = {
        {"Give(1001, 5)", "Give 1001 5"},
        {"Teleport ( [1.5, 2, 0] , fast )", "Teleport list of 3 'fast'"},
        {"Reset()", "Reset"},
        {"Spawn(abc[1,2] x)", "Spawn list of 2 'x'"},
        {"Cmd([1,2)", "Cmd"},
        {"(1,2)", "none"},
        {"Give 1 2", "none"},
        {"", "none"},
        {"a(b)c(-1e2, ,, [])", "a 'b)c(-1e2' list of 0"},
    };
    for (const auto& [line, expected] : cases) EXPECT_EQ(dump(line), expected) << line;
    // A list entry that is not a number throws, whereas the malformed lines above are tolerated.
    EXPECT_THROW(InstructionTranslator::Translate("Move([1,a])"), base::FormatException);
}

} // namespace
} // namespace framework
