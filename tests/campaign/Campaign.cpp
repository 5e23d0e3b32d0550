#include "campaign/Campaign.h"

#include "base/Text.h"
#include "battle/ComputerPlayer.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/levels/Room.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "config/records/RoleDefine.h"
#include "client/features/adventure/AdventureController.h"
#include "client/features/guide/GuidePointer.h"
#include "client/run/InputDispacher.h"
#include "client/support/Elements.h"
#include "client/ui/common/FGUIBase.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"

#include <cstdio>

namespace client {

namespace {

constexpr double RunFrame = 1.0 / 30;
constexpr double LongestRun = 900;   // seconds
constexpr int StepsPerLevel = 120;   // taps between two runs, far more than a player needs
constexpr int MostRevivals = 3;
constexpr int MostRepeats = 5;       // taps at one target that change nothing

using ui::General::UI_GuidePointer;

// The tutorial's pointer in the frontmost window, if it points at anything.
UI_GuidePointer* ShownPointer() {
    const auto views = Elements::OpenViews();
    if (views.empty()) return nullptr;
    for (ui::Element* element : Elements::ShownIn(*views.front()->Win()))
        if (auto* pointer = dynamic_cast<UI_GuidePointer*>(element); pointer && pointer->FindTarget()) return pointer;
    return nullptr;
}

std::string FrontView() {
    const auto views = Elements::OpenViews();
    return views.empty() ? "no view" : views.front()->Name();
}

} // namespace

Campaign::Campaign(bool isEnglish) : game_(TestAccount::Fresh, {.isEnglish = isEnglish}) {
    Tell("made a new account");
}

void Campaign::Tell(const std::string& milestone) {
    std::printf("%5.0f s  %s\n", seconds_, milestone.c_str());
    std::fflush(stdout);
}

void Campaign::Report(const std::string& fault) {
    faults_.push_back(fault);
    Tell("FAULT: " + fault);
}

void Campaign::CheckLog() {
    for (const std::string& exception : game_.TakeExceptions()) Report(exception);
}

int Campaign::PassedLevels() const {
    int passed = 0;
    while (AdventureController::Instance().IsLevelPassed(passed + 1)) passed++;
    return passed;
}

bool Campaign::Play(int levels) {
    bool hasRestarted = false;
    for (int step = 0; step < StepsPerLevel; step++) {
        const int before = PassedLevels();
        if (game_.IsInBattle()) {
            PlayRun();
        } else if (before >= levels) {
            game_.ReturnToHall();
            const std::string differences = game_.HoldingsDifferences();
            if (!differences.empty()) Report("holdings differ from the server's: " + differences);
            CheckLog();
            return true;
        } else if (!hasRestarted && tutorialSteps_ == 2) {
            // In the middle of the tutorial
            hasRestarted = true;
            game_.LogInAgain();
            Tell("quit and started again");
        } else {
            TakeStep();
        }
        CheckLog();
        if (PassedLevels() > before) {
            Tell(Format("passed level {0}", PassedLevels()));
            step = 0;
        }
    }
    Report(Format("no way on from {0}", FrontView()));
    return false;
}

// --- the runs

void Campaign::PlayRun() {
    Tell("a run begins");
    revivals_ = 0;
    battle::ComputerPlayer player(
        [](battle::GameInputType type, const battle::InputArguments& arguments) {
            InputDispacher::HandleInput(type, arguments, false);
        },
        0);
    const double end = seconds_ + LongestRun;
    while (game_.IsInBattle() && seconds_ < end) {
        if (battle::GameSystemManager::Initialized()) player.Act();
        game_.Step(RunFrame);
        seconds_ += RunFrame;
        AnswerRunViews();
        static int n=0; if (++n % 300 == 0 && battle::GameSystemManager::Initialized()) { // DEBUG
            const auto room = battle::GameCoreFacade::Level.GetCurrentRoomInfo();
            for (const battle::BattleCreature* m : battle::GameSystemManager::Get<battle::CreatureSubSystem>()->MonsterCreatures()) std::printf("    %d hp %s\n", m->externalCfg->ID, Format("{0}", m->BaseProperty()->CurHP()).c_str());
            if (auto h = battle::GameSystemManager::Get<battle::CreatureSubSystem>()->GetPlayerCreature(0)) std::printf("    hero hp %s\n", Format("{0}", h->BaseProperty()->CurHP()).c_str());
            std::printf("  %.0f status %s %s view %s\n", seconds_, Format("{0}", battle::GameEnvironment::Status()).c_str(), room ? Format("{0}",room->Location()).c_str() : "-", FrontView().c_str());
        }
    }
    if (game_.IsInBattle()) throw std::runtime_error("The run doesn't end.");
    Tell("the run is over");
}

// The player pays for one more try while the offer stands, and gives up otherwise.
void Campaign::AnswerRunViews() {
    for (const int32_t offer : {UIID::ReviveSelectionPopupView, UIID::RelaySelectionPopupView}) {
        if (!game_.IsOpen(offer)) continue;
        const ui::Element* revive = game_.Find("BtnFodderRevive");
        const bool canPay = revive && !revive->IsGreyed() && ++revivals_ <= MostRevivals;
        Tell(canPay ? "the hero falls, and gets up again" : "the hero falls, and gives up");
        game_.Tap(canPay ? "BtnFodderRevive" : "BtnAbandon");
    }
    if (const auto result = UIManager::Instance().GetUI<FGUIBase>(UIID::BattleResultView))
        result->ContentPanel()->FireClick();
}

// --- between the runs

void Campaign::TakeStep() {
    const auto isSettled = [this] { return game_.IsInBattle() || ShownPointer() || game_.IsInHall(); };
    game_.Run(0.6); // windows open by themselves, and the tutorial answers
    seconds_ += 0.6;
    if (FollowTutorial() || game_.IsInBattle()) return;
    if (FrontView() == "HallView") return StartNextLevel();
    Tell("leave " + FrontView());
    const std::string front = FrontView();
    if (!game_.BackOutUntil([&] { return isSettled() || FrontView() != front; })) Report("can't leave " + front);
}

bool Campaign::FollowTutorial() {
    const UI_GuidePointer* pointer = ShownPointer();
    if (!pointer) return false;
    ui::Element& target = *pointer->FindTarget();
    const std::string name = FrontView() + "/" + target.Name();
    repeats_ = name == lastTarget_ ? repeats_ + 1 : 0;
    lastTarget_ = name;
    if (repeats_ >= MostRepeats) throw std::runtime_error("The tutorial doesn't get on at " + name);
    tutorialSteps_++;
    Tell(Format("the tutorial says \"{0}\": tap {1}", pointer->Text(), name));
    game_.Tap(target);
    return true;
}

void Campaign::StartNextLevel() {
    Tell("go to the next level without being told");
    game_.Tap("btnExplore");
    game_.Tap(Format("ListLevelItems/{0}", PassedLevels() % 2));
    game_.Tap("LevelWndView/BtnFight1_1");
    game_.RunUntil([this] { return game_.IsInBattle(); }, 5);
}

} // namespace client
