/*
 * Compares the rows of all tables, by reflection, with the rules of the schema: references, kinds,
 * parallel lists and row order. Some checks that the rules don't express follow, for floors, beat
 * lines, quests and global constants. Faults are collected as text instead of thrown, so one run
 * reports as many as it finds. The checks share two caches that fill on first use: the rules by
 * record type and the known ids by place.
 */
#include "config/Checker.h"

#include "base/TypeInfo.h"
#include "config/EnumNames.h"
#include "config/Logic.h"
#include "config/Rules.h"
#include "config/records/GameplayBeatDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/I18n.h"
#include "config/records/ModeDefine.h"
#include "config/records/QuestDefine.h"
#include "config/records/ValueType.h"

#include <algorithm>
#include <unordered_set>

namespace config {

namespace {

// Serves for one run over one configuration, which it only refers to and which must outlive it.
// The caches are never cleared, so the rows may not change in between.
class Checker {
public:
    explicit Checker(const Config& config) : config_(config) {}

    // The order of the calls is the order of the messages. The faults are moved out at the end, so
    // a second call wouldn't return them again.
    std::vector<std::string> Run() {
        for (size_t table = 0; table < AllTables().size(); table++) {
            const base::TypeInfo& record = AllTables()[table].record();
            Walk(table, [&](const void* row, const std::string& label) { CheckRecord(row, record, label); });
        }
        for (const OrderRule& rule : AllOrderRules()) CheckOrder(rule);
        CheckFloors();
        CheckBeatLines();
        CheckQuests();
        CheckGlobal();
        return std::move(faults_);
    }

private:
    // The fields of a record with their rules from the schema.
    struct Column {
        const base::FieldInfo* field;
        // Either a place as Has understands it or the name of a kind field. Empty if the field has
        // no reference rule.
        std::string_view of;
        const base::FieldInfo* kinds; // the field that `of` refers to, or null
        // The field whose list must be as long as this one, or null.
        const base::FieldInfo* like;
    };

    void Fault(const std::string& where, const std::string& what) { faults_.push_back(where + ": " + what); }

    // Returns the number of tables if none has the name. Has relies on that to tell an enumeration
    // from a table.
    static size_t TableOf(std::string_view name) {
        const std::span<const TableInfo> all = AllTables();
        return static_cast<size_t>(
            std::find_if(all.begin(), all.end(), [&](const TableInfo& one) { return one.name == name; }) - all.begin());
    }

    // Calls `visit` with every row and its name for messages.
    template <class F>
    void Walk(size_t table, F&& visit) {
        const TableInfo& info = AllTables()[table];
        // Tables and their fields are described in the same order, so one index serves both.
        const base::FieldInfo& member = Tables::DescribeFields()[table];
        // The field descriptions belong to the base class, so the pointer must be converted to it
        // before they are applied.
        const void* rows = member.In(static_cast<const Tables*>(&config_));
        // A unique key identifies the row in messages. Other rows are counted from 1, so index 0
        // gives "row 1", and a single record gets the table's name alone.
        const base::FieldInfo* key = info.isUnique ? Field(info.record(), info.keys[0]) : nullptr;
        for (size_t i = 0; i < member.type().count(rows); i++) {
            const void* row = member.type().at(rows, i);
            std::string label(info.name);
            if (key)
                label += " " + std::string(info.keys[0]) + " " + KeyText(row, *key);
            else if (!info.isSingle)
                label += " row " + std::to_string(i + 1);
            visit(row, label);
        }
    }

    // Custom types write themselves and enumerations show the member's name; any other key is read
    // as a 32-bit integer.
    static std::string KeyText(const void* row, const base::FieldInfo& key) {
        const base::TypeInfo& type = key.type();
        if (type.kind == base::Kind::Custom) return type.custom->write(key.In(row));
        const int32_t value = Int(row, key);
        return type.enumeration ? base::EnumName(type.enumeration(), value) : std::to_string(value);
    }
    // Does no check of the type: the field must be a 32-bit integer or an enumeration of that
    // size.
    static int32_t Int(const void* record, const base::FieldInfo& field) {
        return *static_cast<const int32_t*>(field.In(record));
    }

    // Returns null for an unknown name.
    static const base::FieldInfo* Field(const base::TypeInfo& record, std::string_view name) {
        for (const base::FieldInfo& field : record.fields())
            if (field.name == name) return &field;
        return nullptr;
    }

