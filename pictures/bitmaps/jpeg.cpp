// The library leaves by a long jump when it fails. So whatever has a destructor lives in the coder's object, and the
// functions between setjmp and the library hold plain values only.

#include "pictures/bitmaps/jpeg.h"

#include "pictures/bitmaps/exif.h"
#include "pictures/bitmaps/image_file_writer.h"

#include <csetjmp>

#include <jpeglib.h>

#include <jerror.h>

namespace {

constexpr int kExifMarker = JPEG_APP0 + 1;
constexpr int kMostScans = 50; // each one walks the whole picture, however few its bytes

// The coder's err points at the base of this object, so error_exit can cast back to reach the jump
// buffer and the text. The library expects error_exit not to return. The message is formatted
// before the jump, because Encode reads it afterwards.
struct CErrors : jpeg_error_mgr {
    CErrors() {
        jpeg_std_error(this);
        output_message = [](j_common_ptr) {};
        error_exit = [](j_common_ptr coder) {
            CErrors &errors = *static_cast<CErrors *>(coder->err);
            errors.format_message(coder, errors.text);
            std::longjmp(errors.exit, 1);
        };
    }
    std::jmp_buf exit;
    char text[JMSG_LENGTH_MAX] = {};
};

void InitJpegMemorySource(j_decompress_ptr) {}

// All bytes are there from the start, so this is their end.
boolean FillJpegMemoryBuffer(j_decompress_ptr decoder) {
    // Static, since the library reads it after the return. A cut-off file thus ends in a regular
    // end marker instead of a wait for more bytes.
    static constexpr JOCTET kEndOfImage[] = {0xFF, JPEG_EOI};
    decoder->src->next_input_byte = kEndOfImage;
    decoder->src->bytes_in_buffer = sizeof kEndOfImage;
    return TRUE;
}

void SkipJpegMemoryData(j_decompress_ptr decoder, long count) {
    // With 10 bytes left, a skip of 500 moves 10, and the next read goes to FillJpegMemoryBuffer.
    // A negative count moves nothing.
    const std::size_t skipped = std::min<std::size_t>(std::max(count, 0L), decoder->src->bytes_in_buffer);
    decoder->src->next_input_byte += skipped;
    decoder->src->bytes_in_buffer -= skipped;
}

void LimitScans(j_common_ptr coder) {
    // Scan 51 is the first to be stopped. ERREXIT leaves through error_exit, so Decode returns an
    // empty bitmap.
    if (reinterpret_cast<j_decompress_ptr>(coder)->input_scan_number > kMostScans)
        ERREXIT(coder, JERR_BAD_PROG_SCRIPT);
}

class CDecoder {
public:
    // Works after a failed creation too: m_decoder starts zeroed, and the library passes over a
    // memory manager that is null.
    ~CDecoder() { jpeg_destroy_decompress(&m_decoder); }

    CBitmap Decode(CBytes bytes) {
        // The order matters: err first, because creation can already fail; progress and source
        // after creation, which zeroes those fields; the Exif marker before the header is read, or
        // its blocks would be dropped as they go by.
        m_decoder.err = &m_errors;
        // An error in the middle of the rows gives up the whole bitmap.
        if (setjmp(m_errors.exit))
            return {};
        jpeg_create_decompress(&m_decoder);
        m_decoder.progress = &m_progress;
        SetJpegMemorySource(bytes);
        jpeg_save_markers(&m_decoder, kExifMarker, 0xFFFF);
        jpeg_read_header(&m_decoder, TRUE);
        if (CreateBitmap()) {
            ReadRows();
            TurnUpright(m_bitmap, GetOrientation());
        }
        return m_bitmap;
    }

private:
    void SetJpegMemorySource(CBytes bytes) {
        m_source = {bytes.data(),       bytes.size(),           InitJpegMemorySource,   FillJpegMemoryBuffer,
                    SkipJpegMemoryData, jpeg_resync_to_restart, [](j_decompress_ptr) {}};
        m_decoder.src = &m_source;
    }

    bool CreateBitmap() {
        const int components = m_decoder.num_components;
        // This has a destructor, so no library call may come while it lives.
        CPixelFormat format{int(m_decoder.image_width), int(m_decoder.image_height), 24};
        // Grey keeps one byte a pixel with a ramp as its table. Three components are asked for as
        // blue, green, red, the order in the rows. Four stay inks for MixInks, and another count
        // makes Decode return an empty bitmap.
        if (components == 1)
            format.bitsPerPixel = 8, format.colours = MakeGreyRamp();
        else if (components == 3)
            m_decoder.out_color_space = JCS_EXT_BGR;
        else if (components != 4)
            return false;
        // Has room for four inks a pixel, which MixInks then packs into three bytes.
        m_row.resize(std::size_t(format.width) * components);
        m_bitmap = CreateBitmapOfRows(format);
        return m_bitmap.IsCreated();
    }

    void ReadRows() {
        jpeg_start_decompress(&m_decoder);
        for (JSAMPROW row = m_row.data(); m_decoder.output_scanline < m_decoder.output_height;) {
            jpeg_read_scanlines(&m_decoder, &row, 1);
            if (m_decoder.num_components == 4)
                MixInks();
            // output_scanline already counts the row just read, hence the 1.
            SetRow(m_bitmap, m_decoder.output_scanline - 1, row);
        }
    }

