#pragma once

// At start-up, after the record kinds are defined and before the first database: forms may hold a chart from now on,
// the lists of forms know what they hold, and dogs have their built-in certificates.
void RegisterPedigreeForms();
