#include "client/features/progress/reddots/RedPointHandlerManager.h"

#include "client/features/progress/reddots/RedPointHandler.h"

#include <algorithm>
#include <map>

namespace client {

namespace {

constexpr std::string_view RedPointHandlerOrder[] = {
    "ShopRedPointHandler",
    "QuestGuidePointHandler",
    "MailRedPointHandler",
    "AnnounceRedPointHandler",
    "ChatRedPointHandler",
    "SocialRedPointHandler",
    "HallChallengeBtnRedPointHandler",
    "RacingRedPointHandler",
    "BossRushRedPointHandler",
    "BranchLevelSlot_General_BranchLevelRedPointHandler",
    "BranchLevelSlot_General_InfiniteModeRedPointHandler",
    "RaceRoyalRedPointHandler",
    "PackageShopPointHandler",
    "ActivityRedPointHandler",
    "SettingRedPointHandler",
    "FirstChargePointHandler",
    "AchievementQuestHandler",
    "PublicTalentRedPointHandler",
    "SkillStoneQuickAscendRedPointHandler",
    "WeaponQuickAscendRedPointHandler",
    "RetinueQuickAscendRedPointHandler",
    "ThemeActivityRedPointHandler",
    "MorphRedPointHandler",
    "RetinueRedPointHandler", // before HeroPointHandler, which reads its dot
    "HeroPointHandler",
    "HeroBtnTabPointHandler",
};

// Filled during static initialisation; never freed.
std::map<std::string_view, RedPointHandler::Description>& RedPointDescriptions() {
    static auto* const descriptions = new std::map<std::string_view, RedPointHandler::Description>();
    return *descriptions;
}

} // namespace

bool RegisterRedPointHandler(std::string_view name, RedPointHandler::Description describe) {
    RedPointDescriptions()[name] = describe;
    return true;
}

RedPointHandlerManager::RedPointHandlerManager() = default;
RedPointHandlerManager::~RedPointHandlerManager() = default;

void RedPointHandlerManager::Initialize() {
    Uninitialize();
    for (const std::string_view name : RedPointHandlerOrder)
        handlers_.emplace_back(std::make_unique<RedPointHandler>())->OnInitialize(RedPointDescriptions().at(name));
}

void RedPointHandlerManager::Uninitialize() {
    handlers_.clear();
}

} // namespace client
