/*
 * Asks CUPS for its queues and their papers, and hands it finished documents. Each of these
 * requests opens its own CConnection, which first finds out whether a server is there and replies;
 * only then are the destinations fetched and searched by queue name. What the library allocates
 * sits in small owners that release it on return, apart from the option list in Submit and the
 * driver in FindColourModel, which are freed by hand. Lengths change units on the way: CUPS counts
 * hundredths of a millimetre, while paper sizes outside are in tenths.
 */
#include "platform/window/printing/cups_server.h"

#include "platform/data/base/code_page.h"

#include <cups/cups.h>
#include <cups/ppd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <memory>
#include <span>
#include <unistd.h>

namespace {

// In seconds. Connecting and httpWait want milliseconds, hence the factor of 1000 there, but
// httpSetTimeout takes seconds.
constexpr int kSecondsToAnswer = 2, kSecondsToTakeJob = 30;

// Makes a unique_ptr deleter of a C release function. A unique_ptr doesn't call it for null, so a
// failed allocation needs no extra check.
template <auto Free> struct TFree {
    template <class T> void operator()(T *object) const { Free(object); }
};

class CConnection {
public:
    // Absent means that no connection came about; silent, that connecting or the first question
    // ran out of time or broke off.
    enum EState { kAbsent, kSilent, kAnswering };

    explicit CConnection(const CString &address)
        : m_http(httpConnect2(address.IsEmpty() ? cupsServer() : address.GetString(), ippPort(), nullptr, AF_UNSPEC,
                              cupsEncryption(), 1, 1000 * kSecondsToAnswer, nullptr)) {
        if (!m_http) {
            // errno still tells why the connect failed, so no other call may come in between.
            m_state = errno == ETIMEDOUT ? kSilent : kAbsent;
            return;
        }
        SetTimeLimit(kSecondsToAnswer);
        m_state = Answers() ? kAnswering : kSilent;
    }

    EState GetState() const { return m_state; }
    void SetTimeLimit(int seconds) { httpSetTimeout(m_http.get(), seconds, nullptr, nullptr); }
    operator http_t *() const { return m_http.get(); }

private:
    // The library's own requests try again and again, so the cheapest question of all comes first.
    bool Answers() const {
        httpClearFields(*this);
        if (httpOptions(*this, "*") != 0)
            return false;
        http_status_t status = HTTP_STATUS_CONTINUE;
        // Each round waits up to 2 seconds for more of the reply. When a wait runs out, the status
        // is still HTTP_STATUS_CONTINUE; any final status other than an error, even a refusal,
        // proves that the server answers.
        while (status == HTTP_STATUS_CONTINUE && httpWait(*this, 1000 * kSecondsToAnswer))
            status = httpUpdate(*this);
        if (status == HTTP_STATUS_CONTINUE || status == HTTP_STATUS_ERROR)
            return false;
        // Drops the body of the reply, or the next request on this connection would find its rest.
        httpFlush(*this);
        return true;
    }

    std::unique_ptr<http_t, TFree<httpClose>> m_http;
    EState m_state;
};

class CDestinations {
public:
    explicit CDestinations(http_t *connection) : m_count(cupsGetDests2(connection, &m_all)) {}
    ~CDestinations() { cupsFreeDests(m_count, m_all); }
    CDestinations(const CDestinations &) = delete;
    CDestinations &operator=(const CDestinations &) = delete;

