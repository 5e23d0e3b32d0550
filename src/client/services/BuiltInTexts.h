// The few texts that stand in the code: most are needed before the text tables are loaded, or when they are missing.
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
    ResultRefused,
    NewAttemptRefused,
    ResultSettled,
    ResultWaits,
    RunWaits,
    RaceScoreTooLate,
    FightGoesOn,
    NoChineseFont,
    NoFont,
    NoTables,
    NoPackages,
    NoServer,
    NoFolder,          // {0}: where
    NoFolderForPlayer, // {0}: where
    BrokenId,          // {0}: the old file
    AdvertNotReady,
    MailboxCopied,
    Cancel,
    Pay,
    TestPurchaseTitle,
    TestPurchase, // {0}: the product, {1}: its price
    TestBinding,
    TestAgreement,
    ReplayShareTitle,
    ReplayShared,
    ReplayShareDone,
    ReplayDuration, // {0}: minutes, {1}: seconds
    BadReplay,
    BadShareCode,
    NoPicturePermission,
    PictureSaved, // {0}: the folder
    PictureNotSaved,
    DownloadNeeded,
    NoSuggestion,
    SuggestionTooLong,
    ThanksForSuggestion,
    NothingToSwap,
};

// In the player's language, or the device's while that is unknown. Languages other than Chinese get English.
std::string TextOf(BuiltInText text);
// Chinese above English, for a desktop that may lack the font for one of them.
std::string BothTextsOf(BuiltInText text);

} // namespace client
