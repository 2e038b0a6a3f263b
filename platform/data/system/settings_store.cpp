// The settings file, settings.txt, in UTF-8:
//
//     [Search\Recent]          a key; every value up to the next one belongs to it
//     First="Rex \x22II\x22"   a text
//     Count=2                  a number of 32 bits
//
// \xNN is a byte: one without a letter, a quote, in keys and names also "=", "[" and "]". Any other "\" is itself.
#include "platform/data/system/settings_store.h"

#include "platform/data/base/code_page.h"
#include "platform/data/files/file.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QStandardPaths>

#include <charconv>
#include <functional>
#include <map>
#include <sys/stat.h>
#include <unistd.h>
#include <variant>
#include <vector>

namespace {

// The name is kept as it was last written, for the file; lookups go by the small letters in
// CKey::values. The content also fixes the type: a number can't be read as a text, nor the other
// way round.
struct CValue {
    CString name;
    std::variant<CString, DWORD> content;
};
struct CKey {
    CString path;
    std::map<CString, CValue> values; // by name in small letters
};
using CKeys = std::map<CString, CKey>; // by path in small letters

CString Fold(CString name) {
    name.MakeLower();
    return name;
}

// Makes "\Search\Recent\" and "search\recent" the same key.
CString FoldKey(CString path) {
    path.TrimLeft("\\");
    path.TrimRight("\\");
    return Fold(path);
}

// Both have to be folded already. The added "\" keeps "searches" from counting as a part of
// "search"; an empty parent contains every key.
bool IsAtOrBelow(const CString &key, const CString &parent) {
    return parent.IsEmpty() || key == parent || key.View().starts_with((parent + '\\').View());
}

CKey &TouchKey(CKeys &keys, const CString &path) {
    CKey &key = keys[FoldKey(path)];
    // Only a new key takes the path, so the first spelling stays in the file, whatever later calls
    // use.
    if (key.path.IsEmpty())
        key.path = path;
    return key;
}

void SetValue(CKey &key, const CString &name, std::variant<CString, DWORD> content) {
    key.values[Fold(name)] = {name, std::move(content)};
}

// In a name "=" would end it too early, and brackets could make the line look like a key. In a
// text only the quote matters, since ReadValue takes the rest of the line as it is.
constexpr char kInNames[] = "\"=[]";
constexpr char kInTexts[] = "\"";

std::string Escape(const CString &text, std::string_view special) {
    std::string escaped;
    for (int i = 0; i < text.GetLength(); ++i) {
        const char32_t letter = CharToUnicode(text[i]);
        // Control characters go out as codes, line ends among them, so a value can't spill over
        // into the next line.
        const bool hasLetter = letter >= 0x20 && (letter < 0x7F || letter >= 0xA0);
        // A text that holds \x41 itself is written as \x5Cx41; left alone, it would come back as
        // "A".
        const bool looksEscaped = text[i] == '\\' && text[i + 1] == 'x';
        if (hasLetter && !looksEscaped && special.find(text[i]) == std::string_view::npos) {
            escaped += text[i];
            continue;
        }
        CString code;
        code.Format("\\x%02X", BYTE(text[i]));
        escaped += code.View();
    }
    return escaped;
}

CString Unescape(std::string_view escaped) {
    std::string text;
    while (!escaped.empty()) {
        BYTE byte = 0;
        const char *const digits = escaped.data() + 2;
        // The length is checked before the digits are looked at, and both must be digits: \x4g
        // stays as it stands, character by character.
        const bool isByte = escaped.size() >= 4 && escaped.starts_with("\\x") &&
                            std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2;
        text += isByte ? char(byte) : escaped[0];
        escaped.remove_prefix(isByte ? 4 : 1);
    }
    return CString(std::move(text));
}

void ReadValue(std::string_view name, std::string_view value, CKey &key) {
    DWORD number = 0;
    const char *const end = value.data() + value.size();
    // The first quote after the opening one must be the last character, so "a"b" is dropped. The
    // size has to be tested first: for an empty value find gives npos, and size() - 1 wraps to the
    // same number.
    if (value.size() >= 2 && value.find('"', 1) == value.size() - 1 && value[0] == '"')
        SetValue(key, Unescape(name), Unescape(value.substr(1, value.size() - 2)));
    else if (const auto read = std::from_chars(value.data(), end, number); read.ec == std::errc() && read.ptr == end)
        SetValue(key, Unescape(name), number);
}

CKeys ParseSettings(std::string_view utf8) {
    CKeys keys;
    CString path;
    while (!utf8.empty()) {
        const std::size_t length = std::min(utf8.find('\n'), utf8.size());
        CString text;
        const BOOL readable = TextFromUnicode(QString::fromUtf8(utf8.data(), qsizetype(length)), text);
        // The last line may lack its line end; length + 1 would then reach beyond the text, which
        // remove_prefix doesn't allow.
        utf8.remove_prefix(std::min(length + 1, utf8.size()));
        text.TrimRight("\r");
        const std::string_view line = text.View();
        // Escape writes "=" in names and paths as a code, so the first one here separates name and
        // value, and a line with one is no key.
        const std::size_t equal = line.find('=');
        if (equal != std::string_view::npos) {
            if (readable)
                ReadValue(line.substr(0, equal), line.substr(equal + 1), TouchKey(keys, path));
        } else if (line.starts_with('[') || line.ends_with(']')) { // even when damaged, it ends the key before it
            text.TrimLeft("[");
            text.TrimRight("]");
            path = Unescape(text.View());
            // Entered even if no value follows, so a key made by CreateKey alone outlives the
            // program.
            TouchKey(keys, path);
        }
    }
    return keys;
}

std::string WriteSettings(const CKeys &keys) {
    std::string text;
    for (const auto &[folded, key] : keys) {
        text += '[' + Escape(key.path, kInNames) + "]\n";
        for (const auto &[foldedName, value] : key.values) {
            text += Escape(value.name, kInNames) + '=';
            if (const DWORD *number = std::get_if<DWORD>(&value.content))
                text += std::to_string(*number);
            else
                text += '"' + Escape(std::get<CString>(value.content), kInTexts) + '"';
            text += '\n';
        }
    }
    return TextToUtf8(text);
}

CString DefaultFolder() {
    const QString folder = QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation);
    return PathFromDisk(QFile::encodeName(folder).toStdString()) + "/stirpex-for-dogs";
}

} // namespace

