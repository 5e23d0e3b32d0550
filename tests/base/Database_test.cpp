/*
 * Runs SQL on a database in memory to show that bound values come back unchanged, that errors
 * throw, and that a transaction whose function throws leaves nothing behind.
 */
#include "base/Database.h"

#include <gtest/gtest.h>

namespace base {

namespace {

TEST(Database, BindsValuesAndUndoesWhatFails) {
    Database db(":memory:");
    db.Run("create table mail (id integer primary key, text text, weight real)");
    // The length is given because the text contains a zero byte, where a plain literal would end.
    const std::string text("'); drop table mail; --\0\xE4\xB8\xAD", 27);
    db.Run("insert into mail values (?, ?, ?)", 7, text, 1.5);
    EXPECT_THROW(db.Run("insert into mail values (?, ?, ?)", 7, "again", 1), IOException);
    EXPECT_THROW(db.InTransaction([&] {
        db.Run("insert into mail values (8, 'x', 0)");
        throw FormatException("no");
    }),
                 FormatException);
    db.InTransaction([&] { db.Run("insert into mail (id) values (?)", int64_t{1} << 60); });

    // Row 8 was undone, so two rows remain; the second has no text, which reads as "".
    const auto rows = db.Query("select id, text, weight from mail order by id");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0].Text(1), text);
    EXPECT_EQ(rows[0].Real(2), 1.5);
    EXPECT_EQ(rows[1].Int(0), int64_t{1} << 60);
    EXPECT_EQ(rows[1].Text(1), "");
    EXPECT_THROW(db.Query("select nothing"), IOException);
    EXPECT_THROW(Database("/nowhere/at/all.db"), IOException);
}

} // namespace

} // namespace base