    int GetOrientation() const {
        int orientation = 1;
        // Other data can use the same marker and yields 1, so the search goes on to the first
        // block that says something else.
        for (auto *block = m_decoder.marker_list; block && orientation == 1; block = block->next)
            orientation = ReadExifOrientation({block->data, block->data_length});
        return orientation;
    }

    // Cyan, magenta, yellow and black are stored inverted.
    void MixInks() {
        BYTE *to = m_row.data();
        // Works in place: three bytes are written for four read, so the target never overtakes the
        // source. The four are taken out first, as the first pixel overwrites its own bytes.
        // Stored 255, 0, 0 with 128 gives red 128 * 255 / 255 = 128, written as 0, 0, 128.
        for (std::size_t from = 0; from < m_row.size(); from += 4) {
            const int red = m_row[from], green = m_row[from + 1], blue = m_row[from + 2], light = m_row[from + 3];
            for (int channel : {blue, green, red})
                *to++ = BYTE(light * channel / 255);
        }
    }

    jpeg_decompress_struct m_decoder{};
    CErrors m_errors;
    jpeg_source_mgr m_source{};
    jpeg_progress_mgr m_progress{LimitScans, 0, 0, 0, 0};
    CBitmap m_bitmap;
    std::vector<BYTE> m_row;
};

// Derives from the destination manager, so the dest pointer that the callbacks find in the coder
// leads back to this object in Of.
class CEncoder : jpeg_destination_mgr {
public:
    CEncoder(const CBitmap &bitmap, CImageStream &stream)
        : m_bitmap(bitmap), m_format(GetPixelFormat(bitmap)), m_row(m_format.GetRowSize()), m_stream(stream) {
        // Writes nothing and only offers the empty buffer.
        init_destination = [](j_compress_ptr encoder) { Of(encoder).Pass(0); };
        // Called when the buffer is full; all of it has to be written, whatever free_in_buffer
        // says.
        empty_output_buffer = [](j_compress_ptr encoder) -> boolean { return Of(encoder).Pass(kBufferSize), TRUE; };
        term_destination = [](j_compress_ptr encoder) { Of(encoder).Finish(); };
    }
    ~CEncoder() { jpeg_destroy_compress(&m_encoder); }

    CString Encode(int quality) {
        m_encoder.err = &m_errors;
        if (setjmp(m_errors.exit))
            return m_errors.text;
        jpeg_create_compress(&m_encoder);
        // Set after jpeg_create_compress, which would zero it.
        m_encoder.dest = this;
        m_encoder.image_width = m_format.width;
        m_encoder.image_height = m_format.height;
        // 8 bits give 1 component and 24 give 3. Fewer than 8 would give 0, so the caller must
        // bring one of these two.
        m_encoder.input_components = m_format.bitsPerPixel / 8;
        // Needed before jpeg_set_defaults, which chooses the colour space of the file by it.
        m_encoder.in_color_space = m_format.bitsPerPixel == 8 ? JCS_GRAYSCALE : JCS_EXT_BGR;
        jpeg_set_defaults(&m_encoder);
        jpeg_set_quality(&m_encoder, quality, TRUE);
        WriteRows();
        return {};
    }

private:
    static constexpr std::size_t kBufferSize = 4096;
    static CEncoder &Of(j_compress_ptr encoder) { return *static_cast<CEncoder *>(encoder->dest); }

    void WriteRows() {
        jpeg_start_compress(&m_encoder, TRUE);
        for (JSAMPROW row = m_row.data(); m_encoder.next_scanline < m_encoder.image_height;) {
            GetRow(m_bitmap, m_encoder.next_scanline, row);
            jpeg_write_scanlines(&m_encoder, &row, 1);
        }
        // Reaches Finish through term_destination, so a late write error still jumps to Encode.
        jpeg_finish_compress(&m_encoder);
    }

    void Pass(std::size_t count) {
        if (!m_stream.Write(m_buffer, count))
            ERREXIT(&m_encoder, JERR_FILE_WRITE);
        next_output_byte = m_buffer;
        free_in_buffer = kBufferSize;
    }

    void Finish() {
        // Only the filled part: with 1000 bytes free, 3096 are written.
        Pass(kBufferSize - free_in_buffer);
        if (!m_stream.Flush())
            ERREXIT(&m_encoder, JERR_FILE_WRITE);
    }

    const CBitmap &m_bitmap;
    CPixelFormat m_format;
    std::vector<BYTE> m_row;
    CImageStream &m_stream;
    jpeg_compress_struct m_encoder{};
    CErrors m_errors;
    JOCTET m_buffer[kBufferSize];
};

} // namespace

CBitmap LoadJpegFromMemory(CBytes bytes) { return CDecoder().Decode(bytes); }

CString WriteJpegStream(const CBitmap &bitmap, int quality, CImageStream &stream) {
    return CEncoder(bitmap, stream).Encode(quality);
}

std::vector<COLORREF> MakeGreyRamp() {
    std::vector<COLORREF> ramp;
    // The index is the grey level. CreateBitmap uses this as its table, and WriteJpeg accepts no
    // other.
    for (int grey = 0; grey < 256; ++grey)
        ramp.push_back(RGB(grey, grey, grey));
    return ramp;
}
