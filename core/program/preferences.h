#pragma once

#include "core/terms/terms.h"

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

inline int g_nListFontHeight; // height of the font of lists, in pixels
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

inline int g_bCoalesceMultipleSpaces; // in typed fields and new names of an import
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

// Where a preference is edited. "Rarely Changed Options" belong to the page that opens them.
enum EPreferencePage {
    kUneditedPrefs,
    kLogoPrefs,
    kDatePrefs,
    kCurrencyPrefs,
    kUserInterfacePrefs,
    kMiscPrefs,
    kPdfPrefs
};

struct CPreference {
    // Its type is the kind; a colour is stored as the text of its number.
    using Variable = std::variant<int *, COLORREF *, CString *>;
    using Value = std::variant<int, COLORREF, CString>;

    EPreferencePage page;
    const char *name; // below the key "Preferences"
    Variable variable;
    Value initial;
    int least = 0, most = 0; // what the control of a number accepts; a stored value is taken as it is

    CPreference(EPreferencePage page, const char *name, int &variable, int initial, int least = 0, int most = 1)
        : page(page), name(name), variable(&variable), initial(initial), least(least), most(most) {
        variable = initial;
    }
    CPreference(EPreferencePage page, const char *name, COLORREF &variable, COLORREF initial)
        : page(page), name(name), variable(&variable), initial(initial) {
        variable = initial;
    }
    CPreference(EPreferencePage page, const char *name, CString &variable, const char *initial)
        : page(page), name(name), variable(&variable), initial(CString(initial)) {
        variable = initial;
    }
};

