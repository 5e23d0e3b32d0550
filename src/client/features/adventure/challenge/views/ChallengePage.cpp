#include "client/features/adventure/challenge/views/ChallengePage.h"
#include "client/features/adventure/map/MapUnlockShows.h"

#include "base/Logger.h"
#include "client/debug/ARPGDebugConfig.h"
#include "client/features/adventure/challenge/ChallengeEvents.h"
#include "client/features/adventure/challenge/views/BranchRegionMainView.h"
#include "client/features/adventure/challenge/views/ElementRegionMainView.h"
#include "client/features/adventure/challenge/views/PlotRegionView.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/ChallengeController.h"
#include "client/features/adventure/map/ElementRegionController.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/pointsrace/PointsRaceEvents.h"
#include "client/features/daily/activities/catching/CatchMonsterActivityController.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/ui/common/UiFormatExtension.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "platform/time/Random.h"
#include "platform/time/Waits.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Transition.h"

#include <algorithm>

namespace client {
class BossRushMainView;
class RaceRoyalMainView;
class RacingMainView;
} // namespace client

namespace platform::ui::Challenge {

using namespace client;

COMPONENT(UI_ChallengeView)

namespace {

enum TipsPage { NoTip, TipClosed, TipShown };

Maybe<Controller> TipsOf(const Component* slot) {
    return slot ? slot->GetController("CtrlGameTips") : nullptr;
}

void FadeTip(const Component& slot) {
    const auto close = [tips = TipsOf(&slot)] {
        if (tips->SelectedIndex() == TipShown) tips->SetSelectedIndex(TipClosed);
    };
    if (TipsOf(&slot)->SelectedIndex() == TipShown) slot.GetTransition("TipOut")->Play(close);
}

bool WaitsForUnlockShow(ChallengeType type) {
    const auto show = ShowSysManager::Instance().TryGetSys<ChallengeUnlockShow>();
    return show && show->Data.contains(type);
}

} // namespace

void UI_ChallengeView::Init() {
    entries_ = {
        {ChallengeType::Racing,
         m_ComRacing,
         Feature::Racing,
         m_ComRacing->m_Unlock,
         [] { UIManager::Instance().Show<client::RacingMainView>(); },
         RPath::HallChallengeBtn_RacingSlot_General,
         {RPath::HallChallengeBtn_RacingSlot_Reward, RPath::HallChallengeBtn_RacingSlot_MopUp}},
        {ChallengeType::BossRush,
         m_ComBossRush,
         Feature::BossRush,
         m_ComBossRush->m_Ani_Unlock,
         [] { UIManager::Instance().Show<client::BossRushMainView>(); },
         RPath::HallChallengeBtn_BossRushSlot_General,
         {RPath::HallChallengeBtn_BossRushSlot_Reward, RPath::HallChallengeBtn_BossRushSlot_MopUp}},
        {ChallengeType::BranchLevel, m_ComBranchLevel, Feature::BranchRegion, m_ComBranchLevel->m_Ani_Unlock,
         &BranchRegionMainView::Show, RPath::HallChallengeBtn_BranchLevelSlot_General},
        {ChallengeType::PlotLevel, m_PlotLevelSlot, Feature::PlotRegion, m_PlotLevelSlot->m_Ani_Unlock,
         &PlotRegionView::Show},
        {ChallengeType::RaceRoyal,
         m_BtnRaceRoyalEntry,
         Feature::Trophy,
         m_BtnRaceRoyalEntry->m_Unlock,
         [] { UIManager::Instance().Show<client::RaceRoyalMainView>(); },
         RPath::HallChallengeBtn_RaceRoyalSlot_General,
         {RPath::HallChallengeBtn_RaceRoyalSlot_Reward},
         "CtrlHasReward"},
    };
    for (Entry& entry : entries_) {
        entry.Slot->OnClick().Set(Bind(this, [this, &entry] { OnEntryClicked(entry); }));
        std::vector<std::string_view> dots = entry.RewardDots;
        if (!entry.GeneralDot.empty()) dots.push_back(entry.GeneralDot);
        for (const std::string_view dot : dots)
            scope_.Add(
                RedPointController::Instance().Subscribe(dot, [this, &entry](IRedPoint*) { RefreshRedDots(entry); }));
    }
    m_BtnElementEntry->OnClick().Set([] { ElementRegionMainView::Show(); });

    const ARPGDebugConfig* debug = ARPGDebugConfig::Instance();
    const bool hasTestFight = debug && debug->TestChallenges;
    m_Input->SetVisible(hasTestFight);
    m_Btn->SetVisible(hasTestFight);
    if (!hasTestFight) return;
    m_Btn->OnClick().Set(Bind<&UI_ChallengeView::StartTestFight>(this));
    m_Input->On(EventType::Submit).Set(Bind<&UI_ChallengeView::StartTestFight>(this));
}

void UI_ChallengeView::UnInit() {
    scope_.End();
}

void UI_ChallengeView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RefreshChallengeBtnRedDot)
        Refresh();
    else if (cmd.Cmd == UICMD::RaceRoyalRewardInfoChanged || cmd.Cmd == UICMD::RaceRoyalTimeEvent)
        RefreshEntry(EntryOf(ChallengeType::RaceRoyal));
    else if (cmd.Cmd == UICMD::ElementRegionTimeEvent || cmd.Cmd == UICMD::UnlockedNewAdventureLevel)
        RefreshElementRegionEntry();
}

