// Helpers that many views share for items.
#pragma once

#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/presentation/BattleFigureDesc.h"
#include "config/enums/Token.h"

#include <string_view>

namespace config {
enum class Attribute : int32_t;
enum class ElementType : int32_t;
enum class WeaponType : int32_t;
} // namespace config

namespace client::ItemUtility {

// --- addresses of icons

std::string GetPlayerPortraitIconURL(int32_t headID);
std::string GetPlayerAvatarFrameIconURL(int32_t avatarFrameID);
std::string GetWeaponFrameImgUrl(config::Quality quality);
std::string GetWeaponImgUrl(std::string_view iconName);
std::string GetRelicFrameImgUrl(config::Quality quality);
std::string GetRelicImgUrl(std::string_view iconName);
std::string GetSkillStoneImgUrl(std::string_view iconName);
std::string GetHeroIconURL(std::string_view icon);
// These are empty where the display row names no icon.
std::string GetMiniIconByWeaponType(config::WeaponType type);
std::string GetMiniIconByElementType(config::ElementType type);
std::string GetMiniIconByToken(config::Token token);
std::string GetAttributeIconURL(config::Attribute attribute, IconType iconType);
// These are empty for an unknown pool.
std::string GetGachaPoolTipIconURL(int32_t poolID);
std::string GetGachaPoolFirstGrandPrizeTipIcon(int32_t poolID);
std::string GetGachaPoolFirstGrandPrizeLargeIcon(int32_t poolID);
std::string GetGachaPoolLargeIconURL(int32_t poolID);
std::string GetWorldGrowUnlockIcon(std::string_view iconName);
// A name without a package is an effect.
std::string GetUniversalUnlockIcon(std::string_view icon);

// --- floating texts over the player in a run: ItemTips.cpp

void ShowGetTips(std::string_view name, std::string iconURL, std::optional<config::Quality> quality, bool showNum,
                 int32_t num);
void ShowGetItemTips(const StuffData& goods);
// These two show nothing for 0.
void ShowGetTokenTips(config::Token tokenType, int32_t num);
void ShowScoreTips(BattleFigureDesc::Style style, int32_t score);

// --- lists and counts

// The unique items, followed by one new item for each amount. The given items don't change.
StuffData::Stuffs OverlayStuffDataList(const StuffData::Stuffs& stuffDataList);
// Reorders `origin` like `sortTemp`, matching by kind and count. Does nothing if the lengths differ.
void SortByExist(StuffData::Stuffs& origin, const StuffData::Stuffs& sortTemp);

// What a promised reward will be: a hero that the player has already comes as dream pieces.
Ref<StuffData> AsGranted(const Ref<StuffData>& reward);

// Tokens, fodder and heroes only: other types log an error and count as 0.
int32_t GetOwnNum(const StuffData& stuffData);
int32_t GetOwnNumberByGoodsTypeAndID(config::GoodsType type, int32_t id);
std::string GetDisplayOwnNum(const StuffData& stuffData);
bool IsEnough(const StuffData& stuffData);
bool IsToken(const StuffData* stuff, config::Token token);

} // namespace client::ItemUtility
