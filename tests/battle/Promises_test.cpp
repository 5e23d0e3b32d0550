// Texts that players compare with what happens: each affix changes what its text names, and each number in a text is
// one of its table. A new text needs a row in Promises.
#include "battle/NoLoggedErrors.h"
#include "battle/PlayedRun.h"
#include "battle/TestRoom.h"

#include "battle/buffs/Buff.h"
#include "battle/combat/AffixeTable.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/creatures/Retinue.h"
#include "battle/creatures/RetinueCreature.h"
#include "battle/levels/ItemGenerator.h"
#include "battle/levels/Room.h"
#include "battle/shell/GameCoreFacade.h"
#include "config/DefineExtensions.h"
#include "config/enums/Attribute.h"
#include "config/enums/PlayMode.h"
#include "config/enums/ShareType.h"
#include "config/enums/Token.h"
#include "config/enums/WeaponType.h"
#include "config/records/AffixesDefine.h"
#include "config/records/BulletCommentDefine.h"
#include "config/records/CardRelicDefine.h"
#include "config/records/LocalizationDefine.h"
#include "config/records/MorphDefine.h"
#include "config/records/RacingGradeDefine.h"
#include "config/records/RacingTrophyGroupsDefine.h"
#include "config/records/RelicDefine.h"
#include "config/records/RetinueDefine.h"
#include "config/records/ShareRewardDefine.h"
#include "config/records/SkillAlterDefine.h"
#include "config/records/SkillCollectionDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/TalentDefine.h"
#include "config/records/TriggerDefine.h"
#include "config/records/WeaponDefine.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <regex>
#include <set>

namespace battle {
namespace {

using config::List;

// Bolster is the default target of a Trial, Boss only stands in for the row about damage to
// bosses, and DustBunny is the bystander in the measures of reach and of enemies hit.
constexpr int32_t Bolster = 205, Boss = 301, DustBunny = 201; // roles
constexpr int32_t PiggyBank = 81;
constexpr int32_t Burning = 11, Static = 13, Rash = 14, Dizzy = 23; // buffs

// DamageAtLowLife wounds the hero to just under this share. NumbersOf also accepts it, as 0.3 and
// as 30, in texts of affixes with LowHPDmgRate.
constexpr double LowLife = 0.3;

// The equipment that a measure fights with. Everything else, the hero and the skill IDs, is looked
// up from these three IDs, so a row or a test only names the one that matters, such as {.weapon =
// 3}, and keeps the defaults for the rest.
struct Fighter {
    int32_t weapon = 1;
    int32_t smash = 2;
    int32_t special = 11;

    // The hero has to match the type of the weapon. Trial uses this ID twice, to build the hero
    // and to find it in the room, so both calls must give the same answer.
    int32_t Hero() const {
        switch (ConfigData().GetWeaponByID(weapon)->WeaponType) {
        case config::WeaponType::Heavy: return 3;
        case config::WeaponType::Dagger: return 1;
        default: return 2;
        }
    }
    // The attacks in the order of the combo, then the cycle attack if there is one; 0 stands for
    // none. Many measures take element 0 without a check, so a weapon needs at least one attack.
    std::vector<int32_t> Attacks() const {
        const auto collection = ConfigData().GetSkillCollectionByID(ConfigData().GetWeaponByID(weapon)->AttackID);
        std::vector<int32_t> attacks(collection->Attack.begin(), collection->Attack.end());
        if (collection->CycleAttack) attacks.push_back(collection->CycleAttack);
        return attacks;
    }
    // Neither lookup is checked, so the stone must exist and have a skill collection.
    // DamageLabelsAreInOrder skips stones whose SkillCollectionID is 0 before it gets here.
    static const config::SkillCollectionDefine& SkillsOf(int32_t stone) {
        return *ConfigData().GetSkillCollectionByID(ConfigData().GetSkillStoneByID(stone)->SkillCollectionID);
    }
    int32_t Smash() const { return SkillsOf(smash).Smash; }
    int32_t Special() const { return SkillsOf(special).Special; }
};

// A fighter with one affix, and a monster that stands still and never dies.
struct Trial {
    // Affix 0 means no affix and gives the baseline of a comparison. The hero stands at z = 4 and
    // the foe at z = 4 + distance, 5.5 by default. The behaviours are turned off in global
    // settings before either is placed, and nothing here turns them on again.
    Trial(const Fighter& fighter, int32_t affix, int32_t foeRole = Bolster, double distance = 1.5)
        : distance_(distance) {
        BattleSettings::Instance().IsCreatureBehaviorsEnabled = false;
        const Ref<HeroProto> proto = SampleHero(fighter.Hero());
        proto->Weapons = {{.WeaponID = fighter.weapon, .StrengthenLv = 1, .AscendLv = 1}};
        proto->EquipMainWeapon(fighter.weapon);
        proto->SmashStones = {{.StoneID = fighter.smash, .StrengthenLv = 1, .AscendLv = 1}};
        proto->EquipSmashStoneByID(fighter.smash);
        proto->SpecialStones = {{.StoneID = fighter.special, .StrengthenLv = 1, .AscendLv = 1}};
        proto->EquipSpecialStoneByID(fighter.special);
        // The skills are built from what is equipped, so this has to follow the weapon and both
        // stones, and come before InitHeros hands the hero to the player.
        proto->BuildSkillsWithEquipment();
        room.battle.run->Players[0]->InitHeros({proto});
        hero = &room.Hero(fighter.Hero(), {6, 4});
        foe = &Add(foeRole, {6, FP(4 + distance)});
        // Attached after Add has run its frames for the foe, so no battle time has passed with the
        // affix when a measure begins. Effects that start by themselves, as in Stuns or
        // GrumpinessAtFirst, are then seen from their beginning.
        if (affix) hero->affixeTable->AttachAffixe(TriggerSourceType::Relic, 1, affix, true);
        // Done after the affix is attached, because SmashCount reads the number of uses at once,
        // without running a single frame.
        hero->playerSkill->InitSmash();
    }
    // Lets two seconds of battle pass before the monster is changed, which also delays whatever
    // else is in the room. The maximum is raised before the current life, so that a million fits.
    // The handler keeps a pointer to this Trial, so a Trial must not be copied or moved once it is
    // built.
    MonsterCreature& Add(int32_t role, FPVector2 at) {
        MonsterCreature& monster = room.Monster(role, at);
        room.battle.Run(60);
        monster.BaseProperty()->Set(Attribute::MaxHP, 1000000);
        monster.TriggerPropertyChanged(true);
        monster.SetCurHP(1000000, false);
        monster.onGetDamageEvent.Add([this, &monster](FP damage, int32_t) {
            dealt += damage.ToDouble();
            hurt.insert(&monster);
        });
        return monster;
    }
    // Returns the damage.
    double Use(int32_t skill, int frames = 60, bool fromBehind = false) {
        // Each use counts from zero and from the same places, so being pushed away by an earlier
        // skill doesn't change the next result. The hero looks along z towards the foe; the foe
        // faces it at 180 degrees and turns its back at 0. Damage to bystanders counts too. With 0
        // frames the skill is only started, and the caller runs the battle itself.
        dealt = 0;
        hero->transform->SetPosition(FPVector3(6, 0, 4));
        hero->transform->SetRotation(FPQuaternion::Identity);
        foe->transform->SetPosition(FPVector3(6, 0, FP(4 + distance_)));
        foe->transform->SetRotation(FPQuaternion::Euler(0, fromBehind ? 0 : 180, 0));
        GameSystemManager::Get<SkillSubSystem>()->UseSkill(skill, SkillGroupType::Skill, hero, {});
        room.battle.Run(frames);
        return dealt;
    }
    // Use resets the damage each time, so the sum has to be kept here. Every skill gets its own
    // two seconds.
    double UseAll(const std::vector<int32_t>& skills, bool fromBehind = false) {
        double sum = 0;
        for (const int32_t skill : skills) sum += Use(skill, 60, fromBehind);
        return sum;
    }
    // Takes a share of the full life, not an amount: 0.5 leaves half of it, whatever the hero's
    // maximum is.
    void Wound(double lifeRate) { hero->SetCurHP(hero->BaseProperty()->RealMaxHP() * FP(lifeRate), false); }
    double Life() const { return hero->LifeRate().ToDouble(); }
    double Has(Attribute attribute) const { return hero->AffectedProperty().Get(attribute).ToDouble(); }
    static bool HasBuff(BattleCreature* creature, int32_t buff) {
        return GameSystemManager::Get<BuffSubSystem>()->HasBuff(creature, buff);
    }

