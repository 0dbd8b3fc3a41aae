#include "core/format.h"

#include <algorithm>
#include <cstdio>

namespace {
/// One place of a format, as "%-6.2f" describes it.
struct Place {
    bool left = false;
    bool zeros = false;
    bool plus = false;
    int width = 0;
    int precision = -1;
    char conversion = 's';
};

int read_digits(std::string_view format, size_t& at) {
    int value = 0;
    for (; at < format.size() && format[at] >= '0' && format[at] <= '9'; ++at)
        value = std::min(value * 10 + (format[at] - '0'), 300);
    return value;
}

Place read_place(std::string_view format, size_t& at) {
    Place place;
    for (; at < format.size() && std::string_view("-0+").find(format[at]) != std::string_view::npos; ++at) {
        place.left |= format[at] == '-';
        place.zeros |= format[at] == '0';
        place.plus |= format[at] == '+';
    }
    place.width = read_digits(format, at);
    if (at < format.size() && format[at] == '.') place.precision = read_digits(format, ++at);
    if (at < format.size()) place.conversion = format[at++];
    return place;
}

std::string number(const Place& place, const FormatArg& arg) {
    char buffer[700]; // the largest real has 309 digits before its point
    if (place.conversion == 'x')
        std::snprintf(buffer, sizeof buffer, "%llx", (unsigned long long)arg.whole);
    else if (arg.kind == FormatArg::WHOLE)
        std::snprintf(buffer, sizeof buffer, place.plus ? "%+lld" : "%lld", (long long)arg.whole);
    else {
        const char* form = place.conversion == 'g' ? (place.plus ? "%+.*g" : "%.*g") : (place.plus ? "%+.*f" : "%.*f");
        std::snprintf(buffer, sizeof buffer, form, place.precision < 0 ? 6 : place.precision, arg.real);
    }
    return buffer;
}

void append(std::string& message, const Place& place, const FormatArg& arg) {
    std::string piece = arg.kind == FormatArg::TEXT ? std::string(arg.text) : number(place, arg);
    if (arg.kind == FormatArg::TEXT && place.precision >= 0)
        piece.resize(std::min(piece.size(), size_t(place.precision)));
    const size_t missing = size_t(place.width) > piece.size() ? size_t(place.width) - piece.size() : 0;
    if (place.left)
        piece.append(missing, ' ');
    else if (place.zeros && arg.kind != FormatArg::TEXT)
        piece.insert(piece.find_first_not_of("+-"), missing, '0');
    else
        piece.insert(0, missing, ' ');
    message += piece;
}
}

std::string format_args(std::string_view format, std::initializer_list<FormatArg> args) {
    std::string message;
    const FormatArg* next = args.begin();
    for (size_t at = 0; at < format.size();) {
        const size_t sign = std::min(format.find('%', at), format.size());
        message += format.substr(at, sign - at);
        at = sign + 1;
        if (sign == format.size()) break;
        const Place place = read_place(format, at);
        if (place.conversion == '%')
            message += '%';
        else if (next != args.end())
            append(message, place, *next++);
    }
    return message;
}
