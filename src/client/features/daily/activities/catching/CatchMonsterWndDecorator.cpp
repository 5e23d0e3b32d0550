// Fills the page of a hunt: one hunting ground at a time, the points with their next reward, and the ways to the
// quests, the exchanges, the brochure and the leaderboard.
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/adventure/map/views/StartFightBtnDecorator.h"
#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/catching/CatchMonsterActivityController.h"
#include "client/features/daily/activities/catching/CatchMonsterBrochureMain.h"
#include "client/features/daily/activities/catching/CatchMonsterQuestMainWnd.h"
#include "client/features/daily/activities/views/ActivityWndHelper.h"
#include "client/features/daily/activities/views/GeneralActivityMain.h"
#include "client/features/daily/activities/views/PlayerIconDecorator.h"
#include "client/features/daily/activities/views/TimeDecorator.h"
#include "client/features/hall/help/views/HelpView.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/features/progress/quests/QuestDisplay.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/run/RogueLikeGame.h"
#include "client/ui/common/ChildRules.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/GameDefEnumExtension.h"
#include "config/enums/HelpType.h"
#include "config/records/CatchMonsterActivityDefine.h"
#include "config/records/CatchMonsterRegionDefine.h"
#include "config/records/LevelDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeEventController.h"
#include "platform/ui/Button.h"

#include <algorithm>

namespace client {

using UiToolkitExtension::Set;

namespace {

// Each region has to name a level that AdventureController knows, as the result is dereferenced at
// once.
const config::LevelDefine& LevelOf(const config::CatchMonsterRegionDefine& region) {
    return AdventureController::Instance().GetLevelData(region.LevelID)->LevelDefine();
}

// The colour for the quality serves as the format pattern, and the name is put into it.
std::string ColouredName(const StuffData& stuff) {
    return Format(config::GameDefEnumExtension::Color(stuff.Quality()), stuff.Name());
}

} // namespace

// Works on the page by the names of its children. The constructor picks the first region to show
// and binds the buttons once; Fill redraws everything, while a change of region redraws only what
// RfsRegionInfo covers. The click handlers read curRegionIdx_ at the time of the click, so they
// needn't be bound again when the region changes.
class CatchMonsterWndDecorator final : public ActivityWndHelperOf<CatchMonsterActivityData> {
public:
    CatchMonsterWndDecorator(ui::Component& com, CatchMonsterActivityData& data);

private:
    void Fill() override;
    void OnCmd(const ViewCmd& cmd) override;
    void RfsRegionInfo();
    void RfsProgress();
    void RfsToolFodder(ui::TextField& text);
    void RfsTime(ui::Component& time);
    void BindEntries();
    void OpenRankList();

    // The index starts at 0, so the hunt must have at least one region; at() throws otherwise.
    const config::CatchMonsterRegionDefine& CurRegion() const { return *regions_.at(curRegionIdx_); }
    void ShowRegion(size_t index);
    void TryShowNextRegion();
    void Fight();

    // Fixed for the life of the helper, so an index that was checked once stays valid.
    const std::vector<const config::CatchMonsterRegionDefine*> regions_;
    size_t curRegionIdx_ = 0;
};
ACTIVITY_WND_HELPER(CatchMonsterWndDecorator)

CatchMonsterWndDecorator::CatchMonsterWndDecorator(ui::Component& com, CatchMonsterActivityData& data)
    : ActivityWndHelperOf(com, data), regions_(data.CatchMonster->Regions()) {
    const int32_t last = CatchMonsterActivityController::Instance().LastRegionID;
    const auto found = std::ranges::find(regions_, last, &config::CatchMonsterRegionDefine::ID);
    // Returns to the ground of the last fight only if its level is unlocked, and otherwise starts
    // at the first. With region IDs 1, 2, 3 and a LastRegionID of 2, the index becomes 1. An ID
    // that isn't in the list, such as one from another hunt, also leaves it at 0.
    if (found != regions_.end() && LockGate::Of(LevelOf(**found)).IsOpen())
        curRegionIdx_ = static_cast<size_t>(found - regions_.begin());
    BindEntries();
}

void CatchMonsterWndDecorator::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd != UICMD::BattleBackToHall) return;
    // The command's argument is compared with level IDs, not region IDs. After a battle in a level
    // that belongs to no region of this hunt, nothing is found and the page stays as it is.
    const auto found =
        std::ranges::find(regions_, cmd.Arg(UICMD::BattleBackToHall), &config::CatchMonsterRegionDefine::LevelID);
    if (found != regions_.end()) ShowRegion(static_cast<size_t>(found - regions_.begin()));
}

