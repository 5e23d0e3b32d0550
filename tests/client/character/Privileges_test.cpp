#include "client/features/progress/privileges/PrivilegeManager.h"

#include "battle/config/PropertyEffect.h"
#include "client/features/progress/privileges/PrivilegeEvents.h"
#include "client/support/GameTest.h"
#include "framework/event/EventDispatcher.h"

namespace client {
namespace {

using config::Privilege;

struct PrivilegeSource final : Object, IPrivileges {
    explicit PrivilegeSource(std::vector<PrivilegeData> granted) : granted(std::move(granted)) {}
    std::vector<PrivilegeData> ActivePrivilegeData() const override { return granted; }
    std::vector<PrivilegeData> granted;
};

using PrivilegeTest = BeginnerTest;

TEST_F(PrivilegeTest, SumsWhatItsSourcesGrantNowAndForgetsThemAtALogout) {
    PrivilegeManager& privileges = PrivilegeManager::Instance();
    int added = 0;
    const Subscription listening = EventDispatcher::Listen(EventDef::AddPrivilege, [&] { added++; });
    const auto card =
        Make<PrivilegeSource>(std::vector<PrivilegeData>{{Privilege::DiceNumAdd, 1}, {Privilege::SkipAd, 0}});
    const auto sale = Make<PrivilegeSource>(std::vector<PrivilegeData>{{Privilege::DiceNumAdd, 2}});
    for (PrivilegeSource* source : {card.Get(), sale.Get(), card.Get()}) privileges.AddPrivilege(source);
    EXPECT_EQ(added, 2);
    EXPECT_TRUE(privileges.ContainPrivilege(Privilege::SkipAd));
    const battle::PropertyEffect dice{config::Attribute::InitialDice, battle::BuffPropertyFormulaPos::BaseAdd, 3};
    EXPECT_TRUE(privileges.GetPropertyEffects() == std::vector{dice});

    card->granted.clear();
    EXPECT_FALSE(privileges.ContainPrivilege(Privilege::SkipAd));
    EXPECT_EQ(privileges.GetPrivilegeValue(Privilege::DiceNumAdd), 2);
    privileges.RemovePrivilege(sale.Get());
    EXPECT_TRUE(privileges.GetPropertyEffects().empty());

    privileges.AddPrivilege(sale.Get());
    game.LogInAgain();
    EXPECT_FALSE(PrivilegeManager::Instance().ContainPrivilege(Privilege::DiceNumAdd));
}

} // namespace
} // namespace client
