// The player's account character: name, level, world level and profile picture.
#pragma once

#include "client/Names.h"
#include "client/archive/Archive.h"
#include "framework/mvc/BaseModel.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace protocol {
struct GlobalData;
}

namespace client {

struct CharacterData {
    CharacterData() = default;
    explicit CharacterData(const protocol::GlobalData& globalData);

    // An empty name becomes the default name of the logged-in player.
    void SetCharacterName(std::string_view characterName);

    std::string CharacterName;
    int32_t CharacterLv = 0;
    int32_t TopWorldLv = 0;
    int32_t WorldLv = 0;
    int32_t HeadID = 0;
    int32_t AvatarFrameID = 0;
    int64_t PlayerBindTime = 0; // 0 until the reward for binding the account was received
    int32_t TotalChargeAmount = 0;
    bool HaveRenamed = false;
};

class CharacterModel final : public BaseModel, public IExposable {
public:
    CharacterData Character; // all zero before the login

    void InitByGlobalData(const protocol::GlobalData& globalData) { Character = CharacterData(globalData); }
    bool PlayedOpeningStory() const { return playedOpeningStory_; }
    void SetPlayedOpeningStory(bool isPlayed);

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;

private:
    bool playedOpeningStory_ = false;
};

} // namespace client
