#include "title/data_setup.h"

#include "core/command_line.h"
#include "core/log.h"
#include "engine/frame_host.h"
#include "engine/screenshot.h"
#include "engine/tree.h"
#include "engine/window.h"
#include "gamedata/dat_extractor.h"
#include "gamedata/data_folder.h"
#include "gamedata/varn_data.h"
#include "kit/plain_button.h"
#include "kit/plain_label.h"
#include "kit/progress_bar.h"
#include "title/file_dialog.h"

#include <algorithm>
#include <utility>

namespace {
constexpr int SLICE_MS = 25; // of unpacking in a frame
constexpr uint64_t MEGABYTE = 1024 * 1024;
constexpr double GAP = 18, WIDEST = 900, SIDES = 64; // pixels
constexpr double BUTTON_HEIGHT = 72, BACK_HEIGHT = 48, BAR_HEIGHT = 32;

constexpr const char* SAMPLE = "You are playing a small sample game. With the data of your own copy of VARN: Starwend "
                               "(version 1.6.x) you play the whole one.";
#ifdef __EMSCRIPTEN__ // a web page brings its data, and cannot choose files
constexpr bool CAN_CHOOSE = false;
constexpr const char* AGAIN = "The game data of this page is unusable (%s). Please make the page again.";
constexpr const char* NO_DATA = "This page has come without the data of your copy of VARN: Starwend.";
constexpr const char* HOW = "";
#else
constexpr bool CAN_CHOOSE = true;
constexpr const char* AGAIN = "The game data found earlier is unusable (%s). Select varn.dat again.";
constexpr const char* NO_DATA =
    "This prototype includes none of VARN's files. It runs on the data of your own copy of VARN: Starwend (version "
    "1.6.x).";
constexpr const char* HOW =
    "\n\nCopy varn.dat from your VARN install folder (Steam: steamapps/common/VARN Starwend/varn.dat) to this "
    "device, then select it below. It is unpacked once into the app's storage (about 280 MB).";
#endif
}

DataSetup::DataSetup()
    : heading_(add<PlainLabel>(varn_data().is_sample() ? "Play with VARN" : "VARN game data needed", 40))
    , body_(add<PlainLabel>(std::string(varn_data().is_sample() ? SAMPLE : NO_DATA) + HOW))
    , problem_(add<PlainLabel>())
    , pick_button_(add<PlainButton>("Select varn.dat…"))
    , back_button_(add<PlainButton>("Back"))
    , bar_(add<ProgressBar>())
    , status_(add<PlainLabel>())
    , dialog_(add<FileDialog>("Select varn.dat",
                              std::vector<FileFilter>{{"VARN data", {".dat", ".vanilla"}}, {"All files", {}}})) {
    heading_.centred = status_.centred = true;
    problem_.color = PlainStyle::PROBLEM;
    bar_.visible = false;
    pick_button_.visible = CAN_CHOOSE;
}

DataSetup::~DataSetup() = default;

void DataSetup::entered() {
    fill_parent();
    const std::string& problem = varn_data().data_problem_text();
    if (!problem.empty()) problem_.text = formatted(AGAIN, problem);
    pick_button_.clicked.connect(*this, [this] { pick(); });
    back_button_.clicked.connect(*this, [this] { go_back(); });
    dialog_.file_chosen.connect(*this, [this](const std::string& path) { start_extraction(path); });
    tree()->files_dropped.connect(*this, [this](const std::vector<std::string>& files) {
        if (!files.empty()) start_extraction(files.front());
    });
    if (!command_line().has_prefix("--varn-dat="))
        answer_screenshot_switch(*this, 1, [] { return " screen=data_setup"; });
    for (std::string_view path : command_line().values("--varn-dat="))
        tree()->defer([this, alive = life(), archive = typed_path(path)] {
            if (!alive.expired()) start_extraction(archive);
        });
}

void DataSetup::left() { tree()->window().keep_awake(false); }

void DataSetup::pick() {
    if (busy() || !CAN_CHOOSE) return;
    problem_.text.clear();
    dialog_.open();
}

void DataSetup::go_back() {
    if (back_button_.visible) FrameHost::change_scene(*tree(), FrameHost::FIRST_SCENE);
}

void DataSetup::start_extraction(const std::string& archive) {
    if (busy()) return;
    auto extractor = std::make_unique<DatExtractor>();
    if (!extractor->begin(archive, VarnData::user_data_dir())) return report(extractor->error());
    extractor_ = std::move(extractor);
    dialog_.close();
    problem_.text.clear();
    pick_button_.enabled = false;
    bar_.visible = true;
    bar_.value = 0;
    status_.text = formatted("Unpacking %d files…", extractor_->entries().size());
    tree()->window().keep_awake(true);
}

void DataSetup::report(const std::string& message) {
    log_warning("data setup: %s", message);
    pick_button_.enabled = true;
    bar_.visible = false;
    status_.text.clear();
    problem_.text = message;
    answer_screenshot_switch(*this, 1, [] { return " screen=data_setup"; });
}

void DataSetup::update(double) {
    if (busy()) {
        const bool over = extractor_->step(SLICE_MS);
        bar_.value = extractor_->progress();
        status_.text =
            formatted("Unpacking… %d / %d files (%d / %d MB)", extractor_->done_files(), extractor_->entries().size(),
                      extractor_->done_bytes() / MEGABYTE, extractor_->total_bytes() / MEGABYTE);
        if (over) finish();
    }
    lay_out();
}

void DataSetup::finish() {
    const auto done = std::exchange(extractor_, nullptr);
    tree()->window().keep_awake(false);
    if (!done->error().empty()) return report(done->error());
    log_info("data setup: extracted %d files (%d bytes, %s) to %s", done->done_files(), done->done_bytes(),
             done->format(), VarnData::user_data_dir());
    if (!varn_data().reload())
        return report(formatted("The unpacked data is unusable: %s.", varn_data().data_problem_text()));
    status_.text = "Done.";
    FrameHost::change_scene(*tree(), FrameHost::FIRST_SCENE);
}

/// One column in the middle of the screen.
void DataSetup::lay_out() {
    back_button_.visible = !busy() && !varn_data().root().empty();
    const double width = std::min(WIDEST, size().x - SIDES);
    const std::pair<Widget*, double> column[] = {{&heading_, heading_.height_at(width)},
                                                 {&body_, body_.height_at(width)},
                                                 {&problem_, problem_.height_at(width)},
                                                 {&pick_button_, CAN_CHOOSE ? BUTTON_HEIGHT : -GAP},
                                                 {&back_button_, back_button_.visible ? BACK_HEIGHT : -GAP},
                                                 {&bar_, bar_.visible ? BAR_HEIGHT : -GAP},
                                                 {&status_, status_.height_at(width)}};
    double height = -GAP;
    for (const auto& [widget, own] : column) height += own + GAP;
    Vec2 at = floored((size() - Vec2(width, height)) / 2);
    for (const auto& [widget, own] : column) {
        widget->place({at, {width, std::max(own, 0.0)}});
        at.y += own + GAP;
    }
}

void DataSetup::draw(Canvas& canvas) { canvas.fill({{0, 0}, size()}, PlainStyle::BACKGROUND); }

void DataSetup::unhandled_key(InputEvent& event) {
    if (event.is_press(Key::ENTER)) pick();
    if (event.is_press(Key::ESCAPE)) go_back();
}
