// The memory that a long session holds: 20 runs, with a tour of the windows after each.
#include "base/Files.h"
#include "base/Split.h"
#include "benchmarks/Bench.h"
#include "client/support/Client.h"
#include "client/support/Elements.h"
#include "client/support/ShownRun.h"
#include "client/ui/common/FGUIBase.h"
#include "framework/mvc/UIManager.h"
#include "platform/draw/Painter.h"
#include "platform/screen/Screen.h"

#include <cstdio>
#include <cstdlib>
#include <iterator>
#include <stdexcept>

namespace client {
namespace {

// Tied to the list of levels: the last run has index 19, and 19 % 6 is 1, the index of the second
// run. Changing this number or the list's length can make the growth compare different levels.
constexpr int Runs = 20;
// The first two runs load most pictures and sounds, so that later growth shows leaks. The second and the last run are
// of the same level.
constexpr int32_t Levels[] = {5, 3, 1, 2, 4, 11};

// What the tour taps, each row from the hall.
constexpr std::string_view Taps[] = {
    "BtnMail BtnNormal MailMainView/list/0",
    "HallView/ComPlayerIcon RenameBtn",
    "HallView/ComPlayerIcon CurPlayerIcon AvatarSettingMainView/ListPlayerIcon/0",
    "HallView/BtnSetting BtnLanguageSwitch",
    "HallView/BtnSetting BtnGameSetting",
    "EntryKnapsack tabMaterial tabToken",
    "ComQuest/BtnLv QuestGuideView/BtnType1",
    "BtnBattleEntry BtnInfo",
    "BtnBattleEntry BattlePassView/BtnBuyPassTier1",
    "BtnThemeActivityEntry/BtnActivity",
    "BtnGiftBagEntry/BtnGiftBag",
    "BtnAfk BtnCheckAfkIncome",
    "BtnAfk BtnAccelerate",
    "BtnAfk BtnAfkTeamSetting",
    "entryListRight/btnFolding",
    "BtnSocial SocialMainView/BtnAddFriendEntry",
    "BtnChat",
    "BtnHero ListHero/1 BtnAttrHelp",
    "BtnHero BtnHeroDesc",
    "BtnHero BtnHeroCostume",
    "BtnHero BtnRetinue BtnRetinueBag",
    "BtnHero BtnEquip EquipmentTab/Helmet ListBag/0",
    "BtnHero BtnAbility SmashCom/StoneCom BtnAscendEntry AscendMainView/ListBag/0",
    "BtnHero BtnImprove ImproveTab/BtnTalent",
    "BtnHero BtnImprove ImproveTab/BtnAwaken",
    "BtnShopView listTypeLabel/1",
    "BtnShopView listTypeLabel/2 ShopType3/BtnMachine ListPoolTips/0",
    "BtnPublicTalent",
    "BtnRacing ComRacing BtnMaxRewardEntry",
    "BtnRacing ComBossRush BtnMaxRewardEntry",
    "BtnRacing HallView/list/BtnRaceRoyalEntry BtnPrepareEntry",
    "BtnAdventure btnExplore ListLevelItems/0",
    "BtnAdventure BtnChapterSelelctor",
};

// Plays the whole session in its constructor and records the memory after each run and tour. A
// single game serves all runs, so whatever it fails to release adds up.
class LongSession {
public:
    LongSession() {
        // Given before logging in again, so that the new login starts with its effect.
        game_.Command("top $player"); // so that no run takes long
        game_.LogInAgain();
        for (int run = 0; run < Runs; run++) {
            PlayRun(Levels[run % std::size(Levels)], run);
            LookAround();
            // The log would otherwise grow with every run and count as memory that the client
            // holds.
            game_.Client().log.lines.clear();
            game_.Client().log.kinds.clear();
            held_.push_back(HeldMegabytes());
            std::fprintf(stderr, "  after run %d: %.1f MB\n", run + 1, held_.back());
        }
    }

