/*
 * Drives the pool manager with small named objects and checks which one is handed out, cloned or
 * evicted. The behaviour writes each hook call into a string, and the handles count how many are
 * open, so a test sees both the order of events and whether resources were given back. A pool has
 * to be set up with InitPool before it can hold anything.
 */
#include "base/Exceptions.h"
#include "framework/resource/PoolManager.h"
#include "platform/Application.h"
#include "platform/scene/SceneObject.h"

#include <gtest/gtest.h>

namespace framework {
namespace {

struct Thing : base::Object {
    explicit Thing(std::string name) : name(std::move(name)) {}
    std::string name;
};

// Counts itself in the test's counter for as long as it lives. A copy counts as one more.
struct Handle : IRes {
    explicit Handle(int& open) : open(open) { open++; }
    ~Handle() override { open--; }
    base::Object* Asset() const override { return nullptr; }
    base::Ref<IRes> Copy() const override { return base::Make<Handle>(open); }
    int& open;
};

// Writes a sign and the name for each event: + handed out, - returned, x released. A clone gets an
// apostrophe after its name.
struct Behaviour : IRecyclableBehavior {
    base::Ref<base::Object> OnClone(Recyclable& entry) override {
        return base::Make<Thing>(entry.As<Thing>()->name + "'");
    }
    void OnReusing(Recyclable& entry) override { calls += "+" + entry.As<Thing>()->name; }
    void OnReturning(Recyclable& entry) override { calls += "-" + entry.As<Thing>()->name; }
    void OnReleasing(Recyclable& entry) override { calls += "x" + entry.As<Thing>()->name; }
    std::string calls;
};

struct PoolTest : testing::Test {
    // Runs before the members are destroyed, so the pools can still call the behaviour they point
    // to.
    ~PoolTest() override { PoolManager::Release(); }
    static base::Ref<base::Object> New(const char* name) { return base::Make<Thing>(name); }
    std::string Take() { return std::exchange(behaviour.calls, ""); }
    static std::string NameOf(const base::Ref<Recyclable>& entry) { return entry ? entry->As<Thing>()->name : "none"; }

    platform::Application application;
    PoolManager& pools = PoolManager::Instance();
    Behaviour behaviour;
    int handles = 0;
    static constexpr int32_t Type = PoolType::BATTLE_EFFECT;
};

TEST_F(PoolTest, EvictsAnIdleOneOfTheUrlUsedLeastRecently) {
    pools.InitPool(Type, {2, &behaviour, false});
    const auto a = pools.AddAndGet(Type, "A", New("a"), base::Make<Handle>(handles));
    const auto b = pools.AddAndGet(Type, "B", New("b"));
    EXPECT_FALSE(pools.HasFreeSpace(Type));
    // Both places are in use and nothing is idle, so there is nothing to evict.
    EXPECT_EQ(pools.AddAndGet(Type, "C", New("c")), nullptr);
    pools.Return(a);
    // A second return of the same entry is ignored: the calls below hold just one "-a".
    pools.Return(a);
    EXPECT_EQ(Take(), "+a+b-a");
    EXPECT_EQ(NameOf(pools.AddAndGet(Type, "C", New("c"))), "c");
    EXPECT_EQ(Take(), "xa+c");
    // The test still holds the entry a, so eviction itself must let go of its handle.
    EXPECT_EQ(handles, 0);
    EXPECT_EQ(pools.Get(Type, "A"), nullptr);
    // The second type has no pool and adds no line to the text.
    EXPECT_EQ(pools.GetDebugInfo(std::vector{Type, int32_t{PoolType::HALL_MODEL}}),
              "对象池BATTLE_EFFECT 容量:2 剩余:0\n");
    pools.ReleaseAll();
    // Entries in use are released too, here the one used last first. The pool itself stays usable.
    EXPECT_EQ(Take(), "xcxb");
    pools.Add(Type, "A", New("a"));
    EXPECT_EQ(NameOf(pools.Get(Type, "A")), "a");
}

TEST_F(PoolTest, HandsOutTheOneThatCameBackLastOrACopy) {
    pools.InitPool(Type, {300, &behaviour, true});
    pools.Add(Type, "A", New("1"));
    pools.Add(Type, "A", New("2"));
    const auto second = pools.Get(Type, "A");
    EXPECT_EQ(NameOf(second), "2");
    second->res = base::Make<Handle>(handles);
    EXPECT_EQ(NameOf(pools.Get(Type, "A")), "1");
    // Both entries are in use, so the pool clones "2". Its handle is copied along, which makes two
    // open ones.
    EXPECT_EQ(NameOf(pools.Get(Type, "A")), "2'");
    EXPECT_EQ(handles, 2);
    EXPECT_EQ(NameOf(pools.Get(Type, "B", [] { return New("made"); })), "made");
    // Without a pool for the type, even a factory doesn't help.
    EXPECT_EQ(pools.Get(PoolType::HALL_MODEL, "B", [] { return New("made"); }), nullptr);
    for (int i = 0; i < 600; i++) pools.Add(Type, std::to_string(i), New("x")); // more urls than the pool's capacity
    // Just four entries are in use. The idle ones can give way, so they don't fill the pool.
    EXPECT_TRUE(pools.HasFreeSpace(Type));
    EXPECT_EQ(PoolType::GetName(PoolType::INVALID), "INVALID");
    EXPECT_THROW(PoolType::GetName(99), base::KeyNotFoundException);
}

TEST_F(PoolTest, KeepsIdleSceneObjectsOutOfTheWay) {
    pools.InitPool(Type, {5, &SceneObjectRecyclableBehavior::Instance(), true});
    platform::SceneObject& parent = platform::SceneObject::Create("parent");
    const auto entry = pools.AddAndGet(Type, "A", &platform::SceneObject::Create("effect", &parent));
    auto* object = entry->As<platform::SceneObject>();
    pools.Return(entry);
    EXPECT_FALSE(object->IsActive());
    // An idle object is detached, so that it isn't destroyed along with its former parent.
    EXPECT_EQ(object->Parent(), nullptr);
    EXPECT_EQ(pools.Get(Type, "A"), entry);
    EXPECT_TRUE(object->IsActive());
    object->Destroy(); // from outside the pool
    // The pool notices that the object is gone and neither hands it out nor clones it.
    EXPECT_EQ(pools.Get(Type, "A"), nullptr);
    pools.Return(entry);
    EXPECT_EQ(pools.Get(Type, "A"), nullptr) << "a destroyed one is of no use";
    // The destroyed object no longer takes up a place, so all 5 are free.
    EXPECT_EQ(pools.GetDebugInfo(std::array{Type}), "对象池BATTLE_EFFECT 容量:5 剩余:5\n");
}

} // namespace
} // namespace framework
