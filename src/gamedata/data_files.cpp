#include "gamedata/data_files.h"

#include "core/files.h"
#include "core/hooks.h"
#include "gamedata/varn_data.h"

std::string DataFiles::path_of(std::string_view path) const {
    if (path.starts_with(OWN_FILES)) return safe_join(program_folder(), path.substr(OWN_FILES.size()));
    return root.empty() ? "" : safe_join(root, path);
}

DataFiles::File& DataFiles::file(std::string_view path) {
    return cached(files_, path, [&] {
        const std::string raw = read_file(path_of(path)).value_or("");
        return File{hooks().filter(data_text_loaded, raw, path).value_or(raw), {}, {}};
    });
}

const std::string& DataFiles::text(std::string_view path) { return file(path).text; }

const std::string& DataFiles::bare_text(std::string_view path) {
    File& f = file(path);
    if (!f.bare) f.bare = strip_comments(f.text);
    return *f.bare;
}

const ElementIndex& DataFiles::index(std::string_view path) {
    File& f = file(path);
    if (!f.index) f.index = ElementIndex(bare_text(path));
    return *f.index;
}
