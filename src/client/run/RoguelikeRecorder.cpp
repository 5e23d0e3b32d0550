#include "client/run/RoguelikeRecorder.h"

#include "base/EngineLog.h"
#include "base/Files.h"
#include "base/Json.h"
#include "battle/config/ConfigData.h"
#include "battle/rundata/GameArchive.h"
#include "battle/rundata/RGData.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/util/GameCoreConst.h"
#include "battle/util/UniqueID.h"
#include "client/run/tracking/RoomTrackController.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/BuiltInTexts.h"
#include "config/DataTableManager.h"
#include "config/records/LevelDefine.h"
#include "engine/shell/GameTime.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeUtility.h"
#include "platform/files/Folders.h"

#include <algorithm>
#include <fstream>

namespace client {

namespace {

struct Recording {
    std::string name;
    std::optional<Record> start;   // until the file is created
    std::vector<FrameData> frames; // since the last flush
    bool isOn = false;
};
Recording recording;

std::filesystem::path RecordFolder() {
    return Folders::Persistent().Root() / "records";
}

RecordKeyData ToRecord(const battle::BattleKeyData& data) {
    const auto hero = [&](size_t i) { return i < data.PresentedHerosID.size() ? data.PresentedHerosID[i] : 0; };
    return {.curHP = data.CurHP,
            .curSilver = data.CurSilver,
            .curFloorIndex = data.CurFloorIndex,
            .curScore = data.CurScore,
            .skillCount = data.SkillCount,
            .buffCount = data.BuffCount,
            .getDamageCount = data.GetDamageCount,
            .curPower = data.CurPower,
            .curAnger = data.CurAnger,
            .battleTime = static_cast<int64_t>(RoomTrackController::Instance().GetTotalTimeSinceStart()),
            .presentedHero0 = hero(0),
            .presentedHero1 = hero(1),
            .presentedHero2 = hero(2),
            .presentedHero3 = hero(3)};
}

} // namespace

std::filesystem::path RoguelikeRecorder::GetRecordPath(const std::string& name) {
    return RecordFolder() / (name + ".bin");
}

void RoguelikeRecorder::RecordInitData(const std::string& fightID, const battle::Mode& mode, const DropSet& dropSet,
                                       const battle::BreakPoint* breakpoint, const battle::RGData& rgdata, int64_t seed,
                                       const Callback& callback) {
    RecordBP start{.mode = battle::Mode::FromJson(ToJson(mode)), .dropSet = dropSet};
    if (breakpoint) {
        start.bp = Make<battle::BreakPoint>(*breakpoint);
    } else {
        battle::BasicData basic;
        basic.RandomSeed = seed;
        basic.Sequence = battle::UniqueID::GetSequence();
        basic.EndLocation = battle::RoomTopologyLocation::Default;
        start.bp = battle::GameArchive::GenerateBreakPoint(rgdata, std::move(basic));
    }
    start.ABTestGroup = config::DataTableManager::Instance().CurrentGroup();

    const UInt128 hash = BuildInfoUtility::GetConfigCityHash();
    recording = {.name = fightID, .isOn = true};
    recording.start = Record{.info = {.gamecoreVersion = battle::GameCoreConst::Version,
                                      .resVersionLow = hash.low,
                                      .resVersionHigh = hash.high,
                                      .playerID = rgdata.MyOwnPlayer()->ConstData.PlayerID,
                                      .startTimestamp = TimeController::Instance().GetGameTime(),
                                      .levelID = rgdata.LevelConstData.LevelID,
                                      .modeID = rgdata.LevelConstData.ModeID},
                             .fightID = fightID,
                             .playerData = ToText(start)};
    battle::GameCoreProcessRecorder::InitInputLogger("[Game]", fightID);
    LimitRecordNums();
    if (callback) callback(true);
}

void RoguelikeRecorder::RecordInput(uint64_t frame, battle::GameInputType inputType,
                                    const battle::InputArguments& arguments) {
    if (!recording.isOn) return;
    recording.frames.push_back({frame, Util::GetInstruction(inputType, arguments)});
    recording.frames.back().instruction.playerID = 0;
}

void RoguelikeRecorder::FlushDataAndFrames(const battle::BattleKeyData& keyData, bool closeRecording) {
    if (!recording.isOn) return;
    const std::filesystem::path path = GetRecordPath(recording.name);
    // The marker frame: it has no input and tells how far the run has come.
    recording.frames.push_back({static_cast<uint64_t>(engine::GameTime::FrameCount()), {}});
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error); // to cut off a partial write
    try {
        if (recording.start) { // the file is written whole, or not at all
            recording.start->keyData = ToRecord(keyData);
            recording.start->frames = recording.frames;
            Stream whole;
            recording.start->OnSerialize(whole);
            WriteFile(path, whole.bytes);
            recording.start.reset();
        } else {
            Stream figures;
            ToRecord(keyData).OnSerialize(figures);
            Stream frames;
            for (const FrameData& frame : recording.frames) frame.OnSerialize(frames);
            std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
            file.seekp(Record::KeyDataOffset)
                .write(figures.bytes.data(), static_cast<std::streamsize>(figures.bytes.size()));
            file.seekp(0, std::ios::end).write(frames.bytes.data(), static_cast<std::streamsize>(frames.bytes.size()));
            file.close();
            if (!file) throw IOException("The record " + path.string() + " can't be written.");
        }
        recording.frames.clear();
    } catch (const Exception& failure) {
        EngineLog::Error(failure.what());
        recording.frames.pop_back();
        if (!error) std::filesystem::resize_file(path, size, error);
    }
    if (closeRecording) recording.isOn = false;
    battle::GameCoreProcessRecorder::SaveLog();
}

