#include "client/features/items/topbar/BarHelpers.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/roster/views/HeroExpWindows.h"
#include "client/features/items/fly/FlyTokenDataManager.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/features/shop/purchase/views/EnergyPurchaseWnd.h"
#include "client/features/shop/purchase/views/QuickPurchaseView.h"
#include "config/GameDefEnumExtension.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

namespace {

class EnergyBarHelper final : public TokenBarHelper {
public:
    EnergyBarHelper() : TokenBarHelper(config::Token::Energy) {}

    std::optional<int32_t> MaxNum() const override { return TokenController::Instance().EnergyMax(); }
    // A bonus that wouldn't fit into the bar can wait.
    bool ShowAddRedDot() const override {
        const TokenController& tokens = TokenController::Instance();
        return tokens.ShowEnergyAdBonusNotice() &&
               tokens.GetToken(config::Token::Energy) + tokens.EnergyAdvertisingRecoveryNumber() <= tokens.EnergyMax();
    }
    void OnAddBtnClicked() override { EnergyPurchaseWnd::Show(); }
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
    // What raises the selected hero's level can be bought for gold.
    bool ShowAdd() const override {
        const Maybe<HeroData> hero = HeroController::Instance().CurSelectedHeroData();
        return hero && hero->IsActivated() && HeroDataHelper::GetHeroExpCostFodderID(hero.Get()) == Stuff().ID;
    }
    void OnAddBtnClicked() override {
        if (ShowAdd()) HeroExpFodderPurchasePopupView::Show(HeroController::Instance().CurSelectedHeroData()->ID);
    }
};

Ref<GeneralBarHelper> CreateTokenBarHelper(config::Token token) {
    if (token == config::Token::Energy) return Make<EnergyBarHelper>();
    if (token == config::Token::AdvancedEnergy) return Make<AdvancedEnergyBarHelper>();
    return Make<TokenBarHelper>(token);
}

void JumpToShop(int32_t shopID) {
    UiJumper::Jump({.WndType = config::UIJumpWndType::ShopView, .ShopID = shopID});
}

} // namespace

Ref<GeneralBarHelper> GeneralBarHelper::Create(StuffData& stuff) {
    switch (stuff.Type) {
    case config::GoodsType::Token: return CreateTokenBarHelper(static_cast<config::Token>(stuff.ID));
    case config::GoodsType::HeroExp: return Make<ExpBarHelper>(&stuff);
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

void GeneralBarHelper::OnAddBtnClicked() {
    if (ShowAdd()) EngineLog::Error(Format("显示Add按钮但没有实现点击事件, {0}", TypeName(typeid(*this))));
}

TokenBarHelper::TokenBarHelper(config::Token token)
    : GeneralBarHelper(StuffFactory::GenerateToken(token, 0)), Token(token) {
    if (int32_t pending; FlyTokenDataManager::Instance().GetNum(token, pending))
        startNum_ = std::max(0, TokenController::Instance().GetToken(token) - pending);
}

int32_t TokenBarHelper::Num() {
    return startNum_ ? *std::exchange(startNum_, std::nullopt) : GeneralBarHelper::Num();
}

bool TokenBarHelper::ShowAdd() const {
    if (Token == config::Token::VorlaCoin) return !config::Global::Define()->VorlaCoinShopCommidityID.empty();
    return Token == config::Token::Gem || Token == config::Token::Gold || Token == config::Token::Energy;
}

std::string TokenBarHelper::Tips() const {
    return LocalizedStr(config::GameDefEnumExtension::Desc(Token));
}

namespace {

void BuyPremiumCoins() {
    const auto& ids = config::Global::Define()->VorlaCoinShopCommidityID;
    QuickPurchaseView::Show({ids.begin(), ids.end()},
                            [](int32_t, const StuffData::Stuffs& items) { RewardFlow::Show(items); });
}

} // namespace

void TokenBarHelper::OnAddBtnClicked() {
    switch (Token) {
    case config::Token::Gem: return JumpToShop(config::Global::Define()->GemBuyJumpWnd);
    case config::Token::Gold: return JumpToShop(config::Global::Define()->GoldBuyJumpWnd);
    case config::Token::VorlaCoin: return BuyPremiumCoins();
    default: EngineLog::Error(Format("未处理类型, token: {0}", Token));
    }
}

} // namespace client
