#include "client/run/RunRecords.h"

#include "base/Json.h"
#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/RegionDefine.h"

#include <algorithm>

namespace client {

using namespace base;

namespace {

// Enough to show the drop in a playback.
struct RecordedDrop {
    int64_t UID = 0;
    config::GoodsType Type{};
    int32_t ID = 0;
    int32_t Num = 0;
    BASE_RECORD(RecordedDrop, UID, Type, ID, Num)
};

struct RecordedDrops {
    std::vector<RecordedDrop> stuffs;
    BASE_RECORD(RecordedDrops, stuffs)
};

} // namespace

std::string ToText(const RecordBP& start) {
    Json json;
    json.Set("mode", WriteJson(&*start.mode, TypeOf<battle::Mode>()));
    json.Set("bp", WriteJson(&*start.bp, TypeOf<battle::BreakPoint>()));
    RecordedDrops drops;
    for (const Ref<StuffData>& stuff : start.dropSet.stuffs)
        drops.stuffs.push_back({stuff->UID, stuff->Type, StuffDataUtility::GetFactoryID(*stuff), stuff->Num});
    json.Set("dropSet", WriteJson(&drops, TypeOf<RecordedDrops>()));
    json.Set("ABTestGroup", start.ABTestGroup);
    return json.Write();
}

RecordBP ReadRecordBP(const std::string& text) {
    const Json json = Json::Parse(text);
    if (!json["bp"].IsObject()) throw FormatException("The record has no starting snapshot.");
    RecordBP start{.mode = battle::Mode::FromJson(json["mode"].Write()), .bp = Make<battle::BreakPoint>()};
    ReadJson(*start.bp, json["bp"]);
    RecordedDrops drops;
    if (json["dropSet"].IsObject()) ReadJson(drops, json["dropSet"]);
    for (const RecordedDrop& drop : drops.stuffs)
        if (Ref<StuffData> stuff = StuffFactory::Generate(drop.Type, drop.ID, drop.Num);
            stuff && stuff->IsConfigured()) {
            stuff->UID = drop.UID;
            start.dropSet.stuffs.push_back(std::move(stuff));
        }
    start.ABTestGroup = static_cast<int32_t>(json["ABTestGroup"].AsInt());
    return start;
}

int32_t SumChallengePP(const std::vector<battle::ChallengeProto>& challenges) {
    int32_t sum = 0;
    for (const battle::ChallengeProto& challenge : challenges)
        if (const auto define = battle::ConfigData().GetLevelChallenge1(challenge.Type, challenge.Level))
            sum += define->PP;
    return sum;
}

bool HandsRelicsOn(config::PlayMode playMode, int32_t levelID, bool isPassed) {
    if (playMode != config::PlayMode::Infinite && !(playMode == config::PlayMode::Adventure && isPassed)) return false;
    return std::ranges::any_of(battle::ConfigData().Region, [=](const config::RegionDefine& region) {
        return region.InfiniteLevelNumber > 0 && region.LevelID.Get(region.InfiniteLevelNumber - 1) == levelID;
    });
}

bool IsValidFightID(std::string_view fightID) {
    constexpr size_t MaxLength = 80;
    return !fightID.empty() && fightID.size() <= MaxLength && std::ranges::all_of(fightID, [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-' || c == '_';
    });
}

} // namespace client
