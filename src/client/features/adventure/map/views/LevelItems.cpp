/*
 * Fills the small parts of the level screens: the level entry, its tag, the star reward box and
 * the fight button. Each refresh reads the current data from the controllers and turns it into
 * controller pages, texts and icons, so it has to be called again after the data changes. The
 * items keep only ids, which their handlers and later lookups use.
 */
#include "client/features/adventure/map/views/LevelItems.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/RegionData.h"
#include "client/features/adventure/map/views/PopupDispatcher.h"
#include "client/features/adventure/map/views/StartFightBtnDecorator.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/IconLookup.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/GameDefEnumExtension.h"
#include "config/enums/LevelTable.h"
#include "config/records/QuestDefine.h"
#include "config/records/RegionDifficultyDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <ranges>

namespace client {

// True for just one level of a region, its infinite level, and only once the region has unlocked
// that mode. A level without a region never offers it.
bool OffersInfiniteMode(const LevelData& level) {
    const auto region = level.GetBelongRegionData();
    return region && region->CheckInfiniteModeUnlocked() && region->InfiniteLevelID() == level.ID();
}

} // namespace client

namespace platform::ui::Level {

using namespace client;

COMPONENT(UI_LevelTable)
COMPONENT(UI_BtnLevelItem)
COMPONENT(UI_BtnRegionDifficultyReward)
COMPONENT(UI_ButtonFight)

namespace {

// The values are page indices of the controllers they are passed to, so their order must match the
// pages.
enum LevelStatePage { PlainLevel, NewLevel, PassedLevel, EndlessLevel };
enum StarBoxPage { BoxNotReached, BoxWaiting, BoxReached };

// The first match wins: a passed level that offers the infinite mode gets the endless page, and a
// new level is shown as new before IsPassed is looked at.
LevelStatePage StatePageOf(const LevelData& level) {
    if (OffersInfiniteMode(level)) return EndlessLevel;
    return level.IsNew() ? NewLevel : level.IsPassed ? PassedLevel : PlainLevel;
}

} // namespace

void UI_LevelTable::Refresh(config::LevelTable levelTable, bool isUnlocked) {
    m_TxtLevelTable->SetText(LocalizedStr(config::GameDefEnumExtension::Text(levelTable)));
    // Pages count from 0 and the tags from 1, so the tag with value 1 gets page 0. The level item
    // calls this only for levels that have a tag.
    m_CtrlType->TrySetSelectedIndex(static_cast<int>(levelTable) - 1);
    m_CtrlUnlock->SetSelectedIndex(isUnlocked);
}

// Looked up by id on each call, so LevelID must be set before this is used, as Refresh does.
Ref<LevelData> UI_BtnLevelItem::LvData() const {
    return AdventureController::Instance().GetLevelData(LevelID);
}

void UI_BtnLevelItem::Refresh(int32_t levelID) {
    LevelID = levelID;
    const Ref<LevelData> level = LvData();
    const LevelNumber number = level->LevelNumInfo();
    UiToolkitExtension::RefreshValues(m_TxtLevelNum, {{"RegionID", number.Region}, {"LevelNum", number.Level}});
    m_TxtLevelName->SetText(level->Name());
    UiToolkitExtension::RefreshValue(m_TxtMonsterLv, "lv", level->CurrentMonsterLv());
    UiToolkitExtension::RefreshValue(m_TxtMonsterLv1, "lv", level->CurrentMonsterLv());

    const bool isUnlocked = level->IsUnlocked();
    const bool hasTag = level->LevelTable() != config::LevelTable::None;
    m_CtrlShowLevelTable->SetSelectedIndex(hasTag);
    if (hasTag) m_LevelTable->Refresh(level->LevelTable(), isUnlocked);

    // One star per goal, with the collected ones first: for 2 of 3, stars 0 and 1 are finished and
    // star 2 isn't.
    const DpCollection stars = AdventureController::Instance().GetLevelDpCollection(levelID);
    FillList<UI_ComStar>(m_ListStar, std::views::iota(0, stars.Total),
                         [&](UI_ComStar& star, int i) { star.m_CtrlFinish->SetSelectedIndex(i < stars.Collected); });

    m_CtrlUnlock->SetSelectedIndex(isUnlocked);
    m_CtrlWarning->SetSelectedIndex(isUnlocked && !level->IsPassed && AdventureController::IsLevelDangerous(levelID));
    m_BtnWarning->OnClick().Set([levelID](EventContext& context) {
        // Without this the tap would also reach the level item around the button.
        context.StopPropagation();
        PopupDispatcher::ShowLevelRecommendPopupView(levelID);
    });
    m_CtrlLevelState->SetSelectedIndex(StatePageOf(*level));
}

// The item may already show its unlocked page, so it goes back to the locked one first. The
// animation then switches it at its own mark, which keeps the change in step with the picture.
void UI_BtnLevelItem::PlayUnlock() {
    m_CtrlUnlock->SetSelectedIndex(0);
    m_unlock->SetHook("unlock", Bind(this, [this] { m_CtrlUnlock->SetSelectedIndex(1); }));
    m_unlock->Play();
}

void UI_BtnRegionDifficultyReward::Refresh(int idx, const config::RegionDifficultyDefine& rdDefine, int32_t curDpNum) {
    QuestID = rdDefine.DifficultyQuest.Get(idx);
    const Maybe<QuestData> quest = QuestController::Instance().GetQuestData(QuestID);
    const int32_t need = quest && quest->QuestCfg() ? quest->QuestCfg()->CompleteQuestCondition : 0;
    const bool isReached = curDpNum >= need;
    const auto& queue = AdventureController::Instance().RewardViewDataQueue;
    // Unclaimed after a refusal, or claimed and not shown yet.
    const bool isClaimed = quest && quest->State() == config::QuestState::Rewarded;
    // Example with 10 stars needed: 8 stars give BoxNotReached. With 12 the box waits while the
    // quest is unclaimed or its reward is still queued, and becomes BoxReached once the claimed
    // reward has left the queue.
    const bool isWaiting =
        isReached && (!isClaimed || std::ranges::count(queue, QuestID, &RewardViewData::QuestId) > 0);
    // Started and stopped only on a change, so repeated refreshes don't restart a running loop.
    if (isWaiting && !m_Ani_CanReward->IsPlaying()) m_Ani_CanReward->PlayLoop();
    if (!isWaiting && m_Ani_CanReward->IsPlaying()) m_Ani_CanReward->Stop();
    // The icon depends on the claim and not on the queue: a claimed reward that is still queued
    // has the received icon already, while its box is still on the waiting page.
    const config::List<config::Text> icons = isReached && isClaimed ? rdDefine.ReceivedIcon : rdDefine.UnclaimedIcon;
    // The icon list can be shorter than the row of boxes, so the index is checked before it is
    // used.
    m_LoaderImg->SetUrl(idx < icons.Count() ? FindIconUrl("Level", icons[idx]) : std::string());
    m_CtrlState->SetSelectedIndex(isWaiting ? BoxWaiting : isReached ? BoxReached : BoxNotReached);
    UiToolkitExtension::Set(m_TxtRequireNum, need);
}

void UI_ButtonFight::Rfs(config::GoodsType type, int32_t id, int32_t need) {
    ComponentDecorator::Create<StartFightBtnDecorator>(this)->Rfs(type, id, need);
}

} // namespace platform::ui::Level