    std::span<cups_dest_t> All() const { return {m_all, std::size_t(m_count)}; }
    cups_dest_t *Find(const CString &name) const {
        return cupsGetDest(TextToUtf8(name).c_str(), nullptr, m_count, m_all);
    }

private:
    // Must stay before m_count: members are initialized in this order, and the call that yields
    // the count also fills this pointer, which would otherwise be reset to null afterwards.
    cups_dest_t *m_all = nullptr;
    int m_count;
};

// The size is rounded to tenths of a millimetre, so a width of 21590 becomes 2159. The rectangle
// is no area but the widths of the four unprintable strips, still in hundredths.
CPaper PaperOf(const cups_size_t &media) {
    return {CSize((media.width + 5) / 10, (media.length + 5) / 10),
            CRect(media.left, media.top, media.right, media.bottom)};
}

// The size of the default paper as a queue states it; some with Letter leave the name empty.
CSize FindDefaultSize(ipp_attribute_t *media) {
    // A null attribute has a count of 0, and a search in a null collection finds null, so a queue
    // that states nothing ends up as 0 x 0. The result stays in hundredths.
    ipp_t *const paper = ippGetCount(media) > 0 ? ippGetCollection(media, 0) : nullptr;
    ipp_attribute_t *const size = ippFindAttribute(paper, "media-size", IPP_TAG_BEGIN_COLLECTION);
    ipp_t *const sides = size ? ippGetCollection(size, 0) : nullptr;
    const auto side = [&](const char *name) {
        ipp_attribute_t *const length = ippFindAttribute(sides, name, IPP_TAG_INTEGER);
        return length ? ippGetInteger(length, 0) : 0;
    };
    return {side("x-dimension"), side("y-dimension")};
}

bool PrintsGreyByDefault(http_t *connection, const CString &queue) {
    const CDestinations destinations(connection);
    const cups_dest_t *found = destinations.Find(queue);
    // An unknown queue, or one without this option, does not count as grey.
    const char *mode = found ? cupsGetOption(CUPS_PRINT_COLOR_MODE, found->num_options, found->options) : nullptr;
    return mode && std::string_view(mode) == CUPS_PRINT_COLOR_MODE_MONOCHROME;
}

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wdeprecated-declarations" // nothing else tells a driver's own words

// A driver that is set to grey stays so, whatever print-color-mode says: it wants its own word for colour.
std::string FindColourModel(http_t *connection, const CString &queue) {
    const std::unique_ptr<FILE, TFree<std::fclose>> file(std::tmpfile());
    const std::string resource = "/printers/" + TextToUtf8(queue) + ".ppd";
    if (!file || cupsGetFd(connection, resource.c_str(), fileno(file.get())) != HTTP_STATUS_OK)
        return {};
    // The duplicate descriptor shares its file offset with this one, which stands at the end after
    // the download.
    std::rewind(file.get());
    ppd_file_t *const driver = ppdOpenFd(dup(fileno(file.get()))); // closes what it is given
    ppd_option_t *const models = driver ? ppdFindOption(driver, "ColorModel") : nullptr;
    const ppd_choice_t *choice = nullptr;
    // The first match wins: a driver that offers both CMYK and RGB gets RGB.
    for (const char *colour : {"RGB", "CMYK", "CMY", "Color"})
        if (models && !choice)
            choice = ppdFindChoice(models, colour);
    // The choice points into the driver's data, so its text is copied before that is closed.
    const std::string model = choice ? choice->choice : "";
    ppdClose(driver);
    return model;
}

#pragma GCC diagnostic pop

// From tenths to hundredths: 2100 x 2970 is looked up as 21000 x 29700, which is A4.
const pwg_media_t *FindMedia(CSize size) { return pwgMediaForSize(10 * size.cx, 10 * size.cy); }

} // namespace

std::optional<CPrintServer::CQueues> CCupsServer::ListQueues() {
    const CConnection connection(m_address);
    // No value means that the server is there but did not reply in time; without any server the
    // list is empty and marked as incomplete.
    if (connection.GetState() == CConnection::kSilent)
        return std::nullopt;
    if (connection.GetState() == CConnection::kAbsent)
        return CQueues{.areAll = false};

    CQueues queues;
    const CDestinations destinations(connection);
    for (const cups_dest_t &destination : destinations.All()) {
        const CString name = TextFromUtf8(destination.name);
        // An instance is a set of saved options under the name of its queue. Listing it too would
        // repeat that name, but as the default it still names the queue.
        if (!destination.instance)
            queues.names.push_back(name);
        if (destination.is_default)
            queues.defaultName = name;
    }
    return queues;
}

