// The wizard for the sheet that goes with a pedigree: a dog's details, perhaps between a logo and a picture, on a plain
// sheet or on the right half of a folded one.

#include "forms/details/details_box.h"
#include "forms/frames/standard_frame_styles.h"
#include "forms/kinds/logo_box.h"
#include "forms/kinds/picture_box.h"
#include "forms/kinds/text_areas_box.h"
#include "formview/wizards/form_wizards.h"
#include "formview/wizards/wizard_windows.h"
#include "pedigree/built_in/built_in_forms.h"
#include "pedigree/built_in/form_builder.h"
#include "platform/data/base/checked_cast.h"
#include "text/details/details_offer.h"
#include "ui/controls/looks/style_button.h"
#include "ui/controls/looks/text_sample_button.h"

using namespace form_builder;

namespace {

constexpr UINT kLayoutPage = 836, kDetailsPage = 837;
constexpr int kDetails = 41366, kReset = 41367;

// The templates that a new database has as forms.
constexpr struct CPreset {
    const char *layout, *displayName;
    int details;
} kPresets[] = {
    {"Folded+Logo+Picture", "Folded, Logo, Picture, Inbreeding", 11},
    {"Folded+Logo+Fixed Picture", "Folded, Logo, Fixed Picture, Inbreeding", 11},
    {"Unfolded+Logo+Picture", "Unfolded, Logo, Picture", 3},
    {"Folded+Logo+Picture", "Folded, Logo, Picture, Inbreeding, Reg. No.s", 15},
};

struct CCoverLayout {
    enum EPicture { kNoPicture, kFixedPicture, kRecordPicture };
    bool hasLogo, isFolded;
    EPicture picture;
    bool hasReverse;

    // Answers the name: "Folded+Logo+Picture".
    CString Build(CForm &form) const {
        form.m_pageDecoration.m_printerPaperName = isFolded ? kLandscape : kPortrait;
        const CBoxPosition x = isFolded ? AtEnd() : AtStart();
        const int width = isFolded ? 48 : 100;

        CBoxPosition detailsTop = AtStart();
        if (hasLogo) {
            CLogoBox &logo = Add<CLogoBox>(form);
            Place(logo, x, AtStart(), width, 20);
            detailsTop = AlignedWith(logo, CBoxMeasure::OfPage(21));
        }
        CDetailsBox &details = Add<CDetailsBox>(form);
        details.m_options.m_kind = kCoverSheetDetails;
        Place(details, x, detailsTop, width, 100 - (hasLogo ? 21 : 0) - (picture != kNoPicture ? 51 : 0));
        if (picture != kNoPicture)
            Place(AddPicture(form), x, AtEnd(), width, 50);
        if (hasReverse) {
            CBox &reverse = Add<CTextAreasBox>(form, "Reverse");
            Place(reverse, AtStart(), AtStart(), width, 100);
            reverse.GetSettings().m_frameStyle = GetStandardFrameStyle(kSingleLineFrame);
        }

        CString name = isFolded ? "Folded" : "Unfolded";
        for (const auto &box : form.GetBoxes())
            if (box.get() != &details)
                name += "+" + box->GetName();
        return name;
    }

    CBox &AddPicture(CForm &form) const {
        if (picture == kRecordPicture)
            return Add<CPictureBox>(form);
        CLogoBox &fixed = Add<CLogoBox>(form, "Fixed Picture");
        fixed.m_logo.m_mode = CLogoSettings::kOtherPicture;
        fixed.m_logo.m_picturePath = kSampleWatermark;
        return fixed;
    }
};

class CCoverSheetDetailsPage : public CMyPropertyPage {
public:
    CCoverSheetDetailsPage(CRegister &reg, int style) : CMyPropertyPage(kDetailsPage), m_register(reg) {
        m_sample.SetPlainText(DT_WORDBREAK | DT_NOPREFIX | DT_END_ELLIPSIS);
        SetStyle(style);
    }

