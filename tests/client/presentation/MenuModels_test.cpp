/*
 * Exercises the loading of menu models when requests overlap, fail or hit full pools, and the
 * poses of a loaded hero. The loader is a singleton that keeps one current model; each request
 * carries a letter that its callback appends to a string, so that string tells which requests were
 * delivered and in what order.
 */
#include "client/presentation/models/CharacterSkeleton.h"
#include "client/presentation/models/ModelLoadController.h"
#include "client/support/GameTest.h"
#include "framework/resource/PoolManager.h"

namespace client {
namespace {

class MenuModelsTest : public BeginnerTest {
protected:
    static ModelLoadController& Loader() { return ModelLoadController::Instance(); }
    // The cast throws while the current model is a weapon, so call this only after a hero was
    // requested.
    static HeroModelData& Hero() { return dynamic_cast<HeroModelData&>(*Loader().CurModelData()); }

    void Show(char name, ModelType type, int32_t heroID, int32_t weaponID, int32_t morphLevel = 0) {
        Loader().ShowModel(
            type, heroID, 0, weaponID, [this, name] { delivered += name; }, ModelAnimatorType::NormalUI, weaponID != 0,
            morphLevel);
    }

    std::string delivered;
};

TEST_F(MenuModelsTest, OnlyTheLastRequestIsDeliveredWithItsOwnWeapon) {
    // At every stage of the first load, for another hero and for the same one.
    for (int frames = 0; frames < 4; frames++) {
        for (const int32_t firstHero : {1, 2}) {
            // Empties the pools so that each round loads from the start; a pooled model would skip
            // the stages that this is about.
            PoolManager::Instance().ReleaseAll();
            Show('a', ModelType::Hero, firstHero, 2);
            for (int i = 0; i < frames; i++) game.Step(0.02);
            // The first request may already have been delivered within these frames, which is
            // fine. Only a delivery after the second request would be wrong.
            delivered.clear();
            Show('b', ModelType::Hero, 1, 11, 1);
            game.Run(0.5);
            EXPECT_EQ(delivered, "b");
            EXPECT_EQ(Hero().ID, 1);
            EXPECT_EQ(Hero().CurWeaponModelRes, std::vector<std::string>{"WishKnife"});
            // Exactly one child: the first request's weapon must not hang in the hand as well.
            EXPECT_EQ(Hero().Skeleton->GetNodeTransform("RightHand")->ChildCount(), 1u);
            // A delivered model stays inactive until someone makes it visible.
            EXPECT_FALSE(Hero().Model->Object()->IsActive());
        }
    }
    // This reference keeps the data alive after the loader moves on, so that the release of its
    // model can be seen.
    const Ref<ModelData> hero = Loader().CurModelData().Get();
    Show('w', ModelType::Weapon, 0, 11);
    EXPECT_FALSE(hero->Model->Object());
    game.Run(0.5);
    EXPECT_EQ(Loader().CurModelData()->Model->ResName(), "CakeKnife_Show");
    Loader().ClearAllModelData();
    EXPECT_FALSE(Loader().CurModelData()->Model->Object());
}

TEST_F(MenuModelsTest, AFailedLoadBlocksNoLaterRequest) {
    Show('x', ModelType::Hero, 999, 1);
    Show('x', ModelType::Weapon, 0, 999);
    game.Run(0.5);

    // A full pool fails the hero's load, and then that of the weapon.
    std::vector<Ref<Recyclable>> taken;
    for (const int32_t pool : {PoolType::BATTLE_ARTICLE, PoolType::HALL_MODEL})
        while (PoolManager::Instance().HasFreeSpace(pool))
            taken.push_back(PoolManager::Instance().AddAndGet(pool, "Taken", &SceneObject::Create("Taken")));
    // The second try shows that the first failure left no request pending.
    for (int i = 0; i < 2; i++) {
        Show('x', ModelType::Hero, 1, 1);
        game.Run(0.5);
    }
    EXPECT_EQ(delivered, "");
    PoolManager::Instance().Release(PoolType::HALL_MODEL);
    Show('a', ModelType::Hero, 1, 1);
    game.Run(1);
    // The weapons' pool is still full, so the hero is delivered without a weapon: a missing weapon
    // doesn't hold back the callback, whereas a missing hero does.
    EXPECT_FALSE(Hero().Skeleton->HasAcces("BreadKnife"));
    PoolManager::Instance().Release(PoolType::BATTLE_ARTICLE);
    Show('b', ModelType::Hero, 1, 1);
    game.Run(0.5);
    EXPECT_TRUE(Hero().Skeleton->HasAcces("BreadKnife"));
    EXPECT_EQ(delivered, "ab");
}

// A pose asked for during a change waits until the change is over, and a later one replaces it:
// neither check finds the bow's pose that was requested in between.
TEST_F(MenuModelsTest, APoseWaitsForTheChangeThatIsPlaying) {
    Show('a', ModelType::Hero, 1, 0);
    game.Run(0.5);
    EXPECT_EQ(Hero().CurWeaponModelID, 0);
    Hero().Model->SetVisible(true);
    const Animator& animator = *Hero().Model->Animator();
    Hero().PlayAnimation(1, true);
    game.Run(0.2);
    Hero().PlayAnimation("Bow_Idle_10");
    Hero().PlayAnimation(1, false);
    game.Run(0.3);
    EXPECT_EQ(animator.CurrentState(), "Dual_Idle_10");
    game.Run(0.4);
    EXPECT_EQ(animator.CurrentState(), "Dual_Idle_12");
}

} // namespace
} // namespace client
