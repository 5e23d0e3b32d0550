#include "client/presentation/GameShowsUtils.h"

#include "base/Logger.h"
#include "battle/combat/ICreatureProperty.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/BeatResult.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreDebug.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/skills/ISkillInfo.h"
#include "client/presentation/EffectEvents.h"
#include "client/presentation/effects/ScreenEffectType.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/GameDefEnumExtension.h"
#include "config/enums/DisplayType.h"
#include "config/enums/Gameplay.h"
#include "config/enums/MessageType.h"
#include "config/enums/SkillSlot.h"
#include "config/enums/Token.h"
#include "config/records/BeatDefine.h"
#include "config/records/GameplayBeatDefine.h"
#include "config/records/LevelDefine.h"
#include "engine/shell/GameTime.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/resource/GameResConst.h"
#include "framework/resource/PoolManager.h"
#include "framework/resource/ResLoaderManager.h"

#include <algorithm>
#include <map>

namespace client::GameShowsUtils {

using config::GameDefEnumExtension;
using config::MessageType;

namespace {

constexpr int32_t SameToneText = 46001;
constexpr int32_t ChangedToneText = 46002;

int32_t Owned(config::Token token) {
    return battle::RGDataManager::Instance().MyOwnPlayer()->Inventory.GetToken(token);
}

float Ratio(int32_t part, int32_t whole) {
    return whole == 0 ? 0 : static_cast<float>(part) / static_cast<float>(whole);
}

void AddBeatComments(const battle::BeatResult& result, BeatModeBalance& balance) {
    std::map<int32_t, int32_t> beatsByID;
    for (const auto& [id, count] : result.BeatCount) beatsByID[id] = count;
    bool wasGood = false;
    for (const auto& [id, beats] : beatsByID) {
        const auto beat = battle::ConfigData().GetBeatByID(id);
        if (!beat) continue;
        const bool isGood = Ratio(result.HitCount.GetOr(id), beats) >= beat->GoodCommentScore;
        const config::I18n& comment = isGood ? beat->GoodComment : beat->NormalComment;
        if (comment.ID == 0) continue;
        const std::string prefix =
            balance.Comment.empty() ? "" : LocalizedStr(isGood == wasGood ? SameToneText : ChangedToneText);
        balance.Comment.emplace_back(isGood ? beat->GoodIcon : beat->NormalIcon, prefix + LocalizedStr(comment));
        wasGood = isGood;
    }
}

} // namespace

Subscription TryPaySilver(int32_t cost, const Action& onPass) {
    const int32_t silver = Owned(config::Token::Silver);
    if (cost > 0 && silver < 0) return MessageBoxView::ShowWhile(MessageType::AlreadyHasDebt, {}, {}, -silver);
    if (cost > 0 && silver < cost)
        return MessageBoxView::ShowWhile(MessageType::DebtWarning, onPass, {}, cost - silver);
    if (onPass) onPass();
    return {};
}

void TryPayDice(int32_t cost, const Action& onPass) {
    if (Owned(config::Token::Dice) < cost)
        return MessageBoxView::ShowTips(MessageType::DiceNotEnough,
                                        LocalizedStr(GameDefEnumExtension::Text(config::Token::Dice)));
    if (onPass) onPass();
}

void TryPayHP(float cost, const Action& onPass) {
    const auto player = battle::GameCoreFacade::Creature.GetPlayerCreatureInfo();
    if (!player) return;
    if (cost >= player->BasicProperty()->LifeRate().ToFloat())
        return MessageBoxView::ShowTips(MessageType::HPNotEnough);
    if (onPass) onPass();
}

void PlayScreenBloodEffectByReducedHPRatio(float ratio) {
    const Vector3 thresholds = ARPGBasicConfig::Instance().DamageRate;
    const auto play = [](ScreenEffectType type) { EventDispatcher::TriggerEvent(EventDef::PlayScreenEffect, type, 0); };
    if (ratio > thresholds.z) return play(ScreenEffectType::BloodSevere);
    if (ratio > thresholds.y) return play(ScreenEffectType::BloodNormal);
    if (ratio > thresholds.x) return play(ScreenEffectType::BloodSlight);
}

std::string GetSkillEffect(std::string_view effectName, config::SkillSlot skillSlot, config::DisplayType displayType) {
    if (skillSlot != config::SkillSlot::Attack || !effectName.ends_with("_D") ||
        displayType == config::DisplayType::None)
        return std::string(effectName);
    const std::string variant =
        std::string(effectName.substr(0, effectName.size() - 2)) + std::string(GameDefEnumExtension::Opt(displayType));
    const bool exists =
        ResLoaderManager::Instance().Exist(std::string(GameResConst::EffectPath) + variant, GameResConst::TemplateExt);
    return exists ? variant : std::string(effectName);
}

std::string GetSkillEffect(const battle::ISparkInfo* spark, std::string_view effectName) {
    const auto* skill = dynamic_cast<const battle::ISkillInfo*>(spark);
    const auto* player = skill ? dynamic_cast<const battle::IPlayerCreatureInfo*>(skill->OwnerInfo()) : nullptr;
    return player ? GetSkillEffect(effectName, skill->BindSlot(), player->MainWeaponDisplayType())
                  : std::string(effectName);
}

BeatModeBalance GetBeatModeBalance(const battle::BeatResult& result) {
    BeatModeBalance balance;
    balance.Score = result.Score;
    if (!result.Define) return balance;
    const config::GameplayBeatDefine& rules = *result.Define;
    const float ratio = Ratio(result.Score, result.TotalScore);

    // A score below every threshold gets the last rating, not the best one.
    int32_t grade = 0;
    while (grade + 1 < rules.RatingScore.Count() && ratio < rules.RatingScore[grade]) grade++;
    balance.RatingText = LocalizedStr(rules.RatingText.Get(grade));
    balance.Rating = rules.Rating.Get(grade);

    if (ratio < rules.BadCommentScore)
        balance.Comment.emplace_back("", LocalizedStr(rules.BadComment));
    else
        AddBeatComments(result, balance);

    std::string comments;
    for (const auto& [icon, text] : balance.Comment) comments += text;
    GAME_LOG("[Beat] GetBeatModeBalance Score:{0}\tRating:{1}\tComment:{2}", balance.Score, balance.RatingText,
             comments);
    return balance;
}

bool IsBeatMode(int32_t levelID) {
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    return level && level->GameplayType.Contains(config::Gameplay::Beat);
}

void GetPerformanceInfo(std::string& buffer) {
    static constexpr int32_t Pools[] = {PoolType::BATTLE_ROLE,        PoolType::BATTLE_EFFECT,
                                        PoolType::BATTLE_SKILL_SPARK, PoolType::BATTLE_BUFF_SPARK,
                                        PoolType::FGUI_FIGURE,        PoolType::FGUI_FIGURE_S};
    buffer +=
        Format("FPS:{0:f2} FRAME:{1}\n", engine::GameTime::RealtimeRenderingAvgFPS(), engine::GameTime::FrameCount());
    battle::GameCoreDebug::GetPerformanceInfo(buffer);
    buffer += PoolManager::Instance().GetDebugInfo(Pools);
}

} // namespace client::GameShowsUtils
