#pragma once

#include "platform/data/base/string.h"

// Paths use "/"; "\" is understood wherever a stored or typed text has it. One that begins with a drive letter, from
// data stored elsewhere, counts as absolute.

// White space around it and a "/" at its end fall away; the root keeps its own.
CString NormalisePath(const CString &path);
// Both are normalised; an empty folder gives the name.
CString CombinePath(const CString &folder, const CString &name);
BOOL IsRelativePath(const CString &path);

// At the last separator, which belongs to neither part, except that the root is "/". FALSE without a separator: all is
// name.
BOOL SplitFolderAndName(const CString &path, CString *folder, CString *name);
CString GetFolderOfPath(const CString &path);
// At the last "." of the last component. FALSE without one: all is stem.
BOOL SplitNameAndExtension(const CString &path, CString *stem, CString *extension);
// Empty when the name has no extension.
CString ChangeFileExtension(const CString &path, const CString &extension);

// The rest of a path that begins with the folder.
CString PathBelowFolder(const CString &path, const CString &folder);
// Lists of folders are separated by ";", except inside round brackets. What lies below none of them stays as it is.
CString MakePathRelativeToFolders(const CString &path, const CString &folders);
// The first existing file of that name below the folders; letter case counts only where several names differ by it.
// What is found nowhere stays as it is.
CString FindFileInFolders(const CString &name, const CString &folders);
// The same file whatever the letter case of its components; empty when there is none.
CString FindFileIgnoringCase(const CString &path);

CString GetProgramFolder();
CString ResolveInProgramFolder(const CString &path);
// Below the current folder; when that is gone, the path stays as it is.
CString ResolveInCurrentFolder(const CString &path);
