// The game's rules on the sandbox server: what each feature takes and gives, and what it refuses.
#include "network/SandboxTest.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "protocol/MsgRegister.h"
#include "protocol/Schema.h"

#include <algorithm>
#include <limits>
#include <map>
#include <regex>

namespace network {

namespace {

// What a player asks for, in turn. "@weapon11" in the arguments is the id of his first weapon of kind 11, "@weapon11.1"
// of the second; a line that begins with ">" is a command to the server, in which "$" is the player.
struct Step {
    const char* request;
    const char* arguments = "{}";
    Code code = Code::Success;
    // What he owns more or less afterwards: "Token2-300 Fodder1+3 Weapon+1".
    const char* change = "";
    // Parts of the reply.
    const char* told = "";
};

class SandboxRules : public SandboxTest {
protected:
    SandboxRules() {
        Connect(LogIn("ann"));
        Call<MessageID::InitGameActivityData>(); // the day has begun
    }

    std::string Command(std::string line) {
        return server.Command(std::regex_replace(line, std::regex(R"(\$)"), std::to_string(player)));
    }
    template <class M>
    M State(const std::string& name) {
        return FromJson<M>(Command("state $ " + name));
    }

    // Things by name, and how many; pieces are counted together.
    std::map<std::string, int64_t> Holdings() {
        const auto own = State<StuffCollection>("StuffCollection");
        std::map<std::string, int64_t> held;
        for (const auto& [id, num] : own.Token.OrEmpty().Own) held["Token" + std::to_string(id)] = num;
        for (const auto& [id, num] : own.Fodder.OrEmpty().Own) held["Fodder" + std::to_string(id)] = num;
        for (const auto& [id, num] : State<GiftPackData>("GiftPackData").GiftPack)
            held["GiftPack" + std::to_string(id)] = num;
        for (const auto& [id, monster] : own.Monster.OrEmpty().Own) held["Monster"] += monster.Num;
        held["Weapon"] = static_cast<int64_t>(own.Weapon.OrEmpty().Own.size());
        held["SkillStone"] = static_cast<int64_t>(own.SkillStone.OrEmpty().Own.size());
        held["Retinue"] = static_cast<int64_t>(own.Retinue.OrEmpty().Own.size());
        held["Equip"] = static_cast<int64_t>(own.Equip.OrEmpty().Own.size());
        held["Hero"] = static_cast<int64_t>(own.Hero.OrEmpty().OwnList.size());
        held["Skin"] = static_cast<int64_t>(own.Hero.OrEmpty().OwnSkin.size());
        return held;
    }
    static std::string Compare(const std::map<std::string, int64_t>& before, std::map<std::string, int64_t> after) {
        for (const auto& [name, num] : before) after[name] -= num;
        std::string changes;
        for (const auto& [name, num] : after)
            if (num != 0) changes += (changes.empty() ? "" : " ") + name + (num > 0 ? "+" : "") + std::to_string(num);
        return changes;
    }

    std::string Resolve(std::string text) {
        static const std::regex piece(R"(@(weapon|stone|retinue|equip)(\d*)(?:\.(\d+))?)");
        std::smatch found;
        while (std::regex_search(text, found, piece)) {
            const auto own = State<StuffCollection>("StuffCollection");
            std::vector<int64_t> uids;
            const auto collect = [&](const auto& pieces) {
                for (const auto& [uid, one] : pieces)
                    if (found[2].length() == 0 || std::to_string(KindOf(one)) == found[2]) uids.push_back(uid);
            };
            if (found[1] == "weapon") collect(own.Weapon.OrEmpty().Own);
            if (found[1] == "stone") collect(own.SkillStone.OrEmpty().Own);
            if (found[1] == "retinue") collect(own.Retinue.OrEmpty().Own);
            if (found[1] == "equip") collect(own.Equip.OrEmpty().Own);
            std::ranges::sort(uids);
            const size_t place = found[3].length() == 0 ? 0 : std::stoul(found[3]);
            text = found.prefix().str() + std::to_string(place < uids.size() ? uids[place] : -1) + found.suffix().str();
        }
        return text;
    }
    template <class Piece>
    static int32_t KindOf(const Piece& piece) {
        if constexpr (requires { piece.Id; })
            return piece.Id;
        else
            return piece.Part;
    }

