#include "client/run/RunRecords.h"

#include "base/Json.h"

namespace client {

using namespace base;

std::string ToText(const RecordBP& start) {
    Json json;
    json.Set("mode", WriteJson(&*start.mode, TypeOf<battle::Mode>()));
    json.Set("bp", WriteJson(&*start.bp, TypeOf<battle::BreakPoint>()));
    // The drops of the rooms are part of the mode.
    json.Set("dropSet", Json(Json::Object{{"stuffs", Json::Array()}}));
    json.Set("ABTestGroup", start.ABTestGroup);
    return json.Write();
}

RecordBP ReadRecordBP(const std::string& text) {
    const Json json = Json::Parse(text);
    if (!json["bp"].IsObject()) throw FormatException("The record tells nothing of how its run began.");
    RecordBP start{.mode = battle::Mode::FromJson(json["mode"].Write()), .bp = Make<battle::BreakPoint>()};
    ReadJson(*start.bp, json["bp"]);
    start.ABTestGroup = static_cast<int32_t>(json["ABTestGroup"].AsInt());
    return start;
}

} // namespace client
