/*
 * Shows the chapters as a scrolling list of tiles in which the scroll position decides what is in
 * focus. OnShow fills the list, sets its margins and scrolls to the selected chapter; from then on
 * each scroll event recomputes every tile's focus and look. A difficulty tap only changes what a
 * tile shows, while a tap on the tile itself makes that difficulty the selected one and closes the
 * window. The chapter list and the tiles share one index, so they must be filled together and in
 * the same order.
 */
#include "client/features/adventure/map/views/ChapterSelectorView.h"

#include "base/Logger.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/ChapterDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"
#include "ui/ChapterSelector.h"

#include <algorithm>
#include <cmath>

namespace platform::ui::ChapterSelector {

using namespace client;

// For the description, pages 0 and 1 stand for difficulties 1 and 2; for the difficulty buttons
// they mean not shown and shown. Page 2 means locked in both.
constexpr int LockedChapterPage = 2;

class UI_ComChapterDes : public UI_ComChapterDesBase {
public:
    void Refresh(const ChapterData& chapter, const ChapterDifficulty& difficulty) {
        m_TxtTitle->SetText(LocalizedStr(difficulty.GetChapterDefine().NameText));
        m_CtrlType->SetSelectedIndex(difficulty.IsUnlocked() ? difficulty.DifficultyLevel - 1 : LockedChapterPage);
        m_TxtUnlockCondition->SetText(difficulty.UnlockConditionText());
        TextField* const labels[] = {m_TxtDiffculty1, m_TxtDiffculty2};
        // The smaller of the two sizes is the limit, so a chapter with one difficulty fills only
        // the first label and further difficulties have no label.
        for (size_t i = 0; i < std::min(std::size(labels), chapter.DifficultyLevel.size()); i++) {
            const DpCollection stars = chapter.DifficultyLevel[i]->GetDpProgress();
            UiToolkitExtension::RefreshValues(labels[i], {{"cur", stars.Collected}, {"max", stars.Total}});
            labels[i]->SetVisible(stars.Total > 0);
        }
        GetChild("star")->SetVisible(difficulty.GetDpProgress().Total > 0); // deep nights have no star goals
    }
};
COMPONENT(UI_ComChapterDes)

class UI_ComChapter : public UI_ComChapterBase {
public:
    void Refresh(const ChapterData& chapter, ChapterDifficulty& difficulty) {
        // The tile remembers which difficulty it shows. RefreshTile compares against it to skip
        // needless refreshes, and OnClickSetChapter opens exactly this one.
        DifficultyData = &difficulty;
        const config::ChapterDefine& define = difficulty.GetChapterDefine();
        const bool isOpen = difficulty.IsUnlocked();
        m_CtrlGuideChangeDiffculty->SetSelectedIndex(0);
        m_CtrlGuideSetChapter->SetSelectedIndex(0);
        m_TxtTitle->SetText(LocalizedStr(define.NameText));
        m_CtrlUnlock->SetSelectedIndex(isOpen);
        m_ComChapterDes->Refresh(chapter, difficulty);
        m_BtnSetChapter->m_CtrlUnlock->SetSelectedIndex(isOpen);
        m_BtnSetChapter->m_LoaderIcon->SetUrl(UiFormatExtension::IconUrl(isOpen ? define.UnlockIcon : define.LockIcon));
        // The comparison becomes page 0 or 1. In an open chapter showing difficulty 2, button 1
        // gets page 0 and button 2 gets page 1. The test is on the chapter and not on the
        // difficulty, so a locked difficulty 2 can still be marked as the one shown.
        const auto pageOf = [&](int32_t level) -> int {
            return chapter.IsUnlocked() ? difficulty.DifficultyLevel == level : LockedChapterPage;
        };
        m_BtnDiffculty1->m_CtrlType->SetSelectedIndex(pageOf(1));
        m_BtnDiffculty2->m_CtrlType->SetSelectedIndex(pageOf(2));
        m_BtnDiffculty2->SetVisible(chapter.DifficultyLevel.size() > 1);
    }

    Ref<ChapterDifficulty> DifficultyData;
};
COMPONENT(UI_ComChapter)

} // namespace platform::ui::ChapterSelector

