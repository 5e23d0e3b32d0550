/*
 * Shows the quest window to an advanced player, with its daily tab, level previews and guide, and
 * then to a beginner, for whom the same call gives the beginner's page.
 */
#include "client/features/progress/quests/views/QuestGuideView.h"
#include "tour/Tour.h"

namespace client {

TOUR(Quests, Window, Advanced) {
    QuestGuideView::Show();
    tour.Look("QuestGuideView", "daily");
    game.Tap("QuestGuideView/ComNextLevelLoot");
    tour.Look("QuestGuideView", "next-level");
    game.Tap("QuestGuideView/BtnLevelPreview");
    tour.Visit("AdventureLvNewView");
    game.Tap("QuestGuideView/BtnType1");
    tour.Visit("QuestGuideView", "guide");
}

TOUR(Quests, FirstDay, Beginner) {
    QuestGuideView::Show();
    tour.Visit("QuestGuideView", "beginner");
}

} // namespace client
