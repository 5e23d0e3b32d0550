// The world channel, and a private conversation from its first message to its entry in the list.
#include "framework/time/TimeController.h"
#include "tour/Tour.h"

namespace client {

TOUR(Chat, World, Advanced) {
    tour.Look("HallView", "chat");
    // The community setting is pushed to the player before the side list is unfolded and the chat
    // opened.
    game.Command(R"(push $player UpdateCommunitySetting {"communityInfo": {"QQGroupEntry": "group"}})");
    game.Tap("entryListRight/btnFolding");
    game.Tap("BtnChat");
    tour.Look("ChatMainView", "world");
    game.Type("ComTextInput/TextInputer",
              tour.IsEnglish() ? "Is anybody awake? I can't find my slippers, and the stairs are cold tonight."
                               : "谁还醒着？我找不到拖鞋了，楼梯今晚好冷，谁能帮我看看床底下有没有？");
    game.Tap("BtnSend");
    tour.Look("ChatMainView", "said");
    // The newest picture has the sent message in it, and its icon leads to the player's card.
    game.Tap("ListMsg/0/Icon");
    tour.Visit("PlayerInfoPopupView", "from the chat");
    game.Tap("BtnChannelInput");
    game.Tap("num_2");
    tour.Look("ChatMainView", "keypad");
}

// The order matters: a friend is chosen, the conversation is created and a first message is sent,
// and only then does going back show a list with an entry.
TOUR(Chat, Whispers, Advanced) {
    game.Tap("entryListRight/btnFolding");
    game.Tap("BtnChat");
    game.Tap("BtnPrivateChat");
    tour.Look("ChatMainView", "friends");
    game.Tap("ListFriend/0");
    game.Tap("BtnCreateChat");
    game.Type("PageChat/TextInputer", tour.IsEnglish() ? "Good night" : "晚安");
    game.Tap("PageChat/BtnSend");
    tour.Look("ChatMainView", "conversation");
    game.Tap("PageChat/BtnBack");
    tour.Look("ChatMainView", "conversations");
    // The message arrives after the conversation was left, so it can count as unread. The game
    // time is joined in without quotes and is thus a JSON number, which gives the message the
    // present time.
    game.Command(R"(push $player PushChat {"msgs": [{"serverNo": 7, "isPrivate": true, "sender": 105, "time": )" +
                 std::to_string(TimeController::Instance().GetGameTime()) + R"(, "content": "zzz"}]})");
    tour.Look("ChatMainView", "unread");
}

} // namespace client
