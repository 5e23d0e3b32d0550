// Lets the player pick the chapter of the adventure and its difficulty. A tap on a tile goes there.
#pragma once

#include "client/features/adventure/map/ChapterData.h"
#include "client/ui/common/FGUIBase.h"

#include <map>

namespace platform::ui::ChapterSelector {
class UI_ChapterSelectorView;
class UI_ComChapter;
} // namespace platform::ui::ChapterSelector

namespace client {

class ChapterSelectorView final : public FGUIBase {
public:
    // `btnOffsetPos`: the focus line, in the root's units.
    static void Show(float btnOffsetPos);

private:
    using Tile = ui::ChapterSelector::UI_ComChapter;

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void RefreshChapterList();
    void OnListScrolling();
    void RefreshTile(int index, float focus);
    ChapterDifficulty& ChosenDifficulty(const ChapterData& chapter) const;
    void OnClickChapterDifficulty(int index, int32_t level);
    void OnClickSetChapter(int index);
    Tile& TileAt(int index) const;

    Maybe<ui::ChapterSelector::UI_ChapterSelectorView> main_;
    std::vector<Ref<ChapterData>> chapters_;        // the latest first
    std::map<int32_t, int32_t> chosenDifficulties_; // by chapter id, for this opening
    float tileHeight_ = 0;
};

} // namespace client
