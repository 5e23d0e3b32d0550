/*
 * Creates players who are already some way into the game, and advances existing ones, for the
 * commands at the end. A new player is registered, passes the opening level, optionally gets the
 * advanced state, and finally has everything opened that this progress reaches. Levels can be won
 * in two ways: WinLevel leaves the quest rewards to be claimed, whereas PassLevel also marks them
 * as claimed. Other features add their part through AdvancedPlayer::Register, and their steps run
 * at the end of MakeAdvanced.
 */
#include "sandbox/rules/SampleAccounts.h"

#include "sandbox/Commands.h"
#include "sandbox/Players.h"
#include "sandbox/Rooms.h"
#include "sandbox/rules/Activities.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Levels.h"
#include "sandbox/rules/Pieces.h"
#include "sandbox/rules/Quests.h"

#include "config/DefineExtensions.h"
#include "config/Global.h"
#include "config/enums/PlayMode.h"
#include "config/records/ChapterDefine.h"
#include "config/records/CharacterGrowDefine.h"
#include "config/records/EquipBaseDefine.h"
#include "config/records/EquipStaticBaseDefine.h"
#include "config/records/FirstTimeUnlockDefine.h"
#include "config/records/FodderDefine.h"
#include "config/records/GiftPackBasicsDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/GuideTriggerDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/ModeDefine.h"
#include "config/records/RegionDefine.h"
#include "config/records/RetinueBaseDefine.h"
#include "config/records/SkillStoneBaseDefine.h"
#include "config/records/WeaponBaseDefine.h"
#include "config/records/WorldGrowDefine.h"

#include <algorithm>