void UI_ChallengeView::OnModelChangedEvent(const ModelEventArgs& args) {
    if (args.EventID == ModelEvent::OnPointsRaceModelChanged) RefreshEntry(EntryOf(ChallengeType::RaceRoyal));
}

void UI_ChallengeView::OnPageEntered(HallNavItem) {
    Refresh();
    OnHallResume();
}

void UI_ChallengeView::OnHallResume() {
    TryPlayUnlockShow();
    TryPlayTips();
}

void UI_ChallengeView::ReturnFromRun(config::PlayMode playMode) {
    if (playMode == config::PlayMode::Trophy) OnEntryClicked(EntryOf(ChallengeType::RaceRoyal));
    if (playMode == config::PlayMode::ElementRegion && ElementRegionController::IsElementRegionEntranceActive())
        ElementRegionMainView::Show();
}

// --- the entries

UI_ChallengeView::Entry& UI_ChallengeView::EntryOf(ChallengeType type) {
    return *std::ranges::find(entries_, type, &Entry::Type);
}

void UI_ChallengeView::Refresh() {
    PointsRaceController::Instance().RequestRefreshModel();
    for (Entry& entry : entries_) RefreshEntry(entry);
    RefreshElementRegionEntry();
}

// A mode looks locked until its unlock show has played.
void UI_ChallengeView::RefreshEntry(Entry& entry) {
    if (entry.Unlock->IsPlaying()) return;
    const bool isOpen = ChallengeController::Instance().GetChallengeState(entry.Type);
    if (isOpen && entry.Type == ChallengeType::RaceRoyal) m_BtnRaceRoyalEntry->Refresh();
    entry.Slot->GetController("CtrlUnlock")->SetSelectedIndexSilently(isOpen && !WaitsForUnlockShow(entry.Type));
    RefreshRedDots(entry);
}

void UI_ChallengeView::RefreshRedDots(const Entry& entry) {
    const auto isOn = [](std::string_view dot) { return RedPointController::Instance().IsActive(dot); };
    if (!entry.RewardDots.empty())
        entry.Slot->GetController(entry.RewardController)
            ->SetSelectedIndexSilently(std::ranges::any_of(entry.RewardDots, isOn));
    const auto tips = TipsOf(entry.Slot);
    if (!tips || entry.GeneralDot.empty()) return;
    const bool hasTips = isOn(entry.GeneralDot) && ChallengeController::Instance().GetChallengeState(entry.Type);
    if (hasTips != (tips->SelectedIndex() != NoTip)) tips->SetSelectedIndex(hasTips ? TipClosed : NoTip);
}

void UI_ChallengeView::RefreshElementRegionEntry() {
    m_CtrlShowElementRegionEntry->SetSelectedIndexSilently(ElementRegionController::IsElementRegionEntranceActive());
}

void UI_ChallengeView::OnEntryClicked(const Entry& entry) {
    if (ChallengeController::Instance().GetChallengeState(entry.Type))
        entry.Open();
    else
        LockGate::Of(entry.Feature).ShowLockedText();
}

// --- shows

void UI_ChallengeView::TryPlayUnlockShow() {
    const auto show = ShowSysManager::Instance().TryGetSys<ChallengeUnlockShow>();
    if (!show) return;
    for (const ChallengeType type : std::exchange(show->Data, {})) {
        NewFeatureUnlockController::Instance().SetFirstUnlockShowState(
            NewFeatureUnlockController::GetChallengeFirstTimeUnlockIndex(type));
        const auto entry = std::ranges::find(entries_, type, &Entry::Type);
        if (entry == entries_.end()) {
            GAME_ERROR("未处理类型: {0}", type);
            continue;
        }
        const Maybe<Controller> lock = entry->Slot->GetController("CtrlUnlock");
        lock->SetSelectedIndexSilently(0);
        entry->Unlock->Play([lock] { lock->SetSelectedIndexSilently(1); });
    }
}

void UI_ChallengeView::TryPlayTips() {
    isPlayingTips_ = true;
    if (!std::exchange(isRollStarted_, true)) scope_.Run(RollPlayTask());
}

// Shows one tip after the other, in a new random order each time round.
base::Task<> UI_ChallengeView::RollPlayTask() {
    constexpr float TipSeconds = 2;
    const auto hasTips = [](const Entry& entry) {
        const auto tips = TipsOf(entry.Slot);
        return tips && tips->SelectedIndex() != NoTip;
    };
    Component* last = nullptr;
    while (true) {
        std::vector<Component*> slots;
        for (const Entry& entry : entries_)
            if (hasTips(entry)) slots.push_back(entry.Slot);
        if (slots.empty()) {
            isPlayingTips_ = false;
            co_await Seconds(TipSeconds, TimeKind::Unscaled);
            continue;
        }
        do Random::Shuffle(slots);
        while (slots.size() > 1 && slots[0] == last);
        for (Component* slot : slots) {
            const auto tips = TipsOf(slot);
            if (tips->SelectedIndex() == NoTip) continue;
            if (last && last != slot) FadeTip(*last);
            co_await Until([this] { return isPlayingTips_ && m_CtrlGuideShowEntryTips->SelectedIndex() == 0; });
            if (tips->SelectedIndex() == TipClosed) tips->SetSelectedIndex(TipShown);
            last = slot;
            co_await Seconds(TipSeconds, TimeKind::Unscaled);
        }
    }
}

void UI_ChallengeView::StartTestFight() {
    int32_t region = 0;
    if (client::UiFormatExtension::SafeParse(m_Input->Text(), region))
        client::CatchMonsterActivityController::Instance().RequestStartFight(region);
}

} // namespace platform::ui::Challenge
