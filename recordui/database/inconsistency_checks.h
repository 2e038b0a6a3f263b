#pragma once

class CRegistersDocument;

// Asks which checks are to be made, makes them, and reports what they have found.
void CheckInconsistencies(CRegistersDocument &document);
