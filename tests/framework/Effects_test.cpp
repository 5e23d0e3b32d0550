/*
 * Checks effects from loading through playing, fading and stopping to their release, using small
 * templates written in JSON. The fixture hands the templates to a test loader and runs the
 * application in frames of 0.1 s, so a test asks something of an effect, lets frames pass and then
 * looks at the object, its particles and the text that callbacks have added to told. A load either
 * finishes inside the call or waits until the test completes it through the loader. Settings and
 * managers are shared singletons, so the fixture puts them back or releases them.
 */
#include "config/Sample.h"
#include "engine/shell/Settings.h"
#include "framework/EngineLogCapture.h"
#include "framework/TestLoader.h"
#include "framework/common/ParticleSystemExtension.h"
#include "framework/resource/EffectResource.h"
#include "framework/resource/GameResRoller.h"
#include "framework/resource/ModelResource.h"
#include "framework/resource/PoolManager.h"
#include "platform/Application.h"
#include "platform/scene/Animator.h"
#include "platform/scene/AnimatorController.h"
#include "platform/scene/Particles.h"
#include "platform/scene/Shape.h"
#include "platform/scene/Template.h"

#include <gtest/gtest.h>

namespace framework {
namespace {

struct EffectTest : testing::Test {
    // The members exist before this body runs, so the loader can already take assets. The sparks
    // of Hit sit in an unnamed child and live 0.3 s; Gate gets 0.5 s for leaving from its table
    // row.
    EffectTest() {
        config::UseTables({{"EffectAttribute", R"([{"Name": "Gate", "LeavingStateDuration": 0.5}])"},
                           {"EffectQuality", R"([{"Name": "Hit", "Low": "", "High": "HitHigh"}])"}});
        ResLoaderManager::Instance();
        Add("Hit", R"({"Behaviours": [{"Type": "EffectDetails", "WhiteList": ["Ground"]}, {"Type": "Shape"}],
                       "Children": [{"Name": "Ground", "Behaviours": [{"Type": "Shape"}]},
                                    {"Behaviours": [{"Type": "Particles", "Lifetime": [0.3], "IsLooping": true}]}]})");
        Add("HitHigh", "{}");
        Add("Gate", R"({"Behaviours": [{"Type": "Animator"}, {"Type": "Particles", "IsLooping": true}]})");
    }
    // The effect goes first, because dropping it can hand its object back to the pool that is
    // released below. The quality is put back since the settings outlive the test and decide which
    // asset a name leads to.
    ~EffectTest() override {
        effect = nullptr;
        engine::Settings::Instance().SetGraphicsQuality(engine::GraphicsQuality::Middle);
        PoolManager::Release();
        GameResRoller::Release();
        ResLoaderManager::Release();
    }
    void Add(const std::string& name, const char* json) {
        loader.assets["Assets/Res/Effects/" + name + ".template"] = platform::Template::Parse(json, name);
    }
    // The last argument makes the load finish within the call, so Object() is there on return.
    // Tests that pass false hold the load back until loader.CompleteAll().
    void Load(std::string_view name) { effect->Load(PoolType::INVALID, name, true); }
    // Time moves in whole frames, so the tests look shortly before and after a due time, for
    // Play(2) at 1.9 s and 2.1 s.
    void Step(int tenths) {
        for (int i = 0; i < tenths; i++) application.Step(0.1);
    }
    bool IsSeen() const { return effect->Object() && effect->Object()->IsActive(); }
    // Needs a loaded object with particles, as both results are dereferenced unchecked.
    platform::Particles& Sparks() const { return *effect->Object()->GetBelow<platform::Particles>(true); }
    // The callback keeps the pointer and not a copy of the text, so name must outlive it, as a
    // literal does.
    base::Action Note(const char* name) {
        return [this, name] { told += name; };
    }

