/*
 * Wraps an SQLite connection and its prepared statements for comparison runs. A statement is used
 * in a cycle: bind the values from left to right, step, read the columns, reset. It has to be
 * destroyed before its database, which declaring it later ensures. A failed open, exec or prepare
 * prints SQLite's message and ends the program.
 */
#pragma once

#include "bench/db/herd.h"
#include "bench/ratio.h"

#include <cstdlib>
#include <sqlite3.h>

// The yardstick: a common database with the same dogs. It neither keeps a journal nor waits for the disk.
class CSqlite {
public:
    explicit CSqlite(const char *path) {
        std::remove(path);
        Check(sqlite3_open(path, &m_database));
        // A negative cache size counts in KiB, so this allows about 1 GB.
        Run("PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF; PRAGMA cache_size = -1000000");
    }
    ~CSqlite() { sqlite3_close(m_database); }
    CSqlite(const CSqlite &) = delete;
    CSqlite &operator=(const CSqlite &) = delete;

    void Run(const char *sql) { Check(sqlite3_exec(m_database, sql, nullptr, nullptr, nullptr)); }

    class CStatement {
    public:
        CStatement(CSqlite &database, const char *sql) {
            database.Check(sqlite3_prepare_v2(database.m_database, sql, -1, &m_statement, nullptr));
        }
        ~CStatement() { sqlite3_finalize(m_statement); }
        CStatement(const CStatement &) = delete;
        CStatement &operator=(const CStatement &) = delete;

        // SQLITE_STATIC makes SQLite keep the pointer without copying, so the text must stay
        // unchanged until the statement has been stepped and reset. Parameters count from 1, hence
        // the increment in front.
        CStatement &Bind(const CString &text) {
            sqlite3_bind_text(m_statement, ++m_bound, text, text.GetLength(), SQLITE_STATIC);
            return *this;
        }
        CStatement &Bind(int number) {
            sqlite3_bind_int(m_statement, ++m_bound, number);
            return *this;
        }
        bool Step() { return sqlite3_step(m_statement) == SQLITE_ROW; }
        // SQLite refuses new values for a statement that has been stepped and not reset. Its old
        // values remain, but the count starts again at the first parameter.
        void Reset() {
            sqlite3_reset(m_statement);
            m_bound = 0;
        }
        int GetInt(int column) { return sqlite3_column_int(m_statement, column); }
        // The pointer holds only until the next step or reset.
        const char *GetText(int column) { // empty for NULL
            const unsigned char *text = sqlite3_column_text(m_statement, column);
            return text ? reinterpret_cast<const char *>(text) : "";
        }
        // Every column as its type.
        void ReadRow() {
            for (int i = 0, count = sqlite3_column_count(m_statement); i < count; ++i)
                if (sqlite3_column_type(m_statement, i) == SQLITE_TEXT)
                    benchmark::DoNotOptimize(sqlite3_column_text(m_statement, i));
                else
                    benchmark::DoNotOptimize(sqlite3_column_int(m_statement, i));
        }

    private:
        sqlite3_stmt *m_statement = nullptr;
        int m_bound = 0;
    };

    void Insert(const std::vector<CHerdDog> &dogs) {
        Run("CREATE TABLE dogs (id INTEGER PRIMARY KEY, name TEXT, title TEXT, breed TEXT, variety TEXT, regno TEXT, "
            "tattoo TEXT, sex INTEGER, status INTEGER, born INTEGER, created INTEGER, created_at INTEGER, "
            "father INTEGER, mother INTEGER, breeder INTEGER, owner INTEGER); BEGIN");
        CStatement insert(*this, "INSERT INTO dogs VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)");
        // Year 1981, month 11, day 3 becomes 19811103, which sorts by date.
        const auto getDay = [](const CDate &date) { return date.m_year * 10000 + date.m_month * 100 + date.m_day; };
        int id = 0;
        // The id is the position in the herd, so father and mother can be joined to it.
        for (const CHerdDog &dog : dogs) {
            insert.Bind(id++).Bind(dog.name).Bind(dog.title).Bind(dog.breed).Bind(dog.variety);
            insert.Bind(dog.registrationNo).Bind(dog.tattoo).Bind(dog.isMale).Bind(dog.isEntire);
            insert.Bind(getDay(dog.born)).Bind(getDay(dog.created)).Bind(dog.createdAt.m_minutes);
            insert.Bind(dog.father).Bind(dog.mother).Bind(dog.breeder).Bind(dog.owner);
            insert.Step();
            insert.Reset();
        }
        Run("COMMIT");
    }

private:
    // For calls that succeed with SQLITE_OK; the row and done codes of a step would end the
    // program here.
    void Check(int result) {
        if (result == SQLITE_OK)
            return;
        fprintf(stderr, "%s\n", sqlite3_errmsg(m_database));
        std::abort();
    }
    sqlite3 *m_database = nullptr;
};
