/*
 * Runs the HTTP client against small local servers that send prepared bytes and note what they
 * hear. Ask sends a request and steps frames until the exchange is over, so a test can treat it as
 * a plain call. The servers answer on threads of their own, and what they note is read after the
 * answer has come.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/files/Files.h"
#include "engine/scene/Frame.h"
#include "engine/web/HttpClient.h"
#include "tests/engine/web/support/RawServer.h"

namespace {

using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;

// Gives up after 2000 rounds of 2 ms, about four seconds, so a lost answer fails the test instead
// of hanging it. The result is fetched with await_resume directly, without a coroutine, which is
// why the exchange has to be over first.
HttpAnswer Ask(HttpRequest request) {
  auto exchange = HttpClient::Send(std::move(request));
  for (int i = 0; i < 2000 && !exchange.IsOver(); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    Frame::Step(0.01);
  }
  return exchange.IsOver() ? exchange.await_resume() : HttpAnswer{.networkError = "no answer at all"};
}

TEST(HttpClient, TellsGoodAnswersFromBadOnes) {
  struct Case {
    const char* said;
    bool isNetworkError;
    int status;
    const char* body;
  };
  // A status like 404 is a proper answer, not a network error. An answer that breaks off, 7 bytes
  // of 40, is an error but keeps its status and the part that came. Bytes beyond the stated length
  // are dropped, so "longer" ends as "lon".
  for (auto& [said, isNetworkError, status, body] : std::vector<Case>{
           {"HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\n\x01{}\n", false, 200, "\x01{}\n"},
           {"HTTP/1.1 404 Not Found\r\nContent-Length: 2\r\n\r\nno", false, 404, "no"},
           {"HTTP/1.1 200 OK\r\nContent-Length: 40\r\n\r\ncut off", true, 200, "cut off"},
           {"HTTP/1.1 200 OK\r\nContent-Length: 3\r\n\r\nlonger", false, 200, "lon"},
           // The signature covers these very bytes, so nobody may unpack them.
           {"HTTP/1.1 200 OK\r\nContent-Encoding: gzip\r\nContent-Length: 3\r\n\r\nabc", false, 200, "abc"},
           {"", true, 0, ""},
       }) {
    RawServer server([said = said](int connection, const std::string&) { RawServer::Say(connection, said); });
    HttpAnswer answer = Ask({server.Url()});
    EXPECT_EQ(!answer.networkError.empty(), isNetworkError) << said << answer.networkError;
    EXPECT_EQ(answer.status, status) << said;
    EXPECT_EQ(answer.body, body) << said;
    // Error texts must not give away the address that was asked.
    EXPECT_THAT(answer.networkError, Not(HasSubstr("127.0.0.1")));
  }
}

TEST(HttpClient, PostsTheBodyWithTheGivenHeadersOnly) {
  std::string heard;
  RawServer server([&](int connection, const std::string& request) {
    // Noted before the reply goes out, so it is complete by the time Ask returns.
    heard = request;
    RawServer::Say(connection, "HTTP/1.1 200 OK\r\nX-Sign: Ab \r\nContent-Length: 0\r\n\r\n");
  });
  HttpAnswer answer = Ask({server.Url() + "game.php?version=1.0", "POST", {{"BRM-Body-Signature", "1f"}}, std::string(5000, 'x')});
  // Header names are kept in lower case, and the space after the value is cut off.
  EXPECT_EQ(answer.headers["x-sign"], "Ab");
  EXPECT_THAT(heard, testing::StartsWith("POST /game.php?version=1.0 HTTP/1.1\r\n"));
  EXPECT_THAT(heard, HasSubstr("\r\nBRM-Body-Signature: 1f\r\n"));
  EXPECT_THAT(heard, EndsWith("\r\n\r\n" + std::string(5000, 'x')));
  for (auto header : {"Expect", "Content-Type", "Accept-Encoding"}) EXPECT_THAT(heard, Not(HasSubstr(header)));
}

TEST(HttpClient, SendsFilesAsAForm) {
  // The process number keeps test runs side by side from using the same file.
  auto file = std::filesystem::temp_directory_path() / ("brimstead_form_test_" + std::to_string(getpid()));
  Files::Write(file, "line of a log");
  std::string heard;
  RawServer server([&](int connection, std::string request) {
    // A form may arrive in several pieces. Reading goes on until the closing boundary, which ends
    // in two dashes, or until the client has nothing more to send. The "." merely gets the loop
    // started.
    for (std::string more = "."; !more.empty() && !request.ends_with("--\r\n");) request += more = RawServer::Hear(connection);
    heard = request;
    RawServer::Say(connection, "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
  });
  EXPECT_EQ(Ask({server.Url(), "POST", {}, "", {{"file", "today.log", "multipart/form-data", file}}}).networkError, "");
  EXPECT_THAT(heard, HasSubstr("\r\nContent-Type: multipart/form-data; boundary="));
  EXPECT_THAT(heard, HasSubstr("Content-Disposition: form-data; name=\"file\"; filename=\"today.log\"\r\n"
                               "Content-Type: multipart/form-data\r\n\r\nline of a log\r\n--"));
  std::filesystem::remove(file);
}

TEST(HttpClient, FillsNoDisk) {
  RawServer server([](int connection, const std::string&) {
    // Promises 10^15 bytes, more than the disk can take. The client has to refuse because of the
    // stated length, long before the disk is full, and leave no file behind.
    RawServer::Say(connection, "HTTP/1.1 200 OK\r\nContent-Length: 1000000000000000\r\n\r\nthe beginning");
  });
  HttpRequest request{server.Url()};
  request.file = std::filesystem::temp_directory_path() / ("brimstead_answer_" + std::to_string(getpid()));
  EXPECT_TRUE(Ask(request).isRefusedByDisk);
  EXPECT_FALSE(std::filesystem::exists(request.file));
}

TEST(HttpClient, ShowsProgressAndCanBeAborted) {
  std::atomic<bool> isGone = false;
  RawServer server([&](int connection, const std::string&) {
    RawServer::Say(connection, "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf");
    // Blocks until the client hangs up, which shows as an empty read. The flag is atomic because
    // it is set on the server's thread.
    isGone = RawServer::Hear(connection).empty();
  });
  auto exchange = HttpClient::Send({server.Url()});
  while (exchange.DownloadedBytes() == 0) std::this_thread::yield();
  // No frame has been stepped so far, so the count advances without the frame clock.
  EXPECT_EQ(exchange.DownloadedBytes(), 4u);
  EXPECT_EQ(exchange.ExpectedBytes(), 100u);
  exchange.Abort();
  for (int i = 0; i < 10000 && (!isGone || HttpClient::CountUnderway() > 0); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(2));
  Frame::Step(0.01);
  EXPECT_TRUE(isGone);
  // An aborted exchange never reports an end, not even after a frame, though it no longer counts
  // as underway.
  EXPECT_FALSE(exchange.IsOver());
  EXPECT_EQ(HttpClient::CountUnderway(), 0);
}

TEST(HttpClient, FollowsAFileToAnotherHostButNoMessage) {
  // Declared first so that it outlives the other server, whose answers ask for its address.
  RawServer target(
      [](int connection, const std::string&) { RawServer::Say(connection, "HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\nfile"); });
  RawServer server([&](int connection, const std::string&) {
    RawServer::Say(connection, "HTTP/1.1 302 Found\r\nContent-Length: 0\r\nLocation: " + target.Url() + "\r\n\r\n");
  });
  EXPECT_EQ(Ask({server.Url()}).body, "file");
  // A POST isn't repeated at the new place, so its body doesn't travel on, and the caller gets the
  // 302 itself.
  EXPECT_EQ(Ask({server.Url(), "POST", {}, "secret"}).status, 302);
  EXPECT_NE(Ask({"file:///etc/hostname"}).networkError, "");
}

}  // namespace