    // Builds the columns of a record type once, one per field and in field order. The reference
    // stays valid while nested records add their own types, because map nodes don't move;
    // CheckRecord depends on this when it recurses within its loop.
    const std::vector<Column>& ColumnsOf(const base::TypeInfo& record) {
        const auto [at, isNew] = columns_.try_emplace(&record);
        if (!isNew) return at->second;
        for (const base::FieldInfo& field : record.fields()) at->second.push_back({&field, {}, nullptr, nullptr});
        for (const FieldRule& rule : AllFieldRules()) {
            if (rule.record != record.name()) continue;
            const base::FieldInfo* field = Field(record, rule.field);
            // The position of the field among the record's fields is also that of its column.
            Column& column = at->second[static_cast<size_t>(field - record.fields().data())];
            column.of = rule.of;
            // A table and a field may have the same name; a kind field is an enumeration or a list of one.
            const base::FieldInfo* kinds = rule.of.empty() ? nullptr : Field(record, rule.of);
            if (kinds && KindsOf(kinds->type())) column.kinds = kinds;
            // Without a rule of its own, a list of ids is measured against its list of kinds. If
            // the kind is a single field, CheckRecord skips the comparison.
            column.like = rule.like.empty() ? column.kinds : Field(record, rule.like);
        }
        return at->second;
    }

    // Returns the enumeration of a field, or of the elements if it is a list, and null for other
    // types.
    static const base::TypeInfo* KindsOf(const base::TypeInfo& type) {
        const base::TypeInfo& element = type.kind == base::Kind::List ? type.element() : type;
        return element.enumeration ? &element : nullptr;
    }

    // Checks one record and, through CheckValue, the records nested in it; `where` grows by the
    // field's name at each level. Texts and typed values come first, since their own contents say
    // what they refer to, not a rule.
    void CheckRecord(const void* record, const base::TypeInfo& type, const std::string& where) {
        if (&type == &base::TypeOf<I18n>()) return CheckText(static_cast<const I18n*>(record)->ID, where);
        if (&type == &base::TypeOf<ValueType>()) return CheckValue(*static_cast<const ValueType*>(record), where);
        for (const Column& column : ColumnsOf(type)) {
            const base::TypeInfo& fieldType = column.field->type();
            const void* value = column.field->In(record);
            const std::string place = where + "." + std::string(column.field->name);
            // Pointers are handled like lists below, by count and element, but get no index in the
            // message.
            if (fieldType.kind != base::Kind::List && fieldType.kind != base::Kind::Pointer) {
                CheckValue(value, fieldType, column, record, 0, place);
                continue;
            }
            const size_t count = fieldType.count(value);
            // Three ids beside two kinds are reported as "3 entries, but 2 in" the other list. The
            // entries are still checked one by one afterwards.
            if (column.like && column.like->type().kind == base::Kind::List) {
                const size_t wanted = column.like->type().count(column.like->In(record));
                if (count != wanted)
                    Fault(place, std::to_string(count) + " entries, but " + std::to_string(wanted) + " in " +
                                     std::string(column.like->name));
            }
            for (size_t i = 0; i < count; i++) {
                const bool isList = fieldType.kind == base::Kind::List;
                CheckValue(fieldType.at(value, i), fieldType.element(), column, record, i,
                           isList ? place + "[" + std::to_string(i) + "]" : place);
            }
        }
    }

    // Handles a field or one element of a list; `index` is the element's position and 0 for a
    // plain field. Enumerations also have the kind Int32, so strings, floats and the like end at
    // the second check.
    void CheckValue(const void* value, const base::TypeInfo& type, const Column& column, const void* record,
                    size_t index, const std::string& where) {
        if (type.kind == base::Kind::Record) return CheckRecord(value, type, where);
        if (type.kind != base::Kind::Int32) return;
        const int32_t number = *static_cast<const int32_t*>(value);
        // This comes before the enumeration check, so 0 is accepted even if the enumeration has no
        // such member.
        if (number == 0) return; // no reference
        if (type.enumeration) {
            if (!IsMember(type.enumeration(), number))
                Fault(where, std::string(type.name()) + " has no member " + std::to_string(number));
        } else if (column.kinds) {
            // Must be tried before `of` as a place, because here `of` names the kind field of the
            // same record.
            CheckGoods(number, *column.kinds, record, index, where);
        } else if (!column.of.empty() && !Has(column.of, number)) {
            Fault(where, "there is no " + std::string(column.of) + " " + std::to_string(number));
        }
    }

