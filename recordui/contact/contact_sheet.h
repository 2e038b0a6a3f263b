/*
 * The window of a contact and its general page, which do their own work in their constructors, and
 * the function that makes the organiser of contact titles.
 */
#pragma once

#include "recordui/window/record_page.h"
#include "recordui/window/record_sheet.h"

class CConfigItemListBase;
class COrganiseDlg;

class CContactGeneralPage : public CRecordPage {
public:
    explicit CContactGeneralPage(CRecordSheet &window);
};

class CContactSheet : public CRecordSheet {
public:
    CContactSheet(CRecord &contact, const COptions &options);
};

// A row of the program's table of organisers.
std::unique_ptr<COrganiseDlg> CreateContactTitleOrganiser(const CConfigItemListBase &list, CObject *context);