namespace client {

VIEW(ChapterSelectorView)

void ChapterSelectorView::Show(float btnOffsetPos) {
    UIManager::Instance().Show<ChapterSelectorView>(btnOffsetPos);
}

void ChapterSelectorView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ChapterSelector::UI_ChapterSelectorView>();
    main_->m_BtnClose->OnClick().Set(Bind<&ChapterSelectorView::CloseSelf>(this));
    main_->m_ListChapter->OnScroll().Set(Bind<&ChapterSelectorView::OnListScrolling>(this));
}

// The order matters: the tiles must exist before one can be measured, and the margins must be set
// before scrolling, because they decide which scroll positions can be reached.
void ChapterSelectorView::OnShow() {
    RefreshChapterList();
    if (chapters_.empty()) return;
    // With these margins a tile is on the focus line when the scroll position equals its own.
    ui::List& list = *main_->m_ListChapter;
    // The first tile's height stands for all of them, both here and in the focus calculation.
    tileHeight_ = TileAt(0).Height();
    const float room = std::max(0.0f, list.Height() - tileHeight_);
    // Example: with a list 1000 high at y 50, tiles 200 high and a focus line at 500, room is 800
    // and wanted is 500 - 50 - 100 = 350. That lies within 200 to 800, so the margins are 350
    // above and 450 below. The centre of a focused tile is then at 50 + 350 + 100 = 500, on the
    // line.
    const float wanted = std::ceil(Param<float>(0)) - list.Y() - tileHeight_ / 2;
    const float top = std::clamp(wanted, std::min(tileHeight_, room), room); // the next chapter stays in sight
    list.ScrollPane()->SetMargin(0, top, 0, room - top);
    const auto selected = RegionController::Instance().SelectedChapterDifficulty();
    for (int i = 0; i < std::ssize(chapters_); i++)
        if (selected && chapters_[i]->ID == selected->ID) list.ScrollPane()->SetPosY(TileAt(i).Y());
    // Called directly because the position may not have changed, for instance when no chapter is
    // selected, and the tiles need their first look anyway.
    OnListScrolling();
}

// The animations are stopped first, since the loop needs chapters_ to know how many tiles there
// are. Dropping the choices makes the next opening start from the selected difficulty again.
void ChapterSelectorView::OnHide() {
    for (int i = 0; i < std::ssize(chapters_); i++) TileAt(i).m_BtnSetChapter->m_Anim_shake->Stop();
    chapters_.clear();
    chosenDifficulties_.clear();
}

// The index must belong to an existing tile; nothing is checked here.
ChapterSelectorView::Tile& ChapterSelectorView::TileAt(int index) const {
    return *main_->m_ListChapter->GetChildAt(index)->As<Tile>();
}

void ChapterSelectorView::RefreshChapterList() {
    auto chapters = RegionController::Instance().GetAllChapterData();
    std::ranges::sort(chapters, std::greater(), [](const auto& chapter) { return chapter->ID; });
    FillList<Tile>(main_->m_ListChapter, chapters, [this](Tile& tile, const Ref<ChapterData>& chapter, int index) {
        UiToolkitExtension::RefreshValue(tile.m_BtnSetChapter->m_TxtChapterIndex, "chapter", chapter->ID);
        tile.Refresh(*chapter, *chapter->DifficultyLevel.front());
        tile.m_BtnDiffculty1->m_CtrlDifficulty->SetSelectedIndex(0);
        tile.m_BtnDiffculty2->m_CtrlDifficulty->SetSelectedIndex(1);
        // This outer lambda may capture by reference because it is called only while the tile is
        // being filled. The handler it returns lives longer and therefore copies index and level.
        const auto choose = [&](int32_t level) {
            return Bind(this, [this, index, level](ui::EventContext& context) {
                context.StopPropagation(); // a tap on the rest of the tile goes to the chapter
                OnClickChapterDifficulty(index, level);
            });
        };
        tile.m_BtnDiffculty1->OnClick().Set(choose(1));
        tile.m_BtnDiffculty2->OnClick().Set(choose(2));
        tile.OnClick().Set(Bind(this, [this, index] { OnClickSetChapter(index); }));
    });
    // Stored only after the tiles are built. OnHide left chapters_ empty, so a scroll event during
    // the filling finds nothing to loop over instead of asking for tiles that don't exist yet.
    chapters_ = std::move(chapters);
}

