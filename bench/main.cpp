/*
 * Runs each wanted figure in a forked child, so that the memory and static state of one don't
 * reach the next, and lets it print its own line. The replaced operator new counts requests, and
 * measure divides what the counted runs added by their number. When a child ends with anything but
 * 0, its figure is reported as failed and the loop goes on.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <new>
#include <string_view>
#include <vector>

#include "Bench.h"

long allocations = 0;

void* operator new(std::size_t size) {
  ++allocations;
  // malloc(0) may return null, which would pass for a lack of memory here.
  if (void* memory = std::malloc(size ? size : 1)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {

void measure(const Bench& bench) {
  std::vector<double> times;
  times.reserve(bench.runs);
  // These runs aren't counted: 5 before 60, none before 1.
  for (int i = 0; i < bench.runs / 12; ++i) bench.once();
  long before = allocations;
  for (int i = 0; i < bench.runs; ++i) times.push_back(bench.once());
  long asked = allocations - before;
  std::nth_element(times.begin(), times.begin() + bench.runs / 2, times.end());
  std::printf("%-16s %8.2f %s   (%.1f allocations)\n", bench.name, times[bench.runs / 2], bench.unit,
              double(asked) / bench.runs);
  std::fflush(stdout);
}

}  // namespace

// bench [NAME ...]: prints a line a figure: its name, the median and the unit.
int main(int count, char** words) {
  if (count == 2 && showPicture(words[1])) return 0;
  for (Bench* bench = Bench::first(); bench; bench = bench->next) {
    bool wanted = count < 2;
    for (int i = 1; i < count; ++i) wanted |= words[i] == std::string_view(bench->name);
    if (!wanted) continue;
    if (fork() == 0) {
      measure(*bench);
      std::exit(0);
    }
    int status;
    wait(&status);
    if (status != 0) std::printf("%s failed\n", bench->name);
  }
}
