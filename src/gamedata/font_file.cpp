// The reader of font files. All numbers are big-endian; every one that points somewhere is checked against the file's
// size.
#include "core/byte_order.h"
#include "core/files.h"
#include "core/log.h"
#include "gamedata/varn_font.h"

#include <algorithm>
#include <optional>

namespace {
constexpr size_t HEADER_BYTES = 24, GLYPH_BYTES = 16, PICTURE_HEADER_BYTES = 20;
constexpr int ALPHA_MASK = 0x40, OPAQUE_GREY = 0x41;

int signed16(const uint8_t* b) { return int16_t(be16(b)); }
}

class FontReader {
  public:
    FontReader(const std::string& path, std::string_view bytes)
        : path_(path)
        , file_(bytes) {}

    std::unique_ptr<VarnFont> read() {
        auto font = std::make_unique<VarnFont>();
        if (!read_header(*font) || !read_glyphs(*font) || !read_picture(*font)) return nullptr;
        for (auto& [character, glyph] : font->glyphs_) {
            clip(glyph, font->picture_->size);
            glyph.alone = is_alone(glyph, *font->picture_->image);
        }
        return font;
    }

  private:
    /// The bytes of a part of the file; none when it does not lie inside the file whole.
    const uint8_t* part(uint64_t offset, uint64_t size) const {
        return offset + size <= file_.size() ? reinterpret_cast<const uint8_t*>(file_.data()) + offset : nullptr;
    }

    bool read_header(VarnFont& font) {
        header_ = part(0, HEADER_BYTES);
        if (!header_ || !file_.starts_with("FONT") || header_[4] != 1) {
            log_warning("VarnFont: not a FONT v1 file: %s", path_);
            return false;
        }
        font.height_ = header_[5];
        return true;
    }

    bool read_glyphs(VarnFont& font) const {
        const uint32_t count = be16(header_ + 12);
        const int record_size = signed16(header_ + 14);
        if (record_size != int(GLYPH_BYTES)) {
            log_warning("VarnFont: charinfo size %d in %s", record_size, path_);
            return false;
        }
        const uint8_t* record = part(be32(header_ + 8), count * GLYPH_BYTES);
        if (!record) return ends_early();
        for (uint32_t i = 0; i < count; ++i, record += GLYPH_BYTES)
            if (const uint32_t character = be32(record); character <= INT32_MAX)
                font.glyphs_[character] = {
                    signed16(record + 4),  signed16(record + 6), record[8], record[9], int8_t(record[10]),
                    signed16(record + 12), signed16(record + 14)};
        return true;
    }

    bool read_picture(VarnFont& font) const {
        const uint64_t offset = be32(header_ + 16);
        const uint8_t* head = part(offset, PICTURE_HEADER_BYTES);
        if (!head) return ends_early();
        if (file_.substr(offset, 4) != "TEX\n" || head[4] != 2) {
            log_warning("VarnFont: bad TEX blob in %s", path_);
            return false;
        }
        if (head[5] != ALPHA_MASK && head[5] != OPAQUE_GREY) {
            log_warning("VarnFont: texture format 0x%x unsupported in %s", head[5], path_);
            return false;
        }
        const Vec2i size(signed16(head + 8), signed16(head + 10));
        if (size.x < 0 || size.y < 0) return ends_early();
        const uint8_t* pixels = part(offset + be32(head + 16), uint64_t(size.x) * uint64_t(size.y));
        if (!pixels) return ends_early();
        font.picture_ = make_texture(path_, decode(pixels, size, head[5] == OPAQUE_GREY));
        return true;
    }

    /// A byte of the file says how bright an opaque pixel is, or how opaque a white one.
    static Image decode(const uint8_t* pixels, Vec2i size, bool opaque) {
        Image image(size);
        for (size_t at = 0; at < image.rgba.size(); at += 4, ++pixels) {
            image.rgba[at] = image.rgba[at + 1] = image.rgba[at + 2] = opaque ? *pixels : 255;
            image.rgba[at + 3] = opaque ? 255 : *pixels;
        }
        return image;
    }

    /// Cuts off what lies outside the picture; the pen moves as far as before.
    static void clip(Glyph& glyph, Vec2i picture) {
        const bool inside = glyph.x >= 0 && glyph.y >= 0;
        const int width = inside ? std::clamp(picture.x - glyph.x, 0, glyph.width) : 0;
        glyph.advance += (glyph.width - width) * 256;
        glyph.width = width;
        glyph.height = inside ? std::clamp(picture.y - glyph.y, 0, glyph.height) : 0;
    }

    static bool is_alone(const Glyph& glyph, const Image& picture) {
        const int left = glyph.x - 1, top = glyph.y - 1;
        const int right = glyph.x + glyph.width, bottom = glyph.y + glyph.height;
        const auto is_clear = [&picture](int x, int y) {
            return x < 0 || y < 0 || x >= picture.size.x || y >= picture.size.y || picture.at(x, y)[3] == 0;
        };
        bool result = true;
        for (int x = left; x <= right; ++x) result = result && is_clear(x, top) && is_clear(x, bottom);
        for (int y = top; y <= bottom; ++y) result = result && is_clear(left, y) && is_clear(right, y);
        return result;
    }

    bool ends_early() const {
        log_warning("VarnFont: %s is damaged: a part of it lies outside the file", path_);
        return false;
    }

    const std::string& path_;
    std::string_view file_;
    const uint8_t* header_ = nullptr;
};

std::unique_ptr<VarnFont> VarnFont::load_file(const std::string& path) {
    const std::optional<std::string> bytes = read_file(path);
    return bytes ? FontReader(path, *bytes).read() : nullptr;
}
