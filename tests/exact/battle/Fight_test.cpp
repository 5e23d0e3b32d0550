// Creatures that chase, hurt, summon and replace each other. The same seed and inputs must give the same log, also when
// repeated in the same process, with another fight in parallel, and in every build.
#include "battle/TestRoom.h"
#include "exact/EveryBuild.h"

namespace battle {
namespace {

class Fight {
public:
    Fight() {
        room_.battle.run->Players[0]->InitHeros({SampleHero(1), SampleHero(2), SampleHero(3)});
        room_.Hero(1, {6, 3});
        for (int32_t i = 0; i < 12; i++) room_.Monster(201 + i % 6, {FP(1 + i), FP(12 + i % 3)});
        room_.creatures->EnableMonsterBehaviors(true);
    }

    void Play(int32_t rounds) {
        const Context::Scope inside(room_.battle.context);
        for (; rounds > 0; rounds--, round_++) {
            const auto step = static_cast<float>(round_ % 3 - 1);
            room_.battle.Input(GameInputType::PlayerMove, {.vector0 = {step, 1, 0}});
            room_.battle.Run(20);
            const Maybe<BattleCreature> monster = room_.creatures->GetRandomOppsiteCharacter();
            if (!monster) continue;
            monster->GetDamage(40, 0, {}, 0, true, {});
            if (round_ % 5 == 0)
                monster->SummonCreatureToken(32, SpawnReason::Normal, {6, 0, 18}, FPQuaternion::Identity, false);
            if (round_ % 8 == 7) room_.creatures->SwitchHero(0, 1 + round_ / 8 % 3);
        }
    }
    std::string Log() { return room_.battle.ActionLog(); }

private:
    TestRoom room_;
    int32_t round_ = 0;
};

TEST(Fight, GoesTheSameWayAgain) {
    UseBattleSample();
    std::string first;
    {
        Fight fight;
        fight.Play(40);
        first = fight.Log();
    }
    Fight again;
    Fight beside;
    for (int i = 0; i < 40; i++) {
        again.Play(1);
        beside.Play(i == 0 ? 2 : 1);
    }
    EXPECT_GT(first.size(), 5000u);
    EXPECT_TRUE(again.Log() == first);
    EXPECT_TRUE(beside.Log().starts_with(first));
    exact::ExpectSameInEveryBuild("fight", first);
}

} // namespace
} // namespace battle