    TestRoom room;
    PlayerCreature* hero = nullptr;
    MonsterCreature* foe = nullptr;
    double dealt = 0;
    std::set<const MonsterCreature*> hurt;

private:
    double distance_;
};

using Measure = double (*)(const Fighter& fighter, int32_t affix);

// Like the other measures, it builds a Trial of its own, so that the run without the affix and the
// run with it start alike and differ only by the affix. The result has to grow when the affix
// keeps its promise; that is all ExpectKept knows about it.
double PlainDamage(const Fighter& fighter, int32_t affix) {
    return Trial(fighter, affix).UseAll(fighter.Attacks());
}
// The foe turns its back to the hero before each attack. The row for critical damage relies on
// this.
double DamageFromBehind(const Fighter& fighter, int32_t affix) {
    return Trial(fighter, affix).UseAll(fighter.Attacks(), true);
}
double DamageToBosses(const Fighter& fighter, int32_t affix) {
    return Trial(fighter, affix, Boss, 2).UseAll(fighter.Attacks());
}
// The life is set to 0.29, just under the limit of 0.3, so that the bonus is already active for
// the first attack.
double DamageAtLowLife(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    trial.Wound(LowLife - 0.01);
    return trial.UseAll(fighter.Attacks());
}
// The foe burns in both runs, with or without the affix. What the fire itself does is therefore
// part of both results, and only the bonus makes a difference.
double DamageToBurning(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    GameSystemManager::SendMessage(GameEventDef::CreateBuff, trial.foe, trial.hero, nullptr, Burning, FP(5));
    return trial.Use(fighter.Attacks()[0]);
}
// Fires the occasion directly instead of letting a monster miss, so the dodge can't fail and takes
// no time before the attack.
double DamageAfterADodge(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    trial.hero->Trigger(TriggerOccasion::AvoidFromOthers);
    return trial.Use(fighter.Attacks()[0]);
}
// With 100 crumbs a bonus for every 10 counts ten times, which makes a small one visible. The
// properties are worked out again after the purse is filled and before the attack.
double DamageWithCrumbs(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    trial.hero->client->Inventory.SetToken(Token::Silver, 100);
    trial.hero->TriggerPropertyChanged(true);
    return trial.Use(fighter.Attacks()[0]);
}
// Five bunnies stand in a line behind the foe, from z = 6.3 to z = 9.5 in steps of 0.8. Adding
// them runs the battle, so the set is cleared afterwards and holds only those hit by this one
// attack. The foe counts as well, so the result is between 0 and 6.
double EnemiesHit(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    for (int i = 1; i < 6; i++) trial.Add(DustBunny, {6, FP(5.5 + i * 0.8)});
    trial.hurt.clear();
    trial.Use(fighter.Attacks()[0]);
    return static_cast<double>(trial.hurt.size());
}
// The share of 300 attacks that leave the foe burning; 60 burns give 0.2. The fire is put out
// after each success and one frame is run, or a single burn would be counted again by the attacks
// that follow it.
double Burns(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    int burns = 0;
    for (int i = 0; i < 300; i++) {
        trial.Use(fighter.Attacks()[0], 16);
        if (!Trial::HasBuff(trial.foe, Burning)) continue;
        burns++;
        GameSystemManager::SendMessage(GameEventDef::RemoveBuff, trial.foe, Burning, -1, false);
        trial.room.battle.Run(1);
    }
    return burns / 300.0;
}
// Runs for 200 frames, over six seconds, so that damage after the first impact is included.
double SmashDamage(const Fighter& fighter, int32_t affix) {
    return Trial(fighter, affix, Bolster, 3).Use(fighter.Smash(), 200);
}
double SmashCount(const Fighter& fighter, int32_t affix) {
    return Trial(fighter, affix).hero->playerSkill->UseCount();
}
// For bonuses that grow with the number of relics held. Both runs get the same three, made from
// the same seed and without a share of their own attribute, so the gain comes from how the affix
// counts them.
double SmashDamageWithRelics(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix, Bolster, 3);
    Random random(1);
    for (int i = 0; i < 3; i++) {
        const Ref<RelicProto> relic = ItemGenerator::GenerateRelic(PiggyBank, 1, random);
        relic->AttributeParam = 0;
        GameCoreFacade::AttachRelic(trial.hero, relic);
    }
    return trial.Use(fighter.Smash());
}
// How far from the target somebody else is hurt, beside it and behind it.
double SmashReach(const Fighter& fighter, int32_t affix) {
    // Halves the interval from 0 to 12 until it is no wider than 0.02, which takes ten trials in
    // each direction, and adds up both reaches. This needs everybody nearer than the edge to be
    // hurt too. The target is at (6, 7), three away from the hero. If nobody is ever hurt, near
    // stays 0.
    double sum = 0;
    for (const FPVector2 direction : {FPVector2(1, 0), FPVector2(0, 1)}) {
        double near = 0, far = 12;
        while (far - near > 0.02) {
            const double middle = (near + far) / 2;
            // A new trial for each distance: the bystander of the step before would otherwise
            // still be in the room, and so would the effects of its smash.
            Trial trial(fighter, affix, Bolster, 3);
            const MonsterCreature& bystander = trial.Add(DustBunny, FPVector2(6, 7) + direction * FP(middle));
            trial.hurt.clear();
            trial.Use(fighter.Smash(), 100);
            (trial.hurt.contains(&bystander) ? near : far) = middle;
        }
        sum += near;
    }
    return sum;
}
// At how many distances a special hurts somebody behind the target.
double SpecialReach(const Fighter& fighter, int32_t affix) {
    // Counts hits at steps of 0.2 instead of searching for an edge, so it also works for a special
    // that leaves gaps between the places it hurts. The nearest bystander is half a unit behind
    // the foe.
    int count = 0;
    for (double distance = 2; distance < 8; distance += 0.2) {
        Trial trial(fighter, affix);
        const MonsterCreature& bystander = trial.Add(DustBunny, {6, FP(4 + distance)});
        trial.hurt.clear();
        trial.Use(fighter.Special(), 150);
        count += trial.hurt.contains(&bystander);
    }
    return count;
}
// The foe is left with 1 life so that the skill kills it. The power starts at half, which leaves
// room for a gain; at the maximum a reward couldn't show. Whatever the skill itself costs is the
// same in both runs.
double SmashPowerAfterAKillWith(int32_t skill, const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix, Bolster, 3);
    trial.foe->SetCurHP(1, false);
    trial.hero->playerSkill->SetPower(trial.hero->playerSkill->MaxPower() / 2);
    trial.Use(skill, 60);
    return trial.hero->playerSkill->Power().ToDouble();
}
double SmashPowerAfterASmashKill(const Fighter& fighter, int32_t affix) {
    return SmashPowerAfterAKillWith(fighter.Smash(), fighter, affix);
}
double SmashPowerAfterASpecialKill(const Fighter& fighter, int32_t affix) {
    return SmashPowerAfterAKillWith(fighter.Special(), fighter, affix);
}
// Read two seconds after the smash starts, so a boost has to last at least that long to be
// noticed.
double SpeedAfterASmash(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix, Bolster, 3);
    trial.Use(fighter.Smash(), 60);
    return trial.hero->GetRealTimeRunSpeed().ToDouble();
}
double SpecialDamage(const Fighter& fighter, int32_t affix) {
    return Trial(fighter, affix, Bolster, 2.5).Use(fighter.Special(), 150);
}
// Starts from 0 so that the result is the gain alone. Its row compares shares, and grumpiness from
// before the attack would dilute the ratio.
double Grumpiness(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    trial.hero->anger->SetAnger(0);
    trial.Use(fighter.Attacks()[0]);
    return trial.hero->BaseProperty()->CurAnger().ToDouble();
}
// Nobody attacks, so whatever shows after two frames was there from the start.
double GrumpinessAtFirst(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    trial.room.battle.Run(2);
    return trial.hero->BaseProperty()->CurAnger().ToDouble();
}
double RunningSpeed(const Fighter& fighter, int32_t affix) {
    return Trial(fighter, affix).hero->GetRealTimeRunSpeed().ToDouble();
}
double MostLife(const Fighter& fighter, int32_t affix) {
    return Trial(fighter, affix).hero->BaseProperty()->RealMaxHP().ToDouble();
}
double Armour(const Fighter& fighter, int32_t affix) {
    return Trial(fighter, affix).Has(Attribute::Armor);
}
// Reads the rate of the attribute instead of collecting crumbs, so luck with drops plays no part.
double Crumbs(const Fighter& fighter, int32_t affix) {
    return Trial(fighter, affix).Has(Attribute::GainSilverRate);
}
// The 170 frames are about 5.7 seconds, a little more than the 5 that the buff is given, so the
// last of its damage is included. The hero never attacks, and all damage comes from the fire.
double BurningDamage(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    GameSystemManager::SendMessage(GameEventDef::CreateBuff, trial.foe, trial.hero, nullptr, Burning, FP(5));
    trial.room.battle.Run(170);
    return trial.dealt;
}
// Each hit asks for 1/250 of the full life, so 200 of them take 80% at most and leave the hero
// alive with at least 20%. Many small hits even out an affix that only weakens some of them.
double LifeAfterManyHits(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    for (int i = 0; i < 200; i++)
        trial.hero->GetDamage(trial.hero->BaseProperty()->RealMaxHP() / 250, 0, {}, 0, true, {});
    return trial.Life();
}
// The hero doesn't attack. The stun has to come from the affix by itself within ten seconds, and
// the result is only 1 or 0.
double Stuns(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    for (int i = 0; i < 300; i++) {
        trial.room.battle.Run(1);
        if (Trial::HasBuff(trial.foe, Dizzy)) return 1;
    }
    return 0;
}
double LifeInANewRoom(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    trial.Wound(0.5);
    trial.hero->Trigger(TriggerOccasion::EnterNewRoom);
    return 1 + trial.Life() - 0.5;
}
// Opens fifty gates because a die may only come by chance; one would say little.
double DiceBehindDoors(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    for (int i = 0; i < 50; i++) trial.hero->Trigger(TriggerOccasion::OpenGate);
    return trial.hero->client->Inventory.GetToken(Token::Dice);
}
// Half a second passes after each dodge, and the speed is read while a bonus that lasts longer
// than that is still on.
double AttackSpeedAfterDodges(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    for (int i = 0; i < 2; i++) {
        trial.hero->Trigger(TriggerOccasion::AvoidFromOthers);
        trial.room.battle.Run(15);
    }
    return trial.Has(Attribute::AttackSpeedScale);
}
// A blow of 85% leaves 15% of the life, which is under the 20% that the text names, so help that
// arrives at that point raises the result.
double LifeAfterAHeavyBlow(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    trial.hero->GetDamage(trial.hero->BaseProperty()->RealMaxHP() * FP(0.85), 0, {}, 0, true, {});
    return trial.Life();
}

