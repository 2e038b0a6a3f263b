/*
 * Gives names to the numbers that tell the program's commands apart, in unnamed enums that put the
 * names straight into one namespace. So a name can occur only once, whichever menu it belongs to,
 * while the compiler accepts one number under two names. The order follows the menus and not the
 * numbers, so a free number is found only by looking through the whole list. Each number lies
 * between 32768 and 65535: it fits an unsigned 16-bit value, but a signed one would turn 33004
 * into -32532.
 */
#pragma once

// Every command of the menus, keys and toolbar, by menu. Resource files hold the numbers. What the window layer handles
// itself (New, Open, Save, Exit, Help) is in platform/window/frames/win_app.h.

#include "platform/data/base/types.h"

namespace command {

// --- Database
enum : UINT {
    ImportDatabase = 33278,
    ImportAnimalsText = 33279,
    ImportContactsText = 33281,
    ImportXml = 35337,
    ImportGedcom = 35331,
    ImportAnimAllHumans = 35292,
    ImportAnimAllAnimals = 35291,
    ImportCompuped = 35293,
    ImportKcbsDatabase = 35330,
    ImportKcbsMerge = 35332,
    ExportText = 33277,
    ExportXml = 35336,
    ExportDisplayedForm = 33156,
    Backup = 33136,
    Restore = 33140,
    TestBackup = 33141,
    RepairDatabase = 33283,
    DetectInconsistencies = 35287,
    ClearHistoryFields = 33284,
    DatabaseProperties = 33138,
    BreedersAndOwners = 35333,
    RecentEmails = 33205,
    // One above its partner, as are RecentWebSitesMenu, GoBackMenu and GoForwardMenu.
    RecentEmailsMenu = 33206,
    RecentWebSites = 33207,
    RecentWebSitesMenu = 33208,
};

// --- Database > Import > Configuration Data
enum : UINT {
    // Each number of this group is 51 below its counterpart under Reset Configuration Data: 33004
    // goes with 33055, and 33053 with 33104. A new entry keeps the step only if both numbers are
    // free.
    ImportAllConfiguration = 33004,
    ImportExportLayouts = 33005,
    ImportImportLayouts = 33006,
    ImportAllTemplates = 33007,
    ImportTemplates = 33008,
    ImportAllForms = 33011,
    ImportForms = 33012,
    ImportAnimalExportLayouts = 33016,
    ImportAnimalImportLayouts = 33017,
    ImportAllAnimalTemplates = 33018,
    ImportAnimalTemplates = 33019,
    ImportAllAnimalForms = 33023,
    ImportAnimalForms = 33024,
    ImportContactTitles = 33038,
    // From here to ImportContactForms the numbers are 23 above those for animals: 33016 and 33039,
    // 33024 and 33047.
    ImportContactExportLayouts = 33039,
    ImportContactImportLayouts = 33040,
    ImportAllContactTemplates = 33041,
    ImportContactTemplates = 33042,
    ImportAllContactForms = 33046,
    ImportContactForms = 33047,
    ImportPrinterPaperConfigs = 33052,
    ImportTextStyles = 33053,
};

// --- The menu of the listed record kind
enum : UINT {
    AddRecord = 33211,
    // The quick forms of duplicate, add and update are 34464 to 34466, and the advanced ones
    // follow in the same order, each 3 higher.
    AddRecordQuick = 34465,
    AddRecordAdvanced = 34468,
    DuplicateRecord = 33210,
    DuplicateRecordQuick = 34464,
    DuplicateRecordAdvanced = 34467,
    UpdateRecord = 33229,
    UpdateRecordQuick = 34466,
    UpdateRecordAdvanced = 34469,
    UpdateNotes = 34462,
    UpdateUserFields = 34463,
    DeleteRecord = 33215,
    DeleteRecords = 33216,
    Find = 33222,
    FindNext = 33217,
    PowerFind = 33221,
    FindAndReplace = 33223,
    GoToFindBox = 34461,
    Search = 33224,
    AddFavourite = 33225,
    OrganiseFavourites = 33226,
    // First and last bound a range of 30 numbers, both ends included. It can grow upwards to 34460
    // at most, since 34461 is GoToFindBox.
    FirstFavourite = 34400,
    LastFavourite = 34429,
};

// --- The menus of one record
enum : UINT {
    GoToRecord = 33220,
    UpdateIndicatedRecord = 33230,
    AddLitter = 35334,
    SearchDescendants = 35012,
    SearchFullSiblings = 35013,
    SearchFatherSideSiblings = 35014,
    SearchLittermates = 35016,
    SearchMotherSideSiblings = 35018,
    SendMail = 33132,
    VisitWebSite = 33135,
    AddOwnedAnimal = 33128,
    AddBredAnimal = 35204,
    SearchOwnedAnimals = 33130,
    SearchBredAnimals = 35206,
};

// --- Form
enum : UINT {
    Print = 33163,
    PrintHistoryMenu = 33165,
    SaveFormAs = 33167,
    // No last number is named. The next one taken is FirstTutorial, 34300, so at most 1000 numbers
    // counted from here stay clear of it.
    FirstDisplayedForm = 33300,
    NewForm = 33158,
    OrganiseForms = 33162,
    FormProperties = 33166,
    FormPrinterPaper = 34470,
    FormWatermark = 34471,
    FormPageBorder = 34472,
    PrinterPaperProperties = 33164,
    DesignMode = 33154,
    BoxProperties = 33152,
};

// --- Configure
enum : UINT {
    Preferences = 33120,
    TextStyles = 33125,
    ChampionHighlighting = 35335,
    PrinterPaperConfigs = 33121,
    FieldNames = 33113,
    Terminology = 33111,
    ContactTitles = 33112,
    FormTemplates = 33159,
    ExportLayouts = 33117,
    ImportLayouts = 33118,
    MessagePrompts = 33116,
    ConfigureToolbar = 33126,
};

// --- Configure > Reset Configuration Data
enum : UINT {
    ResetAllConfiguration = 33055,
    ResetExportLayouts = 33056,
    ResetImportLayouts = 33057,
    ResetAllTemplates = 33058,
    ResetTemplates = 33059,
    ResetAllForms = 33062,
    ResetForms = 33063,
    ResetAnimalExportLayouts = 33067,
    ResetAnimalImportLayouts = 33068,
    ResetAllAnimalTemplates = 33069,
    ResetAnimalTemplates = 33070,
    ResetAllAnimalForms = 33074,
    ResetAnimalForms = 33075,
    ResetContactTitles = 33089,
    ResetContactExportLayouts = 33090,
    ResetContactImportLayouts = 33091,
    ResetAllContactTemplates = 33092,
    ResetContactTemplates = 33093,
    ResetAllContactForms = 33097,
    ResetContactForms = 33098,
    ResetPrinterPaperConfigs = 33103,
    ResetTextStyles = 33104,
};

// --- Help
enum : UINT {
    // A range of 100 numbers, both ends included. It cannot grow upwards, because FirstFavourite
    // follows directly at 34400.
    FirstTutorial = 34300,
    LastTutorial = 34399,
    Faq = 33183,
    TipOfTheDay = 33187,
    VisitMakersWebSite = 33188,
    MailToMaker = 33185,
    About = 57664,
};

// --- Debug
enum : UINT { TestCommand = 33276, AssertDocumentValid = 33110 };

// --- Toolbar and status bar
enum : UINT {
    GoBack = 33212,
    GoBackMenu = 33213,
    GoForward = 33218,
    GoForwardMenu = 33219,
    GoToAnimals = 33180,
    GoToContacts = 33182,
    ClockPane = 33193,
};

// --- Sent by the program itself
enum : UINT { ShowNextMessage = 33142, DoNothing = 33143, AutoSave = 33148, ShowAnimalList = 33194 };

// --- Never sent: they only give a menu item its picture
enum : UINT { LinksPicture = 33196, FormHelpPicture = 33271, MotherPicture = 35247, FatherPicture = 35248 };

} // namespace command
