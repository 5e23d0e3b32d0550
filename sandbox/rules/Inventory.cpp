/*
 * Adds goods to a player's account, takes them away and looks them up. Give chooses the storage by
 * goods type: countable goods go into counters, while weapons, stones, retinues and equipment
 * become single pieces with their own uid, which GiveBack stores. Both append what was given to a
 * list that the answers send to the client. Pay and Take work on counters alone and fail without a
 * change if too little is owned. Quest events follow once the goods are stored, so their listeners
 * see the new state.
 */
#include "sandbox/rules/Inventory.h"

#include "sandbox/Answers.h"
#include "sandbox/rules/Collection.h"
#include "sandbox/rules/Energy.h"
#include "sandbox/rules/Equipment.h"
#include "sandbox/rules/Hunts.h"
#include "sandbox/rules/Offers.h"
#include "sandbox/rules/Quests.h"

#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/enums/AffixesType.h"
#include "config/enums/GiftBagTriggerOccasion.h"
#include "config/enums/QuestConditionType.h"
#include "config/enums/QuestOccasion.h"
#include "config/enums/SkillStoneType.h"
#include "config/records/CardRelicDefine.h"
#include "config/records/GiftPackBasicsDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroGrowDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RetinueBaseDefine.h"
#include "config/records/SkillStoneBaseDefine.h"
#include "config/records/WeaponBaseDefine.h"

#include <algorithm>
#include <random>

