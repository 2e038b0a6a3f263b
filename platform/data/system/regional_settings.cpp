/*
 * Answers questions about the region, each named by a key, from a QLocale. AnswerRegionalSetting
 * finds the row of the key in kAnswers, calls its function and converts the resulting QString to
 * the code page. The codes for the place of the currency sign are found by formatting a sample
 * amount, reducing it to a shape and looking that up in a table. Paper and currency shapes may
 * follow variables of the environment instead of the locale passed in.
 */
#include "platform/data/system/regional_settings.h"

#include "platform/data/base/code_page.h"

#include <QLocale>

#include <algorithm>
#include <cstring>

namespace {

struct CTerritoryCode {
    QLocale::Territory territory;
    int code;
};
// These agree with the international dialling codes, except for Canada, which shares 1 with the
// United States there and has 2 here. CodeOf gives 0 for a territory that is not listed.
constexpr CTerritoryCode kTerritoryCodes[] = {
    {QLocale::UnitedStates, 1}, {QLocale::Canada, 2},       {QLocale::Russia, 7},         {QLocale::SouthAfrica, 27},
    {QLocale::Greece, 30},      {QLocale::Netherlands, 31}, {QLocale::Belgium, 32},       {QLocale::France, 33},
    {QLocale::Spain, 34},       {QLocale::Hungary, 36},     {QLocale::Italy, 39},         {QLocale::Romania, 40},
    {QLocale::Switzerland, 41}, {QLocale::Austria, 43},     {QLocale::UnitedKingdom, 44}, {QLocale::Denmark, 45},
    {QLocale::Sweden, 46},      {QLocale::Norway, 47},      {QLocale::Poland, 48},        {QLocale::Germany, 49},
    {QLocale::Mexico, 52},      {QLocale::Australia, 61},   {QLocale::NewZealand, 64},    {QLocale::Japan, 81},
    {QLocale::Turkey, 90},      {QLocale::Portugal, 351},   {QLocale::Luxembourg, 352},   {QLocale::Ireland, 353},
    {QLocale::Malta, 356},      {QLocale::Finland, 358},    {QLocale::Slovenia, 386},     {QLocale::Macedonia, 389},
    {QLocale::Czechia, 420},    {QLocale::Slovakia, 421},   {QLocale::Israel, 972},
};

// S the currency sign, X.Y the amount; the place in the table is the code.
constexpr std::string_view kPositiveShapes[] = {"SX.Y", "X.YS", "S X.Y", "X.Y"};
// The order must not change, since the index is the answer: "(SX.Y)" is 0, "-X.Y S" is 8.
constexpr std::string_view kNegativeShapes[] = {"(SX.Y)", "-SX.Y", "S-X.Y",  "SX.Y-",  "(X.YS)", "-X.YS",
                                                "X.Y-S",  "X.YS-", "-X.Y S", "-S X.Y", "S X.Y-"};

// Makes the text comparable with the tables above: blanks of any kind, such as the one that
// doesn't break, become a plain one, and the typographic minus U+2212 becomes "-".
QString WithPlainSigns(const QString &text) {
    QString plain;
    for (QChar character : text) {
        if (character.isSpace())
            plain += ' ';
        else if (character == QChar(0x2212))
            plain += '-';
        else if (character.category() != QChar::Other_Format) // marks of the writing direction
            plain += character;
    }
    return plain;
}

// The desktop has settings of its own for paper and for the place of the currency sign, which Qt doesn't ask for.
QLocale LocaleFor(const char *subject, const QLocale &locale) {
    const QByteArray chosen = qgetenv(subject);
    // A filled LC_ALL outranks the variables for single subjects, so then the given locale stands;
    // an empty variable counts as not set.
    return chosen.isEmpty() || !qEnvironmentVariableIsEmpty("LC_ALL") ? locale : QLocale(QString::fromLatin1(chosen));
}

// Under a German locale -1.5 gives "-1,50 €"; the sign becomes S, everything from the first digit
// to the last becomes X.Y, and the result is "-X.Y S".
std::string ShapeOf(const QLocale &general, double amount) {
    const QLocale locale = LocaleFor("LC_MONETARY", general);
    QString text = locale.toCurrencyString(amount);
    // An empty sign must be skipped, as it would match everywhere and scatter S through the text.
    if (const QString sign = locale.currencySymbol(); !sign.isEmpty())
        text.replace(sign, "S");
    const auto isDigit = [](QChar character) { return character.isDigit(); };
    const auto first = std::find_if(text.cbegin(), text.cend(), isDigit) - text.cbegin();
    // The base of the reverse iterator lies just behind the last digit, so last - first is the
    // length to replace. Without a digit first is not below last, and the text stays as it is.
    const auto last = std::find_if(text.crbegin(), text.crend(), isDigit).base() - text.cbegin();
    if (first < last)
        text.replace(first, last - first, "X.Y");
    return WithPlainSigns(text).trimmed().toStdString();
}

template <std::size_t Count> int FindShape(const std::string_view (&shapes)[Count], std::string shape) {
    const auto withoutBlanks = [](std::string_view text) {
        std::string result(text);
        std::erase(result, ' ');
        return result;
    };
    // The exact search has to come first: "-S X.Y" is 9, but without blanks it would already match
    // "-SX.Y" at 1.
    if (const auto exact = std::ranges::find(shapes, shape); exact != std::end(shapes))
        return int(exact - shapes);
    // Blanks are ignored only now, so "S -X.Y" still finds "S-X.Y", which is 2. A shape that is in
    // neither search gives 0.
    const auto similar = std::ranges::find(shapes, withoutBlanks(shape), withoutBlanks);
    return similar != std::end(shapes) ? int(similar - shapes) : 0;
}

int CodeOf(QLocale::Territory territory) {
    const auto found = std::ranges::find(kTerritoryCodes, territory, &CTerritoryCode::territory);
    return found != std::end(kTerritoryCodes) ? found->code : 0;
}

QString LanguageOf(const QLocale &locale) {
    if (locale.language() != QLocale::English)
        return "ENG";
    return locale.territory() == QLocale::UnitedStates ? "ENU" : locale.territory() == QLocale::Canada ? "ENC" : "ENG";
}

int DateOrderOf(const QLocale &locale) {
    for (QChar character : locale.dateFormat(QLocale::ShortFormat))
        if (const qsizetype order = QStringLiteral("Mdy").indexOf(character); order >= 0)
            return int(order);
    return 1;
}

bool FitsCodePage(const QString &text) {
    CString bytes;
    // Converted there and back, for only an identical text shows that no character was replaced on
    // the way.
    return TextFromUnicode(text, bytes) && TextToUnicode(bytes.View()) == text;
}

QString CurrencySignOf(const QLocale &locale) {
    const QString sign = WithPlainSigns(locale.currencySymbol());
    // A sign that the code page lacks gives way to the ISO code, three plain letters such as JPY.
    return FitsCodePage(sign) ? sign : locale.currencySymbol(QLocale::CurrencyIsoCode);
}

QString PaperSizeOf(const QLocale &locale) {
    const QLocale::Territory territory = LocaleFor("LC_PAPER", locale).territory();
    return territory == QLocale::UnitedStates || territory == QLocale::Canada ? "1" : "9"; // Letter or A4
}

// The lambdas capture nothing, so they fit into a plain function pointer. A new key needs no more
// than a row here.
constexpr struct {
    const char *key;
    QString (*answer)(const QLocale &locale);
} kAnswers[] = {
    {"sLanguage", LanguageOf},
    {"iCountry", [](const QLocale &locale) { return QString::number(CodeOf(locale.territory())); }},
    {"sCountry",
     [](const QLocale &locale) {
         return locale.territory() == QLocale::AnyTerritory ? QString()
                                                            : QLocale::territoryToString(locale.territory());
     }},
    {"iPaperSize", PaperSizeOf},
    {"iDate", [](const QLocale &locale) { return QString::number(DateOrderOf(locale)); }},
    {"sCurrency", CurrencySignOf},
    {"sDecimal", [](const QLocale &locale) { return WithPlainSigns(locale.decimalPoint()); }},
    {"sThousand", [](const QLocale &locale) { return WithPlainSigns(locale.groupSeparator()); }},
    {"iCurrency",
     [](const QLocale &locale) { return QString::number(FindShape(kPositiveShapes, ShapeOf(locale, 1.5))); }},
    {"iNegCurr",
     [](const QLocale &locale) { return QString::number(FindShape(kNegativeShapes, ShapeOf(locale, -1.5))); }},
};

} // namespace

BOOL AnswerRegionalSetting(const QLocale &locale, const char *key, CString &answer) {
    // The C locale stands for no region, so the caller is told that there is no answer rather than
    // given invented ones.
    if (locale.language() == QLocale::C)
        return FALSE;
    for (const auto &row : kAnswers)
        if (std::strcmp(row.key, key) == 0)
            return TextFromUnicode(row.answer(locale), answer);
    return FALSE;
}