namespace sandbox {

namespace {

constexpr int32_t SampleLogicServer = 2; // the client's default
constexpr int32_t AdvancedCharacterLevel = 30;
constexpr int32_t AdvancedHeroLevel = 10;
// Passed in this order, after the opening level that AddSample has passed.
constexpr int32_t AdvancedLevels[] = {2, 3, 4, 11, 12};

// Steps are registered while static variables of other files are initialized, in an order that
// isn't fixed between files. A static inside a function exists from its first use on, so it is
// ready even then.
std::vector<NewPlayer::Step>& AdvancedSteps() {
    static std::vector<NewPlayer::Step> steps;
    return steps;
}

// Takes the first mode of the level. An unknown id throws before anything in the account has
// changed.
void WinLevel(Account& account, int32_t id) {
    const auto level = Tables().GetLevelByID(id);
    const auto mode = level ? Tables().GetModeByID(level->Modes.Get(0)) : nullptr;
    if (!mode) throw base::ArgumentException("there is no level " + std::to_string(id));
    LevelData_Level& state = account.Change<LevelData>().Levels[id];
    state.AlreadyEnter = state.IsPassed = true;
    state.CurrentModeId = mode->ID;
    // The full number of floors makes the mode count as finished, not just as begun.
    state.ModeProgress[mode->ID] = config::ModeDefineExtension::GetTotalFloorCount(*mode);
    // Reported after the state is written, so that whatever reacts to the victory finds the level
    // passed.
    Happened(account, config::QuestOccasion::PassLevel, {{config::QuestConditionType::LevelID, id}});
}

// What the first victory brings counts as claimed.
void PassLevel(Account& account, int32_t id) {
    // Comes first for two reasons. It throws for an unknown id, so the row looked up next is known
    // to exist, and it reports the victory to the quests, so the Rewarded state set below is the
    // one that remains.
    WinLevel(account, id);
    const auto level = Tables().GetLevelByID(id);
    // Goes through both quest lists of the level by pointer, without copying them.
    for (const auto* quests : {&level->ProgressQuestID, &level->ChallengeProQuestID})
        for (const int32_t quest : *quests)
            SetQuest(account, {.Id = quest, .Process = 1, .Stats = QuestStatusType::Rewarded});
}

// Marks every guide as finished and every unlock show as seen, so that none of them interrupts the player.
void SkipTutorial(Account& account) {
    std::vector<int32_t>& finished = account.Change<GuideData>().Finished;
    // Several triggers can belong to the same guide, which should be listed once. The check also
    // makes a second call harmless to the list.
    for (const config::GuideTriggerDefine& row : Tables().GuideTrigger)
        if (!Contains(finished, row.Guide)) finished.push_back(row.Guide);
    // Each type has a record of its own, named after the type, so row 3 of the features and row 3
    // of the chapters don't collide.
    const auto markSeen = [&](ClientDataType type, int32_t id) {
        account.Change<SyncClientDataS2C>("flags " + base::EnumName(type)).Ids[id] = true;
    };
    // Features and chapters are identified by the index of their rows.
    for (int32_t row = 0; row < Tables().FirstTimeUnlock.Count(); row++) markSeen(ClientDataType::FirstTimeUnlock, row);
    for (int32_t row = 0; row < Tables().Chapter.Count(); row++) markSeen(ClientDataType::ChapterUnlock, row);
    for (const config::RegionDefine& region : Tables().Region) markSeen(ClientDataType::RegionUnlock, region.ID);
}

// The last hero stays locked, so that unlocking can be tested.
void GiveSampleHeroes(Account& account) {
    std::vector<int32_t> visible;
    for (const config::HeroDefine& hero : Tables().Hero)
        if (hero.IsVisible) visible.push_back(hero.ID);
    // Written as i + 1 < size because size() - 1 would wrap around for an empty list. Of 5 visible
    // heroes, the first 4 are given.
    for (size_t i = 0; i + 1 < visible.size(); i++) {
        // The player may have some heroes from the start, and those are only raised.
        if (!FindHero(account, visible[i])) Give(account, GoodsType::Hero, visible[i], 1);
        ChangeHero(account, visible[i]).Level = AdvancedHeroLevel;
    }
}

void GiveSampleItems(Account& account) {
    const auto giveEach = [&](GoodsType type, const auto& rows, int32_t num) {
        for (const auto& row : rows) Give(account, type, row.ID, num);
    };
    giveEach(GoodsType::Fodder, Tables().Fodder, 500);
    // Packs that are opened in any other way than from the bag are left out.
    for (const config::GiftPackBasicsDefine& pack : Tables().GiftPackBasics)
        if (pack.OpenGiftPackType == config::OpenGiftPackType::OpenInBag)
            Give(account, GoodsType::GiftPack, pack.ID, 3);
    giveEach(GoodsType::Weapon, Tables().WeaponBase, 2);
    giveEach(GoodsType::SkillStone, Tables().SkillStoneBase, 2);
    giveEach(GoodsType::Retinue, Tables().RetinueBase, 3);
    giveEach(GoodsType::Equip, Tables().EquipBase, 6);
    giveEach(GoodsType::Equip, Tables().EquipStaticBase, 1);
    Give(account, {Of(Token::Gold, 500'000), Of(Token::Gem, 20'000), Of(Token::CompeteCoin, 5000),
                   Of(Token::BossRushCoin, 5000), Of(Token::VorlaCoin, 5000)});
}

// The character's level is set first, since the world and the claimed rewards are worked out from
// it. The registered steps go last and can rely on the levels, heroes and items.
void MakeAdvanced(Account& account) {
    GlobalData& global = account.Change<GlobalData>();
    constexpr std::string_view names[] = {"Yawning Yan", "Dozy Dora", "Nodding Ned", "Sleepy Sue"};
    // The remainder picks the name: player id 10 gives 10 % 4 = 2, which is "Nodding Ned". Names
    // can repeat among players.
    global.PlayerName = names[static_cast<size_t>(account.PlayerId) % std::size(names)];
    global.CharacterLv = AdvancedCharacterLevel;
    // The last matching row wins, so the rows must be in ascending order. If worlds needed levels
    // 1, 20 and 40, a character of level 30 would end up in the second.
    for (const config::WorldGrowDefine& world : Tables().WorldGrow)
        if (world.UnlockNeedCharacterLv <= global.CharacterLv) global.WorldLv = global.TopWorldLv = world.ID;
    // Reported before the rewards are marked, so that the marking below has the last word on those
    // quests.
    Happened(account, config::QuestOccasion::CharacterLvUp,
             {{config::QuestConditionType::CharacterLvAfter, AdvancedCharacterLevel}});
    // Rewards of the levels reached so far count as claimed.
    for (const config::CharacterGrowDefine& row : Tables().CharacterGrow)
        if (row.ID <= global.CharacterLv && row.QuestID != 0)
            SetQuest(account, {.Id = row.QuestID, .Process = 1, .Stats = QuestStatusType::Rewarded});
    for (const int32_t level : AdvancedLevels) {
        PassLevel(account, level);
        BeginActivities(account); // the following levels count for them
    }
    GiveSampleHeroes(account);
    GiveSampleItems(account);
    for (const NewPlayer::Step step : AdvancedSteps()) step(account);
}

// Kind supplies the table of ascension steps, the player's pieces of that sort and the fields to
// change, so one function serves all of them. The last row of the steps has to be the highest.
template <class Kind>
void RaisePieces(Account& account) {
    const auto& steps = Kind::Rows();
    for (auto& [uid, piece] : Kind::Own(account.Change<StuffCollection>())) {
        Kind::Ascension(piece) = steps[steps.Count() - 1].ID;
        if constexpr (std::is_same_v<Kind, Stones>) RollAffixes(piece);
        // Retinues are left out at compile time, so their type needs neither a StrengthenLv nor a
        // Grow. For the others, the loop also ends where the growth table has no next level.
        if constexpr (!std::is_same_v<Kind, Retinues>)
            while (piece.StrengthenLv <= account.Get<GlobalData>().CharacterLv && Kind::Grow(piece.StrengthenLv + 1))
                piece.StrengthenLv++;
    }
}

// Stops at the player's limit or at the last row of the table, whichever is lower: with a limit of
// 60 and rows up to 50, the hero reaches 50. A hero at or above the limit isn't lowered.
void TrainHero(Account& account, int32_t id) {
    Hero& hero = ChangeHero(account, id);
    while (hero.Level < HighestHeroLevel(account) && Tables().GetHeroGrowByLevel(hero.Level + 1)) hero.Level++;
}

// Levels, heroes, their equipment and what everything is paid with.
void RaiseToTheTop(Account& account) {
    // Just fits an int32_t, whose largest value is 2,147,483,647.
    constexpr int32_t Plenty = 2'000'000'000;
    const auto& grow = Tables().CharacterGrow;
    // Must come before the pieces are raised, because RaisePieces compares their levels with the
    // character's.
    account.Change<GlobalData>().CharacterLv = grow[grow.Count() - 1].ID;
    for (const config::LevelDefine& level : Tables().Level)
        if (level.PlayMode == config::PlayMode::Adventure) PassLevel(account, level.ID);
    for (const config::HeroDefine& config : Tables().Hero) {
        if (!config.IsVisible) continue;
        if (!FindHero(account, config.ID)) Give(account, GoodsType::Hero, config.ID, 1);
        // This is an index from 0, so a hero with 5 awakening entries gets 4.
        ChangeHero(account, config.ID).AwakenIdx = config.AwakenID.Count() - 1;
        TrainHero(account, config.ID);
    }
    RaisePieces<Weapons>(account);
    RaisePieces<Stones>(account);
    RaisePieces<Retinues>(account);
    for (const base::EnumValue& token : base::ValuesOf<Token>())
        Give(account, {{GoodsType::Token, static_cast<int32_t>(token.value), Plenty}});
    for (const config::FodderDefine& fodder : Tables().Fodder) Give(account, GoodsType::Fodder, fodder.ID, Plenty);
}

// Commands have no reply that could show the rewards of UnlockLevels, so the list it fills is
// dropped. Activities begin after the unlocking and can see its result.
void OpenWhatWasReached(Account& account) {
    std::vector<Stuff> given;
    UnlockLevels(account, given);
    BeginActivities(account);
}

// The opening level is passed for both kinds of player, and the unlocking waits until all progress
// has been made, so that one pass covers everything.
Account& AddSample(const std::string& user, bool isAdvanced) {
    Players& players = Players::Instance();
    Account& account = players.Add(players.NextPlayerId(), user, SampleLogicServer);
    // Falls back to level 1 if the setting is 0 or negative.
    PassLevel(account, std::max(1, config::Global::Define()->FirstChallengeLevelID));
    if (isAdvanced) MakeAdvanced(account);
    OpenWhatWasReached(account);
    return account;
}

} // namespace

// The result has no meaning of its own. ADVANCED_PLAYER needs a value to initialize a static
// constant with, and that initialization is what makes the call happen without anyone calling it.
bool AdvancedPlayer::Register(NewPlayer::Step step) {
    AdvancedSteps().push_back(step);
    return true;
}

COMMAND(account,
        "USER beginner|advanced [tutorial]   creates a player who is past the opening fight, or well advanced") {
    const std::string user = arguments.Word();
    const std::string kind = arguments.Word();
    // The kind and the user are checked before AddSample, which registers the player right away
    // and has no way back.
    if (kind != "beginner" && kind != "advanced") throw base::ArgumentException(kind + " isn't known");
    if (Players::Instance().FindPlayer(user, SampleLogicServer))
        throw base::ArgumentException(user + " has a player already");
    Account& account = AddSample(user, kind == "advanced");
    // Any other third word, or none, skips the tutorial.
    if (arguments.Rest() != "tutorial") SkipTutorial(account);
    return std::to_string(account.PlayerId);
}

// Can be repeated: players who exist are left as they are. After "party 2", "party 3" creates only
// the third, and the room size is set in either case.
COMMAND(party, "PLAYERS   creates the advanced players of ./run --players, whose runs start with so many players") {
    const auto size = static_cast<size_t>(std::clamp<int64_t>(arguments.Number(), 1, 3));
    for (size_t i = 1; i <= size; i++) {
        // The parts add up to 7 + 24 + 1 = 32 characters. The number stays a single digit because
        // the size is limited to 3.
        const std::string user = "player-" + std::string(24, '0') + std::to_string(i); // as long as a device's id
        if (Players::Instance().FindPlayer(user, SampleLogicServer)) continue;
        Account& account = AddSample(user, true);
        SkipTutorial(account);
        // The hero that GiveSampleHeroes left locked isn't found here and stays locked.
        for (const config::HeroDefine& hero : Tables().Hero)
            if (FindHero(account, hero.ID)) TrainHero(account, hero.ID); // a match for the monsters of that sleep level
    }
    Rooms::Instance().SetSize(size);
    return "";
}

COMMAND(win, "PLAYER LEVEL   marks a level as passed, as a run does: the client has to ask for what that unlocks") {
    Account& account = PlayerIn(arguments);
    // Uses WinLevel and not PassLevel, so the quest rewards of the level are still there to be
    // claimed. UnlockLevels isn't called either, which leaves that step to the client's request.
    WinLevel(account, static_cast<int32_t>(arguments.Number()));
    BeginActivities(account);
    return "";
}

COMMAND(top, "PLAYER   raises everything to its maximum; the client learns of it with its next login") {
    Account& account = PlayerIn(arguments);
    RaiseToTheTop(account);
    // Runs after the raise, since it opens what the new levels allow.
    OpenWhatWasReached(account);
    return "";
}

COMMAND(pass, "PLAYER LEVEL...   marks levels as passed; the client learns of it with its next login") {
    // An unknown level throws and ends the command, while the levels before it stay passed.
    Account& account = PlayerIn(arguments);
    while (!arguments.IsEmpty()) PassLevel(account, static_cast<int32_t>(arguments.Number()));
    OpenWhatWasReached(account);
    return "";
}

} // namespace sandbox
