#pragma once

#include "core/containers/string_maps.h"
#include "core/containers/vectors.h"
#include "db/schema/built_in_layouts.h"
#include "db/schema/field_declaration.h"
#include "db/schema/form_catalogue.h"
#include "fields/base/field_register.h"

#include <array>
#include <span>

class CRecord;
class CRegister;

// One kind of record: its fields, how they are called and stored, and whom it links to. Filled once at start by the
// kind's definition, then only read.
class CRecordSchema : public CFieldSchema, public CFormCatalogue, public CLayoutCatalogue {
public:
    // --- Definition, in the order of the file format; Finish comes last
    void AddFields(std::span<const CFieldDeclaration> fields);
    void AddField(const CFieldDeclaration &field);
    void AddFieldCode(const char *label, const char *code, BOOL exposed); // of a computed text
    // Enters the exposed codes of this kind in another one, as "FatherName" and "Father, Name".
    void AddLinkedFieldCodes(CRecordSchema &target, const char *labelPrefix, const char *codePrefix) const;
    void SetTitleTemplates(const char *title, const char *longTitle = nullptr); // terms expanded
    void Finish();

    // --- What field values ask
    std::unique_ptr<CFieldValue> CreateFieldValue(int fieldId) const override;
    std::uint32_t FieldFlags(int fieldId) const override { return m_fields[fieldId].flags; }
    FieldKind GetFieldKind(int fieldId) const override;
    const CStringArray &ChoiceTexts(int fieldId) const override { return m_fields[fieldId].choices->texts; }
    const CStringArray &ImportPatterns(int fieldId) const override { return m_fields[fieldId].choices->importPatterns; }
    int MainField() const override { return m_titleField; }

    // --- Fields
    struct CField {
        FieldGroup group = FieldGroup::None;
        int position = -1; // in the list of its group
        DWORD flags = 0;
        const CLinkDeclaration *link = nullptr;
        const CChoiceTexts *choices = nullptr;
        std::array<int, 3> images{-1, -1, -1};
        CString defaultText, pictureCaption;
    };
    const CField &GetField(int fieldId) const { return m_fields[fieldId]; }
    const CFieldIdArray &GetGroup(FieldGroup group) const { return m_groups[int(group)]; }
    const CFieldIdArray &ListDefaultedFields() const { return m_defaultedFields; }
    static CString GetFieldIdText(int fieldId); // "34"

    // --- Versions of the stored form. A record says which one packed it, and is read by the fields of then. To change
    // the stored fields of a kind, follow "Adding a field" in docs/engine.md.
    void AddOldVersion(std::span<const int> storedFields); // in the order of then; between AddFields and Finish
    int GetVersion() const { return int(m_oldVersions.size()); }
    const CFieldIdArray &GetGroup(FieldGroup group, int version) const {
        return (version < GetVersion() ? m_oldVersions[version] : m_groups)[int(group)];
    }

    // --- Links
    int GetRoleField(int role) const { return m_roleFields[role]; } // 0: no such role
    CString GetRoleTerm(int role) const;                            // "father"
    CString GetLinkFieldTerm(int fieldId) const;                    // of its role; empty for other fields

    // --- Titles
    const CString &GetTitleTemplate() const { return m_titleTemplate; }
    const CString &GetLongTitleTemplate() const {
        return m_longTitleTemplate.IsEmpty() ? m_titleTemplate : m_longTitleTemplate;
    }

    // --- Records (field_paths.cpp)
    BOOL ApplyNewRecordDefaults(CRecord &record) const; // TRUE when something changed
    // "FatherName" of a dog is the name of its father.
    void GetFieldPathText(CString &out, CRegister &reg, int recordNo, std::string_view path, int flags) const;
    // Takes one link off the front of a path and follows it; FALSE when there is none or it leads nowhere.
    BOOL SplitLinkPrefix(CRegister *&reg, int &recordNo, CString &path) const;

    // --- The kind itself; set by its definition
    std::unique_ptr<CRecord> (*m_makeRecord)(CRegister &reg) = nullptr;
    BYTE m_packedType = 0; // first byte of its packed records
    int m_titleField = 0;
    CString m_kindName;           // "Animal"
    CString m_singular, m_plural; // "dog", "dogs"
    CString m_titleCaption;       // of the column that shows titles
    CString m_duplicateHelp;      // ends the message that a record is not unique
    UINT m_iconId = 0, m_command = 0;
    int m_normalImage = -1, m_disabledImage = -1; // of the button that picks such a record
    int m_paneNumber = 0;                         // place of its list in the main window

    // --- Lists of fields in the order of declaration; read only
    CFieldIdArray m_storedFields; // the place in it is the slot of the value in a record
    CFieldIdArray m_userFields, m_requiredFields, m_uniqueFields, m_hiddenFields, m_pseudoFields, m_countFields;
    CFieldIdArray m_sortFields, m_visibleSortFields, m_linkedSortFields;
    CFieldIdArray m_matchFields, m_visibleMatchFields, m_replaceableFields;
    CFieldIdArray m_columnFields, m_linkFields, m_pictureFields, m_indexedTextFields, m_clearableFields;
    CFieldIdArray m_tokenStoreFields; // texts kept as numbers of words

    CNamedStringMap m_declarationTexts{503}; // by internal name: the five lines, terms unexpanded
    CNamedStringMap m_codes{503};            // every code that templates may use, with its label
    CStringArray m_exposedCodes;             // those offered to records that link here

private:
    std::array<CField, field::Last + 1> m_fields;
    using CGroups = std::array<CFieldIdArray, kFieldGroups>; // of at most 64 fields each
    CGroups m_groups;
    std::vector<CGroups> m_oldVersions{1}; // records of version 0 had no values
    CFieldIdArray m_defaultedFields;
    std::array<int, kLinkRoles> m_roleFields{};
    CString m_titleTemplate, m_longTitleTemplate;
    struct CLinkCode {
        CString code;
        int fieldId;
    };
    enum class LinkStep { NoLink, Followed, LeadsNowhere };
    static LinkStep FollowLink(CRegister *&reg, int &recordNo, std::string_view &path);
    std::vector<CLinkCode> m_linkCodes; // longest first
};
