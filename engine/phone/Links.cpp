/*
 * Brings links to the program, also from later starts, through a local socket in the data folder.
 * A later start calls HandOver, which connects and sends its address; the running program has
 * called Listen and picks the address up in Update. Activate and Deliver then raise the events
 * from the main thread's queue.
 */
#include "engine/phone/Links.h"
#include "engine/core/MainThread.h"
#include "engine/storage/DataFolder.h"

#include <cerrno>
#include <cstring>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

namespace kivo {

// The data folder is closed to other users, and so is the socket in it.
static bool SocketAddress(sockaddr_un& address) {
    const std::string path = (DataFolder::Persistent() / "links").string();
    address = {};
    address.sun_family = AF_UNIX;
    // A path as long as the field would leave no room for the closing zero, which unlink needs.
    if (path.size() >= sizeof(address.sun_path))
        return false;
    std::memcpy(address.sun_path, path.c_str(), path.size());
    return true;
}

// A socket file may outlast its program, so only a successful connection proves that somebody
// listens.
static int ConnectToRunning() {
    sockaddr_un address;
    if (!SocketAddress(address))
        return -1;
    const int connection = ::socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (::connect(connection, reinterpret_cast<sockaddr*>(&address), sizeof(address)) == 0)
        return connection;
    ::close(connection);
    return -1;
}

bool Links::HandOver(const std::string& address) {
    const int connection = ConnectToRunning();
    if (connection < 0)
        return false;
    // If the other side has closed, this flag gives an error instead of a signal that would end
    // the program.
    const ssize_t sent = ::send(connection, address.data(), address.size(), MSG_NOSIGNAL);
    ::close(connection);
    return sent == static_cast<ssize_t>(address.size());
}

void Links::Listen() {
    sockaddr_un address;
    if (socket >= 0 || !SocketAddress(address))
        return;
    // This must come before the unlink, which would otherwise take the path away from a running
    // program.
    if (const int running = ConnectToRunning(); running >= 0) {
        ::close(running); // the first program keeps the links
        return;
    }
    ::unlink(address.sun_path); // left by a program that was killed
    // Non-blocking, so that Update can ask each frame without waiting. Bind refuses a path that
    // exists, hence the unlink above.
    socket = ::socket(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    if (::bind(socket, reinterpret_cast<sockaddr*>(&address), sizeof(address)) == 0 && ::listen(socket, 4) == 0)
        return;
    // The error text is fetched before close can change errno. With the socket back at -1, Update
    // and the destructor do nothing.
    Log::Warning(std::string("Links of later starts won't arrive: ") + std::strerror(errno));
    ::close(std::exchange(socket, -1));
}

Links::~Links() {
    sockaddr_un address;
    // A program that found another one listening still has -1 here and leaves the other's socket
    // file alone.
    if (socket < 0 || !SocketAddress(address))
        return;
    ::close(socket);
    ::unlink(address.sun_path);
}

void Links::Update() {
    const int connection = socket < 0 ? -1 : ::accept4(socket, nullptr, nullptr, SOCK_CLOEXEC);
    if (connection < 0)
        return;
    // The accepted connection does block, so a silent one may hold up the frame for 20 ms at most.
    const timeval patience{.tv_sec = 0, .tv_usec = 20'000}; // whoever connects sends at once
    ::setsockopt(connection, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof(patience));
    char text[4096];
    const ssize_t length = ::recv(connection, text, sizeof(text), 0);
    ::close(connection);
    // The probe in Listen connects and closes without sending; that gives length 0 and activates
    // nothing.
    if (length > 0)
        Activate(std::string(text, static_cast<std::size_t>(length)));
}

void Links::Activate(std::string address) {
    MainThread::Post(Callback<>(
        this, [this, address = std::move(address)] { OnActivated.RaiseGuarded("link activated", address); }));
}

void Links::Deliver(DynamicLink link) {
    MainThread::Post(
        Callback<>(this, [this, link = std::move(link)] { OnDynamicLink.RaiseGuarded("dynamic link", link); }));
}

}