// How long something can be seen once it has begun.
template <class Condition>
double SecondsOf(Trial& trial, const Condition& isOn) {
    // At most 30 seconds of waiting and then at most 30 of measuring, at 30 frames a second. If
    // the condition never begins, the second loop ends at once and the result is 0. If it already
    // holds, the wait is skipped, so time before the call isn't counted; callers have to add it.
    constexpr int LongestWait = 30 * 30;
    int frames = 0;
    while (!isOn() && frames++ < LongestWait) trial.room.battle.Run(1);
    for (frames = 0; isOn() && frames < LongestWait; frames++) trial.room.battle.Run(1);
    return frames / 30.0;
}
// Dodges three times so that a bonus that adds up reaches its highest value, and times how long
// that exact value stays. The last dodge is already 15 frames old when the timing starts, hence
// the added 0.5: of a bonus of 3 seconds, 2.5 are still to be seen. Returns 0 if the dodges change
// nothing.
double SecondsAfterDodges(Attribute attribute, const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    const double before = trial.Has(attribute);
    for (int i = 0; i < 3; i++) {
        trial.hero->Trigger(TriggerOccasion::AvoidFromOthers);
        trial.room.battle.Run(15);
    }
    const double most = trial.Has(attribute);
    return most > before ? 0.5 + SecondsOf(trial, [&] { return trial.Has(attribute) == most; }) : 0;
}
double SecondsOfAttackSpeed(const Fighter& fighter, int32_t affix) {
    return SecondsAfterDodges(Attribute::AttackSpeedScale, fighter, affix);
}
double SecondsOfDamage(const Fighter& fighter, int32_t affix) {
    return SecondsAfterDodges(Attribute::DmgRate, fighter, affix);
}
// Attacks up to 60 times, since the fire may come by chance. It looks after every frame, not after
// every attack, because up to half a second of burning would otherwise pass unseen and be missing
// from the result.
double SecondsOfBurning(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    const auto burns = [&] { return Trial::HasBuff(trial.foe, Burning); };
    for (int i = 0; i < 60 && !burns(); i++) {
        trial.Use(fighter.Attacks()[0], 0);
        for (int frame = 0; frame < 16 && !burns(); frame++) trial.room.battle.Run(1);
    }
    return SecondsOf(trial, burns);
}
double SecondsOfStun(const Fighter& fighter, int32_t affix) {
    Trial trial(fighter, affix);
    return SecondsOf(trial, [&] { return Trial::HasBuff(trial.foe, Dizzy); });
}
// This and the measures below time what the stone's own skill does, so they ignore the affix.
// Using the skill with 0 frames leaves the whole effect to SecondsOf.
double SecondsOfStatic(const Fighter& fighter, int32_t) {
    Trial trial(fighter, 0);
    trial.Use(fighter.Smash(), 0);
    return SecondsOf(trial, [&] { return Trial::HasBuff(trial.foe, Static); });
}
// The speed is taken before the special is used; anything above it counts as being sped up.
double SecondsOfSpeed(const Fighter& fighter, int32_t) {
    Trial trial(fighter, 0);
    const FP before = trial.hero->GetRealTimeRunSpeed();
    trial.Use(fighter.Special(), 0);
    return SecondsOf(trial, [&] { return trial.hero->GetRealTimeRunSpeed() > before; });
}
// The hero alone makes one creature on its own side, so more than one means that the helper is
// still there.
double SecondsOfCompany(const Fighter& fighter, int32_t) {
    Trial trial(fighter, 0);
    trial.Use(fighter.Smash(), 0);
    return SecondsOf(trial,
                     [] { return GameSystemManager::Get<CreatureSubSystem>()->OwnSideCreatures0().Count() > 1; });
}
// How long the nettles give new rashes, which itch on after them.
double SecondsOfNettles(const Fighter& fighter, int32_t) {
    // A rash younger than this shows that the nettles are still at work; older ones are left to
    // itch and don't count. The result can run up to half a second past the last new rash, which
    // ExpectDuration's tolerance allows for.
    constexpr double BetweenRashes = 0.5;
    Trial trial(fighter, 0);
    trial.Use(fighter.Smash(), 0);
    return SecondsOf(trial, [&] {
        for (const Buff* buff : GameSystemManager::Get<BuffSubSystem>()->GetBuffList(trial.foe->ID))
            if (buff->DataID() == Rash && buff->liveTime < FP(BetweenRashes)) return true;
        return false;
    });
}

