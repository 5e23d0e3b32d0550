// Runs: start, save, resume and settlement.
#include "sandbox/rules/Fights.h"

#include "sandbox/Answers.h"
#include "sandbox/Commands.h"
#include "sandbox/Entry.h"
#include "sandbox/Rooms.h"
#include "sandbox/rules/Activities.h"
#include "sandbox/rules/Draws.h"
#include "sandbox/rules/Energy.h"
#include "sandbox/rules/Hunts.h"
#include "sandbox/rules/Idle.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Levels.h"
#include "sandbox/rules/Offers.h"
#include "sandbox/rules/PointsRace.h"
#include "sandbox/rules/Privileges.h"
#include "sandbox/rules/Quests.h"
#include "sandbox/rules/Racing.h"
#include "sandbox/rules/Talents.h"

#include "base/Text.h"
#include "config/DefineExtensions.h"
#include "config/Global.h"
#include "config/enums/ArchiveRule.h"
#include "config/enums/Gameplay.h"
#include "config/enums/GiftBagTriggerOccasion.h"
#include "config/enums/PlayMode.h"
#include "config/records/BeatDefine.h"
#include "config/records/BeatLineDefine.h"
#include "config/records/CatchMonsterItemDefine.h"
#include "config/records/CatchMonsterManualDefine.h"
#include "config/records/CatchMonsterRegionDefine.h"
#include "config/records/FloorDefine.h"
#include "config/records/GameplayBeatDefine.h"
#include "config/records/GameplayLifeDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/InfiniteModeDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/ModeDefine.h"
#include "config/records/RegionDefine.h"

#include <algorithm>
#include <random>
#include <utility>

