#pragma once

// From now on a crash ends the program with an entry in its error log, and a fresh copy shows the report.
void ArmFatalErrorReport();
// The program ends in the ordinary way. Without this call, the log tells that it lost its display.
void ExpectEnd();
// Is this that copy? It shows what it was given, and is not armed itself, or one crash could follow another.
bool ShowFatalErrorReport(int argc, char **argv);
