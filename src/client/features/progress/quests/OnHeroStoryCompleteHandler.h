// Makes the completion of a hero's story quest synchronise the quests that wait for such stories.
#pragma once

#include "config/DataTableManager.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/HeroStoryDefine.h"

namespace client {

struct OnHeroStoryCompleteHandler {
    // `onCompleteOccasions` maps a quest's id to the occasion that its completion raises.
    template <class Map>
    static void Init(Map& onCompleteOccasions) {
        for (const config::HeroStoryDefine& story : config::DataTableManager::Instance().ConfigData()->HeroStory)
            onCompleteOccasions[story.QuestID] = config::QuestOccasion::CompleteHeroStoryQuest;
    }
};

} // namespace client
