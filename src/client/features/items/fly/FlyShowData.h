// Items of the show queue that describe one flight each. Positions are in units of the UI root.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/services/shows/ShowDataGroup.h"
#include "config/enums/Token.h"
#include "platform/math/Vector2.h"

#include <deque>

namespace config {
struct FlyEffectDefine;
}

namespace client {

// One level of the account's experience bar, and how far the bar fills within it.
struct LvGrow {
    int32_t Lv = 0;
    int32_t TargetExp = 0;
};

// Tokens or hero experience; FlyEffect plays it. Currencies find their own target in the top bar, and start in the
// middle of the screen unless StartPos is set.
class FlyEffectShowData : public BaseShowData {
public:
    FlyEffectShowData(config::GoodsType type, int32_t id) : Type(type), ID(id) {}

    config::GoodsType Type;
    int32_t ID;
    int32_t Num = 0; // the amount gained
    Vector2 StartPos;
    Vector2 EndPos;
    Action OnFirstReach; // replaces the count-up of the bar
};

class FlyExpEffectShowData final : public FlyEffectShowData {
public:
    FlyExpEffectShowData()
        : FlyEffectShowData(config::GoodsType::Token, static_cast<int32_t>(config::Token::CharacterExp)) {}

    std::deque<LvGrow> Data;
};

// How the icons of a flight move. Times are in seconds.
struct FlyTiming {
    static FlyTiming Of(const config::FlyEffectDefine& define);

    float OffsetRange = 0; // how far an icon scatters when it pops out
    float ShowTime = 0;    // of popping out
    float Interval = 0;    // between two icons popping out
    float MoveDelay = 0;   // before the first icon flies
    float MoveTime = 0;    // of one icon's flight
    float FlyInterval = 0; // between two icons taking off
};

// An item on its way to the bag; FlyStuffEffect plays it.
class FlyStuffShowData final : public BaseShowData, public FlyTiming {
public:
    Ref<client::StuffData> StuffData;
    int32_t Num = 0; // of icons
    Vector2 StartPos;
    Vector2 EndPos;
    Action OnFirstReach; // not called for a single icon
    Action OnLastReach;
    int32_t ScaleType = 0;
    float ScaleValue = 0;
};

class CharacterFlyExpShowData final : public BaseShowData {
public:
    std::deque<LvGrow> Data;
};

class CharacterLvUpgradeShowData final : public BaseShowData {};

} // namespace client
