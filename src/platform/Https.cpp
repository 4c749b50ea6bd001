/*
 * Sends one JSON text by HTTPS POST and boils the answer down to its status and how long to wait
 * before the next try. The transfer runs on the calling thread, in a loop that lets curl work and
 * then sleeps until the network or the stop token wakes it. One that is stopped half way gives the
 * empty reply.
 */
#include "platform/Https.h"

#include <curl/curl.h>
#include <signal.h>

#include <algorithm>
#include <memory>

Https::Reply Https::post(const std::string& address, const std::string& key, const std::string& json,
                         std::stop_token stop) {
  // A connection that breaks while it is written to must not end the program.
  sigset_t brokenPipe;
  sigemptyset(&brokenPipe);
  sigaddset(&brokenPipe, SIGPIPE);
  // This holds for the calling thread alone, and goes on after the return.
  pthread_sigmask(SIG_BLOCK, &brokenPipe, nullptr);

  std::unique_ptr<curl_slist, void (*)(curl_slist*)> headers(
      curl_slist_append(nullptr, "Content-Type: application/json"), curl_slist_free_all);
  std::unique_ptr<CURLM, CURLMcode (*)(CURLM*)> transfers(curl_multi_init(), curl_multi_cleanup);
  std::unique_ptr<CURL, void (*)(CURL*)> request(curl_easy_init(), curl_easy_cleanup);
  if (!headers || !transfers || !request) return {};
  curl_easy_setopt(request.get(), CURLOPT_URL, address.c_str());
  curl_easy_setopt(request.get(), CURLOPT_PROTOCOLS_STR, "https");
  curl_easy_setopt(request.get(), CURLOPT_USERNAME, key.c_str());
  curl_easy_setopt(request.get(), CURLOPT_HTTPHEADER, headers.get());
  curl_easy_setopt(request.get(), CURLOPT_POSTFIELDSIZE, long(json.size()));
  // curl keeps the pointer and copies nothing, so the text must live until the transfer is over.
  curl_easy_setopt(request.get(), CURLOPT_POSTFIELDS, json.c_str());
  curl_easy_setopt(request.get(), CURLOPT_TIMEOUT_MS, 10000L);
  curl_easy_setopt(request.get(), CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(request.get(), CURLOPT_QUICK_EXIT, 1L);  // looking up a name cannot be cut short
  // The body is dropped. Claiming less than what came would make curl give up.
  curl_easy_setopt(
      request.get(), CURLOPT_WRITEFUNCTION,
      +[](char*, std::size_t size, std::size_t count, void*) { return size * count; });
  curl_multi_add_handle(transfers.get(), request.get());

  // Declared after the handles, so it is gone before the one it wakes.
  std::stop_callback wake(stop, [&] { curl_multi_wakeup(transfers.get()); });
  int running = 1;
  while (running && !stop.stop_requested()) {
    if (curl_multi_perform(transfers.get(), &running) != CURLM_OK) return {};
    if (running) curl_multi_poll(transfers.get(), nullptr, 0, 1000, nullptr);
  }
  if (running) return {};
  long status = 0;
  curl_off_t retryAfter = 0;
  curl_easy_getinfo(request.get(), CURLINFO_RESPONSE_CODE, &status);
  curl_easy_getinfo(request.get(), CURLINFO_RETRY_AFTER, &retryAfter);
  // A wish for 100000 seconds becomes 86400, one day.
  return {int(status), std::chrono::seconds(std::clamp<curl_off_t>(retryAfter, 0, 24 * 3600))};
}
