// The mail box and a mail.
#include "tour/Tour.h"

namespace client {

TOUR(Mail, Inbox, Beginner) {
    // Title and content are JSON held as strings inside the outer JSON, hence the escaped quotes.
    // The adjacent raw literals join into one command, and each text is given in Chinese and
    // English.
    game.Command(
        R"(mail $player {"type": 11, "title": "{\"TextArgument\": {\"chs\": \"帽子合适吗？\", \"en\": \"Does the Cap Fit?\"}}",)"
        R"( "content": "{\"TextArgument\": {\"chs\": \"要是大了，就折一折。\", \"en\": \"If it is too large, fold it.\"}}"})");
    tour.Look("HallView", "new mail");
    game.Tap("BtnMail");
    tour.Look("MailMainView", "important");
    game.Tap("MailMainView/list/0");
    tour.Visit("MailInfoView", "letter");
    game.Tap("BtnNormal");
    tour.Look("MailMainView", "inbox");
    // Row 0 is counted within the list now shown, so after BtnNormal it stands for a mail of the
    // other tab.
    game.Tap("MailMainView/list/0");
    tour.Look("MailInfoView", "items");
    game.Tap("GetButton");
    tour.Visit("GeneralRewardView", "mail");
    game.Tap("MailInfoView/DeleteButton");
    tour.Look("MailMainView", "deleted");
    // This mail brings a stuffList of two entries, 30 of one item and 5 of another, while its
    // content is an empty object.
    game.Command(
        R"(mail $player {"type": 2, "title": "{\"TextArgument\": {\"chs\": \"整个衣柜\", \"en\": \"The Whole Wardrobe\"}}",)"
        R"( "content": "{}", "stuffList": [{"type": 7, "id": 1, "num": 30}, {"type": 0, "id": 1, "num": 5}]})");
    game.Tap("MailMainView/list/0");
    tour.Visit("MailInfoView", "many items");
}

} // namespace client