// What lies beside the program is named without its folder, or it would be lost when the program moves.
inline CPreference g_preferences[] = {
    {kLogoPrefs, "DefaultLogoPath", g_strDefaultLogoPath, "DemoLogo.mgf"},
    {kLogoPrefs, "DefaultLogoText", g_strDefaultLogoText,
     "This is where your logo will go. To change it, select {b+}Preferences...{b-} from the {b+}Configure{b-} menu"},
    {kLogoPrefs, "DefaultLogoIsPath", g_bDefaultLogoIsPath, FALSE},
    {kLogoPrefs, "DefaultLogoIsText", g_bDefaultLogoIsText, FALSE},

    {kDatePrefs, "DataEntryDateFormat", g_strDataEntryDateFormat, "dd/mm/yyyy"},
    {kDatePrefs, "ExportDateFormat", g_strExportDateFormat, "dd/mm/yyyy"},
    {kDatePrefs, "ImportTextDateFormat", g_strImportTextDateFormat, "dd/mm/yyyy"},
    {kDatePrefs, "OutputDateFormat", g_strOutputDateFormat, "(dd(/mm/yyyy"},

    {kCurrencyPrefs, "CurrencySymbol", g_strCurrencySymbol, "\xA3"},
    {kCurrencyPrefs, "CurrencyFractionalSymbol", g_strCurrencyFractionalSymbol, "."},
    {kCurrencyPrefs, "CurrencyGroupSymbol", g_strCurrencyGroupSymbol, ","},
    {kCurrencyPrefs, "CurrencyGroupDigitsCount", g_nCurrencyGroupDigitsCount, 3, 2, 5},
    {kCurrencyPrefs, "PositiveDataEntryCurrencyFormat", g_dataEntryCurrency.positive, "SX.Y"},
    {kCurrencyPrefs, "NegativeDataEntryCurrencyFormat", g_dataEntryCurrency.negative, "(SX.Y)"},
    {kCurrencyPrefs, "PositiveListCurrencyFormat", g_listCurrency.positive, "SX.Y"},
    {kCurrencyPrefs, "NegativeListCurrencyFormat", g_listCurrency.negative, "(SX.Y)"},
    {kCurrencyPrefs, "PositiveOutputCurrencyFormat", g_outputCurrency.positive, "SX.Y"},
    {kCurrencyPrefs, "NegativeOutputCurrencyFormat", g_outputCurrency.negative, "(SX.Y)"},
    {kCurrencyPrefs, "PositiveExportCurrencyFormat", g_exportCurrency.positive, "SX.Y"},
    {kCurrencyPrefs, "NegativeExportCurrencyFormat", g_exportCurrency.negative, "(SX.Y)"},
    {kCurrencyPrefs, "PositiveImportTextCurrencyFormat", g_importTextCurrency.positive, "SX.Y"},
    {kCurrencyPrefs, "NegativeImportTextCurrencyFormat", g_importTextCurrency.negative, "(SX.Y)"},

    {kUserInterfacePrefs, "AmericanEnglish", g_bAmericanEnglish, FALSE},
    {kUserInterfacePrefs, "MeasurementUnits", g_nMeasurementUnits, 0, 0, 3},
    {kUserInterfacePrefs, "ListFontPtSize", g_nListFontHeight, 14, 7, 50},
    {kUserInterfacePrefs, "EntColour", g_crEntColour, RGB(0, 0, 0)},
    {kUserInterfacePrefs, "EntBg", g_crEntBg, kAutomaticColour},
    {kUserInterfacePrefs, "EntBgAlternate", g_crEntBgAlternate, kAutomaticColour},
    {kUserInterfacePrefs, "EntBgSelected", g_crEntBgSelected, kAutomaticColour},
    {kUserInterfacePrefs, "AlternatingIndexBackgroundColours", g_bAlternatingIndexBackgroundColours, TRUE},
    {kUserInterfacePrefs, "ToolTipsEnabled", g_bToolTipsEnabled, TRUE},
    {kUserInterfacePrefs, "SoundEffects", g_bSoundEffects, FALSE},
    {kUserInterfacePrefs, "UseOverlappingAncestorEntry", g_bOverlappingAncestorEntry, FALSE},
    {kUserInterfacePrefs, "DefaultPrintTextColour", g_crDefaultPrintTextColour, RGB(0, 0, 0)},
    {kUserInterfacePrefs, "Use24HourClock", g_bUse24HourClock, FALSE},

    {kMiscPrefs, "MaxCacheSize", g_nMaxCacheSize, 0, 0, 250},
    {kMiscPrefs, "MaintainHistoryField", g_bMaintainHistoryField, FALSE},
    {kMiscPrefs, "InbreedingGens", g_nInbreedingGens, 10, 2, 20},
    {kMiscPrefs, "InbreedingPrecision", g_nInbreedingPrecision, 1, 1, 3},
    {kMiscPrefs, "DefaultMissingAs", g_strDefaultMissingAs, ""},
    {kMiscPrefs, "DefaultCountry", g_strDefaultCountry, ""},
    {kMiscPrefs, "BackupCount", g_nBackupCount, 2, 1, 9},
    {kMiscPrefs, "LoadLastFile", g_bLoadLastFile, TRUE},
    {kMiscPrefs, "AutoSaveMinutes", g_nAutoSaveMinutes, 0, 0, 60},
    {kMiscPrefs, "CoalesceMultipleSpaces", g_bCoalesceMultipleSpaces, TRUE},
    {kMiscPrefs, "AssumeBreederIsOwnerWhenAutoSettingBreeder", g_bAssumeBreederIsOwner, TRUE},
    {kMiscPrefs, "DefaultPictureFolder", g_strDefaultPictureFolder, ""},
    {kMiscPrefs, "UseAlternatePictureRendering", g_bAlternatePictureRendering, TRUE},

    {kPdfPrefs, "WinTolvexPath", g_strPdfUtilityPath, "tolvex"},
    {kPdfPrefs, "PdfIncludePath", g_strPdfIncludePath, "lib;fonts"},
    {kPdfPrefs, "PdfFontPath", g_strPdfFontPath, ""},
    {kPdfPrefs, "PdfCaching", g_bPdfCaching, TRUE},

    {kUneditedPrefs, "BackupDeviceDir", g_strBackupFolder, ""},
    {kUneditedPrefs, "RestoreDir", g_strRestoreFolder, ""},
    {kUneditedPrefs, "WarnWhenOverwritingBackups", g_bWarnWhenOverwritingBackups, TRUE},
};

// A default that depends on the country, the user's folders and the like; set before loading.
template <class T> void SetPreferenceDefault(T &variable, T initial) {
    for (CPreference &row : g_preferences)
        if (T **known = std::get_if<T *>(&row.variable); known && *known == &variable)
            row.initial = variable = initial;
}
// A value that is missing or unreadable becomes the default.
void LoadPreferences();
BOOL SavePreferences();