std::vector<CPaper> CCupsServer::ListPapers(const CString &queue) {
    const CConnection connection(m_address);
    if (connection.GetState() != CConnection::kAnswering)
        return {};
    const CDestinations destinations(connection);
    cups_dest_t *const destination = destinations.Find(queue);
    const std::unique_ptr<cups_dinfo_t, TFree<cupsFreeDestInfo>> info(
        destination ? cupsCopyDestInfo(connection, destination) : nullptr);
    if (!info)
        return {};

    std::vector<CPaper> papers;
    // Adds the papers in the order of their names. Of several with the same rounded size only the
    // first stays, with its margins. The lookup has to come before the comparison, since it fills
    // in media.
    const auto addNamedIn = [&](ipp_attribute_t *names) {
        for (int i = 0; i < ippGetCount(names); ++i) {
            cups_size_t media;
            const char *name = ippGetString(names, i, nullptr);
            if (name && !std::string_view(name).starts_with("custom_m") && // the least and the most that it takes
                cupsGetDestMediaByName(connection, destination, info.get(), name, CUPS_MEDIA_FLAGS_DEFAULT, &media) &&
                std::ranges::count(papers, PaperOf(media).size, &CPaper::size) == 0)
                papers.push_back(PaperOf(media));
        }
    };
    // Not cupsGetDestMediaDefault, which answers Letter for a queue with A4.
    addNamedIn(cupsFindDestDefault(connection, destination, info.get(), CUPS_MEDIA));
    // Some queues state their default only by its sides, so this is tried when the name gave no
    // paper. Either way the default goes in before the supported ones and stays at the front.
    const CSize size = FindDefaultSize(cupsFindDestDefault(connection, destination, info.get(), "media-col"));
    if (cups_size_t media; papers.empty() && cupsGetDestMediaBySize(connection, destination, info.get(), size.cx,
                                                                    size.cy, CUPS_MEDIA_FLAGS_DEFAULT, &media))
        papers.push_back(PaperOf(media));
    addNamedIn(cupsFindDestSupported(connection, destination, info.get(), CUPS_MEDIA));
    return papers;
}

CString CCupsServer::Submit(const CJob &job) {
    CConnection connection(m_address);
    if (connection.GetState() != CConnection::kAnswering)
        return "the print server does not answer";
    // Taking in a whole document may last longer than a short answer, so the limit is raised once
    // the server has shown that it is there.
    connection.SetTimeLimit(kSecondsToTakeJob);

    cups_option_t *options = nullptr;
    int count = 0;
    // cupsAddOption copies its strings and returns the new count, which has to be passed on to the
    // next call.
    if (const pwg_media_t *media = FindMedia(job.settings.GetPaperSize()))
        count = cupsAddOption(CUPS_MEDIA, media->pwg, count, &options);
    if (job.settings.IsLandscape())
        count = cupsAddOption(CUPS_ORIENTATION, CUPS_ORIENTATION_LANDSCAPE, count, &options);
    count = cupsAddOption(CUPS_PRINT_COLOR_MODE,
                          job.isMonochrome ? CUPS_PRINT_COLOR_MODE_MONOCHROME : CUPS_PRINT_COLOR_MODE_COLOR, count,
                          &options);
    // The driver's file is fetched only for a colour job on a queue that is set to grey; other
    // jobs are spared the download.
    if (!job.isMonochrome && PrintsGreyByDefault(connection, job.queue))
        if (const std::string model = FindColourModel(connection, job.queue); !model.empty())
            count = cupsAddOption("ColorModel", model.c_str(), count, &options);
    count = cupsAddOption("print-scaling", "none", count, &options); // or it is shrunk into the printable area
    const int number = cupsPrintFile2(connection, TextToUtf8(job.queue).c_str(), PathToDisk(job.path).c_str(),
                                      TextToUtf8(job.title).c_str(), count, options);
    cupsFreeOptions(count, options);
    // A job number is positive, and 0 stands for failure. The empty text returned here means
    // success.
    if (number > 0)
        return {};
    const char *reason = cupsLastErrorString();
    return "printer '" + job.queue + "' did not take the document. " + TextFromUtf8(reason ? reason : "");
}

CString GetPaperSizeName(CSize size) {
    // A size that the table lacks comes back with a made-up name beginning with "custom"; such a
    // paper is named by its sides instead.
    if (const pwg_media_t *media = FindMedia(size);
        media && media->ppd && !std::string_view(media->pwg).starts_with("custom"))
        return media->ppd;
    CString name;
    // Rounds tenths to whole millimetres: 1016 gives 102.
    name.Format("%d x %d mm", (size.cx + 5) / 10, (size.cy + 5) / 10);
    return name;
}
