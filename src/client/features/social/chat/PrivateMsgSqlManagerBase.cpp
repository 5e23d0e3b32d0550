/*
 * Keeps the private messages, the list of conversations and the start of an unfinished sync in an
 * SQLite database for each player. Writes go through Change, which queues them and saves the queue
 * in one database transaction, at once or when the outermost InTransaction ends. After a failed
 * save the queue stays and is tried again with the next one, in the same order. Reads go straight
 * to the database and don't see what still waits, which is why InsertNewMsg also searches
 * unsaved_. InitDatabase has to come first: with no open database, changes are dropped and loads
 * return nothing.
 */
#include "client/features/social/chat/PrivateMsgSqlManagerBase.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "client/features/social/chat/ChatController.h"
#include "client/session/PlayerController.h"
#include "config/records/ChatSetDefine.h"
#include "framework/common/PathUtils.h"

#include <algorithm>

namespace client {

namespace {

constexpr std::string_view PrivateChatTableName = "private_msg";
constexpr std::string_view RecentChatTableName = "recent_chat";
constexpr std::string_view SyncTableName = "pending_sync"; // one row while messages may be missing

} // namespace

std::filesystem::path PrivateMsgSqlManagerBase::DatabasePath() {
    return PathUtils::PersistentPath() / "account/database";
}

void PrivateMsgSqlManagerBase::InitDatabase() {
    namespace files = std::filesystem;
    const files::path file = DatabasePath() / Format("chat_db_{0}.db", PlayerController::Instance().PlayerID);
    try {
        files::create_directories(file.parent_path());
        // A damaged file has to be moved away before Open touches it. Clearing comes before
        // CreateTables, which then makes the dropped tables anew.
        Database::SetAsideIfDamaged(file);
        Database::MakePrivate(file);
        Open(file);
        if (PlayerController::Instance().IsFirstTimeLogin) ClearDataBase();
        CreateTables();
    } catch (const std::exception& error) {
        CloseConnection();
        std::error_code missing;
        // A file with content isn't replaced by an empty chat, so the error goes on to the caller.
        // Only when the file is missing or empty does the chat run in memory for this session. For
        // a missing file file_size returns the largest possible value, so the error code must be
        // checked too.
        if (files::file_size(file, missing) > 0 && !missing) throw;
        EngineLog::Warning(Format("The chat can't be stored: {0}", std::string(error.what())));
        Open(":memory:");
        CreateTables();
    }
}

// Tables that exist stay as they are. The inserts and loads go by column position, so a column
// added or moved here must change there as well.
void PrivateMsgSqlManagerBase::CreateTables() {
    if (!ExistTable(PrivateChatTableName))
        CreateTable(PrivateChatTableName,
                    {"Message_UID", "PlayerUID", "IsNew", "IsSelf", "IsSendSuccess", "Type", "SendTime", "Content"},
                    {"INTEGER", "INTEGER", "INTEGER", "INTEGER", "INTEGER", "INTEGER", "INTEGER", "TEXT"},
                    "Message_UID");
    if (!ExistTable(RecentChatTableName))
        CreateTable(RecentChatTableName,
                    {"PlayerUID", "UpdateTime", "Player_Name", "Character_Lv", "Head_ID", "Avatar_Frame_ID",
                     "Is_Unlock_Private_Chat", "Logic_Server_ID"},
                    {"INTEGER", "INTEGER", "TEXT", "INTEGER", "INTEGER", "INTEGER", "INTEGER", "INTEGER"});
    if (!ExistTable(SyncTableName)) CreateTable(SyncTableName, {"SinceTime"}, {"INTEGER"});
}

void PrivateMsgSqlManagerBase::ClearDataBase() {
    // A failure here is only logged, and InitDatabase goes on with the tables that are left.
    try {
        for (const std::string_view table : {PrivateChatTableName, RecentChatTableName, SyncTableName})
            if (ExistTable(table)) DeleteTable(table);
    } catch (const std::exception& error) {
        GAME_WARNING("删除本地聊天存档数据时发生错误，{0}", error.what());
    }
}

void PrivateMsgSqlManagerBase::InTransaction(const std::function<void()>& work) {
    // An inner call just joins the outer one, which does the saving. The guard resets the flag and
    // saves even when work throws, so changes queued up to then are still written.
    if (isInTransaction_) return work();
    isInTransaction_ = true;
    const Subscription end([this] {
        isInTransaction_ = false;
        SaveWaiting();
    });
    work();
}

void PrivateMsgSqlManagerBase::Change(Action change) {
    if (!Initialized()) return;
    waiting_.push_back(std::move(change));
    if (!isInTransaction_) SaveWaiting();
}

void PrivateMsgSqlManagerBase::SaveWaiting() {
    // Changes are removed from the queue only after the whole transaction has succeeded. The
    // warning appears once for a run of failures, and a success arms it again.
    if (!Initialized() || waiting_.empty()) return;
    try {
        Connection().InTransaction([this] {
            for (const Action& change : waiting_) change();
        });
        waiting_.clear();
        unsaved_.clear();
        hasFailed_ = false;
    } catch (const IOException& error) {
        if (!std::exchange(hasFailed_, true))
            EngineLog::Warning(Format("The chat can't be stored: {0}", std::string(error.what())));
    }
}

// --- messages

bool PrivateMsgSqlManagerBase::InsertNewMsg(int64_t playerUID, const Ref<ChatMsg>& msg) {
    // Returns false for a message that is already stored or waiting, and the caller then leaves it
    // out.
    if (!Initialized()) return false;
    const auto isSame = [&msg](const Ref<ChatMsg>& other) {
        return other->MsgUID == msg->MsgUID && other->SendTime == msg->SendTime && other->Content == msg->Content;
    };
    // A stored message may have been given another number, so the comparison goes by partner,
    // side, time and text. If 7 was taken and the message was stored as 8, it is still found when
    // it arrives as 7 again. The query is skipped when the number is free.
    const bool isStored = FreeMsgUID(msg->MsgUID) != msg->MsgUID &&
                          !Connection()
                               .Query(
                                   "SELECT 1 FROM private_msg WHERE PlayerUID = ? AND IsSelf = ? AND SendTime = ? "
                                   "AND Content = ?",
                                   playerUID, msg->IsSelf, msg->SendTime, msg->Content)
                               .empty();
    if (isStored || std::ranges::any_of(unsaved_, isSame)) return false;
    unsaved_.push_back(msg);
    Change([this, playerUID, msg] {
        // The number is checked again when the change runs, because an earlier one in the same
        // queue may have used it. Of two waiting messages numbered 7, the first keeps 7 and the
        // second gets 8.
        msg->MsgUID = FreeMsgUID(msg->MsgUID);
        Connection().Run("INSERT INTO private_msg VALUES (?, ?, ?, ?, ?, ?, ?, ?)", msg->MsgUID, playerUID, msg->IsNew,
                         msg->IsSelf, msg->SendSuccess, static_cast<int32_t>(msg->Type), msg->SendTime, msg->Content);
    });
    return true;
}

// Returns the number itself if it is free, otherwise the first gap above it. With 5, 6 and 8
// stored, 5 gives 7, since 6 is the lowest number from 5 on without a successor. The second query
// finds a row because the highest stored number has no successor. Numbers still waiting to be
// saved aren't seen.
int64_t PrivateMsgSqlManagerBase::FreeMsgUID(int64_t number) {
    if (!Initialized() || Connection().Query("SELECT 1 FROM private_msg WHERE Message_UID = ?", number).empty())
        return number;
    return Connection()
        .Query(
            "SELECT Message_UID + 1 FROM private_msg AS taken WHERE Message_UID >= ? AND NOT EXISTS "
            "(SELECT 1 FROM private_msg WHERE Message_UID = taken.Message_UID + 1) ORDER BY Message_UID LIMIT 1",
            number)
        .at(0)
        .Int(0);
}

void PrivateMsgSqlManagerBase::UpdateMsgSendState(const ChatMsg& msg, bool sendState) {
    Change([this, number = msg.MsgUID, sendState] {
        Connection().Run("UPDATE private_msg SET IsSendSuccess = ? WHERE Message_UID = ?", sendState, number);
    });
}

void PrivateMsgSqlManagerBase::UpdateMsgReadState(int64_t playerUID, const ChatMsg& msg) {
    Change([this, playerUID, time = msg.SendTime] {
        Connection().Run("UPDATE private_msg SET IsNew = 0 WHERE PlayerUID = ? AND SendTime = ?", playerUID, time);
    });
}

void PrivateMsgSqlManagerBase::UpdateAllMsgReadState(int64_t playerUID, bool isNew) {
    Change([this, playerUID, isNew] {
        Connection().Run("UPDATE private_msg SET IsNew = ? WHERE PlayerUID = ?", isNew, playerUID);
    });
}

// Two messages of the same second may both go when they straddle the limit.
void PrivateMsgSqlManagerBase::DeleteOutOfCountAndTimeLimitMsg() {
    const Maybe<const config::ChatSetDefine> settings = ChatController::PrivateChannelDefine();
    if (!settings) return;
    // At time 1000 with a SaveTime of 600, messages sent at 400 or earlier go. Then each partner
    // keeps the newest MsgNum: with a limit of 2 and the times 10, 20 and 30, the offset skips 30
    // and 20, and 10 is deleted. LIMIT -1 means no limit and is there because SQLite takes OFFSET
    // only after LIMIT.
    Change([this, oldest = ChatController::CurrentTime() - settings->SaveTime, count = settings->MsgNum] {
        Connection().Run("DELETE FROM private_msg WHERE SendTime <= ?", oldest);
        for (const auto& row : Connection().Query("SELECT PlayerUID FROM private_msg GROUP BY PlayerUID"))
            Connection().Run(
                "DELETE FROM private_msg WHERE PlayerUID = ? AND SendTime IN (SELECT SendTime FROM "
                "private_msg WHERE PlayerUID = ? ORDER BY SendTime DESC LIMIT -1 OFFSET ?)",
                row.Int(0), row.Int(0), count);
    });
}

PrivateMsgSqlManagerBase::Conversations PrivateMsgSqlManagerBase::LoadAllPrivateMsg() {
    Conversations all;
    if (!Initialized()) return all;
    // Runs before the read, so messages beyond the limits aren't loaded.
    DeleteOutOfCountAndTimeLimitMsg();
    OrderedMap<int64_t, ChatMessages> messages;
    for (const auto& row : ReadFullTable(PrivateChatTableName)) {
        const Ref<ChatMsg> msg = Make<ChatMsg>();
        msg->MsgUID = row.Int(0);
        msg->IsNew = row.Int(2) != 0;
        msg->IsSelf = row.Int(3) != 0;
        msg->SendSuccess = row.Int(4) != 0;
        msg->Type = static_cast<ChatMsgType>(row.Int(5));
        msg->SendTime = row.Int(6);
        msg->Content = row.Text(7);
        // The state itself isn't stored. An own message whose answer never came was saved as not
        // sent, and so loads as Failure.
        if (msg->IsSelf) msg->State = msg->SendSuccess ? ChatMsgSendState::Success : ChatMsgSendState::Failure;
        messages[row.Int(1)].push_back(msg);
    }
    for (auto& [playerUID, list] : messages) {
        const Ref<ChatMsgQueue> queue = Make<ChatMsgQueue>();
        queue->Enqueue(std::move(list));
        all[playerUID] = queue;
    }
    return all;
}

// The player's own messages and other types, such as System, don't count. MAX yields one row even
// when no message matches, so at(0) holds.
int64_t PrivateMsgSqlManagerBase::GetLatestPrivateMsgTime() {
    if (!Initialized()) return 0;
    return Connection()
        .Query("SELECT MAX(SendTime) FROM private_msg WHERE IsSelf = 0 AND Type = ?",
               static_cast<int32_t>(ChatMsgType::PrivateChat))
        .at(0)
        .Int(0);
}

// Returns the time from which to ask the server. If a sync from 1000 stays unanswered and a
// message of 1200 arrives meanwhile, the row still says 1000, and the next sync asks from there,
// so the gap isn't skipped.
int64_t PrivateMsgSqlManagerBase::BeginSync() {
    if (!Initialized()) return 0;
    const int64_t latest = GetLatestPrivateMsgTime();
    Change([this, latest] {
        Connection().Run("INSERT INTO pending_sync SELECT ? WHERE NOT EXISTS (SELECT 1 FROM pending_sync)", latest);
    });
    const Rows rows = ReadFullTable(SyncTableName);
    // There is no row while the insert is still waiting, and the latest time stands in for it.
    return rows.empty() ? latest : rows[0].Int(0);
}

void PrivateMsgSqlManagerBase::EndSync() {
    // Queued behind the messages of the reply, so if those couldn't be saved yet, the start time
    // stays as well.
    Change([this] { DeleteTable(SyncTableName); });
}

// --- conversations

void PrivateMsgSqlManagerBase::InsertNewRecentChat(const RecentChatData& data, int64_t time) {
    // Copies what it needs, as data may be gone by the time the change runs. The profile must not
    // be null, because its fields are read then.
    Change([this, partner = data.PlayerUID, player = data.PlayerInfo, time] {
        Connection().Run("INSERT INTO recent_chat VALUES (?, ?, ?, ?, ?, ?, ?, ?)", partner, time, player->Name(),
                         player->CharacterLv, player->HeadID, player->AvatarFrameID, player->IsUnlockPrivateChat,
                         player->LogicServerID);
    });
}

void PrivateMsgSqlManagerBase::UpdateRecentChat(int64_t playerUID, int64_t time) {
    Change([this, playerUID, time] {
        Connection().Run("UPDATE recent_chat SET UpdateTime = ? WHERE PlayerUID = ?", time, playerUID);
    });
}

void PrivateMsgSqlManagerBase::DeleteRecentChat(int64_t playerUID) {
    Change([this, playerUID] { Connection().Run("DELETE FROM recent_chat WHERE PlayerUID = ?", playerUID); });
}

std::vector<Ref<RecentChatData>> PrivateMsgSqlManagerBase::LoadAllRecentChat(Conversations& messages) {
    std::vector<Ref<RecentChatData>> all;
    if (!Initialized()) return all;
    for (const auto& row : ReadFullTable(RecentChatTableName)) {
        const Ref<UserBaseInfo> player = Make<UserBaseInfo>();
        player->UID = row.Int(0);
        player->ChosenName = row.Text(2);
        player->CharacterLv = static_cast<int32_t>(row.Int(3));
        player->HeadID = static_cast<int32_t>(row.Int(4));
        player->AvatarFrameID = static_cast<int32_t>(row.Int(5));
        player->IsUnlockPrivateChat = row.Int(6) != 0;
        player->LogicServerID = static_cast<int32_t>(row.Int(7));
        // A partner without messages gets an empty queue, which is also placed in messages, so the
        // conversation and the dictionary share it.
        Ref<ChatMsgQueue>& queue = messages[player->UID];
        if (!queue) queue = Make<ChatMsgQueue>();
        all.push_back(Make<RecentChatData>(player->UID, player, queue, false));
        // The constructor has set the current time, so the stored one must be put back afterwards
        // to keep the order of the list.
        all.back()->LastTimeEdit = row.Int(1);
    }
    return all;
}

} // namespace client