void ChapterSelectorView::OnListScrolling() {
    // Until a tile has been measured there is no height to divide by.
    if (tileHeight_ <= 0) return;
    // With tiles 200 high and the position at 250, the tile at 200 gets focus 1 - 50 / 200 = 0.75
    // and the one at 400 gets 0.25. Between two resting positions both neighbours therefore count
    // as in focus.
    const float position = main_->m_ListChapter->ScrollPane()->PosY();
    for (int i = 0; i < std::ssize(chapters_); i++)
        RefreshTile(i, std::max(0.0f, 1 - std::abs(position - TileAt(i).Y()) / tileHeight_));
}

// `focus` is 1 on the focus line, and 0 from one tile's height away.
void ChapterSelectorView::RefreshTile(int index, float focus) {
    Tile& tile = TileAt(index);
    const bool isInFocus = focus > 0;
    tile.m_CtlSelect->SetSelectedIndex(isInFocus);
    tile.m_BtnSetChapter->m_CtrlSelct->SetSelectedIndex(isInFocus);
    // The transitions aren't played but set to a point in time: focus 0.75 of a 0.4 second
    // transition shows its state at 0.3 seconds. The look thus follows the scrolling in both
    // directions.
    for (ui::Transition* look : {tile.m_Anim_Select.Get(), tile.m_BtnSetChapter->m_Anim_Select.Get()})
        look->EvaluateAt(focus * look->TotalDuration());

    const ChapterData& chapter = *chapters_[index];
    // A tile that leaves the focus falls back to its first difficulty. The full refresh runs only
    // when the difficulty changes, not on every scroll event.
    ChapterDifficulty& shown = isInFocus ? ChosenDifficulty(chapter) : *chapter.DifficultyLevel.front();
    if (tile.DifficultyData.Get() != &shown) tile.Refresh(chapter, shown);
    if (isInFocus)
        ConditionTypeParamHelper::SetValue(config::GuideConditionType::SelectedChapterDifficulty,
                                           shown.DifficultyLevel);

    ui::Transition& shake = *tile.m_BtnSetChapter->m_Anim_shake;
    // Read after the refresh above, so the unlock page belongs to the difficulty now shown. The
    // animation is touched only when its state has to change, so scrolling doesn't restart it.
    const bool shakes = isInFocus && tile.m_CtrlUnlock->SelectedIndex() == 1;
    if (shakes == shake.IsPlaying()) return;
    if (shakes) {
        shake.PlayLoop();
        GAME_WARNING("开始循环播放选择章节按钮的动效,Index = {0}", index);
    } else {
        shake.Stop();
        GAME_WARNING("停止播放选择章节按钮的动效,Index = {0}", index);
    }
}

// A choice made during this opening comes first, then the selected difficulty if it belongs to
// this chapter, then the first one. Levels count from 1, so level 2 is entry 1 of the list.
ChapterDifficulty& ChapterSelectorView::ChosenDifficulty(const ChapterData& chapter) const {
    if (const auto chosen = chosenDifficulties_.find(chapter.ID); chosen != chosenDifficulties_.end())
        return *chapter.DifficultyLevel[chosen->second - 1];
    const auto selected = RegionController::Instance().SelectedChapterDifficulty();
    return selected && selected->ID == chapter.ID ? *selected : *chapter.DifficultyLevel.front();
}

// A locked hard difficulty may be chosen too; the tile then shows its condition.
void ChapterSelectorView::OnClickChapterDifficulty(int index, int32_t level) {
    const ChapterData& chapter = *chapters_[index];
    if (!chapter.DifficultyLevel.front()->IsUnlocked() || level > std::ssize(chapter.DifficultyLevel)) return;
    // The choice is stored before scrolling so that updates on the way already show it. The direct
    // call after it covers a tile that is on the focus line already, where nothing scrolls.
    chosenDifficulties_[chapter.ID] = level;
    main_->m_ListChapter->ScrollPane()->SetPosY(TileAt(index).Y(), true); // only the tile in focus shows the choice
    OnListScrolling();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

// A locked target only gives a tip and leaves the window open. If the target is selected already,
// the window closes without setting the chapter again.
void ChapterSelectorView::OnClickSetChapter(int index) {
    const ChapterDifficulty& target = *TileAt(index).DifficultyData; // what the player sees
    if (!target.IsUnlocked()) return MessageBoxView::ShowTips(config::MessageType::SelectLockedChapter);
    RegionController& regions = RegionController::Instance();
    if (regions.SelectedChapterDifficulty().Get() != &target)
        regions.SetSelectChapter(target.ID, target.DifficultyLevel);
    CloseSelf();
}

} // namespace client