// ExpectDuration takes the first row whose words occur anywhere in the text, so the order matters
// if a text fits several. Words may lack their first letter to match at the start of a sentence as
// well as within it: "urn for" finds both "Burn for" and "burn for".
const struct {
    const char* words; // followed by the number of seconds
    Measure measure;
} Durations[] = {
    {"attack speed +", SecondsOfAttackSpeed},
    {"damage +25% for", SecondsOfDamage},
    {"urn for", SecondsOfBurning},
    {"stuns them for", SecondsOfStun},
    {"take more damage for", SecondsOfStatic},
    {"speeds you up for", SecondsOfSpeed},
    {"fights beside you for", SecondsOfCompany},
    {"which poison for", SecondsOfNettles},
};

// Within half a minute of attacks, one after another.
double DamageOfAttacks(const Fighter& fighter) {
    const std::vector<int32_t> attacks = fighter.Attacks();
    Trial trial(fighter, 0);
    double sum = 0;
    // Every turn of the loop runs exactly one frame, whether it waits for the skill in use or
    // starts the next one. Quick weapons therefore fit in more attacks, and the combo starts over
    // after its last one.
    for (int frame = 0, attack = 0; frame < 900; frame++) {
        if (GameSystemManager::Get<SkillSubSystem>()->GetUsingSkill(trial.hero)) {
            trial.room.battle.Run(1);
            continue;
        }
        // Use sets the damage back to 0, so what the last attack did is saved first. The final
        // attack is added on return.
        sum += trial.dealt;
        trial.Use(attacks[attack++ % attacks.size()], 1);
    }
    return sum + trial.dealt;
}

// Ties words of a text to the measure that proves them. The fighter is the one for whom the affix
// makes a difference, for example one with a heavy weapon, and is replaced when the caller brings
// its own.
struct Promise {
    const char* words; // in the English text
    Measure measure;
    Fighter fighter = {};
    bool isShare = false; // the number that follows is the exact gain in per cent
};

