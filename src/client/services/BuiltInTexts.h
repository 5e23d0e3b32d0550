// The few texts that the player may need before, or without, the tables of texts.
#pragma once

#include <string>
#include <string_view>

namespace client {

enum class BuiltInText {
    GameName,
    Start,
    Quit,
    GoOn,
    Agree,
    Confirm,
    Note,
    ClearData,
    ConsentTitle,
    Consent,
    AccountSwitched,
    Retry,
    LeaveRun,
    RunRequestRefused,
    NoChineseFont,
    NoFont,
    NoTables,
    NoPackages,
    NoServer,
    NoFolder, // {0}: where
    AdvertNotReady,
    MailboxCopied,
    Cancel,
    Pay,
    TestPurchaseTitle,
    TestPurchase, // {0}: the product, {1}: its price
    TestBinding,
};

// In the player's language, or the device's while it isn't known: Chinese, or English for all others.
std::string TextOf(BuiltInText text);
// In both, one below the other: for a desktop that may lack letters for one of them.
std::string BothTextsOf(BuiltInText text);

} // namespace client
