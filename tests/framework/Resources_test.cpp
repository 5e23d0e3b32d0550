/*
 * Loads game resources through a loader whose assets the test defines, and follows them from
 * request to release. A resource asks its pool or the loader, reports its state to a callback, is
 * updated by the application's steps and gives its handle back when unloaded. The loader's count
 * of open handles and its list of requested names show whether anything leaked or was loaded
 * twice. The last tests read configuration files, check patch signatures and drive animators.
 */
#include "base/OwnerScope.h"
#include "battle/levels/MapData.h"
#include "framework/EngineLogCapture.h"
#include "framework/TestLoader.h"
#include "framework/common/FollowTarget.h"
#include "framework/common/SelfDestruct.h"
#include "framework/resource/AnimatorResource.h"
#include "framework/resource/GameResRoller.h"
#include "framework/resource/ModelResource.h"
#include "framework/resource/PatchSeal.h"
#include "framework/resource/PoolManager.h"
#include "framework/resource/SceneObjectResource.h"
#include "platform/Application.h"
#include "platform/scene/Scene.h"
#include "platform/scene/Template.h"
#include "platform/sound/AudioClip.h"

#include <gmock/gmock.h>

#include <openssl/evp.h>

namespace framework {
namespace {

struct Model : SceneObjectResource {
    // Folder and extension are put around the name given to Load: "Hero" becomes
    // "Models/Hero.object", the key the fixture registers.
    AssetDesc Desc() const override { return {"Models/", "object"}; }
    bool HasUpdateFunction() const override { return true; }
    void OnUpdate() override {
        updates++;
        // Lets a test unload the resource from within its own update.
        if (unloadsItself) Unload();
    }
    int updates = 0;
    bool unloadsItself = false;
};

struct ResourceTest : testing::Test {
    ResourceTest() {
        loader.assets["Models/Hero.object"] =
            platform::Template::Parse(R"({"Behaviours": [{"Type": "SelfDisable"}]})", "hero");
        // Two places and no cloning, so a third object in use at the same time is an error.
        PoolManager::Instance().InitPool(PoolType::HALL_MODEL, {2, &SceneObjectRecyclableBehavior::Instance(), false});
    }
    ~ResourceTest() override {
        // The pools go first. Their entries hold handles that count down a member of the loader,
        // so the loader's manager has to be released after them.
        PoolManager::Release();
        GameResRoller::Release();
        ResLoaderManager::Release();
    }
    // Appends the state at the time of the call, for example "Normal ". The result refers to the
    // fixture and must not outlive it.
    GameResource::GameResourceLoaded Note() {
        return [this](GameResource& self) { states += base::EnumName(self.State()) + " "; };
    }