// Unlike in Durations, every row whose words occur in a clause is measured, and each has to show a
// gain. Words that are too general would bring in a measure that the affix doesn't touch and fail
// the test. Upper and lower case count. The rows for elements pick a smash stone whose damage that
// element's affix raises.
const Promise Promises[] = {
    {"Attack +", PlainDamage, {}, true},
    {"attack power +", PlainDamage, {}, true},
    {"critical damage", DamageFromBehind},
    {"Damage to bosses", DamageToBosses, {}, true},
    {"damage to burning", DamageToBurning},
    {"Damage +", DamageAtLowLife, {}, true},
    {"after a dodged attack", DamageAfterADodge},
    {"for every 10 crumbs", DamageWithCrumbs},
    {"hots go through", EnemiesHit, {.weapon = 3}}, // some texts begin with it
    {"chance to burn", Burns},
    {"Hits burn", Burns},
    {"Heavy weapons", PlainDamage, {.weapon = 2}, true},
    {"Life +", MostLife, {}, true},
    {"Armour +", Armour},
    {"mash power +", SmashDamageWithRelics},
    {"One more smash", SmashCount},
    {"Smash reach", SmashReach, {.smash = 1}},
    {"Kills with smashes", SmashPowerAfterASmashKill},
    {"Kills with your special", SmashPowerAfterASpecialKill},
    {"Running speed up after", SpeedAfterASmash},
    {"Special power", SpecialDamage},
    {"Special reach", SpecialReach},
    {"Grumpiness from hits", Grumpiness, {}, true},
    {"Grumpiness is full", GrumpinessAtFirst},
    {"Running speed +", RunningSpeed, {}, true},
    {"ttack speed", AttackSpeedAfterDodges},
    {"A new room heals", LifeInANewRoom, {}, true},
    {"Dream crumbs", Crumbs, {}, true},
    {"Damage over time", BurningDamage, {}, true},
    {"of hits do only", LifeAfterManyHits},
    {"Blows do only", LifeAfterManyHits},
    {"tuns", Stuns},
    {"die behind", DiceBehindDoors},
    {"below 20% life", LifeAfterAHeavyBlow},
    {"Fire damage", SmashDamage, {.smash = 1}},
    {"Ice damage", SmashDamage, {.smash = 6}},
    {"Lightning damage", SmashDamage, {.smash = 2}, true},
    {"Poison damage", SmashDamage, {.smash = 4}},
};

// Config records hold only the ID of a text; the words are in the localization table. An ID
// without a row gives an empty string.
std::string English(const config::I18n& text) {
    const auto row = ConfigData().GetLocalizationByID(text.ID);
    return row ? std::string(std::string_view(row->English)) : "";
}
std::string Chinese(const config::I18n& text) {
    const auto row = ConfigData().GetLocalizationByID(text.ID);
    return row ? std::string(std::string_view(row->ChineseSimplified)) : "";
}

// Keeps the order of the text, because ExpectKept takes the first number after the words of a row.
// Signs and per cent marks are dropped: "+12.5%" gives 12.5.
std::vector<double> NumbersIn(const std::string& text) {
    static const std::regex number(R"(\d+(\.\d+)?)");
    std::vector<double> numbers;
    for (std::sregex_iterator at(text.begin(), text.end(), number); at != std::sregex_iterator(); ++at)
        numbers.push_back(std::stod(at->str()));
    return numbers;
}

// The numbers in the rows of an affix, as they may stand in its text.
std::set<double> NumbersOf(const AffixesDefine& affix) {
    std::set<double> numbers;
    // A table holds 0.25 where a text says either 0.25 or 25%, so both forms are added. Numbers
    // are looked up by exact equality, and the rounding to thousandths makes that work: 0.15
    // stored as a float is slightly off, but its per cent form becomes exactly 15.
    const auto add = [&](double value) {
        numbers.insert(std::round(value * 1000) / 1000);
        numbers.insert(std::round(value * 100000) / 1000); // per cent
    };
    for (const float value : affix.CorrectionValue) add(value);
    if (affix.Attribute.Contains(Attribute::LowHPDmgRate)) add(LowLife);
    if (affix.Attribute.Contains(Attribute::CoinDmg)) { // texts give it for ten crumbs
        add(10);
        // Attribute and CorrectionValue are parallel lists, so the index in one finds the value in
        // the other. A value of 0.002 for one crumb allows 0.02 and 2 in the text.
        add(affix.CorrectionValue[affix.Attribute.IndexOf(Attribute::CoinDmg)] * 10);
    }
    for (const int32_t id : affix.Alter)
        for (const auto& change : ConfigData().GetSkillAlterByID(id)->Params) add(change.Value);
    for (const int32_t id : affix.Trigger) {
        const TriggerDefine& trigger = *ConfigData().GetTriggerByID(id);
        for (const double value : {trigger.ConsequenceOdd, trigger.TriggerCD}) add(value);
        for (const auto& condition : trigger.Condition) add(condition.RightParam1.Value);
        for (const auto& result : trigger.Result) {
            add(result.ResultParam1);
            add(result.ResultParam2.Value);
            // For the two functions below, the first parameter is the ID of a buff or an effect,
            // and the numbers that players read are in that config. For other functions this ID
            // isn't used.
            const auto id = static_cast<int32_t>(result.ResultParam1);
            if (result.Function == config::TriggerFunction::AddBuff)
                for (const auto& effect : ConfigManager::Instance().GetBuffConfig(id)->propertyEffects)
                    add(effect.FormulaParam);
            if (result.Function == config::TriggerFunction::CreateEffectFromSender)
                for (const auto& buff : ConfigManager::Instance().GetEffectConfig(id)->buffs) add(buff.duration);
        }
    }
    return numbers;
}

// Whether something that it counts, such as relics, only counts up to a number.
bool HasMost(const AffixesDefine& affix) {
    // An UpperMaxTime of 0 means that the count has no upper limit. ExpectNumbers asks the text to
    // mention a limit if there is one.
    for (const int32_t id : affix.Alter)
        for (const auto& change : ConfigData().GetSkillAlterByID(id)->Params)
            if (change.UpperMaxTime > 0) return true;
    return false;
}

struct PromisesTest : testing::Test {
    // The sample config is loaded once for the whole suite; the tests and measures only read from
    // it.
    static void SetUpTestSuite() { UseBattleSample(); }

    // GoogleTest makes a new fixture for each test, so this object lives exactly as long as one
    // test and covers all the battles in it.
    const NoLoggedErrors noErrors;

