/*
 * Builds a table of a room's monsters as one text and logs it in a single call. Each wave gets a
 * heading and a row per monster, and its cost goes into the total. The last lines give that total,
 * the number of monsters and the share of elites. A missing room or one without waves logs
 * nothing.
 */
#include "client/utility/PrintSpawnInfo.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "base/Utf8.h"
#include "battle/levels/RoomSpawn.h"
#include "config/DataTableManager.h"
#include "config/records/RoleDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

namespace {

using base::Format;

constexpr std::string_view SpawnSeparator =
    "<color=#90d7ec>——————————————————————————————————————————————————————</color>\n";

std::string Padded(std::string text, size_t letters) {
    // Counts letters instead of bytes, because a Chinese character takes three bytes in UTF-8: a
    // name of two such characters padded to 10 gets 8 spaces. Longer texts are not cut.
    const size_t count = base::ToLetters(text).size();
    return count < letters ? text.append(letters - count, ' ') : text;
}

} // namespace

void PrintSpawnInfo(const battle::RoomSpawn* spawn) {
    if (!spawn || spawn->waves.empty()) return;
    base::FP cost;
    int32_t monsters = 0;
    int32_t elites = 0;
    std::string text(SpawnSeparator);
    text += "模拟怪物ID\t怪物名称\t\t怪物种类\tCost值\t\t坐标（世界）\t阵营\t波数总Cost\n";
    for (size_t number = 0; number < spawn->waves.size(); number++) {
        const battle::Wave& wave = spawn->waves[number];
        // Taken from the wave itself, so it does not depend on which of its monsters are found in
        // the configuration.
        cost += wave.realCost;
        text +=
            Format("<color=#ffff00>——————————————————————————波次 {0}—————————————————————————</color>\n", number + 1);
        for (size_t i = 0; i < wave.spawns.size(); i++) {
            const battle::SpawnPoint& point = wave.spawns[i];
            const auto role = config::DataTableManager::Instance().ConfigData()->GetRoleByID(point.roleID);
            // A monster without configuration gets no row and is left out of both counts.
            if (!role) continue;
            monsters++;
            elites += role->Rank == config::MonsterRank::Elite;
            // Uses the index within the wave, which also counts the monsters skipped above.
            if (wave.CheckSplitter(static_cast<int32_t>(i)))
                text +=
                    "<color=#00ff00>--------------------------------------------------------------------------------"
                    "---------------------</color>\n";
            text += Format("{0}\t\t{1}\t\t{2}\t\t{3}\t\t{4:F2}\t{5:F2}\t{6}\t{7}\n",
                           Padded(std::to_string(point.roleID), 6), Padded(framework::LocalizedStr(role->NameText), 10),
                           role->Rank, role->CostValue, point.worldPos.x.ToFloat(), point.worldPos.y.ToFloat(),
                           point.group == battle::CharacterGroup::OppsiteSide ? "敌方" : "我方",
                           i == 0 ? base::TextOf(wave.realCost) : "");
        }
    }
    text += SpawnSeparator;
    // The percentage is rounded down, so 1 elite among 3 monsters gives 33. The check avoids a
    // division by zero when no monster was counted.
    text += Format("<color=#ccffff>模拟总Cost: {0}\t\t\t怪物数量: {1}\t\t\t精英怪比例: {2}%</color>\n", cost, monsters,
                   monsters > 0 ? elites * 100 / monsters : 0);
    text += SpawnSeparator;
    text.append(50, '\n'); // separates it from the following log lines
    base::EngineLog::Log(text);
}

} // namespace client
