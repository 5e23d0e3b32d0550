// Which way a player's death goes, with the rules of a run at work. The numbers are the steps in the action log: 4
// another hero takes over, 5 knocked down, 7 back to life, 9 a ghost, 10 the end.
#include "battle/PlayedRun.h"

#include "battle/levels/RacingSubSystem.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "engine/shell/Settings.h"

#include <gmock/gmock.h>

#include <sstream>

namespace battle {
namespace {

using testing::ElementsAre;

class Deaths : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }

    // In the first fight.
    void Begin(int32_t levelID, PlayedRun::Options options = {}) {
        run = nullptr; // one battle ends before the next begins
        run = std::make_unique<PlayedRun>(levelID, options);
        for (int i = 0; i < 600 && GameEnvironment::Status() != GameStatus::Battle; i++) run->battle.Run(1);
        ASSERT_EQ(GameEnvironment::Status(), GameStatus::Battle);
    }
    PlayerCreature& Hero(int32_t index = 0) const {
        return *GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(index);
    }
    RGPlayer& Player(int32_t index = 0) const { return *run->battle.run->Players[static_cast<size_t>(index)]; }

    std::vector<int32_t> StepsOfDeath(int32_t index = 0) {
        const size_t before = Steps().size();
        Hero(index).GetDamage(1000000, 0, {}, 0, true, {});
        const std::vector<int32_t> steps = Steps();
        return {steps.begin() + static_cast<ptrdiff_t>(before), steps.end()};
    }
    std::vector<int32_t> Steps() const {
        std::vector<int32_t> steps;
        std::istringstream log(run->battle.ActionLog());
        for (std::string line; std::getline(log, line);)
            if (const size_t at = line.find(" step:"); at != std::string::npos)
                steps.push_back(std::stoi(line.substr(at + 6)));
        return steps;
    }

    std::unique_ptr<PlayedRun> run;
};

TEST_F(Deaths, AreTakenBackUntilNoChanceIsLeft) {
    Begin(1);
    EXPECT_THAT(StepsOfDeath(), ElementsAre(0, 1, 2, 7));
    EXPECT_EQ(run->client->fallen.size(), 1u) << "asked at once";
    run->battle.Run(90);
    EXPECT_EQ(run->client->fallen.size(), 2u) << "and with a countdown once it lies there";
    run->battle.Input(GameInputType::Revive, {.integer2 = static_cast<int32_t>(ReviveCostType::Fodder)});
    run->battle.Run(5);
    EXPECT_EQ(Hero().state, CharacterState::Fighting);
    EXPECT_GT(Hero().LifeRate(), 0.5);
    EXPECT_TRUE(BattleSettings::Instance().IsCreatureBehaviorsEnabled);

    Player().RevivalCount = Player().RelayCount = 99;
    EXPECT_THAT(StepsOfDeath(), ElementsAre(0, 1, 2, 8, 10, 11, 12));
    EXPECT_TRUE(run->IsOver());
}

TEST_F(Deaths, OfOneOfTwoEndNothingAsLongAsTheOtherStands) {
    const PlayedRun::Options together{.playerCount = 2, .fightType = FightType::Pve};
    Begin(181, together);
    EXPECT_THAT(StepsOfDeath(1), ElementsAre(0, 1, 2, 5));
    EXPECT_EQ(Hero(1).state, CharacterState::Knockdown);
    Player().RescueCount = Player().RevivalCount = Player().RelayCount = 99;
    EXPECT_THAT(StepsOfDeath(0), ElementsAre(0, 1, 2, 8, 10, 11, 12)) << "who lies on the ground doesn't stand";

    Begin(181, together);
    Player().RescueCount = Player().RevivalCount = Player().RelayCount = 99;
    EXPECT_THAT(StepsOfDeath(1), ElementsAre(0, 1, 2, 8, 9));
    EXPECT_TRUE(Hero(1).IsGhost());
    EXPECT_FALSE(run->IsOver());
    EXPECT_THAT(StepsOfDeath(0), ElementsAre(0, 1, 2, 8, 10, 11, 12)) << "nor does a ghost";
}

TEST_F(Deaths, MakeRoomForTheNextHeroOfATrophyRun) {
    Begin(121, {.prepare = [](RGPlayer& player) {
              player.Heros[0]->TrophyHeroType = TrophyHeroType::A;
              player.Heros[1]->TrophyHeroType = TrophyHeroType::B;
          }});
    const Ref<HeroProto> first = Player().Heros[0];
    const FP life = Hero().AffectedProperty().RealMaxHP();
    EXPECT_THAT(StepsOfDeath(), ElementsAre(0, 1, 2, 3, 4));
    EXPECT_EQ(Hero().heroID, 2);
    EXPECT_EQ(first->Status, HeroStatus::Substitution);
    EXPECT_EQ(FP::FromRaw(first->BattleData.CurHP), life * Global::Define()->RacingTrophyRevivedHP);

    EXPECT_THAT(StepsOfDeath(), ElementsAre(0, 1, 2, 3, 4));
    run->battle.Run(90);
    EXPECT_EQ(Hero().heroID, 1);
    EXPECT_EQ(Player().Heros[1]->Status, HeroStatus::Dead);
    EXPECT_THAT(StepsOfDeath(), ElementsAre(0, 1, 2, 3, 8, 10, 11, 12)) << "nobody is left to take over";
}

} // namespace
} // namespace battle
