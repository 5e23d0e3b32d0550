// The state that determines how a battle continues, as a list of numbers, for comparing battles.
//
//   EXPECT_EQ(BattleState(one).DifferenceTo(BattleState(other)), "");      "position.x of 201: 3.5 and 3.25"
#pragma once

#include "battle/TestBattle.h"

#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/skills/SkillSubSystem.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Transform.h"

#include <string>
#include <string_view>
#include <vector>

namespace battle {

// Flattens a battle into a list of named numbers, which can be compared entry by entry or
// condensed into a hash. The public constructor for a TestBattle enters its context first, because
// the systems are looked up through the current one, and the other constructor then collects
// global state, players and creatures. The order of collecting is part of the result: two battles
// match only if they list the same things in the same sequence.
class BattleState {
public:
    explicit BattleState(TestBattle& battle) {
        // Has to happen before anything is read. A delegating constructor would run the reading
        // first, so the state is built in the body and assigned.
        const Context::Scope inside(battle.context);
        *this = BattleState(*battle.run);
    }
    // Reads the battle in the current context.
    explicit BattleState(const RGData& run) {
        Add("status", 0, static_cast<int32_t>(GameEnvironment::Status()));
        // Draws from a local copy, because drawing from the battle's own generator would change
        // how the battle continues.
        Random next = RandomExtensions::Rnd();
        Add("next random number", 0, next.Next());
        if (const auto level = GameSystemManager::Get<LevelSubSystem>(); level && level->room)
            Add("room", 0, level->room->location.ToVector());
        for (const Ref<RGPlayer>& player : run.Players) AddPlayer(*player);
        std::vector<BattleCreature*> creatures;
        GameSystemManager::Get<CreatureSubSystem>()->GetAllCreatures(creatures);
        for (BattleCreature* creature : creatures) AddCreature(*creature);
    }

    // Describes the first difference; empty if there is none.
    std::string DifferenceTo(const BattleState& other) const {
        for (size_t i = 0; i < std::min(numbers_.size(), other.numbers_.size()); i++) {
            const Number &mine = numbers_[i], &others = other.numbers_[i];
            if (mine == others) continue;
            // Different names or ids mean that the lists are out of step, for example by an
            // additional relic, so the values have nothing to do with each other and aren't shown.
            if (mine.name != others.name || mine.of != others.of)
                return Format("{0} of {1}, and {2} of {3}", mine.name, mine.of, others.name, others.of);
            return Format("{0} of {1}: {2} and {3}", mine.name, mine.of, mine.value, others.value);
        }
        if (numbers_.size() == other.numbers_.size()) return {};
        // All common entries are equal here, so the first surplus one is at the index that equals
        // the shorter length: with 5 and 3 entries, index 3.
        const auto& [longer, shorter] = numbers_.size() > other.numbers_.size() ? std::tie(numbers_, other.numbers_)
                                                                                : std::tie(other.numbers_, numbers_);
        return Format("only one has {0} of {1}", longer[shorter.size()].name, longer[shorter.size()].of);
    }
    // Mixes the raw values in order, without names or ids. Multiplying carries differences only
    // towards higher bits, so the shift brings them back to the lower half.
    uint64_t Hash() const {
        uint64_t hash = 0;
        for (const Number& number : numbers_) {
            hash = (hash ^ static_cast<uint64_t>(number.value.raw)) * 0x9E3779B97F4A7C15u;
            hash ^= hash >> 32;
        }
        return hash;
    }

private:
    struct Number {
        // Doesn't own its text. The names passed here are literals, which outlive every list.
        std::string_view name;
        int32_t of; // id of the player, role or record
        FP value;
        bool operator==(const Number&) const = default;
    };

    void Add(std::string_view name, int32_t of, FP value) { numbers_.push_back({name, of, value}); }
    // The three entries share one name, in the order x, y, z.
    void Add(std::string_view name, int32_t of, const FPVector3& value) {
        for (const FP part : {value.x, value.y, value.z}) Add(name, of, part);
    }

    void AddPlayer(const RGPlayer& player) {
        Add("hero", player.PlayerIndex, player.HeroID);
        for (const auto& [token, amount] : player.Inventory.Tokens())
            Add("amount of token", static_cast<int32_t>(token), amount);
        for (const Ref<RelicProto>& relic : player.Relics) Add("relic", player.PlayerIndex, relic->UniqueID());
    }
    void AddCreature(BattleCreature& creature) {
        // Creatures with the same role, or with none and hence 0, are told apart only by their
        // position in the list.
        const int32_t role = creature.externalCfg ? creature.externalCfg->ID : 0;
        Add("state", role, static_cast<int32_t>(creature.state));
        Add("position", role, creature.transform->Position());
        Add("direction", role, creature.transform->Forward());
        Add("life", role, creature.BaseProperty()->CurHP());
        Add("rage", role, creature.BaseProperty()->CurAnger());
        if (const auto player = creature.AsPlayer(); player && player->playerSkill)
            Add("power", role, player->playerSkill->Power());
        // Buffs are listed under the id of their data, so several of one kind are compared in the
        // order in which the system returns them.
        for (const Buff* buff : GameSystemManager::Get<BuffSubSystem>()->GetBuffList(creature.ID))
            Add("remaining time of buff", buff->DataID(), buff->RemainingTime());
        for (const Skill* skill : GameSystemManager::Get<SkillSubSystem>()->GetEntities(creature.ID)) {
            Add("time of skill", skill->DataID(), skill->liveTime);
            Add("place of skill", skill->DataID(), skill->transform->Position());
        }
    }

    std::vector<Number> numbers_;
};

} // namespace battle
