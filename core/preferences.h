#pragma once

#include "core/terms.h"

#include <climits>
#include <variant>

// The general preferences. Each is a variable here and a row below, which gives the variable its default when the
// program starts; loading and saving walk the table.

inline int g_nMeasurementUnits; // inches, millimetres, centimetres, points

inline int g_bUse24HourClock;
// How dates are typed, exported, read from text files and shown (fields/plain/date.h has the formats).
inline CString g_strDataEntryDateFormat, g_strExportDateFormat, g_strImportTextDateFormat, g_strOutputDateFormat;

inline CString g_strCurrencySymbol, g_strCurrencyFractionalSymbol, g_strCurrencyGroupSymbol;
inline int g_nCurrencyGroupDigitsCount;
// How money is typed, listed, printed, exported and read from text files (fields/plain/currency_text.h).
struct CCurrencyPatterns {
    CString positive, negative;
};
inline CCurrencyPatterns g_dataEntryCurrency, g_listCurrency, g_outputCurrency, g_exportCurrency, g_importTextCurrency;

inline int g_nMaxCacheSize;         // thousands of records that stay unpacked; 0: by the machine
inline int g_bMaintainHistoryField; // changes of a record add lines to its history
inline int g_nInbreedingGens, g_nInbreedingPrecision;
inline CString g_strDefaultMissingAs, g_strDefaultCountry; // of new records

inline int g_nListFontPtSize; // height of the font of lists, in pixels
// Colours of the rows of record lists.
inline COLORREF g_crEntColour, g_crEntBg, g_crEntBgAlternate, g_crEntBgSelected;
inline int g_bAlternatingIndexBackgroundColours;
inline int g_bToolTipsEnabled; // the hints of controls
inline int g_bSoundEffects;

inline int g_nBackupCount; // old databases that are kept
inline int g_bLoadLastFile;
inline int g_nAutoSaveMinutes; // 0: never
inline CString g_strBackupFolder, g_strRestoreFolder;
inline int g_bWarnWhenOverwritingBackups;

inline int g_bCoalesceMultipleSpaces; // in typed fields
inline int g_bAssumeBreederIsOwner;   // when a kennel name has told the breeder
inline int g_bOverlappingAncestorEntry;

inline CString g_strDefaultPictureFolder;
inline int g_bAlternatePictureRendering;
inline CString g_strDefaultLogoPath, g_strDefaultLogoText;
inline int g_bDefaultLogoIsPath, g_bDefaultLogoIsText;
inline COLORREF g_crDefaultPrintTextColour;
// The utility that renders pages of PDF files.
inline CString g_strPdfUtilityPath, g_strPdfIncludePath, g_strPdfFontPath;
inline int g_bPdfCaching;

struct CPreference {
    const char *name; // below the key "Preferences"
    // Its type is the kind; a colour is stored as the text of its number.
    std::variant<int *, COLORREF *, CString *> variable;
    std::variant<int, COLORREF, CString> initial;
    int least, most; // of a number; what is stored beyond is brought to the nearer end

    CPreference(const char *name, int &variable, int initial, int least = INT_MIN, int most = INT_MAX)
        : name(name), variable(&variable), initial(initial), least(least), most(most) {
        variable = initial;
    }
    CPreference(const char *name, COLORREF &variable, COLORREF initial)
        : name(name), variable(&variable), initial(initial), least(0), most(0) {
        variable = initial;
    }
    CPreference(const char *name, CString &variable, const char *initial)
        : name(name), variable(&variable), initial(CString(initial)), least(0), most(0) {
        variable = initial;
    }
};