// The state behind the store. keys is what the program sees: reads come from it, and Change alters
// it at once. The same change also waits in changes until Save, where SaveChanges reads the file
// afresh, repeats the waiting changes on it and puts the result in place of the old file.
struct CSettingsStore::Content {
    CString folder = DefaultFolder();
    CKeys keys;
    // Done again on what the file holds when it is saved.
    std::vector<std::function<void(CKeys &)>> changes;
    // Set by a failed Save. Until the next Save or Load it makes CanWrite, and so each write,
    // answer FALSE, though the values are still taken over in memory.
    bool saveFailed = false;

    CString FilePath() const { return folder + "/settings.txt"; }

    // Throws when there is a file that cannot be read, for writing it anew would lose what it holds.
    CKeys ReadFile() const {
        CFile file;
        CFileException error;
        if (!file.Open(FilePath(), CFile::modeRead, &error)) {
            if (error.m_cause == CFileException::fileNotFound)
                return {};
            throw error;
        }
        std::string text(std::size_t(file.GetLength()), '\0');
        // Cut to what was really read, should the file have become shorter since its length was
        // asked.
        text.resize(file.Read(text.data(), UINT(text.size())));
        return ParseSettings(text);
    }

    void Load() {
        changes.clear();
        saveFailed = false;
        try {
            keys = ReadFile();
        } catch (const CFileException &) {
            // The program then runs with empty settings. The file is not lost by that: SaveChanges
            // reads it again and gets the exception before it replaces anything.
            keys.clear();
        }
    }

    void SaveChanges() {
        const CString newPath = FilePath() + ".new";
        CFile file(newPath, CFile::modeCreate | CFile::modeWrite | CFile::shareExclusive);
        // Not keys, which date from the last Load or save: what another running copy has saved
        // since then survives, except where a change made here touches it.
        CKeys merged = ReadFile();
        for (const CString &path : {newPath, FilePath()}) // the new file takes over the rights of the old one
            chmod(PathToDisk(path.View()).c_str(), 0600);
        for (const auto &change : changes)
            change(merged);
        const std::string text = WriteSettings(merged);
        file.Write(text.data(), UINT(text.size()));
        // The content must be on the disk before the new file takes the old name, or a power
        // failure could leave an incomplete file under it.
        file.SyncToDisk();
        CFile::Replace(newPath, FilePath());
        // Reached only when the file has been replaced. An exception further up leaves keys and
        // changes alone, so the next Save tries the same again.
        keys = std::move(merged);
        changes.clear();
    }

