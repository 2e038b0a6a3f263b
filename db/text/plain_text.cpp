#include "db/text/plain_text.h"

#include "db/text/template_functions.h"

char GetShownCharacter(char character) { return character == '_' ? ' ' : UnprotectChar(character); }

CString StripMarkup(std::string_view text) {
    CString plain;
    bool isInTag = false;
    for (char character : text) {
        if (isInTag || character == '{')
            isInTag = character != '}';
        else
            plain += GetShownCharacter(character);
    }
    return plain;
}
