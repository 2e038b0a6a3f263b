#pragma once

// From now on a crash ends the program with an entry in its error log, and a fresh copy shows the report.
void ArmFatalErrorReport();
// Is this that copy? It shows what it was given, and is not armed itself, or one crash could follow another.
bool ShowFatalErrorReport(int argc, char **argv);
