#include "client/features/progress/quests/views/QuestGuideView.h"
#include "tour/Tour.h"

namespace client {

TOUR(Quests, Window, Advanced) {
    QuestGuideView::Show();
    tour.Look(UIID::QuestGuideView, "daily");
    game.Tap("QuestGuideView/ComNextLevelLoot");
    tour.Look(UIID::QuestGuideView, "next-level");
    game.Tap("QuestGuideView/BtnLevelPreview");
    tour.Visit(UIID::AdventureLvNewView);
    game.Tap("QuestGuideView/BtnType1");
    tour.Visit(UIID::QuestGuideView, "guide");
}

TOUR(Quests, FirstDay, Beginner) {
    QuestGuideView::Show();
    tour.Visit(UIID::QuestGuideView, "beginner");
}

} // namespace client
