// The tables that only the presentation reads, in data/assets/Res/Configs/Battle/. The tables of the core (skills,
// buffs, characters, shakes and so on) are loaded by LoadingStage and looked up through battle::ConfigManager.
#pragma once

#include "base/Enum.h"
#include "base/TypeInfo.h"
#include "client/utility/ScriptableSingleton.h"
#include "platform/loop/Loop.h"
#include "platform/math/VectorFields.h"
#include "platform/tween/Curve.h"

#include <algorithm>
#include <string>
#include <vector>

namespace client {

// The first record with that key, or null.
template <class Record>
const Record* FindRecord(const std::vector<Record>& records, int32_t Record::*key, int32_t id) {
    const auto found = std::ranges::find(records, id, key);
    return found == records.end() ? nullptr : &*found;
}

struct CurveConfig {
    int32_t id = 0;
    float length = 0; // seconds
    platform::Curve curve;
    std::string desc;
    BASE_RECORD(CurveConfig, id, length, curve, desc)
};

struct CurveTable : ScriptableSingleton<CurveTable> {
    static constexpr ScriptableAttribute Scriptable{"Battle/CurveTable"};
    std::vector<CurveConfig> curves;
    BASE_RECORD(CurveTable, curves)

    const CurveConfig* Get(int32_t id) const { return FindRecord(curves, &CurveConfig::id, id); }
    // Also null when the table is missing or broken.
    static const CurveConfig* Find(int32_t id);
};

enum class FillShapeType : int32_t { Rectangle, Circle, Fan };
BASE_ENUM(FillShapeType, Rectangle, Circle, Fan)

// A ground marker. Skills name it as the effect "$<id>".
struct FillShape {
    int32_t id = 0;
    FillShapeType type = FillShapeType::Rectangle;
    platform::Vector3 size;
    BASE_RECORD(FillShape, id, type, size)

    float width() const { return size.x; } // of a rectangle
    float height() const { return size.y; }
    float radius() const { return size.x; }       // of a circle
    float outterRadius() const { return size.x; } // of a fan
    float innerRadius() const { return size.y; }
    float angle() const { return size.z; } // degrees
};

struct FillShapeTable : ScriptableSingleton<FillShapeTable> {
    static constexpr ScriptableAttribute Scriptable{"Battle/FillShapeTable"};
    std::vector<FillShape> shapes;
    std::string circlePrefabName;
    std::string rectanglePrefabName;
    std::string fan180PrefabName;
    std::string fan360PrefabName;
    BASE_RECORD(FillShapeTable, shapes, circlePrefabName, rectanglePrefabName, fan180PrefabName, fan360PrefabName)

    const FillShape* Get(int32_t id) const { return FindRecord(shapes, &FillShape::id, id); }
    // Also null when the table is missing or broken.
    static const FillShape* Find(int32_t id);
};

struct FootStepConfig : ScriptableSingleton<FootStepConfig> {
    static constexpr ScriptableAttribute Scriptable{"Battle/FootStepConfig"};
    std::vector<std::string> Sounds;
    BASE_RECORD(FootStepConfig, Sounds)
};

struct Bump {
    int32_t X = 0;
    int32_t Y = 0;
    float Offset = 0;
    BASE_RECORD(Bump, X, Y, Offset)
};

struct FloorBump {
    int32_t ID = 0;
    std::string Desc;
    std::vector<client::Bump> Bump;
    BASE_RECORD(FloorBump, ID, Desc, Bump)
};

struct FloorBumpTable {
    std::vector<FloorBump> Bumps;
    BASE_RECORD(FloorBumpTable, Bumps)

    const FloorBump* GetBump(int32_t id) const { return FindRecord(Bumps, &FloorBump::ID, id); }
};

// One phase of a darkening. Each flag says whether that quantity is animated.
struct DarkParam {
    float time = 0; // seconds
    bool alpha = false;
    float alphaFrom = 0;
    float alphaTo = 0;
    bool scope = false;
    float scopeFrom = 0;
    float scopeTo = 0;
    bool smooth = false;
    float smoothFrom = 0;
    float smoothTo = 0;
    BASE_RECORD(DarkParam, time, alpha, alphaFrom, alphaTo, scope, scopeFrom, scopeTo, smooth, smoothFrom, smoothTo)
};

struct DarkConfig {
    int32_t id = 0;
    std::vector<DarkParam> darkParams;
    float radius = 0; // state bars are hidden beyond it; 0: no limit
    BASE_RECORD(DarkConfig, id, darkParams, radius)

    void Preview() const;
};

struct DarkEffectConfig {
    std::vector<DarkConfig> configs;
    BASE_RECORD(DarkEffectConfig, configs)
};

// Reads a table. A broken file is logged and reads as missing, so the battle goes on.
template <class Table>
std::optional<Table> LoadPresentationTable(std::string_view path) {
    std::optional<Table> table;
    platform::Loop::Fence(path, [&] { table = framework::ResLoaderManager::Instance().LoadConfigSync<Table>(path); });
    return table;
}

} // namespace client