void CatchMonsterWndDecorator::Fill() {
    // Gets one entry per region, so a token that several grounds cost is in the list several
    // times.
    std::vector<config::Token> costs;
    for (const auto* region : regions_) costs.push_back(LevelOf(*region).EnergyType);
    // The state is worked out when the rules are built and kept by value in the returned function.
    // HasRedDot accepts a missing module and gives false for it.
    const auto redDot = [](bool isOn) {
        return [isOn](ui::Component& entry) { TrySelectPage(entry, "CtrlRedPoint", isOn); };
    };
    const auto& character = CharacterController::Instance();
    FillChildren(Com(), {{"TxtActivityScheduleName", [&](ui::TextField& text) { Set(&text, Data().Name()); }},
                         {"TxtToolFodderName", [&](ui::TextField& text) { RfsToolFodder(text); }},
                         {"Time", [&](ui::Component& time) { RfsTime(time); }},
                         {"TopBar",
                          [&](ui::General::UI_TopBarCom& bar) {
                              bar.InitAsToken(costs);
                              bar.RefreshView();
                          }},
                         {"PlayerIcon",
                          [&](ui::Component& icon) {
                              ComponentDecorator::Create<PlayerIconDecorator>(&icon)->RfsIcon(
                                  character.HeadID(), character.AvatarFrameID());
                          }},
                         {"BtnHandbook", redDot(Data().HasRedDot(Data().CollectionQuestModule))},
                         {"BtnQuestEntry", redDot(Data().HasQuestReward())},
                         {"BtnExchangeEntry", redDot(Data().HasRedDot(Data().ExchangeModule))}});
    RfsProgress();
    RfsRegionInfo();
}

// --- the hunting grounds

void CatchMonsterWndDecorator::RfsRegionInfo() {
    const config::CatchMonsterRegionDefine& region = CurRegion();
    const config::LevelDefine& level = LevelOf(region);
    // Adding 1 to the index rather than taking 1 from the size avoids unsigned wraparound. With
    // three regions, index 2 is the last.
    const bool isLast = curRegionIdx_ + 1 == regions_.size();
    FillChildren(Com(), {{"TxtRegionName", [&](ui::TextField& text) { Set(&text, LocalizedStr(region.RegionText)); }},
                         {"LoaderRegionPic",
                          [&](ui::Loader& picture) { picture.SetUrl(UiFormatExtension::IconUrl(region.RegionPic)); }},
                         {"BtnPrev", [&](ui::Element& button) { button.SetVisible(curRegionIdx_ > 0); }},
                         {"BtnNext",
                          [&](ui::Component& button) {
                              button.SetVisible(!isLast);
                              // isLast has to be tested first, as regions_ has no element at
                              // curRegionIdx_ + 1 on the last ground. The dot tells that the next
                              // ground can be entered.
                              const bool isOpen =
                                  !isLast && LockGate::Of(LevelOf(*regions_[curRegionIdx_ + 1])).IsOpen();
                              TrySelectPage(button, "CtrlRedDot", isOpen);
                          }},
                         {"BtnFight", [&](ui::Component& button) {
                              ComponentDecorator::Create<StartFightBtnDecorator>(&button)->Rfs(
                                  config::GoodsType::Token, static_cast<int32_t>(level.EnergyType), level.EnergyCost);
                          }}});
}

// Checks neither the index nor the lock; that is left to the callers. Going back and returning
// from a battle show a ground without asking the lock, and only the step forward asks it.
void CatchMonsterWndDecorator::ShowRegion(size_t index) {
    curRegionIdx_ = index;
    RfsRegionInfo();
}

void CatchMonsterWndDecorator::TryShowNextRegion() {
    const size_t next = curRegionIdx_ + 1;
    // The range is tested before the element is read. If TryPass refuses, the current ground stays
    // on the page.
    if (next < regions_.size() && LockGate::Of(LevelOf(*regions_[next])).TryPass()) ShowRegion(next);
}

void CatchMonsterWndDecorator::Fight() {
    const config::LevelDefine& level = LevelOf(CurRegion());
    // A token object that carries the price as its amount, made only for the check. The request
    // itself names just the region.
    const Ref<TokenData> cost = StuffFactory::GenerateToken(level.EnergyType, level.EnergyCost);
    if (RogueLikeGame::CheckCanStartFight(cost))
        CatchMonsterActivityController::Instance().RequestStartFight(CurRegion().ID);
}

// --- points, tool and time

