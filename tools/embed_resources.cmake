# Writes the files named in FILES, relative to FOLDER, into one C++ source, OUTPUT.
set(source "#include \"platform/data/resources/embedded_files.h\"\n\nstatic const CEmbeddedFile kFiles[] = {\n")
foreach(file IN LISTS FILES)
  file(READ "${FOLDER}/${file}" text)
  string(APPEND source "{\"${file}\", R\"resource(${text})resource\"},\n")
endforeach()
string(APPEND source "};\nstd::span<const CEmbeddedFile> EmbeddedFiles() { return kFiles; }\n")
file(WRITE "${OUTPUT}" "${source}")
