// The battle's own configuration: parsing, merging of movements, and queries.
#include "battle/Sample.h"

#include "base/EngineLog.h"
#include "battle/ai/RoguelikeCreatureAgent.h"
#include "battle/ai/RoguelikeGuideAgent.h"
#include "battle/ai/nodes/NodeSets.h"
#include "battle/util/CoreExtension.h"
#include "config/Global.h"
#include "config/records/GameplayBeatDefine.h"
#include "config/records/GlobalDefine.h"
#include "framework/EngineLogCapture.h"

#include <gmock/gmock.h>

#include <set>

namespace battle {
namespace {

using testing::ElementsAre;

// Puts skill and buff records into ConfigManager and checks what the manager makes of them: which
// movements it joins, which records it refuses and which it still finds after a replacement. The
// manager is a singleton that keeps its records between tests, so each test that queries it
// installs its own data first. The sample tests check that heroes, rooms and behaviour trees fit
// together, and the last ones ask single records about their flags without the manager.
FrameData Movement(float begin, float end, const std::string& param) {
    return {{begin, end}, {{TriggerType::BeginMoving, param}, {TriggerType::EndMoving, ""}}, {}};
}

// Everything the manager held before is replaced by a single skill. The frames are returned as a
// copy, so a result can be fed in again although that call replaces the records it came from.
std::vector<FrameData> Merged(std::vector<FrameData> frames) {
    BattleTables tables;
    tables.skills.emplace_back().frames = std::move(frames);
    ConfigManager::Instance().SetConfigs(std::move(tables));
    return ConfigManager::Instance().Skills()[0].frames;
}

TEST(ConfigManager, MergesMovementsThatFollowOneAnother) {
    // The later movement comes first in the list and a sound stands between the two, so joining
    // can't depend on neighbouring places. The result is ordered by begin: the sound at 0.1, then
    // one movement from 0.3 to 0.8.
    const FrameData other{{0.1f}, {{TriggerType::PlaySound, ""}}, {}};
    const auto merged = Merged(
        {Movement(0.5f, 0.8f, R"({"distance": 2})"), other, Movement(0.3f, 0.5f, R"({"distance": 1, "avoid": true})")});
    ASSERT_EQ(merged.size(), 2u);
    EXPECT_EQ(merged[0].triggers[0].type, TriggerType::PlaySound);
    EXPECT_THAT(merged[1].times, ElementsAre(0.3f, 0.8f));
    ASSERT_EQ(merged[1].moving.size(), 2u);
    EXPECT_EQ(merged[1].moving[0].time, FP(0.5f) - FP(0.3f));
    EXPECT_TRUE(merged[1].moving[0].avoid);
    EXPECT_EQ(merged[1].moving[1].distance, 2);
    EXPECT_EQ(Merged(merged)[1].moving.size(), 2u); // idempotent
}

TEST(ConfigManager, LeavesOtherMovementsApart) {
    const struct {
        std::string_view why;
        std::vector<FrameData> frames;
        // A lone or unreadable movement gets no steps, two readable ones that can't be joined get
        // one each. With a locked target between them, 0 to 1 and 1 to 3 are still joined into two
        // steps, while the locked frame stays without any, hence 0 and 2.
        std::vector<size_t> steps; // for each resulting frame
    } cases[] = {
        {"one alone", {Movement(0, 1, "{}")}, {0}},
        {"a gap", {Movement(0, 1, "{}"), Movement(1.01f, 2, "{}")}, {1, 1}},
        {"another angle", {Movement(0, 1, "{}"), Movement(1, 2, R"({"angle": 5})")}, {1, 1}},
        {"a locked target between",
         {Movement(0, 1, "{}"), Movement(1, 2, R"({"lockTarget": true})"), Movement(1, 3, "{}")},
         {0, 2}},
        {"unreadable", {Movement(0, 1, "{"), Movement(1, 2, "")}, {0, 0}},
    };
    for (const auto& one : cases) {
        std::vector<size_t> steps;
        for (const FrameData& frame : Merged(one.frames)) steps.push_back(frame.moving.size());
        EXPECT_EQ(steps, one.steps) << one.why;
    }
}

TEST(ConfigManager, LeavesOutRecordsThatMeanNothing) {
    const framework::EngineLogCapture log;
    ConfigManager& configs = ConfigManager::Instance();
    configs.SetConfigs(FromJson<BattleTables>(R"({
        "skills": [{"id": 1, "type": 99}, {"id": 2, "name": "first"}, {"id": 2, "name": "second"},
                   {"id": 3, "frames": [{"times": ["NaN"]}]}],
        "buffs": [{"id": 1, "propertyEffects": [{"Type": 100000}]}, {"id": 2}]})"));
    EXPECT_THAT(log.lines, ElementsAre("The skill 1 is left out: its type means nothing.",
                                       "The skill 2 is there twice: the second is left out.",
                                       "The skill 3 is left out: its times means nothing.",
                                       "The buff 1 is left out: its Type means nothing."));
    ASSERT_EQ(configs.Skills().size(), 1u);
    EXPECT_EQ(configs.GetSkillConfig(2)->name, "first");

    // An empty list is not the same as none: the empty vector removes the skills, while {} for the
    // buffs leaves those in place.
    configs.SetSkillConfigs(std::vector<SkillData>(), {}, {}, {});
    EXPECT_FALSE(configs.GetSkillConfig(2));
    EXPECT_TRUE(configs.GetBuffConfig(2)) << "no buffs were given";
    configs.ClearAllDic();
    EXPECT_FALSE(configs.GetBuffConfig(2));
}

TEST(ConfigManager, ReadsTheSampleWorld) {
    const framework::EngineLogCapture log;
    UseBattleSample();
    EXPECT_THAT(log.lines, ElementsAre());
    const ConfigManager& configs = ConfigManager::Instance();
    EXPECT_EQ(configs.GetSkillConfig(1601)->type, SkillType::Roll);
    EXPECT_EQ(configs.GetSkillConfig(1601)->frames[1].moving.size(), 2u);
    EXPECT_EQ(configs.GetSkillOrEffectConfig(1, SkillGroupType::Effect)->name, "Letter");
    EXPECT_EQ(configs.GetAnimationConfig("Hero")->GetClipLengthByState("Roll"), 0.45f);
    EXPECT_EQ(configs.GetAnimationConfig("hero").Get(), nullptr);
    EXPECT_EQ(configs.GetMonsterGroup(21)->MinimalCost(), 2);
    EXPECT_EQ(configs.GetRoomConfig(1)->Waves[0].GetInitialCost(configs.MonsterGroups()), 2);
}

TEST(ConfigManager, KeepsReplacedRecordsForTheBattlesThatKnowThem) {
    ConfigManager& configs = ConfigManager::Instance();
    // The returned pointer owns nothing. It can be read after the next replacement only if someone
    // holds the records in use.
    const auto replace = [&](int32_t id) {
        std::vector<SkillData> skills(1);
        skills[0].id = id;
        configs.SetSkillConfigs(std::move(skills), {}, {}, {});
        return configs.GetSkillConfig(id).Get();
    };
    const SkillData* first = replace(1);
    auto running = configs.Use();
    const SkillData* second = replace(2);
    // The copy is made while running still holds the records, and it covers both the first,
    // current at Use(), and the second, which was added afterwards. It has to exist before running
    // is reset.
    const auto ended = std::make_unique<ConfigManager::RecordsInUse>(*running);
    running = nullptr;
    // The temporary from Use() ends with the return, so only the manager still owns the third set
    // of records and the next replacement frees it.
    const std::weak_ptr<const void> third = [&] {
        replace(3);
        return std::weak_ptr(configs.Use()->front());
    }();
    replace(4);
    EXPECT_TRUE(third.expired()) << "no battle has seen it";
    EXPECT_EQ(configs.GetSkillConfig(1).Get(), nullptr);
    EXPECT_EQ(first->id, 1);
    EXPECT_EQ(second->id, 2);
}

// The sample heroes have their initial equipment, and their rooms have a gate.
TEST(SampleWorld, HeroesAndRooms) {
    UseBattleSample();
    for (const int32_t id : {1, 2, 3}) {
        const Ref<HeroProto> hero = SampleHero(id);
        for (const SkillSlot slot :
             {SkillSlot::Attack, SkillSlot::Smash, SkillSlot::Special, SkillSlot::Dodge, SkillSlot::Shield})
            EXPECT_TRUE(hero->IsSkillAvailable(slot)) << "hero " << id << ", slot " << static_cast<int>(slot);
    }
    for (const RoomDefine& room : ConfigData().Room) {
        const MapData map = SampleScene(0, &room);
        EXPECT_EQ(map.ColCount, 13);
        EXPECT_EQ(map.GateCell.y, map.RowCount - 1);
    }
}

// Every tree can be parsed for its agent class and only uses existing nodes.
TEST(SampleWorld, TreesKnowTheirNodes) {
    UseBattleSample();
    BattleRegister::RegisterAll();
    GuideRegister::RegisterAll();
    const config::GlobalDefine& global = *config::Global::Define();
    // The names collected here decide which agent class loads a tree: those used by rooms, beats
    // and the two global entries go to the guide agent, the rest to the creature agent.
    std::set<std::string> stories{std::string(global.StoryAfterEnterRoom_1), std::string(global.StoryAfterEnterRoom_2)};
    for (const RoomDefine& room : ConfigData().Room)
        for (const config::Text& tree : room.StoryBehaviorTree) stories.insert(std::string(tree));
    for (const config::GameplayBeatDefine& beat : ConfigData().GameplayBeat)
        stories.insert(std::string(beat.BehaviorTree));

    std::string complaints;
    const int listener = EngineLog::Listen([&](const std::string& message, const std::string&, LogKind kind) {
        if (kind != LogKind::Log) complaints += message + "\n";
    });
    size_t count = 0;
    for (const auto& file : std::filesystem::directory_iterator(SampleFolder() / "trees")) {
        const std::string name = file.path().stem();
        count++;
        const bool isRead =
            stories.contains(name) ? RoguelikeGuideAgent().Load(name) : RoguelikeCreatureAgent().Load(name);
        EXPECT_TRUE(isRead) << name;
    }
    // The listener refers to the local complaints, so it must be gone before this test returns.
    EngineLog::Unlisten(listener);
    EXPECT_EQ(complaints, "");
    // An empty folder would pass the loop without a single check.
    EXPECT_GT(count, 10u);
}

TEST(SkillData, AnswersByItsFlags) {
    SkillData skill;
    skill.id = 12;
    // With its type unset the skill gets 100000 added to its id; as a Normal one it keeps the
    // plain 12.
    EXPECT_EQ(skill.DataCombineID(), 100012);
    skill.type = SkillType::Normal;
    EXPECT_EQ(skill.DataCombineID(), 12);
    skill.con_targetMonsterRankFlag = 8;
    EXPECT_TRUE(skill.HasCritParam(MonsterRank::Boss));
    EXPECT_FALSE(skill.HasCritParam(MonsterRank::Trap));
    skill.con_targetMonsterRankFlag = -1;
    EXPECT_TRUE(skill.HasCritParam(MonsterRank::Trap));
    // -1 has every bit set and so contains the 4; 0 has none, so not even a question for all bits
    // finds one.
    EXPECT_TRUE(HasFlag(-1, 4));
    EXPECT_FALSE(HasFlag(0, -1));
}

TEST(BuffData, AnswersByItsFlags) {
    BuffData buff;
    EXPECT_TRUE(buff.IsBindSkillAlterMatched(SkillSlot::Attack));
    buff.bindAlterFlag = 8;
    EXPECT_TRUE(buff.IsBindSkillAlterMatched(SkillSlot::Special));
    EXPECT_FALSE(buff.IsBindSkillAlterMatched(SkillSlot::Attack));
    EXPECT_THAT(buff.GetBindTriggerSkillTypes(), ElementsAre());
    buff.bindTriggerFlag = 6;
    EXPECT_THAT(buff.GetBindTriggerSkillTypes(), ElementsAre(SkillType::Normal, SkillType::Powerful));

    // Immunity needs a common bit and a level at least as high as the control's. Level 1 against 2
    // fails, 2 against 2 holds; 8 and 4 share no bit, and a control of 0 shares none even with -1,
    // so the last case fails despite level 9.
    const struct {
        int32_t immuneTo, immuneLevel, control, level;
        bool isImmune;
    } cases[] = {{8, 1, 8, 2, false}, {8, 2, 8, 2, true},  {8, 2, 4, 1, false},
                 {-1, 2, 4, 1, true}, {8, 2, -1, 1, true}, {-1, 9, 0, 1, false}};
    for (const auto& one : cases) {
        buff.buffImmuneControlFlag = one.immuneTo;
        buff.immuneControlLevel = one.immuneLevel;
        EXPECT_EQ(buff.ImmuneControlTo(one.control, one.level), one.isImmune) << one.immuneTo << " " << one.control;
    }
}

} // namespace
} // namespace battle
