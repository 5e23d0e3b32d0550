#include "client/features/progress/character/CharacterController.h"

#include "client/archive/Archive.h"
#include "client/archive/PlayerArchive.h"
#include "client/features/progress/character/CharacterDataHelper.h"
#include "client/features/progress/character/CharacterEvents.h"
#include "client/features/social/friends/UserBaseInfo.h"
#include "client/session/PlayerController.h"
#include "client/support/GameTest.h"
#include "client/utility/IllegalWordDetection.h"
#include "config/DataTableManager.h"
#include "config/records/CharacterGrowDefine.h"
#include "config/records/ShieldedFontDefine.h"
#include "config/records/WorldGrowDefine.h"
#include "framework/event/EventDispatcher.h"

namespace client {
namespace {

using CharacterTest = AdvancedTest;
using NewCharacterTest = BeginnerTest;

CharacterController& Character() {
    return CharacterController::Instance();
}

TEST_F(NewCharacterTest, HasADefaultNameAndTheForbiddenWordsAreLoaded) {
    EXPECT_FALSE(Character().Name().empty());
    EXPECT_EQ(Character().Name(), CharacterDataHelper::GetNameNormalization(game.PlayerID(), ""));
    EXPECT_NE(Character().Name(), CharacterDataHelper::GetNameNormalization(game.PlayerID() + 1, ""));
    EXPECT_EQ(CharacterDataHelper::GetNameNormalization(1, " "), " ");
    const std::string_view word = config::DataTableManager::Instance().ConfigData()->ShieldedFont[0].ShieldFont;
    EXPECT_FALSE(IllegalWordDetection::DetectIllegalWords(word).empty());
}

TEST_F(NewCharacterTest, TheWorldsLevelFollowsTheAccounts) {
    const auto& rows = config::DataTableManager::Instance().ConfigData()->WorldGrow;
    for (const config::WorldGrowDefine& row : rows) {
        EXPECT_EQ(CharacterController::GetWorldLvByCharacterLv(row.UnlockNeedCharacterLv), row.ID);
        if (row.ID == 1) continue;
        EXPECT_EQ(CharacterController::GetWorldLvByCharacterLv(row.UnlockNeedCharacterLv - 1), row.ID - 1);
    }
}

TEST_F(NewCharacterTest, ThePlayerArchiveSurvivesALogoutButNotANewRegistration) {
    const auto stored = [] {
        std::set<int32_t> ids;
        Archive::LoadObject(ids, ArchiveTableName::WeaponModel, "Seen", ArchiveType::Player);
        return ids;
    };
    Archive::SaveObject(std::set{3, 4}, ArchiveTableName::WeaponModel, "Seen", ArchiveType::Player);
    game.LogInAgain();
    EXPECT_EQ(stored(), (std::set{3, 4}));
    EXPECT_FALSE(PlayerController::Instance().IsFirstTimeLogin);

    Archive::SaveValue(int64_t{5}, ArchiveTableName::PlayerData, "RegisterTime", ArchiveType::Player);
    game.LogInAgain();
    EXPECT_TRUE(stored().empty());
    EXPECT_TRUE(PlayerController::Instance().IsFirstTimeLogin);
    game.LogInAgain();
    EXPECT_FALSE(PlayerController::Instance().IsFirstTimeLogin);
}

TEST_F(CharacterTest, RenamesForFreeOnceAndThenForGems) {
    int renamed = 0;
    game.RefuseNext("PlayerRename");
    for (const std::string name : {"Refused", "First", "Second"}) {
        Character().RequestRename(name, [&] { renamed++; });
        game.Settle();
        EXPECT_EQ(Character().Name(), name == "Refused" ? "Dozy Dora" : name);
        EXPECT_EQ(Character().GetPlayerUserInfo()->Name(), Character().Name());
        EXPECT_EQ(game.HoldingsDifferences(), "");
    }
    EXPECT_EQ(renamed, 2);
}

TEST_F(NewCharacterTest, LevelsUpWhenExperienceIsGranted) {
    const int32_t need = config::DataTableManager::Instance().ConfigData()->GetCharacterGrowByID(1)->Exp;
    std::vector<int32_t> oldLevels;
    const Subscription listening = EventDispatcher::Listen(
        EventDef::CharacterUpgrade, [&](int32_t oldLv, int32_t, int32_t, int32_t) { oldLevels.push_back(oldLv); });
    const auto grant = [&](int32_t exp) {
        game.Command(Format("give $player Token 12 {0}", exp));
        game.Settle();
    };
    grant(need - 1);
    EXPECT_EQ(Character().CharacterLv(), 1);
    grant(3);
    EXPECT_EQ(Character().CharacterLv(), 2);
    EXPECT_EQ(Character().CharacterExp(), 2);
    EXPECT_EQ(oldLevels.back(), 1);
    game.RefuseNext("UpgradeCharacterLv");
    grant(5);
    game.PassServerTime(0); // a heartbeat, after which a refused request is repeated
    EXPECT_EQ(Character().CharacterExp(), 7);
    grant(50'000);
    EXPECT_GT(Character().CharacterLv(), 5);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
