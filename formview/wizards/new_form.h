#pragma once

#include "core/containers/string_maps.h"

#include <optional>

class CForm;
class CRegister;
class CWnd;

struct CNewForm {
    CString name, text;
    int picture = -1;
};
// Asks for a name that is not taken, and then copies a template or runs a wizard. Nothing when the user cancels.
std::optional<CNewForm> RunNewFormWizard(CRegister &reg, const CNamedStringMap &existingForms, CWnd *parent);

void ShowDesignModePrompt(); // what the user may do next with it

// For an organiser, which has asked for the name: the user chooses a wizard, which makes the form.
BOOL CreateFormWithWizard(CForm &form, CRegister &reg, BOOL isForm, CWnd *parent);
