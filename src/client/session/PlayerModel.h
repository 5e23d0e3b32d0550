// The client's data about the player's session.
#pragma once

#include "client/Names.h"
#include "client/archive/Archive.h"
#include "framework/mvc/BaseModel.h"

#include <cstdint>
#include <map>
#include <string>

namespace client {

class PlayerModel final : public BaseModel, public IExposable {
public:
    int32_t AbTestGroup = 0; // of the configuration
    std::string GameVersion;
    // Unfinished purchases, by their store SKU.
    std::map<std::string, int32_t> ProcessingSkuToCommodityID;

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;
    void Load() { Archive::Load(*this); }
    void Save() { Archive::Save(*this); }
};

} // namespace client