    CDisplayStyle m_details;

    void SetStyle(int style) {
        m_style = style;
        MakeDefaultDetailsStyle(kCoverSheetDetails, style, m_details);
        if (m_button.m_hWnd)
            m_button.SetStyle(m_details);
    }

    void DoDataExchange(CDataExchange *exchange) override {
        CMyPropertyPage::DoDataExchange(exchange);
        DDX_Control(exchange, kDetails, m_sample);
        DDX_StyleButtonCreate(exchange, kDetails, m_button,
                              "These are the details that are shown on the pedigree cover sheet.",
                              MakeDetailsOffer(GetDetailsStyleOptions(), m_register, TRUE));
        DDX_Style(exchange, kDetails, m_details);
    }

    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override {
        if (LOWORD(wParam) == kReset)
            return SetStyle(m_style), TRUE;
        return CMyPropertyPage::OnCommand(wParam, lParam);
    }

private:
    CRegister &m_register;
    int m_style = 0;
    CTextSampleButton m_sample;
    CStyleButton m_button;
};
using CCoverSheetWizardPart = TWizardSheet<CCoverSheetDetailsPage>;

class CCoverSheetWizard : public CFormWizard {
public:
    CCoverSheetWizard() : CFormWizard("Pedigree Cover Sheet", 42) {
        m_itemName = "Pedigree Cover Sheet";
        m_itemsName = "Pedigree Cover Sheets";
        m_coverSheetMark = TRUE;
    }

    std::unique_ptr<CWizardUI> CreateUI(const CWizardRun &run) override {
        return std::make_unique<CCoverSheetWizardPart>(*this, run, kLayoutPage);
    }

    void Register(CFormCatalogue &dogs) {
        for (const auto &[style, caption] : ListPedigreeDetailChoices())
            dogs.AddWizard(*this, style, caption, JoinWithSemicolons(ListEntries(style)));
        for (const auto &[layout, displayName, details] : kPresets)
            dogs.SetFormDisplayName(*this, m_name + " - " + DescribePedigreeDetails(details) + " - " + layout,
                                    displayName);
    }

private:
    CStringArray ListEntries(int style) {
        CStringArray entries;
        for (const CListedLayout &layout : ListLayouts()) {
            const auto namesIt = [&](const CPreset &preset) {
                return preset.details == style && layout.key == preset.layout;
            };
            if (layout.flags || std::ranges::any_of(kPresets, namesIt))
                entries.Add(ComposeFormEntryText(layout.key, " - " + layout.key, {}));
        }
        return entries;
    }

    void LoadLayouts() override {
        for (bool hasLogo : {false, true})
            for (bool isFolded : {false, true})
                for (auto picture :
                     {CCoverLayout::kNoPicture, CCoverLayout::kFixedPicture, CCoverLayout::kRecordPicture}) {
                    AddCoverLayout({hasLogo, isFolded, picture, false});
                    if (isFolded)
                        AddCoverLayout({hasLogo, isFolded, picture, true});
                }
    }

    void AddCoverLayout(const CCoverLayout &layout) {
        CForm form;
        const CString name = layout.Build(form);
        AddLayout(name, form.GetText(), -1, TRUE,
                  layout.hasLogo && layout.isFolded && layout.picture != CCoverLayout::kNoPicture);
    }

    void ApplySettings(CRegister &reg, CForm &form, CWizardUI &ui, const CString &) override {
        ApplyToForm(reg, form, ui.GetChooser());
        ShowInDetailsBox(form, checked_cast<CCoverSheetWizardPart &>(ui).m_detailsPage.m_details);
    }
};

} // namespace

void RegisterCoverSheetWizard(CFormCatalogue &dogs) {
    checked_cast<CCoverSheetWizard &>(dogs.AddFormCategory(std::make_unique<CCoverSheetWizard>())).Register(dogs);
}