    platform::Application application;
    TestLoader& loader = ResLoaderManager::Instance().CreateLoader<TestLoader>();
    EngineLogCapture log;
    base::Ref<EffectResource> effect = base::Make<EffectResource>();
    std::string told;
};

TEST_F(EffectTest, PlaysLivesOutAndUnloads) {
    Load("Hit");
    EXPECT_EQ(Sparks().Count(), 0);
    effect->AddHook(0, Note("0"));
    // Hooks added for the same time both stay and run in the order of adding, while SetHook
    // replaces what was set for its time, so "lost" is never told.
    effect->AddHook(0.5f, Note("a"));
    effect->AddHook(0.5f, Note("b"));
    effect->SetHook(1, Note("lost"));
    effect->SetHook(1, Note("c"));
    effect->Play(2, true, Note(" done"));
    Step(19);
    EXPECT_EQ(told, "0abc");
    EXPECT_GT(Sparks().Count(), 0);
    Step(2);
    EXPECT_EQ(told, "0abc done");
    // After its 2 s the effect stays for what still flies: its own shape is switched off, that of
    // the whitelisted Ground is not.
    EXPECT_TRUE(IsSeen());
    EXPECT_FALSE(effect->Object()->Get<platform::Shape>()->IsEnabled());
    EXPECT_TRUE(effect->Object()->FindChild("Ground")->Get<platform::Shape>()->IsEnabled());
    // By 2.5 s the last sparks have died, and the unloading that Play asked for has happened
    // without a second callback.
    Step(4);
    EXPECT_EQ(effect->State(), ResourceState::Released);
    EXPECT_EQ(told, "0abc done");
}

TEST_F(EffectTest, KeepsWhatIsAskedBeforeItIsThere) {
    effect->Load(PoolType::INVALID, "Hit", false);
    // There is no object yet, so the request must be kept. Its 0.5 s count from the finished load:
    // at 0.4 s nothing is told.
    effect->Play(0.5f, false, Note("played"));
    loader.CompleteAll();
    Step(4);
    EXPECT_EQ(told, "");
    EXPECT_GT(Sparks().Count(), 0);
    Step(6);
    EXPECT_EQ(told, "played");
    EXPECT_FALSE(IsSeen());
    EXPECT_TRUE(effect->IsPlayable());

    effect = base::Make<EffectResource>();
    effect->Load(PoolType::INVALID, "None", false);
    // A missing asset must still call back, or whoever waits for the end would wait for ever.
    effect->Play(1, true, Note(" missing"));
    loader.CompleteAll();
    EXPECT_EQ(told, "played missing");

    effect = base::Make<EffectResource>();
    effect->Load(PoolType::INVALID, "Hit", false);
    effect->Play(1, false, Note(" stopped"));
    // Stopping during the load calls back at once, and the load that completes later must end in a
    // release instead of a playing effect.
    effect->Stop(true);
    EXPECT_EQ(told, "played missing stopped");
    loader.CompleteAll();
    Step(1);
    EXPECT_EQ(effect->State(), ResourceState::Released);
}

TEST_F(EffectTest, LoopsUntilItIsStopped) {
    Load("Hit");
    effect->Stop(true); // not playing yet
    effect->Loop();
    Step(50);
    EXPECT_GT(Sparks().Count(), 0);
    effect->SetVisible(false);
    // With particles and emission gone, the sparks counted below can only come from
    // SetVisible(true) starting the emission again.
    Sparks().Clear();
    Sparks().StopEmitting();
    effect->SetVisible(true);
    Step(2);
    EXPECT_GT(Sparks().Count(), 0);
    auto& doll = platform::SceneObject::Create("doll");
    effect->SetParent(&doll);
    effect->seperateWithParentWhenStop = true;
    // The object leaves doll inside Stop itself, not when the last spark has died. Passing false
    // keeps it loaded, so it can be played again.
    effect->Stop(false);
    EXPECT_EQ(effect->Object()->Parent(), nullptr);
    Step(11);
    EXPECT_FALSE(IsSeen());
    EXPECT_TRUE(effect->IsPlayable());
}

TEST_F(EffectTest, PlaysToItsEndWithoutAHolderWhenItUnloadsItself) {
    // Swaps in a fresh effect and drops the only reference the test had to the old one, so the
    // weak reference shows whether anything else keeps it alive.
    const auto letGo = [&] { return base::WeakRef(std::exchange(effect, base::Make<EffectResource>()).Get()); };
    effect->Load(PoolType::INVALID, "Hit", false);
    effect->Play(0.5f, true, Note("played"));
    const auto played = letGo();
    Step(1);
    loader.CompleteAll();
    Step(12);
    EXPECT_EQ(told, "played");
    EXPECT_FALSE(played);

    Load("Hit");
    effect->Loop();
    Step(3);
    effect->Stop(true);
    const auto stopped = letGo();
    Step(1);
    // Alive 0.1 s after the stop because sparks are still flying, gone at 0.6 s.
    EXPECT_TRUE(stopped->HasShowingParicles());
    Step(5);
    EXPECT_FALSE(stopped);

    Load("Hit");
    effect->Play(1, true);
    effect->Loop(); // would never end
    // Loop takes away the end that Play had set, so the effect must not be kept for its playing:
    // nobody could stop it any more.
    const auto endless = letGo();
    Step(1);
    EXPECT_FALSE(endless);
}

TEST_F(EffectTest, StartsAfterItsDelay) {
    Load("Hit");
    effect->delay = 0.5f;
    effect->Play(1, false);
    Step(4);
    EXPECT_EQ(Sparks().Count(), 0);
    Step(3);
    EXPECT_GT(Sparks().Count(), 0);
}

TEST_F(EffectTest, LeavesWithItsAnimator) {
    Load("Gate");
    auto& animator = *effect->Object()->Get<platform::Animator>();
    animator.SetController(platform::AnimatorController::MakeOpen("Gate"));
    effect->Loop();
    EXPECT_TRUE(animator.IsInState("Idle"));
    // Dead is entered at once, but the object stays for the leaving time: sparks fly at 0.4 s, and
    // by 1.7 s it is out of sight.
    effect->Stop(false);
    EXPECT_TRUE(animator.IsInState("Dead"));
    Step(4);
    const int flying = Sparks().Count();
    EXPECT_GT(flying, 0);
    Step(13);
    EXPECT_FALSE(IsSeen());
}

TEST_F(EffectTest, FadesAndComesBackWhole) {
    PoolManager::Instance().InitPool(PoolType::BATTLE_EFFECT, {1, &SceneObjectRecyclableBehavior::Instance(), false});
    effect->Load(PoolType::BATTLE_EFFECT, "Hit", true);
    const base::WeakRef<platform::SceneObject> object = effect->Object();
    const auto opacity = [&] { return object->GetBelow<platform::Particles>(true)->Tint.a; };
    const platform::Color red = platform::Color::Hex(0xFF0000);
    // A colour other than white shows that the object's own tint comes back and not a default.
    object->Get<platform::Shape>()->Tint = red;
    effect->Loop();
    Step(2);
    effect->FadeOut(0.4f);
    Step(2);
    // Starts a second fade halfway through the first. The end of the first, due 0.2 s later, must
    // not make the sparks vanish.
    effect->FadeOut(0.4f);
    Step(2);
    EXPECT_LT(opacity(), 255);
    EXPECT_GT(opacity(), 0);
    // Giving the object back restores it at once. The frames after that would reveal a fade that
    // still writes to the pooled object.
    effect = nullptr;
    EXPECT_EQ(opacity(), 255);
    Step(5);
    EXPECT_EQ(opacity(), 255);
    EXPECT_EQ(object->Get<platform::Shape>()->Tint, red);
}

TEST_F(EffectTest, GoesByTheGraphicsQuality) {
    // One effect is loaded again for each quality. Only High leads to another asset, the one named
    // in the High column.
    for (const auto& [quality, name] : {std::pair(engine::GraphicsQuality::Low, "Hit"),
                                        {engine::GraphicsQuality::Middle, "Hit"},
                                        {engine::GraphicsQuality::High, "HitHigh"}}) {
        engine::Settings::Instance().SetGraphicsQuality(quality);
        Load("Hit");
        EXPECT_EQ(effect->ResName(), name);
    }
}

TEST_F(EffectTest, KnowsHowLongItsParticlesAreSeen) {
    Add("Long", R"({"Behaviours": [{"Type": "Particles", "Delay": [0, 1], "Lifetime": [0.5, 3], "Duration": 2}],
                    "Children": [{"Active": false, "Behaviours": [{"Type": "Particles", "Duration": 9}]}]})");
    Load("Long");
    platform::SceneObject& object = *effect->Object();
    // The longest delay plus the larger of Duration and the longest lifetime: 1 + max(2, 3) = 4,
    // and with a Duration of 5 it is 1 + max(5, 3) = 6.
    EXPECT_EQ(GetParticleDuration(object, false, false, false), 4);
    Sparks().settings.Duration = 5;
    EXPECT_EQ(GetParticleDuration(object, false, false, false), 6);
    // With these flags the inactive child counts too, and its 9 exceeds the 6 of the object
    // itself.
    EXPECT_EQ(GetParticleDuration(object, true, true, false), 9);
    // A rate that may drop to 0 leaves Duration out: 1 + 3 = 4.
    Sparks().settings.Rate = {0, 5};
    EXPECT_EQ(GetDuration(Sparks(), false), 4);
    // Looping has no end, reported as -1 unless the last argument allows loops. Without emission
    // the result is 0 even for a loop.
    Sparks().settings.IsLooping = true;
    EXPECT_EQ(GetDuration(Sparks(), false), -1);
    EXPECT_EQ(GetDuration(Sparks(), true), 4);
    Sparks().settings.IsEmitting = false;
    EXPECT_EQ(GetDuration(Sparks(), false), 0);
    // No particles at all also give -1, so the value alone doesn't tell this from a loop.
    EXPECT_EQ(GetParticleDuration(platform::SceneObject::Create("none"), true, true, false), -1);
}

TEST_F(EffectTest, ModelsInViewsCanBeShapesOnly) {
    loader.assets["Assets/Res/UIModels/Hero.template"] =
        platform::Template::Parse(R"({"Behaviours": [{"Type": "Shape"}]})", "Hero");
    const auto model = base::Make<UIModelResource>();
    // Nothing is loaded yet, so there is no shape to darken and the call must do no harm.
    model->ToBlack();
    model->Load(PoolType::INVALID, "Hero", true);
    const auto shape = model->Object()->Get<platform::Shape>();
    model->ToBlack();
    EXPECT_EQ(shape->Tint, (platform::Color{0, 0, 0, 153}));
    model->ToWhite();
    EXPECT_EQ(shape->Tint, platform::Color::White());
}

} // namespace
} // namespace framework
