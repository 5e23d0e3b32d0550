/*
 * Notes what a tapped button promises, and checks afterwards whether the player's silver, relics
 * and choices have changed to match. Accept must run before the tap, as it reads the button's
 * name, the numbers on it and the relic of its row. Check then runs after each frame, compares the
 * holdings from Own with those of the last call in before_, and leaves the details to CheckPayment
 * and CheckRelic, which write to the journal. Numbers and relics pile up over several taps until
 * Forget clears them and takes the present holdings as the new start.
 */
#include "together/Bargains.h"

#include "base/Text.h"
#include "battle/levels/RogueEventSubSystem.h"
#include "battle/levels/events/RogueEventBase.h"
#include "battle/rundata/GoodsProto.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/rundata/RelicProto.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameSystemManager.h"
#include "client/support/Elements.h"
#include "client/ui/battle/rooms/GoodsItems.h"
#include "config/enums/Token.h"
#include "config/records/RelicDefine.h"
#include "engine/shell/GameTime.h"

#include <algorithm>
#include <array>

namespace client {

namespace {

// The numbers in all texts of an element.
std::set<int32_t> NumbersIn(ui::Element& top) {
    std::set<int32_t> numbers;
    for (ui::Element* element : Elements::ShownIn(top)) {
        // -1 means that no digit has been read yet. The space added to the text closes a number at
        // its very end: "12/30" gives 12 and 30.
        int32_t number = -1;
        for (const char letter : Elements::TextOf(*element) + " ") {
            const bool isDigit = letter >= '0' && letter <= '9';
            // Keeps the last six digits, so that int32_t can't overflow: 123456 followed by 7
            // becomes 234567.
            if (isDigit) number = std::max(number, 0) % 100'000 * 10 + (letter - '0');
            if (isDigit || number < 0) continue;
            numbers.insert(number);
            number = -1;
        }
    }
    return numbers;
}

bool IsChoice(std::string_view button) {
    return button.starts_with("BtnChoice");
}

} // namespace

bool Bargains::IsOffer(const ui::Element& control) {
    constexpr std::array Buttons{"buyButton", "GetBtn", "EnchantBtn", "ResetBtn", "payBtn",
                                 "freeBtn",   "BtnBuy", "BtnGive",    "BtnGet",   "BtnResurgence"};
    return IsChoice(control.Name()) || std::ranges::find(Buttons, control.Name()) != Buttons.end();
}

void Bargains::Accept(ui::Element& offer) {
    offer_ = offer.Name();
    std::set<int32_t> numbers = NumbersIn(offer);
    if (numbers.empty() && offer.Parent()) numbers = NumbersIn(*offer.Parent()); // the price is beside the button
    numbers_.merge(numbers);
    // The goods item may be any number of levels above the button. Without one, relics_ stays as
    // it is, and while it is empty CheckRelic accepts any relic.
    for (ui::Component* row = offer.Parent().Get(); row; row = row->Parent().Get())
        if (const auto goods = row->As<ui::BattleRoom::UI_GoodsItem>())
            relics_.insert(goods->GoodsProto->RelicProto->Cfg()->ID);
}

void Bargains::Forget() {
    offer_.clear();
    numbers_.clear();
    relics_.clear();
    // Otherwise the next Check would compare with older holdings, and could report a change whose
    // offer has just been cleared.
    before_ = Own();
}

Bargains::Holdings Bargains::Own() {
    Holdings holdings;
    const auto own = battle::RGDataManager::Instance().MyOwnPlayer();
    if (!own) return holdings;
    holdings.silver = own->Inventory.GetToken(config::Token::Silver);
    for (const Ref<battle::RelicProto>& relic : own->Relics) holdings.relics.push_back(relic->UniqueID());
    const auto events = battle::GameSystemManager::Get<battle::RogueEventSubSystem>();
    for (int32_t i = 0; events && i < events->GetEventCount(); i++) {
        const auto event = events->GetEvent(i);
        const auto context = event->GetContext(own->PlayerIndex);
        if (context) (event->isFinished ? holdings.pastChoices : holdings.choices) += context->selectCount;
    }
    return holdings;
}

void Bargains::Check() {
    constexpr int64_t MostFramesInTime = 2;
    constexpr int64_t FramesOfCatchingUp = 15; // some of the bursts that follow are shorter
    const int64_t frames = engine::GameTime::FrameCount() - std::exchange(frame_, engine::GameTime::FrameCount());
    const Holdings before = std::exchange(before_, Own());
    // A gap of 3 to 15 frames neither starts nor ends the catching up. As before_ has already been
    // replaced, changes made meanwhile aren't reported later.
    if (frames > FramesOfCatchingUp) isCatchingUp_ = true;
    if (frames > 0 && frames <= MostFramesInTime) isCatchingUp_ = false;
    if (isCatchingUp_) return; // also what the player did before the program was closed
    if (before_.silver < before.silver) CheckPayment(before.silver - before_.silver);
    if (before_.choices > before.choices && offer_.empty()) journal_.Fault("has chosen something without a tap");
    // The countdown takes a free choice for a player who hasn't made one, and the keeper leaves in the same moment.
    // CheckPayment knows what wasn't free.
    const bool isCountdowns = before_.choices <= before.choices &&
                              before_.choices + before_.pastChoices > before.choices + before.pastChoices;
    // If open and past choices go from 0 and 0 to 0 and 1, isCountdowns is true. From 1 and 0 to 0
    // and 1 the keeper has merely left, and it is false. Only new unique ids count here, so a lost
    // relic isn't mentioned.
    for (const int32_t relic : before_.relics)
        if (std::ranges::find(before.relics, relic) == before.relics.end()) CheckRelic(relic, isCountdowns);
}

void Bargains::CheckPayment(int32_t paid) {
    if (offer_.empty()) return journal_.Fault(base::Format("has paid {0} crumbs without a tap", paid));
    // A choice may also bring silver at once.
    if (!IsChoice(offer_) && !numbers_.contains(paid))
        journal_.Fault(base::Format("has paid {0} crumbs, which {1} didn't say", paid, offer_));
}

// The unique id must come from before_.relics just after Own has filled it: then the player exists
// and the search finds the relic.
void Bargains::CheckRelic(int32_t uniqueID, bool isCountdowns) {
    const auto own = battle::RGDataManager::Instance().MyOwnPlayer();
    const auto relic = std::ranges::find(own->Relics, uniqueID, [](const auto& one) { return one->UniqueID(); });
    const int32_t id = (*relic)->Cfg() ? (*relic)->Cfg()->ID : 0;
    if (isCountdowns) return journal_.Tell(base::Format("has got relic {0} from the countdown", id));
    if (offer_.empty()) return journal_.Fault(base::Format("has got relic {0} without a tap", id));
    if (!relics_.empty() && !relics_.contains(id))
        return journal_.Fault(base::Format("has bought relic {0}, and got {1}", *relics_.begin(), id));
    journal_.Tell(base::Format("has got relic {0}", id));
}

} // namespace client