inline CPreference g_preferences[] = {
    {"AmericanEnglish", g_bAmericanEnglish, FALSE},
    {"MeasurementUnits", g_nMeasurementUnits, 0, 0, 3},

    {"MaxCacheSize", g_nMaxCacheSize, 0, 0, 250},
    {"MaintainHistoryField", g_bMaintainHistoryField, FALSE},
    {"InbreedingGens", g_nInbreedingGens, 10, 2, 20},
    {"InbreedingPrecision", g_nInbreedingPrecision, 1, 1, 3},
    {"DefaultMissingAs", g_strDefaultMissingAs, ""},
    {"DefaultCountry", g_strDefaultCountry, ""},

    {"ListFontPtSize", g_nListFontPtSize, 14, 7, 50},
    {"EntColour", g_crEntColour, RGB(0, 0, 0)},
    {"EntBg", g_crEntBg, kAutomaticColour},
    {"EntBgAlternate", g_crEntBgAlternate, kAutomaticColour},
    {"EntBgSelected", g_crEntBgSelected, kAutomaticColour},
    {"AlternatingIndexBackgroundColours", g_bAlternatingIndexBackgroundColours, TRUE},
    {"ToolTipsEnabled", g_bToolTipsEnabled, TRUE},
    {"SoundEffects", g_bSoundEffects, FALSE},

    {"BackupCount", g_nBackupCount, 2, 0, 9},
    {"LoadLastFile", g_bLoadLastFile, TRUE},
    {"AutoSaveMinutes", g_nAutoSaveMinutes, 0, 0, 60},
    {"BackupDeviceDir", g_strBackupFolder, ""},
    {"RestoreDir", g_strRestoreFolder, ""},
    {"WarnWhenOverwritingBackups", g_bWarnWhenOverwritingBackups, TRUE},

    {"CoalesceMultipleSpaces", g_bCoalesceMultipleSpaces, TRUE},
    {"AssumeBreederIsOwnerWhenAutoSettingBreeder", g_bAssumeBreederIsOwner, TRUE},
    {"UseOverlappingAncestorEntry", g_bOverlappingAncestorEntry, FALSE},

    {"DefaultPictureFolder", g_strDefaultPictureFolder, ""},
    {"UseAlternatePictureRendering", g_bAlternatePictureRendering, TRUE},
    {"DefaultLogoPath", g_strDefaultLogoPath, ""},
    {"DefaultLogoText", g_strDefaultLogoText,
     "This is where your logo will go. To change it, select {b+}Preferences...{b-} from the {b+}Configure{b-} menu"},
    {"DefaultLogoIsPath", g_bDefaultLogoIsPath, FALSE},
    {"DefaultLogoIsText", g_bDefaultLogoIsText, FALSE},
    {"DefaultPrintTextColour", g_crDefaultPrintTextColour, RGB(0, 0, 0)},
    {"WinTolvexPath", g_strPdfUtilityPath, ""},
    {"PdfIncludePath", g_strPdfIncludePath, ""},
    {"PdfFontPath", g_strPdfFontPath, ""},
    {"PdfCaching", g_bPdfCaching, TRUE},

    {"Use24HourClock", g_bUse24HourClock, FALSE},
    {"DataEntryDateFormat", g_strDataEntryDateFormat, "dd/mm/yyyy"},
    {"ExportDateFormat", g_strExportDateFormat, "dd/mm/yyyy"},
    {"ImportTextDateFormat", g_strImportTextDateFormat, "dd/mm/yyyy"},
    {"OutputDateFormat", g_strOutputDateFormat, "(dd(/mm/yyyy"},

    {"CurrencySymbol", g_strCurrencySymbol, "\xA3"},
    {"CurrencyFractionalSymbol", g_strCurrencyFractionalSymbol, "."},
    {"CurrencyGroupSymbol", g_strCurrencyGroupSymbol, ","},
    {"CurrencyGroupDigitsCount", g_nCurrencyGroupDigitsCount, 3},
    {"PositiveDataEntryCurrencyFormat", g_dataEntryCurrency.positive, "SX.Y"},
    {"NegativeDataEntryCurrencyFormat", g_dataEntryCurrency.negative, "(SX.Y)"},
    {"PositiveListCurrencyFormat", g_listCurrency.positive, "SX.Y"},
    {"NegativeListCurrencyFormat", g_listCurrency.negative, "(SX.Y)"},
    {"PositiveOutputCurrencyFormat", g_outputCurrency.positive, "SX.Y"},
    {"NegativeOutputCurrencyFormat", g_outputCurrency.negative, "(SX.Y)"},
    {"PositiveExportCurrencyFormat", g_exportCurrency.positive, "SX.Y"},
    {"NegativeExportCurrencyFormat", g_exportCurrency.negative, "(SX.Y)"},
    {"PositiveImportTextCurrencyFormat", g_importTextCurrency.positive, "SX.Y"},
    {"NegativeImportTextCurrencyFormat", g_importTextCurrency.negative, "(SX.Y)"},
};

// A default that depends on the country, the program's folder and the like; set before loading.
template <class T> void SetPreferenceDefault(T &variable, T initial) {
    for (CPreference &row : g_preferences)
        if (T **known = std::get_if<T *>(&row.variable); known && *known == &variable)
            row.initial = variable = initial;
}
// A value that is missing or unreadable becomes the default.
void LoadPreferences();
BOOL SavePreferences();
