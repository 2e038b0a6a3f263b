#pragma once

class CLayoutCatalogue;

// The import and export layouts that every database has. The words for the sexes are known by then.
void AddAnimalLayouts(CLayoutCatalogue &layouts);
void AddContactLayouts(CLayoutCatalogue &layouts);
