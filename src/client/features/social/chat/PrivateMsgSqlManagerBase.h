// The player's private conversations, in a database that only the device's user can read.
//
//   PrivateMsgSqlManagerBase store;
//   store.InitDatabase();                                  the current player's; throws when that fails
//   if (store.InsertNewMsg(partner, message)) Show(message);
//
// A store that isn't open loads nothing and takes no messages. While the disk is full, changes wait in memory, and are
// made together once that works. No message is stored before an earlier one, so that the server can be asked for those
// that are still missing at the next login.
#pragma once

#include "client/archive/SqlManagerBase.h"
#include "client/features/social/chat/ChatMsg.h"

#include "base/OrderedMap.h"

#include <functional>

namespace config {
struct ChatSetDefine;
}

namespace client {

class PrivateMsgSqlManagerBase final : public SqlManagerBase {
public:
    using Conversations = OrderedMap<int64_t, Ref<ChatMsgQueue>>; // by the partner's id

    static std::filesystem::path DatabasePath();

    // Without room for a new file, the conversations stay in memory.
    void InitDatabase() override;
    void ClearDataBase();
    // Makes all of the work's changes together. May be nested.
    void InTransaction(const std::function<void()>& work);
    // Tries again to make the changes that wait.
    void SaveWaiting();

    // Returns false for a message that is stored already. A number that another message has is replaced by a free one,
    // because the server and the client count separately.
    bool InsertNewMsg(int64_t playerUID, const Ref<ChatMsg>& msg);
    // The first number from this one on that no message has.
    int64_t FreeMsgUID(int64_t number);
    void UpdateMsgSendState(const ChatMsg& msg, bool sendState);
    // Marks all of the partner's messages of that second as read.
    void UpdateMsgReadState(int64_t playerUID, const ChatMsg& msg);
    void UpdateAllMsgReadState(int64_t playerUID, bool isNew);
    // Also deletes old messages, and those of each conversation that are too many.
    Conversations LoadAllPrivateMsg();
    // When the newest message from another player was sent; 0 if there is none.
    int64_t GetLatestPrivateMsgTime();
    // The time since which messages from other players may be missing. It stays the same until EndSync, also in the
    // next session, because newer messages may arrive before the missing ones.
    int64_t BeginSync();
    void EndSync();

    void InsertNewRecentChat(const RecentChatData& data, int64_t time);
    void UpdateRecentChat(int64_t playerUID, int64_t time);
    void DeleteRecentChat(int64_t playerUID);
    // In no order. A conversation without messages gets a queue.
    std::vector<Ref<RecentChatData>> LoadAllRecentChat(Conversations& messages);

private:
    void CreateTables();
    void Change(Action change);
    void DeleteOutOfCountAndTimeLimitMsg();

    bool isInTransaction_ = false;
    bool hasFailed_ = false;      // the last attempt to make the waiting changes
    std::vector<Action> waiting_; // changes, in order
    ChatMessages unsaved_;        // messages among them
};

} // namespace client
