#pragma once

#include "platform/window/drawing/tools.h"
#include "platform/window/printing/cups_server.h"

#include <filesystem>
#include <string>

// The printers of a test, for as long as it lives.
class CScopedPrintServer {
public:
    explicit CScopedPrintServer(CPrintServer *server) : m_before(SetPrintServer(server)) {}
    ~CScopedPrintServer() { SetPrintServer(m_before); }
    CScopedPrintServer(const CScopedPrintServer &) = delete;
    CScopedPrintServer &operator=(const CScopedPrintServer &) = delete;

private:
    CPrintServer *m_before;
};

// Queues that exist in memory only. All have the same papers: A4, with 100 dots that can't be reached at each edge.
class CFakePrintServer : public CPrintServer {
public:
    std::optional<CQueues> ListQueues() override { return ++m_questions, m_queues; }
    std::vector<CPaper> ListPapers(const CString &) override { return ++m_questions, m_papers; }
    CString Submit(const CJob &job) override { return m_jobs.push_back(job), CString(); }

    std::optional<CQueues> m_queues = CQueues{{"Laser"}, "Laser"};
    std::vector<CPaper> m_papers = {{kPaperA4, {423, 423, 423, 423}}};
    std::vector<CJob> m_jobs;
    int m_questions = 0;

private:
    CScopedPrintServer m_scope{this};
};

// A real print server that listens to nobody else: "Laser" is its default and takes jobs, "Closed" refuses them.
class CRealPrintServer {
public:
    CRealPrintServer();
    ~CRealPrintServer();

    void FallSilent();
    int CountJobs() const;
    std::filesystem::path GetDocument(int job) const; // from 1
    std::string ReadAttributes(int job) const;        // as the server stores them

private:
    void WriteSettings() const;

    std::filesystem::path m_folder;
    int m_process = 0;
    CCupsServer m_client;
    CScopedPrintServer m_scope{&m_client};
};

// --- What has been printed
CBitmap ReadPicture(const std::filesystem::path &file);
std::string ReadPdfText(const std::filesystem::path &file); // a form feed ends each page
std::string ReadCommandOutput(const std::string &command);
