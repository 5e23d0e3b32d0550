// A run and its snapshots: heroes and their equipment, tokens, the start of a new run, and resuming.
#include "battle/Sample.h"
#include "battle/TestBattle.h"

#include "battle/config/ConfigData.h"
#include "battle/rundata/GameArchive.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameSystemManager.h"
#include "battle/shell/RandomExtensions.h"
#include "config/records/SkillCollectionDefine.h"

#include <gmock/gmock.h>

namespace battle {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

Ref<HeroProto> Hero(int32_t id, HeroStatus status = HeroStatus::NotAppeared) {
    Ref<HeroProto> hero = Make<HeroProto>();
    hero->HeroID = id;
    hero->Status = status;
    return hero;
}
Ref<SkillProto> Skill(SkillSlot slot, std::vector<int32_t> affixes) {
    Ref<SkillProto> skill = Make<SkillProto>();
    skill->Slot = slot;
    skill->Affixs = std::move(affixes);
    return skill;
}
std::vector<HeroStatus> StatusOf(const RGPlayer& player) {
    std::vector<HeroStatus> status;
    for (const Ref<HeroProto>& hero : player.Heros) status.push_back(hero->Status);
    return status;
}

TEST(RGPlayer, SwitchesHeros) {
    config::UseTables({{"Global", R"({"GhostHeroID": 99})"}});
    const Ref<RGPlayer> player = Make<RGPlayer>();
    player->Heros = {Hero(1), Hero(2), Hero(3, HeroStatus::Dead)};
    player->Heros[0]->Skills = {{SkillSlot::Attack, Skill(SkillSlot::Attack, {7})},
                                {SkillSlot::Smash, Skill(SkillSlot::Smash, {8})}};
    player->Heros[1]->Skills = {{SkillSlot::Attack, Skill(SkillSlot::Attack, {1, 2})}};

    EXPECT_TRUE(player->SwitchHero(1, false));
    EXPECT_FALSE(player->SwitchHero(1, false));
    EXPECT_FALSE(player->SwitchHero(3, false));
    EXPECT_FALSE(player->SwitchHero(5, false));
    EXPECT_THAT(StatusOf(*player), ElementsAre(HeroStatus::Battle, HeroStatus::NotAppeared, HeroStatus::Dead));

    EXPECT_TRUE(player->SwitchHero(2, false));
    EXPECT_THAT(StatusOf(*player), ElementsAre(HeroStatus::Substitution, HeroStatus::Battle, HeroStatus::Dead));
    EXPECT_THAT(player->GetSkill(SkillSlot::Attack)->Affixs, ElementsAre(7)); // they are kept when switching heroes

    EXPECT_TRUE(player->SwitchHero(3, true));
    EXPECT_EQ(player->CurrentHero->Status, HeroStatus::Battle);
    EXPECT_TRUE(player->SwitchHero(99, false));
    EXPECT_EQ(player->CurrentHero->Status, HeroStatus::Dead);
    EXPECT_EQ(player->Heros.size(), 3u);
}

TEST(HeroProto, BuildsItsSkillsFromWhatItHasOn) {
    config::UseTables({
        {"Hero", R"([{"ID": 1, "WearWeaponType": ["Dagger"], "AttackID": [10], "DodgeID": 11}])"},
        {"Weapon",
         R"([{"ID": 1, "WeaponType": "Dagger", "AttackID": 12, "MorphID": 1}, {"ID": 2, "WeaponType": "Heavy", "AttackID": 12}])"},
        {"SkillStone", R"([{"ID": 5, "SkillCollectionID": 13, "MorphID": 0}])"},
        {"Morph", R"([{"ID": 1, "SkillCollectionID": 14}])"},
        {"SkillCollection", R"([{"ID": 10, "Shield": 1}, {"ID": 11}, {"ID": 12}, {"ID": 13}, {"ID": 14}])"},
    });
    const Ref<HeroProto> hero = Hero(1);
    const auto skills = [&] {
        hero->BuildSkillsWithEquipment();
        std::string text;
        for (const auto& [slot, skill] : hero->Skills)
            text += EnumName(slot) + ":" + std::to_string(skill->Cfg->ID) + " ";
        return text;
    };
    EXPECT_EQ(skills(), "Dodge:11 ");
    hero->EquipMainWeapon(1);
    EXPECT_EQ(skills(), "Attack:10 Dodge:11 Shield:10 ");
    hero->Weapons[0].StrengthenLv = 7;
    hero->EquipMainWeapon(2); // the hero has no attack of its own for it; the shield stays
    EXPECT_EQ(hero->GetWeaponProto(2)->StrengthenLv, 7);
    EXPECT_EQ(skills(), "Attack:12 Dodge:11 Shield:10 ");
    hero->EquipMainWeapon(1);
    hero->Weapons[0].MorphLv = 1;
    hero->EquipSmashStoneByID(5);
    EXPECT_EQ(skills(), "Attack:14 Smash:13 Dodge:11 Shield:10 ");
    hero->SmashStones[0].MorphLv = 1; // to an unknown form
    EXPECT_EQ(skills(), "Attack:14 Dodge:11 Shield:10 ");
}

TEST(RelicProto, IsNamedByAllButItsAttribute) {
    RelicProto relic;
    relic.Level = 2;
    relic.AttributeParam = 0.1;
    const int32_t name = relic.UniqueID();
    relic.Attribute = Attribute::Armor;
    EXPECT_EQ(relic.UniqueID(), name);
    relic.AttributeParam = 0.2;
    EXPECT_NE(relic.UniqueID(), name);
}

TEST(Inventory, TellsOfEveryChange) {
    TestBattle battle;
    Inventory& inventory = battle.run->Players[0]->Inventory;
    inventory.SetToken(Token::Silver, 2.75);
    inventory.AddToken(Token::Silver, 1, true);
    inventory.AddToken(Token::Silver, 5, false);
    inventory.AddToken(Token::Dice, -1, false);
    EXPECT_FALSE(battle.run->Players[0]->AdventureWithDice);
    EXPECT_EQ(inventory.GetToken(Token::Silver), 8);
    EXPECT_EQ(battle.client->Text(),
              "OnPlayerTokenChanged(RGPlayer, Silver, 0, 2)\n"
              "OnAdventureTokenChanged(Silver, 1, 3)\n"
              "OnPlayerTokenChanged(RGPlayer, Silver, 1, 3)\n");
}

TEST(RunStart, GivesEveryPlayerTheTrialHeroOfTheLevel) {
    config::UseTables({
        {"Level", R"([{"ID": 1, "HeroTrialID": 4}])"},
        {"HeroTrial", R"([{"ID": 4, "HeroID": 2}])"},
        {"Hero",
         R"([{"ID": 1, "RoleID": 7}, {"ID": 2, "RoleID": 7, "InitialWearWeaponID": 3, "InitialWeaponLv": 5, "CanUseSkin": [6]}])"},
        {"WeaponBase", R"([{"ID": 3, "WeaponID": 30}])"},
    });
    TestBattle battle({}, 2);
    battle.run->LevelConstData.LevelID = 1;
    battle.run->Players[1]->Heros = {Hero(1), Hero(9)};
    battle.run->Players[1]->GlobalTalent = {1};
    battle.run->BuildData();
    for (const Ref<RGPlayer>& player : battle.run->Players) {
        EXPECT_EQ(player->CurrentHero->HeroID, 2);
        EXPECT_EQ(player->CurrentHero->EquipedMainWeaponID, 30);
        EXPECT_EQ(player->CurrentHero->BattleData.CurHP, -1);
        EXPECT_THAT(player->OwnSkins, ElementsAre(6));
        EXPECT_THAT(player->GlobalTalent, IsEmpty());
    }
    EXPECT_EQ(battle.run->Players[1]->Heros[0]->HeroID, 9); // the player's own hero with that role was replaced
}

TEST(RunStart, DrawsTheChallengesOfAnEndlessRun) {
    const struct {
        int32_t points;
        size_t drawn;
    } cases[] = {{9, 2}, {8, 1}, {2, 0}, {60, 3}};
    for (const auto& one : cases) {
        config::UseTables({
            {"Level", R"([{"ID": 1, "ContainChallengeID": [8], "ContainChallengeLevel": [1], "PPmax": )" +
                          std::to_string(one.points) + "}]"},
            {"InfiniteMode",
             R"([{"ID": 1, "RandomLoopChallengeID": [1, 2, 3], "RandomLoopChallengeMaxLv": [5, 5, 5]}])"},
            {"LevelChallenge", R"([{"ID": 8, "Level": 1, "PP": 4}])"},
        });
        TestBattle battle;
        battle.run->LevelConstData = {.LevelID = 1, .InfiniteModeID = 1};
        RandomExtensions::SetSeed(3);
        battle.run->BuildData();
        EXPECT_EQ(battle.run->InitAddedChallenges.size(), one.drawn);
        EXPECT_EQ(battle.run->ChallengesPool.size(), 3 - one.drawn);
        EXPECT_EQ(battle.run->Challenges.size(), 1 + one.drawn);
        EXPECT_EQ(battle.run->SumChallengeValue, 4);
        EXPECT_EQ(battle.client->Count("OnLevelChallengeChanged"), 1);
    }
}

TEST(RunStart, SplitsTheHerosOfAnIdleFight) {
    config::UseTables({{"Level", R"([{"ID": 1, "PlayMode": "AfkCombat"}])"}});
    TestBattle battle;
    battle.run->LevelConstData.LevelID = 1;
    battle.run->Players[0]->Heros = {Hero(1), Hero(2), Hero(3)};
    battle.run->BuildData();
    ASSERT_EQ(battle.run->PlayerCount(), 3);
    EXPECT_EQ(battle.run->Players[2]->CurrentHero, battle.run->Players[0]->Heros[2]);
    EXPECT_TRUE(battle.run->Players[2]->IsTeamMember);
}

TEST(RunStart, RaisesOtherHerosToTheFirst) {
    config::UseTables({
        {"EquipLvData",
         R"([{"Lv": 1, "StrengthenLvMax": 9, "GrowingCurve": [2], "MainInitialStrengthenCoeff": [1, 2, 4]}])"},
        {"EquipAttrAddVal", R"([{"Attribute": "Attack", "MainInitial": 10, "MainInitialStrengthen": [1, 3, 6]}])"},
    });
    const auto equipment = [](int32_t level) {
        return EquipmentProto{.Part = 1,
                              .Level = 1,
                              .StrengthenLv = level,
                              .Attributes = {{static_cast<int32_t>(Attribute::Attack), true, 0}}};
    };
    const struct {
        int32_t first, own, level;
        FP added;
    } cases[] = {
        {2, 1, 2, 10 * 2 * (3 * 2 - 1 * 1)},
        {2, 0, 2, 10 * 2 * 3 * 2}, // from 0
        {1, 2, 2, 0},              // never decreases
        {3, 1, 3, 10 * 2 * (6 * 4 - 1 * 1)},
    };
    for (const auto& one : cases) {
        TestBattle battle;
        RGPlayer& player = *battle.run->Players[0];
        player.ConstData.InitHeroID = 1;
        player.Heros = {Hero(1), Hero(2)};
        player.Heros[0]->Level = 30;
        player.Heros[0]->Equips = {equipment(one.first)};
        player.Heros[1]->Equips = {equipment(one.own)};
        battle.run->BuildData();
        EXPECT_EQ(player.Heros[1]->Level, 30);
        EXPECT_EQ(player.Heros[1]->Equips[0].StrengthenLv, one.level);
        EXPECT_EQ(FP::FromRaw(player.Heros[1]->Equips[0].Attributes[0].FpRawValue), one.added)
            << one.first << " " << one.own;
    }
}

TEST(GameArchive, BringsARunBack) {
    UseBattleSample();
    RGData run(1);
    run.LevelConstData.LevelID = 1;
    run.Challenges = {{1, 2}};
    run.InfiniteCounter.attack = 3;
    const Ref<RGPlayer> player = run.Players[0] = Make<RGPlayer>();
    player->ConstData.PlayerName = "树";
    player->Heros = {Hero(1), Hero(3, HeroStatus::Dead)};
    player->Heros[0]->EquipMainWeapon(1);
    player->Heros[0]->BuildSkillsWithEquipment();
    player->SwitchHero(3, true);
    player->CurrentHero->Status = HeroStatus::Dead;
    player->Inventory.SetToken(Token::Silver, 12.5);
    player->Inventory.SetToken(Token::Dice, 0);
    const Ref<RelicProto> relic = Make<RelicProto>();
    relic->SetCfg(ConfigData().GetRelicByID(11));
    relic->AttributeParam = 0.1;
    relic->Correction = Correction::ParamA;
    player->Relics = {relic};
    player->Npcs = {Make<NPCProto>(6)};

    const Ref<BreakPoint> snapshot = GameArchive::GenerateBreakPoint(run, {}, {{5, 999999}});
    const std::string text = WriteJson(snapshot.Get(), TypeOf<BreakPoint>()).Write();
    EXPECT_THAT(text, StartsWith(R"({"InitSequence":0,"KeyData":{"CurHP":0,"CurSilver":0,)"));
    EXPECT_THAT(text,
                testing::HasSubstr(
                    R"("StuffList":[{"UID":0,"Type":0,"ID":100,"Num":{"_serializedValue":53687091200},"Quality":0}])"));
    EXPECT_THAT(text, testing::HasSubstr(R"("Weapons":[],"SmashStones":[])"));

    BreakPoint read;
    ReadJson(read, Json::Parse(text));
    const Ref<RGData> back = GameArchive::GeneratePlayer(read);
    const RGPlayer& same = *back->Players[0];
    EXPECT_EQ(same.ConstData, player->ConstData);
    EXPECT_EQ(same.CurrentHero->HeroID, 3);
    EXPECT_EQ(same.CurrentHero->Status, HeroStatus::Battle);
    EXPECT_EQ(same.Heros[0]->GetSkill(SkillSlot::Attack)->Cfg, player->Heros[0]->GetSkill(SkillSlot::Attack)->Cfg);
    EXPECT_EQ(same.Relics[0]->UniqueID(), relic->UniqueID());
    EXPECT_EQ(same.Inventory.GetTokenFP(Token::Silver), 12.5);
    EXPECT_FALSE(same.Inventory.Tokens().Contains(Token::Dice));
    EXPECT_EQ(same.Npcs[0]->NpcID, 6);
    EXPECT_EQ(back->InfiniteCounter, InfiniteCounter());
    EXPECT_EQ(GameArchive::GeneratePlayer(*snapshot)->InfiniteCounter, run.InfiniteCounter);

    read.Basic.HeroID = 77;
    EXPECT_EQ(GameArchive::GeneratePlayer(read), nullptr);
}

TEST(GameArchive, KnowsWhereARunGoesOn) {
    const RoomTopologyLocation first{1, 0, 0, 0};
    const RoomTopologyLocation third{1, 2, 0, 0};
    const RoomTopologyLocation second{1, 1, 0, 0};
    const RoomTopologyLocation secondLoop{2, 0, 0, 0};
    const struct {
        BreakPointType type;
        bool isDead, isPassed;
        RoomTopologyLocation room, goesOn;
    } cases[] = {
        {BreakPointType::Default, false, false, first, {1, -1, 0, 0}},
        {BreakPointType::Default, false, true, first, first},
        {BreakPointType::Default, false, false, secondLoop, {2, -1, 0, 0}},
        {BreakPointType::OpenDoor, false, true, secondLoop, secondLoop},
        {BreakPointType::OpenDoor, false, false, third, third},
        {BreakPointType::Default, true, false, third, second},
        {BreakPointType::Dead, true, true, third, third},
        {BreakPointType::Pass, true, false, third, third},
        {BreakPointType::Resurgence, false, false, third, second},
    };
    for (const auto& one : cases)
        EXPECT_EQ(GameArchive::EndLocationOf(one.type, one.isDead, one.isPassed, one.room, second), one.goesOn)
            << EnumName(one.type);
}

} // namespace
} // namespace battle
