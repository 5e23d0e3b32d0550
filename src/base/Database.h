// A SQLite database in one file.
//
//   Database mail(folder / "mail.db");
//   mail.Run("insert into mail values (?, ?)", id, text);           values are bound, never pasted into the statement
//   for (const auto& row : mail.Query("select id, text from mail where sender = ?", id)) Show(row.Int(0), row.Text(1));
//   mail.InTransaction([&] { ... });                                rolled back if it throws
//
// A failed operation throws IOException. Use an object from one thread at a time.
#pragma once

#include "base/Exceptions.h"

#include <concepts>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace base {

class Database {
public:
    // A bound parameter: a number, a text or bytes.
    class Bound {
    public:
        Bound(std::integral auto value) : value_(static_cast<int64_t>(value)) {}
        Bound(double value) : value_(value) {}
        Bound(std::string_view value) : value_(value) {}
        Bound(const std::string& value) : value_(std::string_view(value)) {}
        Bound(const char* value) : value_(std::string_view(value)) {}

    private:
        friend class Database;
        std::variant<int64_t, double, std::string_view> value_;
    };

    class Row {
    public:
        // A null column, or one of another type, reads as 0 or "".
        int64_t Int(size_t column) const;
        double Real(size_t column) const;
        const std::string& Text(size_t column) const;

    private:
        friend class Database;
        std::vector<std::variant<int64_t, double, std::string>> values_;
    };

    // Creates the file if it is missing; ":memory:" uses no file.
    explicit Database(const std::filesystem::path& file);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    // Renames a damaged file, so that a new one begins instead of failing at every start. The last damaged file is kept
    // for recovery.
    static void SetAsideIfDamaged(const std::filesystem::path& file);
    // Creates the file if it is missing, and lets only its owner read it. SQLite would make it readable for everybody.
    static void MakePrivate(const std::filesystem::path& file);
    // Checks the whole file and returns the first corruption found, or nullopt. A temporary failure, such as a lock,
    // throws.
    std::optional<std::string> FindDamage();

    template <class... Values>
    void Run(std::string_view statement, const Values&... values) {
        Carry(statement, {{Bound(values)...}});
    }
    template <class... Values>
    std::vector<Row> Query(std::string_view statement, const Values&... values) {
        return Carry(statement, {{Bound(values)...}});
    }
    // Binds one text to each of the statement's parameters.
    void RunWith(std::string_view statement, std::span<const std::string> texts) {
        Carry(statement, {texts.begin(), texts.end()});
    }
    void InTransaction(const std::function<void()>& work);

private:
    std::vector<Row> Carry(std::string_view statement, const std::vector<Bound>& values);
    sqlite3_stmt* Prepare(std::string_view statement);
    [[noreturn]] void Throw(std::string_view statement) const;

    sqlite3* handle_ = nullptr;
    std::map<std::string, sqlite3_stmt*, std::less<>> prepared_;
};

} // namespace base
