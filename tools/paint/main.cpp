// paint CONTENT OUT            makes every sheet that the texts in CONTENT/sprites describe
// paint --page [SCALE] NAME ... lays sheets and drawings out on one page, build/page.png, to look at them;
//                              "Enemies/*" takes all that begin so

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>
#include <thread>

#include "art/Art.h"

namespace {

using Hash = std::uint64_t;

// Passing an earlier result as the last argument carries the hash on, as if the bytes stood one
// after another.
Hash hash(const void* bytes, size_t size, Hash value = 1469598103934665603ull) {
  for (size_t i = 0; i < size; i++)
    value = (value ^ static_cast<const unsigned char*>(bytes)[i]) * 1099511628211ull;
  return value;
}

// A file that cannot be read gives an empty text, not an error.
std::string textOf(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::stringstream text;
  text << file.rdbuf();
  return text.str();
}

// Of everything that decides how the sheets look: the texts and this program.
Hash inputs(const std::string& folder) {
  std::vector<std::string> files;
  std::error_code error;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
    if (entry.path().extension() == ".art") files.push_back(entry.path().string());
  }
  // A directory is walked in no particular order; without sorting, the same files could give
  // another hash.
  std::sort(files.begin(), files.end());
  // The running program itself, so that a rebuilt painter paints everything anew.
  files.push_back("/proc/self/exe");
  Hash value = hash("", 0);
  for (const std::string& file : files) {
    std::string text = textOf(file);
    // The name goes in before the contents, so renaming a file changes the result too.
    value = hash(text.data(), text.size(), hash(file.data(), file.size(), value));
  }
  return value;
}

// What was made last time: a hash of all inputs, then one line a sheet with the hash of its pixels.
struct Made {
  std::string path;
  Hash inputs = 0;
  std::map<std::string, Hash> sheets;

  // Without the file, inputs stays 0 and no sheet is known. Names are read up to the next blank,
  // so they must not contain any.
  explicit Made(const std::string& folder) : path(folder + "/.painted") {
    std::ifstream file(path);
    std::string name;
    Hash value;
    file >> inputs;
    while (file >> value >> name) sheets[name] = value;
  }

  void save() const {
    std::ofstream file(path);
    file << inputs << "\n";
    for (const auto& [name, value] : sheets) file << value << " " << name << "\n";
  }

  // Asks only whether the files are there, not what is in them.
  bool complete(const std::string& folder) const {
    return std::all_of(sheets.begin(), sheets.end(), [&](const auto& sheet) {
      return std::filesystem::exists(folder + "/" + sheet.first + ".png");
    });
  }
};

int make(const std::string& content, const std::string& out) {
  std::string folder = content + "/sprites";
  Made made(out);
  Hash now = inputs(folder);
  // Even with unchanged inputs, one deleted picture is enough to go on and make it again.
  if (made.inputs == now && made.complete(out)) return 0;

  Art art;
  art.load(folder);
  art.finish();
  // Leaves before anything is written, so the old record stays and the next run tries again.
  if (art.slips.any()) {
    std::fputs(art.slips.text().c_str(), stderr);
    return 1;
  }
  std::vector<std::string> names = art.sheets();
  // One slot a sheet: a worker writes only to the slots whose index it has drawn, so these need no
  // lock.
  std::vector<Hash> hashes(names.size());
  std::vector<std::string> errors(names.size());
  std::atomic<size_t> next = 0, written = 0;
  std::vector<std::jthread> workers;
  // The number of cores may be told as 0 when it is unknown; one worker is started even then.
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++) {
    workers.emplace_back([&] {
      // Counting up is atomic, so no two workers get the same sheet. They share art, so art.sheet
      // must bear being called from several threads at once.
      for (size_t i = next++; i < names.size(); i = next++) {
        Slips flaws;
        Image image = art.sheet(names[i], &flaws);
        errors[i] = flaws.text();
        if (flaws.any()) continue;
        std::string path = out + "/" + names[i] + ".png";
        // The hash starts from the width, because the same pixels in rows of 4 and in rows of 8
        // are different pictures.
        hashes[i] = hash(image.pixels.data(), image.pixels.size() * sizeof(Colour), Hash(image.width));
        auto before = made.sheets.find(names[i]);
        // A picture that came out as before is not written again, so its file stays untouched.
        if (before != made.sheets.end() && before->second == hashes[i] && std::filesystem::exists(path))
          continue;
        if (std::string error = writePng(image, path); !error.empty()) errors[i] = error + "\n";
        written++;
      }
    });
  }
  // Destroying the threads waits for them. Only then may errors, hashes and written be read here.
  workers.clear();
  for (const std::string& error : errors) std::fputs(error.c_str(), stderr);
  // The record is not saved after an error. Sheets already written then differ from their old
  // hashes and are written again next time.
  if (std::any_of(errors.begin(), errors.end(), [](const std::string& error) { return !error.empty(); }))
    return 1;

  // Sheets that are no longer described go.
  for (const auto& [name, value] : made.sheets) {
    std::error_code error;
    // The search needs the names in order, so art.sheets must give them sorted.
    if (!std::binary_search(names.begin(), names.end(), name))
      std::filesystem::remove(out + "/" + name + ".png", error);
  }
  // Comes last, so that only a run without errors marks these inputs as done.
  made.inputs = now;
  made.sheets.clear();
  for (size_t i = 0; i < names.size(); i++) made.sheets[names[i]] = hashes[i];
  made.save();
  std::printf("%zu sheets, %zu of them new\n", names.size(), size_t(written));
  return 0;
}