    // Expects that the affix gives this fighter all that its text says.
    static void ExpectKept(int32_t id, const Fighter* fighter = nullptr) {
        // Splits the text at semicolons and checks each clause alone, so that a number is matched
        // with the words of its own clause. The last clause has no semicolon, and the end of the
        // text takes its place.
        const std::string text = English(ConfigData().GetAffixesByID(id)->DecText);
        SCOPED_TRACE("affix " + std::to_string(id) + ": " + text);
        for (size_t begin = 0, end; begin < text.size(); begin = end + 1) {
            end = std::min(text.find(';', begin), text.size());
            ExpectKept(id, text.substr(begin, end - begin), fighter);
        }
    }
    static void ExpectKept(int32_t id, const std::string& clause, const Fighter* fighter) {
        bool isMeasured = false;
        for (const Promise& promise : Promises) {
            const size_t at = clause.find(promise.words);
            if (at == clause.npos) continue;
            isMeasured = true;
            // A given fighter is the owner of the weapon or stone under test, and the affix has to
            // help that one, not the fighter that suits the row best.
            const Fighter& who = fighter ? *fighter : promise.fighter;
            const double before = promise.measure(who, 0);
            const double after = promise.measure(who, id);
            // The margin keeps tiny differences in the arithmetic from passing as a gain.
            EXPECT_GT(after, before + 0.001) << promise.words;
            // The exact share is only checked with the row's own fighter; with other equipment a
            // gain of any size is enough.
            if (!promise.isShare || fighter) continue;
            // For "Attack +10%", damage of 200 has to become about 220: the ratio 1.1 equals 1 +
            // 10 / 100, give or take 0.01. A share row needs a number after its words and a
            // baseline above 0.
            EXPECT_NEAR(after / before, 1 + NumbersIn(clause.substr(at)).at(0) / 100, 0.01) << promise.words;
        }
        EXPECT_TRUE(isMeasured) << "nothing measures \"" << clause << "\"; add a row to Promises, above";
    }
    // Texts without "for N seconds" pass unchecked, and only the first such duration is looked at.
    static void ExpectDuration(const std::string& text, const Fighter& fighter, int32_t affix) {
        static const std::regex duration(R"(for (\d+) seconds?)");
        std::smatch match;
        if (!std::regex_search(text, match, duration)) return;
        const auto isTold = [&](const auto& one) { return text.find(one.words) != text.npos; };
        const auto row = std::ranges::find_if(Durations, isTold);
        ASSERT_NE(row, std::end(Durations)) << "nothing measures how long this lasts; add a row to Durations: " << text;
        const double seconds = std::stod(match[1]);
        // Allows half a second plus a twentieth of the duration: 0.7 for 4 seconds and 1 for 10.
        // Starting animations and the steps of the measures fall within that.
        EXPECT_NEAR(row->measure(fighter, affix), seconds, 0.5 + seconds / 20) << text;
    }
    // Checks one direction only: a number in either language must come from the affix's tables,
    // but a number in the tables may be missing from the text.
    static void ExpectNumbers(const config::I18n& text, const AffixesDefine& affix) {
        for (const std::string& words : {English(text), Chinese(text)}) {
            const std::vector<double> numbers = NumbersIn(words);
            for (const double number : numbers)
                EXPECT_TRUE(NumbersOf(affix).contains(number)) << "affix " << affix.ID << ": " << words;
            if (!numbers.empty() && HasMost(affix))
                EXPECT_TRUE(words.find("up to") != words.npos || words.find("最多") != words.npos)
                    << "affix " << affix.ID << ": " << words;
        }
    }
};

// Relics, talents, sets of gear and outfits all give their affixes to the hero.
TEST_F(PromisesTest, AffixesDoWhatTheirTextsSay) {
    // Affixes 201 to 220 only have their numbers checked. They belong to monsters, and the
    // measures all attach an affix to a hero.
    constexpr int32_t FirstOfMonsters = 201, FirstElement = 221;
    for (const AffixesDefine& affix : ConfigData().Affixes) {
        ExpectNumbers(affix.DecText, affix);
        if (affix.ID < FirstOfMonsters || affix.ID >= FirstElement) ExpectKept(affix.ID);
    }
    for (const RelicDefine& relic : ConfigData().Relic) {
        const AffixesDefine& affix = *ConfigData().GetAffixesByID(relic.CoreAffix);
        // A relic's card has a text of its own, apart from the one of its core affix, so both have
        // to agree with the same tables.
        ExpectNumbers(ConfigData().GetCardRelicByID(relic.CardID)->CoreAffixText, affix);
    }
}

TEST_F(PromisesTest, EffectsLastAsLongAsTheirTextsSay) {
    for (const AffixesDefine& affix : ConfigData().Affixes) ExpectDuration(English(affix.DecText), {}, affix.ID);
    for (const SkillStoneDefine& stone : ConfigData().SkillStone) {
        // The effect comes from the stone itself, so the stone is put in its slot and no affix is
        // added.
        Fighter fighter;
        (stone.Type == config::SkillStoneType::Smash ? fighter.smash : fighter.special) = stone.ID;
        ExpectDuration(English(stone.DecText), fighter, 0);
    }
}

// Within a slot, a better label means more damage. Summoned fighters aren't measured.
TEST_F(PromisesTest, DamageLabelsAreInOrder) {
    constexpr int32_t GingerbreadGuard = 5;
    // Slot, then rank of the label, then the damage of everything with that label. The map sorts
    // by rank, so the final loop meets the labels from "Low" to "Very high".
    std::map<config::SkillSlot, std::map<size_t, std::vector<double>>> measured;
    // A label outside the list only ends this call; the other skills are still measured.
    const auto note = [&](config::SkillSlot slot, const config::SkillCollectionDefine& skills, double damage) {
        const std::vector<std::string> labels = {"Low", "Medium", "High", "Very high"};
        const auto label = std::ranges::find(labels, English(skills.DPS));
        ASSERT_NE(label, labels.end()) << English(skills.Name);
        measured[slot][static_cast<size_t>(label - labels.begin())].push_back(damage);
    };
    for (const WeaponDefine& weapon : ConfigData().Weapon)
        if (weapon.Quality == config::Quality::Common)
            note(config::SkillSlot::Attack, *ConfigData().GetSkillCollectionByID(weapon.AttackID),
                 DamageOfAttacks({.weapon = weapon.ID}));
    for (const SkillStoneDefine& stone : ConfigData().SkillStone) {
        if (stone.ID == GingerbreadGuard || stone.SkillCollectionID == 0) continue;
        const bool isSmash = stone.Type == config::SkillStoneType::Smash;
        Fighter fighter;
        (isSmash ? fighter.smash : fighter.special) = stone.ID;
        // Twenty seconds, so that a skill that does its damage slowly is credited with all of it.
        const double damage = Trial(fighter, 0, Bolster, 2.5).Use(isSmash ? fighter.Smash() : fighter.Special(), 600);
        note(isSmash ? config::SkillSlot::Smash : config::SkillSlot::Special, Fighter::SkillsOf(stone.ID), damage);
    }
    for (const auto& [slot, labels] : measured) {
        double best = 0;
        for (const auto& [label, damages] : labels) {
            // Compares the weakest of a label with the strongest of the label before. If Low has
            // 10 and 14, Medium may have 15 and 20 but not 13. As best starts at 0, every skill
            // has to do some damage.
            EXPECT_GT(std::ranges::min(damages), best) << static_cast<int>(slot) << ", label " << label;
            best = std::ranges::max(damages);
        }
    }
}

