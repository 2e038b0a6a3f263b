/*
 * Lets the first program take over the requests of later ones through a local socket. Claim tries
 * to reach a listener and hands it the path as one line; if nobody answers, it listens itself.
 * Receive then takes each connection and passes its line to m_onRequest.
 */
#include "platform/window/desktop/first_instance.h"

#include "platform/data/base/code_page.h"
#include "platform/data/system/settings_store.h"

#include <QCryptographicHash>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QLocalServer>
#include <QLocalSocket>
#include <QSysInfo>

namespace {

constexpr int kPatience = 2000; // milliseconds

// Where no other user can take its place; empty without such a folder.
QString GetSocketPath() {
    // The folder tells sockets apart, so programs with different settings do not meet. In the
    // session's folder its path becomes 32 hex digits, short however deep the folder lies.
    const CString folder = CSettingsStore::Get().MakePrivateFolder();
    if (folder.IsEmpty())
        return {};
    const QDir settings(QFile::decodeName(PathToDisk(folder.View()).c_str()));
    // A socket's path ends after 107 bytes, which a home folder alone may have.
    if (const QString session = qEnvironmentVariable("XDG_RUNTIME_DIR"); QFileInfo(session).isWritable())
        return session + "/stirpex-" +
               QCryptographicHash::hash(settings.canonicalPath().toUtf8(), QCryptographicHash::Md5).toHex();
    return settings.absoluteFilePath("running-" + QSysInfo::machineHostName()); // machines may share it
}

// False when nobody answers, as with a socket file that a killed program left; Claim then takes
// the path over.
bool TellOther(const QString &socketPath, const CString &path) {
    QLocalSocket socket;
    socket.connectToServer(socketPath);
    if (!socket.waitForConnected(kPatience))
        return false;
    socket.write(path, path.GetLength());
    // Receive waits for this end of line, so even an empty path makes a complete request.
    socket.write("\n");
    // The socket goes at the end of this function and no event loop runs before that, so the bytes
    // must leave now.
    socket.waitForBytesWritten(kPatience);
    return true;
}

} // namespace

// Defined here, where QLocalServer is a complete type, which unique_ptr needs to delete it.
CFirstInstance::CFirstInstance() = default;
CFirstInstance::~CFirstInstance() = default;

BOOL CFirstInstance::Claim(const CString &path) {
    const QString socketPath = GetSocketPath();
    if (socketPath.isEmpty())
        return TRUE;
    if (TellOther(socketPath, path))
        return FALSE;
    // listen fails where a socket file is left over. Removing it must come after TellOther, or a
    // running program would lose its socket.
    QLocalServer::removeServer(socketPath);
    m_server = std::make_unique<QLocalServer>();
    m_server->setSocketOptions(QLocalServer::UserAccessOption);
    QObject::connect(m_server.get(), &QLocalServer::newConnection, [this] { Receive(); });
    m_server->listen(socketPath); // without a socket the program works all the same
    return TRUE;
}

void CFirstInstance::Receive() {
    QLocalSocket *socket = m_server->nextPendingConnection();
    QObject::connect(socket, &QLocalSocket::disconnected, socket, &QObject::deleteLater);
    QObject::connect(socket, &QLocalSocket::readyRead, socket, [this, socket] {
        // A request may arrive in pieces; the next piece raises readyRead again.
        if (!socket->canReadLine())
            return;
        const QByteArray line = socket->readLine().chopped(1);
        socket->disconnectFromServer();
        if (m_onRequest)
            m_onRequest(CString(line.constData(), int(line.size())));
    });
}