void RoguelikeRecorder::Reset() {
    recording = {};
}

void RoguelikeRecorder::LimitRecordNums() {
    std::error_code error;
    std::vector<std::pair<std::filesystem::file_time_type, std::filesystem::path>> files;
    for (const auto& file : std::filesystem::directory_iterator(RecordFolder(), error))
        files.emplace_back(file.last_write_time(error), file.path());
    std::ranges::sort(files, std::greater());
    for (size_t i = MAX_RECORD_NUMS; i < files.size(); i++) std::filesystem::remove(files[i].second, error);
}

std::optional<std::vector<RecordFileInfo>> RoguelikeRecorder::GetFileList() {
    if (!std::filesystem::is_directory(RecordFolder())) return std::nullopt;
    constexpr int64_t LatestRecordTime = 100'000'000'000; // seconds; well inside the calendar
    std::vector<RecordFileInfo> list;
    for (const auto& entry : std::filesystem::directory_iterator(RecordFolder())) {
        std::ifstream file(entry.path(), std::ios::binary);
        Stream head{std::string(RecordInfo::Size + RecordKeyData::Size, 0)};
        if (!file.read(head.bytes.data(), static_cast<std::streamsize>(head.bytes.size()))) continue;
        RecordInfo info;
        info.OnDeserialize(head);
        if (info.startTimestamp < 0 || info.startTimestamp > LatestRecordTime) continue; // a damaged file
        RecordKeyData data;
        data.OnDeserialize(head);
        const auto level = battle::ConfigData().GetLevelByID(info.levelID);
        list.push_back(
            {.fileName = entry.path().filename().string(),
             .levelInfo = level ? LocalizedStr(level->NameText) : "",
             .startTime = TimeUtility::ToLocalDateTime(info.startTimestamp).ToString("MM/dd HH:mm"),
             .battleTime = Format(TextOf(BuiltInText::ReplayDuration), data.battleTime / 60 % 60, data.battleTime % 60),
             .seconds = info.startTimestamp,
             .presentedHerosID = {data.presentedHero0, data.presentedHero1, data.presentedHero2, data.presentedHero3}});
    }
    std::ranges::sort(list, std::greater(), &RecordFileInfo::seconds);
    return list;
}

} // namespace client
