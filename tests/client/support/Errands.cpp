#include "client/support/Errands.h"

#include "base/Text.h"
#include "client/features/heroes/equipment/EquipData.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/talents/views/PublicTalentPage.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/support/Elements.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/List.h"
#include "platform/ui/Root.h"
#include "platform/ui/TextField.h"
#include "ui/QuestGuideView.h"

#include <algorithm>
#include <stdexcept>

namespace client {

namespace errands {
namespace {

// Returns false if the element isn't shown or is disabled.
bool TapIfShown(TestGame& game, std::string_view path) {
    const ui::Element* element = game.Find(path);
    if (!element || !element->IsEnabled()) return false;
    game.Tap(path);
    game.Run(0.7);
    return true;
}

// Taps the list cell with this caption.
bool TapEntry(TestGame& game, std::string_view caption) {
    for (ui::Element* element : Elements::ShownIn(ui::Root::Inst()))
        if (element->As<ui::TextField>() && Elements::TextOf(*element) == caption) {
            game.Tap(*element->Parent());
            game.Run(0.7);
            return true;
        }
    return false;
}

// Some entries are in the folded part of the hall's list.
bool TapSideEntry(TestGame& game, std::string_view entry) {
    return TapIfShown(game, entry) || (TapIfShown(game, "entryListRight/btnFolding") && TapIfShown(game, entry));
}

void OpenPage(TestGame& game, std::string_view button) {
    game.Tap(button);
    game.Run(1); // until the page has stopped moving
}

void OpenHero(TestGame& game, std::string_view tab) {
    OpenPage(game, "BtnHero");
    OpenPage(game, "ListHero/0");
    OpenPage(game, tab);
}

// Some pages claim rewards as they open, and are covered by them.
void CloseRewards(TestGame& game) {
    game.BackOutUntil([&] { return !game.IsOpen("GeneralRewardView") && !game.IsOpen("RewardWnd"); });
}

void StartRun(TestGame& game, std::string_view button) {
    if (!TapIfShown(game, button)) return;
    if (game.IsOpen("PopupDispatcher")) game.Tap("PopupDispatcher/BtnYes"); // warning that the heroes are too weak
    game.RunUntil([&] { return game.IsInBattle(); }, 5);
}

// --- the errands, one function each

void ReadMail(TestGame& game) {
    OpenPage(game, "BtnMail");
    if (!TapIfShown(game, "MailMainView/list/0")) TapIfShown(game, "MailMainView/BtnNormal");
    if (game.IsOpen("MailInfoView") || TapIfShown(game, "MailMainView/list/0"))
        TapIfShown(game, "MailInfoView/GetButton");
}

void ChooseName(TestGame& game) {
    OpenPage(game, "HallView/ComPlayerIcon");
    OpenPage(game, "PlayerInfoView/RenameBtn");
    game.Type("RenameView/Name", "Quilt7");
    game.Tap("RenameView/sureBtn");
}

void OpenParcel(TestGame& game) {
    if (!TapIfShown(game, "EntryKnapsack")) return;
    if (TapIfShown(game, "BtnOpen") && TapIfShown(game, "listReward/0/btnAdd")) game.Tap("btnOpen");
}

void TakeFreeGift(TestGame& game) {
    OpenPage(game, "BtnShopView");
    if (TapIfShown(game, "ListShopType/2")) TapIfShown(game, "btnPurchase");
}

// Gems also pay for falls in a run, so the player keeps enough of them.
bool CanTurnCapsule() {
    constexpr int32_t Coin = 12, Price = 30, Reserve = 100;
    return FodderController::Instance().GetCount(Coin) > 0 ||
           TokenController::Instance().IsTokenEnough(config::Token::Gem, Price + Reserve);
}

void TurnCapsuleMachine(TestGame& game) {
    OpenPage(game, "BtnShopView");
    if (!TapIfShown(game, "listTypeLabel/2")) return;
    constexpr int MostTurns = 5;
    for (int turn = 0; turn < MostTurns && CanTurnCapsule() && TapIfShown(game, "ShopType3/BtnGachaSingle"); turn++) {
        if (!game.RunUntil([&] { return game.Find("BtnSkipShow") != nullptr; }, 5)) return;
        game.Tap("BtnSkipShow");
        game.Run(3);
        game.Tap("GachaResultView/BtnClose");
        game.Run(1);
    }
}

void ClaimDailyQuest(TestGame& game) {
    OpenPage(game, "ComQuest/BtnLv");
    game.Run(5); // claims what is complete, unless the tutorial explains it
    CloseRewards(game);
    // The button of a quest that isn't complete leads away.
    const auto isComplete = [&] {
        const auto* button =
            dynamic_cast<const ui::QuestGuideView::UI_BtnReview*>(game.Find("questDailyList/0/BtnReward"));
        return button && button->m_CtrlComplete->SelectedIndex() == 1;
    };
    constexpr int MostQuests = 10;
    for (int quest = 0; quest < MostQuests && isComplete(); quest++) {
        game.Tap("questDailyList/0/BtnReward");
        CloseRewards(game);
        game.Run(2); // until the list has closed the gap
    }
}

void SignIn(TestGame& game) {
    if (TapIfShown(game, "BtnThemeActivityEntry/BtnActivity") && TapEntry(game, "Good Night"))
        TapIfShown(game, "DailySignView/ListSlot/0");
}

void ClaimPassReward(TestGame& game) {
    TapIfShown(game, "BtnBattleEntry"); // also claims
}

void TakeIdleRewards(TestGame& game) {
    if (!TapIfShown(game, "BtnAfk")) return;
    game.Run(5); // an idle event may be announced
    CloseRewards(game);
    TapIfShown(game, "BtnGainReward");
}

void ActivateTalent(TestGame& game) {
    OpenHero(game, "BtnImprove");
    if (TapIfShown(game, "ImproveTab/BtnTalent")) TapIfShown(game, "TalentView/BtnActivate");
}

void AwakenHero(TestGame& game) {
    OpenHero(game, "BtnImprove");
    if (TapIfShown(game, "ImproveTab/BtnAwaken")) TapIfShown(game, "AwakenMainView/BtnAwaken");
}

void WearEquipment(TestGame& game) {
    OpenHero(game, "BtnEquip");
    for (const config::EquipType part : HeroData::GearSlots)
        if (!EquipmentController::Instance().GetWearEquip(1, part) &&
            TapIfShown(game, Format("EquipmentTab/{0}", part))) {
            if (TapIfShown(game, "ListBag/0") && TapIfShown(game, "BtnMultiple")) return;
            game.PressBack();
            game.Run(1);
        }
}

void StrengthenEquipment(TestGame& game) {
    for (const std::string_view part : {"Helmet", "Chest", "Gloves", "Boots"}) {
        OpenHero(game, "BtnEquip");
        if (TapIfShown(game, Format("EquipmentTab/{0}", part)) && TapIfShown(game, "WearEquipment/BtnStrengthen")) {
            TapIfShown(game, "BtnQuickly");
            TapIfShown(game, "EquipmentStrengthenView/BtnStrengthen");
        }
        game.ReturnToHall();
    }
}

void AscendStoneAndWeapon(TestGame& game) {
    for (const std::string_view held : {"SmashCom/StoneCom", "AttackCom/WeaponCom"}) {
        OpenHero(game, "BtnAbility");
        if (TapIfShown(game, held) && TapIfShown(game, "BtnAscendEntry")) Errands::Ascend(game);
        game.ReturnToHall();
    }
}

void TakeCompanion(TestGame& game) {
    OpenPage(game, "BtnHero");
    if (TapIfShown(game, "BtnRetinue") && TapIfShown(game, "ComMainSlot"))
        TapIfShown(game, "ListSelector/0/BtnRetinueFight");
}

void AdoptTownCustom(TestGame& game) {
    OpenPage(game, "BtnPublicTalent");
    const auto& talents = PublicTalentController::Instance().TalentSetData();
    const auto list = dynamic_cast<ui::List*>(game.Find("PublicTalentPage/List"));
    if (!talents || !list) return;
    for (const auto& node : talents->NodeDataList()) {
        if (!node->CanActivateNow()) continue;
        for (const Ref<ui::Element>& line : list->Children()) {
            const auto* row = dynamic_cast<const ui::PublicTalent::UI_TalentLine*>(line.Get());
            if (const auto cell = row ? row->GetTalentSetByID(node->ID) : nullptr) {
                game.Tap(*cell);
                TapIfShown(game, "TalentInfo/BtnActivate");
                return;
            }
        }
    }
}

void AddFriend(TestGame& game) {
    if (!TapSideEntry(game, "BtnSocial") || !TapIfShown(game, "SocialMainView/BtnAddFriendEntry")) return;
    if (TapIfShown(game, "BtnSearchFriend")) TapIfShown(game, "FriendRequestsPopupView/ListFuncBtn/0");
}

void Chat(TestGame& game) {
    if (!TapSideEntry(game, "BtnChat")) return;
    game.Type("ComTextInput/TextInputer", "Good night, everybody");
    TapIfShown(game, "BtnSend");
}

// Yesterday's rewards may cover it.
bool OpenRace(TestGame& game, std::string_view entry) {
    if (!TapIfShown(game, entry)) return false;
    const auto isRace = [](int32_t view) {
        return view == NamedView("RacingMainView") || view == NamedView("BossRushMainView") ||
               view == NamedView("RaceRoyalMainView");
    };
    return game.BackOutUntil([&] { return isRace(UIManager::Instance().PeekUI()->ID); });
}

void RunRace(TestGame& game) {
    OpenPage(game, "BtnRacing");
    if (OpenRace(game, "ComRacing")) StartRun(game, "ListLevelItems/0/ListBtn/0");
}

void RunBossRush(TestGame& game) {
    OpenPage(game, "BtnRacing");
    if (OpenRace(game, "ComBossRush")) StartRun(game, "ListLevelItems/0/ListBtn/0");
}

void RunPointsRace(TestGame& game) {
    OpenPage(game, "BtnRacing");
    if (OpenRace(game, "HallView/list/BtnRaceRoyalEntry") && TapIfShown(game, "BtnPrepareEntry"))
        StartRun(game, "BtnGo");
}

} // namespace
} // namespace errands

void Errands::Ascend(TestGame& game) {
    using errands::TapIfShown;
    if (!TapIfShown(game, "AscendMainView/ListBag/0")) return;
    const auto* materials = dynamic_cast<ui::List*>(game.Find("AscendMainView/ListMaterial"));
    for (int unit = 0; materials && unit < materials->NumItems(); unit++)
        TapIfShown(game, Format("AscendMainView/ListBag/{0}", unit));
    TapIfShown(game, "AscendMainView/BtnAscend");
    while (game.IsOpen("MessageBoxView")) game.Tap("MessageBoxView/btnYes");
    game.Run(2);
}

std::vector<Errands::Errand> Errands::All() {
    using namespace errands;
    return {
        {"mail", "ActionMail", &ReadMail, true},
        {"profile", "PlayerRename", &ChooseName},
        {"daily quests", "RewardQuest", &ClaimDailyQuest, true},
        {"bag", "UseGiftPack", &OpenParcel},
        {"shop", "Purchase", &TakeFreeGift, true},
        {"capsule machine", "Gashapon", &TurnCapsuleMachine, true},
        {"sign-in", "ReqDailySignReward", &SignIn, true},
        {"battle pass", "ReqBattlePassAllReward", &ClaimPassReward, true},
        {"naps", "AfkReward", &TakeIdleRewards, true},
        {"talents", "ActivateTalent", &ActivateTalent, true},
        {"awakening", "AwakenHero", &AwakenHero},
        {"equipment", "AttachEquip", &WearEquipment, true},
        {"strengthening of equipment", "StrengthenEquip", &StrengthenEquipment, true},
        {"ascension", "AscendSkillStone", &AscendStoneAndWeapon, true},
        {"companions", "SetRetinue", &TakeCompanion},
        {"town customs", "ActivateTalent", &AdoptTownCustom, true},
        {"friends", "FriendAction", &AddFriend},
        {"chat", "ChatSend", &Chat},
        {"race", "", &RunRace},
        {"boss rush", "", &RunBossRush},
        {"points race", "", &RunPointsRace},
    };
}

Errands::Errands(TestGame& game, std::function<void(const std::string&)> tell, std::function<void()> takePicture)
    : game_(game), tell_(std::move(tell)), takePicture_(std::move(takePicture)) {}

void Errands::Run() {
    for (Errand& errand : errands_) {
        if (errand.isDone && !errand.isRepeated) continue;
        Run(errand);
        if (game_.IsInBattle()) return;
    }
    game_.ReturnToHall();
    errands::OpenPage(game_, "BtnAdventure");
}

void Errands::Run(std::string_view name) {
    const auto errand = std::ranges::find(errands_, name, &Errand::name);
    if (errand == errands_.end()) throw std::runtime_error(Format("There is no errand {0}.", name));
    Run(*errand);
}

void Errands::Run(Errand& errand) {
    const auto requests = [&] { return errand.request.empty() ? 0 : game_.RequestCount(errand.request); };
    const int before = requests();
    try {
        game_.ReturnToHall(); // an offer may have opened by itself
        errands::OpenPage(game_, "BtnAdventure");
        errand.go(game_);
    } catch (const std::runtime_error& error) {
        tell_(Format("{0}: {1}", errand.name, error.what()));
    }
    takePicture_();
    if (!errand.isDone && (game_.IsInBattle() || requests() > before)) {
        errand.isDone = true;
        tell_(Format("{0} used for the first time", errand.name));
    }
}

std::vector<std::string_view> Errands::Names() const {
    std::vector<std::string_view> names;
    for (const Errand& errand : errands_) names.push_back(errand.name);
    return names;
}

std::vector<std::string> Errands::Left() const {
    std::vector<std::string> left;
    for (const Errand& errand : errands_)
        if (!errand.isDone) left.emplace_back(errand.name);
    return left;
}

} // namespace client
