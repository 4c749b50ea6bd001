/*
 * Finds the game's folders and reads and replaces whole files in a way that survives interruption.
 * Each folder is looked up once and then kept. replaceWhole holds a Lock on the folder while it
 * writes a second file beside the old one, forces it to the disk and renames it; read needs no
 * lock, since it finds either the old file or the new one.
 */
#include "platform/Files.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

struct OpenFile {
  // Owns one descriptor, negative if opening failed, which callers must check. Don't copy it: both
  // copies would close the same number.
  OpenFile(const std::string& path, int how) : handle(open(path.c_str(), how | O_CLOEXEC, 0666)) {}
  ~OpenFile() {
    if (handle >= 0) close(handle);
  }
  int handle;
};

std::string setting(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}

std::string findDataFolder() {
  std::string base = setting("XDG_DATA_HOME");
  if (base.empty() || base[0] != '/') {  // a relative one does not count, as all desktop programs agree
    std::string home = setting("HOME");
    if (const passwd * user; home.empty() && (user = getpwuid(getuid()))) home = user->pw_dir;
    base = home + "/.local/share";
  }
  std::string folder = base + "/kestrelmoor2";
  std::error_code error;  // who then writes there is told why that fails
  fs::create_directories(folder, error);
  return folder;
}

std::string findContentFolder() {
  std::string folder = setting("KESTRELMOOR_CONTENT");
  if (!folder.empty()) return folder;
  std::error_code error;
  fs::path program = fs::read_symlink("/proc/self/exe", error).parent_path();
  // For a program in /usr/bin this tries /usr/bin/content, then /usr/content; if neither exists,
  // the answer is under /usr/share, unchecked.
  for (fs::path place : {program, program.parent_path()})
    if (fs::is_directory(place / "content", error)) return place / "content";
  return program.parent_path() / "share/kestrelmoor2/content";
}

// Counts the Locks alive on this thread. A second descriptor for the same folder would wait for
// the first, even within one program.
thread_local int locksHeld = 0;

}  // namespace

const std::string& Files::dataFolder() {
  static const std::string folder = findDataFolder();
  return folder;
}

const std::string& Files::contentFolder() {
  static const std::string folder = findContentFolder();
  return folder;
}

std::optional<std::string> Files::read(const std::string& path, std::string* error, std::size_t most) {
  auto failed = [&](const char* reason) {
    if (error) *error = reason;
    return std::nullopt;
  };
  OpenFile file(path, O_RDONLY);
  if (file.handle < 0) return failed(std::strerror(errno));
  struct stat known {};
  fstat(file.handle, &known);
  // A file of 10 bytes gets room for 11, so the second read can return 0 and prove the end. With
  // `most` at 10, a longer file fills all 11 and is refused without being read further.
  std::string bytes(std::min(std::size_t(known.st_size), most) + 1, 0);  // its end is found without growing
  for (std::size_t size = 0;;) {
    if (size == bytes.size()) bytes.resize(size + (1 << 16));
    ssize_t got = ::read(file.handle, &bytes[size], bytes.size() - size);
    if (got < 0 && errno == EINTR) continue;
    if (got < 0) return failed(std::strerror(errno));
    size += std::size_t(got);
    if (size > most) return failed("it is too large");
    if (got == 0) {
      bytes.resize(size);
      return bytes;
    }
  }
}

// The new file is whole and on the disk before it takes the old one's name.
std::string Files::replaceWhole(const std::string& path, std::string_view bytes) {
  // Taken before anything is opened, because all writers of this path use the same unfinished
  // name.
  const Lock lock(path);
  std::string unfinished = path + ".new";
  auto failed = [&] {
    // The reason is fetched first, as unlink may change errno.
    std::string reason = std::strerror(errno);
    unlink(unfinished.c_str());
    return reason;
  };
  {
    OpenFile file(unfinished, O_WRONLY | O_CREAT | O_TRUNC);
    if (file.handle < 0) return std::strerror(errno);
    while (!bytes.empty()) {
      ssize_t written = write(file.handle, bytes.data(), bytes.size());
      if (written < 0 && errno == EINTR) continue;
      if (written < 0) return failed();
      bytes.remove_prefix(std::size_t(written));
    }
    // Without this, a power cut after the rename could leave the new name on incomplete contents.
    if (fsync(file.handle) != 0) return failed();
  }
  if (rename(unfinished.c_str(), path.c_str()) != 0) return failed();
  OpenFile folder(fs::path(path).parent_path(), O_RDONLY | O_DIRECTORY);
  // This makes the rename itself last. A failure is not reported, as the new file is already in
  // place.
  if (folder.handle >= 0) fsync(folder.handle);
  return "";
}

// One within another has nothing to do, and would wait for ever. The system lets go for a game that is
// killed.
Files::Lock::Lock(const std::string& fileInIt) {
  if (locksHeld++ > 0) return;
  // The folder is locked and not the file, because a rename puts another file under that name and
  // a lock would stay with the old one.
  folder = open(fs::path(fileInIt).parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  while (folder >= 0 && flock(folder, LOCK_EX) != 0 && errno == EINTR) continue;
}

Files::Lock::~Lock() {
  --locksHeld;
  // Closing releases the lock. Inner Locks still have -1 here, so the outermost must be the last
  // to go, on the thread that made it.
  if (folder >= 0) close(folder);
}
