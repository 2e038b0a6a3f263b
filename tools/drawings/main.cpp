// Draws every picture that the built-in forms and frames name:  drawings FOLDER SOURCE
// SOURCE becomes the C++ file that holds the default picture.

#include "tools/drawings/chime.h"
#include "tools/drawings/metafile_writer.h"
#include "tools/drawings/motifs.h"

#include <filesystem>
#include <fstream>
#include <iostream>

namespace {

// Needs a path with a folder in it, which is why callers make theirs absolute: a bare name such as
// keldo.wav has an empty parent path.
void WriteFile(const std::filesystem::path &path, std::string_view bytes) {
    std::filesystem::create_directories(path.parent_path());
    std::ofstream file;
    // Set before the file is opened, so that a failed open throws as well; by default a stream
    // only sets a flag.
    file.exceptions(std::ios::failbit | std::ios::badbit);
    file.open(path, std::ios::binary);
    file << bytes;
    // Closing here lets a failure of the last flush throw. The destructor would swallow it.
    file.close();
}

// The name is relative to the current folder, which main sets before the pictures are saved.
void WritePicture(const std::string &name, const CBytes &bytes) {
    WriteFile(std::filesystem::absolute(name), std::string(bytes.begin(), bytes.end()));
}

void Save(const std::string &name, const CDrawing &drawing) { WritePicture(name + ".wmf", ToMetafile(drawing)); }

void SaveProtected(const std::string &name, const CDrawing &drawing) {
    WritePicture(name + ".mgf", Protect(ToMetafile(drawing)));
}

// A corner is drawn once, for the top left; a band once, for the top edge, read clockwise.
void SaveCorner(const std::string &name, const CDrawing &p) {
    // The width serves for both sides, so a corner must be square.
    double s = p.width;
    Save("CornerStyles/" + name + "_nw", p);
    // The flip sends the picture to negative x and the move brings it back: with s = 1, a spot at
    // .2 goes to -.2 and then to .8.
    Save("CornerStyles/" + name + "_ne", p.Placed(s, s, Scale(-1, 1).Then(Move(s, 0))));
    Save("CornerStyles/" + name + "_sw", p.Placed(s, s, Scale(1, -1).Then(Move(0, s))));
    Save("CornerStyles/" + name + "_se", p.Placed(s, s, Scale(-1, -1).Then(Move(s, s))));
}

void SaveBand(const std::string &name, const CDrawing &p) {
    double w = p.width, h = p.height;
    Save("BorderStyles/" + name + "_n", p);
    // A quarter turn swaps width and height. The spot (x, y) lands on (h - y, x), so the band's
    // upper edge becomes the right edge and its start lies at the top.
    Save("BorderStyles/" + name + "_e", p.Placed(h, w, Turn(90).Then(Move(h, 0))));
    Save("BorderStyles/" + name + "_s", p.Placed(w, h, Turn(180).Then(Move(w, h))));
    // Here (x, y) lands on (y, w - x): the upper edge faces left and the band runs upwards, which
    // completes the clockwise round.
    Save("BorderStyles/" + name + "_w", p.Placed(h, w, Turn(270).Then(Move(0, w))));
}

void SaveFrames() {
    SaveCorner("Std-Corner-Leaves", CornerLeaves());
    SaveCorner("Std-Corner-Curly", CornerCurly());
    SaveCorner("Std-Corner-Fancy", CornerFancy());
    SaveCorner("Std-Corner-Floral", CornerFloral());
    CDrawing stop = LineStop(), cut = Scissors();
    double h = stop.height;
    Save("CornerStyles/Std-LineStop1Left", stop);
    // The length of 1 is written out here and in the next two calls, while the height is read from
    // the drawing. A stop of another length needs all three changed.
    Save("CornerStyles/Std-LineStop1Right", stop.Placed(1, h, Scale(-1, 1).Then(Move(1, 0))));
    Save("CornerStyles/Std-LineStop1Top", stop.Placed(h, 1, Turn(90).Then(Move(h, 0))));
    Save("CornerStyles/Std-LineStop1Bottom", stop.Placed(h, 1, Turn(270).Then(Move(0, 1))));
    Save("CornerStyles/Std-ScissorsPointingRight", cut);
    // These sizes must agree with the drawing that Scissors returns, or the flipped and turned
    // copies shift within their frames.
    Save("CornerStyles/Std-ScissorsPointingLeft", cut.Placed(.4, .27, Scale(-1, 1).Then(Move(.4, 0))));
    Save("CornerStyles/Std-ScissorsPointingDown", cut.Placed(.27, .4, Turn(90).Then(Move(.27, 0))));
    Save("CornerStyles/Std-ScissorsPointingUp", cut.Placed(.27, .4, Turn(270).Then(Move(0, .4))));
    SaveBand("Std-Ribbon", Ribbon());
    SaveBand("Std-Swirl", Swirl());
    // The prints stand at a quarter and three quarters of the width. From .225 to the first print
    // of the next copy, at .375, is .15 again, so the step stays even across the seam.
    SaveBand("Std-TinyPawsWalking", Band(Paw(kInk), .3, .15, .085, {{.075, .045, 90}, {.225, .105, 90}}));
    SaveBand("Std-RedPaw", Band(Paw(0xB3261E), .8, .4, .22, {{.2, .125, 96}, {.6, .275, 84}}));
    SaveBand("Std-Bone", Band(Bone(0xEBD9B4, 0xA5824A), .9, .5, .8, {{.45, .25, 0}}));
}

void SaveHeadingsAndWatermarks() {
    SaveProtected("DecorativeText/PedigreeCertificate/OneLine/Italic-01",
                  Words({"Pedigree Certificate"}, .70, .19, false));
    SaveProtected("DecorativeText/PedigreeCertificate/TwoLine/Italic-01",
                  Words({"Pedigree", "Certificate"}, .45, .19, false));
    SaveProtected("DecorativeText/PedigreeCertificate/TwoLine/Fancy-01",
                  Words({"Pedigree", "Certificate"}, .45, .21, true));
    CDrawing mark{6, 6, {}};
    mark.Add(Wreath(0x9C9C9C), Scale(3, 3));
    // At 3.3 inches wide with 1.35 on either side, the head is centred in the 6 inches; it is
    // added after the wreath and so lies over it.
    mark.Add(Head(0x909090, 0x505050, 0x202020), Scale(3.3, 3.3).Then(Move(1.35, 1.30)));
    SaveProtected("SamplePictures/SampleWatermark", mark);
    // The dog is 1.3 by 1, so a scale of 6 fills 7.8 by 6 exactly.
    SaveProtected("SamplePictures/SampleWatermark2", Dog(0x909090, 0x505050, 0x202020).Placed(7.8, 6, Scale(6, 6)));
    SaveProtected("SamplePictures/SampleWatermarkTile", Band(Paw(kInk), 10, 10, 4, {{2.5, 2.5, -18}, {7.5, 7.5, 14}}));
    CDrawing logo{3, 2, {}};
    logo.Add(Wreath(0x6F8F3A), Move(.5, 0));
    // Centred as well: 1.025 plus half of .95 is 1.5, the middle of the logo.
    logo.Add(Paw(0x7A4A1E), Scale(.95, .95).Then(Move(1.025, .52)));
    SaveProtected("DemoLogo", logo);
}

void SaveDefaultPicture(const std::filesystem::path &source) {
    CDrawing heads{19.7, 11.9, {}};
    heads.Add(Head(0xDEDEDE, 0xCDCDCD, 0xB4B4B4), Scale(10.6, 10.6).Then(Move(.3, .9)));
    // The negative x scale makes this head look right. It spans 11.0 to 19.2, clear of the first,
    // which ends at 10.9, and both reach down to 11.5.
    heads.Add(Head(0xE8E8E8, 0xD8D8D8, 0xC0C0C0), Scale(-8.2, 8.2).Then(Move(19.2, 3.3)));
    // The bytes become decimal numbers, each with a comma behind it; C++ allows the last one
    // before the closing brace.
    std::string text = "#include \"pictures/default_picture.h\"\n\nstatic constexpr BYTE kBytes[] = {";
    for (int byte : ToMetafile(heads))
        text += std::to_string(byte) + ",";
    WriteFile(source, text + "};\n\nCBytes GetDefaultPictureBytes() { return kBytes; }\n");
}

} // namespace

int main(int argc, char **argv) try {
    if (argc != 3)
        throw std::invalid_argument("usage: drawings FOLDER SOURCE");
    // Must come before the change of folder, or a relative SOURCE would be looked up inside
    // FOLDER. FOLDER itself has to exist, since current_path throws otherwise.
    SaveDefaultPicture(std::filesystem::absolute(argv[2]));
    std::filesystem::current_path(argv[1]);
    SaveFrames();
    SaveHeadingsAndWatermarks();
    WriteFile(std::filesystem::absolute("keldo.wav"), MakeChime());
} catch (const std::exception &error) {
    std::cerr << error.what() << "\n";
    return 1;
}
