/*
 * Declares the property page of a details box and its style button, which work on one set of
 * options: the button refers to the page's m_options, so texts entered through it are there at
 * once.
 */
#pragma once

#include "forms/details/details_box.h"
#include "forms/properties/box_property_sheet.h"
#include "ui/controls/looks/style_button.h"
#include "ui/controls/looks/text_sample_button.h"

// "Change": opens the chooser of details or, while the box has texts of its own, their editor.
class CCustomTextEdit : public CStyleButton {
public:
    CCustomTextEdit(CDetailsOptions &options, CRegistersDocument &document)
        : m_options(options), m_document(document) {}

protected:
    BOOL OnClicked() override;

private:
    CDetailsOptions &m_options;
    CRegistersDocument &m_document;
};

class CDetailsBoxPage : public CBoxPropertyPage {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CDetailsBoxPage(CBoxPropertySheet &sheet);
    void DoDataExchange(CDataExchange *exchange) override;

    CDetailsOptions m_options;

private:
    void UpdateControls();
    void OnUseCustomStyle();
    void ResetStyle();

    CTextSampleButton m_descriptionBox;
    // Keeps a reference to m_options, which is declared earlier and therefore constructed before
    // the button and destroyed after it.
    CCustomTextEdit m_styleButton{m_options, GetDocument()};
};
