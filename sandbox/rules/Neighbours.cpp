#include "sandbox/rules/Neighbours.h"

#include "sandbox/Clock.h"
#include "sandbox/Players.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Levels.h"
#include "sandbox/rules/Racing.h"
#include "sandbox/rules/SampleAccounts.h"

#include "base/Text.h"
#include "config/enums/PlayMode.h"
#include "config/records/AfkAutoCombatEventDefine.h"
#include "config/records/AfkProjectDefine.h"
#include "config/records/CatchMonsterItemDefine.h"
#include "config/records/CharacterAvatarframeDefine.h"
#include "config/records/CharacterPortraitDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/RegionDefine.h"
#include "protocol/Entry.h"

#include <algorithm>
#include <iterator>

namespace sandbox {

namespace {

constexpr int64_t First = 101; // below the ids of real players
constexpr int32_t LogicServer = 1;

constexpr Saying Titles[] = {{"大爷", "Old"},  {"奶奶", "Nana"}, {"阿姨", "Aunt"},
                             {"宝宝", "Baby"}, {"小姐", "Miss"}, {"先生", "Sir"}};
constexpr Saying Names[] = {
    {"枕头", "Pillow"}, {"睡帽", "Nightcap"}, {"被子", "Duvet"}, {"哈欠", "Yawn"}, {"呼噜", "Snore"}};
constexpr auto Count = static_cast<int32_t>(std::size(Titles) * std::size(Names));

constexpr Saying Lines[] = {{"（打哈欠）", "*yawn*"},
                            {"谁看见我另一只袜子了？", "Has anybody seen my other sock?"},
                            {"再睡五分钟。", "Five more minutes."},
                            {"嘘，灯在偷听。", "Shh. The lamps are listening."},
                            {"我梦见你了，你是个茶壶。", "I dreamt of you. You were a teapot."},
                            {"谁没关窗？", "Who left the window open?"},
                            {"天亮了吗？没有？太好了。", "Is it morning already? No? Good."}};

std::string NameOf(int32_t number, Account& reader) {
    const Saying& title = Titles[number % std::size(Titles)];
    const Saying& name = Names[number / std::size(Titles)];
    return base::Format(Saying{"{1}{0}", "{0} {1}"}.For(reader), title.For(reader), name.For(reader));
}

// Progress of a neighbour, from 1 for the first one down to almost 0 for the last one.
class Progress {
public:
    explicit Progress(int32_t number) : strength_(1 - number / static_cast<double>(Count)) {}
    int32_t Of(int32_t most) const { return std::max(1, static_cast<int32_t>(most * strength_)); }

private:
    double strength_;
};

template <class Rows>
const auto& Pick(const Rows& rows, int32_t number) {
    return rows[number % rows.Count()];
}

void Travel(Account& account, int32_t levels) {
    for (const config::RegionDefine& region : Tables().Region)
        for (const int32_t level : region.LevelID) {
            if (levels-- <= 0) return;
            LevelData_Level& state = account.Change<LevelData>().Levels[level];
            state.AlreadyEnter = state.IsPassed = true;
            state.ModeProgress[state.CurrentModeId] = 1 + levels;
            if (EndlessRegion(level)) ChangeEndless(account, level).MaxFloor = 10 * (1 + levels);
        }
}

void Furnish(Account& account, int32_t number) {
    const Progress progress(number);
    GlobalData& global = account.Change<GlobalData>();
    global.PlayerName = NameOf(number, account);
    global.CharacterLv = progress.Of(40);
    global.CharacterPortrait = Pick(Tables().CharacterPortrait, number).ID;
    global.CharacterAvatarFrame = Pick(Tables().CharacterAvatarframe, number).ID;
    if (const config::HeroDefine& hero = Pick(Tables().Hero, number); hero.IsVisible && !FindHero(account, hero.ID)) {
        Give(account, GoodsType::Hero, hero.ID, 1);
        account.Change<StuffCollection>().Hero->Current = hero.ID;
    }
    Travel(account, progress.Of(6));
    ReportScore(account, config::PlayMode::Racing, progress.Of(6000));
    ReportScore(account, config::PlayMode::BossRush, progress.Of(4000));
    for (const config::CatchMonsterItemDefine& monster : Tables().CatchMonsterItem)
        Give(account, GoodsType::Monster, monster.ID, progress.Of(8));
    for (const config::AfkProjectDefine& project : Tables().AfkProject)
        account.Change<AfkData>().Projects[project.ID].Lv = progress.Of(15);
    if (Tables().AfkAutoCombatEvent.empty()) return;
    AutoCombatEvent& errand = account.Change<AutoCombatEvent>();
    errand.Id = Pick(Tables().AfkAutoCombatEvent, number).ID;
    errand.Difficulty = progress.Of(3) > 1 ? AutoCombatDifficulty::Hard : AutoCombatDifficulty::Easy;
}

} // namespace

void CreateNeighbours() {
    if (Players::Instance().Find(First)) return;
    Players::Instance().Change([] {
        for (int32_t i = 0; i < Count; i++)
            Furnish(Players::Instance().Add(First + i, base::Format("neighbour {0}", i + 1), LogicServer), i);
    });
}

void NameNeighbours(const std::string& language) {
    for (int32_t i = 0; i < Count; i++) {
        Account* neighbour = Players::Instance().Find(First + i);
        if (!neighbour || neighbour->Get<LoginUserParam>().Language == language) continue;
        neighbour->Change<LoginUserParam>().Language = language;
        neighbour->Change<GlobalData>().PlayerName = NameOf(i, *neighbour);
    }
}

bool IsNeighbour(int64_t player) {
    return player >= First && player < First + Count;
}

bool IsAwake(int64_t neighbour) {
    return IsNeighbour(neighbour) && (neighbour + Clock::Seconds() / 3600) % 3 != 0;
}

int64_t LastAwake(int64_t neighbour) {
    const int64_t hour = Clock::Seconds() / 3600 * 3600;
    return IsAwake(neighbour) ? Clock::Seconds() : hour; // they are never offline for more than an hour
}

int64_t SomeNeighbour() {
    return First + DrawBetween(0, Count - 1);
}

std::string Saying::For(Account& listener) const {
    const std::string& language = listener.Get<LoginUserParam>().Language;
    return std::string(language.empty() || language.starts_with("Chinese") ? chinese : english);
}

Saying Chatter() {
    return Lines[DrawBetween(0, std::size(Lines) - 1)];
}

// Each day a neighbour sends a friend request, and those who are friends send some energy.
NEW_DAY(Neighbours) {
    const GetFriendInfoS2C& lists = account.Get<GetFriendInfoS2C>();
    std::vector<int64_t> strangers;
    for (int64_t id = First; id < First + Count; id++)
        if (!Contains(lists.Friends, id, &PlayerInfo::Id) && !Contains(lists.Blacks, id, &PlayerInfo::Id))
            strangers.push_back(id);
    if (!strangers.empty() && !lists.NoAcceptFriend && lists.Applies.empty()) {
        account.Change<GetFriendInfoS2C>().Applies.push_back(
            {.Id = strangers[DrawBetween(0, static_cast<int32_t>(strangers.size()) - 1)]});
        account.Push<MessageID::FriendNotify>({.NotifyType = FriendNotifyS2C_NotifyType::FriendInfo});
    }
    auto& gifts = account.Change<FriendGetEnergyInfoS2C>().CanCollectPlayerIds;
    const size_t before = gifts.size();
    for (const PlayerInfo& one : lists.Friends)
        if (IsNeighbour(one.Id) && !Contains(gifts, one.Id)) gifts.push_back(one.Id);
    if (gifts.size() > before)
        account.Push<MessageID::FriendNotify>({.NotifyType = FriendNotifyS2C_NotifyType::FriendEnergyInfo});
}

// Six friends, two of whom sent energy, and one blocked player.
ADVANCED_PLAYER(Neighbours) {
    GetFriendInfoS2C& lists = account.Change<GetFriendInfoS2C>();
    for (int64_t id = First; id < First + 6; id++) {
        lists.Friends.push_back({.Id = id});
        Players::Instance().Find(id)->Change<GetFriendInfoS2C>().Friends.push_back({.Id = account.PlayerId});
    }
    std::erase_if(lists.Applies,
                  [&](const PlayerInfo& one) { return Contains(lists.Friends, one.Id, &PlayerInfo::Id); });
    account.Change<FriendGetEnergyInfoS2C>().CanCollectPlayerIds = {First, First + 1};
    lists.Blacks.push_back({.Id = First + 6});
}

} // namespace sandbox
