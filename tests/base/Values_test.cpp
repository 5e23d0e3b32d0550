// Boxed values, ordered maps, contexts, enumerations and the text format.
#include "base/math/FP.h" // included first, because it must not depend on the headers below

#include "base/Context.h"
#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/OrderedMap.h"
#include "base/Text.h"
#include "base/Value.h"

#include <gtest/gtest.h>

#include <map>

namespace base {
namespace {

// Pins down how boxed values treat types, in which slots an ordered map puts its entries, how
// objects that refer to each other are freed, and how numbers become text. The tests don't build
// on one another, but some change state that outlives them: the quiet mode of EngineLog and
// Logger::Inst have to be set back before the test ends. The current context is switched by scope
// objects instead, which last until the end of their block. Mode is passed to BASE_ENUM and prints
// as its name; Other merely shares its underlying type, so the number 1 can be read as a member of
// either.
enum class Mode : int32_t { Normal, Racing };
BASE_ENUM(Mode, Normal, Racing)
enum class Other : int32_t { Zero, One };

struct Animal : Object {};
struct Dog : Animal {};

// Unbox accepts the underlying integer and any enumeration over it, so Racing, which is 1, also
// reads as Other::One. As compares the stored type exactly and returns null instead of throwing.
TEST(Value, UnboxesExactlyButMixesEnumerationsWithTheirInteger) {
    const Value mode = Mode::Racing;
    EXPECT_EQ(mode.Unbox<int32_t>(), 1);
    EXPECT_EQ(mode.Unbox<Other>(), Other::One);
    EXPECT_EQ(mode.As<int32_t>(), nullptr);
    EXPECT_EQ(*mode.As<Mode>(), Mode::Racing);
    EXPECT_THROW(Value(3).Unbox<float>(), InvalidCastException);
    EXPECT_THROW(Value().Unbox<int>(), InvalidCastException);
    EXPECT_EQ(mode.Text(), "Racing");
    EXPECT_EQ(Value("text").Unbox<std::string>(), "text");
}

TEST(Value, ListsAreEqualOnlyIfTheirElementsCanBeCompared) {
    struct Visitor {
        int level;
    };
    EXPECT_EQ(Value(std::vector{1, 2}), Value(std::vector{1, 2}));
    EXPECT_NE(Value(std::vector{1, 2}), Value(std::vector{1, 3}));
    // Visitor has no operator==, so a list of it can't be compared and even a copy of the same
    // value counts as unequal. Reading the elements still works.
    const Value visitors = std::vector{Visitor{3}};
    EXPECT_NE(visitors, Value(visitors));
    EXPECT_EQ(visitors.As<std::vector<Visitor>>()->front().level, 3);
    // Both maps are empty, yet unequal: the element type decides, not the contents.
    EXPECT_NE(Value(std::map<int, Visitor>{}), Value(std::map<int, Visitor>{}));
}

TEST(Value, ReadsObjectsAsTheirClassOrAnyBase) {
    const Value dog = Make<Dog>();
    EXPECT_TRUE(dog.Unbox<Ref<Animal>>());
    EXPECT_TRUE(dog.AsObject<Dog>());
    const Value animal = Make<Animal>();
    EXPECT_EQ(animal.AsObject<Dog>(), nullptr);
    EXPECT_THROW(animal.Unbox<Ref<Dog>>(), InvalidCastException);
    // A null reference still has its class, so unboxing it gives null, whereas an object of the
    // wrong class throws.
    EXPECT_FALSE(Value(Ref<Dog>()).Unbox<Ref<Dog>>());
    EXPECT_EQ(dog.Unbox<Animal*>(), dog.AsObject<Dog>());
    EXPECT_EQ(Value(dog.Unbox<Maybe<Animal>>()), dog); // the return type of look-ups
    EXPECT_TRUE(Value(Maybe<Dog>()).IsNull());
}

TEST(Value, TestsTypesWithoutConverting) {
    int number = 7;
    // A failed TryGet overwrites its output with the default, so the 7 is gone afterwards.
    EXPECT_FALSE(Value(Mode::Racing).TryGet(number));
    EXPECT_EQ(number, 0);
    EXPECT_TRUE(Value(3).TryGet(number));
    std::optional<int> maybe;
    EXPECT_TRUE(Value(3).TryGet(maybe));
    EXPECT_EQ(maybe, 3);
    EXPECT_FALSE(Value().TryGet(maybe));
    EXPECT_EQ(maybe, std::nullopt);
    // A filled optional is boxed as its content and an empty one as null. That is why null can be
    // unboxed as an optional, although a plain int would throw.
    const Value boxed = std::optional(Mode::Racing);
    EXPECT_EQ(boxed.Unbox<Mode>(), Mode::Racing);
    EXPECT_EQ(boxed.Unbox<std::optional<Mode>>(), Mode::Racing);
    EXPECT_TRUE(Value(maybe).IsNull());
    EXPECT_EQ(Value(maybe).Unbox<std::optional<int>>(), std::nullopt);
    Animal* animal = nullptr;
    const Value dog = Make<Dog>();
    EXPECT_TRUE(dog.TryGet(animal));
    // The pointer was set by the successful call before, so this also checks that a boxed null
    // reference counts as a failure and clears it.
    EXPECT_FALSE(Value(Ref<Dog>()).TryGet(animal));
    EXPECT_EQ(animal, nullptr);
}

TEST(OrderedMap, KeepsTheOrderOfKeysAndReusesTheSlotFreedLast) {
    OrderedMap<int, int> map;
    for (int i = 0; i < 100; i++) map[i * 7] = i;
    map.Remove(7);
    map.Remove(21);
    map[1000] = 1; // reuses the slot of 21
    map[1001] = 2; // reuses the slot of 7
    map[1002] = 3;
    std::vector<int> keys;
    for (const auto& [key, value] : map) keys.push_back(key);
    EXPECT_EQ(std::vector<int>(keys.begin(), keys.begin() + 5), (std::vector{0, 1001, 14, 1000, 28}));
    EXPECT_EQ(keys.back(), 1002);
    // 100 keys, less the 2 removed, plus the 3 added.
    EXPECT_EQ(map.Count(), 101);
    // Add refuses a key that exists, whereas the index operator would overwrite its value.
    EXPECT_THROW(map.Add(0, 1), ArgumentException);
    EXPECT_THROW(map.At(7), KeyNotFoundException);
    for (int i = 0; i < 100; i++) EXPECT_EQ(map.Contains(i * 7), i != 1 && i != 3);
}

TEST(OrderedMap, MayChangeWhileItIsWalked) {
    OrderedMap<std::string, int> map = {{"a", 1}, {"b", 2}, {"c", 3}};
    std::string seen;
    for (const auto& pair : map) {
        // A copy, because the removals below take away the entry that pair refers to.
        const std::string key = pair.first;
        seen += key;
        if (key == "a") {
            map.Remove("a");
            map.Remove("b");
        }
        // Assignments run from right to left: "f" takes the slot of "b", which was freed last, "e"
        // takes that of "a", and "d" finds no free slot and goes behind "c", where the walk still
        // reaches it.
        if (key == "c") map["d"] = map["e"] = map["f"] = 1;
    }
    EXPECT_EQ(seen, "acd"); // "e" and "f" used slots that the iteration had passed
}

// The two nodes hold each other, so their counts can't drop to zero by themselves. They outlive
// the inner block and go when their context is destroyed.
TEST(Context, OwnsItsStateAndFreesObjectsThatReferToEachOther) {
    struct Counter {
        int value = 0;
    };
    // Static, because member functions of a local class can't use the ordinary variables of the
    // function around it. It is reset on the next line in case the test runs repeatedly in one
    // process.
    static int alive;
    alive = 0;
    struct Node : ContextObject {
        Ref<Node> other;
        Ref<Animal> outside;
        WeakRef<Node> self{this};
        Node() { alive++; }
        ~Node() override {
            alive--;
            EXPECT_FALSE(self) << "still reachable while it is destroyed";
        }
    };
    const auto animal = Make<Animal>();
    {
        Context one, two;
        {
            const Context::Scope scope(one);
            Context::Local<Counter>().value = 5;
            const auto a = Make<Node>(), b = Make<Node>();
            a->other = b;
            b->other = a;
            a->outside = animal;
            EXPECT_EQ(Context::Current().NextId(), 1);
        }
        // Declared after both contexts, so it ends before they are destroyed. The second context
        // starts with its own counter and its own ids.
        const Context::Scope scope(two);
        EXPECT_EQ(Context::Local<Counter>().value, 0);
        EXPECT_EQ(Context::Current().NextId(), 1);
        EXPECT_EQ(alive, 2);
    }
    EXPECT_EQ(alive, 0);
    // Only the local reference is left, so the destroyed node has given up its own.
    EXPECT_EQ(animal->ReferenceCount(), 1u);
}

TEST(Text, PrintsNumbersInTheFormatsThatDataAsksFor) {
    struct Case {
        std::string_view pattern;
        Value value;
        std::string_view text;
    };
    // Halves round away from zero, as 2.5 to 3. 1.005f gives 1.01 although the stored float lies
    // slightly below 1.005. A result that rounds to zero loses its sign, negative numbers in
    // hexadecimal show their 32-bit two's complement, and a negative width aligns to the left.
    const Case cases[] = {
        {"{0}", 1.5f, "1.5"},
        {"{0}", 0.1f + 0.2f, "0.3"},
        {"{0}", 12345678.0f, "1.234568E+07"},
        {"{0}", 0.00001, "1E-05"},
        {"{0}", true, "True"},
        {"{0}", nullptr, ""},
        {"{0:f2}", 1.005f, "1.01"},
        {"{0:F0}", 2.5, "3"},
        {"{0:f2}", -0.001, "0.00"},
        {"{0:P1}", 0.125, "12.5%"},
        {"{0:X6}", 0xABCD, "00ABCD"},
        {"{0:x}", -1, "ffffffff"},
        {"{0:D3}", -7, "-007"},
        {"{0:D}", Mode::Racing, "1"},
        {"{0:N0}", 1234567, "1,234,567"},
        {"{0:00}", 5, "05"},
        {"{0:00}", 123, "123"},
        {"{0:####}", 0, ""},
        {"{0:0.0#}", 1.256, "1.26"},
        {"{0:0.0#}", 1.0, "1.0"},
        {"{0:#,##0}", 1234567, "1,234,567"},
        {"{0:0%}", 0.5, "50%"},
        {"[{0,5}][{0,-3}]", 42, "[   42][42 ]"},
        {"{{{0}}}", 1, "{1}"},
    };
    for (const Case& one : cases) EXPECT_EQ(Format(one.pattern, one.value), one.text) << one.pattern;
}

TEST(Text, NeverThrowsOnWhatItIsGiven) {
    // The broken patterns would otherwise fill the log. The setting is global, so it is switched
    // back after the loop.
    EngineLog::SetQuiet(true);
    for (const std::string_view broken :
         {"{", "}", "{0", "{1}", "{-1}", "{x}", "{0,99999999}", "{0,-2147483648}", "{99999999999}"})
        EXPECT_EQ(Format(broken, 1), broken);
    EngineLog::SetQuiet(false);
    // Inserted text isn't searched for placeholders again, so braces in an argument stay as they
    // are.
    EXPECT_EQ(Format("hello {0}", "{1} {"), "hello {1} {");
    EXPECT_EQ(Format("{0:???}", 5), "???");
    EXPECT_EQ(Format("{0:D-2147483648}", 5), "D-2147483648"); // not a valid number of digits
}

// Keeps only the latest message, with a prefix that shows which method received it. The number of
// arguments is recorded by Log alone.
struct Sink : ILogger {
    std::string last;
    size_t args = 0;
    void Assert(bool condition, const std::string& text) override { last = (condition ? "held " : "failed ") + text; }
    void Log(const std::string& log, LogArgs a) override { last = log, args = a.size(); }
    void LogT(const std::string& tag, const std::string& log, LogArgs) override { last = tag + "|" + log; }
    void LogWarning(const std::string& log, LogArgs) override { last = "w " + log; }
    void LogError(const std::string& log, LogArgs) override { last = "e " + log; }
};

TEST(Logger, PutsTheFrameInFrontAndLeavesFillingToTheSink) {
    EXPECT_EQ(Logger::Inst, nullptr);
    const auto sink = std::make_shared<Sink>();
    Context battle;
    const Context::Scope scope(battle);
    battle.frameCount = 1234;
    Logger::InitLogger(sink);
    Logger::Inst->Log("a {0}", 7);
    EXPECT_EQ(sink->last, "[1234] a {0}");
    EXPECT_EQ(sink->args, 1u);
    // Unlike Log, LogC fills in the placeholders itself, so the sink gets finished text and no
    // arguments.
    Logger::Inst->LogC("a {0}", "red", 7);
    EXPECT_EQ(sink->last, "[1234] <color=red>a 7</color>");
    EXPECT_EQ(sink->args, 0u);
    Logger::Inst->Log(Tag::Network, "x");
    EXPECT_EQ(sink->last, "网络|[1234] x");
    // A number without a named tag must still be logged, with the number in place of the name.
    Logger::Inst->Log(static_cast<Tag>(9), "x");
    EXPECT_EQ(sink->last, "9|[1234] x");
    Logger::Inst->Assert(true, "x");
    EXPECT_EQ(sink->last, "held [1234] x");
    Logger::UnInitLogger();
    EXPECT_EQ(Logger::Inst, nullptr);
}

} // namespace
} // namespace base