    // Checks an id whose table depends on a kind stored beside it. In parallel lists, the id at
    // position 2 belongs to the kind at position 2; an id past the end of the kinds has none and
    // is skipped. A single kind applies to all ids of the field.
    void CheckGoods(int32_t id, const base::FieldInfo& kinds, const void* record, size_t index,
                    const std::string& where) {
        const void* kind = kinds.In(record);
        if (kinds.type().kind == base::Kind::List) {
            if (index >= kinds.type().count(kind)) return;
            kind = kinds.type().at(kind, index);
        }
        const base::TypeInfo& type = *KindsOf(kinds.type());
        const int32_t number = *static_cast<const int32_t*>(kind);
        // A kind without a rule accepts any id. Otherwise it is enough that one of the rule's
        // tables has the id.
        for (const KindRule& rule : AllKindRules()) {
            if (rule.enumeration != type.name() || rule.kind != number) continue;
            if (std::any_of(rule.tables.begin(), rule.tables.end(),
                            [&](std::string_view table) { return Has(table, id); }))
                return;
            Fault(where, "there is no " + base::EnumName(type.enumeration(), number) + " " + std::to_string(id));
        }
    }

    static bool IsMember(base::EnumValues values, int32_t number) {
        return std::any_of(values.begin(), values.end(),
                           [&](const base::EnumValue& one) { return one.value == number; });
    }

    // An id of 0 stands for no text and is accepted.
    void CheckText(int32_t id, const std::string& where) {
        if (id != 0 && !Has("Localization", id)) Fault(where, "there is no text " + std::to_string(id));
    }

    // The value itself names the enumeration it must belong to. An empty name means there is
    // nothing to compare, and an unknown enumeration is reported like an unknown member.
    void CheckValue(const ValueType& value, const std::string& where) {
        const std::string_view name = value.EnumType;
        if (name.empty()) return;
        const NamedValues* enumeration = FindEnum(name);
        if (!enumeration || !IsMember(enumeration->values, value.GetIntValue()))
            Fault(where, "there is no " + std::string(name) + " " + std::to_string(value.GetIntValue()));
    }

    // `place` is a table, a table column such as "TalentSet.TalentGroupID", or an enumeration.
    bool Has(std::string_view place, int32_t id) {
        // Must be asked before the next line, which creates the set. A place without any ids is
        // thereby also scanned only once.
        const bool isNew = !ids_.contains(place);
        std::unordered_set<int32_t>& ids = ids_[place];
        if (isNew) {
            // Without a dot this is the whole length, so the table's name is all of `place`. In
            // "TalentSet.TalentGroupID" the dot is at 9: the table is "TalentSet" and the column
            // is what follows.
            const size_t dot = std::min(place.find('.'), place.size());
            const size_t table = TableOf(place.substr(0, dot));
            if (table == AllTables().size()) {
                for (const base::EnumValue& member : FindEnum(place)->values)
                    ids.insert(static_cast<int32_t>(member.value));
            } else {
                const TableInfo& info = AllTables()[table];
                // The column after the dot has priority, then the first unique key, and "ID" for
                // tables without one.
                const std::string_view column = dot < place.size() ? place.substr(dot + 1)
                                                : info.isUnique    ? info.keys[0]
                                                                   : "ID";
                const base::FieldInfo* key = Field(info.record(), column);
                // The rows are only read here, without a nested call of Has, so the set is
                // complete before it is used.
                Walk(table, [&](const void* row, const std::string&) { ids.insert(Int(row, *key)); });
            }
        }
        return ids.contains(id);
    }

    // With `from`, the column must start at that value and rise by exactly 1. Without it, values
    // may repeat or jump, but not fall. With `per`, each value of that field has a sequence of its
    // own.
    void CheckOrder(const OrderRule& rule) {
        const size_t table = TableOf(rule.table);
        const base::TypeInfo& record = AllTables()[table].record();
        const base::FieldInfo* column = Field(record, rule.column);
        const base::FieldInfo* per = rule.per.empty() ? nullptr : Field(record, rule.per);
        std::map<int32_t, int32_t> last;
        Walk(table, [&](const void* row, const std::string& where) {
            const int32_t value = Int(row, *column);
            // Keeps the last value per group, so rows of different groups may alternate. Without
            // `per`, all rows share group 0.
            const auto [at, isFirst] = last.try_emplace(per ? Int(row, *per) : 0, value);
            // From 1, the values 1, 2, 4, 5 give one fault: 4, where 3 comes next. Without `from`,
            // the first row sets the start, and 3, 3, 2 gives a fault for 2, where 3 or more must
            // follow.
            const int32_t wanted = isFirst ? rule.from.value_or(value) : at->second + (rule.from ? 1 : 0);
            if (rule.from ? value != wanted : value < wanted)
                Fault(where, std::string(rule.column) + " is " + std::to_string(value) + ", where " +
                                 std::to_string(wanted) + (rule.from ? " comes next" : " or more must follow"));
            // Continues from the value found, not the one wanted, so that one gap doesn't make all
            // later rows faulty.
            at->second = value;
        });
    }

