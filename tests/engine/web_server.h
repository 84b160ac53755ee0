// For tests of what the game downloads.
#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A web server on this machine that sends prepared bytes and notes what it was asked.
class WebServer {
 public:
  // What is sent for one request: bytes go out unchanged, repeats times over, so they have to
  // include the status line and headers, as answer() builds them.
  struct Answer {
    std::string bytes;
    bool staysOpen = false;  // says nothing more, but does not hang up
    size_t repeats = 1;
    int pause = 0;  // ms between them
  };

  WebServer() {
    listener_ = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    // The port was left at 0, so the system picks a free one, and getsockname reads it back. This
    // happens before the thread starts, so port is settled when the constructor returns.
    bind(listener_, reinterpret_cast<sockaddr*>(&address), sizeof address);
    listen(listener_, 16);
    socklen_t size = sizeof address;
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    thread_ = std::thread([this] { serve(); });
  }

  ~WebServer() { stop(); }

  void stop() {
    // Makes a second call harmless, such as the destructor's after an explicit stop.
    if (!thread_.joinable()) return;
    stopping_ = true;
    // Wakes accept, which then fails and ends serve(). That thread is joined before clients_ is
    // read, since it is what adds to the list.
    shutdown(listener_, SHUT_RDWR);
    thread_.join();
    for (auto& client : clients_) client.join();
    close(listener_);
  }

  std::string address(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(port) + path;
  }

  static std::string answer(const std::string& status, const std::string& body,
                            const std::string& headers = "") {
    // Extra headers go in as they are, so each has to end in its own "\r\n".
    return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" + headers +
           "Connection: close\r\n\r\n" + body;
  }

  std::vector<std::string> requests() {
    std::lock_guard lock(mutex_);
    return requests_;
  }

  std::map<std::string, Answer> answers;  // by path, or "POST /path"; set before the first request
  int port = 0;

 private:
  void serve() {
    for (int client; (client = accept(listener_, nullptr, nullptr)) >= 0;) {
      // A thread per connection, so that an answer that stays open does not hold up the others.
      clients_.emplace_back([this, client] {
        talk(client);
        close(client);
      });
    }
  }

  void talk(int client) {
    std::string request;
    char buffer[4096];
    // Reads up to the blank line after the headers. Of a body, the note holds what arrived along
    // with them.
    while (request.find("\r\n\r\n") == std::string::npos) {
      ssize_t size = recv(client, buffer, sizeof buffer, 0);
      if (size <= 0) return;
      request.append(buffer, size);
    }
    {
      std::lock_guard lock(mutex_);
      requests_.push_back(request);
    }
    // For "POST /a HTTP/1.1" path is 5 and end is 7: "POST /a" is looked up first, then "/a".
    const size_t path = request.find(' ') + 1, end = request.find(' ', path);
    const auto forMethod = answers.find(request.substr(0, end));
    const Answer answer =
        forMethod != answers.end() ? forMethod->second : answers[request.substr(path, end - path)];
    for (size_t i = 0; i < answer.repeats; ++i) {
      // MSG_NOSIGNAL turns a client's hanging up into an error here instead of a signal that would
      // end the test program.
      if (stopping_ || send(client, answer.bytes.data(), answer.bytes.size(), MSG_NOSIGNAL) < 0) return;
      if (answer.pause) usleep(answer.pause * 1000);
    }
    while (answer.staysOpen && !stopping_) usleep(5000);
  }

  int listener_ = -1;
  std::atomic<bool> stopping_ = false;
  std::mutex mutex_;
  std::vector<std::string> requests_;
  std::vector<std::thread> clients_;
  std::thread thread_;
};