    // Megabytes after each run. Played once; its client has ended when this returns, so that others can start.
    static const std::vector<double>& Held() {
        // A local static is initialised on the first call only, so both benchmarks read the
        // numbers of one session.
        static const std::vector<double> held = LongSession().held_;
        return held;
    }

private:
    // Without the program's code and other files.
    static double HeldMegabytes() {
        // The kernel states the value in kB, so 204800 becomes 200 MB. The 8 skips the label
        // "RssAnon:", and strtod stops at the unit.
        for (const std::string_view line : Split(*base::ReadFile("/proc/self/status"), "\n"))
            if (line.starts_with("RssAnon:")) return std::strtod(line.data() + 8, nullptr) / 1024;
        throw std::runtime_error("The memory isn't known.");
    }

    // The seed is the run's number, so runs differ from each other but are the same each time the
    // benchmark is started.
    void PlayRun(int32_t level, int64_t seed) {
        const ShownRun run(game_, {.level = level, .seed = seed});
        RunPlayer player;
        // Ends with the battle, or after 27,000 frames, which are 15 minutes of game time at 30
        // frames per second.
        for (int frame = 0; frame < 30 * 900 && game_.IsInBattle(); frame++) {
            player.Act();
            game_.Step(1.0 / 30);
            // The result window is absent for most of the run, hence the check; once it's there, a
            // click on it moves the game on.
            if (const auto result = UIManager::Instance().GetUI<FGUIBase>(NamedView("BattleResultView")))
                result->ContentPanel()->FireClick();
            // Every two seconds of game time, so that what painting needs is loaded without
            // painting each frame.
            if (frame % 60 == 0) Paint();
        }
        GoHome();
    }

    // Being in the hall isn't enough, as another window may still cover it; the topmost view has
    // to be the hall's own. If backing out fails, the error names the open views, as the next run
    // couldn't start properly.
    void GoHome() {
        const auto isHome = [this] {
            return game_.IsInHall() && UIManager::Instance().PeekUI()->ID == NamedView("HallView");
        };
        if (!game_.BackOutUntil(isHome)) {
            std::string names;
            for (const FGUIBase* view : Elements::OpenViews()) names += " " + view->Name();
            throw std::runtime_error("no way back to the hall from" + names);
        }
        game_.ReturnToHall();
    }

    void LookAround() {
        for (const std::string_view row : Taps) {
            for (const std::string_view tap : Split(row, " ")) {
                // Later taps of a row need the page that this one opens, so the rest of the row is
                // given up. The tour goes on with the next row.
                if (!game_.Find(tap)) {
                    std::fprintf(stderr, "  %s isn't shown\n", std::string(tap).c_str());
                    break;
                }
                game_.Tap(tap);
                // Gives the page time to open before it's painted.
                game_.Run(0.7);
                Paint();
                game_.BackOutUntil([this] { return !game_.IsOpen("GeneralRewardView"); }); // some pages claim rewards
            }
            GoHome();
            // Whatever the row has opened, the next one starts after this same tap.
            game_.Tap("BtnAdventure");
        }
    }

    // Reuses one list and one picture, so that the measurement itself adds no growing memory.
    void Paint() {
        Screen::Draw(list_);
        PaintOn(*picture_, list_);
    }

    // Declared first, so it exists before the picture asks for the screen's size, and is destroyed
    // after the other members.
    TestGame game_{TestAccount::Advanced};
    DrawList list_;
    Ref<Picture> picture_ = Make<Picture>(Screen::Width(), Screen::Height(), Color::Black());
    std::vector<double> held_;
};

// What is held after the last of the runs, in megabytes.
BENCH("client_memory_mb", "MB") {
    return LongSession::Held().back();
}

// Growth from the second run, at index 1, to the last: 300 MB and then 330 MB give 10%. The first
// run is left out because it still loads much for the first time.
BENCH("client_memory_growth_percent", "%") {
    return 100 * (LongSession::Held().back() / LongSession::Held()[1] - 1);
}

} // namespace
} // namespace client