    // Its name on the disk, with an end that leads nowhere when a file stands in its place.
    std::string MakeFolder() const {
        const std::string name = PathToDisk(folder.View());
        // The folders above it are made with the usual rights, and only the last one is closed to
        // other users. A folder that exists keeps its rights.
        if (access(name.c_str(), F_OK) != 0 && QDir().mkpath(QFileInfo(QFile::decodeName(name.c_str())).absolutePath()))
            mkdir(name.c_str(), 0700);
        return name + "/.";
    }

    bool CanWrite() const { return !saveFailed && access(MakeFolder().c_str(), W_OK) == 0; }

    BOOL Change(std::function<void(CKeys &)> change) {
        change(keys);
        changes.push_back(std::move(change));
        return CanWrite();
    }

    template <class T> BOOL Read(const CString &path, const CString &name, T &variable) const {
        const auto key = keys.find(FoldKey(path));
        if (key == keys.end())
            return FALSE;
        const auto value = key->second.values.find(Fold(name));
        // get_if gives null when the value is of the other type; the caller's variable then keeps
        // what it had, as it does for a missing value.
        const T *content = value == key->second.values.end() ? nullptr : std::get_if<T>(&value->second.content);
        if (content)
            variable = *content;
        return content != nullptr;
    }

    template <class T> BOOL Write(const CString &path, const CString &name, const T &content) {
        T old{};
        // Writing the value already held records no change, so Save will not put it over a newer
        // one from another copy.
        if (Read(path, name, old) && old == content)
            return CanWrite();
        // Everything is captured by copy, because the change runs a second time in SaveChanges,
        // long after the arguments are gone.
        return Change([=](CKeys &all) { SetValue(TouchKey(all, path), name, content); });
    }
};

CSettingsStore::CSettingsStore() : m_content(std::make_unique<Content>()) { m_content->Load(); }
CSettingsStore::~CSettingsStore() = default;

CSettingsStore &CSettingsStore::Get() {
    static CSettingsStore store;
    return store;
}

bool CSettingsStore::HasKey(const CString &key) {
    const CString folded = FoldKey(key);
    for (const auto &[path, content] : m_content->keys)
        if (IsAtOrBelow(path, folded))
            return true;
    return false;
}

BOOL CSettingsStore::CreateKey(const CString &key) {
    if (m_content->keys.contains(FoldKey(key)))
        return m_content->CanWrite();
    return m_content->Change([=](CKeys &all) { TouchKey(all, key); });
}

BOOL CSettingsStore::ReadText(const CString &key, const CString &name, CString &text) {
    return m_content->Read(key, name, text);
}
BOOL CSettingsStore::ReadNumber(const CString &key, const CString &name, DWORD &number) {
    return m_content->Read(key, name, number);
}
BOOL CSettingsStore::WriteText(const CString &key, const CString &name, const CString &text) {
    return m_content->Write(key, name, text);
}
BOOL CSettingsStore::WriteNumber(const CString &key, const CString &name, DWORD number) {
    return m_content->Write(key, name, number);
}

BOOL CSettingsStore::DeleteValue(const CString &key, const CString &name) {
    const auto held = m_content->keys.find(FoldKey(key));
    if (held == m_content->keys.end() || !held->second.values.contains(Fold(name)))
        return m_content->CanWrite();
    return m_content->Change([folded = FoldKey(key), name = Fold(name)](CKeys &all) {
        // Looked up again, since at saving this runs on the keys of the file, where another copy
        // may have removed the key.
        if (const auto found = all.find(folded); found != all.end())
            found->second.values.erase(name);
    });
}

BOOL CSettingsStore::Save() {
    if (m_content->changes.empty())
        return TRUE;
    // Cleared first, for CanWrite would otherwise refuse because of the last failure without
    // trying the folder again.
    m_content->saveFailed = false;
    try {
        m_content->saveFailed = !m_content->CanWrite();
        if (!m_content->saveFailed)
            m_content->SaveChanges();
    } catch (const CFileException &) {
        m_content->saveFailed = true;
    }
    return !m_content->saveFailed;
}

void CSettingsStore::SetFolder(const CString &folder) {
    m_content->folder = folder.IsEmpty() ? DefaultFolder() : folder;
    // Changes that were not saved are dropped here, so Save has to come before a change of folder.
    m_content->Load();
}

CString CSettingsStore::GetFilePath() { return m_content->FilePath(); }

CString CSettingsStore::MakePrivateFolder() {
    // Unlike MakeFolder alone, this also closes a folder that was there before to other users; an
    // empty result means that it failed.
    return chmod(m_content->MakeFolder().c_str(), 0700) == 0 ? m_content->folder : CString();
}