    platform::Application application;
    TestLoader& loader = ResLoaderManager::Instance().CreateLoader<TestLoader>();
    EngineLogCapture log;
    std::string states;
};

TEST_F(ResourceTest, LoadsGivesBackAndHoldsWhatWasSetBefore) {
    const auto model = base::Make<Model>();
    auto& parent = platform::SceneObject::Create("parent");
    parent.GetTransform().SetPosition({10, 0, 0});
    // Parent, position and name are set while there is no object yet. The resource keeps them and
    // applies them once it is loaded.
    model->SetParent(&parent);
    model->SetPosition({1, 0, 0});
    model->SetName("shown");
    // A component needs an object to sit on, so before loading there is none to return.
    EXPECT_EQ(model->AddComponent<FollowTarget>(), nullptr);
    // False loads asynchronously: nothing is reported until the loader completes its waiting
    // requests.
    model->Load(PoolType::INVALID, "Hero", false, Note());
    bool isLoaded = false;
    base::OwnerScope scope;
    // Takes its data as parameters, not captures. The lambda is a temporary that is gone when the
    // coroutine resumes, whereas parameters are kept in the coroutine's frame.
    scope.Run([](Model& model, bool& isLoaded) -> base::Task<> {
        co_await model.Loaded();
        isLoaded = model.HasLoaded();
    }(*model, isLoaded));
    EXPECT_EQ(states, "");
    loader.CompleteAll();
    EXPECT_EQ(states, "Normal ");
    EXPECT_TRUE(isLoaded);

    const base::WeakRef<platform::SceneObject> object = model->Object();
    // World position: the parent's 10 plus the local 1.
    EXPECT_EQ(object->GetTransform().Position(), (platform::Vector3{11, 0, 0}));
    EXPECT_TRUE(object->IsActive());
    EXPECT_EQ(object->Name(), "shown");
    // GetComponent with false doesn't give the component that came with the template, while
    // TryGetComponent does find it.
    EXPECT_EQ(model->GetComponent<SelfDisable>(false), nullptr);
    SelfDisable* own = nullptr;
    EXPECT_TRUE(model->TryGetComponent(own));
    // With true, the second call must not add another component but give the first again.
    EXPECT_EQ(model->GetComponent<FollowTarget>(true), model->GetComponent<FollowTarget>(true));
    EXPECT_EQ(loader.open, 1);
    application.Step();
    EXPECT_EQ(model->updates, 1);

    model->Unload();
    EXPECT_EQ(model->State(), ResourceState::Released);
    // The weak reference turns empty because the object is destroyed, not just hidden.
    EXPECT_FALSE(object);
    EXPECT_EQ(loader.open, 0);
    application.Step();
    // An unloaded resource is no longer updated, so the count stays at 1.
    EXPECT_EQ(model->updates, 1);
    model->AddLoadedCallback(Note());
    // One "Released" in all, although the callback was given both to Load and after the unload.
    EXPECT_EQ(states, "Normal Released ");
}

TEST_F(ResourceTest, TakesFromItsPoolAndPutsBack) {
    const auto load = [&] {
        auto model = base::Make<Model>();
        model->Load(PoolType::HALL_MODEL, "Hero", true, Note());
        return model;
    };
    auto first = load();
    auto second = load();
    // The first two models occupy both places. This one asks the loader, finds no room and ends in
    // an error.
    EXPECT_EQ(load()->State(), ResourceState::Error); // the pool is full
    EXPECT_EQ(states, "Normal Normal Error ");
    platform::SceneObject* object = first->Object();
    first->Unload();
    // The second call has no effect, so the object isn't put back twice.
    first->Unload();
    // A pooled object is switched off and kept, so the next load gets the very same one.
    EXPECT_FALSE(object->IsActive());
    first = load();
    EXPECT_EQ(first->Object(), object);
    // Three requests come from the two first loads and the failed one. The reused object needed
    // none.
    EXPECT_EQ(loader.asked.size(), 3u);
    // Dropping the last reference must also put the object back.
    first = nullptr; // without calling Unload
    EXPECT_FALSE(object->IsActive());
    EXPECT_EQ(loader.open, 2); // held by the pool
    PoolManager::Instance().ReleaseAll();
    // Releasing the pool closes both handles, even that of the second model, which is still in
    // use.
    EXPECT_EQ(loader.open, 0);
}

TEST_F(ResourceTest, ACloneHasNothingToDoWithWhatItsOriginalHangsOn) {
    PoolManager::Instance().InitPool(PoolType::HALL_WEAPON, {2, &SceneObjectRecyclableBehavior::Instance(), true});
    const auto room = platform::Scene::Create("room");
    // The hand created next goes into the active scene, so the list of roots below can be compared
    // exactly.
    room->MakeActive();
    auto& hand = platform::SceneObject::Create("hand");
    const auto held = base::Make<Model>();
    held->SetParent(&hand);
    held->Load(PoolType::HALL_WEAPON, "Hero", true);
    // The only entry is in use by the model, so this one is a clone. It must not take over the
    // parent, or it would be destroyed with the hand.
    const auto clone = PoolManager::Instance().Get(PoolType::HALL_WEAPON, "Hero");
    ASSERT_TRUE(clone);
    EXPECT_FALSE(clone->As<platform::SceneObject>()->Parent());
    EXPECT_THAT(room->Roots(), testing::ElementsAre(&hand)); // still destroyed with its scene
}

TEST_F(ResourceTest, TellsOfEveryEnd) {
    auto model = base::Make<Model>();
    model->Load(PoolType::INVALID, "Hero", false, Note());
    model->Unload();
    // A running load can't be stopped. The resource waits in this state until the loader answers,
    // then gives the result back and reports Released.
    EXPECT_EQ(model->State(), ResourceState::Aborting);
    loader.CompleteAll();
    EXPECT_EQ(states, "Released ");
    model->Load(PoolType::INVALID, "Missing", true, Note());
    // Reports the error at once, even though the load is asynchronous, because no completion
    // follows here.
    model->Load(PoolType::INVALID, "", false, Note());
    EXPECT_EQ(states, "Released Error Error ");
    model->Load(PoolType::INVALID, "Hero", false, Note());
    // With the resource gone, the late answer of the loader must not call its callback.
    model = nullptr;
    loader.CompleteAll();
    EXPECT_EQ(states, "Released Error Error ");

    model = base::Make<Model>();
    // The model is destroyed by its own callback while Load is still running, so Load must not
    // rely on the caller's reference.
    model->Load(PoolType::INVALID, "Hero", true, [&](GameResource& self) { // releases the last reference
        states += self.Name();
        model = nullptr;
    });
    EXPECT_EQ(model, nullptr);
    model = base::Make<Model>();
    model->unloadsItself = true;
    model->Load(PoolType::INVALID, "Hero", true);
    for (int i = 0; i < 2; i++) application.Step();
    // It unloads itself in the first step and is left out of the second. The roller keeps no entry
    // for it.
    EXPECT_EQ(model->updates, 1);
    EXPECT_EQ(GameResRoller::Instance().activeCount(), 0);
}

TEST_F(ResourceTest, ReadsFilesOfTheFixedFolders) {
    auto& resources = ResLoaderManager::Instance();
    loader.AddText("Assets/Res/Configs/Config/Item.bytes", "raw");
    loader.AddText("Assets/Res/Configs/Map/Room.json", R"({"RowCount": 7, "ColCount": 9, "Obstacles": []})");
    // The leading slash of the name and the dot of the extension are dropped. The file asked for
    // is Assets/Res/Configs/Config/Item.bytes.
    EXPECT_EQ(resources.LoadRawDefineSync("/Item", ".bytes"), "raw");
    EXPECT_EQ(resources.LoadMapSync("Room")->RowCount, 7);
    // A map that doesn't exist gives null, unlike a broken one, which throws.
    EXPECT_EQ(resources.LoadMapSync("None"), nullptr);
    // These calls return contents, so they close their handles themselves.
    EXPECT_EQ(loader.open, 0);
    EXPECT_EQ(resources.GetLoader<TestLoader>(), &loader);
    // The fixture's loader belonged to this instance and isn't used after this. The new instance
    // has no loader: it finds nothing, but the calls still work.
    ResLoaderManager::Release();
    ResLoaderManager::Instance().ReleaseUnusedAssets();
    EXPECT_EQ(ResLoaderManager::Instance().LoadSync("a", "b"), nullptr);
}

TEST_F(ResourceTest, NamesFilesThatAreMissingOrBroken) {
    auto& resources = ResLoaderManager::Instance();
    // Nothing at all, a text that breaks off, an array in place of an object, a negative count and
    // a count that isn't accepted. The exception has to name the file, as the parser's message
    // alone wouldn't tell which one is broken.
    for (const char* text : {"", R"({"RowCount": 7, "Col)", "[]", R"({"RowCount": 7, "ColCount": -1})",
                             R"({"RowCount": 7, "ColCount": 9, "EffectiveRowCount": 257})"}) {
        loader.AddText("Assets/Res/Configs/Map/Cellar.json", text);
        EXPECT_THAT([&] { resources.LoadMapSync("Cellar"); },
                    testing::ThrowsMessage<base::FormatException>(testing::HasSubstr("Map/Cellar")))
            << text;
    }
    loader.AddText("Assets/Res/Configs/Camera.asset", "{");
    EXPECT_THAT([&] { resources.LoadConfigSync<battle::MapData>("Camera"); },
                testing::ThrowsMessage<base::FormatException>(testing::HasSubstr("Configs/Camera")));
    EXPECT_FALSE(resources.LoadSoundSync("Bell"));
    // The missing sound is logged, not thrown. It is the only line, so the broken files above were
    // reported by their exceptions alone.
    EXPECT_THAT(log.lines, testing::ElementsAre("The resource Assets/Res/Sounds/SFX/Bell is missing."));
}

TEST_F(ResourceTest, HandsOutNoPatchThatItsPublisherDidNotSign) {
    // A new key pair for each run. Ed25519 has public keys of 32 bytes and signatures of 64, hence
    // the sizes of the strings below.
    EVP_PKEY* key = EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519");
    std::string publicKey(32, '\0');
    size_t size = publicKey.size();
    EVP_PKEY_get_raw_public_key(key, reinterpret_cast<unsigned char*>(publicKey.data()), &size);
    const auto sign = [&](const std::string& text) {
        std::string signature(64, '\0');
        size_t length = signature.size();
        EVP_MD_CTX* context = EVP_MD_CTX_new();
        // The digest stays null because Ed25519 does its own hashing. It also takes the whole text
        // in one call, so there is no update step.
        EVP_DigestSignInit(context, nullptr, nullptr, nullptr, key);
        EVP_DigestSign(context, reinterpret_cast<unsigned char*>(signature.data()), &length,
                       reinterpret_cast<const unsigned char*>(text.data()), text.size());
        EVP_MD_CTX_free(context);
        return signature;
    };
    auto& resources = ResLoaderManager::Instance();
    loader.AddText("Assets/Res/IL/fix.bytes", "patch");
    // The signed text is the name, a line break and the contents, which ties a signature to one
    // file name.
    loader.AddText("Assets/Res/IL/fix.sig", sign("fix\npatch"));
    EXPECT_FALSE(resources.LoadILPatch("fix")); // no key was set yet
    PatchSeal::SetKey(publicKey);
    EXPECT_EQ(resources.LoadILPatch("fix"), "patch");
    loader.AddText("Assets/Res/IL/fix.bytes", "patch!");
    // One byte was added, and the old signature no longer fits.
    EXPECT_FALSE(resources.LoadILPatch("fix"));
    loader.AddText("Assets/Res/IL/other.bytes", "patch");
    // Contents and signature are both genuine, but the signature was made for the name "fix", so
    // it doesn't count for "other".
    loader.AddText("Assets/Res/IL/other.sig", sign("fix\npatch"));
    EXPECT_FALSE(resources.LoadILPatch("other"));
    EXPECT_FALSE(resources.LoadILFileList("FileList"));
    loader.AddText("Assets/Res/IL/empty.bytes", "");
    EXPECT_EQ(resources.LoadILPatch("empty"), ""); // an empty file needs no signature
    EXPECT_EQ(log.lines.size(), 3u);
    // The key is set through a static function and outlasts the fixture, so the test doesn't leave
    // its own behind.
    PatchSeal::SetKey("");
    EVP_PKEY_free(key);
}

struct ModelTest : ResourceTest {
    ModelTest() {
        // The animator sits on a child, so the model has to search below its root object.
        loader.assets["Assets/Res/Models/Hero.template"] =
            platform::Template::Parse(R"({"Children": [{"Behaviours": [{"Type": "Animator"}]}]})", "Hero");
        // Bow exists in both forms, Axe only as a plain controller. The first 8 characters, such
        // as "Hero_Bow", become the controller's name.
        for (const char* name : {"Hero_Bow.controller", "Hero_Bow.overrideController", "Hero_Axe.controller"})
            loader.assets["Assets/Res/Models/Animators/" + std::string(name)] =
                platform::AnimatorController::MakeOpen(std::string(name).substr(0, 8));
        model->Load(PoolType::INVALID, "Hero", true);
        model->SwitchAnimator("Hero", "Bow");
        application.Step();
    }
    // Destroyed before the base fixture's destructor runs, so the managers still exist when the
    // model gives its handles back.
    base::Ref<ModelResource> model = base::Make<ModelResource>();
};

TEST_F(ModelTest, ShowsWhatItsAnimatorIsAskedFor) {
    platform::Animator& animator = *model->Animator();
    model->AnimSetDefaultState();
    EXPECT_TRUE(animator.IsInState("Idle"));
    model->AnimPlayAction("Attack", 2, 0);
    EXPECT_TRUE(animator.IsInState("Attack"));
    application.Step(0.1);
    EXPECT_GT(animator.NormalizedTime(), 0);
    model->AnimPlayAction("Attack", 2, 0.5f);
    // The same action is already playing and has moved on by the step above. Asking again starts
    // it from 0.
    EXPECT_EQ(animator.NormalizedTime(), 0); // restarts the state
    model->AnimTransferState("Stun", true);
    EXPECT_EQ(animator.GetFloat("Stun"), 1);
    model->AnimPlayAction("Hurt", 1, 0);
    // Another action also clears the parameter that the transfer had set to 1.
    EXPECT_EQ(animator.GetFloat("Stun"), 0);
    model->AnimMoveSpeed(3, 1);
    EXPECT_EQ(animator.GetFloat("Speed"), 3);
    model->AnimForceToMove();
    EXPECT_TRUE(animator.IsInState("Move"));

    loader.asked.clear();
    model->SwitchAnimator("Hero", "Bow");
    // The controller is already in use, so nothing is loaded.
    EXPECT_TRUE(loader.asked.empty());
    model->SwitchAnimator("Hero", "Axe");
    model->SwitchAnimator("Hero", "Spear"); // doesn't exist
    // A failed switch keeps the controller that was set last.
    EXPECT_EQ(animator.Controller()->Name, "Hero_Axe");
    model->Unload();
    // Without an object there is no animator, and these calls must do nothing. The reference taken
    // at the start is no longer valid here.
    model->AnimForceToMove();
    model->AnimPlayAction("Attack", 1, 0);
}

TEST_F(ResourceTest, FindsTheAnimatorOfAHerosSkin) {
    loader.assets["Assets/Res/UIModels/Animators/Red_H_03_UI.controller"] =
        platform::AnimatorController::MakeOpen("found");
    AnimatorResource named("Red_H_03_UI");
    // The name is split around the number: "Red_H_", "03" and the ending, which leads to the
    // UIModels folder.
    EXPECT_EQ(named.AnimatorInfo.HeroName, "Red_H_");
    EXPECT_EQ(named.AnimatorInfo.HeroSkinIndex, "03");
    named.Load(PoolType::INVALID, named.AnimatorInfo.ToString(), true);
    EXPECT_EQ(named.Animator()->Name, "found");
    // With 1 as the second argument, skin 03 is replaced by 00 and the ending becomes Show.
    EXPECT_EQ(AnimatorResource("H_03", 1).AnimatorInfo.ToString(), "H_00_Show");
    // A name without a skin number can't be split.
    EXPECT_THROW(AnimatorResource("H"), base::ArgumentException);
}

} // namespace
} // namespace framework