    void Play(std::initializer_list<Step> steps) {
        for (const Step& step : steps) {
            if (step.request[0] == '>') {
                Command(step.request + 1);
                continue;
            }
            const auto id = base::ParseEnum<MessageID>(step.request);
            ASSERT_TRUE(id) << step.request;
            const ExchangeInfo& exchange = *MsgRegister::Find(*id);
            const std::string arguments = Resolve(step.arguments);
            const AnyMessage request = exchange.request ? AnyMessage(*exchange.request) : AnyMessage();
            if (request) FromJson(*request.Type(), request.Data(), arguments);
            const auto before = Holdings();
            const Message reply = Wait(NetManager::CallAsync(*id, request));
            const std::string what = std::string(step.request) + " " + arguments;
            EXPECT_EQ(reply.Code, step.code) << what;
            EXPECT_EQ(Compare(before, Holdings()), step.change) << what;
            if (step.told[0] == 0) continue;
            const std::string told = reply.Value ? ToJson(*reply.Value.Type(), reply.Value.Data()) : "";
            EXPECT_NE(told.find(step.told), std::string::npos) << what << "\n" << told;
        }
    }
};

TEST_F(SandboxRules, Heroes) {
    Play({{">give $ Fodder 1 100"},
          {">give $ Token 2 100000"},
          {"UpgradeHero", R"({"id": 1, "fodderId": 1, "num": 2})", Code::Success, "Fodder1-2 Token2-50", R"("lv":2)"},
          {"UpgradeHero", R"({"id": 1, "fodderId": 1, "num": 5})", Code::StrengthenLvMax},
          {"UpgradeHero", R"({"id": 1, "fodderId": 1, "num": -5})", Code::ParamError},
          {"UpgradeHero", R"({"id": 2, "fodderId": 1, "num": 5})", Code::ParamError}});
}

// Fills a request: every number is the given one, every list has one element. Records may hold their own kind.
void Fill(const MessageType& type, void* message, int64_t number, int depth = 4);

void FillValue(const Field& field, void* value, int64_t number, int depth) {
    switch (field.kind) {
    case Kind::Bool: Store(value, true); break;
    case Kind::Float: Store(value, static_cast<float>(number)); break;
    case Kind::String: *static_cast<std::string*>(value) = std::to_string(number); break;
    case Kind::Message: Fill(*field.message, value, number, depth - 1); break;
    case Kind::Int64:
    case Kind::UInt64: Store(value, number); break;
    default:
        Store(value, static_cast<int32_t>(std::clamp<int64_t>(number, std::numeric_limits<int32_t>::min(),
                                                              std::numeric_limits<int32_t>::max())));
    }
}

void Fill(const MessageType& type, void* message, int64_t number, int depth) {
    if (depth == 0) return;
    for (const Field& field : type.fields) {
        void* to = field.In(message);
        if (field.map) {
            const std::string text = std::to_string(number);
            const void* key = field.keyKind == Kind::String ? static_cast<const void*>(&text) : &number;
            FillValue(field, field.map->put(to, key), number, depth);
        } else if (field.list) {
            FillValue(field, field.list->append(to), number, depth);
        } else {
            FillValue(field, field.kind == Kind::Message ? MakePart(*field.message, to) : to, number, depth);
        }
    }
}

// Every request, with arguments that may be right, with none, and with such as only a liar sends.
TEST_F(SandboxRules, EveryRequestIsAnswered) {
    constexpr int64_t Nothing = 0;
    constexpr int64_t Most = std::numeric_limits<int64_t>::max();
    for (int32_t id = 1; id <= 32; id++)
        for (const std::string type : {"Token", "Fodder"})
            Command("give $ " + type + " " + std::to_string(id) + " 100000");
    for (const int64_t number : {int64_t{1}, int64_t{1}, Nothing, int64_t{-1}, Most, -Most}) {
        const bool isHonest = number == 1 || number == Nothing;
        for (const ExchangeInfo& exchange : MsgRegister::All()) {
            const bool isForTheBattleServer =
                exchange.id >= MessageID::MultiBattleReady && exchange.id <= MessageID::ConnectBattle;
            if (exchange.id <= MessageID::SyncPush || MsgRegister::IsPushMsg(exchange.id) || isForTheBattleServer)
                continue;
            const AnyMessage request = exchange.request ? AnyMessage(*exchange.request) : AnyMessage();
            if (request && number != Nothing) Fill(*request.Type(), request.Data(), number);
            const auto before = Holdings();
            const Message reply = Wait(NetManager::CallAsync(exchange.id, request));
            const std::string what = std::string(base::EnumName(exchange.id)) + " " + std::to_string(number);
            EXPECT_EQ(static_cast<bool>(reply.Value), exchange.reply != nullptr) << what;
            EXPECT_NE(reply.Code, Code::ServerError) << what;
            for (const auto& [name, held] : Holdings()) {
                EXPECT_GE(held, 0) << what << " " << name;
                const int64_t most = isHonest                ? std::numeric_limits<int64_t>::max()
                                     : before.contains(name) ? before.at(name)
                                                             : 0;
                EXPECT_LE(held, most) << what << " " << name;
            }
        }
    }
    EXPECT_EQ(Wait(NetManager::CallAsync(MessageID{7000}, {})).Code, Code::NotFound);
}

} // namespace

} // namespace network