// The card of a held relic shows how often it can still help, and -1 for no limit.
TEST_F(PromisesTest, OnlyRelicsThatHelpOnceAreUsedUp) {
    for (const RelicDefine& relic : ConfigData().Relic) {
        const std::string text = English(ConfigData().GetAffixesByID(relic.CoreAffix)->DecText);
        SCOPED_TRACE("relic " + std::to_string(relic.ID) + ": " + text);
        Trial trial({}, 0);
        Random random(1);
        const Ref<RelicProto> held = ItemGenerator::GenerateRelic(relic.ID, 1, random);
        GameCoreFacade::AttachRelic(trial.hero, held);
        // Saving the hero from a heavy blow is the only help that runs out, and these words in the
        // text are how the test recognises it.
        const bool isOnce = text.find("below 20% life") != text.npos;
        EXPECT_EQ(trial.hero->GetRelicTriggerCount(*held), isOnce ? 1 : -1);
        // Goes through a dodge, a new room, an attack and a blow that leaves 15% of the life. Only
        // the blow may use up a relic, and only one that helps below 20%; the others must still
        // report no limit.
        trial.hero->Trigger(TriggerOccasion::AvoidFromOthers);
        trial.hero->Trigger(TriggerOccasion::EnterNewRoom);
        trial.Use(Fighter{}.Attacks()[0]);
        trial.hero->GetDamage(trial.hero->BaseProperty()->RealMaxHP() * FP(0.85), 0, {}, 0, true, {});
        EXPECT_EQ(trial.hero->GetRelicTriggerCount(*held), isOnce ? 0 : -1);
    }
}

TEST_F(PromisesTest, CopiesOfARelicAreUsedUpOneByOne) {
    constexpr int32_t Rescuer = 161;
    Trial trial({}, 0);
    std::vector<Ref<RelicProto>> copies;
    for (int i = 0; i < 2; i++) {
        // Seeded anew for each copy so that the two relics are alike and can only be told apart as
        // objects.
        Random random(1);
        copies.push_back(ItemGenerator::GenerateRelic(Rescuer, 1, random));
        GameCoreFacade::AttachRelic(trial.hero, copies.back());
    }
    const auto left = [&] {
        return std::pair(trial.hero->GetRelicTriggerCount(*copies[0]), trial.hero->GetRelicTriggerCount(*copies[1]));
    };
    ASSERT_EQ(left(), std::pair(1, 1));
    // One blow may use up one copy, not both. Which one it is isn't laid down, so only the sum is
    // checked.
    trial.hero->GetDamage(trial.hero->BaseProperty()->RealMaxHP() * FP(0.85), 0, {}, 0, true, {});
    ASSERT_EQ(left().first + left().second, 1);
    // The one that is given up takes its own uses with it.
    const bool isFirstUsed = left().first == 0;
    GameCoreFacade::DetachRelic(trial.hero, copies[isFirstUsed ? 0 : 1]);
    // A relic that is no longer held reports -1, and the one kept must still have its use. If the
    // first was used and given up, the pair is (-1, 1).
    EXPECT_EQ(left(), isFirstUsed ? std::pair(-1, 1) : std::pair(1, -1));
}

TEST_F(PromisesTest, WeaponsAndStonesOnlyHaveAffixesThatWorkWithThem) {
    for (const WeaponDefine& weapon : ConfigData().Weapon) {
        SCOPED_TRACE(English(weapon.Name));
        const Fighter fighter{.weapon = weapon.ID};
        // A set, so an affix that is listed both here and among the basic ones is measured once.
        std::set<int32_t> affixes(weapon.AffixesID.begin(), weapon.AffixesID.end());
        const auto morph = ConfigData().GetMorphByID(weapon.MorphID);
        for (const int32_t basic : weapon.BasicsAffixesID) {
            affixes.insert(basic);
            const std::string text = English(ConfigData().GetAffixesByID(basic)->DecText);
            EXPECT_EQ(English(weapon.BasicsAffixesText), text);
            if (!morph) continue;
            // Morphing brings its own list of basic affixes and its own text, so the weapon's
            // affix has to appear in both or the player would lose it. Weapons without a morph are
            // skipped.
            EXPECT_TRUE(morph->BasicsAffixesID.Contains(basic)) << "lost by morphing";
            EXPECT_NE(English(morph->DecText).find(text), std::string::npos);
        }
        for (const int32_t affix : affixes) ExpectKept(affix, &fighter);
    }
    for (const SkillStoneDefine& stone : ConfigData().SkillStone) {
        SCOPED_TRACE(English(stone.NameText));
        Fighter fighter;
        // Only the slot that fits the stone changes; the other keeps its default, so the fighter
        // can always be built.
        if (stone.Type == config::SkillStoneType::Smash) fighter.smash = stone.ID;
        if (stone.Type == config::SkillStoneType::Special) fighter.special = stone.ID;
        for (const auto* affixes : {&stone.RandAdditionalAffixes, &stone.RandCoreAffixes, &stone.RandAdvancedAffixes,
                                    &stone.RandLegendAffixes, &stone.RandAncientAffixes})
            for (const int32_t affix : *affixes) ExpectKept(affix, &fighter);
    }
}

// What one simulated run achieved. GoalsOfScoredRunsCanBeReached compares it with the goals in the
// config.
struct BestRun {
    int32_t score = 0;
    int32_t floors = 0;
};
// By heroes that hardly fall, in a world as deep as it gets.
BestRun BestRunOf(int32_t level) {
    PlayedRun run(level, {.heroLevel = 60, .strength = 6, .heroes = {1, 2, 3}, .prepare = [](RGPlayer& player) {
                              player.ConstData.WorldLv = ConfigData().WorldGrow.Count();
                          }});
    BestRun best;
    // Stops after ten minutes of battle, 18,000 steps, even if the run hasn't ended; the result is
    // then what was reached so far.
    for (int i = 0; i < 10 * 60 * 30 && !run.IsOver(); i++) {
        run.Step();
        // There may be no level or room at a given step, so both are checked. The index of a floor
        // starts at 0, so index 17 is floor 18.
        if (run.level && run.level->room)
            best.floors = std::max(best.floors, run.level->room->location.mainPathFloorIndex + 1);
    }
    best.score = run.battle.run->Players[0]->Inventory.GetToken(Token::Score);
    return best;
}

