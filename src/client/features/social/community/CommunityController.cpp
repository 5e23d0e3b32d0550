/*
 * Keeps the list of community entries that the server configures and opens them. The login's
 * configuration and later pushes both go through Fill, which rebuilds the whole list in the model.
 * Readers get copies: GetEntryList leaves out the feedback entry, while TryGetCommunityEntry can
 * find it.
 */
#include "client/features/social/community/CommunityController.h"

#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/social/community/CommunityEvents.h"
#include "client/features/social/community/views/CommunityMainView.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/NamedSteps.h"
#include "client/ui/common/ApplicationUtil.h"
#include "network/PushMessageHandlers.h"
#include "protocol/Request.h"

#include <algorithm>

namespace client {

MODEL(CommunityModel)
CONTROLLER(CommunityController)
PUSH_STEP(CommunityController, OnUpdateCommunitySetting, UpdateCommunitySetting)
NAMED_STEP_WITH(CommunityController, InitByOperationCfg, protocol::InitGameGlobalDataS2C) {
    CommunityController::Instance().InitByOperationCfg(data.OpCfg.OrEmpty());
}

namespace {

// The server's names of the types, in their order.
constexpr std::string_view Keys[] = {
    "DiscordUrl",   "FacebookUrl", "LineUrl", "YoutubeUrl", "INSUrl", "QQGroupEntry", "FollowEnterpriseWeChat",
    "FeedbackEntry"};

} // namespace

// Enterprise WeChat and the QQ group are opened through the platform layer, and their URL isn't
// used. The other types open their URL.
void CommunityEntry::Open() const {
    if (Type == CommunityType::EnterpriseWeChat)
        PlatformUtil::Instance().OpenAppPage();
    else if (Type == CommunityType::QQGroup)
        PlatformUtil::Instance().JoinQQGroup();
    else
        ApplicationUtil::OpenURL(URL);
}

// Turns each known key into an entry whose type is the key's position in Keys: "LineUrl" stands at
// index 2, which is CommunityType::LINE. Keys and the enum must therefore keep the same order.
template <class Settings>
void CommunityController::Fill(const Settings& settings) {
    model_->EntryList.clear();
    for (const auto& [key, value] : settings.CommunityInfo) {
        const auto found = std::ranges::find(Keys, std::string_view(key));
        // Keys this client doesn't know are skipped, so the server can configure more than it can
        // show.
        if (found == std::end(Keys)) continue;
        CommunityEntry entry{.Type = static_cast<CommunityType>(found - std::begin(Keys)), .URL = value};
        if (entry.Type == CommunityType::EnterpriseWeChat)
            entry.Rewards = StuffTranslator::ToGamePlay(settings.FollowEnterpriseWechat);
        model_->EntryList.push_back(std::move(entry));
    }
    // Sorting by type makes the order of the tabs independent of the order in which the server
    // sends the entries.
    std::ranges::sort(model_->EntryList, {}, &CommunityEntry::Type);
}

void CommunityController::InitByOperationCfg(const protocol::OperationCfg& settings) {
    Fill(settings);
}

// The list is refilled before the commands go out, because their receivers read it again.
void CommunityController::OnUpdateCommunitySetting(const protocol::UpdateCommunitySettingS2C& push) {
    Fill(push);
    SendCmd(UICMD::RefreshHallViewEntryList);
    SendCmd(UICMD::OnUpdateCommunitySetting);
}

std::vector<CommunityEntry> CommunityController::GetEntryList() const {
    // Without a model the answer is an empty list, so IsShow is false then.
    if (!model_) return {};
    std::vector<CommunityEntry> listed = model_->EntryList;
    std::erase_if(listed, [](const CommunityEntry& entry) { return !entry.HasEntry(); });
    return listed;
}

std::optional<CommunityEntry> CommunityController::TryGetCommunityEntry(CommunityType type) const {
    const auto found = std::ranges::find(model_->EntryList, type, &CommunityEntry::Type);
    return found == model_->EntryList.end() ? std::nullopt : std::optional(*found);
}

// With Discord and the feedback entry configured, only Discord is counted, so it opens directly.
// With no listed entry nothing happens.
void CommunityController::OpenEntries() const {
    const std::vector<CommunityEntry> entries = GetEntryList();
    if (entries.size() == 1)
        entries.front().Open();
    else if (!entries.empty())
        CommunityMainView::Show();
}

} // namespace client