void CatchMonsterWndDecorator::RfsProgress() {
    const auto targets =
        Data().PointQuestModule ? Data().PointQuestModule->GetQuestDataList() : std::vector<Ref<QuestData>>();
    // Whatever quest the list puts first counts as the next target. If the module is missing or
    // its list is empty, next is null: the page switches to "all clear", and the target and reward
    // texts are emptied.
    const Ref<QuestData> next = targets.empty() ? nullptr : targets.front();
    const StuffData::Stuffs rewards = next ? next->GetRewards() : StuffData::Stuffs();
    TrySelectPage(Com(), "CtrlTargetAllClear", !next);
    FillChildren(
        Com(),
        {{"TxtCatchPoint",
          [&](ui::TextField& text) { Set(&text, CatchMonsterActivityController::Instance().GetAllCatchPoint()); }},
         {"TxtNextTargetPoint", // counts the points that were spent, too
          [&](ui::TextField& text) {
              // A quest with progress 30 and target 50 gives "30/50".
              Set(&text, next ? Format("{0}/{1}", QuestDisplay::ProgressOf(*next), QuestDisplay::TargetOf(*next)) : "");
          }},
         {"TxtNextRewardName",
          [&](ui::TextField& text) { Set(&text, rewards.empty() ? "" : ColouredName(*rewards.front())); }}});
}

// The best net that the player has: the last of the list.
void CatchMonsterWndDecorator::RfsToolFodder(ui::TextField& text) {
    std::string name = "–"; // no net is left
    // There is no break, so each net that the player holds replaces the one before it. If the list
    // is 1, 2, 3 and the player has 4, 1 and 0 of them, the name of net 2 remains.
    for (const int32_t id : Data().CatchMonster->ActivityDefine.CatchMonsterFodderID)
        if (const auto tool = FodderController::Instance().GetFodderBy(id); tool && tool->Num > 0)
            name = ColouredName(*tool);
    // Sets only the variable "name" inside the text, so the wording around it stays, unlike with
    // Set.
    UiToolkitExtension::RefreshValue(&text, "name", name);
}

void CatchMonsterWndDecorator::RfsTime(ui::Component& time) {
    // Holds a Ref to the time component because the timer calls this again long after RfsTime has
    // returned.
    const auto show = [this, area = Ref<ui::Component>(&time)] {
        ComponentDecorator::Create<TimeDecorator>(area)->RfsTime(*Data().CatchMonster);
        // Repeated on each tick, so the fight button is disabled when the hunt ends while the page
        // is open. The button is looked up by name each time, and a page without one is accepted.
        if (const auto fight = Com().GetChild("BtnFight")) fight->SetEnabled(Data().CatchMonster->IsActive());
    };
    // Called once directly, so that time and button are right before the first tick.
    show();
    // Each Fill starts a new timer here, which is why it is handed to Filled(), the scope of the
    // filling, and not to Scope().
    Filled().Add(TimeEventController::Every(1, show));
}

// --- buttons

void CatchMonsterWndDecorator::BindEntries() {
    // Turns an action into a rule for FillChildren. The action is copied into the handler, since
    // it runs at the click, after BindEntries has returned, and Scope().Guard ties it to the scope
    // of this helper.
    const auto opens = [this](Action action) {
        return [this, action](ui::Component& button) {
            button.OnClick().Set(Scope().Guard([action](ui::EventContext&) { action(); }));
        };
    };
    // The index is unsigned, so BtnPrev must do nothing at 0, where subtracting 1 would wrap
    // around. BtnExchangeEntry does nothing in a hunt without exchanges.
    FillChildren(Com(), {{"BtnPrev", opens([this] {
                              if (curRegionIdx_ > 0) ShowRegion(curRegionIdx_ - 1);
                          })},
                         {"BtnNext", opens([this] { TryShowNextRegion(); })},
                         {"BtnFight", opens([this] { Fight(); })},
                         {"BtnHelpInfo", opens([] { HelpView::Show(config::HelpType::CatchMonsterHelp); })},
                         {"BtnHandbook", opens(&CatchMonsterBrochureMain::Show)},
                         {"BtnQuestEntry", opens(&CatchMonsterQuestMainWnd::Show)},
                         {"BtnExchangeEntry", opens([this] {
                              if (Data().ExchangeModule) GeneralActivityMain::Show(*Data().ExchangeModule);
                          })},
                         {"PlayerIcon", opens([this] { OpenRankList(); })}});
}

void CatchMonsterWndDecorator::OpenRankList() {
    const Ref<CatchMonsterModuleRankListComponent>& ranks = Data().CatchMonster->RankListComponent;
    // A hunt without a leaderboard gets the same tip as one whose leaderboard has ended.
    if (!ranks || !ranks->IsActive()) return MessageBoxView::ShowTips(config::MessageType::ActivityEnd);
    // The leaderboard opens only from the callback, once the list was refreshed. The lambda copies
    // the Ref, so the component stays alive until then even if the activity data is replaced.
    ranks->RequestRefreshRankList(Scope().Guard([ranks] { GeneralActivityComponentMain::Show(*ranks); }));
}

} // namespace client