TEST_F(PromisesTest, SpecialsAreCommentedOn) {
    for (const int32_t stone : {11, 12, 13}) {
        Trial trial({.special = stone}, 0);
        trial.Use(Fighter{.special = stone}.Special());
        // The last such call to the client carries the ID of the comments first. It is null if the
        // special brought none, so it is asserted before it is read.
        const Call* comments = trial.room.battle.client->Last("PlayBarrage");
        ASSERT_TRUE(comments);
        EXPECT_TRUE(ConfigData().GetBulletCommentByID(comments->Get<int32_t>(0)));
    }
}

TEST_F(PromisesTest, GoalsOfScoredRunsCanBeReached) {
    // Levels of the same mode share an entry, which keeps the best score of them all. A mode that
    // none of these levels has stays at 0, so a goal above 0 for it fails.
    std::map<config::PlayMode, int32_t> scores;
    for (const int32_t level : {101, 102, 111, 112, 121}) {
        const BestRun best = BestRunOf(level);
        const LevelDefine& define = *ConfigData().GetLevelByID(level);
        int32_t& score = scores[define.PlayMode];
        score = std::max(score, best.score);
        // A mode counts as cleared if the run got at least as deep as the mode has floors. One
        // such mode is enough for a racing level.
        const auto canBeCleared = [&](int32_t mode) {
            return config::ModeDefineExtension::GetTotalFloorCount(*ConfigData().GetModeByID(mode)) <= best.floors;
        };
        if (define.PlayMode == config::PlayMode::Racing)
            EXPECT_TRUE(std::ranges::any_of(define.Modes, canBeCleared)) << "level " << level << " can't be swept";
        for (const config::ShareRewardDefine& share : ConfigData().ShareReward)
            if (share.ShareType == config::ShareType::RacingPassFloor18 && share.value == level)
                EXPECT_GE(best.floors, 18) << "where players may share their run";
    }
    // Of the minimum goals, only the last one is compared, together with the maximum goal.
    for (const config::RacingGradeDefine& grade : ConfigData().RacingGrade)
        for (const int32_t goal : {grade.MinTaskGoal[grade.MinTaskGoal.Count() - 1], grade.MaxTaskGoal})
            EXPECT_GE(scores[grade.GradeType], goal) << "grade " << grade.ID;
    for (const config::RacingTrophyGroupsDefine& group : ConfigData().RacingTrophyGroups)
        EXPECT_GT(scores[config::PlayMode::Trophy], group.DummyDataFirstScore) << "the best simulated player";
}

// What a companion's skill deals and heals, its life and its armour.
std::vector<double> PowersOf(int32_t companion, int32_t affix) {
    // Gives the player one companion, marked as fighting, before the run begins. From here on only
    // the battle itself is run, not PlayedRun::Step, so the computer players never act and the
    // results depend on the companion alone.
    PlayedRun run(2, {.heroes = {1}, .prepare = [&](RGPlayer& player) {
                          const Ref<RetinueProto> proto = Make<RetinueProto>();
                          proto->RetinueID = companion;
                          proto->AscendLv = 1;
                          proto->IsFight = true;
                          player.Retinues = {proto};
                      }});
    run.battle.Run(60);
    // Turned off once the companion is there and before the monster is made, so that neither acts
    // by itself and the one skill below is all that counts.
    BattleSettings::Instance().IsCreatureBehaviorsEnabled = false;
    const auto creatures = GameSystemManager::Get<CreatureSubSystem>();
    creatures->EnableAllBehaviors(false);
    const auto pet = run.Hero()->retinue->RetinueCreature();
    if (affix) pet->affixeTable->AttachAffixe(TriggerSourceType::Retinue, 99, affix, true);
    const auto foe = creatures->CreateMonster(1, Bolster, {6, 0, 14}, FPQuaternion::Identity);
    run.battle.Run(40);
    double dealt = 0;
    // Added after the monster's first 40 frames, so the sum only holds damage from the skill used
    // below.
    foe->onGetDamageEvent.Add([&](FP damage, int32_t) { dealt += damage.ToDouble(); });
    pet->transform->SetPosition({6, 0, FP(12.8)});
    pet->transform->SetRotation(FPQuaternion::Identity); // behind the monster
    foe->transform->SetPosition({6, 0, 14});
    foe->transform->SetRotation(FPQuaternion::Identity);
    run.Hero()->transform->SetPosition({6, 0, FP(11.5)});
    // The life is set low so that healing shows; a hero at full life would hide it.
    run.Hero()->SetCurHP(100, false);
    GameSystemManager::Get<SkillSubSystem>()->UseSkill(pet->normalAttacks[0], SkillGroupType::Skill, pet.Get(), {});
    run.battle.Run(34);
    // The four values are compared as a whole, so an affix has to change at least one of them. The
    // hero's life stands for what was healed.
    return {dealt, run.Hero()->BaseProperty()->CurHP().ToDouble(), pet->BaseProperty()->RealMaxHP().ToDouble(),
            pet->AffectedProperty().Get(Attribute::Armor).ToDouble()};
}

TEST_F(PromisesTest, CompanionsGainByTheirOwnAffixes) {
    for (const RetinueDefine& companion : ConfigData().Retinue)
        for (int32_t i = 0; i < companion.AffixesID.Count(); i++) {
            // The two lists are parallel: the type at the same index says whether the affix is for
            // the hero or for the companion.
            const int32_t affix = companion.AffixesID[i];
            const bool isForHero = companion.AffixesEffectType[i] == config::AffixesEffectType::Global;
            // Affixes for the hero go through the same rows as relics. The others only have to
            // make a difference, which relies on two runs without one giving exactly equal powers.
            if (isForHero)
                ExpectKept(affix);
            else
                EXPECT_NE(PowersOf(companion.ID, affix), PowersOf(companion.ID, 0))
                    << English(companion.TagText) << ": " << English(ConfigData().GetAffixesByID(affix)->DecText);
        }
}

} // namespace
} // namespace battle
