// The game's community channels, which the server configures.
#pragma once

#include "base/Enum.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "framework/mvc/BaseController.h"
#include "protocol/Push.h"
#include "protocol/Types.h"

#include <optional>

namespace client {

enum class CommunityType : int32_t { Discord, FaceBook, LINE, YouTube, INS, QQGroup, EnterpriseWeChat, FeedbackEntry };
BASE_ENUM(CommunityType, Discord, FaceBook, LINE, YouTube, INS, QQGroup, EnterpriseWeChat, FeedbackEntry)

struct CommunityEntry {
    CommunityType Type{};
    std::string URL;
    StuffData::Stuffs Rewards; // for following it

    // The feedback page isn't listed among the channels.
    bool HasEntry() const { return Type != CommunityType::FeedbackEntry; }
    void Open() const;
};

class CommunityModel final : public BaseModel {
public:
    std::vector<CommunityEntry> EntryList; // by type
    void Reset() override { EntryList.clear(); }
};

class CommunityController final : public BaseController<CommunityController> {
public:
    void InitByOperationCfg(const protocol::OperationCfg& settings);
    void OnUpdateCommunitySetting(const protocol::UpdateCommunitySettingS2C& push);

    bool IsShow() const { return !GetEntryList().empty(); }
    // The channels that are listed.
    std::vector<CommunityEntry> GetEntryList() const;
    std::optional<CommunityEntry> TryGetCommunityEntry(CommunityType type) const;
    // Opens the only channel, or the list of several.
    void OpenEntries() const;

private:
    void OnModuleInitialize() override { model_ = GetModel<CommunityModel>(); }

    template <class Settings>
    void Fill(const Settings& settings);

    Maybe<CommunityModel> model_;
};

} // namespace client