namespace sandbox {

using config::PlayMode;
using config::QuestConditionType;
using config::QuestOccasion;

namespace {

// StartFight checks the level, hands the client a snapshot of the player and stores what
// settlement needs under a key made of play mode and level. RaiseFightEvent then handles saves,
// resumes, revives and scores while the run lasts, and StopFight settles the price, progress and
// rewards. The stored BreakpointUniform links the steps: it holds the mode and the price due, and
// settlement empties the record, so a run can't be settled twice. Counts of revives and relays are
// kept apart, under names that begin with the same key. Multi-player runs go through Rooms for
// their counts and aren't saved here.
constexpr int32_t UploadValidFor = 86400;

// Matched against the request's QuitType. A dropped run ends without rewards or price, a passed
// one brings the full rewards, and the other two are settled by the floors cleared. Only a death
// triggers the offers for failing.
enum QuitType { Manual = 1, Died = 2, Dropped = 3, Passed = 4 };

// The key of a resumable run, by play mode and level.
std::string SavedRun(int32_t playMode, int32_t level) {
    // Several records of different types and the life counters share this name. A new run of the
    // same mode and level therefore replaces the previous one, while runs of other levels stay.
    return base::Format("run {0} {1}", playMode, level);
}

// A key of 32 letters, with which the client encrypts the run's files.
std::string NewKey() {
    std::random_device random;
    // Each draw fills eight hexadecimal digits, padded with zeros, so the length stays at 32 even
    // for small numbers.
    return base::Format("{0:X8}{1:X8}{2:X8}{3:X8}", random(), random(), random(), random());
}

// Lists the run among those that the player can go on with.
void ListRun(Account& account, int32_t playMode, int32_t level) {
    const PlayData_Bp run{.PlayMode = playMode, .LevelId = level};
    // Listed at most once. The start and each save call this, so it is often there already.
    if (!Contains(account.Get<PlayData>().Bps, run)) account.Change<PlayData>().Bps.push_back(run);
}

void ForgetRun(Account& account, int32_t playMode, int32_t level) {
    std::erase_if(account.Change<PlayData>().Bps,
                  [&](const PlayData_Bp& bp) { return bp.PlayMode == playMode && bp.LevelId == level; });
}

bool HasReachedFloor(Account& account, int32_t level, int32_t floor) {
    int32_t foremost = 0;
    // Takes the best progress over all modes of the level. A level without a record counts as
    // floor 0.
    if (const LevelData_Level* state = account.Get<LevelData>().Levels.Find(level))
        for (const auto& [mode, progress] : state->ModeProgress) foremost = std::max(foremost, progress);
    return foremost >= floor;
}

RGHero FightHero(Account& account, const Hero& hero) {
    const StuffCollection& own = account.Get<StuffCollection>();
    RGHero fighting{.HeroId = hero.Id, .HeroLv = hero.Level, .TalentId = TalentsOf(hero.Talent), .SkinId = hero.Skin};
    // AwakenIdx is an index, so its own entry is included: 0 gives one awakening, 2 gives three
    // and -1 none. The second condition guards against a config with fewer entries.
    if (const auto config = Tables().GetHeroByID(hero.Id))
        for (int32_t i = 0; i <= hero.AwakenIdx && i < config->AwakenID.Count(); i++)
            fighting.AwakenId.push_back(config->AwakenID[i]);
    const auto arm = [&](WeaponEquipType slot, const Weapon& weapon) {
        fighting.Weapons[static_cast<int32_t>(slot)] = {.WeaponId = weapon.Id,
                                                        .StrengthenLv = weapon.StrengthenLv,
                                                        .AscendLv = weapon.AscendLv,
                                                        .MorphLv = weapon.MorphLv};
    };
    // The main weapon comes from WeaponOf, while the second slot stays empty unless the hero's
    // second weapon is found among the owned ones.
    arm(WeaponEquipType::Main, WeaponOf(account, hero));
    if (const Weapon* second = own.Weapon.OrEmpty().Own.Find(hero.SecondWeapon))
        arm(WeaponEquipType::Secondary, *second);
    // Heroes hold only the uids of stones and equipment. A uid that is no longer in the collection
    // is left out of the snapshot.
    for (const auto& [slot, uid] : hero.Stone)
        if (const SkillStone* stone = own.SkillStone.OrEmpty().Own.Find(uid))
            fighting.Stones[slot] = {.StoneId = stone->Id,
                                     .StrengthenLv = stone->StrengthenLv,
                                     .AscendLv = stone->AscendId,
                                     .Affixes = stone->InitAffixes,
                                     .MorphLv = stone->MorphLv};
    for (const auto& [part, uid] : hero.AttachedEquips)
        if (const Equip* equip = own.Equip.OrEmpty().Own.Find(uid))
            fighting.Equips.push_back({.Part = part,
                                       .SuitId = equip->SuitId,
                                       .InitLv = equip->InitLevel,
                                       .StrengthenLv = equip->StrengthenLevel,
                                       .Attributes = equip->Attributes});
    return fighting;
}

} // namespace

RGPlayer FightPlayer(Account& account) {
    const StuffCollection& own = account.Get<StuffCollection>();
    const GlobalData& global = account.Get<GlobalData>();
    const auto rules = config::Global::Define();
    RGPlayer player{
        .PlayerName = global.PlayerName,
        .PlayerId = account.PlayerId,
        .CharacterLv = global.CharacterLv,
        .WorldLv = global.WorldLv,
        .InitHeroId = own.Hero.OrEmpty().Current,
        .IsUnlockSmashStone = HasReachedFloor(account, rules->UnlockSmashLevelID, rules->UnlockSmashFloorNum),
        .IsUnlockScienceStone =
            HasReachedFloor(account, rules->UnlockScienceBtnLevelID, rules->UnlockScienceBtnFloorNum)};
    // The map can contain cards with the value false, which aren't owned.
    for (const auto& [card, isOwned] : own.Relic.OrEmpty().Own)
        if (isOwned) player.OwnCards.push_back(card);
    for (const auto& [skin, item] : own.Hero.OrEmpty().OwnSkin) player.OwnSkin.push_back(skin);
    // The current hero goes first and the others follow. StartFight keeps this order when it moves
    // a picked hero to the front.
    if (const Hero* hero = FindHero(account, player.InitHeroId)) player.FightHero = {FightHero(account, *hero)};
    // Include the other heroes, because some of their talents and awakenings apply to every hero.
    for (const Hero& hero : own.Hero.OrEmpty().OwnList)
        if (hero.Id != player.InitHeroId) player.FightHero.push_back(FightHero(account, hero));
    for (const auto& [level, state] : account.Get<LevelData>().Levels) player.UnlockMainlineLevel.push_back(level);
    // The direct access in the loop is valid because the loop body runs only if there is a retinue
    // record.
    for (const auto& [slot, uid] : own.Retinue.OrEmpty().Retinue)
        if (const Retinue* retinue = own.Retinue->Own.Find(uid))
            player.Retinues[slot] = {.RetinueId = retinue->Id, .AscendLv = retinue->AscendLv};
    player.PublicTalentId = TalentsOf(account.Get<GetPublicTalentS2C>().NodeId);
    return player;
}

namespace {

// Trophy runs are played by a team, with a hero per role.
void AddTeam(Account& account, RGPlayer& player) {
    // Slot 0 is the hero the run begins with. If it is empty, no team is set and the player's
    // usual heroes remain.
    const auto& team = account.Get<GroupCompetition>().HeroTeam;
    if (team.GetOr(0) == 0) return;
    player.FightHero.clear();
    for (const auto& [slot, id] : team)
        if (const Hero* hero = FindHero(account, id)) {
            player.FightHero.push_back(FightHero(account, *hero));
            // The role follows from the slot: slot 0 has the default type, slot 1 the next value,
            // and so on.
            player.FightHero.back().TrophyHeroType = static_cast<int32_t>(TrophyHeroType::T_Default) + slot;
        }
    player.InitHeroId = team.GetOr(0);
}

Goods EntryPrice(Account& account, const config::LevelDefine& level, PlayMode mode) {
    if (mode != PlayMode::Infinite) return Of(level.EnergyType, EnergyCost(account, level));
    // An endless run requires a region; StartFight refuses the mode for levels that have none.
    const auto region = EndlessRegion(level.ID);
    // Tickets are due until the player has once got far enough, and energy afterwards. If 30
    // floors are needed, a best of 29 still costs a ticket and 30 costs energy. The kind of price
    // can thus change when SettleEndless raises MaxFloor.
    return ChangeEndless(account, level.ID).MaxFloor < region->RepeatNeedFloorNum
               ? Of(region->InfTicketsID, region->InfTicketsNum)
               : Of(region->RepeatEnergyType, region->EnergyCostRepeat);
}

// An endless night has rules of its own.
base::Maybe<const config::GameplayLifeDefine> LifeRules(const config::LevelDefine& level, PlayMode mode) {
    // GameplayType and GameplayID are parallel lists, in levels as well as in endless modes. The
    // place of Life in the first gives the id in the second; without it there are no rules, and
    // Relive and Relay refuse.
    const auto of = [](const auto& row) -> base::Maybe<const config::GameplayLifeDefine> {
        const int32_t place = row.GameplayType.IndexOf(config::Gameplay::Life);
        return place < 0 ? nullptr : Tables().GetGameplayLifeByID(row.GameplayID.Get(place));
    };
    const auto region = mode == PlayMode::Infinite ? EndlessRegion(level.ID) : nullptr;
    const auto endless = region ? Tables().GetInfiniteModeByID(region->InfiniteModeID) : nullptr;
    return endless ? of(*endless) : of(level);
}

const config::CatchMonsterRegionDefine* HuntingGround(int32_t level) {
    for (const config::CatchMonsterRegionDefine& region : Tables().CatchMonsterRegion)
        if (region.LevelID == level) return &region;
    return nullptr;
}

// The number of cleared floors. Locations outside the mode are clamped.
int32_t ClearedFloors(const config::ModeDefine& mode, const RoomLocation& location, FightRoomStatus status) {
    // The location's index counts from 0, with -1 before the first floor. In a mode of 10 floors,
    // index 3 gives 4 if the room is clean and 3 if not. The result lies between -1 and the total.
    const int32_t floors = config::ModeDefineExtension::GetTotalFloorCount(mode);
    return std::clamp(location.MainPathFloorIndex, -1, floors - 1) + (status == FightRoomStatus::Clean ? 1 : 0);
}
int32_t ReachedFloors(const config::ModeDefine& mode, const RoomLocation& location) {
    // Counts the current floor as if it were cleared: index 3 gives 4 whatever the room's status.
    // Used for progress and for the energy returned, while rewards of a failed run follow
    // ClearedFloors.
    return ClearedFloors(mode, location, FightRoomStatus::Clean);
}

base::Maybe<const config::FloorDefine> FloorOf(const config::ModeDefine& mode, int32_t number) {
    // Floors are numbered from 1 here: if FirstFloor is 101, number 3 is row 103. Numbers below 1,
    // such as a run that cleared nothing, give null.
    return number < 1 ? nullptr : Tables().GetFloorByID(mode.FirstFloor + number - 1);
}

int32_t Share(int32_t num, float part) {
    // Rounds down, so 25 at a part of 0.3 becomes 7. The part is limited to 0 to 1, so no share
    // exceeds the full amount.
    return static_cast<int32_t>(static_cast<float>(num) * std::clamp(part, 0.0f, 1.0f));
}

// --- events of a run

// The price of a revive or relay depends on how many the run has used; the run itself enforces the limit. Retrying the
// last room restores the counts from before it.
void CopyLifeCounts(Account& account, const std::string& from, const std::string& to) {
    for (const std::string what : {" revives", " relays"})
        account.Count(to + what, account.Count(from + what, 0) - account.Count(to + what, 0));
}

// Missing fodder is paid with tokens.
Code PayForLife(Account& account, int32_t fodder, int32_t num, const Goods& priceOfOne) {
    // For a price of 3 with 1 fodder owned, that 1 is used and the other 2 are bought at the price
    // of one each.
    const int32_t paid = std::min(num, Owned(account, GoodsType::Fodder, fodder));
    const Goods bought{priceOfOne.Type, priceOfOne.ID, (num - paid) * priceOfOne.Num};
    return Pay(account, {{GoodsType::Fodder, fodder, paid}, bought}) ? Code::Success : Code::DrawCostNotEnough;
}

int64_t CountInRun(Account& account, const std::string& run, const std::string& action) {
    // In a multi-player run the room does the counting. A count of 0 from there means that the
    // account's own counter is used, whose name must match the ones in CopyLifeCounts.
    const int32_t times = Rooms::Instance().CountInRun(account.PlayerId, action);
    return times != 0 ? times : account.Count(run + " " + action);
}

Code Relive(Account& account, const config::GameplayLifeDefine* rules, const std::string& run, FightReliveType type) {
    if (!rules) return Code::ParamError;
    // Counted before the free cases return, so a free revive still makes later ones in the run
    // count as further steps.
    const int32_t num = rules->ReviveFodderNum.ForStep(CountInRun(account, run, "revives"));
    if (type == FightReliveType::ScoreRelive || rules->ReviveFodderID == 0) return Code::Success; // no fodder required
    return PayForLife(account, rules->ReviveFodderID, num, Of(rules->ReviveToken, rules->ReviveTokenNum));
}

Code Relay(Account& account, const config::GameplayLifeDefine* rules, const std::string& run) {
    if (!rules) return Code::ParamError;
    // Relays have a counter of their own, so revives don't change their price.
    const int32_t num = rules->RelayFodderNum.ForStep(CountInRun(account, run, "relays"));
    if (rules->RelayFodderID == 0) return Code::Success;
    return PayForLife(account, rules->RelayFodderID, num, Of(rules->RelayToken, rules->RelayTokenNum));
}

Code BuyBait(Account& account, int32_t level, bool isByAd) {
    const config::CatchMonsterRegionDefine* region = HuntingGround(level);
    if (!region) return Code::CantBuyCatchMonsterSpecial;
    // The counter includes this advert, hence the comparison with `<=`: with a limit of 2, the
    // third advert of the day is refused. Without an advert, fodder is tried first, and tokens are
    // paid only if there isn't enough.
    const bool isPaid = isByAd ? account.CountToday("baits for adverts", 1) <= region->AdBuyBuffLimit
                               : Take(account, GoodsType::Fodder, region->BuyBuffFodderID, region->FodderNum) ||
                                     Pay(account, {Of(region->BuyBuffToken, region->ReviveTokenNum)});
    return isPaid ? Code::Success : Code::CantBuyCatchMonsterSpecial;
}

// What the score of a concert is worth: the index of its rating.
int32_t RatingOf(const config::GameplayBeatDefine& rules, int32_t score) {
    int32_t best = 0;
    // The best possible score is the sum over the beats whose lines fall within the range of the
    // rules.
    for (const config::BeatLineDefine& line : Tables().BeatLine)
        if (const auto beat = Tables().GetBeatByID(line.BeatID);
            beat && rules.LineID && line.ID >= rules.LineID->Min && line.ID <= rules.LineID->Max)
            best += beat->TargetScore;
    int32_t rating = 0;
    // Index 0 is the rating tried first, and each failed comparison moves on by one. With a best
    // score of 1000 and shares of 0.9, 0.6 and 0.3, a score of 700 misses 900 but reaches 600,
    // which gives 1. The last rating is given without a comparison, so the index stays within the
    // list.
    while (rating + 1 < rules.RatingScore.Count() &&
           static_cast<float>(score) < static_cast<float>(best) * rules.RatingScore[rating])
        rating++;
    return rating;
}

// A race counts once a floor is passed.
Code TakeScore(Account& account, PlayMode mode, const RaiseFightEventC2S_Item& item) {
    const int32_t score = item.Score;
    // The score comes from the client, so it is limited before it reaches rankings or quests.
    if (score < 0 || score > MostScore) return Code::ParamError;
    const bool isRace = mode == PlayMode::Racing || mode == PlayMode::BossRush;
    // The index is negative until a floor has been passed, and such scores are accepted without
    // being reported.
    if (isRace && item.Location.OrEmpty().MainPathFloorIndex >= 0) ReportScore(account, mode, score);
    if (mode == PlayMode::Trophy) NoteRace(account);
    if (mode == PlayMode::Beat && !Tables().GameplayBeat.empty())
        Happened(account, QuestOccasion::QuitBeat,
                 {{QuestConditionType::BeatScore, score},
                  {QuestConditionType::BeatRating, RatingOf(Tables().GameplayBeat[0], score)}});
    return Code::Success;
}

// --- what a run brings

// Gives the full rewards for passing the level, and a part of them for getting far.
void GiveTrophies(Account& account, const config::LevelDefine& level, const Challenges& challenges, bool isPassed,
                  float part, std::vector<Stuff>& granted) {
    if (isPassed) part = 1;
    for (Goods one : GoodsOf(level.GetGoodsType, level.GetGoodsID, level.GetGoodsNum)) {
        if (one.Type == GoodsType::CardRelic) continue; // already given when the level was unlocked
        // The share is taken first and the bonus of RaisedOutput applied to the result, so the
        // bonus isn't reduced by the rounding twice.
        one.Num = Share(one.Num, part);
        Give(account, {RaisedOutput(account, level.PlayMode, one)}, granted);
    }
    // Jackpots aren't divisible, so they are drawn only for the full part.
    if (part >= 1)
        for (const int32_t jackpot : JackpotsOf(account, level, challenges, isPassed))
            for (const Goods& one : Draw(account, jackpot))
                Give(account, {RaisedOutput(account, level.PlayMode, one)}, granted);
}

// The monsters of each floor drop the gold and fodder that clearing it adds to the rewards.
std::vector<FloorDrops> DropsOf(const config::LevelDefine& level, const config::ModeDefine& mode) {
    const int32_t floors = config::ModeDefineExtension::GetTotalFloorCount(mode);
    // The part of the rewards that is reached in total after this many floors, not the part of one
    // floor. It is 0 before the first floor, which FloorOf doesn't find, and 1 after the last.
    const auto partAfter = [&](int32_t cleared) -> float {
        const auto floor = FloorOf(mode, cleared);
        return cleared == floors ? 1 : floor ? floor->ExpRate : 0;
    };
    std::vector<FloorDrops> drops;
    for (int32_t floor = 0; floor < floors; floor++) {
        // Every floor gets an entry with one room, even without drops, so that the index in the
        // list remains the floor's index.
        std::vector<Stuff>& room = drops.emplace_back().RoomDrops.emplace_back().Stuffs;
        for (const Goods& one : GoodsOf(level.GetGoodsType, level.GetGoodsID, level.GetGoodsNum)) {
            // Taking the difference of two rounded totals makes the drops add up to the exact
            // reward. For 10 gold and parts of 0.25, 0.5 and 1 the totals are 2, 5 and 10, so the
            // floors drop 2, 3 and 5. Rounding each floor on its own would lose some.
            const int32_t num = Share(one.Num, partAfter(floor + 1)) - Share(one.Num, partAfter(floor));
            const bool isGold = one.Type == GoodsType::Token && one.ID == static_cast<int32_t>(config::Token::Gold);
            if (num > 0 && (isGold || one.Type == GoodsType::Fodder))
                room.push_back({.Type = static_cast<int32_t>(one.Type), .Id = one.ID, .Num = num});
        }
    }
    return drops;
}

// Gives one monster per floor, and rewards according to its value.
void CatchMonsters(Account& account, int32_t level, int32_t floors, std::vector<Stuff>& granted) {
    // Gathers the monsters whose manual entry belongs to a region of this level. The pointers
    // refer to the config tables.
    std::vector<const config::CatchMonsterItemDefine*> here;
    for (const config::CatchMonsterRegionDefine& region : Tables().CatchMonsterRegion)
        for (const config::CatchMonsterItemDefine& item : Tables().CatchMonsterItem)
            if (const auto manual = Tables().GetCatchMonsterManualByID(item.CatchMonsterManualID);
                manual && region.LevelID == level && manual->CatchMonsterRegion == region.ID)
                here.push_back(&item);
    // The same monster may be drawn several times, as none is removed. With no floors, or a
    // negative count, nothing is given.
    for (int32_t i = 0; i < floors && !here.empty(); i++) {
        const auto& item = *here[static_cast<size_t>(DrawBetween(0, static_cast<int32_t>(here.size()) - 1))];
        const auto manual = Tables().GetCatchMonsterManualByID(item.CatchMonsterManualID);
        Give(account, GoodsType::Monster, item.ID, 1, granted);
        Give(account, {Of(manual->TokenType, manual->StandardTokenNum)}, granted);
        for (int32_t n = 0; n < manual->StandardFodderID.Count(); n++)
            Give(account, GoodsType::Fodder, manual->StandardFodderID[n], manual->StandardFodderNum.Get(n), granted);
        // Reported after the monster was given, so that the number of kinds includes a new one.
        Happened(account, QuestOccasion::GainCatchMonsterItem,
                 {{QuestConditionType::ManualUnlockCount, KindsOfSeason(account, manual->CatchMonsterRegion),
                   manual->CatchMonsterRegion}});
    }
}

void SettleEndless(Account& account, const StopFightC2S& request) {
    constexpr int32_t MostFloors = 10'000;
    PlayData_Infinite& night = ChangeEndless(account, request.LevelId);
    // The index counts from 0, so index 12 means 13 floors. It is limited because the client sends
    // it, and the best value never goes down. MaxFloor also decides what the next entry costs (see
    // EntryPrice).
    if (PlayMode{request.PlayMode} == PlayMode::Infinite) // the normal level only unlocks endless mode
        night.MaxFloor =
            std::max(night.MaxFloor, std::clamp(request.Location.OrEmpty().InfiniteModeFloorIndex, -1, MostFloors) + 1);
    night.WaitRelics = request.Relics;
    // The list comes from the client, so its stored length is capped.
    night.WaitRelics.resize(std::min<size_t>(night.WaitRelics.size(), 100));
    // Inherited relics serve for one night: StartFight hands them out as the initial cards, and
    // the end of the run clears them.
    night.InheritedRelics.clear();
    Happened(account, QuestOccasion::QuitInfinite);
}

} // namespace

ANSWER(StartFight) {
    const auto level = Tables().GetLevelByID(request.LevelId);
    if (!level || !IsLevelOpen(account, request.LevelId)) return Code::NotFound;
    const PlayMode mode{request.PlayMode};
    if (!level->Modes.Contains(request.ModeId)) return Code::ParamError;
    // A level is played in its own play mode, or in endless mode if it has a region for that.
    // EntryPrice and the code below rely on this when they use the region without a check.
    if (mode != level->PlayMode && (mode != PlayMode::Infinite || !EndlessRegion(request.LevelId)))
        return Code::ParamError;
    Goods price = EntryPrice(account, *level, mode);
    if (Owned(account, price.Type, price.ID) < price.Num) return Code::DrawCostNotEnough;
    // Trophy and endless runs are paid at the start, all others at the end.
    if (mode == PlayMode::Infinite && price.ID == static_cast<int32_t>(config::Token::Energy))
        account.Change<GlobalData>().AccValues.Make().AccEnergyConsumeNum += price.Num;
    if (mode == PlayMode::Trophy || mode == PlayMode::Infinite)
        Take(account, price.Type, price.ID, std::exchange(price.Num, 0));

    Rooms::Instance().Quit(account);
    // The running number keeps the ids of a player's fights apart. StopFight builds the upload
    // paths from the id stored here.
    reply.FightId = base::Format("{0}-{1}", account.PlayerId, account.Count("fights"));
    account.Change<FightUploadedC2S>(SavedRun(request.PlayMode, request.LevelId)).FightId = reply.FightId;
    reply.SecretKey = NewKey();
    RGData& data = reply.Data.Make();
    data.Level = FightLevel{.LevelId = request.LevelId, .ModeId = request.ModeId};
    const LevelData_Level state = account.Get<LevelData>().Levels.GetOr(request.LevelId);
    if (const auto floor = FloorOf(*Tables().GetModeByID(request.ModeId), state.ModeProgress.GetOr(request.ModeId)))
        data.Level->PassedFloorId = floor->ID; // rooms up to this floor no longer contain tutorials
    if (const config::CatchMonsterRegionDefine* region = HuntingGround(request.LevelId))
        data.Level->CatchMonsterRegionID = region->ID;
    // The level's own challenges come first, then those the player has set. Trophy runs add a
    // third group further down.
    for (int32_t i = 0; i < level->ContainChallengeID.Count(); i++)
        data.Level->Challenges.push_back(
            {.ChallengeId = level->ContainChallengeID[i], .ChallengeLv = level->ContainChallengeLevel.Get(i)});
    for (const CustomChallengeItem& item : state.CustomChallenge.OrEmpty().Settings.OrEmpty().List)
        data.Level->Challenges.push_back({.ChallengeId = item.ChallengeId, .ChallengeLv = item.Level});
    data.Players = {FightPlayer(account)};
    RGPlayer& player = data.Players[0];
    player.HeroTrialId = level->HeroTrialID;
    if (mode == PlayMode::Infinite) {
        data.Level->InfiniteModeId = EndlessRegion(request.LevelId)->InfiniteModeID;
        player.InitCards = ChangeEndless(account, request.LevelId).InheritedRelics;
    } else if (mode == PlayMode::Trophy) {
        AddTeam(account, player);
        for (const auto& [id, lv] : account.Get<SetCompetitionChallengeLevelC2S>().ChallengeInfo)
            data.Level->Challenges.push_back({.ChallengeId = id, .ChallengeLv = lv});
    }
    if (request.PickHero != 0) {
        // Searched after AddTeam, so in a trophy run with a team the pick must be one of its
        // members.
        const auto picked = std::ranges::find(player.FightHero, request.PickHero, &RGHero::HeroId);
        if (picked == player.FightHero.end()) return Code::ParamError;
        // Moves the picked hero to the front and keeps the order of the rest: picking C from A, B,
        // C gives C, A, B.
        std::rotate(player.FightHero.begin(), picked, picked + 1);
        player.InitHeroId = request.PickHero;
    }

    ForgetRun(account, request.PlayMode, request.LevelId);
    // The connection may be lost before the first save.
    if (mode == PlayMode::Infinite || level->ArchiveRule != config::ArchiveRule::None)
        ListRun(account, request.PlayMode, request.LevelId);
    // Empties the previous save of this mode and level, so a resume can't return the old run.
    ResumeFightResult& run = account.Change<ResumeFightResult>(SavedRun(request.PlayMode, request.LevelId)) = {};
    // No counter is ever raised under the name "no run", so its counts are 0 and this resets those
    // of the new run.
    CopyLifeCounts(account, "no run", SavedRun(request.PlayMode, request.LevelId));
    run.SecretKey = reply.SecretKey;
    // Keeps the challenges as they are at the start; settlement reads this copy.
    account.Change<LevelCustomSettings>(SavedRun(request.PlayMode, request.LevelId)).List =
        ChallengesOf(account, request.LevelId);
    // Stored with the run as well as sent, so that a resumed run has the same drops.
    if (mode == PlayMode::Adventure)
        run.DropList = reply.DropList = DropsOf(*level, *Tables().GetModeByID(request.ModeId));
    // Marks the run as existing: RaiseFightEvent and StopFight find the mode through it. The cost
    // is fixed here, so later changes to the price don't affect a run in progress.
    run.BreakpointUniform = BattleBreakpointUniform{
        .LevelId = request.LevelId, .ModeId = request.ModeId, .HeroId = player.InitHeroId, .EnergyCost = price.Num};
    if (level->GameplayType.Contains(config::Gameplay::FinalRoomRetryRule))
        player.FinalRoomRechallengeCount =
            1 + static_cast<int32_t>(PrivilegeOf(account, config::Privilege::FinalRoomRetryCount));
    // The saved number is the one that events count down, so a resumed run doesn't regain its
    // retries.
    run.Breakpoint.Make().FinalRoomRechallengeCount = player.FinalRoomRechallengeCount;
    GlobalData_AccValues& counts = account.Change<GlobalData>().AccValues.Make();
    reply.CreateAdventureCount = ++counts.AccCreateFightCount;
    reply.EnergyAccConsumeCount = counts.AccEnergyConsumeNum;
    TriggerOffers(account, config::GiftBagTriggerOccasion::IntoLevel);
    return Code::Success;
}

ANSWER(RaiseFightEvent) {
    const std::string name = SavedRun(request.PlayMode, request.LevelId);
    const auto level = Tables().GetLevelByID(request.LevelId);
    const auto& uniform = account.Get<ResumeFightResult>(name).BreakpointUniform;
    // Null if there is no saved run. That is allowed only while the player is in a running room.
    const auto mode = uniform ? Tables().GetModeByID(uniform->ModeId) : nullptr;
    if (!level || (!mode && !Rooms::Instance().IsPlaying(account.PlayerId))) return Code::NotFound;
    const auto life = LifeRules(*level, PlayMode{request.PlayMode});
    // Handled in the order sent. The first item that fails ends the request with its code, and the
    // items after it aren't looked at.
    for (const RaiseFightEventC2S_Item& item : request.Items) {
        RaiseFightEventS2C_Item result{.Event = item.Event};
        ResumeFightResult& run = account.Change<ResumeFightResult>(name);
        Code code = Code::Success;
        switch (item.Event) {
        case FightEvent::Save: {
            if (!mode) return Code::NotFound; // multi-player runs aren't saved
            run.Md5 = item.Md5;
            // Remembers the counts from before the last room, under a second name.
            // FinalRoomRechallenge copies them back, so the revives used in the failed attempt
            // don't raise the price in the next one.
            if (item.PrivilegeBp) CopyLifeCounts(account, name, name + " last room");
            run.Breakpoint->EndFloorIndex = item.Location.OrEmpty().MainPathFloorIndex;
            if (item.GiveUpFinalRoomRechallenge) run.Breakpoint->FinalRoomRechallengeCount = 0;
            ListRun(account, request.PlayMode, request.LevelId);
            int32_t& progress = account.Change<LevelData>().Levels[request.LevelId].ModeProgress[mode->ID];
            // Saving on a floor counts as having reached it. Progress never goes down, as a later
            // run may end sooner.
            progress = std::max(progress, ReachedFloors(*mode, item.Location.OrEmpty()));
            break;
        }
        // Returns the whole record as it stands at this item, including changes made by earlier
        // items of the same request.
        case FightEvent::Resume: result.Resume = run; break;
        case FightEvent::IncrResumeCount: run.ResumeCount++; break;
        case FightEvent::FinalRoomRechallenge:
            // Kept from going below 0 if the event is sent more often than there are retries.
            run.Breakpoint->FinalRoomRechallengeCount = std::max(0, run.Breakpoint->FinalRoomRechallengeCount - 1);
            CopyLifeCounts(account, name + " last room", name);
            break;
        case FightEvent::Score: code = TakeScore(account, PlayMode{request.PlayMode}, item); break;
        case FightEvent::Relive: code = Relive(account, life, name, item.ReliveType); break;
        case FightEvent::Relay: code = Relay(account, life, name); break;
        case FightEvent::FightQuest:
            for (const auto& [quest, progress] : item.FightQuest) ReportRun(account, quest, progress);
            break;
        case FightEvent::PurchaseCatchMonsterItem:
            code = BuyBait(account, request.LevelId, item.PurchaseCatchmonsterByAd);
            break;
        case FightEvent::SyncFightHeros: // no rule depends on the heroes used
        case FightEvent::UseGM: break;
        default: code = Code::ParamError;
        }
        if (code != Code::Success) return code;
        reply.Items.push_back(std::move(result));
    }
    return Code::Success;
}

ANSWER(StopFight) {
    const auto level = Tables().GetLevelByID(request.LevelId);
    const std::string name = SavedRun(request.PlayMode, request.LevelId);
    // A copy, since the stored record is emptied below while its values are needed until the end.
    const ResumeFightResult run = account.Get<ResumeFightResult>(name);
    const auto mode = run.BreakpointUniform ? Tables().GetModeByID(run.BreakpointUniform->ModeId) : nullptr;
    if (!level || !mode) return Code::NotFound;
    // Must happen for every way of quitting. A repeated request then finds no mode and ends with
    // NotFound, so rewards aren't given twice.
    account.Change<ResumeFightResult>(name) = {};
    ForgetRun(account, request.PlayMode, request.LevelId);
    if (request.QuitType == Dropped) { // free; the client charges any cost that isn't returned
        // The version is only set if the client could still load the run. In that case relics are handed on.
        if (PlayMode{request.PlayMode} == PlayMode::Infinite && !request.Version.empty())
            SettleEndless(account, request);
        const Goods price = EntryPrice(account, *level, PlayMode{request.PlayMode});
        // Endless and trophy runs were paid at the start and have a cost of 0 here, so nothing is
        // reported as returned for them.
        if (const int32_t cost = run.BreakpointUniform->EnergyCost; cost > 0)
            reply.ReturnCost = {{.Type = static_cast<int32_t>(price.Type), .Id = price.ID, .Num = cost}};
        return Code::Success;
    }

    const std::string files = base::Format("fights/{0}/", account.Get<FightUploadedC2S>(name).FightId);
    reply.LogUploadUrl = Commands::entry->FileUrl(files + "logs.zip");
    reply.RecordUploadUrl = Commands::entry->FileUrl(files + "records.zip");
    reply.UploadValidDuration = UploadValidFor;

    const PlayMode playMode{request.PlayMode};
    const bool isPassed = request.QuitType == Passed;
    // Both numbers are needed: rewards follow the floors actually cleared, while progress and
    // returned energy include the floor the player was on.
    const int32_t cleared = ClearedFloors(*mode, request.Location.OrEmpty(), request.Status);
    const int32_t reached = ReachedFloors(*mode, request.Location.OrEmpty());
    // The kind of price is found before SettleEndless may raise MaxFloor and thereby change it.
    // The amount is the one fixed at the start.
    Goods price = EntryPrice(account, *level, playMode);
    price.Num = run.BreakpointUniform->EnergyCost;
    // A failed run gets part of the energy back, by the floor reached and at least by the first.
    // With a cost of 20 and a return of 0.5, 10 are charged and 10 reported as returned.
    if (const auto floor = FloorOf(*mode, std::max(1, reached)); floor && !isPassed) {
        const int32_t back = Share(price.Num, floor->EnergyReturn);
        price.Num -= back;
        if (back > 0) reply.ReturnCost = {{.Type = static_cast<int32_t>(price.Type), .Id = price.ID, .Num = back}};
    }
    // Takes what is there and turns the rest into a debt: of a price of 20 with 15 owned, 5 are
    // owed and delay the restoring. Settlement therefore doesn't fail for lack of energy.
    const int32_t paid = std::min(price.Num, Owned(account, price.Type, price.ID));
    Take(account, price.Type, price.ID, paid);
    if (paid < price.Num) Owe(account, price.ID, price.Num - paid); // other runs were played since this one began
    int32_t& spent = account.Change<GlobalData>().AccValues.Make().AccEnergyConsumeNum;
    // Adds the net price, after the returned part was subtracted, and includes what is still owed.
    reply.EnergyAccConsumeCount = spent += price.Num;

    const Challenges challenges = account.Get<LevelCustomSettings>(name).List; // the player may have set others since
    LevelData_Level& state = account.Change<LevelData>().Levels[request.LevelId];
    state.AlreadyEnter = true;
    int32_t& progress = state.ModeProgress[mode->ID];
    progress = std::max(progress, reached);
    // Runs without pressure leave these records alone. The best floor is kept separately for each
    // amount of pressure.
    if (const int32_t pressure = Pressure(challenges); pressure > 0) {
        int32_t& best = state.MaxPpModeProgress[pressure];
        best = std::max(best, reached);
        reply.MaxPpModeProgress[pressure] = best;
        // A race that is won before its last floor doesn't count, as in the client.
        const bool isRace = playMode == PlayMode::Racing || playMode == PlayMode::BossRush;
        if (isPassed && (!isRace || reached >= config::ModeDefineExtension::GetTotalFloorCount(*mode)))
            state.PassedMaxPp = std::max(state.PassedMaxPp, pressure);
    }
    // A passed normal level also comes here if it has an endless region; SettleEndless then stores
    // the relics but leaves the floor record as it is.
    if (playMode == PlayMode::Infinite || (isPassed && EndlessRegion(request.LevelId))) SettleEndless(account, request);
    // After a pass the last floor counts even if its room wasn't reported clean; otherwise only
    // cleared floors bring monsters.
    if (playMode == PlayMode::Catch)
        CatchMonsters(account, request.LevelId, isPassed ? reached : cleared, reply.PlayModeStuffList);
    if (playMode == PlayMode::AfkCombat) SettleIdleEvent(account, request.LevelId, isPassed);
    if (playMode == PlayMode::Trophy) CountMode(account, request.LevelId, mode->ID);

    // Null if no floor was cleared, which makes the part 0. For a passed run GiveTrophies replaces
    // the part by 1 anyway.
    const auto last = FloorOf(*mode, cleared);
    GiveTrophies(account, *level, challenges, isPassed, last ? last->ExpRate : 0, reply.Trophies);
    if (!isPassed) {
        if (request.QuitType != Died) return Code::Success;
        TriggerOffers(account, config::GiftBagTriggerOccasion::LevelFailed);
        if (playMode == PlayMode::Adventure) TriggerOffers(account, config::GiftBagTriggerOccasion::AdventureFailed);
        if (playMode == PlayMode::Trophy) TriggerOffers(account, config::GiftBagTriggerOccasion::RaceArenaFailed);
        return Code::Success;
    }
    // Recorded before the quests, offers and activities below are processed, so that they find the
    // level passed.
    account.Change<LevelData>().Levels[request.LevelId].IsPassed = reply.IsPassedLevel = true;
    reply.ProcessQuests = Happened(account, QuestOccasion::PassLevel, {{QuestConditionType::LevelID, request.LevelId}});
    // The client shows these as brought back. The rewards of other quests wait until the player claims them.
    std::erase_if(reply.ProcessQuests, [&](int32_t quest) {
        return !level->ProgressQuestID.Contains(quest) && !level->ChallengeProQuestID.Contains(quest);
    });
    TriggerOffers(account, config::GiftBagTriggerOccasion::PassLevel);
    if (playMode == PlayMode::Adventure) TriggerOffers(account, config::GiftBagTriggerOccasion::PassMainLevel);
    BeginActivities(account);
    return Code::Success;
}

// Records of runs are stored with the uploads; the client doesn't request them.
ANSWER(GetPlaybackInfo) {
    return Code::Success;
}

} // namespace sandbox
