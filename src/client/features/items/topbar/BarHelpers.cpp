/*
 * Decides what a resource bar shows for each kind of item. GeneralBarHelper::Create picks the
 * helper by item type, and for tokens by id as well. The helper then answers the bar's questions
 * about amount, maximum, add button and tips; the energy helpers pass their maximum and countdowns
 * through from TokenController. Features register their add buttons by item type in one map, which
 * is searched anew whenever a bar asks.
 */
#include "client/features/items/topbar/BarHelpers.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/features/items/fly/FlyTokenDataManager.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "config/GameDefEnumExtension.h"
#include "framework/localization/LocalizationManager.h"

#include <map>

namespace client {

namespace {

class EnergyBarHelper final : public TokenBarHelper {
public:
    EnergyBarHelper() : TokenBarHelper(config::Token::Energy) {}

    std::optional<int32_t> MaxNum() const override { return TokenController::Instance().EnergyMax(); }
    // A bonus that wouldn't fit into the bar can wait.
    bool ShowAddRedDot() const override {
        const TokenController& tokens = TokenController::Instance();
        // With a maximum of 60 and a bonus of 15, the dot can show at 45 held, as 60 still fits,
        // but not at 46.
        return tokens.ShowEnergyAdBonusNotice() &&
               tokens.GetToken(config::Token::Energy) + tokens.EnergyAdvertisingRecoveryNumber() <= tokens.EnergyMax();
    }
    bool Recovers() const override { return true; }
    std::string NextRecoverTime() const override { return TokenController::Instance().RecoverEnergyRemainTime(); }
    std::string AllRecoverTime() const override { return TokenController::Instance().RecoverToFullEnergyRemainTime(); }
};

class AdvancedEnergyBarHelper final : public TokenBarHelper {
public:
    AdvancedEnergyBarHelper() : TokenBarHelper(config::Token::AdvancedEnergy) {}

    std::optional<int32_t> MaxNum() const override { return TokenController::Instance().AdvancedEnergyMaxNum(); }
    bool Recovers() const override { return true; }
    std::string NextRecoverTime() const override {
        return TokenController::Instance().RecoverNextAdvancedEnergyRemainTime();
    }
    std::string AllRecoverTime() const override {
        return TokenController::Instance().RecoverToFullAdvancedEnergyRemainTime();
    }
};

class ExpBarHelper final : public GeneralBarHelper {
public:
    using GeneralBarHelper::GeneralBarHelper;
    std::string Tips() const override {
        return LocalizedStr(config::GameDefEnumExtension::Desc(config::GoodsType::HeroExp));
    }
};

class FodderBarHelper final : public GeneralBarHelper {
public:
    using GeneralBarHelper::GeneralBarHelper;
    std::string Tips() const override { return Stuff().Describe(); }
};

Ref<GeneralBarHelper> CreateTokenBarHelper(config::Token token) {
    if (token == config::Token::Energy) return Make<EnergyBarHelper>();
    if (token == config::Token::AdvancedEnergy) return Make<AdvancedEnergyBarHelper>();
    // The plain helper keeps the base answers: no maximum and no recovery.
    return Make<TokenBarHelper>(token);
}

// Filled during static initialisation.
std::map<config::GoodsType, BarButtons::Find>& AddButtons() {
    // Being local to the function, the map is built on first use, so features can register from
    // other source files in whatever order static initialisation runs.
    static std::map<config::GoodsType, BarButtons::Find> buttons;
    return buttons;
}

} // namespace

Ref<GeneralBarHelper> GeneralBarHelper::Create(StuffData& stuff) {
    switch (stuff.Type) {
    case config::GoodsType::Token: return CreateTokenBarHelper(static_cast<config::Token>(stuff.ID));
    case config::GoodsType::HeroExp: return Make<ExpBarHelper>(&stuff);
    // Money is the one type turned down without a log line.
    case config::GoodsType::Money: return nullptr;
    case config::GoodsType::Fodder:
        if (stuff.ID != 0) return Make<FodderBarHelper>(&stuff);
        GAME_WARNING("正尝试添加ID为0的材料TopBar，已过滤");
        return nullptr;
    default: EngineLog::Error("未处理的类型"); return nullptr;
    }
}

int32_t GeneralBarHelper::Num() {
    return ItemUtility::GetOwnNum(*stuff_);
}

bool BarButtons::Add(config::GoodsType type, Find find) {
    // The first entry for a type stays; a second one is dropped and returns false.
    return AddButtons().emplace(type, find).second;
}

Action GeneralBarHelper::AddButton() const {
    const auto found = AddButtons().find(stuff_->Type);
    // The action is empty both when nothing is registered for the type and when the registered
    // function has no offer for this item. ShowAdd hides the button in either case.
    return found == AddButtons().end() ? Action() : found->second(*stuff_);
}

void GeneralBarHelper::OnAddBtnClicked() {
    // The offer is looked up again on the click, as it may have ended since the button was drawn.
    // Then nothing happens.
    if (const Action open = AddButton()) open();
}

TokenBarHelper::TokenBarHelper(config::Token token)
    : GeneralBarHelper(StuffFactory::GenerateToken(token, 0)), Token(token) {
    // The amount held already includes the pending gain. With 120 held and 20 pending, the bar
    // starts at 100; max keeps the start from going below 0.
    if (int32_t pending; FlyTokenDataManager::Instance().GetNum(token, pending))
        startNum_ = std::max(0, TokenController::Instance().GetToken(token) - pending);
}

int32_t TokenBarHelper::Num() {
    // Reading has a side effect: the first call uses up the start amount, and later calls return
    // what is owned. An extra call before the bar draws would make it skip the lower start.
    return startNum_ ? *std::exchange(startNum_, std::nullopt) : GeneralBarHelper::Num();
}

std::string TokenBarHelper::Tips() const {
    return LocalizedStr(config::GameDefEnumExtension::Desc(Token));
}

} // namespace client