int page(std::vector<std::string> wanted) {
  constexpr int widest = 1600;
  const char* path = "build/page.png";
  int scale = 4;
  if (!wanted.empty() && number(wanted[0], scale)) wanted.erase(wanted.begin());
  scale = std::clamp(scale, 1, 16);
  Art art;
  art.load("content/sprites");
  art.finish();
  std::fputs(art.slips.text().c_str(), stderr);
  if (art.slips.any()) return 1;

  std::vector<std::string> sheets = art.sheets(), names;
  for (const std::string& name : wanted) {
    size_t before = names.size();
    if (name.ends_with('*')) {
      std::string start = name.substr(0, name.size() - 1);
      for (const std::string& sheet : sheets) {
        if (sheet.starts_with(start)) names.push_back(sheet);
      }
      for (const std::string& drawing : art.drawings()) {
        // A pattern passes over drawings with a slash in their name; they can still be asked for
        // by their full name.
        if (drawing.starts_with(start) && drawing.find('/') == drawing.npos) names.push_back(drawing);
      }
    } else if (std::binary_search(sheets.begin(), sheets.end(), name) || art.has(name)) {
      names.push_back(name);
    }
    if (names.size() == before) std::fprintf(stderr, "nothing is called %s\n", name.c_str());
  }

  struct Entry {
    std::string name;
    Image image;
    int x, y;
  };
  std::vector<Entry> entries;
  // Counted before enlarging: at scale 4 there are 1600 / 4 = 400 columns, each starting 2 down as
  // a margin.
  std::vector<int> filled(widest / scale, 2);  // how far down each column is taken
  int widthOfAll = 0;
  for (const std::string& name : names) {
    Image image;
    if (std::binary_search(sheets.begin(), sheets.end(), name)) {
      image = art.sheet(name);
    } else {
      std::vector<Picture> pictures = art.frames(name);
      int width = 0, height = 0;
      // The first pass finds the size of the strip; then width starts again from 0 as the place of
      // the next frame.
      for (const Picture& one : pictures) width += one.width, height = std::max(height, one.height);
      image = Image(width, height);
      width = 0;
      for (const Picture& one : pictures) image.draw(art.palette.colour(one), width, 0), width += one.width;
    }
    size_t slash = name.rfind('/');
    std::string label = name.substr(slash == name.npos ? 0 : slash + 1);
    Picture measure(1, 1);
    // Writes with Empty on a tiny picture only to learn how wide the label is.
    int width = std::max(image.width, art.write(measure, label, 0, 0, Empty));
    // Four columns of gap. Without the limit, a sheet wider than the page would find no place in
    // the loop below.
    width = std::min(width + 4, int(filled.size()));
    int x = 0, y = 0;
    // Takes the place where the entry can stand highest, the leftmost of equals. With columns
    // filled to 50, 50, 2, 2 and a width of 2, the tops are 50, 50, 2, so x is 2.
    for (int at = 0; at + width <= int(filled.size()); at++) {
      int top = *std::max_element(filled.begin() + at, filled.begin() + at + width);
      if (at == 0 || top < y) x = at, y = top;
    }
    // 9 for the label and 4 of gap: a picture 20 high at y 2 covers 11 to 30, and the next entry
    // starts at 35.
    std::fill(filled.begin() + x, filled.begin() + x + width, y + image.height + 13);
    entries.push_back({label, image, x + 2, y});
    widthOfAll = std::max(widthOfAll, x + std::max(width, image.width + 4));
  }
  Image all(widthOfAll, *std::max_element(filled.begin(), filled.end()), {116, 178, 84, 255});
  for (const Entry& entry : entries) {
    // A darker ground shows how far the picture reaches where its edges are transparent.
    Image box(entry.image.width, entry.image.height, {104, 164, 76, 255});
    all.draw(box, entry.x, entry.y + 9);
    all.draw(entry.image, entry.x, entry.y + 9);
    Picture label(widthOfAll, 9);
    art.write(label, entry.name, entry.x, 0, art.palette.ink("ink:0"));
    all.draw(art.palette.colour(label), 0, entry.y);
  }
  std::string error = writePng(all.enlarged(scale), path);
  if (!error.empty()) std::fprintf(stderr, "%s\n", error.c_str());
  return error.empty() ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) {
  std::vector<std::string> words(arguments + 1, arguments + count);
  if (words.size() > 1 && words[0] == "--page") return page({words.begin() + 1, words.end()});
  // A first word with a dash is never taken for a folder, so a mistyped option ends in the usage
  // text and 2, while failed work gives 1.
  if (words.size() == 2 && words[0][0] != '-') return make(words[0], words[1]);
  std::fprintf(stderr, "paint CONTENT OUT\npaint --page [SCALE] NAME ...\n");
  return 2;
}
