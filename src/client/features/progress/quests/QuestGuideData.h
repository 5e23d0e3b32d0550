// A row of the quest guide, which points at one quest. An unknown row has no quest and is never shown.
#pragma once

#include "base/Object.h"
#include "client/Names.h"

#include <cstdint>

namespace config {
struct QuestGuideDefine;
}

namespace client {

class QuestData;

enum class QuestType : int32_t { Daily, Guide };

struct QuestProgressChanged {
    int32_t QuestID = 0;
    int32_t OldProgress = 0;
    int32_t NewProgress = 0;
    client::QuestType QuestType{};
};

struct QuestGuideData {
    int32_t ID = 0;

    Maybe<const config::QuestGuideDefine> QuestGuideCfg() const;
    Maybe<QuestData> GetQuestData() const;
    bool IsShow() const;
    bool CanUnlock() const;
};

} // namespace client
