/*
 * Holds the messages that go with the built-in forms; SetPage puts a key and its text into the
 * page decoration of a form. Forms that share a note also share its key, so switching it off for
 * one does so for all of them. Words between tildes are terms of the kind that ExpandTerms
 * replaces in the header layouts, but SetPage hands them on as they stand.
 */
#pragma once

// What the user is told when a built-in form is displayed, until he switches it off under its key.
struct CFormNote {
    const char *key, *text;
};

// Goes with BuildLargeTitle. It speaks of a paw print, so it has to change with kPawTile.
inline constexpr CFormNote kTiledWatermarkNote{
    "Form_PedigreeWithTiledWatermark", "This is an example of a ~customised~ pedigree layout that includes a 'tiled' "
                                       "watermark image - in this case a paw print.\n\n"
                                       "To change the watermark image, select Form Properties from the Form menu."};

inline constexpr CFormNote kNotesNote{
    "Animal_PedWithNotes",
    "This is an example of a ~customised~ pedigree form that includes a box at the bottom for this ~animal~'s notes."};

// The menu and box names quoted here are plain text, so they have to follow any rewording in the
// program itself. The same goes for the notes below that give such steps.
inline constexpr CFormNote kWatermarkNote{"Form_Watermark",
                                          "This is an example of a form that contains a watermark image.\n\n"
                                          "To change the watermark, select Form Properties from the Form menu, then "
                                          "change the filename in the 'Fixed file name' box.\n\n"
                                          "Watermark images can be set separately for each 'document' form."};

inline constexpr CFormNote kTiledBorderNote{
    "Form_WatermarkWithTiledBorder",
    "This is an example of a form that contains a watermark image and a tiled border.\n\n"
    "To change the watermark, select Form Properties from the Form menu, then change the filename in the 'Fixed file "
    "name' box. To change the border, click on to the Page Border tab within the Form Properties window and select a "
    "different frame style.\n\n"
    "Watermark images and borders can be set separately for each 'document' form."};

inline constexpr CFormNote kTextWatermarkNote{
    "Animal_TextTiledWatermark",
    "This is an example of a form that contains the words 'Pedigree Certificate' displayed in a very light ~colour~ "
    "and 'tiled' over the background of the pedigree.\n\n"
    "To change the watermark, select Form Properties from the Form menu, then change the filename in the 'Fixed file "
    "name' box.\n\n"
    "Watermark images can be set separately for each 'document' form."};

// Belongs only on a form whose logo box shows lettering, as its last paragraph explains that box.
// The six-generation form and the copperplate ones of BuildBordered both ask for it.
inline constexpr CFormNote kCopperplateNote{
    "Animal_CopperplatePedigree",
    "This is an example of a pedigree certificate form that has been ~customised~ to include an ornate border and a "
    "special, decorative, form of the words 'Pedigree Certificate'.\n\n"
    "You can apply an ornate border to any of the 'document' forms: simply select Form Properties from the Form menu, "
    "click onto the Page Border tab, and select a framing style.\n\n"
    "The decorative form of the words 'Pedigree Certificate' is achieved by using a ~customised~ logo box that "
    "displays a picture comprising these words."};

// Matches BuildPictorial, which puts the picture last in the header row and turns pictures on for
// generations 0 and 1.
inline constexpr CFormNote kPictorialNote{
    "Animal_PictorialPedigree",
    "This is an example of a pedigree that has been ~customised~ to include a picture of the ~animal~ itself in the "
    "upper right corner AND also pictures of the first 2 generations of ancestors.\n\n"
    "In order to see pictures, you should set up the photo field within each ~animal~'s record."};

// For the bordered forms without lettering, where the logo box keeps the user's own logo.
inline constexpr CFormNote kFancyBorderNote{
    "Animal_LogoWithFancyBorderPedigree",
    "This is an example of a pedigree certificate form that includes your logo and an ornate border.\n\n"
    "You can apply an ornate border to any of the 'document' forms: simply select Form Properties from the Form menu, "
    "click onto the Page Border tab, and select a framing style.\n\n"};
