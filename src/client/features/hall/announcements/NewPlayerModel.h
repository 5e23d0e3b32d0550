// The welcome notice of a new account. Nothing of it is saved.
#pragma once

#include "client/features/hall/announcements/AnnounceData.h"
#include "framework/mvc/BaseModel.h"

#include <optional>
#include <vector>

namespace client {

class NewPlayerModel final : public BaseModel {
public:
    // Unset until a login brings a notice; empty if the notice lacks the player's language.
    std::optional<std::vector<Ref<AnnounceData>>> NewPlayerAnnouncerData;
    bool NewPlayerAnnounceRedPointDataBool = false; // the notice has been read

    void Reset() override {
        NewPlayerAnnouncerData.reset();
        NewPlayerAnnounceRedPointDataBool = false;
    }
};

} // namespace client
