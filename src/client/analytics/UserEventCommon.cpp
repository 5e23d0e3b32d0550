#include "client/analytics/UserEventCommon.h"

#include "base/Text.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/racing/BossRushController.h"
#include "client/features/adventure/racing/RacingController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/services/BuildInfoUtility.h"
#include "client/session/PlayerController.h"
#include "engine/core/Singleton.h"
#include "framework/common/PlayerCode.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeUtility.h"

#include <optional>

namespace client {

namespace {

// The texts that only change with the player. The build's channel is read from files, too slowly for every event.
class PlayerTexts final : public engine::Singleton<PlayerTexts, engine::InClient> {
public:
    static const PlayerTexts& Of(const PlayerController& player) {
        PlayerTexts& texts = Instance();
        if (texts.playerID_ == player.PlayerID) return texts;
        const bool isLoggedIn = player.PlayerID != 0;
        texts.code = isLoggedIn ? LongToBase32(player.PlayerID) : "";
        texts.channel = isLoggedIn ? player.RegisterChannel() : BuildInfoUtility::GetAppInfoForServer().Channel;
        texts.playerID_ = player.PlayerID;
        return texts;
    }

    std::string code;
    std::string channel;

private:
    std::optional<int64_t> playerID_;
};

DateTimeWithZone EventGameTime() {
    return TimeUtility::GetDateTimeByMillisecond(TimeController::Instance().GetMillisecondsGameTime());
}

int32_t ActiveHeroNum() {
    return HeroController::Instance().GetActiveHeroNum();
}

int32_t CharacterLevel() {
    return CharacterController::Instance().CharacterLv();
}

} // namespace

void UserEventCommon::AddTo(EventProperties& properties) const {
    const PlayerController& player = PlayerController::Instance();
    const PlayerTexts& texts = PlayerTexts::Of(player);
    const int32_t bossRushGrade = BossRushController::Instance().CurrentGradeID();
    const int32_t racingGrade = RacingController::Instance().CurrentGradeID();
    const int32_t levelID = AdventureController::Instance().Analytics_GetCurrentLevelID();
    const int32_t floorNum = AdventureController::Instance().Analytics_GetCurrentLevelIDFloorNum();
    properties.emplace_back("acc_energy_consume_num", player.AccEnergyConsumeNum);
    properties.emplace_back("acc_online_days", player.AccOnlineDays);
    properties.emplace_back("acc_play_seconds", static_cast<int32_t>(player.GetAccPlaySeconds()));
    properties.emplace_back("active_hero_num", ActiveHeroNum());
    properties.emplace_back("character_lv", CharacterLevel());
    properties.emplace_back("acc_create_fight_count", player.AccCreateFightCount);
    properties.emplace_back("current_boss_rush_racing_grade_id", bossRushGrade);
    properties.emplace_back("current_level_id", levelID);
    properties.emplace_back("current_level_id_floor_num", floorNum);
    properties.emplace_back("current_racing_grade_id", racingGrade);
    properties.emplace_back("game_time", EventGameTime());
    properties.emplace_back("player_id", player.PlayerID);
    properties.emplace_back("player_id_str", texts.code);
    properties.emplace_back("register_channel", texts.channel);
    properties.emplace_back("trace_id", std::string());
    properties.emplace_back("zone_offset", 0);
}

std::string UserEventCommon::ToString() {
    const PlayerController& player = PlayerController::Instance();
    const int32_t topWorldLv = CharacterController::Instance().TopWorldLv();
    const int32_t worldLv = CharacterController::Instance().WorldLv();
    const float rating = HeroController::Instance().GetTotalHeroRating();
    return Format(
        "玩家ID：{0}\n用户来源渠道: {1}\n累计精力消耗：{2}\n累计登陆天数: {3}\n英雄激活数量：{4}\n"
        "累计游戏时间: {5}\n累计创建战斗次数：{6}\n游戏时间：{7}\n冒险等阶：{8}\n最高世界等级：{9}\n"
        "当前世界等级：{10}\n总评分：{11}",
        player.PlayerID, PlayerTexts::Of(player).channel, player.AccEnergyConsumeNum, player.AccOnlineDays,
        ActiveHeroNum(), player.GetAccPlaySeconds(), player.AccCreateFightCount, EventGameTime(), CharacterLevel(),
        topWorldLv, worldLv, rating);
}

} // namespace client
