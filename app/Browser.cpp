#include "Browser.h"

#include <climits>
#include <cstdio>
#include <cstdlib>

#include <SDL_misc.h>
#include <fcntl.h>
#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include "base/Text.h"

namespace Orvan {
namespace {

// Encodes all letters that may mean more than a page to the programs that the address goes through.
std::string Encode(const std::string& address) {
    constexpr std::string_view kPlain =
        "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-._~:/?#[]@!&()*+,;=%";
    std::string result;
    for (const char letter : address) {
        if (kPlain.find(letter) != kPlain.npos) {
            result += letter;
        } else {
            result += fmt::format("%{:02X}", static_cast<unsigned char>(letter));
        }
    }
    return result;
}

// Until the game ends.
void OpenPages(int addresses) {
    char text[PIPE_BUF];
    for (ssize_t size = 0; (size = read(addresses, text, sizeof(text))) > 0;) {
        const std::string address(text, static_cast<std::size_t>(size));
        if (IsWebAddress(address)) SDL_OpenURL(Encode(address).c_str());
    }
}

} // namespace

Browser::Browser() {
    int ends[2];
    if (pipe2(ends, O_CLOEXEC | O_DIRECT) != 0) return; // each address is read by itself
    const pid_t child = fork();
    if (child == 0) {
        close(ends[1]);
        // A browser may stay open when the game, its terminal and whoever reads its output have gone.
        if (daemon(0, 0) == 0) OpenPages(ends[0]);
        std::_Exit(0);
    }
    if (child > 0) waitpid(child, nullptr, 0); // it ends at once, and leaves the one that waits
    close(ends[0]);
    mAddresses = ends[1];
}

Browser::~Browser() {
    close(mAddresses);
}

void Browser::Open(const std::string& page) const {
    if (write(mAddresses, page.data(), page.size()) < 0) std::perror("the browser can't be started");
}

} // namespace Orvan