    // Reports only the first missing id, as a wrong bound could otherwise give a message for each
    // number. A range whose end is before its start is empty and passes.
    void CheckRange(const std::string& where, std::string_view table, int32_t first, int32_t last) {
        // The counter has 64 bits because a 32-bit one would overflow after the largest possible
        // `last`.
        for (int64_t id = first; id <= last; id++) {
            if (Has(table, static_cast<int32_t>(id))) continue;
            return Fault(where, "there is no " + std::string(table) + " " + std::to_string(id) + " between " +
                                    std::to_string(first) + " and " + std::to_string(last));
        }
    }
    void CheckFloors() {
        for (const ModeDefine& mode : config_.Mode)
            CheckRange("Mode ID " + std::to_string(mode.ID), "Floor", mode.FirstFloor, mode.LastFloor);
    }
    // Both ends of the range are included. Rows without a range, or with one that doesn't start
    // above 0, are skipped.
    void CheckBeatLines() {
        for (const GameplayBeatDefine& beat : config_.GameplayBeat)
            if (beat.LineID && beat.LineID->Min > 0)
                CheckRange("GameplayBeat ID " + std::to_string(beat.ID), "BeatLine", beat.LineID->Min,
                           beat.LineID->Max);
    }

    void CheckQuests() {
        for (const QuestDefine& quest : config_.Quest) {
            // One zero per condition: the expression is tried with the right number of results,
            // not with real ones.
            const std::vector<uint8_t> results(quest.Condition.size());
            if (!quest.LogicExpression.empty() && !EvaluateLogic(quest.LogicExpression, results))
                Fault("Quest ID " + std::to_string(quest.ID) + ".LogicExpression",
                      "\"" + std::string(quest.LogicExpression) + "\" makes no sense for " +
                          std::to_string(results.size()) + " conditions");
        }
    }

    // Constants that the game can't run without, such as bag sizes, energy, and lists whose last entry is used.
    void CheckGlobal() {
        // Without the table there is no record to read the constants from.
        if (!config_.Global) return Fault("Global", "the table is missing");
        constexpr std::string_view needed[] = {"BagUseSpace",
                                               "WeaponBagUseSpace",
                                               "SkillStoneBagUseSpace",
                                               "RetinueBagUseSpace",
                                               "CatchMonsterItemBagUseSpace",
                                               "EnergyBuyTokenNum",
                                               "EnergyAdvertisingRecoveryNumber",
                                               "FodderUseTime",
                                               "FodderUseFrequency",
                                               "FodderUseNum",
                                               "BulletCommentSpeed",
                                               "ForbidBuffDuration",
                                               "TempPVP1PStartPos",
                                               "TempPVP2PStartPos",
                                               "EnergyMax",
                                               "EnergyRecoveryTime",
                                               "HeroLvParamB",
                                               "WeaponLvParamB",
                                               "SkillStoneLvParamB",
                                               "EquipStaticBaseMinID",
                                               "ArchiveDataReadsMaxNum",
                                               "FriendsMaximum",
                                               "SingleExchangeCodeMax",
                                               "AfkRewardDurationMax",
                                               "BuffTurnNum",
                                               "InitialHeroID",
                                               "GhostHeroID",
                                               "FirstChallengeLevelID",
                                               "RoomEffectRoleID"};
        for (const std::string_view name : needed) {
            const base::FieldInfo& field = *Field(base::TypeOf<GlobalDefine>(), name);
            const void* value = field.In(config_.Global.Get());
            // A list needs at least one entry; anything else is read as a 32-bit integer and may
            // not be 0. Names added above must therefore belong to fields of these two types.
            if (field.type().kind == base::Kind::List ? field.type().count(value) == 0
                                                      : *static_cast<const int32_t*>(value) == 0)
                Fault("Global." + std::string(name), "it may not be empty");
        }
    }

    const Config& config_;
    std::vector<std::string> faults_;
    // The address of the type description is the key, so it is compared by identity, as in
    // CheckRecord.
    std::map<const base::TypeInfo*, std::vector<Column>> columns_;
    std::map<std::string_view, std::unordered_set<int32_t>> ids_; // by place; the keys point to the rules' texts
};

} // namespace

// Each call gets a new Checker, so that cached ids never come from another configuration.
std::vector<std::string> Check(const Config& config) {
    return Checker(config).Run();
}

} // namespace config
