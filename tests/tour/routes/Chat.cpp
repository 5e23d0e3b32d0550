// The world channel, and a conversation from its first word to its place in the list.
#include "tour/Tour.h"

namespace client {

TOUR(Chat, World, Advanced) {
    tour.Look(UIID::HallView, "chat");
    game.Tap("entryListRight/btnFolding");
    game.Tap("BtnChat");
    tour.Visit(UIID::ChatMainView, "world");
    game.Type("ComTextInput/TextInputer", "谁在？ Anybody here?");
    game.Tap("BtnSend");
    tour.Look(UIID::ChatMainView, "said");
    game.Tap("BtnChannelInput");
    game.Tap("num_2");
    tour.Look(UIID::ChatMainView, "keypad");
}

TOUR(Chat, Whispers, Advanced) {
    game.Tap("entryListRight/btnFolding");
    game.Tap("BtnChat");
    game.Tap("BtnPrivateChat");
    tour.Look(UIID::ChatMainView, "friends");
    game.Tap("ListFriend/0");
    game.Tap("BtnCreateChat");
    game.Type("PageChat/TextInputer", "你好 Hello");
    game.Tap("PageChat/BtnSend");
    tour.Look(UIID::ChatMainView, "conversation");
    game.Tap("PageChat/BtnBack");
    tour.Look(UIID::ChatMainView, "conversations");
}

} // namespace client