namespace sandbox {

// Fetches the tables anew at each call and passes on a reference, not a copy.
const config::Config& Tables() {
    return *config::DataTableManager::Instance().ConfigData();
}

namespace {

// Items are created from a base, which determines their kind and ascension.

Weapon NewWeapon(int64_t uid, int32_t id) {
    // The id given is that of the base, but the weapon stores the id of its kind. An id without a
    // base is used as the kind itself, with no ascension set.
    const auto base = Tables().GetWeaponBaseByID(id);
    if (!base) return {.Uid = uid, .Id = id, .StrengthenLv = 1};
    return {.Uid = uid, .Id = base->WeaponID, .StrengthenLv = 1, .AscendLv = base->AscendID};
}

SkillStone NewStone(int64_t uid, int32_t id) {
    const auto base = Tables().GetSkillStoneBaseByID(id);
    if (!base) return {.Uid = uid, .Id = id, .StrengthenLv = 1};
    SkillStone stone{.Uid = uid, .Id = base->SkillStoneID, .AscendId = base->AscendID, .StrengthenLv = 1};
    using enum config::AffixesType;
    // Affixes are stored under the number of their type. Zero means that the base has none of that
    // type, and no entry is made.
    for (const auto& [type, affix] : {std::pair(Addition, base->AdditionalAffixesID),
                                      {Core, base->CoreAffixesID},
                                      {Advanced, base->AdvancedAffixesID},
                                      {Legend, base->LegendAffixesID},
                                      {Ancient, base->AncientAffixesID}})
        if (affix != 0) stone.InitAffixes[static_cast<int32_t>(type)] = affix;
    return stone;
}

Retinue NewRetinue(int64_t uid, int32_t id) {
    const auto base = Tables().GetRetinueBaseByID(id);
    // Without a base, the id itself becomes the kind, at ascension 0.
    return {.Uid = uid, .Id = base ? base->RetinueID : id, .AscendLv = base ? base->AscendID : 0};
}

// A single generator, seeded at first use, serves all draws. Seeding it for each draw would be
// slow and gain nothing.
std::mt19937& Chance() {
    static std::mt19937 chance{std::random_device{}()};
    return chance;
}

// Adds in 64 bits and stops at the largest 32-bit number: 2147483640 + 10 gives 2147483647 instead
// of overflowing into a negative count.
void AddTo(int32_t& held, int32_t num) {
    held = static_cast<int32_t>(std::min<int64_t>(INT32_MAX, int64_t{held} + num));
}

// Returns the counter of a countable item, or null for other types.
const int32_t* FindCount(Account& account, GoodsType type, int32_t id) {
    // Reads through Get and OrEmpty, so asking for an item never owned doesn't create an entry for
    // it.
    const StuffCollection& own = account.Get<StuffCollection>();
    switch (type) {
    case GoodsType::Token: return own.Token.OrEmpty().Own.Find(id);
    case GoodsType::Fodder: return own.Fodder.OrEmpty().Own.Find(id);
    case GoodsType::GiftPack: return account.Get<GiftPackData>().GiftPack.Find(id);
    case GoodsType::Monster: {
        const Monster* monster = own.Monster.OrEmpty().Own.Find(id);
        return monster ? &monster->Num : nullptr;
    }
    default: return nullptr;
    }
}
// Creates a missing entry with a count of 0. All types other than gift packs, tokens and monsters
// end up in the fodder, so callers must pass a countable type.
int32_t& ChangeCount(Account& account, GoodsType type, int32_t id) {
    if (type == GoodsType::GiftPack) return account.Change<GiftPackData>().GiftPack[id];
    StuffCollection& own = account.Change<StuffCollection>();
    if (type == GoodsType::Token) return own.Token.Make().Own[id];
    if (type != GoodsType::Monster) return own.Fodder.Make().Own[id];
    Monster& monster = own.Monster.Make().Own[id];
    // A newly created entry doesn't know its id yet.
    monster.Id = id;
    return monster.Num;
}

// Must be called after the counter has changed, because the amount left is read here. Goods other
// than tokens cause no event.
void TellOfChange(Account& account, GoodsType type, int32_t id, config::QuestConditionType what, int64_t num) {
    if (type != GoodsType::Token) return;
    Happened(account, config::QuestOccasion::TokenChange,
             {{what, num, id}, {config::QuestConditionType::CurrentTokenAfter, Owned(account, type, id), id}});
}

// The items precede the hero in a reply, because the client looks them up when it stores the hero.
void GiveInitialOutfit(Account& account, const config::HeroDefine& row, Hero& hero, std::vector<Stuff>& granted) {
    // The weapon is built here and not by Give, because it needs the hero's initial weapon level.
    // GiveBack then stores it under the uid that the hero already refers to.
    Weapon weapon = NewWeapon(account.Count("uid"), row.InitialWearWeaponID);
    weapon.StrengthenLv = std::max(1, row.InitialWeaponLv);
    hero.Weapon = weapon.Uid;
    const auto type = static_cast<int32_t>(GoodsType::Weapon);
    GiveBack(account, {.Type = type, .Id = row.InitialWearWeaponID, .Num = 1, .Weapon = weapon}, granted);

    for (const auto& [slot, stone] : {std::pair(config::SkillStoneType::Smash, row.InitialType0SkillStoneBaseID),
                                      {config::SkillStoneType::Special, row.InitialType1SkillStoneBaseID}}) {
        // Zero means that the hero starts without a stone in this slot.
        if (stone == 0) continue;
        Give(account, GoodsType::SkillStone, stone, 1, granted);
        // Relies on Give appending the new stone as the last element of the list.
        hero.Stone[static_cast<int32_t>(slot)] = granted.back().SkillStone->Uid;
    }
}

// The client uses the same rule: experience beyond the level cap is lost.
void AddHeroExp(Account& account, int32_t id, int32_t num) {
    // A level can rise only below the account's cap and if the table has rows for both this level
    // and the next.
    const auto canRise = [&](int32_t level) {
        return level < HighestHeroLevel(account) && Tables().GetHeroGrowByLevel(level) &&
               Tables().GetHeroGrowByLevel(level + 1);
    };
    const Hero* before = FindHero(account, id);
    if (!before || !canRise(before->Level)) return;

    int32_t level = before->Level;
    // If level 1 costs 100 and level 2 costs 150, a hero of level 1 with 30 points who gets 200
    // has 230, pays 100 and stays at level 2 with 130. With a cap of 2, the 130 would be dropped.
    int64_t exp = int64_t{before->CurExp} + num;
    while (canRise(level) && exp >= Tables().GetHeroGrowByLevel(level)->Exp)
        exp -= Tables().GetHeroGrowByLevel(level++)->Exp;
    // Fetched only after the early return, so a hero who can't rise or isn't owned leaves the
    // account unchanged, and ChangeHero can't throw.
    Hero& hero = ChangeHero(account, id);
    hero.Level = level;
    hero.CurExp = canRise(level) ? static_cast<int32_t>(exp) : 0;
}

void GiveHero(Account& account, int32_t id, int32_t num, std::vector<Stuff>& granted) {
    const auto hero = Tables().GetHeroByID(id);
    // One copy becomes the hero if the player doesn't have him yet, the others are spare. Of 3
    // copies of a new hero, 2 are spare; of an owned one, all 3. A spare count below num therefore
    // marks a new hero.
    const int32_t spare = FindHero(account, id) ? num : num - 1;
    if (spare < num) {
        const int32_t skin = hero ? hero->CanUseSkin.Get(0) : 0; // the default skin
        // An AwakenIdx of -1 stands for a hero who was never awakened. Without a table row, he
        // starts at level 1, with no skin and no outfit.
        Hero gained{.Id = id, .Level = hero ? std::max(1, hero->InitialHeroLv) : 1, .AwakenIdx = -1, .Skin = skin};
        if (hero) GiveInitialOutfit(account, *hero, gained, granted);
        HeroData& heroes = account.Change<StuffCollection>().Hero.Make();
        heroes.OwnList.push_back(gained);
        if (skin != 0) heroes.OwnSkin[skin] = {.Id = skin, .Num = 1};
        granted.push_back({.Type = static_cast<int32_t>(GoodsType::Hero), .Id = id, .Num = 1, .Hero = gained});
        if (skin != 0) granted.push_back({.Type = static_cast<int32_t>(GoodsType::HeroSkin), .Id = skin, .Num = 1});
        // Comes after the hero is stored, so whatever reacts to the event can find him.
        Happened(account, config::QuestOccasion::HeroObtain, {{config::QuestConditionType::HeroID, id}});
        TriggerOffers(account, config::GiftBagTriggerOccasion::ActivateHero);
    }
    if (spare <= 0 || !hero) return;
    const int64_t dreams = int64_t{spare} * config::Global::Define()->HeroToFodder_Num;
    // Spare copies become fodder: 2 copies at 10 each give 20. They are given into a list of their
    // own, so that the origin is noted on these entries only and not on others already granted.
    for (Stuff& stuff : Give(account, GoodsType::Fodder, hero->ActivationFodderID,
                             static_cast<int32_t>(std::min<int64_t>(INT32_MAX, dreams)))) {
        stuff.Origin = Stuff{.Type = static_cast<int32_t>(GoodsType::Hero), .Id = id, .Num = spare};
        granted.push_back(std::move(stuff));
    }
}

// Keeps the piece's existing id.
template <class Own, class Piece>
void Keep(Account& account, GoodsType type, Own& own, const Piece& piece) {
    // A piece already stored under this uid is replaced.
    own[piece.Uid] = piece;
    Collect(account, type, piece.Id, piece.Uid);
}

} // namespace

// Returns an index with a chance proportional to its weight: for weights 1 and 3, index 1 comes up
// three times out of four. An empty list also gives 0, so callers must not use the result as an
// index without checking.
size_t DrawByWeight(const std::vector<double>& weights) {
    return std::discrete_distribution<size_t>(weights.begin(), weights.end())(Chance());
}

// Both ends are included. If most is below least, the result is least, because the distribution
// requires an ordered range.
int32_t DrawBetween(int32_t least, int32_t most) {
    return std::uniform_int_distribution<int32_t>(least, std::max(least, most))(Chance());
}

void Give(Account& account, GoodsType type, int32_t id, int32_t num, std::vector<Stuff>& granted) {
    if (num <= 0) return;
    // At the highest character level, experience becomes gold. With a coefficient of 0.5, 25
    // points give 12 gold, as the fraction is dropped. The test is whether a row for the next
    // level exists.
    if (type == GoodsType::Token && id == static_cast<int32_t>(Token::CharacterExp) &&
        !Tables().GetCharacterGrowByID(account.Get<GlobalData>().CharacterLv + 1)) {
        const float gold = static_cast<float>(num) * config::Global::Define()->CharacterExpToGold_Coef;
        return Give(account, {Of(Token::Gold, static_cast<int32_t>(gold))}, granted);
    }
    Stuff stuff{.Type = static_cast<int32_t>(type), .Id = id, .Num = num};
    // Gives each piece its own uid and its own entry in the list: three weapons become three
    // entries with Num 1. GiveBack stores and reports them, so these cases return and skip the
    // common steps at the end.
    const auto eachPiece = [&](const auto& make) {
        for (int32_t i = 0; i < num; i++) {
            Stuff piece{.Type = stuff.Type, .Id = id, .Num = 1};
            make(piece, account.Count("uid"));
            GiveBack(account, piece, granted);
        }
    };
    StuffCollection& own = account.Change<StuffCollection>();
    switch (type) {
    case GoodsType::GiftPack:
        if (const auto pack = Tables().GetGiftPackBasicsByID(id);
            pack && pack->OpenGiftPackType == config::OpenGiftPackType::Normal) {
            // The contents are multiplied by the number of packs, and only they appear in the
            // list, not the pack. Other kinds of packs fall through and are counted, to be opened
            // later.
            for (const Goods& one : GoodsOf(pack->GoodsType, pack->GoodsId, pack->GoodsNum))
                Give(account, one.Type, one.ID, one.Num * num, granted);
            return; // opened automatically
        }
        [[fallthrough]];
    case GoodsType::Token:
    case GoodsType::Fodder: AddTo(ChangeCount(account, type, id), num); break;
    // The basket may drop some of these at once, but the list still reports the full number.
    case GoodsType::Monster: Catch(account, id, num); break;
    // Owned or not is all that is stored for relics, so a second copy changes nothing. Portraits,
    // frames and skins likewise stay at 1.
    case GoodsType::CardRelic: own.Relic.Make().Own[id] = true; break;
    case GoodsType::CharacterPortrait: own.Character.Make().OwnPortrait[id] = {.Id = id, .Num = 1}; break;
    case GoodsType::CharacterAvatarframe: own.Character.Make().OwnAvatarFrame[id] = {.Id = id, .Num = 1}; break;
    case GoodsType::HeroSkin: own.Hero.Make().OwnSkin[id] = {.Id = id, .Num = 1}; break;
    // GiveHero adds its own entries to the list, in the order the client needs.
    case GoodsType::Hero: return GiveHero(account, id, num, granted);
    case GoodsType::HeroExp: AddHeroExp(account, id, num); break;
    // Money has no storage of its own and is held as a token.
    case GoodsType::Money: return Give(account, {Of(Token::VorlaCoin, num)}, granted);
    case GoodsType::Weapon: return eachPiece([&](Stuff& piece, int64_t uid) { piece.Weapon = NewWeapon(uid, id); });
    case GoodsType::SkillStone:
        return eachPiece([&](Stuff& piece, int64_t uid) { piece.SkillStone = NewStone(uid, id); });
    case GoodsType::Retinue: return eachPiece([&](Stuff& piece, int64_t uid) { piece.Retinue = NewRetinue(uid, id); });
    case GoodsType::Equip: return eachPiece([&](Stuff& piece, int64_t uid) { piece.Equip = NewEquip(uid, id); });
    default: break; // relics of a run and adverts aren't stored
    }
    // Types that aren't stored get here too, so the client still sees them in the list.
    Collect(account, type, id);
    TellOfChange(account, type, id, config::QuestConditionType::Obtain, num);
    if (type == GoodsType::HeroSkin)
        Happened(account, config::QuestOccasion::GainedHeroSkin, {{config::QuestConditionType::HeroSkinID, id}});
    granted.push_back(std::move(stuff));
}

std::vector<Stuff> Give(Account& account, GoodsType type, int32_t id, int32_t num) {
    std::vector<Stuff> granted;
    Give(account, type, id, num, granted);
    return granted;
}

void Give(Account& account, const GoodsList& goods, std::vector<Stuff>& granted) {
    for (const Goods& one : goods) Give(account, one.Type, one.ID, one.Num, granted);
}

std::vector<Stuff> Give(Account& account, const GoodsList& goods) {
    std::vector<Stuff> granted;
    Give(account, goods, granted);
    return granted;
}

// Stores a piece as it is, with its uid, level and affixes, whereas Give would make a new one.
// Give itself uses this for pieces it has just made, and goods without a piece go back to Give.
// The two can't call each other endlessly, because Give always fills in the piece first.
void GiveBack(Account& account, const Stuff& stuff, std::vector<Stuff>& granted) {
    StuffCollection& own = account.Change<StuffCollection>();
    using enum config::QuestOccasion;
    if (stuff.Weapon) {
        Keep(account, GoodsType::Weapon, own.Weapon.Make().Own, *stuff.Weapon);
        Happened(account, WeaponObtain, {{config::QuestConditionType::WeaponID, stuff.Weapon->Id}});
    } else if (stuff.SkillStone) {
        Keep(account, GoodsType::SkillStone, own.SkillStone.Make().Own, *stuff.SkillStone);
        Happened(account, SkillStoneObtain, {{config::QuestConditionType::SkillStoneID, stuff.SkillStone->Id}});
    } else if (stuff.Retinue) {
        Keep(account, GoodsType::Retinue, own.Retinue.Make().Own, *stuff.Retinue);
    } else if (stuff.Equip) {
        own.Equip.Make().Own[stuff.Equip->Uid] = *stuff.Equip;
        // Equipment is collected under the id of the goods, while Keep uses the id stored in the
        // piece.
        Collect(account, GoodsType::Equip, stuff.Id, stuff.Equip->Uid);
    } else {
        // Returns, because Give appends its own entry. Going on would list the goods twice.
        return Give(account, GoodsType{stuff.Type}, stuff.Id, stuff.Num, granted);
    }
    granted.push_back(stuff);
}

// Types without a counter, such as weapons or heroes, read as 0, so Take and Pay refuse them as a
// price.
int32_t Owned(Account& account, GoodsType type, int32_t id) {
    const int32_t* held = FindCount(account, type, id);
    return held ? *held : 0;
}

bool Take(Account& account, GoodsType type, int32_t id, int64_t num) {
    if (num < 0 || Owned(account, type, id) < num) return false;
    // Taking nothing succeeds without creating an entry or reporting a change.
    if (num == 0) return true;
    // The cast loses nothing, because the number is at most the 32-bit count just checked. An
    // entry that falls to 0 stays in place.
    ChangeCount(account, type, id) -= static_cast<int32_t>(num);
    TellOfChange(account, type, id, config::QuestConditionType::Consume, num);
    return true;
}

bool Pay(Account& account, const GoodsList& price, int64_t times) {
    // Keeps each product of a number and times within 64 bits.
    if (times < 0 || times > INT32_MAX) return false;
    // All sums are checked before anything is taken, so a price that can't be met costs nothing.
    // If gold is listed twice with 60 each, 100 gold would cover each line alone, but not the sum
    // of 120. An empty price succeeds.
    for (size_t i = 0; i < price.size(); i++) {
        int64_t needed = 0; // the same item may be listed twice
        for (const Goods& one : price)
            if (one.Type == price[i].Type && one.ID == price[i].ID) needed += one.Num * times;
        if (needed < 0 || Owned(account, price[i].Type, price[i].ID) < needed) return false;
    }
    for (const Goods& one : price)
        if (!Take(account, one.Type, one.ID, one.Num * times)) return false;
    return true;
}

// Returns null if the player doesn't have the hero. The result points into the account's list and
// isn't a copy.
const Hero* FindHero(Account& account, int32_t id) {
    const auto& heroes = account.Get<StuffCollection>().Hero.OrEmpty().OwnList;
    const auto found = std::ranges::find(heroes, id, &Hero::Id);
    return found == heroes.end() ? nullptr : &*found;
}

// Throws for a hero the player doesn't have, so ids from a request should go through FindHero
// first.
Hero& ChangeHero(Account& account, int32_t id) {
    auto& heroes = account.Change<StuffCollection>().Hero.Make().OwnList;
    const auto found = std::ranges::find(heroes, id, &Hero::Id);
    if (found == heroes.end()) throw base::KeyNotFoundException("the player has no such hero");
    return *found;
}

// With a B of 10 and an A of 2, character level 5 allows heroes up to level 20.
int32_t HighestHeroLevel(Account& account) {
    const auto global = config::Global::Define();
    return global->HeroLvParamB + account.Get<GlobalData>().CharacterLv * global->HeroLvParamA;
}

// If the hero's uid leads to no weapon, the result is his initial weapon, made for this call only:
// it has uid 0 and isn't stored.
Weapon WeaponOf(Account& account, const Hero& hero) {
    if (const Weapon* worn = account.Get<StuffCollection>().Weapon.OrEmpty().Own.Find(hero.Weapon)) return *worn;
    const auto config = Tables().GetHeroByID(hero.Id);
    Weapon weapon = NewWeapon(0, config ? config->InitialWearWeaponID : 1);
    if (config) weapon.StrengthenLv = std::max(1, config->InitialWeaponLv);
    return weapon;
}

NEW_PLAYER(Inventory) {
    const auto global = config::Global::Define();
    Give(account, {Of(Token::Gold, 1000), Of(Token::Gem, 100)});
    Give(account, GoodsType::Hero, global->InitialHeroID, 1);
    HeroData& heroes = account.Change<StuffCollection>().Hero.Make();
    // Idle production reads Current to choose the leader of the team, so it has to be set for each
    // new account.
    heroes.Current = heroes.FirstHero = global->InitialHeroID;

    // Gives the relics that no level unlocks.
    const auto isShown = [](int32_t card) {
        return std::ranges::any_of(Tables().Level, [&](const config::LevelDefine& level) {
            // The two lists belong together by index. The type must be compared too, because goods
            // of another type may have the same id.
            for (int32_t i = 0; i < level.GetGoodsID.Count(); i++)
                if (level.GetGoodsID[i] == card && level.GetGoodsType.Get(i) == GoodsType::CardRelic) return true;
            return false;
        });
    };
    for (const config::CardRelicDefine& card : Tables().CardRelic)
        if (!isShown(card.ID)) Give(account, GoodsType::CardRelic, card.ID, 1);
    // Comes after the loop, since each Give in it passes its relic to Collect.
    UnmarkKinds(account, GoodsType::CardRelic);
}

ANSWER(InitGameInventoryData) {
    reply.Energy = EnergyOf(account);
    reply.Stuff = account.Get<StuffCollection>();
    // The client accesses all ten without checking whether they exist.
    StuffCollection& stuff = *reply.Stuff;
    // Fills the gaps in the reply's copy only; the account itself stays as it is.
    stuff.Token.Make(), stuff.Fodder.Make(), stuff.Relic.Make(), stuff.Equip.Make(), stuff.Weapon.Make();
    stuff.SkillStone.Make(), stuff.Hero.Make(), stuff.Character.Make(), stuff.Retinue.Make(), stuff.Monster.Make();
    reply.AdvancedEnergy = AdvancedEnergyOf(account);
    return Code::Success;
}

} // namespace sandbox
